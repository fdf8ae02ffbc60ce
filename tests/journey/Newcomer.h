#pragma once

#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "city/construction/BuildMenu.h"
#include "common/map/MapCommonMethod.h"
#include "engine/drawing/Camera.h"
#include "tests/tasks/Guided.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

/// What a player does with his finger. He knows of the game what it shows him; only his waits are skipped.
class Newcomer : public testing::Test
{
protected:
    using Cells = std::vector<Vector2Int>;

    static bool IsShown(std::string_view control) { return WindowControls::IsShown(control); }
    static std::string Read(std::string_view control) { return WindowControls::Read(WindowControls::Find(control)); }

    void Press(std::initializer_list<std::string_view> controls)
    {
        for (const std::string_view control : controls)
        {
            driver.Press(control);
            driver.Step(0.2f); // for the server's answer
        }
    }
    /// In a list, the button of the row that has this text.
    void PressIn(std::string_view list, std::string_view text, std::string_view label, std::string_view button)
    {
        int row = 0;
        while (Read(fmt::format("{}[{}]/{}", list, row, label)) != text) ++row; // throws behind the last
        Press({fmt::format("{}[{}]/{}", list, row, button)});
    }
    /// A button of the main screen's shelves.
    void Open(std::string_view tab, std::string_view shelf, std::string_view name)
    {
        driver.Press(fmt::format("MainUIPanel/{}", tab));
        PressIn(fmt::format("MainUIPanel/{}", shelf), name, "S_Button", "S_Button");
    }
    void Wait(double minutes)
    {
        driver.SkipHours(minutes / 60);
        driver.Step(1);
    }

    // ---- Building

    /// From a cell of bare ground on along the green lines.
    void LayRoad(const Cells& cells)
    {
        map.Look(cells.front());
        driver.Press("MainUIPanel/F_WayBtn");
        for (const Vector2Int cell : cells) map.Tap(cell);
        driver.Press("ConstructionStatePanel/F_BackBtn");
    }
    /// Picks it in the menu, which shows it on the map.
    void Choose(std::string_view building)
    {
        constexpr int32_t tabs = 12;
        driver.Press("MainUIPanel/F_BuildBtn");
        for (int32_t tab = 1; tab <= tabs; ++tab)
        {
            const auto items = BuildMenu::ItemsOf(tab);
            const auto item = std::ranges::find(items, building, BuildMenu::NameOf);
            if (item == items.end()) continue;
            driver.Press(fmt::format("BuildingItemPanel/Tab{}/S_SelectTypeBtn", tab));
            chosen = fmt::format("BuildingItemPanel/F_Item[{}]/S_Button", item - items.begin());
            return driver.Press(chosen);
        }
        FAIL() << "the menu has no " << building;
    }
    void Build(std::string_view building, const Cells& cells)
    {
        map.Look(cells.front());
        Choose(building);
        for (const Vector2Int cell : cells)
        {
            if (!IsShown("BuildingItemPanel/F_ConfirmButton")) driver.Press(chosen);
            const bool takesATap = Read("BuildingItemPanel/F_MoveTxts").starts_with("点击地面可直接创建");
            const std::string before = CityDriver::Tell(cell);
            map.Tap(cell);
            if (!takesATap) driver.Press("BuildingItemPanel/F_ConfirmButton");
            EXPECT_NE(CityDriver::Tell(cell), before) << building << " at " << cell.x << " " << cell.y;
        }
        driver.Press("BuildingItemPanel/F_CloseBtn");
    }
    void LetPeopleIn(int times)
    {
        while (times-- > 0 && !HasRisen())
        {
            driver.Step(3.2f);
            if (!HasRisen()) driver.Press("MainUIPanel/F_PeopleBtn");
        }
    }

    // ---- Work

    /// Opens the bar with a building's buttons.
    void Touch(Vector2Int cell)
    {
        map.Look(cell);
        map.Tap(cell);
    }
    void Leave()
    {
        if (IsShown("BuildInfoPanel") && !HasRisen()) Touch(meadow);
    }
    void Use(Vector2Int cell, std::string_view button)
    {
        Touch(cell);
        Press({fmt::format("BuildInfoPanel/{}", button)});
        driver.Step(1.5f); // it may have been a level's last task
        Leave();
    }
    /// The coin over a house.
    void TapSignOver(Vector2Int cell)
    {
        map.Look(cell);
        driver.Tap(Camera::Main()->WorldToScreen(MapCommonMethod::CellToWrold(cell) + Vector2{0, 0.7f}));
    }

    // ---- Rising

    /// The window that tells of a new level stands before all others.
    static bool HasRisen() { return IsShown("UpgradePanel"); }
    /// The tasks are done: he takes the reward, and does what the guide says.
    void RiseTo(int32_t level)
    {
        for (int seconds = 0; seconds < 5 && !HasRisen(); ++seconds) driver.Step(1);
        ASSERT_TRUE(HasRisen()) << "level " << level << " waits for " << OpenTasks();
        ASSERT_EQ(Read("UpgradePanel/F_Level"), std::to_string(level));
        Press({"UpgradePanel/F_NextButton", "ChapterPanel/F_Back"});
        FollowGuide(driver);
        if (IsShown("BuildingItemPanel")) driver.Press("BuildingItemPanel/F_CloseBtn");
    }
    static std::string OpenTasks()
    {
        std::string open;
        for (const auto& [name, value] : WindowControls::List(WindowControls::FindWindow("MainUIPanel")))
            if (name.starts_with("F_TaskBuildingObj") && name.ends_with("S_NameText")) open += value + " ";
        return open;
    }

    static constexpr Vector2Int meadow{22, -10}; // where nothing is built

    Driver driver;
    CityDriver map{driver};

private:
    std::string chosen;
};
