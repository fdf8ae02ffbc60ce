/*
 * Three windows about heroes on the map: one hero's card with the orders he can be given, the
 * foreign heroes near enough to intercept, and the heroes found in a scouted city. The first and
 * the last work on a server message that OnInit stores, so AddAction can fill the controls from
 * it. The card also compares itself with the player's own records each frame, while the
 * interception list is built anew every second from the roles on the map. Rows are drawn by index
 * from the stored data, so a list is refreshed whenever that data changes.
 */
#include "battle/entry/FightScreen.h"
#include "common/CodeNames.h"
#include "engine/time/Time.h"
#include "protocol/C2F_HeroInSituRemain.h"
#include "protocol/C2F_InterceptHero.h"
#include "protocol/C2F_MomentBackCity.h"
#include "protocol/C2F_RecallHero.h"
#include "protocol/C2F_RecruitPlayerHero.h"
#include "protocol/C2F_ShelterReelHero.h"
#include "protocol/F2C_HeroMoveInfo.h"
#include "protocol/F2C_ReconnoitreCityInfo.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/TroopSlots.h"
#include "windows/world/MapWindows.h"
#include "windows/world/screen/UnitStatus.h"
#include "world/HeroOrders.h"
#include "world/roles/UnitManage.h"
#include "world/roles/ZRInput.h"

namespace MapWindows
{
/// A hero who was tapped on the map, the player's own or another's. Takes the server's answer.
class HeroMoveInfoPanel final : public HotfixComponent
{
    Control<HeroRow> F_Head{this, "F_Head"};
    Control<ZCText> F_NameText{this, "F_NameText"}, F_NumberText{this, "F_NumberText"},
        F_ShuQiText{this, "F_ShuQiText"};
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"};
    ActionList F_HeroBtnType{this, "F_HeroBtnType"}, F_InfoBtnType{this, "F_InfoBtnType"};

    bool OnInit(const Args& args) override
    {
        Temp = MessageIn<F2C_HeroMoveInfo>(args);
        return true;
    }

    bool AddAction() override
    {
        const bool isOwn = Temp.uid == Me().uid;
        const int64_t id = Temp.heroId;
        F_Head->Show(HeroRow::PortraitOf(Temp.icon), Temp.heroName, Temp.quality, Temp.lv);
        F_NameText->SetText(Temp.playerName);
        F_NumberText->SetText(Number(Temp.numble));
        F_ShuQiText->SetText(Number(Temp.morale));
        F_TroopsContent->Show(Temp.soldierList, id, !isOwn);

        // Empty for the player's own hero, which leaves the buttons usable; for another's the text
        // becomes the refusal that greys them and is shown as their hint.
        const std::string others = isOwn ? "" : Say("这是别人的英雄。");
        F_HeroBtnType.Offer({
            {"庇护", [=, this] { AskForItem(this, ItemKind::Shelter, C2F_ShelterReelHero{.heroId = id}); }, true,
             others},
            {"重新编队", [=] { Open("UIPanel/QPH/AssignedSoldierPanel", {CityManage::Instance().GetHero(id)}); }, true,
             others},
            {"查看英雄", [this] { Inspect(); }},
        });
        // Kept apart from the buttons above because these depend on the hero's state, and Follow
        // offers them again when it changes.
        OfferOrders();
        EachFrame(&HeroMoveInfoPanel::Follow);
        return true;
    }

    // Replaces the whole set of buttons by the state in Temp. Most orders are hidden when they
    // don't fit the state, but intercepting stays visible for an own hero and is greyed with a
    // reason. Another player's hero gets only the button that closes the window.
    void OfferOrders()
    {
        using enum HeroState;
        const bool isOwn = Temp.uid == Me().uid;
        const HeroState state{Temp.state};
        const int64_t id = Temp.heroId;
        // Who is busy elsewhere is called back from the main screen's list.
        F_InfoBtnType.Offer({
            {"就地驻扎", [this] { Order<C2F_HeroInSituRemain>(); }, isOwn && Takes(state, HeroOrder::Halt)},
            {"召回英雄", [this] { Order<C2F_RecallHero>(); }, isOwn && state == OutCityIdle},
            {"立即回城", [this]
             { AskForItem(this, ItemKind::Homecoming, [this] { CloseAllOnceAgreed(Send<C2F_MomentBackCity>()); }); },
             isOwn && state == OutCityIdle},
            {"进入战斗", [=, this] { CloseOnceSent(FightScreen::Enter({.heroId = id})); },
             isOwn && (state == AttMon || state == Intercept)},
            {"拦截", [=] { SceneManager::Instance().ShowWindos("UIPanel/QPH/InterceptHeroItemPanel", {id}); }, isOwn,
             Takes(state, HeroOrder::Waylay) ? "" : Say("英雄停在城外时才能拦截。")},
            {"关闭", [this] { CloseMySelf(); }, !isOwn},
        });
    }

    /// Of the player's own it also tells how long it takes, and he may arrive meanwhile.
    void Follow()
    {
        const auto own = CityManage::Instance().GetHeroble(Temp.heroId);
        // The exchange stores the new state and yields the old one, so the buttons are rebuilt
        // only in the frame in which the state changes. Without storing it they would be rebuilt
        // every frame from then on.
        if (own && std::exchange(Temp.state, own->state) != own->state) OfferOrders();
        // A hero who isn't among the player's own has no live record here, so his note comes from
        // the state in the server's message.
        F_Head->SetNote(own ? UnitStatus::Of(*own) : ZCommonFunction::GetHeroStateText(Temp.state));
    }

    // Works for any request whose only needed field is heroId; the result goes to whichever
    // closing helper the caller uses.
    template <class Request>
    int32_t Send() const
    {
        return ZCommonFunction::Send(Request{.heroId = Temp.heroId});
    }
    template <class Request>
    void Order()
    {
        CloseOnceAgreed(Send<Request>());
    }

    void Inspect() const
    {
        // An own hero can be shown from local records. For another's the details are asked of the
        // server, with the owner's id beside the hero's, and this window opens nothing itself.
        if (CityManage::Instance().GetHeroble(Temp.heroId))
            Open("UIPanel/QPH/HeroAttInfoPanel", {Temp.heroId});
        else
            ZCommonFunction::Send(C2F_RecruitPlayerHero{.uid = Temp.uid, .heroId = Temp.heroId});
    }

    F2C_HeroMoveInfo Temp;
};
PANEL(HeroMoveInfoPanel)

/// The heroes of other nations within reach of one of the player's, whose id it takes.
class InterceptHeroItemPanel final : public HotfixComponent
{
    List<HeroRow> F_TroopsItem{this, "F_TroopsItem", &InterceptHeroItemPanel::ShowFoe,
                               &InterceptHeroItemPanel::Intercept};
    Control<SceneObject> F_NoText{this, "F_NoText"};

    bool OnInit(const Args& args) override
    {
        heroid = args.Get<int64_t>(0);
        return true;
    }

    bool AddAction() override
    {
        StartCoroutine(Watch());
        return true;
    }

    // Looks again every second, as heroes move while the window is open. The loop ends when the
    // map's ZRInput is gone, and the window then closes itself. The only pause is between two
    // rounds, so a tap can't meet a half-filled list.
    Routine Watch()
    {
        constexpr float reach = 6;
        for (; ZRInput::FindInstance(); co_await Seconds(1))
        {
            foes.clear();
            const Role* own = ZRInput::Instance().GetRole(heroid);
            for (const auto& record : UnitManage::Instance().RoleDataList)
            {
                const Role* role = ZRInput::Instance().GetRole(record->entityId);
                // If the player's hero has no role on the map there is nothing to measure from, so
                // every record is skipped and the list ends up empty. Records without a role,
                // roles that aren't heroes and those of the player's nation are skipped too.
                if (!own || !role || role->JobType != RoleJob::Hero || record->nationId == Me().nationId) continue;
                // The limit itself counts: a hero exactly 6 away is listed, one at 6.1 is not.
                if ((role->Pos() - own->Pos()).Length() <= reach) foes.push_back(*record);
            }
            F_NoText.SetActive(foes.empty());
            F_TroopsItem->Refurbish(static_cast<int32_t>(foes.size()));
        }
        CloseMySelf();
    }

    void ShowFoe(int32_t index, HeroRow& row) { row.Show(foes[index]).SetNote(foes[index].userName); }

    // The map is told to start the interception right after the request is sent, without waiting
    // for an answer. The window stays open and Watch goes on refreshing it.
    void Intercept(int32_t index)
    {
        ZCommonFunction::Send(
            C2F_InterceptHero{.othUid = foes[index].uid, .othHeroId = foes[index].entityId, .heroId = heroid});
        ZRInput::Instance().StartHeroIntercept(heroid);
    }

    int64_t heroid = 0;
    // Copies of the records, so rows and taps between two rounds don't depend on what happens to
    // RoleDataList meanwhile.
    std::vector<RoleData> foes;
};
PANEL(InterceptHeroItemPanel)

/// What scouts have found in another lord's city. Takes the server's answer.
class ReconnoitreCityPanel final : public HotfixComponent
{
    Control<ZCText> F_HaveText{this, "F_HaveText"};
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent"};
    List<HeroRow> F_Hero{this, "F_Hero", &ReconnoitreCityPanel::ShowHero, &ReconnoitreCityPanel::Choose};

    bool OnInit(const Args& args) override
    {
        if (args.Count() == 0) return GiveUp();
        report = MessageIn<F2C_ReconnoitreCityInfo>(args);
        return true;
    }

    bool AddAction() override
    {
        F_HaveText->SetText(Say("城内金币:") + ZCommonFunction::ToCommaNumber(report.gold));
        // Also fills the list for the first time, since Choose refreshes it.
        Choose(0);
        return true;
    }

    void ShowHero(int32_t row, HeroRow& item) { item.Show(report.heroDatas[row]).SetChosen(row == index); }

    void Choose(int32_t row)
    {
        // Must be set before the refresh, because ShowHero compares each row with it to mark the
        // chosen one.
        index = row;
        F_Hero->Refurbish(static_cast<int32_t>(report.heroDatas.size()));
        // AddAction chooses row 0 even when the city holds no heroes; then there is no such entry
        // to read, and the troop slots are left as they are.
        if (!report.heroDatas.empty()) F_TroopsContent->Show(report.heroDatas[row].soldiers, 0, true);
    }

    F2C_ReconnoitreCityInfo report;
    int32_t index = 0;
};
PANEL(ReconnoitreCityPanel)
} // namespace MapWindows
