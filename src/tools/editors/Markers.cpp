/*
 * Draws red closed outlines as children of a marked object, when that object starts. They are
 * created in any case, and the setting build.editor decides only whether they are active.
 */
#include "tools/editors/Markers.h"

#include "common/map/MapCommonMethod.h"
#include "engine/drawing/LineRenderer.h"
#include "engine/files/Settings.h"
#include "engine/scene/SceneObject.h"

#include <numbers>

COMPONENT(DebugColor)
COMPONENT(TilieMapAPI)

namespace
{
SceneObject& Outline(SceneObject& parent, std::vector<Vector2> corners)
{
    auto& line = SceneObject::Create("Marker", &parent).Add<LineRenderer>();
    line.colour = {1, 0, 0, 1};
    line.loop = true;
    line.sortingOrder = 100;
    line.SetPoints(std::move(corners));
    line.Object().SetActive(Settings::Flag("build.editor"));
    return line.Object();
}

std::vector<Vector2> Circle(float radius)
{
    std::vector<Vector2> points;
    // Steps of an eighth of pi give 16 points, the last at about 5.89. The limit lies just below a
    // full turn, so the first point is not repeated; the loop closes the ring.
    for (float angle = 0; angle < 6.2f; angle += std::numbers::pi_v<float> / 8)
        points.push_back(Vector2{std::cos(angle), std::sin(angle)} * radius);
    return points;
}
} // namespace

void DebugColor::OnStart() { Outline(Object(), Circle(0.1f)); }

void TilieMapAPI::OnStart()
{
    using Map = MapCommonMethod;
    DebugColor::OnStart();
    // Moves the ring from the parent's place to the world's origin. The bounds below need the
    // same, since their corners are world coordinates.
    Outline(Object(), Circle(0.2f)).SetWorldPosition({});
    Outline(Object(), {{Map::minX, Map::minY}, {Map::minX, Map::maxY}, {Map::maxX, Map::maxY}, {Map::maxX, Map::minY}})
        .SetWorldPosition({});
}
