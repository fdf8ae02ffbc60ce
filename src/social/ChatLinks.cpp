/*
 * Turns the links that players write into the tags of the game's own text control, and strips
 * other markup. Tagged walks the text from link to link: what lies between loses its tags, unless
 * it is a notice, and each link goes through TagOfLink, which has Parse check its NAME before a
 * tag is built. A NAME that fails leaves only its label, cleaned of colours and tags.
 */
#include "social/ChatLinks.h"

#include "common/Texts.h"
#include "config/tables/ClientTables.h"
#include "engine/text/TextMarkup.h"

#include <charconv>

namespace
{
// The label is cleaned first, as it is what shows if the name is malformed. An empty label gives
// nothing at all, even for a good link. A face becomes a picture only for types 1 and 2, else its
// label stays.
std::string TagOfLink(std::string_view name, std::string_view label)
{
    const std::string text = ChatLinks::WithoutTags(ChatLinks::WithoutColours(std::string(label)));
    const auto link = ChatLinks::Parse(name);
    if (!link || text.empty()) return text;
    if (link->kind != ChatLinks::Link::Face) return fmt::format("<link={}={}/>", name, text);
    const ChatsDataProperty& face = ChatsDataAsset::Instance().GetProperty(static_cast<int32_t>(link->first));
    return face.type == 1 || face.type == 2 ? ChatLinks::TagOf(face) : text;
}
} // namespace

std::optional<ChatLinks::Link> ChatLinks::Parse(std::string_view name)
{
    std::vector<int64_t> numbers;
    for (const std::string& field : ZCommonFunction::ChatSplit(name))
    {
        // The whole field must be a number: "12a" stops before its end and an empty field reads
        // nothing, so either spoils the name.
        const char* const end = field.data() + field.size();
        const auto read = std::from_chars(field.data(), end, numbers.emplace_back());
        if (read.ec != std::errc() || read.ptr != end) return std::nullopt;
    }
    if (numbers.empty() || numbers[0] < Link::Cell || numbers[0] > Link::Item) return std::nullopt;
    const auto kind = static_cast<Link::Kind>(numbers[0]);
    // A face needs its kind and row, as in "2#7"; the other kinds need two numbers after the kind.
    if (numbers.size() < (kind == Link::Face ? 2u : 3u)) return std::nullopt;
    return Link{kind, numbers[1], numbers.size() > 2 ? numbers[2] : 0};
}

std::string ChatLinks::Tagged(std::string_view text, bool isNotice)
{
    const auto said = [=](std::string_view part) { return isNotice ? std::string(part) : WithoutTags(part); };
    constexpr std::string_view opening = "<a href=", closing = "</a>";
    std::string tagged;
    for (;;)
    {
        // Each search starts where the last one ended, and a search from npos finds nothing, so
        // testing close alone covers all three. An unfinished link is thus handled as ordinary
        // text.
        const size_t open = text.find(opening), label = text.find('>', open), close = text.find(closing, label);
        if (close == text.npos) return tagged + said(text);
        const size_t name = open + opening.size();
        tagged += said(text.substr(0, open));
        // For example, "<a href=1#120#300>here</a>" gives the name "1#120#300" and the label
        // "here", and becomes "<link=1#120#300=here/>".
        tagged += TagOfLink(text.substr(name, label - name), text.substr(label + 1, close - label - 1));
        text.remove_prefix(close + closing.size());
    }
}

std::string ChatLinks::WithoutColours(std::string text)
{
    // Only the tags go, and the words between them stay. A tag without its '>' ends the loop and
    // is left in.
    for (const std::string_view tag : {"<color=", "</color"})
        for (size_t open = 0, close = 0;
             (open = text.find(tag)) != text.npos && (close = text.find('>', open)) != text.npos;)
            text.erase(open, close - open + 1);
    return text;
}

std::string ChatLinks::WithoutTags(std::string_view text)
{
    std::string plain = ::WithoutTags(text);
    std::ranges::replace(plain, '\n', ' ');
    return plain;
}

// "Ann" with 42 gives "Ann ID:42"; an empty name gives "ID:42" without a leading space.
std::string ChatLinks::NameAndId(std::string_view name, int64_t uid)
{
    return fmt::format("{}{}ID:{}", WithoutTags(name), name.empty() ? "" : " ", uid);
}

std::string ChatLinks::TagOf(const ChatsDataProperty& face)
{
    constexpr int32_t moving = 2;
    return face.type == moving ? fmt::format("<image=~UI2/Chat/{}/{}>", moving, face.anim)
                               : fmt::format("<image=UI2/Chat/{}/{}>", face.type, face.icon);
}
