/*
 * Works out what a building costs, compares it with what the player has, and takes it. Of makes
 * the price, NeedsOf sets each part against Left and adds the workers, and IsMeetBuild turns the
 * first lack into a tip. Pay doesn't test again, so the test has to come first. On a union's farm
 * the price comes from another column of the row, and its ore and coins are not deducted here.
 */
#include "city/buildings/Price.h"

#include "city/buildings/Site.h"
#include "city/construction/BuildMenu.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "framework/events/ZEventManager.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "trade/ShopCommodities.h"
#include "ui/feedback/EffectManager.h"

namespace
{
/// The crystals that the next such building costs instead of its gold; 0: none.
int32_t Surcharge(const buildingProperty& row)
{
    if (row.type != BuildingType::Building || Site::IsUnionFarm()) return 0;
    // Counts the one about to be built. With 200 houses standing it is 201 and costs 300 crystals;
    // with 199 it is 200 and costs none.
    const int32_t count = RoleManager::Instance().mHaveHouserInfo.GetBuildingCount(row.type, row.child_type) + 1;
    if (row.Is(BuildingKind::House)) return count > 200 ? 300 : 0;
    if (row.Is(BuildingKind::Mansion)) return count > 100 ? 400 : 0;
    const bool mayExceed = CityManage::Instance().mUserData.Isjzzd && BuildMenu::IsWorkplace(row);
    const std::vector<IdNum>& limits = BuildMenu::LimitsOf(row);
    // The last step of the list is the highest limit. An empty list gives 0, which means no
    // surcharge.
    const int32_t limit = limits.empty() ? 0 : limits.back().num;
    return mayExceed && limit > 0 && count >= limit ? 400 : 0;
}

/// A road is laid at once and paid when its event arrives.
int64_t OwedForRoads()
{
    // Each waiting event is one piece that stands but isn't paid. At 50 gold a piece, three of
    // them make 150. The name has to be the one that PayRoad sends.
    const int64_t pieces = ZEventManager::Instance().CountWaiting("GoldResChangeEvent");
    const use_goldProperty* piece = pieces > 0 ? use_goldAsset::Instance().Find(Price::road) : nullptr;
    return piece ? pieces * piece->gold : 0;
}

// Off the union's farm the two ids are treated like any other goods.
bool IsUnions(int32_t id) { return Site::IsUnionFarm() && (id == Price::unionOre || id == Price::unionCoin); }

// BuildMenu compares these texts by their beginning, their end or as a whole to choose its hints,
// so a change here needs one there.
const char* LackOf(int32_t id)
{
    if (id == Price::gold) return "金币不足";
    if (id == Price::crystal) return "水晶不足";
    if (id == Price::people) return "空闲人口不足";
    if (IsUnions(id)) return id == Price::unionOre ? "公会矿石不足" : "您的公会币不足";
    return "材料不足，长按可查看所缺材料";
}
} // namespace

std::vector<IdNum> Price::Of(const buildingProperty& row)
{
    // A copy, so that the exchange below leaves the table's row as it was.
    std::vector<IdNum> price = Site::IsUnionFarm() ? row.union_res : row.need_res;
    // The gold part is replaced whole, amount included: gold 5000 and wood 20 become crystal 300
    // and wood 20 for the 201st house. The other parts stay.
    if (const int32_t crystals = Surcharge(row))
        for (IdNum& part : price)
            if (part.id == gold) part = {crystal, crystals};
    return price;
}

bool Price::HasSurcharge(const buildingProperty& row) { return Surcharge(row) > 0; }

std::string Price::Told(const std::vector<IdNum>& goods)
{
    std::vector<std::string> parts;
    for (const auto [id, num] : goods)
        parts.push_back(ZCommonFunction::TranslationString(itemAsset::Instance().GetProperty(id).name) + " " +
                        ZCommonFunction::ToCommaNumber(num));
    return ZCommonFunction::Listed(parts);
}

int64_t Price::Left(int32_t id)
{
    // Gold for roads still waiting to be paid is taken off, so the player can't spend it twice:
    // 1000 free with 150 owed leaves 850.
    if (!IsUnions(id)) return Holdings::Free(id) - (id == gold ? OwedForRoads() : 0);
    const auto& own = CityManage::Instance().mUnion;
    // Without a union there is nothing to spend. Ore is the union's own stock, coins are the
    // player's share.
    return !own ? 0 : id == unionOre ? own->gold : own->ownMoney;
}

std::vector<Price::Need> Price::NeedsOf(const buildingProperty& row)
{
    constexpr int32_t buildsWithoutPeople = 155; // in the shop
    std::vector<Need> needs;
    for (const auto [id, num] : Of(row)) needs.push_back({id, num, Left(id)});
    // Workers are no condition on a union's farm, nor once the shop item is unlocked.
    if (row.need_worker > 0 && !Site::IsUnionFarm() && !ShopCommodities::IsUnlock(buildsWithoutPeople))
        needs.push_back({people, row.need_worker, RoleManager::Instance().mRoleInfo->people});
    return needs;
}

Price::Verdict Price::IsMeetBuild(const buildingProperty& row)
{
    const std::vector<Need> needs = NeedsOf(row);
    // The first lack in the order of the price decides the tip, and people come last, so missing
    // goods are named before missing workers.
    const auto lack = std::ranges::find_if_not(needs, &Need::IsMet);
    return lack == needs.end() ? Verdict{} : Verdict{false, LackOf(lack->id)};
}

void Price::Pay(const buildingProperty& row, const std::vector<IdNum>& price)
{
    const bool takesGoldOnly = row.type == BuildingType::Field && !Site::IsUnionFarm();
    for (const auto [id, num] : price)
    {
        // Gold is charged to the city that is open, told by oldBarracksId.
        if (id == gold || (id == crystal && takesGoldOnly))
            HotManage::Instance().ConsumeGold(CityManage::oldBarracksId, num, Purpose::Ordinary);
        else if (id == crystal)
            HotManage::Instance().ConsumeCrystal(num, Purpose::Building);
        else if (!IsUnions(id)) // which the server takes
            RoleManager::Instance().MinusRoleResData(id, num);
    }
}

void Price::SetCost(const buildingProperty& row)
{
    std::vector<IdNum> price = Of(row);
    if (Site::IsUnionFarm())
        std::erase_if(price, [](const IdNum& part) { return part.id != gold && part.id != crystal; });
    Pay(row, price);
}

void Price::Paid::operator()() const
{
    // Refreshes the display and shows the amount; nothing is deducted here.
    PlayerManager::Send("UpdatePlayerResEvent");
    EffectManager::Instance().AddUIFlyQueue(gold, amount, true);
}

// Kept as a negative amount for the same city, since what was bought isn't taken back.
void Price::Paid::Refused() const { HotManage::Instance().KeepDue({barrid, -amount, Purpose::Ordinary}); }

// Deducts nothing itself. While the event waits, OwedForRoads counts it, so GoldLeft is already
// lower.
void Price::PayRoad(int32_t buildId) { PlayerManager::Send("GoldResChangeEvent", {buildId}); }
