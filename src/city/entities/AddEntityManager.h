#pragma once

#include "city/entities/Components.h"

#include <unordered_map>

struct horeProperty;
class SoldierEntity;
struct Sprite;
namespace Ecs
{
enum class ObjectKindEnum : int32_t;
}

/// Makes the entities of the city and of sieges, gives each an object from the scene's pool that shows it, and hands
/// walkers their paths. What can't be made is the null entity, and whatever is asked of one that is gone is dropped.
class AddEntityManager
{
public:
    using MoveType = Ecs::WorkerMoveType::MoveType;
    using Path = std::vector<Vector2>;
    using enum AnimatoinDirEnum;

    static EntityManager entityManager;
    /// The scene ends, and all entities with it.
    static void Clear();

    // ---- The city's people and animals. `heroId` is the row of units for a kind whose name has none.
    static Entity LoadPeopleEntity(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir = Up, int32_t heroId = 0);
    /// The same, unless the player has switched walkers off.
    static Entity LoadScenePeopleEntity(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir = Up);
    static Entity LoadSummonWorkerEntity(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir = Up,
                                         int32_t heroId = 0);
    static Entity LoadSceneSoldierEntity(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir, int32_t heroId,
                                         float speed);
    static Entity LoadBoatmanEntity(Entity worker, AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir = Up);

    /// It goes at the end of the frame.
    static void EntityDead(Entity entity);
    /// The same, and its object goes at once.
    static void DestroyEntity(Entity entity);

    // ---- Their walks
    /// Sets it on its way and changes nothing else.
    static void LoadPath(Entity entity, const Path& path);
    /// Nothing happens for an empty path.
    static void WorkerBeginMove(Entity entity, const Path& wayList, int32_t index, Vector2 start, MoveType type,
                                NodeType nodeType = NodeType::Way);
    /// Asks for a path; the walker vanishes when there is none.
    static void WorkerBeginReturn(Entity entity, int32_t index, Vector2 start, Vector2 end, NodeType nodeType,
                                  MoveType type);
    /// A stroll of `index` cells from the road at `start`, if there is one.
    static void GetWayPath(Entity entity, Vector2 start, int32_t index, MoveType type);
    /// Back along the path that it came.
    static void OnGateWallPathReturn(Entity entity, Vector2 start);

    // ---- Sieges (SiegeEntities.cpp). `state` is 1 for the player's side and 2 for the enemy's; `camp` a BattleType.
    static Entity LoadSoldierEntity(Ecs::ObjectKindEnum objectKindEnum, AnimatoinEnum nameEnum, Vector3 pos,
                                    AnimatoinDirEnum dir, int32_t state, int32_t camp, int64_t city, int32_t marchId);
    static Entity LoadCityWall(Vector3 pos, int32_t state, int32_t point);
    static Entity LoadStrongholdFlag(Vector3 pos, int32_t state);
    /// The places of `colum` ranks of `row`, nearest first. They face `direction`: degrees from up, against the clock.
    static std::vector<Vector3> GetRankOrderList(Vector3 own, float direction, int32_t row, int32_t colum, float w,
                                                 float h);

    /// What the shots of a skill's `effect` are copied from.
    static Entity GetEffectEntity(int32_t key) { return EffectDict.contains(key) ? EffectDict[key] : Entity(); }
    static void AddEffcetToDict(int32_t key, Entity entity) { EffectDict[key] = entity; }
    static constexpr float SoldierPositionOffect = 0.4f; // from his feet to where shots leave

    // ---- Their objects
    static SoldierEntity* GetSoldierEntity(Entity entity);
    static void DeadReleasePrefab(Entity entity);
    /// None when the kind has no such frame.
    static std::shared_ptr<const Sprite> GetEntitySprite(AnimatoinEnum nameEnum, int32_t index);

private:
    /// With what all figures have, and the object that the row names.
    static Entity LoadFigure(AnimatoinEnum nameEnum, Vector3 pos, AnimatoinDirEnum dir, const horeProperty* row);
    static void AddEntityDict(Entity entity, AnimatoinEnum aEnum, const std::string& path);

    static std::unordered_map<int32_t, Entity> EffectDict;
};
