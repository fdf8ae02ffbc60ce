#include "Gallery.h"

#include <fstream>

void Gallery::Add(const std::string& name, Image image, float density, Border border)
{
    image.Save(folder / (name + ".png"));
    const std::scoped_lock lock(adding);
    made.insert_or_assign(name, Picture{std::move(image), density, border});
}

void Gallery::WriteList() const
{
    std::ofstream list(folder / "pictures.list");
    for (const auto& [name, picture] : made)
    {
        const Border& b = picture.border;
        list << name << ' ' << picture.density << ' ' << b.left << ' ' << b.top << ' ' << b.right << ' ' << b.bottom
             << '\n';
    }
}
