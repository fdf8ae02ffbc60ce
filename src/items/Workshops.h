#pragma once

#include "items/Bag.h"

/// What the forge and the kitchen can make.
namespace Workshops
{
/// A recipe's type.
enum Work : int32_t
{
    Forging = 1,
    Merging,
    Cooking,
    Mixing
};
inline constexpr int32_t topLevel = 5;
inline constexpr int32_t dreamSpice = 16070; // buys pages of the cookbook

/// How far the player has come at the forge or in the kitchen.
struct Craft
{
    int32_t lv = 0, exp = 0;
    std::vector<int32_t> unlocked; // recipes
};
Craft CraftOf(Work work);
/// The experience that fills a level.
int32_t ExpToFill(int32_t lv);

/// Those that the player is offered; for forging and cooking the highest first.
std::vector<const Forging_DataProperty*> Recipes(Work work);
/// How often the bag has its ingredients.
int32_t Makeable(const Forging_DataProperty& recipe);

/// The kinds of stone that fix the attribute when runes of that grade are merged.
std::vector<int32_t> FixingStonesFor(int32_t grade);
/// The key of why they can't be merged; none when they can. The stone may be 0.
const char* WhyNoMerging(const std::array<int32_t, 3>& runes, int32_t fixingStone);
/// The kind of runes that a piece takes.
ItemKind RuneKindFor(const DB_ITEMDBProperty& piece);
} // namespace Workshops
