/*
 * Checks for each kind of money or points that it can be earned and then spent. A table pairs an
 * action that earns with a purchase that costs, both as functions that take a lord and return the
 * server's error code, 0 for success. Each row gets a lord of its own, who must fail to buy at
 * first and then earns once a day until the purchase succeeds. Rows don't share a lord, so what
 * one brings can't pay for another.
 */
#include "protocol/C2F_AddBattleground.h"
#include "protocol/C2F_ArenaApply.h"
#include "protocol/C2F_AttackExtremity.h"
#include "protocol/C2F_BeginWarBeastChallenge.h"
#include "protocol/C2F_BuyArenaItem.h"
#include "protocol/C2F_BuyBattlegroundAward.h"
#include "protocol/C2F_BuyExtremity.h"
#include "protocol/C2F_BuyWarBeas.h"
#include "protocol/C2F_ChallengeApply.h"
#include "protocol/C2F_ConsecrateTemple.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_ExchangeTreasures.h"
#include "protocol/C2F_GetFeifTask.h"
#include "protocol/C2F_GetGuaJiAward.h"
#include "protocol/C2F_GetSignEveryDay.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_SendBuyUserCard.h"
#include "protocol/C2F_SendUserCards.h"
#include "protocol/C2F_SettingSLGTitle.h"
#include "protocol/C2F_ShopBuyItem.h"
#include "protocol/C2F_Shopping_mall.h"
#include "protocol/C2F_StudyForgetTalent.h"
#include "protocol/C2F_UnionAddEio.h"
#include "protocol/C2F_UseShopCommodity.h"
#include "protocol/C2F_WuJiangExplore.h"
#include "protocol/C2U_BuyUnionShopItems.h"
#include "protocol/F2C_SendCardItemData.h"
#include "server/frame/Purse.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
using EarningsTest = ServerFixture;

/// Whoever adds a kind of money or points adds its row: what brings it, and the cheapest thing that takes it.
TEST_F(EarningsTest, AFewDaysOfWhateverIsEarnedBuySomething)
{
    constexpr int32_t badge = 16021, sword = 15602;
    // The request is copied into the function, because the temporary it was made from is gone by
    // the time a row is played.
    const auto asks = [](const auto& request) { return [=](Guest& lord) { return lord.Ask(request).error; }; };
    const auto heroOf = [](Guest& lord) { return lord.Player().Get<Heroes>().heroes.at(0).id; };
    const auto sends = [&](MarchType errand)
    {
        // Copies the errand, which is a parameter of the outer function and no longer exists when
        // the march is sent.
        return [=, this](Guest& lord)
        {
            return lord
                .Ask(C2F_HeroMoveTargetPos{.heroId = heroOf(lord),
                                           .type = static_cast<int32_t>(errand),
                                           .cityId = 1,
                                           .playerUid = Join("李白").Player().id})
                .error;
        };
    };
    const struct
    {
        // Names the row in failures and is also the name of the lord who plays it.
        const char* what;
        std::function<int32_t(Guest&)> earn, buy;
        int32_t purse = 0; // that he begins without
    } earnings[] = {
        {"金币", sends(MarchType::WorldAttMon), asks(C2F_ConsecrateTemple{}), kGold},
        {"水晶", asks(C2F_GetSignEveryDay{}), asks(C2F_UseShopCommodity{.itemId = 1, .num = 1}), kCrystal},
        {"点券", asks(C2F_GetSignEveryDay{}), asks(C2F_ShopBuyItem{.proId = 1, .num = 1}), kCoupon},
        {"贝壳", asks(C2F_GetFeifTask{.proId = 5}), asks(C2F_Shopping_mall{.proId = 21}), kConch},
        {"功勋", asks(C2F_GetGuaJiAward{}),
         [&](Guest& lord)
         {
             // The answer is dropped on purpose: this talent is asked for again at each attempt to
             // buy, and only the second one tells whether he had enough.
             lord.Ask(C2F_StudyForgetTalent{.proId = 101}); // takes none
             return lord.Ask(C2F_StudyForgetTalent{.proId = 102}).error;
         },
         kExploit},
        {"声望", sends(MarchType::PayAVisit), asks(C2F_SettingSLGTitle{.ownProId = 1}), kReputation},
        {"单挑", [&](Guest& lord) { return lord.Ask(C2F_ChallengeApply{.id = heroOf(lord)}).error; },
         asks(C2F_BuyArenaItem{.proId = 1})},
        {"竞技", [&](Guest& lord) { return lord.Ask(C2F_ArenaApply{.id = heroOf(lord)}).error; },
         asks(C2F_BuyArenaItem{.proId = 1})},
        {"极限", [&](Guest& lord) { return lord.Ask(C2F_AttackExtremity{.proId = 1, .heroId = heroOf(lord)}).error; },
         asks(C2F_BuyExtremity{.proId = 100})},
        {"战场", [&](Guest& lord) { return lord.Ask(C2F_AddBattleground{.heroId = heroOf(lord)}).error; },
         asks(C2F_BuyBattlegroundAward{.proId = 15602})},
        {"战兽",
         [&](Guest& lord) { return lord.Ask(C2F_BeginWarBeastChallenge{.proId = 111, .heroId = heroOf(lord)}).error; },
         asks(C2F_BuyWarBeas{.proId = 101})},
        {"探索",
         [&](Guest& lord)
         {
             // Exploring needs a card, so he buys the first one offered. The card's id comes in a
             // separate message, not in the answer to the purchase.
             const auto offered = lord.Ask(C2F_SendUserCards{}).cards.at(0);
             lord.Ask(C2F_SendBuyUserCard{.proId = offered.proid});
             return lord.Ask(C2F_WuJiangExplore{.id = lord.Take<F2C_SendCardItemData>().at(0).cardItem->id}).error;
         },
         asks(C2F_ExchangeTreasures{.proId = 1})},
        {"公会",
         [&](Guest& lord)
         {
             // Asked again on each turn with its answer ignored, since the union is there after
             // the first. The ten badges granted are just the ten given away, so the next turn
             // starts even.
             lord.Ask(C2F_CreateUnion{.name = "桃园"});
             Do([&] { Grant(lord.Player(), badge, 10); });
             return lord.Ask(C2F_UnionAddEio{.itemid = badge, .num = 10}).error;
         },
         asks(C2U_BuyUnionShopItems{.itemId = sword, .type = 1, .num = 1})}};
    for (const auto& [what, earn, buy, purse] : earnings)
    {
        SCOPED_TRACE(what);
        Guest& lord = Join(what);
        Do(
            [&]
            {
                Enrich(lord.Player(), 20);
                // Enrich has filled his purse, so all he owns of this kind is taken again. Rows
                // with 0 skip this, as he begins without their points.
                if (purse != 0) Charge(lord.Player(), purse, Owned(lord.Player(), purse));
            });
        // A copy, not a reference, taken while the hero is still unhurt and idle.
        const ZModel::HeroData rested = lord.Player().Get<Heroes>().heroes.at(0);
        // Without this check a thing that costs nothing would pass the loop below on its first
        // turn.
        EXPECT_NE(buy(lord), 0) << "for nothing";
        bool isBought = false;
        for (int32_t turn = 1; turn <= 50 && !isBought; ++turn)
        {
            // A day passes before each earning, so that daily attempts and rewards are there
            // again. The 20 minutes after it let marches and fights end.
            Skip(86'400);
            ASSERT_EQ(earn(lord), 0) << turn;
            Skip(1200);
            // Undoes wounds, losses and errands, so that the next turn isn't refused because of
            // the last. It has to wait until the errand is over.
            Do([&] { lord.Player().Get<Heroes>().heroes.at(0) = rested; });
            isBought = buy(lord) == 0;
        }
        EXPECT_TRUE(isBought);
    }
}
} // namespace Server
