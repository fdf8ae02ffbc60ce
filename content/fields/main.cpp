// Makes the files of the battlefields and the tile map from their plans: fields PLANS FOLDER
//
// A plan has a letter for each cell:
//   .  open     ,  open, with flowers     :  a path     T  a tree     o  a rock     x  blocked, and bare
//   H  the lower left corner of a house     D  its door     f  a fire

#include "battle/maps/BattleGrid.h"
#include "engine/files/Files.h"

#include <cstdio>
#include <fstream>

namespace
{
class Plan
{
public:
    explicit Plan(const std::filesystem::path& file)
    {
        std::ifstream lines(file);
        for (std::string line; std::getline(lines, line);)
            if (!line.starts_with('#')) rows.push_back(line);
    }
    int Width() const { return static_cast<int>(rows.at(0).size()); }
    int Height() const { return static_cast<int>(rows.size()); }
    char At(int x, int y) const { return rows.at(y).at(x); }
    bool IsOpen(int x, int y) const { return std::string_view(".,:").find(At(x, y)) != std::string_view::npos; }

    /// What stands there, as content/pictures.rules numbers it; 0 for nothing. Neighbours differ.
    int PictureAt(int x, int y) const
    {
        const int kind = (x * 7 + y * 13 + x * y / 3) % 4;
        constexpr std::pair<char, int> firsts[] = {{'T', 1}, {'o', 5}, {',', 9}};
        for (const auto& [letter, first] : firsts)
            if (At(x, y) == letter) return first + kind;
        constexpr std::pair<char, int> singles[] = {{'H', 13}, {'D', 14}, {'f', 16}};
        for (const auto& [letter, number] : singles)
            if (At(x, y) == letter) return number;
        return 0;
    }

private:
    std::vector<std::string> rows;
};

std::string Battlefield(const Plan& plan)
{
    BattleGrid grid(plan.Width(), plan.Height());
    for (int x = 0; x < grid.Width; ++x)
        for (int y = 0; y < grid.Height; ++y)
            *grid.Find(x, y) = {!plan.IsOpen(x, y), static_cast<uint8_t>(plan.PictureAt(x, y))};
    return grid.Bytes();
}

void PutWord(std::string& bytes, size_t at, int word)
{
    bytes[at] = static_cast<char>(word);
    bytes[at + 1] = static_cast<char>(word >> 8);
}

/// As MapReader::NewLoadMapType reads it. All is of tile set 0, and a word is its picture's number + 1.
std::string TileMap(const Plan& plan)
{
    std::string bytes(700, 0);
    PutWord(bytes, 96, plan.Width());
    PutWord(bytes, 98, plan.Height());
    for (int x = 0; x < plan.Width(); ++x)
        for (int y = 0; y < plan.Height(); ++y)
        {
            std::string cell(19, 0);
            const int object = plan.PictureAt(x, y);
            PutWord(cell, 0, 2 | (plan.IsOpen(x, y) ? 0 : 0x8000));
            PutWord(cell, 2, plan.At(x, y) == ':' ? 2 : 0);
            PutWord(cell, 4, object != 0 ? object + 1 : 0);
            if (plan.At(x, y) == 'D') cell[6] = cell[7] = 1; // door 1, which is open in the next picture
            if (plan.At(x, y) == 'f') cell[8] = 4;           // frames
            bytes += cell;
        }
    return bytes;
}
} // namespace

int main(int count, char** arguments)
try
{
    if (count != 3) throw std::runtime_error("usage: fields PLANS FOLDER");
    const std::filesystem::path plans = arguments[1], folder = arguments[2];
    for (const std::string name : {"plain", "flags"})
        Files::Write(folder / "Battle" / (name + ".map"), Battlefield(Plan(plans / (name + ".txt"))));
    Files::Write(folder / "Tile/village.map", TileMap(Plan(plans / "village.txt")));
}
catch (const std::exception& failure)
{
    std::fprintf(stderr, "fields: %s\n", failure.what());
    return 1;
}
