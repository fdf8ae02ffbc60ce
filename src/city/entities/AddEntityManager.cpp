/*
 * Builds figures as entities in one shared EntityManager, ties each to a pooled scene object and
 * sets walkers on their paths. LoadFigure makes the bare figure, LetWalk adds what walking needs,
 * and the public loaders differ in how they pick the unit row and in what they add afterwards. A
 * walk passes from a road or a found path through WorkerBeginMove to LoadPath, which fills the
 * point buffer. Removal takes two stages: a figure is first marked Dead, then DeadSystem hands its
 * object back and destroys the entity.
 */
#include "city/entities/AddEntityManager.h"

#include "assets/PoolManager.h"
#include "city/entities/AnimationManager.h"
#include "city/entities/Client.h"
#include "city/entities/SiegeComponents.h"
#include "city/entities/SoldierEntity.h"
#include "city/entities/Systems.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/paths/PathFinder.h"
#include "common/map/MapCommonMethod.h"
#include "config/tables/UnitTables.h"
#include "save/ZConfigManager.h"

EntityManager AddEntityManager::entityManager;
// Its entities live in entityManager, so Clear has to empty both together.
std::unordered_map<int32_t, Entity> AddEntityManager::EffectDict;

namespace
{
/// The row that the last five letters of its name tell, or else `heroId`.
int32_t UnitRowOf(AnimatoinEnum kind, int32_t heroId)
{
    // SOLDIER20007 gives 20007. For a name such as ARCHER the last five letters are no number, and
    // from_chars then leaves `heroId` as it was passed in.
    if (const std::string_view name = NameOf(kind); name.size() > 5)
        std::from_chars(name.data() + name.size() - 5, name.data() + name.size(), heroId);
    return heroId;
}

// Turns a figure into a walker that stands still, since PathFollow begins at -1 until LoadPath
// gives it points. The null entity passes straight through, so loaders can wrap LoadFigure without
// a test of their own.
Entity LetWalk(Entity figure, const horeProperty* row)
{
    constexpr float stroll = 0.4f; // for one without a row
    if (!figure) return figure;
    EntityManager& entities = AddEntityManager::entityManager;
    entities.Add<Ecs::Worker>(figure);
    entities.Add<Ecs::PathFollow>(figure);
    entities.Add<DynamicBuffer<Ecs::PathPoint>>(figure);
    entities.Add(figure, Ecs::MoveSpeed{row ? row->speed : stroll});
    entities.Add<Ecs::WorkerMoveType>(figure);
    return figure;
}
} // namespace

void AddEntityManager::Clear()
{
    entityManager.Clear();
    EffectDict.clear();
}

Entity AddEntityManager::LoadFigure(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir, const horeProperty* row)
{
    const AnimatoinType* type = AnimationManager::GetAnimatoinType(nameEnum);
    // A kind without animation data is turned away before anything is created, so there is nothing
    // to undo.
    if (!type) return {};
    // The timer starts full and the frame at -1, so the first animation step already moves it to
    // frame 0. It stays there until another clip is requested, because start and end are both 0.
    const Entity entity =
        entityManager.CreateEntity(Ecs::Position{pos}, Ecs::CAnimationData{0, type->TotalCount, type->layer, nameEnum},
                                   Ecs::CSpriteSheetAnimation{.currentFrame = -1,
                                                              .frameTimer = 1,
                                                              .frameTimerMax = 1,
                                                              .animationEnum = nameEnum,
                                                              .animatoinDirEnum = dir},
                                   Ecs::CPlayAnimation{.animationEnum = nameEnum, .animatoinDirEnum = dir});
    // Figures without a row, or whose row names no object, share the general soldier object.
    const bool hasOwn = row && !row->entity_path.empty();
    AddEntityDict(entity, nameEnum,
                  hasOwn ? fmt::format("Entity/{}/{}", row->object_type, row->entity_path) : "Entity/SoldierEntity");
    return entity;
}

Entity AddEntityManager::LoadPeopleEntity(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir, int32_t heroId)
{
    const int32_t id = UnitRowOf(nameEnum, heroId);
    // Neither the name nor `heroId` gave a row number. A number that the table lacks is still
    // accepted: the figure then gets the shared object and the stroll speed.
    if (id < 1) return {};
    const horeProperty* row = horeAsset::Instance().Find(id);
    return LetWalk(LoadFigure(nameEnum, pos, dir, row), row);
}

Entity AddEntityManager::LoadScenePeopleEntity(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir)
{
    return ZConfigManager::Instance().mConfigInfo.mMovePeople ? LoadPeopleEntity(nameEnum, pos, dir) : Entity();
}

Entity AddEntityManager::LoadSummonWorkerEntity(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir,
                                                int32_t heroId)
{
    const Entity entity = LoadPeopleEntity(nameEnum, pos, dir, heroId);
    // LetWalk has given him the ordinary walker's component. It is exchanged here, so that systems
    // which go over WorkerMoveType don't also steer a gatherer.
    entityManager.Remove<Ecs::WorkerMoveType>(entity);
    if (entity) entityManager.Add<Ecs::SummonWorkerMoveType>(entity);
    return entity;
}

Entity AddEntityManager::LoadSceneSoldierEntity(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir,
                                                int32_t heroId, float speed)
{
    // The row comes from `heroId` alone and the name isn't searched. It only chooses the object:
    // LetWalk gets no row and sets the stroll speed, which `speed` replaces on the next line.
    const Entity entity = LetWalk(LoadFigure(nameEnum, pos, dir, horeAsset::Instance().Find(heroId)), nullptr);
    if (entity) entityManager.Add(entity, Ecs::MoveSpeed{speed});
    return entity;
}

// The boat gets no walking components, only a link to the worker it carries. There is no fallback
// row here, so a kind whose name holds no number gives the null entity.
Entity AddEntityManager::LoadBoatmanEntity(Entity worker, AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir)
{
    const int32_t id = UnitRowOf(nameEnum, 0);
    const Entity boat = id > 0 ? LoadFigure(nameEnum, pos, dir, horeAsset::Instance().Find(id)) : Entity();
    if (boat) entityManager.Add(boat, Ecs::Boatman{worker});
    return boat;
}

void AddEntityManager::EntityDead(Entity entity)
{
    // Dead starts with no seconds left, so the next run of DeadSystem removes the entity.
    if (entityManager.Exists(entity)) entityManager.Add<Ecs::Dead>(entity);
}

// DeadSystem will release the object a second time, which does nothing because the handle is
// already gone by then.
void AddEntityManager::DestroyEntity(Entity entity)
{
    DeadReleasePrefab(entity);
    EntityDead(entity);
}

// Counts down the time of dead entities and removes those whose time is over. City walls are left
// out, so a dead wall isn't destroyed here.
void Ecs::DeadSystem(const Step& step)
{
    step.entities.Each<Dead>(Without<CCityWall>(),
                             [&](Entity entity, Dead& dead)
                             {
                                 dead.currPassTime -= step.dt;
                                 if (dead.currPassTime > 0) return;
                                 // The handle to the object is a component of the entity and would
                                 // be lost with it, so the object is released first.
                                 AddEntityManager::DeadReleasePrefab(entity);
                                 step.entities.DestroyEntity(entity);
                             });
}

// ---- Walks

void AddEntityManager::LoadPath(Entity entity, const Path& path)
{
    auto* points = entityManager.Find<DynamicBuffer<Ecs::PathPoint>>(entity);
    // The entity is gone or was never made a walker.
    if (!points) return;
    points->clear();
    // A path A, B, C is stored as C, B, A with index 2, so the walker heads for A first and
    // reaches its goal C at index 0. An empty path gives index -1, and the walker stands.
    for (auto point = path.rbegin(); point != path.rend(); ++point) points->push_back({*point});
    entityManager.Add(entity, Ecs::PathFollow{static_cast<int32_t>(path.size()) - 1});
}

void AddEntityManager::WorkerBeginMove(Entity entity, const Path& wayList, int32_t index, Vector2 start, MoveType type,
                                       NodeType nodeType)
{
    // An empty path leaves the present walk and its WorkerMoveType as they are.
    if (wayList.empty() || !entityManager.Exists(entity)) return;
    LoadPath(entity, wayList);
    entityManager.Add(entity, Ecs::WorkerMoveType{start, type, index, {}, nodeType});
}

// Whenever the answer comes, both branches check that the entity still exists. `end` is handed on
// as the new walk's `start`, the place that a later return would lead to.
void AddEntityManager::WorkerBeginReturn(Entity entity, int32_t index, Vector2 start, Vector2 end, NodeType nodeType,
                                         MoveType type)
{
    PathFinder::Instance().FindPath(
        start, end, nodeType, [=](const Path& path)
        { path.empty() ? EntityDead(entity) : WorkerBeginMove(entity, path, index, end, type, nodeType); });
}

void AddEntityManager::GetWayPath(Entity entity, Vector2 start, int32_t index, MoveType type)
{
    const auto& map = BuildGridManager::Instance().mQuadTree;
    // Without a map or a road in that cell nothing is started, and the entity keeps what it was
    // doing.
    if (const WayData::Way* road = map ? map->mWayData.Find(MapCommonMethod::WroldToGameVector(start)) : nullptr)
        WorkerBeginMove(entity, road->GetCantMoveWayPosition(index), index, start, type);
}

void AddEntityManager::OnGateWallPathReturn(Entity entity, Vector2 start)
{
    // The buffer holds the goal first, so reading it in order already gives the way back: C, B, A
    // after a walk from A to C. It has to be a copy, because LoadPath clears that same buffer
    // before filling it.
    Path back;
    if (const auto* points = entityManager.Find<DynamicBuffer<Ecs::PathPoint>>(entity))
        for (const Ecs::PathPoint& point : *points) back.push_back(point.position);
    WorkerBeginMove(entity, back, 0, start, MoveType::Once);
}

// ---- Objects: each is a component of its entity.

void AddEntityManager::AddEntityDict(Entity entity, AnimatoinEnum aEnum, const std::string& path)
{
    SceneObject* object = PoolManager::Instance().GetPool(path);
    // The entity lives on without an object, and GetSoldierEntity then returns null for it.
    if (!object) return;
    // Keeps a pooled object out of sight until something gives it its place.
    object->SetPosition({9999, 9999, 9999});
    if (auto* shown = object->Get<SoldierEntity>()) entityManager.Add(entity, Handle(shown))->Init(aEnum);
}

SoldierEntity* AddEntityManager::GetSoldierEntity(Entity entity)
{
    const auto* shown = entityManager.Find<Handle<SoldierEntity>>(entity);
    return shown ? shown->Get() : nullptr;
}

void AddEntityManager::DeadReleasePrefab(Entity entity)
{
    // The pointer is fetched before the handle is removed, and the handle is gone before Dead
    // runs, so no later call can release the same object twice.
    SoldierEntity* shown = GetSoldierEntity(entity);
    entityManager.Remove<Handle<SoldierEntity>>(entity);
    if (shown) shown->Dead();
}

SpritePtr AddEntityManager::GetEntitySprite(AnimatoinEnum nameEnum, int32_t index)
{
    const Client::Frames& frames = Client::Instance().Sheet(nameEnum);
    // A clip that hasn't advanced yet can stand at frame -1, so a negative index is an ordinary
    // case and gives no sprite.
    return index >= 0 && index < std::ssize(frames) ? frames[index] : nullptr;
}
