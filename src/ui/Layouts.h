#pragma once

#include "common/ResourceType.h"
#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"
#include "ui/controls/UIEvent.h"
#include "ui/lists/ZCScrollRect.h"

#include <functional>
#include <string>
#include <string_view>

/// Places and children of controls and other objects. Layouts follow their content by themselves; Layout::Rebuild does
/// it at once for who needs the new sizes.
namespace ZCommonFunction
{
// ---- Lists. Panels declare theirs as members: ui/lists/List.h
/// The object as a list's item whose children are found by their names.
ZUniversalPanel& ChangeUniversal(SceneObject& item, std::string keyName = "S_");
void ScrollRectInit(ZCScrollRect& list, int32_t count, int32_t perLine, ZCScrollRect::ScrollType mode,
                    int32_t startGroup, Owner owner, std::function<void(ZCScrollRect::ScrollItem&)> callback);

// ---- Sizes
inline void ContentRebuildLayoutImmediate(SceneObject& object) { Layout::Rebuild(object); }
/// Gives the object the size of all that shows below it.
Vector2 UpdateWrapBound(SceneObject& object);
/// Its width, and the heights of its shown children together.
Vector2 ReCalculateRectHeight(const SceneObject& object);
/// Scrolls a content back to its beginning.
void UpdateContentStartPos(SceneObject& content);

// ---- Places
/// Puts a pop-up beside the point's x, raises it by the offset's y, and keeps it within the screen's width.
void ResetDialogPos(SceneObject& dialog, const SceneObject& screen, const Vector3& position, Vector2 offset);
/// The box in the world; turned objects keep it upright.
Rectangle GetRect(const BoxCollider& box);
/// A pixel in a control's own space.
Vector2 ScreenPointToLocalPointInRectangle(const SceneObject& control, Vector2 pixel);
/// Takes over turn, place and size in the world.
void CopyInfo(SceneObject& object, const SceneObject& from);
void NormalTransform(SceneObject& object);

// ---- Children
/// What marks of the map's cells hang under; made when first asked for.
SceneObject& TileBgTransform(SceneObject& parent);
SceneObject& NewTileBgTransform(SceneObject& parent);
/// A child of that name, else the first object below with it; none without one.
SceneObject* FindChildName(const SceneObject& parent, std::string_view childName);
SceneObject& AddChild(SceneObject* parent);
void DestroyChildren(SceneObject& parent);
inline void ClearAllChildren(SceneObject& parent) { DestroyChildren(parent); }

// ---- Handlers
/// Every button below the object reports its name, too.
void AddClickEvent(const SceneObject& object, const Owner& owner, const std::function<void(const std::string&)>& call);
void AddMapClickEvent(SceneObject& object, Owner owner, UIEvent::PointerEventDelegate call);
/// What `mesh` does, under the name `key`, when a ResourceType or HeroAttributeState changes.
ResEventMesh& ResMeshAddAction(ResEventMesh& mesh, const std::string& key, auto figure, std::function<void()> action)
{
    return mesh.AddAction(key, KeyOf(figure), std::move(action));
}
} // namespace ZCommonFunction

namespace UIUtil
{
/// Whether the pointer is over a window's control.
bool IsTouchedUI();
/// Puts all below the object on a render layer; it keeps its own.
void SetChildLayer(SceneObject& object, int32_t layer);
} // namespace UIUtil
