#pragma once

#include "engine/Geometry.h"
#include "protocol/M2C_MagicSkillByDamage.h"
#include "protocol/M2C_UnitRecoverHp.h"
#include "protocol/M2C_UnitRecoverMp.h"

#include <vector>

/// A unit that a skill moves.
struct Prot11009
{
    uint32_t entityId = 0;
    Vector3 pos; // the cell (x, z)
    uint32_t tag = 0;
    int32_t dir = 0;
};

enum class FlyStatueEnum : int32_t
{
    dodge = 0,
};

/// A word that a skill makes float over a unit.
struct DamageFlyData
{
    int64_t entityId = 0, tag = 0;
    FlyStatueEnum flyEnum = FlyStatueEnum::dodge;
};

/// What comes of one use of a skill, kept until it is seen to land.
struct SkillDamageData
{
    int64_t tag = 0;
    std::vector<Prot11009> movePros;
    std::vector<M2C_UnitRecoverHp> hpPros;
    std::vector<M2C_UnitRecoverMp> mpPros;
    std::vector<DamageFlyData> flyDatas;
    std::vector<M2C_MagicSkillByDamage> damageNewPros;
};
