/*
 * Ties fields and deposits to the farms that work them. A plot is kept twice, in the crop data of
 * the shown map with the id of its farm, and in the record of that farm, so Add, ShareOut and
 * Remove change both together. The table plotKinds says which farm a kind of plot belongs to. On a
 * union's farm the rules are looser, as plots may stand there before their farm is known.
 */
#include "city/buildings/Plots.h"

#include "city/buildings/FieldCover.h"
#include "city/buildings/Site.h"
#include "city/Crops.h"
#include "city/economy/CropGrowth.h"
#include "city/economy/Yields.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/kinds/FarmRules.h"
#include "common/DialogManager.h"
#include "framework/PlayerManager.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
struct PlotKind
{
    int32_t type, child_type;
    int32_t farm; // its row
    // Whether Add turns the plot away when no farm reaches it. The union's farm is exempt.
    bool needsFarm = false;
};
// Type and child type together are the key. Several kinds may share a farm, as wheat, cabbage,
// soya, millet and rice share 6018, so a farm's row doesn't tell which crop is meant.
constexpr PlotKind plotKinds[] = {{BuildingType::Field, FieldKind::Wheat, 6018, true},
                                  {BuildingType::Field, FieldKind::Ramie, 6024, true},
                                  {BuildingType::Field, FieldKind::Cabbage, 6018},
                                  {BuildingType::Field, FieldKind::Lacquer, 6028},
                                  {BuildingType::Field, FieldKind::Tea, 6030},
                                  {BuildingType::Field, FieldKind::Mulberry, 6031},
                                  {BuildingType::Field, FieldKind::Soya, 6018},
                                  {BuildingType::Field, FieldKind::Millet, 6018},
                                  {BuildingType::Field, FieldKind::Rice, 6018},
                                  {BuildingType::Deposit, DepositKind::Wood, 6029, true},
                                  {BuildingType::Deposit, DepositKind::Stone, 6039, true},
                                  {BuildingType::Deposit, DepositKind::JadeMud, 6083, true}};

const PlotKind* PlotKindOf(const buildingProperty& row)
{
    const auto kind = std::ranges::find_if(plotKinds, [&](const PlotKind& one)
                                           { return one.type == row.type && one.child_type == row.child_type; });
    return kind == std::end(plotKinds) ? nullptr : kind;
}

// Needs a map to be loaded, as mQuadTree is dereferenced here.
GridDataHandler& FieldsMap() { return *BuildGridManager::Instance().mQuadTree; }

/// The fields of all his cities share one growth.
void SowIfFirst(const buildingProperty& row)
{
    // One, not none, because Add has stored the new plot already.
    const bool isFirst = Yields::FieldsOf(row).size() == 1;
    DataCropGrowUp& growth = *Crops::Instance().OfKind(row.child_type);
    // A later field leaves the running growth alone, since starting it anew would set back the
    // fields that share it. On a union's farm it also has to be unstarted, with end_times 0, and
    // there wheat may start it without being the first.
    if (Site::IsUnionFarm() ? growth.end_times == 0 && (isFirst || row.Is(FieldKind::Wheat)) : isFirst)
        Crops::InitData(growth, row.yield_time);
    BataManager::AddSaves(growth);
}
} // namespace

int32_t Plots::FarmOf(const buildingProperty& row)
{
    const PlotKind* kind = PlotKindOf(row);
    return kind ? kind->farm : 0;
}

bool Plots::IsFarm(const buildingProperty& row)
{
    return std::ranges::count(plotKinds, row.ID32(), &PlotKind::farm) > 0;
}

bool Plots::GrowsCrops(const buildingProperty& row)
{
    // Narrower than IsFarm: 6018 is a match, while 6029, 6039 and 6083 work deposits and are none.
    return std::ranges::any_of(plotKinds, [&](const PlotKind& kind)
                               { return kind.type == BuildingType::Field && kind.farm == row.ID32(); });
}

void Plots::Add(const GridPoint& point, const buildingProperty& row, Novelty novelty)
{
    const PlotKind* kind = PlotKindOf(row);
    if (!kind) return;

    const bool isRice = row.Is(FieldKind::Rice);
    const std::shared_ptr<GridPoint> near = FieldCover::GetCropParent(point.world, kind->farm);
    // The map may show a farm that has no record with the player. It then counts as no farm.
    const auto farm = near ? RoleManager::Instance().mHaveHouserInfo.mCrops->Get(near->id) : nullptr;
    if (farm)
    {
        FarmRules(*farm).AddCrop(point.id);
        if (isRice) PlayerManager::Send("CropCreateHaveUpdate", {farm->id});
    }
    else if (kind->needsFarm && !Site::IsUnionFarm()) // there it may be told of later, or others have torn it down
    {
        // Leaves before the plot is stored, so a later Remove finds no entry and does nothing.
        DialogManager::ShowTips("找不到农场");
        return;
    }
    else if (near && isRice)
        Debuge::Log(fmt::format("({:.1f}, {:.1f})找不到{}", point.world.x, point.world.y, point.id));

    // Parent 0 marks a plot without a farm. ShareOut can still give it one on a union's farm, but
    // passes it over elsewhere.
    const CropData::CropInfo plot{.id = point.id, .build_id = row.ID32(), .parent_id = farm ? farm->id : 0};
    FieldsMap().ChangeCrops().Add(CropData::CropOf(row.ID32()), plot);
    // A known plot is stored and tied to its farm but gets no task and no sowing, which belong to
    // new fields. Deposits have no growth and stop here too.
    if (novelty == Novelty::Known || row.type != BuildingType::Field) return;
    plot.SetBuildTask();
    // Has to follow the storing of the plot, which SowIfFirst counts.
    SowIfFirst(row);
    if (Crops::Instance().GetCropIndex(row.ID32()) == CropGrowth::ripe) // so is this one, and its farm gets a sign
        PlayerManager::Send("CropsCantHarvestEvent", {CropOfField(row.child_type)});
}

void Plots::ShareOut(const buildingProperty& farm)
{
    if (!IsFarm(farm)) return;
    CropData& plots = FieldsMap().ChangeCrops();
    // Plots change their parent in place. None is added or taken out, so the loop stays valid.
    for (auto& [crop, all] : plots.mCrops)
        for (CropData::CropInfo& plot : all)
        {
            const GridPointPtr point = BuildGridManager::Instance().GetShown(plot.id);
            const buildingProperty* row = point ? BuildingRow(*point) : nullptr;
            const auto old = RoleManager::Instance().mHaveHouserInfo.mCrops->Get(plot.parent_id);
            // A row implies a point, so the point can be used from here on. Passed over are plots
            // that the map doesn't show, those of other farms' kinds, and those without a farm
            // outside a union's land.
            if (!row || (!old && !Site::IsUnionFarm()) || FarmOf(*row) != farm.ID32()) continue;
            const bool isReached = old && FieldCover::IsReachedBy(old->id, point->world);
            if (isReached && Site::IsOwn(*old)) continue;
            const GridPointPtr near = FieldCover::GetCropParent(point->world, farm.ID32());
            const auto next = near ? RoleManager::Instance().mHaveHouserInfo.mCrops->Get(near->id) : nullptr;
            // A plot out of its farm's reach goes to whichever farm is near. One that is reached
            // by a farm that isn't the player's own moves only to one that is, so it never passes
            // from one common farm to another.
            if (!next || (isReached && !Site::IsOwn(*next))) continue;
            // Old farm, new farm and parent_id change together; a plot left with two farms would
            // be counted in both.
            if (old) FarmRules(*old).RemoveCrop(plot.id);
            FarmRules(*next).AddCrop(plot.id);
            plot.parent_id = next->id;
        }
}

void Plots::Remove(const GridPoint& point, const buildingProperty& row)
{
    const int32_t crop = CropData::CropOf(row.ID32());
    const CropData::CropInfo* plot = FieldsMap().mDataCrop.GetCropItem(crop, point.id);
    if (!plot) return;
    // The farm is found through the plot's entry, so this has to come before the entry is removed.
    if (const auto farm = RoleManager::Instance().mHaveHouserInfo.mCrops->Get(plot->parent_id))
        FarmRules(*farm).RemoveCrop(point.id);
    FieldsMap().ChangeCrops().Remove(crop, point.id);
}
