/*
 * Parses the text form of animation states into states with their tracks, and changes between
 * them. The constructor goes line by line: an indented line becomes a track of the latest state
 * through ReadTrack and ReadKey, one with ">" as its second word a change, and any other a new
 * state. Errors are thrown as std::invalid_argument from below and gain name and line number in
 * one place.
 */
#include "engine/scene/AnimationStates.h"

#include "engine/scene/FieldText.h"

#include <fmt/format.h>
#include <iterator>
#include <sstream>

using States = AnimationStates;

std::function<std::shared_ptr<const States>(std::string_view path)> States::find = [](std::string_view)
{ return nullptr; };

// An empty path is allowed and gives no states; a path that finds nothing throws.
void FromText(std::string_view path, std::shared_ptr<const States>& states)
{
    states = path.empty() ? nullptr : States::find(path);
    if (!states && !path.empty()) throw std::invalid_argument("no animation states " + std::string(path));
}

namespace
{
States::Key ReadKey(States::Property property, const std::string& word)
{
    // Split at the first colon, so the value may contain more of them: "0.25:0.8,0.8" has the time
    // 0.25 and the pair 0.8,0.8.
    const size_t colon = word.find(':');
    if (colon == word.npos) throw std::invalid_argument("\"" + word + "\" is not TIME:VALUE");
    const std::string text = word.substr(colon + 1);
    States::Key key;
    FromText(word.substr(0, colon), key.time);
    Vector2 pair;
    Colour colour;
    bool flag = false;
    switch (property)
    {
    case States::Property::position:
    case States::Property::scale:
        FromText(text, pair);
        key.value = {pair.x, pair.y};
        break;
    case States::Property::rotation:
    case States::Property::alpha:
        // One number goes in the first place; the other three stay 0.
        FromText(text, key.value[0]);
        break;
    case States::Property::colour:
        FromText(text, colour);
        key.value = {colour.r, colour.g, colour.b, colour.a};
        break;
    case States::Property::active:
        FromText(text, flag);
        key.value = {flag ? 1.0f : 0.0f};
        break;
    case States::Property::sprite:
        FromText(text, key.sprite);
        break;
    }
    return key;
}

// Expects at least one word. Keys stay in the order in which they are written; nothing sorts them
// by time.
States::Track ReadTrack(const std::vector<std::string>& words)
{
    States::Track track{words[0] == "." ? "" : words[0], {}, {}};
    // Too few words and an unknown property both end up as no property, and so in the same
    // message.
    const auto property = words.size() > 2 ? EnumFromName<States::Property>(words[1]) : std::nullopt;
    if (!property) throw std::invalid_argument("expected OBJECT PROPERTY TIME:VALUE …");
    track.property = *property;
    for (size_t i = 2; i < words.size(); ++i) track.keys.push_back(ReadKey(*property, words[i]));
    return track;
}
} // namespace

States::AnimationStates(std::string_view name, std::string_view text)
{
    int number = 0;
    for (const std::string_view line : SplitText(text, '\n')) try
        {
            // Counted before blank lines and comments are skipped, so that the number in a message
            // matches the text.
            ++number;
            std::istringstream stream{std::string(line)};
            const std::vector<std::string> words(std::istream_iterator<std::string>(stream), {});
            if (words.empty() || words[0][0] == '#') continue;
            // Only a space marks a track; a line indented by a tab is read as a state or a change.
            // The line isn't empty here, as it has words.
            if (line[0] == ' ')
            {
                if (states.empty()) throw std::invalid_argument("a state must come first");
                states.back().tracks.push_back(ReadTrack(words));
            }
            else if (words.size() >= 3 && words[1] == ">")
            {
                Change& change = changes.emplace_back(Change{words[0] == "*" ? "" : words[0], words[2], {}, {}});
                if (words.size() == 3) continue;
                // "speed=1" gives the name speed and the number 1. With "hit" there is no equals
                // sign: substr takes the whole word, and number stays unset, which marks a
                // trigger.
                const size_t equals = words[3].find('=');
                change.name = words[3].substr(0, equals);
                if (equals != std::string::npos) FromText(words[3].substr(equals + 1), change.number.emplace());
            }
            else
            {
                if (words.size() < 2) throw std::invalid_argument("expected STATE SECONDS [loop]");
                State& state = states.emplace_back(State{words[0], 0, words.size() > 2 && words[2] == "loop", {}});
                FromText(words[1], state.length);
            }
        }
        catch (const std::invalid_argument& failure)
        {
            throw std::invalid_argument(fmt::format("{}:{}: {}", name, number, failure.what()));
        }
    // Changes alone don't suffice: there must be a state to begin with.
    if (states.empty()) throw std::invalid_argument(fmt::format("{} has no states", name));
}
