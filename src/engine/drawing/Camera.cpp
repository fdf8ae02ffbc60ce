/*
 * Maps between world units, shares of the view and pixels, and paints the view into a texture when
 * there is one. The mapping rests on Pixels, the camera's part of its target or of the screen:
 * size fixes the height in world units, and the width follows from the aspect. Enabled cameras
 * stand in one shared list, which InOrder and Main read.
 */
#include "engine/drawing/Camera.h"

#include "engine/drawing/SceneRenderer.h"
#include "engine/painting/Painter.h"
#include "engine/Platform.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

COMPONENT(Camera)

namespace
{
std::vector<Camera*> cameras; // the enabled ones
}

Rectangle Camera::Pixels() const
{
    const Vector2Int screen =
        targetTexture ? Vector2Int{targetTexture->width, targetTexture->height} : Platform::Get().screen;
    const float width = static_cast<float>(screen.x), height = static_cast<float>(screen.y);
    return {viewport.x * width, viewport.y * height, viewport.width * width, viewport.height * height};
}

Matrix Camera::ToScreen() const
{
    const Rectangle pixels = Pixels();
    const Vector2 centre = pixels.Centre();
    const Vector3 place = Object().WorldPosition();
    const float scale = pixels.height / (2 * size);
    // The camera's own place lands in the centre of its pixels. With a size of 5 and 1000 pixels
    // of height the scale is 100, so a point 2 units to the right appears 200 pixels right of the
    // centre.
    return {scale, 0, 0, scale, centre.x - place.x * scale, centre.y - place.y * scale};
}

Vector2 Camera::WorldToViewport(const Vector3& world) const
{
    const Rectangle view = View();
    return {(world.x - view.x) / view.width, (world.y - view.y) / view.height};
}

Vector2 Camera::ViewportToWorld(Vector2 share) const
{
    const Rectangle view = View();
    return {view.x + share.x * view.width, view.y + share.y * view.height};
}

float Camera::Aspect() const
{
    const Rectangle pixels = Pixels();
    return pixels.width / pixels.height;
}

Rectangle Camera::View() const
{
    const Vector3 place = Object().WorldPosition();
    const float half = size * Aspect();
    // With a size of 5 and an aspect of 2 it sees 20 by 10 units.
    return {place.x - half, place.y - size, 2 * half, 2 * size};
}

std::vector<Camera*> Camera::InOrder()
{
    std::vector<Camera*> ordered = cameras;
    // Stable, so that cameras of equal order stay in the order in which they were enabled.
    std::stable_sort(ordered.begin(), ordered.end(),
                     [](const Camera* a, const Camera* b) { return a->order < b->order; });
    return ordered;
}

Camera* Camera::Main()
{
    for (Camera* camera : cameras)
        if (camera->isMain) return camera;
    return nullptr;
}

void Camera::Render() const
{
    if (!targetTexture) throw std::logic_error("the camera has no texture to draw into");
    DrawList list;
    // The size of the whole texture, not of the viewport, as Pixels counts from the texture's
    // corner.
    list.Reset({static_cast<float>(targetTexture->width), static_cast<float>(targetTexture->height)});
    SceneRenderer::DrawView(list, *this);
    targetTexture->Pixels() = std::move(Paint(list, {targetTexture->width, targetTexture->height}).Pixels());
    ++targetTexture->version;
}

void Camera::OnLateUpdate()
{
    if (targetTexture) Render();
}

void Camera::OnEnable() { cameras.push_back(this); }
void Camera::OnDisable() { std::erase(cameras, this); }
