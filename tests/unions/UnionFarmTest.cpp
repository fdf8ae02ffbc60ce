/*
 * Plays the shared farm of a union through the real game client and a server, with a second player
 * who acts by plain requests. Most tests first found or join a union, enter its farm and buy a
 * plot, and then build, harvest, donate or get expelled. They compare three views that have to
 * agree: what stands on the map, what the client keeps as the player's own, and what the server
 * has stored. Since answers take time, steps follow nearly every action; skipped hours stand for
 * ripening, work and lapsing.
 */
#include "app/CityDriver.h"
#include "city/buildings/BuildingRules.h"
#include "city/construction/Demolition.h"
#include "city/economy/Yields.h"
#include "city/farm/UnionBuildings.h"
#include "city/farm/UnionPlots.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "city/kinds/HouseRules.h"
#include "city/models/MountObject.h"
#include "city/works/Upgrades.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "engine/controls/ZCText.h"
#include "engine/scene/Scene.h"
#include "framework/PlayerManager.h"
#include "framework/window/ZCMainCanvas.h"
#include "protocol/C2F_ApplyUnionMemberState.h"
#include "protocol/C2F_BuyUnionLand.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_CreateUnionBuild.h"
#include "protocol/C2F_CreateUnionTerritory.h"
#include "protocol/C2F_CUpLevelUnionBuildins.h"
#include "protocol/C2F_DeleteUnionBuildins.h"
#include "protocol/C2F_DissolveUnion.h"
#include "protocol/C2F_GetUnionBuildList.h"
#include "protocol/C2F_GetUnionTerritoryData.h"
#include "protocol/C2F_RemoveUnionMember.h"
#include "protocol/C2F_SendMail.h"
#include "protocol/C2F_UnionDonateRes.h"
#include "protocol/C2F_UnionInfo.h"
#include "records/saves/CityLife.h"
#include "save/Holdings.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/Research.h"
#include "save/RoleManager.h"
#include "server/rules/trade/Market.h"
#include "tests/building/MenuOffers.h"
#include "tests/unions/UnionPlay.h"

namespace
{
// Adds the farm to the play of two players: building rows, known cells, and short ways to build,
// buy and move. The helpers act like a player and mostly don't check success, so each test has to
// look at the result itself.
class UnionFarmTest : public UnionPlay
{
protected:
    static constexpr int32_t road = 2001, house = 6001, farm = 6018, wheatField = 15001, wheat = 10001, council = 36001;
    static constexpr int32_t patrol = 6072, watchtower = 6074, clinic = 6048;
    /// In the middle of the plots 540,960 and 570,990, which are neighbours along the first axis.
    static constexpr Vector2Int ownPlot{0, -40}, nextPlot{30, -40}, councilCell{-8, 14};

    static Vector2 At(Vector2Int cell) { return MapCommonMethod::CellToWrold(cell); }
    // Null where nothing stands, which the tests use to see that a building is gone or was
    // refused.
    static GridPointPtr Standing(Vector2Int cell) { return SceneEditorManager::Instance().FindCellData(At(cell)); }
    void Build(int32_t row, Vector2Int cell)
    {
        SceneEditorManager::Instance().CreateBuild(row, At(cell));
        // Long enough for the answer of the server, so a refused building has already been taken
        // back when this returns.
        driver.Step(0.2f);
    }
    void BuyPlot()
    {
        // The view has to be there before the tap. The tap opens the purchase window, and only its
        // button buys.
        city.Look(ownPlot);
        city.Tap(ownPlot);
        Press("BuyLandPanel", {"F_OkBtn"});
        driver.Step(0.5f);
    }
    /// The rows of his buildings on the server.
    std::vector<int32_t> KeptRows()
    {
        std::vector<int32_t> rows;
        for (const auto& building : Kept().buildings)
            if (building.uid == driver.Player().id) rows.push_back(building.buidlId);
        return rows;
    }
    void Move(Vector2Int from, Vector2Int to)
    {
        city.Look(from);
        city.Hold(from, 1.5f);
        // A building that may not be moved opens no window. This then returns quietly, and the
        // caller sees it from the building still being at its old cell.
        if (!IsOpen("ConstructionStatePanel")) return;
        city.Tap(to);
        Press("ConstructionStatePanel", {"F_ConfirmButton"});
        driver.Step(0.5f);
    }

    /// On the land of 王安's union, which the player joins. Its places are full then. Gives its id.
    int64_t FillCommonMill()
    {
        constexpr int32_t mill = 6020;
        // The mill is put at the common cell plus 4,4, which gives 4,-6.
        constexpr Vector2Int common{0, -10}, millCell{4, -6};
        EXPECT_EQ(Other().Ask(C2F_CreateUnion{.name = "桃园"}).error, 0);
        EXPECT_EQ(Other().Ask(C2F_CreateUnionTerritory{}).error, 0);
        const auto putUp = [&](int32_t row, Vector2Int by)
        {
            const Vector2Int cell = common + by;
            // The server counts along the diagonals. The first piece of road, at cell 2,-8,
            // becomes x = 500 + 2 + 8 = 510 and y = 1000 + 2 - 8 = 994.
            const C2F_CreateUnionBuild request{.buildId = row, .x = 500 + cell.x - cell.y, .y = 1000 + cell.x + cell.y};
            EXPECT_EQ(Other().Ask(request).message, "") << row;
        };
        for (int32_t i = 0; i < 5; ++i) putUp(road, {2 + i, 2});
        putUp(patrol, {3, 1});
        putUp(watchtower, {5, 1});
        putUp(clinic, {2, 4});
        putUp(mill, {4, 4});
        JoinAndEnterFarm();
        city.Look(millCell);
        driver.Step(12);
        const int64_t id = Standing(millCell)->id;
        // Gives the mill room for five batches in the client, which the five presses below then
        // fill.
        RoleManager::Instance().mHaveHouserInfo.mMills->Get(id)->millListcount = 5;
        driver.Open("MillPanel", {Standing(millCell)});
        for (int32_t i = 0; i < 5; ++i) Press("MillPanel", {"F_Recipe[0]/S_RecruitButton"});
        Run("close MillPanel");
        return id;
    }

    CityDriver city{driver};
};

TEST_F(UnionFarmTest, AMemberJoinsDonatesBuildsHarvestsAndIsExpelled)
{
    ASSERT_EQ(Other().Ask(C2F_CreateUnion{.name = "桃园", .hint = "1314"}).error, 0);
    ASSERT_EQ(Other().Ask(C2F_CreateUnionTerritory{}).error, 0);
    driver.Open("ApplyUnionPanel");
    driver.WaitFor("ApplyUnionPanel/F_UnionListObj[1]");
    EXPECT_EQ(Read("ApplyUnionPanel/F_UnionListObj[1]/S_Text6"), "1314") << "which is also the key of a text";
    Press("ApplyUnionPanel", {"F_UnionListObj[1]/S_Button", "F_AppleButton"});
    // The founder accepts him by a request of his own. The client has to learn of it without
    // asking, and closes the window for applying.
    ASSERT_EQ(Other().Ask(C2F_ApplyUnionMemberState{.state = 1, .uid = driver.Player().id}).error, 0);
    driver.Step(0.5f);
    EXPECT_EQ(City().mUserData.unionName, "桃园");
    EXPECT_FALSE(IsOpen("ApplyUnionPanel"));

    ASSERT_EQ(Other().Ask(C2F_SendMail{.theme = "欢迎", .isUnion = true}).error, 0);
    driver.Open("SlgMailPanel");
    driver.WaitFor("SlgMailPanel/F_EventListObj[0]");
    EXPECT_TRUE(Read("SlgMailPanel/F_EventListObj[0]/S_Text2").ends_with("欢迎"));
    Run("close SlgMailPanel");

    ZCommonFunction::Send(C2F_UnionInfo{});
    driver.WaitFor("UnionPanel");
    // Kept to compare with later: the three items bring 300 coins, and the plot then costs 30,000,
    // so the balance is checked after each.
    const int32_t coins = City().mUnion->ownMoney;
    Press("UnionPanel", {"F_LvJianZengButton"});
    PickItems(3);
    EXPECT_EQ(Read("UnionPanel/F_KangShiNum"), "1300/20000");
    EXPECT_EQ(City().mUnion->ownMoney, coins + 300);

    EnterFarm();
    EXPECT_EQ(city.Rows(councilCell), std::vector{council});
    BuyPlot();
    EXPECT_EQ(Read("UnionTerritoryPanel/F_RoleItem[0]/S_NameText"), "坐标 540,960");
    EXPECT_EQ(City().mUnion->ownMoney, coins + 300 - 30'000);
    for (int32_t i = 0; i < 4; ++i) Build(road, ownPlot + Vector2Int{2 + i, 2});
    Build(patrol, ownPlot + Vector2Int{3, 1});
    Build(watchtower, ownPlot + Vector2Int{5, 1});
    Build(clinic, ownPlot + Vector2Int{2, 4});
    Build(farm, ownPlot + Vector2Int{4, 4});
    for (int32_t i = 0; i < 2; ++i) Build(wheatField, ownPlot + Vector2Int{4 + i, 6});
    EXPECT_EQ(Read("UnionTerritoryPanel/F_ResText1"), "公会矿石:1,260");

    // He comes back when the wheat is ripe, and finds it all as he left it.
    const std::vector<int32_t> bend = city.Rows(ownPlot + Vector2Int{2, 2});
    Press("UnionTerritoryPanel", {"F_CloseButton"});
    driver.WaitFor("MainUIPanel");
    driver.SkipHours(0.2);
    ZCommonFunction::Send(C2F_UnionInfo{});
    driver.WaitFor("UnionPanel");
    // Empties the record, so that only events from entering the farm again are looked at below.
    driver.TakeEvents();
    EnterFarm();
    Press("UnionTerritoryPanel", {"F_RoleItem[0]/S_PeiBingButton"});
    driver.Step(3);
    // Buildings and crops that are merely loaded again mustn't count as built or planted, or each
    // visit would advance the player's tasks.
    for (const std::string& event : driver.TakeEvents())
        EXPECT_FALSE(event.starts_with(R"({"BuildBuildings)") || event.starts_with(R"({"PlantCropTask)")) << event;
    // Four pieces of road, patrol, watchtower, clinic, farm and two fields.
    EXPECT_EQ(KeptRows().size(), 10u);
    EXPECT_EQ(city.Rows(ownPlot + Vector2Int{2, 2}), bend);

    const int32_t inCity = RoleManager::Instance().mDataBag.GetItemNumble(wheat);
    city.Tap(ownPlot + Vector2Int{5, 6});
    Press("BuildInfoPanel", {"F_HarvestBtn"});
    driver.Step(0.5f);
    int32_t stored = 0;
    // What is harvested on the farm is kept apart on the server and doesn't go into the bag of the
    // city, which is compared below.
    OnServer([&] { stored = driver.Player().Get<Server::LooseGoods>().goods[wheat]; });
    EXPECT_GE(stored, 8) << Tip();
    EXPECT_LT(stored, 16) << "harvested twice";
    EXPECT_EQ(RoleManager::Instance().mDataBag.GetItemNumble(wheat), inCity);

    ASSERT_EQ(Other().Ask(C2F_RemoveUnionMember{.memId = driver.Player().id}).error, 0);
    driver.WaitFor("MainUIPanel");
    driver.WaitFor("NormalTips");
    EXPECT_EQ(Read("NormalTips/F_Item[0]/S_Text"), ZCommonFunction::TranslationString("1863"));
    EXPECT_FALSE(City().mUnion);
    // The plot outlives his membership at first. It and the buildings on it are gone only after
    // two days, which the 49 hours pass.
    EXPECT_EQ(Other().Ask(C2F_GetUnionTerritoryData{}).langDatasList.size(), 1u);
    driver.SkipHours(49);
    EXPECT_TRUE(Other().Ask(C2F_GetUnionTerritoryData{}).langDatasList.empty());
    EXPECT_TRUE(Other().Ask(C2F_GetUnionBuildList{.x = 540, .y = 960}).points.empty());

    // After joining anew, nothing of the old plot may be left among his buildings in the client.
    JoinAndEnterFarm();
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
        EXPECT_FALSE(building->isunion) << "row " << building->build_id << " would go on yielding";
}

TEST_F(UnionFarmTest, MealsInTheUnionsMillWaitForWhoeverMayComeBack)
{
    const int64_t id = FillCommonMill();
    const auto expel = [&]
    {
        // A failed assertion in here leaves only the lambda, so the test would go on after it.
        ASSERT_EQ(Other().Ask(C2F_RemoveUnionMember{.memId = driver.Player().id}).error, 0);
        driver.WaitFor("MainUIPanel");
        driver.Step(1);
    };
    // Tells two kinds of nothing apart: 0 is a mill without batches, -1 a mill that the player no
    // longer has.
    const auto batches = [id]
    {
        const auto own = RoleManager::Instance().mHaveHouserInfo.mMills->Get(id);
        return own ? std::ssize(own->ItemInfos) : -1;
    };
    ASSERT_EQ(batches(), 5) << Tip();

    Press("UnionTerritoryPanel", {"F_CloseButton"});
    driver.WaitFor("MainUIPanel");
    driver.Step(1);
    // Leaving the farm is not leaving the union, so the batches stay although the map with the
    // mill is closed.
    EXPECT_EQ(batches(), 5) << "he has no plot, but is a member";

    ZCommonFunction::Send(C2F_UnionInfo{});
    driver.WaitFor("UnionPanel");
    EnterFarm();
    BuyPlot();
    expel();
    driver.SkipHours(5);
    // He bought a plot this time before he was sent away. As long as that stands he may come back,
    // so his batches are kept.
    EXPECT_EQ(batches(), 5) << "his plot stands for two days";
    JoinAndEnterFarm();
    driver.Step(1);
    // Five hours were enough for the meals. They are handed over when he is back on the farm,
    // which the request below shows, and the mill is empty.
    EXPECT_EQ(batches(), 0);
    EXPECT_TRUE(HasSent("C2R_AddMillItem"));

    driver.Open("MillPanel", {BuildGridManager::Instance().GetShown(id)});
    Press("MillPanel", {"F_Recipe[0]/S_RecruitButton"});
    Run("close MillPanel");
    ASSERT_EQ(batches(), 1);
    // One batch is started, and its first ingredient noted together with what is left of it. The
    // ingredient was already taken when the batch began.
    const BuildingGoods grain = RoleManager::Instance().mHaveHouserInfo.mMills->Get(id)->ItemInfos[0].resItems.at(0);
    const int32_t left = Holdings::Free(grain.id);
    expel();
    driver.SkipHours(49);
    driver.Step(1);
    EXPECT_EQ(batches(), -1) << "it has lapsed";
    // With the plot the claim on the mill is gone too. The batch is dropped and its ingredient
    // comes back, once.
    EXPECT_EQ(Holdings::Free(grain.id), left + grain.num) << "what he has put in is his";

    // The same goods come back when the mill's yield is told to a player who is no longer a
    // member, so the amount is now twice that of the batch.
    PlayerManager::Send("MillUnionYeild", {10011, 100, std::vector{grain}});
    driver.Step(0.2f);
    EXPECT_EQ(Holdings::Free(grain.id), left + 2 * grain.num) << "he was sent away while it was served";
}

TEST_F(UnionFarmTest, NothingIsGoneForWhatTheServerHasntToldYet)
{
    const int64_t mill = FillCommonMill();
    // Without its batches the mill counts as lost too, because what was put in would be gone.
    const auto isKept = [mill]
    {
        const auto own = RoleManager::Instance().mHaveHouserInfo.mMills->Get(mill);
        return own && !own->ItemInfos.empty();
    };
    const auto lookAgain = [this](float seconds)
    {
        // Looking 90 cells away and back makes the client ask for the plot again.
        city.Look(ownPlot + Vector2Int{-90, 0});
        driver.Step(2);
        city.Look({4, -6});
        driver.Step(seconds);
    };
    UnionPlots::Instance().SetUnionNeedTime(0);
    driver.Step(600); // until it is asked for again
    constexpr int64_t moreThanAPacketHolds = 6000;
    OnServer(
        [this]
        {
            auto& standing = Server::UnionOf(Other().Player()).buildings;
            // Put in front of the others, so the mill is told last. The first piece of the answer
            // then lacks it, and a client that took this piece for the whole would drop the mill.
            for (int64_t i = 1; i <= moreThanAPacketHolds; ++i)
                standing.insert(standing.begin(), {.id = 1'500'000'000 + i, .buidlId = 1, .x = 500, .y = 990});
        });
    lookAgain(3);
    EXPECT_TRUE(isKept()) << "the answer comes in pieces";

    // The plot is asked for while nobody answers. Silence mustn't be read as an empty plot either.
    driver.Server().Stop();
    lookAgain(0.5f); // the nearest plot is asked for first
    driver.Server().Start();
    driver.Step(10);
    // The server now tells of a single new building. What isn't named in such a message still
    // stands.
    ASSERT_EQ(Other().Ask(C2F_CreateUnionBuild{.buildId = road, .x = 500, .y = 984}).message, "");
    driver.Step(1);
    EXPECT_TRUE(isKept()) << "only a piece of road is told";
}

/// With the game quit, or open on a machine that sleeps.
class TornMillTest : public UnionFarmTest, public testing::WithParamInterface<bool>
{
};
// Both ways of being away run through the same test: false quits the game and starts it anew, true
// cuts the connection and lets the machine sleep.
INSTANTIATE_TEST_SUITE_P(IsOpen, TornMillTest, testing::Bool());

TEST_P(TornMillTest, GivesBackWhatHeHasPutIn)
{
    const bool isOpen = GetParam();
    // Adds up what is free of all goods from 10001 to 10017, so it doesn't matter which of them
    // the recipe takes.
    const auto stock = []
    {
        int64_t all = 0;
        for (int32_t item = 10001; item < 10018; ++item) all += Holdings::Free(item);
        return all;
    };
    const int64_t id = FillCommonMill();
    // What he owns is the free stock and all that lies in the five batches. This sum has to be the
    // same at the end.
    int64_t owned = stock();
    for (const auto& batch : RoleManager::Instance().mHaveHouserInfo.mMills->Get(id)->ItemInfos)
        for (const BuildingGoods& goods : batch.resItems) owned += goods.num;
    Press("UnionTerritoryPanel", {"F_CloseButton"});
    driver.WaitFor("MainUIPanel");
    driver.Step(3);
    isOpen ? driver.Server().Cut() : driver.Kill();
    // The mill is torn down while he can't hear of it, so he has to find out when he returns.
    ASSERT_EQ(Other().Ask(C2F_DeleteUnionBuildins{.id = id}).error, 0);
    isOpen ? driver.Sleep(9) : driver.SkipHours(9);
    // Slow answers leave a time in which the client is back but doesn't know yet what has become
    // of the mill.
    driver.Server().SetDelay(0.3);
    if (!isOpen)
    {
        driver.Restart();
        driver.EnterCity();
    }
    driver.Step(20);
    EXPECT_FALSE(RoleManager::Instance().mHaveHouserInfo.GetBuilding(id));
    EXPECT_EQ(stock(), owned);
}

TEST_F(UnionFarmTest, EachBuildsMovesAndClearsOnlyOnHisOwnLand)
{
    FoundAndEnterFarm();
    ASSERT_EQ(Other().Ask(C2F_BuyUnionLand{.x = 570, .y = 990}).error, 0);
    ASSERT_EQ(Other().Ask(C2F_CreateUnionBuild{.buildId = house, .x = 570, .y = 990}).error, 0);
    // Adding the same number to both coordinates moves one cell along the first axis, so the roads
    // stand at 7,0 and 9,0 from the middle of the plot.
    for (const int32_t i : {7, 9})
        ASSERT_EQ(Other().Ask(C2F_CreateUnionBuild{.buildId = road, .x = 570 + i, .y = 990 + i}).error, 0);
    UnionPlots::Instance().SetUnionNeedTime(0); // until a plot is asked for again
    BuyPlot();
    city.Look(nextPlot);
    driver.Step(12);
    ASSERT_TRUE(Standing(nextPlot));
    // It stands on the map, as the check before shows, but must not be among the buildings that
    // the player's own economy counts.
    EXPECT_FALSE(RoleManager::Instance().mHaveHouserInfo.GetBuilding(Standing(nextPlot)->id)) << "it isn't his";

    ASSERT_TRUE(Standing(nextPlot + Vector2Int{9, 0}));
    ASSERT_EQ(Other().Ask(C2F_DeleteUnionBuildins{.id = Standing(nextPlot + Vector2Int{9, 0})->id}).error, 0);
    // Away and back again, because the client learns of the missing road from a new answer for the
    // plot.
    city.Look(nextPlot + Vector2Int{90, 0});
    driver.Step(1);
    city.Look(nextPlot);
    driver.Step(12);
    EXPECT_FALSE(Standing(nextPlot + Vector2Int{9, 0})) << "its owner has torn it down";
    ASSERT_TRUE(Standing(nextPlot));

    // Each building breaks another rule of the land. The farm at 14,0 and the house at 0,-15 have
    // their own cell within the plot, but reach over its edge into the next.
    const std::tuple<int32_t, Vector2Int, const char*> refused[] = {
        {house, nextPlot + Vector2Int{4, 4}, "无法建在其他人的土地上"},
        {farm, ownPlot + Vector2Int{14, 0}, "无法建在其他人的土地上"},
        {house, ownPlot + Vector2Int{0, -15}, "该地皮还未被购买"},
        {council, ownPlot, "需要建在公会地皮内"},
        {wheatField, councilCell + Vector2Int{6, 6}, "无法建在此处"},
    };
    for (const auto& [row, cell, tip] : refused)
    {
        driver.Step(3); // the last tip has gone
        // Forgets the requests so far, so that the check below sees only those of this attempt.
        Sent();
        Build(row, cell);
        EXPECT_EQ(Tip(), ZCommonFunction::TranslationString(tip));
        // The client has to refuse by itself, with its own tip and without asking the server.
        EXPECT_FALSE(HasSent("C2F_CreateUnionBuild")) << tip;
    }
    driver.Step(3);
    Press("UnionTerritoryPanel", {"F_EditorBtn"});
    city.Tap(nextPlot); // his house, beneath the plot's sign
    driver.Step(0.2f);
    EXPECT_EQ(Tip(), ZCommonFunction::TranslationString("权限不足"));
    Press("EditorStatePanel", {"F_BackBtn"});
    Demolition::ConfirmClear(*Standing(nextPlot));
    Demolition::ConfirmClear(*Standing(councilCell));
    // Neither the neighbour's house nor the council can be cleared, even when the call is made
    // directly and not through a button.
    EXPECT_TRUE(Standing(nextPlot) && Standing(councilCell));

    const Vector2Int first = ownPlot + Vector2Int{5, 5}, second = ownPlot + Vector2Int{9, 2};
    Build(house, first);
    Move(first, second);
    EXPECT_FALSE(IsOpen("ConstructionStatePanel"));
    EXPECT_FALSE(Standing(first));
    ASSERT_TRUE(Standing(second));
    // The cell 9,-38 gives x = 500 + 9 + 38 = 547, so the server has the new place. A wrong one
    // would come back at the next visit.
    EXPECT_EQ(Kept().buildings.back().x, 547);
    Demolition::ConfirmClear(*Standing(second));
    driver.Step(0.2f);
    EXPECT_TRUE(KeptRows().empty());

    const Vector2Int aside = councilCell + Vector2Int{5, 4};
    Move(councilCell, aside);
    EXPECT_EQ(city.Rows(aside), std::vector{council});
    // Lowers his rank in the client only. The council stood free to be moved before, so it is the
    // rank that stops the second attempt.
    City().mUnion->officer = 2;
    Move(aside, councilCell);
    EXPECT_EQ(city.Rows(aside), std::vector{council}) << "a deputy may not";
}

TEST_F(UnionFarmTest, FieldsCountToHisOwnFarmsAndOutliveTheUnions)
{
    // By their reach of seven cells, the first field lies within that of all three, the other within the union's.
    constexpr Vector2Int neighbours{-17, -32}, unions{-8, -23}, own{-9, -34}, inner{-12, -29}, outer{-8, -26};
    constexpr Vector2Int later{-3, -29};
    ASSERT_EQ(Other().Ask(C2F_CreateUnion{.name = "桃园"}).error, 0);
    ASSERT_EQ(Other().Ask(C2F_CreateUnionTerritory{}).error, 0);
    // This plot lies around the cell -30,-40, next to the player's along the first axis.
    ASSERT_EQ(Other().Ask(C2F_BuyUnionLand{.x = 510, .y = 930}).message, "");
    for (const Vector2Int cell : {neighbours, unions})
    {
        const C2F_CreateUnionBuild request{.buildId = farm, .x = 500 + cell.x - cell.y, .y = 1000 + cell.x + cell.y};
        ASSERT_EQ(Other().Ask(request).message, "");
    }
    JoinAndEnterFarm();
    BuyPlot();
    city.Look(inner);
    driver.Step(12);
    ASSERT_TRUE(Standing(neighbours) && Standing(unions));
    const auto farmOf = [](Vector2Int field)
    {
        // An entry names its farm by id. Without an entry, or when that farm isn't on the map, the
        // zero cell stands for no farm.
        const auto* plot = BuildGridManager::Instance().mQuadTree->mDataCrop.GetCropItem(1, Standing(field)->id);
        const GridPointPtr found = plot ? BuildGridManager::Instance().GetShown(plot->parent_id) : nullptr;
        return found ? MapCommonMethod::WroldToCell(found->world) : Vector2Int{};
    };
    for (const Vector2Int field : {inner, outer}) Build(wheatField, field);
    // The neighbour's farm is 5 and 3 cells away and within reach, but isn't his. The union's, 4
    // and 6 away, may be used by all.
    EXPECT_EQ(farmOf(inner), unions) << "what his neighbour has doesn't work for him";
    Build(farm, own);
    // His own farm is 3 and 5 cells from the inner field and goes before the union's. The outer
    // one is 8 cells away along the second axis, beyond the reach of seven, and stays with the
    // union.
    EXPECT_EQ(farmOf(inner), own);
    EXPECT_EQ(farmOf(outer), unions);

    ASSERT_EQ(Other().Ask(C2F_DeleteUnionBuildins{.id = Standing(unions)->id}).error, 0);
    driver.Step(1);
    ASSERT_TRUE(Standing(outer)) << "it is his own";
    EXPECT_EQ(KeptRows().size(), 3u);
    // Losing its farm leaves the field standing, but without one to work for. His three buildings
    // are both fields and his own farm.
    EXPECT_EQ(farmOf(outer), Vector2Int{});
    driver.SkipHours(0.2);
    driver.Step(3);
    city.Tap(outer);
    Press("BuildInfoPanel", {"F_HarvestBtn"});
    // The crop needs a farm to go to. So the harvest is refused with a tip, and the field can
    // still be used when a farm follows.
    EXPECT_EQ(Tip(), ZCommonFunction::TranslationString("找不到农场")) << "the ripe crop would be lost";
    Run("close BuildInfoPanel");
    Build(farm, later);
    // A farm also takes on fields that were there before it. This one is 5 and 3 cells from the
    // outer field.
    EXPECT_EQ(farmOf(outer), later);

    Press("UnionTerritoryPanel", {"F_CloseButton"});
    driver.WaitFor("MainUIPanel");
    ZCommonFunction::Send(C2F_UnionInfo{});
    driver.WaitFor("UnionPanel");
    // All is loaded anew. A field that comes before its farm finds none at first, so it has to be
    // joined to it when the farm arrives.
    EnterFarm();
    city.Look(inner);
    driver.Step(12);
    EXPECT_EQ(farmOf(inner), own) << "the server tells of the fields first";
    EXPECT_EQ(farmOf(outer), later);
}

TEST_F(UnionFarmTest, EachOfferOfTheMenuCanBeBuiltThereAndWorks)
{
    constexpr int32_t river = 9001;
    FoundAndEnterFarm();
    BuyPlot();
    OnServer([this] { Server::UnionOf(driver.Player()).info.gold = 20'000; });
    // Two roads run the whole length of the plot, and the river below lies near its edge, so that
    // offers which need a road or water can find them.
    for (int32_t j = -14; j <= 14; ++j)
        for (const int32_t i : {-6, 4}) Build(road, ownPlot + Vector2Int{i, j});
    for (int32_t i = 8; i <= 13; ++i) Build(river, ownPlot + Vector2Int{i, -12});
    // Gives back the offers that failed, so a failure names them. The ore set before keeps them
    // from failing for want of it.
    EXPECT_THAT(FailingOffers(driver, ownPlot), testing::IsEmpty());
}

TEST_F(UnionFarmTest, HousesAreBuiltInARowAndNoRoadOnUnboughtLand)
{
    FoundAndEnterFarm();
    BuyPlot();
    city.Look(ownPlot);
    Press("UnionTerritoryPanel", {"F_BuildBtn"});
    Press("BuildingItemPanel", {"Tab1/S_SelectTypeBtn", "F_Item[0]/S_Button"});
    for (int i = 0; i < 3; ++i)
    {
        // Pressed three times without choosing a new place. Each press has to build one house and
        // go on to a free place, or there would be fewer than three on the server.
        Press("BuildingItemPanel", {"F_ConfirmButton"});
        driver.Step(0.5f);
    }
    EXPECT_EQ(KeptRows().size(), 3u);
    city.Tap(nextPlot + Vector2Int{6, 6}); // beside its sign
    // The same refusal comes in two ways: the window for buildings writes it into its own text,
    // while the road tool below shows it as a tip.
    EXPECT_THAT(Read("BuildingItemPanel/F_MoveTxts"),
                testing::HasSubstr(ZCommonFunction::TranslationString("该地皮还未被购买")));
    Press("BuildingItemPanel", {"F_CloseBtn"});

    driver.Step(3); // the last tip has gone
    Press("UnionTerritoryPanel", {"F_WayBtn"});
    city.Tap(nextPlot + Vector2Int{7, 9});
    EXPECT_EQ(Tip(), ZCommonFunction::TranslationString("该地皮还未被购买"));
}

TEST_F(UnionFarmTest, WhatTheServerRefusesIsUndone)
{
    FoundAndEnterFarm();
    BuyPlot();
    // The client passes this request as correct, so the refusal comes from the server alone. The
    // road then has to vanish again.
    driver.Server().Refuse(C2F_CreateUnionBuild::Type, 1);
    Build(road, ownPlot);
    EXPECT_FALSE(Standing(ownPlot));
    driver.Server().Refuse(C2F_CreateUnionBuild::Type, 0);

    Build(road, ownPlot);
    driver.Server().Refuse(C2F_DeleteUnionBuildins::Type, 1);
    Demolition::ConfirmClear(*Standing(ownPlot));
    // The client clears it at once, before any answer. The refusal arrives in the step below and
    // brings the road back with the same row.
    EXPECT_FALSE(Standing(ownPlot));
    driver.Step(0.2f);
    EXPECT_EQ(city.Rows(ownPlot), std::vector{road});
}

TEST_F(UnionFarmTest, MigrantsStayUntilTheUnionIsDissolvedAndAWorkshopLosesNothingToRounding)
{
    FoundAndEnterFarm();
    BuyPlot();
    for (int32_t i = 0; i < 3; ++i) Build(road, ownPlot + Vector2Int{2 + i, 2});
    Build(house, ownPlot + Vector2Int{3, 4});
    driver.Step(41);
    Press("UnionTerritoryPanel", {"F_PeopleBtn"});
    const auto home = RoleManager::Instance().mHaveHouserInfo.mHouses->Get(Standing(ownPlot + Vector2Int{3, 4})->id);
    EXPECT_EQ(home->people_count, 3);
    HouseRules(*home).BeginUpLevel(house + 2);
    // On the farm an upgraded house asks for no watchtower and gets no penalty, as those belong to
    // the city.
    EXPECT_FALSE(home->isNeedTower);
    EXPECT_TRUE(RoleManager::Instance().mDataCityBuildDebuff->BuildDebuffs.empty()) << "it would burn in his city";
    EXPECT_FALSE(Upgrades::NextOf(*home)) << "more people would want an ancestral hall, which isn't built here";

    constexpr int32_t fivePercentALevel = 101;
    // A copy of the table's entry, so the changed yield and skill stay within this test.
    buildingProperty workshop = buildingAsset::Instance().GetProperty(6026);
    workshop.yield_res = {wheat, 100};
    workshop.skills_add_id = fivePercentALevel;
    for (int32_t level = 1; level <= 10; ++level)
    {
        RoleManager::Instance().mDataResearchSkills.Get(fivePercentALevel).layer = level;
        // Five percent a level on 100 has to come out exact. Level 3 must give 115, where a
        // fraction just below it would be cut to 114.
        EXPECT_EQ(Yields::OutputOf(*home, workshop), 100 + 5 * level);
    }

    const int32_t residents = RoleManager::Instance().mRoleInfo->max_people;
    Press("UnionTerritoryPanel", {"F_CloseButton"});
    driver.WaitFor("MainUIPanel");
    // Those living on the farm still count after he goes back to the city. Only the end of the
    // union takes his three migrants away.
    EXPECT_EQ(RoleManager::Instance().mRoleInfo->max_people, residents);
    ZCommonFunction::Send(C2F_DissolveUnion{});
    driver.Step(0.5f);
    EXPECT_EQ(RoleManager::Instance().mRoleInfo->max_people, residents - 3);
}

TEST_F(UnionFarmTest, TaxesGoToHimAndAWorkshopsGoodsToTheShop)
{
    constexpr int32_t river = 9001, clayPit = 6025, clay = 10019;
    const Vector2Int home = ownPlot + Vector2Int{1, 4}, nextDoor = home - Vector2Int{3, 0},
                     pit = ownPlot + Vector2Int{5, 4};
    FoundAndEnterFarm();
    BuyPlot();
    // Ten pieces of road pass both houses and the pit.
    for (int32_t i = -2; i < 8; ++i) Build(road, ownPlot + Vector2Int{i, 2});
    for (int32_t i = 0; i < 2; ++i) Build(river, pit + Vector2Int{i, 3});
    Build(patrol, ownPlot + Vector2Int{3, 1});
    Build(watchtower, ownPlot + Vector2Int{5, 1});
    Build(clinic, ownPlot + Vector2Int{1, 1});
    for (const Vector2Int place : {home, nextDoor}) Build(house, place);
    Build(clayPit, pit);
    ASSERT_TRUE(Standing(home) && Standing(nextDoor) && Standing(pit)) << Tip();
    driver.Step(41);
    Press("UnionTerritoryPanel", {"F_PeopleBtn"});
    for (int32_t item = 10001; item < 10035; ++item) // for room in the stores
        RoleManager::Instance().MinusRoleResData(item, RoleManager::Instance().mDataBag.GetItemNumble(item) * 9 / 10);
    BuildingRules::Of(Standing(pit)->id)->BeginWork();
    driver.SkipHours(1);
    city.Look(home);
    driver.Step(3);

    const auto tapSign = [this](Vector2Int cell)
    {
        // Clicks the sign that belongs to the building on this cell instead of a point on the
        // screen, so neighbouring signs can't be hit by mistake. Without an active sign nothing
        // happens.
        for (MountObject* sign : Scene::Active().GetAll<MountObject>())
            if (sign->building == Standing(cell)->id && sign->Object().IsActive()) sign->OnClick();
        driver.Step(0.6f);
    };
    City().mShopCommodityList.dataList.clear(); // so that each house is tapped
    const int32_t gold = City().mUserData.gold, inCity = RoleManager::Instance().mDataBag.GetItemNumble(clay);
    tapSign(home);
    EXPECT_GT(City().mUserData.gold, gold) << Tip();
    const auto owes = [](Vector2Int cell)
    { return RoleManager::Instance().mHaveHouserInfo.mHouses->Get(Standing(cell)->id)->isTaxes; };
    // One tap collects from one house: the first owes nothing any more, the one next door still
    // does.
    EXPECT_EQ(std::pair(owes(home), owes(nextDoor)), std::pair(false, true));
    tapSign(pit);
    int32_t stored = 0;
    OnServer([&] { stored = driver.Player().Get<Server::LooseGoods>().goods[clay]; });
    EXPECT_GT(stored, 0) << Tip();
    // Taxes went to his own gold, but the clay goes to the goods kept on the server and not into
    // his city.
    EXPECT_EQ(RoleManager::Instance().mDataBag.GetItemNumble(clay), inCity);

    City().mShopCommodityList.dataList.push_back({.shopCommodityId = 153, .flag = 1}); // collects in bulk
    driver.SkipHours(1);
    driver.Step(3);
    ASSERT_TRUE(owes(home) && owes(nextDoor));
    tapSign(home);
    // After another hour both owe again. With the shop item a single tap now clears the two of
    // them.
    EXPECT_FALSE(owes(home) || owes(nextDoor)) << Tip();
}

TEST_F(UnionFarmTest, WhatAFriendDoesShowsAtOnce)
{
    FoundAndEnterFarm();
    // Gives the friend a rank on the server, so that his requests below for land and halls are
    // accepted.
    OnServer([this] { Server::UnionOf(driver.Player()).members.at(Other().Player().id) = 2; });
    Sent();
    const auto does = [this](const auto& request)
    {
        const auto reply = Other().Ask(request);
        EXPECT_EQ(reply.error, 0) << reply.message;
        // Nothing is pressed or opened in the client after the request, so what the checks find
        // has come from the server by itself.
        driver.Step(0.3f);
        return reply;
    };
    does(C2F_BuyUnionLand{.x = 570, .y = 990});
    EXPECT_EQ(UnionPlots::Instance().GetLangDataNull({570, 990})->name, "王安");
    OnServer([this] { Other().Player().profile->userName = "王平"; });
    // The name is read anew from the plot, so a change of the profile reaches plots that were
    // bought before it.
    EXPECT_EQ(UnionPlots::Instance().GetLangDataNull({570, 990})->name, "王平");
    const int64_t hisHouse = does(C2F_CreateUnionBuild{.buildId = house, .x = 570, .y = 990}).point->id;
    EXPECT_EQ(city.Rows(nextPlot), std::vector{house});
    EXPECT_FALSE(RoleManager::Instance().mHaveHouserInfo.GetBuilding(hisHouse)) << "it isn't his";
    EXPECT_EQ(Read("UnionTerritoryPanel/F_ResText1"), fmt::format("公会矿石:{}", Kept().info.gold));
    does(C2F_DeleteUnionBuildins{.id = hisHouse});
    EXPECT_FALSE(Standing(nextPlot));
    OnServer([this] { Server::UnionOf(driver.Player()).info = {.name = "桃园", .lv = 3, .gold = 20'000}; });
    EXPECT_EQ(Read("UnionTerritoryPanel/F_NameText"), "桃园 等级3");

    driver.Open("UnionBuildinsPanel", {1});
    does(C2F_CUpLevelUnionBuildins{.type = 1});
    Press("UnionBuildinsPanel", {"F_UpLvButton"});
    does(C2F_UnionDonateRes{.itemId = 16701, .num = 10, .type = 1});
    // The friend's ten count in the player's open window, of the 200 that the level needs.
    EXPECT_EQ(Read("UnionBuildinsAddResPanel/F_NeedText"), "10/200");
    OnServer([this] { Server::UnionOf(driver.Player()).halls[1].gold = 195; });
    Press("UnionBuildinsAddResPanel", {"F_BagTroopsItem[0]"});
    ASSERT_TRUE(IsOpen("BarToolPanel"));
    // 195 and 5 make the 200. The level is reached while the player is still choosing an amount,
    // so both windows for giving have to close.
    does(C2F_UnionDonateRes{.itemId = 16701, .num = 5, .type = 1});
    EXPECT_FALSE(IsOpen("UnionBuildinsAddResPanel") || IsOpen("BarToolPanel"));
    EXPECT_EQ(Read("UnionBuildinsPanel/F_NameLvText"), "议事堂 Lv1");
    Run("close UnionBuildinsPanel");

    // His own counts as new, and once.
    BuyPlot();
    // The friend's house has been built in between, so the record is emptied before the player's
    // own.
    driver.TakeEvents();
    Build(house, ownPlot + Vector2Int{5, 5});
    driver.Step(0.5f);
    // The building appears in the client at once and is told by the server again. The task may
    // count it only one time.
    EXPECT_EQ(std::ranges::count_if(driver.TakeEvents(), [](const std::string& event)
                                    { return event.starts_with(R"({"BuildingHouseTask)"); }),
              1);
}

TEST_F(UnionFarmTest, PlotsAreAskedForOneASecondAndTheNearestFirst)
{
    FoundAndEnterFarm();
    // A plot reaches from -15 to 14 around its middle, 30 cells each way. 15 therefore belongs to
    // the next one, and a point off the land gives the zero cell.
    for (const Vector2Int cell : {ownPlot + Vector2Int{-15, -15}, ownPlot + Vector2Int{14, 14}})
        EXPECT_EQ(UnionPlots::GetLangCell(At(cell)), (Vector2Int{540, 960}));
    EXPECT_EQ(UnionPlots::GetLangCell(At(ownPlot + Vector2Int{15, 0})), (Vector2Int{570, 990}));
    EXPECT_EQ(UnionPlots::GetLangCell({-199, -199}), Vector2Int{});

    const auto asked = [this]
    {
        // Taking the requests empties their record too. Only those that ask for the buildings of a
        // plot are kept.
        std::vector<std::string> requests = driver.TakeRequests();
        std::erase_if(requests, [](const std::string& one) { return one.find("BuildList") == std::string::npos; });
        return requests;
    };
    asked();
    driver.Type("UnionTerritoryPanel/F_XInputField", "120");
    driver.Type("UnionTerritoryPanel/F_YInputField", "300");
    driver.Press("UnionTerritoryPanel/F_SmapsignBtn");
    driver.Step(2.5f);
    const std::vector<std::string> requests = asked();
    ASSERT_GE(requests.size(), 2u);
    // One a second gives two to four in 2.5 seconds, depending on how the moments fall.
    EXPECT_LE(requests.size(), 4u);
    const auto isNear = [](const std::string& one) { return one.find(R"("x":120)") != std::string::npos; };
    const auto first = std::ranges::find_if(requests, isNear); // one of the old place may have gone out before
    ASSERT_NE(first, requests.end());
    // Several plots share the 120. The first one asked for has to be the one jumped to, not one
    // beside it.
    EXPECT_NE(first->find(R"("y":300)"), std::string::npos);
}

TEST_F(UnionFarmTest, DonationsRaiseABuildingAndATechnologyAlsoWhenOthersGiveTheRest)
{
    FoundAndEnterFarm();
    driver.Open("UnionBuildinsSkillPanel", {4});
    Press("UnionBuildinsSkillPanel", {"F_UpLvButton"});
    EXPECT_EQ(Tip(), "议事堂等级不够。先升到1级。");
    OnServer(
        [this]
        {
            Server::Union& own = Server::UnionOf(driver.Player());
            own.info.gold = 10'000;
            own.halls[1].buildLv = 1;
        });
    driver.Step(3); // the last tip has gone
    // The store holds 20,000, so more than that is told as full.
    Push(R"(F2C_UnionAddEio {"num":20000})");
    EXPECT_EQ(Tip(), "公会仓库已满：20000矿石。再多捐的存不下。");
    const int64_t ore = Owned(16701);
    const auto donate = [this](const std::string& window, int count)
    {
        Press(window, {"F_BagTroopsItem[0]"});
        driver.Type("BarToolPanel/Input", std::to_string(count));
        Press("BarToolPanel", {"F_YesBtn"});
        driver.Step(0.5f);
    };
    driver.Open("UnionBuildinsSkillPanel", {4});
    Press("UnionBuildinsSkillPanel", {"F_UpLvButton"});
    // The first press begins the work on the hall, the second opens the window in which ore is
    // given for it.
    Press("UnionBuildinsSkillPanel", {"F_UpLvButton"});
    Push(R"(F2C_GetUnionTerritoryData {"nGLv":{"buildLv":3},"jSLv":{"isLving":1}})");
    Press("UnionBuildinsAddResPanel", {"F_BagTroopsItem[0]"});
    // The price depends on the level of another hall, which the message above has just set to 3.
    EXPECT_EQ(Read("BarToolPanel/F_DectText"), "捐献一个矿石可获得11.5公会币");
    Press("BarToolPanel", {"F_CloseBtn"});
    donate("UnionBuildinsAddResPanel", 10);
    EXPECT_EQ(Read("UnionBuildinsSkillPanel/F_NeedText"), "10/200");
    OnServer([this] { Server::UnionOf(driver.Player()).halls[4].gold = 195; });
    donate("UnionBuildinsAddResPanel", 10);
    EXPECT_FALSE(IsOpen("UnionBuildinsAddResPanel"));
    EXPECT_EQ(Read("UnionBuildinsSkillPanel/F_NameLvText"), "公会书院 Lv1");
    // Ten were taken the first time. The second time only 5 were missing from 195 to 200, so 5 of
    // the ten offered stay with him.
    EXPECT_EQ(Owned(16701), ore - 15) << "only what was needed is taken";

    Press("UnionBuildinsSkillPanel", {"F_SoldierItem[0]/S_ZaoButton1"});
    Press("UnionBuildinsSkillPanel", {"F_DirllSoldierItem[0]/S_Button"});
    donate("UnionTechnologyAddResPanel", 5);
    EXPECT_EQ(Read("UnionBuildinsSkillPanel/F_DirllSoldierItem[0]/S_Text3"), "5/120");
    // Others finish the technology on the server. The message that follows must close his window
    // for giving, as there is nothing left to give to.
    OnServer([this] { Server::UnionOf(driver.Player()).technologies[0] = {.state = 2, .lv = 1, .stype = 1}; });
    Push(R"(F2C_UnionTechnologyDonateRes {"num":125})");
    driver.Step(0.5f);
    EXPECT_FALSE(IsOpen("UnionTechnologyAddResPanel"));
    Press("UnionBuildinsSkillPanel", {"F_SoldierItem[0]/S_ZaoButton"});
    EXPECT_EQ(Read("UnionBuildinsSkillPanel/F_SoldierItem[0]/S_Text2"), "已学到1级");
    const SceneObject* card = ZCMainCanvas::Instance().GetLayer(LT_Up_1)->Find("UIBuildHintInfo");
    ASSERT_TRUE(card && card->IsActive());
    // The card was made for the level before. It has to be written anew while it shows, since no
    // movement of the pointer will ask for it.
    EXPECT_NE(card->Find("F_LvText")->Get<ZCText>()->Text().find("Lv1→Lv2"), std::string::npos)
        << "the pointer stays on the button, and the next level costs more";

    // The table has no level beyond these.
    Push(R"(F2C_UnionTechnologys {"datas":[{"state":2,"stype":1,"lv":10,"isLving":1}]})");
    Push(R"(F2C_GetUnionTerritoryData {"jSLv":{"buildLv":10,"isLving":1}})");
    EXPECT_EQ(Read("UnionBuildinsSkillPanel/F_NeedText"), "");
    EXPECT_EQ(Read("UnionBuildinsSkillPanel/F_DirllSoldierItem[0]/S_Text3"), "");
    // At the highest level there is no next cost to look up. The texts are empty, and the buttons
    // open nothing.
    Press("UnionBuildinsSkillPanel", {"F_UpLvButton", "F_DirllSoldierItem[0]/S_Button"});
    EXPECT_FALSE(IsOpen("UnionBuildinsAddResPanel") || IsOpen("UnionTechnologyAddResPanel"));
}
} // namespace
