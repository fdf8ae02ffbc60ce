/*
 * Turns a jointed figure into pictures of its clips. Film goes through clips, directions and
 * frames and builds a fresh Posed for each picture, so no pose carries over from one frame to the
 * next. Building a Posed places the joints from their tracks, stretches skins over rings of points
 * and widens the bounds low and high on the way. Render has to come after that, since it takes the
 * picture's size from those bounds.
 */
#include "Figure.h"

#include <algorithm>

namespace
{
constexpr float kTurn = 6.2831853f;
constexpr float kScale = 0.75f; // of a cell's side for a metre: a man is 66 pixels tall

/// Where a joint is, and where its axes point.
struct Place
{
    Vec at{}, x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};

    // Takes a point from the joint's own axes to those that the place itself is given in.
    Vec operator()(Vec p) const { return at + x * p.x + y * p.y + z * p.z; }
};

// Swings both axes in their common plane, so they stay at right angles. At 90 degrees "from" ends
// where "towards" was, and "towards" ends opposite the old "from".
void Turn(Vec& from, Vec& towards, float degrees)
{
    const float c = std::cos(degrees * kTurn / 360), s = std::sin(degrees * kTurn / 360);
    // Kept aside, as the next line still needs the old "from".
    const Vec turned = from * c + towards * s;
    towards = towards * c - from * s;
    from = turned;
}

/// A smooth curve through the keys, at a share of the pass.
float ValueAt(const Figure::Track& track, float time, bool loops)
{
    const int count = int(track.keys.size());
    // A loop has as many spans as keys, the last leading back to the first; a single pass has one
    // fewer and ends on the last key. With 4 keys at time 0.25, a loop is exactly on key 1, a
    // single pass at 0.75 of the way to it. There must be at least one key, which AddTrack sees
    // to.
    const float at = (time + track.lag) * float(loops ? count : count - 1), t = at - std::floor(at);
    const auto key = [&](int step)
    {
        const int i = int(at) + step;
        // The lag can carry a step past the last key: a loop wraps round, a single pass stays on
        // the end key.
        return track.keys[size_t(loops ? (i + count) % count : std::clamp(i, 0, count - 1))];
    };
    const float a = key(-1), b = key(0), c = key(1), d = key(2);
    // A Catmull-Rom cubic: it gives b at t = 0 and c at t = 1, with slopes taken from the
    // neighbours. Keys 0, 0, 10, 10 give 5 at t = 0.5.
    return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}

/// The figure at a moment of a clip.
class Posed
{
public:
    // A loop of 8 frames stops at 7/8, as the next frame would be the first again; a single pass
    // of 6 goes 0, 0.2 and so on to 1, so that its last key is shown.
    Posed(const Figure& figure, const ClipKind& clip, int frame, int direction)
        : figure(figure), clip(clip), time(float(frame) / float(clip.loops ? clip.frames : clip.frames - 1)),
          sides(figure.size > 2 ? 14 : 7)
    {
        const float c = std::cos(float(direction) * kTurn / 8), s = std::sin(float(direction) * kTurn / 8);
        const Vec up = Unit({-1, -1, 0}), right = Unit({1, -1, 0}); // on the screen
        // The root's axes on the ground: direction 0 faces up the screen with its left to the
        // screen's left, 2 faces right, 4 faces down.
        ground = {{}, up * c + right * s, up * s - right * c, {0, 0, 1}};
        for (const Figure::Shape& shape : figure.shapes) Add(shape);
    }

    Shot Render()
    {
        Shot shot;
        // Two pixels are left free at the low edges and about as many at the high ones. Bounds
        // from -10.4 to 12.7 give left = -13 and a width of 28.
        shot.left = int(std::floor(low.x)) - 2;
        shot.top = int(std::floor(low.y)) - 2;
        const Vec corner{float(shot.left), float(shot.top), 0};
        scene.width = int(high.x) - shot.left + 3;
        scene.height = int(high.y) - shot.top + 3;
        scene.view = [&](Vec p) { return Seen(p) - corner; };
        scene.ground = [&](float x, float y)
        {
            // Undoes Seen for points at height 0. At size 1 the ground point (1, 0) is seen at
            // (30, 15), which gives across = 1 and down = 1, and so (1, 0) again.
            const float across = (x + corner.x) / (40 * Scale()), down = (y + corner.y) / (20 * Scale());
            return Vec{(down + across) / 2, (down - across) / 2, 0};
        };
        if (figure.isLayer) scene.ground = nullptr;
        scene.shadowSize = std::max(scene.width, scene.height);
        scene.reach = 0.16f;
        scene.sky = scene.sky.Lit(1.35f); // so that a face in the shade can still be made out
        shot.image = solid.Render(scene);
        // Moves left and top along with the cut, so the feet stay where they were.
        shot.Trim();
        return shot;
    }

private:
    using Ring = std::vector<Vec>;

    float Scale() const { return kScale * figure.size; }
    // Looks down at 30 degrees, so a square on the ground is twice as wide as it is high; 48.99 is
    // 40 * sqrt(2) * cos(30 degrees). The third value is the depth in metres, growing towards the
    // viewer, and isn't scaled.
    Vec Seen(Vec p) const
    {
        return {(p.x - p.y) * 40 * Scale(), ((p.x + p.y) * 20 - p.z * 48.99f) * Scale(),
                (p.x + p.y) * 0.612f + p.z * 0.5f};
    }

    // The pose and the clip are added up, and a track that is missing counts as 0. The pose runs
    // on the clip's time too, so only a single key keeps it still.
    float Value(const std::string& joint, char axis) const
    {
        float sum = 0;
        for (const char* name : {"pose", clip.name})
            if (const auto tracks = figure.clips.find(name); tracks != figure.clips.end())
                if (const auto track = tracks->second.find({joint, axis}); track != tracks->second.end())
                    sum += ValueAt(track->second, time, clip.loops);
        return sum;
    }

    // Places the parents first and remembers each result, so joints may be described in any order,
    // but their parents must lead up to "root".
    const Place& PlaceOf(const std::string& name)
    {
        if (const auto known = places.find(name); known != places.end()) return known->second;
        if (name != "root" && !figure.joints.contains(name)) throw std::runtime_error("there is no joint " + name);
        Place place = name == "root" ? ground : PlaceOf(figure.joints.at(name).parent);
        const Vec shift{Value(name, 'x'), Value(name, 'y'), Value(name, 'z')};
        // The shift is along the parent's axes, as the joint's own turns come after it.
        place.at = place(name == "root" ? shift : figure.joints.at(name).at + shift);
        // The order matters: each turn works on axes that the one before has already moved.
        Turn(place.x, place.y, Value(name, 't'));
        Turn(place.y, place.z, Value(name, 'r'));
        Turn(place.x, place.z, Value(name, 'p'));
        return places[name] = place;
    }

    Ring Around(Vec centre, Vec one, Vec other, int corners = 0) const
    {
        Ring ring;
        if (corners == 0) corners = sides;
        for (int i = 0; i < corners; ++i)
        {
            // The half step puts four corners on the diagonals, which makes a box's sides parallel
            // to the axes.
            const float angle = (float(i) + 0.5f) * kTurn / float(corners);
            ring.push_back(centre + one * std::cos(angle) + other * std::sin(angle));
        }
        return ring;
    }

    /// The outlines over which a shape's skin is stretched.
    std::vector<Ring> Rings(const Figure::Shape& shape) const
    {
        const std::vector<float>& n = shape.numbers;
        const auto point = [&](size_t i) { return Vec{n.at(i), n.at(i + 1), n.at(i + 2)}; };
        std::vector<Ring> rings;
        if (shape.kind == "rod")
            for (size_t i = 0; i < n.size(); i += 4)
            {
                // From the neighbour before to the one after, so that a ring at a bend halves the
                // angle; at either end the point itself stands in for the missing neighbour.
                const Vec along = Unit(point(std::min(i + 4, n.size() - 4)) - point(i < 4 ? 0 : i - 4));
                // The helper axis must not lie along the rod, or the cross product would be close
                // to zero.
                const Vec one = Unit(Cross(along, std::abs(along.y) > 0.9f ? Vec{0, 0, 1} : Vec{0, 1, 0}));
                rings.push_back(Around(point(i), one * n.at(i + 3), Cross(along, one) * n.at(i + 3)));
            }
        else if (shape.kind == "trunk")
            for (size_t i = 0; i < n.size(); i += 3)
                rings.push_back(Around({0, 0, n[i]}, {n.at(i + 1), 0, 0}, {0, n.at(i + 2), 0}, sides + 3));
        else if (shape.kind == "ball")
            for (int i = 0, count = sides / 2 + 2; i < count; ++i)
            {
                // Stops short of both poles, so no ring shrinks to a point; the end rings are
                // closed by flat caps. With 7 sides there are 5 rings, the middle one at the
                // equator.
                const float angle = (float(i) + 0.3f) / (float(count) - 0.4f) * kTurn / 2;
                const Vec half = point(3), wide = half * std::sin(angle);
                // Half sizes are multiplied by sqrt(2) below, since a corner on the diagonal
                // reaches only 0.707 of its radius along each axis.
                rings.push_back(Around(point(0) + Vec{0, 0, half.z * std::cos(angle)}, {wide.x, 0, 0}, {0, wide.y, 0}));
            }
        else if (shape.kind == "box")
            for (const float z : {-n.at(5), n.at(5)})
                rings.push_back(Around(point(0) + Vec{0, 0, z}, {n[3] * 1.414f, 0, 0}, {0, n[4] * 1.414f, 0}, 4));
        else if (shape.kind == "hoop")
            for (const auto [in, y] : {std::pair{0, -1}, {0, 1}, {1, 1}, {1, -1}, {0, -1}})
            {
                const float radius = n.at(0) - 2 * float(in) * n.at(1);
                rings.push_back(Around({0, float(y) * n[1], 0}, {radius, 0, 0}, {0, 0, radius}, 14));
            }
        else
            throw std::runtime_error("there is no shape " + shape.kind);
        return rings;
    }

    void Add(const Figure::Shape& shape)
    {
        const auto named = figure.palette.find(shape.colour);
        const Material material{[](Vec, Vec, Colour tone) { return tone; },
                                named != figure.palette.end() ? named->second
                                                              : Rgb(uint32_t(std::stoul(shape.colour, nullptr, 16)))};
        const Place& place = PlaceOf(shape.joint);
        std::vector<Ring> rings = Rings(shape);
        for (Ring& ring : rings)
            for (Vec& p : ring)
            {
                // Mirrored before it is placed, so it is the shape that flips and not the joint.
                p = place({p.x, p.y * shape.side, p.z});
                // Follows the sun's line down to height 0, so the picture has room for the shadow
                // as well.
                for (const Vec seen : {Seen(p), Seen(p - scene.sun * (p.z / scene.sun.z))}) // and its shadow
                {
                    low = {std::min(low.x, seen.x), std::min(low.y, seen.y)};
                    high = {std::max(high.x, seen.x), std::max(high.y, seen.y)};
                }
            }
        // A shape without numbers may have no rings, and at() throws then.
        const size_t count = rings.at(0).size();
        for (size_t r = 1; r < rings.size(); ++r)
            for (size_t i = 0, next = count - 1; i < count; next = i++)
                solid.Quad(rings[r - 1][i], rings[r - 1][next], rings[r][next], rings[r][i], material);
        if (shape.kind == "hoop") return;
        for (const Ring* end : {&rings.front(), &rings.back()})
            for (size_t i = 2; i < count; ++i) solid.Triangle((*end)[0], (*end)[i - 1], (*end)[i], material);
    }

    const Figure& figure;
    const ClipKind& clip;
    const float time;
    const int sides; // of what is round
    Place ground;
    std::map<std::string, Place> places;
    Solid solid;
    Solid::Scene scene{0, 0, {}};
    Vec low, high; // pixels that it covers, from its feet
};
} // namespace

std::vector<Shot> Film(const Figure& figure)
try
{
    constexpr int towardsThePlayer = 4;
    std::vector<Shot> shots;
    const auto shoot = [&](const ClipKind& clip, int direction)
    {
        for (int frame = 0; frame < clip.frames; ++frame)
        {
            Shot& shot = shots.emplace_back(Posed(figure, clip, frame, direction).Render());
            shot.clip = clip.name;
            shot.direction = direction;
        }
    };
    if (figure.isPortrait)
    {
        // Relies on idle being the first of the kinds. It is shot even without idle tracks, and
        // then shows the pose alone.
        shoot(kClipKinds[0], towardsThePlayer);
        return shots;
    }
    for (const ClipKind& clip : kClipKinds)
        for (int direction = 0; direction < 8 && figure.clips.contains(clip.name); ++direction) shoot(clip, direction);
    return shots;
}
catch (const std::exception& failure)
{
    throw std::runtime_error(figure.name + ": " + failure.what());
}
