#include "city/kinds/SceneResources.h"

#include "city/buildings/Site.h"
#include "city/grid/SceneEditorManager.h"
#include "engine/Random.h"
#include "records/tables/Buildings.h"
#include "save/RoleManager.h"

namespace
{
constexpr int32_t denseCover = 11; // among 5 × 5 cells

bool GivesCover(const buildingProperty& row) { return row.child_type == 1 || row.child_type == 2; }

struct Thicket
{
    explicit Thicket(Vector2 world)
    {
        for (const GridPointPtr& point : SceneEditorManager::Instance().GetRangeCellGridPoint(world, 5, 5))
        {
            cover += point->buidlId >= 35001 && point->buidlId <= 35036;
            if (point->buidlId >= 35088 && point->buidlId <= 35096) animals.push_back(point->id);
        }
    }
    int32_t cover = 0;
    std::vector<int64_t> animals;
};
} // namespace

void SceneResources::Add(const GridPoint& point, const buildingProperty& row)
{
    if (row.yield_res.size() < 2) return;
    auto& record = RoleManager::Instance().mDataSceneRes;
    record->mResItems[point.id] = {point.id, point.buidlId, row.yield_res[0], row.yield_res[1], point.world};
    record.AddSaves();
    if (!GivesCover(row)) return;
    const Thicket around(point.world);
    const std::vector<Vector2> free = SceneEditorManager::Instance().GetRangeCellNullPoint(point.world, 3, 3);
    if (!around.animals.empty() || around.cover < denseCover || free.empty()) return;
    Debuge::Log("创建了动物");
    LoadAnimalBuild(free.front());
}

void SceneResources::Remove(const GridPoint& point, const buildingProperty& row)
{
    auto& record = RoleManager::Instance().mDataSceneRes;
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
