#pragma once

#include "engine/scene/Routine.h"
#include "framework/managers/ZBaseController.h"

class Unit;
class ZPathPoint;

/// Neighbours who hate the player send waves of invaders into his city, which kill who lives on their way and turn back
/// at its end.
///
/// They come along the paths of Scenes/City.layout. To see one: the driver's `relation CITY 0`.
class Raids final : public ZBaseController<Raids>
{
public:
    /// One raid under way.
    struct InvaderSoldierData
    {
        int32_t cityid = 0;
        Handle<ZPathPoint> zpp;
        int32_t index = 0; // the point that it walks to; 0 once it has turned back
        int32_t toCome = 0;
        std::vector<Handle<Unit>> unitlist;
    };
    std::vector<std::shared_ptr<InvaderSoldierData>> InvaderSoldierDataList;

    /// When the city is entered: raids that were under way begin anew, and from now on there may be others.
    void LoadWarInvader();

private:
    void UpdateInvader();
    void LoadInvader(int32_t cityid);
    Routine LoadInvaderSoldier(std::shared_ptr<InvaderSoldierData> wave);
    void UpdateWaves();
    Routine Watch();
};
