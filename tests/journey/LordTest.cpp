/*
 * Plays a game from level 10 up to 45, mostly through the game's own screens, one chapter a level.
 * A chapter here builds, drills or trades what the level's tasks ask for, and ends by waiting for
 * the next level through LiveUntil or DrillsUntil. The test at the end runs the chapters from a
 * table indexed by level and keeps a checkpoint after each, so a later run can start in the
 * middle. They share one city: later chapters look up houses, camps and mills that earlier ones
 * left, so their order matters.
 */
#include "protocol/C2F_BuildTemple.h"
#include "protocol/C2F_ConsecrateTemple.h"
#include "tests/journey/Governor.h"

namespace
{
/// From the 26th level on he has craftsmen, soldiers and better houses, and takes Chang'an in the end.
class LordTest : public Governor
{
public:
    // ---- A city of craftsmen and soldiers

    /// His own, the oldest first.
    static Cells All(std::string_view building)
    {
        // Keyed by id, so the order doesn't depend on the container's. Buildings without a shown
        // grid point are left out, which can make the list shorter than what he owns.
        std::map<int64_t, Vector2Int> found;
        for (const auto& [id, own] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
            if (const auto* row = buildingAsset::Instance().Find(own->build_id); row && row->name == building)
                if (const GridPointPtr at = BuildGridManager::Instance().GetShown(id))
                    found.emplace(id, MapCommonMethod::WroldToCell(at->world));
        const auto places = found | std::views::values;
        return {places.begin(), places.end()};
    }
    // The one with the lowest id. at() throws if none of that name is shown, so the building must
    // stand first.
    static Vector2Int Where(std::string_view building) { return All(building).at(0); }
    /// Each mill has its own dish: the first cooks for common people, the next for better houses.
    void Cook() override
    {
        // The dish is the mill's place in All's order: three mills cook 0, 1 and 2. A new mill
        // with a higher id gets the next number and leaves the others' dishes as they were.
        int recipe = 0;
        for (const Vector2Int kitchen : All("磨坊")) CookAt(kitchen, recipe++);
    }

    void CarvesJade()
    {
        Recruits();
        Recruits();
        BuildNear("玉器坊", {4, -22});
        GuardAll();
        LiveUntil(27);
    }
    void WidensHisLand()
    {
        Sleeps();
        Recruits(1);
        driver.Step(1);
        const Vector2Int home{driver.Player().profile->x, driver.Player().profile->y};
        // [0] doesn't check, so a bishop must be in the list by now.
        const int64_t bishop = CityManage::Instance().mBishopDBInfoList[0]->id;
        // One temple on either side of his home, at x + 2 and x - 2. They are asked for by
        // message, not by a button, and the short steps let the server answer before the result is
        // looked up.
        for (const int side : {2, -2})
        {
            ZCommonFunction::Send(C2F_BuildTemple{.x = home.x + side, .y = home.y, .bId = bishop});
            driver.Step(0.3f);
            CollectTaxes();
            for (int i = 0; i < 3; ++i)
            {
                Save(2000);
                // Looked up afresh each round, as Save may have let much time pass. Null means the
                // request came to nothing, and the throw ends the chapter before the id is read.
                const auto temple = CityManage::Instance().GetTempleNull(home.x + side, home.y);
                if (!temple) throw std::runtime_error("no temple");
                ZCommonFunction::Send(C2F_ConsecrateTemple{.templeId = temple->templeId});
                driver.Step(0.3f);
            }
        }
        Cells halls;
        for (int i = 0; i < 2; ++i)
        {
            const Vector2Int place = PlaceFor("高级民居", {17, -28});
            Beside("柳树", 8, place, 2);
            halls.push_back(BuildNear("高级民居", place));
        }
        GuardAll();
        ImproveAll(halls, 2);
        BuildNear("佛塔", {8, -22});
        LiveUntil(28);
    }
    void FindsAnAlly()
    {
        DrillsFor(400);
        LayRoad({{29, -44}, {44, -44}});
        for (int i = 0; i < 4; ++i) BuildNear("仓库", {44, -40});
        // The inner call runs first: the garden is built, and the trees then go beside the cell it
        // returns.
        Beside("漆树", 24, BuildNear("漆树园", {34, -46}));
        BuildNear("漆器坊", {30, -38});
        BuildNear("戏台", {8, -22});
        GuardAll();
        Befriends("洛阳", 103, "小麦（急需）", 80, "F_AllianceButton");
        Musters(400);
        LiveUntil(29);
    }
    void TradesWithThree()
    {
        Befriends("长安", 102, "稻米（急需）", 60, "F_DiplomacyButton");
        RaiseTerritory(500);
        LiveUntil(30);
    }
    void BeginsTheTerrace()
    {
        Sleeps();
        DrillsFor(500);
        BuildNear("铜雀台", {-8, 22});
        LiveUntil(31);
    }
    void FillsTheCity()
    {
        BuildNear("磨坊", {8, -22});
        Musters(500, true);
        for (const Cells& street : {upper, lower, houses}) ImproveAll(street, 6);
        LiveUntil(32);
    }
    void EntersTheThirdEra()
    {
        RaiseTerritory(800);
        Press({"MainUIPanel/F_ShiDaiButton", "EraEvolutionPanel/F_AdvanceButton", "EraEvolutionPanel/F_CloseButton"});
        LiveUntil(33);
    }

    // ---- Better houses, and the Great Wall

    /// Drills in all his camps of that kind what a task asks for. They would go on for ever.
    void Drills(std::string_view camp)
    {
        // Tasks are searched for the soldiers, not the camp: "骑兵营" becomes "骑兵". Without a "营"
        // find gives npos, and the whole name is kept.
        const std::string_view soldiers = camp.substr(0, camp.find("营"));
        account.WaitFor(camp);
        for (const Vector2Int each : All(camp)) Start(each);
        // OpenTasks leaves out finished tasks, so the name vanishes from it once there are enough
        // soldiers. If no open task has the name, the camps are stopped again at once. He goes
        // round at most 20 times before it throws.
        for (int visits = 0; !HasRisen() && OpenTasks().find(soldiers) != std::string::npos; ++visits)
        {
            if (visits == 20) throw std::runtime_error(fmt::format("{} never has enough", camp));
            CollectTaxes();
        }
        account.WaitFor("");
        StopAll(camp);
    }
    void StopAll(std::string_view camp)
    {
        for (const Vector2Int each : All(camp)) Stop(each);
    }
    void DrillsUntil(int32_t level, std::string_view camp)
    {
        Drills(camp);
        LiveUntil(level);
        StopAll(camp); // it may have been the last task
    }
    /// With pavilions and gardens, in a park west of his second quarter.
    void Adorns(std::string_view what, size_t count)
    {
        // Candidates lie two cells apart, j from -34 to -54 and i from -2 to -26: 11 rows of 13,
        // or 143 cells. The row at -34 is used first.
        Cells park;
        for (int32_t j = -34; j > -56; j -= 2)
            for (int32_t i = -2; i > -28; i -= 2) park.push_back({i, j});
        // Taken cells drop out, so a later call carries on where an earlier one ended. At least
        // count cells must remain, or resize would fill up with default ones.
        park = Free(what, park);
        park.resize(count);
        Build(what, park);
    }
    void HiresAcrobats()
    {
        Sleeps();
        Serve("杂技院", {{8, -6}, {2, -40}, {30, -42}});
        for (int i = 0; i < 2; ++i) BuildNear("骑兵营", {14, -10});
        GuardAll();
        DrillsUntil(34, "骑兵营");
    }
    void AdornsAPark()
    {
        BuildNear("戏班", {8, -22});
        Serve("针灸馆", {{1, -8}, {18, -45}});
        Adorns("凉亭", 5);
        LiveUntil(35);
    }
    const Cells gardens{{20, -34}, {22, -34}, {24, -34}, {26, -34}, {21, -37}}; // around his ponds
    void LaysAFoundation()
    {
        DrillsFor(700);
        LayRoad({{-3, 13}, {10, 13}}); // clay and wood for better houses
        const Vector2Int pit = BuildNear("黏土坑", {1, 11}), loggers = BuildNear("伐木场", {7, 11});
        Beside("木林", 20, loggers);
        for (const Vector2Int each : {pit, loggers}) Start(each);
        Build("瓷器店", {{14, -39}});
        BuildNear("磨坊", {8, -22});
        BuildNear("黄鹤楼", {0, 22});
        // The whole group is taken to one level before the next level begins.
        for (const int32_t level : {7, 8, 9, 10}) ImproveAll(gardens, level);
        LiveUntil(36);
    }
    void GoesOutside()
    {
        Sleeps();
        Musters(700, true);
        BuildNear("投石营", {14, -10});
        GuardAll();
        Start(Where("投石营"));
        constexpr Vector2Int ruin{-3, 149};
        constexpr int stages = 10;
        // The gold he saves grows with the stage: 500 for the first, 5000 for the tenth. A new
        // level ends the loop early, since Press does nothing while its card is up.
        for (int stage = 1; stage <= stages && !HasRisen(); ++stage)
        {
            Save(500 * stage, "the wall");
            FindWorkers(100);
            Touch(ruin);
            Press({"BuildInfoPanel/F_WonderBtn", "WonderUpLevelPanel/F_LvButton"});
            Leave();
            account.WaitFor("the wall");
            // Stages 5 and 10 leave no remainder, so those two go to the taxes and the other eight
            // to waiting.
            stage % 5 > 0 ? Spend(2.1) : CollectTaxes(); // he stays by it until it is done
            account.WaitFor("");
        }
        Touch(ruin);
        Press({"BuildInfoPanel/F_EnterDefBtn"});
        // Going out and coming back change the screen, so he waits for each to be there before he
        // goes on.
        driver.WaitFor("OutsideTheCityPanel/F_BackBtn");
        driver.Press("OutsideTheCityPanel/F_BackBtn");
        driver.WaitFor("MainUIPanel");
        DrillsUntil(37, "投石营");
    }
    void PlantsGardens()
    {
        Adorns("水榭", 3);
        // Build lets a tenth of the cells fail, in whole numbers: one of these twelve, but none of
        // the three above.
        Adorns("花园", 12);
        DrillsUntil(38, "骑兵营");
    }
    void RaisesTallHouses()
    {
        Sleeps();
        BuildNear("乐坊", {30, -36});
        BuildNear("弓兵营", {14, -10});
        GuardAll();
        for (const int32_t level : {11, 12, 13, 14}) ImproveAll(gardens, level);
        DrillsUntil(39, "弓兵营");
    }
    void FillsHisHalls()
    {
        const Vector2Int quarry = BuildNear("玉石场", {34, -38});
        Beside("泥土地", 12, quarry);
        GuardAll();
        Start(quarry);
        Build("漆器店", {{14, -41}});
        Build("绸缎庄", {{16, -41}});
        LayRoad({{29, -45}, {29, -48}, {9, -48}});
        const Vector2Int hall{18, -50};
        Build("高级民居", {hall});
        Build("凉亭", {{21, -50}});
        GuardAll();
        // They were built as "高级民居" and bear another name since they were improved, so All needs
        // the one that fits their present level. The new hall still has its first name and is
        // added by its cell.
        Cells halls = All("富户宅"); // his two of the second level
        halls.push_back(hall);
        for (const int32_t level : {2, 3, 4, 5, 6}) ImproveAll(halls, level);
        DrillsUntil(40, "弓兵营");
    }
    void TradesWithSix()
    {
        Sleeps();
        // Choose doesn't save up as Build does, so the gold has to be there first.
        Save(2000);
        map.Look({-24, -50});
        Choose("城墙");
        // One choice of the card serves both taps, which mark the two ends along j = -50.
        for (const int32_t i : {-24, -4}) map.Tap({i, -50});
        driver.Press("BuildingItemPanel/F_CloseBtn");
        // The gifts to all three cities travel at the same time, and the tax rounds fill the wait.
        // Dealing with one city after the other would add up the journeys.
        SendGifts("襄阳", 104, "食盐（急需）", 60);
        SendGifts("成都", 108, "食盐（急需）", 60);
        SendGifts("幽州", 107, "小麦（急需）", 60);
        for (int visits = 0; visits < 2; ++visits) CollectTaxes(); // they are on their way
        Befriends("襄阳", 104, "食盐（急需）", 60, "F_DiplomacyButton");
        Befriends("成都", 108, "食盐（急需）", 60, "F_DiplomacyButton");
        Befriends("幽州", 107, "小麦（急需）", 60, "F_DiplomacyButton");
        LiveUntil(41);
    }
    void LightsTheHouses()
    {
        DrillsFor(700);
        for (int i = 0; i < 3; ++i) BuildNear("仓库", {44, -40});
        constexpr Vector2Int third{25, 12};
        LaysOutAQuarter(third);
        // Build gets only what Free leaves of the lower row. The upper row isn't built here, so
        // its houses must stand once LaysOutAQuarter is done. The same offset goes to each call,
        // which keeps the quarter's layout together.
        Cells street = Moved(upper, third), more = Free("普通民居", Moved(lower, third));
        Build("普通民居", more);
        Build("水井", Moved({{16, -45}}, third));
        street.insert(street.end(), more.begin(), more.end());
        for (const int32_t level : {2, 3}) ImproveAll(street, level);
        Musters(700);
        for (const int32_t level : {4, 5}) ImproveAll(street, level);
        LiveUntil(42);
    }
    void InheritsHisHalls()
    {
        BuildNear("戏班", {18, -40});
        BuildNear("戏台", {18, -40});
        GuardAll();
        // The camp drills while he works on the halls, which leaves less to wait for in
        // DrillsUntil.
        Start(Where("投石营"));
        // Collected once, before the loop: a further level may change the name that All looks for,
        // but the cells stay the same.
        const Cells halls = All("学士府"); // of the sixth level
        for (const int32_t level : {7, 8, 9}) ImproveAll(halls, level);
        DrillsUntil(43, "投石营");
    }
    void Flourishes()
    {
        Sleeps();
        DrillsUntil(44, "骑兵营");
    }
    void TakesChangan()
    {
        for (int i = 0; i < 2; ++i) BuildNear("戏台", {30, -42});
        Drills("步兵营");
        Visit("长安");
        Press({"CityMapInfoPanel/F_BattleButton"});
        // He takes slot 0 each time. A confirmed troop has to leave the list so that the next
        // moves up, and the loop ends when nobody is left to send.
        while (IsShown("ExpeditionCityPanel/F_SoldierImage[0]"))
            Press({"ExpeditionCityPanel/F_SoldierImage[0]", "BeltSoldierPanel/F_ConfirmButton"});
        Press({"ExpeditionCityPanel/F_AttButton"});
        driver.WaitFor("PlaceInSoldierPanel");
        for (int seconds = 0; seconds < 240 && !IsShown("CombatEndPanel"); ++seconds) driver.Step(1);
        // An EXPECT lets him leave the battlefield even after a defeat. The test sees the failure
        // afterwards and keeps no checkpoint.
        EXPECT_EQ(Read("CombatEndPanel/F_StateText"), "大获全胜");
        driver.Press("CombatEndPanel/F_Back");
        driver.WaitFor("MainUIPanel");
        LiveUntil(45);
    }
};
} // namespace

TEST_F(LordTest, RisesByHisTasksAlone)
{
    using Story = LordTest;
    // The chapter at index i starts at level 10 + i: CarvesJade, at 16, begins at 26 and ends at
    // 27. Leaving one out or putting one in shifts all behind it. Pointers to inherited chapters
    // convert to LordTest's own type, so one table can hold them.
    constexpr void (Story::* chapters[])() = {
        &Story::BuildsAPalace,     &Story::MakesPaper,      &Story::BefriendsLuoyang,  &Story::SmeltsIron,
        &Story::CrossesTheRiver,   &Story::FeedsChangan,    &Story::PlantsTea,         &Story::TrainsHisFoot,
        &Story::OpensATradingPost, &Story::SellsWheat,      &Story::BuysPorcelain,     &Story::HearsTheBells,
        &Story::PlantsFlowers,     &Story::SailsToYangzhou, &Story::ClosesNoDoor,      &Story::TeachesAll,
        &Story::CarvesJade,        &Story::WidensHisLand,   &Story::FindsAnAlly,       &Story::TradesWithThree,
        &Story::BeginsTheTerrace,  &Story::FillsTheCity,    &Story::EntersTheThirdEra, &Story::HiresAcrobats,
        &Story::AdornsAPark,       &Story::LaysAFoundation, &Story::GoesOutside,       &Story::PlantsGardens,
        &Story::RaisesTallHouses,  &Story::FillsHisHalls,   &Story::TradesWithSix,     &Story::LightsTheHouses,
        &Story::InheritsHisHalls,  &Story::Flourishes,      &Story::TakesChangan};
    constexpr int32_t first = 10, usualEnd = 15; // the rest takes minutes under the sanitizers
    Checkpoint::Resume(driver);
    // Level gives 0 when nothing is kept, and max turns that into 10. A checkpoint of level 20
    // goes on with chapters[10].
    int32_t level = std::max(first, Checkpoint::Level());
    if (Checkpoint::Level() == 0)
    {
        ASSERT_NO_FATAL_FAILURE(RisesToLevel10());
        Checkpoint::Keep(driver, level);
    }
    else
    {
        // The fixture is new though the game isn't: its flag would send him again to the chest he
        // emptied before the checkpoint.
        hasChest = false;
        account.Begin();
    }
    // Any value of WHOLE_JOURNEY, even an empty one, sets the end to 10 + 35 = 45. Without it five
    // chapters are played from the start, up to level 15.
    const int32_t end = getenv("WHOLE_JOURNEY") ? first + static_cast<int32_t>(std::size(chapters)) : usualEnd;
    while (level < end)
    {
        Play<Story>({chapters[level - first]});
        // A fatal failure in Play returns only from Play, so it has to be asked for here. Failed
        // expectations count too.
        if (HasFailure()) return;
        // Kept under the level just reached, and only after a chapter without failures, so a
        // failed chapter is played again from its start.
        Checkpoint::Keep(driver, ++level);
    }
}
