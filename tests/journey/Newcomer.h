#pragma once

#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "city/buildings/Price.h"
#include "city/construction/BuildMenu.h"
#include "city/grid/BuildGridManager.h"
#include "common/map/MapCommonMethod.h"
#include "common/Requests.h"
#include "engine/drawing/Camera.h"
#include "engine/Failures.h"
#include "protocol/C2S_SLGAddHeroHpMp.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/world/Map.h"
#include "tests/journey/Account.h"
#include "tests/journey/Checkpoint.h"
#include "tests/tasks/Guided.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using WindowControls::Read;

/// What a player does with his finger. He knows of the game what it shows him; only his waits are skipped.
class Newcomer : public testing::Test
{
protected:
    using Cells = std::vector<Vector2Int>;

    static bool IsShown(std::string_view control) { return WindowControls::IsShown(control); }

    /// Unless a new level's card has come up in front of them.
    void Press(std::initializer_list<std::string_view> controls)
    {
        for (const std::string_view control : controls)
        {
            if (HasRisen()) return;
            driver.Press(control);
            driver.Step(0.2f); // for the server's answer
        }
    }
    /// In a list, the button of the row that has this text.
    void PressIn(std::string_view list, std::string_view text, std::string_view label, std::string_view button)
    {
        const auto isIt = [&](int row)
        {
            const std::string shown = Read(fmt::format("{}[{}]/{}", list, row, label)); // throws behind the last
            return shown == text || shown.starts_with(std::string(text) + "  ");        // an amount may follow
        };
        int row = 0;
        while (!isIt(row)) ++row;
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

    // ---- Money

    static int32_t NumberIn(std::string text)
    {
        std::erase(text, ',');
        return std::stoi(text.substr(std::min(text.size(), text.find_first_of("0123456789"))));
    }
    static int32_t Purse() { return CityManage::Instance().mUserData.gold; }
    /// He waits for it, and takes what the chest and the houses have for him.
    void Save(int64_t gold, std::string_view what = "gold")
    {
        constexpr int mostRounds = 100;
        account.WaitFor(what);
        for (int rounds = 0; Purse() < gold && !HasRisen(); ++rounds)
        {
            ASSERT_LT(rounds, mostRounds) << "he never gets " << gold;
            SendHunting();
            CollectTaxes();
            if (hasChest) EmptyChest();
        }
        account.WaitFor("");
    }
    bool IsHeroHome()
    {
        const auto& heroes = driver.Player().Get<Server::Heroes>().heroes;
        return !heroes.empty() && HeroState{heroes[0].state} == HeroState::InCityIdle;
    }
    void Heal()
    {
        const auto& hero = driver.Player().Get<Server::Heroes>().heroes[0];
        if (hero.curHp < hero.totalHp) ZCommonFunction::Send(C2S_SLGAddHeroHpMp{.type = 1, .heroId = hero.id});
        driver.Step(0.2f);
    }
    /// His hero, for the weakest prey: he has nobody to replace the fallen yet.
    virtual void SendHunting()
    {
        if (Server::HuntsLeft(driver.Player()) == 0 || !IsHeroHome()) return;
        Heal();
        Open("F_JsButton", "F_JSScrollView", "野怪");
        Press({"WildMonsterPanel/F_MonsterItem[0]/S_ZaoButton", "MarchPanel/F_SafariBtn"});
    }
    /// He is asked whether he wants to watch, for each of his heroes.
    void LeaveBattleAlone()
    {
        while (IsShown("CombatInfoPanel")) // he reads it first
            if (driver.Step(1); IsShown("CombatInfoPanel")) driver.Press("CombatInfoPanel/F_JingQeiDaoDaBtn");
    }
    virtual void CollectTaxes()
    {
        Wait(4);
        LeaveBattleAlone();
        account.From("taxes");
        auto& houses = RoleManager::Instance().mHaveHouserInfo.mHouses;
        std::vector<int64_t> due;
        houses->Each([&](const auto& house) { due.push_back(house.id); });
        for (const int64_t id : due) // from level 5 on, the first tap takes all
            if (const GridPointPtr house = BuildGridManager::Instance().GetShown(id);
                house && houses->Get(id)->isTaxes && !HasRisen())
                TapSignOver(MapCommonMethod::WroldToCell(house->world));
        driver.Step(1.5f); // it may have been a level's last task
        account.From("hunts");
    }
    void EmptyChest()
    {
        if (HasRisen()) return;
        account.From("chest");
        Press({"MainUIPanel/F_GuaJiButton", "GuaJiAwardPanel/F_OkBtn", "GuaJiAwardPanel/F_CloseButton"});
        account.From("hunts");
    }

    // ---- Building

    struct Card
    {
        int32_t tab = 0, place = 0;
        int64_t gold = 0;
        bool takesATap = false; // on the map. The others are shown there first
        const buildingProperty* row = nullptr;
    };
    static Card Find(std::string_view building)
    {
        constexpr int32_t tabs = 12;
        for (int32_t tab = 1; tab <= tabs; ++tab)
        {
            const auto items = BuildMenu::ItemsOf(tab);
            const auto item = std::ranges::find(items, building, BuildMenu::NameOf);
            if (item == items.end()) continue;
            Card card{tab, static_cast<int32_t>(item - items.begin()), 0, item->pro->click_create != 0, item->pro};
            for (const IdNum& part : Price::Of(*item->pro))
                if (part.id == Price::gold) card.gold = part.num;
            return card;
        }
        throw std::invalid_argument(fmt::format("the menu has no {}", building));
    }
    /// From a cell of bare ground on along the green lines.
    void LayRoad(const Cells& cells)
    {
        constexpr int64_t enough = 500;
        Save(enough);
        if (HasRisen()) return;
        map.Look(cells.front());
        driver.Press("MainUIPanel/F_WayBtn");
        for (const Vector2Int cell : cells) map.Tap(cell);
        EXPECT_FALSE(CityDriver::Rows(cells.back()).empty())
            << "no road to " << cells.back().x << " " << cells.back().y;
        driver.Press("ConstructionStatePanel/F_BackBtn");
    }
    /// Picks it in the menu, which shows it on the map.
    void Choose(std::string_view building)
    {
        const Card card = Find(building);
        LeaveBattleAlone();
        driver.Press("MainUIPanel/F_BuildBtn");
        driver.Press(fmt::format("BuildingItemPanel/Tab{}/S_SelectTypeBtn", card.tab));
        chosen = fmt::format("BuildingItemPanel/F_Item[{}]/S_Button", card.place);
        driver.Press(chosen);
    }
    void Build(std::string_view building, const Cells& cells)
    {
        const Card card = Find(building);
        Save(card.gold * std::ssize(cells), building);
        FindWorkers(card.row->need_worker * static_cast<int32_t>(std::ssize(cells)));
        if (HasRisen()) return;
        map.Look(cells.front());
        Choose(building);
        Cells left;
        for (const Vector2Int cell : cells)
        {
            if (!IsShown("BuildingItemPanel/F_ConfirmButton")) driver.Press(chosen);
            const std::string before = CityDriver::Tell(cell);
            map.Tap(cell);
            if (!card.takesATap) driver.Press("BuildingItemPanel/F_ConfirmButton");
            if (CityDriver::Tell(cell) == before) left.push_back(cell);
        }
        const size_t withBeasts = cells.size() / 10;
        EXPECT_LE(left.size(), withBeasts) << building << " isn't at " << left.at(0).x << " " << left[0].y;
        driver.Press("BuildingItemPanel/F_CloseBtn");
    }
    void FindWorkers(int32_t count)
    {
        account.WaitFor("workers");
        for (int visits = 0; RoleManager::Instance().mRoleInfo->people < count && !HasRisen(); ++visits)
        {
            ASSERT_LT(visits, 10) << "he never has " << count << " idle people";
            CollectTaxes();
        }
        account.WaitFor("");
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
        if (!HasRisen()) map.Tap(cell);
    }
    void Leave()
    {
        if (IsShown("BuildInfoPanel") && !HasRisen()) Touch(meadow);
    }
    void Use(Vector2Int cell, std::string_view button)
    {
        if (HasRisen()) return;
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

    template <class Story>
    void Play(std::initializer_list<void (Story::*)()> chapters)
    {
        for (const auto chapter : chapters)
        {
            ASSERT_NO_FATAL_FAILURE((static_cast<Story*>(this)->*chapter)());
            EXPECT_THAT(Failures::Take(), testing::IsEmpty()); // none was caught on the way
        }
    }

    /// The window that tells of a new level stands before all others.
    static bool HasRisen() { return IsShown("UpgradePanel"); }
    /// The tasks are done: he takes the reward, and does what the guide says.
    void RiseTo(int32_t level)
    {
        for (int seconds = 0; seconds < 5 && !HasRisen(); ++seconds) driver.Step(1);
        ASSERT_TRUE(HasRisen()) << "level " << level << " waits for " << OpenTasks();
        ASSERT_EQ(Read("UpgradePanel/F_Level"), std::to_string(level));
        account.Close(level - 1, Purse());
        driver.Step(1); // he reads it
        driver.Press("UpgradePanel/F_NextButton");
        Press({"ChapterPanel/F_Back"});
        FollowGuide(driver);
        if (IsShown("BuildingItemPanel")) driver.Press("BuildingItemPanel/F_CloseBtn");
    }
    static std::string OpenTasks()
    {
        std::string open;
        for (const auto& [name, value] : WindowControls::List(WindowControls::FindWindow("MainUIPanel")))
            if (name.starts_with("F_TaskBuildingObj") && name.ends_with("S_NameText") &&
                value.find("完成") == value.npos)
                open += value.substr(0, value.find('<'));
        return open;
    }

    static constexpr Vector2Int meadow{22, -10}; // where nothing is built

    Driver driver{Checkpoint::Folder()};
    CityDriver map{driver};
    Account account;

    bool hasChest = true; // until he has taken the day's

private:
    std::string chosen;
};
