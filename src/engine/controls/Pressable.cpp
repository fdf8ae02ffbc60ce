/*
 * Turns pointer events and locks into the look of a control. The handlers only set the hovered and
 * pressed flags and then call ShowState, which chooses one look: locked goes before pressed,
 * pressed before hovered. A lock may come from the control itself or from any enabled group on its
 * object or above.
 */
#include "engine/controls/Pressable.h"

#include "engine/controls/CanvasGroup.h"
#include "engine/controls/Unheard.h"
#include "engine/controls/ZCImage.h"

bool Pressable::IsInteractable() const
{
    if (!interactable) return false;
    for (const SceneObject* object = &Object(); object; object = object->Parent())
        if (const auto* group = object->GetEnabled<CanvasGroup>(); group && !group->IsInteractable()) return false;
    return true;
}

void Pressable::SetInteractable(bool next)
{
    if (interactable == next) return;
    interactable = next;
    ShowState();
}

void Pressable::ShowState()
{
    const bool isLocked = !IsInteractable();
    // A lock ends a running press too, which also gives the scale back.
    if (isLocked) SetPressed(false);
    auto* graphic = (target ? *target : Object()).Get<Graphic>();
    if (!graphic) return;
    SpritePtr sprite;
    Colour tint;
    if (isLocked)
    {
        sprite = disabledSprite;
        tint = disabledTint;
    }
    else if (isPressed)
    {
        sprite = pressedSprite;
        tint = pressedTint;
    }
    else if (isHovered)
        tint = hoverTint;
    // A sprite replaces the tint; in the other states both are reset here.
    graphic->SetTint(sprite ? Colour() : tint);
    if (auto* image = dynamic_cast<ZCImage*>(graphic)) image->SetOverride(sprite);
}

void Pressable::SetPressed(bool next)
{
    if (isPressed == next) return;
    isPressed = next;
    if (pressedScale == 1) return;
    // Taken only when a press begins: the early return above keeps a second press from storing the
    // scaled size as the resting one.
    if (isPressed) restingScale = Object().Scale();
    Object().SetScale(isPressed ? restingScale * pressedScale : restingScale);
}

void Pressable::OnDisable()
{
    isHovered = false;
    SetPressed(false);
}

void Pressable::OnPointerDown(PointerEvent&)
{
    SetPressed(IsInteractable() && !Unheard::Is(Object()));
    ShowState();
}
void Pressable::OnPointerUp(PointerEvent&)
{
    SetPressed(false);
    ShowState();
}
void Pressable::OnPointerEnter(PointerEvent&)
{
    isHovered = !Unheard::Is(Object());
    ShowState();
}
void Pressable::OnPointerExit(PointerEvent&)
{
    isHovered = false;
    ShowState();
}
