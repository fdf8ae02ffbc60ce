#include "city/scene/Models.h"
#include "city/tiling/pieces/PlacingRule.h"
#include "city/tiling/TileFamily.h"
#include "engine/scene/SceneObject.h"

constexpr int32_t kClayPit = 9, kHuntsmanTent = 18; // child types of buildings

/// A clay pit needs a river within its reach, a hunter animals.
class ClayTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        const bool isKnown =
            row.type == TileType::building && (row.child_type == kClayPit || row.child_type == kHuntsmanTent);
        const TileUseState wanted = row.child_type == kClayPit ? TileUseState::Rivers : TileUseState::Animal;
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
        return Show(row, IsFootprintFree(row) && Cells::Grid().GetInCircleObjectNumble(world(), TileUseState::Animal,
                                                                                       kAnimals, kSide, kSide));
    }
};

const Outfit kResourceOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.type != TileType::building) return;
        if (row.child_type == kClayPit) object.Add<ClayTile>();
        if (row.child_type == kHuntsmanTent) object.Add<HuntsmanTentTile>();
    });
