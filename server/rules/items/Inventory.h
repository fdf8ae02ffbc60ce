#pragma once

#include "items/Bag.h"
#include "protocol/BagItem.h"
#include "records/tables/Items.h"
#include "server/Rules.h"

namespace Server
{
/// A BagItem's bagType.
inline constexpr int32_t kInBag = 1, kWorn = 3;

/// All of a player's items, wherever they are: to put a piece on is to give it kWorn, a `heroId` and a `pos`. Just
/// change it. What differs in the bag is pushed; who keeps heroes and beasts looks at Changed<Inventory> for what they
/// wear. Items that stack come and go by Grant and Charge.
struct Inventory
{
    std::vector<ZModel::BagItem> items;

    MEMBERS(items)
};

// These refuse when there is no such item. What they give lasts until the next item comes or goes.
ZModel::BagItem& ItemOf(Player& player, int64_t id);
ZModel::BagItem& InBag(Player& player, int64_t id);
const DB_ITEMDBProperty& ItemRow(int32_t itemId);

/// So many of a stack in the bag.
void TakeFromBag(Player& player, int64_t id, int32_t num);
/// As Grant, but the player's settings for getting rid of equipment don't apply.
void PutInBag(Player& player, int32_t itemId, int32_t num);
/// Rewards always find room; what the player makes or buys needs it.
void RequireRoom(Player& player);

/// Charges an item that the player has picked, which must be of one of the kinds.
void ChargeKind(Player& player, int32_t itemId, std::initializer_list<ItemKind> kinds, int32_t num = 1);
/// Charges the first stack of the kind, for requests that don't name the item. Gives its row.
const DB_ITEMDBProperty& ChargeAnyOfKind(Player& player, ItemKind kind, int32_t num = 1);

/// Of the best assistant at work for him, from 1 to 3; 0: there is none.
int32_t StewardGrade(Player& player);

/// Grants, and opens the window of received items.
void GrantAndShow(Player& player, const std::vector<IdNum>& gifts);

/// The player uses an item of his bag, which has been taken. Who knows what it does, does it and sets `isDone`.
struct ItemUsed
{
    const DB_ITEMDBProperty& row;
    int32_t num;
    int64_t targetId; // a hero, a piece of equipment, or 0
    mutable bool isDone = false;
};

/// A piece of equipment is about to be granted. Who gets rid of it instead sets `isGone`.
struct PieceFound
{
    const DB_ITEMDBProperty& row;
    mutable bool isGone = false;
};
} // namespace Server
