/*
 * Holds the values of a map's cells and the plots of its farms. The total of contamination is kept
 * up by Add and Remove as they change a cell, whereas SetData writes past it, so
 * InitContaminateValue has to count it afresh after that. A change of beauty also lets the road on
 * the cell choose its look again. Plots lie in one list for each crop.
 */
#include "city/tiling/MapLayers.h"

#include "city/grid/GridDataHandler.h"
#include "city/kinds/FarmRules.h"
#include "city/tiling/Cells.h"
#include "framework/PlayerManager.h"

namespace
{
// Greenery of -3 counts as 3, and 4 counts as 0, so green cells don't make up for contaminated
// ones.
int32_t Contamination(const EnvironmentalData::Environmental& cell) { return std::max(0, -cell.afforestValue); }
} // namespace

const EnvironmentalData::Environmental* EnvironmentalData::GetEnv(Vector2 game) const
{
    const auto found = mEnvironmentalDict.find(game);
    return found == mEnvironmentalDict.end() ? nullptr : &found->second;
}

int32_t EnvironmentalData::GetEnvironmentValue(Vector2 position, bool isWorld) const
{
    const Environmental* cell = GetEnv(isWorld ? Cells::GameOf(position) : position);
    return cell ? cell->beautifyLv : 0;
}

void EnvironmentalData::Add(Vector2 game, int32_t num, bool isWater)
{
    Environmental& cell = mEnvironmentalDict[game];
    // The cell's old share leaves the total before the change and its new share enters after it.
    // With a total of 10 and greenery of -3, adding 5 gives 7, then greenery 2 with a share of 0,
    // so the total stays 7.
    totalContaminate -= Contamination(cell);
    (isWater ? cell.waterValue : cell.afforestValue) += num;
    totalContaminate += Contamination(cell);
}

void EnvironmentalData::Remove(Vector2 game, int32_t num, bool isWater)
{
    // A cell without an entry is left so, instead of getting one with negative values.
    if (GetEnv(game)) Add(game, -num, isWater);
}

void EnvironmentalData::AddBeautifyLv(Vector2 game, int32_t lv)
{
    mEnvironmentalDict[game].beautifyLv += lv;
    // The value is set first because the road reads it back. Beauty doesn't alter the road's
    // shape, so the roads beside it needn't look again.
    if (WayData::Way* way = Cells::ChangeWays().Find(game)) way->IsMeetChangeTile(false);
}

void EnvironmentalData::MinusBeautifyLv(Vector2 game, int32_t lv)
{
    if (GetEnv(game)) AddBeautifyLv(game, -lv);
}

void EnvironmentalData::SetData(int32_t x, int32_t y, int32_t beautifyLv)
{
    mEnvironmentalDict[{static_cast<float>(x), static_cast<float>(y)}].beautifyLv = beautifyLv;
}

void EnvironmentalData::SetData(int32_t x, int32_t y, int32_t waterValue, int32_t afforestValue)
{
    Environmental& cell = mEnvironmentalDict[{static_cast<float>(x), static_cast<float>(y)}];
    cell.waterValue = waterValue;
    cell.afforestValue = afforestValue;
}

void EnvironmentalData::InitContaminateValue()
{
    totalContaminate = 0;
    for (const auto& [game, cell] : mEnvironmentalDict) totalContaminate += Contamination(cell);
}

bool EnvironmentalData::IsAfforestValue() const
{
    return std::ranges::any_of(mEnvironmentalDict, [](const auto& entry) { return entry.second.afforestValue < 0; });
}

Vector2 EnvironmentalData::IsAfforestValuePos() const
{
    for (const auto& [game, cell] : mEnvironmentalDict)
        if (cell.afforestValue < 0) return game;
    // This may also be a real cell, so ask IsAfforestValue first.
    return {};
}

int32_t CropData::CropInfo::GetFertile() const
{
    const auto farm = BuildingRules::Of(parent_id);
    // A farm without rules gives a null pointer here, and so does a parent of another kind; both
    // end as 0.
    const auto* rules = dynamic_cast<const FarmRules*>(farm.get());
    return rules ? rules->GetCropFertile() : 0;
}

void CropData::CropInfo::SetBuildTask() const { PlayerManager::Send("PlantCropTask", {build_id}); }

int32_t CropData::CropOf(int32_t buildId)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    return row && row->type == BuildingType::Field ? row->child_type : 0;
}

void CropData::Add(int32_t type, CropInfo crop)
{
    // The type is made to agree with the list that holds the plot, since Remove and GetCropItem
    // search that list alone.
    crop.type = type;
    mCrops[type].push_back(crop);
}

void CropData::Remove(int32_t type, int64_t id)
{
    const CropInfo* crop = GetCropItem(type, id);
    if (!crop) return;
    std::vector<CropInfo>& crops = mCrops[type];
    // The pointer found above points into this same list, so its distance from the start is the
    // place to erase.
    crops.erase(crops.begin() + (crop - crops.data()));
}

const CropData::CropInfo* CropData::GetCropItem(int32_t type, int64_t id) const
{
    const auto kind = mCrops.find(type);
    if (kind == mCrops.end()) return nullptr;
    const auto found = std::ranges::find(kind->second, id, &CropInfo::id);
    return found == kind->second.end() ? nullptr : &*found;
}
