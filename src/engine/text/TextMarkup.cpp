/*
 * Splits a text into runs of one look each, as byte ranges that leave the tags out. ReadMarkup
 * goes from one angle bracket to the next, lets Open apply a tag to a copy of the current look,
 * and keeps a stack of open tags with the look before each, which the closing tag brings back.
 */
#include "engine/text/TextMarkup.h"

#include "engine/scene/FieldText.h"

namespace
{
template <class T>
std::optional<T> Value(std::string_view text)
{
    // The quotes around a value are optional.
    if (text.size() >= 2 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
    try
    {
        T value;
        FromText(text, value);
        return value;
    }
    catch (const std::invalid_argument&)
    {
        // FromText throws for what it can't read; the tag then stays as text.
        return std::nullopt;
    }
}

/// Changes `look` as the tag says. False when it is none.
bool Open(std::string_view name, std::string_view value, TextRun& look)
{
    if (name == "b" && value.empty())
        look.bold = true;
    else if (name == "i" && value.empty())
        look.italic = true;
    else if (const auto size = name == "size" ? Value<float>(value) : std::nullopt; size && *size > 0)
        look.size = *size;
    else if (const auto colour = name == "color" ? Value<Colour>(value) : std::nullopt)
        look.colour = colour;
    else
        return false;
    return true;
}
} // namespace

std::vector<TextRun> ReadMarkup(std::string_view text, const TextRun& plain)
{
    struct OpenTag
    {
        std::string_view name;
        TextRun before;
    };
    std::vector<OpenTag> open;
    std::vector<TextRun> runs;
    TextRun look = plain;
    const auto add = [&](size_t from, size_t to)
    {
        // Neighbouring tags have nothing between them, and an empty text gives no runs at all.
        if (from == to) return;
        if (runs.empty() || runs.back().to != from || !runs.back().LooksLike(look))
        {
            runs.push_back(look);
            runs.back().from = from;
        }
        runs.back().to = to;
    };

    size_t done = 0;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at))
    {
        const size_t end = text.find('>', at);
        // Without a closing bracket no later tag can be complete either.
        if (end == text.npos) break;
        const std::string_view tag = text.substr(at + 1, end - at - 1);
        const size_t equals = tag.find('=');
        const std::string_view name = tag.substr(0, equals);
        TextRun next = look;
        bool isTag = false;
        // Only the innermost open tag can be closed: in b, i, /b the last stays as text.
        if (!open.empty() && tag.starts_with('/') && tag.substr(1) == open.back().name)
        {
            next = open.back().before;
            open.pop_back();
            isTag = true;
        }
        else if (Open(name, equals == tag.npos ? std::string_view() : tag.substr(equals + 1), next))
        {
            open.push_back({name, look});
            isTag = true;
        }
        if (isTag)
        {
            add(done, at);
            look = next;
            done = at = end + 1;
        }
        else
            ++at;
    }
    add(done, text.size());
    return runs;
}

std::string WithoutTags(std::string_view text)
{
    std::string plain;
    // Similar-looking quotation marks take the brackets' place. Going by bytes is fine, as no byte
    // of a longer UTF-8 character equals a bracket.
    for (const char c : text) plain += c == '<' ? "‹" : c == '>' ? "›" : std::string(1, c);
    return plain;
}
