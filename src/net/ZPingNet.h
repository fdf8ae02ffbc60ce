#pragma once

#include <cstdint>
#include <string>
#include <utility>

/// How fast the game and its downloads are, for displays and for whoever waits while they are slow; and what is known
/// of the device's network and battery.
class ZPingNet
{
public:
    /// Frames in a second, as last measured.
    static inline float fps = 0;
    /// Once per frame.
    static void Update();

    /// Milliseconds that the last download took; 0 when it is two seconds ago.
    static int32_t download();
    static void DownloadBegins();
    /// One is complete. It is timed from the last beginning or completion.
    static void Downloaded();

    /// Whose distance is of interest. No packet goes there: the downloads tell how slow the network is.
    static inline std::string localAddress;
    static void CreatePing(std::string ip);
    /// Watches the downloads anew, unless the path is empty.
    static void BeginPing(const std::string& path);

    enum class Address
    {
        IPv4,
        IPv6
    };
    /// This device's own in its network; empty when it has none.
    static std::string GetLocalIp(Address family);
    /// 0: a local network, 3: the carrier's, -1: none.
    static int32_t NetWorkType();
    static bool IsNetWorkState() { return NetWorkType() != -1; }

    /// From 0 to 1; 1 without a battery.
    static float batteryLevel();
    static bool isCharging();
};

/// Some phones reach an IPv4 server only by a translated address.
namespace ZIPv6Support
{
/// The address to use, "&&", and "ipv4" or "ipv6". This machine translates nothing.
inline std::string GetIPv6(const std::string& ip, int32_t /*port*/) { return ip + "&&ipv4"; }
/// What follows from such an answer.
std::pair<std::string, ZPingNet::Address> getIPType(const std::string& ip, int32_t port,
                                                    std::string (*ask)(const std::string&, int32_t) = GetIPv6);
} // namespace ZIPv6Support
