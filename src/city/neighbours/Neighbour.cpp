/*
 * Works on one city of the map: what it thinks of the player, its market, its tribute and its
 * garrison. A Neighbour pairs the saved record, data, with the fixed table row, row; its methods
 * change the record although they are const, and AddSaves saves the cities' records. Goodwill
 * passes through AddRelationValue and MinusRelationValue, which hold it to 100 at most and 0 at
 * least and raise the event. Spreading anger and finding a way share one technique: ids collects
 * the cities already visited, so a ring of neighbours can't loop forever.
 */
#include "city/neighbours/Neighbour.h"

#include "city/entities/SiegeComponents.h"
#include "common/DialogManager.h"
#include "common/Texts.h"
#include "config/tables/WorldTables.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/feedback/EffectManager.h"

namespace
{
// Ties a kind of soldier to its count in the record, its strengths in the table row and its
// recruits a day. The garrison methods loop over these entries, so a new kind needs one entry and
// no change to them.
struct GarrisonKind
{
    Ecs::ObjectKindEnum kind;
    int32_t DataCitys::City::* count;
    std::vector<int> city_mapProperty::* full;
    int32_t aDay;
};
constexpr GarrisonKind kGarrisonKinds[] = {
    {Ecs::ObjectKindEnum::Mauler, &DataCitys::City::infantry, &city_mapProperty::infantry, 30},
    {Ecs::ObjectKindEnum::Archer, &DataCitys::City::archer, &city_mapProperty::archer, 30},
    {Ecs::ObjectKindEnum::Cavalry, &DataCitys::City::cavalry, &city_mapProperty::cavalry, 30},
    {Ecs::ObjectKindEnum::Catapult, &DataCitys::City::ballista, &city_mapProperty::ballista, 3},
    {Ecs::ObjectKindEnum::WallSoldier, &DataCitys::City::wallsoldier, &city_mapProperty::wallsoldier, 50}};

/// False when it was there before.
bool Visit(std::vector<int32_t>& ids, int32_t id)
{
    if (std::ranges::count(ids, id) > 0) return false;
    ids.push_back(id);
    return true;
}
} // namespace

std::optional<Neighbour> Neighbour::Find(int64_t cityId)
{
    const auto& cities = RoleManager::Instance().mCitys->Citys;
    const auto found = cities.find(cityId);
    // Empty when the city has no record, a null one, or no row in the map table. Whoever holds a
    // Neighbour therefore has both parts and needn't check them again.
    if (found == cities.end() || !found->second) return std::nullopt;
    const city_mapProperty* row = city_mapAsset::Instance().Find(found->second->cityId);
    return row ? std::optional(Neighbour{*found->second, *row}) : std::nullopt;
}

std::vector<Neighbour> Neighbour::All()
{
    std::vector<Neighbour> all;
    for (const auto& [id, record] : RoleManager::Instance().mCitys->Citys)
        if (const auto city = Find(id)) all.push_back(*city);
    return all;
}

std::string Neighbour::Name() const { return ZCommonFunction::TranslationString(row.name); }

void Neighbour::AddSaves() { RoleManager::Instance().mCitys.AddSaves(); }

// ---- Goodwill

void Neighbour::AddRelationValue(int32_t num) const
{
    // 90 + 40 gives 100, not 130.
    data.relationValue = std::min(data.relationValue + num, 100);
    AddSaves();
    PlayerManager::Send("UpdateOtherCityInfoEvent");
}

int32_t Neighbour::GoodwillFor(int32_t goods)
{
    // Rounds up, so that even the smallest gift counts: 1 gives 1, 500 gives 5 and 501 gives 6.
    // The division has to be in float, or the fraction would be lost before ceil sees it.
    return static_cast<int32_t>(std::ceil(static_cast<float>(goods) / 100));
}

void Neighbour::AddResRelationValue(int32_t num) const { AddRelationValue(GoodwillFor(num)); }

void Neighbour::MinusRelationValue(int32_t value) const
{
    if (data.cityId == ownCity) return;
    data.relationValue = std::max(data.relationValue - value, 0);
    // A friend who has cooled breaks the tie but starts again from the middle: 3 less 5 is held at
    // 0, then becomes 50. The else spares the player an attack in the same call. An independent
    // city at 0 ends its trade and raises the event, and does so again on each further call that
    // finds it there.
    if (IsFriendly() && data.relationValue <= 1)
    {
        data.relation = Independent;
        DialogManager::ShowTips(ZCommonFunction::TranslationString("{0}对本城失去好感，与你断绝了盟约。", {Name()}));
        AddRelationValue(50);
    }
    else if (data.relation == Independent && data.relationValue == 0)
    {
        data.isTrade = 0;
        PlayerManager::Send("EnemyCityBeginAttakEvent", {data.cityId});
    }
    AddSaves();
    PlayerManager::Send("UpdateOtherCityInfoEvent");
}

void Neighbour::EverydayFeelStres(int32_t above, int32_t least) const
{
    // The value has to be above the limit, and even then only a roll of 0 takes something off.
    if (data.relationValue > above && Random::Range(0, 5) == 0) MinusRelationValue(Random::Range(least, least + 5));
}

void Neighbour::GenerateSickOf() const
{
    MinusRelationValue(data.relationValue > 20 ? Random::Range(3, 6) : Random::Range(2, 5));
}

void Neighbour::FeelStress(std::vector<int32_t>& ids, int32_t count) const
{
    // It marks itself first, so the anger can't come back to it. count is both force and reach:
    // with 2, the first new neighbour loses 2 times a random number and passes on 1; the second
    // loses in the same way but passes on 0, which ends there.
    Visit(ids, data.cityId);
    if (count < 1) return;
    int32_t depth = count;
    for (const int32_t id : row.neighbor)
        if (const auto next = Find(id); next && Visit(ids, id))
        {
            next->MinusRelationValue(count * Random::Range(0, 3));
            next->FeelStress(ids, --depth);
        }
}

const char* Neighbour::GetRelationText() const
{
    struct Band
    {
        int32_t upTo;
        const char* byRelation[3];
    };
    static constexpr Band bands[] = {{20, {"1128", "1134", "1139"}}, {39, {"1129", "1130", "1140"}},
                                     {60, {"1130", "1135", "1141"}}, {70, {"1131", "1136", "1142"}},
                                     {80, {"1132", "1137", "1143"}}, {100, {"1133", "1138", "1144"}}};
    // relation serves as the index into byRelation, so its range is checked first. The first band
    // whose upTo isn't exceeded wins: 39 is still in the second, 40 in the third. What fits
    // nowhere gets 1130.
    if (data.relationValue >= 0 && data.relation >= Independent && data.relation <= Vassal)
        for (const Band& band : bands)
            if (data.relationValue <= band.upTo) return band.byRelation[data.relation];
    return "1130";
}

// ---- Answers

bool Neighbour::IsMeetTrade() const
{
    // Above likesTrade the answer is certain; from mayTrade up to it a new roll decides each time,
    // so two calls may differ.
    return data.relationValue > likesTrade || (data.relationValue >= mayTrade && Random::Range(50, 60) > 57);
}

bool Neighbour::IsMeetAlliance() const
{
    return data.relationValue > likesAlliance || (data.relationValue >= mayAlly && Random::Range(71, 80) > 77);
}

// ---- Ways

bool Neighbour::IsPassage(int32_t myId) const
{
    std::vector<int32_t> ids;
    return IsPassage(ids, myId);
}

bool Neighbour::IsPassage(std::vector<int32_t>& ids, int32_t myId) const
{
    // The search goes outward from this city over friendly ones, and unless it starts there, myId
    // has to pass IsFriendly too. Visit comes before the other tests, so a city that failed them
    // once isn't tested again.
    if (data.cityId == myId) return true;
    for (const int32_t id : row.neighbor)
        if (const auto next = Find(id); Visit(ids, id) && next && next->IsFriendly() && next->IsPassage(ids, myId))
            return true;
    return false;
}

void Neighbour::PassCitys(std::vector<int32_t>& ids, int32_t myId, int32_t targetId) const
{
    if (myId == targetId) return;
    for (const int32_t id : row.neighbor)
    {
        if (id == targetId) return;
        Visit(ids, id);
    }
}

// ---- Its market

void Neighbour::InitTradeItem() const
{
    data.buyItems.clear();
    data.sellItems.clear();
    // buyItems counts up from 0 what the city has bought, sellItems counts down from dailyGoods
    // what it still offers. The keys also decide what it deals in: BuyItem and SellItem ignore
    // goods that aren't among them.
    for (const int32_t id : row.need_goods) data.buyItems[id] = 0;
    for (const int32_t id : row.cell_goods) data.sellItems[id] = dailyGoods;
    AddSaves();
}

void Neighbour::BuyItem(int32_t itemId, int32_t num) const
{
    if (!data.buyItems.contains(itemId)) return;
    data.buyItems[itemId] += num;
    AddSaves();
    PlayerManager::Send("TradingPostSellTask", {data.cityId, itemId, num});
}

void Neighbour::SellItem(int32_t itemId, int32_t num) const
{
    if (!data.sellItems.contains(itemId)) return;
    data.sellItems[itemId] -= num;
    AddSaves();
    PlayerManager::Send("TradingPostBuyTask", {data.cityId, itemId, num});
}

int32_t Neighbour::GetBuyItemNumble(int32_t itemId) const
{
    return data.buyItems.contains(itemId) ? data.buyItems.at(itemId) : 0;
}

int32_t Neighbour::GetSellItemNumble(int32_t itemId) const
{
    // Goods it doesn't sell count as 0, so Deal::Import turns down any positive amount of them.
    return data.sellItems.contains(itemId) ? data.sellItems.at(itemId) : 0;
}

void Neighbour::ClearTradePost() const
{
    data.isBuild = 0;
    AddSaves();
}

// ---- Tribute

void Neighbour::InitTributary() const
{
    constexpr int32_t gold = 10035;
    // Asked before isConquer, so a vassal's tribute is goods even if both are set. With no goods
    // in the row it is 0, as there is nothing to pick from.
    if (data.relation == Vassal)
    {
        const auto kinds = static_cast<int32_t>(row.cell_goods.size());
        data.tributaryRes = kinds > 0 ? row.cell_goods[Random::Range(0, kinds)] : 0;
        data.isTributary = false;
    }
    else if (data.isConquer == 1)
    {
        if (data.tributaryRes > 0) MinusRelationValue(1); // yesterday's wasn't paid
        data.tributaryRes = gold;
        data.isTributary = false;
    }
}

void Neighbour::TributarySucceed() const
{
    // tributaryRes names the goods and must have been chosen by InitTributary before; the amount
    // is dailyGoods, whichever they are.
    RoleManager::Instance().SetRoleResData(data.tributaryRes, dailyGoods);
    data.isTributary = true;
    EffectManager::Instance().AddUIFlyQueue(data.tributaryRes, dailyGoods, false);
    AddSaves();
}

// ---- Its garrison

int32_t Neighbour::Garrison() const
{
    int32_t soldiers = 0;
    for (const GarrisonKind& garrison : kGarrisonKinds) soldiers += data.*garrison.count;
    return soldiers;
}

void Neighbour::RecoverSoldier() const
{
    for (const GarrisonKind& garrison : kGarrisonKinds)
    {
        const std::vector<int>& full = row.*garrison.full;
        int32_t& count = data.*garrison.count;
        // full[1] is the ceiling: with 85 of 100 and 30 a day, infantry goes to 100 and not 115. A
        // count already above it is left alone, and a row with fewer than two numbers brings no
        // recruits.
        if (full.size() > 1 && count < full[1]) count = std::min(count + garrison.aDay, full[1]);
    }
    AddSaves();
}

int32_t Neighbour::RecoveredADay()
{
    // Sums the table: 30 + 30 + 30 + 3 + 50 = 143. That is the most one call of RecoverSoldier can
    // add, as kinds at their ceiling gain nothing.
    int32_t count = 0;
    for (const GarrisonKind& garrison : kGarrisonKinds) count += garrison.aDay;
    return count;
}

void Neighbour::UpdateSoldierCount(Ecs::ObjectKindEnum kind, int32_t fallen) const
{
    // Losses beyond the count stop at 0: 8 fallen of 5 leave none. A kind that isn't in the table
    // changes nothing.
    for (const GarrisonKind& garrison : kGarrisonKinds)
        if (garrison.kind == kind) data.*garrison.count = std::max(0, data.*garrison.count - fallen);
}
