/*
 * Lists a shelf's wares and sells them for union coins. StockLeft sets the limit for both, from
 * the fixed table, the level of the union's market and what the player has bought today. A
 * purchase is checked, charged, counted and then handed over, and the counts are emptied when a
 * new day comes.
 */
#include "protocol/C2U_BuyUnionShopItems.h"
#include "protocol/C2U_UnionShopItems.h"
#include "server/rules/city/Soldiers.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/unions/Unions.h"

// Goods for union coins. Each member has his own stock, which is renewed at midnight.

namespace Server
{
namespace
{
enum Shelf : int32_t
{
    Equipment = 1,
    Soldiers,
    Supplies,
    Ores,
    Rarities
};

struct Ware
{
    Shelf shelf;
    int32_t id, stock, price;
};
// clang-format off
constexpr Ware wares[] = {
    {Equipment, 15602, 1, 3000}, {Equipment, 15603, 1, 3000}, {Equipment, 15604, 1, 3000}, {Equipment, 15607, 1, 3000},
    {Soldiers, 20001, 100, 20}, {Soldiers, 20002, 100, 25}, {Soldiers, 20003, 50, 50}, {Soldiers, 20005, 10, 200},
    {Supplies, 16008, 5, 300}, {Supplies, 16009, 5, 300}, {Supplies, 16013, 3, 500}, {Supplies, 16018, 3, 500},
    {Ores, 16701, 999, 15}, {Ores, 16702, 999, 15}, {Ores, 16703, 999, 15},
    {Ores, 16704, 999, 15}, {Ores, 16705, 999, 15}, {Ores, 16706, 999, 15},
    {Rarities, 16010, 1, 5000}, {Rarities, 16015, 1, 8000}, {Rarities, 16016, 1, 8000},
};

// clang-format on

struct UnionPurchases
{
    std::map<int32_t, int32_t> today; // by the ware's id

    MEMBERS(today)
};

/// Each level of his union's market brings a tenth more, and at least one piece of what is rare.
int32_t StockLeft(Player& player, const Ware& ware)
{
    const int32_t level = UnionOf(player).LevelOf(UnionHallKind::Market);
    // Market level 3 turns a stock of 100 into 130. For a stock of 5 the tenth part is 15 / 10 =
    // 1, so the level wins and it becomes 8.
    const int32_t stock = ware.stock + std::max(level, ware.stock * level / 10);
    // The count stays with the player when he changes unions, so under a lower market it can
    // exceed the stock.
    return std::max(0, stock - player.Get<UnionPurchases>().today[ware.id]);
}

void ListWares(Player& player, const C2U_UnionShopItems& request, U2C_UnionShopItems& reply)
{
    // Refuses a player without a union even when no ware is on the shelf asked for.
    UnionOf(player);
    for (const Ware& ware : wares)
        if (ware.shelf == request.type)
            reply.items.push_back({.itemId = ware.id,
                                   .num = static_cast<uint32_t>(StockLeft(player, ware)),
                                   .price = static_cast<uint32_t>(ware.price)});
}

void BuyWare(Player& player, const C2U_BuyUnionShopItems& request, U2C_BuyUnionShopItems& reply)
{
    const Ware& ware = Need(FindIn(wares, &Ware::id, request.itemId));
    Require(request.num >= 1 && ware.shelf == request.type);
    Require(request.num <= StockLeft(player, ware), "商品数量不足");
    ChargeUnion(player, 0, int64_t{ware.price} * request.num);
    player.Get<UnionPurchases>().today[ware.id] += request.num;
    reply.num = player.Get<Membership>().coins;
    // Soldiers don't go into the bag, so they return before its room is checked.
    if (ware.shelf == Soldiers) return Enlist(player, ware.id, request.num);
    RequireRoom(player);
    PutInBag(player, ware.id, request.num);
}

void Restock(Player& player, const NewDay&) { player.Get<UnionPurchases>().today.clear(); }

const Rules kShopRules = {Lasting(ListWares), BuyWare, Restock};
} // namespace
} // namespace Server
