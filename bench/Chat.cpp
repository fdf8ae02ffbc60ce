// A line comes into an open chat that keeps 2,000, and into one that keeps 20: how much longer do the frames take?

#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "engine/files/KeyValues.h"
#include "engine/Log.h"
#include "protocol/G2C_ChatData.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "server/LocalServer.h"

#include <chrono>
#include <cstdio>

namespace
{
G2C_ChatData Line(int32_t number)
{
    return {.uid = 20'000 + number % 20, .msg = fmt::format("line {}", number), .name = "Wang", .time = number};
}

// Replaces the kept lines, opens the panel over them and lets a second pass before the clock
// starts. The result is the mean for one pushed line and its 0.1 second step.
double Microseconds(Driver& driver, int32_t kept)
{
    constexpr int32_t lines = 10;
    ChatRecord& history = RoleManager::Instance().chatPlayerData;
    history->chatUserList.clear();
    for (int32_t i = 0; i < kept; ++i) history.SetChat(Line(i));
    driver.Open("FriendChatPanel");
    driver.Step(1);

    const auto start = std::chrono::steady_clock::now();
    for (int32_t i = 0; i < lines; ++i)
    {
        // Numbering goes on where the kept lines end: with 20 kept, the new ones are 20 to 29, so
        // their times follow on.
        driver.Server().Push(Line(kept + i));
        driver.Step(0.1f);
    }
    const std::chrono::duration<double, std::micro> taken = std::chrono::steady_clock::now() - start;
    // The time is already taken here, so closing isn't counted, and the next round opens the panel
    // anew over its own history.
    DriverCommands::Run(driver, "close FriendChatPanel");
    return taken.count() / lines;
}
} // namespace

int main()
{
    Log::Enable(false);
    Driver driver;
    driver.EnterCity();
    KeyValues::Set("SettingFlyChat", "1");
    double large = 1e9, small = 1e9;
    for (int round = 0; round < 7; ++round)
    {
        large = std::min(large, Microseconds(driver, 2000));
        small = std::min(small, Microseconds(driver, 20));
    }
    std::printf("a new line among 2,000: %.0f us, among 20: %.0f us (%.2f times)\n", large, small, large / small);
}
