#pragma once

#include "common/ResourceType.h"
#include "engine/scene/SceneObject.h"
#include "ui/lists/ZCScrollRect.h"

#include <functional>
#include <string>

class BoxCollider;
class Camera;
class ZUniversalPanel;

/// Setting lists up, sizing and placing controls, and hooking handlers onto whole trees.
namespace ZCommonFunction
{
// ---- Lists and sizes
/// Lets the object find those below it whose names begin with `keyName`.
ZUniversalPanel& ChangeUniversal(SceneObject& object, std::string keyName);
/// `count` items, `group` in a line, beginning at line `selectgroup`; from the next frame on.
void ScrollRectInit(ZCScrollRect& list, int32_t count, int32_t group, ZCScrollRect::ScrollType type,
                    int32_t selectgroup, Owner owner, std::function<void(ZCScrollRect::ScrollItem&)> fill);
/// Puts the layouts on an object and below it in order now, not at the frame's end.
inline void ContentRebuildLayoutImmediate(SceneObject& object) { Layout::Rebuild(object); }
/// Makes a control as large as what shows below it, and gives that size; zero for what is no control.
Vector2 UpdateWrapBound(SceneObject& control);
/// Its width, and the height of its shown children together.
Vector2 ReCalculateRectHeight(const SceneObject& control);
/// Scrolls a list's content back to its start.
void UpdateContentStartPos(SceneObject& content);
/// Puts a pop-up over the world's `position` and raises it by offset.y, but not beyond the sides of `screen`.
void ResetDialogPos(SceneObject& dialog, const SceneObject& screen, const Vector3& position, Vector2 offset);

// ---- Handlers
/// For every button on the object and below it; `call` gets the button's name.
void AddClickEvent(SceneObject& object, Owner owner, const std::function<void(const std::string&)>& call);
void AddMapClickEvent(SceneObject& object, Owner owner, std::function<void(SceneObject&, PointerEvent&)> clicked);
/// What `mesh` does, under the name `key`, when a ResourceType or HeroAttributeState changes.
ResEventMesh& ResMeshAddAction(ResEventMesh& mesh, const std::string& key, auto figure, std::function<void()> action)
{
    return mesh.AddAction(key, KeyOf(figure), std::move(action));
}

// ---- Points. Between the scene and the windows: ZUniversalFunction.
/// A rectangle of the object's own space, in the world.
Rectangle GetRect(const Rectangle& box, const SceneObject& object);
Rectangle GetRect(const BoxCollider& box);
/// A pixel in a control's own space.
Vector2 ScreenPointToLocalPointInRectangle(const SceneObject& control, Vector2 pixel);
Vector2 World2UI(const SceneObject& control, const Camera& camera, Vector2 pixel);
} // namespace ZCommonFunction
