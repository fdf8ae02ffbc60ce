/*
 * Finds which colliders lie under a point of the world. Enabled colliders enter themselves in a
 * shared list and leave it when disabled; FindAt goes through it, brings the point into each
 * object's own space and asks the collider's shape. Shapes without a size or corners of their own
 * fall back on the object's SpriteRenderer.
 */
#include "engine/scene/Collider.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/OrderedMap.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

COMPONENT(BoxCollider)
COMPONENT(PolygonCollider)

namespace
{
OrderedMap<uint64_t, Collider*> colliders; // the enabled ones
} // namespace

void Collider::OnEnable()
{
    static uint64_t last = 0;
    // Each enabling takes a new, higher number, so one that is enabled again doesn't get its old
    // place back.
    number = ++last;
    colliders[number] = this;
}
void Collider::OnDisable() { colliders.erase(number); }

bool Collider::ContainsWorld(Vector2 point) const { return Contains(Object().ToWorld().Inverse() * point); }

std::vector<Collider*> Collider::FindAt(Vector2 point, int32_t layers)
{
    std::vector<Collider*> found;
    // The mask 5 lets through layers 0 and 2, and -1 all of them; & 31 keeps the shift within the
    // mask's bits.
    for (const auto& [number, collider] : colliders)
        if (layers >> (collider->Object().layer & 31) & 1 && collider->ContainsWorld(point)) found.push_back(collider);
    std::stable_sort(found.begin(), found.end(), [](const Collider* a, const Collider* b)
                     { return a->Object().WorldPosition().z < b->Object().WorldPosition().z; });
    return found;
}

Rectangle BoxCollider::Box() const
{
    // Without a size and without a sprite the box is an empty one at the offset.
    const auto* picture = size == Vector2() ? Object().Get<SpriteRenderer>() : nullptr;
    if (!picture) return {offset.x - size.x / 2, offset.y - size.y / 2, size.x, size.y};
    const Rectangle area = picture->Area();
    return {offset.x + area.x, offset.y + area.y, area.width, area.height};
}

bool PolygonCollider::Contains(Vector2 point) const
{
    if (points.empty())
    {
        const auto* picture = Object().Get<SpriteRenderer>();
        return picture && picture->Covers(point);
    }
    bool inside = false;
    // Starts with the edge from the last corner to the first, which closes the shape.
    for (size_t i = 0, before = points.size() - 1; i < points.size(); before = i++)
    {
        const Vector2 a = points[i], b = points[before];
        // Counts the edges to the right of the point; an odd number means inside. For (1, 1) in a
        // square from 0 to 2, only the edge at x = 2 counts. Level edges fail the first test, so
        // the division is never by zero.
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return inside;
}

std::vector<Vector2> PolygonCollider::Outline() const
{
    const auto* picture = Object().Get<SpriteRenderer>();
    if (!points.empty() || !picture) return points;

    // In each band from its first covered place to its last: up the left side, and down the right one.
    constexpr int bands = 16, columns = 64;
    const Rectangle area = picture->Area();
    const Vector2 cell{area.width / columns, area.height / bands};
    const auto at = [&](float column, float band) { return area.Min() + Vector2{column * cell.x, band * cell.y}; };
    std::vector<Vector2> left, right;
    for (float band = 0; band < bands; ++band)
    {
        float first = 0, end = columns;
        while (first < end && !picture->Covers(at(first + 0.5f, band + 0.5f))) ++first;
        while (first < end && !picture->Covers(at(end - 0.5f, band + 0.5f))) --end;
        // A band where nothing is covered adds no corners; the outline runs straight across the
        // gap.
        if (first == end) continue;
        left.insert(left.end(), {at(first, band), at(first, band + 1)});
        right.insert(right.end(), {at(end, band), at(end, band + 1)});
    }
    left.insert(left.end(), right.rbegin(), right.rend());
    // Where neighbouring bands begin or end in the same column, the corner between them occurs
    // twice in a row.
    left.erase(std::unique(left.begin(), left.end()), left.end());
    return left;
}
