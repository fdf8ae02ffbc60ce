/*
 * Runs the main window of the player's union. The head is drawn from the shared union record, and
 * the tabs each load a page of their own; the list of wars stands beside them and the command bar
 * below. Server events arrive here and are either turned into a redraw or handed to the page
 * concerned, so the pages register nothing with this class themselves. Refresh redraws everything
 * but the wars, while the narrower methods redraw only what their events touch. The last part
 * decides whether the player may enter the union's land.
 */
#include "common/CodeNames.h"
#include "config/tables/UnionTables.h"
#include "framework/PlayerManager.h"
#include "protocol/C2F_CreateUnionTerritory.h"
#include "protocol/C2F_UnionInfo.h"
#include "protocol/C2F_UnionMember.h"
#include "protocol/F2C_GetUnionTerritoryData.h"
#include "protocol/F2C_NationMiracleWarList.h"
#include "protocol/F2C_PostHouse.h"
#include "protocol/F2C_UnionEventStrList.h"
#include "protocol/F2C_UnionHaveMiracle.h"
#include "windows/main/Hud.h"
#include "windows/union/hub/HubPages.h"
#include "windows/union/hub/UnionCommands.h"

namespace UnionWindows
{
/// The player's own union. It opens when the server tells of that: send C2F_UnionInfo.
class UnionPanel final : public HotfixComponent
{
    Control<ZCText> F_NameText{this, "F_NameText"}, F_notice{this, "F_notice"}, F_PeopleNum{this, "F_PeopleNum"};
    Control<ZCText> F_KangShiNum{this, "F_KangShiNum"}, F_GengXianeNum{this, "F_GengXianeNum"};
    Control<ZCText> F_DiangSuText{this, "F_DiangSuText"}, F_UpLvText{this, "F_UpLvText"};
    Control<ZCText> F_UnionOwnDataObj{this, "F_UnionOwnDataObj"};
    Control<ZCImage> F_NationBg{this, "F_NationBg"}, F_ExpSlider{this, "F_ExpSlider"};
    Control<SceneObject> F_FlagRootObje{this, "F_FlagRootObje"};
    Control<ZCommonBt> F_DiangSuButton{this, "F_DiangSuButton", &UnionPanel::ExplainPoints};
    Control<ZCommonBt> F_LvJianZengButton{this, "F_LvJianZengButton", &UnionPanel::Donate};

    Control<TabRow> F_MainBtnType{this, "F_MainBtnType", &UnionPanel::LoadMainBtn};
    PageOf<MembersPage> F_Members{this, "F_Members"};
    PageOf<MiraclesPage> F_MiracleObj{this, "F_MiracleObj"};
    PageOf<LogPage> F_UnionEventObj{this, "F_UnionEventObj"};
    PageOf<PostHousesPage> F_PostHouseObj{this, "F_PostHouseObj"};
    PageOf<SiegePage> F_Transcript{this, "F_Transcript"};
    PageOf<MiracleWarsPage> F_MiracleWar{this, "F_MiracleWar"};
    PageOf<UnionCommands> F_DownBtnType{this, "F_DownBtnType"};

    bool AddResEvent() override
    {
        On("F2C_UnionInfo", &UnionPanel::Refresh);
        // These change only what the head shows, so the pages are left alone.
        for (const char* event : {"UpdateUserResEvent", "F2C_SettingNationFlag", "F2C_AmendUnionNotice"})
            On(event, &UnionPanel::SetInfo);
        On("F2C_UnionData", &UnionPanel::FollowNews);
        for (const char* event : {"F2C_UnionMember", "F2C_RemoveUnionMember", "F2C_SettingOfficialPost"})
            On(event, &UnionPanel::OnMembers);
        for (const char* event :
             {"F2C_DissolveUnion", "F2C_InformDissolveUnion", "F2C_InfRemoveUnionMember", "F2C_QuatUnion"})
            On(event, &UnionPanel::Close);
        for (const char* event :
             {" F2C_DismissalHero", "F2C_PlayerHeroDatas", " UpdateRoleItemEvent", "UpdatePlayerSoldier",
              " G2C_FiefChangeBag", " S2C_SLGAddHeroHpMp", "UpdatePlayerHeroState", "S2C_InformPropsData",
              "F2C_InformFiefPropsTimeEnd", "F2C_InformPlayerEnterBattleground"})
            On(event, &UnionPanel::LoadLeftBtn);
        On("F2C_ApplyUnionMemberState", &UnionPanel::OnApplicantAnswered);
        On("F2C_DiangNumDeal", &UnionPanel::OnPointsGiven);
        On("F2C_UnionAddEio", &UnionPanel::ShowTotals);
        On("F2C_GetFeifTask", &UnionPanel::ShowTotals);
        // Handlers registered without a name take the reply itself; the named ones above read the
        // shared record.
        On(&UnionPanel::EnterLand);
        On("F2C_CreateUnionTerritory", &UnionPanel::OnLandUnlocked);
        On("C2F_OpenTranscriptCityToPlayer", &UnionPanel::OnSiegeOpened);
        On(&UnionPanel::OnLog);
        On(&UnionPanel::OnMiracles);
        On(&UnionPanel::OnPostHouse);
        On(&UnionPanel::OnWars);
        return true;
    }
    bool AddAction() override
    {
        // The kept list is shown until the new one comes. With none kept, nothing is sent here,
        // since the members' page asks by itself when it is loaded.
        if (CityManage::Instance().mMember) ZCommonFunction::Send(C2F_UnionMember{}); // that one is of an earlier visit
        Refresh();
        LoadLeftBtn();
        return true;
    }

    void Close() { CloseMySelf(); }

    void Refresh()
    {
        DrawFlag(*F_FlagRootObje, UnionFlag::Of(Union()));
        SetInfo();
        LoadData();
        LoadUpLvData();
        LoadMainBtn();
        F_DownBtnType->LoadBtns();
    }

    /// The record has come; its lists haven't.
    void FollowNews()
    {
        // Must come before Refresh: if the log is the open page, Refresh would otherwise draw the
        // old one again, whereas now it asks for a new one.
        F_UnionEventObj->Forget();
        ZCommonFunction::Send(C2F_UnionMember{});
        Refresh();
    }

    // ---- The head

    void SetInfo()
    {
        const F2C_UnionInfo own = Union();
        F_NameText->SetText(own.name + " LV" + Number(own.lv));
        F_PeopleNum->SetText(OutOf(own.tolatPeople, own.onLingPeople));
        // An empty notice gets a grey placeholder, so the field is never blank.
        F_notice->SetText(own.notice.empty() ? ZCommonFunction::ToColor(Say("没有内容"), "#858585")
                                             : ZCommonFunction::ToColor(own.notice, "#FFFFFF"));
        ShowNumbered(*F_NationBg, "UI2/Image/NationBg", own.nation);
    }
    void LoadData()
    {
        const F2C_UnionInfo own = Union();
        F_GengXianeNum->SetText(Number(own.contribution));
        F_KangShiNum->SetText(OutOf(own.gold, own.maxGold));
        using Words::Labelled;
        F_UnionOwnDataObj->SetText(Labelled("2083", ZCommonFunction::GetUnionJobName(own.officer)) + "\n" +
                                   Labelled("2084", own.ownContribution) + "\n" + Labelled("2085", own.ownMoney));
    }
    void LoadUpLvData()
    {
        const F2C_UnionInfo own = Union();
        // The same row that Upgrade checks, so the bar and the command agree on the experience
        // needed.
        const int32_t needed = Union_DataAsset::Instance().GetProperty(own.lv).exp;
        // Points already held stay visible without offers: 30 points show the text and button, 0
        // points hide both.
        const bool hasPoints = own.diangNun > 0 || Hud::HasOffers(); // nothing else brings any
        F_DiangSuText.SetActive(hasPoints);
        F_DiangSuButton.SetActive(hasPoints);
        F_DiangSuText->SetText(Say("公会点数:{0}", {own.diangNun}));
        F_ExpSlider->SetFillAmount(Share(own.exp, needed));
        F_UpLvText->SetText(OutOf(own.exp, needed));
    }

    void ExplainPoints()
    {
        Explain(this, Say("温馨提示"),
                Say(Hud::HasOffers()
                        ? "会长可将公会点数放发给成员，放发成功后成员将获得相等点数，拥有玩家获得点数所有资格。"
                          "公会点数获得可联系群主，成员可联系会长获得。"
                        : "会长可将公会点数发放给成员，成员可以像其他点数一样使用。"));
    }
    void OnPointsGiven()
    {
        Tip("公会点数发放成功");
        // The balance has gone down and may have reached 0, which can hide the button as well.
        LoadUpLvData();
    }

    void Donate() { DonateOre(this); }
    void ShowTotals()
    {
        LoadUpLvData();
        LoadData();
    }

    // ---- The pages

    void LoadMainBtn()
    {
        // Events can still come after the union is gone, and the pages rely on its record.
        if (!CityManage::Instance().mUnion) return;
        // clang-format off
        switch (F_MainBtnType->Index())
        {
        // Each call shows what its page holds or asks for it, so this serves a change of tab as
        // well as a redraw. An index outside 0 to 4 loads nothing.
        case 0: return F_Members->SendUnionMember();
        case 1: return F_MiracleObj->SendMiraciePro();
        case 2: return F_UnionEventObj->SengEventData();
        case 3: return F_PostHouseObj->PostHouse();
        case 4: return F_Transcript->LoadTranscript();
        }
        // clang-format on
    }
    // The wars don't depend on the chosen tab and are therefore loaded apart from LoadMainBtn.
    void LoadLeftBtn() { F_MiracleWar->LoadMiracleWar(); }

    void OnMembers()
    {
        // The member events can also follow the player's own leaving, when there is nothing left
        // to draw.
        if (!CityManage::Instance().mUnion) return;
        SetInfo();
        // With the members' tab open, this draws the list that has just arrived; with another
        // open, that page is loaded again.
        LoadMainBtn();
    }
    void OnLog(const F2C_UnionEventStrList& reply) { F_UnionEventObj->LoadEventStr(reply); }
    void OnMiracles(const F2C_UnionHaveMiracle& reply) { F_MiracleObj->LoadMiracieItem(reply); }
    // Each reply is about one post house, found by its proId.
    void OnPostHouse(const F2C_PostHouse& post) { F_PostHouseObj->SetOpener(post.proId, post.name); }
    void OnWars(const F2C_NationMiracleWarList& reply) { F_MiracleWar->Take(reply); }
    void OnSiegeOpened()
    {
        Tip("开启成功");
        // Reloads the siege page if it is the one open, so that its button and countdown can
        // follow the new state.
        LoadMainBtn();
    }
    void OnApplicantAnswered()
    {
        // An accepted applicant is a new member, so the list is asked for again; LoadBtns renews
        // the red dot on the applicants' button.
        ZCommonFunction::Send(C2F_UnionMember{});
        F_DownBtnType->LoadBtns();
    }

    // ---- The land

    void EnterLand(const F2C_GetUnionTerritoryData& reply)
    {
        // Only the answer to a press in this window may move the player; a reply to any other
        // request is ignored.
        if (!F_DownBtnType->HasAskedForLand(reply.rpcId)) return;
        // Read from the shared record and not from the reply, so CityManage must have stored the
        // reply before this handler runs.
        if (CityManage::Instance().mGetUnionTerritoryData.isCreate != 0)
        {
            Close();
            return PlayerManager::MoveToScene(GP_UnionFarm);
        }
        // Land that isn't unlocked yet can be bought by the leader alone; others are just told so.
        if (!IsLeader(Union().officer)) return Tip("公会还未解锁公会领地");
        // The price of 2000 stands both in the text and in ava, and the two have to be changed
        // together.
        HintData::Ask(this, {.hint = Say("解锁公会领地"),
                             .describe = Say("你需定要花费2000点券解锁公会领地吗？"),
                             .mConfirm = [] { ZCommonFunction::Send(C2F_CreateUnionTerritory{}); },
                             .ava = 2000});
    }
    // Unlocking doesn't take anyone there: the player presses the land button again, and EnterLand
    // then finds isCreate set.
    void OnLandUnlocked() { Tip("公会领地解锁成功"); }
};
PANEL(UnionPanel)
} // namespace UnionWindows
