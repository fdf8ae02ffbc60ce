#include "Artists.h"

#include <iostream>

/// Makes the sample city's pictures: paint CUTS FOLDER
int main(int count, char** arguments)
try
{
    if (count != 3) throw std::runtime_error("usage: paint CUTS FOLDER");
    Gallery gallery(arguments[2]);
    PaintInterface(gallery);
    PaintOrnaments(gallery);
    CutPictures(gallery, arguments[1]);
    gallery.WriteList();
}
catch (const std::exception& failure)
{
    std::cerr << "paint: " << failure.what() << '\n';
    return 1;
}
