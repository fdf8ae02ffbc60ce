/*
 * Tests the union rules by sending the server the same requests a client would send, without
 * windows. The fixture founds a union with land, a member, his plot and a house, and the tests
 * start from there. Requests go through Ask, the server's state is changed directly inside Do,
 * Skip lets the server's time pass, and Take fetches what a guest was sent unasked. Take also
 * empties that list, so several tests call it once beforehand to drop older news. Leave, Restart,
 * Stop and Start show what survives without the player or the running server.
 */
#include "common/Studies.h"
#include "config/tables/UnionTables.h"
#include "config/tables/WorldTables.h"
#include "protocol/C2F_AmendUnionNotice.h"
#include "protocol/C2F_ApplyUnion.h"
#include "protocol/C2F_ApplyUnionMembers.h"
#include "protocol/C2F_ApplyUnionMemberState.h"
#include "protocol/C2F_BuyUnionLand.h"
#include "protocol/C2F_ChangeHuiZang.h"
#include "protocol/C2F_ChangeUinonFlag.h"
#include "protocol/C2F_ChangeUnionBuild.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_CreateUnionBuild.h"
#include "protocol/C2F_CreateUnionTerritory.h"
#include "protocol/C2F_CUpLevelUnionBuildins.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/C2F_DeleteUnionBuildins.h"
#include "protocol/C2F_DiangNumDeal.h"
#include "protocol/C2F_DismissalSoldier.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_EnterTranscriptCity.h"
#include "protocol/C2F_GetUnionBuildList.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_MoveUnionBuild.h"
#include "protocol/C2F_NationMiracleWarList.h"
#include "protocol/C2F_OpenTranscriptCity.h"
#include "protocol/C2F_OpenTranscriptCityToPlayer.h"
#include "protocol/C2F_QuatUnion.h"
#include "protocol/C2F_RemoveUnionMember.h"
#include "protocol/C2F_SendMail.h"
#include "protocol/C2F_SetRoleResData.h"
#include "protocol/C2F_SettingOfficialPost.h"
#include "protocol/C2F_SlgMailData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_StudyUnionTechnology.h"
#include "protocol/C2F_TranscriptCityDoudueAward.h"
#include "protocol/C2F_UnionAddEio.h"
#include "protocol/C2F_UnionHaveMiracle.h"
#include "protocol/C2F_UnionInfo.h"
#include "protocol/C2F_UnionList.h"
#include "protocol/C2F_UnionUpLv.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2G_RequestQuitBalltefield.h"
#include "protocol/C2R_AddMillItem.h"
#include "protocol/C2U_BuyUnionShopItems.h"
#include "protocol/C2U_UnionShopItems.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/F2C_InformDissolveUnion.h"
#include "protocol/F2C_PlayerAddUnion.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/W2C_InformSoldierAtt.h"
#include "protocol/W2C_TranscriptCityDamage.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/shops/Commodities.h"
#include "server/rules/trade/Market.h"
#include "server/rules/unions/Unions.h"
#include "tests/server/ServerFixture.h"
#include "trade/MarketRules.h"
#include "world/MarchType.h"

namespace Server
{
namespace
{
/// 刘备 leads a union with land, in which 张飞 owns the plot 540,960 with a house on it.
class UnionRulesTest : public ServerFixture
{
protected:
    UnionRulesTest()
    {
        // The order matters: the land must exist before a plot is bought, and the member must be
        // accepted before he can buy one. The house comes last, as it stands on his plot.
        for (const char* name : {"刘备", "张飞"}) Do([&player = Join(name).Player()] { Enrich(player, 20); });
        Leader().Ask(C2F_CreateUnion{.name = "桃园"});
        Leader().Ask(C2F_CreateUnionTerritory{});
        Member().Ask(C2F_ApplyUnion{.name = "桃园"});
        Leader().Ask(C2F_ApplyUnionMemberState{.state = 1, .uid = Member().Player().id});
        Member().Ask(C2F_BuyUnionLand{.x = 540, .y = 960});
        // A refused house has no point, so value() throws here and the test stops at its setup
        // instead of running on with an id of 0.
        house = Member().Ask(C2F_CreateUnionBuild{.buildId = 6001, .x = 540, .y = 960}).point.value().id;
    }
    // Joining under a name that is present gives the same guest. After Leave it brings him back,
    // so a mere call of Leader() or Member() can be a return to the game.
    Guest& Leader() { return Join("刘备"); }
    Guest& Member() { return Join("张飞"); }

    int64_t house = 0;
};

TEST_F(UnionRulesTest, WhatTheWindowsWouldNotAskIsRefused)
{
    // EXPECT_NE is a statement and can't stand in a fold expression, so a small lambda wraps it
    // for each request. The type's name in the message tells which one of the long list was
    // accepted.
    const auto refuses = [](Guest& who, const auto&... requests)
    { ([&] { EXPECT_NE(who.Ask(requests).error, 0) << typeid(requests).name(); }(), ...); };
    const int64_t leader = Leader().Player().id, member = Member().Player().id;
    // An ordinary member. He may not do what belongs to the leader or an officer, join or found a
    // second union, or build off his plot. Negative amounts are refused as well. The requests
    // share one union, so an accepted one, such as the dissolution, would change what the later
    // ones meet.
    refuses(Member(), C2F_DissolveUnion{}, C2F_SendMail{.theme = "x", .isUnion = true},
            C2F_RemoveUnionMember{.memId = leader}, C2F_ChangeHuiZang{.uid = member}, C2F_AmendUnionNotice{.str = "x"},
            C2F_ChangeUinonFlag{.flagId = 1011}, C2F_OpenTranscriptCity{}, C2F_CUpLevelUnionBuildins{.type = 1},
            C2F_CreateUnion{.name = "梅园"}, C2F_ApplyUnion{.name = "镇岳盟"}, C2F_BuyUnionLand{.x = 510, .y = 990},
            C2F_BuyUnionLand{.x = 541, .y = 960}, C2F_CreateUnionBuild{.buildId = 6001, .x = 500, .y = 990},
            C2F_CreateUnionBuild{.buildId = 6018, .x = 541, .y = 961},
            C2F_CreateUnionBuild{.buildId = 2001, .x = 550, .y = 960, .id = 7},
            C2F_ChangeUnionBuild{.id = house, .buildId = 6018}, C2F_MoveUnionBuild{.id = house, .x = 570, .y = 990},
            C2F_SetRoleResData{.proId = 10001, .num = 5}, C2F_StudyUnionTechnology{.type = 1, .sType = 1},
            C2U_BuyUnionShopItems{.itemId = 16701, .type = 4, .num = -1}, C2F_UnionAddEio{.itemid = 16021, .num = -1});
    // The leader has limits too: he can't quit his own union, make its land twice, or sell or pull
    // down what belongs to a member.
    refuses(
        Leader(), C2F_QuatUnion{}, C2F_CreateUnionTerritory{}, C2F_BuyUnionLand{.x = 540, .y = 960},
        C2F_DeleteUnionBuildins{.id = house}, C2F_DiangNumDeal{.uid = member, .num = -5}, C2F_UnionUpLv{},
        C2F_ChangeHuiZang{.uid = 9001}, C2F_CreateUnionBuild{.buildId = 36001, .x = 500, .y = 990},
        C2F_CreateUnionBuild{.buildId = 5005, .x = 505, .y = 985}, // the walls of each member's city would rise
        C2F_CreateUnionBuild{.buildId = 6001, .x = 505, .y = 985, .id = 1'500'000'000}); // members know another by it
    // He is in no union, and unlike the founders in other tests he hasn't been enriched.
    refuses(Join("曹操"), C2F_UnionInfo{}, C2F_CreateUnion{.name = "魏"}, C2F_ApplyUnion{.name = "蜀"});
}

TEST_F(UnionRulesTest, NobodyMovesMoreOntoTheCommonLandThanMayStandThere)
{
    constexpr int32_t most = 20;
    Leader().Ask(C2F_BuyUnionLand{.x = 570, .y = 990});
    const auto build = [&](int x, int y)
    { return Leader().Ask(C2F_CreateUnionBuild{.buildId = 6001, .x = x, .y = y}); };
    int built = 0;
    // Two diagonal lines of 13 places give 26 attempts, from 498,978 to 522,1002 and from 494,982
    // to 518,1006. Exactly 20 may succeed.
    for (const int row : {0, 4})
        for (int at = -12; at < 14; at += 2) built += build(510 + at - row, 990 + at + row).error == 0;
    ASSERT_EQ(built, most);
    // His own plot still takes a house although the common land is full, so the limit counts the
    // common land apart.
    const auto own = build(570, 990);
    ASSERT_EQ(own.message, "");
    // On both lines y - x is 480 or 488, while here it is 472, so no house from the loop has this
    // place. The message proves that the limit is the reason, and that moving is held to it as
    // much as building.
    EXPECT_EQ(Leader().Ask(C2F_MoveUnionBuild{.id = own.point->id, .x = 510, .y = 982}).message, "建造数量已达上限");
}

TEST_F(UnionRulesTest, WhoJoinsTheLordsLosesHisPlotButNotWhatHePaid)
{
    // The plot has to come back from what was saved, not from memory, before its loss means
    // anything.
    Restart();
    EXPECT_EQ(Leader().Ask(C2F_GetUnionBuildList{.x = 540, .y = 960}).points.size(), 1u);
    // Read after the first plot was paid for. The same balance after he has bought a second one in
    // another union shows that he doesn't pay twice, and that his coins go with him.
    const int32_t coins = Member().Ask(C2F_UnionInfo{}).ownMoney;
    Member().Ask(C2F_QuatUnion{});
    Member().Ask(C2F_ApplyUnion{.name = "镇岳盟"});
    Skip(3); // until its leader has answered
    EXPECT_EQ(Member().Take<F2C_PlayerAddUnion>().size(), 1u);
    EXPECT_TRUE(Leader().Ask(C2F_GetUnionBuildList{.x = 540, .y = 960}).points.empty());
    EXPECT_EQ(Member().Ask(C2F_BuyUnionLand{.x = 60, .y = 60}).error, 0);
    EXPECT_EQ(Member().Ask(C2F_UnionInfo{}).ownMoney, coins);
}

TEST_F(UnionRulesTest, WhoAsksTheLordsWhileTheirUnionIsFullMayAskAgain)
{
    Member().Ask(C2F_QuatUnion{});
    for (const bool isFull : {true, false})
    {
        // The level decides how many members fit: at -4 there is no room, at 5 there is. The
        // application itself is taken without a message in both rounds; what differs is whether he
        // is in the union three seconds later. The second round also shows that the first
        // application doesn't block a new one.
        Do([&] { server->realm.Get<Unions>().all.at("镇岳盟").info.lv = isFull ? -4 : 5; });
        EXPECT_EQ(Member().Ask(C2F_ApplyUnion{.name = "镇岳盟"}).message, "");
        Skip(3);
        EXPECT_EQ(FindUnion(Member().Player()) == nullptr, isFull);
    }
}

TEST_F(UnionRulesTest, WhoJoinsTheLordsIsTheirDeputyAndTheUnionRises)
{
    Member().Ask(C2F_QuatUnion{});
    // A leader can't quit, so he has to dissolve his union before he can apply elsewhere.
    Leader().Ask(C2F_DissolveUnion{});
    for (Guest* each : {&Member(), &Leader()})
    {
        each->Ask(C2F_ApplyUnion{.name = "镇岳盟"});
        Skip(3);
    }
    // Rank 0 replaces the one he got on joining, and the restart has to give him the deputy's
    // rights again. The two requests after it are of kinds that an ordinary member is refused in
    // the first test.
    Do([&] { UnionOf(Member().Player()).members.at(Member().Player().id) = 0; }); // he joined an earlier version's
    Restart();
    EXPECT_EQ(Member().Ask(C2F_CUpLevelUnionBuildins{.type = UnionHallKind::Council}).message, "");
    EXPECT_EQ(Leader().Ask(C2F_OpenTranscriptCity{}).message, "");

    const int32_t level = Member().Ask(C2F_UnionInfo{}).lv;
    // Nobody asks for this rise: with the experience in place, a day's passing is enough, and it
    // brings one level, not more.
    Do([&] { UnionOf(Member().Player()).info.exp = 25'000; });
    Skip(24 * 3600);
    EXPECT_EQ(Leader().Ask(C2F_UnionInfo{}).lv, level + 1);
    EXPECT_EQ(Leader().Ask(C2F_AmendUnionNotice{.str = "x"}).message, "");
}

TEST_F(UnionRulesTest, ASiegeBeginsWithItsFirstWaveWhateverTheLastOneHadReached)
{
    // The same hero goes in four times, so he needs troops enough to outlast the earlier waves.
    Do([&] { Member().Player().Get<Heroes>().heroes[0].soldierList = {{20007, 90'000, 1}, {20008, 90'000, 2}}; });
    // Waits until no battle is running, sends the hero in and returns the new battle's subject,
    // which is the number of its wave. The wait comes first, since he can't be sent while he still
    // fights.
    const auto meetsWave = [&]
    {
        while (!RunningBattles(server->realm).empty()) Skip(5);
        const int64_t hero = std::as_const(Member().Player()).Get<Heroes>().heroes[0].id;
        EXPECT_EQ(Member().Ask(C2F_EnterTranscriptCity{.heroId = hero}).message, "");
        return RunningBattles(server->realm).back().subject;
    };
    ASSERT_EQ(Leader().Ask(C2F_OpenTranscriptCity{}).error, 0);
    const int64_t end = Leader().Ask(C2F_UnionInfo{}).weiChengEndTime;
    EXPECT_EQ(meetsWave(), 1);
    EXPECT_EQ(meetsWave(), 2);
    while (!RunningBattles(server->realm).empty()) Skip(5);
    // Leaves five seconds of the siege: with 1000 seconds to go, 995 are skipped. The third wave
    // thus starts just before the end, and its battle can outlast the siege. The ten seconds below
    // pass the end, and the next siege must still count from 1.
    Skip(static_cast<double>(end - Now() - 5));
    EXPECT_EQ(meetsWave(), 3);
    Skip(10);
    ASSERT_EQ(Leader().Ask(C2F_OpenTranscriptCity{}).error, 0);
    EXPECT_EQ(meetsWave(), 1);
}

TEST_F(UnionRulesTest, WhoWasAwayReadsThatHeIsInOrOutOrLeadsIt)
{
    const int64_t uid = Member().Player().id;
    // Gives the content of the first mail listed, or an empty text if there is none. Asking as
    // Member() brings him back if he had left, so each event below needs its own Leave to find him
    // away.
    const auto latest = [&]
    {
        const auto mails = Member().Ask(C2F_SlgMailDatas{.index = 1}).datas;
        return mails.empty() ? "" : Member().Ask(C2F_SlgMailData{.id = mails[0].id}).data->content;
    };
    EXPECT_EQ(latest(), "") << "he was told";
    Leave("张飞");
    Leader().Ask(C2F_RemoveUnionMember{.memId = uid});
    EXPECT_EQ(latest(), "1863");
    Member().Ask(C2F_ApplyUnion{.name = "桃园"});
    // He applies while present and leaves before the answer, so acceptance reaches him by mail. In
    // the fixture he was there when accepted, which is why the first check finds no mail.
    Leave("张飞");
    Leader().Ask(C2F_ApplyUnionMemberState{.state = 1, .uid = uid});
    EXPECT_EQ(latest(), "1859");
    Leave("张飞");
    Leader().Ask(C2F_ChangeHuiZang{.uid = uid});
    EXPECT_EQ(latest(), "你现在是公会的会长");
    // He is the leader now and hands the post back. The receiver is present and gets a tip.
    Member().Ask(C2F_ChangeHuiZang{.uid = Leader().Player().id});
    EXPECT_EQ(Leader().Take<G2C_SendShowTips>().size(), 1u) << "who is there hears it at once";
    Leave("张飞");
    Leader().Ask(C2F_DissolveUnion{});
    EXPECT_TRUE(Leader().Take<F2C_InformDissolveUnion>().empty()) << "the answer tells him";
    // A month goes by before he reads it, so the news must not expire while he is away.
    Skip(30 * 24 * 3600);
    EXPECT_EQ(latest(), "1861") << "however long he was away";
}

TEST_F(UnionRulesTest, WhoIsThereHearsWhenAnotherMemberComesOrGoes)
{
    // Returns the number of members online from the latest news, or 0 if none came since the last
    // call.
    const auto told = [&]
    {
        const auto news = Leader().Take<F2C_UnionInfo>();
        return news.empty() ? 0 : news.back().onLingPeople;
    };
    // Drops the news that the fixture's setup caused.
    told();
    Leave("张飞");
    Skip(1);
    EXPECT_EQ(told(), 1);
    // The call alone brings him back, and the count goes from 1, the leader himself, to 2.
    Member();
    EXPECT_EQ(told(), 2);
}

TEST_F(UnionRulesTest, WhoAppliesLaterStandsBelow)
{
    // They join in one order and apply in the other, so a list sorted by arrival or by id wouldn't
    // pass by chance.
    Join("关羽");
    Join("赵云");
    for (const char* name : {"赵云", "关羽"})
    {
        Join(name).Ask(C2F_ApplyUnion{.name = "桃园"});
        // Puts a second between the two applications, so that their times differ.
        Skip(1);
    }
    EXPECT_EQ(Leader().Ask(C2F_ApplyUnionMembers{}).members.at(0).name, "赵云");
}

TEST_F(UnionRulesTest, AUnionIsFoundByAPartOfItsNameInCapitalsOrNot)
{
    Guest& founder = Join("Arthur");
    Do([&] { Enrich(founder.Player(), 20); });
    founder.Ask(C2F_CreateUnion{.name = "Peach Garden"});
    // The piece runs across the space and differs in its capitals. One result means that 桃园, which
    // also exists, was filtered out.
    const auto found = Member().Ask(C2F_UnionList{.name = "peach g"}).unions;
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].name, "Peach Garden");
}

TEST_F(UnionRulesTest, AMemberWhoseFilesWereLostHoldsUpNobody)
{
    const C2F_UnionAddEio gift{.itemid = 16021, .num = 1};
    // The union still lists him, while his profile no longer knows of it. A gift by the leader
    // must get through all the same.
    Do([&] { Member().Player().profile->unionName.clear(); }); // as it begins anew
    EXPECT_EQ(Leader().Ask(gift).error, 0);
    const auto lose = [this](int64_t id)
    {
        // The server is stopped before the folder goes, so that it neither holds the player in
        // memory nor writes him back. The id is passed in because it has to be read while he is
        // still loaded.
        Stop();
        std::filesystem::remove_all(folder / "players" / std::to_string(id));
        Start();
    };
    lose(Member().Player().id);
    EXPECT_EQ(Leader().Ask(gift).error, 0);
    // Now both members' files are gone. The old union must give up its name, or the newcomer
    // couldn't found another 桃园.
    lose(Leader().Player().id);
    Guest& other = Join("曹操");
    Do([&] { Enrich(other.Player(), 20); });
    EXPECT_EQ(other.Ask(C2F_CreateUnion{.name = "桃园"}).error, 0);
}

TEST_F(UnionRulesTest, WhoGivesAllHisTokensKeepsThoseThatAreTooManyForToday)
{
    // A token counts for 250 of the ore a member may give per day, so aDay is the number of tokens
    // that fills the day.
    constexpr int32_t token = 16021, aDay = Membership::orePerDay / 250;
    Player& member = Member().Player();
    const int64_t held = Owned(member, token);
    const C2F_UnionAddEio all{.itemid = token, .num = static_cast<int32_t>(held)};
    // Without a surplus the test would show nothing. If he holds 5 more than aDay and offers the
    // lot, aDay are taken, 5 stay, and nothing is left to give today, so the second offer is
    // refused.
    ASSERT_GT(held, aDay);
    EXPECT_EQ(Member().Ask(all).donateNum, 0);
    EXPECT_EQ(Owned(member, token), held - aDay);
    EXPECT_NE(Member().Ask(all).error, 0);
}

TEST_F(UnionRulesTest, BothSidesSeeTheWarForAMiracle)
{
    const City_TradeProperty& miracle = City_TradeAsset::Instance().GetProperty(1051);
    Guest& rival = Join("曹操");
    Do(
        [&]
        {
            // One more than the leader's nation, so the two sides surely differ.
            rival.Player().profile->nationId = Leader().Player().profile->nationId + 1;
            Enrich(rival.Player(), 1);
            FoundUnion(rival.Player(), "铜雀台", "");
            // The leader's heroes are set down at the miracle, in the state of a mass attack,
            // instead of marching there. After the hours skipped below his union holds it, and the
            // rival's declaration makes him the defender.
            for (ZModel::HeroData& hero : Leader().Player().Get<Heroes>().heroes)
            {
                hero.state = static_cast<int32_t>(HeroState::MassAttackMiracle);
                hero.x = miracle.x;
                hero.y = miracle.y;
            }
        });
    // Returns the latest tip since the last call; the member gets it, though others declare the
    // war.
    const auto news = [&]
    {
        const auto tips = Member().Take<G2C_SendShowTips>();
        return tips.empty() ? "" : tips.back().content;
    };
    EXPECT_EQ(Leader().Ask(C2F_DeclareWarMiracle{.cityId = 1051}).error, 0);
    EXPECT_TRUE(news().starts_with("你们将进攻{0}"));
    EXPECT_EQ(Member().Ask(C2F_UnionHaveMiracle{}).warCityId, 1051);
    Skip(4 * 3600); // troops could come from far
    ASSERT_EQ(rival.Ask(C2F_DeclareWarMiracle{.cityId = 1051}).error, 0);
    EXPECT_TRUE(news().starts_with("{0}将遭到进攻"));
    EXPECT_EQ(Member().Ask(C2F_UnionHaveMiracle{}).fangTotalMir, 1);
    // Both sides get the same single war, with the defending union's name and the attacker's
    // nation. Only the type differs: 0 for the attacker, 1 for the defender.
    for (Guest* side : {&rival, &Member()})
    {
        const auto wars = side->Ask(C2F_NationMiracleWarList{}).infos;
        ASSERT_EQ(wars.size(), 1u);
        EXPECT_EQ(std::tuple(wars[0].unionName, wars[0].byNation, wars[0].type),
                  std::tuple("桃园", rival.Player().profile->nationId, side == &rival ? 0 : 1));
    }
}

TEST_F(UnionRulesTest, OfficersAndTheEliteDeclareWarOnMiracles)
{
    const C2F_DeclareWarMiracle war{.cityId = 1051};
    Player& member = Member().Player();
    const C2F_HeroMoveTargetPos march{.heroId = member.Get<Heroes>().heroes.at(0).id,
                                      .type = static_cast<int32_t>(MarchType::MassAttackMiracle),
                                      .cityId = war.cityId};
    EXPECT_EQ(Join("曹操").Ask(war).message, "加入公会后才能向奇迹宣战。");
    // Marching on a miracle without a declared war needs the same rank as declaring it, so both
    // requests get the same answer.
    for (const std::string& answer : {Member().Ask(war).message, Member().Ask(march).message})
        EXPECT_EQ(answer, "会长、副会长和精英才能向奇迹宣战。");
    Leader().Ask(C2F_SettingOfficialPost{.state = 2, .uid = member.id});
    EXPECT_EQ(Member().Ask(war).message, "");
    // The test counts on the repeated request taking the post away again. Only then does the march
    // show that an ordinary member may join a declared war.
    Leader().Ask(C2F_SettingOfficialPost{.state = 2, .uid = member.id});
    EXPECT_EQ(Member().Ask(march).message, "") << "it is declared, so everybody may join";
}

TEST_F(UnionRulesTest, WhatAMemberHasStudiedStaysHis)
{
    Player& member = Member().Player();
    // A technology's state matches the request's type. The union's level sets how far a member can
    // study: five steps in the first, one in the second.
    Do([&] { UnionOf(member).technologies = {{.state = 2, .lv = 5, .stype = 3}, {.state = 1, .lv = 1, .stype = 1}}; });
    for (int32_t level = 0; level < 5; ++level)
        EXPECT_EQ(Member().Ask(C2F_StudyUnionTechnology{.type = 2, .sType = 3}).error, 0);
    const auto raises = [&](UnionSkill skill) { return PercentOf(member, skill); };
    // Five levels of trade give 10, two percent each. Attack stays at 0, as the union having it
    // isn't enough: he must study it himself.
    EXPECT_EQ(std::tuple(raises(UnionSkill::Trade), raises(UnionSkill::Attack)), std::tuple(10, 0));

    // Adds up the percentages for soldiers in the latest message. A study has to come right
    // before, as back() needs at least one message.
    const auto toldOfSoldiers = [&]
    {
        int32_t percent = 0;
        const auto told = Member().Take<W2C_InformSoldierAtt>();
        for (const auto& gift : told.back().datas)
            if (gift.useType == Studies::allInPercent) percent += gift.num;
        return percent;
    };
    EXPECT_EQ(Member().Ask(C2F_StudyUnionTechnology{.type = 1, .sType = 1}).error, 0);
    EXPECT_EQ(toldOfSoldiers(), 2);
    Member().Ask(C2F_QuatUnion{});
    // Two days after he quit the bonus is unchanged, so neither leaving nor time takes it away.
    Skip(48 * 3600);
    EXPECT_EQ(raises(UnionSkill::Trade), 10)
        << "an expelled member's army would be weaker one evening, and nobody told him";
}

TEST_F(UnionRulesTest, EachLevelOfATechnologyGivesWhatItsTextSays)
{
    for (const uniontechnologyProperty& row : uniontechnologyAsset::Instance().ProList)
        Do(
            [&, &member = Member().Player()]
            {
                member.Get<Membership>().studied = {{.state = row.type, .stype = row.stype, .ownLv = row.lv}};
                // Three studies to a type: type 1 with stype 1 gives 0, type 2 with stype 3 gives
                // 5.
                const UnionSkill skill{3 * (row.type - 1) + row.stype - 1};
                const int32_t figure = skill == UnionSkill::Defence ? 0 : 100; // armour counts on top of 100
                // Starting from 100, the gain equals the percentage: 110 - 100 is the 10 that the
                // text must name. Defence starts from 0, because its gain is added as points.
                const int32_t gained = Improved(member, skill, figure) - figure;
                EXPECT_NE(row.describe.find(fmt::format("提高{}%", gained)), std::string::npos) << row.describe;
            });
}

TEST_F(UnionRulesTest, EachStudyOfSoldiersWinsFightsAgainstAnEqual)
{
    Player &leader = Leader().Player(), &member = Member().Player();
    const auto victories = [&]
    {
        int32_t won = 0;
        Do(
            [&]
            {
                const ZModel::HeroData& own = leader.Get<Heroes>().heroes[0];
                ZModel::HeroData& equal = member.Get<Heroes>().heroes[0];
                const int64_t id = equal.id;
                // The member's hero becomes a copy of the leader's, made anew for each count, so
                // the armies are equal. He keeps his own id, since the combat names each hero by
                // lord and id. What the leader has studied lies in his Membership and isn't copied
                // along.
                equal = own;
                equal.id = id;
                for (int32_t fight = 0; fight < 100; ++fight)
                {
                    Combat combat(server->realm, {.armies = {{1, leader.id, own.id}, {2, member.id, id}}});
                    for (Fighter& fighter : combat.fighters) fighter.fortune = 100; // luck would hide a part of it
                    combat.RunUntil(180'000);
                    // A fight that is undecided when the time is up doesn't count as won.
                    won += combat.winner == 1;
                }
            });
        return won;
    };
    const int32_t unstudied = victories();
    for (const int32_t study : {1, 2, 3})
    {
        // Replaces the whole list, so that one study works at a time. With 50 victories unstudied,
        // 71 of 100 are needed, more than chance should bring.
        Do([&] { leader.Get<Membership>().studied = {{.state = 1, .stype = study, .ownLv = 10}}; });
        EXPECT_GT(victories(), unstudied + 20) << study;
    }
}

TEST_F(UnionRulesTest, TheLandYieldsNoMoreThanItsBuildingsCan)
{
    constexpr int32_t mill = 6020, clayPit = 6025, meal = 10009, clay = 10019;
    Player& member = Member().Player();
    // Tells for meal and for clay whether the delivery was accepted; the two go by different
    // requests.
    const auto store = [&](int32_t meals, int32_t clays)
    {
        return std::pair(Member().Ask(C2R_AddMillItem{.itemId = meal, .num = meals}).error == 0,
                         Member().Ask(C2F_SetRoleResData{.proId = clay, .num = clays}).error == 0);
    };
    EXPECT_EQ(store(1, 1), std::pair(false, false)) << "without a mill and a pit";
    Do(
        [&]
        {
            for (const int32_t row : {mill, clayPit})
                UnionOf(member).buildings.push_back({.id = row, .buidlId = row, .uid = member.id});
            member.Get<Membership>().studied = {{.state = 2, .stype = 2, .ownLv = 10}}; // the crafts
        });
    // Modest amounts pass, while the excessive ones after them are refused whole. Had a part of
    // those been stored, the count of bundles below would be higher.
    EXPECT_EQ(store(100, 24), std::pair(true, true));
    EXPECT_EQ(store(100'000, 1'000'000), std::pair(false, false));
    EXPECT_EQ(store(150, 24), std::pair(true, true));
    // Several goods on the market can carry the same item, so their numbers are added up.
    const auto held = [&](int32_t itemId)
    {
        int32_t number = 0;
        for (const ShopDataProperty* good : MarketRules::Goods())
            if (good->item_id == itemId) number += member.Get<Commodities>().Of(good->ID32()).number;
        return number;
    };
    // 100 and 150 meals were accepted; 250 and a fifth more make 300, which is 6 bundles of 50.
    EXPECT_EQ(held(meal), 6) << "bundles of 50, with the fifth that his studies add";

    Do([&] { member.Get<Membership>().studied[0].ownLv = 1; });
    // Counts bundles and loose pieces together, so it doesn't matter when loose ones are packed
    // into a bundle.
    const auto pieces = [&] { return 50 * held(clay) + member.Get<LooseGoods>().goods.at(clay); };
    const int32_t before = pieces();
    // At level 1 a piece brings 1.02. Rounding each delivery down would lose the gain, so the
    // fraction has to be carried on: 50 pieces make 51.
    for (int32_t i = 0; i < 50; ++i) store(0, 1);
    EXPECT_EQ(pieces() - before, 51) << "a fiftieth more, though it comes by the piece";
}

TEST_F(UnionRulesTest, AHigherAltarBringsMoreCoinsAndAHigherMarketMoreWares)
{
    constexpr int32_t token = 16020, supplies = 3;
    Player& member = Member().Player();
    // Sets both halls to the level, then returns the coins that one token brings and the stock of
    // the first ware among the supplies. Each call gives a token away.
    const auto see = [&](int32_t level)
    {
        Do(
            [&]
            {
                Union& own = UnionOf(member);
                own.halls[UnionHallKind::Altar].buildLv = own.halls[UnionHallKind::Market].buildLv = level;
            });
        const int32_t coins = member.Get<Membership>().coins;
        return std::pair(Member().Ask(C2F_UnionAddEio{.itemid = token, .num = 1}).momey - coins,
                         Member().Ask(C2U_UnionShopItems{.type = supplies}).items.at(0).num);
    };
    std::map<int32_t, uint32_t> before;
    for (int32_t level = 0; level <= 10; ++level)
    {
        see(level);
        // The stock of each ware must grow with every level. exchange stores the new number and
        // returns the one before; a ware not seen yet starts at 0, so even at level 0 there must
        // be something to buy.
        for (int32_t shelf = 1; shelf <= 5; ++shelf)
            for (const auto& ware : Member().Ask(C2U_UnionShopItems{.type = shelf}).items)
                EXPECT_GT(ware.num, std::exchange(before[ware.itemId], ware.num)) << ware.itemId << " at " << level;
    }
    EXPECT_EQ(see(0), std::pair(100, 5u));
    // Four levels add 20 coins to the 100 and 4 wares to the 5.
    EXPECT_EQ(see(4), std::pair(120, 9u));
    const C2U_BuyUnionShopItems all{.itemId = 16008, .type = supplies, .num = 9};
    EXPECT_EQ(Member().Ask(all).error, 0);
    // He bought 9 at level 4, and level 0 offers 5. The difference of -4 has to end at 0, as an
    // unsigned number would turn it into 4294967292.
    EXPECT_EQ(see(0).second, 0u) << "also where he has bought more than there is now";
}

TEST_F(UnionRulesTest, BoughtSoldiersTakeTheirPlacesAmongThePeople)
{
    constexpr int32_t rider = 20003, soldiers = 2;
    Player& member = Member().Player();
    Do([&] { member.Get<Membership>().coins = 1000; });
    const int32_t before = member.profile->soldierPeople;
    EXPECT_EQ(Member().Ask(C2U_BuyUnionShopItems{.itemId = rider, .type = soldiers, .num = 10}).message, "");
    // A rider takes two places, so ten take 20, and dismissing them gives the same 20 back.
    EXPECT_EQ(member.profile->soldierPeople, before + 20);
    EXPECT_EQ(Member().Ask(C2F_DismissalSoldier{.proId = rider, .num = 10}).message, "");
    EXPECT_EQ(member.profile->soldierPeople, before);
}

TEST_F(UnionRulesTest, WhatWasGivenWhenMoreWasNeededRaisesAHall)
{
    // The hall is under way at level 0 with 1,995 gold given, and nobody adds to it. His leaving
    // and coming back must be enough for the level to be reached.
    Do([this] { UnionOf(Member().Player()).halls[UnionHallKind::Council] = {.gold = 1'995, .isLving = 1}; });
    Leave("张飞");
    EXPECT_EQ(UnionOf(Member().Player()).LevelOf(UnionHallKind::Council), 1);
}

TEST_F(UnionRulesTest, MembersBeatBackTheBanditsForCoins)
{
    const int64_t hero = Member().Player().Get<Heroes>().heroes[0].id;
    EXPECT_NE(Member().Ask(C2F_EnterTranscriptCity{.heroId = hero}).error, 0) << "nobody besieges them";
    // Drops older tips, so that the one counted below comes from the siege.
    Member().Take<G2C_SendShowTips>();
    EXPECT_EQ(Leader().Ask(C2F_OpenTranscriptCity{}).error, 0);
    EXPECT_EQ(Member().Take<C2F_OpenTranscriptCityToPlayer>().size(), 1u);
    EXPECT_EQ(Member().Take<G2C_SendShowTips>().size(), 1u) << "he may be elsewhere than in the union's window";

    std::vector<int32_t> earned;
    // Two waves are fought, the second with the award claimed. It can be claimed only once he is
    // on the battleground, which is why the first attempt is refused.
    for (const bool isDoubled : {false, true})
    {
        const int32_t coins = Member().Ask(C2F_UnionInfo{}).ownMoney;
        EXPECT_EQ(Member().Ask(C2F_EnterTranscriptCity{.heroId = hero}).heroId, hero);
        EXPECT_NE(Member().Ask(C2F_TranscriptCityDoudueAward{}).error, 0) << "he isn't there yet";
        EXPECT_EQ(Member().Ask(C2G_RequestEnterBattleground{.heroId = hero}).error, 0);
        Member().Ask(C2W_StartReadyBattle{});
        if (isDoubled) EXPECT_EQ(Member().Ask(C2F_TranscriptCityDoudueAward{}).error, 0);
        Skip(1);
        const W2C_TranscriptCityDamage ranking = Member().Take<W2C_TranscriptCityDamage>().at(0);
        EXPECT_EQ(ranking.boCount, isDoubled ? 2 : 1);
        // The damage adds up over the siege. One second into the first wave there is none yet; in
        // the second wave the ranking starts with what the first one brought.
        EXPECT_EQ(ranking.datas.at(0).dam > 0, isDoubled) << "from the first wave";
        Member().Ask(C2G_RequestQuitBalltefield{}); // his hero fights on
        // Long enough for the wave to end, as its coins are read right after.
        Skip(190);
        earned.push_back(Member().Ask(C2F_UnionInfo{}).ownMoney - coins);
    }
    EXPECT_GT(earned[0], 0);
    EXPECT_GT(earned[1], earned[0]);
    Skip(30 * 60);
    EXPECT_NE(Member().Ask(C2F_EnterTranscriptCity{.heroId = hero}).error, 0) << "the siege is over";
}

TEST_F(UnionRulesTest, WhoFightTheBanditsAtOnceSeeEachOtherAndBeatOneWave)
{
    EXPECT_EQ(Leader().Ask(C2F_OpenTranscriptCity{}).error, 0);
    // Goes through the three steps in the order the server expects: send the hero, enter the
    // battleground, start the battle.
    const auto enter = [](Guest& who)
    {
        const int64_t hero = who.Player().Get<Heroes>().heroes[0].id;
        EXPECT_EQ(who.Ask(C2F_EnterTranscriptCity{.heroId = hero}).error, 0);
        EXPECT_EQ(who.Ask(C2G_RequestEnterBattleground{.heroId = hero}).error, 0);
        who.Ask(C2W_StartReadyBattle{});
    };
    enter(Leader());
    enter(Member());
    Skip(1);
    // The leader's ranking lists both fighters, though each came with a request of his own.
    EXPECT_EQ(Leader().Take<W2C_TranscriptCityDamage>().back().datas.size(), 2);
    for (Guest* one : {&Leader(), &Member()}) one->Ask(C2G_RequestQuitBalltefield{});
    Skip(190);
    enter(Member());
    Skip(1);
    // Two heroes fought at the same time, yet the next wave is the second and not the third:
    // battles begun together count as one wave.
    EXPECT_EQ(Member().Take<W2C_TranscriptCityDamage>().back().boCount, 2);
}
} // namespace
} // namespace Server
