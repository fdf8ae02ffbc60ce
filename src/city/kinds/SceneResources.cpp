/*
 * Keeps a stock record per wild object, keyed by its id, in the player's saved mDataSceneRes, and
 * lets game come and go with the cover around it. Add writes the stock and may place an animal;
 * Remove erases it and may demolish the animals near. Gatherers draw on it through MinusNumble,
 * which hands a used-up object to NoRes. TakeStock fills in objects that have no record, and
 * InitAnimalData refills the game.
 */
#include "city/kinds/SceneResources.h"

#include "city/buildings/Site.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "config/tables/BuildingTables.h"
#include "engine/Random.h"
#include "save/RoleManager.h"

namespace
{
constexpr int32_t denseCover = 11; // among 5 × 5 cells

bool GivesCover(const buildingProperty& row) { return row.Is(WildKind::Thicket, WildKind::Boulders); }

// The whole range counts as animals, 35095 included, though LoadAnimalBuild doesn't draw that one.
bool IsAnimal(int32_t buildId) { return buildId >= 35088 && buildId <= 35096; }

/// False for a row that yields nothing.
bool Stock(const GridPoint& point, const buildingProperty& row)
{
    // yield_res holds the item first and its amount second, so a shorter row can't give a stock.
    if (row.yield_res.size() < 2) return false;
    auto& record = RoleManager::Instance().mDataSceneRes;
    record->mResItems[point.id] = {point.id, point.buidlId, row.yield_res[0], row.yield_res[1], point.world};
    record.AddSaves();
    return true;
}

// Asks contains first, because reading by key would add an empty stock. The pointer leads into the
// saved record itself, so writes through it change the save; don't keep it past an erase.
DataSceneRes::ResItem* StockOf(int64_t id)
{
    auto& stocks = RoleManager::Instance().mDataSceneRes->mResItems;
    return stocks.contains(id) ? &stocks[id] : nullptr;
}

/// Item, load, seconds and figure; none for a building without a gatherer.
const std::vector<int>* GathererOf(int32_t buildId)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    return row && row->have_worker.size() >= 3 ? &row->have_worker : nullptr;
}

// What a used-up object turns into: game and whatever isn't Wild only goes out of view and keeps
// its place, other wild things are demolished, and cover leaves a ruin where it stood.
void NoRes(const GridPointPtr& point)
{
    constexpr int32_t firstRuin = 35037, lastRuin = 35045;
    const buildingProperty* row = BuildingRow(*point);
    if (!row) return;
    SceneEditorManager& grid = SceneEditorManager::Instance();
    if (row->type != BuildingType::Wild || row->Is(WildKind::Game))
    {
        Debuge::Log("猎杀了动物");
        if (CityObject* object = grid.FindObj(point)) object->SetInView(false);
        return;
    }
    // Demolished before the ruin is built, as both stand at the same point.
    Site::Demolish(point->id);
    // Range leaves out its upper end, hence the + 1 that lets 35045 be drawn too.
    if (GivesCover(*row)) grid.CreateBuild(Random::Range(firstRuin, lastRuin + 1), point->world);
}

struct Thicket
{
    explicit Thicket(Vector2 world)
    {
        // Collects ids first, so that Remove can demolish the animals without walking the grid
        // while it changes.
        for (const GridPointPtr& point : SceneEditorManager::Instance().GetRangeCellGridPoint(world, 5, 5))
        {
            const buildingProperty* row = BuildingRow(*point);
            // An empty cell has no row and adds 0; a cell with cover adds 1.
            cover += row && GivesCover(*row);
            if (IsAnimal(point->buidlId)) animals.push_back(point->id);
        }
    }
    int32_t cover = 0;
    std::vector<int64_t> animals;
};
} // namespace

void SceneResources::Add(const GridPoint& point, const buildingProperty& row)
{
    if (!Stock(point, row) || !GivesCover(row)) return;
    const Thicket around(point.world);
    const std::vector<Vector2> free = SceneEditorManager::Instance().GetRangeCellNullPoint(point.world, 3, 3);
    // An animal comes only if none is within the 5 × 5 cells, at least 11 of them give cover and
    // one of the nearer 3 × 3 is free. With 10 covered cells nothing happens.
    if (!around.animals.empty() || around.cover < denseCover || free.empty()) return;
    Debuge::Log("创建了动物");
    LoadAnimalBuild(free.front());
}

void SceneResources::Remove(const GridPoint& point, const buildingProperty& row)
{
    auto& record = RoleManager::Instance().mDataSceneRes;
    // An object without a stock ends here, so its going drives no animals away.
    if (!record->mResItems.erase(point.id)) return;
    record.AddSaves();
    const Thicket around(point.world);
    if (!GivesCover(row) || around.cover >= denseCover || around.animals.empty()) return;
    Debuge::Log("删除动物" + std::to_string(around.cover));
    for (const int64_t animal : around.animals) Site::Demolish(animal);
}

void SceneResources::LoadAnimalBuild(Vector2 world)
{
    constexpr int32_t animals[] = {35088, 35089, 35090, 35091, 35092, 35093, 35094, 35096};
    SceneEditorManager::Instance().CreateBuild(animals[Random::Range(0, static_cast<int32_t>(std::size(animals)))],
                                               world);
}

void SceneResources::TakeStock()
{
    for (const auto& [id, point] : BuildGridManager::Instance().mQuadTree->GetBuildDatas().mBuildDatas)
        if (const auto* row = BuildingRow(*point); row && row->type == BuildingType::Wild)
        {
            // A stock that is already there keeps its amount, so loading a game doesn't refill
            // what was gathered.
            if (auto* stock = StockOf(id); !stock)
                Stock(*point, *row);
            else if (!row->yield_res.empty())
                stock->itemId = row->yield_res[0]; // the birds of an older version gave game
        }
}

void SceneResources::InitAnimalData()
{
    auto& record = RoleManager::Instance().mDataSceneRes;
    for (auto& [id, stock] : record->mResItems)
        if (const buildingProperty* row = buildingAsset::Instance().Find(stock.buildId);
            row && row->Is(WildKind::Game) && row->yield_res.size() >= 2)
            stock.numble = row->yield_res[1];
    record.SaveSoon();
}

int32_t SceneResources::GetNumble(int64_t id) { return StockOf(id) ? StockOf(id)->numble : 0; }
int32_t SceneResources::GetItemId(int64_t id) { return StockOf(id) ? StockOf(id)->itemId : 0; }

int32_t SceneResources::GetTime(int64_t id, int32_t buildId)
{
    // Without a gatherer or a stock the answer is 60 seconds, not 0.
    const std::vector<int>* gatherer = GathererOf(buildId);
    return gatherer && StockOf(id) ? (*gatherer)[2] : 60;
}

int32_t SceneResources::MinusNumble(int64_t id, int32_t buildId)
{
    int32_t carried = 0;
    DataSceneRes::ResItem* stock = StockOf(id);
    if (const std::vector<int>* gatherer = GathererOf(buildId); gatherer && stock)
    {
        // The gatherer carries no more than there is, but the stock drops by his full load. With a
        // load of 30 and 20 left he takes 20 and the stock stands at -10, which is why used up is
        // tested as less than 1.
        carried = std::min((*gatherer)[1], stock->numble);
        stock->numble -= (*gatherer)[1];
        if (const GridPointPtr point = BuildGridManager::Instance().GetShown(id); point && stock->numble < 1)
            NoRes(point);
        RoleManager::Instance().mDataSceneRes.SaveSoon();
    }
    Debuge::Log("携带了多少=" + std::to_string(carried));
    return carried;
}
