#pragma once

#include "engine/packs/Members.h"

#include <cmath>
#include <cstdint>
#include <functional>

/// Points, colours and rectangles. The y axis points up, as everywhere in scenes and windows.

struct Vector2
{
    float x = 0, y = 0;
    MEMBERS(x, y)

    Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    Vector2 operator-() const { return {-x, -y}; }
    Vector2 operator*(float f) const { return {x * f, y * f}; }
    Vector2 operator/(float f) const { return {x / f, y / f}; }
    Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    bool operator==(const Vector2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
    /// The same direction with length 1; zero stays zero.
    Vector2 Normalized() const
    {
        const float length = Length();
        return length > 1e-5f ? *this / length : Vector2{};
    }
};

struct Vector3
{
    float x = 0, y = 0, z = 0;
    MEMBERS(x, y, z)

    Vector3() = default;
    Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    Vector3(Vector2 flat, float z = 0) : x(flat.x), y(flat.y), z(z) {}
    Vector2 Flat() const { return {x, y}; }

    Vector3 operator+(const Vector3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vector3 operator-(const Vector3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vector3& operator+=(const Vector3& o) { return *this = *this + o; }
    bool operator==(const Vector3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

struct Vector2Int
{
    int32_t x = 0, y = 0;
    MEMBERS(x, y)

    Vector2Int operator+(Vector2Int o) const { return {x + o.x, y + o.y}; }
    Vector2Int operator-(Vector2Int o) const { return {x - o.x, y - o.y}; }
    bool operator==(const Vector2Int&) const = default;
};

/// Red, green, blue and opacity from 0 to 1.
struct Colour
{
    float r = 1, g = 1, b = 1, a = 1;
    MEMBERS(r, g, b, a)

    bool operator==(const Colour&) const = default;
    Colour operator*(const Colour& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    /// As bright as it looks, without its hue.
    Colour Grey() const
    {
        const float light = 0.299f * r + 0.587f * g + 0.114f * b;
        return {light, light, light, a};
    }
};

/// An upright rectangle: its lower left corner and its size.
struct Rectangle
{
    float x = 0, y = 0, width = 0, height = 0;
    MEMBERS(x, y, width, height)

    bool operator==(const Rectangle&) const = default;
    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {x + width, y + height}; }
    Vector2 Size() const { return {width, height}; }
    Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool Touches(const Rectangle& o) const
    {
        return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
    }
    /// The smallest one around the points, with a margin on every side.
    template <class Points>
    static Rectangle Around(const Points& points, float margin = 0)
    {
        if (points.empty()) return {};
        Vector2 low = *points.begin(), high = low;
        for (const Vector2 point : points)
        {
            low = {std::fmin(low.x, point.x), std::fmin(low.y, point.y)};
            high = {std::fmax(high.x, point.x), std::fmax(high.y, point.y)};
        }
        return {low.x - margin, low.y - margin, high.x - low.x + 2 * margin, high.y - low.y + 2 * margin};
    }
    /// What both cover; without size when they don't meet.
    Rectangle Meet(const Rectangle& o) const
    {
        const float left = std::fmax(x, o.x), bottom = std::fmax(y, o.y);
        const float right = std::fmin(x + width, o.x + o.width), top = std::fmin(y + height, o.y + o.height);
        return {left, bottom, std::fmax(0.0f, right - left), std::fmax(0.0f, top - bottom)};
    }
};

/// Turns, scales and moves points of one space into another.
struct Matrix
{
    float xx = 1, xy = 0; // where (1, 0) goes
    float yx = 0, yy = 1; // where (0, 1) goes
    float x = 0, y = 0;   // where (0, 0) goes

    bool operator==(const Matrix&) const = default;

    static Matrix Of(Vector2 position, float degrees, Vector2 scale)
    {
        if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
        const float angle = degrees * 3.14159265f / 180, c = std::cos(angle), s = std::sin(angle);
        return {c * scale.x, s * scale.x, -s * scale.y, c * scale.y, position.x, position.y};
    }
    Vector2 operator*(Vector2 p) const { return {xx * p.x + yx * p.y + x, xy * p.x + yy * p.y + y}; }
    /// First o, then this.
    Matrix operator*(const Matrix& o) const
    {
        return {xx * o.xx + yx * o.xy, xy * o.xx + yy * o.xy,   xx * o.yx + yx * o.yy,
                xy * o.yx + yy * o.yy, xx * o.x + yx * o.y + x, xy * o.x + yy * o.y + y};
    }
    /// The way back. A flattened matrix has none: its points all come back as (0, 0).
    Matrix Inverse() const
    {
        const float d = xx * yy - xy * yx;
        if (d == 0) return {0, 0, 0, 0, 0, 0};
        return {yy / d, -xy / d, -yx / d, xx / d, (yx * y - yy * x) / d, (xy * x - xx * y) / d};
    }
    /// The upright rectangle around where a rectangle goes.
    Rectangle Around(const Rectangle& o) const
    {
        const Vector2 centre = *this * o.Centre();
        const float width = std::fabs(xx * o.width) + std::fabs(yx * o.height);
        const float height = std::fabs(xy * o.width) + std::fabs(yy * o.height);
        return {centre.x - width / 2, centre.y - height / 2, width, height};
    }
};

/// Points are keys of saved maps.
template <>
struct std::hash<Vector2>
{
    size_t operator()(Vector2 point) const
    {
        const std::hash<float> part;
        return part(point.x) * 31 + part(point.y);
    }
};
