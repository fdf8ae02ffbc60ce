#pragma once

#include "city/entities/Systems.h"
#include "engine/Geometry.h"

#include <vector>

/// What the player's finger does on the field of a siege, by BattleManager::strongholdEditor: it selects his soldiers,
/// sends them somewhere, or drops a strike on the enemy's.
class UnitControlSystem
{
public:
    void Update(const Ecs::Step& step);
    /// Fetches the pictures of the strikes, which would come too late for the first one.
    static void PreloadStrikes();

    /// The point itself, then rings around it, each from straight up against the clock.
    static std::vector<Vector2> GetPositionListAround(Vector2 startPosition, std::initializer_list<float> ringDistance,
                                                      int32_t positionCount);

private:
    void FollowFinger(EntityManager& entities);
    /// Says whether the finger has risen where it came down.
    bool HasTapped(Vector2 pointer);
    void DrawRectangle(EntityManager& entities, Vector2 pointer);
    void SendSelected(EntityManager& entities, Vector2 pointer) const;

    Vector2 startPosition;       // of the press
    float selectionAreaSize = 0; // how far the finger is from there
};
