/*
 * Finds icon, link and colour tags in a text, and shortens or strips texts without breaking the
 * tags. RichTag::Find tries Read at one opening bracket after the other until a tag fits; Take and
 * GetBareString copy what stands between tags and call themselves for the text inside. Anything
 * else in angle brackets is plain text and counts character by character.
 */
#include "ui/controls/ZCutString.h"

#include "engine/text/Utf8.h"

#include <fmt/format.h>

namespace
{
/// Moves `at` behind the next `end` and gives what stands before it, a byte at least.
std::optional<std::string_view> Until(std::string_view text, size_t& at, std::string_view end)
{
    // The search starts one byte on, so an empty key or text doesn't count as found.
    const size_t found = text.find(end, at + 1);
    if (found == text.npos) return std::nullopt;
    const auto part = text.substr(at, found - at);
    at = found + end.size();
    return part;
}

std::optional<RichTag> Read(std::string_view text, size_t from)
{
    struct Form
    {
        std::string_view begin, keyEnd, textEnd;
    };
    // In the order of RichTag::Kind, as the index becomes the kind. An empty textEnd means that
    // the tag ends with its key.
    static constexpr Form forms[] = {{"<image=", ">", ""}, {"<link=", "=", "/>"}, {"<color=#", ">", "</color>"}};
    for (const Form& form : forms)
    {
        if (!text.substr(from).starts_with(form.begin)) continue;
        RichTag tag{.kind = static_cast<RichTag::Kind>(&form - forms), .from = from, .to = from + form.begin.size()};
        const auto key = Until(text, tag.to, form.keyEnd);
        if (!key) return std::nullopt;
        tag.key = *key;
        if (form.textEnd.empty()) return tag;
        // For a link at 0 with the key item_5 and the text sword, the key ends at 12, the text
        // runs from 13 to 18, and the tag ends at 20.
        const auto inner = Until(text, tag.to, form.textEnd);
        if (!inner) return std::nullopt;
        tag.text = *inner;
        return tag;
    }
    return std::nullopt;
}

/// `left` characters; counts those that it takes off.
std::string Take(std::string_view text, size_t& left)
{
    // Three characters of ab, a coloured cd and an e give ab and a coloured c: the inner call uses
    // up the same count, and the tag is closed all the same.
    std::string taken;
    const auto takePlain = [&](std::string_view plain)
    {
        size_t end = 0;
        for (; left > 0 && end < plain.size(); --left) NextCharacter(plain, end);
        taken += plain.substr(0, end);
    };
    size_t at = 0;
    while (const auto tag = RichTag::Find(text, at))
    {
        takePlain(text.substr(at, tag->from - at));
        // Ends before the tag, so that no empty one is added.
        if (left == 0) return taken;
        if (tag->kind == RichTag::Image)
        {
            taken += text.substr(tag->from, tag->to - tag->from);
            --left;
        }
        else if (tag->kind == RichTag::Link)
            taken += fmt::format("<link={}={}/>", tag->key, Take(tag->text, left));
        else
            taken += fmt::format("<color=#{}>{}</color>", tag->key, Take(tag->text, left));
        at = tag->to;
    }
    takePlain(text.substr(at));
    return taken;
}
} // namespace

// The key and text of the result are views into the given text and live only as long as it does.
std::optional<RichTag> RichTag::Find(std::string_view text, size_t at)
{
    for (at = text.find('<', at); at != text.npos; at = text.find('<', at + 1))
        if (const auto tag = Read(text, at)) return tag;
    return std::nullopt;
}

std::string ZCutString::GetString(std::string_view text, size_t length) { return Take(text, length); }

std::string ZCutString::GetBareString(std::string_view text)
{
    std::string bare;
    size_t at = 0;
    while (const auto tag = RichTag::Find(text, at))
    {
        bare += text.substr(at, tag->from - at);
        bare += tag->kind == RichTag::Image ? "邉" : GetBareString(tag->text);
        at = tag->to;
    }
    return bare.append(text.substr(at));
}
