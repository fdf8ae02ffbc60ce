/*
 * Moves the parent of the button zbt by as much as the pointer has moved since the last call,
 * measured in the space in which that parent is placed.
 */
#include "ui/drag/ZMovePanel.h"

#include "engine/controls/Canvas.h"
#include "engine/input/Input.h"

COMPONENT(ZMovePanel)

void ZMovePanel::OnStart()
{
    if (zbt) zbt->SetDrag(this, [this](bool isDragged, bool) { Follow(isDragged); });
}

void ZMovePanel::Follow(bool isDragged)
{
    SceneObject& moved = *zbt->Object().Parent();
    const Vector2 now = Canvas::ToLocal(*moved.Parent(), Input::PointerPosition());
    const Vector2 before = std::exchange(mousePos, now);
    // At the first call of a drag isdown is still false, so an old mousePos causes no jump.
    if (std::exchange(isdown, isDragged) && isDragged)
        moved.SetPosition((moved.Position() + Vector3(now - before)).Flat());
}
