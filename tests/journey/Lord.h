/*
 * Plays the town from the end of the settler's time to level 21, one chapter method for each
 * level. The chapters must run in order: the first clears hasChest, which switches CollectTaxes to
 * the longer visit, and later ones use roads, houses and workshops of earlier ones. Improve,
 * Gather, RaiseTerritory and LiveUntil all wait by calling CollectTaxes, which lets people in,
 * cooks and takes what is due. That visit and its parts Spend and Cook are virtual, so a derived
 * class can change what happens in all these waits.
 */
#pragma once

#include "city/models/MountObject.h"
#include "city/neighbours/Deal.h"
#include "common/map/IsometricUtil.h"
#include "config/tables/BuildingTables.h"
#include "engine/controls/Canvas.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "server/rules/city/Territory.h"
#include "tests/journey/Settler.h"

/// The settler goes on by the tasks alone. He comes by every five minutes, takes what his town yields, lets people in,
/// and has meals cooked. His third street lies at -16; workshops and fields stand in the west, behind a lane at -8.
class Lord : public Settler
{
public:
    // Kept by name because they are built in one chapter and used in another: the barracks are
    // built in BuildsAPalace and first started in TrainsHisFoot.
    static constexpr Vector2Int ironworks{-23, -14}, smithy{18, -18}, barracks{-10, -14}, paperMill{-10, -2};
    // The order counts: this class only starts the first, in CrossesTheRiver, while PlantsTea
    // builds and starts the other two.
    const Cells looms{{7, 5}, {13, 5}, {-19, -2}};
    // The order counts here too, as BuysPorcelain raises just the first four to level 5.
    const Cells west{{-5, -10}, {-7, -10}, {-5, -13}, {-7, -13}, {-1, -17}, {-3, -17}, {-5, -17}, {-7, -17}};
    const Cells east{{6, -17}, {8, -17}, {10, -17}, {12, -17}, {8, -14}, {10, -14}, {12, -14}, {14, -14}};

    // Both corners belong to it, and first must be the lower one in x and y, or the result is
    // empty. It goes row by row: {-20, 0} to {-12, 1} gives 9 * 2 = 18 cells.
    static Cells Block(Vector2Int first, Vector2Int last)
    {
        Cells cells;
        for (int32_t j = first.y; j <= last.y; ++j)
            for (int32_t i = first.x; i <= last.x; ++i) cells.push_back({i, j});
        return cells;
    }

    // ---- Each visit

    static constexpr float aMoment = 1.5f; // seconds: the server answers, and a level's last task is celebrated

    void CollectTaxes() override
    {
        if (hasChest) return Settler::CollectTaxes(); // his first ten levels
        Spend(5.1);
        driver.Rest(aMoment);
        // A new level ends the visit early, before anything else is touched.
        if (HasRisen()) return;
        Cook();
        // What the signs bring is booked as taxes. The heading then goes back to hunts for
        // whatever comes in until the next visit.
        account.From("taxes");
        AnswerSigns();
        driver.Rest(aMoment);
        account.From("hunts");
    }
    virtual void Spend(double minutes) { LetPeopleInFor(minutes); }
    void LetPeopleInFor(double minutes)
    {
        constexpr float nextOnes = 40.5f; // seconds
        // Counts in whole rounds, so it can run over by part of one: 5.1 minutes are 306 seconds,
        // which takes 8 rounds or 324 seconds.
        for (double left = minutes * 60; left > 0; left -= nextOnes)
        {
            // While that control is shown nobody is let in, so the rest of the time is waited out
            // in one go and the method returns.
            const bool wantToCome = !IsShown("MainUIPanel/F_Del");
            wantToCome ? driver.Rest(nextOnes) : Wait(left / 60);
            LeaveBattleAlone();
            if (HasRisen() || !wantToCome) return;
            driver.Press("MainUIPanel/F_PeopleBtn");
        }
    }
    virtual void Cook() { CookAt(mill, 0); }
    /// Two batches of that recipe, when little of it is left.
    void CookAt(Vector2Int mill, int recipe)
    {
        // Does nothing while 200 of the dish are left, or with less than 400 of item 10001 in
        // store. Recipe 0 makes item 10009, recipe 1 item 10010.
        if (Holdings::Of(10009 + recipe) >= 200 || Holdings::Of(10001) < 400) return;
        Touch(mill);
        const std::string order = fmt::format("MillPanel/F_Recipe[{}]/S_RecruitButton", recipe);
        // The order button stands twice in the list, which makes the two batches.
        Press({"BuildInfoPanel/F_InfoBtn", order, order, "MillPanel/F_CloseButton"});
        Leave();
    }
    /// Taxes, crops and goods: whatever has a sign that isn't grey.
    void AnswerSigns()
    {
        constexpr float aFrame = 0.03f;
        map.Look({-2, -4});  // from there, all can be seen
        driver.Rest(aFrame); // signs come out from under the main screen's panels
        const auto isDue = [](const MountObject& sign)
        { return sign.Object().IsActive() && sign.Icon->colour == Colour{}; };
        // Handles, not plain pointers: a tap can remove other signs too, and a handle to one that
        // is gone gives null instead of dangling.
        std::vector<Handle<MountObject>> signs;
        for (MountObject* each : Scene::Active().GetAll<MountObject>())
            if (isDue(*each)) signs.emplace_back(each);
        for (const Handle<MountObject>& each : signs)
        {
            if (HasRisen()) return;
            if (!each.Get() || !isDue(*each)) continue; // one tap takes from all of a kind
            const Vector2 sign = each->Icon->Object().WorldPosition().Flat();
            // The view moves only if the sign lies outside it or a control covers it; the tap
            // would otherwise hit that control.
            if (!IsometricUtil::View().Contains(sign) || !Canvas::FindAt(Camera::Main()->WorldToScreen(sign)).empty())
                map.Look(MapCommonMethod::WroldToCell(sign));
            // Worked out again here, since the camera may just have moved.
            Input::Press(0, Camera::Main()->WorldToScreen(sign));
            // Press and release need a frame between them for the game to notice the tap.
            driver.Rest(aFrame);
            Input::Release(0);
            driver.Rest(0.3f);
            driver.Rest(aFrame); // when the touched one goes, the others are back a frame later
        }
        Leave();
    }

    // ---- What he builds

    void Improve(const Cells& wanted, int32_t level)
    {
        // The last of a house's rows tells its level: for level 3 the loop goes on until that row
        // is at least 6003.
        constexpr int firstRow = 6000;
        // Finishes one house before it turns to the next. The visits count for each house alone,
        // and a raise uses up one just as a wait does.
        for (const Vector2Int house : wanted)
            for (int visits = 0; !HasRisen() && CityDriver::Rows(house).back() < firstRow + level; ++visits)
            {
                // A failed ASSERT returns from this method only; the chapter that called it goes
                // on.
                ASSERT_LT(visits, 10) << "nobody moves in at " << house.x << " " << house.y;
                for (const IdNum& part :
                     buildingAsset::Instance().GetProperty(CityDriver::Rows(house).back()).up_lv_res)
                    if (part.id == Price::gold) Save(part.num, "better houses");
                if (HasRisen()) return;
                Touch(house);
                Press({"BuildInfoPanel/F_PeopleLvBtn"});
                const bool isFull = IsShown("HouseUpLevelPanel");
                if (isFull) Press({"HouseUpLevelPanel/F_LvButton"});
                Leave();
                account.WaitFor("tenants");
                // Time passes only if the house wasn't full. After a raise the next step is tried
                // at once.
                if (!isFull) CollectTaxes();
                account.WaitFor("");
            }
    }
    void Start(Vector2Int workshop) { Use(workshop, "F_YieldBtn"); }
    void Gather(int32_t item, int32_t count)
    {
        account.WaitFor("goods " + std::to_string(item));
        // Costs no time if there is enough already. Otherwise he gets up to 30 visits.
        for (int visits = 0; Holdings::Of(item) < count && !HasRisen(); ++visits)
        {
            ASSERT_LT(visits, 30) << "he never has " << count << " of " << item;
            CollectTaxes();
        }
        account.WaitFor("");
    }
    void LiveUntil(int32_t level)
    {
        // Ends with the new level or after 20 visits. RiseTo is called in both cases and takes it
        // from there.
        for (int visits = 0; visits < 20 && !HasRisen(); ++visits)
        {
            account.WaitFor(OpenTasks());
            CollectTaxes();
        }
        account.WaitFor("");
        RiseTo(level);
    }
    // The city's panel lies over the map, so it goes first.
    void CloseNeighbours() { Press({"CityMapInfoPanel/F_CloseButton", "CityMapPanel/F_CloseButton"}); }
    void SendGift(std::string_view city, std::string_view goods)
    {
        Visit(city);
        Press({"CityMapInfoPanel/F_GiveButton"});
        PressIn("GiveGiftPanel/F_item", goods, "S_GoodsBtn", "S_GoodsBtn");
        Press({"SecondTimeConfirmPanel/F_ConButton", "GiveGiftPanel/F_CloseButton"});
        CloseNeighbours();
    }
    // The offer is the name of a line in the panel, such as F_Exit[2] or F_Import[0]. Inside this
    // class the method hides the type of the same name, which has to be written ::Deal.
    void Deal(std::string_view offer, std::string_view count)
    {
        Visit("洛阳");
        account.From("other");
        Press({"CityMapInfoPanel/F_TradeButton"});
        driver.Type(fmt::format("TradingPostPanel/{}/S_EnterInputFields", offer), std::string(count));
        Press({fmt::format("TradingPostPanel/{}/S_StateButton", offer), "SecondTimeConfirmPanel/F_ConButton",
               "TradingPostPanel/F_CloseButton"});
        // A deal can complete the level's last task. The panels are then left as they are.
        driver.Rest(aMoment);
        if (!HasRisen()) CloseNeighbours();
    }

    // ---- Heroes and the territory

    /// The balls that came with his first hero.
    void TeachesHisHero()
    {
        driver.Open("HeroAttInfoPanel");
        Press({"HeroAttInfoPanel/F_AttInfoObj[0]/F_Line[3]/S_Button", "TempBagShopPanel/F_ItemObj[0]",
               "UseItemNumblePanel/F_MaxBtn", "UseItemNumblePanel/F_YesBtn", "HeroAttInfoPanel/F_CloseButton"});
    }
    /// Raises the buildings of the first era by a level at a time, the town centre first, and all others together.
    void RaiseTerritory(int32_t reputation)
    {
        struct Hall
        {
            // The name in the list of buildings, and the panel that opens for it. The id is the
            // one by which the server knows its level.
            std::string first, second;
            int32_t id;
        };
        const Hall centre{"城镇中心", "TownCenterInfoPanel", 1};
        // Several share a panel, so an open panel alone doesn't prove that the right building was
        // chosen. That is why raise reads the title too.
        const Hall others[] = {{"步兵营地", "BuildingBarracksPanel", 2},  {"城防哨所", "CityDefensePostPanel", 3},
                               {"农场", "TownCenterInfoPanel", 5},        {"林场", "TownCenterInfoPanel", 7},
                               {"粮仓", "TownCenterInfoPanel", 8},        {"酒馆", "BuildingTavernInfoPanel", 10},
                               {"百工院", "BuildingBarracksPanel", 4},    {"采石矿场", "TownCenterInfoPanel", 6},
                               {"弓兵营地", "BuildingBarracksPanel", 16}, {"仓库群", "TownCenterInfoPanel", 24}};
        const auto isFamous = [&] { return CityManage::Instance().mUserData.reputation >= reputation; };
        const auto raise = [&](const Hall& hall, int32_t level)
        {
            // Acts only on a building exactly one level below, so one that is ahead or has fallen
            // behind is passed over.
            if (Server::BuildingLevel(driver.Player(), hall.id) != level - 1) return;
            // The gold put by grows with the square: 1200 for level 2, 4800 for level 4.
            Save(300 * level * level, "the territory");
            if (HasRisen()) return;
            Open("F_NzButton", "F_NZScrollView", hall.first);
            if (Read(hall.second + "/F_NameLvText") == fmt::format("{} Lv{}", hall.first, level - 1))
                Press({hall.second + "/F_UpLvButton"});
            Press({hall.second + "/F_CloseButton"});
        };
        // Goes up to level 8 at most, and stops as soon as the reputation is reached, even between
        // two halls.
        for (int32_t level = 2; !isFamous() && !HasRisen(); ++level)
        {
            ASSERT_LT(level, 9) << "his reputation never reaches " << reputation;
            // Whole numbers, so level 2 gives 4 / 5 + 1 = 1 visit, level 5 gives 6 and level 8
            // gives 13.
            const int32_t visits = level * level / 5 + 1; // until such a work is done
            raise(centre, level);
            account.WaitFor("the town centre");
            // The centre's work gets its full time before the others are begun.
            for (int i = 0; i < visits; ++i) CollectTaxes();
            for (const Hall& hall : others)
                if (!HasRisen() && !isFamous()) raise(hall, level);
            account.WaitFor("the territory's halls");
            for (int i = 0; i < visits && !isFamous(); ++i) CollectTaxes();
            account.WaitFor("");
        }
    }

    // ---- Level by level. The next chapter comes behind the last, and into the list of the test below

    void BuildsAPalace()
    {
        // From here on CollectTaxes is the visit of this class and no longer the settler's.
        hasChest = false;
        map.Zoom(8);
        Build("药铺", {{3, -8}});
        LayRoad({{4, -13}, {4, -16}});
        Build("巡捕房", {{6, -14}});
        Build("水井", {{3, -14}});
        Improve(houses, 2);
        Build("饭馆", {{5, -5}});
        Improve(houses, 3);
        // The street and the lane at -12 come before the things that stand along them.
        LayRoad({{3, -16}, {-8, -16}});
        Build("普通民居", west);
        LayRoad({{-9, -12}, {-24, -12}});
        Build("瞭望塔", {{-12, -13}});
        Build("巡捕房", {{-14, -13}});
        Build("药铺", {{-16, -13}});
        Build("步兵营", {barracks});
        Build("梅树", {{-16, -7}, {-16, -8}, {-16, -9}, {-16, -10}});
        Build("宫殿", {{-12, -8}});
        LiveUntil(11);
    }
    void MakesPaper()
    {
        LayRoad({{-8, -1}, {-8, -9}});
        LayRoad({{-9, -4}, {-21, -4}});
        Build("苎麻园", {{-13, -2}});
        Build("苎麻地", Block({-20, 0}, {-12, 1}));
        Build("造纸坊", {paperMill});
        Build("花坛", Block({-6, -6}, {-2, -6}));
        Build("梅树", {{-1, -6}});
        Improve(west, 2);
        Improve(west, 3);
        // Gathered before the mill is started, so that the work doesn't begin with an empty store.
        Gather(10021, 4);
        Start(paperMill);
        LiveUntil(12);
    }
    void BefriendsLuoyang()
    {
        LayRoad({{5, -16}, {16, -16}});
        Build("普通民居", east);
        SendGift("洛阳", "石料（急需）");
        // The gift gets three visits, about a quarter of an hour, before he asks for the treaty.
        for (int visits = 0; visits < 3; ++visits) CollectTaxes();
        Visit("洛阳");
        Press({"CityMapInfoPanel/F_DiplomacyButton", "SecondTimeConfirmPanel/F_ConButton"});
        CloseNeighbours();
        Build("衙门", {{-19, -14}});
        TeachesHisHero();
        LiveUntil(13);
    }
    void SmeltsIron()
    {
        Build("祠堂", {{2, -18}});
        Build("农庄", {{-16, -2}});
        Build("麦田", Block({-20, 2}, {-12, 3}));
        Build("炼铁炉", {ironworks});
        RaiseTerritory(60);
        LiveUntil(14);
    }
    void CrossesTheRiver()
    {
        LayRoad({{11, 1}, {11, 8}});
        LayRoad({{10, 4}, {9, 4}});
        Start(looms[0]);
        Build("高级民居", {{-6, -8}});
        Improve(houses, 4);
        // Not done with Build, since the bridge has to be turned before it is set down. The gold
        // is saved first, and the tap comes after the turn.
        Save(Find("5格石桥").gold);
        map.Look({10, 16});
        Choose("5格石桥");
        Press({"BuildingItemPanel/F_RotateBtn"});
        map.Tap({10, 16});
        Press({"BuildingItemPanel/F_ConfirmButton", "BuildingItemPanel/F_CloseBtn"});
        LiveUntil(15);
    }
    void FeedsChangan()
    {
        Build("水井", {{13, -17}});
        Build("水田", Block({-23, -9}, {-17, -5}));
        // One level for the whole row at a time, so no house is at 3 before all have reached 2.
        for (const int32_t level : {2, 3, 4}) Improve(east, level);
        Improve(west, 4);
        Gather(10017, 500);
        SendGift("长安", "稻米（急需）");
        LiveUntil(16);
    }
    void PlantsTea()
    {
        Build("织坊", {looms[1], looms[2]});
        Start(looms[1]);
        Start(looms[2]);
        Build("苎麻地", Block({-16, -5}, {-9, -5}));
        Build("茶园", {{9, 8}});
        RaiseTerritory(150);
        LiveUntil(17);
    }
    void TrainsHisFoot()
    {
        Build("瓷器店", {{3, -4}});
        Start(barracks);
        LiveUntil(18);
    }
    void OpensATradingPost()
    {
        Build("铁矿", {{-22, -17}, {-21, -17}, {-20, -17}, {-19, -17}});
        // Started only now that the mines beside it stand, though the furnace was built in
        // SmeltsIron.
        Start(ironworks);
        LayRoad({{17, -16}, {22, -16}});
        Build("瞭望塔", {{21, -17}});
        Build("洛阳", {{16, -14}});
        Deal("F_Exit[2]", "1000");                                   // stone, of which he has plenty
        // Keeps 50 for himself: with 350 in store he sells 300. He must hold more than 50 for this
        // to be a sale.
        Deal("F_Exit[1]", std::to_string(Holdings::Of(10018) - 50)); // cloth that nobody wears
        Build("兵器坊", {smithy});
        Gather(10030, 20);
        Start(smithy);
        Build("桑园", {{23, -14}});
        LiveUntil(19);
    }
    void SellsWheat()
    {
        Build("印刷坊", {{-2, 11}});
        Deal("F_Exit[0]", "1000"); // more than he is asked for
        Press({"MainUIPanel/F_ShiDaiButton", "EraEvolutionPanel/F_AdvanceButton", "EraEvolutionPanel/F_CloseButton"});
        LiveUntil(20);
    }
    void BuysPorcelain()
    {
        Improve(houses, 5);
        Improve({west.begin(), west.begin() + 4}, 5);
        GivesSoldiers(1); // the bowmen join the foot
        // Asks the game's own rule for the price instead of fixing a sum here. The 200 must match
        // the count typed in the deal that follows.
        Save(::Deal{.itemId = 10020, .num = 200}.Gold());
        Deal("F_Import[0]", "200");
        LiveUntil(21);
    }
};
