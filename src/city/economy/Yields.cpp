/*
 * Works out what houses, workshops, fields and camps give, and books it once it is taken. The two
 * halves are separate: a result is reckoned first and then handed to the matching Take method.
 * Base amounts come from the tables and are raised by craftsmen, weather and technologies, each
 * share being taken of the plain amount. Goods of the union are reported to the server, other
 * goods go to the player's own stores, and a workshop's gold goes to the purse of its city.
 */
#include "city/economy/Yields.h"

#include "city/buildings/Site.h"
#include "city/Crops.h"
#include "city/economy/CropGrowth.h"
#include "city/economy/SoldierRolls.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/kinds/HouseRules.h"
#include "city/kinds/WorkshopRules.h"
#include "city/people/Porters.h"
#include "common/Studies.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "protocol/C2F_SetRoleResData.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"

namespace
{
/// What a technology adds, as a share.
float ShareOf(int32_t technology) { return RoleManager::Instance().GetTechnologyValue(technology) / 100; }

// Fractions are cut off, not rounded: 1.1 times 45 gives 49.
int32_t Times(float factor, int32_t amount) { return static_cast<int32_t>(factor * static_cast<float>(amount)); }

/// As the union's farm reckons: the percents are added first and divided last, so that rounding loses no unit.
int32_t Raised(int32_t amount, size_t tenths, std::initializer_list<int32_t> technologies)
{
    // With an amount of 30, two tenths and a technology of 5, this comes to 125 * 30 / 100 = 37.5,
    // so 37.
    double percent = 100 + 10 * static_cast<double>(tenths);
    for (const int32_t technology : technologies) percent += RoleManager::Instance().GetTechnologyValue(technology);
    return static_cast<int32_t>(percent * amount / 100);
}

/// What the territory's technologies add to so much of those goods.
int32_t StudiedFor(int32_t itemId, int32_t plain) { return Studies::Added(plain, Studies::Gain::Goods, itemId); }

/// What the union's farm yields, the server keeps.
void SendRes(int32_t proId, int32_t num) { ZCommonFunction::Report(C2F_SetRoleResData{.proId = proId, .num = num}); }
} // namespace

bool Yields::MayBeTaxed(House& house)
{
    const HouseRules rules(house);
    return rules.IsHaveTaxeBuild() && house.people_count > 0 && rules.IsAllMeet();
}

std::string Yields::WhyUntaxed(House& house)
{
    const HouseRules rules(house);
    // Asks only after the needs, so a house without a tax building or people also gets "9" when
    // these are met.
    return rules.IsAllMeet() ? "9" : rules.Lacks();
}

Yields::Tax Yields::TaxOf(House& house)
{
    const HouseRules rules(house);
    const house_needProperty* band =
        house_needAsset::Instance().GetNeedHouse(rules.Row().child_type, house.people_count);
    // No band fits this number of people; callers must test `band` before they use it, as
    // UsedByHouses does.
    if (!band) return {};
    const auto isThere = [](const IdNum& goods) { return Holdings::Free(goods.id) >= goods.num; };
    const bool isRaised = rules.IsHaveRevenue();
    return {band, isRaised ? Times(1.1f, band->taxes) : band->taxes, std::ranges::all_of(band->need_res, isThere),
            isRaised};
}

int32_t Yields::UsedByHouses(int32_t itemId)
{
    int32_t count = 0;
    RoleManager::Instance().mHaveHouserInfo.mHouses->Each(
        [&](House& house)
        {
            if (const house_needProperty* band = TaxOf(house).band)
                for (const IdNum& goods : band->need_res) count += goods.id == itemId ? goods.num : 0;
        });
    return count;
}

std::string Yields::Tax::Text() const
{
    return std::to_string(amount) + (isRaised ? " <color=green>(+10%)</color>" : "");
}

void Yields::TakeTax(House& house, const Tax& tax)
{
    HouseRules(house).HouseBeginTaxes();
    PlayerManager::Send("CollectTaxesFromResidentsTask");
    PlayerManager::Send("CollectTaxesCountTask", {tax.amount});
    PlayerManager::Send("PanelBeginTaxes", {house.id});
    // `tax` must come from TaxOf with a band, which is used here untested.
    for (const IdNum& goods : tax.band->need_res) RoleManager::Instance().MinusRoleResData(goods.id, goods.num);
}

int32_t Yields::OutputOf(const Building& building, const buildingProperty& row, int32_t stoneWithoutPlots)
{
    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    const auto cells = [&](TileUseState ground)
    {
        const auto map = BuildGridManager::Instance().MapOf(Land::Of(building));
        const GridPointPtr point = map ? map->BGet(building.id) : nullptr;
        // A building that isn't on its map counts as one cell.
        if (!point) return 1;
        // With a `statenum` of 4, six fitting cells count as 4 and two as 2.
        return std::min(row.statenum, static_cast<int32_t>(map->Around(point->world, ground, row.grid_count).size()));
    };
    const auto plots = [&](int32_t without)
    {
        const auto farm = owned.mCrops->Get(building.id);
        // `without` stands in only where no crop record exists; a record with an empty list gives
        // 0.
        return farm ? static_cast<int32_t>(farm->HaveCrops.size()) : without;
    };
    const auto output = [&](int32_t times, size_t craftsmen = 0)
    {
        // `yield_res` holds the item and then the amount; `at` throws for a row without them, so
        // such rows must be kept out.
        const int32_t plain = row.yield_res.at(1) * times, skill = row.skills_add_id;
        const int32_t studied = StudiedFor(row.yield_res[0], plain);
        // For a plain amount of 60, two craftsmen and a skill of 10, the union gets 130 percent,
        // which is 78; otherwise 72 and a separate share of the same 60 are added up.
        if (building.isunion) return Raised(plain, craftsmen, {skill}) + studied;
        return Times(1 + 0.1f * static_cast<float>(craftsmen), plain) + studied +
               Studies::Share(plain, RoleManager::Instance().GetTechnologyValue(skill));
    };

    using enum BuildingKind::Value;
    // clang-format off
    switch (row.type == BuildingType::Building ? row.child_type : 0)
    {
    // `child_type` names a building kind only in rows of type Building; in a field's row it is the
    // key of its crop, so other types are switched as 0.
    case ClayPit:     return output(cells(TileUseState::Rivers), owned.mPorcelainArtisans->size());
    // A missing record means one plot here, none for jade, and for stone what the caller says.
    case LoggingCamp: return output(plots(1), owned.mCarpenters->size());
    case Quarry:      return output(plots(stoneWithoutPlots), owned.mStonemasons->size());
    case JadeField:   return output(plots(0));
    case SaltWorks: case HuntsmanTent: case CopperWorks: case IronWorks:
                      return output(cells(static_cast<TileUseState>(row.state)));
    default:          return output(1);
    }
    // clang-format on
}

bool Yields::IsBarren(const Building& building, const buildingProperty& row)
{
    // The size is tested first, since OutputOf throws without an amount; a building that yields
    // nothing by its table isn't barren.
    return row.yield_res.size() >= 2 && OutputOf(building, row) == 0;
}

void Yields::TakeProduct(const Building& building, int32_t itemId, int32_t output, int32_t told)
{
    // Gold is asked for first, so even a union building's gold goes to the purse and not to the
    // server.
    if (itemId == gold)
        HotManage::Instance().Collect(building.barracksId, output);
    else if (building.isunion)
        SendRes(itemId, output);
    else
        RoleManager::Instance().SetRoleResData(itemId, output);
    // The stores get `output`, while the porters and the tasks hear `told`; the two may differ.
    Porters::FindPathToWarehouse(building.id, itemId, told);
    PlayerManager::Send("ProcessAssignCountItemTask", {itemId, told});
    PlayerManager::Send("ProcessAssignCountItemTask1", {itemId, told});
}

int32_t Yields::SoldiersOf(const buildingProperty& camp)
{
    return Times(ShareOf(camp.skills_add_id) + 1, camp.yield_res.at(1));
}

void Yields::TakeSoldiers(Building& camp, int32_t soldierId, int32_t num, int32_t counted)
{
    SoldierRolls::Train(soldierId, num, SoldierRolls::InCity);
    // The roll takes `num`, but the camp is told `counted`. For a building that isn't a Camp this
    // step is skipped.
    if (auto* own = dynamic_cast<DataHaveBuildingInfo::Camp*>(&camp)) CampRules(*own).RecruitSoldier(counted);
    PlayerManager::Send("MillitaryCampEvent", {camp.id});
}

std::vector<CropData::CropInfo> Yields::FieldsOf(const buildingProperty& field)
{
    std::vector<CropData::CropInfo> fields;
    for (const auto& map : BuildGridManager::Instance().FieldMaps())
        if (const auto found = map->mDataCrop.mCrops.find(field.child_type); found != map->mDataCrop.mCrops.end())
            fields.insert(fields.end(), found->second.begin(), found->second.end());
    return fields;
}

std::optional<Yields::CropYield> Yields::CropsOf(const buildingProperty& field, CropRule rule)
{
    const DataCropGrowUp* growth = Crops::Instance().OfKind(field.child_type);
    const std::vector<CropData::CropInfo> fields = FieldsOf(field);
    if (!growth || fields.empty()) return std::nullopt;

    CropYield yield;
    std::set<int64_t> seen;
    for (const auto& one : fields)
    {
        const auto farm = RoleManager::Instance().mHaveHouserInfo.mCrops->Get(one.parent_id);
        // FieldsOf may give a field more than once, so `seen` lets each id count only once.
        if (!seen.insert(one.id).second || one.state != 0 || !farm) continue;
        if (rule.onlyListedFields && !std::ranges::count(farm->HaveCrops, one.id)) continue;
        // The entry is made before the next test, so a farm whose field yields nothing is still in
        // `byFarm`, with 0.
        int32_t& shown = yield.byFarm[one.parent_id];
        const buildingProperty* row = buildingAsset::Instance().Find(one.build_id);
        if ((rule.onlyWorkingFarms && !OwnedBuildings::IsAllMeet(*farm)) || !row || row->yield_res.size() < 2) continue;
        yield.itemId = row->yield_res[0];
        yield.amount += row->yield_res[1];
        // Take three fields of 10, two of farm A and then one of B: without running totals A shows
        // 20 and B 10, with them both show 30. `amount` is 30 either way.
        shown += rule.runningTotals ? yield.amount : row->yield_res[1];
    }
    // Taken before `amount` is raised, so that it rests on the plain sum.
    const int32_t studied = StudiedFor(yield.itemId, yield.amount);
    if (Site::IsUnionFarm())
    {
        yield.amount = Raised(yield.amount, growth->weathers, {128, 129, field.skills_add_id}) + studied;
        return yield;
    }
    float percent = 10 * static_cast<float>(growth->weather);
    for (const int32_t technology : {128, 129, field.skills_add_id})
        percent += RoleManager::Instance().GetTechnologyValue(technology);
    // A weather of 1 and technologies of 15 in all make 25 percent of the plain sum.
    yield.amount += Studies::Share(yield.amount, percent) + studied;
    return yield;
}

void Yields::TakeCrops(const buildingProperty& field, const CropYield& yield)
{
    if (Site::IsUnionFarm())
    {
        SendRes(yield.itemId, yield.amount);
        Debuge::Log(ZCommonFunction::TranslationString(field.name));
    }
    else
        RoleManager::Instance().SetRoleResData(yield.itemId, yield.amount);
    // Sown even when the amount is 0; `yield` must have been reckoned before this.
    CropGrowth::Sow(field);
    if (yield.amount > 0) Porters::TransportCrop(yield.byFarm, yield.itemId);
    PlayerManager::Send("YieldCountRiceTask", {yield.itemId, yield.amount});
    PlayerManager::Send("BeginCropsHarvestEvent", {field.ID32()});
    BataManager::Instance().BeginSaveData();
}

const Yields::YieldInfo* Yields::GetInfo(const DataResourceYieldInfo& yields, int32_t id)
{
    const auto found = std::ranges::find(yields.mTileInfos, id, &YieldInfo::id);
    // Points into `mTileInfos`, and holds only until that list changes.
    return found == yields.mTileInfos.end() ? nullptr : &*found;
}

std::vector<Yields::YieldInfo> Yields::GetListInfo(const DataResourceYieldInfo& yields, int32_t id)
{
    const auto kindOf = [](const YieldInfo& info)
    { return buildingAsset::Instance().GetProperty(info.buildId).child_type; };
    std::vector<YieldInfo> alike;
    // The entry itself is among those copied; an unknown id gives an empty list.
    if (const YieldInfo* entry = GetInfo(yields, id))
        std::ranges::copy_if(yields.mTileInfos, std::back_inserter(alike),
                             [&](const YieldInfo& other) { return kindOf(other) == kindOf(*entry); });
    return alike;
}
