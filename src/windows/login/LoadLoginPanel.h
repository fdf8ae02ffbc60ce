#pragma once

#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCToggle.h"
#include "framework/window/HotfixComponent.h"
#include "login/StartLogin.h"
#include "ui/controls/FlagItemUI.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

/// The login: the server, then the player's role or the form that makes one, then the game. Takes the loading view
/// whose bar it continues. It stays until the city stands.
class LoadLoginPanel final : public HotfixComponent
{
public:
    /// Logs in at the realm of the build's settings, whatever server is chosen.
    static void Network();
    /// Goes to the city as it is on the device, without a word to the server.
    void SwicthScene();
    /// Whether it is the number of a mobile phone in mainland China.
    static bool IsHandset(std::string_view text);

private:
    // ---- The server
    Control<SceneObject> F_SeverGameObject{this, "F_SeverGameObject"};
    Control<ZCImage> F_HotImage{this, "F_HotImage"};
    Control<ZCText> F_FullText{this, "F_FullText"};
    Control<ZCText> F_SeverNameText{this, "F_SeverNameText"};
    Control<ZCommonBt> F_SeverStartButton{this, "F_SeverStartButton", &LoadLoginPanel::Networks};
    Control<ZCommonBt> F_UseSeverButton{this, "F_UseSeverButton", &LoadLoginPanel::ChooseServer};

    // ---- Around it
    Control<ZCommonBt> F_WlButton{this, "F_WlButton", &LoadLoginPanel::ShowAgeHint};
    Control<ZCommonBt> F_ExitButton{this, "F_ExitButton", &LoadLoginPanel::LeaveServer};
    Control<SceneObject> F_Agency{this, "F_Agency"}; // for operators and their agents
    Control<ZCommonBt> F_OwnMGButton{this, "F_OwnMGButton", &LoadLoginPanel::AskForPayers};
    Control<ZCommonBt> F_MGButton{this, "F_MGButton", &LoadLoginPanel::AskForEarnings};
    Control<ZCommonBt> F_NewAccButton{this, "F_NewAccButton", &LoadLoginPanel::ShowAccounts};
    Control<ZCommonBt> F_GengGaoButton{this, "F_GengGaoButton", &LoadLoginPanel::ShowNotices};
    Control<ZCommonBt> F_LoginButton{this, "F_LoginButton", &LoadLoginPanel::LogInById};
    Control<ZCommonBt> F_SetPassButton{this, "F_SetPassButton", &LoadLoginPanel::SetPassword};
    Control<ZCText> F_VerTexter{this, "F_VerTexter"};
    Control<SceneObject> F_BgImage{this, "F_BgImage"};

    // ---- Entering the game
    Control<SceneObject> F_EnterPlane{this, "F_EnterPlane"};
    Control<ZCommonBt> mLoginBtn{this, "F_LoginBtn", &LoadLoginPanel::StartGame};
    Control<SceneObject> mHiddlePlane{this, "F_HiddlePlane"};
    Control<ZCSlider> mSlider{this, "F_Slider"};
    Control<ZCText> mDecTxt{this, "F_Dec"};
    Control<SceneObject> mImage2{this, "F_Image2"}; // before the start, and after it
    Control<SceneObject> mImage3{this, "F_Image3"};

    // ---- The role: what it is, or the form that makes it
    struct HeadItem final : Row
    {
        Control<ZCImage> S_TitleImage{this, "S_TitleImage"};
        Control<ZCommonBt> S_LvButton{this, "S_LvButton", &LoadLoginPanel::ChooseHead};
    };
    struct FlagItem final : Row
    {
        Control<FlagItemUI> S_UiFlagItem1{this, "S_UiFlagItem1"};
        Control<FlagItemUI> S_UiFlagItem2{this, "S_UiFlagItem2"};
        Control<ZCText> S_Name{this, "S_Name"};
        Control<ZCommonBt> S_LvButton{this, "S_LvButton", &LoadLoginPanel::ChooseFlag};
    };
    Control<SceneObject> F_RoleInfo{this, "F_RoleInfo"};
    Control<ZCText> F_NameText{this, "F_NameText"};
    Control<ZCText> F_CampLabel{this, "F_CampLabel"};
    Control<ZCText> F_UnionText{this, "F_UnionText"};
    Control<ZCText> F_UnionLabel{this, "F_UnionLabel"};
    Control<SceneObject> F_SecletCamp{this, "F_SecletCamp"};
    Children<ZCToggle> F_ToggleCamp{this, "F_ToggleCamp", &LoadLoginPanel::ShowCamp, &LoadLoginPanel::ChooseCamp};
    Control<ZCInputField> F_IDInputField{this, "F_IDInputField"};
    Control<ZCInputField> F_CityIDInputField{this, "F_CityIDInputField"};
    Control<ZCommonBt> F_SecletEnterGameButton{this, "F_SecletEnterGameButton", &LoadLoginPanel::CreateRole};
    Control<FlagItemUI> F_UiFlagItem1{this, "F_UiFlagItem1"};
    Control<FlagItemUI> F_UiFlagItem2{this, "F_UiFlagItem2"};
    Control<FlagItemUI> F_UiFlagItem3{this, "F_UiFlagItem3"};
    Control<FlagItemUI> F_UiFlagItem4{this, "F_UiFlagItem4"};
    Control<FlagItemUI> F_UiFlagItem5{this, "F_UiFlagItem5"};
    Control<SceneObject> F_HeadItemObj{this, "F_HeadItemObj"};
    Control<ZCommonBt> F_HeadButton{this, "F_HeadButton", &LoadLoginPanel::LoadHeadIcon};
    Control<ZCImage> F_TitleImage{this, "F_TitleImage"};
    Control<SceneObject> F_HeadBgImage{this, "F_HeadBgImage"};
    Control<ZCommonBt> F_HeadCloseButton{this, "F_HeadCloseButton", &LoadLoginPanel::ClosePickers};
    List<HeadItem> F_HeadItemObjs{this, "F_HeadItemObjs", &LoadLoginPanel::ShowHead};
    Control<SceneObject> F_SurnameItemObj{this, "F_SurnameItemObj"};
    Control<ZCommonBt> F_SurnameButton{this, "F_SurnameButton", &LoadLoginPanel::LoadFlagIcon};
    Control<SceneObject> F_FlagBgImage{this, "F_FlagBgImage"};
    Control<ZCommonBt> F_FlagCloseButton{this, "F_FlagCloseButton", &LoadLoginPanel::ClosePickers};
    List<FlagItem> F_FlagItemObjs{this, "F_FlagItemObjs", &LoadLoginPanel::ShowFlag};

    bool OnInit(const Args& args) override;
    bool AddResEvent() override;
    bool AddAction() override;

    // ---- Before the login
    void InitAnti();
    void LoadItem();
    void LoadServerData();
    void Networks();
    void ChooseServer();
    void LeaveServer();
    /// Without a server, a beginner has none of what takes one.
    bool IsBeginnerAlone() const;

    // One store lets beginners play without a server.
    void TakeLocalRole();
    void HideRoleChoices();
    void UseOfflineLook();
    void SetCaptions(const char* notices, const char* login, const char* password);

    void ShowAgeHint();
    void ShowAccounts();
    void ShowNotices();
    void LogInById();
    void SetPassword();
    void AskForPayers();
    void AskForEarnings();
    void ShowPayers(const Args& reply);
    void ShowEarnings(const Args& reply);
    void Block();
    void Close() { CloseMySelf(true); }

    // ---- From the gate into the game
    void OnGate();
    void OnAccountChanged();
    void OnArchiveRestored(const Args& failure);
    void LoadRoleData();
    void StartGame();
    void EnterGame();
    void BeginLoadScene();
    void OnUpdate();

    // ---- The role (RoleForm.cpp)
    void LoadSelectCamp();
    void OnRoleCreated();
    void FlagSetting();
    void ShowCamp(int32_t index, ZCToggle& toggle);
    void ChooseCamp(int32_t index);
    void LoadHeadIcon();
    void ShowHead(int32_t index, HeadItem& item);
    void ChooseHead(int32_t index);
    void LoadFlagIcon();
    void ShowFlag(int32_t index, FlagItem& item);
    void ChooseFlag(int32_t index);
    void ClosePickers();
    void CreateRole();

    Handle<StartLogin> mStartLogin;
    int32_t notionindex = 0; // the camp: 0 none, 1 to 4
    int32_t flagriindex = 0; // the sign on the flag
    int32_t headindex = 0;

    bool IsReadArchive = false; // an archive was restored: the next login goes straight into the game

    inline static bool isstart = false; // the store's services run
};
