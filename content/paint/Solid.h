#pragma once

#include "Image.h"

#include <cmath>

/// A place or direction in a model: x runs down to the right of the screen, y down to the left, z up. One unit is the
/// side of a map cell.
struct Vec
{
    float x = 0, y = 0, z = 0;

    Vec operator+(Vec o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec operator-(Vec o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec operator*(float s) const { return {x * s, y * s, z * s}; }
};
inline float Dot(Vec a, Vec b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec Cross(Vec a, Vec b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline Vec Unit(Vec a) { return a * (1 / std::sqrt(std::max(Dot(a, a), 1e-12f))); }

/// What a face is made of: the colour at a place with that outward direction.
struct Material
{
    Colour (*skin)(Vec at, Vec normal, Colour tone);
    Colour tone;
};

/// Where a model is seen from: turns its places into pixels, with a nearness as third number.
using View = std::function<Vec(Vec)>;

/// A model made of triangles, and the light that falls on it.
class Solid
{
public:
    void Triangle(Vec a, Vec b, Vec c, const Material& material);
    void Quad(Vec a, Vec b, Vec c, Vec d, const Material& material);
    void Box(Vec low, Vec high, const Material& material);
    void Cone(Vec base, float bottom, float top, float height, const Material& material, int sides = 12);
    /// A cloth over the rectangle from `low` to `high`, `height` above each point.
    void Sheet(Vec low, Vec high, int across, int along, const std::function<float(float x, float y)>& height,
               const Material& material);
    /// Another model, turned to the left by quarters, then moved.
    void Add(const Solid& part, Vec to, int quarters = 0, float scale = 1);

    /// The picture as seen on the map, with the shadow it throws: a cell is 80 by 40 pixels, and the middle of the
    /// picture is the ground point (0, 0, 0). One that `joins` the next has no shadow or outline, which would show on
    /// that.
    Image OnMap(float scale = 1, bool joins = false) const;

    struct Scene
    {
        int width, height;
        View view;
        int finer = 2;         // samples for a pixel, each way
        int shadowSize = 2048; // of the map of what the sun sees
        float reach = 0.35f;   // how far corners darken
        bool joins = false;
        Vec sun{0.30f, 0.62f, 0.72f};
        Colour light = Rgb(0xFFEBC8), sky = Rgb(0x9FB4CC);
        /// Changes each colour by its place, e.g. mist; may be none.
        std::function<Colour(Colour, Vec)> air{};
        /// The ground's place under a pixel: there shadows fall, and what lies deeper isn't seen. May be none.
        std::function<Vec(float x, float y)> ground{};
    };
    Image Render(const Scene& scene) const;

private:
    class Sun;
    struct Face
    {
        Vec corner[3];
        Vec normal;
        uint16_t material;
    };
    uint16_t Index(const Material& material);

    std::vector<Face> faces;
    std::vector<Material> materials;
};
