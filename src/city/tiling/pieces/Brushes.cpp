/*
 * Lets the player lay rivers, hills and loess in patches of three by three cells. BrushTile holds
 * the shared test and placing, and its three subclasses differ mainly in the list of rows they
 * hand it. The outfit at the end gives each land object its scene piece and, where it has one, its
 * brush.
 */
#include "city/scene/Models.h"
#include "city/tiling/AutoTiler.h"
#include "city/tiling/pieces/PlacingRule.h"
#include "city/tiling/pieces/ScenePiece.h"
#include "city/tiling/TileManager.h"
#include "engine/scene/SceneObject.h"

/// Lays three by three cells at once, around the pieces that lie there already, and lets them all join.
class BrushTile : public PlacingRule
{
protected:
    explicit BrushTile(const TileIndexTable& pieces) { TileIndexs = pieces; }

    bool Test(const buildingProperty& row) override
    {
        std::vector<OneTileState> cells;
        // Collects all nine cells even after a blocked one, because ShowCells needs the state of
        // each. A cell with a piece of the same kind never counts as blocked.
        for (const TileNeighbour direction : kNine)
        {
            const Vector2 cell = GetNeighbourPosiont(direction, world());
            cells.push_back({!IsAlike(row, direction) && IsBlocked(row, cell), cell});
        }
        ShowCells(cells);
        return std::ranges::none_of(cells, &OneTileState::isUse);
    }
    void Place(const buildingProperty& row) override
    {
        // The direction is also the key into the lists, so the upper cell starts as a Top piece
        // and the middle as Centre. Cells already alike are skipped, or they would get a second
        // piece.
        for (const TileNeighbour direction : kNine)
            if (!IsAlike(row, direction))
                PlaceAny(row.type, TileIndexs[direction], GetNeighbourPosiont(direction, world()));
        // Comes after the loop because shapes depend on neighbours, which must all be in place.
        AutoTiler::RetileAround(Cells::LayerOf(row), world(), TileIndexs);
    }

private:
    using enum TileNeighbour;
    // The lists of all three brushes have rows for each of these pieces; a new brush needs the
    // same.
    static constexpr TileNeighbour kNine[] = {Centre, Top, Down, Left, Rigth, LeftTop, RigthTop, LeftDown, RigthDown};
};

struct RiversTile final : BrushTile
{
    RiversTile() : BrushTile(TileManager::Instance().RiversIndexs) { hasMarkers = false; }
};
struct HillTile final : BrushTile
{
    HillTile() : BrushTile(TileManager::Instance().HillIndexs) {}
};
struct LoesslandTile final : BrushTile
{
    LoesslandTile() : BrushTile(TileManager::Instance().LoesslandIndexs) {}
};

const Outfit kLandOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        // Other types leave before anything is added to them.
        if (row.type != BuildingType::River && row.type != BuildingType::Loess && row.type != BuildingType::Hill)
            return;
        object.Add<ScenePiece>();
        if (row.type == BuildingType::River) object.Add<RiversTile>();
        if (row.type == BuildingType::Loess) object.Add<LoesslandTile>();
        if (row.Is(HillKind::Middle)) object.Add<HillTile>(); // the edges are laid by hand
    });
