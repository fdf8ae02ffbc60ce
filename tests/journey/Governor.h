/*
 * Plays a town from level 21 to 26 by pressing the game's own controls, and reads the client's
 * managers and the server's records to decide what to press. The chapters at the end run in order,
 * since later ones raise houses and use roads that earlier ones laid. Time passes mostly in
 * CollectTaxes, whose share of waiting goes through Spend and so sends the heroes out as well. The
 * loops in between build, raise or wait until their goal is met, and break off when HasRisen
 * reports a new level, so that a chapter can go on to LiveUntil.
 */
#pragma once

#include "city/buildings/Coverage.h"
#include "city/buildings/Site.h"
#include "city/grid/GridDataHandler.h"
#include "city/grid/SceneEditorManager.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_HeroMoveTargetPos.h"
#include "records/saves/Neighbours.h"
#include "save/PlayerRecords.h"
#include "server/rules/city/Soldiers.h"
#include "tests/journey/Lord.h"
#include "world/MarchType.h"

/// From the 21st level on the lord builds a second quarter in the south, around a spine at 15. His heroes go out, and
/// his soldiers are drilled.
class Governor : public Lord
{
public:
    // Houses on both sides of the street at y = -36. LaysOutAQuarter builds them and ImproveAll
    // finds them again by the same cells, so a change here moves both.
    const Cells upper{{18, -34}, {20, -34}, {22, -34}, {10, -34}, {8, -34}, {24, -34}, {26, -34},
                      {6, -34},  {21, -37}, {10, -37}, {23, -37}, {8, -37}, {25, -37}, {6, -37}};
    // The same for the street at y = -44. PlantsFlowers builds these, a chapter after the street
    // itself.
    const Cells lower{{21, -42}, {10, -42}, {23, -42}, {8, -42}, {25, -42},
                      {6, -42},  {12, -42}, {22, -45}, {8, -45}, {6, -45}};

    // TileIsUse alone doesn't settle it: each cell of the footprint must also be without a point
    // whose id is above zero. One such point among several in a cell is enough to refuse the
    // place.
    static bool IsFree(int32_t row, Vector2 place)
    {
        const SceneEditorManager& grid = SceneEditorManager::Instance();
        const auto holdsTree = [&](Vector2 cell)
        { return std::ranges::any_of(grid.FindOneCellData(cell), [](const auto& point) { return point->id > 0; }); };
        return !grid.TileIsUse(row, place) && std::ranges::none_of(CityGrid::Footprint(row, place), holdsTree);
    }
    /// The free place by a road that is nearest.
    static Vector2Int PlaceFor(std::string_view building, Vector2Int near)
    {
        // The name must be one that Find knows, as its row is used unchecked.
        const buildingProperty& row = *Find(building).row;
        // A square of 91 by 91 cells with the wanted one in its middle. Nothing farther off is
        // tried.
        Cells places = Block({near.x - 45, near.y - 45}, {near.x + 45, near.y + 45});
        // The squared distance is enough for sorting: a cell 3 across and 4 up counts 25, one 5
        // across and 1 up counts 26.
        const auto distance = [&](Vector2Int cell)
        { return (cell.x - near.x) * (cell.x - near.x) + (cell.y - near.y) * (cell.y - near.y); };
        // Cells equally far away keep the order of Block, lower y first and then lower x, so the
        // same town gives the same place on each run.
        std::ranges::stable_sort(places, {}, distance);
        for (const Vector2Int cell : places)
            if (const Vector2 place = MapCommonMethod::CellToWrold(cell);
                IsFree(row.ID32(), place) && Site::TouchesRoad(place, row))
                return cell;
        // Thrown rather than returned, so callers can use the result without a check.
        throw std::invalid_argument(fmt::format("no place for {}", building));
    }
    // The list comes by value, so the caller's own cells stay whole. What is left keeps its order.
    static Cells Free(std::string_view building, Cells cells)
    {
        const int32_t row = Find(building).row->ID32();
        std::erase_if(cells, [&](Vector2Int cell) { return !IsFree(row, MapCommonMethod::CellToWrold(cell)); });
        return cells;
    }
    // Returns where it really came to stand, which may be some way from the wish. Callers need
    // that cell to start a workshop or to lay fields around it.
    Vector2Int BuildNear(std::string_view building, Vector2Int near)
    {
        const Vector2Int place = PlaceFor(building, near);
        Build(building, {place});
        // The next search reads the grid, so the new building has to be there first. Otherwise a
        // second call with the same wish could choose the same cell.
        driver.Step(aMoment);
        return place;
    }
    // A cell can hold several points, so each id is tried until one belongs to a house. The result
    // is a reference to the live record; callers ask anew after each wait instead of keeping it.
    static const DataHaveBuildingInfo::House& HouseAt(Vector2Int cell)
    {
        for (const GridPointPtr& point :
             SceneEditorManager::Instance().FindOneCellData(MapCommonMethod::CellToWrold(cell)))
            if (const auto house = RoleManager::Instance().mHaveHouserInfo.mHouses->Get(point->id)) return *house;
        throw std::invalid_argument(fmt::format("no house at {} {}", cell.x, cell.y));
    }
    // Looked up anew on each call, because a house that rises gets another build_id and with it
    // another row. ImproveAll sees its own progress that way.
    static const buildingProperty& RowAt(Vector2Int house)
    {
        return buildingAsset::Instance().GetProperty(HouseAt(house).build_id);
    }
    /// On each visit he raises those that are full.
    void ImproveAll(Cells wanted, int32_t level)
    {
        // A pass raises a house by one step at most, then a visit goes by for people to move in.
        // There are up to 12 such waits; if houses are still left after the 13th pass, it throws.
        for (int visits = 0; !HasRisen(); ++visits)
        {
            for (const Vector2Int house : wanted)
            {
                const buildingProperty& row = RowAt(house);
                // Skips a house that is high enough, or that has fewer people than its row asks
                // for. The latter stays in the list for the next pass.
                if (row.brothers_type >= level || HouseAt(house).people_count < row.get_people) continue;
                // Gold and goods are got in different ways, and getting them can take several
                // visits. That is why HasRisen is asked again right after.
                for (const IdNum& part : row.up_lv_res)
                    part.id == Price::gold ? Save(part.num, "better houses") : Gather(part.id, part.num);
                if (HasRisen()) return;
                Touch(house);
                Press({"BuildInfoPanel/F_PeopleLvBtn"});
                // If the panel doesn't open, nothing is pressed and the house gets another try on
                // the next pass.
                if (IsShown("HouseUpLevelPanel") && !HasRisen()) Press({"HouseUpLevelPanel/F_LvButton"});
                Leave();
            }
            // Works on the method's own copy of the cells, so upper and lower remain complete for
            // later chapters.
            std::erase_if(wanted, [&](Vector2Int house) { return RowAt(house).brothers_type >= level; });
            if (wanted.empty()) return;
            constexpr int mostVisits = 12;
            // The list can't be empty here, as that case has just returned. The first house left
            // stands for the others in the message.
            if (const auto& left = HouseAt(wanted[0]); visits == mostVisits)
                throw std::runtime_error(fmt::format("{} people stay at {} {}, for need {}", left.people_count,
                                                     wanted[0].x, wanted[0].y, left.lackHouseEeedId));
            // A raised house has a new row, and that one may need a guard which the old one did
            // not.
            GuardAll();
            account.WaitFor("tenants");
            CollectTaxes();
            account.WaitFor("");
        }
    }
    /// Builds what the signs over his buildings ask for.
    void GuardAll()
    {
        using Building = DataHaveBuildingInfo::Building;
        // Ties the building to put up to the column that asks for it and the flag that answers, so
        // one loop serves all three kinds.
        struct Guard
        {
            const char* name;
            int32_t buildingProperty::* isNeeded;
            // A flag that is set counts as a need already met, whatever the member's name
            // suggests: the search passes over such a building.
            bool Building::* isThere;
        };
        constexpr Guard guards[] = {{"瞭望塔", &buildingProperty::need_tower, &Building::isNeedTower},
                                    {"巡捕房", &buildingProperty::need_watchtower, &Building::isNeedWatchtower},
                                    {"药铺", &buildingProperty::need_pharmacy, &Building::isNeedPharmacy}};
        // Up to six of a kind in one call. Each round searches afresh, since one guard may serve
        // several buildings at once.
        for (const Guard& guard : guards)
            for (int built = 0; built < 6 && !HasRisen(); ++built)
            {
                // Each match overwrites the one before, so the last building found is served
                // first. One that has no point on the grid is left out.
                std::optional<Vector2Int> place;
                for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
                    if (const auto* row = buildingAsset::Instance().Find(building->build_id);
                        row && !((*building).*guard.isThere) &&
                        (row->*guard.isNeeded == 1 || building->isHaveFire || building->isHaveThief ||
                         building->isHavePlague))
                        if (const GridPointPtr at = BuildGridManager::Instance().GetShown(id))
                            place = MapCommonMethod::WroldToCell(at->world);
                // Ends the rounds for this kind only; the next kind still gets its turn.
                if (!place) break;
                BuildNear(guard.name, *place);
                // Gives the flags time to change. If the search came too soon, it would find the
                // same building and put a second guard beside it.
                driver.Step(3);
            }
    }
    /// Three hours are an evening. He goes on with the next day's hunts.
    void Sleeps()
    {
        // The day's 24 hours less the three of the evening. The account takes minutes, so it is
        // told 21 * 60 = 1260.
        constexpr double hours = 21;
        driver.SkipHours(hours);
        account.Skip(hours * 60);
        driver.Step(3);
    }
    // Goes by the level, not by what stands: it is true from 21 on, even before the quarter is
    // laid out. Below that, the overrides here leave everything to Lord.
    static bool HasASecondQuarter() { return CityManage::Instance().mUserData.lv > 20; }
    // Lord::CollectTaxes asks for 5.1 minutes. From level 21 on these become two spells of 2.55,
    // with orders for the heroes before each.
    void Spend(double minutes) override
    {
        if (!HasASecondQuarter()) return Lord::Spend(minutes);
        for (int i = 0; i < 2 && !HasRisen(); ++i) // a hunt takes half of the time
        {
            SendOutHeroes();
            Lord::Spend(minutes / 2);
        }
    }
    // Silent from level 21 on, because SendOutHeroes then gives the orders from within Spend.
    void SendHunting() override
    {
        if (!HasASecondQuarter()) Lord::SendHunting();
    }
    // Adds a second round of signs to Lord's visit and then starts what stands idle. The account
    // goes back to hunts in between, the heading under which Lord's visit ends too.
    void CollectTaxes() override
    {
        Lord::CollectTaxes();
        if (!HasASecondQuarter()) return;
        account.From("taxes");
        AnswerSigns(); // those that he touched while the goods of others still came in
        account.From("hunts");
        StartsNewWorkshops();
    }

    // ---- Heroes

    bool mayHunt = true;
    /// Those who are home hunt what half of their men can beat, as long as the day's hunts last, and then visit his
    /// nearest neighbour, for the reputation. All but the first only hunt until they have learnt it.
    void SendOutHeroes()
    {
        constexpr int64_t neighbour = 9001;
        // These are the server's own records, so the men counted are the ones it knows of, not
        // what the client last showed.
        const auto& heroes = driver.Player().Get<Server::Heroes>().heroes;
        for (const auto& hero : heroes)
        {
            if (HeroState{hero.state} != HeroState::InCityIdle) continue;
            int32_t men = 0;
            for (const auto& stack : hero.soldierList) men += stack.numble;
            // The smaller of two bounds. With 280 men at level 3 it is min(4, 3) = 3; with 69 men
            // it is 0, and he pays a visit instead.
            const int32_t prey = std::min(men / 70, hero.lv); // each has fifty men more than the one before
            // The first hero is told by his address, which works because the loop runs over
            // references into the same list.
            const bool learns = &hero == &heroes[0] || hero.lv < 2;
            if (mayHunt && learns && prey > 0 && Server::HuntsLeft(driver.Player()) > 0)
            {
                // Sent before the order, so that he is seen to before he leaves.
                if (hero.curHp < hero.totalHp) ZCommonFunction::Send(C2S_SLGAddHeroHpMp{.type = 1, .heroId = hero.id});
                Order(hero.id, MarchType::WorldAttMon, prey);
            }
            else
                Order(hero.id, MarchType::PayAVisit, 0, neighbour);
        }
        // Lets the orders go through before the waiting starts.
        driver.Step(0.3f);
    }
    // Sends the message itself instead of going through panels. What target means depends on the
    // errand: for a hunt it is the prey's level, while a visit leaves it 0 and names the lord.
    static void Order(int64_t hero, MarchType errand, int64_t target, int64_t lord = 0)
    {
        ZCommonFunction::Send(C2F_HeroMoveTargetPos{
            .heroId = hero, .type = static_cast<int32_t>(errand), .cityId = target, .playerUid = lord});
    }

    // ---- The city

    /// Those that nobody has started yet. They go on by themselves, whatever runs out.
    void StartsNewWorkshops()
    {
        // Collected first and started afterwards: Start lets the game run on, and that could
        // change the map of buildings while it is being walked.
        Cells idle;
        for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
            if (const auto* row = buildingAsset::Instance().Find(building->build_id);
                row && row->type == BuildingType::Building && row->yield_time > 0 && building->startTime == 0)
                if (const GridPointPtr at = BuildGridManager::Instance().GetShown(id))
                    idle.push_back(MapCommonMethod::WroldToCell(at->world));
        for (const Vector2Int cell : idle) Start(cell);
    }
    /// Unless it is at work already.
    void Start(Vector2Int workshop)
    {
        // This Start hides the one in Lord, which isn't virtual. Lord's own chapters therefore
        // keep using theirs, and only calls from this class come here.
        if (HasRisen()) return;
        Touch(workshop);
        if (IsShown("BuildInfoPanel/F_YieldBtn")) Press({"BuildInfoPanel/F_YieldBtn"});
        driver.Step(aMoment);
        Leave();
    }
    // Copes with a workshop that is running, has finished or is idle, as each button after the
    // first is pressed only if it is shown.
    void Stop(Vector2Int workshop)
    {
        Touch(workshop);
        Press({"BuildInfoPanel/F_InfoBtn"});
        if (IsShown("BuildCommonPanel/F_AbandonBtn")) // it has just finished
            Press({"BuildCommonPanel/F_AbandonBtn"});
        if (IsShown("BuildCommonPanel/F_StopBtn"))
            Press({"BuildCommonPanel/F_StopBtn", "SecondTimeConfirmPanel/F_ConButton"});
        // Confirming may have closed the panel already, so it is asked for once more.
        if (IsShown("BuildCommonPanel")) Press({"BuildCommonPanel/F_CloseButton"});
        Leave();
    }
    // Orders from the first row of the camp's list. What the men cost must be in store by then,
    // which DrillsFor sees to.
    void Drill(std::string_view camp, int32_t men)
    {
        Open("F_NzButton", "F_NZScrollView", camp);
        Press({"BuildingBarracksPanel/F_SoldierItem[0]/S_ZaoButton"});
        driver.Type("TrainSoldiersPanel/Input", std::to_string(men));
        Press({"TrainSoldiersPanel/F_OkButton", "BuildingBarracksPanel/F_CloseButton"});
    }

    /// For the houses that it doesn't reach yet.
    void Serve(std::string_view facility, const Cells& places)
    {
        const int32_t row = Find(facility).row->ID32();
        // Gives some house out of reach, or nothing when all that are on the grid are served. It
        // is asked again after each building, since one facility can cover many houses.
        const auto lacking = [&]
        {
            std::optional<Vector2Int> found;
            RoleManager::Instance().mHaveHouserInfo.mHouses->Each(
                [&](const auto& house)
                {
                    if (!Coverage::OfCity().IsMeet(house.id, house.build_id, row))
                        if (const GridPointPtr at = BuildGridManager::Instance().GetShown(house.id))
                            found = MapCommonMethod::WroldToCell(at->world);
                });
            return found;
        };
        // The planned places come first, and only as many as are needed. Each is where a search
        // begins, not a fixed cell.
        for (const Vector2Int place : places)
            if (lacking() && !HasRisen()) BuildNear(facility, place);
        // Up to four more, each right by a house that still lacks it. If that isn't enough, the
        // method ends without complaint.
        for (int more = 0; more < 4 && lacking() && !HasRisen(); ++more)
        {
            // The loop's condition has just found one and no time has passed since, so the value
            // is there.
            const Vector2Int house = *lacking();
            BuildNear(facility, house);
        }
    }
    // Counts the men of all heroes, at home or away. Those that no hero leads yet come from
    // SoldiersOf, and the two together are what he has.
    int32_t Led()
    {
        int32_t all = 0;
        for (const auto& hero : driver.Player().Get<Server::Heroes>().heroes)
            for (const auto& stack : hero.soldierList) all += stack.numble;
        return all;
    }
    /// Orders as many as his heroes lack.
    void DrillsFor(int32_t men)
    {
        if (Led() >= men) return;
        // One piece of the item for each man: of 200 wanted, with 120 led and 30 waiting, 50 are
        // missing.
        Gather(10033, men - Led() - Server::SoldiersOf(driver.Player(), 20001));
        // Reckoned again, because gathering takes time and the heroes may have lost men on hunts
        // meanwhile.
        if (!HasRisen()) Drill("步兵营地", men - Led() - Server::SoldiersOf(driver.Player(), 20001));
    }
    /// Once they are drilled, the hero takes them.
    void Musters(int32_t men, bool beginnersFirst = false)
    {
        mayHunt = false; // that would cost some of them
        // Waits until led and waiting men together are enough; handing them out comes afterwards.
        for (int visits = 0; Led() + Server::SoldiersOf(driver.Player(), 20001) < men && !HasRisen(); ++visits)
        {
            if (visits == 12) throw std::runtime_error("the soldiers never come");
            // Orders only when nothing is being drilled, or each visit would order the same men
            // again.
            if (CityManage::Instance().drillSoldierList.empty()) DrillsFor(men);
            account.WaitFor("soldiers");
            CollectTaxes();
        }
        mayHunt = true;
        account.WaitFor("soldiers");
        // Must come before the rows are numbered: GivesSoldiers goes by a hero's place in the
        // list.
        Press({"MainUIPanel/F_RoleOpenButton", "MainUIPanel/F_RoleCloseButton"}); // puts the list in order
        const auto& heroes = CityManage::Instance().mHeroInfoList;
        // Heroes of the same level must all stay in, which a plain map wouldn't allow. Levels 3
        // and 7 become -3 and -7, so 7 comes first; with beginnersFirst the sign stays and 3 does.
        std::multimap<int32_t, int> rows;
        for (int row = 0; row < std::ssize(heroes); ++row)
            rows.emplace(beginnersFirst ? heroes[row]->lv : -heroes[row]->lv, row);
        for (const auto& [rank, row] : rows)
        {
            if (Led() >= men || HasRisen()) break;
            while (HeroState{heroes[row]->state} != HeroState::InCityIdle) Wait(0.5);
            // Only a hero with room for more is given any, and the loop before this has waited
            // until he is home.
            if (HeroRules::PeopleOf(*heroes[row]) < heroes[row]->troopsNumble) GivesSoldiers(0, row);
        }
        account.WaitFor("");
        driver.Step(aMoment);
    }
    static int32_t GoodwillOf(int32_t city) { return RoleManager::Instance().mCitys->Citys.at(city)->relationValue; }
    /// As many as it takes to make a city as warm as that.
    void SendGifts(std::string_view city, int32_t id, std::string_view goods, int32_t goodwill)
    {
        Save(5000, city);
        // Reckons with 5 points a gift, and one gift to spare. From 42 to 60 it is 18 / 5 + 1 = 4
        // gifts, which makes 62; from 66 it is none.
        for (int gifts = (goodwill - GoodwillOf(id)) / 5 + 1; gifts > 0 && !HasRisen(); --gifts) SendGift(city, goods);
    }
    /// Sends gifts until a city is warm enough, and then an envoy.
    void Befriends(std::string_view city, int32_t id, std::string_view goods, int32_t goodwill, std::string_view errand)
    {
        // The goodwill must be above the mark, not just at it. After four rounds that weren't
        // enough, it throws.
        for (int rounds = 0; GoodwillOf(id) <= goodwill && !HasRisen(); ++rounds)
        {
            if (rounds == 4) throw std::runtime_error(fmt::format("{} stays cold", city));
            SendGifts(city, id, goods, goodwill);
            account.WaitFor(city);
            // Two visits pass before the goodwill is read again, so that the gifts can arrive.
            for (int visits = 0; visits < 2; ++visits) CollectTaxes();
            account.WaitFor("");
        }
        if (HasRisen()) return;
        Visit(city);
        // The errand is the name of a button in the city's panel, so the same steps serve
        // different requests.
        Press({fmt::format("CityMapInfoPanel/{}", errand), "SecondTimeConfirmPanel/F_ConButton"});
        CloseNeighbours();
    }

    /// Around a bazaar. The first of them is his second quarter.
    void LaysOutAQuarter(Vector2Int by = {})
    {
        // Each list of cells goes through here, so the whole plan can be laid elsewhere: moved by
        // {30, 0}, the bazaar at {15, -40} would stand at {45, -40}. Without an argument nothing
        // moves.
        const auto there = [by](Cells cells) { return Moved(std::move(cells), by); };
        // The spine comes before the streets that branch off on both sides of it, and all roads
        // come before the buildings.
        LayRoad(there({{15, -17}, {15, -30}, {15, -44}}));
        LayRoad(there({{16, -36}, {27, -36}}));
        LayRoad(there({{14, -36}, {5, -36}}));
        LayRoad(there({{16, -44}, {27, -44}}));
        LayRoad(there({{14, -44}, {5, -44}}));
        Build("水井", there({{16, -35}}));
        Build("集市", there({{15, -40}}));
        Build("饭馆", there({{16, -40}}));
        Build("瞭望塔", there({{12, -37}, {20, -45}}));
        Build("巡捕房", there({{19, -37}, {10, -45}}));
        Build("药铺", there({{12, -45}}));
        Build("祠堂", there({{13, -34}}));
        Build("布庄", there({{14, -40}}));
        // Houses come last, when the well, the bazaar and the guards stand already.
        Build("普通民居", there(upper));
    }
    static Cells Moved(Cells cells, Vector2Int by)
    {
        for (Vector2Int& cell : cells) cell = {cell.x + by.x, cell.y + by.y};
        return cells;
    }
    void WeavesMore()
    {
        LayRoad({{4, -36}, {4, -44}}); // both streets' ends, with room beyond
        LayRoad({{4, -45}, {4, -52}});
        LayRoad({{28, -36}, {28, -44}});
        // The same wish twice: the first one takes the nearest place, so the second goes to the
        // next.
        for (int i = 0; i < 2; ++i) BuildNear("仓库", {2, -48});
        // The garden is built first, as an argument, and the place it got becomes the middle of a
        // square of 15 by 15 cells for the fields.
        Beside("苎麻地", 70, BuildNear("苎麻园", {8, -48}), 7);
        for (int i = 0; i < 3; ++i) Start(BuildNear("织坊", {17, -50}));
        GuardAll();
    }
    /// What a farm or a furnace needs around it, away from roads.
    void Beside(std::string_view what, int count, Vector2Int works, int reach = 6)
    {
        Cells free = Free(what, Block({works.x - reach, works.y - reach}, {works.x + reach, works.y + reach}));
        const buildingProperty& row = *Find(what).row;
        // A cell by a road is given up even if it is free; PlaceFor looks for just such cells.
        std::erase_if(free,
                      [&](Vector2Int cell) { return Site::TouchesRoad(MapCommonMethod::CellToWrold(cell), row); });
        // Keeps the cell of the works and the eight around it clear.
        std::erase_if(free, [&](Vector2Int cell)
                      { return std::abs(cell.x - works.x) < 2 && std::abs(cell.y - works.y) < 2; });
        // Takes the first cells in Block's order, not the nearest, and makes do with fewer when
        // there isn't room for the full count.
        free.resize(std::min(free.size(), static_cast<size_t>(count)));
        Build(what, free);
    }
    void HearsTheBells()
    {
        Stop(barracks); // it would take all idle people
        LayRoad({{-7, -5}, {0, -5}, {0, -7}});
        LaysOutAQuarter();
        LayRoad({{14, -20}, {3, -20}, {-8, -20}});
        const Vector2Int steelworks = BuildNear("炼钢坊", {8, -22});
        GuardAll();
        Start(steelworks);
        // Two calls, so that all houses reach 2 before the first goes on to 3.
        ImproveAll(upper, 2);
        ImproveAll(upper, 3);
        BuildNear("铜器坊", {12, -22});
        LiveUntil(22);
    }
    void PlantsFlowers()
    {
        Build("荷池", {{6, -39}, {8, -39}, {10, -39}, {21, -39}, {23, -39}});
        Build("凉亭", {{25, -39}, {12, -40}, {19, -40}, {27, -39}});
        ImproveAll(upper, 4);
        // This street is built up only after the upper houses have had their turn, so both don't
        // ask for gold at once.
        Build("普通民居", lower);
        Build("水井", {{16, -45}});
        ImproveAll(lower, 4);
        const Vector2Int copperworks = BuildNear("炼铜炉", {-22, -17});
        // The mines are there before the furnace is started.
        Beside("铜矿", 2, copperworks);
        GuardAll();
        Start(copperworks);
        BuildNear("佛寺", {-2, -22});
        GuardAll();
        LiveUntil(23);
    }
    void SailsToYangzhou()
    {
        WeavesMore();
        const Vector2Int camp = BuildNear("弓兵营", {-6, -22});
        GuardAll();
        Start(camp);
        Befriends("扬州", 105, "稻米（急需）", 60, "F_DiplomacyButton");
        ImproveAll(upper, 5);
        LiveUntil(24);
        // Stopped once the level is reached; left alone, the camp would go on taking idle people
        // as the barracks did.
        Stop(camp);
    }
    void ClosesNoDoor()
    {
        Sleeps();
        // Ordered early, so that the men are being drilled while he builds. Musters then waits for
        // what is still missing and hands them out.
        DrillsFor(200);
        GuardAll();
        // Asked for a second time, as the chapter that built them may have ended early. Houses
        // already at 4 are dropped in the first pass and cost nothing.
        ImproveAll(lower, 4);
        BuildNear("道宫", {-2, -22});
        Musters(200);
        LiveUntil(25);
    }
    void TeachesAll()
    {
        LayRoad({{5, -8}, {20, -8}}); // there is room between his quarters
        Serve("道观", {{-2, -5}, {9, -6}, {14, -45}});
        LayRoad({{29, -40}, {44, -40}});
        for (int i = 0; i < 2; ++i) BuildNear("仓库", {44, -40});
        BuildNear("文庙", {4, -22});
        RaiseTerritory(300);
        LiveUntil(26);
    }
};
