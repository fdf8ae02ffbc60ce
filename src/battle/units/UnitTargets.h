#pragma once

#include "battle/units/UnitTypes.h"
#include "engine/scene/Handle.h"

#include <vector>

class Unit;
class USkillTree;
enum class EAffect : int32_t;

/// The side of a Unit that picks its enemies: whom it has chosen, who is near, and from where it reaches them.
class UnitTargets
{
public:
    explicit UnitTargets(Unit& unit) : mUnit(unit) {}

    void SetTarget(Unit* unit);
    /// None once he is dead.
    Unit* GetTarget();
    /// Its attack on him is over, also when it has forgotten him as his record died.
    void GiveUp(Unit& slain);
    virtual std::vector<Unit*> GetAttackTarget();
    void SetMouseTarget(Unit* unit);
    Unit* GetMouseTarget() const { return mouseTarget.Get(); }
    Unit* GettempMouseTargetTarget();
    Unit* GetHost() const { return mHostUnit.Get(); }

    std::vector<Unit*> GetAllEnemy() const;
    /// Whom to fight next, monsters first. `isGJ`: while the player is away.
    Unit* GetShortestEnemy(bool isGJ);
    Unit* GetNearestEnemy(float radiu) const; ///< within so many cells
    Unit* GetOpponent() const;                ///< whom it takes on by itself in a battle
    Unit* GetCityNearestEnemy(float radiu);   ///< within so many world units; its target while he is
    /// True when he must NOT be attacked.
    static bool IsAutoFindNoAttack(const Unit* actor);
    static bool IsFindNoAttack(const Unit* actor);

    /// The free place `dict` cells from `target` that is nearest to `own`; (-1000, 0) when there is none.
    static Vector2 GetTargetShortestCellPosition(Vector2 own, Vector2 target, float dict);
    /// Whether the skill needs another place to be cast in a line; `needPiont` gets the nearest, if there is one.
    bool GetNearAttackTargetPos(const USkillTree& skill, Vector2 targetPos, int32_t dist, Vector2& needPiont) const;
    virtual float WarDistance() const { return 1; }       ///< from where it takes up a fight
    virtual float AttackDistance(const Unit* unit) const; ///< from where it strikes
    virtual float RangeDistance() const { return 1; }     ///< of its weapon
    virtual float RangeUnitDistance() const { return 0; } ///< of its body
    virtual float LookTargetPos();                        ///< degrees
    virtual int32_t LookAtEnemy();                        ///< an orientation
    virtual void LookAtEnemy(float);

    float angle = 0;                            // where it looks without a target
    int32_t attackMaxDis = 10;                  // world units
    float warDistance = 20, attackDistance = 1; // the same, around the city
    bool isGJCantFight = true;                  // it may be attacked while the player is away

protected:
    ~UnitTargets() = default;

private:
    Unit& mUnit;
    Handle<Unit> mTarget, mouseTarget, tempMouseTarget, mHostUnit;

public:
    void SetHost(Unit* host);
    std::vector<Unit*> GetAllAlly() const;
    std::vector<Unit*> GetActorsByAffectType(EAffect type);
    std::vector<Unit*> GetNearestEnemys(Vector2 pos, EAffect eaffect, float radiu);
    virtual float GetTargetUnitDistance(const Unit& target) const;
    virtual bool IsFindTargetRang(const Unit& unit, float minDis, float& dis) const;
    virtual bool IsAttackRang(Vector2, float, float&) const { return false; }
    virtual Vector2 GetHitPoint() const;
    virtual int32_t LookAtOtherEnemy() const;
};
