/*
 * Sends a gatherer from a building to a resource near it, keeps him going from one resource to the
 * next, and takes him out of the scene again. SummonWorker picks the resource and asks PathFinder
 * for a way; the answer creates the figure, enters him in PeopleManager's SummonWorkerList under
 * the building's id and attaches his trip. RetureSummonWorker reads that trip for the next leg, so
 * it does nothing for a figure without one. Both forms of RecycleWorker strike him from the list,
 * which lets the building call another.
 */
#include "city/people/Gatherers.h"

#include "city/entities/AddEntityManager.h"
#include "city/grid/BuildGridManager.h"
#include "city/paths/PathFinder.h"
#include "city/people/PeopleManager.h"
#include "city/people/Routes.h"
#include "common/DialogManager.h"
#include "config/tables/BuildingTables.h"
#include "engine/Random.h"
#include "save/RoleManager.h"

namespace
{
/// The row's `have_worker`.
struct Trade
{
    // Entry 0 of the list, while `kind` is entry 3; Hiring.cpp reads entries 1, 2 and 4 of the
    // same list.
    int32_t itemId;
    AnimatoinEnum kind;
};

std::optional<Trade> TradeOf(int32_t buildId)
{
    const buildingProperty* row = buildingAsset::Instance().Find(buildId);
    // Three entries or fewer count as no trade, since entry 3 is read below.
    if (!row || row->have_worker.size() < 4) return std::nullopt;
    return Trade{row->have_worker[0], AnimatoinEnum{row->have_worker[3]}};
}

void TellOfNoPath()
{
    DialogManager::ShowTips("1188");
    Debuge::Log("不无到达");
}
} // namespace

std::optional<DataSceneRes::ResItem> Gatherers::FindSceneNeedRes(int32_t itemId, Vector2 world)
{
    constexpr size_t most = 8;
    constexpr float farther = 3; // than the nearest
    std::vector<DataSceneRes::ResItem> found;
    for (const auto& [id, resource] : RoleManager::Instance().mDataSceneRes->mResItems)
        if (resource.itemId == itemId && resource.numble > 0 && BuildGridManager::Instance().GetShown(id))
            found.push_back(resource);
    if (found.empty()) return std::nullopt;
    const auto distance = [&](const DataSceneRes::ResItem& resource) { return (resource.world - world).Length(); };
    // Once sorted, the list can be cut from its far end: at most 8 stay, then those more than 3
    // beyond the nearest go. With distances 2, 4, 5 and 6 the limit is 5, so the last is dropped
    // and one of the other three is drawn. The nearest passes its own test, so the list can't run
    // empty.
    std::ranges::stable_sort(found, {}, distance);
    found.resize(std::min(found.size(), most));
    while (distance(found.back()) > distance(found.front()) + farther) found.pop_back();
    return found[Random::Range(0, static_cast<int32_t>(found.size()))];
}

bool Gatherers::IsOut(int64_t id)
{
    const PeopleManager* people = PeopleManager::FindInstance();
    return people && people->SummonWorkerList.contains(id);
}

void Gatherers::SummonWorker(int64_t id, int32_t buildId, Ecs::SummonWorkerMoveType::MoveType moveEnum,
                             NodeType nodeType, std::function<void(bool)> callback)
{
    const std::optional<Trade> trade = TradeOf(buildId);
    if (!PeopleManager::FindInstance() || IsOut(id) || !trade) return callback(false);
    const std::optional<Vector2> start = Routes::IsBuildHaveWay(id);
    if (!start) return;
    const auto resource = FindSceneNeedRes(trade->itemId, *start);
    if (!resource)
    {
        DialogManager::ShowTips("1201");
        return callback(false);
    }

    const Ecs::SummonWorkerMoveType trip{*start,       moveEnum, {},      nodeType,        AnimatoinStatueEnum::WALK,
                                         resource->id, 0,        buildId, resource->itemId};
    PathFinder::Instance().FindPath(
        *start, resource->world, nodeType,
        [=](const std::vector<Vector2>& path)
        {
            if (path.empty())
            {
                TellOfNoPath();
                return callback(false);
            }
            // He may have been called twice before the first answer came.
            const Entity worker = IsOut(id) ? Entity() : AddEntityManager::LoadSummonWorkerEntity(trade->kind, *start);
            // An empty Entity means either that the building's man is already out or that no
            // figure could be loaded.
            if (!worker) return callback(false);
            PeopleManager::Instance().SummonWorkerList[id] = worker;
            AddEntityManager::LoadPath(worker, path);
            AddEntityManager::entityManager.Add(worker, trip);
            callback(true);
        });
}

void Gatherers::RetureSummonWorker(int32_t buildId, Vector2 start, Entity entity)
{
    const std::optional<Trade> trade = TradeOf(buildId);
    const auto* from = AddEntityManager::entityManager.Find<Ecs::SummonWorkerMoveType>(entity);
    if (!trade || !from) return;
    const auto resource = FindSceneNeedRes(trade->itemId, start);
    if (!resource) return RecycleWorker(entity);
    PathFinder::Instance().FindPath(start, resource->world, from->nodetype,
                                    [=](const std::vector<Vector2>& path)
                                    {
                                        // Looked up anew, because he may have been recalled while
                                        // the path was sought; `from` belongs to the time before
                                        // the search and must not be used here.
                                        auto* trip =
                                            AddEntityManager::entityManager.Find<Ecs::SummonWorkerMoveType>(entity);
                                        if (!trip) return;
                                        if (path.empty())
                                        {
                                            RecycleWorker(entity);
                                            return TellOfNoPath();
                                        }
                                        AddEntityManager::LoadPath(entity, path);
                                        trip->end = start;
                                        trip->id = resource->id;
                                    });
}

void Gatherers::SummonWorkerBeginReturn(Entity entity, Vector2 start, Vector2 end, NodeType nodeType)
{
    PathFinder::Instance().FindPath(
        start, end, nodeType, [entity](const std::vector<Vector2>& path)
        { path.empty() ? RecycleWorker(entity) : AddEntityManager::LoadPath(entity, path); });
}

void Gatherers::RecycleWorker(int64_t id)
{
    // IsOut has to come first: `extract` on a missing id gives an empty handle, from which
    // `mapped` may not be read.
    if (IsOut(id)) AddEntityManager::DestroyEntity(PeopleManager::Instance().SummonWorkerList.extract(id).mapped());
}

void Gatherers::RecycleWorker(Entity entity)
{
    // The map is keyed by building, so he is searched for by value; a figure that is not in it is
    // left alone.
    if (!std::erase_if(PeopleManager::Instance().SummonWorkerList,
                       [&](const auto& out) { return out.second == entity; }))
        return;
    Debuge::Log("删除工人");
    AddEntityManager::EntityDead(entity);
}
