/*
 * Checks what a lord may do with his profile: spend and earn gold and crystals, take a name, and
 * keep both over restarts. A test sends requests as a guest, then compares the replies and
 * messages with the profile on the running server. What is needed beforehand is set up inside Do,
 * which runs it as one piece of work on the server. After a restart the tests join again and read
 * the new player, since me and profile were taken from the server before it.
 */
#include "config/tables/ActivityTables.h"
#include "config/tables/ShopTables.h"
#include "engine/files/Settings.h"
#include "net/Envelope.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_ConsumeCrystal.h"
#include "protocol/C2F_CreateRole.h"
#include "protocol/C2F_DengJi.h"
#include "protocol/C2F_ReadData.h"
#include "protocol/C2F_RenameName.h"
#include "protocol/C2F_UseShopCommodity.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2G_ChangeUserData.h"
#include "protocol/C2G_GetTodayAddGold.h"
#include "protocol/C2G_MinusGold.h"
#include "protocol/C2G_UploadingPeople.h"
#include "protocol/S2C_InformPlayerFiefData.h"
#include "protocol/W2C_InformBarracksList.h"
#include "records/Purpose.h"
#include "server/rules/shops/Commodities.h"
#include "server/rules/unions/Unions.h"
#include "tests/server/ServerFixture.h"

namespace Server
{

namespace
{
constexpr int64_t kStrawHero = -5;

// Stands in for a hero that no record has, so that heroes' names can be tested without one.
// Setting isDone tells the sender that somebody knew the id.
void RenameStrawHero(Player&, const Rename& rename)
{
    if (rename.kind == Renamed::Hero && rename.id == kStrawHero) rename.isDone = true;
}
const Rules kStrawHeroRules = {Rule(RenameStrawHero, -1)};
} // namespace

class ProfileRulesTest : public ServerFixture
{
protected:
    static constexpr int32_t cityCard = 16023;

    ProfileRulesTest()
    {
        Do([&] { me.Player().profile->gold = 100'000; });
        Do([&] { me.Player().profile->crystal = 5000; });
    }

    Guest& me = Join();
    // Members are initialised in the order of declaration, so me has to stand before profile,
    // which is read from it. Both are ready when the constructor's body runs.
    const Profile& profile = *me.Player().profile;
};

TEST_F(ProfileRulesTest, EachWorldIsKnownByTheTimeWhenItBegan)
{
    const int32_t began = profile.gameTime;
    Skip(60);
    EXPECT_EQ(Join("李青").Player().profile->gameTime, began);
    Stop();
    std::filesystem::remove_all(folder / "world"); // its players are still there
    Start();
    EXPECT_EQ(Join("周行").Player().profile->gameTime, began);
    Stop();
    // Without the players too nothing remembers the old beginning, so a new and later one is set.
    std::filesystem::remove_all(folder.path);
    Start();
    EXPECT_GT(Join().Player().profile->gameTime, began);
}

TEST_F(ProfileRulesTest, WhatIsAskedUntilItIsHeardIsDoneOnce)
{
    const C2G_MinusGold payment{.gold = 500, .rpcId = -7};
    const int32_t gold = profile.gold;
    EXPECT_EQ(Join().Ask(payment).rpcId, -7);
    Restart();
    // The repeated request with the same rpcId gets a good reply as well, but the gold goes down
    // once, from 100,000 to 99,500. That it was paid has to outlast the restart.
    EXPECT_EQ(Join().Ask(payment).error, 0);
    EXPECT_EQ(Join().Player().profile->gold, gold - 500);
}

TEST_F(ProfileRulesTest, ACityOwesNothingForWhatCameBeforeItsFirstCount)
{
    // Adds 700 and returns the list of counted sums. Both calls add the same, so a single 700
    // after the second shows that the first one isn't made up for later.
    const auto counted = [&]
    {
        me.Ask(C2G_AddGold{.gold = 700, .state = Purpose::Ordinary});
        return me.Ask(C2F_ReadData{}).given;
    };
    EXPECT_EQ(counted(), std::vector<int64_t>{}) << "by a version of the game that didn't count";
    EXPECT_EQ(counted(), std::vector<int64_t>{700});
}

TEST_F(ProfileRulesTest, RefusesWithAMessageAndChangesNothing)
{
    const G2C_LoginGate before = profile;
    // Besides the error it expects exactly one message, the reply, so no news of a changed purse
    // went out. The comparison with the copy then shows that nothing stayed taken after the
    // refusal.
    const auto refusal = [&](MessageRef request)
    {
        me.received.clear();
        const SharedMessage reply = me.Ask(request);
        EXPECT_NE(*Envelope::Find<int32_t>(reply, Envelope::Error), 0);
        EXPECT_EQ(me.received.size(), 1u);
        EXPECT_TRUE(before == profile);
        return *Envelope::Find<std::string>(reply, Envelope::Message);
    };
    EXPECT_EQ(refusal(C2G_MinusGold{.gold = 100'001}), "142");
    EXPECT_EQ(refusal(C2G_MinusGold{.gold = -1}), kBadRequest);
    EXPECT_EQ(refusal(C2G_MinusGold{.gold = 1, .barrid = 77}), kBadRequest);
    // INT32_MIN has no positive counterpart in 32 bits, so a rule that merely turned the sign
    // round would overflow.
    EXPECT_EQ(refusal(C2G_AddGold{.gold = INT32_MIN, .state = Purpose::Ordinary}), kBadRequest);
    EXPECT_EQ(refusal(C2G_AddGold{.gold = 1, .state = Purpose::Imports}), kBadRequest);
    EXPECT_EQ(refusal(C2F_ConsumeCrystal{.num = 5001}), "1161");
    EXPECT_EQ(refusal(C2F_ConsumeCrystal{.num = INT32_MIN}), kBadRequest);
    EXPECT_EQ(refusal(C2G_UploadingPeople{.num = INT32_MAX}), kBadRequest);
    // These are the first two bytes of a letter that takes three in UTF-8, so the name is cut off
    // within a letter.
    EXPECT_EQ(refusal(C2G_ChangeUserData{.name = "\xE7\x8E", .state = 1}), "有非法字符");
    EXPECT_EQ(refusal(C2G_ChangeUserData{.name = "柳青川", .state = 1}), "这个名字已经有人用了");
    EXPECT_EQ(refusal(C2G_ChangeUserData{.state = 4, .unIndex = 40}), kBadRequest);
    EXPECT_EQ(refusal(C2F_RenameName{.state = Renamed::Lord}), "1293");
    EXPECT_EQ(refusal(C2F_RenameName{.state = 9, .name = "王"}), kBadRequest);
    EXPECT_EQ(refusal(C2F_CreateRole{.userName = "再来", .nationId = 1}), kBadRequest);
}

TEST_F(ProfileRulesTest, NobodyBeginsWhereAnotherHasMoved)
{
    const auto place = [this](const char* lord)
    {
        const Profile& city = *std::as_const(Join(lord).Player()).profile;
        return std::pair(city.x, city.y);
    };
    const auto first = place("李白"), second = place("杜甫");
    // The next cell in the line that the first two make: from x 100 and 130 it would be 160. A
    // third lord would come here if places simply went on at the same distance.
    const std::pair after{2 * second.first - first.first, first.second};
    Do([&, &lord = Join("李白").Player()] { std::tie(lord.profile->x, lord.profile->y) = after; });
    EXPECT_NE(place("屈原"), after);
}

TEST_F(ProfileRulesTest, ANameIsFreeUnlessItReadsLikeAnothers)
{
    Guest& zhao = Join("Zhaolord");
    // Four cards for the four names that succeed below, three in the list of fine ones and the
    // last. Refused names cost none, or the last would fail.
    Do([&] { Grant(me.Player(), cityCard, 4); });
    Do([&] { Grant(zhao.Player(), cityCard, 1); });
    const auto refusal = [](Guest& of, Renamed::Kind kind, const char* name)
    {
        return of.Ask(C2F_RenameName{.mid = kind == Renamed::Hero ? kStrawHero : 0, .state = kind, .name = name})
            .message;
    };
    for (const auto kind : {Renamed::Lord, Renamed::City, Renamed::Hero})
    {
        EXPECT_EQ(refusal(me, kind, " \u3000"), "1293");
        EXPECT_EQ(refusal(me, kind, "王\n安"), "有非法字符") << "a letter takes each line for something else";
    }
    // A name counts as taken whatever the case or width of its letters. The reserved words are
    // refused as whole names, so Ecosystem passes below.
    for (const char* taken : {"Zhaolord", "zhaoLORD", "Ｚｈａｏlord", "系统", "SYSTEM"})
        EXPECT_EQ(refusal(me, Renamed::Lord, taken), "这个名字已经有人用了") << taken;
    EXPECT_EQ(me.Ask(C2F_ApplyFriend{.strName = "zhaolord", .type = 1}).message, "") << "nobody else can be meant";
    for (const char* fine : {"Ecosystem", "趙雲😀", "“小白免”"})
        EXPECT_EQ(refusal(me, Renamed::Lord, fine), "") << fine;
    ASSERT_EQ(refusal(zhao, Renamed::Lord, "Qianlord"), "");
    EXPECT_EQ(refusal(me, Renamed::Lord, "Zhaolord"), "") << "he has another by now";

    const auto found = [&](Player& leader, const char* name) { Do([&] { FoundUnion(leader, name, ""); }); };
    found(me.Player(), "Dragon");
    EXPECT_THROW(found(zhao.Player(), "DRAGON"), Refusal);
}

TEST_F(ProfileRulesTest, TheFifthLevelBringsHarvestAll)
{
    constexpr int32_t harvestAll = 153;
    for (const int32_t level : {4, 5})
    {
        Do([&] { me.Player().profile->lv = level; });
        EXPECT_EQ(me.Player().Get<Commodities>().Of(harvestAll).flag, level == 5);
    }
}

TEST_F(ProfileRulesTest, TaxesAndExportsHaveOneLimitADayAndWhatWasSoldComesBesideIt)
{
    constexpr int32_t goldForCrystals = 34, limit = 5'000'000;
    const auto earn = [&](int32_t gold, Purpose::Gold state)
    {
        const int32_t before = profile.gold;
        const int32_t error = me.Ask(C2G_AddGold{.gold = gold, .state = state}).error;
        return std::pair(error == 0, profile.gold - before);
    };
    // This leaves 100 of the day's limit. Exports of 101 are refused whole, while ordinary income
    // of 101 is cut to 100, which uses up the rest.
    EXPECT_EQ(earn(limit - 100, Purpose::Exports), std::pair(true, limit - 100));
    EXPECT_EQ(earn(101, Purpose::Exports), std::pair(false, 0)) << "the goods go back";
    EXPECT_EQ(earn(101, Purpose::Ordinary), std::pair(true, 100));
    EXPECT_EQ(me.Ask(C2G_GetTodayAddGold{}).num, 0);

    // It is bought, and then taken out of the bag.
    for (int twice = 0; twice < 2; ++twice)
        ASSERT_EQ(me.Ask(C2F_UseShopCommodity{.itemId = goldForCrystals, .num = 3}).error, 0);
    constexpr int32_t firstLevelWithGold = 4;
    for (int32_t level = 1; level < firstLevelWithGold; ++level)
        ASSERT_EQ(me.Ask(C2F_DengJi{.proId = 10 * level + 1, .key = Settings::Text("tasks.key")}).lv, level + 1);
    Restart();
    const int32_t bought = 3 * ShopDataAsset::Instance().Find(goldForCrystals)->numble;
    const int32_t forTheLevel = up_levelAsset::Instance().Find(firstLevelWithGold)->award[0].num;
    Guest& again = Join();
    // The reply names the sum as unearned whether it was paid or not, so the purse has to tell.
    // The day's limit is used up, so whatever arrives comes beside it.
    const auto take = [&](int32_t gold, int32_t level)
    {
        const int32_t before = again.Player().profile->gold;
        const auto reply = again.Ask(C2G_AddGold{.gold = gold, .state = Purpose::Ordinary, .level = level});
        EXPECT_EQ(std::pair(reply.error, reply.unearned), std::pair(0, gold));
        return again.Player().profile->gold - before;
    };
    for (const auto& [gold, level] : {std::pair(bought, 0), {forTheLevel, firstLevelWithGold}})
    {
        EXPECT_EQ(take(gold, level), gold);
        EXPECT_EQ(take(gold, level), 0) << "it comes once";
    }
    // A day later the limit is free again, and still nothing comes: a level that was paid for
    // isn't turned into ordinary income.
    Skip(24 * 60 * 60);
    EXPECT_EQ(take(forTheLevel, firstLevelWithGold), 0) << "an older city rises to it again";
}

TEST_F(ProfileRulesTest, TellsTheNewPurseBeforeTheReplyAndNeverOverflows)
{
    Do([&] { me.Player().profile->gold = 1'999'999'999; });
    me.received.clear();
    EXPECT_EQ(me.Ask(C2G_AddGold{.gold = 100, .state = Purpose::Exports}).state, 10);
    EXPECT_EQ(me.TakeNames(), "G2C_ChangeRoleData G2C_AddGold");
    EXPECT_EQ(profile.gold, 2'000'000'000);
    // 65,536 times 65,536 is 2 to the 32nd, which would wrap to 0 in 32 bits and make the purchase
    // free. It has to be refused as too dear.
    EXPECT_THROW(Do([&] { Charge(me.Player(), {{kGold, 1 << 16}}, 1 << 16); }), Refusal);
}

TEST_F(ProfileRulesTest, ABarracksCityHasItsOwnGoldAndName)
{
    Do([&] { me.Player().Get<BarracksCities>().cities = {{.id = 5, .gold = 200}}; });
    EXPECT_NE(me.Ask(C2G_MinusGold{.gold = 201, .barrid = 5}).error, 0);
    me.Ask(C2G_MinusGold{.gold = 150, .barrid = 5});
    me.Ask(C2G_AddGold{.gold = 7, .state = Purpose::Ordinary, .barrid = 5});
    Do([&] { Grant(me.Player(), cityCard, 1); });
    me.Ask(C2F_RenameName{.mid = 5, .state = Renamed::City, .name = "别城"});
    // 200 - 150 + 7 = 57. The 201 asked for first was refused and took nothing.
    EXPECT_EQ(me.Take<W2C_InformBarracksList>().back().cityList.at(0),
              (ZModel::BarracksCity{.id = 5, .cityName = "别城", .gold = 57}));
    EXPECT_EQ(profile.gold, 100'000);
}

TEST_F(ProfileRulesTest, RenamesAndSellsAtTheTablesPrices)
{
    const G2C_ChangeUserData hero = me.Ask(C2G_ChangeUserData{.name = "草人", .state = 2, .heroId = kStrawHero});
    EXPECT_EQ(hero.heroId, kStrawHero);
    EXPECT_EQ(hero.heroName, "草人");
    Do([&] { Grant(me.Player(), cityCard, 1); });
    me.Ask(C2F_RenameName{.state = Renamed::Lord, .name = "王平"});
    EXPECT_EQ(me.Ask(C2F_RenameName{.state = Renamed::Lord, .name = "王安石"}).message, "1697")
        << "a card is for one name";
    EXPECT_EQ(me.Take<S2C_InformPlayerFiefData>().back(), (S2C_InformPlayerFiefData{.att = 1, .str = "王平"}));

    // 3,000 and 100 crystals are paid on the first turn, and 1,900 must be left after both.
    for (int again = 0; again < 2; ++again) // the second time costs nothing
    {
        me.Ask(C2G_ChangeUserData{.state = 3});
        EXPECT_EQ(me.Ask(C2G_ChangeUserData{.state = 4, .unIndex = 1}).unIndex, 2);
        EXPECT_EQ(profile.crystal, 5000 - 3000 - 100);
    }
    EXPECT_EQ(me.Ask(C2G_ChangeUserData{.state = 5}).unIndex, 1);
}

TEST_F(ProfileRulesTest, CountsThePeopleOfTheHousesAndThoseWithout)
{
    EXPECT_EQ(profile.maxPeople, 28);
    // The number sent is that of the houses alone, and the reply adds the 28 from before: 120 + 28
    // = 148.
    EXPECT_EQ(me.Ask(C2G_UploadingPeople{.num = 120}).num, 148);
    Restart();
    EXPECT_EQ(Join().Take<G2C_LoginGate>().at(0).maxPeople, 148);
}

/// By another one his device would take the server for another, and put his city away.
TEST_F(ProfileRulesTest, KeepsTheMarkOfTheCityWhicheverFileIsDamaged)
{
    const auto markOf = [&](const char* name) { return Join(name).Take<G2C_LoginGate>().at(0).mark; };
    const int64_t id = me.Player().id, mark = markOf("王安");
    EXPECT_NE(mark, markOf("李平"));
    // The files aren't mended between the turns, so later turns start with whatever the server
    // made of the earlier damage.
    for (const char* file : {"Account.json", "Profile.json", "Dealings.json"})
    {
        Stop();
        Files::Write(folder / fmt::format("players/{}/{}", id, file), "{");
        Start();
        EXPECT_EQ(Join().Player().id, id);
        EXPECT_EQ(markOf("王安"), mark) << file;
    }
}
} // namespace Server
