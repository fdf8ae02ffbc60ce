#pragma once

#include "battle/units/Unit.h"

/// A companion. He ends his way before he is seen to use a skill.
class PartnerUnit final : public Unit
{
public:
    PartnerUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp) : Unit(guid, type, id, camp)
    {
        ActorType = EActorType::PARTNER;
    }
};
