/*
 * Turns the pointer's place and button into hover and click on a unit in the world. SetInfo must
 * name the owner first; each OnUpdate then tests the box, reports a change in hover once, and
 * counts a click only when press and release both fall on the unit.
 */
#include "battle/looks/card/Picking.h"

#include "battle/looks/card/UnitCard.h"
#include "battle/units/Unit.h"
#include "engine/controls/Canvas.h"
#include "engine/input/Input.h"
#include "engine/Listeners.h"
#include "engine/scene/Collider.h"

COMPONENT(RaycetUnit)
COMPONENT(PlayerCollider2D)

void PlayerCollider2D::SetInfo(Unit& owner, RaycetUnit* mRay)
{
    Owner = &owner;
    mMouseSecletUnitObj = mRay;
    isHovered = isPressed = false;
}

void PlayerCollider2D::OnUpdate()
{
    if (!Owner) return;
    const bool isOver = IsUnderPointer();
    if (std::exchange(isHovered, isOver) != isOver && mMouseSecletUnitObj)
        CallIfSet(mMouseSecletUnitObj->SetHovering, isOver);
    if (Input::PointerDown()) isPressed = isOver;
    // A release clears the press wherever it happens.
    if (!Input::PointerUp() || !std::exchange(isPressed, false) || !isOver) return;

    // A window over the unit takes the click; the cards of units don't.
    const auto isCard = [](const SceneObject* control) { return control->Get<RaycetUnit>() != nullptr; };
    // With no control under the pointer all_of is true, so the click goes through.
    if (std::ranges::all_of(Canvas::FindAt(Input::PointerPosition()), isCard)) Owner->mUnitCard->ClickUnit();
}

/// Of several units at that place, only the nearest is.
bool PlayerCollider2D::IsUnderPointer() const
{
    const Camera* camera = Camera::Main();
    const Collider* box = Object().Get<Collider>();
    if (!camera || !box) return false;
    const Vector2 point = camera->ScreenToWorld(Input::PointerPosition());
    if (!box->ContainsWorld(point)) return false;
    // Colliders without a PlayerCollider2D are passed over and don't hide the unit.
    for (const Collider* found : Collider::FindAt(point))
        if (found->Object().Get<PlayerCollider2D>()) return found == box;
    return false;
}
