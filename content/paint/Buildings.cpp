#include "Artists.h"
#include "Parallel.h"
#include "Props.h"
#include "Timber.h"

#include <fstream>
#include <sstream>

using namespace Timber;

namespace
{
template <class T>
T Named(const std::map<std::string, T>& all, const std::string& name)
{
    const auto found = all.find(name);
    if (found == all.end()) throw std::invalid_argument("unknown: " + name);
    return found->second;
}

const std::map<std::string, Shape> kShapes = {
    {"gable", Shape::Gable}, {"hip", Shape::Hip}, {"hip-gable", Shape::HipGable}, {"tent", Shape::Tent}};
const std::map<std::string, Colour> kTiles = {{"grey", kGreyTiles},     {"green", kGreenTiles},  {"gold", kGoldTiles},
                                              {"brown", Rgb(0x7A5A48)}, {"blue", Rgb(0x4A7A8A)}, {"red", Rgb(0x824A3E)},
                                              {"straw", Rgb(0xC9A25A)}};
const std::map<std::string, Material> kYards = {{"earth", Ground(Rgb(0xB9A074))},
                                                {"meadow", Ground(Rgb(0x8BA458))},
                                                {"sand", Ground(Rgb(0xD2BE8C))},
                                                {"paving", Brick(Rgb(0xA59D8D))},
                                                {"marble", Brick(Rgb(0xB9B2A2))}};

/// hall X Y WIDTH DEPTH WALLS ROOF TILES FLOORS plain
void Hall(Solid& model, std::istringstream& words, float ground)
{
    float x, y, width, depth, tall;
    std::string shapeName, tiles;
    words >> x >> y >> width >> depth >> tall >> shapeName >> tiles;
    int floors = 1;
    if (!(words >> floors)) floors = 1, words.clear();
    std::string plain;
    words >> plain;

    const Shape shape = Named(kShapes, shapeName);
    const bool straw = tiles == "straw";
    const float w = width / 2, d = depth / 2, eaves = 0.17f + 0.04f * std::min(w, d);
    const Material roof = straw ? Thatch() : Tiles(Named(kTiles, tiles));
    model.Box({x - w - 0.1f, y - d - 0.1f, ground}, {x + w + 0.1f, y + d + 0.1f, ground + 0.07f}, Brick());
    float z = ground + 0.07f;
    for (int floor = 1; floor <= floors; ++floor)
    {
        const float in = 0.13f * float(floor - 1);
        const Vec low{x - w + in, y - d + in, z}, high{x + w - in, y + d - in, z + tall};
        const int bays = std::max(1, int(std::max(width, depth) / 0.45f));
        Body(model, low, high, {bays, straw ? kWood : plain.empty() ? kRed : kDarkWood, false, !straw});
        z += tall;
        Roof(model, {low.x - eaves, low.y - eaves, z}, {high.x + eaves, high.y + eaves, 0},
             floor == floors ? 0.30f + 0.36f * std::min(w, d) : 0.22f, floor == floors ? shape : Shape::Hip, roof);
        z += 0.14f;
    }
}

/// One line of the list, see there.
std::pair<std::string, Solid> Build(const std::string& line)
{
    std::istringstream parts(line);
    std::string part, name, yard;
    std::getline(parts, part, '|');
    std::istringstream head(part);
    float wide = 1, deep = 1, ground = 0.06f;
    head >> name >> wide;
    if (head.peek() == 'x')
        head.ignore(1) >> deep;
    else
        deep = wide;
    if (!(head >> yard >> ground)) ground = 0.06f;

    Solid model;
    if (yard == "none")
        ground = 0;
    else if (yard == "shore")
        model.Box({0.04f - wide / 2, 0.04f - deep / 2, 0}, {wide / 2 - 0.04f, deep / 2 - 0.9f, ground},
                  kYards.at("sand"));
    else
        model.Box({0.04f - wide / 2, 0.04f - deep / 2, 0}, {wide / 2 - 0.04f, deep / 2 - 0.04f, ground},
                  Named(kYards, yard));
    while (std::getline(parts, part, '|'))
    {
        std::istringstream words(part);
        std::string thing;
        words >> thing;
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
        if (line.empty() || line[0] == '#') continue;
        while (line.ends_with('|') && std::getline(text, more)) line += more;
        lines.push_back(line);
    }
    std::vector<std::pair<std::string, Solid>> models(lines.size());
    InParallel(lines.size(),
               [&](size_t i)
               {
                   models[i] = Build(lines[i]);
                   gallery.Add("building/" + models[i].first, models[i].second.OnMap());
                   if (lines[i].starts_with("wonder-")) // the ground on which it rises
                       gallery.Add("site/" + models[i].first,
                                   Build(lines[i].substr(0, lines[i].find('|'))).second.OnMap());
                   for (int quarters = 1; quarters < 4 && lines[i].find(" shore ") != std::string::npos; ++quarters)
                   {
                       Solid turned;
                       turned.Add(models[i].second, {}, quarters);
                       gallery.Add("building/" + models[i].first + "-turned-" + std::to_string(quarters),
                                   turned.OnMap());
                   }
               });
    return {std::make_move_iterator(models.begin()), std::make_move_iterator(models.end())};
}
