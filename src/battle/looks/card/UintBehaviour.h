#pragma once

#include "battle/units/UnitTypes.h"
#include "framework/events/MsgMesh.h"
#include "framework/window/ZCUniversalPanel.h"

class Unit;

/// Leads from a unit's object to the unit, and runs its routines.
class UintBehaviour final : public ZUnitObject
{
public:
    void SetUnit(Unit& unit);
    /// Finds the object's children.
    ZCUniversalPanel& mMainPlane() const { return Object().GetOrAdd<ZCUniversalPanel>(); }
    /// Its depth by its height on the screen, and so much more.
    void SetLayer(float delta);

    RunningRoutine DoCoroutine(Routine routine) { return StartRoutine(std::move(routine)); }
    void StopOneCoroutine(RunningRoutine routine) { routine.Stop(); }
    void StopAllCoroutine() { Routines::StopAll(this); }

    void Clear() override { mMsgMesh.Clear(); }
    /// In the pool nothing of its last unit goes on.
    void OnDisable() override { StopAllCoroutine(); }

    Handle<Unit> Owner;
    int64_t guid = 0;
    int32_t proId = 0;
    EActorType actorType{};
    EBattleCamp camp{};
    MsgMesh mMsgMesh{this};
};

/// Marks the objects of figures whose motions are timed.
class ChectAnimTime final : public Component
{
};
