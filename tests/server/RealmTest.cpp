/*
 * Tests how the server keeps its records: work that is refused is taken back whole, changes are
 * told to watchers, appointments and midnights are caught up after a stop, and damaged files harm
 * nobody else. A small made-up feature, the orchard, supplies what this needs: a record, an event
 * that is saved, watchers of changes and an item to grant and charge. Its rules join those of the
 * real server in these tests. Changes go through Do, and what is read after a restart comes from
 * Me or Join, which give the players of the new server.
 */
#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "engine/scene/Routine.h"
#include "protocol/F2C_InformWorldBuildins.h"
#include "protocol/G2C_ChangeRoleData.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/ResItem.h"
#include "protocol/S2C_InformPlayerFiefData.h"
#include "server/rules/accounts/Names.h"
#include "server/rules/heroes/Heroes.h"
#include "tests/LogLines.h"
#include "tests/server/ServerFixture.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

namespace Server
{
using testing::ElementsAre;
using testing::HasSubstr;

namespace
{
constexpr int32_t kPear = 990'001, kPearLevel = 77;
constexpr int64_t kHour = 3600;

/// A feature that has a little of everything. It leaves alone whoever hasn't planted.
struct Orchard
{
    // Holds what is awkward to save: members from a base, while MEMBERS lists just its own, and a
    // value that may be absent. The defaulted comparison covers the base as well, so a lost base
    // member would show.
    struct Crate : ZModel::ResItem
    {
        std::optional<MapCell> bound;
        bool operator==(const Crate&) const = default;
        MEMBERS(bound)
    };
    int32_t pears = 0, days = 0;
    std::vector<int64_t> harvests;
    std::map<int64_t, Crate> crates;
    std::map<std::string, Renamed::Kind> names;

    bool operator==(const Orchard&) const = default;
    MEMBERS(pears, days, harvests, crates, names)
};

// Saved until it is due. tree is also the number of pears it brings, so the total in a test tells
// which ones came; times counts the harvests left, this one included.
struct PearsRipen
{
    int32_t tree = 0, times = 1;
    MEMBERS(tree, times)
};

void Ripen(Player& player, const PearsRipen& due)
{
    Grant(player, kPear, due.tree);
    // Tree 13 is refused until a day has been counted. This comes after the grant, so the pears
    // have to be taken back every time it fails.
    Require(due.tree != 13 || player.Get<Orchard>().days > 0);
    player.Get<Orchard>().harvests.push_back(Now());
    if (due.times > 1) ScheduleIn(player, kHour, PearsRipen{due.tree, due.times - 1});
}

void CountDay(Player& player, const NewDay&)
{
    if (player.Get<Orchard>().pears > 0) ++player.Get<Orchard>().days;
}

/// At level 13 nothing goes well.
template <class Event>
void GoWrong(Player& player, const Event&)
{
    if (std::as_const(player).profile->lv == 13)
    {
        // The gold is spoiled before the refusal, so a test that finds it unchanged knows that the
        // work was taken back.
        player.profile->gold = 0;
        Refuse();
    }
}

void Say(Player& player, const std::string& text) { player.Tell(G2C_SendShowTips{.content = text}); }
void TellPears(Player& player, const Changed<Orchard>& change)
{
    const int32_t more = player.Get<Orchard>().pears - change.before.pears;
    if (more != 0) Say(player, fmt::format("{} more ", more));
}
// Acts when the level is reached and not at later changes while it lasts. Its own grant changes
// the orchard, which calls TellPears again. What is told after ReplyFirst goes out behind the
// reply.
void HonourLevel(Player& player, const Changed<Profile>& change)
{
    if (player.profile->lv != kPearLevel || change.before.lv == kPearLevel) return;
    Grant(player, kPear, 1);
    player.realm.ReplyFirst();
    Say(player, "for your level");
}

// Holder says which item the orchard keeps, how many there are and how to add to them; that is how
// Grant, Charge and Owned work for pears. A charge comes as a negative number.
const Rules kOrchardRules = {{GoWrong<NewDay>, -1},
                             {GoWrong<LoggedIn>, -1},
                             {GoWrong<LoggedOut>, -1},
                             Ripen,
                             CountDay,
                             TellPears,
                             HonourLevel,
                             Holder{[](int32_t itemId) { return itemId == kPear; },
                                    [](Player& player, int32_t) -> int64_t { return player.Get<Orchard>().pears; },
                                    [](Player& player, int32_t, int32_t by) { player.Get<Orchard>().pears += by; }}};
} // namespace

class RealmTest : public ServerFixture
{
protected:
    Player& Me() { return Join().Player(); }
    std::filesystem::path FileOf(int64_t id, const std::string& name)
    {
        return folder / "players" / std::to_string(id) / name;
    }
    // Take empties what it returns, so a second call tells just what came after the first.
    static std::string Heard(Guest& guest)
    {
        std::string all;
        for (const G2C_SendShowTips& tip : guest.Take<G2C_SendShowTips>()) all += tip.content;
        return all;
    }
};

TEST_F(RealmTest, KeepsRecordsOverARestartAndWritesOnlyWhatChanged)
{
    // The values cover different cases of the file format: a number beyond 32 bits, a negative
    // key, a crate with a bound and one without, and a key that isn't ASCII.
    const Orchard orchard{.pears = 3,
                          .harvests = {1, int64_t{1} << 40},
                          .crates = {{-7, {{.itemId = 4, .number = 5}, MapCell{1, 2}}}, {8, {}}},
                          .names = {{"梨", Renamed::City}}};
    Player &me = Me(), &other = Join("李白").Player();
    const int64_t myId = me.id, otherId = other.id;
    int64_t id = 0;
    Do(
        [&]
        {
            me.Get<Orchard>() = orchard;
            other.Get<Orchard>();
            id = me.realm.NewId();
        });
    Restart();
    EXPECT_FALSE(std::filesystem::exists(FileOf(otherId, "Orchard.json")));
    EXPECT_EQ(Me().id, myId);
    EXPECT_EQ(Me().Get<Orchard>(), orchard);
    Do([&] { EXPECT_GT(server->realm.NewId(), id); });
}

TEST_F(RealmTest, ARefusalTakesEverythingBack)
{
    Player &me = Me(), &other = Join("李白").Player();
    const size_t players = me.realm.Players().size();
    Join().received.clear();
    // The last step asks for 3 pears where there are 2, so it fails after all the others have had
    // their effect: gold, pears, an appointment, a message and a new player.
    const auto work = [&]
    {
        Charge(me, kGold, 10);
        Grant(other, {{kGold, 5}, {kPear, 1}}, 2);
        EXPECT_EQ(Owned(other, kPear), 2);
        ScheduleIn(me, 1, PearsRipen{1});
        me.Tell(G2C_SendShowTips{});
        me.realm.AddPlayer();
        Charge(other, kPear, 3);
    };
    EXPECT_THROW(Do(work), Refusal);
    Skip(2);
    EXPECT_EQ(me.profile->gold, Profile::firstGold);
    EXPECT_EQ(other.profile->gold, Profile::firstGold);
    EXPECT_EQ(Owned(other, kPear) + Owned(me, kPear), 0);
    EXPECT_EQ(me.realm.Players().size(), players);
    EXPECT_TRUE(Join().Take<G2C_SendShowTips>().empty());
    EXPECT_TRUE(Join().Take<G2C_ChangeRoleData>().empty());
}

TEST_F(RealmTest, WhatOneWatcherChangesIsToldByTheOthersOnceAndBeforeTheReply)
{
    Player& me = Me();
    std::string beforeReply;
    server->realm.Do(
        [&]
        {
            // TellPears reports these two, HonourLevel then adds one, and TellPears reports that
            // alone: what was already told isn't told again as 3. The second function runs when
            // the reply is due, so it hears both and not the words behind ReplyFirst.
            Grant(me, kPear, 2);
            me.profile->lv = kPearLevel;
        },
        [&] { beforeReply = Heard(Join()); });
    EXPECT_EQ(beforeReply, "2 more 1 more ");
    EXPECT_EQ(Heard(Join()), "for your level");
}

TEST_F(RealmTest, WhatFailsForOneIsTakenBackAloneAndAllElseGoesOn)
{
    Player &unlucky = Me(), &other = Join("李白").Player();
    Do(
        [&]
        {
            Grant(unlucky, kPear, 1);
            Grant(other, kPear, 1);
            // From now on each new day, login and logout fails for him in GoWrong. His days are
            // still counted, because CountDay is another rule and is done by itself.
            unlucky.profile->lv = 13;
        });
    Skip(48 * kHour);
    Leave();
    EXPECT_THAT(Join().TakeNames(), HasSubstr("W2C_InformBarracksList"));
    EXPECT_EQ(unlucky.profile->gold, Profile::firstGold);
    EXPECT_EQ(std::pair(unlucky.Get<Orchard>().days, other.Get<Orchard>().days), std::pair(2, 2));
    EXPECT_THROW(unlucky.realm.Find(77)->IsOnline(), Refusal) << "whoever is gone";
}

TEST_F(RealmTest, CatchesUpWithWhatWasDueWhileItWasDown)
{
    Player& me = Me();
    const int64_t start = Now();
    Do(
        [&]
        {
            Schedule(me, start + kHour, PearsRipen{1, 3});
            Schedule(me, start + 10, PearsRipen{13}); // fails on the first day, and holds up no other
            Schedule(me, start + 20, PearsRipen{100});
            Cancel(me, PearsRipen{100});
            Schedule(me, start + 9 * kHour, PearsRipen{20});
            // Moves the appointment made in the line above from nine hours to 30 seconds; equal
            // events aren't kept twice.
            Schedule(me, start + 30, PearsRipen{20});
        });
    Skip(29);
    EXPECT_EQ(Owned(me, kPear), 0);
    Skip(1);
    EXPECT_EQ(Owned(me, kPear), 20);

    Restart(72 * kHour);
    const Orchard orchard = Me().Get<Orchard>();
    // Tree 13 was due after 10 seconds, failed, and is tried again each hour. It succeeds at two
    // hours and 10 seconds, when the first midnight has passed. The pears are 20 + 1 + 1 + 13 + 1
    // = 36.
    EXPECT_THAT(orchard.harvests,
                ElementsAre(start + 30, start + kHour, start + 2 * kHour, start + 2 * kHour + 10, start + 3 * kHour));
    EXPECT_EQ(orchard.pears, 36);
    EXPECT_EQ(orchard.days, 3);
}

TEST_F(RealmTest, AnAppointmentForWhatWasInALostFilePasses)
{
    Player& me = Me();
    LogLines log;
    for (const Rule& rule : AllRules())
    {
        if (!rule.saved) continue;
        const auto event = rule.saved->Read(R"({"buildId": 1, "post": 1007, "site": 1051})"); // which are in the tables
        // Player and realm are different types, and ?: needs one, hence the cast to the base they
        // share. Time 0 is long past, so the appointment is due at once.
        Do([&] { Appoint(rule.needsPlayer ? static_cast<Keeper&>(me) : me.realm, 0, *rule.saved, event.get()); });
        Skip(0.01);
    }
    EXPECT_THAT(log.Take(), testing::Not(HasSubstr("FAILURE"))) << "it would fail every hour without end";
}

TEST_F(RealmTest, OfALongStopItCatchesUpTheLastYear)
{
    constexpr int64_t day = 24 * kHour;
    Player& me = Me();
    Do(
        [&]
        {
            Grant(me, kPear, 1);
            ScheduleIn(me, kHour, PearsRipen{2});
        });
    Restart(1100 * day);
    const Orchard orchard = Me().Get<Orchard>();
    // 1,100 days have passed, but no more than about the last year is played through. The harvest
    // from before it is done late, within that year, rather than dropped.
    EXPECT_EQ(orchard.days, 366);
    EXPECT_THAT(orchard.harvests, ElementsAre(testing::Ge(Now() - 365 * day))) << "what was due before isn't lost";
}

TEST_F(RealmTest, ItsTimeGoesOnWhereTheClockIsSetBack)
{
    constexpr int64_t day = 24 * kHour;
    Player& me = Me();
    Do([&] { Grant(me, kPear, 1); });
    clock.SetCalendar(30 * day);
    Skip(1);
    EXPECT_EQ(me.Get<Orchard>().days, 30);
    const auto setBack = [this](int64_t seconds) // with a harvest due in an hour
    {
        Do([this] { ScheduleIn(Me(), kHour, PearsRipen{1}); });
        clock.SetCalendar(-seconds);
    };
    const auto harvests = [this] { return Me().Get<Orchard>().harvests.size(); };
    setBack(5 * kHour);
    Skip(1);
    Skip(kHour);
    EXPECT_EQ(harvests(), 1);
    setBack(25 * day);
    Restart(1);
    Me();
    Skip(kHour + 60);
    EXPECT_EQ(harvests(), 2);
    setBack(0);
    Restart(kHour);
    EXPECT_EQ(harvests(), 3) << "also what passes while it is down";
    Skip(2 * day);
    EXPECT_EQ(Me().Get<Orchard>().days, 33) << "with the midnight in these hours";

    Restart(60 * day);
    Me();                                                         // by now the clock has caught up
    // 20 years back and 20 years on cancel out, so in the end the server must show the clock's own
    // time, with neither fault left in it.
    for (const int64_t wrong : {-20 * 365 * day, 20 * 365 * day}) // as before a machine without a battery asks the net
    {
        clock.SetCalendar(wrong);
        Skip(100);
    }
    EXPECT_EQ(Now(), Time::UnixMilliseconds() / 1000) << "the clock was right again";

    // The three changes add up to nothing. The server may stay ahead by the first 400 days, but
    // the later 4,000 must not come on top of them.
    for (const int64_t change : {400, -4400, 4000})
    {
        clock.SetCalendar(change * day);
        Restart(1);
        Me();
    }
    EXPECT_LT(Now() - Time::UnixMilliseconds() / 1000, 401 * day) << "two faults don't add up";
}

TEST_F(RealmTest, TellsThoseWhomItConcerns)
{
    Guest &member = Join("甲"), &neighbour = Join("乙"), &watcher = Join("丙");
    Realm& realm = server->realm;
    Do(
        [&]
        {
            member.Player().profile->unionName = "盟";
            neighbour.Player().profile->x = 900;
            watcher.Player().looksAt = {930, 130};
            realm.TellUnion("盟", G2C_SendShowTips{.content = "union "});
            // An empty union name means none, so lords without a union mustn't hear this as if
            // they shared one.
            realm.TellUnion("", G2C_SendShowTips{.content = "nobody "});
            realm.TellNear({{910, 110}, {920, 120}}, G2C_SendShowTips{.content = "near "});
            realm.TellAll(G2C_SendShowTips{.content = "all"});
        });
    EXPECT_EQ(Heard(member), "union all");
    EXPECT_EQ(Heard(neighbour), "near all");
    EXPECT_EQ(Heard(watcher), "near all");
}

TEST_F(RealmTest, SendsLongListsInPieces)
{
    F2C_InformWorldBuildins whole{.heros = {{}, {}}, .apebossX = 7}, joined{.apebossX = 7};
    // The names alone are 700 times 200, or 140,000 bytes, more than two packets of 65,535 can
    // hold, so it takes three.
    for (int32_t i = 0; i < 700; ++i) whole.builds.push_back({.x = i, .name = std::string(200, 'a')});
    const Packets packets = ToPackets(whole);
    EXPECT_EQ(packets.size(), 3u);
    for (const auto& packet : packets)
    {
        EXPECT_LE(packet.size(), 65'535u);
        const auto piece = FromPacket(packet).Get<F2C_InformWorldBuildins>();
        EXPECT_EQ(piece->apebossX, 7);
        joined.builds.insert(joined.builds.end(), piece->builds.begin(), piece->builds.end());
        joined.heros.insert(joined.heros.end(), piece->heros.begin(), piece->heros.end());
    }
    EXPECT_TRUE(joined == whole);
    // Lists can be divided, but one text that is too long for a packet has to fail instead of
    // being cut.
    EXPECT_THROW(ToPackets(G2C_SendShowTips{.content = std::string(70'000, 'a')}), std::length_error);
}

TEST_F(RealmTest, TellsTheListsAtEveryLoginBehindTheGatesReply)
{
    Player& me = Me();
    Leave();
    EXPECT_FALSE(me.IsOnline());
    Do([&] { Grant(me, kConch, 12); });
    Guest& again = Join();
    EXPECT_EQ(again.received.front().Type().name, "G2C_LoginGate");
    EXPECT_THAT(again.Take<S2C_InformPlayerFiefData>(),
                testing::IsSupersetOf({S2C_InformPlayerFiefData{.att = 35, .str = "12"},
                                       S2C_InformPlayerFiefData{.att = 17, .str = "0"}}))
        << "his game may still show those whose training has ended meanwhile";
    EXPECT_THAT(again.TakeNames(), HasSubstr("W2C_InformBarracksList"));
}

TEST_F(RealmTest, HasItsLordsOnce)
{
    for (int start = 0; start < 2; ++start, Restart())
    {
        std::set<std::string> names;
        std::set<std::pair<int32_t, int32_t>> cells;
        const Player& me = Me();
        for (const Player* player : me.realm.Players())
        {
            EXPECT_EQ(player->IsComputer(), player != &me);
            names.insert(player->profile->userName);
            cells.emplace(player->profile->x, player->profile->y);
        }
        EXPECT_EQ(names.size(), 13u);
        EXPECT_EQ(cells.size(), 13u);
    }
}

TEST_F(RealmTest, NamesItsPeopleInTheLanguageOfItsMachine)
{
    constexpr int32_t widest = 14; // that a window lets a player choose
    std::string& language = Platform::Get().systemLanguage;
    const AtEnd atEnd([&language, before = language] { language = before; });
    Stop();
    std::filesystem::remove_all(folder.path);
    language = "en_GB";
    Start();
    std::set<std::string> names;
    for (const Player* lord : Me().realm.Players())
    {
        if (!lord->IsComputer()) continue;
        names.insert({lord->profile->userName, lord->profile->cityName, lord->profile->unionName});
        for (const auto& hero : lord->Get<Heroes>().heroes) names.insert(hero.name);
    }
    EXPECT_GT(names.size(), 50u);
    for (const std::string& name : names)
    {
        EXPECT_TRUE(std::ranges::all_of(name, isascii)) << name;
        EXPECT_LE(std::ssize(name), widest) << name;
        if (!name.empty()) EXPECT_NO_THROW(RequireName(name)) << name;
    }

    language = "zh_CN";
    Restart();
    EXPECT_EQ(Me().realm.Players().front()->profile->userName, "Liu Qingchuan") << "a name was changed";
}

TEST_F(RealmTest, OutlivesEditedAndDamagedFiles)
{
    const int64_t first = Me().id, second = Join("李白").Player().id, third = Join("杜甫").Player().id,
                  fourth = Join("白居易").Player().id;
    Stop();
    std::filesystem::remove_all(FileOf(first, ""));
    // Two folders now claim to be the same lord. The number of the folder decides, so the copy
    // becomes third + 5 and 李白 keeps his own city.
    std::filesystem::copy(FileOf(second, ""), FileOf(third + 5, "")); // with the id in its profile
    Files::Write(FileOf(third, "Profile.json"), "{\"gold\": 5");
    Files::Write(FileOf(fourth, "Account.json"), "{\"device\"");
    // Valid JSON, but harvests is a number where a list belongs. The record is then given up
    // whole, and even the readable 4 pears are gone.
    Files::Write(FileOf(second, "Orchard.json"), "{\"pears\": 4, \"harvests\": 5}");
    Files::Write(folder / "world/Agenda.json", "[]");
    Files::Write(folder / "players/notes.txt", "");
    LogLines log;
    Start();

    EXPECT_EQ(Me().id, third + 6);
    EXPECT_EQ(server->realm.Find(third + 5)->profile->id, third + 5);
    EXPECT_EQ(Join("李白").Player().id, second);
    EXPECT_EQ(Join("李白").Player().Get<Orchard>().pears, 0);
    EXPECT_EQ(Join("白居易").Player().id, fourth) << "his device isn't forgotten with the file that names it";
    EXPECT_EQ(Join("杜甫").Player().id, third);
    EXPECT_EQ(Join("杜甫").Player().profile->gold, Profile::firstGold);
    EXPECT_EQ(Files::Read(FileOf(third, "Profile.json.damaged")), "{\"gold\": 5");
    EXPECT_THAT(log.Take(), HasSubstr("Orchard.json is damaged"));
    Stop(); // the copied profile's file gets its new id with the next change
}

TEST_F(RealmTest, GoesOnWithoutItsOwnFile)
{
    int64_t last = 0;
    Do([&] { last = server->realm.NewId(); });
    Stop();
    std::filesystem::remove(folder / "world/Chronicle.json");
    LogLines log;
    Start();
    Do([&] { EXPECT_GT(server->realm.NewId(), last) << "two pieces would have one number"; });
    EXPECT_EQ(log.Take().find("FAILURE"), std::string::npos) << "its lords have their union already";
}

/// The line that was being written isn't known to anybody.
TEST_F(RealmTest, TakesFromTheJournalWhatIsWhole)
{
    const int64_t id = Me().id;
    Stop();
    // Each line maps files to their new contents. The second one breaks off, so nothing of it
    // counts, not even the 4 pears that are complete in it.
    Files::Write(folder / "journal", fmt::format("{{\"players/{0}/Orchard.json\":\"{{\\\"pears\\\": 3}}\"}}\n"
                                                 "{{\"players/{0}/Orchard.json\":\"{{\\\"pears\\\": 4}}\",\"wor",
                                                 id));
    Start();
    EXPECT_EQ(Me().Get<Orchard>().pears, 3);
    Stop();
    EXPECT_FALSE(std::filesystem::exists(folder / "journal"));
}

TEST_F(RealmTest, AFileThatCantBeWrittenKeepsNobodyOut)
{
    const int64_t id = Me().id;
    Stop();
    const std::filesystem::path file = FileOf(id, "Orchard.json");
    std::filesystem::create_directory(file); // in its place
    Files::Write(folder / "journal", fmt::format("{{\"players/{}/Orchard.json\":\"{{\\\"pears\\\": 3}}\"}}\n", id));
    // The file can't be written while a directory has its name, so the journal must survive both
    // stops and supply the 3 pears at each start.
    for (int start = 0; start < 2; ++start)
    {
        Start();
        EXPECT_EQ(Me().Get<Orchard>().pears, 3) << start;
        Stop();
        Files::Forget(folder.path); // as another program would begin
    }
    std::filesystem::remove(file);
    Start();
    Me();
    Stop();
    EXPECT_THAT(Files::Read(file).value_or(""), HasSubstr("3"));
    EXPECT_FALSE(std::filesystem::exists(folder / "journal"));
}

TEST_F(RealmTest, NobodyHearsOfWhatTheDiskRefuses)
{
    Me();
    std::filesystem::create_directory(folder / "journal");
    EXPECT_FALSE(server->realm.Flush());
    std::filesystem::remove(folder / "journal");
    EXPECT_TRUE(server->realm.Flush());
}

TEST_F(RealmTest, AFileThatCantBeOpenedNowStays)
{
    const int64_t id = Me().id;
    Do([&] { Grant(Me(), kPear, 3); });
    // After the restart the orchard isn't in memory yet, so the next grant has to open its file.
    Restart();
    Player& me = Me();
    rlimit before{};
    getrlimit(RLIMIT_NOFILE, &before);
    // Lowers the soft limit to 0, so that no further file can be opened. The hard limit stays, or
    // the old one couldn't be put back.
    const rlimit none{0, before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    EXPECT_ANY_THROW(Do([&] { Grant(me, kPear, 1); }));
    setrlimit(RLIMIT_NOFILE, &before);
    Do([&] { Grant(me, kPear, 1); });
    // 3 + 1: the grant that failed left nothing behind, and the file wasn't taken for a damaged
    // one.
    EXPECT_EQ(Owned(me, kPear), 4);
    EXPECT_FALSE(std::filesystem::exists(FileOf(id, "Orchard.json.damaged")));
}
} // namespace Server
