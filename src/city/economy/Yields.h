#pragma once

#include "city/buildings/BuildingRules.h"
#include "city/tiling/MapLayers.h"
#include "records/saves/Map.h"

struct house_needProperty;

/// What there is to collect, and taking it in. Signs, panels, the town centre and the union's farm all collect through
/// these; each of them has its own tests before and its own feedback after.
namespace Yields
{
using Building = DataHaveBuildingInfo::Building;
using House = DataHaveBuildingInfo::House;
inline constexpr int32_t gold = 10035;

// ---- Taxes

/// Whether it has people, works, and lacks nothing that it has had.
bool MayBeTaxed(House& house);
/// What it lacks if not.
std::string WhyUntaxed(House& house);
struct Tax
{
    const house_needProperty* band = nullptr; // none: the table has none for so many people
    int32_t amount = 0;
    bool hasGoods = false; // the player has what the house uses up in a period
    bool isRaised = false; // by a tax bureau

    std::string Text() const;
};
Tax TaxOf(House& house);
/// What all houses use up of it in a period.
int32_t UsedByHouses(int32_t itemId);
/// Uses up the goods, begins the next period and tells the tasks. The caller credits the gold.
void TakeTax(House& house, const Tax& tax);

// ---- Products

/// Of one cycle. `stoneWithoutPlots` is how often a stone pit that has no record of plots yields its row's amount.
int32_t OutputOf(const Building& building, const buildingProperty& row, int32_t stoneWithoutPlots = 1);
/// Whether a cycle would bring nothing, as what it works on is missing around it.
bool IsBarren(const Building& building, const buildingProperty& row);
/// Credits `output`, sends a porter with `told` and tells the tasks of so many.
void TakeProduct(const Building& building, int32_t itemId, int32_t output, int32_t told);

// ---- Soldiers

/// Of one cycle.
int32_t SoldiersOf(const buildingProperty& camp);
/// They join the city's, and `counted` of them the camp's own count.
void TakeSoldiers(Building& camp, int32_t soldierId, int32_t num, int32_t counted);

// ---- Crops

struct CropRule
{
    bool onlyListedFields = true; // a field counts only while its farm lists it
    bool runningTotals = true;    // a farm's porter shows the sum so far for each field, not what the field gave
    bool onlyWorkingFarms = true;
};
struct CropYield
{
    int32_t itemId = 0, amount = 0;
    OrderedMap<int64_t, int32_t> byFarm; // what their porters show
};
/// All fields of that row's crop that are sown and reaped together: of all his cities, or of the union's farm while
/// that is shown.
std::vector<CropData::CropInfo> FieldsOf(const buildingProperty& field);
/// What they yield; none when there are none.
std::optional<CropYield> CropsOf(const buildingProperty& field, CropRule rule = {});
/// Credits it, sows anew, sends the porters and tells the tasks.
void TakeCrops(const buildingProperty& field, const CropYield& yield);

// ---- What objects of the map yield

using YieldInfo = DataResourceYieldInfo::YieldInfo;
/// None when there is no such entry.
const YieldInfo* GetInfo(const DataResourceYieldInfo& yields, int32_t id);
/// All of that entry's kind, itself among them.
std::vector<YieldInfo> GetListInfo(const DataResourceYieldInfo& yields, int32_t id);
} // namespace Yields
