/*
 * Draws the small signs of the game: seals, banners, battle flags, digits, chat faces and the
 * marks on map cells. Each picture is built from paths filled one over another, so shadows and
 * dark outlines come first and the sign itself last. Many gallery names are numbered by the
 * position in a table or string, which makes the order of those tables part of the names.
 * PaintEmblems runs the groups one after another; they share nothing but the gallery.
 */
#include "Artists.h"
#include "Materials.h"
#include "Path.h"

#include <cmath>

using namespace Materials;

namespace
{
constexpr uint32_t kLacquers[] = {0x9E2B20, 0x2F6B4F, 0x2F5C8F, 0x8A5A1E, 0x6F4390, 0x2A6E78, 0x7A3A2A, 0x4A5660};

/// Golden characters on lacquer: skills, crafts, talents, titles and honours, each known by its sign.
void Seals(Gallery& gallery)
{
    // The place in the string, counted from 1, is the picture's number, so new signs belong at the
    // end. In UTF-32 each of these signs is one unit, which lets size() count them and substr(i,
    // 1) cut out exactly one.
    const std::tuple<const char*, std::u32string_view, bool> sets[] = {
        {"skill", U"剑弓枪盾火冰雷风毒医怒疾破斩御阵谋威魂龙虎凤鹰狼箭刀锤骑突守", true},
        {"craft", U"农织冶陶盐茶漆纸印铸兵骑弩筑商药律历算舟车桥矿林渔牧酒玉铜铁", false},
        {"title", U"王侯伯子男将相帅尉卿士贤勇智仁义礼信忠孝", false},
        {"honour", U"布秀举进男子伯侯公郡亲天", false}}; // in the order of the table of titles
    for (const auto& [folder, signs, round] : sets)
        for (size_t i = 0; i < signs.size(); ++i)
        {
            Image seal(128, 128);
            // The eight tones repeat: the ninth sign has the colour of the first.
            const Colour tone = Rgb(kLacquers[i % 8]);
            // Centred at 62 instead of 64 to leave room for the shadow: the body ends at 118, and
            // a shift of 4 and a spread of 6 reach 128. The inner shape is 10 smaller on each
            // side, which leaves a golden frame.
            const Path body = round ? Path::Oval(64, 62, 56, 56) : Path::Box(8, 6, 112, 112, 20);
            const Path inner = round ? Path::Oval(64, 62, 46, 46) : Path::Box(18, 16, 92, 92, 12);
            seal.Glow(body, 6, Rgb(0x000000, 0.55f), 0, 4);
            seal.Fill(body, Gold(6, 120));
            seal.Fill(inner, Lacquer(14, 110, tone));
            seal.Rim(inner, 12, Rgb(0x000000, 0.5f));
            const Path sign = Path::Text(signs.substr(i, 1), 66, {64, 62});
            seal.Glow(sign, 4, Rgb(0x000000, 0.7f), 0, 3);
            seal.Fill(sign, Gradient(30, 94, Rgb(0xFFF4CC), Rgb(0xE6B455)));
            gallery.Add(std::string(folder) + '/' + std::to_string(i + 1), seal, 2);
        }
}

/// The parts of a union's banner, which lie over each other: cloth, emblem, pole and tassels, three designs each, in
/// eight colours.
void Banners(Gallery& gallery)
{
    constexpr uint32_t tones[] = {0xC0302A, 0xD87A2A, 0xE3B83A, 0x4A9A46, 0x35A0A0, 0x2F62B0, 0x7E46A6, 0xECE6D8};
    const Path cloths[] = {
        Path().Move({16, 22}).Line({112, 22}).Line({112, 138}).Curve({92, 150}, {64, 168}).Curve({36, 150}, {16, 138}),
        Path::Polygon({{16, 22}, {112, 22}, {112, 160}, {64, 128}, {16, 160}}),
        Path().Move({16, 22}).Line({112, 22}).Line({112, 118}).Curve({112, 166}, {16, 166}, {16, 118})};
    constexpr std::u32string_view signs = U"龙虎凤";
    for (int i = 0; i < 8; ++i)
        for (size_t design = 0; design < 3; ++design)
        {
            const Colour tone = Rgb(tones[i]);
            // The four layers have the same size and keep their places on it, so a cloth, emblem,
            // pole and tassels of different designs and colours still fit together.
            Image parts[4]{{128, 176}, {128, 176}, {128, 176}, {128, 176}};
            // The sine over x draws upright folds, slightly slanted by y. The last term darkens
            // the cloth towards its lower end, by 0.14 at y = 140.
            parts[0].Fill(cloths[design], [=](float x, float y)
                          { return tone.Lit(0.92f + 0.16f * std::sin(x * 0.16f + y * 0.02f) - 0.001f * y); });
            // Shrunk around the middle of the cloth, so the golden seam runs inside the edge and
            // not on it.
            parts[0].Fill(cloths[design].Scaled(0.92f, 0.94f, {64, 84}).Outline(4), Gold(20, 170));
            const Path sign = Path::Text(signs.substr(design, 1), 66, {64, 82});
            parts[1].Fill(sign.Outline(5), Rgb(0x2A1A12, 0.8f));
            parts[1].Fill(sign, Gradient(46, 120, Mix(tone, Rgb(0xFFFFFF), 0.5f), tone));
            parts[2].Fill(Path::Stroke({{8, 18}, {120, 18}}, 7 + 2 * float(design)), Lacquer(10, 26, tone));
            for (const float x : {7.0f, 121.0f})
            {
                parts[2].Fill(design == 1 ? Path::Polygon({{x, 7}, {x + 7, 18}, {x, 29}, {x - 7, 18}})
                                          : Path::Oval(x, 18, 7, 7),
                              Gold(8, 28));
                // Tassels grow with the design: 40, 62 and 84. The longest ends at 46 + 84 = 130,
                // well within the height of 176.
                const float length = 40 + 22 * float(design);
                parts[3].Fill(Path::Stroke({{x, 24}, {x, 24 + length}}, 3), Gold(20, 90));
                parts[3].Fill(Path::Polygon({{x, 20 + length}, {x + 7, 46 + length}, {x - 7, 46 + length}}), tone);
            }
            for (int part = 0; part < 4; ++part)
                gallery.Add("banner/" + std::to_string(part + 1) + '-' + std::to_string(design + 1) + '-' +
                                std::to_string(i + 1),
                            parts[part], 2);
            // The dot shows only the colour, so it is drawn once per colour, along with the first
            // design.
            if (design) continue;
            Image dot(64, 64);
            dot.Fill(Path::Oval(32, 32, 27, 27), Gold(4, 60));
            dot.Fill(Path::Oval(32, 32, 22, 22), Lacquer(10, 54, tone));
            gallery.Add("banner/colour-" + std::to_string(i + 1), dot, 2);
        }

    // Flags on the battlefield: nobody's, the silver dragon's, the black dragon's.
    constexpr uint32_t sides[] = {0xD8CBA6, 0xC0342A, 0x2F7FA8};
    for (int i = 0; i < 3; ++i)
    {
        Image image(112, 160);
        // The cloth starts at x = 22, just under the right edge of the pole, which is 7 wide
        // around 19; no gap shows between them.
        const Path flag = Path()
                              .Move({22, 14})
                              .Curve({52, 2}, {72, 34}, {104, 20})
                              .Line({98, 78})
                              .Curve({70, 92}, {52, 62}, {22, 76});
        image.Fill(Path::Stroke({{19, 10}, {19, 152}}, 7), Wood(Rgb(0x7A5030)));
        image.Fill(flag, Lacquer(10, 84, Rgb(sides[i])));
        image.Fill(flag.Outline(3), Gold(8, 88));
        // Flag 0 is nobody's and stays without a sign. The others carry the same dragon, light on
        // the one and dark on the other.
        if (i) image.Fill(Path::Text(U"龙", 44, {62, 46}), i == 1 ? Rgb(0xF4F4F0) : Rgb(0x1A1E22));
        gallery.Add("flag/battle-" + std::to_string(i), image, 2);
    }
}

/// Strips of twelve cells, 28 pixels wide: minus, plus and the digits.
void Digits(Gallery& gallery)
{
    const std::tuple<const char*, uint32_t, uint32_t> tones[] = {
        {"red", 0xFFB09A, 0xD8281A},  {"gold", 0xFFF2A8, 0xF09A1C},   {"green", 0xE2FFB8, 0x46A83A},
        {"blue", 0xC8ECFF, 0x2E7ED0}, {"violet", 0xE8D4FF, 0x7A4AC8}, {"white", 0xFFFFFF, 0xC8C4BC}};
    for (const auto& [name, top, bottom] : tones)
    {
        Image strip(28 * 12, 40);
        for (int i = 0; i < 12; ++i)
        {
            // Digit d sits in cell d + 2, after minus and plus. A 7 is therefore in cell 9, which
            // starts at pixel 9 * 28 = 252.
            const char32_t sign = U"-+0123456789"[i];
            // The length of 1 is needed because sign is a single character with no zero after it.
            const Path path = Path::Text({&sign, 1}, 42, {14 + 28 * float(i), 19});
            // The dark outline goes first, so the sign covers its inner half and only the outer
            // edge remains.
            strip.Fill(path.Outline(5), Rgb(0x2A120A, 0.9f));
            strip.Fill(path, Gradient(6, 34, Rgb(top), Rgb(bottom)));
        }
        gallery.Add(std::string("digits/") + name, strip);
    }
    Image miss(96, 44);
    const Path word = Path::Text(U"闪避", 40, {48, 21});
    miss.Fill(word.Outline(5), Rgb(0x1A2430, 0.9f));
    miss.Fill(word, Gradient(4, 40, Rgb(0xFFFFFF), Rgb(0xA8C8E0)));
    gallery.Add("digits/miss", miss);
}

/// Faces for the chat.
void Faces(Gallery& gallery)
{
    using Line = std::vector<Point>;
    // Looks are given in units of the face's radius, with y downwards, and are scaled when drawn.
    struct Look
    {
        std::vector<Line> lines; // within a circle of radius 1
        float eyes = 0.11f;      // 0: drawn by lines
        bool open = false, blush = false;
    };
    // The ends of the smile have the smaller y and so lie higher than its middle; the frown has it
    // the other way round.
    const Line smile{{-.4f, .2f}, {-.2f, .42f}, {.2f, .42f}, {.4f, .2f}},
        frown{{-.35f, .5f}, {-.15f, .33f}, {.15f, .33f}, {.35f, .5f}};
    const Line flat{{-.3f, .35f}, {.3f, .35f}}, left{{-.48f, -.1f}, {-.34f, -.26f}, {-.2f, -.1f}},
        right{{.2f, -.1f}, {.34f, -.26f}, {.48f, -.1f}};
    const Line shutLeft{{-.48f, -.18f}, {-.2f, -.18f}}, shutRight{{.2f, -.18f}, {.48f, -.18f}};
    const Line angryLeft{{-.55f, -.45f}, {-.2f, -.3f}}, angryRight{{.55f, -.45f}, {.2f, -.3f}};
    // The position decides the number: the wink, sixth in the table, becomes face/6. Looks whose
    // eyes are drawn by lines set eyes to 0, or dots would appear as well.
    const Look looks[] = {{{smile}},
                          {{left, right, smile}, 0, false, true},
                          {{frown}},
                          {{flat}},
                          {{angryLeft, angryRight, frown}},
                          {{shutLeft, right, smile}, 0},
                          {{}, 0.14f, true},
                          {{shutLeft, shutRight, flat}, 0},
                          {{left, right}, 0, true},
                          {{angryLeft, angryRight, flat}},
                          {{smile}, 0.15f, false, true},
                          {{shutLeft, shutRight, smile}, 0, false, true}};
    for (size_t i = 0; i < std::size(looks); ++i)
    {
        Image face(80, 80);
        const Point at{40, 39};
        const Path disc = Path::Oval(at.x, at.y, 34, 34);
        face.Glow(disc, 4, Rgb(0x000000, 0.4f), 0, 2);
        // The brightest point, (32, 26), lies up and to the left of the centre at (40, 39), which
        // makes the disc look like a ball lit from there.
        face.Fill(disc,
                  [=](float x, float y) { return Mix(Rgb(0xFFF0A0), Rgb(0xF0A832), std::hypot(x - 32, y - 26) / 48); });
        face.Fill(disc.Outline(2), Rgb(0xA8641A));
        const Colour ink = Rgb(0x5A2E10);
        // Eyes are taller than wide: 0.11 gives radii of 3.7 across and 4.8 up and down.
        if (looks[i].eyes > 0)
            for (const float x : {-.34f, .34f})
                face.Fill(Path::Oval(at.x + x * 34, at.y - 6, looks[i].eyes * 34, looks[i].eyes * 44), ink);
        if (looks[i].open) face.Fill(Path::Oval(at.x, at.y + 14, 8, 10), ink);
        if (looks[i].blush)
            for (const float x : {-.58f, .58f})
                face.Glow(Path::Oval(at.x + x * 34, at.y + 5, 4, 3), 4, Rgb(0xF0603A, 0.7f));
        for (const Line& line : looks[i].lines)
        {
            Line scaled;
            // 34 is the radius of the disc, so the end of the smile at 0.4 lies 13.6 pixels from
            // the middle.
            for (const Point p : line) scaled.push_back(at + p * 34);
            face.Fill(Path::Stroke(scaled, 4), ink);
        }
        gallery.Add("face/" + std::to_string(i + 1), face, 2);
    }
}

/// What lies over the cells of the map while something is built or chosen.
void Cells(Gallery& gallery)
{
    // The diamond is 80 by 40 in an image of 84 by 44; the margin of 2 keeps its outline from
    // being cut off.
    const Point top{42, 2}, right{82, 22}, bottom{42, 42}, left{2, 22};
    const Path diamond = Path::Polygon({top, right, bottom, left});
    const std::pair<const char*, uint32_t> states[] = {{"free", 0x5ED04A}, {"blocked", 0xE03A28}, {"chosen", 0xFFD65A}};
    for (const auto& [name, tone] : states)
    {
        Image cell(84, 44);
        cell.Fill(diamond, Rgb(tone, 0.38f));
        cell.Fill(diamond.Outline(2), Rgb(tone, 0.9f));
        gallery.Add(std::string("cell/") + name, cell);
    }
    // Names with a 2 cover two edges and the corner between them: leftup2 runs left, top, right,
    // which is leftup followed by rightup. Drawn as one stroke, the edges join at that corner.
    const std::pair<const char*, std::vector<Point>> edges[] = {{"leftup", {left, top}},
                                                                {"rightup", {top, right}},
                                                                {"leftdown", {left, bottom}},
                                                                {"rightdown", {bottom, right}},
                                                                {"leftup2", {left, top, right}},
                                                                {"rightdown2", {left, bottom, right}},
                                                                {"leftdown2", {top, left, bottom}},
                                                                {"rightup2", {top, right, bottom}}};
    for (const auto& [name, line] : edges)
    {
        Image cell(84, 44);
        cell.Fill(Path::Stroke(line, 2.5f), Rgb(0xFFE27A));
        gallery.Add(std::string("cell/line-") + name, cell);
    }
}
} // namespace

void PaintEmblems(Gallery& gallery)
{
    Seals(gallery);
    Banners(gallery);
    Digits(gallery);
    Faces(gallery);
    Cells(gallery);
}
