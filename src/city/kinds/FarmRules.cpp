/*
 * Looks after the plots of a farm and the produce they bring in. The building stores only the ids
 * of its plots; what grows on them is read from the map of its land whenever it is asked for, so
 * an id may outlive its plot until IsCrop drops it. Produce is added in hundredths but taken out
 * in whole loads.
 */
#include "city/kinds/FarmRules.h"

#include "city/buildings/FieldCover.h"
#include "city/buildings/Plots.h"
#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "config/tables/BuildingTables.h"

BUILDING_RULES(Crop, FarmRules)

namespace
{
constexpr int32_t oneLoad = 100;
}

void FarmRules::AddCrop(int64_t plot)
{
    if (!std::ranges::count(own.HaveCrops, plot)) own.HaveCrops.push_back(plot);
    AddSaves();
}

void FarmRules::RemoveCrop(int64_t plot)
{
    if (!std::erase(own.HaveCrops, plot)) return;
    Debuge::Log("清掉了地块" + std::to_string(plot));
    AddSaves();
}

bool FarmRules::IsCrop(int32_t type)
{
    const auto map = BuildGridManager::Instance().MapOf(Land::Of(own));
    if (!map || !map->BGet(own.id)) return false;
    for (const int64_t id : own.HaveCrops)
    {
        const GridPointPtr plot = map->BGet(id);
        const buildingProperty* row = plot ? BuildingRow(*plot) : nullptr;
        if (row && row->child_type == type) return true;
    }
    // Reached only if the farm itself is on the map. Without that check a map that does not hold
    // the farm would make all its plots look gone, and they would be forgotten.
    if (std::erase_if(own.HaveCrops, [&](int64_t id) { return !map->BGet(id); })) AddSaves();
    return false;
}

std::vector<const buildingProperty*> FarmRules::Crops() const
{
    std::vector<const buildingProperty*> crops;
    const auto map = BuildGridManager::Instance().MapOf(Land::Of(own));
    // The first plot of each child type supplies the row; further plots of that type add nothing.
    for (const int64_t id : own.HaveCrops)
        if (const GridPointPtr plot = map ? map->BGet(id) : nullptr)
            if (const buildingProperty* row = BuildingRow(*plot);
                row && !std::ranges::count(crops, row->child_type, &buildingProperty::child_type))
                crops.push_back(row);
    return crops;
}

int32_t FarmRules::GetCropFertile() const
{
    constexpr int32_t dry = 65;
    const auto map = BuildGridManager::Instance().MapOf(Land::Of(own));
    const std::shared_ptr<GridPoint> point = map ? map->BGet(own.id) : nullptr;
    if (!point) Debuge::Log("空了=================================");
    // Channels worth 20 give 65 + 20 = 85, and anything from 35 up gives 100. A farm that is not
    // on the map counts as dry.
    return point ? std::min(dry + FieldCover::GetCropFertileState(*map, point->world), 100) : dry;
}

int32_t FarmRules::MinusValue(int32_t itemId, int32_t loads)
{
    // Taking 2 loads from 250 leaves 50, which stays for later; an entry that falls below 1 is
    // removed.
    if (own.Items.contains(itemId) && (own.Items[itemId] -= loads * oneLoad) < 1) own.Items.erase(itemId);
    return 0;
}

int32_t FarmRules::GetOutValue(int32_t itemId) const
{
    if (!own.Items.contains(itemId)) return 0;
    Debuge::Log("itemId的农场存有多少=" + std::to_string(own.Items.at(itemId)));
    // 350 makes 3 loads, and 900 still gives 4, the most at one time.
    return std::clamp(own.Items.at(itemId) / oneLoad, 0, 4);
}

void FarmRules::Clear()
{
    BuildingRules::Clear();
    if (!Site::IsShown(own)) return; // there, these ids are others' objects
    if (!Site::IsOwn(own)) return Plots::ShareOut(Row());
    // Walks a copy, so the list may change while the plots are demolished.
    for (const int64_t plot : std::vector(own.HaveCrops)) Site::Demolish(plot);
}
