#pragma once

#include "engine/Geometry.h"

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

/// One of the sample content's pictures or sounds.
struct ResourceFile
{
    std::string name;            // "ui/close": the file below the list's folder, without its extension
    float density = 1;           // pixels for one unit of a layout, or for 1/100 of a world unit
    std::array<int, 4> border{}; // pixels that stay as they are when it is stretched: left, top, right, bottom
    Colour tint;                 // multiplied with its own colours

    bool operator==(const ResourceFile&) const = default;
};

/// Says which file of the sample content stands for a resource path ("UI2/NewHead1/3_1"), so that none is ever
/// missing. It knows names only and opens no file.
///
/// The rules are lines of three words; the first whose pattern fits the path holds. A line that begins with `#`
/// is a comment.
///
///     PATTERN           NAME          TINT (#rrggbb, may be left out)
///     UI2/Com/53_ziji   mark/own
///     UI2/NewHead1/*_1  head/*                    one of the heads
///     UI2/Image/era_*   hut,house:2,palace        hut for 1, house for 2 and 3, palace from 4 on
///     MonModel/*/*-*-*  march/*-{3}               {3}: what the pattern's third star stands for
///     UI2/Ico/*/*       =build/{1}/{2}            the search goes on below with this path, and tints mix
///
/// What the pattern's first star stands for chooses: its last number from a list, which may go on in the next line
/// after a comma; and for a star in a name the listed file with that word or number in this place, else one by the
/// number, else by the letters. A rule whose file isn't listed is passed over. A path that is itself a listed name
/// needs no rule.
class ResourceRule
{
public:
    /// `list` has a line for each file: its name and, for pictures, density and border. Throws when a rule names a
    /// file that isn't listed.
    ResourceRule(std::string_view rules, std::string_view list);

    /// The last rule should fit everything; without one that fits, the name is empty.
    ResourceFile Find(std::string_view path) const;

private:
    struct Rule
    {
        std::string pattern;
        std::vector<std::string> names;
        Colour tint;
    };
    std::string Choose(const std::string& name, std::string_view key) const;

    std::vector<Rule> rules;
    std::map<std::string, ResourceFile, std::less<>> files;
};
