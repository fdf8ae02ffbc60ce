/*
 * Gives each test a player, a temporary folder and a clock moved by Frame. Sent events are
 * gathered as text, each name followed by its values after colons, which Happened hands over and
 * empties. The player and the roles are singletons that outlive a test.
 */
#pragma once

#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/events/ZEventManager.h"
#include "framework/PlayerManager.h"
#include "framework/timers/ZTimerController.h"
#include "records/online/CityManage.h"
#include "save/RoleManager.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

/// Player 7 with an empty folder and a clock that the test moves.
class PlayerFixture : public testing::Test
{
protected:
    PlayerFixture()
    {
        Platform::Get().writableFolder = folder.path;
        Time::Use(&clock);
        player.uid = 7;
        ZEventManager::Instance().Init();
        ZEventManager::onSend = [this](const std::string& name, const Args& args)
        {
            happened += name;
            for (const Arg& value : args) happened += ":" + value.Text();
            happened += " ";
        };
    }
    ~PlayerFixture() override
    {
        // The hook holds this fixture and the clock is one of its members, so both must be let go
        // before it is destroyed.
        ZEventManager::onSend = nullptr;
        Time::Use(nullptr);
    }

    void Frame(double seconds = 0)
    {
        clock.Advance(seconds);
        PlayerManager::Instance().realtimeSinceStartup = Time::RealSeconds();
        ZTimerController::Machine().Update();
    }
    /// The events since the last call, with their values.
    std::string Happened()
    {
        // Lets timers run first, so that events they send are part of the result.
        Frame();
        return std::exchange(happened, {});
    }

    const TempFolder folder;
    ManualClock clock;
    UserData& player = CityManage::Instance().mUserData;
    RoleManager& roles = RoleManager::Instance();

private:
    std::string happened;
};
