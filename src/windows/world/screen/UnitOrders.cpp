/*
 * Builds the menu for each kind of unit as a list of labels, actions and, where an order may be
 * closed, the reason why. An empty reason leaves the order open. Labels and reasons are settled
 * when a list is built, while the actions run later, when the player picks one, so they carry
 * their own copies of ids, requests or shared records. Heroes have the most rules, and these go
 * through Takes with the hero's state; the other kinds need few checks or none.
 */
#include "windows/world/screen/UnitOrders.h"

#include "battle/entry/FightScreen.h"
#include "common/CodeNames.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_HeroInSituRemain.h"
#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_MomentBackCity.h"
#include "protocol/C2F_OrientationHeroPos.h"
#include "protocol/C2F_RecallHero.h"
#include "trade/TradeRoutes.h"
#include "world/HeroOrders.h"

namespace MapWindows
{
namespace
{
using Order = std::function<void()>;

Order Sending(auto request)
{
    // The request is copied into the action, which runs after the menu's builder has returned. It
    // therefore holds the values of the moment the menu was made.
    return [request] { ZCommonFunction::Send(request); };
}

/// Instead of the windows that are open.
Order Showing(const char* window, int64_t id)
{
    return [=] { SceneManager::Instance().ShowWindos(window, {id}); };
}
} // namespace

void UnitOrders::ShowTroops(const std::shared_ptr<HeroInfo>& hero)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/AssignedSoldierPanel", {hero});
}

std::vector<Action> UnitOrders::For(Owner owner, const std::shared_ptr<HeroInfo>& hero)
{
    using enum HeroOrder;
    const int64_t id = hero->id;
    const auto takes = [&](HeroOrder order) { return Takes(HeroState{hero->state}, order); };
    // Gives an empty text when the order is open, else the hero's state and what is lacking,
    // joined as "state。reason".
    const auto unless = [&](bool isOpen, const char* lack)
    { return isOpen ? "" : Say("{0}。{1}", {ZCommonFunction::GetHeroStateText(hero->state), Say(lack)}); };
    // One reason for two orders, the recall and the instant return, since both depend on ComeHome.
    // The last text serves the states not named here.
    const char* const homecoming = HeroState{hero->state} == HeroState::Moveing        ? "先让他就地驻扎。"
                                   : HeroState{hero->state} == HeroState::NestBossRoom ? "他要先离开巢穴房间。"
                                   : HeroState{hero->state} == HeroState::ResGather    ? "采完后他会自己回来。"
                                                                                       : "停在城外的英雄才能回城。";
    const bool livesOutside = takes(LeaveBarracks), guards = takes(EndGuard);
    // A hero who can leave a barracks marches to the player's own cell instead of being recalled.
    // The cell is read when the order is given, not when the menu is made.
    const Order leaveBarracks = [id] { March(MarchType::BarracksMoveCity, id, Me().x, Me().y); };
    // The recall is open to a hero in either position, but the instant return asks for ComeHome
    // alone. The guard entry is a switch: a hero on guard gets the label for ending it and sends
    // state true, another gets the label for starting it and sends false.
    return {
        {"查看英雄", Showing("UIPanel/QPH/HeroAttInfoPanel", id)},
        {"定位英雄", Sending(C2F_OrientationHeroPos{.heroId = id}), true,
         unless(takes(Locate), "竞技中的英雄不在地图上。")},
        {"就地驻扎", Sending(C2F_HeroInSituRemain{.heroId = id}), true,
         unless(takes(Halt), "行军中的英雄才能就地驻扎。")},
        {"召回英雄", livesOutside ? leaveBarracks : Sending(C2F_RecallHero{.heroId = id}), true,
         unless(livesOutside || takes(ComeHome), homecoming)},
        {"重新编队", [hero] { ShowTroops(hero); }},
        {guards ? "解除驻防" : "设置驻防", Sending(C2F_CityDefenseSetting{.heroId = id, .state = guards}), true,
         unless(guards || takes(Guard), "在城内待命的英雄才能驻防。")},
        {"立即回城", [=] { AskForItem(owner, ItemKind::Homecoming, C2F_MomentBackCity{.heroId = id}); }, true,
         unless(takes(ComeHome), homecoming)},
        {"进入战斗", [id] { FightScreen::Enter({.heroId = id}); }, true, unless(takes(EnterBattle), "他没有在战斗。")},
    };
}

std::vector<Action> UnitOrders::For(Owner, const std::shared_ptr<ZModel::BishopData>& bishop)
{
    // A curY of 0 is taken as having no cell on the map, so the view goes to the player's own
    // cell.
    const Order locate = [bishop]
    { bishop->curY != 0 ? GoToCell(bishop->curX, bishop->curY) : GoToCell(Me().x, Me().y); };
    // The recall is the merchants' request with type 1 added; the merchant's own menu leaves type
    // at its default.
    return {{"查看主教", [bishop] { Open("UIPanel/QPH/BishopInfoPanel", {bishop}); }},
            {"定位主教", locate},
            {"召回主教", Sending(C2F_MerchantDepart{.mid = bishop->id, .type = 1})}};
}

std::vector<Action> UnitOrders::For(Owner, const std::shared_ptr<ZModel::MerchantData>& merchant)
{
    const Order depart = [merchant]
    {
        constexpr int32_t harbour = 12; // where he is given his money
        // A merchant with a target goes straight to the trade map, and the harbour isn't looked
        // at. Without a target, a harbour that is absent or at level 0 ends in the tip.
        if (merchant->targetProId != 0) return Open("UIPanel/QPH/WorldMapPanel", {UseMapType::Trade, merchant});
        const auto own = CityManage::Instance().GetSceneBuilding(harbour);
        if (!own || own->level == 0) return Tip("商人从码头出发。没有码头时，管家可以代您派他们跑商。");
        Open("UIPanel/QPH/TradingPostsPanel", {harbour});
    };
    // Departure is closed for a state other than 0. That is checked as the menu is built, while
    // depart reads targetProId from the shared record when it is chosen.
    return {{"查看商人", [merchant] { Open("UIPanel/QPH/MerchantInfoPanel", {merchant}); }},
            {"定位商人", Sending(C2F_OrientationHeroPos{.heroId = merchant->id, .state = 1})},
            {"召回商人", Sending(C2F_MerchantDepart{.mid = merchant->id})},
            {"出发", depart, true, merchant->state == 0 ? "" : Say("商人已经在路上。")}};
}

std::vector<Action> UnitOrders::For(Owner, const std::shared_ptr<WarBeast>& beast)
{
    return {{"查看战兽", Showing("UIPanel/QPH/WarBeastInfoPanel", beast->id)}};
}

std::vector<Action> UnitOrders::For(Owner owner, const ZModel::BarracksCity& city)
{
    // The city came by reference, so the actions keep its id or a copy of it and don't depend on
    // the caller's object.
    return {{"查看", [id = city.id] { GoToCity(id); }},
            {"定位", [city] { GoToCell(city.x, city.y); }},
            {"改名", [=, id = city.id] { AskForName(owner, ItemKind::CityName, Renamed::City, id); }}};
}
} // namespace MapWindows
