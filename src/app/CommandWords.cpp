/*
 * Takes a command line apart from the front and turns its words into numbers, pixels, messages or
 * window arguments. `rest` is a view of what is still unread, so the line's text must outlive this
 * object. The constructor and Next skip the blanks that follow, which is why IsEmpty can go by
 * `rest` alone.
 */
#include "app/CommandWords.h"

#include "engine/files/JsonRead.h"
#include "engine/Platform.h"
#include "protocol/Json.h"
#include "records/TextProtocol.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <optional>
#include <stdexcept>
#include <utility>

namespace
{
/// 5 is an int32, 5L an int64, 1.5 a float; true, false; anything else is text.
Arg ReadArg(const std::string& word)
{
    // Gives nothing if the text isn't a T, so that the next kind can be tried.
    const auto as = []<class T>(std::string_view text, T value) -> std::optional<Arg>
    {
        try
        {
            FromText(text, value);
            return value;
        }
        catch (const std::invalid_argument&)
        {
            return std::nullopt;
        }
    };
    if (word == "true" || word == "false") return word == "true";
    if (const auto number = as(word, int32_t())) return *number;
    if (word.ends_with('L'))
        if (const auto number = as(std::string_view(word).substr(0, word.size() - 1), int64_t())) return *number;
    // A float needs its point; without one, a word that neither integer reading took stays text.
    if (const auto number = word.find('.') != word.npos ? as(word, float()) : std::nullopt) return *number;
    return word;
}

const MessageType& MessageNamed(const std::string& name)
{
    const MessageType* type = FindMessageType(name);
    if (!type) throw std::invalid_argument("there is no message " + name);
    return *type;
}

/// A message, or the settlement of a battle between cities.
Arg ReadRecord(const std::string& name, const std::string& fields)
{
    if (name == "combat_settlement_resp") return FromJson<Kestrum::combat_settlement_resp>(fields);
    return SharedMessage(FromJson(MessageNamed(name), nlohmann::json::parse(fields)));
}
} // namespace

CommandWords::CommandWords(std::string_view line) : rest(line) { SkipBlanks(); }

std::string CommandWords::Next()
{
    if (rest.empty()) throw std::invalid_argument("a word is missing");
    wasQuoted = rest[0] == '"';
    if (wasQuoted) rest.remove_prefix(1);
    // An unclosed quote reaches to the end of the line.
    const size_t end = std::min(rest.find(wasQuoted ? '"' : ' '), rest.size());
    std::string word(rest.substr(0, end));
    // Drops the closing quote or blank as well. Of "a b" c, the word is a b, and c is left. The
    // minimum matters for the last word, which has nothing behind it.
    rest.remove_prefix(std::min(rest.size(), end + 1));
    SkipBlanks();
    return word;
}

Vector2 CommandWords::NextPixel()
{
    const auto x = Next<float>();
    // Turned over, because the game counts y from below: on a screen 720 high, 10 20 becomes 10,
    // 700.
    return {x, static_cast<float>(Platform::Get().screen.y) - Next<float>()};
}

const MessageType& CommandWords::NextMessageType() { return MessageNamed(Next()); }

// Empties `rest`, which also ends the loop in RestAsArgs.
std::string CommandWords::Rest() { return std::string(std::exchange(rest, {})); }

SharedMessage CommandWords::RestAsMessage()
{
    const MessageType& type = NextMessageType();
    const std::string fields = Rest();
    return FromJson(type, nlohmann::json::parse(fields.empty() ? "{}" : fields));
}

Args CommandWords::RestAsArgs()
{
    Args args;
    while (!IsEmpty())
    {
        const std::string word = Next();
        // A brace makes the word before it a record's name. The record takes all that is left, so
        // it can only be the last argument.
        if (rest.starts_with('{'))
            args.Add(ReadRecord(word, Rest()));
        else
            args.Add(wasQuoted ? Arg(word) : ReadArg(word));
    }
    return args;
}

// If only blanks are left, the search finds nothing, and the minimum clears them all.
void CommandWords::SkipBlanks() { rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r"), rest.size())); }
