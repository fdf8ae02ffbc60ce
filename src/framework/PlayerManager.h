#pragma once

#include "engine/Args.h"
#include "framework/managers/ZManagerTemplate.h"
#include "framework/scene/GameProgress.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>

struct DataDrillSlodierInfo;

/// What everything in the game uses: raising events, the line that tells of a server message, going to another scene,
/// and the server's clock.
class PlayerManager final : public ZManagerTemplate<PlayerManager>
{
public:
    PlayerManager();
    ~PlayerManager() override;

    /// Raises an event, from any thread. Its listeners run on the main thread at the next update of the timers.
    static void Send(std::string name, Args args = {});
    /// The log line of a received message; a warning for those that are listed.
    static inline std::set<int> ignoreOpcodeLogs;
    static void Log(std::string_view text, int opcode = 0);

    /// Calls back in that scene: at once when it is the present one, else after the switch.
    static void MoveToScene(GameProgress scene, std::function<void()> arrive = [] {});

    /// Sets the server's clock: milliseconds since 1970.
    static void SetNetTime(int64_t time);
    /// The server's time, which stands still during a frame.
    static int64_t NetworkMilliseconds();

    double realtimeSinceStartup = 0; ///< seconds, written by the entry object at the start of each frame

    const std::unique_ptr<DataDrillSlodierInfo> mDrillSlodierInfo; ///< the lord's soldiers in training

private:
    int64_t mExTime = 0; // ms between the start of the program and the server's clock
};
