#pragma once

#include <cstdint>
#include <memory>
#include <string>

/// A skill as one unit has it: from its row of DB_MAGICDB and from what the server says.
struct SkillData
{
    std::string name;
    int32_t skill_id = 0, lv = 0;
    int32_t affect = 0;
    float cd = 0, state_time = 0; // seconds
    int32_t skill_pos = 0;        // its slot; -1: none
    int32_t cost_type = 0, cost_num = 0;
    int32_t ack_target = 0;
    int32_t action = 0;   // chooses the motion
    int32_t best_pos = 0; // 1: the character first walks to where it hits best
    int32_t auto_min_dis = 0, min_dis = 0;
    int32_t launch_mode = 0; // a LaunchMode
    float cast_distance = 0;
    float common_cd = 0;
    int32_t addition = 0;
    int32_t is_onoff = 0; // it is switched on and off
    float delay = 0;
    int32_t is_meet_use = 0; // only along a row, a column or a diagonal
    int32_t job = 0, type = 0;
};

/// One that isn't for a single unit.
namespace SkillForMany
{
inline constexpr int32_t spread = 2;     // so far around its aim it reaches, in cells
inline constexpr int32_t healedPart = 4; // it gives friends this part of their life back
} // namespace SkillForMany

/// How a skill is aimed.
namespace LaunchMode
{
enum : int32_t
{
    AtTarget = 1,
    Unaimed,
    AtUnitOrPointer,
    AtPoint,
    AtUnitNearPointer,
    AtPickedUnit,
    AtEnemy,
    OnlyBuff, // without a motion
    AtGroup,
};
}

/// Plain blows. They take their time from the unit, not from the table.
namespace BasicAttack
{
inline constexpr int32_t reported = 1, ofCharacter = 10000, ofHero = 20000;
constexpr bool Is(int32_t skillId) { return skillId == reported || skillId == ofCharacter || skillId == ofHero; }
} // namespace BasicAttack
