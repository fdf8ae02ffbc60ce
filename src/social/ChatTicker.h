#pragma once

#include <span>
#include <string>
#include <string_view>

struct ChatItem;
struct G2C_ChatData;
namespace Kestrum
{
struct chatInfo;
}

/// The chat on the main screen: lines that fly across it, and the lists that keep what was said.
namespace ChatTicker
{
/// For a ZImageText: channel, sender and what he says.
std::string LineOf(const G2C_ChatData& said);
/// Turns [1#…#…#name] into a link and [2#face#…#…] into a picture. Of a faulty one, the text alone shows.
std::string Decorated(std::string_view text);

/// Where a line ends, in its row.
struct Place
{
    int32_t row = 0;
    float x = 0;
    bool operator==(const Place&) const = default;
};
/// Where a new line begins: in the first free row, else behind the row that empties first.
Place StartAmong(std::span<const Place> flying);

std::string SystemText(const std::string& content);
std::string PlayerText(const Kestrum::chatInfo& said);
void AddCahtPlayerList(const ChatItem& item);
} // namespace ChatTicker
