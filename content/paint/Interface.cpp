/*
 * Paints the pieces of the user interface as layered vector shapes and hands each finished picture
 * to the gallery under a "ui/" name, often with a border. PaintInterface runs five painters that
 * share the tones and small helpers here but none of each other's pictures. Within a picture the
 * order of calls is the order of layers: usually the shadow first, then the body, its inner
 * shading and last the outlines. Pictures for different states of one control reuse the same outer
 * shapes, so that one can replace another in place.
 */
#include "Artists.h"
#include "Materials.h"
#include "Path.h"

#include <cmath>

using namespace Materials;

namespace
{
const Colour kRed = Rgb(0x8E231B), kGreen = Rgb(0x2F6B4F), kBrown = Rgb(0x6A452A), kGrey = Rgb(0x6F6A63);

/// A box whose corners are cut out round, as on old door panels and plaques.
Path Plaque(float x, float y, float w, float h, float r)
{
    // Each corner is a quarter circle centred on the box's own corner; handles of 0.5523 times the
    // radius make a cubic curve follow one closely. For Plaque(4, 4, 232, 172, 16) the upper right
    // cut runs from (220, 4) to (236, 20). r must not exceed half the shorter side, or the
    // straight edges turn back.
    const float k = r * 0.5523f;
    return Path()
        .Move({x + r, y})
        .Line({x + w - r, y})
        .Curve({x + w - r, y + k}, {x + w - k, y + r}, {x + w, y + r})
        .Line({x + w, y + h - r})
        .Curve({x + w - k, y + h - r}, {x + w - r, y + h - k}, {x + w - r, y + h})
        .Line({x + r, y + h})
        .Curve({x + r, y + h - k}, {x + k, y + h - r}, {x, y + h - r})
        .Line({x, y + r})
        .Curve({x + k, y + r}, {x + r, y + k}, {x + r, y});
}

/// The squared spiral of old borders, from the corner at `at` inwards; `sx` and `sy` are 1 or -1.
void Key(Image& image, Point at, float size, float sx, float sy, float width, const Paint& paint)
{
    // Points count in steps of `size` from the corner, mirrored by the signs. At inset 44 and size
    // 9 the arm of 4.2 steps ends at 81.8, within the 90 that both framed panels pass as their
    // border.
    const auto p = [&](float x, float y) { return Point{at.x + sx * x * size, at.y + sy * y * size}; };
    image.Fill(Path::Stroke({p(4.2f, 0), p(0, 0), p(0, 4.2f)}, width), paint);
    image.Fill(Path::Stroke({p(3, 1), p(1, 1), p(1, 3), p(3, 3), p(3, 2), p(2, 2)}, width), paint);
}

void Keys(Image& image, float inset, float size, float width, const Paint& paint)
{
    const float w = float(image.Width()), h = float(image.Height());
    Key(image, {inset, inset}, size, 1, 1, width, paint);
    Key(image, {w - inset, inset}, size, -1, 1, width, paint);
    Key(image, {inset, h - inset}, size, 1, -1, width, paint);
    Key(image, {w - inset, h - inset}, size, -1, -1, width, paint);
}

Border All(int edge) { return {edge, edge, edge, edge}; }

void Panels(Gallery& gallery)
{
    // Large, so that the paper keeps its face when a window stretches it.
    const float w = 720, h = 540;
    const auto frame = [&](const Paint& rim, const Paint& inside)
    {
        Image image{int(w), int(h)};
        // The box leaves 12 pixels at the sides, 8 above and 16 below, since the shadow falls 5
        // down.
        const Path outer = Path::Box(12, 8, w - 24, h - 24, 16);
        image.Glow(outer, 14, Rgb(0x000000, 0.55f), 0, 5);
        image.Fill(outer, rim);
        image.Rim(outer, 5, Rgb(0xFFE7B0, 0.35f), 0, 3);
        image.Fill(Path::Box(15, 11, w - 30, h - 30, 14).Outline(2.5f), Gold(8, h - 16));
        // The inner sheet leaves 18 pixels of frame on every side. A wide tint browns its edge, a
        // narrow dark one shifted down makes it look sunk, and the golden line comes last to cover
        // the join.
        const Path inner = Path::Box(30, 26, w - 60, h - 60, 6);
        image.Fill(inner, inside);
        image.Rim(inner, 22, Rgb(0x4A2A10, 0.45f));
        image.Rim(inner, 5, Rgb(0x1A0A04, 0.55f), 0, 3);
        image.Fill(inner.Outline(3), Gold(20, h - 30));
        return image;
    };
    Image paper = frame(Lacquer(8, h - 16, Rgb(0x5A1C14)), Paper());
    paper.Fill(Path::Box(44, 40, w - 88, h - 88).Outline(2), Rgb(0x8A4A2A, 0.45f));
    // Keys takes a Paint, and a Colour does not convert to one, so a gradient with equal ends
    // serves as the flat colour.
    Keys(paper, 44, 9, 3, Gradient(0, h, Rgb(0x8A3A22, 0.8f), Rgb(0x8A3A22, 0.8f)));
    gallery.Add("ui/panel-paper", paper, 2, All(90));

    Image wood = frame(Lacquer(8, h - 16, Rgb(0x3A1A10)), Wood(Rgb(0x44281A)));
    Keys(wood, 44, 9, 3, Gold(30, h - 40));
    gallery.Add("ui/panel-wood", wood, 2, All(90));

    // `rim` is the thickness of the golden line and `shade` the tint along the inner edge. No
    // shadow is laid outside the plaque, so a margin of 4 pixels is enough.
    const auto plate = [&](const char* name, Paint inside, float rim, Colour shade)
    {
        Image image(240, 180);
        const Path box = Plaque(4, 4, 232, 172, 16);
        image.Fill(box, inside);
        image.Rim(box, 16, shade);
        image.Fill(Plaque(6, 6, 228, 168, 15).Outline(rim), Gold(0, 180));
        gallery.Add(name, image, 2, All(40));
    };
    plate("ui/panel-dark", Gradient(0, 180, Rgb(0x1C1310, 0.82f), Rgb(0x120B09, 0.88f)), 2.2f, Rgb(0x000000, 0.5f));
    plate("ui/panel-tip", Gradient(0, 180, Rgb(0x33201A, 0.97f), Rgb(0x1D110D, 0.97f)), 4, Rgb(0x000000, 0.6f));
    plate("ui/row", Gradient(0, 180, Rgb(0xF7ECD2, 0.85f), Rgb(0xE5D0A4, 0.85f)), 1.6f, Rgb(0x7A4A20, 0.28f));
    plate("ui/row-chosen", Gradient(0, 180, Rgb(0xFFF3C9), Rgb(0xF0C76A)), 4.5f, Rgb(0xC0701A, 0.5f));

    Image inset(160, 120);
    const Path hollow = Path::Box(3, 3, 154, 114, 10);
    // The fill is only a fifth opaque, so the hollow comes mostly from the shade gathered under
    // its upper edge.
    inset.Fill(hollow, Rgb(0x6B4522, 0.20f));
    inset.Rim(hollow, 12, Rgb(0x3A2010, 0.45f), 0, 4);
    inset.Fill(Path::Box(3, 3, 154, 114, 10).Outline(2), Rgb(0x7A5028, 0.55f));
    gallery.Add("ui/panel-inset", inset, 2, All(30));
}

enum class Press
{
    Normal,
    Pressed,
    Grey
};

/// Lacquer on a golden edge.
Image Button(int width, int height, Colour tone, Press press)
{
    const float w = float(width), h = float(height);
    Image image(width, height);
    // The states share their outlines and differ in light: when pressed, the shadow drops 1 pixel
    // instead of 4 and the tone is dimmed to 0.72. Grey overrides the caller's tone.
    const bool grey = press == Press::Grey, down = press == Press::Pressed;
    if (grey) tone = kGrey;
    const Path outer = Plaque(6, 4, w - 12, h - 14, 13);
    image.Glow(outer, 6, Rgb(0x000000, down ? 0.35f : 0.6f), 0, down ? 1 : 4);
    image.Fill(outer, grey ? Gradient(0, h, Rgb(0xB9B3A8), Rgb(0x77716A)) : Gold(4, h - 10));
    const Path body = Plaque(11, 9, w - 22, h - 24, 11);
    image.Fill(body, Lacquer(8, h - 14, tone.Lit(down ? 0.72f : 1)));
    // Shifted down by 5, the shade gathers at the top and the face looks sunk; shifted up by 2, it
    // gathers at the bottom and the face looks raised.
    image.Rim(body, down ? 12 : 5, Rgb(0x000000, down ? 0.65f : 0.45f), 0, down ? 5 : -2);
    image.Fill(Plaque(17, 15, w - 34, h - 36, 9).Outline(1.5f),
               grey ? Rgb(0xD8D2C8, 0.4f) : Rgb(0xFFDF95, down ? 0.35f : 0.6f));
    return image;
}

void Buttons(Gallery& gallery)
{
    const std::pair<const char*, Colour> tones[] = {{"red", kRed}, {"green", kGreen}, {"brown", kBrown}};
    for (const auto& [name, tone] : tones)
    {
        const std::string button = std::string("ui/button-") + name;
        gallery.Add(button, Button(160, 96, tone, Press::Normal), 2, {44, 34, 44, 38});
        gallery.Add(button + "-pressed", Button(160, 96, tone, Press::Pressed), 2, {44, 34, 44, 38});
    }
    gallery.Add("ui/button-grey", Button(160, 96, kGrey, Press::Grey), 2, {44, 34, 44, 38});
}

void Titles(Gallery& gallery)
{
    // A silk ribbon with swallow tails folded behind it.
    Image ribbon(560, 120);
    // Both tails come from one set of points, mirrored in the width of 560: x(96) is 96 or 464.
    // They are drawn before the band, which spans 66 to 494 and hides their inner ends.
    for (const bool right : {false, true})
    {
        const auto x = [&](float at) { return right ? 560 - at : at; };
        const Path tail = Path::Polygon({{x(8), 34}, {x(96), 34}, {x(96), 104}, {x(8), 104}, {x(34), 69}});
        ribbon.Glow(tail, 6, Rgb(0x000000, 0.4f), 0, 4);
        ribbon.Fill(tail, Lacquer(34, 104, Rgb(0x6A1812)));
        ribbon.Fill(Path::Stroke({{x(22), 42}, {x(96), 42}}, 2), Gold(30, 60));
        ribbon.Fill(Path::Stroke({{x(22), 96}, {x(96), 96}}, 2), Gold(90, 110));
        // The dark triangle lies between the band's lower edge at y = 90 and the tail's at 104,
        // and reads as the fold.
        ribbon.Fill(Path::Polygon({{x(66), 90}, {x(96), 90}, {x(96), 104}}), Rgb(0x2A0806));
    }
    const Path band = Path::Box(66, 12, 428, 78, 4);
    ribbon.Glow(band, 8, Rgb(0x000000, 0.5f), 0, 5);
    ribbon.Fill(band, Lacquer(12, 90, Rgb(0xA02A1E)));
    ribbon.Fill(Path::Box(66, 17, 428, 3.5f), Gold(15, 22));
    ribbon.Fill(Path::Box(66, 81, 428, 3.5f), Gold(79, 86));
    for (const float x : {92.0f, 468.0f})
    {
        ribbon.Fill(Path::Oval(x, 51, 9, 9).Outline(2.5f), Gold(40, 62));
        ribbon.Fill(Path::Polygon({{x, 45}, {x + 6, 51}, {x, 57}, {x - 6, 51}}), Gold(44, 58));
    }
    gallery.Add("ui/title", ribbon, 2, {120, 30, 120, 40});

    // A brush line that fades to both sides, under a heading.
    Image line(400, 12);
    // Both ends share one colour, so only the opacity changes. It is full up to 34 pixels from the
    // middle and almost gone at the tips, where 1.2 - 200 / 170 leaves 0.02.
    line.Fill(Path::Polygon({{0, 6}, {200, 2}, {400, 6}, {200, 10}}),
              [](float x, float) { return Mix(Rgb(0xB98030, 0), Rgb(0xB98030, 1), 1.2f - std::abs(x - 200) / 170); });
    line.Fill(Path::Polygon({{194, 6}, {200, 0}, {206, 6}, {200, 12}}), Rgb(0x9A3020));
    gallery.Add("ui/line", line, 2);

    for (const bool chosen : {false, true})
    {
        Image tab(160, 96);
        const Path shape = Path()
                               .Move({8, 94})
                               .Curve({18, 90}, {16, 10}, {36, 10})
                               .Line({124, 10})
                               .Curve({144, 10}, {142, 90}, {152, 94});
        tab.Glow(shape, 6, Rgb(0x000000, 0.4f));
        tab.Fill(shape, chosen ? Lacquer(10, 110, Rgb(0xA83422)) : Lacquer(10, 94, Rgb(0x5B4030)));
        tab.Fill(shape.Outline(chosen ? 4 : 2.5f),
                 chosen ? Gold(6, 96) : Gradient(0, 96, Rgb(0xC9A468), Rgb(0x7A5A34)));
        gallery.Add(chosen ? "ui/tab-chosen" : "ui/tab", tab, 2, {46, 30, 46, 20});
    }
}

/// A golden disc with a lacquered face, for round buttons and knobs.
void Disc(Image& image, Point at, float radius, Colour tone)
{
    // Every measure follows the radius, so small knobs and large signs look alike: at 38 the face
    // is 31.9 and leaves a golden ring of 6.1. The shadow falls outside the radius, so the picture
    // needs room below.
    const Path disc = Path::Oval(at.x, at.y, radius, radius);
    image.Glow(disc, radius / 6, Rgb(0x000000, 0.6f), 0, radius / 10);
    image.Fill(disc, Gold(at.y - radius, at.y + radius));
    const float face = radius * 0.84f;
    const Path inner = Path::Oval(at.x, at.y, face, face);
    image.Fill(inner, Lacquer(at.y - face, at.y + face, tone));
    image.Rim(inner, radius / 7, Rgb(0x000000, 0.5f), 0, -radius / 20);
}

void Controls(Gallery& gallery)
{
    const auto hollow = [](Image& image, const Path& path)
    {
        image.Fill(path, Gradient(0, float(image.Height()), Rgb(0x2A1810, 0.85f), Rgb(0x4A3020, 0.75f)));
        image.Rim(path, 6, Rgb(0x000000, 0.6f), 0, 4);
        image.Fill(path.Outline(2.5f), Gold(0, float(image.Height())));
    };
    const Path tick = Path::Stroke({{16, 34}, {28, 46}, {50, 16}}, 8);
    // Each round paints the off or the on picture of three controls; the frames stay the same and
    // only the mark or knob differs.
    for (const bool on : {false, true})
    {
        Image box(64, 64);
        const Path square = Path::Box(6, 6, 52, 52, 9);
        box.Fill(square, Gradient(0, 64, Rgb(0xE5D2A8), Rgb(0xFAF0D6)));
        box.Rim(square, 7, Rgb(0x5A3A1A, 0.7f), 0, 4);
        box.Fill(square.Outline(4), Gold(2, 62));
        if (on)
        {
            box.Glow(tick, 4, Rgb(0x3A0A04, 0.5f), 0, 3);
            box.Fill(tick, Lacquer(8, 50, Rgb(0xB32C1C)));
        }
        gallery.Add(on ? "ui/toggle-on" : "ui/toggle", box, 2);

        Image dot(64, 64);
        const Path ring = Path::Oval(32, 32, 25, 25);
        dot.Fill(ring, Gradient(0, 64, Rgb(0xE5D2A8), Rgb(0xFAF0D6)));
        dot.Rim(ring, 7, Rgb(0x5A3A1A, 0.7f), 0, 4);
        dot.Fill(ring.Outline(4), Gold(2, 62));
        if (on) Disc(dot, {32, 32}, 14, kRed);
        gallery.Add(on ? "ui/radio-on" : "ui/radio", dot, 2);

        Image slide(128, 64);
        // A radius of half the height gives round ends. The knob's radius of 25 against 22 makes
        // it stand out 3 pixels above and below, and its centres 32 and 96 mirror each other in
        // the width of 128.
        const Path track = Path::Box(6, 10, 116, 44, 22);
        hollow(slide, track);
        if (on) slide.Fill(Path::Box(9, 13, 110, 38, 19), Lacquer(10, 54, kGreen));
        Disc(slide, {on ? 96.0f : 32.0f, 32}, 25, on ? Rgb(0xD8B060) : kGrey);
        gallery.Add(on ? "ui/switch-on" : "ui/switch", slide, 2);
    }

    Image track(96, 32);
    hollow(track, Path::Box(3, 6, 90, 20, 10));
    gallery.Add("ui/slider", track, 2, {16, 12, 16, 12});
    Image knob(64, 64);
    // Centred at 31 instead of 32, the knob has 6 pixels below it for the shadow and 4 above.
    Disc(knob, {32, 31}, 27, kRed);
    gallery.Add("ui/slider-knob", knob, 2);

    Image bar(96, 40);
    hollow(bar, Path::Box(3, 4, 90, 32, 8));
    gallery.Add("ui/bar", bar, 2, {18, 14, 18, 14});
    const std::pair<const char*, Colour> fills[] = {{"red", Rgb(0xC8382A)},
                                                    {"green", Rgb(0x5FA53C)},
                                                    {"blue", Rgb(0x3C7FC0)},
                                                    {"gold", Rgb(0xDA9A2C)},
                                                    {"purple", Rgb(0x8A50B0)}};
    for (const auto& [name, tone] : fills)
    {
        Image fill(64, 32);
        const Path body = Path::Box(1, 1, 62, 30, 6);
        fill.Fill(body, Lacquer(0, 32, tone));
        fill.Fill(Path::Box(4, 4, 56, 7, 3.5f), Rgb(0xFFFFFF, 0.28f));
        // The edge is the fill's own tone at 0.35 of its brightness, so each bar darkens within
        // its hue.
        fill.Rim(body, 4, tone.Lit(0.35f).Faded(0.7f), 0, -1);
        gallery.Add(std::string("ui/bar-") + name, fill, 2, {10, 12, 10, 12});
    }

    Image input(128, 72);
    const Path field = Path::Box(5, 5, 118, 62, 8);
    input.Fill(field, Gradient(0, 72, Rgb(0xE9D9B4), Rgb(0xFBF3DE)));
    input.Rim(field, 9, Rgb(0x5A3A1A, 0.65f), 0, 5);
    input.Fill(field.Outline(3), Gradient(0, 72, Rgb(0x7A5226), Rgb(0xC79A52)));
    gallery.Add("ui/input", input, 2, All(24));

    Image scroll(24, 96);
    scroll.Fill(Path::Box(6, 2, 12, 92, 6), Rgb(0x2A1810, 0.35f));
    gallery.Add("ui/scroll", scroll, 2, {0, 16, 0, 16});
    Image handle(24, 96);
    const Path grip = Path::Box(4, 2, 16, 92, 8);
    // The handle stands upright, so Down is fed x and shades across, from the grip's left side at
    // 4 to its right side at 20.
    handle.Fill(grip, [](float x, float) { return Down(x, 4, 20, {Rgb(0xE9C063), Rgb(0xB98030), Rgb(0x7E5119)}); });
    handle.Fill(grip.Outline(1.5f), Rgb(0x4A2A10, 0.8f));
    gallery.Add("ui/scroll-knob", handle, 2, {0, 18, 0, 18});
}

/// The signs of small round buttons, drawn within a circle of radius 1.
struct Sign
{
    // Signs also compares this to choose the red face of "close" and the circles of "search" and
    // "clock", so renaming one of these loses its extra.
    const char* name;
    std::vector<std::vector<Point>> strokes;
};

void Signs(Gallery& gallery)
{
    // y grows downwards, so "up" has its tip at -0.3. "search" and "clock" list only the handle
    // and the hands. The upper stroke of "info" is 0.02 long, about half a pixel once scaled, and
    // its width of 8 makes it a dot.
    const Sign signs[] = {
        {"close", {{{-.45f, -.45f}, {.45f, .45f}}, {{.45f, -.45f}, {-.45f, .45f}}}},
        {"back", {{{.5f, .35f}, {.5f, -.1f}, {-.45f, -.1f}}, {{-.1f, -.45f}, {-.48f, -.1f}, {-.1f, .25f}}}},
        {"plus", {{{-.5f, 0}, {.5f, 0}}, {{0, -.5f}, {0, .5f}}}},
        {"minus", {{{-.5f, 0}, {.5f, 0}}}},
        {"left", {{{.2f, -.5f}, {-.3f, 0}, {.2f, .5f}}}},
        {"right", {{{-.2f, -.5f}, {.3f, 0}, {-.2f, .5f}}}},
        {"up", {{{-.5f, .2f}, {0, -.3f}, {.5f, .2f}}}},
        {"down", {{{-.5f, -.2f}, {0, .3f}, {.5f, -.2f}}}},
        {"info", {{{0, -.1f}, {0, .5f}}, {{0, -.5f}, {0, -.48f}}}},
        {"menu", {{{-.45f, -.35f}, {.45f, -.35f}}, {{-.45f, 0}, {.45f, 0}}, {{-.45f, .35f}, {.45f, .35f}}}},
        {"tick", {{{-.5f, .05f}, {-.15f, .4f}, {.5f, -.4f}}}},
        {"search", {{{.12f, .12f}, {.5f, .5f}}}},
        {"clock", {{{0, -.42f}, {0, 0}, {.3f, .18f}}}},
    };
    for (const Sign& sign : signs)
    {
        const bool closes = std::string_view(sign.name) == "close";
        Image image(88, 88);
        Disc(image, {44, 42}, 38, closes ? Rgb(0xA82A1C) : kBrown);
        // The strokes are gathered into one path so that shadow and paint are laid once; one by
        // one, a later shadow would darken an earlier line.
        Path path;
        for (const auto& stroke : sign.strokes)
        {
            std::vector<Point> line;
            // The point (0.5, 0.5) lands on (58, 56). A point at radius 1 plus half the stroke's
            // width reaches 32, about the edge of the disc's face.
            for (const Point p : stroke) line.push_back(Point{44, 42} + p * 28);
            path.Add(Path::Stroke(line, 8));
        }
        // The handle starts on the lens: (0.12, 0.12) lands on (47.4, 45.4), 11.8 pixels from the
        // centre of a circle of radius 12.
        if (std::string_view(sign.name) == "search") path.Add(Path::Oval(39, 37, 12, 12).Outline(6));
        if (std::string_view(sign.name) == "clock") path.Add(Path::Oval(44, 42, 22, 22).Outline(5));
        image.Glow(path, 3, Rgb(0x000000, 0.6f), 0, 2);
        image.Fill(path, Gradient(18, 66, Rgb(0xFFF6DA), Rgb(0xEBC479)));
        gallery.Add(std::string("ui/") + sign.name, image, 2);
    }
}
} // namespace

void PaintInterface(Gallery& gallery)
{
    Panels(gallery);
    Buttons(gallery);
    Titles(gallery);
    Controls(gallery);
    Signs(gallery);
}
