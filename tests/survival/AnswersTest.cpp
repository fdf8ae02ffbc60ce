/*
 * Sends the same requests again and again, breaks the connection or the game at a chosen moment,
 * and requires the same end as in an undisturbed run. The fixture prepares one saved world, and
 * Begin copies it back before each play, so that differences come only from the break. Books then
 * compares the client with the server and writes both down as one string. The other tests use the
 * same start for a city begun anew and for soldiers lost in an attack, where a repeated message
 * must not count twice.
 */
#include "activities/shops/Welfare.h"
#include "city/economy/CityAffairs.h"
#include "city/economy/SoldierRolls.h"
#include "city/neighbours/Deal.h"
#include "city/works/Garrisons.h"
#include "city/works/MillOrders.h"
#include "common/Requests.h"
#include "config/tables/ShopTables.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_CancelDrillSoldier.h"
#include "protocol/C2F_CancelStudyTechnology.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_CreateUnionTerritory.h"
#include "protocol/C2F_DrillSoldier.h"
#include "protocol/C2F_MaxDengJi.h"
#include "protocol/C2F_SendCityWarEndData.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "protocol/C2F_SendWarCitySoldierTechnologyData.h"
#include "protocol/C2F_SetRoleResData.h"
#include "protocol/C2F_UpLevelBuildins.h"
#include "protocol/C2F_UpLevelTechnology.h"
#include "protocol/C2F_UseShopCommodity.h"
#include "protocol/C2R_AddMillItem.h"
#include "save/HotManage.h"
#include "save/Unanswered.h"
#include "server/rules/shops/Commodities.h"
#include "server/rules/unions/Unions.h"
#include "tests/halls/Town.h"
#include "tests/TempFolder.h"

using ZCommonFunction::Ask;

namespace
{
constexpr int32_t wheat = 10001, wood = 10022, clay = 10019, meal = 10009, packOfWheat = 1, gate = 5001, mill = 6020,
                  longDrill = 1000; // takes hours

/// One of the lords that the computer runs.
int64_t friendId = 0;

/// A player with all that the requests need.
void Prepare(Driver& driver)
{
    driver.RestartServer();
    driver.EnterCity();
    driver.MakeRich(20);
    // The realm's first player serves as the friend. The id is kept because AskForAll sends him
    // goods after later restarts.
    friendId = driver.Server().realm.Players().front()->id;
    CityDriver::Place(mill, {2, 2});
    // The union has to exist before its territory, and both before the buildings that are added to
    // it on the server below.
    ZCommonFunction::Send(C2F_CreateUnion{.name = "桃园"});
    ZCommonFunction::Send(C2F_CreateUnionTerritory{});
    ZCommonFunction::Send(C2F_ApplyFriend{.uid = friendId});
    driver.Step(1);
    // The unusual number also serves as a mark: AskForAll finds this drill by it.
    Ask(C2F_DrillSoldier{.proId = 1001, .num = longDrill});
    // What no request could give quickly is written straight into the server's state, inside Do,
    // where the server's data may be touched.
    driver.Server().realm.Do(
        [&]
        {
            Server::Player& lord = driver.Player();
            lord.Get<Server::Commodities>().Of(packOfWheat).number = 10;
            lord.profile->libertybuild = lord.profile->nationId = 1;
            for (const int32_t row : {mill, 6025})
                Server::UnionOf(lord).buildings.push_back({.id = row, .buidlId = row, .uid = lord.id});
        });
    driver.Step(1);
}

// The first of the player's mills, or an empty result if he has none. AskForAll and Books need one
// to be there.
auto Mill() { return RoleManager::Instance().mHaveHouserInfo.mMills->First(); }

/// All that moves money, goods, soldiers or levels, and has a half that the device does.
void AskForAll(Driver& driver)
{
    MillOrders::OfferPlace({}, Mill());
    // The offer waits for this confirmation, and nothing is sent without it.
    driver.Press("SecondTimeConfirmPanel/F_ConCrButton");
    HotManage::Instance().AddGold(0, 700, Purpose::Ordinary);
    Garrisons::Instance().AddSoldier({.id = 77, .buidlId = gate});
    Deal{0, 102, wheat, 5}.Import();
    Ask(C2F_UseShopCommodity{.itemId = packOfWheat, .num = 2});
    Ask(C2F_SendFriendsResources{.uid = friendId, .itemid = clay});
    // The long drill is cancelled before the short one is asked for, so the two can't be mixed up.
    for (const auto& drill : CityManage::Instance().drillSoldierList)
        if (drill->numble == longDrill) Ask(C2F_CancelDrillSoldier{.entityId = drill->id});
    Ask(C2F_DrillSoldier{.proId = 1001, .num = 10});
    Ask(C2F_UpLevelBuildins{.proId = 1});
    // The study is begun and then cancelled, so a repeat that changed the order of the two would
    // leave different books.
    Ask(C2F_UpLevelTechnology{.proId = 1});
    Ask(C2F_CancelStudyTechnology{.proId = 1});
    Ask(C2F_SetRoleResData{.proId = clay, .num = 50});
    Ask(C2R_AddMillItem{.itemId = meal, .num = 100});
    Ask(C2F_MaxDengJi{});
}

/// What both sides have in their books.
std::string Books(Driver& driver)
{
    std::string books;
    // Both sides are read within one Do, so the server can't change anything between the figures
    // that are compared.
    driver.Server().realm.Do(
        [&]
        {
            Server::Player& lord = driver.Player();
            const UserData& user = CityManage::Instance().mUserData;
            // Compared at each reading, not only between runs: if one side acted and the other
            // didn't, it fails here even when the final string looks right.
            EXPECT_EQ(user.gold, lord.profile->gold);
            EXPECT_EQ(user.crystal, lord.profile->crystal);
            EXPECT_EQ(user.lv, lord.profile->lv);
            auto& shop = lord.Get<Server::Commodities>();
            books = fmt::format("gold {} crystals {} level {} packs {}", lord.profile->gold, lord.profile->crystal,
                                lord.profile->lv, shop.Of(packOfWheat).number);
            for (const auto& held : shop.held) books += fmt::format(" {}:{}", held.shopCommodityId, held.number);
        });
    const auto goods = [](int32_t id) { return Holdings::Of(id); };
    // Goods, guards and mill are read from the game's own managers, as these are the half that the
    // device keeps.
    return books + fmt::format(" wheat {} clay {} wood {} guards {} mill {}", goods(wheat), goods(clay), goods(wood),
                               Garrisons::Instance().GetGateWallSData(77).slodiernum, Mill()->millListcount);
}

/// When the line breaks: the requests never arrive, their answers don't, or all is done.
enum class Moment
{
    Before,
    Between,
    After
};
struct Break
{
    const char* name;
    // A plain function pointer, so the lambdas capture nothing and the table can be constexpr.
    void (*happen)(Driver& driver);
};
constexpr Break breaks[] = {
    {"the line is cut",
     [](Driver& driver)
     {
         // Recover follows at once, so the client meets a broken line and a listening server.
         // Every break ends with Recover or a restarted server, since the requests held up before
         // must get through in the end.
         driver.Server().Cut();
         driver.Server().Recover();
     }},
    {"it stays cut for half an hour",
     [](Driver& driver)
     {
         driver.Server().Stop();
         // Five seconds for the client to try in vain before the clock jumps.
         driver.Step(5);
         driver.SkipHours(0.5);
         driver.Server().Recover();
     }},
    {"the server starts again", [](Driver& driver) { driver.RestartServer(); }},
    {"the game starts again",
     [](Driver& driver)
     {
         driver.Server().Recover();
         driver.Restart();
         driver.EnterCity();
     }},
    {"the game is killed",
     [](Driver& driver)
     {
         driver.Server().Recover();
         // A plain Restart lets the game save, as the fixture's constructor relies on. Killing it
         // first leaves only what was already on the disk when the requests were made.
         driver.Kill();
         driver.Restart();
         driver.EnterCity();
     }},
};

} // namespace

class AnswersTest : public testing::Test
{
protected:
    AnswersTest()
    {
        Prepare(driver);
        // The copy is taken after both have restarted, so the folder holds the finished state and
        // not one that is half written.
        driver.Restart(); // all is saved
        driver.RestartServer();
        std::filesystem::copy(folder / "game", folder / "prepared", std::filesystem::copy_options::recursive);
    }

    /// From the same beginning each time.
    void Begin()
    {
        // The game must be gone before its folder is deleted, or it could write into the new copy.
        // The server restarts before the game, so that the login already meets the restored world.
        driver.Kill();
        std::filesystem::remove_all(folder / "game");
        std::filesystem::copy(folder / "prepared", folder / "game", std::filesystem::copy_options::recursive);
        driver.RestartServer();
        driver.Restart();
        driver.EnterCity();
        driver.Step(1);
    }
    std::string Play(const std::function<void()>& play)
    {
        Begin();
        play();
        // Time for requests that were broken off to be sent again and answered.
        driver.Step(10);
        return Books(driver);
    }

    // Declared before the driver because the driver's path is made from it. It is also destroyed
    // after the driver, so the folder outlives the game that uses it.
    TempFolder folder;
    Driver driver{folder / "game"};
};

TEST_F(AnswersTest, EachRequestActsOnceWhateverBreaks)
{
    const std::string untouched = Play([] {}), expected = Play([this] { AskForAll(driver); });
    // Makes sure that the requests change something; otherwise all the comparisons below would
    // pass without proving anything.
    EXPECT_NE(untouched, expected);
    for (const Moment moment : {Moment::Before, Moment::Between, Moment::After})
        for (const Break& one : breaks)
            EXPECT_EQ(Play(
                          [&]
                          {
                              // The hindrance is set before the requests go out. Deaf, the server
                              // gets none of them; with the huge delay it acts but its answers
                              // don't arrive; in the third case the half second below lets all
                              // finish.
                              if (moment == Moment::Before) driver.Server().SetDeaf();
                              if (moment == Moment::Between) driver.Server().SetDelay(1e6);
                              AskForAll(driver);
                              driver.Step(0.5f);
                              one.happen(driver);
                          }),
                      expected)
                << one.name << ", at the moment " << static_cast<int>(moment) << "; before: " << untouched;
}

TEST_F(AnswersTest, WhoBeginsAnewLeavesHisOldCityThoughTheLineBreaks)
{
    Begin();
    // Taken before the first press, as the price must be paid once although there are two presses
    // and a broken line.
    const int32_t crystals = driver.Player().profile->crystal;
    driver.Server().SetDelay(1e6);
    Welfare::StartAnew();
    Welfare::StartAnew(); // a second press
    driver.Step(0.5f);
    driver.Server().Cut();
    driver.Server().Recover();
    // The game ends by itself once the new beginning is confirmed; twenty seconds is the limit for
    // that.
    for (int32_t seconds = 0; seconds < 20 && !driver.HasEnded(); ++seconds) driver.Step(1);
    ASSERT_TRUE(driver.HasEnded());
    driver.Restart();
    driver.EnterCity();
    driver.Step(1);
    // No mill and level 1 show that the old city is really gone.
    EXPECT_EQ(std::pair(Mill(), CityManage::Instance().mUserData.lv), std::pair(decltype(Mill())(), 1));
    EXPECT_EQ(driver.Player().profile->crystal, crystals - ShopDataAsset::Instance().GetProperty(152).crystal);
}

/// The server names them at each login until the city has struck them off.
TEST_F(AnswersTest, TheDefendersDieOnce)
{
    constexpr int32_t infantry = 20001;
    Begin();
    SoldierRolls::Train(infantry, 100, SoldierRolls::OutCity);
    // Tells the server of the new soldiers before the attack, which is worked out from what it
    // knows.
    CityAffairs::SendCityTechnology();
    driver.Step(0.5f);
    Guest& enemy = driver.Other("李四");
    const int64_t uid = driver.Player().id;
    driver.Server().realm.Do([&] { driver.Player().profile->lv = 45; });
    driver.Server().realm.Do([&] { Server::Enrich(enemy.Player(), 45); });
    ASSERT_EQ(enemy.Ask(C2F_SendWarCitySoldierTechnologyData{.uid = uid}).error, 0);
    driver.Step(30);
    const auto soldiers = [] { return SoldierRolls::GetUserSoldier(infantry, SoldierRolls::OutCity); };
    const int32_t before = soldiers();
    // Thirty are reported as beaten, but the roll falls by three.
    ASSERT_EQ(enemy.Ask(C2F_SendCityWarEndData{.uid = uid, .soldiers = {{20007, 30}}, .win = 1}).error, 0);
    // From here the server can't hear that the city has struck them off, so it names them again at
    // a later login. A second deduction would leave six fewer instead of three.
    driver.Server().SetDeaf();
    driver.Step(1);
    EXPECT_EQ(soldiers(), before - 3) << "the others recover";
    driver.Server().Cut();
    driver.Server().Recover();
    driver.Step(10);
    driver.Restart();
    driver.EnterCity();
    driver.Step(2);
    EXPECT_EQ(soldiers(), before - 3);
}
