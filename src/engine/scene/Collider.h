#pragma once

#include "engine/Geometry.h"
#include "engine/scene/Component.h"

#include <vector>

/// Lets fingers find an object of the scene.
class Collider : public Component
{
public:
    /// A point of the object's own space.
    virtual bool Contains(Vector2 point) const = 0;
    bool ContainsWorld(Vector2 point) const;

    /// What lies at a point of the world, the nearest (with the smallest z) first. Bit n of the mask: layer n.
    static std::vector<Collider*> FindAt(Vector2 point, int32_t layers = -1);

    void OnEnable() override;
    void OnDisable() override;

private:
    uint64_t number = 0; // in the list of the enabled ones
};

class BoxCollider final : public Collider
{
public:
    Vector2 offset; // of its centre
    Vector2 size;   // none: the box is that of the object's sprite

    MEMBERS(offset, size)

    /// In the object's own space.
    Rectangle Box() const;
    bool Contains(Vector2 point) const override { return Box().Contains(point); }
};

class PolygonCollider final : public Collider
{
public:
    std::vector<Vector2> points; // its corners in turn; none: what the object's sprite covers

    MEMBERS(points)

    bool Contains(Vector2 point) const override;
    /// Its corners in the object's own space: `points`, or a line around what the sprite covers now.
    std::vector<Vector2> Outline() const;
};
