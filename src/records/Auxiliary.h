#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <string>

// Plain records of heroes in battle, items and chat lines, for modules: the game itself fills none. A `uuid` is one
// hero's or one thing's own number, an `id` is that of its kind.

/// A hero who enters a battle, with so many soldiers of a kind.
struct GoIntoBattleHero
{
    int32_t uuid = 0, soldier_id = 0, count = 0;
};
/// The same while the battle is on.
struct BattleHeroAndSoldier
{
    int32_t uuid = 0, id = 0, count = 0;
};
/// When his battle begins and ends.
struct HeroBattleData
{
    int64_t startTime = 0, endTime = 0;
    int32_t uuid = 0;
};
/// What he is worth in it.
struct HeroProperty
{
    int32_t health = 0, attack = 0, defence = 0, speed = 0, crit = 0, crit_damage = 0, dodge = 0, suck_blood = 0,
            hit = 0, attack_speed = 0;
};
/// A piece that a hero wears.
struct EquipData
{
    int32_t id = 0, uuid = 0, hero_id = 0, hero_uuid = 0, StrengthenLevel = 0, starLevel = 0;
};
/// So many of an item.
struct Item
{
    int32_t id = 0, num = 0;
};
using DropData = Item; // left behind by the fallen
/// An item as a line of a list.
struct ItemData
{
    int32_t id = 0, num = 0;
    std::string txt;
    bool isState = false;
};
/// A part of a chat's text that can be clicked.
struct ChatData
{
    std::string msg;
    Rectangle rect; // on the screen
};
