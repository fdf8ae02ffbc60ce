/*
 * Collects triangles with their materials into a model and renders it to a picture in software.
 * Boxes, cones and sheets are broken down into triangles, and Add copies another model in, turned,
 * scaled and moved. Render first finds the nearest face for each sample, then draws the model's
 * depth from the sun, and from both works out light, shadow, openness to the sky and dark edges
 * before averaging samples into pixels. OnMap prepares the scene for the slanted map view and
 * leaves the rest to Render. Throughout, a greater depth means nearer.
 */
#include "Solid.h"
#include "Parallel.h"

#include <algorithm>

namespace
{
/// The nearest face for each sample of a picture, and which side of it; the sun's picture needs the nearness alone.
struct Samples
{
    int width, height;
    std::vector<float> near;
    std::vector<int> face; // twice its number, and one more where its back is seen; -1: none
    std::vector<Vec> at;

    // The sun's picture leaves face and at empty, and Draw takes the empty face list as the sign
    // to store depth alone.
    Samples(int width, int height, bool sun = false) : width(width), height(height), near(size_t(width) * height, -1e9f)
    {
        if (!sun)
        {
            face.assign(near.size(), -1);
            at.resize(near.size());
        }
    }

    void Draw(const Vec (&screen)[3], const Vec (&corner)[3], int index)
    {
        const auto [a, b, c] = screen;
        // Twice the signed area on the screen. Its sign tells front from back, and a triangle seen
        // edge-on is skipped, since the steps below divide by it.
        const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        if (std::abs(area) < 1e-6f) return;
        // Samples sit at the middle of their cells, hence the halves: a left edge at 2.3 starts at
        // cell 2, whose middle is 2.5. Clamping keeps triangles that reach beyond the picture
        // inside the arrays.
        const int left = std::max(0, int(std::ceil(std::min({a.x, b.x, c.x}) - 0.5f)));
        const int right = std::min(width - 1, int(std::floor(std::max({a.x, b.x, c.x}) - 0.5f)));
        const int top = std::max(0, int(std::ceil(std::min({a.y, b.y, c.y}) - 0.5f)));
        const int bottom = std::min(height - 1, int(std::floor(std::max({a.y, b.y, c.y}) - 0.5f)));
        const float stepV = (c.y - a.y) / area, stepW = -(b.y - a.y) / area;
        for (int y = top; y <= bottom; ++y)
        {
            const float px = float(left) + 0.5f - a.x, py = float(y) + 0.5f - a.y;
            // The weights start one step too far left because the loop adds a step before it
            // tests, also for samples it then skips.
            float v = (px * (c.y - a.y) - py * (c.x - a.x)) / area - stepV;
            float w = ((b.x - a.x) * py - (b.y - a.y) * px) / area - stepW;
            for (int x = left; x <= right; ++x)
            {
                v += stepV;
                w += stepW;
                const float u = 1 - v - w;
                // The small tolerance lets neighbouring triangles both claim their shared edge, so
                // rounding leaves no holes between them.
                if (u < -1e-4f || v < -1e-4f || w < -1e-4f) continue;
                // Depth and place are blended linearly across the screen. That is exact for the
                // map view but bends under perspective, which is why large surfaces have to be cut
                // up there.
                const float depth = u * a.z + v * b.z + w * c.z;
                const size_t i = size_t(y) * width + x;
                // At equal depth the face drawn first stays, so surfaces meant to lie on others
                // need a small lift.
                if (depth <= near[i]) continue;
                near[i] = depth;
                if (face.empty()) continue;
                // Face 5 seen from behind is stored as 11; halving gives back the number and the
                // remainder gives the side.
                face[i] = 2 * index + (area < 0);
                at[i] = corner[0] * u + corner[1] * v + corner[2] * w;
            }
        }
    }
};
} // namespace

// Returns the number of an equal material or appends a new one. Equality means the same skin and
// the same red, green and blue; alpha does not count. Faces hold the number in 16 bits, which
// limits a model to 65536 materials.
uint16_t Solid::Index(const Material& material)
{
    const auto same = [&](const Material& m)
    {
        return m.skin == material.skin && m.tone.r == material.tone.r && m.tone.g == material.tone.g &&
               m.tone.b == material.tone.b;
    };
    const auto found = std::ranges::find_if(materials, same);
    if (found != materials.end()) return uint16_t(found - materials.begin());
    materials.push_back(material);
    return uint16_t(materials.size() - 1);
}

void Solid::Triangle(Vec a, Vec b, Vec c, const Material& material)
{
    // The normal follows the right-hand rule, so the corners have to run anticlockwise as seen
    // from outside.
    faces.push_back({{a, b, c}, Unit(Cross(b - a, c - a)), Index(material)});
}

// Splits along the line from a to c, so the corners must follow one another round the edge. A bent
// quad gets two normals.
void Solid::Quad(Vec a, Vec b, Vec c, Vec d, const Material& material)
{
    Triangle(a, b, c, material);
    Triangle(a, c, d, material);
}

// Makes a top and four sides but no underside. The first corner must be the lower one on every
// axis, or normals point inwards.
void Solid::Box(Vec l, Vec h, const Material& m)
{
    Quad({l.x, l.y, h.z}, {h.x, l.y, h.z}, {h.x, h.y, h.z}, {l.x, h.y, h.z}, m);
    Quad({h.x, l.y, l.z}, {h.x, h.y, l.z}, {h.x, h.y, h.z}, {h.x, l.y, h.z}, m);
    Quad({h.x, h.y, l.z}, {l.x, h.y, l.z}, {l.x, h.y, h.z}, {h.x, h.y, h.z}, m);
    Quad({l.x, h.y, l.z}, {l.x, l.y, l.z}, {l.x, l.y, h.z}, {l.x, h.y, h.z}, m);
    Quad({l.x, l.y, l.z}, {h.x, l.y, l.z}, {h.x, l.y, h.z}, {l.x, l.y, h.z}, m);
}

void Solid::Cone(Vec base, float bottom, float top, float height, const Material& m, int sides)
{
    for (int i = 0; i < sides; ++i)
    {
        const float from = float(i) * 6.2831853f / float(sides), to = float(i + 1) * 6.2831853f / float(sides);
        const Vec a{std::cos(from), std::sin(from), 0}, b{std::cos(to), std::sin(to), 0}, up{0, 0, height};
        // With a top radius of 0 the last two corners coincide; the second triangle then has no
        // area and Draw passes over it. The lid below is left out for the same case, and there is
        // no underside at all.
        Quad(base + a * bottom, base + b * bottom, base + b * top + up, base + a * top + up, m);
        if (top > 0) Triangle(base + up, base + a * top + up, base + b * top + up, m);
    }
}

void Solid::Sheet(Vec low, Vec high, int across, int along, const std::function<float(float, float)>& height,
                  const Material& m)
{
    const auto at = [&](int i, int j)
    {
        // Dividing by the count puts the last points exactly on the far edge. The z of both
        // corners goes unused, and height receives model coordinates rather than shares.
        const float x = low.x + (high.x - low.x) * float(i) / float(across);
        const float y = low.y + (high.y - low.y) * float(j) / float(along);
        return Vec{x, y, height(x, y)};
    };
    for (int i = 0; i < across; ++i)
        for (int j = 0; j < along; ++j) Quad(at(i, j), at(i + 1, j), at(i + 1, j + 1), at(i, j + 1), m);
}

void Solid::Add(const Solid& part, Vec to, int quarters, float scale)
{
    const auto turn = [=](Vec v)
    {
        // A quarter turn sends (1, 0) to (0, -1) without rounding errors. The part turns about its
        // own origin before it is scaled and moved.
        for (int i = 0; i < quarters; ++i) v = {v.y, -v.x, v.z};
        return v;
    };
    std::vector<uint16_t> index;
    // The part numbers its materials on its own, so they are translated to this model's numbers
    // first. The part must not be this very model, whose face list grows while the part's is read.
    for (const Material& material : part.materials) index.push_back(Index(material));
    for (const Face& face : part.faces)
        faces.push_back(
            {{turn(face.corner[0]) * scale + to, turn(face.corner[1]) * scale + to, turn(face.corner[2]) * scale + to},
             turn(face.normal),
             index[face.material]});
}

Image Solid::OnMap(float scale, bool joins) const
{
    constexpr float kRise = 48.99f; // 40 · √2 · cos 30°: seen from 30° above the ground
    // The view holds these by reference: they are 0 while the size is measured, and once set below
    // they shift the same view to the middle of the picture.
    float x0 = 0, y0 = 0;
    const View view = [&](Vec p)
    {
        return Vec{x0 + (p.x - p.y) * 40 * scale, y0 + ((p.x + p.y) * 20 - p.z * kRise) * scale,
                   (p.x + p.y) * 0.612f + p.z * 0.5f};
    };
    Scene scene{0, 0, view};
    float width = 1, height = 1;
    for (const Face& face : faces)
        for (const Vec corner : face.corner)
            for (const Vec p : {corner, corner - scene.sun * (corner.z / scene.sun.z)}) // and where its shadow falls
            {
                const Vec seen = view(p);
                width = std::max(width, std::abs(seen.x) + 2);
                height = std::max(height, std::abs(seen.y) + 2);
            }
    // Twice the greatest distance from the origin, so that the model's origin ends up in the
    // middle of the picture.
    scene.width = 2 * int(width);
    scene.height = 2 * int(height);
    x0 = float(scene.width) / 2;
    y0 = float(scene.height) / 2;
    scene.finer = 2;
    scene.joins = joins;
    scene.shadowSize = std::clamp(2 * std::max(scene.width, scene.height), 128, 1024);
    // The inverse of the view for points at z = 0: pixel offsets (40, 20) at scale 1 give across 1
    // and down 1, hence the place (1, 0). It copies x0 and y0, so it has to be made after they are
    // set.
    scene.ground = [=](float x, float y)
    {
        const float across = (x - x0) / (40 * scale), down = (y - y0) / (20 * scale);
        return Vec{(down + across) / 2, (down - across) / 2, 0};
    };
    return Render(scene);
}

/// What the sun reaches: a picture of the model from where it stands.
class Solid::Sun
{
public:
    // Sets up axes across the sunlight, so the sun must not stand exactly overhead. It measures
    // the model along them, scales the longer side to size - 4, which leaves two samples of
    // margin, and draws depth. The floor of 0.01 keeps an empty or tiny model from breaking the
    // division.
    Sun(const std::vector<Face>& faces, Vec towards, int size)
        : sun(Unit(towards)), right(Unit(Cross({0, 0, 1}, sun))), up(Cross(sun, right)), seen(size, size, true)
    {
        float high = -1e9f, highUp = -1e9f;
        for (const Face& face : faces)
            for (const Vec corner : face.corner)
            {
                const float x = Dot(corner, right), y = Dot(corner, up);
                low = std::min(low, x);
                high = std::max(high, x);
                lowUp = std::min(lowUp, y);
                highUp = std::max(highUp, y);
            }
        fit = float(size - 4) / std::max({high - low, highUp - lowUp, 0.01f});
        for (const Face& face : faces)
            seen.Draw({Place(face.corner[0]), Place(face.corner[1]), Place(face.corner[2])}, face.corner, 0);
    }

    /// 1 or 0. Each sample looks beside its place, another way than its neighbours: together they see soft edges.
    float On(Vec at, int x, int y) const
    {
        const Vec place = Place(at);
        const int sx = int(place.x) + x % 3 - 1, sy = int(place.y) + y % 3 - 1;
        if (sx < 0 || sy < 0 || sx >= seen.width || sy >= seen.height) return 1;
        // The allowance keeps a face from shading itself: 0.02 plus the width of three shadow
        // samples. With a size of 1024 and a model 2 across, fit is 510 and the allowance about
        // 0.026.
        return seen.near[size_t(sy) * seen.width + sx] < place.z + 0.02f + 3 / fit ? 1 : 0;
    }

    // Declared ahead of right and up, which are computed from it, since members are initialised in
    // the order of their declaration.
    const Vec sun;

private:
    Vec Place(Vec p) const { return {(Dot(p, right) - low) * fit + 2, (Dot(p, up) - lowUp) * fit + 2, Dot(p, sun)}; }

    Vec right, up;
    float low = 1e9f, lowUp = 1e9f, fit = 1;
    Samples seen;
};

namespace
{
/// How open a place is to the sky, from 1 to 0, by what is seen around it.
float Open(const Samples& seen, const Solid::Scene& scene, int x, int y, Vec normal)
{
    static constexpr float kRing[][2] = {{1, 0},  {0.7f, 0.7f},   {0, 1},  {-0.7f, 0.7f},
                                         {-1, 0}, {-0.7f, -0.7f}, {0, -1}, {0.7f, -0.7f}};
    const Vec at = seen.at[size_t(y) * seen.width + x];
    // Turns the reach into a distance in samples by viewing a second point beside the first. On
    // the map at scale 1, a reach of 0.5 with two samples per pixel gives 80, which is cut to 60.
    const Vec here = scene.view(at), there = scene.view(at + Vec{scene.reach, -scene.reach, 0});
    const float radius = std::min(60.0f, std::hypot(there.x - here.x, there.y - here.y) * float(scene.finer));
    float closed = 0;
    for (const float part : {0.4f, 1.0f})
        for (const auto& [dx, dy] : kRing)
        {
            const int px = x + int(dx * radius * part), py = y + int(dy * radius * part);
            if (px < 0 || py < 0 || px >= seen.width || py >= seen.height) continue;
            const size_t i = size_t(py) * seen.width + px;
            if (seen.face[i] < 0) continue;
            const Vec to = seen.at[i] - at;
            const float far = std::sqrt(Dot(to, to)) + 1e-4f;
            // What rises steeply above the surface and lies close closes off more sky. The 0.12
            // ignores things nearly level with it, so flat or slightly rough ground does not
            // darken itself.
            closed += std::max(0.0f, Dot(to, normal) / far - 0.12f) / (1 + far * far / (scene.reach * scene.reach));
        }
    return std::max(0.25f, 1 - closed / 6);
}
} // namespace

Image Solid::Render(const Scene& scene) const
{
    const int finer = scene.finer;
    Samples seen(scene.width * finer, scene.height * finer);
    for (size_t i = 0; i < faces.size(); ++i)
    {
        Vec screen[3];
        for (int k = 0; k < 3; ++k)
        {
            screen[k] = scene.view(faces[i].corner[k]);
            screen[k].x *= float(finer);
            screen[k].y *= float(finer);
        }
        // A single corner without a usable depth drops the triangle from the picture. The sun
        // still gets all faces, so things out of sight can cast shadows.
        if (std::isfinite(screen[0].z + screen[1].z + screen[2].z)) seen.Draw(screen, faces[i].corner, int(i));
    }
    const Sun sun(faces, scene.sun, scene.shadowSize);

    const auto shade = [&](int x, int y, float& open)
    {
        const size_t i = size_t(y) * seen.width + x;
        const Face& face = faces[size_t(seen.face[i] / 2)];
        const Vec at = seen.at[i], normal = face.normal * (seen.face[i] % 2 ? -1.0f : 1.0f);
        const Colour own = materials[face.material].skin(at, normal, materials[face.material].tone);
        // A negative value means not yet known: the first sample of a pixel that shows a face
        // works it out and the others reuse it, which saves most of this costly search.
        if (open < 0) open = Open(seen, scene, x, y, normal);
        const float sunny = std::max(0.0f, Dot(normal, sun.sun)) * sun.On(at + normal * 0.015f, x, y) * 1.05f;
        // Light from the sky by slope: 0.74 facing up, 0.52 on a wall and 0.30 facing down, before
        // openness lowers it.
        const float dim = (0.52f + 0.22f * normal.z) * open;
        Colour colour{own.r * (scene.light.r * sunny + scene.sky.r * dim),
                      own.g * (scene.light.g * sunny + scene.sky.g * dim),
                      own.b * (scene.light.b * sunny + scene.sky.b * dim), 1};
        // Edges in front of something farther are drawn a little darker, as with a brush.
        const size_t above = y >= finer ? i - size_t(finer) * seen.width : i, left = x >= finer ? i - size_t(finer) : i;
        // Taking the farther of the two neighbours makes the nearer side of a step dark. Empty
        // samples hold -1e9, so outlines against nothing count as well.
        if (!scene.joins && seen.near[i] - std::min(seen.near[above], seen.near[left]) > 0.7f * scene.reach)
            colour = colour.Lit(0.72f);
        if (scene.air) colour = scene.air(colour, at);
        return Colour{std::min(1.0f, colour.r), std::min(1.0f, colour.g), std::min(1.0f, colour.b), 1};
    };

    Image image(scene.width, scene.height);
    // Works on one line of the picture and writes to no other, so lines can be done in any order
    // or at once.
    const auto row = [&](size_t line)
    {
        std::vector<float> opens(size_t(scene.width), -1); // the samples of a pixel share it
        for (int y = int(line) * finer; y < int(line + 1) * finer; ++y)
            for (int x = 0; x < seen.width; ++x)
            {
                const size_t i = size_t(y) * seen.width + x;
                Colour colour{0, 0, 0, 0};
                // With a ground, parts of the model below z = 0 count as buried, and their samples
                // show the ground's shadow instead.
                if (seen.face[i] >= 0 && !(scene.ground && seen.at[i].z < 0))
                    colour = shade(x, y, opens[size_t(x / finer)]);
                else if (scene.ground && !scene.joins)
                {
                    const Vec at = scene.ground((float(x) + 0.5f) / float(finer), (float(y) + 0.5f) / float(finer));
                    // Lit ground gets alpha 0 and stays clear; shaded ground becomes a dark film
                    // of 0.42.
                    colour = {0.02f, 0.03f, 0.06f, 0.42f * (1 - sun.On(at + Vec{0, 0, 0.01f}, x, y))};
                }
                // Colours are added up weighted by their alpha, so empty samples do not darken a
                // pixel's edge. With four samples, two of them opaque, the pixel ends at alpha
                // 0.5.
                const float part = colour.a / float(finer * finer);
                Colour& pixel = image.At(x / finer, int(line));
                pixel = {pixel.r + colour.r * part, pixel.g + colour.g * part, pixel.b + colour.b * part,
                         pixel.a + part};
            }
    };
    if (scene.width * scene.height > 1'000'000)
        InParallel(size_t(scene.height), row);
    else // many of these are drawn at once
        for (size_t line = 0; line < size_t(scene.height); ++line) row(line);
    return image;
}
