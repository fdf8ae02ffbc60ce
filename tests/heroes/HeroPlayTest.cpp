/*
 * Plays a hero's days through his window and those around it: hiring, points, soldiers, healing,
 * equipment, supplies, skills and souls, and the city's own soldiers at the end. Tests either hire
 * a real hero and compare his record and the shown texts before and after, or push server messages
 * to bring about states that are hard to reach by playing. Several hold back the server's answers
 * to see what a window does when it is closed, reopened or pressed in the meantime. Where
 * something has to last, both sides are restarted and the records read again.
 */
#include "tests/heroes/HeroPlay.h"
#include "city/economy/SoldierRolls.h"
#include "engine/controls/ZCDropdown.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_FeifPutInEquip.h"
#include "records/saves/Army.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "server/rules/heroes/Heroes.h"

using testing::HasSubstr, testing::Not;

namespace
{
class HeroPlayTest : public HeroPlay
{
protected:
    static constexpr const char* hub = "HeroAttInfoPanel";

    static HeroInfo& Hero() { return *City().mHeroInfoList[0]; }
    void PressFact(int line) { Press(hub, {fmt::format("F_TypeAtt/F_Line[{}]/S_Button", line)}); }
};
} // namespace

TEST_F(HeroPlayTest, HeIsRecruitedRenamedGivenPointsAndSoldiersKeptAndDismissed)
{
    const int32_t gold = Gold();
    const int64_t id = Recruit();
    EXPECT_LT(Gold(), gold);

    driver.Open(hub, {id});
    PressFact(0);
    PickItem();
    // A name of blanks must leave the window open, since the next name is typed into the same one.
    driver.Type("HeroRenamePanel/F_BenameInputField", "  ");
    Press("HeroRenamePanel", {"F_BenameYesButton"});
    // The blank inside is dropped as well, as the shown name and the kept one prove.
    driver.Type("HeroRenamePanel/F_BenameInputField", "林 冲");
    Press("HeroRenamePanel", {"F_BenameYesButton"});
    EXPECT_THAT(Read("HeroAttInfoPanel/F_TypeAtt/F_Line[0]/S_Text1"), HasSubstr("林冲"));

    const int32_t attack = Hero().attack;
    driver.Type("HeroAttInfoPanel/F_Attribute[0]/S_InputField", "3");
    Press(hub, {"F_Submit"});
    // Three points of strength bring 6 attack, and the panel shows this without being reopened.
    EXPECT_EQ(Read("HeroAttInfoPanel/F_BaseAttInfoObj/F_Line[0]/S_Text1"), std::to_string(attack + 6));

    Press(hub, {"F_InfoBtn[2]", "F_FengPeiButton"});
    // Yes is pressed with troops chosen but no place, which must still lead on to the question of
    // how many.
    Press("AssignedSoldierPanel", {"F_TroopsItem[0]", "F_YesBtn"});
    EXPECT_TRUE(WindowControls::IsShown("SoldierAssignedPanel")) << "he named no place for them";
    Run("close SoldierAssignedPanel");
    Press("AssignedSoldierPanel", {"F_TroopsItem[0]", "F_TroopsContent[3]"});
    driver.Type("SoldierAssignedPanel/Input", "40");
    driver.Server().SetDelay(1);
    // Run doesn't wait as Press does, so the window is closed while the 40 are still under way.
    Run("press SoldierAssignedPanel/F_YesBtn");
    Run("close SoldierAssignedPanel");
    Press("AssignedSoldierPanel", {"F_TroopsItem[0]", "F_TroopsContent[3]"});
    // Half a second more than the delay. The reopened window must correct its proposal from 100 to
    // 100 - 40 = 60.
    driver.Step(1.5f);
    driver.Server().SetDelay(0);
    EXPECT_EQ(Read("SoldierAssignedPanel/Input"), "60") << "the first 40 have gone meanwhile";
    Run("close SoldierAssignedPanel");
    EXPECT_THAT(Read("AssignedSoldierPanel/F_MaxSoldierText"), HasSubstr(":40/"));

    RestartBoth();
    EXPECT_EQ(Hero().name, "林冲");
    EXPECT_EQ(Hero().addStrength, 3);
    // Places count from 1 in the records and from 0 in the window, so cell 3 is place 4.
    EXPECT_EQ(Hero().GetSoldier(4)->numble, 40);

    driver.Open(hub, {id});
    PressFact(1);
    EXPECT_FALSE(WindowControls::IsShown("SecondTimeConfirmPanel")) << "not while he leads soldiers";
    Press(hub, {"F_InfoBtn[2]", "F_FengPeiButton"});
    Press("AssignedSoldierPanel", {"F_TroopsContent[3]", "F_RemoveButton"});
    Press("SoldierAssignedPanel", {"F_YesBtn"}); // which proposes all
    Press("AssignedSoldierPanel", {"F_YesBtn"});
    Press(hub, {"F_InfoBtn[0]"});
    PressFact(1);
    Agree();
    driver.Step(0.5f);
    EXPECT_TRUE(City().mHeroInfoList.empty());
    EXPECT_FALSE(WindowControls::IsShown(hub));
    // The 60 who stayed and the 40 who were sent back.
    EXPECT_EQ(City().mSoldierList[0]->numble, 100);
}

TEST_F(HeroPlayTest, HisWoundsAreHealedForThePriceThatTheButtonSays)
{
    const int64_t id = Recruit();
    // Both sides have to know of the wounds: the client's record sets the price on the button, the
    // server's what is healed and paid.
    driver.Server().realm.Do([&] { driver.Player().Get<Server::Heroes>().heroes[0].curHp = 1; });
    Hero().curHp = 1;
    const int32_t gold = Gold(), lost = Hero().totalHp - 1;
    driver.Open(hub, {id});
    EXPECT_THAT(Read("HeroAttInfoPanel/F_TypeAtt/F_Line[4]/S_Button"), HasSubstr(std::to_string(lost)));
    PressFact(4);
    EXPECT_EQ(Hero().curHp, Hero().totalHp);
    // One gold for each point of health, so with 1 left the price is totalHp - 1.
    EXPECT_EQ(Gold(), gold - lost);
}

TEST_F(HeroPlayTest, WhoIsHiredWhileTheTavernClosesIsNotOfferedThereAgain)
{
    constexpr const char* third = "BuildingTavernInfoPanel/F_RoleItem[2]";
    driver.Open("BuildingTavernInfoPanel", {10});
    driver.WaitFor(third);
    Run("rich");
    driver.Server().SetDelay(1);
    // Pressed through the driver directly, without the wait in Press, so that the window closes
    // before the answer is there.
    driver.Press(std::string(third) + "/S_ZaoButton");
    Run("close BuildingTavernInfoPanel");
    // The answer comes while no tavern window is open, and must still take the guest off the list
    // that the next one shows.
    driver.Step(1.5f);
    driver.Server().SetDelay(0);
    driver.Open("BuildingTavernInfoPanel", {10});
    driver.Step(0.3f);
    EXPECT_TRUE(WindowControls::IsShown("BuildingTavernInfoPanel/F_RoleItem[1]"));
    EXPECT_FALSE(WindowControls::IsShown(third));
}

TEST_F(HeroPlayTest, OrdersThatAreBoughtMeanwhileInviteNewGuests)
{
    constexpr int32_t order = 16055;
    driver.Open("TavernRefreshPanel");
    // Given after the window was opened with none, so the count shown has to follow the bag, with
    // one order already chosen.
    driver.Give(order, 2);
    driver.Step(0.1f);
    EXPECT_EQ(Read("TavernRefreshPanel/F_NumText"), "1/2") << "so that he needn't choose first";
    driver.Type("TavernRefreshPanel/Input", "2");
    Press("TavernRefreshPanel", {"F_YesBtn"});
    EXPECT_EQ(Holdings::InBag(order), 0);
}

TEST_F(HeroPlayTest, AForgedAndEnhancedSwordChangesHisFiguresUnlessTheServerRefuses)
{
    const int64_t id = Recruit();
    driver.Open("SLGForgingPanel", {13});
    Press("SLGForgingPanel", {"F_DangZaoButton"});
    Press("UseItemNumblePanel", {"F_YesBtn"});
    // Time for the forging to end and the sword to reach the bag.
    driver.Step(2);

    driver.Open(hub, {id});
    const int32_t bare = Hero().attack;
    Press(hub, {"F_InfoBtn[1]", "F_BagItem[3]"}); // behind the two swords and the troops' arms that he began with
    Menu(2);
    for (const char* slot : {"F_BtnGameObject[0]", "F_BtnGameObject[1]"}) // with a charm it can't fail
    {
        Press("EquipIntensifyPanel", {slot});
        PickItem();
    }
    Press("EquipIntensifyPanel", {"F_GetButton"});
    // The enhancement takes its time as well; the window mustn't be closed before its result has
    // come.
    driver.Step(4);
    Run("close EquipIntensifyPanel");

    const auto wear = [this]
    {
        Press(hub, {"F_BagItem[3]"});
        Menu(0);
    };
    // The refusal stays in force for this kind of request until it is set to 0 below.
    driver.Server().Refuse(C2F_FeifPutInEquip::Type, ErrorCode::ERR_MyErrorCode, "剑鞘卡住了");
    wear();
    EXPECT_EQ(Tip(), "剑鞘卡住了");
    // A refused request must leave his figures as they were, not raised in advance.
    EXPECT_EQ(Hero().attack, bare);
    driver.Server().Refuse(C2F_FeifPutInEquip::Type, 0);
    wear();
    Press(hub, {"F_InfoBtn[0]"});
    // Read from the panel and compared with the record after the restart, so shown and kept
    // figures must agree.
    const int32_t armed = std::stoi(Read("HeroAttInfoPanel/F_BaseAttInfoObj/F_Line[0]/S_Text1"));
    EXPECT_GT(armed, bare);

    RestartBoth();
    EXPECT_EQ(Hero().GetPosEquip(1001)->lv, 1);
    EXPECT_EQ(Hero().attack, armed);
    driver.Open(hub, {id});
    // Taking the sword off has to lead back to exactly the attack from before.
    Press(hub, {"F_HeroEquipItemObj[5]"});
    Menu(1);
    EXPECT_EQ(Hero().GetPosEquip(1001), nullptr);
    EXPECT_EQ(Hero().attack, bare);
}

TEST_F(HeroPlayTest, HisBagShowsOnlyTheColourThatIsChosen)
{
    constexpr int32_t purpleSword = 16237, purple = 4;
    driver.Give(purpleSword, 1);
    driver.Open(hub, {Recruit()});
    Press(hub, {"F_InfoBtn[1]"});
    // A second filled cell proves that there is something for the filter to hide.
    EXPECT_TRUE(WindowControls::IsShown("HeroAttInfoPanel/F_BagItem[1]/Icon"));
    // The colour's number serves as the entry of the dropdown.
    WindowControls::Find("HeroAttInfoPanel/F_Dropdown").Get<ZCDropdown>()->SetValue(purple);
    driver.Step(0.2f);
    EXPECT_TRUE(WindowControls::IsShown("HeroAttInfoPanel/F_BagItem[0]/Icon"));
    EXPECT_FALSE(WindowControls::IsShown("HeroAttInfoPanel/F_BagItem[1]/Icon"));
}

TEST_F(HeroPlayTest, HeCarriesEatsLearnsAndForgets)
{
    constexpr int32_t salve = 16111, flatbread = 16101, book = 16541;
    const auto choose = [this](int32_t itemId, int entry)
    {
        // Looked up afresh at each call, because what he uses up shifts the cells behind it. The
        // three classes must match those of the bag's tab 3.
        const auto supplies = Bag::Where(
            [](const DB_ITEMDBProperty& row)
            {
                return row.N2_WEIGHT == ItemClass::Plain || row.N2_WEIGHT == ItemClass::SkillBook ||
                       row.N2_WEIGHT == ItemClass::Food;
            });
        Press(hub, {fmt::format("F_BagItem[{}]", PlaceOf(itemId, supplies))});
        Menu(entry);
    };
    driver.Open(hub, {Recruit()});
    driver.Give(salve, 1);
    driver.Give(flatbread, 2);
    Press(hub, {"F_InfoBtn[1]", "F_BagTypeBtn[3]"});

    // The entries of the menu are 0 to carry, 1 to eat and 2 to learn.
    choose(salve, 0);
    EXPECT_EQ(Hero().GetItemConsumable(salve)->num, 1);
    Press(hub, {"F_EquipItemContent[0]"});
    Menu(0);
    EXPECT_TRUE(Hero().ConsumableList.empty());
    EXPECT_EQ(Holdings::InBag(salve), 1);

    const int32_t health = Hero().totalHp;
    choose(flatbread, 1);
    choose(flatbread, 1);
    Agree(); // the second takes the place of the first
    // Two were eaten, yet the gain is 100 and not 200: the effects don't add up.
    EXPECT_EQ(Hero().totalHp, health + 100);

    choose(book, 2);
    EXPECT_THAT(Hero().skillIds, testing::ElementsAre(book));
    Press(hub, {"F_SkillItemContent[0]"});
    Menu(0);
    EXPECT_TRUE(Hero().skillIds.empty());
}

TEST_F(HeroPlayTest, RepliesAboutBeastsOrNobodyMakeNoHeroes)
{
    // Drops the events from entering the city, which would spoil the check below.
    driver.TakeEvents();
    // Replies without a hero, and replies about number 5, whom the player doesn't have.
    for (const char* message :
         {"F2C_InformHeroData {}", "F2C_RecruitHero {}", R"(F2C_PlayerWarBeastUpdateData {"id": 5})",
          R"(F2C_C2F_LockHeroJiangCard {"heroId": 5, "count": 2})"})
        Push(message);
    EXPECT_THAT(driver.TakeEvents(), Not(testing::Contains(testing::ContainsRegex("Role|Hero|Beast"))));
    // These two name a hero who isn't there; they must neither create him nor fail.
    Push(R"(S2C_SLGAddHeroHpMp {"heroId": 5, "state": 1, "type": 1, "num": 9})");
    Push(R"(F2C_HeroStudySkill {"heroId": 5, "state": 1, "skillIds": [16521]})");
    EXPECT_TRUE(City().mHeroInfoList.empty());
}

TEST_F(HeroPlayTest, ChosenPointsBelongToOneHeroAndAreNeverNegative)
{
    const auto tell = [this](int id, int spent)
    {
        Push(fmt::format(R"(F2C_InformHeroData {{"hero": {{"id": {}, "proId": 1, "lv": 2, "addCommand": {}}}}})", id,
                         spent));
    };
    const auto type = [this](int line, const char* text)
    {
        const std::string field = fmt::format("HeroAttInfoPanel/F_Attribute[{}]/S_InputField", line);
        driver.Type(field, text);
        // Returns what the field shows after its correction, which may differ from what was typed.
        return Read(field);
    };
    tell(1, 0);
    tell(2, 0);
    driver.Open(hub, {int64_t{1}});
    // With nothing spent he has 8 points at level 2, so 9 is cut down to 8.
    EXPECT_EQ(type(0, "9"), "8");
    // The server now says that 6 are spent. Two remain while 8 are chosen, so the second line may
    // take none, not a negative number.
    tell(1, 6); // fewer are left than are chosen
    EXPECT_EQ(type(1, "5"), "0");
    // Changing tab and hero and coming back must forget the choice, so that there is nothing to
    // submit.
    Press(hub, {"F_InfoBtn[2]", "F_Hero[1]", "F_Hero[0]", "F_InfoBtn[0]", "F_Submit"});
    EXPECT_THAT(Sent(), Not(HasSubstr("C2F_HeroAddAttCount")));

    Press(hub, {"F_Hero[1]"});
    // The record is changed by hand; the empty message is merely the sign for the window to read
    // it again.
    City().GetHeroble(2)->name = "鲁达";
    Push("F2C_RenameName {}");
    EXPECT_THAT(Read("HeroAttInfoPanel/F_TypeAtt/F_Line[0]/S_Text1"), HasSubstr("鲁达"));
}

TEST_F(HeroPlayTest, ASoulIsMadeWornAndRaisedAndARefusalIsNoSuccess)
{
    driver.Open(hub, {Recruit()});
    driver.Step(3); // for the tip to go
    Press(hub, {"F_InfoBtn[3]", "F_Convert"});
    Press("WarAdamConversionPanel", {"F_InfoBtn[1]", "F_JingYangButton"});
    EXPECT_EQ(Tip(), "没有需要充能的战魂。");
    // The tip alone isn't enough: no reply of that kind may have come either.
    EXPECT_THAT(driver.TakeEvents(), Not(testing::Contains(HasSubstr("F2C_ExchangeWarAdamAttNengLiang"))));

    // Long enough for the window to be closed and opened again before the soul is made.
    driver.Server().SetDelay(3);
    Press("WarAdamConversionPanel", {"F_InfoBtn[0]", "F_DeiLangButton"});
    Run("close WarAdamConversionPanel");
    Press(hub, {"F_Convert"});
    // The text from before the late answers, which have to change it in the new window.
    const std::string before = Read("WarAdamConversionPanel/F_BagItem[0]/S_Text");
    driver.Server().SetDelay(0);
    driver.Step(4); // until all late answers are there
    EXPECT_NE(Read("WarAdamConversionPanel/F_BagItem[0]/S_Text"), before) << "the first soul has cost some";
    Run("close WarAdamConversionPanel");

    Press(hub, {"F_Wear", "F_Raise"});
    Press("WarAdamUpLvPanel", {"F_DeiLangButton"});
    EXPECT_EQ(Read("HeroAttInfoPanel/F_WarTypeAtt/F_Line[0]/S_Text1"), "2");
    driver.Step(3); // for the tips to go
    Press(hub, {"F_Wear"});
    EXPECT_FALSE(WindowControls::IsShown("NormalTips")) << "it was taken off, not charged";
    // Puts the soul on again, since after the restart it is looked up through the hero.
    Press(hub, {"F_Wear"});

    RestartBoth();
    const auto soul = City().GetHeroWar(Hero().id);
    ASSERT_NE(soul, nullptr);
    soul->lv = 99; // it has no row
    driver.Open(hub, {Hero().id});
    Press(hub, {"F_InfoBtn[3]"});
    // A level without a row in the table must give an empty text.
    EXPECT_EQ(Read("HeroAttInfoPanel/F_WarTypeAtt/F_Line[3]/S_Text1"), "");
}

TEST_F(HeroPlayTest, TheCitysOwnSoldiersGoOutAndComeBack)
{
    using namespace SoldierRolls;
    constexpr int32_t foot = 20001;
    // Direction 1 sends soldiers out of the city and 0 brings them back.
    const auto open = [this](int32_t count, int32_t direction)
    { driver.Open("SoldierAllocationsPanel", {soldier_list_resp::userSoldier{foot, count}, direction}); };
    Train(foot, 30, InCity);
    open(30, 1);
    driver.Type("SoldierAllocationsPanel/Input", "0");
    // Sending 0 must change nothing: 30 - 12 = 18 are counted below.
    Press("SoldierAllocationsPanel", {"F_ConfirmButton"});
    driver.Type("SoldierAllocationsPanel/Input", "12");
    driver.TakeEvents();
    const int32_t idle = RoleManager::Instance().mRoleInfo->people;
    Press("SoldierAllocationsPanel", {"F_ConfirmButton"});
    EXPECT_THAT(driver.TakeEvents(), testing::Contains(HasSubstr(R"("TrainedSoldiersCountTask":[20001,12])")));
    // Soldiers who move are already trained, so the number of idle people mustn't change.
    EXPECT_EQ(RoleManager::Instance().mRoleInfo->people, idle);

    // The client alone starts anew here, while the server goes on.
    driver.Restart();
    driver.EnterCity();
    EXPECT_EQ(GetUserSoldier(foot, InCity), 18);
    open(12, 0);
    // The window was opened for 12, but 10 are left when it is confirmed: 18 + 10 = 28.
    Bury(foot, 2, OutCity); // meanwhile
    Press("SoldierAllocationsPanel", {"F_ConfirmButton"});
    EXPECT_EQ(GetUserSoldier(foot, InCity), 28);
    EXPECT_EQ(GetUserSoldier(foot, OutCity), 0);
}
