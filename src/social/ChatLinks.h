#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct ChatsDataProperty;

// Something new of chat, friends, deals or mail has its row in ChatMessages.cpp, its window in windows/social/ and its
// rule in server/rules/social/, where any feature can SendMail. Goods move in the row, never in a window. What players
// write arrives as plain text (net/dispatch/PlainTexts.h), but for chat lines and letters: these go through here before
// they are shown.

/// What players write may hold links, `<a href=NAME>text</a>`, and is not to be trusted.
namespace ChatLinks
{
struct Link
{
    enum Kind
    {
        Cell = 1, // x and y on the world map
        Face,     // its row
        Item      // its id and its owner
    };
    Kind kind;
    int64_t first = 0, second = 0;
};
/// From a NAME, such as "1#120#300"; none when that is malformed.
std::optional<Link> Parse(std::string_view name);

/// For a ZImageText: links and faces become its tags, other tags plain text, but for those of the server's own notices.
/// Of a malformed link the text alone shows.
std::string Tagged(std::string_view text, bool isNotice = false);
/// A shared item's name comes in the colour of its quality.
std::string WithoutColours(std::string text);
/// On one line, with nothing that could be read as a tag.
std::string WithoutTags(std::string_view text);
/// As the chat's lists name a player.
std::string NameAndId(std::string_view name, int64_t uid);
/// What stands for a face in a ZImageText.
std::string TagOf(const ChatsDataProperty& face);
} // namespace ChatLinks
