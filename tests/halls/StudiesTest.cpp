/*
 * Holds studies, talents and hover cards against the numbers and names in the config tables.
 * Studies and talents are changed by requests, after which the driver steps so that the answers
 * can reach the player's records. Figures that the server keeps are taken inside OnServer instead.
 * The steps between requests matter, since a later request rests on what an earlier one has done.
 */
#include "app/DriverCommands.h"
#include "city/buildings/BuildingRules.h"
#include "city/economy/Yields.h"
#include "common/Requests.h"
#include "common/UnitStats.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/UnitTables.h"
#include "engine/controls/ZCText.h"
#include "framework/window/ZCMainCanvas.h"
#include "protocol/C2F_ConsecrateTemple.h"
#include "protocol/C2F_SettimgBishop.h"
#include "protocol/C2F_SpeedUpImmediatelyFinish.h"
#include "protocol/C2F_StudyForgetTalent.h"
#include "protocol/C2F_UpLevelTechnology.h"
#include "server/rules/battle/Combat.h"
#include "server/rules/city/Territory.h"
#include "server/rules/heroes/Figures.h"
#include "tests/halls/Town.h"
#include "ui/hover/HoveringHintManager.h"
#include "world/Temples.h"

// What the lord studies and learns gives what its text says.

class StudiesTest : public Town
{
protected:
    // Town has already entered the city and made him rich at 20 by the time this runs, so 45 is
    // the value that holds in the tests.
    StudiesTest() { driver.MakeRich(45); }

    std::shared_ptr<HeroInfo> Hero() const { return City().mHeroInfoList[0]; }
    // The callers pass lambdas that fill local variables and read them right afterwards, so the
    // work has to be done before this returns. The step afterwards gives the player time to hear
    // of the change.
    void OnServer(const std::function<void(Server::Player&)>& work)
    {
        driver.Server().realm.Do([&] { work(driver.Player()); });
        driver.Step(0.3f);
    }

    /// All that the tooltip says.
    static std::string Card()
    {
        std::string text;
        // Hidden labels are left out, and the line break after each text keeps a match from
        // running across two labels.
        for (const ZCText* label : ZCMainCanvas::Instance().GetLayer(LT_Up_1)->GetAll<ZCText>())
            if (label->Object().IsActive()) text += label->Text() + "\n";
        return text;
    }
    static int32_t Crop() { return Yields::CropsOf(buildingAsset::Instance().GetProperty(wheat))->amount; }
    /// Of a workshop that yields a thousand.
    static int32_t Output(int32_t building)
    {
        // This is a copy, so the shared table keeps its own amount. With 1000 as the base, a share
        // of 5 percent is 50 whole pieces and isn't lost in rounding.
        buildingProperty row = buildingAsset::Instance().GetProperty(building);
        row.yield_res[1] = 1000;
        return Yields::OutputOf({}, row);
    }
    /// Of one of his soldiers in a battle, which his card shows, too.
    int32_t Attack(int32_t soldier)
    {
        // The hero's troops are replaced by ten of the one soldier, and the figure is read from a
        // battle set up for him alone. The card is compared after OnServer, so that both sides
        // know the same studies.
        int32_t attack = 0;
        OnServer(
            [&](Server::Player& lord)
            {
                ZModel::HeroData& hero = lord.Get<Server::Heroes>().heroes[0];
                hero.soldierList = {{soldier, 10, 1}};
                const Server::Combat combat(lord.realm, {.armies = {{.lord = lord.id, .hero = hero.id}}});
                attack = combat.fighters.at(1).attack;
            });
        EXPECT_THAT(UnitStats::GetUnitAtt(soldier, false, 0), testing::HasSubstr(fmt::format("攻击力：{}", attack)));
        return attack;
    }
    /// By which `gain` raises what the server keeps.
    int32_t Gained(const std::function<int32_t(Server::Player&)>& figure,
                   const std::function<void(Server::Player&)>& gain)
    {
        int32_t gained = 0;
        OnServer(
            [&](Server::Player& lord)
            {
                // Both readings happen within one piece of server work, around the gain. From 100
                // to 105 it makes -100 + 105 = 5.
                gained = -figure(lord);
                gain(lord);
                gained += figure(lord);
            });
        return gained;
    }
};

TEST_F(StudiesTest, EachLevelOfEachStudyAddsItsShare)
{
    using Server::Player;
    map.Place(farm, {3, -2});
    for (int32_t i = 0; i < 10; ++i) map.Place(wheat, {i, -5});
    // Sixteen rounds of twelve hours make 192 hours. Studies 27 and 28 are measured on the worship
    // that comes of it, and a share of nothing would prove nothing.
    for (int32_t i = 0; i < 16; ++i) // a devout land
    {
        ZCommonFunction::Send(C2F_ConsecrateTemple{});
        ZCommonFunction::Send(C2F_SettimgBishop{.state = 2});
        driver.SkipHours(12);
    }
    const auto reputation = [](Player& lord) { return lord.profile->reputation; };
    const auto experience = [](Player& lord) { return static_cast<int32_t>(lord.Get<Server::Heroes>().heroes[0].exp); };
    const auto learn = [](Player& lord)
    {
        ZModel::HeroData& hero = lord.Get<Server::Heroes>().heroes[0];
        Raise(lord, Server::ExperienceGiven{Taught::Hero, hero.id, 1000});
    };
    // Maps the id of a study to the way its effect is measured. Each entry measures anew when
    // called, so the same one serves before the study and after each level.
    const std::map<int32_t, std::function<int32_t()>> figures = {
        {1, [] { return Crop(); }},
        {2, [] { return Output(6039); }},
        {3, [] { return Output(6029); }},
        {4, [] { return Output(6025); }},
        {5, [&] { return Attack(20001); }},
        {6, [&] { return Attack(20002); }},
        {7, [&] { return Attack(20003); }},
        {8, [&] { return Attack(20004); }},
        {9, [&] { return Attack(20005); }},
        {26,
         [&]
         {
             // A share of a single grant of 5 is mostly a fraction: 3 percent is 0.15. Over forty
             // grants, 200 in all, it comes to 6, which shows only if the fractions are kept from
             // one grant to the next.
             const auto visit = [](Player& lord) { Server::GrantReputation(lord, 5); };
             int32_t sum = 0;
             for (int32_t i = 0; i < 40; ++i) sum += Gained(reputation, visit);
             return sum;
         }},
        {27, [] { return Temples::WorshipOf().yield; }},
        {28, [] { return Temples::WorshipOf().price; }},
        {29, [] { return static_cast<int32_t>(std::sqrt(City().mUserData.territory)) / 2; }}, // of a square
        {30, [&] { return Hero()->troopsNumble; }},
        {31, [&] { return Gained(experience, learn); }},
    };
    constexpr int32_t study = 4; // the kind of work that shells end at once
    int32_t plain = 0;
    // The walk relies on the order of the table. The rows of a study stand together with level 0
    // first, where the plain figure is measured, and the levels rise by one, since each further
    // row asks for one upgrade.
    for (const TechnologyProperty& row : TechnologyAsset::Instance().ProList)
    {
        ASSERT_TRUE(figures.contains(row.skill_id)) << row.name;
        if (row.lv == 0) plain = figures.at(row.skill_id)();
        if (row.lv == 0) continue;
        ZCommonFunction::Send(C2F_UpLevelTechnology{.proId = row.skill_id});
        driver.Step(0.1f);
        // Ends the study that the request before it began, so that one has to be handled first;
        // hence the step between them.
        ZCommonFunction::Send(C2F_SpeedUpImmediatelyFinish{.type = study, .proId = row.skill_id});
        driver.Step(0.3f);
        // The text decides how the number is meant. With a plain figure of 1000, a 5 with a
        // percent sign adds 50, and without one it adds 5.
        const bool isShare = row.describe.ends_with("%。");
        const float more = isShare ? static_cast<float>(plain) * row.get_item / 100 : row.get_item;
        const bool isPrice = row.skill_id == 28;
        // The level's number counts from the plain figure, not from the level before. Fractions
        // round up: 5 percent of 1010 is 50.5, so 1061 is expected, or 959 for the price, which
        // falls.
        EXPECT_EQ(figures.at(row.skill_id)(), plain + (isPrice ? -1 : 1) * static_cast<int32_t>(std::ceil(more)))
            << row.name << row.lv;
    }
}

TEST_F(StudiesTest, EachLevelOfTheAcademysStudiesIsFeltInEachWorkshop)
{
    constexpr int32_t yield = 201, pace = 202, thrift = 203;
    for (buildingProperty row : buildingAsset::Instance().ProList)
    {
        if (row.skills_add_id != yield) continue;
        DataHaveBuildingInfo::Building workshop;
        workshop.build_id = row.ID32();
        const BuildingRules rules(workshop);
        // Each entry is written so that better means greater. Work time and inputs should shrink,
        // so they are negated.
        const std::pair<int32_t, std::function<int32_t()>> gains[] = {
            {yield, [&] { return Yields::OutputOf({}, row); }},
            {pace, [&] { return -rules.WorkTime(); }},
            {thrift, [&]
             {
                 int32_t sum = 0;
                 for (const IdNum& input : rules.Inputs()) sum -= input.num;
                 return sum;
             }}};
        for (const auto& [study, gain] : gains)
        {
            // Without inputs the sum stays 0 at each layer, and the check for a rise could not be
            // met.
            if (study == thrift && row.yield_need_res.empty()) continue;
            // A reference into the player's own records, so raising it below is what the rules
            // see, without any request.
            int32_t& layer = RoleManager::Instance().mDataResearchSkills.Get(study).layer = 0;
            // The figure is taken again after each layer, so each one has to beat the layer just
            // before it and not merely the start.
            for (int32_t before = gain(); layer < study_skillAsset::Instance().GetProperty(study).layer;
                 before = gain())
            {
                ++layer;
                EXPECT_GT(gain(), before) << row.name << ' ' << study << ' ' << layer;
            }
            // Back to nothing, so that this study doesn't colour the figures of the next one.
            layer = 0;
        }
    }
}

TEST_F(StudiesTest, TheCardOfAStudyShowsItsNextLevelWhileThePointerStays)
{
    constexpr int32_t academy = 4;
    driver.Open("BuildingBarracksPanel", {academy});
    driver.Step(0.5f);
    Press("BuildingBarracksPanel", {"F_SoldierItem[0]/S_ZaoButton"});
    driver.Step(0.5f);
    const std::string first = Card();
    ASSERT_THAT(first, testing::HasSubstr("Lv1"));
    // Nothing is pressed between the two readings, so the card has to change by itself once the
    // level is reached.
    DriverCommands::Run(driver, "skip 10");
    driver.Step(1);
    EXPECT_THAT(Card(), testing::HasSubstr("Lv2")) << first;
}

TEST_F(StudiesTest, TheCardOfAHallNamesTheSoldiersThatItsNextLevelBrings)
{
    for (const Soldier_DrillProperty& drill : Soldier_DrillAsset::Instance().ProList)
        for (const auto [hall, level] : drill.need_build)
        {
            // The card of a hall tells of the level after its own, so a soldier who needs level 3
            // is looked for at level 2. A need of level 1 has no such card, and other nations'
            // soldiers don't belong to this lord.
            if (drill.nation != City().mUserData.nationId || level < 2) continue;
            HoveringHintManager::Instance().OnHoveringBuildins(true, hall, level - 1);
            driver.Step(0.1f);
            EXPECT_THAT(Card(), testing::HasSubstr(drill.name)) << hall << " " << level;
        }
}

TEST_F(StudiesTest, TheTalentsOfAPageAddUpOneAfterTheOther)
{
    OnServer([](Server::Player& lord) { lord.profile->exploit = 150'000; });
    // State 0 learns and state 1 forgets. A refusal shows in the returned number of talents, which
    // then stays as it was.
    const auto change = [this](int32_t talent, int32_t state)
    {
        ZCommonFunction::Send(C2F_StudyForgetTalent{.proId = talent, .state = state});
        driver.Step(0.3f);
        return City().TalentList.size();
    };
    EXPECT_EQ(change(108, 0), 0) << "the best comes last";
    // In the order of the pages: a talent of type 1 adds to the first of these, type 4 to the
    // last.
    const int32_t HeroInfo::* const raised[] = {&HeroInfo::othStrength, &HeroInfo::othCommand,
                                                &HeroInfo::othIntelligence, &HeroInfo::othCorporeity};
    std::array<int32_t, 4> sums{};
    for (const Talent_DataProperty& row : Talent_DataAsset::Instance().ProList)
    {
        change(row.ID32(), 0);
        const auto page = static_cast<size_t>(row.type - 1);
        sums[page] += row.val;
        // Whole-number division drops the rest, so a sum of 7 gives 350 / 100 = 3 and the full 72
        // gives 36. The sum is scaled as a whole, as rounding each talent by itself would lose
        // more.
        EXPECT_EQ((*Hero()).*raised[page], 50 * sums[page] / 100) << row.name;
    }
    EXPECT_EQ(sums, (std::array{72, 72, 72, 72}));
    // 32 is the count with everything learned, so nothing was forgotten here. Talent 108 is the
    // last of its page and can go.
    EXPECT_EQ(change(101, 1), 32) << "others rest on it";
    EXPECT_EQ(change(108, 1), 31);
}
