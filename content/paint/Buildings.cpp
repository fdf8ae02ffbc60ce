/*
 * Turns a text list into solid models of buildings and adds their pictures to the gallery. Each
 * entry starts with a name, a plot size, a yard and a ground height; the parts after it, split by
 * '|', put halls and props on that plot. BuildCity gathers the entries first and then builds them
 * in parallel, and Build settles the ground before the parts, since they stand on it. Coordinates
 * are centred on the plot, so a turned model stays on it. The models go back to the caller once
 * their pictures are drawn.
 */
#include "Artists.h"
#include "Materials.h"
#include "Parallel.h"
#include "Props.h"
#include "Timber.h"

#include <algorithm>
#include <fstream>
#include <sstream>

using namespace Timber;

namespace
{
// Returns a copy of the entry. A misspelt word in the list throws with that word in the message,
// so it cannot slip through as a default.
template <class T>
T Named(const std::map<std::string, T>& all, const std::string& name)
{
    const auto found = all.find(name);
    if (found == all.end()) throw std::invalid_argument("unknown: " + name);
    return found->second;
}

const std::map<std::string, Shape> kShapes = {
    {"gable", Shape::Gable}, {"hip", Shape::Hip}, {"hip-gable", Shape::HipGable}, {"tent", Shape::Tent}};
// Hall asks for straw and reed by name when no finish is given, so renaming one of them here also
// changes the walls beneath it.
const std::map<std::string, Material> kRoofs = {{"grey", Tiles()},
                                                {"green", Tiles(kGreenTiles)},
                                                {"gold", Tiles(kGoldTiles)},
                                                {"slate", Tiles(Rgb(0x3E4C60))},
                                                {"brown", Tiles(Rgb(0x7A5A48))},
                                                {"blue", Tiles(Rgb(0x4A7A8A))},
                                                {"red", Tiles(Rgb(0x824A3E))},
                                                {"clay", Tiles(Rgb(0x9E7048))},
                                                {"moss", Tiles(Rgb(0x5E6C54))},
                                                {"violet", Tiles(Rgb(0x5F5362))},
                                                {"straw", Thatch()},
                                                {"reed", Thatch(Rgb(0x94805C))},
                                                {"mud", Ground(Rgb(0x9C7E58))}};
// Yard treats paving and marble apart by name, and Build takes sand from here for a shore.
const std::map<std::string, Material> kYards = {{"earth", Ground(Rgb(0xB9A074))},
                                                {"meadow", Ground(Rgb(0x8BA458))},
                                                {"sand", Ground(Rgb(0xD2BE8C))},
                                                {"paving", Brick(Rgb(0xA59D8D))},
                                                {"marble", Brick(Rgb(0xB9B2A2))}};

// Two colours are enough for a finish with windows; loam and rough pass false to go without.
struct Finish
{
    Colour pillars, plaster;
    bool hasWindows = true;
};
const std::map<std::string, Finish> kFinishes = {{"painted", {kRed, Rgb(0xE6DAC2)}},
                                                 {"plain", {kDarkWood, Rgb(0xE6DAC2)}},
                                                 {"boards", {kDarkWood, Rgb(0xA87848)}},
                                                 {"loam", {kWood, Rgb(0xC89658), false}},
                                                 {"rough", {kWood, Rgb(0xE6DAC2), false}}};

/// hall X Y WIDTH DEPTH WALLS ROOF TILES FLOORS FINISH
void Hall(Solid& model, std::istringstream& words, float ground)
{
    float x, y, width, depth, tall;
    std::string shapeName, tiles;
    words >> x >> y >> width >> depth >> tall >> shapeName >> tiles;
    // Floors and finish may both be left out. In "grey plain" the word plain fails as a number, so
    // the count goes back to 1 and clear() lets the same word be read as the finish.
    int floors = 1;
    if (!(words >> floors))
    {
        floors = 1;
        words.clear();
    }
    std::string finishName;
    if (!(words >> finishName)) finishName = tiles == "straw" || tiles == "reed" ? "rough" : "painted";

    const Shape shape = Named(kShapes, shapeName);
    const Finish finish = Named(kFinishes, finishName);
    // The shorter side governs eaves and roof. A hall of 2 by 1.2 has w = 1 and d = 0.6, so its
    // eaves reach out 0.17 + 0.024 = 0.194 and its top roof gets 0.30 + 0.216 = 0.516.
    const float w = width / 2, d = depth / 2, eaves = 0.17f + 0.04f * std::min(w, d);
    const Material roof = Named(kRoofs, tiles);
    model.Box({x - w - 0.1f, y - d - 0.1f, ground}, {x + w + 0.1f, y + d + 0.1f, ground + 0.07f}, Brick());
    float z = ground + 0.07f;
    for (int floor = 1; floor <= floors; ++floor)
    {
        // Each floor stands 0.13 further in on all sides than the one below. Width and depth must
        // therefore exceed 0.26 for each extra floor, or low and high would cross.
        const float in = 0.13f * float(floor - 1);
        const Vec low{x - w + in, y - d + in, z}, high{x + w - in, y + d - in, z + tall};
        // Counted from the ground floor's longer side, so the narrower upper floors keep the same
        // number: 2 / 0.45 gives 4. The minimum serves halls shorter than 0.45.
        const int bays = std::max(1, int(std::max(width, depth) / 0.45f));
        Body(model, low, high, {bays, finish.pillars, false, finish.hasWindows, finish.plaster});
        z += tall;
        Roof(model, {low.x - eaves, low.y - eaves, z}, {high.x + eaves, high.y + eaves, 0},
             floor == floors ? 0.30f + 0.36f * std::min(w, d) : 0.22f, floor == floors ? shape : Shape::Hip, roof);
        z += 0.14f;
    }
}

/// Soil that runs out unevenly into the meadow; what is laid of stone has straight edges.
void Yard(Solid& model, Vec low, Vec high, const std::string& name)
{
    const Material& floor = Named(kYards, name);
    if (name == "paving" || name == "marble") return model.Box(low, high, floor);
    // Height follows the distance to the nearest edge and turns negative at the rim, so the soil
    // ends where the sheet dips below zero. With edge = 0.10 and high.z = 0.06, a point 0.13
    // inside lies at 0.03 and one on the rim at -0.06.
    const auto height = [=](float x, float y)
    {
        const float inside = std::min({x - low.x, high.x - x, y - low.y, high.y - y});
        const float edge = 0.02f + 0.16f * Materials::Clouds(x * 60 + 500, y * 60 + 700, 14);
        return high.z * std::clamp((inside - edge) / 0.06f, -1.0f, 1.0f);
    };
    constexpr float perCell = 14;
    model.Sheet(low, high, int((high.x - low.x) * perCell), int((high.y - low.y) * perCell), height, floor);
}

/// One line of the list, see there.
std::pair<std::string, Solid> Build(const std::string& line)
{
    std::istringstream parts(line);
    std::string part, name, yard;
    std::getline(parts, part, '|');
    std::istringstream head(part);
    float wide = 1, deep = 1, ground = 0.06f;
    // The size is 3x2, or a single 3 for a square plot; reading the first number stops at the x,
    // which tells the two apart.
    head >> name >> wide;
    if (head.peek() == 'x')
        head.ignore(1) >> deep;
    else
        deep = wide;
    // A failed read can leave 0 in ground, so the default is set again.
    if (!(head >> yard >> ground)) ground = 0.06f;

    Solid model;
    // With none, things stand at height 0 whatever ground was given. A shore's sand stops 0.9
    // short of the high y side, leaving a strip for the water: at a depth of 3 it runs from y =
    // -1.46 to 0.6.
    if (yard == "none")
        ground = 0;
    else if (yard == "shore")
        model.Box({0.04f - wide / 2, 0.04f - deep / 2, 0}, {wide / 2 - 0.04f, deep / 2 - 0.9f, ground},
                  kYards.at("sand"));
    else
        Yard(model, {0.04f - wide / 2, 0.04f - deep / 2, 0}, {wide / 2 - 0.04f, deep / 2 - 0.04f, ground}, yard);
    while (std::getline(parts, part, '|'))
    {
        std::istringstream words(part);
        std::string thing;
        words >> thing;
        // A hall uses up its whole part. Other things take a list of places, as in "logs 1 2, 3
        // 4", where ignore(1) steps over the one character between two pairs.
        if (thing == "hall")
            Hall(model, words, ground);
        else
            for (float x, y; words >> x >> y; words.ignore(1)) Props::Put(model, thing, {x, y, ground});
    }
    return {name, std::move(model)};
}
} // namespace

City BuildCity(Gallery& gallery, const std::filesystem::path& list)
{
    std::ifstream text(list);
    std::vector<std::string> lines;
    for (std::string line, more; std::getline(text, line);)
    {
        // An entry goes on in the next line while it ends with '|'. Lines joined this way are not
        // tested for '#', so a remark there would become part of the entry.
        if (line.empty() || line[0] == '#') continue;
        while (line.ends_with('|') && std::getline(text, more)) line += more;
        lines.push_back(line);
    }
    // Sized before the work starts: each task fills its own slot, and no slot moves while a task
    // holds a reference to a name in it.
    std::vector<std::pair<std::string, Solid>> models(lines.size());
    InParallel(lines.size(),
               [&](size_t i)
               {
                   models[i] = Build(lines[i]);
                   gallery.Add("building/" + models[i].first, models[i].second.OnMap());
                   if (lines[i].starts_with("wonder-")) // the ground on which it rises
                       gallery.Add("site/" + models[i].first,
                                   Build(lines[i].substr(0, lines[i].find('|'))).second.OnMap());
                   // At a shore it faces the water; a house has other looks, its own or this.
                   const std::string &name = models[i].first, second = name + "-2 ";
                   const bool isAtShore = lines[i].find(" shore ") != std::string::npos;
                   // Only names with a single hyphen count, such as house-3. The space at the end
                   // of second makes house-3-2 match as its second look, but not house-3-20.
                   const bool isOnlyLook =
                       name.starts_with("house-") && std::ranges::count(name, '-') == 1 &&
                       std::ranges::none_of(lines, [&](const std::string& line) { return line.starts_with(second); });
                   // The unturned picture is the first look, so the turns of a house end in -2 to
                   // -4. At a shore they end in -turned-1 to -turned-3, even for a house.
                   for (int quarters = 1; quarters < 4 && (isAtShore || isOnlyLook); ++quarters)
                   {
                       Solid turned;
                       turned.Add(models[i].second, {}, quarters);
                       const std::string side =
                           isAtShore ? "-turned-" + std::to_string(quarters) : "-" + std::to_string(quarters + 1);
                       gallery.Add("building/" + name + side, turned.OnMap());
                   }
               });
    return {std::make_move_iterator(models.begin()), std::make_move_iterator(models.end())};
}
