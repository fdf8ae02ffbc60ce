/*
 * Gives channels, bridges and buildings at the water's edge their pictures and their placing
 * rules. The outfit at the end picks the components from the type and kind of a building's row.
 * Each rule judges the spot under the preview in Test; those for channels and waterside buildings
 * also decide in Place which row is really built, which may differ from the selected one. A
 * channel picks its picture from its shape and its water, and again on an event.
 */
#include "city/scene/Models.h"
#include "city/tiling/AutoTiler.h"
#include "city/tiling/Networks.h"
#include "city/tiling/pieces/PlacingRule.h"
#include "city/tiling/pieces/ScenePiece.h"
#include "city/tiling/WaterSide.h"
#include "engine/scene/SceneObject.h"

#include <fmt/format.h>

/// A piece of a channel, wet or dry.
class SceneRaceline final : public SceneRunPiece
{
public:
    void Init() override
    {
        SceneRunPiece::Init();
        OnOwnEvent("RacelineIsWaterEvent", [this] { InitData(); });
        InitData();
    }

private:
    void InitData()
    {
        // With brothers_type 3 a dry cell shows picture 3 and a wet one picture 23. A build
        // without a row keeps the sprite it has.
        constexpr int32_t kWet = 20; // the wet pictures follow the dry ones
        if (const buildingProperty* row = Cells::RowOf(buildId))
            SwitchSprite(fmt::format("UI2/Scene/Atlas3/{}_{}", row->type,
                                     row->brothers_type + (Channels::IsWet(id) ? kWet : 0)));
    }
};

class RacelineTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override { return Show(1, 1, IsCellFree(row)); }
    void Place(const buildingProperty&) override
    {
        constexpr int32_t kAlone = 20017;
        Cells::Grid().CreateBuild(kAlone, world());
        // Comes after CreateBuild, so that the new cell is already on the grid when its
        // surroundings are retiled.
        AutoTiler::RetileAround(TileUseState::Raceline, world(), {});
    }
};

/// Over a river from bank to bank, or over one cell of a channel.
class BridgeTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        return Show(row, IsFootprintFree(row) &&
                             (row.Is(BridgeKind::OverChannel) ? CrossesChannel(row)
                                                              : WaterSide::GetBridgeWantPutInPos(row.ID32(), world())));
    }
    // Shapes 3, 8 and 10 need the bridge whose brothers_type is 2, other shapes one with a
    // different number. A cell without a channel fails.
    bool CrossesChannel(const buildingProperty& bridge) const
    {
        const GridPointPtr channel = Cells::Grid().GetUseGridPoint(TileUseState::Raceline, world());
        const buildingProperty* row = channel ? Cells::RowOf(channel->buidlId) : nullptr;
        if (!row) return false;
        const bool runsUpRight = row->brothers_type == 3 || row->brothers_type == 8 || row->brothers_type == 10;
        return runsUpRight == (bridge.brothers_type == 2);
    }
};

/// For what stands half in the river: ports, ferries, water wheels, trading posts. Of the four rows of such a building
/// it places the one that faces the water.
class FishingPortTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        const buildingProperty* facing = Cells::RowOf(FacingRow(row)); // it may lie across the selected one
        // The preview turns whether or not the place will do, and keeps its picture where no
        // facing can be found.
        if (const auto* preview = Object().Get<CityObject>(); preview && facing) Models::Turn(*preview, *facing);
        if (row.type != BuildingType::TradingPost)
            return Show(row, IsFootprintFree(row) && WaterSide::GetFishignPortWantPutInPos(world()));
        // A trading post is judged by the footprint of the row that will be built, and without
        // such a row it can't stand here.
        return facing ? Show(*facing, IsFootprintFree(*facing)) : Show(row, false);
    }
    void Place(const buildingProperty& row) override { Cells::Grid().CreateBuild(FacingRow(row), world()); }

    /// 0 for none.
    int32_t FacingRow(const buildingProperty& row) const
    {
        if (row.type == BuildingType::TradingPost) return WaterSide::FacingPost(world());

        const int32_t first = row.type == BuildingType::Ferry     ? 18001
                              : row.Is(BuildingKind::FishingPort) ? 6035
                              : row.Is(BuildingKind::WaterWheel)  ? 6079
                                                                  : 0;
        const auto marks = WaterSide::GetFishignPortWantPutInPosList(world());
        const Vector2 own = Cells::GameOf(world()), left = Cells::Next(own, TileNeighbour::LeftDown);
        // Both cells must be marked, or there is nothing to derive the facing from.
        if (first == 0 || !marks.contains(own) || !marks.contains(left)) return 0;
        // A ferry with water on its own cell and land to the left gets 18001 + 2 + 1 = 18004; the
        // reverse gives 18001. The four rows must therefore keep consecutive numbers in this
        // order.
        return first + (marks.at(own) == WaterSide::Water ? 2 : 0) + (marks.at(left) == WaterSide::Land ? 1 : 0);
    }
};

const Outfit kWaterOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.type == BuildingType::Channel)
        {
            object.Add<SceneRaceline>();
            object.Add<RacelineTile>();
        }
        if (row.type == BuildingType::Bridge) object.Add<BridgeTile>();
        if (row.type == BuildingType::Ferry ||
            row.Is(TradingPostKind::AtWater, BuildingKind::FishingPort, BuildingKind::WaterWheel))
            object.Add<FishingPortTile>();
    });
