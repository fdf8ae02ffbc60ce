#include "city/scene/Models.h"
#include "city/tiling/pieces/PlacingRule.h"
#include "engine/scene/SceneObject.h"

/// A clay pit needs a river within its reach, a hunter animals.
class ClayTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        const bool isKnown = row.Is(BuildingKind::ClayPit, BuildingKind::HuntsmanTent);
        const TileUseState wanted = row.Is(BuildingKind::ClayPit) ? TileUseState::Rivers : TileUseState::Animal;
        return Show(row, isKnown && IsFootprintFree(row) &&
                             Cells::Grid().GetRiversCount(wanted, world(), row.grid_count) >= 1);
    }
};

/// Needs a herd in the country around.
class HuntsmanTentTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        constexpr int32_t kAnimals = 5, kSide = 50;
        return Show(row, IsFootprintFree(row) &&
                             Cells::Grid().GetRiversCount(TileUseState::Animal, world(), kSide) >= kAnimals);
    }
};

const Outfit kResourceOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.Is(BuildingKind::ClayPit)) object.Add<ClayTile>();
        if (row.Is(BuildingKind::HuntsmanTent)) object.Add<HuntsmanTentTile>();
    });
