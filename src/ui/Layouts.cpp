/*
 * Measures, places and copies scene objects, finds or makes their children, and hooks click
 * handlers onto them. Sizes are gathered from the bottom up: ContentBounds() joins each shown
 * child with its own content and carries the result into the parent's space, and UpdateWrapBound()
 * gives the object that size. Functions that change a RectTransform work on a copy and set it
 * back. The rest act directly on the objects passed in and keep no state of their own.
 */
#include "ui/Layouts.h"

#include "engine/controls/Canvas.h"
#include "engine/controls/ZCButton.h"
#include "engine/input/PointerInput.h"

#include <algorithm>

namespace ZCommonFunction
{
namespace
{
// Looks at direct children only, and the first of that name wins. A created one bears the name, so
// the next call finds it instead of making another.
SceneObject& ChildNamed(SceneObject& parent, const char* name)
{
    for (SceneObject* child : parent.Children())
        if (child->Name() == name) return *child;
    return SceneObject::Create(name, &parent);
}

/// The smallest rectangle around both; one without size doesn't count.
Rectangle Join(const Rectangle& a, const Rectangle& b)
{
    // ContentBounds() starts with an empty rectangle; this lets the first child replace it rather
    // than be joined to it.
    if (a.width <= 0 && a.height <= 0) return b;
    const Vector2 low{std::min(a.x, b.x), std::min(a.y, b.y)};
    const Vector2 high{std::max(a.Max().x, b.Max().x), std::max(a.Max().y, b.Max().y)};
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

/// Of all that shows below the object, in its own space.
Rectangle ContentBounds(const SceneObject& object)
{
    Rectangle bounds;
    for (const SceneObject* child : object.Children())
    {
        if (!child->IsActive()) continue;
        // Built from the child's local values, so the parent's own turn and scale stay out of the
        // result. The child's area and its content are both in the child's space and can be joined
        // before they are carried over together.
        const Matrix place = Matrix::Of(child->Position().Flat(), child->Rotation(), child->Scale());
        bounds = Join(bounds, place.Around(Join(child->Area(), ContentBounds(*child))));
    }
    return bounds;
}

void SetSize(SceneObject& object, Vector2 size)
{
    RectTransform rect = *object.Rect();
    // The size delta is not the size when anchors stretch the object, so only the difference is
    // added: a delta of -20 at a width of 180, with 100 wanted, becomes -100.
    rect.SetSizeDelta(rect.SizeDelta() + size - object.Area().Size());
    object.SetRect(rect);
}
} // namespace

ZUniversalPanel& ChangeUniversal(SceneObject& item, std::string keyName)
{
    auto& panel = item.GetOrAdd<ZUniversalPanel>();
    panel.ApplyData(std::move(keyName));
    return panel;
}

void ScrollRectInit(ZCScrollRect& list, int32_t count, int32_t perLine, ZCScrollRect::ScrollType mode,
                    int32_t startGroup, Owner owner, std::function<void(ZCScrollRect::ScrollItem&)> callback)
{
    list.UpdateEvent.Set(std::move(owner), std::move(callback));
    list.SetMode(mode).SetGroup(perLine).SetCount(count, startGroup);
}

// ---- Sizes

Vector2 UpdateWrapBound(SceneObject& object)
{
    if (!object.Rect()) return {};
    // Measured at size zero, so that children which stretch with the object don't bring its old
    // size back in.
    SetSize(object, {});
    const Vector2 size = ContentBounds(object).Size();
    SetSize(object, size);
    return size;
}

Vector2 ReCalculateRectHeight(const SceneObject& object)
{
    Vector2 size{object.Area().width, 0};
    for (const SceneObject* child : object.Children())
        if (child->IsActive()) size.y += child->Area().height;
    return size;
}

void UpdateContentStartPos(SceneObject& content)
{
    // The content must be a control, as its RectTransform is needed. Only the y changes; a
    // sideways offset stays.
    RectTransform rect = *content.Rect();
    rect.SetAnchoredPosition({rect.AnchoredPosition().x, 0});
    content.SetRect(rect);
}

// ---- Places

void ResetDialogPos(SceneObject& dialog, const SceneObject& screen, const Vector3& position, Vector2 offset)
{
    const Vector3 now = dialog.WorldPosition();
    dialog.SetWorldPosition({position.x + offset.x, now.y + offset.y, now.z});
    Vector3 place = dialog.Position();
    // Half the screen less half the dialog: 1920 and 400 give an edge of 760. The limits apply to
    // the local x, which is read after the move in the world.
    const float half = dialog.Area().width / 2, edge = screen.Area().width / 2 - half, wanted = place.x;
    if (wanted < -edge) place.x = -edge;
    if (wanted > edge) place.x = edge;
    dialog.SetPosition(place);
}

Rectangle GetRect(const BoxCollider& box) { return box.Object().ToWorld().Around(box.Box()); }

Vector2 ScreenPointToLocalPointInRectangle(const SceneObject& control, Vector2 pixel)
{
    return Canvas::ToLocal(control, pixel);
}

void CopyInfo(SceneObject& object, const SceneObject& from)
{
    // The angle of the matrix's x axis in degrees: xx = 0 and xy = 1 give 90.
    const auto turn = [](const Matrix& place) { return std::atan2(place.xy, place.xx) * 180 / 3.14159265f; };
    // The lengths of the two axes, which are the scale in the world whatever the turn.
    const auto size = [](const Matrix& place)
    { return Vector2{std::hypot(place.xx, place.xy), std::hypot(place.yx, place.yy)}; };
    const Matrix& wanted = from.ToWorld();
    // Only the difference in the world is added to the local turn, since the parents supply the
    // rest: local 10, world 40 and 90 wanted give 60.
    object.SetRotation(object.Rotation() + turn(wanted) - turn(object.ToWorld()));
    object.SetWorldPosition(from.WorldPosition());
    // Measured after the turn, because below an unevenly scaled parent the size in the world
    // depends on it. A local scale of 2 that shows as 4 becomes 3 when 6 is wanted.
    const Vector2 goal = size(wanted), now = size(object.ToWorld());
    object.SetScale({object.Scale().x * goal.x / now.x, object.Scale().y * goal.y / now.y});
}

void NormalTransform(SceneObject& object)
{
    object.SetPosition({});
    object.SetRotation(0);
    object.SetScale({1, 1});
}

// ---- Children

SceneObject& TileBgTransform(SceneObject& parent) { return ChildNamed(parent, "Tile"); }
SceneObject& NewTileBgTransform(SceneObject& parent) { return ChildNamed(parent, "NewTile"); }

SceneObject* FindChildName(const SceneObject& parent, std::string_view childName)
{
    // Direct children go first, so that one of the same name deeper in the tree can't win over
    // them.
    for (SceneObject* child : parent.Children())
        if (child->Name() == childName) return child;
    return parent.Find(childName);
}

SceneObject& AddChild(SceneObject* parent)
{
    SceneObject& child = SceneObject::Create("GameObject", parent);
    // Without a parent the new object keeps the layer it was made with.
    if (parent) child.layer = parent->layer;
    return child;
}

void DestroyChildren(SceneObject& parent)
{
    for (SceneObject* child : parent.Children()) child->Destroy();
}

// ---- Clicks

void AddClickEvent(const SceneObject& object, const Owner& owner, const std::function<void(const std::string&)>& call)
{
    // `call` is captured by copy because the handlers outlive this function.
    for (ZCButton* button : object.GetAll<ZCButton>())
        button->clicked.Add(owner, [button, call] { call(button->Object().Name()); });
}

void AddMapClickEvent(SceneObject& object, Owner owner, UIEvent::PointerEventDelegate call)
{
    UIEvent::GetListener(object).onPointerClick.Add(std::move(owner), std::move(call));
}
} // namespace ZCommonFunction

bool UIUtil::IsTouchedUI() { return PointerInput::IsOverControl(); }

void UIUtil::SetChildLayer(SceneObject& object, int32_t layer)
{
    // Hidden children are included, so they are on the right layer when they are shown later.
    for (SceneObject* child : object.Children())
    {
        child->layer = layer;
        SetChildLayer(*child, layer);
    }
}
