#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

/// An IPv4 address and a port.
struct IPEndPoint
{
    uint32_t address = 0; // 127.0.0.1 is 0x7F000001
    uint16_t port = 0;

    auto operator<=>(const IPEndPoint&) const = default;
    /// "127.0.0.1:10102"
    std::string ToString() const;
};

namespace NetworkHelper
{
/// Reads "127.0.0.1:10102". Throws on anything else; names are not looked up.
IPEndPoint ToIPEndPoint(std::string_view address);
IPEndPoint ToIPEndPoint(std::string_view host, int port);
} // namespace NetworkHelper
