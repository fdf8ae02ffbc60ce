#include "../paint/Parallel.h"
#include "Effects.h"
#include "Figure.h"

#include <algorithm>
#include <fstream>
#include <iostream>

/// Makes sheets of frames for each figure and each effect, or only for the figures that are named:
/// cast SOURCES FOLDER [FIGURE]…
int main(int count, char** arguments)
try
{
    if (count < 3) throw std::runtime_error("usage: cast SOURCES FOLDER [FIGURE]...");
    const std::filesystem::path sources = arguments[1], folder = arguments[2];
    const std::vector<std::string> wanted(arguments + 3, arguments + count);
    std::vector<Figure> figures = ReadFigures(sources / "cast.txt");
    if (!wanted.empty())
        std::erase_if(figures, [&](const Figure& one) { return !std::ranges::count(wanted, one.name); });
    std::ranges::stable_sort(figures, std::greater(), &Figure::size); // those that take longest begin first
    InParallel(figures.size(), [&](size_t i) { WriteSheets(folder, figures[i].name, Film(figures[i])); });

    const auto effects = PaintEffects();
    for (const auto& [name, shots] : effects) WriteSheets(folder, name, shots);

    std::ofstream list(folder / "cast.list");
    for (const Figure& figure : figures) list << figure.name << '\n';
    for (const auto& [name, shots] : effects) list << name << '\n';
}
catch (const std::exception& failure)
{
    std::cerr << "cast: " << failure.what() << '\n';
    return 1;
}
