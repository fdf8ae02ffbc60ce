#pragma once

#include "protocol/F2C_NationMiracleWarList.h"
#include "protocol/F2C_UnionEventStrList.h"
#include "protocol/F2C_UnionHaveMiracle.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/blocks/TroopSlots.h"
#include "windows/union/UnionWindows.h"

struct City_TradeProperty;

// The pages of the union's window. That tells them of the server's replies.

namespace UnionWindows
{
/// The members, by their offices.
class MembersPage final : public PanelPage
{
public:
    /// The list is asked for once, and kept.
    void SendUnionMember();

private:
    struct Member final : Row
    {
        Control<ZCText> S_NameText{this, "S_NameText"}, S_LvText{this, "S_LvText"}, S_GuangZu{this, "S_GuangZu"};
        Control<ZCText> S_CrystalText{this, "S_CrystalText"}, S_TimeText{this, "S_TimeText"};
        Control<ZCImage> S_HeadImage{this, "S_HeadImage"}, S_GuoJiaImage{this, "S_GuoJiaImage"};
        Control<SceneObject> S_OnLine{this, "S_OnLine"};
        Control<ZCommonBt> S_ClickButton{this, "S_ClickButton", &MembersPage::OfferActions};
    };
    List<Member> F_MemItem{this, "F_MemItem", &MembersPage::ShowMember};

    void LoadMembers();
    void ShowMember(int32_t index, Member& row);
    void OfferActions(int32_t index);

    std::vector<ZModel::UnionMember> members;
};

/// What has happened in the union.
class LogPage final : public PanelPage
{
public:
    /// Shows the log, or asks for it the first time.
    void SengEventData();
    void LoadEventStr(F2C_UnionEventStrList log);
    void Forget() { EventStrTemp.reset(); }

private:
    struct Line final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"};
        Control<ZCommonBt> S_Button{this, "S_Button", &LogPage::ShowWhole};
    };
    ScrollList<Line> F_EventScrollView{this, "F_EventScrollView", &LogPage::ShowLine};

    void ShowLine(int32_t index, Line& row);
    void ShowWhole(int32_t index);

    std::optional<F2C_UnionEventStrList> EventStrTemp;
};

/// The miracles that the union holds, and the one that it fights for.
class MiraclesPage final : public PanelPage
{
public:
    void SendMiraciePro();
    void LoadMiracieItem(F2C_UnionHaveMiracle told);

private:
    struct Miracle final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"};
    };
    List<Miracle> F_MiracieItem{this, "F_MiracieItem", &MiraclesPage::ShowMiracle};
    Control<SceneObject> F_NoMiracle{this, "F_NoMiracle"};
    Control<ZCText> F_TotalText{this, "F_TotalText"}, F_FangTotalText{this, "F_FangTotalText"};
    Control<ZCText> F_XiangZhangText{this, "F_XiangZhangText"}, F_XiangZhangTimeText{this, "F_XiangZhangTimeText"};
    Control<Countdown> untilWar{this, "F_XiangZhangTimeText", &MiraclesPage::SendMiraciePro};

    void ShowMiracle(int32_t index, Miracle& row);

    F2C_UnionHaveMiracle unionHaveMiracle;
};

/// The post houses of the player's nation, and who has opened them.
class PostHousesPage final : public PanelPage
{
public:
    /// Asks after each of them.
    void PostHouse();
    /// An empty name: it is closed.
    void SetOpener(int32_t proId, const std::string& name);

private:
    struct Post final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"};
        Control<ZCommonBt> S_Button{this, "S_Button", &PostHousesPage::GoTo};
    };
    List<Post> F_PostHouse{this, "F_PostHouse", &PostHousesPage::ShowPost};

    void LoadPostHouse();
    void ShowPost(int32_t index, Post& row);
    void GoTo(int32_t index);

    std::vector<const City_TradeProperty*> posts;
    std::map<int32_t, std::string> PostHouseDict;
};

/// The siege by bandits: an officer opens it, and members send a hero.
class SiegePage final : public PanelPage
{
public:
    void LoadTranscript();

private:
    List<HeroRow> F_TranHero{this, "F_TranHero", &SiegePage::ShowHero, &SiegePage::ChooseHero};
    Control<ZCText> F_HeroNameText{this, "F_HeroNameText"}, F_HeroLvText{this, "F_HeroLvText"};
    Control<ZCText> F_HeroHpText{this, "F_HeroHpText"}, F_HeroMpText{this, "F_HeroMpText"};
    Control<ZCImage> F_TranHead{this, "F_TranHead"};
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"};
    Control<Countdown> S_TEndTimeText{this, "S_TEndTimeText", &SiegePage::OnSiegeOver};
    Control<ZCommonBt> F_OpenTranBtn{this, "F_OpenTranBtn", &SiegePage::OpenOrEnter};

    void ShowHero(int32_t index, HeroRow& row);
    void ChooseHero(int32_t index);
    void SelectHero(const HeroInfo* hero);
    void OpenOrEnter();
    void OnSiegeOver();

    std::vector<std::shared_ptr<HeroInfo>> heroes;
    int32_t tranindex = 0;
    int64_t tranheroId = 0; // who was chosen last
};

/// Beside the others: the wars about miracles that the player's nation has begun, or must stand.
class MiracleWarsPage final : public PanelPage
{
public:
    /// Shows the list, or asks for it the first time.
    void LoadMiracleWar();
    void Take(F2C_NationMiracleWarList told);

private:
    struct War final : Row
    {
        Control<ZCText> S_Text1{this, "S_Text1"}, S_Text2{this, "S_Text2"}, S_Text3{this, "S_Text3"};
        Control<ZCText> S_Text4{this, "S_Text4"}, S_Text5{this, "S_Text5"};
        Control<ZCommonBt> S_Button{this, "S_Button", &MiracleWarsPage::GoTo};
    };
    List<War> F_UnionListObj{this, "F_UnionListObj", &MiracleWarsPage::ShowWar};
    Control<SceneObject> F_NoWar{this, "F_NoWar"};
    Control<TabRow> F_MirButtons{this, "F_MirButtons", &MiracleWarsPage::LoadMiracleWar};

    void ShowWar(int32_t index, War& row);
    void GoTo(int32_t index);

    std::optional<F2C_NationMiracleWarList> MiracleTemp;
    std::vector<ZModel::NationMiracleInfo> shown;
};
} // namespace UnionWindows
