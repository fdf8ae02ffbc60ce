/*
 * Gives the play tests a driver with a fresh server and a player who stands in his city, along
 * with short names for what they do most often. Helpers go through the driver's windows and then
 * let 0.2 seconds pass, so that an undelayed answer has arrived before the next check. City()
 * reads the records that the windows show.
 */
#pragma once

#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "items/Bag.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using WindowControls::Read;

/// A new player in his city, on a server that keeps files.
class HeroPlay : public testing::Test
{
protected:
    HeroPlay()
    {
        driver.RestartServer();
        driver.EnterCity();
    }

    static CityManage& City() { return CityManage::Instance(); }
    static int32_t Gold() { return City().mUserData.gold; }
    /// The place of the item's first stack among those that fit.
    static int PlaceOf(int32_t itemId, const Bag::Items& items)
    {
        // An item that isn't there gives the size of the list, an index one past the last cell.
        return static_cast<int>(std::ranges::find(items, itemId, &BagItem::itemId) - items.begin());
    }

    void Run(const std::string& command) { DriverCommands::Run(driver, command); }
    /// One after the other, and waits for the server's answer.
    void Press(const std::string& window, std::initializer_list<std::string> controls)
    {
        for (const std::string& control : controls) driver.Press(window + "/" + control);
        // A test that sets a longer server delay must step on by itself before it looks for the
        // answer.
        driver.Step(0.2f);
    }
    void Push(const std::string& message)
    {
        Run("push " + message);
        driver.Step(0.2f);
    }
    void Menu(int entry) { Press("BtnHintPanel", {fmt::format("F_ItemBtnType[{}]/S_Button", entry)}); }
    void Agree() { Press("SecondTimeConfirmPanel", {"F_ConButton"}); }
    void PickItem() { Press("TempBagShopPanel", {"F_ItemObj[0]", "F_YesButton"}); }
    void PickItems(int count)
    {
        // The choice opens a second window for the amount, unlike PickItem, which confirms in the
        // first.
        Press("TempBagShopPanel", {"F_ItemObj[0]"});
        driver.Type("UseItemNumblePanel/Input", std::to_string(count));
        Press("UseItemNumblePanel", {"F_YesBtn"});
    }
    static std::string Tip() { return Read("NormalTips/S_Text"); }
    /// Since last asked.
    std::string Sent() { return fmt::format("{}", fmt::join(driver.TakeRequests(), "\n")); }

    /// The cheapest of the tavern's guests; gives his id.
    int64_t Recruit()
    {
        driver.Open("BuildingTavernInfoPanel", {10});
        driver.WaitFor("BuildingTavernInfoPanel/F_RoleItem[0]");
        const auto& guests = City().mTavernData->datas;
        // Compares the first three guests, so there must be at least three; of equal prices the
        // earlier wins.
        const auto cheapest = std::ranges::min_element(guests.begin(), guests.begin() + 3, {}, &ZModel::Tavern::gold);
        Press("BuildingTavernInfoPanel", {fmt::format("F_RoleItem[{}]/S_ZaoButton", cheapest - guests.begin())});
        Run("close BuildingTavernInfoPanel");
        // The first in the list is the one just hired as long as the player had no hero before.
        return City().mHeroInfoList[0]->id;
    }
    void RestartBoth()
    {
        // The server goes first, so that the new client meets one that has read its files again.
        // What is checked afterwards can't come from either side's memory.
        driver.RestartServer();
        driver.Restart();
        driver.EnterCity();
    }

    Driver driver;
};
