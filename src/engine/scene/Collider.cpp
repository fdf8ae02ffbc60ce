#include "engine/scene/Collider.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

COMPONENT(BoxCollider)
COMPONENT(PolygonCollider)

namespace
{
std::vector<Collider*> colliders; // the enabled ones
} // namespace

void Collider::OnEnable() { colliders.push_back(this); }
void Collider::OnDisable() { std::erase(colliders, this); }

bool Collider::ContainsWorld(Vector2 point) const { return Contains(Object().ToWorld().Inverse() * point); }

std::vector<Collider*> Collider::FindAt(Vector2 point, int32_t layers)
{
    std::vector<Collider*> found;
    for (Collider* collider : colliders)
        if (layers >> (collider->Object().layer & 31) & 1 && collider->ContainsWorld(point)) found.push_back(collider);
    std::stable_sort(found.begin(), found.end(),
                     [](const Collider* a, const Collider* b)
                     { return a->Object().WorldPosition().z < b->Object().WorldPosition().z; });
    return found;
}

Rectangle BoxCollider::Box() const
{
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
    for (size_t i = 0, before = points.size() - 1; i < points.size(); before = i++)
    {
        const Vector2 a = points[i], b = points[before];
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return inside;
}
