#pragma once

#include "app/CityDriver.h"
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "common/Texts.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "save/Holdings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "server/frame/Purse.h"

#include <gtest/gtest.h>

using WindowControls::Read;

/// A player at the game's windows.
class AtWindows : public testing::Test
{
protected:
    static constexpr int32_t wood = 10022;

    static CityManage& City() { return CityManage::Instance(); }
    static bool IsShown(const std::string& control) { return WindowControls::IsShown(control); }
    /// Whether one of the tips that show begins with that text.
    static bool IsTold(const std::string& key, const Args& values = {})
    {
        if (!IsShown("NormalTips")) return false;
        const auto tips = WindowControls::List(WindowControls::FindWindow("NormalTips"));
        const std::string text = ZCommonFunction::TranslationString(key, values);
        return std::ranges::any_of(tips, [&](const auto& tip) { return tip.second.starts_with(text); });
    }
    /// How often it is among the requests or events.
    static int64_t CountOf(const std::vector<std::string>& told, const std::string& name)
    {
        return std::ranges::count_if(told, [&](const std::string& one) { return one.starts_with("{\"" + name + '"'); });
    }

    void Press(const std::string& window, std::initializer_list<std::string> controls)
    {
        for (const std::string& control : controls) driver.Press(window + "/" + control);
    }
    void Close(const std::string& window) { Press(window, {"F_CloseButton"}); }
    void Confirm() { Press("SecondTimeConfirmPanel", {"F_ConButton"}); }
    void Pay() { Press("SecondTimeConfirmPanel", {"F_ConCrButton"}); }
    /// Changes what the server keeps of the player, and waits until he has heard of it.
    void ChangeProfile(const std::function<void(Server::Profile&)>& change)
    {
        driver.Server().realm.Do([&] { change(*driver.Player().profile); });
        driver.Step(0.3f);
    }

    Driver driver;
};

/// A rich lord with a street and its protection.
class Town : public AtWindows
{
protected:
    static constexpr int32_t hut = 6001, fineHouse = 6055, farm = 6018, mill = 6020, shrine = 6022, kiln = 6026,
                             wheat = 15001, camp = 22001, wonder = 25001, grain = 10001;

    Town()
    {
        driver.EnterCity();
        driver.MakeRich(20);
        for (int32_t i = -12; i <= 12; ++i) map.Place(2001, {i, 0});
        map.Place(6071, {-2, 2});
        map.Place(6073, {0, 1});
        map.Place(6048, {2, 2});
    }

    static OwnedBuildings& Owned() { return RoleManager::Instance().mHaveHouserInfo; }
    /// As if he had bought that in the shop.
    static void Unlock(int32_t id) { City().mShopCommodityList.dataList.push_back({.shopCommodityId = id, .flag = 1}); }

    void OpenAt(Vector2Int cell)
    {
        map.Tap(cell);
        Press("BuildInfoPanel", {"F_InfoBtn"});
    }
    int64_t PlaceAndOpen(int32_t row, Vector2Int cell)
    {
        const int64_t id = map.Place(row, cell);
        OpenAt(cell);
        return id;
    }
    auto FullHut(Vector2Int cell)
    {
        const auto house = Owned().mHouses->Get(map.Place(hut, cell));
        house->people_count = 4;
        return house;
    }

    CityDriver map{driver};
};
