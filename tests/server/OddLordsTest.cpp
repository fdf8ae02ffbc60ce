/*
 * Spoils the saved files of some lords while the server is stopped, starts it again and checks
 * that the others can still play. The constructor ties three lords together through requests, so
 * that their records name one another. The tests then damage files between Stop and Start and look
 * at the replies to the first lord, whose own files are left alone. Two of them note with Answered
 * which requests work before the damage, and expect the same ones to work after it.
 */
#include "config/tables/UnitTables.h"
#include "engine/files/Files.h"
#include "net/Envelope.h"
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_ApplyUnion.h"
#include "protocol/C2F_ApplyUnionMemberState.h"
#include "protocol/C2F_ChallengeApply.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MerchantDepart.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "protocol/C2F_MestBossRoomBeginWar.h"
#include "protocol/C2F_MestBossRooms.h"
#include "protocol/C2F_NewCreateAccoun.h"
#include "protocol/C2F_PlunderState.h"
#include "protocol/C2F_QuatUnion.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_UnionList.h"
#include "protocol/C2F_UnionMember.h"
#include "protocol/C2G_RequestQuitBalltefield.h"
#include "protocol/C2R_AddMillItem.h"
#include "server/rules/contests/Rankings.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/trade/Merchants.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Strongholds.h"
#include "tests/LogLines.h"
#include "tests/server/ServerFixture.h"
#include "trade/TradeRoutes.h"
#include "world/MarchType.h"

#include <gmock/gmock.h>
#include <regex>

namespace Server
{
/// Three lords share a union, the room of a nest, a duel and a raid. Then something happens to the files of the others.
class OddLordsTest : public ServerFixture
{
protected:
    static constexpr int32_t nest = 51;

    OddLordsTest()
    {
        Guest &lord = Join(), &leader = Join("刘备"), &third = Join("张飞");
        for (Guest* each : {&lord, &leader, &third}) Do([each] { SendToNest(each->Player()); });
        const auto agree = [](const auto&... replies) { EXPECT_EQ((replies.message + ...), ""); };
        agree(leader.Ask(C2F_CreateUnion{.name = "桃园"}), leader.Ask(C2F_MestBossCreateRoom{.x = nest}));
        for (Guest* each : {&lord, &third})
            agree(each->Ask(C2F_ApplyUnion{.name = "桃园"}),
                  leader.Ask(C2F_ApplyUnionMemberState{.state = 1, .uid = each->Player().id}),
                  each->Ask(C2F_AddMestBossRoom{.roomId = Rooms().at(0).roomId}));
        home = {leader.Player().profile->x, leader.Player().profile->y};
        constexpr auto walk = static_cast<int32_t>(MarchType::WorldMarch);
        constexpr auto plunder = static_cast<int32_t>(MarchType::Plunder);
        // The heroes are told apart by index: 0 waits at the nest, 1 goes to the duel and 2
        // marches, so no hero is given two tasks.
        for (Guest* each : {&lord, &leader}) agree(each->Ask(C2F_ChallengeApply{.id = HeroOf(*each, 1).id}));
        agree(leader.Ask(C2F_HeroMoveTargetPos{.heroId = HeroOf(leader, 2).id, .x = 300, .y = 300, .type = walk}),
              leader.Ask(C2F_MerchantDepart{.mid = std::as_const(leader.Player()).Get<Merchants>().hired.at(0).id,
                                            .proIds = {TradeRoutes::NearestStop(home.x, home.y)->ID32()}}));
        for (const auto& [raider, victim] : {std::pair{&lord, &leader}, {&third, &lord}})
            agree(raider->Ask(C2F_MarchPreciseMove{
                .heroId = HeroOf(*raider, 2).id, .type = plunder, .playerUid = victim->Player().id}));
        Skip(2);
        leaders = folder / "players" / std::to_string(leader.Player().id);
        thirds = folder / "players" / std::to_string(third.Player().id);
    }

    // The index is the place in the lord's list, and at() throws where he has fewer heroes. The
    // reference points into his record, so don't hold it over a restart.
    static const ZModel::HeroData& HeroOf(Guest& of, size_t index)
    {
        return std::as_const(of.Player()).Get<Heroes>().heroes.at(index);
    }
    static void SendToNest(Player& lord)
    {
        Enrich(lord, 20);
        auto& heroes = lord.Get<Heroes>().heroes;
        heroes.push_back(heroes.back()); // he stays in the city, or raids would find nobody there to fight
        // The copy came with the id of its original. Requests name a hero by id, so two heroes
        // with one id couldn't be told apart.
        heroes.back().id = lord.realm.NewId();
        // Taken after push_back, which may move the whole vector and would leave an earlier
        // reference dangling.
        ZModel::HeroData& hero = heroes.at(0);
        const auto& cell = RowOf<MonsterAsset>(nest).pos;
        hero.x = cell[0];
        hero.y = cell[1];
        hero.state = static_cast<int32_t>(HeroState::MassNestBoss);
    }
    std::vector<ZModel::MestBossRoom> Rooms() { return Join().Ask(C2F_MestBossRooms{.x = nest}).items; }

    /// The requests without content that the first lord is answered, who stays in his union. And the map where its
    /// leader lives.
    std::set<std::string_view> Answered()
    {
        EXPECT_EQ(Join().Ask(C2F_InformWorldBuildins{.x = home.x, .y = home.y}).error, 0);
        std::set<std::string_view> names;
        // Sends every message type that passes the conditions with default content, and notes
        // those answered with error 0. Leaving and dissolving the union are left out, as they
        // would change what the requests after them are answered. The views point at the names of
        // the types and not at a reply, so sets from before and after a restart can be compared.
        for (const MessageType* type : AllMessageTypes())
            if (type->reply && type->opcode <= 10'000 && type != &C2F_QuatUnion::Type &&
                type != &C2F_DissolveUnion::Type &&
                *Envelope::Find<int32_t>(Join().Ask(SharedMessage(*type)), Envelope::Error) == 0)
                names.insert(type->name);
        return names;
    }

    static void Copy(const std::filesystem::path& from, const std::filesystem::path& to)
    {
        // Clearing the target first makes it an exact copy: files that appeared since are gone,
        // and copy() without an overwrite option would fail on those that exist.
        std::filesystem::remove_all(to);
        std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
    }

    /// But for the files that were set aside.
    static std::string FailuresIn(const std::string& log)
    {
        std::string failures, line;
        for (std::istringstream lines(log); std::getline(lines, line);)
            if (line.find("FAILURE") != std::string::npos && line.find("was set aside") == std::string::npos)
                failures += line + '\n';
        return failures;
    }

    MapCell home;                          // the leader's
    std::filesystem::path leaders, thirds; // folders
};

/// One never names his lord, one's folder was taken away, and one's files are damaged.
TEST_F(OddLordsTest, SpoilNobodysWeek)
{
    Do(
        [&]
        {
            // Together the two have 100 miracles, 90 of them the leader's, whose folder is deleted
            // below. The mail for the 10 that are left must still come.
            Join().Player().Get<WeeklyWins>() = {.arena = 1000, .miracles = 10};
            Join("刘备").Player().Get<WeeklyWins>().miracles = 90;
            StrongholdOf(server->realm, 1051).holder = "桃园";
        });
    Skip(5);
    ASSERT_EQ(Join("刘备").Ask(C2F_MestBossRoomBeginWar{.roomId = Rooms().at(0).roomId}).error, 0);
    Stop();
    std::filesystem::remove_all(leaders);
    for (const auto& file : std::filesystem::directory_iterator(thirds)) Files::Write(file.path(), "{");
    // Made before Start, so that it also catches what is logged while the files are loaded.
    LogLines log;
    Start();
    Guest &lord = Join(), &nameless = Join("曹操");
    Do([&] { nameless.Player().profile->userName.clear(); });
    EXPECT_NE(nameless.Ask(C2G_RequestQuitBalltefield{}).error, 0);
    EXPECT_NE(nameless.Ask(C2F_ApplyUnion{.name = "桃园"}).error, 0);
    // Seven days one after the other cross the end of the week once, whatever weekday the test
    // began on.
    for (int day = 0; day < 7; ++day) Skip(24 * 60 * 60);

    EXPECT_EQ(FailuresIn(log.Take()), "");
    EXPECT_FALSE(lord.Take<C2F_PlunderState>().back().state) << "by one whose heroes are lost";
    const auto mails = lord.Ask(C2F_SlgMailDatas{.index = 1}).datas;
    EXPECT_TRUE(FindIn(mails, &ZModel::SlgMailData::zhiTi, "竞技场生死战")) << "the week's prize";
    EXPECT_TRUE(FindIn(mails, &ZModel::SlgMailData::zhiTi, "奇迹争夺战")) << "his own, though most of the army is lost";
    EXPECT_EQ(lord.Ask(C2F_UnionMember{}).members.size(), 1u);
    EXPECT_EQ(UnionOf(lord.Player()).Leader(), lord.Player().id);
    EXPECT_TRUE(std::ranges::none_of(Rooms(), &ZModel::MestBossRoom::isWar)) << "whether alone he has won or not";
    for (const size_t hero : {1, 2}) EXPECT_EQ(HeroState{HeroOf(lord, hero).state}, HeroState::InCityIdle) << hero;
}

TEST_F(OddLordsTest, WhoseFilesCantBeOpenedAreTheOnlyOnesRefused)
{
    // Counts the weeks over all turns of the loop, as the mails pile up: after the fourth file
    // there must be four prizes, not more.
    ptrdiff_t prizes = 0;
    // Changes the record so that WeeklyWins.json gets written. The rename below throws if there is
    // no such file.
    Do([&] { Join("刘备").Player().Get<WeeklyWins>().duels = 1; });
    ASSERT_EQ(Join("关羽").Ask(C2F_NewCreateAccoun{}).error, 0);
    const int64_t unopened = server->realm.Players().back()->id;
    Stop();
    const auto account = folder / "players" / std::to_string(unopened) / "Account.json";
    std::filesystem::remove(account);
    std::filesystem::create_directory(account);
    for (const char* name : {"Account.json", "Heroes.json", "Profile.json", "WeeklyWins.json"})
    {
        SCOPED_TRACE(name);
        Stop();
        const std::filesystem::path file = leaders / name, kept = folder.path / "kept";
        std::filesystem::rename(file, kept);
        std::filesystem::create_directory(file); // in its place, so that it can't be opened
        Start();
        Guest& lord = Join();
        lord.Ask(C2F_InformWorldBuildins{.x = home.x, .y = home.y}); // the first who needs it is refused, too
        EXPECT_EQ(lord.Ask(C2F_InformWorldBuildins{.x = home.x, .y = home.y}).error, 0);
        EXPECT_EQ(lord.Ask(C2F_UnionMember{}).error, 0);
        EXPECT_EQ(lord.Ask(C2F_UnionList{}).error, 0);
        EXPECT_EQ(lord.Ask(C2F_MestBossRooms{.x = nest}).error, 0);
        // The first letters A, H, P and W differ, so that each turn brings a lord with a name not
        // used before.
        Join(fmt::format("客{}", name[0])); // who is new
        Do([&] { lord.Player().Get<WeeklyWins>().arena = 1000; });
        for (int day = 0; day < 7; ++day) Skip(24 * 60 * 60);
        const auto mails = lord.Ask(C2F_SlgMailDatas{.index = 1}).datas;
        EXPECT_EQ(std::ranges::count(mails, "竞技场生死战", &ZModel::SlgMailData::zhiTi), ++prizes);
        std::filesystem::remove(file);
        std::filesystem::rename(kept, file);
    }
}

/// For any two of a lord's files, once the one is damaged and once the other.
TEST_F(OddLordsTest, WithHalfOfTheirFilesAreNoTroubleToOthers)
{
    Stop();
    const TempFolder whole;
    Copy(folder.path, whole.path);
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::directory_iterator(leaders))
        if (file.path().stem() != "Profile") files.push_back(file.path()); // who has no name isn't seen at all
    std::ranges::sort(files);
    Start();
    const auto answered = Answered();
    // With an empty set the comparisons below would pass without showing anything.
    EXPECT_GT(answered.size(), 100u);
    // Two different indices differ in at least one bit, and the half that is spoiled for this bit
    // holds one of the two files and not the other. Of five files, 1 (binary 001) and 3 (011)
    // differ in bit 1: half 0 spoils file 1 and half 1 spoils file 3. This takes two starts a bit,
    // six for five files, instead of some for every pair.
    for (size_t bit = 0; files.size() >> bit != 0; ++bit)
        for (const size_t half : {0, 1})
        {
            SCOPED_TRACE(fmt::format("bit {}, half {}", bit, half));
            Stop();
            Copy(whole.path, folder.path);
            for (size_t index = 0; index < files.size(); ++index)
                if ((index >> bit & 1) == half) Files::Write(files[index], "{");
            Start();
            std::vector<std::string_view> refused;
            // Gives what was answered before and isn't now. Both sides must be sorted, which
            // std::set is. A request that works just since the damage doesn't matter.
            std::ranges::set_difference(answered, Answered(), std::back_inserter(refused));
            EXPECT_THAT(refused, testing::IsEmpty());
        }
}

/// Whatever the leader's records name, and those that all share: after an update the tables have it no longer.
TEST_F(OddLordsTest, WhatTheTablesHaveLostIsNoTroubleToOthers)
{
    Do(
        [&]
        {
            Union& own = UnionOf(Join().Player());
            UnlockLand(server->realm, own);
            own.buildings.push_back({.id = 1, .buidlId = 2001, .uid = Join("刘备").Player().id});
        });
    Stop();
    const TempFolder whole;
    Copy(folder.path, whole.path);
    Start();
    const auto answered = Answered();
    Stop();
    Copy(whole.path, folder.path);
    // Matches keys such as "buidlId" with a number behind them, in upper or lower case, and keeps
    // the key as group 1. Plain "id", "uid" and "roomId" don't match, so that the records still
    // belong to their lords.
    const std::regex row(R"(("\w*(pro|item|soldier|skill|buil?dl?|mon|magic)id": ?|"nest": ?)\d+)", std::regex::icase);
    // In the replacement $01 is group 1 in two digits, since $1 followed by 9 would be read as
    // group 19. So "buidlId": 2001 becomes "buidlId": 999999.
    for (const auto& records : {leaders, folder / "world"})
        for (const auto& file : std::filesystem::directory_iterator(records))
            Files::Write(file.path(), std::regex_replace(Files::Read(file.path()).value(), row, "$01999999"));
    Files::Write(folder / "world/Strongholds.json", R"({"sites": {"999999": {"nation": 1, "holder": "桃园"}}})");
    Start();
    std::vector<std::string_view> refused;
    std::ranges::set_difference(answered, Answered(), std::back_inserter(refused));
    EXPECT_THAT(refused, testing::IsEmpty());
    EXPECT_EQ(Join().Ask(C2R_AddMillItem{.itemId = 10009}).error, 0) << "on the union's farm";
    EXPECT_EQ(HeroState{HeroOf(Join(), 0).state}, HeroState::MassNestBoss) << "he can leave a nest that is gone";
}
} // namespace Server
