/*
 * Ties a scene object to its unit by a handle and copied ids, which stay as they were until
 * SetUnit runs again.
 */
#include "battle/looks/card/UintBehaviour.h"

#include "battle/units/Unit.h"
#include "common/Sprites.h"

COMPONENT(UintBehaviour)
COMPONENT(ChectAnimTime)

void UintBehaviour::SetUnit(Unit& unit)
{
    Owner = &unit;
    guid = unit.GUID;
    proId = unit.Id;
    actorType = unit.ActorType;
    camp = unit.Camp;
}

void UintBehaviour::SetLayer(float delta) { ZCommonFunction::SetSpriteLayerSize(Object(), 0, delta); }
