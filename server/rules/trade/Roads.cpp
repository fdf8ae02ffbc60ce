// Merchants on the road: routes, the way home, and automatic runs to and fro.

#include "config/tables/WorldTables.h"
#include "protocol/C2F_CancelAutoTrading.h"
#include "protocol/C2F_DismissalMerchant.h"
#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_MerchantMomentBack.h"
#include "protocol/C2F_SettingAutoTrading.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/social/Mail.h"
#include "server/rules/trade/Merchants.h"
#include "server/rules/world/Map.h"
#include "trade/TradeRoutes.h"

namespace Server
{
namespace
{
struct Trip
{
    Walk walk;
    std::vector<int32_t> ahead; // the stops behind the one that he walks to
    ZModel::AutoTradingData run;
    int32_t purse = 0;    // the gold with which he left home
    bool isEmpty = false; // on an automatic run, of which he has told
    MEMBERS(walk, ahead, run, purse, isEmpty)
};
/// By merchant, while he is away from home.
struct Trips
{
    std::map<int64_t, Trip> of;
    MEMBERS(of)
};
struct MerchantArrives
{
    int64_t merchant = 0;
    MEMBERS(merchant)
};

constexpr int32_t kUnderWay = 1; // a merchant's state

/// 0 is home.
MapCell CellOfStop(const Player& player, int32_t siteId)
{
    const City_TradeProperty* site = City_TradeAsset::Instance().Find(siteId);
    return site ? MapCell{site->x, site->y} : HomeOf(player);
}

/// What he pays as he leaves.
int32_t FeeOf(int32_t siteId)
{
    constexpr int32_t supplies = 500;
    const City_TradeProperty* site = City_TradeAsset::Instance().Find(siteId);
    return site && site->type == TradeRoutes::Village ? supplies : 0;
}

/// On an automatic run only while he has goods: once the towns have sold out, he walks to and fro with empty hands.
void PayVillage(Merchant& merchant)
{
    if (merchant.isAuto && merchant.itemList.empty()) return;
    merchant.gold -= std::min(merchant.gold, FeeOf(merchant.targetProId));
}

/// From wherever he is, along the stops.
void Travel(Player& player, Merchant& merchant, const std::vector<int32_t>& stops)
{
    constexpr float secondsForUnit = 2; // without any speed
    Trip& trip = player.Get<Trips>().of[merchant.id];
    const bool isWalking = merchant.state == kUnderWay;
    const MapCell from = isWalking ? CellAt(trip.walk.Place()) : CellOfStop(player, merchant.targetProId);
    const MapCell to = CellOfStop(player, stops.front());
    const float speed = 1 + static_cast<float>(GetNeedAtt(merchant, Command)) / 100;
    if (!isWalking) PayVillage(merchant);
    if (!isWalking && merchant.targetProId == 0) trip.purse = merchant.gold;

    merchant.state = kUnderWay;
    merchant.targetProId = stops.front();
    merchant.endTime =
        Now() + 1 + static_cast<int64_t>((PlaceOf(to) - PlaceOf(from)).Length() * secondsForUnit / speed);
    trip.walk = {from, to, Now(), merchant.endTime};
    trip.ahead = std::vector(stops.begin() + 1, stops.end());
    Schedule(player, merchant.endTime, MerchantArrives{merchant.id});
    Redraw(player.realm, from);
}

void EndTrip(Player& player, Merchant& merchant)
{
    if (const auto trip = player.Get<Trips>().of.extract(merchant.id))
        Redraw(player.realm, CellAt(trip.mapped().walk.Place()));
    Cancel(player, MerchantArrives{merchant.id});
    merchant.state = merchant.targetProId = 0;
    merchant.endTime = 0;
    merchant.isAuto = false;
}

void SendMerchantHome(Player& player, Merchant& merchant)
{
    merchant.isAuto = false;
    if (merchant.targetProId != 0) Travel(player, merchant, {0});
}

/// What the other end makes itself he could never sell there, and this town may have come to make other goods than when
/// he set out. Where nothing else was picked he looks for it himself.
std::vector<int32_t> GoodsForRun(const City_TradeProperty& town, const City_TradeProperty& otherEnd,
                                 std::vector<int32_t> picked)
{
    const auto isMadeThere = [&](int32_t itemId) { return TradeRoutes::IsSpeciality(otherEnd, itemId); };
    std::erase_if(picked,
                  [&](int32_t itemId) { return isMadeThere(itemId) || !TradeRoutes::IsSpeciality(town, itemId); });
    for (const auto& ware : town.goods_value)
        if (picked.empty() && !isMadeThere(ware.itemId)) picked.push_back(ware.itemId);
    return picked;
}

/// Once the towns have sold him the day's goods, until they have others.
void TellIfEmpty(Player& player, const Merchant& merchant, const City_TradeProperty& town)
{
    bool& isEmpty = player.Get<Trips>().of[merchant.id].isEmpty;
    if (!std::exchange(isEmpty, merchant.itemList.empty()) && isEmpty)
        Inform(player, "商人", Filled("{0}在{1}买不到货，空手上路了。", {merchant.name, Translated(town.name)}));
}

/// At either end of his run he trades, sends home the gold that he may not carry, and turns back.
void TurnRound(Player& player, Merchant& merchant, const ZModel::AutoTradingData& run)
{
    const bool isAtStart = merchant.targetProId == run.startProId;
    const City_TradeProperty& town = RowOf<City_TradeAsset>(merchant.targetProId);
    const City_TradeProperty& otherEnd = RowOf<City_TradeAsset>(isAtStart ? run.endProId : run.startProId);
    TradeAll(player, merchant, town, GoodsForRun(town, otherEnd, isAtStart ? run.startItemList : run.endItemList));
    TellIfEmpty(player, merchant, town);
    FillPurse(player, merchant, std::min(merchant.gold, RowOf<MerchantLvDataAsset>(merchant.lv).gold));

    std::vector<int32_t> stops = run.wayPaths;
    if (!isAtStart) std::ranges::reverse(stops);
    stops.erase(stops.begin());
    Travel(player, merchant, stops);
}

/// He keeps the gold with which he left; what he has earned is his lord's.
void ComeHome(Player& player, Merchant& merchant)
{
    const int32_t kept = std::min(merchant.gold, ValueIn(player.Get<Trips>().of, merchant.id).purse);
    const int32_t earned = merchant.gold - kept;
    EndTrip(player, merchant);
    Inform(player, "商人", Filled(earned > 0 ? "{0}回城了，带回{1}金币。" : "{0}回城了。", {merchant.name, earned}));
    FillPurse(player, merchant, kept);
}

/// The tables may have lost a town since he set out.
bool HasLostHisWay(const Merchant& merchant, const Trip& trip)
{
    const auto isLost = [](int32_t town) { return !City_TradeAsset::Instance().Find(town); };
    return isLost(merchant.targetProId) ||
           (merchant.isAuto && (isLost(trip.run.startProId) || isLost(trip.run.endProId)));
}

/// A lost file keeps nobody on the road.
void ReachStop(Player& player, const MerchantArrives& due)
{
    if (!FindIn(player.Get<Merchants>().hired, &Merchant::id, due.merchant)) return;
    Merchant& merchant = MerchantOf(player, due.merchant);
    if (merchant.targetProId == 0 || !player.Get<Trips>().of.contains(merchant.id)) return ComeHome(player, merchant);
    const Trip trip = player.Get<Trips>().of.at(merchant.id);
    if (HasLostHisWay(merchant, trip)) return SendMerchantHome(player, merchant);
    merchant.state = 0;
    merchant.endTime = 0;
    Redraw(player.realm, trip.walk.to);
    if (!trip.ahead.empty())
        Travel(player, merchant, trip.ahead);
    else if (merchant.isAuto)
        TurnRound(player, merchant, trip.run);
    else
        Inform(player, "商人",
               Filled("{0}到了{1}。", {merchant.name, Translated(RowOf<City_TradeAsset>(merchant.targetProId).name)}));
}

/// Each stop is a neighbour of the one before, and none comes twice.
void RequireRoute(const std::vector<int32_t>& stops)
{
    const City_TradeProperty* last = nullptr;
    for (const int32_t id : stops)
    {
        const City_TradeProperty& stop = RowOf<City_TradeAsset>(id);
        Require(TradeRoutes::IsStop(stop) && std::ranges::count(stops, id) == 1);
        Require(!last || TradeRoutes::AreNeighbours(*last, stop));
        last = &stop;
    }
}

void Depart(Player& player, const C2F_MerchantDepart& request, F2C_MerchantDepart&)
{
    constexpr int32_t bishop = 1;
    if (request.type == bishop) return Raise(player, AskedOfBishop<C2F_MerchantDepart>{request});
    Merchant& merchant = MerchantOf(player, request.mid);
    if (request.proIds.empty())
    {
        Require(merchant.targetProId != 0, merchant.state == kUnderWay ? "商人正在路上" : "已经在城内");
        return SendMerchantHome(player, merchant);
    }
    Require(merchant.state != kUnderWay, "商人正在路上");
    Require(request.proIds.size() <= TradeRoutes::GetMerchantMoveCount(merchant), "商人等级每10级移动可增加一格");
    std::vector<int32_t> way = request.proIds;
    if (merchant.targetProId != 0)
        way.insert(way.begin(), merchant.targetProId);
    else
        Require(way.front() == Need(TradeRoutes::NearestStop(player.profile->x, player.profile->y)).ID32());
    RequireRoute(way);
    Travel(player, merchant, request.proIds);
}

void ReturnAtOnce(Player& player, const C2F_MerchantMomentBack& request, F2C_MerchantMomentBack&)
{
    Merchant& merchant = MerchantOf(player, request.mid);
    Require(!TradeRoutes::IsIdleAt(merchant, 0), "已经在城内");
    ChargeAnyOfKind(player, ItemKind::Homecoming);
    ComeHome(player, merchant);
}

void RequireEndOfRun(int32_t townId, const std::vector<int32_t>& goods)
{
    const City_TradeProperty& town = RowOf<City_TradeAsset>(townId);
    Require(TradeRoutes::IsCity(town) && goods.size() <= town.goods_value.size());
    for (const int32_t itemId : goods) Require(TradeRoutes::IsSpeciality(town, itemId));
}

void BeginRuns(Player& player, const C2F_SettingAutoTrading& request, F2C_SettingAutoTrading&)
{
    for (const ZModel::AutoTradingData& run : request.datas)
    {
        const auto& way = run.wayPaths;
        Require(way.size() >= 2 && way.front() == run.startProId && way.back() == run.endProId, "请选择起点和终点城市");
        Require(run.gold >= 1, "没有携带金币");
        RequireRoute(way);
        RequireEndOfRun(run.startProId, run.startItemList);
        RequireEndOfRun(run.endProId, run.endItemList);
        const auto goods = GoodsForRun(RowOf<City_TradeAsset>(run.startProId), RowOf<City_TradeAsset>(run.endProId),
                                       run.startItemList);
        int32_t fees = 0;
        for (const int32_t stop : way) fees += FeeOf(stop);
        Require(std::ranges::any_of(goods, [&](int32_t itemId) { return ItemRow(itemId).price + fees <= run.gold; }),
                "商人携带的金币不足"); // or he would never buy anything, or have nothing left to buy more
        Merchant& merchant = MerchantAt(player, run.mid, 0);
        FillPurse(player, merchant, run.gold);
        merchant.isAuto = true;
        player.Get<Trips>().of[run.mid].run = run;
        Travel(player, merchant, {run.startProId});
    }
}

void CancelRun(Player& player, const C2F_CancelAutoTrading& request, F2C_CancelAutoTrading& reply)
{
    Merchant& merchant = MerchantOf(player, reply.mid = request.mid);
    Require(merchant.isAuto);
    SendMerchantHome(player, merchant);
}

/// His goods are lost; he hands back the gold.
void DismissMerchant(Player& player, const C2F_DismissalMerchant& request, F2C_DismissalMerchant& reply)
{
    Merchant& merchant = MerchantOf(player, reply.mid = request.mid);
    Require(merchant.quality <= 3, "紫色商人不可解雇");
    FillPurse(player, merchant, 0);
    EndTrip(player, merchant);
    std::erase_if(player.Get<Merchants>().hired, [&](const Merchant& each) { return each.id == request.mid; });
}

void AddCaravans(Player&, const Surveyed& survey)
{
    const Player& lord = survey.lord;
    for (const auto& [id, trip] : lord.Get<Trips>().of)
    {
        const Vector2 place = trip.walk.Place();
        if (trip.walk.IsOver() || !survey.Sees(CellAt(place))) continue;
        const Merchant* merchant = FindIn(lord.Get<Merchants>().hired, &Merchant::id, id);
        if (!merchant) continue; // their file was damaged
        survey.map.miracleList.push_back({.x = place.x,
                                          .y = place.y,
                                          .tX = trip.walk.to.x,
                                          .tY = trip.walk.to.y,
                                          .uid = lord.id,
                                          .name = merchant->name,
                                          .userName = lord.profile->userName,
                                          .proId = merchant->proId,
                                          .merchantId = id,
                                          .speedTime = trip.walk.Pace(),
                                          .quality = merchant->quality,
                                          .targetProId = merchant->targetProId});
    }
}

void TellPlace(Player& player, const MerchantSought& sought)
{
    const auto& trips = player.Get<Trips>().of;
    if (const auto trip = trips.find(sought.merchant); trip != trips.end())
        sought.place = CellAt(trip->second.walk.Place());
}

const Rules kRoadRules = {ReachStop, Depart,          ReturnAtOnce, BeginRuns,
                          CancelRun, DismissMerchant, AddCaravans,  TellPlace};
} // namespace
} // namespace Server
