/*
 * Puts the server's item rules to the test through the requests that a joined player sends, and
 * compares the replies with what his bag then holds. Tests bring about their starting point
 * directly, by granting items or overwriting a field inside Do. They find a piece by its row
 * through Item, which hands back a snapshot, so a change shows only when Item is called again. The
 * tests also count on what the player owns on joining.
 */
#include "server/rules/items/Inventory.h"
#include "config/tables/ItemTables.h"
#include "items/Bag.h"
#include "protocol/C2F_BeginCuiHuo.h"
#include "protocol/C2F_BeginFuWengHeCheng.h"
#include "protocol/C2F_CreateForgingCooking.h"
#include "protocol/C2F_EquipIntensify.h"
#include "protocol/C2F_ExchangeCookbook.h"
#include "protocol/C2F_RepairFuWeng.h"
#include "protocol/C2F_ResolveEquitData.h"
#include "protocol/C2F_SettingAutoBuild.h"
#include "protocol/C2F_SettingAutoOk.h"
#include "protocol/C2F_ShopBuyItem.h"
#include "protocol/C2F_SLGRepairEquip.h"
#include "protocol/C2F_SLGSellEquip.h"
#include "protocol/C2S_SLGAbandonBagItem.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "protocol/F2C_InformFiefPropsTimeEnd.h"
#include "protocol/G2C_SendShowTips.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
namespace
{
class ServerItemsTest : public ServerFixture
{
protected:
    // Rows that the player owns from the start: tests look them up without giving them first.
    static constexpr int32_t sword = 16201, gem = 16301, lifeRune = 16401;

    /// A copy of the first of that row.
    ZModel::BagItem Item(int32_t itemId)
    {
        ZModel::BagItem found;
        Do([&] { found = Need(FindIn(Join().Player().Get<Inventory>().items, &ZModel::BagItem::itemId, itemId)); });
        return found;
    }
    // Looks up the id before entering Do, because Item uses Do itself. Only the first item of that
    // row changes.
    void Change(int32_t itemId, int32_t ZModel::BagItem::* member, int32_t value)
    {
        const int64_t id = Item(itemId).id;
        Do([&] { ItemOf(Join().Player(), id).*member = value; });
    }
    void Give(int32_t itemId, int32_t num)
    {
        Do([&] { Grant(Join().Player(), itemId, num); });
    }

    Guest& wang = Join();
};
} // namespace

// Ties the client's bag to the server's rules: what a tab lists for use, the server must accept.
TEST_F(ServerItemsTest, WhatTheBagOffersToUseCanBeUsed)
{
    constexpr int32_t goods = 0, others = 2; // the bag's tabs that offer it
    // Room for one of each row, so that no refusal comes from a full bag.
    Do([this] { wang.Player().profile->bagNum = 1000; });
    // Gathers the refused rows, so that one failure names them all.
    std::string refused;
    for (const DB_ITEMDBProperty& row : DB_ITEMDBAsset::Instance().ProList)
    {
        const bool isListed = Bag::IsOnTab(row, others, 0) || Bag::IsOnTab(row, goods, 0) ||
                              Bag::IsOnTab(row, goods, 1) || Bag::IsOnTab(row, goods, 2);
        if (!isListed || row.s_type == 1) continue;
        Give(row.ID32(), 1);
        if (wang.Ask(C2S_SLGUseBagItem{.id = Item(row.ID32()).id, .num = 1}).error != 0)
            refused += fmt::format("{} {}, ", row.ID32(), row.S16_NAME);
    }
    EXPECT_EQ(refused, "");
}

// Each case is meant to fail for the one reason it names, so the other conditions are met
// beforehand.
TEST_F(ServerItemsTest, RefusalsChangeNothing)
{
    // He must own this rune, or the request near the end would be refused for its absence and not
    // for its kind.
    Give(16421, 1);
    Change(16203, &ZModel::BagItem::bagType, kWorn);
    const int64_t piece = Item(sword).id, gems = Item(gem).id;
    const auto refuses = [this](const char* what, MessageRef request)
    {
        wang.received.clear();
        wang.Ask(request);
        // Exactly one message means the reply alone; a change to his bag or purse would show
        // itself by further messages.
        EXPECT_EQ(wang.received.size(), 1u) << what << ": " << wang.TakeNames();
    };
    refuses("too many", C2F_CreateForgingCooking{.proId = 100, .num = 13});
    refuses("fewer than none", C2F_CreateForgingCooking{.proId = 100, .num = -1});
    refuses("above his level", C2F_CreateForgingCooking{.proId = 112, .num = 1});
    refuses("not learnt", C2F_CreateForgingCooking{.proId = 302, .num = 1});
    refuses("iron is no gem", C2F_EquipIntensify{.id = piece, .baoshiId = 16711});
    refuses("an aid that he lacks", C2F_EquipIntensify{.id = piece, .baoshiId = gem, .intensifyId = 16304});
    refuses("worn", C2F_SLGSellEquip{.id = Item(16203).id});
    refuses("no equipment", C2F_SLGSellEquip{.id = gems});
    refuses("fewer than none", C2S_SLGAbandonBagItem{.id = gems, .num = -5});
    // He starts with three, which the merging test uses up without being given any, so four is one
    // too many.
    refuses("more than he has", C2F_ResolveEquitData{.id = Item(lifeRune).id, .num = 4});
    refuses("no use", C2S_SLGUseBagItem{.id = gems, .num = 1});
    refuses("a beast's rune", C2F_BeginCuiHuo{.equipId = piece, .itemId = 16421});
    refuses("no rune to renew", C2F_RepairFuWeng{.equipId = piece});
    EXPECT_NE(wang.Ask(C2F_SettingAutoBuild{.items = std::vector<int64_t>(5000)}).error, 0) << "more than there are";
    // Set only now, as a full bag could refuse the earlier forging cases for want of room instead
    // of their own reasons.
    Do([this] { wang.Player().profile->bagNum = 5; });
    refuses("no room", C2F_CreateForgingCooking{.proId = 100, .num = 1});
    constexpr int32_t satchel = 69;
    EXPECT_EQ(wang.Ask(C2F_ShopBuyItem{.proId = satchel, .num = 1}).error, 0) << "which makes room";
}

TEST_F(ServerItemsTest, PiecesAreRepairedAndLoseALevelUnlessProtected)
{
    const int64_t id = Item(sword).id;
    const int32_t gold = wang.Player().profile->gold;
    Change(sword, &ZModel::BagItem::currDura, 97);
    wang.Ask(C2F_SLGRepairEquip{.id = id});
    EXPECT_EQ(Item(sword).currDura, 100);
    // Three missing points, from 97 to 100, cost 300 gold, so 100 for each.
    EXPECT_EQ(wang.Player().profile->gold, gold - 300);

    Give(gem, 5000);
    Give(16305, 100);
    // A failed try takes level 18 to 17 without protection and leaves it at 18 with item 16305.
    for (const auto& [protection, left] : {std::pair{0, 17}, {16305, 18}})
    {
        F2C_EquipIntensify reply;
        // The outcome is left to chance, so it tries until a reply has a state other than 0, the
        // failure wanted here. A hundred tries bound the loop.
        for (int tries = 0; tries < 100 && reply.state == 0; ++tries)
        {
            // Put back before each try, since a success moves the level away from 18.
            Change(sword, &ZModel::BagItem::lv, 18);
            reply = wang.Ask(C2F_EquipIntensify{.id = id, .baoshiId = gem, .losslessId = protection});
        }
        EXPECT_EQ(reply.lv, left);
        EXPECT_EQ(Item(sword).lv, left);
    }
}

TEST_F(ServerItemsTest, RunesAreMergedSetAndRenewed)
{
    // Three equal runes and a stone give the next row: three of 16401 make 16402.
    const int32_t better = wang.Ask(C2F_BeginFuWengHeCheng{.fengmoitemid1 = lifeRune,
                                                           .sixingshiitemid = 16043,
                                                           .fengmoitemid2 = lifeRune,
                                                           .fengmoitemid3 = lifeRune})
                               .fuwengitemid;
    EXPECT_EQ(better, lifeRune + 1);
    constexpr int32_t runeOfForce = 16404, pearl = 16045; // which fixes what no smelting can choose
    Give(runeOfForce + 1, 3);
    Give(pearl, 1);
    EXPECT_EQ(wang.Ask(C2F_BeginFuWengHeCheng{.fengmoitemid1 = runeOfForce + 1,
                                              .sixingshiitemid = pearl,
                                              .fengmoitemid2 = runeOfForce + 1,
                                              .fengmoitemid3 = runeOfForce + 1})
                  .fuwengitemid,
              runeOfForce + 2);
    wang.Ask(C2F_BeginCuiHuo{.equipId = Item(sword).id, .itemId = better});
    const ZModel::BagItem quenched = Item(sword);
    EXPECT_EQ(quenched.fuWengItemId, better);
    Skip(1000);
    wang.Ask(C2F_RepairFuWeng{.equipId = quenched.id});
    // Renewing starts the full term again from now and doesn't add to what is left. Set at T with
    // term D it ends at T + D; renewed at T + 1000 it ends at T + D + 1000, not T + 2D.
    EXPECT_EQ(Item(sword).fuWengEndTime, quenched.fuWengEndTime + 1000);
    Change(sword, &ZModel::BagItem::bagType, kWorn);
    // Takes away earlier tips, so that the count below holds only the one about the end of the
    // rune.
    wang.Take<G2C_SendShowTips>();
    Skip(8 * 86400);
    EXPECT_EQ(wang.Take<G2C_SendShowTips>().size(), 1u) << "it has run out";
}

TEST_F(ServerItemsTest, RecipesAreLearntOnceAndStewardsLeaveInTime)
{
    EXPECT_EQ(wang.Ask(C2F_ExchangeCookbook{.proId = 3}).error, 0);
    EXPECT_NE(wang.Ask(C2F_ExchangeCookbook{.proId = 3}).error, 0);
    // Read after both tries, so it also shows that the refused second one took nothing.
    EXPECT_EQ(Item(16070).num, 15);
    // Row 302 is the one that RefusalsChangeNothing sees refused as not learnt; recipe 3 opens it.
    EXPECT_EQ(wang.Ask(C2F_CreateForgingCooking{.proId = 302, .num = 2}).type, 3);

    Give(16036, 2);
    // The second use prolongs the first: together they last fourteen days, with nothing ended
    // after thirteen and a single notice on the last.
    for (int i = 0; i < 2; ++i) wang.Ask(C2S_SLGUseBagItem{.id = Item(16036).id, .num = 1});
    Skip(13 * 86400);
    EXPECT_TRUE(wang.Take<F2C_InformFiefPropsTimeEnd>().empty());
    Skip(86400);
    EXPECT_EQ(wang.Take<F2C_InformFiefPropsTimeEnd>().size(), 1u);
    EXPECT_EQ(wang.Take<G2C_SendShowTips>().size(), 1u) << "he hears of it";
}

// Compares the rule with the item's own description, so that a change to either alone fails.
TEST_F(ServerItemsTest, EachStewardSeesToAsManyThingsAsHisOrderSays)
{
    for (const auto& [order, words, things] :
         {std::tuple{16036, "一件事", 1}, {16086, "两件事", 2}, {16087, "一切", 9}})
    {
        Give(order, 1);
        // The same player uses the orders in turn, so each new one must replace the limit of the
        // one before.
        wang.Ask(C2S_SLGUseBagItem{.id = Item(order).id, .num = 1});
        const auto takes = [this](size_t num)
        { return wang.Ask(C2F_SettingAutoOk{.indexList = std::vector<int32_t>(num, 1)}).error == 0; };
        // Accepting the number and refusing one more pins the limit exactly: nine pass for 16087,
        // ten don't.
        EXPECT_TRUE(takes(things) && !takes(things + 1)) << order;
        EXPECT_NE(ItemRow(order).S16_DESC.find(words), std::string::npos) << order;
    }
}
} // namespace Server
