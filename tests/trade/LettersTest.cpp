/*
 * Puts a player through the ways of trading, with a sale and a failure in each, and then reads the
 * letters the server sent him about them. Each letter is turned into text as the client does it
 * and must tell how many of the goods it is about. The trades come first and one long skip ends
 * them all.
 */
#include "common/ServerTexts.h"
#include "protocol/C2F_AuctionItem.h"
#include "protocol/C2F_AuctionItemList.h"
#include "protocol/C2F_MyAuction.h"
#include "protocol/C2F_SlgMailData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2R_CellMarketItem.h"
#include "server/frame/Purse.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/shops/Commodities.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
using LettersTest = ServerFixture;

TEST_F(LettersTest, EachOfTradeNamesItsGoods)
{
    constexpr int32_t wheat = 1, silk = 10, sword = 15602, pill = 16010;
    Guest &lord = Join(), &rival = Join("李白");
    // Both need enough to cover their bids.
    for (Guest* each : {&lord, &rival}) Do([&] { Enrich(each->Player(), 20); });
    Do([&] { PutInBag(lord.Player(), sword, 1); });

    for (const int32_t good : {wheat, silk}) // at that price somebody buys only silk
    {
        Do([&] { lord.Player().Get<Commodities>().Of(good).number = 5; });
        ASSERT_EQ(lord.Ask(C2R_CellMarketItem{.proid = good, .num = 5, .prite = 2000}).error, 0);
    }
    for (const auto& [item, price] : {std::pair{sword, 40}, {pill, 9999}}) // and only the sword
    {
        const int64_t id = FindIn(lord.Player().Get<Inventory>().items, &ZModel::BagItem::itemId, item)->id;
        ASSERT_EQ(lord.Ask(C2F_AuctionItem{.id = id, .num = 1, .price = price}).error, 0);
    }
    lord.Ask(C2F_AuctionItemList{});
    // The lord is outbid at 300 and wins at 400, which gives him one letter for each.
    for (const auto& [bidder, price] : {std::pair{&lord, 200}, {&rival, 300}, {&lord, 400}})
        ASSERT_EQ(bidder->Ask(C2F_MyAuction{.price = price}).error, 0);
    Skip(2 * 86'400);

    const auto letters = lord.Ask(C2F_SlgMailDatas{.index = 1}).datas;
    // Two from the market, two from the auction house and two about the featured lot.
    EXPECT_EQ(letters.size(), 6u);
    for (const auto& letter : letters)
        EXPECT_THAT(ZCommonFunction::ServerText(lord.Ask(C2F_SlgMailData{.id = letter.id}).data->content),
                    testing::ContainsRegex(" ×[15]"))
            << letter.zhiTi;
}
} // namespace Server
