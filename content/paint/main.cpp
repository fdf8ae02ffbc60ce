/*
 * Paints the pictures in two stages that share one gallery. The artists in the table are handed to
 * InParallel together; the steps after that follow one another in a fixed order, and the list is
 * written last. The city built from buildings.txt is passed on to the scenes. An exception that
 * reaches main ends the run with its message and exit code 1, before the list is written.
 */
#include "Artists.h"
#include "Parallel.h"

#include <iostream>

/// Makes the sample city's pictures: paint SOURCES FOLDER
int main(int count, char** arguments)
try
{
    if (count != 3) throw std::runtime_error("usage: paint SOURCES FOLDER");
    const std::filesystem::path sources = arguments[1];
    Gallery gallery(arguments[2]);
    const std::function<void()> artists[] = {[&] { PaintInterface(gallery); },
                                             [&] { PaintOrnaments(gallery); },
                                             [&] { PaintEmblems(gallery); },
                                             [&] { PaintFlags(gallery); },
                                             [&] { PaintItems(gallery); },
                                             [&] { PaintGoods(gallery); },
                                             [&] { PaintWares(gallery); },
                                             [&] { PaintPortraits(gallery); },
                                             [&] { PaintGround(gallery); },
                                             [&] { CutPictures(gallery, sources / "cuts.txt"); },
                                             [&] { PaintAtlas(gallery, sources / "tables"); }};
    // Artists may work on the gallery at the same time, so none may count on another's pictures or
    // on its place in the table.
    InParallel(std::size(artists), [&](size_t i) { artists[i](); });
    BuildPieces(gallery);
    const City city = BuildCity(gallery, sources / "buildings.txt");
    PaintFields(gallery);
    PaintCountry(gallery);
    PaintScenes(gallery, city);
    gallery.WriteList();
}
catch (const std::exception& failure)
{
    std::cerr << "paint: " << failure.what() << '\n';
    return 1;
}
