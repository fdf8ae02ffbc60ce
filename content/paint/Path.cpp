/*
 * Builds outlines out of lines, curves, shapes and characters, and turns them into coverage values
 * from 0 to 1 for each pixel. A path holds points and tags of equal length, and in `ends` the
 * index of each contour's last point; whatever changes one must keep the others in step. FreeType
 * supplies the glyphs, the bands along outlines and the filling. Coordinates are pixels with y
 * down, and are converted to FreeType's 1/64 pixels with y up only on the way in and out.
 */
#include "Path.h"

#include <algorithm>
#include <cmath>
#include <ft2build.h>
#include <stdexcept>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace
{
// Made at the thread's first use. If that throws, the variable stays uninitialised and the next
// call tries again.
FT_Library Library() // one for each thread: it can't be shared
{
    thread_local const FT_Library library = []
    {
        FT_Library made;
        if (FT_Init_FreeType(&made)) throw std::runtime_error("FreeType doesn't start");
        return made;
    }();
    return library;
}

FT_Face Font()
{
    thread_local const FT_Face font = []
    {
        FT_Face made;
        if (FT_New_Face(Library(), SERIF_FONT, 2, &made)) throw std::runtime_error("no font " SERIF_FONT);
        // Glyphs are loaded 1000 pixels high whatever size is wanted. Text relies on this number
        // when it scales by size / 1000.
        FT_Set_Pixel_Sizes(made, 0, 1000);
        return made;
    }();
    return font;
}

/// FreeType's view of a path. Its y runs up from the picture's lower edge.
struct Outline
{
    // `outline` only points into this vector and into the caller's `tags` and `ends`. Those must
    // outlive it and keep their size, and a copy of this struct would still point into the
    // original's points.
    std::vector<FT_Vector> points;
    FT_Outline outline{};

    Outline(const std::vector<Point>& from, std::vector<char>& tags, std::vector<short>& ends, float height)
    {
        for (const Point p : from) points.push_back({std::lround(p.x * 64), std::lround((height - p.y) * 64)});
        outline.n_contours = short(ends.size());
        outline.n_points = short(points.size());
        outline.points = points.data();
        outline.tags = tags.data();
        outline.contours = ends.data();
    }
};

/// Three box blurs, which together come close to a Gaussian one.
void BlurRows(std::vector<float>& values, int width, int height, int radius)
{
    std::vector<float> row(width);
    for (int y = 0; y < height; ++y)
    {
        float* const line = values.data() + size_t(y) * width;
        std::copy_n(line, width, row.begin());
        float sum = 0;
        // Starts at -radius to fill the window before the first write. With radius 2, steps -2 to
        // 0 add row[0] to row[2], then line[0] gets their sum / 5. Step 3 adds row[5] and drops
        // row[0]. Pixels beyond the ends count as 0.
        for (int x = -radius; x < width; ++x)
        {
            if (x + radius < width) sum += row[x + radius];
            if (x - radius - 1 >= 0) sum -= row[x - radius - 1];
            // Adding and subtracting floats can leave a sum slightly below 0, hence the max.
            if (x >= 0) line[x] = std::max(0.0f, sum) / float(2 * radius + 1);
        }
    }
}

// Swaps rows and columns so that BlurRows can work on columns too. The result has `height` columns
// and `width` rows.
std::vector<float> Turned(const std::vector<float>& values, int width, int height)
{
    std::vector<float> turned(values.size());
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) turned[size_t(x) * height + y] = values[size_t(y) * width + x];
    return turned;
}
} // namespace

Cover Cover::Blurred(float radius) const
{
    // Each of the three passes spreads by `step`, so the margin of three steps holds all of the
    // blur. Radius 10 gives step 5 and margin 15: a cover of 100 by 40 grows to 130 by 70, and its
    // corner may become negative.
    const int step = std::max(1, int(std::lround(radius / 2)));
    const int margin = step * 3;
    Cover blurred{x - margin, y - margin, width + 2 * margin, height + 2 * margin, {}};
    blurred.values.resize(size_t(blurred.width) * blurred.height);
    for (int row = 0; row < height; ++row)
        std::copy_n(values.begin() + ptrdiff_t(row) * width, width,
                    blurred.values.begin() + ptrdiff_t(row + margin) * blurred.width + margin);
    for (int pass = 0; pass < 3; ++pass) BlurRows(blurred.values, blurred.width, blurred.height, step);
    blurred.values = Turned(blurred.values, blurred.width, blurred.height);
    for (int pass = 0; pass < 3; ++pass) BlurRows(blurred.values, blurred.height, blurred.width, step);
    blurred.values = Turned(blurred.values, blurred.height, blurred.width);
    return blurred;
}

Path& Path::Move(Point to)
{
    points.push_back(to);
    tags.push_back(FT_CURVE_TAG_ON);
    // Opens a new contour, whose last point is for now its first.
    ends.push_back(short(points.size() - 1));
    return *this;
}

Path& Path::Line(Point to)
{
    points.push_back(to);
    tags.push_back(FT_CURVE_TAG_ON);
    // Moves the current contour's end along, including bends that Curve has pushed before. Needs a
    // Move first, since `ends` must not be empty.
    ends.back() = short(points.size() - 1);
    return *this;
}

Path& Path::Curve(Point bend, Point to)
{
    points.push_back(bend);
    tags.push_back(FT_CURVE_TAG_CONIC);
    return Line(to);
}

Path& Path::Curve(Point bend1, Point bend2, Point to)
{
    for (const Point bend : {bend1, bend2})
    {
        points.push_back(bend);
        tags.push_back(FT_CURVE_TAG_CUBIC);
    }
    return Line(to);
}

Path& Path::Add(const Path& other)
{
    // Must come before the points are inserted: the shift is the old number of points. With 4
    // points here, an end of 3 becomes 7.
    for (const short end : other.ends) ends.push_back(short(end + points.size()));
    points.insert(points.end(), other.points.begin(), other.points.end());
    tags.insert(tags.end(), other.tags.begin(), other.tags.end());
    return *this;
}

Path Path::Box(float x, float y, float w, float h, float r)
{
    r = std::min({r, w / 2, h / 2});
    if (r <= 0) return Polygon({{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}});
    const float k = r * 0.4477f; // from the corner to the bend of a quarter circle
    return Path()
        .Move({x + r, y})
        .Line({x + w - r, y})
        .Curve({x + w - k, y}, {x + w, y + k}, {x + w, y + r})
        .Line({x + w, y + h - r})
        .Curve({x + w, y + h - k}, {x + w - k, y + h}, {x + w - r, y + h})
        .Line({x + r, y + h})
        .Curve({x + k, y + h}, {x, y + h - k}, {x, y + h - r})
        .Line({x, y + r})
        .Curve({x, y + k}, {x + k, y}, {x + r, y});
}

Path Path::Oval(float x, float y, float rx, float ry)
{
    // Squashes a circle, because Box limits its radius to half the shorter side and would leave
    // straight edges. `rx` must not be 0. Radii 34 and 24 scale y by 0.706.
    return Box(x - rx, y - rx, 2 * rx, 2 * rx, rx).Scaled(1, ry / rx, {x, y});
}

Path Path::Polygon(const std::vector<Point>& corners)
{
    Path path;
    for (const Point& corner : corners) &corner == corners.data() ? path.Move(corner) : path.Line(corner);
    return path;
}

Path Path::Stroke(const std::vector<Point>& corners, float width)
{
    Path path = Polygon(corners);
    // Keeps the stroker from joining the last corner to the first. The band that Outline returns
    // is an ordinary closed path.
    path.open = true;
    return path.Outline(width);
}

Path Path::Text(std::u32string_view text, float size, Point centre)
{
    Path path;
    float pen = 0;
    for (const char32_t character : text)
    {
        if (FT_Load_Char(Font(), character, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
            throw std::runtime_error("the font lacks a character");
        // The next FT_Load_Char overwrites this glyph, so its points, tags and contours are copied
        // within the round.
        const FT_Outline& glyph = Font()->glyph->outline;
        Path letter;
        for (int i = 0; i < glyph.n_points; ++i)
            letter.points.push_back({pen + float(glyph.points[i].x) / 64, 380 - float(glyph.points[i].y) / 64});
        letter.tags.assign(glyph.tags, glyph.tags + glyph.n_points);
        letter.ends.assign(glyph.contours, glyph.contours + glyph.n_contours);
        path.Add(letter);
        pen += float(Font()->glyph->advance.x) / 64;
    }
    // The order matters: `pen` is in the 1000 pixel scale, so the text is centred around 0 first,
    // then shrunk, then moved to its place. The baseline ends up 0.38 of `size` below the centre.
    return path.Moved(-pen / 2, 0).Scaled(size / 1000, size / 1000, {}).Moved(centre.x, centre.y);
}

Path Path::Outline(float width) const
{
    FT_Stroker stroker;
    if (FT_Stroker_New(Library(), &stroker)) throw std::runtime_error("no stroker");
    // FreeType wants the radius in 1/64 pixels, and half the width times 64 is width * 32. A width
    // of 6 gives 192, or 3 pixels to each side.
    FT_Stroker_Set(stroker, std::lround(width * 32), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    std::vector<char> from = tags;
    std::vector<short> corners = ends;
    ::Outline outline(points, from, corners, 0);
    FT_Stroker_ParseOutline(stroker, &outline.outline, open);
    FT_UInt count = 0, contours = 0;
    FT_Stroker_GetCounts(stroker, &count, &contours);
    FT_Outline band{};
    FT_Outline_New(Library(), count, FT_Int(contours), &band);
    // FT_Outline_New sets these to the full counts, but FT_Stroker_Export appends after what is
    // already there, so they go back to 0.
    band.n_points = band.n_contours = 0;
    FT_Stroker_Export(stroker, &band);
    FT_Stroker_Done(stroker);

    Path path;
    for (int i = 0; i < band.n_points; ++i)
        path.points.push_back({float(band.points[i].x) / 64, -float(band.points[i].y) / 64});
    path.tags.assign(band.tags, band.tags + band.n_points);
    path.ends.assign(band.contours, band.contours + band.n_contours);
    FT_Outline_Done(Library(), &band);
    return path;
}

// Moves bends like any other point, which is right for shifts, turns and scaling. Tags, ends and
// `open` carry over.
template <class Change>
Path Path::Changed(Change change) const
{
    Path path = *this;
    std::transform(points.begin(), points.end(), path.points.begin(), change);
    return path;
}

Path Path::Moved(float dx, float dy) const
{
    return Changed([=](Point p) { return p + Point{dx, dy}; });
}

Path Path::Turned(float degrees, Point about) const
{
    // Positive degrees turn clockwise on the screen, as y runs down: 90 takes (1, 0) to (0, 1).
    const float angle = degrees * 3.14159265f / 180, c = std::cos(angle), s = std::sin(angle);
    return Changed(
        [=](Point p)
        {
            const Point d = p - about;
            return about + Point{d.x * c - d.y * s, d.x * s + d.y * c};
        });
}

Path Path::Scaled(float sx, float sy, Point about) const
{
    return Changed([=](Point p) { return Point{about.x + (p.x - about.x) * sx, about.y + (p.y - about.y) * sy}; });
}

Cover Path::Filled(int width, int height) const
{
    Cover cover;
    if (points.empty()) return cover;
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
    for (const Point p : points)
    {
        left = std::min(left, p.x);
        right = std::max(right, p.x);
        top = std::min(top, p.y);
        bottom = std::max(bottom, p.y);
    }
    // The box around all points, bends included, cut to the picture. With x from 10.4 to 20.2 in a
    // width of 144, it starts at 10 and is 12 wide. A path wholly outside gets width or height 0
    // and returns an empty cover.
    cover.x = std::clamp(int(std::floor(left)), 0, width);
    cover.y = std::clamp(int(std::floor(top)), 0, height);
    cover.width = std::clamp(int(std::ceil(right)) + 1, cover.x, width) - cover.x;
    cover.height = std::clamp(int(std::ceil(bottom)) + 1, cover.y, height) - cover.y;
    if (cover.width == 0 || cover.height == 0) return {};

    std::vector<char> from = tags;
    std::vector<short> corners = ends;
    const Path local = Moved(float(-cover.x), float(-cover.y));
    ::Outline outline(local.points, from, corners, float(cover.height));
    // Starts as zeros, which is needed because FreeType draws into the bitmap without clearing it.
    // The positive pitch makes the first row the upper one.
    std::vector<unsigned char> grey(size_t(cover.width) * cover.height);
    FT_Bitmap bitmap{};
    bitmap.rows = unsigned(cover.height);
    bitmap.width = unsigned(cover.width);
    bitmap.pitch = cover.width;
    bitmap.buffer = grey.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    if (FT_Outline_Get_Bitmap(Library(), &outline.outline, &bitmap)) throw std::runtime_error("a path doesn't fill");
    cover.values.assign(grey.begin(), grey.end());
    for (float& value : cover.values) value /= 255;
    return cover;
}
