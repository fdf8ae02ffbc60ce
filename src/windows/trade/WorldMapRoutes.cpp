// What the map of the world does for merchants: the route of one of them, and the plan of an automatic run.

#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_MerchantMomentBack.h"
#include "ui/blocks/TakesEscape.h"
#include "windows/trade/WorldMapPanel.h"

using namespace MapWindows;

namespace
{
// Caps what ShowRunGoods draws: a sixth picked item stays in its list but gets no cell.
constexpr size_t kGoodsSlots = 5;

const City_TradeProperty& SiteOf(int32_t id) { return City_TradeAsset::Instance().GetProperty(id); }
} // namespace

// Set mMerchantInfo and tradeprolist before calling, because ShowRoute draws from both.
void WorldMapPanel::BeginPlanning(int32_t x, int32_t y)
{
    isBigMap = true;
    F_CloseButton.SetActive(false);
    F_JiangButton.SetActive(false);
    F_AddButton.SetActive(false);
    F_TradeItemObj.SetActive(true);
    F_TradePos.SetActive(true);
    // Comes before ShowRoute, which takes this marker's position as the first point of a
    // merchant's route.
    PlaceMarker(*F_TradePos, x, y, 6);
    ShowRoute();
    GetUIMapMovePos(x, y);
    InitTradeLine();
}

/// One for each pair of neighbours.
void WorldMapPanel::InitTradeLine()
{
    // The inner loop starts at i + 1, so a pair is tested once and no site is tested against
    // itself: three cities A, B, C give the tests AB, AC and BC.
    TradeLineList.clear();
    for (size_t i = 0; i < cities.size(); ++i)
        for (size_t j = i + 1; j < cities.size(); ++j)
            if (const Site &a = *cities[i], &b = *cities[j]; TradeRoutes::AreNeighbours(a, b))
                TradeLineList.push_back({MapPoint(a.x, a.y), MapPoint(b.x, b.y)});
    F_TradeLineImage->Refurbish(static_cast<int32_t>(TradeLineList.size()));
}

// Rebuilds the route's lines from tradeprolist, so call it after a change there. With a merchant
// the marker is the first point, and two stops give two lines; without one the first stop is the
// start, and two stops give one line.
void WorldMapPanel::ShowRoute()
{
    std::vector<Vector2> points;
    if (mMerchantInfo) points.push_back(F_TradePos->Rect()->AnchoredPosition());
    for (const int32_t id : tradeprolist) points.push_back(MapPoint(SiteOf(id).x, SiteOf(id).y));
    TradeMoveLineList.clear();
    // Starting at 1 makes no line when there are no points or just one.
    for (size_t i = 1; i < points.size(); ++i) TradeMoveLineList.push_back({points[i - 1], points[i]});
    F_TradeMoveLineImage->Refurbish(static_cast<int32_t>(TradeMoveLineList.size()));
    LoadCityItem();
}

// Tests the new site against the end of the route and refuses one already on it, so a route can't
// branch or cross itself. The id in last must be a real site's; both callers see to that first.
bool WorldMapPanel::MayFollow(int32_t last, const Site& site) const
{
    return !IsOnRoute(site) && TradeRoutes::AreNeighbours(SiteOf(last), site);
}

// ---- A merchant's route

void WorldMapPanel::InitTrade()
{
    // Find is used since targetProId is 0 while the merchant is at home, which leaves here null.
    // startsAt keeps the value for FollowMerchant to compare with.
    const Site* here = City_TradeAsset::Instance().Find(startsAt = mMerchantInfo->targetProId);
    tradeprolist.clear();
    // From home the route is given its first stop, the one nearest to the player's city; from a
    // site it starts empty.
    if (const Site* first = TradeRoutes::NearestStop(Me().x, Me().y); first && !here) tradeprolist = {first->ID32()};
    here ? BeginPlanning(here->x, here->y) : BeginPlanning(Me().x, Me().y);
    F_GoodsText1->SetKey("商人的货物");
    F_GoodsText2->SetKey(here ? "本地特产" : "沿着线依次点城市，再点出发。");
    F_TradeObj.Offer({{"召回商人", [this] { CallBack(); }},
                      {"瞬间回城", [this] { ReturnAtOnce(); }},
                      {"出发", [this] { Depart(); }},
                      {"关闭", [this] { CloseMySelf(); }}});
    // InitTrade can run again through FollowMerchant, hence GetOrAdd.
    F_TradeItemObj->GetOrAdd<TakesEscape>();
    ShowTradeGoods(*F_ShangRengObj, mMerchantInfo->itemList, kGoodsSlots);
    ShowTradeGoods(*F_CityShangRengObj, here ? here->goods_value : std::vector<goods_value_Data>{}, kGoodsSlots);
}

/// An earlier order may be answered only now, and begin elsewhere.
void WorldMapPanel::FollowMerchant()
{
    // Without the comparison a call that brings no move would wipe the stops picked so far, as
    // InitTrade clears the route.
    if (mMerchantInfo && mMerchantInfo->targetProId != startsAt) InitTrade();
}

// Pressing a site shows its goods first, even if the step is then refused. The step is measured
// from the last stop or, with an empty route, from where the merchant stands.
void WorldMapPanel::StepOfTrade(const Site& site)
{
    F_GoodsText2->SetKey("本地特产");
    ShowTradeGoods(*F_CityShangRengObj, site.goods_value, kGoodsSlots);
    const int32_t here = mMerchantInfo->targetProId, last = tradeprolist.empty() ? here : tradeprolist.back();
    if (last < 1) return Tip("无去处！");
    if (site.ID32() == here) return;
    if (site.ID32() == last)
    {
        // With here = 5 and the route {7}, pressing 7 empties the route; with here = 0 it stays
        // {7}. The route can't be empty here, since last would then equal here and the press has
        // returned above.
        if (tradeprolist.size() >= 2 || here >= 1) tradeprolist.pop_back(); // the first step from home stays
    }
    else if (MayFollow(last, site))
    {
        // The stop that InitTrade put in counts too: with a limit of 3, a route of three stops
        // takes no fourth.
        if (tradeprolist.size() >= TradeRoutes::GetMerchantMoveCount(*mMerchantInfo))
            return Tip("商人等级每10级移动可增加一格");
        tradeprolist.push_back(site.ID32());
    }
    ShowRoute();
}

// Sends the same request as Depart, but without proIds.
void WorldMapPanel::CallBack()
{
    if (mMerchantInfo->targetProId == 0) return Tip("已经在城内");
    CloseAllOnceAgreed(ZCommonFunction::Send(C2F_MerchantDepart{.mid = mMerchantInfo->id}));
}

void WorldMapPanel::ReturnAtOnce()
{
    if (mMerchantInfo->targetProId == 0) return Tip("已经在城内");
    // The id is copied into the callback, so the request names the merchant the question was
    // about, even if mMerchantInfo has changed by then.
    AskForItem(this, ItemKind::Homecoming, [this, id = mMerchantInfo->id]
               { CloseAllOnceAgreed(ZCommonFunction::Send(C2F_MerchantMomentBack{.mid = id})); });
}

void WorldMapPanel::Depart()
{
    if (mMerchantInfo->gold < 1) return Tip("没有携带金币");
    if (tradeprolist.empty()) return Tip("请选择贸易站");
    CloseAllOnceAgreed(ZCommonFunction::Send(C2F_MerchantDepart{.mid = mMerchantInfo->id, .proIds = tradeprolist}));
}

// ---- An automatic run

void WorldMapPanel::AutoInitTrade()
{
    F_GoodsText1->SetKey("起点商品");
    F_GoodsText2->SetKey("终点商品");
    BeginPlanning(Me().x, Me().y);
    F_TradeObj.Offer({{"确定", [this] { ConfirmRun(); }}, {"重置", [this] { ResetRun(); }}});
    ShowRunGoods();
    if (mAutoTrade->waypaths.empty()) Tip("沿着线依次点城市：先点起点，最后点终点。");
}

// The first stop must be a city; later ones need only be neighbours of the last. Pressing the last
// stop takes it off, but a lone start stays until ResetRun.
void WorldMapPanel::StepOfRun(const Site& site)
{
    if (tradeprolist.empty() && !TradeRoutes::IsCity(site)) return Tip("请先挑选一个起始城市");
    if (tradeprolist.empty() || MayFollow(tradeprolist.back(), site))
    {
        tradeprolist.push_back(site.ID32());
        // A later city takes over as the end, so the latest one added counts.
        if (TradeRoutes::IsCity(site)) SettingAutoTrade(site);
    }
    else if (site.ID32() == tradeprolist.back() && tradeprolist.size() >= 2)
    {
        tradeprolist.pop_back();
        if (site.ID32() == mAutoTrade->endproid) mAutoTrade->endproid = 0;
    }
    ShowRoute();
}

/// The city just added is the start of a new run or its new end, and what to buy there is picked anew.
void WorldMapPanel::SettingAutoTrade(const Site& site)
{
    pickerSite = &site;
    // A first stop begins a new run: what isn't named here falls back to its default, while gold
    // and isauto carry over.
    if (tradeprolist.size() == 1) *mAutoTrade = {.gold = mAutoTrade->gold, .isauto = mAutoTrade->isauto};
    (tradeprolist.size() == 1 ? mAutoTrade->startproid : mAutoTrade->endproid) = site.ID32();
    // PickedGoods looks at pickerSite and startproid, so both must be set before this.
    PickedGoods().clear();
    F_AutoGameObject.SetActive(true);
    ShowTradeGoods(*F_CityGoodsObj, site.goods_value, kGoodsSlots);
    ShowRunGoods();
}

// Needs pickerSite. A site other than the start counts as the end. The reference leads into
// mAutoTrade, so changes through it reach the run directly.
std::vector<int32_t>& WorldMapPanel::PickedGoods() const
{
    return pickerSite->ID32() == mAutoTrade->startproid ? mAutoTrade->StartItemList : mAutoTrade->EndItemList;
}

void WorldMapPanel::PickGoods(int32_t index)
{
    // A second press on the same goods adds nothing, and doesn't take them off either.
    const int32_t itemId = pickerSite->goods_value.at(index).itemId;
    if (std::ranges::count(PickedGoods(), itemId) == 0) PickedGoods().push_back(itemId);
    F_CityGoodsObj->Cell(index).SetChosen(true);
    ShowRunGoods();
}

// Closing with nothing picked takes the site's first goods, if it has some.
void WorldMapPanel::ClosePicker()
{
    if (PickedGoods().empty() && !pickerSite->goods_value.empty()) PickGoods(0);
    F_AutoGameObject.SetActive(false);
}

void WorldMapPanel::ShowRunGoods()
{
    const auto show = [](ItemGrid& slots, const std::vector<int32_t>& items)
    {
        slots.SetCount(kGoodsSlots);
        for (size_t i = 0; i < std::min(items.size(), kGoodsSlots); ++i) slots.Cell(i).Show(items[i]);
    };
    show(*F_ShangRengObj, mAutoTrade->StartItemList);
    show(*F_CityShangRengObj, mAutoTrade->EndItemList);
}

/// Who has chosen no new way keeps the old one.
void WorldMapPanel::ConfirmRun()
{
    if (tradeprolist.empty()) return CloseMySelf();
    // Stops after the end are cut off: the route {3, 8, 5} with the end 8 is stored as {3, 8}. If
    // the end isn't on the route, the whole route is stored.
    const auto end = std::ranges::find(tradeprolist, mAutoTrade->endproid);
    mAutoTrade->waypaths.assign(tradeprolist.begin(), end == tradeprolist.end() ? end : end + 1);
    CloseMySelf();
}

void WorldMapPanel::ResetRun()
{
    tradeprolist.clear();
    *mAutoTrade = {.gold = mAutoTrade->gold, .isauto = mAutoTrade->isauto};
    F_AutoGameObject.SetActive(false);
    ShowRoute();
    ShowRunGoods();
}
