/*
 * Lets clay pits, huntsmen's tents and logging camps share one placing rule, which marks the row's
 * whole block of cells with a single verdict.
 */
#include "city/buildings/Site.h"
#include "city/scene/Models.h"
#include "city/tiling/pieces/PlacingRule.h"
#include "engine/scene/SceneObject.h"

/// Needs a river, game or a wood around it.
class ClayTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        // The surroundings are looked at only once the footprint is free.
        return Show(row, IsFootprintFree(row) && Site::SurroundingsOf(row, world()).Suffice());
    }
};

const Outfit kResourceOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        using enum BuildingKind::Value;
        if (row.Is(ClayPit, HuntsmanTent, LoggingCamp)) object.Add<ClayTile>();
    });
