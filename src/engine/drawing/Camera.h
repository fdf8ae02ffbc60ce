#pragma once

#include "engine/drawing/Texture.h"
#include "engine/Geometry.h"
#include "engine/scene/Component.h"

#include <vector>

/// Shows the part of the scene around it on the screen, without perspective.
class Camera final : public Component
{
public:
    float size = 5;                 // half the height of what it sees, in world units
    Rectangle viewport{0, 0, 1, 1}; // where on the screen, in shares of it
    int32_t cullingMask = -1;       // bit n: objects of layer n are shown
    bool isMain = false;            // the scene's own camera, not that of the windows
    int32_t order = 0;              // of two cameras, the higher one draws over the other
    MEMBERS(size, viewport, cullingMask, isMain, order)

    /// With one, it draws there instead of on the screen, at the end of every frame while it is enabled. That is
    /// painted by the processor: for small pictures and a few frames.
    std::shared_ptr<Texture> targetTexture;
    /// Draws what it sees of the scene into its target now, enabled or not. Throws when it has none.
    void Render() const;

    /// Turns world positions into screen pixels.
    Matrix ToScreen() const;
    Vector2 WorldToScreen(const Vector3& world) const { return ToScreen() * world.Flat(); }
    Vector2 ScreenToWorld(Vector2 pixel) const { return ToScreen().Inverse() * pixel; }
    /// (0, 0) is the lower left corner of what it sees, (1, 1) the upper right one.
    Vector2 WorldToViewport(const Vector3& world) const;
    Vector2 ViewportToWorld(Vector2 share) const;
    /// Width by height of what it sees.
    float Aspect() const;
    /// What it sees, in world units.
    Rectangle View() const;

    bool Shows(int layer) const { return (static_cast<uint32_t>(cullingMask) >> (layer & 31)) & 1; }

    /// Its part of the screen or of its target, in pixels.
    Rectangle Pixels() const;

    /// The enabled cameras as they draw.
    static std::vector<Camera*> InOrder();
    /// The enabled camera that shows the scene, or none.
    static Camera* Main();
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
};
