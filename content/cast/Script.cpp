// Reads cast.txt, which says at its top how it is written.

#include "Figure.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <sstream>

namespace
{
using Lines = std::vector<std::string>;

// Reads to the end of the words. Stopping earlier means that a word isn't a number; no words at
// all give an empty list, which the callers have to deal with.
std::vector<float> Numbers(std::istream& words)
{
    std::vector<float> numbers{std::istream_iterator<float>(words), {}};
    if (!words.eof()) throw std::invalid_argument("a number is expected");
    return numbers;
}

// Both marks stand for a left and a right joint: "arm*" is armL and armR. With "~" the right one
// also lags by half a pass, as legs do in a walk.
bool IsPair(const std::string& joint) { return joint.ends_with('*') || joint.ends_with('~'); }

std::string OfSide(std::string joint, float side)
{
    if (IsPair(joint)) joint.back() = side > 0 ? 'L' : 'R';
    return joint;
}

std::vector<float> Sides(const std::string& joint)
{
    return IsPair(joint) ? std::vector{1.0f, -1.0f} : std::vector{1.0f};
}

// Takes "leg~.p" apart into the joint "leg~" and the axis "p". A later track for the same joint
// and axis replaces the earlier one.
void AddTrack(Figure& figure, const std::string& clip, const std::string& what, const std::vector<float>& keys)
{
    if (what.size() < 3 || what[what.size() - 2] != '.' || keys.empty()) throw std::invalid_argument("no track");
    const std::string joint = what.substr(0, what.size() - 2);
    const char axis = what.back();
    for (const float side : Sides(joint))
    {
        Figure::Track track{keys, side < 0 && joint.ends_with('~') ? 0.5f : 0};
        // Mirroring left to right reverses these three: the turns "r" and "t" and the shift along
        // y. The others are the same on both sides.
        if (axis == 'r' || axis == 't' || axis == 'y')
            for (float& key : track.keys) key *= side;
        figure.clips[clip][{OfSide(joint, side), axis}] = track;
    }
}

// Declared ahead because "use" in a single line leads back to the lines of a whole part.
void Follow(Figure& figure, const Lines& lines, const std::map<std::string, Lines>& parts);

// Lines take effect in order, so a figure can use a part and then change what it brought; an
// unknown part throws.
void Follow(Figure& figure, const std::string& line, const std::map<std::string, Lines>& parts)
{
    std::istringstream words(line);
    std::string verb, name, second;
    words >> verb;
    if (verb == "use")
        while (words >> name) Follow(figure, parts.at(name), parts);
    else if (verb == "paint")
        while (words >> name >> second) figure.palette[name] = Rgb(uint32_t(std::stoul(second, nullptr, 16)));
    else if (verb == "size")
        figure.size *= Numbers(words).at(0);
    else if (verb == "portrait")
        figure.isPortrait = true;
    else if (verb == "layer")
    {
        // Drops only the shapes so far. The joints and clips stay, so what is added next moves
        // just as the figure beneath does.
        figure.shapes.clear();
        figure.isLayer = true;
    }
    else if (verb == "still")
    {
        while (words >> name)
            for (const float side : Sides(name))
                for (auto& clip : figure.clips)
                    std::erase_if(clip.second,
                                  [&](const auto& track) { return track.first.first == OfSide(name, side); });
    }
    else if (verb == "joint")
    {
        words >> name >> second;
        const auto at = Numbers(words);
        // A paired parent is taken on the same side, while a single one serves both. The y is for
        // the left and changes its sign for the right.
        for (const float side : Sides(name))
            figure.joints[OfSide(name, side)] = {OfSide(second, side), {at.at(0), at.at(1) * side, at.at(2)}};
    }
    else if (verb == "pose" || std::ranges::count(kClipKinds, verb, &ClipKind::name))
    {
        for (std::string track; std::getline(words, track, ',');)
        {
            std::istringstream keys(track);
            keys >> name;
            AddTrack(figure, verb, name, Numbers(keys));
        }
    }
    else
    {
        // Any other verb is taken for the kind of a shape; one that doesn't exist is refused only
        // when Posed builds its rings.
        words >> name >> second;
        const auto numbers = Numbers(words);
        for (const float side : Sides(name)) figure.shapes.push_back({verb, OfSide(name, side), second, numbers, side});
    }
}

void Follow(Figure& figure, const Lines& lines, const std::map<std::string, Lines>& parts)
{
    for (const std::string& line : lines) try
        {
            Follow(figure, line, parts);
        }
        catch (const std::exception& failure)
        {
            // Every level of "use" puts its own line in front, so the message shows the way to the
            // bad line.
            throw std::runtime_error(line + ": " + failure.what());
        }
}
} // namespace

std::vector<Figure> ReadFigures(const std::filesystem::path& file)
{
    std::map<std::string, Lines> parts;
    std::vector<Figure> figures;
    std::ifstream text(file);
    std::string part;
    for (std::string line; std::getline(text, line);)
    {
        // Without a "#", find gives npos and the whole line is kept.
        std::istringstream steps(line.substr(0, line.find('#')));
        for (std::string step; std::getline(steps, step, '|');)
        {
            std::istringstream words(step);
            std::string verb;
            if (!(words >> verb)) continue;
            if (verb != "part" && verb != "figure")
                parts[part].push_back(step);
            else if (words >> part && verb == "figure")
                figures.emplace_back().name = part;
        }
    }
    // Only now, when all parts are known, so that a part may be used above the place where it is
    // written.
    for (Figure& figure : figures) Follow(figure, parts[figure.name], parts);
    return figures;
}
