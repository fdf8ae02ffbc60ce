/*
 * Paints the pictures of a tile map: ground squares whose opposite edges match, a marker, and one
 * numbered row of objects. Trees, stones, flowers and the house are read back from the gallery, so
 * they must have been added before, or the lookup throws. Gates and campfire frames are drawn here
 * and join the same row.
 */
#include "Artists.h"
#include "Materials.h"
#include "Path.h"

namespace
{
constexpr int kCell = 60; // pixels

/// A square of ground that goes on without a seam beside itself.
Image Tile(int size, Colour dark, Colour light)
{
    const auto side = float(size);
    Image tile(size, size);
    tile.Fill(Path::Box(0, 0, side, side),
              [=](float x, float y)
              {
                  const float u = x / side, v = y / side;
                  const auto at = [&](float dx, float dy) { return Materials::Clouds(x + dx + 200, y + dy + 200, 14); };
                  // Four samples, one side apart, are blended by the place in the tile. With a
                  // side of 60, x = 0 takes only the sample at 200, and x = 60 only the one at 60
                  // - 60 + 200 = 200, so the edges meet.
                  const float cloud = (1 - u) * ((1 - v) * at(0, 0) + v * at(0, -side)) +
                                      u * ((1 - v) * at(-side, 0) + v * at(-side, -side));
                  return Mix(dark, light, cloud);
              });
    return tile;
}

/// Objects of a tile map stand on the lower left corner of their cell.
Image Standing(const Image& picture, int cells = 1)
{
    const Image trimmed = picture.Trimmed();
    // The 14 empty rows at the bottom lift the picture; one wider than its cells widens the object
    // instead of being cut.
    Image object(std::max(cells * kCell, trimmed.Width()), trimmed.Height() + 14);
    object.Draw(trimmed, (object.Width() - trimmed.Width()) / 2, 0);
    return object;
}

Image Gate(bool isOpen)
{
    Image gate(kCell, 84);
    gate.Fill(Path::Box(8, 16, 44, 60), isOpen ? Materials::Gradient(16, 76, Rgb(0x1C120C), Rgb(0x5A3C20))
                                               : Materials::Lacquer(16, 76, Rgb(0x8E2A1C)));
    if (!isOpen) gate.Fill(Path::Box(29, 16, 2, 60), Rgb(0x2A140C));
    for (const float x : {3.0f, 50.0f}) gate.Fill(Path::Box(x, 12, 7, 66), Materials::Wood());
    gate.Fill(Path::Polygon({{0, 18}, {8, 4}, {52, 4}, {60, 18}}),
              Materials::Gradient(4, 18, Rgb(0x66707A), Rgb(0x39424A)));
    return gate;
}

Image Campfire(int frame)
{
    // Frames 0 to 3 lean by -4, 4, -4, 4 while the tip sinks from 6 to 15, so no two are alike.
    const float lean = float(frame % 2 * 8 - 4), top = float(6 + frame * 3);
    const Path flame = Path().Move({18, 46}).Curve({12, 30}, {30 + lean, top}).Curve({48, 30}, {42, 46});
    Image fire(kCell, kCell);
    fire.Glow(flame, 5, Rgb(0xFFA030, 0.6f));
    fire.Fill(Path::Stroke({{14, 50}, {46, 44}, {14, 44}, {46, 50}}, 5), Rgb(0x4A2E18));
    fire.Fill(flame, Materials::Gradient(top, 46, Rgb(0xF05A1C), Rgb(0xFFE070)));
    return fire;
}

Image Chosen()
{
    const Path arrow = Path::Polygon({{5, 5}, {31, 5}, {18, 25}});
    Image mark(36, 30);
    mark.Glow(arrow, 2, Rgb(0x000000, 0.8f));
    mark.Fill(arrow, Materials::Gradient(5, 25, Rgb(0xC8FF90), Rgb(0x3CB43C)));
    return mark;
}
} // namespace

void PaintFields(Gallery& gallery)
{
    gallery.Add("field/grass", Tile(2 * kCell, Rgb(0x68883A), Rgb(0x9AB45A)));
    gallery.Add("field/path", Tile(kCell, Rgb(0x9A7E54), Rgb(0xC4A878)));
    gallery.Add("field/blank", Tile(4, Rgb(0xFFFFFF), Rgb(0xFFFFFF)));
    gallery.Add("field/chosen", Chosen(), 1.5f);

    // The place in this list becomes the number in the name: 1 to 12 for the names below, 13 the
    // house, 14 the shut gate, 15 the open one, 16 to 19 the fire. An insertion renumbers all that
    // follow.
    std::vector<Image> objects;
    for (const char* name :
         {"tree/1", "tree/4", "tree/5", "tree/6", "rock/stone-1", "rock/stone-2", "rock/stone-3", "rock/stone-4",
          "plant/flowers-1", "plant/flowers-2", "plant/flowers-3", "plant/flowers-4"})
        objects.push_back(Standing(gallery[name]));
    objects.push_back(Standing(gallery["building/house-6"], 3));
    objects.push_back(Gate(false));
    objects.push_back(Gate(true));
    for (int frame = 0; frame < 4; ++frame) objects.push_back(Campfire(frame));
    for (size_t i = 0; i < objects.size(); ++i) gallery.Add("field/object-" + std::to_string(i + 1), objects[i]);
}
