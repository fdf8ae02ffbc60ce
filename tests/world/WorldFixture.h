#pragma once

#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"
#include "server/Rules.h"
#include "tests/LogLines.h"
#include "world/scene/WorldSites.h"

#include <gmock/gmock.h>

using WindowControls::Read;

/// A rich player with three heroes and two bishops, who looks at his castle on the world map.
class WorldFixture : public testing::Test
{
protected:
    WorldFixture() { Play({"enter", "rich", "world 100 100"}); }

    /// Commands of the driver, each with time for the server's answer.
    void Play(std::initializer_list<std::string> lines)
    {
        for (const std::string& line : lines)
        {
            ASSERT_NO_THROW(DriverCommands::Run(driver, line)) << line;
            driver.Step(0.3f);
        }
    }
    void PickItem() { Play({"press TempBagShopPanel/F_ItemObj[0]", "press TempBagShopPanel/F_YesButton"}); }

    static bool IsShown(std::string_view control) { return WindowControls::IsShown(control); }
    /// Whether that part of its label shows, over the town, miracle or nest of that row.
    static bool HasMark(int32_t site, const char* part)
    {
        for (const SceneObject* object : WorldSites::Instance().Object().Children())
            if (object->Get<MapCityUnit>()->CityId == site) return object->Find(part)->IsActive();
        return false;
    }
    /// Since last asked.
    bool WasTipped(const std::string& key) { return log.Take().find("提示：" + key) != std::string::npos; }

    /// The best, whom the windows offer first.
    HeroInfo& Hero() const { return *city.mHeroInfoList[0]; }
    HeroState State() const { return HeroState{Hero().state}; }

    Driver driver;
    LogLines log;
    CityManage& city = CityManage::Instance();
};
