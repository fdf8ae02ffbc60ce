/*
 * Holds the player's items and carries out what Grant and Charge ask of them, through the Holder
 * registered in kRules. Stackable items share a record, while each piece of equipment has its own.
 * Other rules edit the records directly; TellChanges then compares the bag before and after, and
 * sends the client just the difference. Adding or erasing records can move the others, so
 * references to them mustn't be kept across such calls.
 */
#include "server/rules/items/Inventory.h"

#include "config/tables/ItemTables.h"
#include "protocol/C2S_SLGAbandonBagItem.h"
#include "protocol/G2C_DeleteFeifBag.h"
#include "protocol/G2C_SLGBagItems.h"
#include "protocol/M2C_InformFiefBagItemData.h"
#include "protocol/W2C_InformGetItemList.h"

// Keeps the items, and the client's copy of the bag.

namespace Server
{
namespace
{
using ZModel::BagItem;

constexpr const char* kNoSuchItem = "1697";

std::vector<BagItem>& Items(Player& player) { return player.Get<Inventory>().items; }

/// What the tables have lost since waits unseen, should they get it back.
bool IsSeen(const BagItem& item) { return item.bagType == kInBag && DB_ITEMDBAsset::Instance().Find(item.itemId); }

BagItem* StackOf(Player& player, int32_t itemId)
{
    for (BagItem& item : Items(player))
        if (item.itemId == itemId && item.bagType == kInBag) return &item;
    return nullptr;
}

// Ids that itemAsset has as well are not kept here.
bool Holds(int32_t itemId) { return DB_ITEMDBAsset::Instance().Find(itemId) && !itemAsset::Instance().Find(itemId); }

// Worn pieces don't count. The sum is 64 bits wide because three full stacks of 999,999,999 would
// already overflow 32.
int64_t Count(Player& player, int32_t itemId)
{
    int64_t count = 0;
    for (const BagItem& item : Items(player))
        if (item.itemId == itemId && item.bagType == kInBag) count += item.num;
    return count;
}

// A negative number may be spread over several stacks: with 5 and 4 in the bag, -7 takes all 5 and
// then 2. The rest of the function then runs with 0 and adds nothing.
void Change(Player& player, int32_t itemId, int32_t by)
{
    while (by < 0)
    {
        // A copy, since TakeFromBag may erase the record before the loop is done with it.
        const BagItem stack = Need(StackOf(player, itemId));
        const int32_t taken = std::min(-by, stack.num);
        TakeFromBag(player, stack.id, taken);
        by += taken;
    }
    const PieceFound found{ItemRow(itemId)};
    if (!found.row.IsEquipment()) return PutInBag(player, itemId, by);
    Require(by <= 999); // each is a record of its own
    for (; by > 0; --by)
    {
        // Listeners decide about each piece before it has a record. The flag is reset for the next
        // one, or a single scrapped piece would make the others vanish too.
        Raise(player, found);
        if (!std::exchange(found.isGone, false)) PutInBag(player, itemId, 1);
    }
}

void TellBag(Player& player, const LoggedIn&)
{
    G2C_SLGBagItems bag;
    std::ranges::copy_if(Items(player), std::back_inserter(bag.items), IsSeen);
    player.Tell(bag);
}

// Keyed by id. Entries found again are taken out of `known` and sent only if they differ; what
// remains has left the bag. So a piece put on is reported as deleted, and one taken off as new.
void TellChanges(Player& player, const Changed<Inventory>& change)
{
    std::map<int64_t, const BagItem*> known;
    for (const BagItem& item : change.before.items)
        if (item.bagType == kInBag) known[item.id] = &item;
    for (const BagItem& item : Items(player))
        if (item.bagType == kInBag)
            if (const auto before = known.extract(item.id); !before || *before.mapped() != item)
                player.Tell(M2C_InformFiefBagItemData{.bagItems = item});
    for (const auto& [id, item] : known) player.Tell(G2C_DeleteFeifBag{.id = id, .bagType = kInBag});
}

void Discard(Player& player, const C2S_SLGAbandonBagItem& request, S2C_SLGAbandonBagItem& reply)
{
    Require(ItemRow(InBag(player, request.id).itemId).is_discard != 1, "无法出售、分解、丢弃");
    TakeFromBag(player, request.id, request.num);
    reply.id = request.id;
}

const Rules kRules = {Holder{Holds, Count, Change}, TellBag, TellChanges, Discard};
} // namespace

// Finds worn pieces too; InBag is for what must not be in use.
BagItem& ItemOf(Player& player, int64_t id) { return Need(FindIn(Items(player), &BagItem::id, id), kNoSuchItem); }

BagItem& InBag(Player& player, int64_t id)
{
    BagItem& item = ItemOf(player, id);
    Require(item.bagType == kInBag, kNoSuchItem);
    return item;
}

const DB_ITEMDBProperty& ItemRow(int32_t itemId) { return RowOf<DB_ITEMDBAsset>(itemId); }

// The lower bound matters, as a negative number would enlarge the stack. Taking the last one
// erases the record, and references to it die.
void TakeFromBag(Player& player, int64_t id, int32_t num)
{
    BagItem& stack = InBag(player, id);
    Require(num >= 1 && num <= stack.num, kNoSuchItem);
    if ((stack.num -= num) == 0) std::erase_if(Items(player), [id](const BagItem& item) { return item.id == id; });
}

// Equipment gets one record per piece, other items join the first stack in the bag. What exceeds
// the highest stack is dropped: 999,999,990 plus 20 gives 999,999,999. A num of 0 leaves no empty
// record.
void PutInBag(Player& player, int32_t itemId, int32_t num)
{
    constexpr int64_t highestStack = 999'999'999;
    const DB_ITEMDBProperty& row = ItemRow(itemId);
    const auto add = [&](int32_t count)
    {
        Items(player).push_back({.itemId = itemId,
                                 .currDura = row.N4_DURAMAX,
                                 .maxDura = row.N4_DURAMAX,
                                 .num = count,
                                 .id = player.realm.NewId(),
                                 .bagType = kInBag,
                                 .bangDing = row.N2_ANICOUNT != 0});
    };
    if (row.IsEquipment())
        for (int32_t i = 0; i < num; ++i) add(1);
    else if (BagItem* stack = StackOf(player, itemId))
        stack->num = static_cast<int32_t>(std::min(int64_t{stack->num} + num, highestStack));
    else if (num > 0)
        add(num);
}

// Counts records, not items, so a stack of 500 takes one place. Call it after adding: a bag that
// is exactly full passes.
void RequireRoom(Player& player)
{
    Require(std::ranges::count_if(Items(player), IsSeen) <= player.profile->bagNum, "背包已满");
}

// The id comes from the client, so its kind is checked before anything is charged.
void ChargeKind(Player& player, int32_t itemId, std::initializer_list<ItemKind> kinds, int32_t num)
{
    Require(std::ranges::count(kinds, ItemRow(itemId).temp_bag_type) > 0);
    Charge(player, itemId, num);
}

// One stack must hold the whole number; two stacks of 3 don't serve for 5. It returns right after
// the charge, which may have erased the record that the loop stands on. The row belongs to the
// table and outlives it.
const DB_ITEMDBProperty& ChargeAnyOfKind(Player& player, ItemKind kind, int32_t num)
{
    for (const BagItem& item : Items(player))
        if (const auto* row = DB_ITEMDBAsset::Instance().Find(item.itemId);
            row && row->temp_bag_type == kind && item.bagType == kInBag && item.num >= num)
        {
            Charge(player, row->ID32(), num);
            return *row;
        }
    Refuse(kNoSuchItem);
}

// The window lists the gifts as given, even if a piece among them was turned into something else
// on arrival.
void GrantAndShow(Player& player, const std::vector<IdNum>& gifts)
{
    Grant(player, gifts);
    W2C_InformGetItemList received;
    for (const IdNum& gift : gifts) received.itemList.push_back({gift.id, gift.num});
    player.Tell(received);
}
} // namespace Server
