#pragma once

#include "tests/journey/Newcomer.h"

/// A player's first ten levels, chapter by chapter. His city: a street from -8 0 to 14 0, the highway that joins it at
/// -4 0, and a lane from 4 0 through the bazaar to a second street at -12.
class Settler : public Newcomer
{
protected:
    const Cells houses{{-6, -1}, {-4, -1}, {-2, -1}, {0, -1},   {2, -1},   {7, -1},  {9, -1},   {11, -1},
                       {13, -1}, {9, 2},   {1, -10}, {-1, -10}, {-3, -10}, {1, -13}, {-1, -13}, {-3, -13}};
    static constexpr Vector2Int field{1, 4}, mill{6, -10}, kiln{-2, 8};

    /// The wheat that he sowed at the second level is ripe by now; the next takes ten minutes.
    void Harvest()
    {
        if (!HasRisen()) Use(field, "F_HarvestBtn");
        for (int i = 0; i < 3 && !HasRisen(); ++i) CollectTaxes();
    }
    void Visit(std::string_view city)
    {
        Open("F_LDButton", "F_LDScrollView", "邻城");
        PressIn("CityMapPanel/F_Item", city, "S_Text", "S_Button");
    }

    void SettlesByARoad()
    {
        driver.SkipHours(34); // from one morning on, so the chest pays for one day, and signing in brings no other gold
        account.Begin();
        driver.EnterCity(true);
        driver.Press("ChapterPanel/F_Back");
        FollowGuide(driver);
        for (const int32_t i : {-8, 1, 14}) map.Tap({i, 0});
        driver.Press("ConstructionStatePanel/F_BackBtn");
        FollowGuide(driver); // to his first house
        driver.Press("BuildingItemPanel/F_CloseBtn");
        FollowGuide(driver);
        Build("普通民居", {{-4, -1}, {-2, -1}, {2, -1}});
        map.Look({0, 0}); // where the guide then builds the farm
        LetPeopleIn(2);
        RiseTo(2);
    }
    void SowsAndStores()
    {
        Cells fields;
        for (int32_t i = 0; i < 24; ++i) fields.push_back({i % 4, 4 + i / 4});
        Build("麦田", fields);
        LayRoad({{-4, 1}, {-4, 10}});
        Build("仓库", {{-2, 5}});
        RiseTo(3);
    }
    void GetsNeighbours()
    {
        account.From("gifts");
        Press({"MainUIPanel/SignIn/S_Button", "SignEveryDayPanel/F_GetButton", "SignEveryDayPanel/F_CloseButton"});
        account.From("hunts");
        Build("普通民居", {{-6, -1}, {7, -1}, {9, -1}, {11, -1}, {13, -1}, {9, 2}});
        LetPeopleIn(4);
        LayRoad({{4, -1}, {4, -12}});
        Build("集市", {{4, -5}});
        Build("祠堂", {{6, 2}});
        RiseTo(4);
    }
    /// What a red dot beside the main tasks tells of.
    void ClaimsTerritoryTasks(int ready)
    {
        account.From("gifts");
        Press({"MainUIPanel/F_TaskTypeBtnObj[1]", "MainUIPanel/F_TaskItem[0]/S_Button"});
        while (ready-- > 0) Press({"TaskPanel/F_OkBtn"});
        Press({"TaskPanel/F_CloseButton", "MainUIPanel/F_TaskTypeBtnObj[0]"});
        account.From("hunts");
    }
    void PutsOutFires()
    {
        Build("瞭望塔", {{-2, 2}, {16, 1}});
        Build("水井", {{-7, 1}, {10, 1}});
        Build("盐场", {{-12, 6}});
        RiseTo(5);
    }
    void BuildsABetterTown()
    {
        ClaimsTerritoryTasks(3);
        LayRoad({{3, -12}, {-8, -12}});
        Build("普通民居", Cells(houses.begin() + 10, houses.end()));
        LetPeopleIn(7); // only a full house can be raised
        Build("巡捕房", {{-5, 2}, {15, -1}});
        for (size_t i = 0; i < 10; ++i)
        {
            Save(200);
            Touch(houses[i]);
            Press({"BuildInfoPanel/F_PeopleLvBtn", "HouseUpLevelPanel/F_LvButton"});
            Leave();
        }
        LetPeopleIn(6);
        Build("仓库", {{-6, 7}});
        for (int i = 0; i < 3 && !HasRisen(); ++i) Harvest();
        RiseTo(6);
    }
    void WeavesAndGrinds()
    {
        Build("磨坊", {mill});
        while (Holdings::Of(10001) < 200) Harvest(); // wheat for a hundred meals
        Touch(mill);
        Press({"BuildInfoPanel/F_InfoBtn", "MillPanel/F_Recipe[0]/S_RecruitButton", "MillPanel/F_CloseButton"});
        Leave();
        Build("伐木场", {{13, 2}});
        Build("织坊", {{7, 5}});
        for (int i = 0; i < 2 && !HasRisen(); ++i) CollectTaxes(); // until they are cooked
        RiseTo(7);
    }
    void HealsTheSick()
    {
        Build("药铺", {{6, -12}});
        Build("布庄", {{3, -5}});
        for (int i = 0; i < 3 && !HasRisen(); ++i) CollectTaxes();
        RiseTo(8);
    }
    void GuardsAllAndTaxes()
    {
        Build("药铺", {{-9, 1}});
        Build("瞭望塔", {{3, -10}});
        LayRoad({{-10, 7}, {-10, 4}}); // to the salt
        Build("瞭望塔", {{-9, 3}});
        Build("税课司", {{-6, 10}});
        for (int i = 0; i < 6 && !HasRisen(); ++i) CollectTaxes();
        RiseTo(9);
    }
    void BringsWaterAndFiresPots()
    {
        Build("瓷窑", {kiln});
        Use(kiln, "F_YieldBtn");
        Save(Find("水车").gold + 300);
        map.Look({-8, 14});
        Choose("水车"); // comes to stand at the nearest bank
        Press({"BuildingItemPanel/F_ConfirmButton", "BuildingItemPanel/F_CloseBtn"});
        Choose("沟渠");
        for (const int32_t j : {2, 11, 7}) map.Tap({-8, j});
        driver.Press("BuildingItemPanel/F_CloseBtn");
        for (int visits = 0; visits < 7 && !HasRisen(); ++visits)
        {
            Wait(2);
            Use(kiln, "F_HarvestBtn");
        }
        RiseTo(10);
    }

    /// The cheapest guest of the tavern, on that tab: heroes come first, then bishops and merchants.
    void Recruits(int calling = 0)
    {
        const std::string tab = fmt::format("BuildingTavernInfoPanel/F_TypeBtnObj[{}]", calling);
        const auto his = [&](int who, std::string_view control)
        { return fmt::format("BuildingTavernInfoPanel/F_RoleItem[{}]/{}", who, control); };
        const auto fee = [&](int who)
        { return IsShown(his(who, "S_Fee")) ? NumberIn(Read(his(who, "S_Fee"))) : INT32_MAX; };
        Open("F_NzButton", "F_NZScrollView", "酒馆");
        if (calling > 0) Press({tab});
        const int cheapest = std::ranges::min({0, 1, 2}, {}, fee), price = fee(cheapest);
        driver.Press("BuildingTavernInfoPanel/F_CloseButton");
        Save(price);
        Open("F_NzButton", "F_NZScrollView", "酒馆");
        if (calling > 0) Press({tab});
        Press({his(cheapest, "S_ZaoButton"), "BuildingTavernInfoPanel/F_CloseButton"});
    }
    void FindsAHero()
    {
        Recruits();
        GivesSoldiers();
    }
    /// All that he can lead, of the first kind that the city has, for that place of his troops.
    void GivesSoldiers(int place = 0, int hero = 0)
    {
        const std::string order = fmt::format("MainUIPanel/F_RoleItem[{}]/S_PeiBingButton", hero);
        const std::string troops = fmt::format("AssignedSoldierPanel/F_TroopsContent[{}]", place);
        Press({"MainUIPanel/F_RoleOpenButton", order, "AssignedSoldierPanel/F_TroopsItem[0]", troops,
               "SoldierAssignedPanel/F_YesBtn", "AssignedSoldierPanel/F_YesBtn", "MainUIPanel/F_RoleCloseButton"});
    }

    void RisesToLevel10()
    {
        Play<Settler>({&Settler::SettlesByARoad, &Settler::SowsAndStores, &Settler::GetsNeighbours,
                       &Settler::FindsAHero, &Settler::PutsOutFires, &Settler::BuildsABetterTown,
                       &Settler::WeavesAndGrinds, &Settler::HealsTheSick, &Settler::GuardsAllAndTaxes,
                       &Settler::BringsWaterAndFiresPots});
        EXPECT_LT(account.Played(), 55) << "his first evening is over before he has a city to come back to";
    }
};
