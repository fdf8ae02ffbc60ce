/*
 * Turns a cell into the world point of its middle, (3, 2) into (2.1, -0.9); an effect's row comes
 * from z, and pos ignores its fractions.
 */
#include "battle/maps/MapEntities.h"

#include "battle/maps/MapManage.h"
#include "framework/Debuge.h"

void ItemEntity::Pos(Vector3 place)
{
    cell = place;
    const Vector2 middle = MapManage::GetMapTilePosition(place.x, place.y);
    pos = {middle.x, middle.y, 0};
}

void EffectEntity::Pos(Vector3 place)
{
    cell = {place.x, place.z, 0};
    const Vector2 middle = MapManage::GetMapTilePosition(std::trunc(place.x), std::trunc(place.z));
    pos = {middle.x, middle.y, 0};
    Debuge::LogError(fmt::format("({:.1f}, {:.1f}, {:.1f})", place.x, place.y, place.z));
}
