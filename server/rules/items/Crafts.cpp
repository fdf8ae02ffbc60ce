/*
 * Makes items from recipes, and keeps the forging and cooking levels, experience and learned
 * recipes that decide which ones are open. Make and Learn reach the right half of that record
 * through CraftOf. Recipes are learned from a used page or by paying dream spice. The client gets
 * the whole record at login and again whenever it differs.
 */
#include "config/tables/ItemTables.h"
#include "items/Workshops.h"
#include "protocol/C2F_CreateForgingCooking.h"
#include "protocol/C2F_ExchangeCookbook.h"
#include "protocol/W2C_InformForgingCooking.h"
#include "server/rules/items/Inventory.h"

// The forge and the kitchen.

namespace Server
{
namespace
{
// The record is the client's message itself, so it can be sent as it stands.
struct Crafts
{
    W2C_InformForgingCooking both{.forgingLv = 1, .cookingLv = 1};
    MEMBERS(both)
};

/// The part of them that a recipe belongs to.
auto CraftOf(Player& player, const Forging_DataProperty& recipe)
{
    // The tuple holds references, so what callers write to its parts lands in the player's record.
    W2C_InformForgingCooking& both = player.Get<Crafts>().both;
    return recipe.type <= Workshops::Merging ? std::tie(both.forgingLv, both.forgingCurrExp, both.forgingList)
                                             : std::tie(both.cookingLv, both.cookingCurrExp, both.cookingList);
}

void Make(Player& player, const C2F_CreateForgingCooking& request, F2C_CreateForgingCooking& reply)
{
    const auto& recipe = RowOf<Forging_DataAsset>(request.proId);
    auto [lv, exp, unlocked] = CraftOf(player, recipe);
    const bool hasLevels = recipe.type == Workshops::Forging || recipe.type == Workshops::Cooking;
    // Merging is open to all. Other recipes must be unlocked by the table and, for forging and
    // cooking proper, within the level; a learned recipe passes regardless of both.
    const bool isOpen = recipe.type == Workshops::Merging || (recipe.islock == 0 && (!hasLevels || recipe.lv <= lv));
    Require(isOpen || std::ranges::count(unlocked, request.proId), "还没有学会这个配方");
    Require(request.num >= 1 && request.num <= 999, "一次最多制作999个");
    // Widened before multiplying: 3,000,000 times 999 wouldn't fit into 32 bits.
    for (const auto [itemId, need] : recipe.forg_need_res) Charge(player, itemId, int64_t{need} * request.num);
    PutInBag(player, recipe.item_id, request.num);
    RequireRoom(player);

    // The surplus carries over, through several levels if it suffices. If levels 1 and 2 took 100
    // and 200, 230 at level 1 would become level 2 with 130. At the top level nothing is
    // subtracted, and the cap below holds the experience at one full bar.
    exp += recipe.exp * request.num;
    while (lv < Workshops::topLevel && exp >= Workshops::ExpToFill(lv)) exp -= Workshops::ExpToFill(lv++);
    exp = std::min(exp, Workshops::ExpToFill(lv));
    reply.type = recipe.type;
}

/// From a page of the cookbook or a forging manual.
void Learn(Player& player, const DB_ITEMDBProperty& page)
{
    const auto& recipe = Need(Forging_DataAsset::Instance().GetPro(page.skill_id));
    auto [lv, exp, unlocked] = CraftOf(player, recipe);
    Require(std::ranges::count(unlocked, recipe.ID32()) == 0, "已经学会这个配方了");
    unlocked.push_back(recipe.ID32());
}

// Items of other classes are left with isDone unset. The pages were taken before this runs, so of
// 5 used 4 go back; of 1, PutInBag gets 0 and adds nothing.
void ReadPage(Player& player, const ItemUsed& used)
{
    if (used.row.N2_WEIGHT != ItemClass::Recipe && used.row.N2_WEIGHT != ItemClass::ForgingManual) return;
    Learn(player, used.row);
    PutInBag(player, used.row.ID32(), used.num - 1); // one is enough
    used.isDone = true;
}

// The page never enters the bag; its row alone is enough for Learn.
void BuyPage(Player& player, const C2F_ExchangeCookbook& request, F2C_ExchangeCookbook&)
{
    const auto& offer = RowOf<Recipe_DataAsset>(request.proId);
    Charge(player, Workshops::dreamSpice, offer.need_res);
    Learn(player, ItemRow(offer.item_id));
}

// Sets both levels outright, whatever they were: level 25 gives 1 + 2 = 3.
void Master(Player& player, const Enriched& rich)
{
    W2C_InformForgingCooking& both = player.Get<Crafts>().both;
    both.forgingLv = both.cookingLv = std::clamp(1 + rich.level / 10, 1, Workshops::topLevel);
}

void TellCrafts(Player& player, const LoggedIn&) { player.Tell(player.Get<Crafts>().both); }
void TellChange(Player& player, const Changed<Crafts>& change)
{
    if (change.before.both != player.Get<Crafts>().both) TellCrafts(player, {});
}

const Rules kRules = {Make, ReadPage, BuyPage, Master, TellCrafts, TellChange};
} // namespace
} // namespace Server
