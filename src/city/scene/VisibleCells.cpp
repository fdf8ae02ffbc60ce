/*
 * Draws the map's cells as they come into view and destroys them some time after they have left
 * it. UpdateSceneTile works out the window of visible cells and calls Draw for new or changed
 * ones; TimingClearMapTile later hands old ones to DeleteObject. The drawn map links the two: an
 * entry holds handles to the objects of its cell, which Find and At search. Starting an object can
 * lead back into this class, so state is updated before such calls and checked after them.
 */
#include "city/scene/VisibleCells.h"

#include "city/grid/CityGrid.h"
#include "city/scene/Models.h"
#include "common/map/IsometricUtil.h"
#include "common/Sprites.h"
#include "config/tables/WorldTables.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/Guarded.h"
#include "engine/time/Time.h"
#include "records/tables/Buildings.h"

namespace
{
constexpr double lingering = 10; // seconds
constexpr float behindAll = 100; // a floor height
constexpr int32_t firstMeadow = 4002, meadows = 10;

/// Chance that belongs to the cell: it looks the same each time, and looking at it uses up none of the game's numbers.
uint32_t Chance(Vector2 game)
{
    uint32_t value = static_cast<uint32_t>(game.x) * 73856093u ^ static_cast<uint32_t>(game.y) * 19349663u;
    // The shifts carry high bits into the low ones; Draw uses the remainder by 10 as well as the
    // upper 16 bits.
    value = (value ^ value >> 13) * 0x5BD1E995u;
    return value ^ value >> 15;
}

void Put(SceneObject& object, Vector2 world, float floorHeight)
{
    constexpr float tilescale = 1.03f; // closes the gaps between cells
    object.SetPosition({world, ZCommonFunction::GetPositionLayerSize(world, floorHeight, 0)});
    // An object with a scale of its own keeps it, and a second Put doesn't enlarge one again.
    if (object.Scale() == Vector2{1, 1}) object.SetScale({tilescale, tilescale});
}

/// The game vectors of the view and a margin around it.
Rectangle WindowOf(const Rectangle& view)
{
    const Vector2 from = view.Min() - Vector2{1, 1}, size = view.Size() + Vector2{3, 2};
    const Vector2 start = MapCommonMethod::WroldToGameVector(from);
    // Two steps go to one cell width: with a size of 13 and cells 2 wide, 2 * trunc(6.5) + 1 would
    // give 13 columns.
    return {start.x, start.y, 2 * std::trunc(size.x / MapCommonMethod::width) + 1,
            2 * std::trunc(size.y / MapCommonMethod::height) + 1};
}
} // namespace

bool VisibleCells::UpdateSceneTile()
{
    if (IsometricUtil::OrthographicSize() == 0) return false;
    // An object that starts may place others and come here again, so the work is listed first.
    std::vector<Vector2> due = std::exchange(changed, {});
    // The new window is stored before anything is drawn, so a nested call with the same view adds
    // no cells for it.
    const Rectangle before = std::exchange(window, WindowOf(IsometricUtil::View()));
    if (window != before)
        for (float x = window.x; x < window.Max().x; ++x)
            for (float y = window.y; y < window.Max().y; ++y)
                if (!before.Contains({x, y})) due.push_back({x, y});
    // A changed cell may have left the window by now; one that is listed twice is stopped in Draw.
    for (const Vector2 game : due)
        if (window.Contains(game) && MapCommonMethod::GamePosiontIsCanUse(game) &&
            MapCommonMethod::IsInMap(MapCommonMethod::GameVectorToWrold(game)))
            Draw(game);
    TellWatchers();
    return !due.empty();
}

void VisibleCells::TellWatchers()
{
    std::erase_if(watchers, [](const Watcher& watcher) { return !watcher.object; });
    // SetInView is called from a copy, so it may change the watchers without upsetting the loop.
    // The handle is tested again because an earlier call may have ended the object.
    std::vector<Watcher> due;
    for (Watcher& watcher : watchers)
        if (std::exchange(watcher.isInView, window.Contains(watcher.game)) != window.Contains(watcher.game))
            due.push_back(watcher);
    for (const Watcher& watcher : due)
        if (watcher.object) watcher.object->SetInView(watcher.isInView);
}

void VisibleCells::Draw(Vector2 game)
{
    const uint32_t chance = Chance(game);
    // The time is set back by up to 10 seconds so that cells drawn together don't all expire
    // together: upper bits of 32768 make it 5 seconds, and the cell can then go 5 seconds after it
    // was drawn.
    const double loadTime = Time::RealSeconds() - lingering * (chance >> 16) / 0x10000;
    // Marks this drawing of the cell. If Init below gets the cell deleted and drawn anew, the
    // number differs, and the loop has to stop because `cell` no longer refers to a living entry.
    const uint64_t number = ++lastNumber;
    // The entry exists before any object does, which keeps a nested call from drawing this cell
    // again.
    const auto [entry, isNew] = drawn.try_emplace(game, Cell{loadTime, number});
    if (!isNew) return;
    Cell& cell = entry->second;

    // A chance of 57 gives kind 7, row 4009 and order -93.
    const auto kind = static_cast<int32_t>(chance % meadows);
    if (const landscapeProperty* row = landscapeAsset::Instance().Find(firstMeadow + kind))
    {
        SceneObject& meadow = Models::MakeTile(*row, Parent(game));
        Put(meadow, MapCommonMethod::GameVectorToWrold(game), behindAll);
        if (auto* picture = meadow.Get<SpriteRenderer>()) picture->sortingOrder = Models::Meadow + kind;
        cell.objects.emplace_back(&meadow);
    }
    for (const GridPointPtr& point : grid.FindOneCellData(game, true))
    {
        if (MapCommonMethod::WroldToGameVector(point->world) != game) continue; // it only reaches here
        CityObject* object = Show(*point, cell);
        const int32_t type = BuildingType::Of(point->buidlId);
        // The rest stay lifeless: Init isn't called for them and they don't join the watchers.
        const bool isAlive = point->id > 0 || type == BuildingType::Animal || type == BuildingType::GreatWall;
        if (!object || !isAlive) continue;
        Guarded(object->Object().Name(), [object] { object->Init(); });
        if (object->watchesView) watchers.push_back({object, game});
        // It may have changed its own cell.
        if (const auto now = drawn.find(game); now == drawn.end() || now->second.number != number) return;
    }
}

/// None for what is only a picture, or isn't shown.
CityObject* VisibleCells::Show(const GridPoint& point, Cell& cell)
{
    SceneObject* parent = Parent(MapCommonMethod::WroldToGameVector(point.world));
    const buildingProperty* building = BuildingRow(point);
    const landscapeProperty* landscape = LandscapeRow(point);
    const int32_t row = point.buidlId;
    if (landscape && landscape->entity_sort > 0)
    {
        SceneObject& tile = Models::MakeTile(*landscape, parent);
        Put(tile, point.world, row >= 9046 && row <= 9064 ? behindAll : landscape->layer);
        cell.objects.emplace_back(&tile);
        return nullptr;
    }
    if (building ? building->entity_sort > 0 : !landscape || landscape->is_load != 0) return nullptr;

    CityObject& object = building ? Models::Make(*building, parent) : Models::Make(*landscape, parent);
    if (row == 9001 || row == 9002 || (row >= 9045 && row <= 9064)) object.set_height = behindAll; // open water
    // A cell counts as one however many houses it holds, so DeleteObject can take back exactly
    // what was added.
    if (building && building->Is(BuildingKind::House, BuildingKind::Mansion))
        houses += !std::exchange(cell.isHouse, true);
    if (building && building->type == BuildingType::Field)
        object.set_height = 0.3f; // a field lies behind those who work on it
    object.id = point.id;
    Put(object.Object(), point.world, object.m_floorHeight + object.set_height);
    cell.objects.emplace_back(&object.Object());
    return &object;
}

SceneObject* VisibleCells::Parent(Vector2 game)
{
    // Cells with the same x share a parent, which is made again if it has been destroyed.
    Handle<SceneObject>& strip = strips[static_cast<int32_t>(game.x)];
    if (!strip) strip = &SceneObject::Create("TileParent");
    return strip.Get();
}

void VisibleCells::TimingClearMapTile()
{
    constexpr float margin = 2;
    constexpr size_t most = 101; // cells at a time
    const Rectangle view = IsometricUtil::View();
    const Rectangle kept{view.x - margin, view.y - margin, view.width + 2 * margin, view.height + 2 * margin};
    const double now = Time::RealSeconds();
    // Keys are collected first because DeleteObject takes entries out of the map that is being
    // walked.
    std::vector<Vector2> gone;
    for (auto cell = drawn.begin(); cell != drawn.end() && gone.size() < most; ++cell)
        if (!window.Contains(cell->first) && now - cell->second.loadTime > lingering &&
            !kept.Contains(MapCommonMethod::GameVectorToWrold(cell->first)))
            gone.push_back(cell->first);
    for (const Vector2 game : gone) DeleteObject(game);
}

void VisibleCells::DeleteObject(Vector2 game)
{
    // The entry leaves the map before its objects are destroyed, so nothing can find them through
    // it meanwhile.
    const auto cell = drawn.extract(game);
    if (!cell) return;
    houses -= cell.mapped().isHouse;
    // A cell still in view is queued, and the next UpdateSceneTile draws it from the grid as it is
    // then.
    if (window.Contains(game)) changed.push_back(game);
    for (const Handle<SceneObject>& object : cell.mapped().objects)
        if (object) object->Destroy();
}

CityObject* VisibleCells::Find(Vector2 world, int32_t buildId) const
{
    // An object is listed only in the cell that holds its own position, so other cells of a large
    // footprint don't lead to it.
    const auto cell = drawn.find(MapCommonMethod::WroldToGameVector(world));
    if (cell == drawn.end()) return nullptr;
    for (const Handle<SceneObject>& each : cell->second.objects)
        if (auto* object = each ? each->Get<CityObject>() : nullptr; object && object->buildId == buildId)
            return object;
    return nullptr;
}

CityObject* VisibleCells::At(Vector2 point) const
{
    CityObject* foremost = nullptr;
    for (const auto& [game, cell] : drawn)
        for (const Handle<SceneObject>& each : cell.objects)
        {
            auto* object = each ? each->Get<CityObject>() : nullptr;
            const SpriteRenderer* picture = object && object->id > 0 ? object->spriteRenderer() : nullptr;
            // The lowest y is foremost. The cheap comparison comes first; the point is then taken
            // into the picture's own space for the test.
            if (picture && (!foremost || object->world().y < foremost->world().y) &&
                picture->Covers(picture->Object().ToWorld().Inverse() * point))
                foremost = object;
        }
    return foremost;
}

void VisibleCells::ClearSceneObjectDistOneValue(int32_t buildId, Vector2 world)
{
    // Only the handles are dropped: the objects live on, out of reach of Find and DeleteObject.
    // Each round removes the one just found, which ends the loop.
    while (const CityObject* object = Find(world, buildId))
        std::erase(drawn.at(MapCommonMethod::WroldToGameVector(world)).objects, Handle(&object->Object()));
}
