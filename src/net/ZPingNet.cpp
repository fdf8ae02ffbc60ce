/*
 * Measures the frame rate and the duration of downloads in real time, and reads the state of
 * network and battery from the platform. DownloadBegins or BeginPing sets the starting point,
 * Downloaded turns the time since then into milliseconds, and download() hands the result out
 * while it is fresh. Update keeps its own counters and shares nothing with the downloads.
 */
#include "net/ZPingNet.h"

#include "engine/Guarded.h"
#include "engine/Platform.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"

#include <arpa/inet.h>
#include <array>
#include <ifaddrs.h>
#include <memory>
#include <net/if.h>
#include <netinet/in.h>

namespace
{
double lastDownload = 0, timedFrom = 0; // real seconds
int32_t downloadTime = 0;
} // namespace

void ZPingNet::Update()
{
    constexpr double shortest = 0.02; // seconds to measure over
    static double since = 0;
    static int frames = 0;
    ++frames;
    const double passed = Time::RealSeconds() - since;
    if (passed < shortest) return;
    // Frames at 0.0125 and 0.025 seconds after the last measurement: the first is too early and is
    // only counted, the second gives 2 / 0.025 = 80.
    fps = static_cast<float>(frames / passed);
    frames = 0;
    // Moves on to the time read above, not to a new reading, so no time is lost between two
    // measurements.
    since += passed;
}

int32_t ZPingNet::download()
{
    constexpr double quiet = 2;
    return Time::RealSeconds() - lastDownload > quiet ? 0 : downloadTime;
}

void ZPingNet::Downloaded()
{
    const double now = Time::RealSeconds();
    // The fraction is cut off: 0.0129 seconds become 12.
    downloadTime = static_cast<int32_t>((now - timedFrom) * 1000);
    lastDownload = timedFrom = now;
}

void ZPingNet::DownloadBegins() { timedFrom = Time::RealSeconds(); }

void ZPingNet::CreatePing(std::string ip)
{
    Debuge::LogError(ip + " ip");
    localAddress = std::move(ip);
}

void ZPingNet::BeginPing(const std::string& path)
{
    if (path.empty()) return;
    // Drops the previous result, so download() gives 0 until the next completion.
    downloadTime = 0;
    DownloadBegins();
}

std::pair<std::string, ZPingNet::Address> ZIPv6Support::getIPType(const std::string& ip, int32_t port,
                                                                  std::string (*ask)(const std::string&, int32_t))
{
    std::string answer;
    Guarded("GetIPv6 error", [&] { answer = ask(ip, port); });
    // "a&&ipv6" gives "a" as IPv6. With "a&&ipv4", or an answer left empty, the mark isn't found
    // and the caller's own ip goes back as IPv4.
    const size_t mark = answer.find("&&ipv6");
    if (mark == answer.npos) return {ip, ZPingNet::Address::IPv4};
    return {answer.substr(0, mark), ZPingNet::Address::IPv6};
}

std::string ZPingNet::GetLocalIp(Address family)
{
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return {};
    // Frees the list on return; the result is a copy in a string and outlives it.
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, &freeifaddrs);

    std::string found;
    const int wanted = family == Address::IPv4 ? AF_INET : AF_INET6;
    for (const ifaddrs* each = first; each; each = each->ifa_next)
    {
        const bool isUsed = (each->ifa_flags & IFF_UP) && !(each->ifa_flags & (IFF_LOOPBACK | IFF_POINTOPOINT));
        // An interface may have no address, so the null test must come before the family is read.
        if (!isUsed || !each->ifa_addr || each->ifa_addr->sa_family != wanted) continue;
        const void* address = wanted == AF_INET
                                  ? static_cast<void*>(&reinterpret_cast<sockaddr_in*>(each->ifa_addr)->sin_addr)
                                  : &reinterpret_cast<sockaddr_in6*>(each->ifa_addr)->sin6_addr;
        std::array<char, INET6_ADDRSTRLEN> text;
        // A later match replaces an earlier one, so the last suitable interface in the list wins.
        if (inet_ntop(wanted, address, text.data(), text.size())) found = text.data();
    }
    return found;
}

int32_t ZPingNet::NetWorkType()
{
    switch (Platform::Get().network)
    {
    case 1:
        return 3;
    case 2:
        return 0;
    default:
        return -1;
    }
}

float ZPingNet::batteryLevel()
{
    const float level = Platform::Get().batteryLevel;
    return level < 0 ? 1 : level;
}
bool ZPingNet::isCharging() { return Platform::Get().isCharging; }
