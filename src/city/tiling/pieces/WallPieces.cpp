/*
 * Places city walls, garden walls and towers, and keeps their joints right. Each rule puts its
 * piece into the grid first and then has the walls around it retiled. A tower works through
 * kStubs: the same six entries name its buttress objects, tell which cells to retile after
 * placing, and decide in UpdateData which buttresses show.
 */
#include "city/scene/Models.h"
#include "city/tiling/AutoTiler.h"
#include "city/tiling/pieces/PlacingRule.h"
#include "city/tiling/pieces/ScenePiece.h"
#include "city/tiling/TileFamily.h"
#include "city/tiling/TileManager.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

class CityWallTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override
    {
        using enum TileNeighbour;
        // A wall is one cell thick.
        constexpr TileNeighbour blocks[][3] = {{Top, LeftTop, RigthTop},
                                               {Left, LeftTop, LeftDown},
                                               {Down, LeftDown, RigthDown},
                                               {Rigth, RigthTop, RigthDown}};
        const auto isWall = [&](TileNeighbour direction) { return IsAlike(row, direction); };
        // Each triple makes a block of two by two with the cell in question. Walls at Top and
        // LeftTop alone still allow a piece; with RigthTop as well it is refused.
        const bool closesBlock =
            std::ranges::any_of(blocks, [&](const auto& block) { return std::ranges::all_of(block, isWall); });
        return Show(1, 1, !isWall(Centre) && !IsBlocked(row, world()) && !closesBlock);
    }
    void Place(const buildingProperty& row) override
    {
        // The lone piece is provisional; the retiling that follows gives it and its neighbours the
        // shapes that join.
        PlaceAny(row.type, Defaults, world());
        AutoTiler::RetileAround(TileUseState::Wall, world(), TileManager::Instance().WallTileIndexs);
    }

    const std::vector<int32_t> Defaults{25}; // a piece that stands alone
};

/// For the wall around a garden or a court.
class BoundingWallTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override { return Show(1, 1, IsCellFree(row)); }
    void Place(const buildingProperty& row) override
    {
        // Places the selected row itself, where the city wall starts from a fixed default.
        PlacingRule::Place(row);
        AutoTiler::RetileAround(Cells::LayerOf(row), world(), {});
    }
};

/// A tower of two by two cells in the city's wall. It has a buttress wherever a wall could meet its lower half and none
/// does.
class SceneWallTower final : public CityObject
{
public:
    // The name links the entry to a child object: AddButtresses creates it under this name and
    // UpdateData finds it by the same one.
    struct Stub
    {
        const char* name;
        TileNeighbour own, side; // the tower's cell, and the side of that
    };
    using enum TileNeighbour;
    static constexpr Stub kStubs[] = {{"8", LeftDown, LeftTop},   {"7", LeftDown, LeftDown},
                                      {"3", Down, LeftDown},      {"5", Down, RigthDown},
                                      {"6", RigthDown, RigthTop}, {"4", RigthDown, RigthDown}};

    /// The game vector that a stub of a tower at that place faces.
    static Vector2 Faced(const Stub& stub, Vector2 world)
    {
        // Two steps on the grid: from the tower's place to one of its cells, then out over that
        // cell's side. Stub "3" goes Down and then LeftDown.
        return Cells::Next(Cells::Next(Cells::GameOf(world), stub.own), stub.side);
    }

    void Init() override
    {
        CityObject::Init();
        UpdateData();
    }
    // A change in the walls nearby may cover or free a side, so the buttresses are worked out
    // again.
    void ReceiveMsg(const TileIndexTable&) override { UpdateData(); }

private:
    void UpdateData()
    {
        // A buttress shows only while its faced cell holds no wall; a tower that lacks a child of
        // that name skips it.
        for (const Stub& stub : kStubs)
            if (SceneObject* part = Object().Find(stub.name))
                part->SetActive(!Cells::At(TileUseState::Wall, Faced(stub, world())));
    }
};

class TowerTile final : public PlacingRule
{
    bool Test(const buildingProperty& row) override { return Show(row, IsFootprintFree(row)); }
    void Place(const buildingProperty& row) override
    {
        PlacingRule::Place(row);
        std::vector<Vector2> walls;
        // The walls that may now join the tower stand on the faced cells, so these are retiled
        // rather than the tower's own.
        for (const auto& stub : SceneWallTower::kStubs) walls.push_back(SceneWallTower::Faced(stub, world()));
        AutoTiler::Retile(TileUseState::Wall, walls, TileManager::Instance().WallTileIndexs);
    }
};

static void AddButtresses(SceneObject& tower)
{
    // Neighbour positions are worked out around this point and it is subtracted again below, which
    // leaves offsets from the tower.
    const Vector2 origin = MapCommonMethod::WorldToOwnPos({});
    for (const auto& stub : SceneWallTower::kStubs)
    {
        const Vector2 own = GetNeighbourPosiont(stub.own, origin), faced = GetNeighbourPosiont(stub.side, own);
        // A side that faces up the screen lies behind the tower, so its buttress gets the greater
        // depth and the tower covers it.
        const bool isBehind = faced.y > own.y;
        SceneObject& part = SceneObject::Create(stub.name, &tower);
        // Halfway between the two cells, which is where they meet: own {2, 1} and faced {1, 1.5}
        // with origin {2, 2} give {-0.5, -0.75}.
        part.SetPosition({(own + faced) / 2 - origin, isBehind ? 0.01f : -0.01f});
        part.Add<SpriteRenderer>().sprite = Sprite::find("wall/buttress");
    }
}

const Outfit kWallOutfit(
    [](SceneObject& object, const buildingProperty& row)
    {
        if (row.Is(WallKind::Tower))
        {
            object.Add<SceneWallTower>();
            object.Add<TowerTile>();
            AddButtresses(object);
        }
        // Walls without a tile family, which don't join their neighbours, get neither the laying
        // in runs nor the rules below.
        if (!TileFamily::Of(row)) return;
        if (row.type == BuildingType::Wall || row.type == BuildingType::Garden) object.Add<SceneRunPiece>();
        if (row.type == BuildingType::Wall) object.Add<CityWallTile>();
        if (row.type == BuildingType::Garden) object.Add<BoundingWallTile>();
    });
