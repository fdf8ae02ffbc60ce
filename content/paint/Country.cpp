/*
 * Paints the map of the neighbouring cities into one image, layer upon layer, and then four round
 * badges for the ties between cities. Later layers cover earlier ones: soil, mountains, rivers,
 * the long wall, the sea and last the dark border. The sea thus hides the ends of rivers that run
 * on past the coast. Rivers, coast, ridges and wall are given by a few points each, which Meander
 * turns into wavering lines, and SoilAt colours both the ground and the feet of the mountains.
 */
#include "Artists.h"
#include "Materials.h"
#include "Path.h"

// The map on which the neighbouring cities stand, as a painter of silk scrolls would have it. The places of the cities
// are in CityMapPanel.layout.

namespace
{
// Points below are pixels of this map, with y downwards; some lie outside it so that lines run off
// the edge.
constexpr int kMapWidth = 1164, kMapHeight = 616;
constexpr Colour kMapInk = Rgb(0x4A3A26), kMapWater = Rgb(0x7FAAB0);

/// A line through the points that wanders as a coast or a river does.
std::vector<Point> Meander(const std::vector<Point>& through, float sway)
{
    // Each stretch yields 20 points, from its start to just before its end. So n points give 20 *
    // (n - 1), the very last one is not reached, and fewer than two give an empty line.
    std::vector<Point> line;
    for (size_t i = 0; i + 1 < through.size(); ++i)
        for (int step = 0; step < 20; ++step)
        {
            const Point at = through[i] + (through[i + 1] - through[i]) * (float(step) / 20);
            // x and y read the noise at different places, so they sway independently. Taking off
            // 0.5 centres the sway: for noise from 0 to 1, a sway of 70 moves a point by at most
            // 35 along each axis.
            const Point aside{Materials::Clouds(at.x + 900, at.y + 50, 70) - 0.5f,
                              Materials::Clouds(at.x + 50, at.y + 700, 70) - 0.5f};
            line.push_back(at + aside * sway);
        }
    return line;
}

/// Desert in the north-west, green towards the south.
Colour SoilAt(float x, float y)
{
    // Going south counts for more than going east. The middle of the map, (582, 308), gives 320 +
    // 246 = 566 before noise, well on the way from sand at 180 to green at 760. The noise frays
    // the border between them.
    const float wet = Smooth(180, 760, x * 0.55f + y * 0.8f + 260 * (Materials::Clouds(x, y, 190) - 0.5f));
    return Mix(Rgb(0xE4CC94), Rgb(0xB2BE86), wet).Lit(0.94f + 0.12f * Materials::Clouds(x, y, 22));
}

void PaintRivers(Image& map)
{
    const std::vector<Point> rivers[] = {
        {{150, 290}, {290, 215}, {340, 110}, {440, 105}, {450, 235}, {600, 240}, {730, 170}, {880, 150}},
        {{90, 370}, {220, 490}, {380, 490}, {540, 450}, {700, 390}, {800, 320}, {900, 255}, {1010, 250}},
        {{430, 590}, {560, 560}, {680, 570}, {740, 620}}};
    for (const auto& river : rivers)
    {
        // Both strokes need the same points and sway. Only then does the wider one show as an even
        // bank, (9 - 6) / 2 = 1.5 pixels on each side of the water.
        map.Fill(Path::Stroke(Meander(river, 70), 9), kMapInk.Faded(0.3f));
        map.Fill(Path::Stroke(Meander(river, 70), 6), kMapWater);
    }
}

void PaintSea(Image& map)
{
    std::vector<Point> coast = Meander({{1060, -40},
                                        {990, 130},
                                        {820, 150},
                                        {860, 195},
                                        {950, 190},
                                        {900, 235},
                                        {1000, 300},
                                        {985, 400},
                                        {900, 500},
                                        {770, 570},
                                        {600, 680}},
                                       56);
    // Two corners beyond the right edge close the coast into an area. They lie 40 pixels outside,
    // so the rim of 16 and the outline drawn below stay out of sight there.
    coast.insert(coast.end(), {{kMapWidth + 40, kMapHeight + 60}, {kMapWidth + 40, -40}});
    const Path sea = Path::Polygon(coast);
    map.Fill(sea, [](float x, float y) { return kMapWater.Lit(0.92f + 0.14f * Materials::Clouds(x * 0.4f, y, 30)); });
    map.Rim(sea, 16, Rgb(0xE8F0DC, 0.8f));
    map.Fill(sea.Outline(2), kMapInk.Faded(0.6f));
    // Three crests, each 18 pixels wide and set 18 apart, join into one zigzag of 54 pixels.
    for (const Point at : {Point{1080, 170}, {1100, 330}, {1050, 420}, {980, 520}, {1090, 560}, {880, 580}})
        for (const float dx : {-18.0f, 0.0f, 18.0f})
            map.Fill(Path::Stroke({at + Point{dx - 9, 0}, at + Point{dx, -6}, at + Point{dx + 9, 0}}, 1.6f),
                     Rgb(0xF0F6EC, 0.7f));
}

void PaintPeak(Image& map, Point foot, float size)
{
    const Point left = foot - Point{size, 0}, right = foot + Point{size, 0}, top = foot - Point{0, size * 1.3f};
    Path peak;
    peak.Move(left).Curve(foot + Point{-size * 0.4f, -size * 0.5f}, top).Curve(foot + Point{size * 0.3f, -size}, right);
    // The foot takes the colour of the soil at that spot, so the mountain fades into the ground
    // without a lower edge. This holds only while the ground itself is painted with SoilAt.
    map.Fill(peak, Materials::Gradient(top.y, foot.y, Rgb(0x3F6B62), SoilAt(foot.x, foot.y)));
}

void PaintRanges(Image& map)
{
    const std::vector<Point> ranges[] = {{{10, 210}, {130, 240}, {250, 270}},
                                         {{20, 310}, {170, 350}},
                                         {{330, 340}, {500, 310}},
                                         {{180, 50}, {330, 45}},
                                         {{740, 40}, {800, 50}},
                                         {{350, 550}, {560, 510}},
                                         {{200, 600}, {330, 600}},
                                         {{720, 470}, {770, 440}}};
    for (const auto& range : ranges)
    {
        const std::vector<Point> ridge = Meander(range, 90);
        // As i runs 0, 3, 6, i % 2 alternates between 0 and 1, which sets the peaks in two
        // staggered rows 14 pixels apart. Their size varies from 10 to 34 with the noise.
        for (size_t i = 0; i < ridge.size(); i += 3)
            PaintPeak(map, ridge[i] + Point{0, float(i % 2) * 14}, 10 + 24 * Materials::Clouds(ridge[i].x * 9, 3, 20));
    }
}

void PaintLongWall(Image& map)
{
    const std::vector<Point> wall = Meander({{260, 110}, {400, 70}, {540, 85}, {620, 35}, {770, 85}, {815, 135}}, 30);
    map.Fill(Path::Stroke(wall, 3), Rgb(0x8A6240));
    // Towers stand on the line: each box starts 6 pixels above it and is 6 high.
    for (size_t i = 0; i < wall.size(); i += 3) map.Fill(Path::Box(wall[i].x - 2, wall[i].y - 6, 5, 6), Rgb(0x8A6240));
}

Image TieBadge(const char32_t* sign, uint32_t colour)
{
    Image badge(56, 56);
    // A radius of 27 leaves one pixel free around the disc, and the smaller disc on top leaves a
    // pale ring 3 pixels wide.
    badge.Fill(Path::Oval(28, 28, 27, 27), Rgb(0xFFE9C4));
    badge.Fill(Path::Oval(28, 28, 24, 24), Rgb(colour));
    badge.Fill(Path::Text(sign, 32, {28, 28}), Rgb(0xFFF6E0));
    return badge;
}
} // namespace

void PaintCountry(Gallery& gallery)
{
    Image map(kMapWidth, kMapHeight);
    const Path whole = Path::Box(0, 0, kMapWidth, kMapHeight);
    map.Fill(whole, SoilAt);
    PaintRanges(map);
    PaintRivers(map);
    PaintLongWall(map);
    PaintSea(map);
    map.Rim(whole, 30, kMapInk.Faded(0.5f));
    gallery.Add("scene/neighbours", map);

    gallery.Add("tie/trade", TieBadge(U"商", 0xB8801E), 2);
    gallery.Add("tie/ally", TieBadge(U"盟", 0x2F7A48), 2);
    gallery.Add("tie/vassal", TieBadge(U"附", 0x35609A), 2);
    gallery.Add("tie/overlord", TieBadge(U"贡", 0xA52A20), 2);
}
