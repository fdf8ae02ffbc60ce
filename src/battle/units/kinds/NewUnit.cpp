/*
 * Chooses the class for a unit by its kind; only for a player does the camp matter too, as camp F
 * makes him a MainUint. Callers must be ready for a null pointer.
 */
#include "battle/units/kinds/NewUnit.h"

#include "battle/units/kinds/MonsterUnit.h"
#include "battle/units/kinds/NpcUnit.h"
#include "battle/units/kinds/SlgUnit.h"
#include "battle/units/player/MainUint.h"

std::shared_ptr<Unit> NewUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType)
{
    using enum EActorType;
    switch (actorType)
    {
    case PLAYER:
        if (camp == EBattleCamp::F) return std::make_shared<MainUint>(guid, type, id, camp);
        return std::make_shared<PlayerUint>(guid, type, id, camp);
    case HERO:
        return std::make_shared<HeroUnit>(guid, type, id, camp, actorType);
    case WarBeast:
        return std::make_shared<WarBeastUnit>(guid, type, id, camp, actorType);
    case SOLDIER:
        return std::make_shared<SoldierUnit>(guid, type, id, camp, actorType);
    case BASECAMP:
    case SLGMon:
        return std::make_shared<MonUnit>(guid, type, id, camp, actorType);
    case MONSTER:
    case PET:
    case GUARD:
    case TIMBERPILE:
        // The constructor may replace the kind passed in: a MONSTER whose race is listed as timber
        // ends up as TIMBERPILE. Read ActorType from the unit afterwards.
        return std::make_shared<MonsterUnit>(guid, type, id, camp, actorType);
    case NPC:
        return std::make_shared<NpcUnit>(guid, type, id, camp);
    default:
        return nullptr;
    }
}
