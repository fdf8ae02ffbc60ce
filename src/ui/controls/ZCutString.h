#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

/// An icon <image=name>, a link <link=key=text/> or a colour <color=#key>text</color> in a text.
struct RichTag
{
    enum Kind
    {
        Image,
        Link,
        Colour
    };
    Kind kind = Image;
    size_t from = 0, to = 0;        // in the text, in bytes
    std::string_view key{}, text{}; // an icon's name is its key

    /// The first one that begins at `at` or later; none when there is no more.
    static std::optional<RichTag> Find(std::string_view text, size_t at);
};

/// Cuts texts with such tags. An icon counts as one character.
namespace ZCutString
{
/// So many characters from the beginning, with the tags around them.
std::string GetString(std::string_view text, size_t length);
/// Only what is seen, with 邉 for each icon.
std::string GetBareString(std::string_view text);
} // namespace ZCutString
