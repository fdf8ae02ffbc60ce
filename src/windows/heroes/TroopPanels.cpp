/*
 * Moves soldiers between the city and a hero, or between a hero's own places, in two windows. The
 * first holds the chosen stack in sInfo, and the second press, on a place or on the other side,
 * decides the kind of move. Move then opens the second window over it with that stack, where the
 * player sets the number and the request is sent. The first window redraws on server events and
 * the second recounts on "RecordsTold", and both replace their HeroInfo with the newest record
 * before using it. Place 0 means the city, and a hero's places count from 1.
 */
#include "common/CodeNames.h"
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"
#include "engine/Log.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_AllocationSoldiert.h"
#include "protocol/C2F_ChangeHeroSoldiertPos.h"
#include "protocol/C2F_DischargeHeroSoldiert.h"
#include "protocol/C2F_TroopDeploymentOrderHero.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TroopSlots.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/ZSwitchPage.h"
#include "windows/heroes/HeroWindows.h"
#include "windows/world/screen/UnitStatus.h"
#include "world/HeroOrders.h"
#include <fmt/format.h>

namespace
{
enum TroopMove : int32_t
{
    // This value travels as the first argument of SoldierAssignedPanel, which reads it back as a
    // TroopMove and chooses the request by it.
    ToHero = 1,
    ToCity,
    ToPlace
};
} // namespace

/// A hero's troops beside the city's soldiers: the player picks a stack, then where it goes. Argument: the hero.
class AssignedSoldierPanel final : public HotfixComponent
{
    Control<HeroRow> F_Head{this, "F_Head"};
    Control<ZCText> F_MaxSoldierText{this, "F_MaxSoldierText"}, F_CityNameText{this, "F_CityNameText"},
        F_HowTo{this, "F_HowTo"};
    Control<ZCImage> F_DiaoBingImage{this, "F_DiaoBingImage"};
    Control<Countdown> F_DiaoTImeText{this, "F_DiaoTImeText"};
    Control<TroopSlots> F_TroopsContent{this, "F_TroopsContent", &AssignedSoldierPanel::PressPlace};
    ScrollList<ItemCell> F_TroopsItem{this, "F_TroopsItem", &AssignedSoldierPanel::ShowStack,
                                      &AssignedSoldierPanel::PressStack};
    Control<ZCommonBt> F_SummonedBtn{this, "F_SummonedBtn", &AssignedSoldierPanel::Order};
    Control<ZCommonBt> F_RemoveButton{this, "F_RemoveButton", &AssignedSoldierPanel::SendHome};
    Control<ZCommonBt> F_YesBtn{this, "F_YesBtn", &AssignedSoldierPanel::Confirm};

    bool OnInit(const Args& args) override
    {
        roleInfo = args.Get<std::shared_ptr<HeroInfo>>(0, nullptr);
        if (!roleInfo) CloseMySelf();
        return true;
    }
    bool AddAction() override
    {
        // OnInit has already asked to close when there is no hero, and everything from here on
        // reads roleInfo.
        if (!roleInfo) return true;
        for (const char* event : {"W2C_RemoveSLGMedicine", "F2C_TroopDeploymentOrderHero", " UpdatePlayerHeroSoldier",
                                  "F2C_PlayerHeroDatas"})
            On(event, &AssignedSoldierPanel::Refresh);
        Refresh();
        return true;
    }

    // A stack taken from the city has pos 0, so a nonzero pos marks one of the hero's own.
    bool IsHeroChosen() const { return sInfo && sInfo->pos != 0; }
    void Refresh()
    {
        // A new connection brings new records of all heroes.
        if (const auto now = CityManage::Instance().GetHeroble(roleInfo->id)) roleInfo = now;
        // ShowHero comes first because it sets isInReach, which ShowStack reads when the list is
        // drawn.
        ShowHero();
        ShowTroops();
    }
    void ShowHero()
    {
        using ZCommonFunction::TranslationString;
        constexpr int32_t deployment = 3;
        const CityManage& city = CityManage::Instance();
        // The running deployment order, or null. It decides the picture, the countdown and whether
        // the hero can be reached.
        const auto order = city.GetHeroMedicine(roleInfo->id, deployment);
        const bool isHome = HeroState{roleInfo->state} == HeroState::InCityIdle;
        F_Head->Show(*roleInfo).SetNote(UnitStatus::StateOf(*roleInfo));
        F_MaxSoldierText->SetText(
            Words::Labelled("1960", roleInfo->morale) + "\n" +
            Words::Labelled("1961", fmt::format("{}/{}", HeroRules::PeopleOf(*roleInfo), roleInfo->troopsNumble)));
        F_CityNameText->SetText(city.mUserData.cityName);
        F_DiaoBingImage.SetActive(order != nullptr);
        // endTime is in milliseconds and the countdown takes seconds: 90000 becomes 90.
        order ? F_DiaoTImeText->Until(order->endTime / 1000) : F_DiaoTImeText->Clear();
        ZCommonFunction::Refuse(F_SummonedBtn.Object(), isHome ? "英雄在城中，不需要调兵令。" : "");
        // Troops can change hands while he is idle in the city, or anywhere as long as a
        // deployment order runs.
        isInReach = isHome || order;
        F_HowTo->SetKey(isInReach ? "先点一队士兵，再点上面的空位。" : WhyOutOfReach());
    }
    const char* WhyOutOfReach() const
    {
        // A hero on guard can be freed from his own menu, so he gets a hint that names this way as
        // well as the order.
        return Takes(HeroState{roleInfo->state}, HeroOrder::EndGuard)
                   ? "他在驻防。先在他的菜单里点“解除驻防”，或用调兵令。"
                   : "英雄不在城中，补充士兵需要调兵令。";
    }
    void ShowTroops()
    {
        F_TroopsContent->Show(*roleInfo);
        // Once a stack is chosen the places are marked together, as targets for the second press.
        for (int32_t pos = 1; pos <= TroopSlots::places; ++pos) F_TroopsContent->Cell(pos).SetChosen(sInfo.has_value());
        // Rebuilt from the city's records each time, leaving out empty entries. The third value is
        // pos, and 0 marks them as the city's for IsHeroChosen.
        stacks.clear();
        for (const auto& stack : CityManage::Instance().mSoldierList)
            if (stack->soldierId != 0 && stack->numble > 0) stacks.push_back({stack->soldierId, stack->numble, 0});
        // At least 8 cells are drawn, so with 3 stacks cells 3 to 7 have no entry and ShowStack
        // clears them.
        F_TroopsItem->Renew(std::max(8, static_cast<int32_t>(stacks.size())));
    }
    void ShowStack(int32_t index, ItemCell& cell)
    {
        if (index >= std::ssize(stacks)) return void(cell.Clear());
        const SoldierInfo& stack = stacks[static_cast<size_t>(index)];
        // While one of the hero's stacks is chosen the city's stacks are all marked, since
        // pressing any of them sends his soldiers home.
        cell.ShowSoldiers(stack.soldierId, stack.numble)
            .SetChosen(IsHeroChosen() || sInfo == stack)
            .Refuse(isInReach ? "" : WhyOutOfReach());
    }

    void PressStack(int32_t index)
    {
        // With a hero's stack in hand, the city's side is a destination, and which cell was
        // pressed doesn't matter. Otherwise the press chooses this stack, or drops it if it was
        // chosen already.
        if (IsHeroChosen()) return SendHome();
        const SoldierInfo& stack = stacks.at(static_cast<size_t>(index));
        sInfo = sInfo == stack ? std::nullopt : std::optional(stack);
        Refresh();
    }
    void PressPlace(int32_t pos)
    {
        // A city stack has pos 0 and so differs from every place, which makes any place a target.
        // For a hero's stack from place 2, a press on 1 or 3 is a move, while a press on 2 falls
        // through and reads the stack again.
        if (sInfo && sInfo->pos != pos) return Move(IsHeroChosen() ? ToPlace : ToHero, pos);
        if (const auto stack = roleInfo->GetSoldier(pos); stack && stack->numble > 0) sInfo = *stack;
        Refresh();
    }
    /// Soldiers of the city who are still chosen join him, where there is room.
    void Confirm()
    {
        // A place takes the stack if it is empty or holds the same kind of soldier. This reads
        // sInfo unchecked, so it may be called only after the test below.
        const auto takes = [this](int32_t pos)
        {
            const auto stack = roleInfo->GetSoldier(pos);
            return !stack || stack->numble == 0 || stack->soldierId == sInfo->soldierId;
        };
        if (sInfo && !IsHeroChosen())
            for (int32_t pos = 1; pos <= TroopSlots::places; ++pos)
                if (takes(pos)) return Move(ToHero, pos);
        CloseMySelf();
    }
    void SendHome()
    {
        if (!IsHeroChosen()) return void(DialogManager::ShowTips("请先点选英雄的一队士兵。"));
        Move(ToCity, 0);
    }
    void Move(TroopMove kind, int32_t target)
    {
        // Needs a chosen stack, which each caller has checked. The stack is copied into the
        // arguments before the choice is dropped, so the refresh shows nothing chosen while the
        // number is being set.
        OpenOver("UIPanel/QPH/SoldierAssignedPanel", {kind, roleInfo, *sInfo, target, 0, sInfo->pos});
        sInfo.reset();
        Refresh();
    }
    void Order() { AskForItem(this, ItemKind::Deployment, C2F_TroopDeploymentOrderHero{.heroId = roleInfo->id}); }

    std::shared_ptr<HeroInfo> roleInfo;
    std::optional<SoldierInfo> sInfo; // chosen; the city's have no place
    std::vector<SoldierInfo> stacks;
    bool isInReach = false;
};
PANEL(AssignedSoldierPanel)

/// How many to move. Arguments: the TroopMove, the hero, the stack, the target place, the city, the source place.
class SoldierAssignedPanel final : public HotfixComponent
{
    Control<ItemCell> F_From{this, "F_From"}, F_To{this, "F_To"};
    Control<ZCText> F_Text1{this, "F_Text1"}, F_Text2{this, "F_Text2"}, F_BingZongText{this, "F_BingZongText"},
        F_BingZongNumText{this, "F_BingZongNumText"};
    Control<ZSwitchPage> F_SwitchPage{this, "F_SwitchPage"};
    Control<ZCommonBt> F_YesBtn{this, "F_YesBtn", &SoldierAssignedPanel::Move};

    bool OnInit(const Args& args) override
    {
        type = args.Get<TroopMove>(0);
        roleInfo = args.Get<std::shared_ptr<HeroInfo>>(1, nullptr);
        soldierInfo = args.Get<SoldierInfo>(2, {});
        pos = args.Get<int32_t>(3, 0);
        ownPos = args.Get<int32_t>(5, 0);
        // AddAction reads both the hero and the soldier's row, so without either the window must
        // not go on.
        if (roleInfo && soldierInfo.soldierId != 0) return true;
        return GiveUp();
    }
    bool AddResEvent() override
    {
        On("RecordsTold", &SoldierAssignedPanel::Count);
        return true;
    }
    bool AddAction() override
    {
        Log::Info(
            fmt::format("type={} pos={} ownPos={}  {}", static_cast<int32_t>(type), pos, ownPos, soldierInfo.numble));
        const auto& row = DB_MONSTERDBAsset::Instance().GetProperty(soldierInfo.soldierId);
        // On the way home the two sides swap: the hero stands at F_From and the soldiers at F_To.
        // For the other two moves the soldiers are at F_From and the hero at F_To. Count picks the
        // soldiers' cell by the same rule.
        const bool isBack = type == ToCity;
        (isBack ? F_Text2 : F_Text1)->SetKey(row.S16_NAME);
        (isBack ? F_From : F_To)->ShowPicture(HeroRow::PortraitOf(roleInfo->proId), roleInfo->quality);
        (isBack ? F_Text1 : F_Text2)->SetText(roleInfo->name);
        F_BingZongText->SetKey(ZCommonFunction::GetSoldierTypeName(row.N1_TYPE));
        Count();
        // Must follow Count, which sets the maximum. The choice starts at all that can be moved,
        // and later counts change the limit alone.
        F_SwitchPage->SetInfo(0, F_SwitchPage->GetMax(), F_SwitchPage->GetMax());
        return true;
    }
    /// Also while it is open: an earlier move may be answered only now.
    void Count()
    {
        const CityManage& city = CityManage::Instance();
        if (const auto now = city.GetHeroble(roleInfo->id)) roleInfo = now;
        const auto ofHero = roleInfo->GetSoldier(ownPos);
        // The number comes from where the soldiers are now: the city's records for ToHero,
        // otherwise the hero's place ownPos, or 0 if that stack has gone. The number passed on
        // opening is overwritten.
        soldierInfo.numble = type == ToHero ? city.GetSoldier(soldierInfo.soldierId).numble
                             : ofHero       ? ofHero->numble
                                            : 0;
        (type == ToCity ? F_To : F_From)->ShowSoldiers(soldierInfo.soldierId, soldierInfo.numble);
        // The hero is passed only for ToHero, the one move that adds soldiers to him.
        const int32_t most = HeroRules::MostToMove(soldierInfo, type == ToHero ? roleInfo.get() : nullptr);
        F_BingZongNumText->SetText(ZCommonFunction::TranslationString("最多 {0}", {most}));
        if (most != F_SwitchPage->GetMax()) F_SwitchPage->SetMax(most); // he may be typing
    }
    void Move()
    {
        using ZCommonFunction::Send;
        const int32_t num = F_SwitchPage->GetValue();
        if (num < 1) return void(DialogManager::ShowTips("1920"));
        const int64_t hero = roleInfo->id;
        // The kinds exclude each other, so one request is sent. pos is the target and ownPos the
        // source: moving 200 from place 1 to place 3 sends pos 1, num 200 and targetPos 3, while
        // sending them home names the source alone.
        if (type == ToHero)
            CloseOnceAgreed(
                Send(C2F_AllocationSoldiert{.heroId = hero, .pos = pos, .proId = soldierInfo.soldierId, .num = num}));
        if (type == ToCity) CloseOnceAgreed(Send(C2F_DischargeHeroSoldiert{.heroId = hero, .pos = ownPos, .num = num}));
        if (type == ToPlace)
            CloseOnceAgreed(
                Send(C2F_ChangeHeroSoldiertPos{.heroId = hero, .pos = ownPos, .num = num, .targetPos = pos}));
    }

    TroopMove type = ToHero;
    std::shared_ptr<HeroInfo> roleInfo;
    SoldierInfo soldierInfo;
    int32_t pos = 0, ownPos = 0;
};
PANEL(SoldierAssignedPanel)
