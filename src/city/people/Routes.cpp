/*
 * Finds where a building touches the road and sends walkers along paths from there. Most of the
 * public functions only fill in a Journey, and SetOut does the rest: it asks PathFinder, and
 * creates the figure once a path is known. PeopleFindPathAtBuild is the exception, as it has no
 * destination and creates its walker first. When a road, a path or the scene's people are missing,
 * these functions do nothing and report nothing.
 */
#include "city/people/Routes.h"

#include "city/entities/AddEntityManager.h"
#include "city/entities/SoldierEntity.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/paths/PathFinder.h"
#include "city/people/PeopleManager.h"
#include "config/tables/UnitTables.h"
#include "engine/Random.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

#include <numbers>

namespace
{
struct Journey
{
    // Empty when IsBuildHaveWay found no road, which lets callers pass its result on unchecked.
    std::optional<Vector2> start, end;
    AnimatoinEnum kind;
    Routes::MoveType mode;
    NodeType ground = NodeType::Way;
    int32_t itemId = 0, numble = 0;
    bool livesAtEnd = false; // his way back leads there
};

void SetOut(const Journey& journey)
{
    if (!journey.start || !journey.end || !PeopleManager::FindInstance()) return;
    // The journey is copied into the answer, so nothing in it depends on the caller still being
    // there.
    PathFinder::Instance().FindPath(
        *journey.start, *journey.end, journey.ground,
        [journey](const std::vector<Vector2>& path)
        {
            if (path.empty()) return;
            const Entity walker = AddEntityManager::LoadScenePeopleEntity(journey.kind, *journey.start);
            AddEntityManager::WorkerBeginMove(walker, path, 0, journey.livesAtEnd ? *journey.end : *journey.start,
                                              journey.mode, journey.ground);
            if (SoldierEntity* object = AddEntityManager::GetSoldierEntity(walker))
                object->SetCargoNumble(journey.itemId, journey.numble);
        });
}
} // namespace

Vector2 Routes::merchantPoints(int32_t key)
{
    constexpr std::array<Vector2, 4> points{
        {{-97.721f, 47.452f}, {-99.93f, -28.17f}, {23.233f, -49.767f}, {52.3f, -43.5f}}};
    // Keys run from 1 to 4. Key 0 wraps round to a huge index, and `at` throws for it just as for
    // 5.
    return points.at(static_cast<size_t>(key - 1));
}

std::optional<Vector2> Routes::IsBuildHaveWay(int64_t id)
{
    const GridPointPtr point = SceneEditorManager::FindInstance() ? BuildGridManager::Instance().GetShown(id) : nullptr;
    const buildingProperty* row = point ? BuildingRow(*point) : nullptr;
    if (!row) return std::nullopt;
    if (row->Is(BuildingKind::Bazaar)) return point->world; // the road runs through it
    if (row->Is(BuildingKind::FishingPort))
    {
        // A port has its place on the water in its own record, so no road is looked for.
        const auto port = RoleManager::Instance().mHaveHouserInfo.mFishingPorts->Get(id);
        return port ? std::optional(port->startPos) : std::nullopt;
    }
    // The first cell around the building that holds a way wins, so the order of the cells decides
    // where people come out.
    for (const Vector2 cell : CityGrid::FindBuildPeripheryPoint(row->size_x, row->size_y, point->world))
        if (BuildGridManager::Instance().mQuadTree->mWayData.Find(MapCommonMethod::WroldToGameVector(cell)))
            return cell;
    return std::nullopt;
}

void Routes::PeopleFindPathAtBuild(int64_t id, int32_t heroId, AnimatoinEnum animType, MoveType moveEnum)
{
    const std::optional<Vector2> start = IsBuildHaveWay(id);
    if (!start || !PeopleManager::FindInstance()) return;
    const Entity walker = AddEntityManager::LoadScenePeopleEntity(animType, *start);
    if (!walker) return;
    // GetWayPath works on an existing figure, so he has to be loaded before it is known whether he
    // can go anywhere. A negative `pathIndex` afterwards means that he can't.
    AddEntityManager::GetWayPath(walker, *start, horeAsset::Instance().GetProperty(heroId).move_count, moveEnum);
    // A bazaar may have lost its road, and he would stand there for good.
    if (AddEntityManager::entityManager.Get<Ecs::PathFollow>(walker).pathIndex < 0)
        AddEntityManager::DestroyEntity(walker);
}

void Routes::PeopleFindPathMoveToBuild(Vector2 start, int64_t id, AnimatoinEnum animType, MoveType moveEnum)
{
    SetOut({start, IsBuildHaveWay(id), animType, moveEnum});
}

void Routes::PeopleFindPathBuildMoveToPoint(int64_t id, Vector2 end, AnimatoinEnum animType, MoveType moveEnum)
{
    // With `livesAtEnd` he is given `end` as the place to return to, not the building that he
    // comes out of.
    SetOut({.start = IsBuildHaveWay(id), .end = end, .kind = animType, .mode = moveEnum, .livesAtEnd = true});
}

void Routes::PeopleFindPathBuildMoveToBuild(int64_t startId, int64_t endId, AnimatoinEnum animType, MoveType moveEnum,
                                            int32_t itemId, int32_t numble)
{
    SetOut({IsBuildHaveWay(startId), IsBuildHaveWay(endId), animType, moveEnum, NodeType::Way, itemId, numble});
}

void Routes::PeopleFindPathToGarget(Vector2 start, Vector2 end, AnimatoinEnum animType, MoveType moveEnum,
                                    NodeType state)
{
    SetOut({start, end, animType, moveEnum, state});
}

void Routes::BeginMoveToLabour(int64_t farm, const std::vector<int64_t>& fields, AnimatoinEnum animType,
                               MoveType moveType)
{
    if (fields.empty()) return;
    // One field is drawn at random; if it is not on the shown land, nobody goes this time.
    if (const auto field =
            BuildGridManager::Instance().GetShown(fields[Random::Range(0, static_cast<int32_t>(fields.size()))]))
        SetOut({IsBuildHaveWay(farm), field->world, animType, moveType, NodeType::Crop});
}

Vector2 Routes::Near(Vector2 centre, float radius)
{
    // The root spreads the points evenly over the disc instead of crowding them at its centre.
    // With a radius of 1.5, a draw of 0.25 gives 0.75: half the radius encloses a quarter of the
    // area.
    const float distance = radius * std::sqrt(Random::Value()),
                angle = Random::Range(0.0f, 2 * std::numbers::pi_v<float>);
    return centre + Vector2{std::cos(angle), std::sin(angle)} * distance;
}
