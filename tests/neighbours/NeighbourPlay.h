/*
 * Gives tests about neighbours a running game and short ways to act in it. The constructor enters
 * the city and lays out the street, palace and yamen; tests then build, press buttons and read the
 * records. The helpers read the game's singletons, so they see the same state as the windows that
 * the driver operates.
 */
#pragma once

#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "city/kinds/TradingPostRules.h"
#include "city/neighbours/Neighbour.h"
#include "common/Texts.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <gmock/gmock.h>

using WindowControls::Read;

/// A rich player whose palace and yamen stand on a street that joins the highway.
class NeighbourPlay : public testing::Test
{
protected:
    static constexpr int32_t own = 101, changAn = 102, luoYang = 103, yangZhou = 105, dunHuang = 106;
    static constexpr int32_t wheat = 10001, porcelain = 10020;

    NeighbourPlay()
    {
        driver.EnterCity();
        driver.MakeRich();
        for (int32_t j = -12; j <= 10; ++j) CityDriver::Place(2001, {-4, j});
        palace = Build(6078, {0, 6});
        Build(6077, {-6, 6});
    }

    /// With all that it needs.
    static int64_t Build(int32_t row, Vector2Int cell)
    {
        // Workers, road and services are granted by hand, so rules that ask for them are met
        // without waiting for the city to supply them.
        auto& building = *Roles().mHaveHouserInfo.GetBuilding(CityDriver::Place(row, cell));
        building.isWorker = building.isHaveWay = true;
        building.isNeedTower = building.isNeedWatchtower = building.isNeedPharmacy = true;
        return building.id;
    }
    static int64_t BuildPost(int32_t cityId, int32_t row = 21001, Vector2Int cell = {-2, 0})
    {
        const int64_t id = Build(row, cell);
        TradingPostRules(*Roles().mHaveHouserInfo.mTradingPosts->Get(id)).Open(cityId);
        return id;
    }

    static RoleManager& Roles() { return RoleManager::Instance(); }
    // The Neighbour is a temporary, but its data refers to the saved record, so a test may write
    // through it and read the change later.
    static Neighbour City(int32_t id) { return Neighbour::Find(id).value(); }
    static int32_t Gold() { return CityManage::Instance().mUserData.gold; }
    static int32_t Stock(int32_t itemId) { return Roles().mDataBag.GetItemNumble(itemId); }
    static bool IsShown(const std::string& control) { return WindowControls::IsShown(control); }

    void Run(const std::string& command) { DriverCommands::Run(driver, command); }
    /// And waits for the server's answer.
    void Press(const std::string& control)
    {
        driver.Press(control);
        // An answer delayed by more than 0.3 seconds is still out after this, so a test that sets
        // a longer delay must step further itself.
        driver.Step(0.3f);
    }
    void Agree() { Press("SecondTimeConfirmPanel/F_ConButton"); }
    /// A button of the city's window, and yes to its question.
    void Do(const std::string& button)
    {
        Press("CityMapInfoPanel/" + button);
        Agree();
    }
    void AwaitAnswers()
    {
        // Skips 10.2 minutes, long enough for envoys under way to arrive, then steps so that their
        // answers are dealt with.
        driver.SkipHours(0.17);
        driver.Step(1.5f);
    }

    Driver driver;
    int64_t palace = 0;
};
