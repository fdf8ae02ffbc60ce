/*
 * Moves a player's character about a grid and lets it strike the one monster there. The player's
 * Stroll holds the cell, the character and the monster's health between requests. Walk and Cut
 * both find their target cell through Ahead, but only Walk stores it as the new position.
 */
#include "server/rules/village/Stroll.h"

#include "battle/maps/MapManage.h"
#include "battle/units/UnitTypes.h"
#include "protocol/C2M_Cut.h"
#include "protocol/C2M_Move.h"
#include "protocol/M2C_AllCut.h"
#include "protocol/M2C_MonsterUnitStatue.h"
#include "protocol/M2C_PingKangDamage.h"

namespace Server
{
namespace
{
MapCell Ahead(const Stroll& stroll, int32_t orientation, int32_t cells)
{
    // Refuses before the lookup, which is thus asked for directions 0 to 7 only.
    Require(stroll.character != 0 && orientation >= 0 && orientation < 8);
    const Vector2 way = MapManage::GetGridDirDictCell({}, orientation, cells);
    return {stroll.cell.x + static_cast<int32_t>(way.x), stroll.cell.y + static_cast<int32_t>(way.y)};
}

void Walk(Player& player, const C2M_Move& request, M2C_Move& reply)
{
    Stroll& stroll = player.Get<Stroll>();
    stroll.cell = Ahead(stroll, request.orientation, request.iswalk ? 1 : 2);
    reply = {.x = stroll.cell.x, .y = stroll.cell.y, .orientation = request.orientation};
}

void Cut(Player& player, const C2M_Cut& request, M2C_Cut& reply)
{
    Stroll& stroll = player.Get<Stroll>();
    const MapCell hit = Ahead(stroll, request.orientation, 1);
    reply.orientation = request.orientation;
    // The stroke is told even if it hits nothing.
    player.Tell(M2C_AllCut{.entityId = stroll.character, .orientation = request.orientation});
    if (stroll.monsterHp == 0 || hit.x != stroll.monsterCell.x || hit.y != stroll.monsterCell.y) return;

    // Health is unsigned and would wrap below zero. From 250, three strokes take 100, 100 and 50.
    const uint32_t damage = std::min(stroll.monsterHp, 100u);
    stroll.monsterHp -= damage;
    player.Tell(M2C_PingKangDamage{.attackerId = stroll.character,
                                   .targetId = stroll.monster,
                                   .dmgValue = damage,
                                   .resultValue = stroll.monsterHp});
    // Told once, as later strokes return above at zero health.
    if (stroll.monsterHp == 0)
        player.Tell(M2C_MonsterUnitStatue{.entityId = stroll.monster, .curState = E_MON_STATE_DEAD});
}

const Rules kStrollRules = {Walk, Cut};
} // namespace
} // namespace Server
