/*
 * Paints the interface's small pictures: frames, rings, lamps, stars, medals, banners and goods.
 * Each one starts as an Image of fixed size, takes on shapes given as Paths in pixels, and goes
 * into the gallery under a name once its last layer is on. Later layers cover earlier ones, so the
 * order of the calls decides what stays visible. PaintOrnaments runs the three groups one after
 * another; they share nothing but the gallery, and none reads a picture back from it.
 */
#include "Artists.h"
#include "Materials.h"
#include "Path.h"

#include <cmath>

using namespace Materials;

namespace
{
/// From common to legendary: white, green, blue, purple, orange, red.
constexpr uint32_t kQualities[] = {0xA9A399, 0x4F9A3D, 0x3A78BE, 0x8A4DB4, 0xD9822A, 0xC5332A};

void Frames(Gallery& gallery)
{
    for (int i = 0; i < 6; ++i)
    {
        const Colour tone = Rgb(kQualities[i]);
        const std::string number = std::to_string(i + 1);
        Image plate(144, 144);
        const Path box = Path::Box(5, 5, 134, 134, 14);
        plate.Fill(box,
                   [tone](float x, float y)
                   {
                       // The light sits 10 pixels above the plate's middle. The value is 0 at (72,
                       // 62) and 0.5 at (117, 62), 45 pixels away, and moves the colour from the
                       // bright tone to the dark one.
                       const float far = std::hypot(x - 72, y - 62) / 90;
                       return Mix(tone.Lit(1.05f), tone.Lit(0.30f), far).Lit(0.96f + 0.08f * Clouds(x, y, 30));
                   });
        plate.Rim(box, 14, Rgb(0x000000, 0.55f));
        // Half of an outline's width falls on each side of its path, so this band covers 5 to 11
        // pixels from the plate's left edge. The dark lines of the next two fills lie around 5 and
        // 12 and border it on both sides.
        plate.Fill(Path::Box(8, 8, 128, 128, 12).Outline(6), Mix(tone, Rgb(0xFFFFFF), 0.35f));
        plate.Fill(Path::Box(5, 5, 134, 134, 14).Outline(2), tone.Lit(0.25f));
        plate.Fill(Path::Box(12, 12, 120, 120, 9).Outline(1.5f), tone.Lit(0.25f));
        gallery.Add("frame/quality-" + number, plate, 2, {24, 24, 24, 24});

        Image band(160, 40); // behind a name
        // The last argument of Smooth is the distance to the nearer end: 0 at x 0 and 160, 80 in
        // the middle. It exceeds 60 only between x 60 and 100, so the fading happens in the outer
        // 60 pixels of each side.
        band.Fill(Path::Box(0, 2, 160, 36), [tone](float x, float)
                  { return tone.Lit(0.85f).Faded(0.95f * Smooth(0, 60, 80 - std::abs(x - 80))); });
        gallery.Add("frame/band-" + number, band, 2);
    }

    Image slot(144, 144);
    const Path hollow = Path::Box(5, 5, 134, 134, 14);
    slot.Fill(hollow, Gradient(0, 144, Rgb(0x2E1F16, 0.9f), Rgb(0x4C3626, 0.85f)));
    slot.Rim(hollow, 16, Rgb(0x000000, 0.7f), 0, 6);
    slot.Fill(hollow.Outline(4), Gradient(0, 144, Rgb(0x6B4A2A), Rgb(0xB08A4E)));
    gallery.Add("frame/slot", slot, 2, {24, 24, 24, 24});

    Image locked = slot;
    const Path bow = Path().Move({54, 70}).Line({54, 56}).Curve({54, 32}, {90, 32}, {90, 56}).Line({90, 70});
    // The two legs stand at x 54 and 90, where the ring of radius 18 around (72, 54) passes at y
    // 54, so together they make the bow. The body is filled later and hides their lower ends, from
    // y 64 down.
    locked.Fill(Path::Stroke({{54, 72}, {54, 54}}, 9).Add(Path::Stroke({{90, 72}, {90, 54}}, 9)), Gold(40, 80));
    locked.Fill(Path::Oval(72, 54, 18, 18).Outline(9), Gold(30, 80));
    const Path body = Path::Box(44, 64, 56, 44, 8);
    locked.Glow(body, 5, Rgb(0x000000, 0.6f), 0, 3);
    locked.Fill(body, Gold(60, 112));
    locked.Fill(Path::Oval(72, 82, 6, 6).Add(Path::Box(69, 84, 6, 14, 2)), Rgb(0x3A2010));
    gallery.Add("frame/slot-locked", locked, 2, {24, 24, 24, 24});

    Image chosen(160, 160);
    const Path edge = Path::Box(14, 14, 132, 132, 14).Outline(6);
    chosen.Glow(edge, 10, Rgb(0xFFC24A));
    chosen.Fill(edge, Gradient(0, 160, Rgb(0xFFF8D8), Rgb(0xFFC85A)));
    gallery.Add("frame/chosen", chosen, 2, {36, 36, 36, 36});

    // Rings around a head.
    constexpr uint32_t rings[] = {0xB98030, 0x9A2A1E, 0x2F6B4F, 0x2F5C8F, 0x6F4390, 0xB8622A, 0x4E4A48, 0x1F7F86};
    for (int i = 0; i < 8; ++i)
    {
        Image ring(192, 192);
        // The ring's middle line has radius 81. The gold outline of 18 covers radii 72 to 90 and
        // the lacquer of 9 covers 76.5 to 85.5, which leaves 4.5 pixels of gold on either side.
        const Path circle = Path::Oval(96, 94, 81, 81);
        ring.Glow(circle.Outline(14), 5, Rgb(0x000000, 0.6f), 0, 4);
        ring.Fill(circle.Outline(18), Gold(8, 182));
        ring.Fill(circle.Outline(9), Lacquer(10, 180, Rgb(rings[i])));
        for (int stud = 0; stud < 8; ++stud)
        {
            // An eighth of a full turn for each stud. Stud 0 sits at the top and the others follow
            // clockwise, since y runs down: stud 2 lands at (177, 94). The even ones are twice as
            // large.
            const float angle = float(stud) * 0.7854f;
            const Point at{96 + 81 * std::sin(angle), 94 - 81 * std::cos(angle)};
            ring.Fill(Path::Oval(at.x, at.y, stud % 2 ? 4 : 8, stud % 2 ? 4 : 8), Gold(at.y - 8, at.y + 8));
        }
        gallery.Add("frame/round-" + std::to_string(i + 1), ring, 2);
    }
}

void Jewel(Gallery& gallery, const char* name, float size, Colour tone)
{
    Image image{int(size), int(size)};
    // Everything scales with `size`: for 40 the middle is 20 and the ball's radius 14.4, so 5.6
    // pixels are left at each side for a glow of radius 5.
    const float c = size / 2, r = size * 0.36f;
    const Path ball = Path::Oval(c, c, r, r);
    image.Glow(ball, size / 8, tone.Faded(0.7f));
    image.Fill(
        ball, [=](float x, float y)
        { return Mix(Mix(tone, Rgb(0xFFFFFF), 0.55f), tone.Lit(0.6f), std::hypot(x - c * 0.8f, y - c * 0.7f) / r); });
    image.Fill(ball.Outline(size / 24), tone.Lit(0.35f).Faded(0.8f));
    image.Fill(Path::Oval(c * 0.84f, c * 0.68f, r * 0.4f, r * 0.2f), Rgb(0xFFFFFF, 0.6f));
    gallery.Add(name, image, 2);
}

void Marks(Gallery& gallery)
{
    Image disc(256, 256); // to be tinted
    // A corner radius of half the side leaves no straight edges, so this box comes out as a
    // circle.
    disc.Fill(Path::Box(2, 2, 252, 252, 126), Rgb(0xFFFFFF));
    gallery.Add("ui/disc", disc, 2);

    Jewel(gallery, "ui/dot-red", 40, Rgb(0xE8321E));
    Jewel(gallery, "ui/lamp-red", 40, Rgb(0xE8321E));
    Jewel(gallery, "ui/lamp-orange", 40, Rgb(0xF09A22));
    Jewel(gallery, "ui/lamp-yellow", 40, Rgb(0xF2D22E));
    Jewel(gallery, "ui/lamp-green", 40, Rgb(0x52B43A));
    Jewel(gallery, "mark/own", 32, Rgb(0x49C04A));
    Jewel(gallery, "mark/friend", 32, Rgb(0x3F93E0));
    Jewel(gallery, "mark/enemy", 32, Rgb(0xE0382A));

    for (const bool full : {false, true})
    {
        std::vector<Point> points;
        for (int i = 0; i < 10; ++i)
        {
            // Ten corners, a tenth of a turn apart, take turns between radius 30 for the tips and
            // 13.5 for the notches. Corner 0 is the upper tip at (36, 8). The centre is at y 38,
            // not 36, because a five-pointed star reaches less far down than up.
            const float angle = float(i) * 0.62832f, reach = i % 2 ? 13.5f : 30.0f;
            points.push_back({36 + reach * std::sin(angle), 38 - reach * std::cos(angle)});
        }
        Image star(72, 72);
        const Path path = Path::Polygon(points);
        star.Glow(path, 4, Rgb(0x000000, 0.5f), 0, 3);
        star.Fill(path, full ? Gold(8, 66) : Gradient(0, 72, Rgb(0x3A2C22, 0.8f), Rgb(0x5A4636, 0.8f)));
        star.Fill(path.Outline(2.5f), full ? Rgb(0x7E4210) : Rgb(0x8A7050, 0.8f));
        gallery.Add(full ? "ui/star" : "ui/star-empty", star, 2);
    }

    constexpr std::pair<uint32_t, uint32_t> metals[] = {
        {0xFFE38A, 0xB97A1E}, {0xF4F4F0, 0x85898E}, {0xF0B98A, 0x8A4A22}};
    const char32_t* const places[] = {U"一", U"二", U"三"};
    for (int i = 0; i < 3; ++i)
    {
        Image medal(112, 128);
        for (const float side : {-1.0f, 1.0f})
            medal.Fill(Path::Polygon({{56, 66}, {56 + side * 34, 118}, {56 + side * 18, 114}, {56 + side * 8, 126}}),
                       Lacquer(60, 126, Rgb(0xA52A1E)));
        const Path disc = Path::Oval(56, 50, 42, 42);
        medal.Glow(disc, 5, Rgb(0x000000, 0.5f), 0, 4);
        medal.Fill(disc, Gradient(8, 92, Rgb(metals[i].first), Rgb(metals[i].second)));
        // The same two colours in reverse order: the outer disc goes from light to dark, this one
        // from dark to light, so the inner face looks sunken.
        medal.Fill(Path::Oval(56, 50, 33, 33), Gradient(17, 83, Rgb(metals[i].second), Rgb(metals[i].first)));
        medal.Fill(Path::Text(places[i], 44, {56, 50}), Rgb(0x5A2A0E));
        gallery.Add("ui/medal-" + std::to_string(i + 1), medal, 2);
    }

    const std::tuple<const char*, const char32_t*, uint32_t> people[] = {
        {"ui/male", U"男", 0x2F6FB0}, {"ui/female", U"女", 0xC8506E}, {"ui/people", U"民", 0x4A7A4A}};
    for (const auto& [name, sign, tone] : people)
    {
        Image badge(64, 64);
        badge.Fill(Path::Oval(32, 32, 29, 29), Gold(2, 62));
        badge.Fill(Path::Oval(32, 32, 24, 24), Lacquer(8, 56, Rgb(tone)));
        badge.Fill(Path::Text(sign, 34, {32, 32}), Rgb(0xFFF6DC));
        gallery.Add(name, badge, 2);
    }

    // The silk banner on which the outcome of a battle is written.
    constexpr std::pair<const char*, uint32_t> outcomes[] = {
        {"ui/victory", 0xB02A1C}, {"ui/defeat", 0x4A5058}, {"ui/draw", 0x7A5A2E}};
    for (const auto& [name, tone] : outcomes)
    {
        Image banner(520, 200);
        const Path silk = Path()
                              .Move({20, 40})
                              .Curve({150, 22}, {370, 22}, {500, 40})
                              .Line({470, 100})
                              .Line({500, 160})
                              .Curve({370, 178}, {150, 178}, {20, 160})
                              .Line({50, 100});
        banner.Glow(silk, 10, Rgb(0x000000, 0.55f), 0, 6);
        banner.Fill(silk, Lacquer(22, 178, Rgb(tone)));
        banner.Rim(silk, 24, Rgb(0x000000, 0.45f));
        banner.Fill(silk.Outline(5), Gold(20, 180));
        gallery.Add(name, banner, 2);
    }
}

/// A round one with a square hole.
Image Coin(std::u32string_view legend, const Paint& rim, const Paint& edge, uint32_t dark, uint32_t light, uint32_t ink)
{
    // In the order of the legend's characters: top, bottom, right, left. Each lies 27 pixels from
    // the hole's centre at (56, 54).
    constexpr Point places[] = {{56, 27}, {56, 81}, {83, 54}, {29, 54}};
    Image coin(112, 112);
    const Path disc = Path::Oval(56, 54, 47, 47), hole = Path::Box(43, 41, 26, 26, 2);
    coin.Glow(disc, 6, Rgb(0x000000, 0.5f), 0, 4);
    coin.Fill(disc, rim);
    coin.Fill(Path::Oval(56, 54, 40, 40), Gradient(14, 94, Rgb(dark), Rgb(light)));
    // The legend should have four characters. With three, the last place gets an empty text; with
    // fewer than three, substr throws std::out_of_range.
    for (size_t i = 0; i < std::size(places); ++i) coin.Fill(Path::Text(legend.substr(i, 1), 24, places[i]), Rgb(ink));
    // The outline reaches 2.5 pixels to either side of the hole's border. Filling the hole
    // afterwards covers the inner half, so the edge that remains is 2.5 wide.
    coin.Fill(hole.Outline(5), edge);
    coin.Fill(hole, Rgb(0x3A200A));
    return coin;
}

void Money(Gallery& gallery)
{
    const auto silver = [](float from, float to) { return Gradient(from, to, Rgb(0xF4F8FA), Rgb(0x7A8894)); };
    gallery.Add("good/coin", Coin(U"开元通宝", Gold(8, 100), Gold(38, 72), 0xC48A34, 0xF2CE74, 0x6A3C0E), 2);
    gallery.Add("good/union-coin", Coin(U"公会通宝", silver(8, 100), silver(38, 72), 0x8A98A4, 0xD8E0E6, 0x2C3A48), 2);

    Image ingot(128, 112); // a silver shoe, gilded
    const Path hull = Path()
                          .Move({6, 40})
                          .Curve({30, 58}, {98, 58}, {122, 40})
                          .Curve({126, 72}, {104, 98}, {64, 98})
                          .Curve({24, 98}, {2, 72}, {6, 40});
    ingot.Glow(hull, 6, Rgb(0x000000, 0.5f), 0, 4);
    ingot.Fill(hull, Gold(36, 104));
    // The hull's upper edge sags to y 53.5 in the middle, while this oval spans y 22 to 70 and so
    // rises above it. The hull's outline is drawn last and runs across the oval as the front rim.
    ingot.Fill(Path::Oval(64, 46, 34, 24), Gradient(20, 70, Rgb(0xFFF4C4), Rgb(0xD89A3A)));
    ingot.Fill(Path::Oval(64, 46, 34, 24).Outline(2.5f), Rgb(0x9A621C, 0.8f));
    ingot.Fill(hull.Outline(2.5f), Rgb(0x7E4A12));
    gallery.Add("good/ingot", ingot, 2);

    Image crystal(112, 112);
    const Point top{56, 8}, left{24, 38}, right{88, 38}, low{56, 104}, inner{44, 42}, other{68, 42};
    const std::pair<std::vector<Point>, uint32_t> faces[] = {
        {{top, left, inner}, 0xBDEBFA}, {{top, inner, other}, 0xEAFBFF}, {{top, other, right}, 0x7CC8EE},
        {{left, inner, low}, 0x5FB2E4}, {{inner, other, low}, 0x9ADCF6}, {{other, right, low}, 0x2F78BE}};
    const Path gem = Path::Polygon({top, right, low, left});
    crystal.Glow(gem, 8, Rgb(0x7FD4FF, 0.8f));
    for (const auto& [face, tone] : faces) crystal.Fill(Path::Polygon(face), Rgb(tone));
    crystal.Fill(gem.Outline(2.5f), Rgb(0x1B4E86));
    gallery.Add("good/crystal", crystal, 2);
}
} // namespace

void PaintOrnaments(Gallery& gallery)
{
    Frames(gallery);
    Marks(gallery);
    Money(gallery);
}
