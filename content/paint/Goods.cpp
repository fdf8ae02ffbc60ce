/*
 * Draws one icon for each kind of goods and adds them to the gallery under "good/". Each function
 * builds its picture alone from a Sketch, part by part, and later parts lie over earlier ones, so
 * the order of the calls decides what hides what. Joins are often covered this way by a cord, a
 * rim or a lid. The drawings share a few tones and the leaf shape, but no state, so they can be
 * made in any order.
 */
#include "Artists.h"
#include "Sketch.h"

#include <cmath>

// What the city grows, digs and makes, each with a shape of its own: a warehouse shows them side by side.

namespace
{
// Shared so that leaves, stalks, cords and wood match from one icon to the next; a change here
// shows in several goods.
constexpr uint32_t kLeafTone = 0x5E9A3C, kStalkTone = 0x9AA850, kCordTone = 0xA83428, kTimber = 0x9A6A3C;

// Two curves from base to tip and back, bent by control points 45% of the way along and `breadth`
// to either side. From {0, 0} to {0, -100} with a breadth of 20, these are {20, -45} and {-20,
// -45}. Base and tip must differ, since their distance is a divisor.
Path Leaf(Point base, Point tip, float breadth)
{
    const Point along = tip - base, middle = base + along * 0.45f;
    const float length = std::hypot(along.x, along.y);
    const Point side{-along.y * breadth / length, along.x * breadth / length};
    return Path().Move(base).Curve(middle + side, tip).Curve(middle - side, base);
}

Image Ramie()
{
    Sketch sketch;
    for (int i = 0; i < 7; ++i)
    {
        // Seven strands, with x from -48 to 48. They are drawn together at the waist to a fifth of
        // that, 9.6 at most, and spread again to 0.8 of it at the foot.
        const float x = 16 * float(i - 3);
        sketch.Part(Path::Stroke({{64 + x, 12 + std::abs(x) / 6}, {64 + x / 5, 68}, {64 + x * 0.8f, 118}}, 9), 0xD9CFA0,
                    2);
    }
    // The leaves start at y = 62, inside the cord's box of 58 to 74, so the cord must come last to
    // hide their ends and the waist.
    return sketch.Part(Leaf({58, 62}, {14, 34}, 26), kLeafTone)
        .Part(Leaf({70, 62}, {114, 34}, 26), kLeafTone)
        .Part(Path::Box(44, 58, 40, 16, 6), kCordTone);
}

Image Soya()
{
    Sketch sketch;
    // The second pod is the first moved by 30. The beans are given for the first pod, hence x is
    // added to them too.
    for (const float x : {0.0f, 30.0f})
    {
        sketch.Part(Path::Stroke({{26 + x, 26}, {44 + x, 54}, {68 + x, 76}}, 22), 0x8AA844);
        for (const Point bean : {Point{30, 33}, {45, 54}, {63, 71}})
            sketch.Shine(Path::Oval(bean.x + x, bean.y, 7, 7), 0.3f);
    }
    for (const Point bean : {Point{22, 98}, {46, 106}, {70, 102}, {94, 108}, {34, 84}})
        sketch.Part(Path::Oval(bean.x, bean.y, 11, 10), 0xE2C468).Shine(Path::Oval(bean.x - 3, bean.y - 3, 3, 2));
    return sketch;
}

/// A bound sheaf.
Image Wheat()
{
    Sketch sketch;
    // From the outside in, so that the upright middle ear ends up in front.
    for (const float x : {-30.0f, 30.0f, -16.0f, 16.0f, 0.0f})
    {
        const Point waist{64, 88}, neck{64 + x, 48 + std::abs(x) * 0.3f};
        // The foot lies on the other side from the ear, at half the distance, so the stalks cross
        // at the waist where the band goes.
        sketch.Part(Path::Stroke({{64 - x * 0.5f, 122}, waist, neck}, 6), 0xD8AC48, 1.5f);
        // Measured from upright, with x as the first argument, so an ear to the right gets a
        // positive angle. For x = 30 the neck is at y = 57, and atan2(30, 31) gives about 44
        // degrees.
        const float turn = std::atan2(x, waist.y - neck.y), degrees = turn * 57.3f;
        for (int i = 0; i < 5; ++i) // pairs of grains, and one at the tip
            for (const float side : {-1.0f, 1.0f})
            {
                // Grains 0 to 3 sit 5 to either side, 8 apart along the ear. For grain 4 both
                // sides give the same place, 32 up on the axis.
                const float out = i < 4 ? 5 * side : 0, up = 8 * float(i);
                // Turns the pair (out, up) by the lean of the ear. With no lean it is just neck.x
                // + out and neck.y - up.
                const Point at{neck.x + up * std::sin(turn) + out * std::cos(turn),
                               neck.y - up * std::cos(turn) + out * std::sin(turn)};
                sketch.Part(Path::Oval(at.x, at.y, 4.5f, 7.5f).Turned(degrees + (i < 4 ? 22 * side : 0), at), 0xF2C85A,
                            1.5f);
            }
    }
    return sketch.Part(Path::Box(47, 82, 34, 12, 5), 0xA83A28);
}

Image Millet()
{
    Sketch sketch;
    // The stalk ends at {60, 34}, close to the first grains at {58, 30}, so that the ear seems to
    // grow out of it.
    sketch.Part(Path::Stroke({{52, 124}, {50, 70}, {60, 34}}, 6), kStalkTone, 2)
        .Part(Leaf({52, 108}, {14, 60}, 14), kLeafTone)
        .Part(Leaf({52, 96}, {24, 22}, 10), kLeafTone);
    for (int i = 0; i < 9; ++i) // the ear hangs over
    {
        // The ear rises a little from y = 30, turns at about t = 0.2 and hangs down to {104, 86}
        // at t = 1. Grains are largest near t = 0.45 and shrink to about 10 at both ends.
        const float t = float(i) / 8, x = 58 + 46 * t, y = 30 - 40 * t + 96 * t * t,
                    size = 13 - 5 * std::abs(t - 0.45f);
        // The middle grain comes last and covers the inner halves of the two beside it, which sit
        // 2.4 lower.
        for (const float side : {-0.6f, 0.6f, 0.0f})
            sketch.Part(Path::Oval(x + side * size, y + std::abs(side) * 4, size * 0.62f, size * 0.62f), 0xD8983A,
                        1.5f);
    }
    return sketch;
}

/// In the box that it is measured with.
Image Rice()
{
    // The heap comes first: its flat base at y = 56 vanishes behind the box and the rim, which
    // spans 48 to 61.
    return Sketch()
        .Part(Path().Move({20, 56}).Curve({38, 12}, {90, 12}, {108, 56}), 0xF6F2E4)
        .Part(Path::Polygon({{12, 54}, {116, 54}, {104, 114}, {24, 114}}), kTimber)
        .Part(Path::Box(8, 48, 112, 13, 4), 0x7A4E2A)
        .Part(Path::Text(U"米", 42, {64, 88}), 0x3A2414, 0);
}

Image Cabbage()
{
    Sketch sketch;
    // All leaves grow from one point; the outer ones come first so that the middle leaf lies in
    // front.
    for (const Point tip : {Point{18, 30}, {110, 30}, {40, 12}, {88, 12}, {64, 6}})
        sketch.Part(Leaf({64, 104}, tip, 34), 0x6AA844);
    // Ribs 22 apart at the top draw together to a third of that at the foot. The middle one is
    // last and overlaps the others.
    for (const float x : {-22.0f, 22.0f, 0.0f})
        sketch.Part(Path()
                        .Move({64 + x / 3, 118})
                        .Curve({44 + x, 96}, {54 + x, 60}, {64 + x, 44})
                        .Curve({74 + x, 60}, {84 + x, 96}, {64 + x / 3, 118}),
                    0xEEF2DC, 2);
    return sketch;
}

Image Tea()
{
    // The stalk comes first so that the leaves hide where they join it; the pale bud follows on
    // its top.
    return Sketch()
        .Part(Path::Stroke({{58, 122}, {64, 84}, {64, 50}}, 6), kStalkTone, 2)
        .Part(Leaf({62, 94}, {10, 62}, 30), 0x3F7E3A)
        .Part(Leaf({66, 84}, {118, 42}, 30), 0x4C8E3E)
        .Part(Leaf({64, 60}, {60, 4}, 16), 0xA8C860)
        .Shine(Path::Stroke({{56, 90}, {26, 70}}, 2).Add(Path::Stroke({{74, 78}, {106, 50}}, 2)), 0.4f);
}

Image Cocoon()
{
    Sketch sketch;
    sketch.Part(Leaf({122, 112}, {4, 84}, 44), kLeafTone);
    // Only the ovals are turned. The threads' points already climb to the right at a similar slant
    // and are given from the centre, so they move along with their cocoon.
    for (const Point at : {Point{44, 50}, {82, 66}})
        sketch.Part(Path::Oval(at.x, at.y, 32, 21).Turned(-24, at), 0xF2EEDF)
            .Part(Path::Stroke({{at.x - 16, at.y + 2}, {at.x, at.y - 8}, {at.x + 17, at.y - 10}}, 1.5f)
                      .Add(Path::Stroke({{at.x - 14, at.y + 10}, {at.x + 4, at.y + 3}, {at.x + 18, at.y - 2}}, 1.5f)),
                  0xB4AC92, 0);
    return sketch;
}

Image Bucket(uint32_t liquid)
{
    // The handle goes behind the tub, and the liquid into the wider rim oval, which stays visible
    // around it. The hoops follow the taper: at y = 66 the tub's left side is at 12 + 12 * 24 /
    // 76, about 16, and the hoop starts at 17.
    return Sketch()
        .Part(Path().Move({18, 44}).Curve({26, -8}, {102, -8}, {110, 44}).Curve({98, 8}, {30, 8}, {18, 44}), 0x5A3A22,
              2)
        .Part(Path::Polygon({{12, 42}, {116, 42}, {104, 118}, {24, 118}}), kTimber)
        .Part(Path::Oval(64, 42, 52, 13), 0x7A4E2A)
        .Part(Path::Oval(64, 43, 44, 9), liquid, 1.5f)
        .Part(Path::Box(17, 66, 94, 7, 2).Add(Path::Box(21, 96, 86, 7, 2)), 0x4A4238, 1.5f)
        .Shine(Path::Oval(48, 41, 12, 2.5f), 0.5f);
}

Image Porcelain()
{
    // All the blue ornament is joined into one path, so it is painted in one go with a single
    // tone.
    return Sketch()
        .Part(Path()
                  .Move({50, 10})
                  .Line({78, 10})
                  .Line({74, 36})
                  .Curve({112, 50}, {106, 92}, {82, 118})
                  .Line({46, 118})
                  .Curve({22, 92}, {16, 50}, {54, 36}),
              0xEEF4F6)
        .Part(Path::Stroke({{30, 62}, {46, 72}, {64, 62}, {82, 72}, {98, 62}}, 5)
                  .Add(Path::Oval(64, 88, 9, 9))
                  .Add(Path::Oval(44, 92, 5, 5))
                  .Add(Path::Oval(84, 92, 5, 5))
                  .Add(Path::Box(52, 20, 24, 5)),
              0x2F62B0, 0)
        .Shine(Path::Oval(40, 58, 4, 12).Turned(18, {40, 58}), 0.8f);
}

Image LacquerBox()
{
    // The lid comes after the body, and its sagging lower edge covers the body's straight top in
    // the middle.
    return Sketch()
        .Part(Path().Move({12, 66}).Line({116, 66}).Line({110, 104}).Curve({90, 118}, {38, 118}, {18, 104}), 0x9E2418)
        .Part(Path().Move({10, 62}).Curve({14, 18}, {114, 18}, {118, 62}).Curve({100, 76}, {28, 76}, {10, 62}),
              0xC0301E)
        .Part(Path::Oval(64, 44, 26, 12).Outline(3), 0xE8B84A, 0)
        .Part(Path::Oval(64, 44, 9, 5).Add(Path::Stroke({{22, 86}, {46, 94}, {64, 90}, {82, 94}, {106, 86}}, 4)),
              0xE8B84A, 0)
        .Shine(Path::Oval(34, 44, 9, 5).Turned(-24, {34, 44}));
}

Image Salt()
{
    // The dish begins at y = 86, above the heap's base at 92, and so hides it.
    return Sketch()
        .Part(Path().Move({14, 92}).Curve({40, 84}, {46, 24}, {62, 20}).Curve({80, 24}, {90, 82}, {114, 92}), 0xF6F8FA)
        .Part(Path()
                  .Move({4, 86})
                  .Line({124, 86})
                  .Curve({118, 112}, {96, 114}, {88, 114})
                  .Line({40, 114})
                  .Curve({32, 114}, {10, 112}, {4, 86}),
              0x8A5432)
        .Part(Path::Box(54, 44, 6, 6).Add(Path::Box(68, 58, 7, 7)).Add(Path::Box(46, 66, 6, 6)), 0xC6D2DC, 0);
}

Image Shell()
{
    Sketch sketch;
    sketch.Part(Path()
                    .Move({50, 112})
                    .Curve({18, 92}, {2, 52}, {14, 36})
                    .Curve({36, 2}, {92, 2}, {114, 36})
                    .Curve({126, 52}, {110, 92}, {78, 112}),
                0xF0B898);
    // The ribs fan out from 64 + x / 5 at the foot to 64 + x at the edge. Outer ones stop lower,
    // at 33.5 instead of 24, to stay within the rounded shell.
    for (const float x : {-38.0f, -20.0f, 0.0f, 20.0f, 38.0f})
        sketch.Part(Path::Stroke({{64 + x / 5, 104}, {64 + x, 24 + std::abs(x) / 4}}, 3), 0xB8684A, 0);
    // Covers the feet of the ribs, which end at y = 104, within the box of 102 to 116.
    return sketch.Part(Path::Box(44, 102, 40, 14, 6), 0xE0A080);
}

Image HempCloth()
{
    // The roll lies over the top of the hanging sheet. The oval closes its right end and has the
    // same height, 2 * 15 = 30, so both must change together.
    return Sketch()
        .Part(Path().Move({22, 34}).Line({106, 34}).Line({118, 108}).Line({34, 108}), 0xC8B488)
        .Part(Path::Box(14, 20, 96, 30, 14), 0xD8C69C)
        .Part(Path::Oval(108, 35, 8, 15), 0xA89468, 2)
        .Part(Path::Stroke({{34, 66}, {110, 66}}, 2)
                  .Add(Path::Stroke({{37, 80}, {113, 80}}, 2))
                  .Add(Path::Stroke({{40, 94}, {115, 94}}, 2)),
              0x8E7A50, 0);
}

Image Paper()
{
    Sketch sketch;
    // The lowest sheet is first and each next one 11 higher, so the top sheet is whole. The
    // counter must stay signed to get below 0 and end the loop.
    for (int i = 4; i >= 0; --i)
        sketch.Part(Path::Polygon({{22, 40 + 11 * float(i)},
                                   {80, 22 + 11 * float(i)},
                                   {114, 46 + 11 * float(i)},
                                   {54, 66 + 11 * float(i)}}),
                    0xF4ECD4, 2);
    // The cord's corners are fitted to the stack: at x = 92 the top sheet's front edge is at about
    // 53, and the lowest one, 4 * 11 = 44 further down, at 97. Another number or spacing of sheets
    // needs other corners.
    return sketch.Part(Path::Polygon({{48, 32}, {58, 29}, {92, 53}, {92, 97}, {82, 100}, {82, 57}}), kCordTone, 2);
}

/// A cauldron on three legs.
Image Bronze()
{
    constexpr uint32_t tone = 0x6E8E5E;
    // Legs and handles come before the body, which covers their inner ends; the rim then hides the
    // line where the handles enter.
    return Sketch()
        .Part(Path::Box(30, 84, 12, 38, 3).Add(Path::Box(86, 84, 12, 38, 3)).Add(Path::Box(58, 88, 12, 36, 3)), tone)
        .Part(Path::Box(22, 8, 24, 34, 8).Outline(8).Add(Path::Box(82, 8, 24, 34, 8).Outline(8)), tone, 2)
        .Part(Path()
                  .Move({12, 40})
                  .Line({116, 40})
                  .Curve({118, 88}, {94, 102}, {64, 102})
                  .Curve({34, 102}, {10, 88}, {12, 40}),
              tone)
        .Part(Path::Box(8, 34, 112, 13, 4), 0x86A470)
        .Part(Path::Stroke({{26, 66}, {38, 58}, {50, 66}, {64, 58}, {78, 66}, {90, 58}, {102, 66}}, 4), 0xC8A24A, 0);
}

Image JadeDisc()
{
    // The disc is a broad outline and not a filled oval, which leaves the hole in the middle
    // unpainted.
    return Sketch()
        .Part(Path::Oval(64, 64, 36, 36).Outline(34), 0x6EBE94)
        .Shine(Path::Oval(38, 38, 14, 5).Turned(-42, {38, 38}))
        .Part(Path::Stroke({{64, 104}, {64, 126}}, 5), kCordTone, 2);
}

// `sign` is centred on the belly at size 44, which has room for about one character.
Image Sack(uint32_t tone, const char32_t* sign)
{
    // Neck and belly overlap between y = 32 and 34, and the cord, from 27 to 37, goes over that
    // join.
    return Sketch()
        .Part(Path().Move({42, 12}).Line({86, 12}).Line({76, 34}).Line({52, 34}), tone)
        .Part(Path()
                  .Move({50, 32})
                  .Line({78, 32})
                  .Curve({118, 58}, {122, 118}, {96, 118})
                  .Line({32, 118})
                  .Curve({6, 118}, {10, 58}, {50, 32}),
              tone)
        .Part(Path::Box(46, 27, 36, 10, 5), kCordTone, 2)
        .Part(Path::Text(sign, 44, {64, 82}), 0x4A2C14, 0);
}

Image Game()
{
    // The bone is first, so that the meat covers its upper end and only the knuckled one sticks
    // out.
    return Sketch()
        .Part(Path::Stroke({{84, 84}, {108, 108}}, 12).Add(Path::Oval(114, 104, 8, 8)).Add(Path::Oval(104, 114, 8, 8)),
              0xF2E8D2)
        .Part(Path().Move({92, 80}).Curve({98, 30}, {58, 4}, {28, 20}).Curve({-4, 42}, {24, 100}, {80, 94}), 0xA8502C)
        .Part(Path::Oval(38, 44, 17, 13).Turned(-40, {38, 44}), 0xE08A64, 2)
        .Shine(Path::Oval(70, 36, 12, 4).Turned(38, {70, 36}), 0.35f);
}
} // namespace

void PaintGoods(Gallery& gallery)
{
    // The first entry is the name in the gallery and may differ from the function's: "lacquer" is
    // a bucket of dark liquid, "lacquerware" the box. Names must be unique, as a repeated one
    // would replace the earlier picture.
    const std::pair<const char*, Image> goods[] = {{"wheat", Wheat()},
                                                   {"ramie", Ramie()},
                                                   {"soya", Soya()},
                                                   {"millet", Millet()},
                                                   {"rice", Rice()},
                                                   {"cabbage", Cabbage()},
                                                   {"tea", Tea()},
                                                   {"cocoon", Cocoon()},
                                                   {"lacquer", Bucket(0x2A1812)},
                                                   {"porcelain", Porcelain()},
                                                   {"lacquerware", LacquerBox()},
                                                   {"salt", Salt()},
                                                   {"shell", Shell()},
                                                   {"cloth", HempCloth()},
                                                   {"paper", Paper()},
                                                   {"bronze", Bronze()},
                                                   {"jade", JadeDisc()},
                                                   {"rations", Sack(0xC8A46A, U"粮")},
                                                   {"flour", Sack(0xE8E0CC, U"面")},
                                                   {"game", Game()}};
    // A density of 2 is above the gallery's limit of 1.5, so the pictures are stored at three
    // quarters of the size they are drawn in.
    for (const auto& [name, picture] : goods) gallery.Add(std::string("good/") + name, picture, 2);
}
