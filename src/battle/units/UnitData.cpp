/*
 * Turns an attack interval into seconds and gives the length of a step by its direction.
 */
#include "battle/units/UnitData.h"

#include "battle/units/Unit.h"

void UnitData::SetAttackCD(int32_t ms)
{
    ms = std::max(ms, shortest);
    const bool isTroop = mUnit && (mUnit->ActorType == EActorType::SOLDIER || mUnit->ActorType == EActorType::SLGMon);
    // With 1000 asked and 600 in the table it becomes 700 ms.
    if (isTroop) ms = std::min(ms, std::max(mUnit->defattspeed, 0)) + 100;
    attack_cd = ToSeconds(ms);
}

float UnitData::GetOrientationDistance(int32_t orientation)
{
    if (orientation == 0 || orientation == 4) return 0.32f;
    if (orientation == 2 || orientation == 6) return 0.48f;
    return 0.5768882f;
}
