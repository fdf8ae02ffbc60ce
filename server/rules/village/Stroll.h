#pragma once

#include "server/Rules.h"

namespace Server
{
/// A player's character on a tile map, and the monster that he may strike there. No message leads onto such a map: the
/// driver puts him there, to try how he walks and strikes. The server doesn't know its ground.
struct Stroll
{
    int64_t character = 0, monster = 0; // entities
    MapCell cell, monsterCell;
    uint32_t monsterHp = 0;
    MEMBERS(character, monster, cell, monsterCell, monsterHp)
};
} // namespace Server
