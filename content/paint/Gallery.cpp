/*
 * Saves each picture as a PNG file, keeps it by name for later lookups, and lists what was kept.
 */
#include "Gallery.h"

#include <cmath>
#include <fstream>

void Gallery::Add(const std::string& name, Image image, float density, Border border)
{
    constexpr float kFinest = 1.5f;
    if (density > kFinest)
    {
        // At density 2 the scale is 0.75: 128 pixels become 96, and the border shrinks alike.
        const auto smaller = [scale = kFinest / density](int pixels)
        { return int(std::lround(float(pixels) * scale)); };
        image = image.Scaled(smaller(image.Width()), smaller(image.Height()));
        border = {smaller(border.left), smaller(border.top), smaller(border.right), smaller(border.bottom)};
        density = kFinest;
    }
    image.Save(folder / (name + ".png"));
    // Saving before the lock lets threads write their files side by side.
    const std::scoped_lock lock(adding);
    made.insert_or_assign(name, Picture{std::move(image), density, border});
}

// Takes no lock, so all adding must be done before.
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
