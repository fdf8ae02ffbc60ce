/*
 * Paints 256 by 256 portraits from a table of short descriptions and stores each one twice in the
 * gallery, as a full picture and as a round head. A description picks a hat, a beard and colours,
 * and the drawing functions turn these into filled paths on one shared Image. They work like
 * layers of paint: what is drawn later hides what lies beneath, so the call order in Portrait is
 * part of the picture. Coordinates are absolute pixels with y growing downwards and the face
 * centred on x = 128, so shapes in different functions have to line up by their numbers.
 */
#include "Artists.h"
#include "Materials.h"
#include "Parallel.h"
#include "Path.h"

#include <cmath>

using namespace Materials;

namespace
{
// The order matters. HairBehind, HairAndHat and Portrait test for p.hat >= Hat::Loops to choose
// long hair and a woman's face, so a new entry must go on the correct side of Loops.
enum class Hat
{
    Topknot,  // a knot with a pin
    Crown,    // a small golden crown on the knot
    Scholar,  // a soft square cap
    Official, // a black cap with two wings
    Helmet,
    Plume, // a helmet with a red plume
    Band,  // a cloth around the brow
    Bald,
    Loops,   // women's hair: two loops
    Bun,     // one high bun with flowers
    Phoenix, // a headdress with hanging pearls
    Braids
};

enum class Beard
{
    None,
    Moustache,
    Goatee,
    Full,
    Long
};

struct Person
{
    Hat hat;
    Beard beard;
    // Packed as 0xRRGGBB and converted with Rgb where used. The trim colours the collar, but also
    // the shoulder studs, the cloth of some hats and the brow band of a helmet.
    uint32_t hair, robe, trim, back;
    // Brows widen steadily with age for men only, while the face lines switch on above 0.55 for
    // anyone.
    float age = 0.3f; // lines and heavier brows
    uint32_t skin = 0xF2CFA8;
};

constexpr uint32_t kBlack = 0x2A211F, kGrey = 0x8E8880, kWhite = 0xE9E4DA, kBrown = 0x4A3024;

// The position in this table becomes the picture's number in the gallery, so inserting or
// reordering rows renames portraits. Rows that stop early take the default age and skin: the first
// one gets 0.3 and 0xF2CFA8.
constexpr Person kPeople[] = {
    {Hat::Crown, Beard::Moustache, kBlack, 0xA52E22, 0xE0B24A, 0x7A5A34},
    {Hat::Loops, Beard::None, kBlack, 0xD8708A, 0xF6E3C8, 0x7E9A86, 0.1f, 0xF9DDC0},
    {Hat::Plume, Beard::Full, kBlack, 0x4A5660, 0xC9A050, 0x8A3A2A, 0.5f, 0xE2B58A},
    {Hat::Scholar, Beard::Goatee, kBlack, 0xD9D2BE, 0x3E6E8E, 0x6E8C8A},
    {Hat::Topknot, Beard::None, kBlack, 0x3F7A62, 0xE9DCC0, 0xB08A50, 0.1f},
    {Hat::Bun, Beard::None, kBlack, 0x5C86B4, 0xF4EEDC, 0xB4808A, 0.1f, 0xF9DDC0},
    {Hat::Official, Beard::Long, kGrey, 0x7A2430, 0xD9B04C, 0x5A6A5A, 0.8f},
    {Hat::Helmet, Beard::Moustache, kBlack, 0x6A4A30, 0xB8B4A8, 0x4E6478, 0.4f, 0xE6BC92},
    {Hat::Band, Beard::Full, kBrown, 0x7E5230, 0xB83A28, 0x7E8A4A, 0.6f, 0xD9A67A},
    {Hat::Phoenix, Beard::None, kBlack, 0xB0281E, 0xF0C850, 0x6A3040, 0.15f, 0xFBE2C8},
    {Hat::Topknot, Beard::Long, kWhite, 0xE6E2D4, 0x7A8A94, 0x5E7E94, 1.0f},
    {Hat::Bald, Beard::None, kBlack, 0xD98A30, 0x8A3020, 0x9A7A4A, 0.5f, 0xEBC198},
    {Hat::Crown, Beard::Goatee, kBlack, 0x35578C, 0xD8B45A, 0x6E4A5A, 0.3f},
    {Hat::Braids, Beard::None, kBrown, 0x7AA04A, 0xF4E4B8, 0xC08A5A, 0.05f, 0xF6D4B0},
    {Hat::Plume, Beard::None, kBlack, 0xA83A2C, 0xDCC07A, 0x3E5A52, 0.2f, 0xEEC8A0},
    {Hat::Official, Beard::Moustache, kBlack, 0x2F6B5A, 0xE6D29A, 0x8A5A3A, 0.4f},
    {Hat::Helmet, Beard::Long, kGrey, 0x3A4450, 0xD0A23C, 0x7A3426, 0.9f, 0xE2B58A},
    {Hat::Bun, Beard::None, kBlack, 0x8A5AA0, 0xF2E0B0, 0x5E7A70, 0.2f, 0xF9DDC0},
    {Hat::Scholar, Beard::None, kBlack, 0x7EA0B8, 0xF2ECDA, 0xA08A5E, 0.1f},
    {Hat::Band, Beard::None, kBlack, 0x5A6E3E, 0xC8A86A, 0x7A5A44, 0.2f, 0xDCA87C},
    {Hat::Loops, Beard::None, kBrown, 0xE2A04A, 0xB83A2A, 0x4E7A86, 0.05f, 0xF9DDC0},
    {Hat::Crown, Beard::Long, kBlack, 0xD8A028, 0x8A1E18, 0x4A3A5A, 0.6f},
    {Hat::Topknot, Beard::Full, kBlack, 0x5A3A5E, 0xC8C0B0, 0x8A8A5A, 0.7f, 0xE2B58A},
    {Hat::Phoenix, Beard::None, kBlack, 0x2F7A78, 0xF0D080, 0x8A4A3A, 0.3f, 0xFBE2C8},
};

const Colour kLine = Rgb(0x3A241A);

/// Fills a shape lit from above left and draws its outline.
void Draw(Image& image, const Path& path, Colour tone, float line = 1.8f)
{
    // Brightness depends on the place in the picture, not in the shape, so all parts share one
    // light. The factor is 1.10 at (60, 40) and falls to about 0.67 at (256, 256).
    image.Fill(path, [=](float x, float y) { return tone.Lit(1.10f - 0.0011f * (x - 60) - 0.0010f * (y - 40)); });
    // The outline goes on after the fill so that the tone cannot cover it; a width of zero or less
    // leaves it out.
    if (line > 0) image.Fill(path.Outline(line), kLine.Faded(0.75f));
}

// Adds the mirror image about x = 128, so a shape given for one side serves both: an eye at x =
// 108 gets its twin at 148. The argument itself is left unchanged.
Path Both(const Path& path) { return Path(path).Add(path.Scaled(-1, 1, {128, 0})); }

void Clothes(Image& image, const Person& p, bool armour)
{
    const Colour robe = Rgb(p.robe), trim = Rgb(p.trim);
    // The lower edge lies at y = 262, outside the 256 pixel image, so no outline shows along the
    // bottom.
    Draw(image,
         Path()
             .Move({22, 262})
             .Curve({26, 202}, {70, 190}, {104, 180})
             .Line({152, 180})
             .Curve({186, 190}, {230, 202}, {234, 262}),
         robe);
    // Neck and open collar in a darker skin tone. It starts at y = 150, above the chin at 168, so
    // that the face painted later overlaps it without a gap.
    Draw(image, Path().Move({108, 150}).Line({148, 150}).Line({152, 190}).Line({128, 214}).Line({104, 190}),
         Rgb(p.skin).Lit(0.86f));
    // The wearer's left side lies over the right one.
    Draw(image, Path::Polygon({{106, 176}, {92, 186}, {138, 258}, {158, 258}}), trim);
    Draw(image, Path::Polygon({{150, 176}, {164, 186}, {114, 262}, {92, 262}}), trim.Lit(1.06f));
    image.Fill(Path::Stroke({{155, 182}, {104, 258}}, 2), robe.Lit(0.7f));
    if (!armour) return;
    // Rows run from the lowest to the highest so that each plate overlaps the one below: they are
    // 24 high but only 17 apart, which hides 7 pixels.
    for (const float side : {-1.0f, 1.0f}) // shoulder plates
        for (int row = 2; row >= 0; --row)
        {
            // Lower rows also sit further out: row 0 is centred 66 pixels from the middle, row 2
            // is 86 away. The studs at y + 16 stay clear of the plate above.
            const float x = 128 + side * (66 + 10 * float(row)), y = 200 + 17 * float(row);
            Draw(image, Path::Box(x - 30, y, 60, 24, 9), Rgb(0x9A9488).Lit(row % 2 ? 0.82f : 1));
            for (int stud = -2; stud <= 2; ++stud) image.Fill(Path::Oval(x + 11 * float(stud), y + 16, 2, 2), trim);
        }
}

void HairBehind(Image& image, const Person& p)
{
    const Colour hair = Rgb(p.hair);
    switch (p.hat)
    {
    case Hat::Loops:
        // Outlining the oval turns it into a thick ring, so the backdrop shows through the loop.
        for (const float x : {92.0f, 164.0f}) Draw(image, Path::Oval(x, 46, 21, 26).Outline(15), hair);
        break;
    case Hat::Bun:
    case Hat::Phoenix:
        Draw(image, Path::Oval(128, 42, 34, 25), hair);
        break;
    case Hat::Braids:
        for (const float x : {78.0f, 178.0f}) Draw(image, Path::Box(x - 9, 100, 18, 92, 9), hair);
        break;
    case Hat::Topknot:
    case Hat::Crown:
    case Hat::Band:
        Draw(image, Path::Oval(128, 44, 19, 19), hair);
        break;
    default:
        break;
    }
    // Long hair behind the head. It spans x = 72 to 184 while the face spans about 80 to 176, so a
    // strip stays visible on both sides.
    if (p.hat >= Hat::Loops) Draw(image, Path::Oval(128, 108, 56, 62), hair);
}

void Face(Image& image, const Person& p, bool woman)
{
    // Some of the line colour is mixed in, which keeps brows readable on people with white or grey
    // hair.
    const Colour skin = Rgb(p.skin), brow = Mix(Rgb(p.hair), kLine, 0.3f);
    // Ears come before the face, which then covers their inner halves.
    for (const float x : {80.0f, 176.0f}) Draw(image, Path::Oval(x, 118, 9, 13), skin.Lit(0.94f));
    // Half the distance between the two lower control points of the face curve; the smaller value
    // gives a narrower chin.
    const float jaw = woman ? 30 : 37;
    const Path face = Path()
                          .Move({80, 100})
                          .Curve({80, 52}, {176, 52}, {176, 100})
                          .Curve({178, 134}, {128 + jaw, 166}, {128, 168})
                          .Curve({128 - jaw, 166}, {78, 134}, {80, 100});
    Draw(image, face, skin);
    image.Rim(face, 14, skin.Lit(0.72f).Faded(0.55f), -6, -5);
    for (const float x : {98.0f, 158.0f}) image.Glow(Path::Oval(x, 134, 8, 5), 8, Rgb(0xE8705A, woman ? 0.45f : 0.22f));

    // Helmet and brow cloth wearers frown. The brow heights from outer end to inner end are 99,
    // 95, 99 normally and 95, 93, 103 with a value of 4, so the inner ends drop towards the nose.
    const float fierce = p.hat == Hat::Plume || p.hat == Hat::Helmet || p.hat == Hat::Band ? 4 : 0;
    const Path lid =
        Path().Move({95, 114}).Curve({100, 105}, {114, 105}, {119, 115}).Curve({112, 119}, {100, 119}, {95, 114});
    // The eye is built up from white, iris and glint to the upper lash line. The lash must come
    // last, because the iris reaches up to about y = 107 and the lash trims its top. The glint is
    // mirrored too, so both lean towards the nose.
    image.Fill(Both(lid), Rgb(0xFBF6EC));
    image.Fill(Both(Path::Oval(108, 112.5f, 5.2f, 5.6f)), Rgb(0x33201A));
    image.Fill(Both(Path::Oval(109.5f, 110.5f, 1.6f, 1.6f)), Rgb(0xFFFFFF));
    image.Fill(
        Both(Path().Move({93, 115}).Curve({99, 103}, {115, 103}, {121, 116}).Curve({114, 108}, {101, 108}, {93, 115})),
        kLine);
    // A man's brow grows from 4.6 at the default age to 6 at age 1.
    const float thick = woman ? 2.5f : 4 + 2 * p.age;
    image.Fill(Both(Path::Stroke({{92, 99 - fierce}, {104, 95 - fierce / 2}, {119, 99 + fierce}}, thick)), brow);
    image.Fill(Path::Stroke({{129, 118}, {133, 132}, {126, 134}}, 2), skin.Lit(0.62f));
    image.Fill(
        Path().Move({116, 147}).Curve({122, 143}, {134, 143}, {140, 147}).Curve({133, 154}, {123, 154}, {116, 147}),
        woman ? Rgb(0xC8362E) : Rgb(0xB0604C));
    image.Fill(Path::Stroke({{115, 147}, {128, 148.5f}, {141, 147}}, 1.4f), kLine.Faded(0.8f));
    // Folds beside the nose and creases at the outer eye corners. Age 0.5 shows none, 0.6 shows
    // them.
    if (p.age > 0.55f)
        image.Fill(Both(Path::Stroke({{108, 136}, {104, 145}}, 1.5f).Add(Path::Stroke({{92, 122}, {98, 124}}, 1.4f))),
                   skin.Lit(0.6f));
    // The forehead mark starts at y = 82, below the parting at 66, so the hair added later leaves
    // it visible.
    if (woman) image.Fill(Path::Polygon({{128, 82}, {131.5f, 88}, {128, 94}, {124.5f, 88}}), Rgb(0xD0382C));
}

// Any beard other than None ends with the moustache, so Goatee, Full and Long include it and
// Moustache is that shape alone.
void BeardOf(Image& image, const Person& p)
{
    const Colour hair = Rgb(p.hair);
    if (p.beard == Beard::None) return;
    Path moustache =
        Path().Move({128, 140}).Curve({116, 138}, {108, 146}, {102, 158}).Curve({112, 150}, {120, 147}, {128, 146});
    if (p.beard == Beard::Full || p.beard == Beard::Long)
    {
        // Height at which the beard narrows to its tip, which ends 8 pixels lower: at y = 240 for
        // a long beard, over the robe, or at 198 for a full one.
        const float low = p.beard == Beard::Long ? 232 : 190;
        // The upper edge dips to about y = 159 in the middle, while the lips end near 152, so the
        // mouth stays free.
        const Path full = Path()
                              .Move({84, 124})
                              .Curve({88, 148}, {104, 152}, {112, 156})
                              .Curve({120, 160}, {136, 160}, {144, 156})
                              .Curve({152, 152}, {168, 148}, {172, 124})
                              .Curve({172, 168}, {148, 180}, {136, low})
                              .Line({128, low + 8})
                              .Line({120, low})
                              .Curve({108, 180}, {84, 168}, {84, 124});
        Draw(image, full, hair);
        // Three strands that draw together downwards: the outer ones start 15 pixels from the
        // middle and end 5 away.
        for (const float x : {-10.0f, 0.0f, 10.0f})
            image.Fill(Path::Stroke({{128 + x * 1.5f, 164}, {128 + x * 0.5f, low - 8}}, 1.4f),
                       hair.Lit(0.6f).Faded(0.6f));
    }
    if (p.beard == Beard::Goatee)
        Draw(image,
             Path()
                 .Move({119, 158})
                 .Curve({124, 164}, {132, 164}, {137, 158})
                 .Curve({136, 180}, {130, 190}, {128, 196})
                 .Curve({126, 190}, {120, 180}, {119, 158}),
             hair, 1.2f);
    // Only the left half is described; it begins at x = 128, so the mirrored half joins it without
    // a gap.
    Draw(image, Both(moustache), hair, 1.2f);
}

void HairAndHat(Image& image, const Person& p)
{
    const Colour hair = Rgb(p.hair), trim = Rgb(p.trim);
    // Short hair, with a hairline that crosses the forehead in one arch. The shape below is for
    // long hair and rises to a point at the parting.
    const Path cap = Path()
                         .Move({78, 108})
                         .Curve({68, 36}, {188, 36}, {178, 108})
                         .Curve({172, 78}, {150, 74}, {128, 74})
                         .Curve({106, 74}, {84, 78}, {78, 108});
    const Path parted = Path()
                            .Move({76, 116})
                            .Curve({64, 34}, {192, 34}, {180, 116})
                            .Curve({176, 92}, {150, 84}, {128, 66})
                            .Curve({106, 84}, {80, 92}, {76, 116});
    // Five petals spaced 1.2566 radians apart, a fifth of a circle. At size 8 their centres are
    // about 9.4 pixels apart and each is 11.5 wide, so neighbours overlap.
    const auto flower = [&](Point at, float size, Colour tone)
    {
        for (int i = 0; i < 5; ++i)
            Draw(image,
                 Path::Oval(at.x + size * std::cos(float(i) * 1.2566f), at.y + size * std::sin(float(i) * 1.2566f),
                            size * 0.72f, size * 0.72f),
                 tone, 1);
        // Comes after the petals to close the hole between them: their inner edges stop at 0.28 of
        // the size, and this disc reaches 0.5.
        image.Fill(Path::Oval(at.x, at.y, size * 0.5f, size * 0.5f), Rgb(0xF4CE5A));
    };
    // Must come before the hair is drawn. The hair colour of a bald person still tints the brows.
    if (p.hat == Hat::Bald) return;
    // Helmets replace the front hair entirely, so for those two the hair colour shows only in
    // brows and beard.
    if (p.hat != Hat::Helmet && p.hat != Hat::Plume) Draw(image, p.hat >= Hat::Loops ? parted : cap, hair);
    switch (p.hat)
    {
    case Hat::Topknot:
        Draw(image, Path::Box(114, 54, 28, 9, 4), trim);
        Draw(image, Path::Stroke({{100, 46}, {158, 40}}, 4), Rgb(0xD8B45A), 1);
        break;
    case Hat::Crown:
        Draw(image, Path::Polygon({{104, 62}, {108, 34}, {118, 44}, {128, 22}, {138, 44}, {148, 34}, {152, 62}}),
             Rgb(0xE9BE52));
        image.Fill(Path::Oval(128, 50, 5, 5), Rgb(0xC8301E));
        Draw(image, Path::Stroke({{92, 54}, {164, 54}}, 3.5f), Rgb(0xF0D890), 1);
        break;
    case Hat::Scholar:
        Draw(image,
             Path()
                 .Move({82, 78})
                 .Line({90, 26})
                 .Curve({110, 16}, {146, 16}, {166, 26})
                 .Line({174, 78})
                 .Curve({150, 66}, {106, 66}, {82, 78}),
             trim);
        Draw(image,
             Path()
                 .Move({80, 82})
                 .Curve({106, 68}, {150, 68}, {176, 82})
                 .Line({175, 70})
                 .Curve({150, 56}, {106, 56}, {81, 70}),
             trim.Lit(0.75f));
        break;
    case Hat::Official:
        // The sign of side flips both the offset and the tilt, which makes the wings mirror each
        // other: they span x = 12 to 76 and 180 to 244 before turning.
        for (const float side : {-1.0f, 1.0f})
            Draw(image, Path::Box(128 + side * 84 - 32, 60, 64, 13, 6).Turned(side * 4, {128, 66}), Rgb(0x2A2426));
        Draw(image, Path().Move({80, 84}).Curve({78, 20}, {178, 20}, {176, 84}).Curve({150, 72}, {106, 72}, {80, 84}),
             Rgb(0x2E282A));
        Draw(image, Path().Move({96, 52}).Curve({100, 8}, {156, 8}, {160, 52}).Curve({140, 44}, {116, 44}, {96, 52}),
             Rgb(0x3A3336));
        Draw(image, Path::Polygon({{128, 58}, {134, 66}, {128, 74}, {122, 66}}), Rgb(0x6CC0A0), 1);
        break;
    case Hat::Plume:
        // Feathers fan out from one root near (128, 27), with tips from x = 96 to 176. They are
        // painted first so that the gold spike of the helmet covers the root.
        for (int i = -2; i <= 2; ++i)
            Draw(image,
                 Path()
                     .Move({124, 26})
                     .Curve({122 + 14 * float(i), -6}, {132 + 22 * float(i), -2}, {136 + 20 * float(i), 18})
                     .Line({132, 28}),
                 Rgb(0xC8321E), 1);
        // A plumed helmet is the plain one with feathers behind it, so the rest is shared.
        [[fallthrough]];
    case Hat::Helmet:
        // Cheek guards go under the dome but over the face and beard, which are already painted.
        for (const float x : {82.0f, 174.0f}) Draw(image, Path::Box(x - 13, 78, 26, 62, 10), Rgb(0x8A8478));
        Draw(image, Path().Move({72, 98}).Curve({70, 20}, {186, 20}, {184, 98}).Curve({150, 78}, {106, 78}, {72, 98}),
             Rgb(0xA8A296));
        Draw(image,
             Path()
                 .Move({70, 100})
                 .Curve({106, 78}, {150, 78}, {186, 100})
                 .Line({184, 86})
                 .Curve({150, 64}, {106, 64}, {72, 86}),
             trim);
        Draw(image, Path::Polygon({{128, 14}, {136, 40}, {128, 78}, {120, 40}}), Rgb(0xE9BE52));
        break;
    case Hat::Band:
        Draw(image,
             Path()
                 .Move({78, 92})
                 .Curve({106, 74}, {150, 74}, {178, 92})
                 .Line({177, 76})
                 .Curve({150, 58}, {106, 58}, {79, 76}),
             trim);
        break;
    case Hat::Loops:
        flower({174, 70}, 8, Rgb(0xF2A0B0));
        Draw(image, Path::Stroke({{84, 66}, {84, 96}}, 2.5f), Rgb(0xE9BE52), 1);
        break;
    case Hat::Bun:
        flower({128, 58}, 9, Rgb(0xE8604A));
        flower({104, 62}, 6, Rgb(0xF6E6EC));
        flower({152, 62}, 6, Rgb(0xF6E6EC));
        break;
    case Hat::Phoenix:
        Draw(image,
             Path()
                 .Move({84, 70})
                 .Curve({96, 30}, {112, 34}, {128, 12})
                 .Curve({144, 34}, {160, 30}, {172, 70})
                 .Curve({150, 54}, {106, 54}, {84, 70}),
             Rgb(0xE9BE52));
        // The middle jewel sits 12 pixels higher to follow the peak of the headdress.
        for (const float x : {104.0f, 128.0f, 152.0f})
            image.Fill(Path::Oval(x, x == 128 ? 38 : 50, 5, 5), Rgb(0xC8301E));
        // Five pearls hang on each side from y = 82 to 118, in front of the ears at the same x.
        for (const float x : {80.0f, 176.0f})
            for (int i = 0; i < 5; ++i) Draw(image, Path::Oval(x, 82 + 9 * float(i), 3.4f, 3.4f), Rgb(0xFBF4E4), 0.8f);
        break;
    case Hat::Braids:
        // These sit on the upper ends of the braids, so x and y must follow the boxes in
        // HairBehind.
        for (const float x : {78.0f, 178.0f}) flower({x, 102}, 6, Rgb(0xE05A3A));
        break;
    default:
        break;
    }
}

Image Portrait(const Person& p)
{
    Image image(256, 256);
    const bool woman = p.hat >= Hat::Loops, armour = p.hat == Hat::Helmet || p.hat == Hat::Plume;
    const Colour back = Rgb(p.back);
    image.Fill(
        Path::Box(0, 0, 256, 256),
        [=](float x, float y)
        {
            // Distance from a bright spot up and left of the middle, in units of 190 pixels: 0 at
            // (110, 90), about 0.42 at the chin. It leads from a pale tint of the back colour to a
            // dark shade of it.
            const float far = std::hypot(x - 110, y - 90) / 190;
            return Mix(Mix(back, Rgb(0xF6E8C8), 0.55f), back.Lit(0.55f), far).Lit(0.95f + 0.1f * Clouds(x, y, 50));
        });
    // Rear hair comes first so that robe and head cover it. The clothes precede the face and
    // beard, which overlap the collar, and the headgear comes last to cover the hairline.
    HairBehind(image, p);
    Clothes(image, p, armour);
    Face(image, p, woman);
    BeardOf(image, p);
    HairAndHat(image, p);
    return image;
}
} // namespace

void PaintPortraits(Gallery& gallery)
{
    // Each index builds its own images and only reads the table, so the gallery is the one thing
    // shared, and its Add has to cope with whatever overlap InParallel creates.
    InParallel(std::size(kPeople),
               [&](size_t i)
               {
                   const Image portrait = Portrait(kPeople[i]);
                   // Names count from 1, so index 0 becomes hero/1 and head/1.
                   const std::string number = std::to_string(i + 1);
                   gallery.Add("hero/" + number, portrait, 2);

                   Image round(192, 192); // to lie within a ring
                   const Image small = portrait.Scaled(180, 180);
                   // The offsets place the 180 pixel copy so that the circle's centre (96, 94)
                   // reads its middle (90, 90). With radius 80 the circle reads about 10 to 170
                   // each way, which crops the border; the clamp keeps any position inside the
                   // copy.
                   round.Fill(Path::Oval(96, 94, 80, 80), [&](float x, float y)
                              { return small.At(std::clamp(int(x) - 6, 0, 179), std::clamp(int(y) - 4, 0, 179)); });
                   gallery.Add("head/" + number, round, 2);
               });
}
