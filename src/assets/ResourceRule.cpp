/*
 * Translates a resource path into an entry of the file list with the help of pattern rules. The
 * constructor reads the list first, because the names in the rules are checked against it. Find
 * then walks the rules from top to bottom: Match takes the path apart at the stars, Insert builds
 * the name from the parts, and Choose settles a star left in that name. Tints gathered from
 * redirecting rules are multiplied into the result.
 */
#include "assets/ResourceRule.h"

#include "engine/scene/FieldText.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <sstream>
#include <stdexcept>

namespace
{
/// What each star of the pattern stands for, the shortest text that fits; none when the path doesn't fit.
std::optional<std::vector<std::string_view>> Match(std::string_view pattern, std::string_view path)
{
    const size_t star = pattern.find('*');
    if (star == std::string_view::npos)
        return pattern == path ? std::optional(std::vector<std::string_view>()) : std::nullopt;
    if (!path.starts_with(pattern.substr(0, star))) return std::nullopt;
    path.remove_prefix(star);
    for (size_t length = 0; length <= path.size(); ++length)
        if (auto rest = Match(pattern.substr(star + 1), path.substr(length)))
        {
            rest->insert(rest->begin(), path.substr(0, length));
            return rest;
        }
    return std::nullopt;
}

/// Puts the stars' texts in the places of {1}, {2}, …
std::string Insert(std::string_view text, const std::vector<std::string_view>& stars)
{
    std::string filled;
    // A place is three characters long, so only one digit fits between the braces. A number beyond
    // the pattern's stars makes at() throw.
    for (size_t open; (open = text.find('{')) != std::string_view::npos; text.remove_prefix(open + 3))
        filled.append(text.substr(0, open)).append(stars.at(static_cast<size_t>(text.at(open + 1) - '1')));
    return filled.append(text);
}

/// "3/35" and "35_b" give 35; a text without digits gives a number made of its letters.
uint32_t Number(std::string_view text)
{
    const size_t last = text.find_last_of("0123456789");
    if (last == std::string_view::npos)
    {
        uint32_t mixed = 2166136261u;
        // The order of the letters counts, and the same text gives the same number in every run.
        // The shift keeps the result below 2^24.
        for (const char letter : text) mixed = (mixed ^ static_cast<uint8_t>(letter)) * 16777619u;
        return mixed >> 8;
    }
    const size_t before = text.substr(0, last).find_last_not_of("0123456789");
    // In "3/35_b" the last digit is the 5 and the nearest other character before it the slash, so
    // the number starts at the second 3 and is 35. One too large for 32 bits leaves 0.
    const size_t first = before == std::string_view::npos ? 0 : before + 1;
    uint32_t number = 0;
    std::from_chars(text.data() + first, text.data() + last + 1, number);
    return number;
}
} // namespace

ResourceRule::ResourceRule(std::string_view ruleText, std::string_view list)
{
    std::istringstream listed{std::string(list)};
    for (std::string line; std::getline(listed, line);)
    {
        std::istringstream words(line);
        ResourceFile file;
        if (!(words >> file.name)) continue;
        float density;
        // A line with a name only, as for sounds, keeps density 1 and borders of 0.
        if (words >> density) file.density = density;
        for (int& edge : file.border) words >> edge;
        files.emplace(file.name, file);
    }

    std::istringstream ruled{std::string(ruleText)};
    for (std::string line, more; std::getline(ruled, line);)
    {
        if (line.starts_with('#')) continue;
        while (line.ends_with(',') && std::getline(ruled, more)) line += more.substr(more.find_first_not_of(' '));
        std::istringstream words(line);
        Rule rule;
        std::string names;
        if (!(words >> rule.pattern >> names)) continue;
        if (std::string tint; words >> tint) FromText(tint, rule.tint);
        for (const std::string_view item : SplitText(names, ','))
        {
            const size_t colon = item.find(':');
            const std::string_view name = item.substr(0, colon);
            // Names with a star, a place or a redirection are known only once a path is there, so
            // they can't be checked here.
            if (name.find_first_of("*{=") == std::string::npos && !files.contains(name))
                throw std::invalid_argument("no such file in the list: " + std::string(name));
            int times = 1;
            if (colon != std::string::npos) FromText(item.substr(colon + 1), times);
            // Repeating the name turns the choice into a plain index: "hut,house:2,palace" becomes
            // hut, house, house, palace.
            rule.names.insert(rule.names.end(), static_cast<size_t>(times), std::string(name));
        }
        rules.push_back(std::move(rule));
    }
}

ResourceFile ResourceRule::Find(std::string_view wanted) const
{
    std::string path(wanted);
    if (const auto listed = files.find(path); listed != files.end()) return listed->second;
    Colour tint;
    for (const Rule& rule : rules)
    {
        const auto stars = Match(rule.pattern, path);
        if (!stars) continue;
        const std::string_view key = stars->empty() ? path : stars->front();
        // Numbers count from 1, and 0 is taken as 1. With hut, house, house, palace, 3 gives place
        // 2, a house, and 9 is held at the last place, the palace.
        const size_t place = rule.names.size() == 1 ? 0 : std::max(Number(key), 1u) - 1;
        const std::string name = Insert(rule.names[std::min(place, rule.names.size() - 1)], *stars);
        if (name.starts_with('='))
        {
            // Only the rules below are tried with the new path, so redirections can't run in a
            // circle. The list isn't asked directly again: the new path needs a rule even if it is
            // a listed name.
            path = name.substr(1);
            tint = tint * rule.tint;
            continue;
        }
        const auto file = files.find(Choose(name, key));
        if (file == files.end()) continue;
        ResourceFile found = file->second;
        found.tint = tint * rule.tint;
        return found;
    }
    return {};
}

std::string ResourceRule::Choose(const std::string& name, std::string_view key) const
{
    if (name.find('*') == std::string::npos) return name;
    std::vector<std::pair<std::string_view, std::string_view>> fitting; // what the star stands for, and the name
    for (const auto& [listed, file] : files)
        if (const auto stars = Match(name, listed)) fitting.emplace_back(stars->front(), listed);
    if (fitting.empty()) return {};
    const std::string_view word = key.substr(key.rfind('/') + 1);
    const uint32_t number = Number(key);
    for (const auto& [place, listed] : fitting)
        if (place == word || Number(place) == number) return std::string(listed);
    // Nothing has this word or number, so the remainder picks one in the order of the names: for 7
    // among head/10, head/11 and head/12 it is 7 % 3 = 1, head/11.
    return std::string(fitting[number % fitting.size()].second);
}
