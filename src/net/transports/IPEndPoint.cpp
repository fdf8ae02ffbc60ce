/*
 * Converts between an IPv4 endpoint and its text, splitting at the last colon and checking both
 * halves.
 */
#include "net/transports/IPEndPoint.h"

#include <arpa/inet.h>
#include <charconv>
#include <fmt/format.h>
#include <stdexcept>

std::string IPEndPoint::ToString() const
{
    return fmt::format("{}.{}.{}.{}:{}", address >> 24, address >> 16 & 255, address >> 8 & 255, address & 255, port);
}

IPEndPoint NetworkHelper::ToIPEndPoint(std::string_view address)
{
    const size_t colon = address.rfind(':');
    const std::string_view digits = colon == address.npos ? "" : address.substr(colon + 1);
    int port = -1;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), port);
    // Without a colon the digits are empty, and in "80x" reading stops before the x; both throw.
    if (digits.empty() || error != std::errc{} || end != digits.data() + digits.size())
        throw std::invalid_argument(fmt::format("not an address and a port: {}", address));
    return ToIPEndPoint(address.substr(0, colon), port);
}

IPEndPoint NetworkHelper::ToIPEndPoint(std::string_view host, int port)
{
    in_addr parsed{};
    // The port is still an int here, so 70000 is refused rather than cut to 4464 by the cast. The
    // copy gives inet_pton the closing zero that a string_view may lack.
    if (inet_pton(AF_INET, std::string(host).c_str(), &parsed) != 1 || port < 0 || port > 65535)
        throw std::invalid_argument(fmt::format("not a numeric address and a port: {}:{}", host, port));
    return {ntohl(parsed.s_addr), static_cast<uint16_t>(port)};
}
