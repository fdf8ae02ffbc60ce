/*
 * Paints the large pictures, such as login, loading, splash and battlefields, along with the seven
 * towns of the map and the icon, and puts them into the gallery. Flat pictures are layered from
 * noise and paths, back to front, while the city and the towns are assembled as a Solid from
 * finished models and then rendered. PaintScenes runs the towns first, then the table of scenes,
 * and cuts the icon out of the finished splash last. Chance comes from fixed seeds, so the
 * pictures come out alike from run to run.
 */
#include "Artists.h"
#include "Materials.h"
#include "Parallel.h"
#include "Path.h"
#include "Timber.h"

using namespace Materials;
using namespace Timber;

namespace
{
constexpr int kWidth = 2340, kHeight = 1080; // wider screens than 16:9 see all of it

/// Seen by an eye at a place that looks at another.
View Eye(Vec eye, Vec at, float zoom, float horizon)
{
    // Builds the eye's three axes by cross products. The gaze must not point straight up or down,
    // since its product with the z axis would then vanish and leave no right-hand direction.
    const Vec ahead = Unit(at - eye), right = Unit(Cross({0, 0, 1}, ahead)), up = Cross(ahead, right);
    return [=](Vec p)
    {
        const Vec to = p - eye;
        const float far = Dot(to, ahead);
        // A corner closer than 0.3, or behind the eye, gets a depth that is not a number. Render
        // then drops the whole triangle, which avoids dividing by nearly zero and mirrored images
        // of things behind.
        if (far < 0.3f) return Vec{0, 0, std::numeric_limits<float>::quiet_NaN()};
        // The row called horizon is where the line of sight lands, not the true horizon unless the
        // eye looks level. Depth is negated because the renderer takes the greater value as
        // nearer.
        return Vec{kWidth / 2 + zoom * Dot(to, right) / far, horizon - zoom * Dot(to, up) / far, -far};
    };
}

/// Paper sky, a low sun and ranges of mountains that fade into mist above the horizon, as with ink.
Image Sky(float horizon, Colour high, Colour mist, Colour ink, Point sun)
{
    Image sky(kWidth, kHeight);
    sky.Fill(Path::Box(0, 0, kWidth, kHeight),
             [&](float x, float y)
             {
                 // Scaling x down and y up before sampling stretches the clouds into long flat
                 // banks.
                 const float cloud = Smooth(0.5f, 0.8f, Clouds(x * 0.35f + 900, y * 1.6f, 260));
                 return Mix(Mix(high, mist, y / horizon), Rgb(0xFFF8E8), cloud * 0.55f * Smooth(horizon, 0, y));
             });
    const Path disc = Path::Oval(sun.x, sun.y, 58, 58);
    // The glow goes down first so that the disc covers its middle.
    sky.Glow(disc, 120, Rgb(0xFFC27A, 0.8f));
    sky.Fill(disc, Gradient(sun.y - 58, sun.y + 58, Rgb(0xF4694A), Rgb(0xF8A068)));
    // Ranges are painted from far to near. Their size falls from 230 to 110 while the share of ink
    // rises from 0.26 to 0.65, so nearer ones are lower and darker and cover the feet of those
    // behind.
    for (int range = 0; range < 4; ++range)
    {
        const float size = 230 - 40 * float(range), foot = horizon - 6;
        std::vector<Point> ridge{{0, foot + 40}};
        for (int x = 0; x <= kWidth; x += 4)
        {
            // The large offset per range samples another stretch of the noise, so that the ridges
            // do not repeat one another.
            const float px = float(x) + 731 * float(range) + 300;
            // Folding the noise about its middle gives sharp crests: 0.5 becomes 1, while 0.25 and
            // 0.75 become 0.5. The square below narrows them further, 0.5 to 0.25.
            const float peaks = 1 - std::abs(2 * Clouds(px, 50 * float(range) + 9, 380) - 1);
            ridge.push_back(
                {float(x), foot - size * peaks * peaks * (0.5f + Clouds(px, 77, 700)) - 16 * Clouds(px, 3, 40)});
        }
        // The outline ends 40 rows below the foot, so that what is painted in front can overlap it
        // without a gap.
        ridge.push_back({kWidth, foot + 40});
        const Colour tone = Mix(mist, ink, 0.26f + 0.13f * float(range));
        sky.Fill(Path::Polygon(ridge),
                 [&](float x, float y)
                 {
                     // Noise shifts the row that the fog is measured by, which keeps its upper
                     // edge from being a straight line.
                     const float fog = Smooth(foot - size * 0.62f, foot - 14, y + 34 * (Clouds(x, y, 120) - 0.5f));
                     return Mix(tone.Lit(0.94f + 0.12f * Clouds(x * 2, y, 30)), mist, fog);
                 });
    }
    return sky;
}

/// A capital on both sides of its great street, with walls, gate and palace.
Solid Capital(const City& city, uint32_t seed)
{
    Solid model;
    const auto random = [&]
    {
        // The product wraps round in unsigned arithmetic, as such a generator needs. The upper 24
        // bits fit a float exactly and give 0 up to just under 1, so random() * 9 cannot index
        // past nine houses. One more call anywhere shifts what all later calls return and so
        // changes the city.
        seed = seed * 1664525u + 1013904223u;
        return float(seed >> 8) / 16777216.0f;
    };
    const auto put = [&](const char* name, float x, float y, int quarters = 0)
    { model.Add(city.at(name), {x, y, 0}, quarters); };
    // In small pieces, since the view bends large ones.
    const auto floor = [&](Vec low, Vec high, const Material& material)
    {
        // One cell more than the whole units keeps cells below one unit: 140 across becomes 141
        // cells. Small cells also matter near the eye, where a triangle with one corner too close
        // is left out whole.
        const int across = int(high.x - low.x) + 1, along = int(high.y - low.y) + 1;
        model.Sheet(low, high, across, along, [z = low.z](float, float) { return z; }, material);
    };
    const Material paving = Brick(Rgb(0xA89C82));
    // Ground, main street and cross streets lie at -0.06, 0 and 0.01, since faces at the same
    // height would tie in depth.
    floor({-70, -60, -0.06f}, {70, 12, 0}, Ground(Rgb(0x84904E)));
    floor({-1.6f, -18, 0}, {1.6f, 11.2f, 0}, paving);
    for (const float y : {-12.0f, 0.0f}) floor({-34, y - 0.9f, 0.01f}, {34, y + 0.9f, 0}, paving);

    put("great-palace", 0, -21);
    put("pagoda", -9.5f, -15.5f);
    put("wonder-4", 15, -19);
    put("buddhist-temple", 7.5f, -15.8f);
    put("bazaar", -5.4f, 3.8f);
    put("theatre", 4.4f, 2.9f);
    put("yamen", -5.0f, -3.6f);
    put("tour-tower", 3.2f, -2.4f);
    put("pagoda", 10.5f, 4.5f);
    constexpr const char* houses[] = {"house-7",   "house-10",  "house-11",  "house-13", "house-14",
                                      "mansion-2", "mansion-8", "garden-13", "house-12"};
    // The centres of the nine landmarks placed above, with the half width of the square kept free
    // round each. The two lists have to be changed together, or houses grow into a landmark.
    const std::pair<Point, float> taken[] = {{{0, -21}, 5.6f},       {{-9.5f, -15.5f}, 2.8f}, {{15, -19}, 4.6f},
                                             {{7.5f, -15.8f}, 3.2f}, {{-5.4f, 3.8f}, 3.7f},   {{4.4f, 2.9f}, 2.7f},
                                             {{-5, -3.6f}, 3.2f},    {{3.2f, -2.4f}, 2.1f},   {{10.5f, 4.5f}, 2.7f}};
    for (float y = -26; y < 8.5f; y += 2.9f)
        for (float x = -27; x < 28; x += 2.9f)
        {
            const float px = x + 0.3f * random(), py = y + 0.3f * random();
            const char* const house = houses[int(random() * 9)];
            // Keeps houses off the great street and the two cross streets at y = 0 and -12; the
            // limits are wider than the paving because they are measured to a house's middle.
            if (std::abs(px) < 3.1f || std::abs(py) < 2.3f || std::abs(py + 12) < 2.3f) continue;
            bool free = true;
            // The greater of the two distances makes the free area a square. A house at (-8, 4) is
            // 2.6 from the bazaar at (-5.4, 3.8), less than 3.7, and is left out.
            for (const auto& [at, far] : taken) free = free && std::max(std::abs(at.x - px), std::abs(at.y - py)) > far;
            if (free) put(house, px, py, random() < 0.3f ? 3 : 0);
        }
    for (float y = -10; y < 9; y += 1.9f)
        for (const float x : {-2.0f, 2.0f}) Tree(model, {x, y, 0}, 1.1f, int(random() * 3) == 1 ? 4 : 2);

    // The wall to the south, with its gate, and the water before it.
    const Material brick = Brick(Rgb(0x8E8778));
    for (const float side : {-1.0f, 1.0f})
        for (float x = 2.4f; x < 32; x += 0.5f)
        {
            const float px = side * x;
            // Pieces are 0.502 wide but 0.5 apart, so they overlap and no slit shows between them.
            model.Box({px - 0.251f, 9.6f, 0}, {px + 0.251f, 10.4f, 1.3f}, brick);
            model.Box({px - 0.14f, 10.3f, 1.3f}, {px + 0.14f, 10.4f, 1.5f}, brick);
            // The remainder lets a tower through about once in eight units, for example at x =
            // 7.9.
            if (std::fmod(x, 8.0f) > 7.4f)
            {
                Body(model, {px - 0.6f, 9.5f, 1.3f}, {px + 0.6f, 10.4f, 1.9f}, {3});
                Roof(model, {px - 1, 9.1f, 1.9f}, {px + 1, 10.8f, 0}, 0.7f, Shape::HipGable, Tiles());
            }
        }
    // Two piers and a lintel leave a passage 1.4 wide and 1.05 high for the street. The lintel
    // reaches 0.01 into the piers to close the joints.
    model.Box({-2.6f, 9.3f, 0}, {-0.7f, 10.7f, 1.6f}, brick);
    model.Box({0.7f, 9.3f, 0}, {2.6f, 10.7f, 1.6f}, brick);
    model.Box({-0.71f, 9.3f, 1.05f}, {0.71f, 10.7f, 1.6f}, brick);
    // Within this loop floor is the storey's number and hides the function of that name above. The
    // upper storey is narrower and starts at 2.55, 0.3 above the lower eaves, so it rises out of
    // the first roof.
    for (int floor = 0; floor < 2; ++floor)
    {
        const float z = 1.6f + 0.95f * float(floor), w = 2.1f - 0.35f * float(floor), d = 0.55f - 0.1f * float(floor);
        Body(model, {-w, 10 - d, z}, {w, 10 + d, z + 0.65f}, {7});
        Roof(model, {-w - 0.5f, 9.5f - d, z + 0.65f}, {w + 0.5f, 10.5f + d, 0}, floor ? 0.9f : 0.4f,
             floor ? Shape::HipGable : Shape::Hip, Tiles(kGoldTiles));
    }
    // The water starts at 11.6, below the ground that ends at 12, which hides the seam. The bridge
    // takes over at 11.2, where the street stops.
    floor({-60, 11.6f, -0.2f}, {60, 24, 0}, Water());
    floor({-1.5f, 11.2f, 0.2f}, {1.5f, 24, 0}, paving);
    for (const float x : {-1.5f, 1.5f})
        for (float y = 11.3f; y < 23; y += 0.6f)
            model.Box({x - 0.07f, y - 0.07f, 0.2f}, {x + 0.07f, y + 0.07f, 0.55f}, Plain(Rgb(0xD8CFBC)));
    return model;
}

Image CityView(const City& city, Vec eye, Vec at, float zoom, float horizon, Colour mist, Colour light, Colour sky)
{
    Solid::Scene scene{kWidth, kHeight, Eye(eye, at, zoom, horizon)};
    scene.shadowSize = 4096;
    scene.reach = 0.5f;
    scene.sun = {0.62f, 0.42f, 0.5f};
    scene.light = light;
    scene.sky = sky;
    scene.air = [=](Colour c, Vec p)
    {
        // Haze thickens with distance from the eye, with drifting noise to break it up. Height
        // takes away up to 45 percent of it, so that towers and roofs rise out of the mist; that
        // relief fades again between 50 and 75.
        const float far = std::sqrt(Dot(p - eye, p - eye)), drift = Clouds(p.x * 12 + 800, p.y * 30 + 2000, 90) - 0.5f;
        return Mix(c, mist, Smooth(20, 66, far + 16 * drift) * (1 - 0.45f * Smooth(0, 3, p.z) * Smooth(75, 50, far)));
    };
    // The scene has no ground function, so places without a face stay transparent and the sky can
    // show through.
    return Capital(city, 7).Render(scene);
}
/// A town as the world map shows it, behind its own wall: the larger, the higher its rank from 1 to 7.
Solid Town(const City& city, int rank)
{
    // Indexed by rank - 1, so the rank has to lie between 1 and 7.
    const char* const centres[] = {"farm-2", "trading-post", "yamen",   "buddhist-temple",
                                   "palace", "great-palace", "wonder-5"};
    constexpr float kScale = 0.34f;
    const float half = 1.1f + 0.14f * float(rank), middle = 0.55f + 0.12f * float(rank);
    Solid model;
    model.Box({-half, -half, 0}, {half, half, 0.03f}, Ground(Rgb(0xA8965E)));
    model.Add(city.at(centres[rank - 1]), {0, -0.1f, 0.03f}, 0, kScale * (rank > 4 ? 0.72f : 1));
    // Rank 1 gives int(2.48 / 0.68) = 3 houses to a row and rank 7 gives 6, so the division by row
    // - 1 below is sound. The kinds grow from 6 to at most 16.
    const int row = int(2 * half / 0.68f), kinds = std::min(16, 4 + 2 * rank);
    for (int i = 0; i < row * row; ++i)
    {
        const float step = (2 * half - 0.76f) / float(row - 1);
        const Vec at{0.38f - half + step * float(i % row), 0.38f - half + step * float(i / row), 0.03f};
        // Leaves out the grid places in the central square, where the main building stands.
        if (std::max(std::abs(at.x), std::abs(at.y)) > middle)
            model.Add(city.at("house-" + std::to_string(1 + (rank + 5 * i) % kinds)), at, 0, kScale);
    }
    // The lowest rank stays an open village without walls.
    if (rank == 1) return model;
    const Material brick = Brick(Rgb(0x8E8778));
    for (const float side : {-half, half})
    {
        model.Box({-half, side - 0.06f, 0}, {half, side + 0.06f, 0.26f}, brick);
        model.Box({side - 0.06f, -half, 0}, {side + 0.06f, half, 0.26f}, brick);
        for (const float other : {-half, half})
        {
            model.Box({side - 0.13f, other - 0.13f, 0}, {side + 0.13f, other + 0.13f, 0.38f}, brick);
            Roof(model, {side - 0.2f, other - 0.2f, 0.4f}, {side + 0.2f, other + 0.2f, 0}, 0.16f, Shape::Hip, Tiles());
        }
    }
    Roof(model, {-0.34f, half - 0.16f, 0.42f}, {0.34f, half + 0.16f, 0}, 0.2f, Shape::HipGable, Tiles(kGoldTiles));
    model.Box({-0.26f, half - 0.1f, 0}, {0.26f, half + 0.1f, 0.42f}, brick);
    return model;
}

/// An ink painting on old paper: hills, a river of mist and, if there is one, a pagoda.
Image InkLandscape(const Image& pagoda)
{
    const Colour paper = Rgb(0xEBDDBE), ink = Rgb(0x3C4446);
    Image view = Sky(640, Rgb(0xDCCFAE), paper, ink, {560, 230});
    // Adds one hill whose outline runs down to the picture's lower edge. Its ink pales towards the
    // foot, which leaves a band of mist for the next, darker hill to stand against.
    const auto hill = [&](float foot, float size, float seed, float depth)
    {
        std::vector<Point> line{{0, kHeight}};
        for (int x = 0; x <= kWidth; x += 4)
            line.push_back(
                {float(x), foot - size * Clouds(float(x) + seed, seed, 600) - 12 * Clouds(float(x), seed, 30)});
        line.push_back({kWidth, kHeight});
        view.Fill(Path::Polygon(line),
                  [&](float x, float y)
                  {
                      return Mix(Mix(paper, ink, depth * (0.8f + 0.4f * Clouds(x, y * 2, 60))), paper,
                                 Smooth(foot - 60, foot + 160, y) * 0.8f);
                  });
    };
    hill(800, 260, 300, 0.42f);
    // Repaints the pagoda in grey between ink and paper with 28 percent of its own colour, fading
    // between rows 300 and 520 of its own picture. Faded carries over the alpha, so its outline
    // stays.
    const Image tower = pagoda.Painted(
        [&](Colour c, int, int y)
        {
            const float light = 0.3f * c.r + 0.6f * c.g + 0.1f * c.b;
            const Colour grey = Mix(ink, paper, 0.12f + 0.75f * light);
            return Mix(Mix(grey, c, 0.28f), paper, Smooth(300, 520, float(y)) * 0.6f).Faded(c.a);
        });
    // Drawn between the first hill and the second, so that the second can cover its foot.
    view.Draw(tower, 1560, 385);
    hill(960, 230, 1500, 0.62f);
    hill(1130, 240, 2700, 0.85f);
    view.Fill(Path::Box(0, 0, kWidth, kHeight),
              [](float x, float y)
              {
                  // The greater of the two offsets is 0 in the middle and 0.5 at any border, so
                  // the darkening follows the frame whatever the picture's proportions.
                  const float edge = std::max(std::abs(x / kWidth - 0.5f), std::abs(y / kHeight - 0.5f));
                  return Rgb(0x5A3A1C, 0.34f * Smooth(0.34f, 0.5f, edge) + 0.05f * Clouds(x, y, 8));
              });
    return view;
}

/// Lacquer, a ring of gold and the sign for "city".
Image Splash()
{
    Image splash(kWidth, kHeight);
    const Point c{kWidth / 2, kHeight / 2};
    splash.Fill(Path::Box(0, 0, kWidth, kHeight),
                [=](float x, float y)
                {
                    const float far = std::hypot(x - c.x, y - c.y) / 1200;
                    return Mix(Rgb(0x8E1F16), Rgb(0x2A0807), far).Lit(0.94f + 0.12f * Clouds(x, y, 300));
                });
    for (int ring = 0; ring < 3; ++ring)
        splash.Fill(Path::Oval(c.x, c.y, 300 - 22 * float(ring), 300 - 22 * float(ring)).Outline(ring == 1 ? 16 : 4),
                    Gold(240, 840));
    for (int i = 0; i < 24; ++i) // studs between the rings
    {
        // 24 steps of 0.2618 radians, 15 degrees each, make a full turn starting at the top. The
        // radius of 278 is that of the broad middle ring, 300 - 22.
        const float turn = float(i) * 0.2618f;
        splash.Fill(Path::Oval(c.x + 278 * std::sin(turn), c.y - 278 * std::cos(turn), 5, 5), Rgb(0x7A1A12));
    }
    const Path sign = Path::Text(U"城", 360, c);
    splash.Glow(sign, 24, Rgb(0x000000, 0.6f), 0, 10);
    splash.Fill(sign, Gold(370, 710));
    return splash;
}

/// Open ground for a battle, seen from above.
Image Battlefield(Colour dark, Colour light, Colour bare, float seed)
{
    Image field(1280, 800);
    field.Fill(Path::Box(0, 0, 1280, 800),
               [=](float x, float y)
               {
                   const float broad = Clouds(x + seed, y + seed, 420), fine = Clouds(x * 1.4f + seed, y * 2, 14);
                   // Tracks follow the lines where the noise crosses its middle: a value above
                   // 0.93 needs noise within 0.035 of 0.5, which yields thin winding bands.
                   const float path = 1 - std::abs(2 * Clouds(x * 0.6f + seed * 3, y * 1.5f, 900) - 1);
                   return Mix(Mix(dark, light, broad), bare,
                              Smooth(0.93f, 0.985f, path) * 0.85f + 0.5f * Smooth(0.68f, 0.8f, broad))
                       .Lit(0.84f + 0.32f * fine);
               });
    return field;
}
} // namespace

void PaintScenes(Gallery& gallery, const City& city)
{
    // The table holds functions rather than pictures, so that the painting itself happens inside
    // the parallel jobs.
    const std::pair<const char*, std::function<Image()>> scenes[] = {
        {"login",
         [&]
         {
             const Colour mist = Rgb(0xF3DEC0);
             Image view = Sky(284, Rgb(0x8FBACB), mist, Rgb(0x55788A), {1760, 120});
             // Seen from this eye, the far edge of the ground at y = -60 lands near row 288. The
             // mountains of a sky with horizon 284 reach down to row 318, so the city overlaps
             // them without a gap; moving the eye means matching these again.
             view.Draw(CityView(city, {0, 26, 10}, {0, 0, 0}, 1500, 672, mist, Rgb(0xFFE2B4), Rgb(0xA4B4D0)), 0, 0);
             return view;
         }},
        {"loading", [&] { return InkLandscape(city.at("wonder-4").OnMap(1.1f)); }},
        {"hills", [] { return InkLandscape({}).Scaled(kWidth / 2, kHeight / 2); }}, // behind a chapter's building
        {"splash", Splash},
        {"battle-1", [] { return Battlefield(Rgb(0x6C8840), Rgb(0x97AA5A), Rgb(0xB79C68), 100); }},
        {"battle-2", [] { return Battlefield(Rgb(0xB08A50), Rgb(0xD2B478), Rgb(0x94703E), 900); }},
        {"battle-3", [] { return Battlefield(Rgb(0xD4DEE4), Rgb(0xF4F8FA), Rgb(0xA8A290), 1700); }}};
    InParallel(7, [&](size_t i) { gallery.Add("town/" + std::to_string(i + 1), Town(city, int(i) + 1).OnMap()); });
    InParallel(std::size(scenes),
               [&](size_t i) { gallery.Add(std::string("scene/") + scenes[i].first, scenes[i].second(), 1.5f); });
    constexpr int seal = 630; // the splash's middle: what the desktop shows of the program
    // Reads the splash back from the gallery, so it has to come after the scenes are done. A
    // square of 630 holds the outer ring, 600 across, with a small margin.
    gallery.Add("ui/icon",
                gallery["scene/splash"].Cut((kWidth - seal) / 2, (kHeight - seal) / 2, seal, seal).Scaled(128, 128));
}
