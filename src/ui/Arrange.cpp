/*
 * Sets up lists, fits controls to their content, places pop-ups and turns points and rectangles
 * from one space into another. Sizes change by altering a copy of a control's RectTransform and
 * setting it back. UpdateWrapBound() has Enclose() walk the tree below a control and gather its
 * extent in the control's own space.
 */
#include "ui/Arrange.h"

#include "engine/controls/Canvas.h"
#include "engine/controls/ZCButton.h"
#include "engine/scene/Collider.h"
#include "framework/window/ZCUniversalPanel.h"
#include "ui/controls/UIEvent.h"

namespace ZCommonFunction
{
namespace
{
/// Widens `low` and `high` to hold the controls that show below `object`, in the space that `toOwn` leads to.
void Enclose(const SceneObject& object, const Matrix& toOwn, Vector2& low, Vector2& high)
{
    for (const SceneObject* child : object.Children())
    {
        // A child that is hidden or is no control drops out with everything below it, as the
        // recursion comes after this.
        if (!child->IsActiveSelf() || !child->Rect()) continue;
        // From the child's space to the world, then into that of the control being measured.
        const Rectangle area = (toOwn * child->ToWorld()).Around(child->Area());
        low = {std::min(low.x, area.x), std::min(low.y, area.y)};
        high = {std::max(high.x, area.Max().x), std::max(high.y, area.Max().y)};
        Enclose(*child, toOwn, low, high);
    }
}

void SetSize(SceneObject& control, Vector2 size)
{
    RectTransform rect = *control.Rect();
    rect.SetSizeDelta(size);
    control.SetRect(rect);
}
} // namespace

ZUniversalPanel& ChangeUniversal(SceneObject& object, std::string keyName)
{
    auto& panel = object.GetOrAdd<ZUniversalPanel>();
    panel.ApplyData(std::move(keyName));
    return panel;
}

void ScrollRectInit(ZCScrollRect& list, int32_t count, int32_t group, ZCScrollRect::ScrollType type,
                    int32_t selectgroup, Owner owner, std::function<void(ZCScrollRect::ScrollItem&)> fill)
{
    list.UpdateEvent.Set(std::move(owner), std::move(fill));
    list.SetMode(type).SetGroup(group).SetCount(count, selectgroup);
}

Vector2 UpdateWrapBound(SceneObject& control)
{
    if (!control.Rect()) return {};
    // Shrunk to nothing first, or the old size would be measured too and the control could never
    // get smaller. Its own point still counts: from 0,0 a child between 10,-40 and 60,-10 gives 60
    // by 40.
    SetSize(control, {});
    Vector2 low = control.Area().Min(), high = control.Area().Max();
    Enclose(control, control.ToWorld().Inverse(), low, high);
    SetSize(control, high - low);
    return high - low;
}

Vector2 ReCalculateRectHeight(const SceneObject& control)
{
    Vector2 size{control.Area().width, 0};
    for (const SceneObject* child : control.Children())
        if (child->IsActive()) size.y += child->Area().height;
    return size;
}

void UpdateContentStartPos(SceneObject& content)
{
    const Vector3 place = content.Position();
    content.SetPosition({place.x, 0, place.z});
}

void ResetDialogPos(SceneObject& dialog, const SceneObject& screen, const Vector3& position, Vector2 offset)
{
    const Vector3 before = dialog.WorldPosition();
    dialog.SetWorldPosition({position.x + offset.x, before.y + offset.y, before.z});
    // A screen 1920 wide and a dialog of 400 let the local x run from -760 to 760. It is read only
    // after the world position is set, as it follows from that.
    const float reach = (screen.Area().width - dialog.Area().width) / 2;
    Vector3 place = dialog.Position();
    place.x = place.x > reach ? reach : std::max(place.x, -reach);
    dialog.SetPosition(place);
}

void AddClickEvent(SceneObject& object, Owner owner, const std::function<void(const std::string&)>& call)
{
    // The handlers hold copies of `call`, which is only a reference here. The name is read at the
    // click, so a later renaming counts.
    for (ZCButton* button : object.GetAll<ZCButton>())
        button->clicked.Add(owner, [call, button] { call(button->Object().Name()); });
}

void AddMapClickEvent(SceneObject& object, Owner owner, std::function<void(SceneObject&, PointerEvent&)> clicked)
{
    UIEvent::GetListener(object).onPointerClick.Add(std::move(owner), std::move(clicked));
}

Rectangle GetRect(const Rectangle& box, const SceneObject& object)
{
    const Matrix& toWorld = object.ToWorld();
    // Taking off the mapped origin leaves a size without the object's place: scaled by 2 and moved
    // by 100, 30 becomes 160 - 100 = 60.
    const Vector2 size = toWorld * box.Size() - toWorld * Vector2{}, corner = toWorld * box.Centre() - size / 2;
    return {corner.x, corner.y, size.x, size.y};
}

Rectangle GetRect(const BoxCollider& box) { return GetRect(box.Box(), box.Object()); }

Vector2 ScreenPointToLocalPointInRectangle(const SceneObject& control, Vector2 pixel)
{
    return Canvas::ToLocal(control, pixel);
}

Vector2 World2UI(const SceneObject& control, const Camera& camera, Vector2 pixel)
{
    return control.ToWorld().Inverse() * camera.ScreenToWorld(pixel);
}
} // namespace ZCommonFunction
