/*
 * Cuts tiles out of freeciv's picture sheets, enlarges them and adds them to the gallery as a list
 * directs. Each line names a gallery folder and a sheet, then the tags wanted. Sheet reads the
 * grid and the tags from the .spec file beside the picture, and CutPictures asks it for tiles by
 * tag, by place or in eight directions; a sheet name ending in '/' means a folder of single
 * pictures instead. The white tiger is made last, from the tiger that the list must have supplied.
 */
#include "Artists.h"

#include <fstream>
#include <optional>
#include <regex>
#include <sstream>

namespace
{
/// Directions on the screen, from up on, clockwise. On the sheets' slanted map, north points to the upper right.
constexpr const char* kWays[] = {"nw", "n", "ne", "e", "se", "s", "sw", "w"};

struct Tile
{
    int x = 0, y = 0, width = 0, height = 0;
};

/// The tiles of one sheet of freeciv's pictures, by tag ("ts.silk") and by place ("2,4": row and column).
class Sheet
{
public:
    explicit Sheet(const std::string& name) : image(Image::Load(std::string(FREECIV "/") + name + ".png"))
    {
        std::ifstream text(std::string(FREECIV "/") + name + ".spec");
        const std::regex setting(R"(^\s*(\w+)\s*=\s*(\d+))"), tile(R"re(^\s*(\d+),\s*(\d+),\s*"([^"]+)")re");
        // Holds the latest value of each setting, so a tile is placed by the grid lines above it
        // in the file.
        std::map<std::string, int> grid;
        std::smatch found;
        for (std::string line; std::getline(text, line);)
            if (std::regex_search(line, found, setting))
                grid[found[1]] = std::stoi(found[2]);
            else if (std::regex_search(line, found, tile))
                tiles[found[3]] = Place(grid, std::stoi(found[1]), std::stoi(found[2]));
        // Kept as it stands at the end of the file, for places such as "2,4", which have no tag.
        first = grid;
    }

    Image Cut(const std::string& tag) const
    {
        // stoi stops at the comma, so "2,4" gives row 2 and column 4. A tag that the sheet lacks
        // throws.
        const size_t comma = tag.find(',');
        const Tile t =
            comma == std::string::npos ? tiles.at(tag) : Place(first, std::stoi(tag), std::stoi(tag.substr(comma + 1)));
        return image.Cut(t.x, t.y, t.width, t.height);
    }

private:
    static Tile Place(const std::map<std::string, int>& grid, int row, int column)
    {
        // A missing setting counts as 0, as for a sheet without gaps. With dx = 64, a border of 1
        // and a left edge of 1, column 2 starts at 1 + 2 * 65 = 131.
        const auto value = [&](const char* name) { return grid.contains(name) ? grid.at(name) : 0; };
        const int width = value("dx"), height = value("dy"), gap = value("pixel_border");
        return {value("x_top_left") + column * (width + gap), value("y_top_left") + row * (height + gap), width,
                height};
    }

    Image image;
    std::map<std::string, Tile> tiles;
    std::map<std::string, int> first;
};
} // namespace

void CutPictures(Gallery& gallery, const std::filesystem::path& list)
{
    std::ifstream text(list);
    for (std::string line; std::getline(text, line);)
    {
        std::istringstream words(line);
        std::string folder, sheetName;
        if (line.starts_with('#') || !(words >> folder >> sheetName)) continue;
        const bool files = sheetName.ends_with('/');
        const std::optional<Sheet> sheet = files ? std::nullopt : std::optional<Sheet>(sheetName);
        // Twice as large as they are: a soft enlargement looks better than the screen's own.
        const auto add = [&](const std::string& name, const Image& tile)
        { gallery.Add(folder + '/' + name, tile.Scaled(tile.Width() * 2, tile.Height() * 2), 2); };
        for (std::string tag; words >> tag;)
        {
            const size_t equals = tag.find('=');
            // Without '=' the name is the tag after its last dot, so ts.silk becomes silk. If
            // there is no dot, npos + 1 wraps around to 0 and the whole tag is kept.
            std::string name = equals == std::string::npos ? tag.substr(tag.rfind('.') + 1) : tag.substr(equals + 1);
            tag.resize(std::min(equals, tag.size()));
            if (files)
                add(name, Image::Load(FREECIV "/" + sheetName + tag + ".png"));
            else if (tag.ends_with('*'))
            {
                // A tag such as u.horse_* stands for eight tiles: the name is cut to horse, and
                // horse-0 comes from u.horse_nw, horse-1 from u.horse_n and so on.
                name.resize(name.find_first_of("_*"));
                for (int way = 0; way < 8; ++way)
                    add(name + '-' + std::to_string(way), sheet->Cut(tag.substr(0, tag.size() - 1) + kWays[way]));
            }
            else
                add(name, sheet->Cut(tag).Trimmed());
        }
    }
    // Green and blue are derived from red, which is strong in orange fur and weak in the stripes.
    // So the fur turns nearly white while the stripes stay dark.
    const auto bleach = [](Colour c, int, int) { return Colour{c.r, 0.98f * c.r, 0.94f * c.r, c.a}; };
    gallery.Add("animal/white-tiger", gallery["animal/tiger"].Painted(bleach), 1.5f);
}
