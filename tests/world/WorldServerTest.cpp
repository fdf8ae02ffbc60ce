#include "config/tables/BuildingTables.h"
#include "engine/files/Files.h"
#include "engine/Random.h"
#include "protocol/C2F_AddMestBossRoom.h"
#include "protocol/C2F_AllocationSoldiert.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_ApplyFriendState.h"
#include "protocol/C2F_BishopDrive.h"
#include "protocol/C2F_BishopPropagate.h"
#include "protocol/C2F_BishopSlander.h"
#include "protocol/C2F_BuildTemple.h"
#include "protocol/C2F_CityDefenseHeroData.h"
#include "protocol/C2F_CityDefenseSetting.h"
#include "protocol/C2F_ConsecrateTemple.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_DeclareWarMiracle.h"
#include "protocol/C2F_DestroyTemple.h"
#include "protocol/C2F_DischargeHeroSoldiert.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_GiveInCharity.h"
#include "protocol/C2F_HeroInSituRemain.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "protocol/C2F_InformWorldBuildins.h"
#include "protocol/C2F_InterceptHero.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_MassAttackMiracleHeros.h"
#include "protocol/C2F_MestBossCreateRoom.h"
#include "protocol/C2F_MestBossRoomBeginWar.h"
#include "protocol/C2F_MestBossRooms.h"
#include "protocol/C2F_MestBossRoomSceletAuto.h"
#include "protocol/C2F_MigrationCity.h"
#include "protocol/C2F_MiracleInfo.h"
#include "protocol/C2F_MomentBackCity.h"
#include "protocol/C2F_NationMiracleWarList.h"
#include "protocol/C2F_OrientationHeroPos.h"
#include "protocol/C2F_QuitMestBossRoom.h"
#include "protocol/C2F_RecallHero.h"
#include "protocol/C2F_ReconnoitreCityInfo.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "protocol/C2F_SettimgBishop.h"
#include "protocol/C2F_SettingAutoOk.h"
#include "protocol/C2F_SettingSLGTitle.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_TroopDeploymentOrderHero.h"
#include "protocol/C2F_UnionRankingAwardList.h"
#include "protocol/C2G_RequestEnterBattleground.h"
#include "protocol/C2S_GetSLGEventDataMsg.h"
#include "protocol/C2S_SLGUseBagItem.h"
#include "protocol/C2W_StartReadyBattle.h"
#include "protocol/F2C_AddMestBossRoom.h"
#include "protocol/F2C_AllocationSoldiert.h"
#include "protocol/F2C_ApplyFriend.h"
#include "protocol/F2C_ApplyFriendState.h"
#include "protocol/F2C_BishopDrive.h"
#include "protocol/F2C_BishopPropagate.h"
#include "protocol/F2C_BishopSlander.h"
#include "protocol/F2C_BuildTemple.h"
#include "protocol/F2C_CityDefenseHeroData.h"
#include "protocol/F2C_CityDefenseSetting.h"
#include "protocol/F2C_ConsecrateTemple.h"
#include "protocol/F2C_CreateUnion.h"
#include "protocol/F2C_DeclareWarMiracle.h"
#include "protocol/F2C_DestroyTemple.h"
#include "protocol/F2C_DischargeHeroSoldiert.h"
#include "protocol/F2C_DissolveUnion.h"
#include "protocol/F2C_GiveInCharity.h"
#include "protocol/F2C_HeroInSituRemain.h"
#include "protocol/F2C_HeroMoveTargetPos.h"
#include "protocol/F2C_InformWorldBuildins.h"
#include "protocol/F2C_InterceptHero.h"
#include "protocol/F2C_MarchPreciseMove.h"
#include "protocol/F2C_MassAttackMiracleHeros.h"
#include "protocol/F2C_MestBossCreateRoom.h"
#include "protocol/F2C_MestBossRoomBeginWar.h"
#include "protocol/F2C_MestBossRooms.h"
#include "protocol/F2C_MestBossRoomSceletAuto.h"
#include "protocol/F2C_MigrationCity.h"
#include "protocol/F2C_MiracleInfo.h"
#include "protocol/F2C_MomentBackCity.h"
#include "protocol/F2C_NationMiracleWarList.h"
#include "protocol/F2C_OrientationHeroPos.h"
#include "protocol/F2C_QuitMestBossRoom.h"
#include "protocol/F2C_RecallHero.h"
#include "protocol/F2C_ReconnoitreCityInfo.h"
#include "protocol/F2C_SendFriendsResources.h"
#include "protocol/F2C_SendMapPosUpdate.h"
#include "protocol/F2C_SettimgBishop.h"
#include "protocol/F2C_SettingAutoOk.h"
#include "protocol/F2C_SettingSLGTitle.h"
#include "protocol/F2C_SlgMailDatas.h"
#include "protocol/F2C_TroopDeploymentOrderHero.h"
#include "protocol/F2C_UnionRankingAwardList.h"
#include "protocol/G2C_RequestEnterBattleground.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/S2C_GetSLGEventDataMsg.h"
#include "protocol/S2C_SLGEventData.h"
#include "protocol/S2C_SLGEventDatas.h"
#include "protocol/S2C_SLGUseBagItem.h"
#include "protocol/UnionRankingData.h"
#include "protocol/W2C_InformBishopData.h"
#include "protocol/W2C_InformSLGTitleList.h"
#include "protocol/W2C_InformTempleDatas.h"
#include "protocol/W2C_StartReadyBattle.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/city/Defences.h"
#include "server/rules/city/Soldiers.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/unions/Unions.h"
#include "server/rules/world/Map.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

namespace Server
{
class WorldServerTest : public ServerFixture
{
protected:
    /// Where a hero of his and one of 李平 have gathered.
    int64_t MeetAtNest()
    {
        for (const char* name : {"王安", "李平"}) GoToNest(name);
        return OpenNestsRoom();
    }
    void GoToNest(const char* name)
    {
        Player& lord = Join(name).Player();
        Do([&] { Enrich(lord, 25); });
        Join(name).Ask(C2F_MarchPreciseMove{.heroId = lord.Get<Heroes>().heroes[0].id,
                                            .type = static_cast<int32_t>(MarchType::MassNestBoss),
                                            .cityId = nest});
        Skip(1);
    }
    int64_t OpenNestsRoom()
    {
        Join().Ask(C2F_MestBossCreateRoom{.x = nest});
        return Join().Ask(C2F_MestBossRooms{.x = nest}).items.at(0).roomId;
    }

    /// By an order, as his hero isn't in the city.
    void Regroup(const char* name, int32_t by)
    {
        const int64_t hero = Join(name).Player().Get<Heroes>().heroes[0].id;
        EXPECT_EQ(Join(name).Ask(C2F_TroopDeploymentOrderHero{.heroId = hero}).message, "");
        EXPECT_EQ(
            by > 0 ? Join(name).Ask(C2F_AllocationSoldiert{.heroId = hero, .pos = 1, .proId = 20001, .num = by}).message
                   : Join(name).Ask(C2F_DischargeHeroSoldiert{.heroId = hero, .pos = 1, .num = -by}).message,
            "");
    }

private:
    static constexpr int32_t nest = 51;
};

TEST_F(WorldServerTest, BadMarchesAreRefusedAndAGoodOneOutlastsARestart)
{
    using enum MarchType;
    Do([&lord = Join().Player()] { Enrich(lord, 5); });
    const auto hero = [this]() -> const ZModel::HeroData& { return Join().Player().Get<Heroes>().heroes[0]; };
    const int32_t gold = Join().Player().profile->gold;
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
    EXPECT_EQ(Join().Player().profile->gold, gold);

    ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero().id, .x = 103, .y = 100, .type = 2}).error, 0);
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

    ZModel::HeroData& Hero(size_t index, const char* lord = "王安")
    {
        return Join(lord).Player().Get<Heroes>().heroes.at(index);
    }
    HeroState State(size_t index, const char* lord = "王安") { return HeroState{Hero(index, lord).state}; }
    std::vector<ZModel::BarracksCity>& Camps() { return Join().Player().Get<BarracksCities>().cities; }
    int32_t Gold() { return Join().Player().profile->gold; }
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
    for (const auto& [hero, x] : {std::pair{0, 107}, {1, 102}, {2, 104}}) ASSERT_EQ(March(hero, build, x), 0);
    Restart();
    Skip(300);
    EXPECT_EQ(Join("李平").Player().Get<BarracksCities>().cities.size(), 1u);
    ASSERT_EQ(Camps().size(), 2u);
    EXPECT_EQ(Camps()[1].cityName, Join().Player().profile->cityName + "3");
    EXPECT_EQ(Gold(), gold - 2 * price);
    EXPECT_EQ(State(0), HeroState::OutCityIdle);

    ASSERT_NE(March(0, build, 112), 0) << "two are allowed";
    Do([&] { Camps().pop_back(); });
    ASSERT_NE(March(1, build, 115), 0) << "he lives in one";
    ASSERT_EQ(March(1, walk, 103), 0);
    Skip(300);
    for (const auto& [hero, x] : {std::pair{0, 112}, {1, 115}}) ASSERT_EQ(March(hero, build, x), 0);
    Skip(300);
    EXPECT_EQ(Camps().size(), 2u);
    EXPECT_EQ(Gold(), gold - 3 * price);
}

TEST_F(MarchingTest, AnOldSavesBuilderHasPaid)
{
    ASSERT_EQ(March(0, build, 104), 0);
    const int32_t gold = Gold();
    const std::filesystem::path file = folder / fmt::format("players/{}/Marches.json", Join().Player().id);
    Stop();
    std::string marches = *Files::Read(file);
    const size_t deposit = marches.find("\"deposit\"");
    ASSERT_NE(deposit, marches.npos);
    marches.replace(deposit, 9, "\"unknown\"");
    Files::Write(file, marches);
    Start();
    Skip(300);
    EXPECT_EQ(Camps().size(), 1u);
    EXPECT_EQ(Gold(), gold);
}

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
            Grant(Join().Player(), 16015, 1);        // the item for it
            SetState(Hero(0), HeroState::DePlunder); // it is just attacked
        });
    ASSERT_EQ(Join().Ask(C2F_MigrationCity{.x = 130, .y = 100, .id = Camps()[0].id}).error, 0);
    EXPECT_EQ(Hero(0).x, 130);
    EXPECT_EQ(Hero(1).x, 0);
}

TEST_F(MarchingTest, ARaidOnABarracksIsItsOwnAffairAlsoWhenItMovesMeanwhile)
{
    ASSERT_EQ(March(0, build, 120, 0, "李平"), 0);
    Skip(300);
    Player& lord = Join("李平").Player();
    ZModel::BarracksCity& camp = lord.Get<BarracksCities>().cities.at(0);
    Do(
        [&]
        {
            Hero(0, "李平").lv = 1, Hero(0, "李平").soldierList.clear();
            Grant(lord, 16015, 1);            // to move it
            Grant(Join().Player(), 16018, 1); // to scout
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
    std::map<int64_t, bool> marks;
    for (const auto& city : Join().Ask(C2F_InformWorldBuildins{.x = 115, .y = 100}).builds)
        if (city.uid == lord.id) marks[city.barracksId] = city.isPlunder;
    EXPECT_EQ(marks, (std::map<int64_t, bool>{{0, false}, {camp.id, true}}));
    ASSERT_EQ(Join("李平").Ask(C2F_MigrationCity{.x = 130, .y = 100, .id = camp.id}).error, 0);
    Skip(300);
    EXPECT_EQ(camp.gold, 19'000);
    EXPECT_EQ(Join("李平").Take<S2C_SLGEventData>().back().data->title, ' ' + camp.cityName);
    EXPECT_EQ(lord.profile->gold, castlesGold);
    Do([&] { EXPECT_EQ(FacilitiesOf(lord).at(0).food, 1000) << "they lie around the castle"; });
}

TEST_F(MarchingTest, EachRaiderFindsTheComputersLordsAsRich)
{
    const std::vector<Player*> lords = server->realm.Players();
    Player& weak = **std::ranges::find_if(lords, &Player::IsComputer);
    const int32_t gold = weak.profile->gold;
    const auto left = [&](const char* raider) { return GoldFor(Join(raider).Player(), weak); };
    const C2F_MarchPreciseMove raid{
        .heroId = Hero(0).id, .type = static_cast<int32_t>(MarchType::Plunder), .playerUid = weak.id};
    ASSERT_EQ(Join().Ask(raid).error, 0);
    Skip(600);
    EXPECT_LT(left("王安"), gold);
    EXPECT_EQ(left("李平"), gold);
    Skip(2 * 86400);
    EXPECT_EQ(left("王安"), gold);
}

TEST_F(MarchingTest, WhereHisNamesStandTheMapIsDrawnAnew)
{
    Player& me = Join().Player();
    Do([&] { Camps().push_back({.id = 7, .x = 900, .y = 900}), FoundUnion(me, "桃园", ""); });
    Skip(1);
    Join("李平").Player().looksAt = {900, 900};
    const std::tuple<const char*, std::function<void()>, int> changes[] = {
        {"the lord's name, at his castle and his camp", [&] { me.profile->userName = "王平"; }, 1},
        {"the camp's name", [&] { Camps()[0].cityName = "北营"; }, 1},
        {"the lord's era", [&] { ++me.profile->eraId; }, 1},
        {"his union's flag", [&] { ++UnionOf(me).info.flagId; }, 1},
        {"no name", [&] { Camps()[0].gold = 5, me.profile->gold = 5; }, 0}};
    for (const auto& [what, change, times] : changes)
    {
        Join("李平").received.clear();
        Do(change);
        Skip(1);
        EXPECT_EQ(Join("李平").Take<F2C_SendMapPosUpdate>().size(), times) << what;
    }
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
    EXPECT_GT(atWork.wordEndTime, Now() + 1700);
    EXPECT_EQ(civilization(), before);
    Skip(1800);
    EXPECT_LT(civilization(), before);
    EXPECT_EQ(EBishopState{bishop("王安").state}, EBishopState::Idle);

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
    Do([&] { Join("李平").Player().profile->x = 102; });
    const auto owner = [&]
    {
        const auto land = Join().Ask(C2F_InformWorldBuildins{.x = 101, .y = 100}).territoryList;
        return std::ranges::find_if(land, [](const auto& cell) { return cell.x == 101 && cell.y == 100; })->userName;
    };
    for (const char* lord : {"李平", "王安", "王安"}) // each surpasses the other
    {
        ASSERT_EQ(Join(lord).Ask(C2F_ConsecrateTemple{}).error, 0);
        if (Join("王安").Player().profile->civilization != Join("李平").Player().profile->civilization)
            EXPECT_EQ(owner(), lord);
    }

    std::map<std::string, int64_t> temples;
    for (const auto& [lord, y] : {std::pair{"王安", 98}, {"李平", 102}})
    {
        const int64_t bishop = Join(lord).Take<W2C_InformBishopData>().back().data->id;
        ASSERT_EQ(Join(lord).Ask(C2F_BuildTemple{.x = 101, .y = y, .bId = bishop}).message, "");
        Skip(60);
        temples[lord] = Join(lord).Take<W2C_InformTempleDatas>().back().datas.back().templeId;
    }
    const auto destroys = [&](const char* lord, const char* other)
    {
        const C2F_DestroyTemple order{.uid = Join(other).Player().id, .templeId = temples.at(other)};
        return Join(lord).Ask(order).error == 0;
    };
    const auto makeOfferings = [&](const char* lord)
    {
        for (int i = 0; i < 3; ++i) Join(lord).Ask(C2F_ConsecrateTemple{}); // as many as two days allow
    };
    makeOfferings("李平");
    EXPECT_FALSE(destroys("王安", "李平"));
    makeOfferings("王安");
    EXPECT_EQ(Join("王安").Player().profile->civilization, Join("李平").Player().profile->civilization);
    EXPECT_EQ(owner(), "王安");
    EXPECT_FALSE(destroys("李平", "王安")) << "of equals only one owns the land";
    EXPECT_TRUE(destroys("王安", "李平"));
}

TEST_F(MarchingTest, EachOfferingIsHastenedOnceUntilTheTempleIsFull)
{
    const auto hasten = [&] { return Join().Ask(C2F_SettimgBishop{.state = 2}).error; };
    EXPECT_NE(hasten(), 0) << "nothing was offered";
    int32_t offered = 0, hastened = 0;
    for (; Join().Ask(C2F_ConsecrateTemple{}).error == 0; ++offered, Skip(12 * 3600))
        for (int i = 0; i < 2; ++i) hastened += hasten() == 0;
    EXPECT_NEAR(hastened, offered, 1) << "the last one may have filled it";
    EXPECT_EQ(Join().Player().profile->civilization, 9999);
    const auto purse = [&] { return std::pair(Gold(), Owned(Join().Player(), kConch)); };
    const auto before = purse();
    EXPECT_NE(Join().Ask(C2F_ConsecrateTemple{}).error, 0);
    EXPECT_NE(hasten(), 0);
    EXPECT_EQ(purse(), before);
}

TEST_F(MarchingTest, ALordHearsWhatOthersDoToHim)
{
    using enum MarchType;
    Player &lord = Join("李平").Player(), &other = Join().Player();
    const auto& heroes = other.Get<Heroes>().heroes;
    const std::pair<const char*, std::function<int32_t()>> deeds[] = {
        {"{0}派英雄{1}来协助你守城。\n 王安\n ",
         [&]
         {
             return Join()
                 .Ask(C2F_MarchPreciseMove{
                     .heroId = heroes[0].id, .type = static_cast<int32_t>(HelpCityDefence), .playerUid = lord.id})
                 .error;
         }},
        {"{0}在你的城里施舍，民心提升了。\n 王安",
         [&] { return Join().Ask(C2F_GiveInCharity{.uid = lord.id}).error; }}};
    for (const auto& [news, deed] : deeds)
    {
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
    Leave("李平");
    ASSERT_EQ(Join().Ask(C2F_SendFriendsResources{.uid = lord.id, .itemid = kGold}).error, 0);
    EXPECT_EQ(Join("李平").Ask(C2F_SlgMailDatas{.index = 1}).datas.at(0).zhiTi, "好友的礼物");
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
    Do([&] { lord.profile->x += 20; });
    Skip(Hero(0).endTime - Now());
    EXPECT_EQ(Join().Take<G2C_SendShowTips>().size(), 3);
    Skip(300);
    for (size_t hero = 0; hero < 3; ++hero) EXPECT_EQ(State(hero), HeroState::InCityIdle) << hero;
}

TEST_F(MarchingTest, NobodyMovesToTheEndOfTheWorldWithAnothersHero)
{
    Player &lord = Join("李平").Player(), &raider = Join("赵云").Player();
    Do([&] { Enrich(lord, 45), Enrich(raider, 45), Grant(lord, 16015, 2); });
    for (const bool isRaided : {false, true})
    {
        Do([&] { lord.profile->x = 110, lord.profile->y = 100; });
        ASSERT_EQ(Join()
                      .Ask(C2F_MarchPreciseMove{.heroId = Hero(0).id,
                                                .type = static_cast<int32_t>(MarchType::HelpCityDefence),
                                                .playerUid = lord.id})
                      .error,
                  0);
        Skip(1);
        if (isRaided)
            Join("赵云").Ask(C2F_MarchPreciseMove{.heroId = raider.Get<Heroes>().heroes[0].id,
                                                  .type = static_cast<int32_t>(MarchType::Plunder),
                                                  .playerUid = lord.id});
        Skip(1);
        ASSERT_EQ(State(0), isRaided ? HeroState::Plunder : HeroState::HelpCityDefence);
        ASSERT_EQ(Join("李平").Ask(C2F_MigrationCity{.x = 3000, .y = 1000}).error, 0);
        Skip(600);
        EXPECT_EQ(State(0), HeroState::InCityIdle) << isRaided;
    }
}

TEST_F(WorldServerTest, AWarOnAFarMiracleWaitsForTheTroops)
{
    constexpr int32_t miracle = 1051, attack = 0;
    Do([&lord = Join().Player()] { Enrich(lord, 45); });
    const auto& heroes = Join().Player().Get<Heroes>().heroes;
    ASSERT_EQ(Join().Ask(C2F_CreateUnion{.name = "青云会"}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_DeclareWarMiracle{.cityId = miracle}).error, 0);
    for (const auto& hero : heroes)
        ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero.id, .type = 5, .cityId = miracle}).error, 0);
    Do([&, &other = Join("李平").Player()] { Enrich(other, 45), other.profile->nationId = 4; });
    const int64_t late = Join("李平").Player().Get<Heroes>().heroes[0].id;
    EXPECT_NE(Join("李平").Ask(C2F_HeroMoveTargetPos{.heroId = late, .type = 5, .cityId = miracle}).error, 0)
        << "he could only watch";
    const auto wars = Join().Ask(C2F_NationMiracleWarList{}).infos;
    ASSERT_EQ(wars.size(), 1u);
    EXPECT_TRUE(wars[0].type == attack && wars[0].nation == 0 && wars[0].byNation == Join().Player().profile->nationId);

    Skip(heroes[0].endTime - Now() + 1);
    const int32_t left = Join().Ask(C2F_MiracleInfo{.cityId = miracle}).time;
    EXPECT_GT(left, 500);
    EXPECT_EQ(Join().Ask(C2F_MassAttackMiracleHeros{.cityId = miracle}).heros.size(), heroes.size());
    EXPECT_NE(Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}).error, 0);
    Skip(left + 1);
    EXPECT_EQ(Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}).error, 0);
    Skip(300);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = miracle}).uniionName, "青云会");
    const auto flown = Join().Ask(C2F_InformWorldBuildins{.x = 841, .y = 640}).miracle;
    ASSERT_TRUE(flown);
    EXPECT_EQ(std::pair(flown->proId, flown->flagId), std::pair(miracle, UnionOf(Join().Player()).info.flagId));
    const auto ranking = [this] { return Join().Ask(C2F_UnionRankingAwardList{}).unions.at(0); };
    EXPECT_TRUE(ranking().name == "青云会" && ranking().miracleCount == 1);
    Skip(7 * 86400);
    EXPECT_EQ(ranking().miracleCount, 0) << "it was taken last week";
    ASSERT_EQ(Join().Ask(C2F_DissolveUnion{}).error, 0);
    const auto held = Join().Ask(C2F_MiracleInfo{.cityId = miracle});
    EXPECT_TRUE(held.uniionName.empty() && held.nation == Join().Player().profile->nationId);
}

TEST_F(WorldServerTest, WhoseWarNobodyCameToDeclaresNoOtherForADay)
{
    const auto declares = [this](const std::string& lord)
    { return Join(lord).Ask(C2F_DeclareWarMiracle{.cityId = 1051}).error == 0; };
    Do([&lord = Join().Player(), &other = Join("李平").Player()]
       { Enrich(lord, 1), FoundUnion(lord, "桃园", ""), FoundUnion(other, "青云会", ""); });
    EXPECT_TRUE(declares("王安"));
    Skip(4 * 3600);
    EXPECT_FALSE(declares("王安"));
    EXPECT_TRUE(Join().Take<G2C_SendShowTips>().back().content.ends_with("\n" + RowOf<City_TradeAsset>(1051).name))
        << "he hears of it, and reads the miracle's name in his language";
    const int64_t hero = Join().Player().Get<Heroes>().heroes[0].id;
    EXPECT_NE(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero, .type = 5, .cityId = 1051}).error, 0) << "by a march";
    EXPECT_TRUE(declares("李平"));
    Skip(24 * 3600);
    EXPECT_TRUE(declares("王安"));
}

TEST_F(WorldServerTest, AWarWithoutAnArmyKeepsNobodyFromAMiracle)
{
    Player &idler = Join("李平").Player(), &lord = Join().Player();
    Do(
        [&]
        {
            for (Player* each : {&idler, &lord}) Enrich(*each, 20);
            lord.profile->nationId = idler.profile->nationId + 1;
            FoundUnion(idler, "青云会", ""), FoundUnion(lord, "桃园", "");
        });
    const auto declares = [this](const char* who)
    { return Join(who).Ask(C2F_DeclareWarMiracle{.cityId = 1051}).error == 0; };
    const auto marches = [this](const char* who)
    {
        const int64_t hero = Join(who).Player().Get<Heroes>().heroes[0].id;
        return Join(who).Ask(C2F_HeroMoveTargetPos{.heroId = hero, .type = 5, .cityId = 1051}).error == 0;
    };
    EXPECT_TRUE(declares("李平"));
    EXPECT_FALSE(declares("王安"));
    Skip(601);
    EXPECT_EQ(Join().Ask(C2F_MiracleInfo{.cityId = 1051}).dNation, 0) << "whose army sets out now would come too late";
    EXPECT_TRUE(declares("王安"));
    EXPECT_TRUE(marches("王安"));
    Skip(601);
    EXPECT_FALSE(declares("李平"));
    EXPECT_FALSE(marches("李平")) << "the other's army is on its way";

    const int64_t hero = lord.Get<Heroes>().heroes[0].id, robber = idler.Get<Heroes>().heroes[0].id;
    const auto place = Join().Ask(C2F_OrientationHeroPos{.heroId = hero});
    Join("李平").Ask(C2F_MarchPreciseMove{
        .heroId = robber, .x = place.x, .y = place.y, .type = static_cast<int32_t>(MarchType::WorldMarch)});
    Skip(1);
    ASSERT_EQ(Join("李平").Ask(C2F_InterceptHero{lord.id, hero, robber}).message, "");
    Do(
        [&, &accomplice = Join("赵云").Player()]
        {
            Enrich(accomplice, 20), FoundUnion(accomplice, "离骚", "");
            accomplice.profile->nationId = idler.profile->nationId;
        });
    EXPECT_FALSE(declares("赵云")) << "whom they hold up on the way still comes";
}

TEST_F(WorldServerTest, WhoLeavesBeforeAnAssaultDoesntLeaveHisCompanionsToFightAlone)
{
    constexpr int32_t miracle = 1051, scroll = 16013;
    const auto hero = [this](const char* lord) { return Join(lord).Player().Get<Heroes>().heroes[0]; };
    const auto marches = [&](const char* lord)
    {
        return Join(lord)
            .Ask(C2F_MarchPreciseMove{
                .heroId = hero(lord).id, .type = static_cast<int32_t>(MarchType::MassAttackMiracle), .cityId = miracle})
            .message;
    };
    for (const char* lord : {"王安", "李平", "赵云"})
    {
        Do([&, &each = Join(lord).Player()]
           { Enrich(each, 20), Grant(each, scroll, 5), FoundUnion(each, std::string(lord) + "盟", ""); });
        if (std::string_view(lord) == "李平")
            Do([&] { Join(lord).Player().Get<Heroes>().heroes[0].soldierList = {{20001, 1, 1}}; });
        EXPECT_EQ(marches(lord), "");
    }
    Skip(1);
    Regroup("李平", 900); // he has come with one man, and the others follow
    Leave("赵云");
    Skip(598);
    ASSERT_EQ(Join("李平").Ask(C2F_MomentBackCity{.heroId = hero("李平").id}).message, "");
    Skip(2);
    EXPECT_TRUE(RunningBattles(server->realm).empty());
    EXPECT_EQ(HeroState{hero("王安").state}, HeroState::MassAttackMiracle) << "it is his to decide";
    EXPECT_EQ(HeroState{hero("赵云").state}, HeroState::Moveing) << "he wasn't there to decide";
    EXPECT_NE(marches("李平"), "") << "he could put it off for ever";
    Skip(60);
    EXPECT_EQ(RunningBattles(server->realm).size(), 1u);
}

TEST_F(WorldServerTest, WhoHoldsAMiracleIsToldOfHisVictoryAsTheFirstSide)
{
    constexpr int32_t miracle = 1051, attack = 5;
    Do(
        [&lord = Join().Player(), &late = Join("李平").Player()]
        {
            Enrich(lord, 45), FoundUnion(lord, "桃园", "");
            Enrich(late, 30), FoundUnion(late, "青云会", ""), late.profile->nationId = 4;
        });
    int32_t before = 0;
    const auto men = [&]
    {
        int32_t all = 0;
        for (const auto& hero : server->realm.FindByName("王安")->Get<Heroes>().heroes)
            all += hero.soldierList[0].numble;
        return all;
    };
    for (const char* lord : {"王安", "李平"})
    {
        before = men();
        for (const auto& hero : Join(lord).Player().Get<Heroes>().heroes)
            Join(lord).Ask(C2F_MarchPreciseMove{.heroId = hero.id, .type = attack, .cityId = miracle});
        Leave(lord);
        Skip(602);
        Skip(300);
    }
    EXPECT_EQ(men(), before) << "only his heroes' likenesses have fought";
    EXPECT_EQ(Join().Ask(C2F_SlgMailDatas{.index = 1}).datas.size(), 3u) << "he reads of both, and of the war to come";
    const auto report = Join().Take<S2C_SLGEventDatas>().back().datas.back();
    EXPECT_EQ(EContestState{report.contest}, EContestState::Win);
    const auto heroes = Join().Ask(C2S_GetSLGEventDataMsg{.id = report.id}).heroDatas;
    EXPECT_EQ(FindIn(heroes, &ZModel::SLGHeroData::uid, Join().Player().id)->camp, 0);
}

TEST_F(WorldServerTest, WhoDefendsAMiracleLosesOnlyMenWhomHeHasLedIfOnlyBeforeAStop)
{
    constexpr int32_t miracle = 1051, attack = 5;
    const auto heroes = [this](const char* lord) -> std::vector<ZModel::HeroData>&
    { return Join(lord).Player().Get<Heroes>().heroes; };
    const auto storm = [&](const char* lord)
    {
        for (const auto& hero : heroes(lord))
            EXPECT_EQ(Join(lord).Ask(C2F_MarchPreciseMove{.heroId = hero.id, .type = attack, .cityId = miracle}).error,
                      0);
        Skip(602);
    };
    const auto men = [&]
    {
        int32_t all = 0;
        for (const auto& hero : heroes("王安"))
            for (const auto& stack : hero.soldierList) all += stack.numble;
        return all;
    };
    Do(
        [&lord = Join().Player(), &foe = Join("李平").Player()]
        {
            Enrich(lord, 45), FoundUnion(lord, "桃园", "");
            Enrich(foe, 30), FoundUnion(foe, "青云会", ""), foe.profile->nationId = 4;
        });
    const std::vector<ZModel::HeroData> rested = heroes("李平");
    storm("王安");
    Skip(300);
    for (const bool leads : {false, true})
    {
        const int32_t before = men();
        heroes("李平");
        Do([&] { heroes("李平") = rested; });
        storm("李平");
        if (leads) Join().Ask(C2G_RequestEnterBattleground{.miracle = miracle}), Join().Ask(C2W_StartReadyBattle{});
        Restart();
        Skip(300);
        EXPECT_EQ(men() < before, leads) << leads;
    }
}

TEST_F(WorldServerTest, AnInterceptedMarchGoesOnAfterItsVictoryAlsoOverARestart)
{
    constexpr auto walk = static_cast<int32_t>(MarchType::WorldMarch);
    const auto hero = [this](const char* lord) -> const ZModel::HeroData&
    { return Join(lord).Player().Get<Heroes>().heroes[0]; };
    Do([&, &strong = Join().Player(), &weak = Join("李平").Player()]
       { Enrich(strong, 45), Enrich(weak, 10), weak.profile->nationId = strong.profile->nationId + 1; });
    ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero("王安").id, .x = 104, .y = 100, .type = walk}).error, 0);
    ASSERT_EQ(Join("李平").Ask(C2F_MarchPreciseMove{.heroId = hero("李平").id, .x = 103, .y = 102, .type = walk}).error,
              0);
    Skip(20);
    ASSERT_EQ(Join("李平")
                  .Ask(C2F_InterceptHero{
                      .othUid = Join().Player().id, .othHeroId = hero("王安").id, .heroId = hero("李平").id})
                  .error,
              0);
    Skip(32);
    EXPECT_EQ(HeroState{hero("王安").state}, HeroState::Intercept);
    Restart();
    Skip(300);
    EXPECT_EQ(hero("王安").x, 104);
    EXPECT_EQ(HeroState{hero("李平").state}, HeroState::InCityIdle);
}

TEST_F(WorldServerTest, OneSoldierAfterTheOtherDoesntHoldAHeroUpForEver)
{
    constexpr auto walk = static_cast<int32_t>(MarchType::WorldMarch);
    Player &lord = Join().Player(), &robber = Join("李平").Player();
    Do([&] { Enrich(lord, 45), Enrich(robber, 45), robber.profile->nationId = lord.profile->nationId + 1; });
    const int64_t hero = lord.Get<Heroes>().heroes[0].id;
    ASSERT_EQ(Join().Ask(C2F_HeroMoveTargetPos{.heroId = hero, .x = 140, .y = 100, .type = walk}).error, 0);
    int32_t ambushes = 0;
    for (size_t times = 0; times < 5; ++times, Skip(60))
    {
        const int64_t own = robber.Get<Heroes>().heroes[times % 3].id; // the others walk home
        Do([&] { HeroOf(robber, own).soldierList = {{20001, 1, 1}}; });
        Join("李平").Ask(C2F_MarchPreciseMove{
            .heroId = own, .x = std::max(lord.Get<Heroes>().heroes[0].x, 100) + 3, .y = 101, .type = walk});
        Skip(1);
        ambushes += Join("李平").Ask(C2F_InterceptHero{lord.id, hero, own}).error == 0;
    }
    EXPECT_EQ(ambushes, 3);
}

TEST_F(WorldServerTest, LordsSpareTheWeakAndWhoHasSufferedEnoughUntilHeHasBeenThere)
{
    constexpr auto walk = static_cast<int32_t>(MarchType::WorldMarch),
                   plunder = static_cast<int32_t>(MarchType::Plunder);
    Player &robber = Join().Player(), &lord = Join("李平").Player();
    Do([&] { Enrich(robber, 45), Enrich(lord, 9), lord.profile->nationId = robber.profile->nationId + 1; });
    const int64_t own = robber.Get<Heroes>().heroes[0].id, other = lord.Get<Heroes>().heroes[0].id;
    const int64_t bishop = Join().Take<W2C_InformBishopData>().front().data->id,
                  preacher = Join("李平").Take<W2C_InformBishopData>().back().data->id;
    const std::pair<const char*, std::function<int32_t()>> deeds[] = {
        {"raid",
         [&] { return Join().Ask(C2F_MarchPreciseMove{.heroId = own, .type = plunder, .playerUid = lord.id}).error; }},
        {"slander", [&] { return Join().Ask(C2F_BishopSlander{.bId = bishop, .uid = lord.id}).error; }},
        {"drive",
         [&]
         {
             Join("李平").Ask(C2F_BishopPropagate{.x = lord.profile->x + 3, .y = lord.profile->y, .bId = preacher});
             Skip(60);
             return Join().Ask(C2F_BishopDrive{.bId = bishop, .uid = lord.id, .targetBishopId = preacher}).error;
         }},
        {"ambush", [&]
         {
             for (const auto& [name, hero, y] : {std::tuple{"王安", own, 103}, {"李平", other, 101}})
                 Join(name).Ask(C2F_MarchPreciseMove{.heroId = hero, .x = lord.profile->x + 3, .y = y, .type = walk});
             Skip(1);
             return Join().Ask(C2F_InterceptHero{.othUid = lord.id, .othHeroId = other, .heroId = own}).error;
         }}};
    const auto arm = [&]
    {
        ZModel::HeroData& strong = robber.Get<Heroes>().heroes[0];
        strong.curHp = strong.totalHp, strong.soldierList = {{20001, 900, 1}};
        for (auto& weak : lord.Get<Heroes>().heroes) weak.soldierList.clear();
        lord.profile->gold = 100'000; // a twentieth is worth the way, and he can carry it
    };
    Skip(8 * 3600);                           // to the morning
    Join("李平").Ask(C2F_ConsecrateTemple{}); // else there is nothing to slander
    for (const auto& [what, deed] : deeds)
    {
        const auto succeeds = [&]
        {
            Do(arm);
            const int32_t error = deed();
            Skip(60), Skip(2000);
            return error == 0;
        };
        for (const auto& [level, his] : {std::pair{18, 9}, {45, 22}})
        {
            Do([&, own = level, weak = his] { robber.profile->lv = own, lord.profile->lv = weak; });
            EXPECT_FALSE(succeeds()) << what << ": level " << his;
        }
        Do([&] { lord.profile->lv = 23; });
        for (const bool isAllowed : {true, true, true, false}) EXPECT_EQ(succeeds(), isAllowed) << what;
        Skip(86400);
        EXPECT_TRUE(succeeds()) << what;
    }

    Do([&] { lord.profile->lv = 22; });
    Join().Ask(C2F_ConsecrateTemple{});
    ASSERT_EQ(Join("李平").Ask(C2F_BishopSlander{.bId = preacher, .uid = robber.id}).message, "");
    Skip(60);
    EXPECT_EQ(Join().Ask(C2F_BishopDrive{.bId = bishop, .uid = lord.id, .targetBishopId = preacher}).message, "")
        << "he only defends himself";
    Do([&] { lord.profile->lv = 23; });

    constexpr int32_t day = 86400;
    Leave("李平");
    Skip(day); // he was there today
    int32_t raids = 0;
    for (int32_t days = 0; days < 5; ++days, Skip(day))
        for (int32_t times = 0; times < 4; ++times, Skip(300)) Do(arm), raids += deeds[0].second() == 0;
    EXPECT_EQ(raids, 3);
    Join("李平");
    Skip(day);
    EXPECT_EQ(deeds[0].second(), 0);
}

TEST_F(WorldServerTest, ANestIsStormedAgainWhileTheHeroesAreWell)
{
    constexpr int32_t nest = 51;
    Player& lord = Join().Player();
    Do([&] { Enrich(lord, 45); });
    const auto& heroes = lord.Get<Heroes>().heroes;
    for (const auto& hero : heroes)
        Join().Ask(C2F_MarchPreciseMove{
            .heroId = hero.id, .type = static_cast<int32_t>(MarchType::MassNestBoss), .cityId = nest});
    Skip(1);
    Join().Ask(C2F_MestBossCreateRoom{.x = nest});
    const int64_t room = Join().Ask(C2F_MestBossRooms{.x = nest}).items.at(0).roomId;
    for (int i = 0; i < 2; ++i) Join().Ask(C2F_AddMestBossRoom{.roomId = room});
    const int32_t gold = lord.profile->gold, men = heroes[0].soldierList[0].numble;
    ASSERT_EQ(Join().Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true}).error, 0);
    for (int minute = 0; minute < 60 && lord.profile->gold == gold; ++minute) Skip(60);
    EXPECT_EQ(Join().Take<S2C_SLGEventData>().size(), 1u) << "the report says what all his heroes have brought";
    for (int minute = 0; minute < 24 * 60; ++minute) Skip(60);
    EXPECT_GT(lord.profile->gold, gold);
    EXPECT_GT(heroes[0].soldierList[0].numble, men / 2) << "it ends before they are all lost";
}

TEST_F(WorldServerTest, WhoWasBeatenAtANestCanBeRecalled)
{
    constexpr int32_t nest = 51;
    Player& lord = Join().Player();
    Do([&] { Enrich(lord, 20), lord.Get<Heroes>().heroes[0].soldierList = {{20001, 9, 1}}; });
    const int64_t hero = lord.Get<Heroes>().heroes[0].id;
    Join().Ask(
        C2F_MarchPreciseMove{.heroId = hero, .type = static_cast<int32_t>(MarchType::MassNestBoss), .cityId = nest});
    Skip(1);
    Join().Ask(C2F_MestBossCreateRoom{.x = nest});
    const int64_t room = Join().Ask(C2F_MestBossRooms{.x = nest}).items.at(0).roomId;
    ASSERT_EQ(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0);
    EXPECT_NE(Join().Ask(C2F_RecallHero{.heroId = hero}).error, 0) << "he fights";
    Skip(600);
    EXPECT_EQ(Join().Ask(C2F_RecallHero{.heroId = hero}).error, 0);
    EXPECT_TRUE(Join().Ask(C2F_MestBossRooms{.x = nest}).items.empty());
}

TEST_F(WorldServerTest, WhoLeadsANestsRoomDoesntSpendTheSoldiersOfACompanionsCity)
{
    constexpr int32_t nest = 51, chancellor = 16087, refill = 5;
    Player &leader = Join().Player(), &lord = Join("李平").Player();
    Random::Seed(1); // some fights cost him nobody
    Do(
        [&]
        {
            Enrich(leader, 45), Enrich(lord, 25), Grant(lord, chancellor, 1);
            leader.Get<Heroes>().heroes[0].soldierList[0].numble *= 4; // a lost fight would end it
            lord.Get<Heroes>().heroes[0].soldierList = {{20001, 40, 1}};
        });
    const int64_t order = FindIn(lord.Get<Inventory>().items, &ZModel::BagItem::itemId, chancellor)->id;
    ASSERT_EQ(Join("李平").Ask(C2S_SLGUseBagItem{.id = order, .num = 1}).error, 0);
    ASSERT_EQ(Join("李平").Ask(C2F_SettingAutoOk{.indexList = {refill}}).error, 0);
    for (const char* name : {"王安", "李平"})
        Join(name).Ask(C2F_MarchPreciseMove{.heroId = Join(name).Player().Get<Heroes>().heroes[0].id,
                                            .type = static_cast<int32_t>(MarchType::MassNestBoss),
                                            .cityId = nest});
    Skip(1);
    Join().Ask(C2F_MestBossCreateRoom{.x = nest});
    const int64_t room = Join().Ask(C2F_MestBossRooms{.x = nest}).items.at(0).roomId;
    ASSERT_EQ(Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).error, 0);
    Leave("李平");
    const int64_t atHome = SoldiersOf(lord);
    const int32_t came = HeadsIn(lord.Get<Heroes>().heroes[0].soldierList);
    for (int32_t fight = 0; fight < 15; ++fight, Skip(300), Skip(700))
    {
        for (Player* each : {&leader, &lord}) // or their wounds would end it
            Do([&] { each->Get<Heroes>().heroes[0].curHp = each->Get<Heroes>().heroes[0].totalHp; });
        Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room});
    }
    EXPECT_LT(SoldiersOf(lord), atHome);
    EXPECT_GT(SoldiersOf(lord), atHome - 2 * came);
}

TEST_F(WorldServerTest, WhoLeadsANestsRoomDoesntLeaveItsFightToACompanion)
{
    int64_t room = MeetAtNest();
    ASSERT_EQ(Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).error, 0);
    EXPECT_NE(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0) << "he hasn't seen with whom he goes";
    Skip(5);
    const ZModel::HeroData own = Join().Player().Get<Heroes>().heroes[0];
    ASSERT_EQ(Join().Ask(C2F_TroopDeploymentOrderHero{.heroId = own.id}).message, "");
    for (const auto& stack : own.soldierList)
        Join().Ask(C2F_DischargeHeroSoldiert{.heroId = own.id, .pos = stack.pos, .num = stack.numble});
    EXPECT_NE(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0) << "all his men are at home";
    Join().Ask(C2F_QuitMestBossRoom{.roomId = room});
    room = OpenNestsRoom();
    ASSERT_EQ(Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).error, 0);
    Skip(5);
    EXPECT_NE(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0) << "he has come without any";
    Join("李平").Ask(C2F_QuitMestBossRoom{.roomId = room});
    EXPECT_EQ(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).message, "");
}

TEST_F(WorldServerTest, WhoIsSentOutOfANestsRoomDoesntKeepItsLeaderFromTheFight)
{
    const int64_t room = MeetAtNest();
    const auto comes = [&] { return Join("李平").Ask(C2F_AddMestBossRoom{.roomId = room}).error == 0; };
    ZModel::HeroData& wounded = Join("李平").Player().Get<Heroes>().heroes[0];
    Do([&] { wounded.curHp = 1; });
    ASSERT_TRUE(comes());
    EXPECT_NE(Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error, 0);
    ASSERT_EQ(Join().Ask(C2F_QuitMestBossRoom{.roomId = room, .heroId = wounded.id}).message, "");
    EXPECT_FALSE(comes());
    Skip(61);
    EXPECT_TRUE(comes()) << "he may have healed him";
}

TEST_F(WorldServerTest, NobodyFightsAtANestWithoutThoseWithWhomHeWantedToGo)
{
    const int64_t room = MeetAtNest();
    const auto comes = [&](const char* name)
    { EXPECT_EQ(Join(name).Ask(C2F_AddMestBossRoom{.roomId = room}).message, ""), Skip(5); };
    const auto leaves = [&](const char* name) { Join(name).Ask(C2F_QuitMestBossRoom{.roomId = room}); };
    const auto begins = [&] { return Join().Ask(C2F_MestBossRoomBeginWar{.roomId = room}).error == 0; };
    for (const bool isThere : {true, false})
    {
        Do([&] { Join("李平").Player().Get<Heroes>().heroes[0].soldierList = {{20001, 1, 1}}; });
        comes("李平");
        Regroup("李平", 900);
        Join().Ask(C2F_MestBossRoomSceletAuto{.roomId = room, .isAuto = true});
        isThere ? Regroup("李平", -900) : leaves("李平");
        Skip(61);
        EXPECT_TRUE(RunningBattles(server->realm).empty()) << "his leader would lose all his men";
        leaves("李平");
    }

    GoToNest("赵云");
    comes("赵云"), comes("李平"), leaves("赵云");
    EXPECT_FALSE(begins());
    leaves("李平"), comes("李平");
    EXPECT_TRUE(begins()) << "he goes with fewer, too";
}

TEST_F(WorldServerTest, RaidsMeetTheBestAtHomeAndSpareBeginnersAndWhoIsAway)
{
    Player &raider = Join().Player(), &lord = Join("李平").Player();
    Do([&] { Enrich(raider, 20), Enrich(lord, 9), lord.profile->nationId = raider.profile->nationId + 1; });
    const auto raid = [&](size_t hero)
    {
        return Join().Ask(C2F_MarchPreciseMove{.heroId = raider.Get<Heroes>().heroes[hero].id,
                                               .type = static_cast<int32_t>(MarchType::Plunder),
                                               .playerUid = lord.id});
    };
    const std::pair<int32_t, int32_t> unfair[] = {{20, 9}, {9, 9}, {9, 20}, {45, 22}};
    for (const auto& [own, his] : unfair)
    {
        Do([&] { raider.profile->lv = own, lord.profile->lv = his; });
        EXPECT_NE(raid(0).error, 0) << own << " against " << his;
    }
    Do([&] { raider.profile->lv = 10, lord.profile->lv = 10, raider.Get<Heroes>().heroes[1].lv = 21; });
    EXPECT_NE(raid(0).error, 0) << "he has begun his city anew, and kept his heroes";
    Do([&] { raider.Get<Heroes>().heroes[1].lv = 20; });
    Do([&] { raider.profile->lv = 20, lord.profile->lv = 10; });
    const auto& heroes = lord.Get<Heroes>().heroes;
    const int32_t gold = lord.profile->gold, men = heroes[0].soldierList[0].numble;
    ASSERT_EQ(raid(0).error, 0);
    ASSERT_EQ(raid(1).error, 0);
    Skip(1);
    EXPECT_EQ(RunningBattles(server->realm).size(), 2u) << "he who fights the first also stands against the second";
    const auto march = [&](const char* name, int64_t hero)
    {
        return Join(name).Ask(C2F_MarchPreciseMove{
            .heroId = hero, .x = 114, .y = 100, .type = static_cast<int32_t>(MarchType::WorldMarch)});
    };
    ASSERT_EQ(march("李平", heroes[1].id).error, 0);
    ASSERT_EQ(Join("李平").Ask(C2G_RequestEnterBattleground{.heroId = heroes[0].id}).error, 0);
    Join("李平").Ask(C2W_StartReadyBattle{});
    Leave("李平");
    Skip(300);
    EXPECT_LT(lord.profile->gold, gold);
    EXPECT_LT(heroes[0].soldierList[0].numble, men);
    EXPECT_EQ(HeroState{heroes[0].state}, HeroState::InCityIdle);

    const auto left = [&]
    {
        int32_t all = 0;
        for (const auto& hero : heroes) all += hero.soldierList[0].numble;
        return all;
    };
    const int32_t before = left();
    Join("李平");
    ASSERT_EQ(raid(2).error, 0);
    Skip(300);
    EXPECT_EQ(left(), before) << "he didn't come to lead them";
    Leave("李平");
    const int64_t robber = raider.Get<Heroes>().heroes[0].id;
    ASSERT_EQ(march("王安", robber).error, 0);
    Skip(1);
    ASSERT_EQ(Join().Ask(C2F_InterceptHero{.othUid = lord.id, .othHeroId = heroes[1].id, .heroId = robber}).error, 0);
    Skip(300);
    EXPECT_EQ(left(), before) << "nor those who stand outside";
    EXPECT_EQ(Join("李平").Ask(C2F_SlgMailDatas{.index = 1}).datas.size(), 3u) << "he reads of what he wasn't told";
}

TEST_F(WorldServerTest, WhoKeepsHisHeroesInANewCityCanBeStruckBack)
{
    Player &robber = Join().Player(), &lord = Join("李平").Player();
    Do([&] { Enrich(robber, 45), Enrich(lord, 45), robber.profile->lv = 10; });
    const auto raids = [&](const Player& other, const ZModel::HeroData& hero)
    {
        return C2F_MarchPreciseMove{
            .heroId = hero.id, .type = static_cast<int32_t>(MarchType::Plunder), .playerUid = other.id};
    };
    EXPECT_EQ(Join().Ask(raids(lord, robber.Get<Heroes>().heroes[0])).message, "");
    EXPECT_EQ(Join("李平").Ask(raids(robber, lord.Get<Heroes>().heroes[1])).message, "");
}

TEST_F(WorldServerTest, AHeroInAContestStillDefendsHisCityAlsoBesideAHelper)
{
    Player &raider = Join().Player(), &accomplice = Join("赵云").Player(), &lord = Join("李平").Player();
    Do(
        [&]
        {
            Enrich(raider, 20), Enrich(accomplice, 20), Enrich(lord, 45);
            for (auto& hero : lord.Get<Heroes>().heroes) SetState(hero, HeroState::Arena);
            accomplice.Get<Heroes>().heroes[0].soldierList.clear();
        });
    const C2F_MarchPreciseMove help{.heroId = accomplice.Get<Heroes>().heroes[0].id,
                                    .type = static_cast<int32_t>(MarchType::HelpCityDefence),
                                    .playerUid = lord.id};
    ASSERT_EQ(Join("赵云").Ask(help).error, 0);
    Skip(1);
    const C2F_MarchPreciseMove raid{.heroId = raider.Get<Heroes>().heroes[0].id,
                                    .type = static_cast<int32_t>(MarchType::Plunder),
                                    .playerUid = lord.id};
    const int32_t gold = lord.profile->gold;
    ASSERT_EQ(Join().Ask(raid).error, 0);
    Skip(1000);
    EXPECT_EQ(lord.profile->gold, gold);
    EXPECT_EQ(HeroState{lord.Get<Heroes>().heroes[0].state}, HeroState::Arena);
}

TEST_F(WorldServerTest, TwoGuardsHoldACityAgainstWhoeverMayRaidIt)
{
    Player &raider = Join().Player(), &lord = Join("李平").Player();
    const auto arm = [](Player& who, int32_t level)
    {
        who.profile->lv = level;
        for (ZModel::HeroData& hero : who.Get<Heroes>().heroes)
        {
            hero.lv = level * 2 / 3; // as lords of that level have them
            hero.addStrength = hero.addCommand = hero.addCorporeity = 2 * hero.lv;
            Reckon(who, hero);
            hero.curHp = hero.totalHp;
            hero.soldierList = {{20001, hero.troopsNumble * 2 / 3, 1}, {20002, hero.troopsNumble / 3, 2}};
        }
    };
    Do([&] { Enrich(raider, 45), Enrich(lord, 22); });
    for (size_t guard = 0; guard < 2; ++guard)
        Join("李平").Ask(C2F_CityDefenseSetting{.heroId = lord.Get<Heroes>().heroes[guard].id});
    const int32_t gold = lord.profile->gold;
    for (const int32_t level : {10, 15, 22})
    {
        Do([&] { arm(raider, 2 * level), arm(lord, level); });
        for (size_t hero = 0; hero < 2; ++hero, Skip(2)) // they also meet who comes while they fight
            ASSERT_EQ(Join()
                          .Ask(C2F_MarchPreciseMove{.heroId = raider.Get<Heroes>().heroes[hero].id,
                                                    .type = static_cast<int32_t>(MarchType::Plunder),
                                                    .playerUid = lord.id})
                          .error,
                      0)
                << level;
        Skip(1000);
        EXPECT_EQ(lord.profile->gold, gold) << level;
    }
}

TEST_F(WorldServerTest, TheBetterAllIsOutsideTheWallsTheLessARaiderTakes)
{
    Player &raider = Join().Player(), &lord = Join("李平").Player();
    Do([&] { Enrich(raider, 45), lord.profile->lv = 23; });
    const auto booty = [&](int32_t percent)
    {
        Do(
            [&]
            {
                lord.profile->gold = 1'000'000;
                for (Facility& facility : FacilitiesOf(lord))
                {
                    const auto& row = RowOf<Facility_DataAsset>(facility.data.proid);
                    facility.food = row.food * percent / 100;
                    facility.data.naiJiu = row.naijiu * percent / 100;
                    facility.data.shiQi = percent;
                }
            });
        const C2F_MarchPreciseMove raid{.heroId = raider.Get<Heroes>().heroes[0].id,
                                        .type = static_cast<int32_t>(MarchType::Plunder),
                                        .playerUid = lord.id};
        EXPECT_EQ(Join().Ask(raid).error, 0);
        Skip(300);
        return 1'000'000 - lord.profile->gold;
    };
    EXPECT_EQ(std::tuple(booty(0), booty(50), booty(100)), std::tuple(50'000, 37'500, 25'000));
    Skip(24 * 60 * 60);
    Do([&] { raider.Get<Heroes>().heroes[0].soldierList = {{.soldierId = 20001, .numble = 100, .pos = 1}}; });
    EXPECT_EQ(booty(100), 10'000) << "no more than his men can carry";
    EXPECT_DOUBLE_EQ(ReadinessOf(lord), 0.9) << "each raid costs a tenth";
    EXPECT_EQ(Join("李平").Take<G2C_SendShowTips>().size(), 4u) << "he hears of each";
    const int64_t report = Join("李平").Take<S2C_SLGEventData>().back().data->id;
    EXPECT_EQ(Join("李平").Ask(C2S_GetSLGEventDataMsg{.id = report}).heroDatas.at(0).camp, 1) << "the other side's";
}

TEST_F(WorldServerTest, ALordLosesThreeRaidsADayAtMost)
{
    Player &raider = Join().Player(), &late = Join("赵云").Player(), &lord = Join("李平").Player();
    Do([&] { Enrich(raider, 45), Enrich(late, 45), lord.profile->lv = 23, lord.profile->gold = 0; });
    constexpr auto plunder = static_cast<int32_t>(MarchType::Plunder);
    const auto raid = [&](size_t hero, int64_t camp = 0)
    {
        const int64_t id = raider.Get<Heroes>().heroes[hero].id;
        return Join().Ask(C2F_MarchPreciseMove{.heroId = id, .type = plunder, .cityId = camp, .playerUid = lord.id});
    };
    for (int i = 0; i < 3; ++i, Skip(600)) ASSERT_EQ(raid(0).error, 0) << "nobody is spared who has put his gold away";
    Do([&] { lord.profile->gold = 1'000'000; });
    constexpr int64_t poorCamp = 77;
    Do([&] { lord.Get<BarracksCities>().cities = {{.id = poorCamp, .x = 300, .y = 300, .gold = 20}}; });
    for (int i = 0; i < 3; ++i, Skip(3600)) ASSERT_EQ(raid(0, poorCamp).error, 0) << "nor who takes hardly anything";
    const auto army = raider.Get<Heroes>().heroes[0].soldierList;
    Do([&] { raider.Get<Heroes>().heroes[0].soldierList.clear(); });
    for (int i = 0; i < 3; ++i, Skip(600)) ASSERT_EQ(raid(0).error, 0) << "who takes nothing spares him nothing";
    Do([&] { raider.Get<Heroes>().heroes[0].soldierList = army; });
    Join("李平").received.clear();
    const C2F_HeroMoveTargetPos onFoot{
        .heroId = late.Get<Heroes>().heroes[0].id, .type = plunder, .playerUid = lord.id};
    ASSERT_EQ(Join("赵云").Ask(onFoot).error, 0);
    for (size_t hero = 0; hero < 3; ++hero) ASSERT_EQ(raid(hero).error, 0) << hero;
    Skip(600);
    EXPECT_EQ(Join("李平").Take<G2C_SendShowTips>().size(), 3u) << "who was still on his way has turned back";
    EXPECT_EQ(HeroState{late.Get<Heroes>().heroes[0].state}, HeroState::InCityIdle);
    EXPECT_NE(raid(0).error, 0);
    Skip(24 * 60 * 60);
    EXPECT_EQ(raid(0).error, 0);
}

TEST_F(WorldServerTest, WhoLeavesALittleOfHisBootyComesNoMoreOften)
{
    Player &raider = Join().Player(), &lord = Join("李平").Player();
    Do([&] { Enrich(raider, 45), lord.profile->lv = 23; });
    int32_t raids = 0;
    const auto leaveSome = [&]
    {
        lord.profile->gold = 1'000'000;
        const double share = 50'000 * (1 - ReadinessOf(lord) / 2);
        ZModel::HeroData& hero = raider.Get<Heroes>().heroes[0];
        hero.food = 500'000 + hero.addFood - static_cast<int32_t>(share) + 10; // he has room for so much less
    };
    for (int times = 0; times < 5; ++times, Skip(600))
    {
        Do(leaveSome);
        raids += Join()
                     .Ask(C2F_MarchPreciseMove{.heroId = raider.Get<Heroes>().heroes[0].id,
                                               .type = static_cast<int32_t>(MarchType::Plunder),
                                               .playerUid = lord.id})
                     .error == 0;
    }
    EXPECT_EQ(raids, 3);
}

TEST_F(WorldServerTest, WhoLosesEachRaidDoesntHoldALordsBestHeroAtHomeAllDay)
{
    Player &raider = Join().Player(), &lord = Join("李平").Player();
    Do([&] { Enrich(raider, 45), Enrich(lord, 45), raider.Get<Heroes>().heroes[0].soldierList = {{20001, 1, 1}}; });
    int32_t raids = 0;
    const auto raid = [&]
    {
        return Join().Ask(C2F_MarchPreciseMove{.heroId = raider.Get<Heroes>().heroes[0].id,
                                               .type = static_cast<int32_t>(MarchType::Plunder),
                                               .playerUid = lord.id});
    };
    for (; raids < 10 && raid().error == 0; ++raids)
        for (int32_t part = 0; part < 6; ++part) Skip(100); // he fights, and goes home
    EXPECT_EQ(raids, 6);
    Skip(24 * 3600);
    EXPECT_EQ(raid().message, "");
}

TEST_F(WorldServerTest, TheTitlesThatALordShowsStandOverHisCityAndHisPeople)
{
    constexpr int32_t scholar = 2, firstOfVips = 1;
    Player& lord = Join().Player();
    Do([&] { Enrich(lord, 45), lord.profile->reputation = 1000, lord.profile->vip = 1; });
    ASSERT_EQ(Join().Ask(C2F_SettingSLGTitle{.isVip = true, .ownProId = scholar}).error, 0);
    EXPECT_EQ(Join().Take<W2C_InformSLGTitleList>().back().vipTitleId, firstOfVips);
    ASSERT_EQ(Join()
                  .Ask(C2F_HeroMoveTargetPos{.heroId = lord.Get<Heroes>().heroes[0].id, .x = 103, .y = 100, .type = 2})
                  .error,
              0);
    const auto shown = [&]
    {
        const auto map = Join("李平").Ask(C2F_InformWorldBuildins{.x = 100, .y = 100});
        const auto& city = *std::ranges::find(map.builds, lord.id, &ZModel::WorldBuildins::uid);
        const auto& hero = *std::ranges::find(map.heros, lord.id, &ZModel::WorldHeros::uid);
        return std::tuple(city.vIPShape, city.titleShape, hero.vIPShape, hero.titleShape);
    };
    EXPECT_EQ(shown(), std::tuple(firstOfVips, scholar, firstOfVips, scholar));
    Do([&] { lord.profile->reputation = 0; });
    EXPECT_EQ(shown(), std::tuple(firstOfVips, 0, firstOfVips, 0)) << "he has lost the one that took reputation";
}
} // namespace Server
