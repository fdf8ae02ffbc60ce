/*
 * Takes the player from the choice of a server to the loading of the city. LoadItem goes to
 * Networks at once when the game runs alone; otherwise it shows the chosen server and waits for
 * the start button, which leads to Networks too. The gate's reply arrives in OnGate, which shows
 * the role or, after a restored archive, enters the game directly. EnterGame and SwicthScene both
 * end in BeginLoadScene, and "LoadEvent" finally closes the window. The static flags in StartLogin
 * are set before BeginLoadScene sends its event.
 */
#include "windows/login/LoadLoginPanel.h"

#include "audio/ZTAudio.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Sprites.h"
#include "common/Texts.h"
#include "config/DataManager.h"
#include "config/tables/ClientTables.h"
#include "engine/files/Settings.h"
#include "engine/Guarded.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "login/AntiManage.h"
#include "login/Notices.h"
#include "login/TapSdkManage.h"
#include "net/dispatch/MessageManage.h"
#include "net/LoginVersion.h"
#include "protocol/C2F_MonthEarningsData.h"
#include "protocol/C2F_OneseUserPayQQList.h"
#include "protocol/C2F_PlayerUpLine.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "windows/login/ServerLoad.h"

PANEL(LoadLoginPanel)

namespace
{
constexpr int32_t beginner = 10; // below this level some builds play without a server

bool IsAlone() { return ZEngine::Instance().gameOperation == GameOperation::Alone; }
bool IsTaptap() { return ZEngine::Instance().gamePlatform == GamePlatform::Taptap; }
int32_t Level() { return CityManage::Instance().mUserData.lv; }

// Takes the bare name of a panel: "AgeHintPanel" opens "UIPanel/QPH/AgeHintPanel".
void Show(const char* panel, const Args& args = {})
{
    SceneManager::Instance().ShowWindos(std::string("UIPanel/QPH/") + panel, WT_NoClose, args);
}

// Looked up anew on each call, so that LoadServerData and Networks follow a change of the chosen
// server.
const ServerDataProperty& CurrentServer()
{
    return ServerDataAsset::Instance().GetProperty(HotManage::GetCurrServerId());
}
} // namespace

bool LoadLoginPanel::OnInit(const Args& args)
{
    // Opened without a loading view, the window keeps an empty handle and OnUpdate leaves the bar
    // alone.
    mStartLogin = args.Get<Handle<StartLogin>>(0, {});
    return true;
}

bool LoadLoginPanel::AddResEvent()
{
    On("F2C_OneseUserPayQQList", &LoadLoginPanel::ShowPayers);
    On("F2C_MonthEarningsData", &LoadLoginPanel::ShowEarnings);
    On("LoadEvent", &LoadLoginPanel::Close);
    On("ReadCloudEvent", &LoadLoginPanel::OnArchiveRestored);
    On("F2C_NewCreateAccoun", &LoadLoginPanel::OnAccountChanged);
    On("F2C_UseCreateAccoun", &LoadLoginPanel::OnAccountChanged);
    On("LoginBlockEvent", &LoadLoginPanel::Block);
    On("G2C_LoginGate", &LoadLoginPanel::OnGate);
    On("F2C_CreateRole", &LoadLoginPanel::OnRoleCreated);
    On("UseServerEventKey", &LoadLoginPanel::LeaveServer); // else one that was tried before may answer yet
    return true;
}

bool LoadLoginPanel::AddAction()
{
    // Has to come before LoadItem: Networks decides by the level that is copied here whether to
    // connect at all.
    if (IsTaptap()) TakeLocalRole();
    // Also before LoadItem, since UseOfflineLook may replace these captions on the way through
    // Networks.
    SetCaptions("公告", "ID登录", "设置密码");
    F_VerTexter->SetText(fmt::format("ver {}", loginVersion));
    DataManager::Instance().reconnectCountTime = PlayerManager::Instance().realtimeSinceStartup;
    F_BgImage.SetActive(false);
    ZTAudio::Instance().PlayMusic("1/BG08-Buddhas_Dream");
    InitAnti();
    LoadItem();
    EachFrame(&LoadLoginPanel::OnUpdate);
    return true;
}

void LoadLoginPanel::InitAnti()
{
    // The flag is static, so opening the window again does not start the store's services twice.
    // It is set before the attempt, so a failed start is not repeated either.
    if (std::exchange(isstart, true)) return;
    Guarded("the store's login",
            []
            {
                const GamePlatform platform = ZEngine::Instance().gamePlatform;
                if (platform == GamePlatform::Taptap) TapSdkManage::Instance().LoadTap();
                if (platform == GamePlatform::HaoYouKuaiBao)
                    AntiManage::Instance().InitSDK(Settings::Text("anti.gameId"));
            });
}

// ---- The server

void LoadLoginPanel::LoadItem()
{
    // Sets every part back to its state before the login, because LeaveServer comes through here
    // again after the role was shown.
    F_EnterPlane.SetActive(IsAlone());
    F_SeverGameObject.SetActive(!IsAlone());
    F_ExitButton.SetActive(false);
    F_Agency.SetActive(false);
    if (IsAlone())
        Networks();
    else
        LoadServerData();
}

void LoadLoginPanel::LoadServerData()
{
    const ServerDataProperty& server = CurrentServer();
    F_SeverNameText->SetKey(server.name);
    const ServerLoad* load = ServerLoad::Of(server.hot);
    // A value of hot without an entry leaves the lamp and the word as they were.
    if (!load) return;
    ZCommonFunction::SwitchSprite(*F_HotImage, load->lamp);
    F_FullText->SetText(
        fmt::format("<color={}>{}</color>", load->colour, ZCommonFunction::TranslationString(load->word)));
}

void LoadLoginPanel::Networks()
{
    const ServerDataProperty& server = CurrentServer();
    // Only SP_Online takes ipname, any other setting takes testipname; a server with no address in
    // that column falls back to the fixed realm.
    std::string address = ZEngine::Instance().serverPlat == SP_Online ? server.ipname : server.testipname;
    if (address.empty()) address = MessageManage::FixedRealm();
    Log::Info(address);
    // FirstConnectNetwork is given no address, so it has to be stored before the call.
    MessageManage::Instance().serverIPAndPort = address;
    if (IsTaptap() && Level() <= beginner)
    {
        HideRoleChoices();
        UseOfflineLook();
    }
    else if (!Guarded(server.name, [] { MessageManage::Instance().FirstConnectNetwork(); }))
        DialogManager::ShowTips("服务器地址有误，请选择其他服务器");
}

void LoadLoginPanel::Network()
{
    MessageManage::Instance().serverIPAndPort = MessageManage::FixedRealm();
    MessageManage::Instance().FirstConnectNetwork();
}

void LoadLoginPanel::SwicthScene()
{
    // Both flags are static and may still be set from an earlier way in, such as a restored
    // archive, so they are cleared before the loading starts.
    StartLogin::isSwitchScene = false;
    StartLogin::isStartGame = false;
    BeginLoadScene();
}

bool LoadLoginPanel::IsHandset(std::string_view text)
{
    const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
    // The length is tested first, so text[0] and text[1] exist when they are read. Of two numbers
    // with 11 digits, one that begins with 13 passes and one that begins with 12 does not.
    return text.size() == 11 && std::ranges::all_of(text, isDigit) && text[0] == '1' &&
           std::string_view("345789").find(text[1]) != std::string_view::npos;
}

void LoadLoginPanel::ChooseServer() { Show("ServerListPanel"); }

void LoadLoginPanel::LeaveServer()
{
    // A game that runs alone has no choice of servers to go back to.
    if (IsAlone()) return;
    MessageManage::Instance().ForgetServer();
    CityManage::Instance().RemoveAll();
    LoadItem();
}

void LoadLoginPanel::TakeLocalRole()
{
    const DataRoleInfo& role = *RoleManager::Instance().mRoleInfo;
    Log::Info(fmt::format("等级={}", role.expedite));
    // Here expedite is used as the level: 7 gives lv 7 along with the role's gold, while 10 or
    // more leaves both values in CityManage untouched.
    if (role.expedite >= beginner) return;
    UserData& user = CityManage::Instance().mUserData;
    user.lv = role.expedite;
    user.gold = role.gold;
}

void LoadLoginPanel::HideRoleChoices()
{
    F_HeadItemObj.SetActive(false);
    F_SurnameItemObj.SetActive(false);
}

void LoadLoginPanel::UseOfflineLook()
{
    SetCaptions("游戏攻略", "加入我们", "制作成员");
    CityManage::isusenewtile = true;
}

void LoadLoginPanel::SetCaptions(const char* notices, const char* login, const char* password)
{
    F_GengGaoButton->setName(ZCommonFunction::TranslationString(notices));
    F_LoginButton->setName(ZCommonFunction::TranslationString(login));
    F_SetPassButton->setName(ZCommonFunction::TranslationString(password));
}

// ---- Around it

bool LoadLoginPanel::IsBeginnerAlone() const { return IsAlone() && Level() < beginner; }

void LoadLoginPanel::ShowAgeHint() { Show("AgeHintPanel"); }
void LoadLoginPanel::ShowAccounts()
{
    if (!IsAlone()) Show("AccountListPanel");
}
void LoadLoginPanel::ShowNotices()
{
    if (!IsBeginnerAlone()) Show("NoticeDataPanel");
}
void LoadLoginPanel::LogInById()
{
    // Needs a live connection as well; without one the button does nothing, and SetPassword keeps
    // to the same rule.
    if (!IsBeginnerAlone() && NetworkComponent::Instance().IsOnline) Show("AccountLoginPanel");
}
void LoadLoginPanel::SetPassword()
{
    if (!IsBeginnerAlone() && NetworkComponent::Instance().IsOnline) Show("ForgetPasswordPanel");
}
// Only sends the question. The window opens in ShowPayers when the reply of the same name comes
// in, and gets that reply as its arguments; AskForEarnings and ShowEarnings work the same way.
void LoadLoginPanel::AskForPayers() { ZCommonFunction::Send(C2F_OneseUserPayQQList{}); }
void LoadLoginPanel::AskForEarnings() { ZCommonFunction::Send(C2F_MonthEarningsData{}); }
void LoadLoginPanel::ShowPayers(const Args& reply) { Show("OneselfMGPanel", reply); }
void LoadLoginPanel::ShowEarnings(const Args& reply) { Show("PlayerRechargesPanel", reply); }

void LoadLoginPanel::Block()
{
    Log::Info("开始遮挡");
    F_BgImage.SetActive(true);
}

// ---- From the gate into the game

void LoadLoginPanel::OnGate()
{
    // BeginLoadScene switches this plane on, so it marks that loading has begun. Going on would
    // bring F_EnterPlane back or enter the game a second time.
    if (mHiddlePlane->IsActive()) return; // the line was made anew while the city loads
    if (IsTaptap())
    {
        HideRoleChoices();
        Log::Info(fmt::format("进森罗万象困{}", Level()));
        if (Level() < beginner) UseOfflineLook();
    }
    // The exchange clears the flag, so it counts for one reply of the gate and the next one shows
    // the role again.
    if (std::exchange(IsReadArchive, false))
        EnterGame();
    else
        LoadRoleData();
    Log::Info(fmt::format("账号登录成功了 UID={}", CityManage::Instance().mUserData.uid));
}

void LoadLoginPanel::OnAccountChanged()
{
    // The reconnection comes last, so that it starts with the former account's data removed and
    // wasAtGate already false.
    CityManage::Instance().RemoveAll();
    MessageManage::Instance().wasAtGate = false;
    MessageManage::Instance().ReconnectionNetwork();
}

void LoadLoginPanel::OnArchiveRestored(const Args& failure)
{
    // Success is an event without arguments; any argument means that the restoring failed, and the
    // present data stay.
    if (failure.Count()) return;
    CityManage::Instance().RemoveAll();
    PlayerSlot::Resume(); // the login already tells of gifts
    Networks();
    StartLogin::isSwitchScene = true;
    IsReadArchive = true;
    SceneManager::Instance().CloseWindos("UIPanel/QPH/AccountLoginPanel");
}

void LoadLoginPanel::LoadRoleData()
{
    // Announce stands first in the condition, so it runs at each pass even when the window is not
    // to open. The window opens by itself only in a game that runs alone, from level 10 on.
    if (Notices::Announce() && IsAlone() && Level() >= beginner) Show("NoticeDataPanel");
    F_SeverGameObject.SetActive(false);
    F_EnterPlane.SetActive(true);
    F_ExitButton.SetActive(!IsAlone());
    F_Agency.SetActive(CityManage::Instance().mUserData.mEGM != EGM::Nome);
    RoleManager::Instance().LoadFileData();
    LoadSelectCamp();
}

void LoadLoginPanel::StartGame()
{
    // Taptap players may go in without a name, as their role can come from the device.
    if (CityManage::Instance().mUserData.userName.empty() && !IsTaptap())
        DialogManager::ShowTips("还未创建角色");
    else
        EnterGame();
}

void LoadLoginPanel::EnterGame()
{
    ZCommonFunction::Send(C2F_PlayerUpLine{});
    mImage2.SetActive(false);
    mImage3.SetActive(true);
    // Set before BeginLoadScene, whose event starts the loading.
    StartLogin::isStartGame = RoleManager::EnterGame();
    Log::Info(StartLogin::isStartGame ? "第一次进入游戏" : "开始进入游戏");
    BeginLoadScene();
}

void LoadLoginPanel::BeginLoadScene()
{
    mHiddlePlane.SetActive(true);
    F_EnterPlane.SetActive(false);
    mSlider->SetValue(0);
    // Sent last, when the bar is already visible and stands at zero.
    PlayerManager::Send("StartLoginGameEvent");
}

void LoadLoginPanel::OnUpdate()
{
    if (mStartLogin) mStartLogin->ShowProgress(*mDecTxt, *mSlider);
}
