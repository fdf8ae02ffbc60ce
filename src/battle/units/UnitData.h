#pragma once

#include <cstdint>

class Unit;

/// How many seconds the actions of a unit take. The setters take milliseconds.
class UnitData
{
public:
    explicit UnitData(const Unit* unit = nullptr) : mUnit(unit) {}
    void Init() { *this = UnitData(mUnit); }

    float hit_cd = 0.15f;
    float attack_cd = 0.7f, magic_cd = 0.45f;
    float idle_cd = 1.4f;
    float run_cd = 0.55f, walk_cd = 0.7f; // a step: two cells at a run, one at a walk
    float turn_to_cd = 0.1f;
    float the_kitchen_knife_cd = 0.4f;
    float hand_eat_medicine_cd = 0, nei_ga_eat_medicine_cd = 0.5f;
    float run_pos_attack_cd = 0, run_pos_magic_cd = 0;
    float click_npc_text_cd = 0.5f;
    float born_cd = 0; // 0: as long as its frames take

    /// At least 100 ms. Troops swing no longer than their table says, and rest 100 ms.
    void SetAttackCD(int32_t ms);
    void SetMagicCD(int32_t ms) { magic_cd = ToSeconds(ms < shortest ? shortest : ms); }
    void SetBornCD(int32_t ms) { born_cd = ToSeconds(ms); }
    void SetIdleCD(int32_t ms) { idle_cd = ToSeconds(ms); }
    void SetRunCD(int32_t ms) { run_cd = ToSeconds(ms); }
    void SetWalkCD(int32_t ms) { walk_cd = ToSeconds(ms); }
    void SetTurnToCD(int32_t ms) { turn_to_cd = ToSeconds(ms); }
    void SetHitCD(int32_t ms) { hit_cd = ToSeconds(ms); }
    void SetKitChenCD(int32_t ms) { the_kitchen_knife_cd = ToSeconds(ms); }

    float GetAttackCD() const { return attack_cd; }
    float GetMagicCD() const { return magic_cd; }
    float GetBornCD() const { return born_cd; }
    float GetIdleCD() const { return idle_cd; }
    float GetRunCD() const { return run_cd; }
    float GetWalkCD() const { return walk_cd; }
    float GetTurnToCD() const { return turn_to_cd; }
    float GetHitCD() const { return hit_cd; }
    float GetKitChenCD() const { return the_kitchen_knife_cd; }

    /// World units to the next cell, for cells of 0.48 by 0.32. Those of tile maps are square: see MapManage.
    static float GetOrientationDistance(int32_t orientation);

private:
    static constexpr int32_t shortest = 100;
    static float ToSeconds(int32_t ms) { return static_cast<float>(ms) / 1000; }

    const Unit* mUnit;
};
