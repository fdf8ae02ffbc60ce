#pragma once

#include "battle/units/UnitTypes.h"
#include "engine/scene/Routine.h"
#include "framework/managers/ZBaseController.h"

#include <map>

class GateTile;
class Unit;
class ZPathPoint;

/// Who walks the edges of the city in peace: the garrisons of its gates, and wild animals.
class Patrols final : public ZBaseController<Patrols>
{
public:
    /// When the city is entered.
    void Begin();

    std::map<int64_t, std::vector<Handle<Unit>>> garrisons; // by gate; how many they may be says Garrisons

private:
    struct AnimalMoveData
    {
        Handle<ZPathPoint> zpp;
        Handle<Unit> unit;
    };

    void AddAnimalData();
    /// A gate is drawn only while it is in view, but its guards are always there: a hidden likeness of each carries
    /// their walk, which is laid anew because the walls beside it change.
    void LayWalks();
    Routine Watch();
    void UpdateGateWallSoldier();
    void UpdateGarrison(int64_t id, const ZPathPoint& path, EJobType job);
    void UpdateAnimals();

    std::vector<AnimalMoveData> AnimalMoveDataList;
    std::map<int64_t, Handle<GateTile>> gates; // the likenesses, by gate
};
