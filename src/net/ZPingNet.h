#pragma once

#include <cstdint>
#include <string>

/// How fast the game and its downloads are, for displays and for whoever waits while they are slow; and what is known of
/// the device's network and battery.
class ZPingNet
{
public:
    /// Frames in a second, as last measured.
    static inline float fps = 0;
    /// Once per frame.
    static void Update();

    /// Milliseconds between the last two downloads; 0 when the last one is two seconds ago.
    static int32_t download();
    /// A download is complete.
    static void Downloaded();

    enum class Address
    {
        IPv4,
        IPv6
    };
    /// This device's own in its network; empty when it has none.
    static std::string GetLocalIp(Address family);
    /// 0: a local network, 3: the carrier's, -1: none.
    static int32_t NetWorkType();

    /// From 0 to 1; 1 without a battery.
    static float batteryLevel();
    static bool isCharging();
};
