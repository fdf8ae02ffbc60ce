/*
 * Draws the item pictures as stacks of filled shapes and hands them to a gallery under numbered
 * names. A drawing function starts a Sketch, adds parts from back to front, so that later parts
 * cover the joints and edges of earlier ones, and returns the result as an Image. Coordinates lie
 * on a square of about 128 units centred on 64, 64, with y growing downwards. Most functions fix
 * the shape and take only a colour, which lets PaintItems run tables of them against tables of
 * colours. They share no changing state, so the order of the calls does not affect any picture.
 */
#include "Artists.h"
#include "Sketch.h"

#include <cmath>

using namespace Materials;

namespace
{
constexpr uint32_t kSteel = 0xB8C0C8, kBronze = 0xB8843E, kGoldTone = 0xE3B448, kWoodTone = 0x8A5A34,
                   kLeather = 0x8E5A32, kCloth = 0xA83428;

// Long things are drawn upright and then turned about the centre, which keeps their coordinates
// easy to read. A point no more than 64 from the centre stays on the square: the tip of a sword at
// 64, 4 is 60 away.
Path Lean(const Path& path) { return path.Turned(40, {64, 64}); }
// Joins a path with its reflection in the line x = 64, so that x becomes 128 - x: a shoulder that
// reaches out to 8 gets a partner that reaches 120. Add works on a copy, because the argument is
// const.
Path Mirrored(const Path& path) { return Path(path).Add(path.Scaled(-1, 1, {64, 0})); }

// `breadth` is half the width of the blade: 7 makes it run from x = 57 to 71. The guard comes
// after blade and grip because it hides the place where they meet, the blade ending at y = 86 and
// the grip starting at 92.
Image Sword(uint32_t blade, uint32_t hilt, float breadth)
{
    return Sketch()
        .Part(Lean(Path::Polygon(
                  {{64, 4}, {64 + breadth, 18}, {64 + breadth, 86}, {64 - breadth, 86}, {64 - breadth, 18}})),
              blade)
        .Shine(Lean(Path::Box(63, 14, 2.5f, 70)))
        .Part(Lean(Path::Box(60, 92, 8, 24, 3)), kWoodTone)
        .Part(Lean(Path::Box(44, 85, 40, 9, 4)), hilt)
        .Part(Lean(Path::Oval(64, 118, 6, 6)), hilt);
}

Image Blade(uint32_t tone)
{
    return Sketch()
        .Part(Lean(Path().Move({58, 84}).Curve({50, 40}, {62, 8}, {84, 4}).Curve({84, 36}, {76, 60}, {74, 84})), tone)
        .Shine(Lean(Path().Move({62, 80}).Curve({58, 44}, {66, 16}, {80, 8}).Curve({70, 24}, {64, 50}, {65, 80})), 0.4f)
        .Part(Lean(Path::Box(60, 92, 9, 26, 4)), kCloth)
        .Part(Lean(Path::Box(50, 84, 30, 8, 4)), kGoldTone);
}

Image Spear(uint32_t tone, bool halberd)
{
    // The sketch needs a name here because one part depends on a condition, which a single chain
    // of calls cannot express.
    Sketch sketch;
    sketch.Part(Lean(Path::Box(61, 24, 6, 100, 3)), kWoodTone);
    if (halberd)
        sketch.Part(Lean(Path().Move({66, 34}).Curve({92, 28}, {96, 58}, {84, 66}).Curve({86, 50}, {78, 46}, {66, 50})),
                    tone);
    // The point and the cloth come last, so they lie over the end of the shaft and the root of the
    // halberd's side blade.
    return sketch.Part(Lean(Path::Polygon({{64, 0}, {73, 24}, {64, 36}, {55, 24}})), tone)
        .Part(Lean(Path::Oval(64, 42, 9, 7)), kCloth);
}

// The head starts at x = 66, inside the shaft that runs from 60 to 68, so no gap can open between
// them.
Image Axe(uint32_t tone)
{
    return Sketch()
        .Part(Lean(Path::Box(60, 14, 8, 106, 4)), kWoodTone)
        .Part(Lean(Path()
                       .Move({66, 22})
                       .Curve({80, 24}, {92, 12}, {100, 10})
                       .Curve({110, 34}, {106, 58}, {96, 68})
                       .Curve({88, 56}, {78, 52}, {66, 54})),
              tone)
        .Shine(Lean(Path().Move({99, 14}).Curve({106, 36}, {102, 54}, {96, 63}).Curve({98, 46}, {98, 30}, {95, 17})));
}

Image Bow(uint32_t tone)
{
    // Two curves between the same ends make a crescent. Halfway along, the outer one reaches x =
    // 88 and the inner one 77.5, so the limb is about 10 thick at the grip and runs out to nothing
    // at the tips.
    const Path limb =
        Path().Move({40, 10}).Curve({104, 16}, {104, 112}, {40, 118}).Curve({90, 104}, {90, 24}, {40, 10});
    // The bow is not leaned: string and arrow are straight along the axes. The string goes first
    // so that the limb covers its ends.
    return Sketch()
        .Part(Path::Stroke({{40, 12}, {40, 116}}, 1.8f), 0xF2E8D0, 0)
        .Part(limb, tone)
        .Part(Path::Box(80, 54, 13, 20, 4), kCloth)
        .Part(Path::Stroke({{14, 64}, {104, 64}}, 3), kWoodTone, 2)
        .Part(Path::Polygon({{120, 64}, {102, 57}, {102, 71}}), kSteel, 2);
}

Image Staff(uint32_t gem)
{
    // The shine is the one part given in final coordinates. Leaning carries the middle of the gem
    // from 64, 24 to about 90, 33, so a shine at 84, 28 falls on its upper left; if the angle in
    // Lean changes, this point must be moved by hand.
    return Sketch()
        .Part(Lean(Path::Box(60, 34, 8, 90, 4)), kWoodTone)
        .Part(Lean(Path::Oval(64, 24, 18, 18).Outline(7)), kGoldTone)
        .Part(Lean(Path::Oval(64, 24, 10, 10)), gem)
        .Shine(Path::Oval(84, 28, 3.5f, 3.5f));
}

Image Shield(uint32_t tone)
{
    // The same outline is drawn twice, the second time smaller. What remains of the gold one is
    // the rim, 12 wide at the top point and 10 at the upper corners.
    return Sketch()
        .Part(Path()
                  .Move({64, 8})
                  .Curve({84, 20}, {104, 20}, {112, 20})
                  .Curve({114, 76}, {92, 106}, {64, 120})
                  .Curve({36, 106}, {14, 76}, {16, 20})
                  .Curve({24, 20}, {44, 20}, {64, 8}),
              kGoldTone)
        .Part(Path()
                  .Move({64, 20})
                  .Curve({80, 30}, {94, 30}, {102, 30})
                  .Curve({102, 74}, {84, 98}, {64, 108})
                  .Curve({44, 98}, {26, 74}, {26, 30})
                  .Curve({34, 30}, {48, 30}, {64, 20}),
              tone, 2)
        .Part(Path::Text(U"虎", 46, {64, 62}), kGoldTone, 0);
}

Image Helmet(uint32_t tone)
{
    // The control points at y = -4 lie off the picture, but the curve only gets as high as 1.5.
    // The bowl of the helmet dips back up to y = 76 between x = 42 and 86, which leaves the face
    // open.
    return Sketch()
        .Part(Path().Move({58, 18}).Curve({40, -4}, {92, -4}, {72, 18}), kCloth)
        .Part(Path()
                  .Move({18, 96})
                  .Curve({8, 10}, {120, 10}, {110, 96})
                  .Line({88, 108})
                  .Line({86, 76})
                  .Line({42, 76})
                  .Line({40, 108}),
              tone)
        .Part(Path()
                  .Move({16, 78})
                  .Curve({44, 60}, {84, 60}, {112, 78})
                  .Line({112, 66})
                  .Curve({84, 48}, {44, 48}, {16, 66}),
              kGoldTone, 2)
        .Shine(Path::Oval(44, 36, 12, 6).Turned(-30, {44, 36}), 0.4f);
}

Image Armour(uint32_t tone)
{
    Sketch sketch;
    // The shoulders go under the breastplate, which hides their inner edges.
    sketch.Part(Mirrored(Path().Move({44, 14}).Curve({24, 16}, {10, 28}, {8, 52}).Line({32, 58}).Line({40, 40})), tone)
        .Part(Path()
                  .Move({44, 12})
                  .Curve({54, 24}, {74, 24}, {84, 12})
                  .Line({96, 40})
                  .Line({98, 116})
                  .Line({30, 116})
                  .Line({32, 40}),
              tone);
    // Four plates of 14 at steps of 15.5 fill x = 34 to 94.5, within the breastplate. They share
    // one gradient over the whole height, so lower rows are darker and the rows read as one curved
    // surface. The belt comes afterwards, across the third row.
    for (int row = 0; row < 4; ++row)
        for (int i = 0; i < 4; ++i)
            sketch.Part(Path::Box(34 + 15.5f * float(i), 42 + 18 * float(row), 14, 16, 4),
                        Gradient(36, 120, Rgb(tone).Lit(1.4f), Rgb(tone).Lit(0.8f)), 1.6f);
    return sketch.Part(Path::Box(30, 82, 68, 9, 3), kGoldTone, 2);
}

Image Boots(uint32_t tone)
{
    // One outline serves both boots. The far one is shifted right and up and drawn first, and only
    // the near one gets a sole and a cuff.
    const Path boot =
        Path().Move({20, 16}).Line({54, 16}).Line({54, 76}).Curve({60, 88}, {74, 84}, {76, 104}).Line({20, 104});
    return Sketch()
        .Part(boot.Moved(36, -6), tone)
        .Part(boot, tone)
        .Part(Path::Box(18, 102, 60, 9, 3), 0x3A2618, 2)
        .Part(Path::Box(17, 14, 40, 12, 4), kGoldTone, 2);
}

Image Ring(uint32_t gem)
{
    // The stone reaches down to y = 52, past the top of the band at 46, so that it looks set into
    // it.
    return Sketch()
        .Part(Path::Oval(64, 78, 32, 32).Outline(13), kGoldTone)
        .Part(Path::Polygon({{64, 8}, {86, 26}, {64, 52}, {42, 26}}), gem)
        .Shine(Path::Polygon({{64, 12}, {64, 26}, {48, 26}}));
}

Image Amulet(uint32_t gem)
{
    return Sketch()
        .Part(Path().Move({20, 10}).Curve({24, 60}, {104, 60}, {108, 10}).Curve({110, 74}, {18, 74}, {20, 10}),
              kGoldTone, 2)
        .Part(Path::Oval(64, 86, 26, 26), kGoldTone)
        .Part(Path::Oval(64, 86, 17, 17), gem, 2)
        .Shine(Path::Oval(57, 78, 5, 4));
}

Image Cloak(uint32_t tone)
{
    return Sketch()
        .Part(Path()
                  .Move({40, 16})
                  .Curve({54, 26}, {74, 26}, {88, 16})
                  .Curve({100, 60}, {112, 92}, {116, 112})
                  .Curve({90, 122}, {38, 122}, {12, 112})
                  .Curve({16, 92}, {28, 60}, {40, 16}),
              tone)
        .Part(Path::Stroke({{50, 34}, {40, 112}}, 2).Add(Path::Stroke({{78, 34}, {88, 112}}, 2)), 0x2A1A14, 0)
        .Part(Path::Oval(64, 24, 9, 9), kGoldTone);
}

Image Potion(uint32_t tone)
{
    // The glass is drawn whole and the liquid laid on it with a wavy top at about y = 72; above
    // that line the empty bottle shows.
    return Sketch()
        .Part(Path()
                  .Move({52, 20})
                  .Line({76, 20})
                  .Line({76, 44})
                  .Curve({104, 54}, {110, 112}, {84, 118})
                  .Line({44, 118})
                  .Curve({18, 112}, {24, 54}, {52, 44}),
              0xE4ECE8)
        .Part(Path()
                  .Move({32, 72})
                  .Curve({48, 80}, {80, 64}, {96, 72})
                  .Curve({100, 100}, {94, 112}, {82, 113})
                  .Line({46, 113})
                  .Curve({34, 112}, {28, 100}, {32, 72}),
              tone, 0)
        .Part(Path::Box(48, 8, 32, 15, 5), kCloth)
        .Shine(Path::Oval(42, 84, 5, 16));
}

Image Scroll(uint32_t tone)
{
    // The rollers follow the sheet and overlap it by 6 units at both ends, hiding its cut edges.
    return Sketch()
        .Part(Path::Box(28, 22, 72, 84), 0xF2E2BC)
        .Part(Path::Stroke({{40, 44}, {88, 44}}, 3)
                  .Add(Path::Stroke({{40, 58}, {88, 58}}, 3))
                  .Add(Path::Stroke({{40, 72}, {74, 72}}, 3)),
              0x7A5A3C, 0)
        .Part(Path::Box(16, 12, 96, 16, 8), tone)
        .Part(Path::Box(16, 100, 96, 16, 8), tone)
        .Part(Path::Oval(84, 84, 9, 9), kCloth, 1.5f);
}

Image Book(uint32_t tone)
{
    // The pages are as large as the cover but lie 6 to the right and 4 down, so only a strip of
    // them shows along those two sides.
    return Sketch()
        .Part(Path::Box(26, 16, 80, 100, 4), 0xF4EAD0)
        .Part(Path::Box(20, 12, 80, 100, 4), tone)
        .Part(Path::Box(54, 24, 34, 62, 2), 0xF2E4C0, 2)
        .Part(Path::Text(U"兵", 27, {71, 41}).Add(Path::Text(U"法", 27, {71, 69})), 0x3A2A1C, 0)
        .Part(Path::Stroke({{30, 14}, {30, 110}}, 2.5f), kGoldTone, 0);
}

Image Gem(uint32_t tone)
{
    const Colour c = Rgb(tone);
    // Each facet is a flat colour: a gradient with equal ends gives that colour at every height,
    // whatever its two heights are. Light falls from the upper left, so the factors go from 1.35
    // down to 0.7, and what no facet covers keeps the plain tone.
    return Sketch()
        .Part(Path::Polygon({{36, 24}, {92, 24}, {116, 52}, {64, 112}, {12, 52}}), tone)
        .Part(Path::Polygon({{36, 24}, {64, 52}, {12, 52}}), Gradient(0, 1, c.Lit(1.35f), c.Lit(1.35f)), 0)
        .Part(Path::Polygon({{92, 24}, {116, 52}, {64, 52}}), Gradient(0, 1, c.Lit(1.1f), c.Lit(1.1f)), 0)
        .Part(Path::Polygon({{64, 52}, {116, 52}, {64, 112}}), Gradient(0, 1, c.Lit(0.7f), c.Lit(0.7f)), 0)
        .Shine(Path::Polygon({{42, 28}, {84, 28}, {64, 46}}), 0.5f);
}

/// Of red silk, with gold ribs and a tassel: a beast plays with it.
Image SilkBall()
{
    // Narrow ovals of nearly the full height look like lines running from pole to pole on a ball;
    // 42 keeps them just inside its radius of 44.
    const auto ribs = [](float breadth) { return Path::Oval(64, 52, breadth, 42).Outline(2); };
    return Sketch()
        .Part(Path::Polygon({{58, 92}, {70, 92}, {78, 124}, {50, 124}}), kGoldTone)
        .Part(Path::Oval(64, 52, 44, 44), 0xD8342A)
        .Part(ribs(12), kGoldTone, 0)
        .Part(ribs(32), kGoldTone, 0)
        .Part(Path::Box(20, 47, 88, 10, 4), kGoldTone, 1)
        .Shine(Path::Oval(44, 28, 12, 6).Turned(-35, {44, 28}), 0.45f);
}

Image Star()
{
    std::vector<Point> tips;
    for (int i = 0; i < 10; ++i)
    {
        // Ten corners, 36 degrees apart and counted from the top, alternate between the points at
        // 58 and the notches at 25. For i = 0 this gives 64, 10, and for i = 1 about 78.7, 47.8.
        const float angle = 3.14159265f * float(i) / 5, reach = i % 2 == 0 ? 58.0f : 25.0f;
        tips.push_back({64 + reach * std::sin(angle), 68 - reach * std::cos(angle)});
    }
    return Sketch().Part(Path::Polygon(tips), kGoldTone).Shine(Path::Oval(58, 44, 5, 13).Turned(12, {58, 44}), 0.45f);
}

Image Flatbread()
{
    Sketch sketch;
    sketch.Part(Path::Oval(64, 66, 54, 40), 0xC98A3C).Part(Path::Oval(64, 62, 44, 30), 0xE8BC6A, 0);
    // The first entry spells out Point to give the list its type; the others can then be bare
    // braces. Each seed is turned by its own x, a cheap way to make them lie unevenly yet the same
    // in every run.
    for (const auto& [x, y] :
         {Point{40, 56}, {54, 48}, {70, 46}, {88, 56}, {78, 64}, {60, 62}, {46, 70}, {66, 78}, {86, 72}})
        sketch.Part(Path::Oval(x, y, 3.5f, 2).Turned(x, {x, y}), 0xFBF3DC, 0);
    return sketch;
}

Image Cake(uint32_t tone)
{
    // A block seen from a corner: left side, right side and top meet at 64, 84, so moving that
    // point means changing all three.
    return Sketch()
        .Part(Path::Polygon({{12, 58}, {64, 84}, {64, 112}, {12, 86}}), tone)
        .Part(Path::Polygon({{116, 58}, {64, 84}, {64, 112}, {116, 86}}), tone)
        .Part(Path::Polygon({{64, 32}, {116, 58}, {64, 84}, {12, 58}}), tone)
        .Part(Path::Oval(64, 58, 12, 6), 0xD8342A);
}

Image Hourglass()
{
    return Sketch()
        .Part(Path::Polygon({{34, 18}, {94, 18}, {70, 64}, {94, 110}, {34, 110}, {58, 64}}), 0xD4E6EE)
        .Part(Path::Polygon({{46, 36}, {82, 36}, {66, 62}, {62, 62}}), kGoldTone, 0)
        .Part(Path::Polygon({{64, 86}, {86, 108}, {42, 108}}), kGoldTone, 0)
        .Part(Path::Box(26, 8, 76, 12, 4), kWoodTone)
        .Part(Path::Box(26, 108, 76, 12, 4), kWoodTone);
}

Image Herb()
{
    Sketch sketch;
    sketch.Part(Path::Stroke({{64, 120}, {62, 80}, {66, 30}}, 5), 0x4E7A2E);
    // The position decides the turn: leaves left of 60 and right of 80 lean in opposite ways, and
    // the one at x = 66 stands upright as the tip.
    for (const auto& [x, y] : {Point{42, 92}, {88, 82}, {42, 62}, {86, 52}, {66, 24}})
        sketch.Part(Path::Oval(x, y, 24, 10).Turned(x < 60 ? 32.0f : x > 80 ? -32.0f : 90.0f, {x, y}), 0x6FA83E);
    return sketch;
}

Image Bars(uint32_t tone)
{
    Sketch sketch;
    // Every bar is 62 wide at its foot and 34 high. The third stands on the two others, its foot
    // at y = 64 just above their tops at 66.
    for (const auto& [x, y] : {Point{8, 66}, {56, 66}, {32, 30}})
        sketch.Part(Path::Polygon({{x + 12, y}, {x + 50, y}, {x + 62, y + 34}, {x, y + 34}}), tone)
            .Shine(Path::Polygon({{x + 14, y + 4}, {x + 48, y + 4}, {x + 51, y + 12}, {x + 11, y + 12}}), 0.35f);
    return sketch;
}

Image Bowl(uint32_t food, bool steam)
{
    // Steam goes first, so that food and bowl cover its lower ends; its gradient thins from 0.7 at
    // y = 42 to nothing at 8.
    Sketch sketch;
    if (steam)
        for (const float x : {46.0f, 64.0f, 82.0f})
            sketch.Part(Path::Stroke({{x, 40}, {x - 5, 30}, {x + 4, 20}, {x, 10}}, 4),
                        Gradient(8, 42, Rgb(0xFFFFFF, 0), Rgb(0xFFFFFF, 0.7f)), 0);
    // The food is a full oval down to y = 76, but the front of the bowl rises to 71.5 in the
    // middle and hides the near edge, which makes the food lie inside.
    return sketch.Part(Path::Oval(64, 58, 46, 18), food)
        .Part(Path()
                  .Move({12, 58})
                  .Curve({30, 76}, {98, 76}, {116, 58})
                  .Curve({114, 96}, {92, 110}, {84, 110})
                  .Line({44, 110})
                  .Curve({36, 110}, {14, 96}, {12, 58}),
              0xE8EEF0)
        .Part(Path::Stroke({{26, 80}, {44, 88}, {64, 84}, {84, 88}, {102, 80}}, 4), 0x2F6FB0, 0);
}

Image Chest(uint32_t tone)
{
    // Lid and box are separate shapes that overlap between y = 56 and 58. The bands and the lock
    // are drawn across that seam.
    return Sketch()
        .Part(Path().Move({14, 58}).Curve({14, 16}, {114, 16}, {114, 58}), tone)
        .Part(Path::Box(12, 56, 104, 54, 5), tone)
        .Part(Path::Box(28, 26, 10, 84, 2).Add(Path::Box(90, 26, 10, 84, 2)), kGoldTone, 1.5f)
        .Part(Path::Box(52, 50, 24, 26, 5), kGoldTone, 2)
        .Part(Path::Oval(64, 61, 4, 4).Add(Path::Box(62, 62, 4, 9)), 0x2A1A10, 0);
}

Image Belt(uint32_t tone)
{
    return Sketch()
        .Part(Path()
                  .Move({6, 52})
                  .Curve({40, 74}, {88, 74}, {122, 52})
                  .Line({122, 76})
                  .Curve({88, 98}, {40, 98}, {6, 76}),
              tone)
        .Part(Path::Box(44, 58, 40, 38, 8), kGoldTone)
        .Part(Path::Oval(64, 77, 10, 10), 0x4FA88A, 2);
}

Image Trousers(uint32_t tone)
{
    return Sketch()
        .Part(Path::Polygon({{32, 22}, {96, 22}, {108, 112}, {74, 112}, {64, 56}, {54, 112}, {20, 112}}), tone)
        .Part(Path::Box(30, 14, 68, 13, 4), kGoldTone, 2);
}

Image Bracelet(uint32_t tone)
{
    return Sketch()
        .Part(Path::Oval(64, 66, 42, 34).Outline(18), tone)
        .Shine(Path::Oval(44, 44, 12, 4).Turned(-30, {44, 44}));
}

Image Crown(uint32_t tone)
{
    return Sketch()
        .Part(Path::Polygon({{16, 98}, {10, 38}, {38, 62}, {64, 18}, {90, 62}, {118, 38}, {112, 98}}), tone)
        .Part(Path::Box(14, 92, 100, 16, 5), kGoldTone, 2)
        .Part(Path::Oval(64, 72, 9, 9), 0xC8301E, 2);
}

Image Medal(uint32_t tone)
{
    return Sketch()
        .Part(Path::Polygon({{44, 8}, {84, 8}, {76, 60}, {52, 60}}), kCloth)
        .Part(Path::Oval(64, 82, 34, 34), tone)
        .Part(Path::Text(U"功", 40, {64, 82}), 0x5A3414, 0);
}

Image Egg(uint32_t tone)
{
    return Sketch()
        .Part(Path()
                  .Move({64, 10})
                  .Curve({96, 10}, {110, 60}, {108, 80})
                  .Curve({106, 112}, {22, 112}, {20, 80})
                  .Curve({18, 60}, {32, 10}, {64, 10}),
              tone)
        .Part(Path::Oval(48, 72, 9, 11).Add(Path::Oval(82, 56, 7, 9)).Add(Path::Oval(78, 92, 6, 6)),
              Gradient(10, 114, Rgb(tone).Lit(0.7f), Rgb(tone).Lit(0.45f)), 0)
        .Shine(Path::Oval(46, 38, 8, 13).Turned(20, {46, 38}), 0.45f);
}

Image Ore(uint32_t tone)
{
    return Sketch()
        .Part(Path::Polygon({{12, 92}, {24, 52}, {58, 40}, {74, 66}, {70, 106}, {28, 112}}), 0x8A8278)
        .Part(Path::Polygon({{58, 98}, {66, 44}, {92, 34}, {116, 62}, {112, 102}, {82, 112}}), 0x9A9286)
        .Part(Path::Polygon({{34, 70}, {52, 58}, {58, 76}, {42, 90}}), tone, 2)
        .Part(Path::Polygon({{80, 58}, {98, 52}, {104, 74}, {86, 88}}), tone, 2);
}

Image Claw(uint32_t tone)
{
    // The same claw is drawn three times, 30 apart, and the leather strap goes on last because it
    // has to cover the roots.
    Sketch sketch;
    for (const float x : {-30.0f, 0.0f, 30.0f})
        sketch.Part(Path()
                        .Move({52 + x, 20})
                        .Curve({70 + x, 34}, {76 + x, 78}, {58 + x, 114})
                        .Curve({58 + x, 76}, {54 + x, 48}, {40 + x, 30}),
                    tone);
    return sketch.Part(Path::Box(10, 14, 108, 18, 8), kLeather);
}

Image Standard(uint32_t tone)
{
    return Sketch()
        .Part(Path().Move({36, 14}).Line({116, 22}).Line({92, 46}).Line({116, 70}).Line({36, 78}), tone)
        .Part(Path::Stroke({{32, 6}, {32, 122}}, 8), kWoodTone)
        .Part(Path::Oval(62, 44, 11, 11), kGoldTone, 2);
}

Image Token(char32_t sign, uint32_t tone)
{
    // The text is a view of the parameter itself. Its length of 1 must be given, since no
    // terminator follows a single character.
    return Sketch()
        .Part(Path::Stroke({{64, 4}, {64, 22}}, 5), kCloth, 2)
        .Part(Path().Move({40, 20}).Line({88, 20}).Line({100, 36}).Line({96, 112}).Line({64, 122}).Line({32, 112}).Line(
                  {28, 36}),
              tone)
        .Part(Path::Text({&sign, 1}, 54, {64, 70}), 0xF6DE9A, 0);
}
} // namespace

// Names are a kind and a number counted from 1, such as item/sword-1, and the number follows the
// position in the table. Reordering a table therefore changes what an existing name shows; new
// entries belong at the end.
void PaintItems(Gallery& gallery)
{
    const auto add = [&](const std::string& name, const Image& picture) { gallery.Add("item/" + name, picture, 2); };

    // What soldiers wear, from plain cloth over bronze, iron and steel to the dragon's gold.
    constexpr uint32_t levels[] = {0xB09A78, 0xB8843E, 0x8E969E, 0xBCD4E0, 0xE8B840};
    // Only functions that take a single colour fit this table, which is why Sword and Spear are
    // called on their own. The name need not match the function: Cloak is stored as the robe.
    const std::pair<const char*, Image (*)(uint32_t)> gear[] = {
        {"blade", Blade},       {"axe", Axe},           {"bow", Bow},       {"helmet", Helmet},
        {"armour", Armour},     {"belt", Belt},         {"boots", Boots},   {"robe", Cloak},
        {"trousers", Trousers}, {"bracelet", Bracelet}, {"shield", Shield}, {"crown", Crown},
        {"medal", Medal},       {"claw", Claw},         {"bars", Bars},     {"standard", Standard}};
    // The bound is written out and must stay equal to the number of levels, as must the 5 used for
    // the tokens below.
    for (int level = 0; level < 5; ++level)
    {
        const std::string number = '-' + std::to_string(level + 1);
        // Levels 1 to 3 get a bronze hilt and the last two a golden one, while half the blade's
        // width grows from 7 to 11. Spears turn into halberds at level 4.
        add("sword" + number, Sword(levels[level], level < 3 ? kBronze : kGoldTone, 7 + float(level)));
        add("spear" + number, Spear(levels[level], level > 2));
        for (const auto& [name, draw] : gear) add(name + number, draw(levels[level]));
    }
    // What differs by its colour: red, blue, green, gold, purple, white, black, orange.
    constexpr uint32_t tones[] = {0xD8342A, 0x2E74D0, 0x3FA052, 0xE8AA2E, 0x8E48B8, 0xDCE4E8, 0x4A4A54, 0xE07A2C};
    const std::pair<const char*, Image (*)(uint32_t)> coloured[] = {
        {"ring", Ring}, {"amulet", Amulet}, {"staff", Staff}, {"potion", Potion}, {"scroll", Scroll},
        {"book", Book}, {"gem", Gem},       {"egg", Egg},     {"ore", Ore},       {"chest", Chest}};
    for (int tone = 0; tone < 8; ++tone)
        for (const auto& [name, draw] : coloured)
            add(std::string(name) + '-' + std::to_string(tone + 1), draw(tones[tone]));

    add("silk-ball", SilkBall());
    add("star", Star());
    add("flatbread", Flatbread());
    add("tea-cake", Cake(0x8AB05A));
    add("hourglass", Hourglass());
    add("herb", Herb());
    constexpr uint32_t dishes[] = {0xD8A85A, 0xE8E0C8, 0xA83E22, 0x8AB05A, 0xF4EEDC, 0xC87A2E};
    // The first and fourth dishes are served without steam, as their index is a multiple of 3.
    for (int i = 0; i < 6; ++i) add("dish-" + std::to_string(i + 1), Bowl(dishes[i], i % 3 != 0));
    constexpr std::u32string_view signs = U"令符行回巢迁兵侦战贤荣升重拓管宰";
    // Halves all three channels at once to get a darker token. Division comes before the mask,
    // which clears the bit an odd channel would drop into the top of its neighbour: 0x0100 / 2 is
    // 0x0080, and the mask makes it 0.
    for (size_t i = 0; i < signs.size(); ++i)
        add("token-" + std::to_string(i + 1), Token(signs[i], levels[i % 5] / 2 & 0x7F7F7F));
}
