#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <string>

// Small records that handlers and windows pass to each other.

struct GoIntoBattleHero
{
    int32_t uuid = 0, soldier_id = 0, count = 0;
};
struct BattleHeroAndSoldier
{
    int32_t uuid = 0, id = 0, count = 0;
};
struct HeroBattleData
{
    int64_t startTime = 0, endTime = 0;
    int32_t uuid = 0;
};
struct HeroProperty
{
    int32_t health = 0, attack = 0, defence = 0, speed = 0, crit = 0, crit_damage = 0, dodge = 0, suck_blood = 0,
            hit = 0, attack_speed = 0;
};
struct EquipData
{
    int32_t id = 0, uuid = 0, hero_id = 0, hero_uuid = 0, StrengthenLevel = 0, starLevel = 0;
};
/// So many of an item.
struct Item
{
    int32_t id = 0, num = 0;
};
using DropData = Item;
/// The same as a line of a list.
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
