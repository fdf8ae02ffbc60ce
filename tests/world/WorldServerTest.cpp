/*
 * Plays the world map on a running server: lords send orders with Ask and read what the server
 * pushes with Take, Do changes the realm's data directly, and Skip lets game time pass. An order's
 * reply carries error 0 when it is accepted, but its effect mostly comes on arrival, so most tests
 * order, skip and then look at gold, hero states and camps. Several tests restart the server
 * between order and arrival, because marches have to survive in the save files. Join without a
 * name is the first lord, the same one that MarchingTest uses as its default.
 */
#include "engine/files/Files.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_ApplyFriendState.h"
#include "protocol/C2F_BishopDrive.h"
#include "protocol/C2F_BishopPropagate.h"
#include "protocol/C2F_BishopSlander.h"
#include "protocol/C2F_BuildTemple.h"
#include "protocol/C2F_CityDefenseHeroData.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_ConsecrateTemple.h"
#include "protocol/C2F_DestroyTemple.h"
#include "protocol/C2F_GiveInCharity.h"
#include "protocol/C2F_HeroInSituRemain.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MigrationCity.h"
#include "protocol/C2F_RecallHero.h"
#include "protocol/C2F_ReconnoitreCityInfo.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "protocol/C2F_SettimgBishop.h"
#include "protocol/C2F_SettingSLGTitle.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/F2C_SendMapPosUpdate.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/S2C_SLGEventData.h"
#include "protocol/W2C_InformBishopData.h"
#include "protocol/W2C_InformSLGTitleList.h"
#include "protocol/W2C_InformTempleDatas.h"
#include "server/rules/city/Defences.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Map.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
using WorldServerTest = ServerFixture;

TEST_F(WorldServerTest, BadMarchesAreRefusedAndAGoodOneOutlastsARestart)
{
    using enum MarchType;
    Do([&lord = Join().Player()] { Enrich(lord, 5); });
    const auto hero = [this]() -> const ZModel::HeroData& { return Join().Player().Get<Heroes>().heroes[0]; };
    const int32_t gold = Join().Player().profile->gold;
    // Each row spoils one thing about an order that is otherwise plain; x defaults to 103, a cell
    // to which the hero can walk, as the accepted march below shows.
    const struct
    {
        const char* what;
        MarchType type;
        int32_t x = 103, carried = 0;
        int64_t target = 0, lord = 0;
    } cases[] = {{"off the map", WorldMarch, 4001},
                 {"with debts", WorldMarch, 103, -5},
                 {"overladen", WorldMarch, 103, 500'001},
                 {"no such kind", MarchType{21}},
                 {"too strong a monster", WorldAttMon, 0, 0, 30},
                 {"a monster is no mine", ResGather, 0, 0, 1},
                 {"too rich a mine", ResGather, 0, 0, 64},
                 {"a closed post house", Expedition, 0, 0, 1007},
                 {"a miracle of nobody", MassDefenseMiracle, 0, 0, 1051},
                 {"a town is no miracle", MassAttackMiracle, 0, 0, 1001},
                 {"no such lord", Plunder, 0, 0, 0, 404},
                 {"himself", Plunder, 0, 0, 0, Join().Player().id},
                 {"a barracks in a castle", BuildBarracks, 100}};
    for (const auto& [what, type, x, carried, target, lord] : cases)
    {
        const C2F_HeroMoveTargetPos order{.heroId = hero().id,
                                          .x = x,
                                          .y = 100,
                                          .inputFood = carried,
                                          .type = static_cast<int32_t>(type),
                                          .cityId = target,
                                          .playerUid = lord};
        EXPECT_NE(Join().Ask(order).error, 0) << what;
    }
    // A refused order may cost nothing, not even the gold it wanted to carry.
    EXPECT_EQ(Join().Player().profile->gold, gold);

    ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero().id, .x = 103, .y = 100, .type = 2}).error, 0);
    // The march is under way when the server goes down. One second after the restart the hero has
    // to stand at 103, so the march must be read back from the save and brought to its end.
    Restart(60);
    Skip(1);
    EXPECT_EQ(hero().x, 103);
}

/// Two lords with three heroes each, whose castles stand ten cells apart.
class MarchingTest : public ServerFixture
{
protected:
    MarchingTest()
    {
        for (const char* name : {"王安", "李平"}) Do([&, &lord = Join(name).Player()] { Enrich(lord, 45); });
    }

    // Looks the hero up anew on each call, so that tests can go on using it after a restart. An
    // index beyond the lord's heroes throws.
    ZModel::HeroData& Hero(size_t index, const char* lord = "王安")
    {
        return Join(lord).Player().Get<Heroes>().heroes.at(index);
    }
    HeroState State(size_t index, const char* lord = "王安") { return HeroState{Hero(index, lord).state}; }
    std::vector<ZModel::BarracksCity>& Camps() { return Join().Player().Get<BarracksCities>().cities; }
    int32_t Gold() { return Join().Player().profile->gold; }
    // Sends a hero along the row y = 100, on which both castles stand, and returns the error of
    // the order. Zero means only that he has set out; what he does at the target happens after
    // enough Skip. The gold he carries travels in inputFood.
    int32_t March(size_t index, MarchType type, int32_t x, int32_t gold = 0, const char* lord = "王安")
    {
        return Join(lord)
            .Ask(C2F_HeroMoveTargetPos{.heroId = Hero(index, lord).id,
                                       .x = x,
                                       .y = 100,
                                       .inputFood = gold,
                                       .type = static_cast<int32_t>(type)})
            .error;
    }
    static constexpr MarchType walk = MarchType::WorldMarch, build = MarchType::BuildBarracks,
                               leaveBarracks = MarchType::BarracksMoveCity;
};

// The price is taken when the builder sets out, and whether he may build is decided again when he
// arrives. Whoever is halted or finds no room gets the whole price back.
TEST_F(MarchingTest, ABuilderPaysWhereHeCanBuildAndElseHasHisGold)
{
    constexpr int32_t price = 200'000;
    const int32_t gold = Gold();
    ASSERT_EQ(March(0, build, 104), 0);
    EXPECT_EQ(Gold(), gold - price);
    Skip(1);
    ASSERT_EQ(Join().Ask(C2F_HeroInSituRemain{.heroId = Hero(0).id}).error, 0);
    EXPECT_EQ(Gold(), gold) << "halted";

    // The neighbour is first at one of the places; of the others, two are allowed.
    ASSERT_EQ(March(0, build, 107, 0, "李平"), 0);
    // All three orders are accepted and paid, since nothing stands there yet. The neighbour has
    // three cells to go to 107 and hero 0 has seven, so hero 0 comes too late and stays outside
    // with his gold returned, while heroes 1 and 2 build. That leaves two prices spent.
    for (const auto& [hero, x] : {std::pair{0, 107}, {1, 102}, {2, 104}}) ASSERT_EQ(March(hero, build, x), 0);
    Restart();
    Skip(300);
    EXPECT_EQ(Join("李平").Player().Get<BarracksCities>().cities.size(), 1u);
    ASSERT_EQ(Camps().size(), 2u);
    EXPECT_EQ(Camps()[1].cityName, Join().Player().profile->cityName + "3");
    EXPECT_EQ(Gold(), gold - 2 * price);
    EXPECT_EQ(State(0), HeroState::OutCityIdle);

    ASSERT_NE(March(0, build, 112), 0) << "two are allowed";
    // Takes away the later of the two camps to free one place, so that the next refusals come from
    // the site and the hero and no longer from the number of camps.
    Do([&] { Camps().pop_back(); });
    ASSERT_NE(March(0, build, 107), 0) << "the neighbour's stands there";
    ASSERT_NE(March(1, build, 115), 0) << "he lives in one";
    ASSERT_EQ(March(1, walk, 103), 0);
    Skip(300);
    // Only one place is left, yet both may set out, because marches under way don't count as
    // camps. The first to arrive builds and the other has his price returned, so three prices are
    // spent in all: two before and one now.
    for (const auto& [hero, x] : {std::pair{0, 112}, {1, 115}}) ASSERT_EQ(March(hero, build, x), 0);
    Skip(300);
    EXPECT_EQ(Camps().size(), 2u);
    EXPECT_EQ(Gold(), gold - 3 * price);
}

// A save without a deposit must load, and its builder must still get his camp without being
// charged again on arrival.
TEST_F(MarchingTest, AnOldSavesBuilderHasPaid)
{
    ASSERT_EQ(March(0, build, 104), 0);
    const int32_t gold = Gold();
    // The path needs the lord's id, so it is put together while the server still runs. The file is
    // read only after Stop, so that the server can't write over the change.
    const std::filesystem::path file = folder / fmt::format("players/{}/Marches.json", Join().Player().id);
    Stop();
    std::string marches = *Files::Read(file);
    const size_t deposit = marches.find("\"deposit\"");
    ASSERT_NE(deposit, marches.npos);
    // Nine characters are the key with both its quotes. Renaming it leaves valid JSON in which the
    // deposit is missing and a key stands that the loader doesn't know.
    marches.replace(deposit, 9, "\"unknown\"");
    Files::Write(file, marches);
    Start();
    Skip(300);
    EXPECT_EQ(Camps().size(), 1u);
    EXPECT_EQ(Gold(), gold);
}

// A new barracks owns 20,000 gold, to which the builder adds the 5,000 he carries. Of these 25,000
// a hero who leaves may take any part: 25,001 is refused, 10,000 leaves 15,000 behind and reaches
// the castle with him.
TEST_F(MarchingTest, ABarracksBeginsWithGoldAndHeroesCarryItInAndOut)
{
    ASSERT_EQ(March(0, build, 104, 5'000), 0);
    Skip(300);
    EXPECT_EQ(Camps().at(0).gold, 20'000 + 5'000);
    EXPECT_EQ(Hero(0).food, 0);

    const int32_t gold = Gold();
    EXPECT_NE(March(0, leaveBarracks, 104, 25'001), 0) << "more than lies there";
    ASSERT_EQ(March(0, leaveBarracks, 104, 10'000), 0);
    Skip(300);
    EXPECT_EQ(Camps()[0].gold, 15'000);
    EXPECT_EQ(Gold(), gold + 10'000);
}

TEST_F(MarchingTest, ABarracksMovesWithItsHeroes)
{
    ASSERT_EQ(March(0, build, 104), 0);
    Skip(300);
    ASSERT_EQ(State(0), HeroState::AtBarracks);
    Do(
        [&]
        {
            Grant(Join().Player(), 16015, 1);      // the item for it
            // The hero lives in the barracks although his state no longer says AtBarracks. He has
            // to move along all the same, so the move can't pick its heroes by that state alone.
            SetState(Hero(0), HeroState::Plunder); // it is just attacked
        });
    ASSERT_EQ(Join().Ask(C2F_MigrationCity{.x = 130, .y = 100, .id = Camps()[0].id}).error, 0);
    EXPECT_EQ(Hero(0).x, 130);
    // Hero 1 never left the castle and must not be carried along.
    EXPECT_EQ(Hero(1).x, 0);
}

TEST_F(MarchingTest, ARaidOnABarracksIsItsOwnAffairAlsoWhenItMovesMeanwhile)
{
    ASSERT_EQ(March(0, build, 120, 0, "李平"), 0);
    Skip(300);
    Player& lord = Join("李平").Player();
    // Refers into the lord's vector of camps, so no camp may be added to or removed from him while
    // this is in use.
    ZModel::BarracksCity& camp = lord.Get<BarracksCities>().cities.at(0);
    Do(
        [&]
        {
            // A single weak defender without soldiers lets the raid succeed.
            Hero(0, "李平").lv = 1;
            Hero(0, "李平").soldierList.clear();
            Grant(lord, 16015, 1);            // to move it
            Grant(Join().Player(), 16018, 1); // to scout
            // Something to rob at the castle, so that the last check can tell whether the raid on
            // the camp touched it.
            FacilitiesOf(lord).at(0).food = 1000;
        });
    const int32_t castlesGold = lord.profile->gold;
    const auto scouts = Join().Ask(C2F_ReconnoitreCityInfo{.uid = lord.id, .barracksId = camp.id});
    EXPECT_EQ(scouts.gold, 20'000);
    EXPECT_EQ(scouts.heroDatas.size(), 1u);
    const C2F_MarchPreciseMove raid{.heroId = Hero(0).id,
                                    .type = static_cast<int32_t>(MarchType::Plunder),
                                    .cityId = camp.id,
                                    .playerUid = lord.id};
    ASSERT_EQ(Join().Ask(raid).error, 0);
    Skip(1);
    // Keyed by barracks id, where 0 is the castle itself. Only the camp may be shown as under
    // attack, though both belong to the same lord.
    std::map<int64_t, bool> marks;
    for (const auto& city : Join().Ask(C2F_InformWorldBuildins{.x = 115, .y = 100}).builds)
        if (city.uid == lord.id) marks[city.barracksId] = city.isPlunder;
    EXPECT_EQ(marks, (std::map<int64_t, bool>{{0, false}, {camp.id, true}}));
    // The raiders are still on their way to 120 when the camp moves to 130. They rob it
    // nonetheless: 1,000 of its 20,000 gold are gone, and the castle's gold stays as it was.
    ASSERT_EQ(Join("李平").Ask(C2F_MigrationCity{.x = 130, .y = 100, .id = camp.id}).error, 0);
    Skip(300);
    EXPECT_EQ(camp.gold, 19'000);
    EXPECT_EQ(Join("李平").Take<S2C_SLGEventData>().back().data->title, ' ' + camp.cityName);
    EXPECT_EQ(lord.profile->gold, castlesGold);
    Do([&] { EXPECT_EQ(FacilitiesOf(lord).at(0).food, 1000) << "they lie around the castle"; });
}

// The raid has to cost the computer's lord gold first, or the check after a further day of 86,400
// seconds would prove nothing.
TEST_F(MarchingTest, OverNightTheComputersLordsAreAsRichAsBeforeTheRaid)
{
    const std::vector<Player*> lords = server->realm.Players();
    Player& weak = **std::ranges::find_if(lords, &Player::IsComputer);
    const int32_t gold = weak.profile->gold;
    const C2F_MarchPreciseMove raid{
        .heroId = Hero(0).id, .type = static_cast<int32_t>(MarchType::Plunder), .playerUid = weak.id};
    ASSERT_EQ(Join().Ask(raid).error, 0);
    Skip(600);
    EXPECT_LT(weak.profile->gold, gold);
    Skip(86400);
    EXPECT_EQ(weak.profile->gold, gold);
}

TEST_F(MarchingTest, WhereHisNamesStandTheMapIsDrawnAnew)
{
    Player& me = Join().Player();
    Do([&] { Camps().push_back({.id = 7, .x = 900, .y = 900}); });
    Do([&] { FoundUnion(me, "桃园", ""); });
    Skip(1);
    // The second lord watches the place of the camp, far from the castles, and so should be told
    // when a name shown there changes.
    Join("李平").Player().looksAt = {900, 900};
    // The last number is how many map updates the watcher gets. A new lord's name touches castle
    // and camp but still makes one update, and a change of gold makes none.
    const std::tuple<const char*, std::function<void()>, int> changes[] = {
        {"the lord's name, at his castle and his camp", [&] { me.profile->userName = "王平"; }, 1},
        {"the camp's name", [&] { Camps()[0].cityName = "北营"; }, 1},
        {"the lord's era", [&] { ++me.profile->eraId; }, 1},
        {"his union's flag", [&] { ++UnionOf(me).info.flagId; }, 1},
        {"no name", [&] { Camps()[0].gold = me.profile->gold = 5; }, 0}};
    for (const auto& [what, change, times] : changes)
    {
        Join("李平").received.clear();
        Do(change);
        Skip(1);
        EXPECT_EQ(Join("李平").Take<F2C_SendMapPosUpdate>().size(), times) << what;
    }
    // Four marches and four halts without a Skip between them are gathered into one update, so a
    // player can't flood the others by repeating orders.
    for (int i = 0; i < 4; ++i)
    {
        EXPECT_EQ(March(0, walk, 150), 0);
        EXPECT_EQ(Join().Ask(C2F_HeroInSituRemain{.heroId = Hero(0).id}).error, 0);
    }
    Skip(1);
    EXPECT_EQ(Join("李平").Take<F2C_SendMapPosUpdate>().size(), 1) << "a hero is sent out and halted again and again";
}

TEST_F(MarchingTest, NobodyIsHomeSoonerThanHisWayTakes)
{
    ASSERT_EQ(March(0, walk, 104), 0);
    Skip(300);
    const int32_t gold = Gold();
    // He stands at 104 but in no barracks. The order is still accepted, and unlike in a barracks
    // the 500 gold come out of the castle. He then walks the real way, still moving after two
    // seconds, and brings the gold back.
    ASSERT_EQ(March(0, leaveBarracks, 104, 500), 0) << "his home isn't where he says";
    EXPECT_EQ(Gold(), gold - 500);
    EXPECT_EQ(Hero(0).food, 500) << "also who is outside gets gold for the way";
    Skip(2);
    EXPECT_EQ(State(0), HeroState::Moveing);
    Skip(300);
    EXPECT_EQ(State(0), HeroState::InCityIdle);
    EXPECT_EQ(Gold(), gold);
}

TEST_F(MarchingTest, ABishopWorksForHalfAnHourWhereHisTargetIs)
{
    // Copies the newest bishop data the server has pushed to this lord. At least one such message
    // must be waiting, as back() isn't checked.
    const auto bishop = [&](const char* lord) { return *Join(lord).Take<W2C_InformBishopData>().back().data; };
    const int64_t own = bishop("王安").id, his = bishop("李平").id;
    const C2F_BishopSlander slander{.x = 100, .y = 100, .bId = own, .uid = Join("李平").Player().id};
    EXPECT_NE(Join().Ask(slander).error, 0) << "his temple has nothing to lose";
    ASSERT_EQ(Join("李平").Ask(C2F_ConsecrateTemple{}).error, 0);
    const auto civilization = [&] { return Join("李平").Player().profile->civilization; };
    const int32_t before = civilization();

    // From his own gate he would be there at once.
    ASSERT_EQ(Join().Ask(slander).error, 0);
    Skip(5);
    EXPECT_GT(bishop("王安").endTime, Now());
    Skip(60);
    const auto atWork = bishop("王安");
    EXPECT_EQ(atWork.curX, 110);
    EXPECT_EQ(EBishopState{atWork.state}, EBishopState::Slander);
    // Work lasts 1,800 seconds from arrival. The order was given about 65 seconds ago, so at least
    // some 1,735 must be left, which is safely above 1,700.
    EXPECT_GT(atWork.wordEndTime, Now() + 1700);
    // The loss comes when the work is done, not when it begins.
    EXPECT_EQ(civilization(), before);
    Skip(1800);
    EXPECT_LT(civilization(), before);
    EXPECT_EQ(EBishopState{bishop("王安").state}, EBishopState::Idle);

    // Once the other bishop preaches at 114, the drive goes there, though the order still names
    // 110: the server goes by where the target is.
    const C2F_BishopDrive drive{.x = 110, .y = 100, .bId = own, .uid = Join("李平").Player().id, .targetBishopId = his};
    EXPECT_EQ(Join().Ask(drive).message, "主教已在城内。");
    ASSERT_EQ(Join("李平").Ask(C2F_BishopPropagate{.x = 114, .y = 100, .bId = his}).error, 0);
    Skip(60);
    ASSERT_EQ(Join().Ask(drive).error, 0);
    Skip(60);
    EXPECT_EQ(bishop("王安").curX, 114);
}

TEST_F(MarchingTest, ContestedLandBelongsToTheMostCivilised)
{
    // Puts the castles at 100 and 102, so that both claim the cell 101 between them.
    Do([&] { Join("李平").Player().profile->x = 102; });
    const auto owner = [&]
    {
        const auto land = Join().Ask(C2F_InformWorldBuildins{.x = 101, .y = 100}).territoryList;
        return std::ranges::find_if(land, [](const auto& cell) { return cell.x == 101 && cell.y == 100; })->userName;
    };
    for (const char* lord : {"李平", "王安", "王安"}) // each surpasses the other
    {
        ASSERT_EQ(Join(lord).Ask(C2F_ConsecrateTemple{}).error, 0);
        // After the second offering both may be equal, and then this loop checks nothing; the tie
        // has its own check further down.
        if (Join("王安").Player().profile->civilization != Join("李平").Player().profile->civilization)
            EXPECT_EQ(owner(), lord);
    }

    std::map<std::string, int64_t> temples;
    const auto builds = [&](const char* lord, int32_t y)
    {
        const int64_t bishop = Join(lord).Take<W2C_InformBishopData>().back().data->id;
        ASSERT_EQ(Join(lord).Ask(C2F_BuildTemple{.x = 101, .y = y, .bId = bishop}).message, "");
        Skip(60);
        temples[lord] = Join(lord).Take<W2C_InformTempleDatas>().back().datas.back().templeId;
    };
    builds("王安", 98);
    builds("李平", 102);
    const auto destroys = [&](const char* lord, const char* other)
    {
        const C2F_DestroyTemple order{.uid = Join(other).Player().id, .templeId = temples.at(other)};
        return Join(lord).Ask(order).error == 0;
    };
    const auto makeOfferings = [&](const char* lord)
    {
        // Offerings beyond what is allowed are refused and their errors ignored, so both lords end
        // at the same civilization whatever they had offered before.
        for (int i = 0; i < 3; ++i) Join(lord).Ask(C2F_ConsecrateTemple{}); // as many as two days allow
    };
    makeOfferings("李平");
    EXPECT_FALSE(destroys("王安", "李平"));
    makeOfferings("王安");
    EXPECT_EQ(Join("王安").Player().profile->civilization, Join("李平").Player().profile->civilization);
    // The second lord was ahead a moment ago, yet at a tie the land goes to the first. The right
    // to tear down a temple follows the owner of the land, so he may do it without being more
    // civilised.
    EXPECT_EQ(owner(), "王安");
    EXPECT_FALSE(destroys("李平", "王安")) << "of equals only one owns the land";
    EXPECT_TRUE(destroys("王安", "李平"));
}

TEST_F(MarchingTest, AnOfferingIsHastenedWhileItLastsUntilTheTempleIsFull)
{
    Do([&] { Grant(Join().Player(), kConch, 200); });
    const auto hasten = [&] { return Join().Ask(C2F_SettimgBishop{.state = 2}).error; };
    EXPECT_NE(hasten(), 0) << "nothing was offered";
    // An offering must be running before it can be hastened. The loop goes on until the server
    // refuses; had the 200 conches run out before the temple was full, the check for 9999 would
    // fail.
    ASSERT_EQ(Join().Ask(C2F_ConsecrateTemple{}).message, "");
    while (hasten() == 0) continue;
    EXPECT_EQ(Join().Player().profile->civilization, 9999);
    const auto purse = [&] { return std::pair(Gold(), Owned(Join().Player(), kConch)); };
    const auto before = purse();
    // With a full temple both orders must be refused before anything is paid, so gold and conches
    // are compared together.
    EXPECT_NE(Join().Ask(C2F_ConsecrateTemple{}).error, 0);
    EXPECT_NE(hasten(), 0);
    EXPECT_EQ(purse(), before);
}

TEST_F(MarchingTest, ALordHearsWhatOthersDoToHim)
{
    using enum MarchType;
    Player &lord = Join("李平").Player(), &other = Join().Player();
    const auto& heroes = other.Get<Heroes>().heroes;
    const auto help = [&](const ZModel::HeroData& hero)
    {
        return Join()
            .Ask(C2F_MarchPreciseMove{
                .heroId = hero.id, .type = static_cast<int32_t>(HelpCityDefence), .playerUid = lord.id})
            .error;
    };
    // The order matters: hero 1 can be recalled only after he was sent, and hero 0 stays as the
    // one guard the later checks expect. Each text is a template followed by its values on lines
    // of their own. Only the beginning is compared, as the hero's name and soldiers follow.
    const std::pair<const char*, std::function<int32_t()>> deeds[] = {
        {"{0}派英雄{1}带{2}名士兵来协助你守城。\n 王安\n ", [&] { return help(heroes[1]); }},
        {"{0}召回了协助你守城的英雄{1}。\n 王安\n ",
         [&] { return Join().Ask(C2F_RecallHero{.heroId = heroes[1].id}).error; }},
        {"{0}派英雄{1}带{2}名士兵来协助你守城。\n 王安\n ", [&] { return help(heroes[0]); }},
        {"{0}在你的城里施舍，民心提升了。\n 王安",
         [&] { return Join().Ask(C2F_GiveInCharity{.uid = lord.id}).error; }}};
    for (const auto& [news, deed] : deeds)
    {
        // Empties the waiting tips, so that the one counted below comes from this deed.
        Join("李平").Take<G2C_SendShowTips>();
        EXPECT_EQ(deed(), 0) << news;
        Skip(1);
        const auto tips = Join("李平").Take<G2C_SendShowTips>();
        ASSERT_EQ(tips.size(), 1) << news;
        EXPECT_TRUE(tips[0].content.starts_with(news)) << tips[0].content;
    }
    const auto guards = Join("李平").Ask(C2F_CityDefenseHeroData{}).datas;
    ASSERT_EQ(guards.size(), 1);
    EXPECT_EQ(guards[0].heroId, heroes[0].id);
    Join("李平").Ask(C2F_CityDefenseSetting{.heroId = heroes[0].id, .state = 1});
    EXPECT_TRUE(Join("李平").Ask(C2F_CityDefenseHeroData{}).datas.empty());
    EXPECT_EQ(HeroState{heroes[0].state}, HeroState::Moveing) << "he walks home";

    Join().Ask(C2F_ApplyFriend{.uid = lord.id});
    Join("李平").Ask(C2F_ApplyFriendState{.state = 1, .uid = other.id});
    // The gift is sent while the friend is away, so it has to wait for him as mail until he joins
    // again.
    Leave("李平");
    ASSERT_EQ(Join().Ask(C2F_SendFriendsResources{.uid = lord.id, .itemid = kGold}).error, 0);
    EXPECT_EQ(Join("李平").Ask(C2F_SlgMailDatas{.index = 1}).datas.at(0).zhiTi, "好友的礼物");
}

// Without the lord's marches the hero is put back home. Without the agenda the march is still
// known and he arrives outside. Each pass needs him free, which the state reached by the first one
// provides for the second.
TEST_F(MarchingTest, ALostFileKeepsNoHeroOnTheRoad)
{
    for (const auto& [file, state] :
         {std::pair(fmt::format("players/{}/Marches.json", Join().Player().id), HeroState::InCityIdle),
          {"world/Agenda.json", HeroState::OutCityIdle}})
    {
        ASSERT_EQ(March(0, walk, 104), 0);
        Stop();
        EXPECT_TRUE(std::filesystem::remove(folder / file));
        Start();
        Join();
        Skip(300);
        EXPECT_EQ(State(0), state) << file;
    }
}

TEST_F(MarchingTest, WhoComesToACityThatHasMovedAwayIsToldAndGoesHome)
{
    using enum MarchType;
    Player& lord = Join("李平").Player();
    for (size_t hero = 0; const MarchType type : {PayAVisit, HelpCityDefence, Plunder})
        ASSERT_EQ(Join()
                      .Ask(C2F_HeroMoveTargetPos{
                          .heroId = Hero(hero++).id, .type = static_cast<int32_t>(type), .playerUid = lord.id})
                      .error,
                  0);
    // Moves the castle while the heroes are on the way, so they reach the old place and find
    // nobody.
    Do([&] { lord.profile->x += 20; });
    // Goes just to the moment of arrival. The three set out together for the same place, so all of
    // their messages are due then.
    Skip(Hero(0).endTime - Now());
    EXPECT_EQ(Join().Take<G2C_SendShowTips>().size(), 3);
    Skip(300);
    for (size_t hero = 0; hero < 3; ++hero) EXPECT_EQ(State(hero), HeroState::InCityIdle) << hero;
}

TEST_F(WorldServerTest, TheTitlesThatALordShowsStandOverHisCityAndHisPeople)
{
    constexpr int32_t scholar = 2, firstOfVips = 1;
    Player& lord = Join().Player();
    Do(
        [&]
        {
            Enrich(lord, 45);
            lord.profile->reputation = 1000;
            lord.profile->vip = 1;
        });
    ASSERT_EQ(Join().Ask(C2F_SettingSLGTitle{.isVip = true, .ownProId = scholar}).error, 0);
    EXPECT_EQ(Join().Take<W2C_InformSLGTitleList>().back().vipTitleId, firstOfVips);
    ASSERT_EQ(Join()
                  .Ask(C2F_HeroMoveTargetPos{.heroId = lord.Get<Heroes>().heroes[0].id, .x = 103, .y = 100, .type = 2})
                  .error,
              0);
    // Asks as another lord and reads the titles over the city and over the marching hero. Neither
    // find is checked, so the hero must still be out on the map.
    const auto shown = [&]
    {
        const auto map = Join("李平").Ask(C2F_InformWorldBuildins{.x = 100, .y = 100});
        const auto& city = *std::ranges::find(map.builds, lord.id, &ZModel::WorldBuildins::uid);
        const auto& hero = *std::ranges::find(map.heros, lord.id, &ZModel::WorldHeros::uid);
        return std::tuple(city.vIPShape, city.titleShape, hero.vIPShape, hero.titleShape);
    };
    EXPECT_EQ(shown(), std::tuple(firstOfVips, scholar, firstOfVips, scholar));
    // No time passes before the next look at the map, so the lost title has to vanish at once from
    // city and hero alike. The VIP title stays, as it hangs on vip and not on reputation.
    Do([&] { lord.profile->reputation = 0; });
    EXPECT_EQ(shown(), std::tuple(firstOfVips, 0, firstOfVips, 0)) << "he has lost the one that took reputation";
}
} // namespace Server
