/*
 * Draws a picture for each trade good and puts them all in the gallery under names that begin with
 * "good/". A picture is built as a Sketch, a chain of filled paths and highlights in which later
 * parts cover earlier ones, so the order of the calls decides what lies in front. Coordinates are
 * laid out around a middle of (64, 64), with y running down. Goods that differ only in colour
 * share one function, which takes the tones.
 */
#include "Artists.h"
#include "Sketch.h"

// What mines and hunters bring and merchants fetch from afar, drawn as the goods that the city makes.

namespace
{
constexpr uint32_t kWicker = 0xA87844, kCord = 0xA83428, kLeaf = 0x5E9A3C;

/// A flat basket; what it holds is drawn before.
Sketch& Basket(Sketch& sketch)
{
    // Goes on with the caller's sketch and returns that same one, so the basket's front and rim
    // cover the lower ends of lumps already drawn: those at y = 76 reach down to 91, while the rim
    // starts at 74.
    return sketch
        .Part(Path()
                  .Move({8, 80})
                  .Line({120, 80})
                  .Curve({114, 112}, {96, 116}, {88, 116})
                  .Line({40, 116})
                  .Curve({32, 116}, {14, 112}, {8, 80}),
              kWicker)
        .Part(Path::Box(4, 74, 120, 12, 6), 0xC8985C)
        .Part(Path::Stroke({{22, 98}, {106, 98}}, 2).Add(Path::Stroke({{30, 107}, {98, 107}}, 2)), 0x6E4A28, 0);
}

/// Lumps heaped in a basket.
Image Heap(uint32_t tone, uint32_t other)
{
    Sketch sketch;
    // Runs roughly from the top of the heap to the bottom, so that nearer lumps overlap those
    // behind.
    for (const Point at : {Point{64, 34}, {42, 52}, {86, 50}, {26, 70}, {64, 62}, {102, 70}, {46, 76}, {84, 76}})
        sketch
            .Part(Path::Polygon({{at.x - 19, at.y + 3},
                                 {at.x - 9, at.y - 15},
                                 {at.x + 11, at.y - 16},
                                 {at.x + 20, at.y + 1},
                                 {at.x + 9, at.y + 15},
                                 {at.x - 12, at.y + 14}}),
                  int(at.x) % 4 ? tone : other)
            .Shine(Path::Polygon({{at.x - 8, at.y - 12}, {at.x + 9, at.y - 13}, {at.x + 2, at.y - 4}}), 0.35f);
    return Basket(sketch);
}

/// A bolt with a loose end.
Image Silk()
{
    // The loose end comes first and starts at y = 44, where the roll, which reaches down to 50,
    // hides its upper edge. The rounding of 17 is half the roll's height, so its ends are half
    // circles, and the ovals at x = 109 sit on the right one as the cut end.
    return Sketch()
        .Part(Path()
                  .Move({30, 44})
                  .Line({104, 44})
                  .Curve({98, 66}, {122, 84}, {112, 116})
                  .Curve({92, 102}, {74, 124}, {48, 108})
                  .Curve({54, 84}, {34, 66}, {30, 44}),
              0xD8405C)
        .Part(Path::Stroke({{52, 60}, {60, 82}, {62, 104}}, 3).Add(Path::Stroke({{84, 60}, {92, 80}, {94, 102}}, 3)),
              0x8E1C38, 0)
        .Part(Path::Box(12, 16, 100, 34, 17), 0xE85C74)
        .Part(Path::Oval(109, 33, 9, 17), 0xF4C8CC, 2)
        .Part(Path::Oval(109, 33, 4, 8), 0x9A6A3C, 0)
        .Part(Path::Oval(36, 33, 7, 7)
                  .Outline(3)
                  .Add(Path::Oval(60, 33, 7, 7).Outline(3))
                  .Add(Path::Oval(84, 33, 7, 7).Outline(3)),
              0xF6D070, 0)
        .Shine(Path::Box(22, 20, 76, 4, 2), 0.6f);
}

Image Bars(uint32_t tone)
{
    Sketch sketch;
    // The upper bar comes last, as it rests on the two others: its front reaches down to y = 72,
    // and their tops begin at 56.
    for (const Point at : {Point{36, 78}, {88, 78}, {62, 42}})
        sketch
            .Part(Path::Polygon(
                      {{at.x - 18, at.y - 14}, {at.x + 18, at.y - 14}, {at.x + 30, at.y + 30}, {at.x - 30, at.y + 30}}),
                  tone)
            .Part(Path::Polygon(
                      {{at.x - 18, at.y - 14}, {at.x + 18, at.y - 14}, {at.x + 13, at.y - 22}, {at.x - 13, at.y - 22}}),
                  Rgb(tone).r > 0.8f ? 0xFFE890 : 0xC4CCD4, 2);
    return sketch;
}

Image Fish()
{
    // Tail and back fin go before the body, which hides where they join it. The belly, gill and
    // scales are laid on the body afterwards, and the eye's glint has to follow the eye.
    return Sketch()
        .Part(Path::Polygon({{96, 62}, {124, 34}, {118, 64}, {124, 94}}), 0x5A8CA8)
        .Part(Path().Move({44, 40}).Curve({58, 14}, {84, 22}, {88, 44}), 0x5A8CA8)
        .Part(Path().Move({4, 66}).Curve({24, 22}, {78, 26}, {106, 64}).Curve({78, 104}, {24, 108}, {4, 66}), 0x8CB8CC)
        .Part(Path().Move({10, 74}).Curve({30, 98}, {74, 96}, {98, 70}).Curve({70, 82}, {34, 84}, {10, 74}), 0xF0F4F0,
              0)
        .Part(Path::Stroke({{40, 46}, {46, 64}, {40, 84}}, 3)
                  .Add(Path::Stroke({{60, 54}, {64, 62}, {60, 72}}, 2))
                  .Add(Path::Stroke({{74, 54}, {78, 62}, {74, 72}}, 2)),
              0x3E6478, 0)
        .Part(Path::Oval(26, 60, 5, 5), 0x1E2428, 0)
        .Shine(Path::Oval(25, 58, 2, 2), 0.9f);
}

Image Fur()
{
    // The outline goes round from the head by the right legs to the tail at (64, 124) and back up
    // the left side. The pale middle goes over it, then the hairs, which are joined into one path
    // and so make a single part.
    return Sketch()
        .Part(Path()
                  .Move({64, 8})
                  .Curve({76, 8}, {80, 24}, {84, 30})
                  .Line({114, 22})
                  .Curve({122, 36}, {106, 44}, {98, 48})
                  .Curve({104, 66}, {102, 78}, {98, 88})
                  .Line({116, 108})
                  .Curve({106, 120}, {90, 112}, {82, 104})
                  .Line({64, 124})
                  .Line({46, 104})
                  .Curve({38, 112}, {22, 120}, {12, 108})
                  .Line({30, 88})
                  .Curve({26, 78}, {24, 66}, {30, 48})
                  .Curve({22, 44}, {6, 36}, {14, 22})
                  .Line({44, 30})
                  .Curve({48, 24}, {52, 8}, {64, 8}),
              0x9A6236)
        .Part(Path().Move({64, 28}).Curve({84, 44}, {84, 84}, {64, 106}).Curve({44, 84}, {44, 44}, {64, 28}), 0xC48C58,
              0)
        .Part(Path::Stroke({{56, 50}, {52, 58}}, 2)
                  .Add(Path::Stroke({{72, 48}, {74, 58}}, 2))
                  .Add(Path::Stroke({{62, 64}, {60, 74}}, 2))
                  .Add(Path::Stroke({{74, 74}, {72, 84}}, 2))
                  .Add(Path::Stroke({{54, 80}, {56, 90}}, 2)),
              0x7A4A28, 0);
}

Image Tusks()
{
    // One shape serves for both tusks: Moved leaves this const path as it is, so the second call
    // starts from the same place as the first. The darker one behind is also turned by 14 degrees,
    // so that the two spread apart.
    const Path tusk = Path().Move({20, 112}).Curve({20, 62}, {52, 20}, {108, 10}).Curve({70, 42}, {52, 76}, {46, 116});
    return Sketch()
        .Part(tusk.Moved(16, 4).Turned(14, {64, 64}), 0xE0D2B0)
        .Part(tusk.Moved(-8, 0), 0xF4ECD8)
        .Part(Path::Box(10, 98, 32, 9, 3), kCord, 2)
        .Shine(Path::Stroke({{28, 84}, {44, 52}, {66, 30}}, 4), 0.7f);
}

Image WineJar()
{
    // The cloth covers the jar's mouth, and the band goes over the cloth's lower edge as if tying
    // it down. The sign for wine is placed at (64, 78), the middle of the diamond, so the two have
    // to be moved together.
    return Sketch()
        .Part(Path()
                  .Move({46, 30})
                  .Line({82, 30})
                  .Curve({126, 46}, {122, 104}, {88, 118})
                  .Line({40, 118})
                  .Curve({6, 104}, {2, 46}, {46, 30}),
              0x8E5A3A)
        .Part(Path().Move({36, 36}).Curve({40, 4}, {88, 4}, {92, 36}).Curve({74, 46}, {54, 46}, {36, 36}), 0xC83A2C)
        .Part(Path::Box(40, 30, 48, 8, 4), 0xE8B84A, 2)
        .Part(Path::Polygon({{64, 50}, {92, 78}, {64, 106}, {36, 78}}), 0xD8402E, 2)
        .Part(Path::Text(U"酒", 30, {64, 78}), 0xFFE8B0, 0)
        .Shine(Path::Oval(26, 66, 4, 14).Turned(12, {26, 66}), 0.4f);
}

Image Gems()
{
    Sketch sketch;
    // The stones overlap a little, so their order counts: the green one in front is last.
    const std::pair<Point, uint32_t> stones[] = {{{38, 44}, 0xD83848}, {{90, 48}, 0x3A7CD8}, {{62, 86}, 0x3EB878}};
    for (const auto& [at, tone] : stones)
        sketch
            .Part(Path::Polygon({{at.x - 18, at.y - 22},
                                 {at.x + 18, at.y - 22},
                                 {at.x + 31, at.y - 5},
                                 {at.x, at.y + 32},
                                 {at.x - 31, at.y - 5}}),
                  tone)
            .Shine(Path::Polygon(
                       {{at.x - 18, at.y - 22}, {at.x + 18, at.y - 22}, {at.x + 11, at.y - 5}, {at.x - 11, at.y - 5}}),
                   0.5f)
            .Shine(Path::Polygon({{at.x - 31, at.y - 5}, {at.x - 11, at.y - 5}, {at.x, at.y + 32}}), 0.2f);
    return sketch;
}

Image Peppers()
{
    Sketch sketch;
    // The middle pepper is last, so that it lies over the two outer ones.
    for (const float x : {-26.0f, 22.0f, -2.0f})
        sketch
            .Part(Path()
                      .Move({50 + x, 34})
                      .Curve({44 + x, 70}, {50 + x, 100}, {82 + x, 120})
                      .Curve({78 + x, 92}, {84 + x, 62}, {78 + x, 34}),
                  0xD83424)
            .Shine(Path::Stroke({{56 + x, 46}, {56 + x, 68}, {64 + x, 90}}, 4), 0.45f);
    // The leafy cap comes after the peppers and the stalk, since it has to hide the flat tops at y
    // = 34 and the stalk's foot.
    return sketch.Part(Path::Stroke({{64, 6}, {62, 22}}, 7), kLeaf, 2)
        .Part(Path().Move({20, 40}).Curve({30, 12}, {98, 12}, {108, 40}).Curve({84, 32}, {44, 32}, {20, 40}), kLeaf);
}

Image Peaches()
{
    Sketch sketch;
    // Drawn before the peaches, so that the fruit covers the leaf's base.
    sketch.Part(Path().Move({66, 36}).Curve({70, 6}, {104, 2}, {122, 14}).Curve({112, 38}, {84, 44}, {66, 36}), kLeaf);
    // The gradient's limits move with the fruit, so both get the same blush although they stand at
    // different heights: it runs from y = 40 to 110 on the first and from 48 to 118 on the second.
    for (const Point at : {Point{84, 74}, {44, 82}})
        sketch
            .Part(Path()
                      .Move({at.x - 2, at.y - 36})
                      .Curve({at.x + 48, at.y - 40}, {at.x + 46, at.y + 36}, {at.x, at.y + 38})
                      .Curve({at.x - 46, at.y + 36}, {at.x - 48, at.y - 30}, {at.x - 2, at.y - 36}),
                  Materials::Gradient(at.y - 34, at.y + 36, Rgb(0xF07888), Rgb(0xFCD890)))
            .Part(Path::Stroke({{at.x - 2, at.y - 34}, {at.x + 8, at.y - 6}, {at.x + 2, at.y + 18}}, 2.5f), 0xB84858,
                  0);
    return sketch;
}
} // namespace

void PaintWares(Gallery& gallery)
{
    // All twelve pictures are made here, before the first one is added.
    const std::pair<const char*, Image> wares[] = {{"silk", Silk()},
                                                   {"clay", Heap(0xB07048, 0xC08058)},
                                                   {"coal", Heap(0x3C4048, 0x50545E)},
                                                   {"iron", Bars(0x7E8894)},
                                                   {"gold", Bars(0xE8B030)},
                                                   {"fish", Fish()},
                                                   {"furs", Fur()},
                                                   {"ivory", Tusks()},
                                                   {"wine", WineJar()},
                                                   {"gems", Gems()},
                                                   {"spice", Peppers()},
                                                   {"fruit", Peaches()}};
    // The prefix has to be a std::string, because two plain character pointers can't be joined
    // with +.
    for (const auto& [name, picture] : wares) gallery.Add(std::string("good/") + name, picture, 2);
}
