#pragma once

#include "battle/units/UnitTypes.h"
#include "engine/scene/Routine.h"

#include <deque>

class User;
class ZTInput;

/// On a tile map only what is in view has a Unit. Making one is dear, so they come a few in each frame, the nearest
/// first, and none while frames are slow.
class UnitSpawner
{
public:
    explicit UnitSpawner(ZTInput& scene) : scene(scene) {}

    // Both once a frame.
    /// Now and then, queues what has come into view or left it.
    void CheckNearbyUser();
    /// Works at the first queue that holds something.
    void LoadUnitQueue();

    /// Queues a player, pet, NPC or monster that has no unit yet. A player's unit goes where his record is.
    void Load(const User& user);
    void ClearUnitLoadQueue();
    void UnitTempLeaveSight(int64_t entityId);
    /// Takes a dropped item's objects away.
    static void ReleaseItemEntity(int64_t entityId);
    /// Whether the item is in view.
    static bool IsCantCreateNearestDistanceItem(int64_t entityId);

    /// Fills the scene's pool with the objects of units, three in each frame.
    static Routine BeforeHandLoadUnit();

private:
    struct UnitLoadData
    {
        int64_t entityId;
        int32_t proId;
        Vector2 pos;
    };
    using Queue = std::deque<UnitLoadData>;

    void CheckUsers();
    void CheckItems();
    void Create(Queue& queue, size_t most);

    ZTInput& scene;
    Queue PlayerUintQueue, PetUintQueue, NpcUintQueue, MonUintQueue;
    std::deque<int64_t> HandDeleteQueue, ItemQueue;
    float createMonTime = 0, nearbyUserTimer = 0, nearbyItemTimer = 0; // seconds
};
