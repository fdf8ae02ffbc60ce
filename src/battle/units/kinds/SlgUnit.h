#pragma once

#include "battle/units/Unit.h"

struct DB_MONSTERDBProperty;

/// Who fights in a battle, or in a raid on the city. Those of camp E take the player's orders.
class SlgUnit : public Unit
{
public:
    SlgUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType);

    void Update() override;
    void InitAttr(bool init) override;
    void OnDeadAnim() override;
    float GetTargetUnitDistance(const Unit& target) const override { return (target.Pos() - Pos()).Length(); }
    float WarDistance() const override;
    float AttackDistance(const Unit* unit) const override;

protected:
    void InitUnitData() override;
};

class HeroUnit : public SlgUnit
{
public:
    HeroUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType);
    void OnIdle() override;

protected:
    void InitSkill() override;
};
using WarBeastUnit = HeroUnit;

/// One whose looks and reach stand in DB_MONSTERDB.
class TroopUnit : public SlgUnit
{
public:
    TroopUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType);
    float RangeDistance() const override;

protected:
    /// With the reach of its row.
    void Learn(SkillData skill);

    const DB_MONSTERDBProperty& monsterPro;
};

/// In the city the client makes them up itself.
class SoldierUnit final : public TroopUnit
{
public:
    SoldierUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType);
    float RangeUnitDistance() const override;

protected:
    void InitUnitData() override;
    void InitFeature() override;
    void InitSkill() override;
};

/// A monster of a battle, or a base camp. It has no mind of its own.
class MonUnit final : public TroopUnit
{
public:
    using TroopUnit::TroopUnit;
    void InitAttr(bool init) override;
    float RangeUnitDistance() const override;

protected:
    void InitUnitData() override;
    void InitSkill() override;
};

/// Milliseconds that are shorter by so many percent.
inline int32_t Frenzied(int32_t ms, int32_t crazySpeedPct)
{
    return static_cast<int32_t>(int64_t{ms} * (100 - int64_t{crazySpeedPct}) / 100);
}
