#include "Artists.h"

#include <fstream>
#include <regex>
#include <sstream>

namespace
{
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
        std::map<std::string, int> grid;
        std::smatch found;
        for (std::string line; std::getline(text, line);)
            if (std::regex_search(line, found, setting))
                grid[found[1]] = std::stoi(found[2]);
            else if (std::regex_search(line, found, tile))
                tiles[found[3]] = Place(grid, std::stoi(found[1]), std::stoi(found[2]));
        first = grid;
    }

    Image Cut(const std::string& tag) const
    {
        const size_t comma = tag.find(',');
        const Tile t =
            comma == std::string::npos ? tiles.at(tag) : Place(first, std::stoi(tag), std::stoi(tag.substr(comma + 1)));
        return image.Cut(t.x, t.y, t.width, t.height);
    }

private:
    static Tile Place(const std::map<std::string, int>& grid, int row, int column)
    {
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
        const Sheet sheet(sheetName);
        for (std::string tag; words >> tag;)
        {
            const size_t equals = tag.find('=');
            const std::string name =
                equals == std::string::npos ? tag.substr(tag.rfind('.') + 1) : tag.substr(equals + 1);
            const Image tile = sheet.Cut(tag.substr(0, equals)).Trimmed();
            // Twice as large as they are: a soft enlargement looks better than the screen's own.
            gallery.Add(folder + '/' + name, tile.Scaled(tile.Width() * 2, tile.Height() * 2), 2);
        }
    }
}
