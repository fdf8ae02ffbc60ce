/*
 * Plays a war beast's life through the windows of the running game, from the egg in the bag to its
 * release. The first test goes through hatching, feeding, drilling and equipping on a real server,
 * restarts both sides and compares the records with what was read before. The other tests skip
 * that road: they push a beast's data as a server message, then press controls and look at what is
 * shown or sent.
 */
#include "config/tables/HeroTables.h"
#include "engine/controls/ZCImage.h"
#include "protocol/G2C_DeleteFeifBag.h"
#include "tests/heroes/HeroPlay.h"

using testing::HasSubstr, testing::Not;

namespace
{
class BeastPlayTest : public HeroPlay
{
protected:
    static constexpr const char* hub = "WarBeastInfoPanel";
    static constexpr int32_t egg = 16501, feed = 16047, claw = 16601;

    static WarBeast& Beast() { return *City().mWarBeastList[0]; }
    // Telling the same id again stands for an update of that beast, level 3 with 50 experience.
    void Tell(int id)
    {
        Push(fmt::format(
            R"(F2C_InformWarBeastData {{"warBeast": {{"id": {}, "proId": 1, "lv": 3, "growUp": 4, "exp": 50}}}})", id));
    }
};
} // namespace

TEST_F(BeastPlayTest, ItHatchesIsFedDrilledEquippedAndKept)
{
    const int64_t hero = Recruit();
    driver.Open("SlgBagPanel");
    // The filter has to be the one behind the bag's open tab, or the egg's index here names
    // another cell there.
    const auto goods = Bag::Where([](const DB_ITEMDBProperty& row) { return Bag::IsOnTab(row, 0, 0); });
    Press("SlgBagPanel", {fmt::format("F_ScrollView[{}]", PlaceOf(egg, goods))});
    Menu(0);
    driver.Open("HeroAttInfoPanel", {hero});
    Press("HeroAttInfoPanel", {"F_InfoBtn[1]", "F_BagTypeBtn[4]", "F_BagItem[0]"});
    Menu(0);
    Press("HeroAttInfoPanel", {"F_HeroEquipItemObj[13]"});
    Menu(1);
    // Taken before feeding, drill and claw, so that the sum at the end must contain the gains of
    // both sorts.
    const float bare = Beast().attack;

    Press(hub, {"F_Feed"});
    // Ten are asked for and five stay in the bag; the second meal, at 100, takes none.
    PickItems(10);
    EXPECT_EQ(Holdings::InBag(feed), 5) << "it takes no more than it can eat";
    EXPECT_EQ(Read("WarBeastInfoPanel/F_Facts/F_Line[4]/S_Text1"), "100");
    Press(hub, {"F_Feed"});
    PickItems(1);
    EXPECT_EQ(Holdings::InBag(feed), 5);

    Press(hub, {"F_Drill"});
    Press("WarBeastDrillPanel", {"F_One", "F_All"});
    EXPECT_THAT(Read("WarBeastDrillPanel/F_Line[3]/S_Text1"), HasSubstr("今天已经训练"));
    Run("close WarBeastDrillPanel");

    Press(hub, {"F_Grade"});
    Press("WarBeastEquipAddLvPanel", {"F_BagItem[0]", "F_CuiHoButton"});
    Run("close WarBeastEquipAddLvPanel");
    Press(hub, {"F_InfoBtn[1]", "F_BagItem[0]"});
    Menu(0);

    RestartBoth();
    EXPECT_EQ(Beast().heroId, hero);
    EXPECT_EQ(Beast().satiation, 100);
    EXPECT_EQ(Beast().awakening, 1);
    // A raised piece becomes the next item: 16601 turns into 16602.
    EXPECT_EQ(Beast().GetPosEquip(1031)->itemId, claw + 1);
    EXPECT_EQ(Beast().attack, bare + 1 + 30);

    driver.Open(hub, {Beast().id});
    Press(hub, {"F_Release"});
    Agree();
    driver.Step(0.5f);
    EXPECT_FALSE(WindowControls::IsShown(hub));
}

TEST_F(BeastPlayTest, WhatWasChosenForOneThatIsGoneIsForgotten)
{
    Tell(1);
    Tell(2);
    driver.Open(hub, {int64_t{1}});
    Press(hub, {"F_Attribute[2]/S_Button", "F_Hero[1]", "F_Submit", "F_Grade"});
    // Reading the requests also empties them, so the later check sees just what followed.
    EXPECT_THAT(Sent(), Not(HasSubstr("C2F_HeroAddAttCount")));

    const int64_t piece = City().GetFeifBagItem(claw)->id;
    Press("WarBeastEquipAddLvPanel", {"F_BagItem[0]"});
    // The chosen piece vanishes while its window is open, and the pushed answer makes the window
    // renew itself; the button must then send nothing.
    driver.Server().Push(G2C_DeleteFeifBag{.id = piece, .bagType = 1});
    Push("F2C_WarBeastEquipUpLv {}");
    Press("WarBeastEquipAddLvPanel", {"F_CuiHoButton"});
    EXPECT_THAT(Sent(), Not(HasSubstr("C2F_WarBeastEquipUpLv")));
    EXPECT_EQ(City().GetItemble(piece), nullptr);
}

TEST_F(BeastPlayTest, OneThatIsNamedLikeATextsKeyKeepsItsName)
{
    Tell(1);
    Beast().name = "1834"; // a hero can't do that now
    driver.Open(hub, {int64_t{1}});
    for (const char* shown : {"WarBeastInfoPanel/F_Hero[0]", "WarBeastInfoPanel/F_Facts/F_Line[0]/S_Text1"})
        EXPECT_THAT(Read(shown), HasSubstr("1834"));
}

TEST_F(BeastPlayTest, ACellForSkillsTakesOneStoneWhoeverHasMore)
{
    Tell(1);
    driver.Give(16050, 2);
    driver.Open(hub, {int64_t{1}});
    Press(hub, {"F_AddButton"});
    // No amount is typed, though two stones lie in the bag.
    PickItem();
    EXPECT_THAT(Sent(), HasSubstr("C2F_WarBeastSkillCell"));
}

TEST_F(BeastPlayTest, ALevelThatNeedsNoExperienceHasAnEmptyBar)
{
    const auto bar = [] { return WindowControls::Find("WarBeastInfoPanel/F_ExpImage").Get<ZCImage>()->FillAmount(); };
    Tell(1);
    driver.Open(hub, {int64_t{1}});
    EXPECT_GT(bar(), 0);
    // Level 3 now asks for 0 experience while the beast has 50, so a plain 50 / 0 would not give
    // an empty bar.
    HeroLvDataAsset::ResetTables("levels\nid,exp\n3,0\n");
    Tell(1);
    EXPECT_EQ(bar(), 0);
}
