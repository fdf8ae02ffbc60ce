#pragma once

#include <string_view>
#include <vector>

/// A position in pixels; y runs down.
struct Point
{
    float x = 0, y = 0;
};
inline Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
inline Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
inline Point operator*(Point a, float s) { return {a.x * s, a.y * s}; }

/// How much of each pixel a path covers.
struct Cover
{
    int x = 0, y = 0, width = 0, height = 0;
    std::vector<float> values;

    float At(int px, int py) const
    {
        px -= x;
        py -= y;
        return px < 0 || py < 0 || px >= width || py >= height ? 0 : values[size_t(py) * width + px];
    }
    Cover Blurred(float radius) const;
};

/// An outline of lines and curves. FreeType fills it with smooth edges.
class Path
{
public:
    Path& Move(Point to);
    Path& Line(Point to);
    Path& Curve(Point bend, Point to);
    Path& Curve(Point bend1, Point bend2, Point to);
    Path& Add(const Path& other);

    static Path Box(float x, float y, float w, float h, float radius = 0);
    static Path Oval(float x, float y, float rx, float ry);
    static Path Polygon(const std::vector<Point>& points);
    /// A line through the points, `width` wide, with round ends.
    static Path Stroke(const std::vector<Point>& points, float width);
    /// Characters of the bold serif font, `size` high, centred on a point.
    static Path Text(std::u32string_view text, float size, Point centre);

    /// The band of this width along the outline.
    Path Outline(float width) const;
    Path Moved(float dx, float dy) const;
    Path Turned(float degrees, Point about) const;
    Path Scaled(float sx, float sy, Point about) const;

    /// Within a picture of this size.
    Cover Filled(int width, int height) const;

private:
    template <class Change>
    Path Changed(Change change) const;

    std::vector<Point> points;
    std::vector<char> tags; // FreeType's: on the curve, bend of a quadratic or of a cubic curve
    std::vector<short> ends;
    bool open = false;
};
