/*
 * Turns presses and drags along a line into a slider's number or a scroll bar's position.
 * HandleControl computes the share under the pointer and hands the handle's wanted start to
 * MoveTo; the subclass makes a value of it, stores it, moves the handle with Cover and tells its
 * listeners.
 */
#include "engine/controls/ZCSlider.h"

#include "engine/controls/Canvas.h"
#include "engine/controls/ZCImage.h"

#include <algorithm>
#include <cmath>

COMPONENT(ZCSlider)
COMPONENT(ZCScrollBar)

// ---- The handle

float HandleControl::ShareAt(const PointerEvent& event) const
{
    const SceneObject& line = handle && handle->Parent() ? *handle->Parent() : Object();
    const Rectangle area = line.Area();
    const float share = (Along(Direction(), Canvas::ToLocal(line, event.position)) - Along(Direction(), area.Min())) /
                        std::max(1.0f, Along(Direction(), area.Size()));
    return reversed ? 1 - share : share;
}

void HandleControl::OnPointerDown(PointerEvent& event)
{
    Pressable::OnPointerDown(event);
    if (!IsInteractable()) return;
    const bool onHandle = handle && Canvas::AreaOnScreen(*handle).Contains(event.position);
    // A handle that is caught keeps its distance to the finger. Pressed beside it, its middle
    // comes there: length 0.2 at share 0.5 starts at 0.4.
    grip = onHandle ? ShareAt(event) - Start() : Length() / 2;
    if (!onHandle) MoveTo(ShareAt(event) - grip);
}

void HandleControl::OnDrag(PointerEvent& event)
{
    if (IsInteractable()) MoveTo(ShareAt(event) - grip);
}

void HandleControl::Cover(const Handle<SceneObject>& object, float from, float to) const
{
    if (!object || !object->Rect()) return;
    RectTransform rect = *object->Rect();
    // Reversed, 0.2 to 0.5 becomes 0.5 to 0.8.
    Along(Direction(), rect.anchorMin) = reversed ? 1 - to : from;
    Along(Direction(), rect.anchorMax) = reversed ? 1 - from : to;
    object->SetRect(rect);
}

// ---- A number

float ZCSlider::Share() const { return maxValue > minValue ? (value - minValue) / (maxValue - minValue) : 0; }

float ZCSlider::Fitting(float number) const
{
    // clamp needs ordered bounds, hence the max.
    return std::clamp(wholeNumbers ? std::round(number) : number, minValue, std::max(minValue, maxValue));
}

void ZCSlider::SetValue(float next)
{
    next = Fitting(next);
    if (value == next) return;
    value = next;
    Show();
    changed(value);
}

void ZCSlider::SetRange(float least, float most)
{
    minValue = least;
    maxValue = most;
    SetValue(value);
    // SetValue returns early for an unchanged number, though its share may differ in the new
    // range.
    Show();
}

void ZCSlider::MoveTo(float start) { SetValue(minValue + start * (maxValue - minValue)); }

void ZCSlider::Show()
{
    Cover(handle, Share(), Share());
    auto* image = fill ? fill->Get<ZCImage>() : nullptr;
    if (image && image->Style().type == ImageType::Filled)
        image->SetFillAmount(Share());
    else
        Cover(fill, 0, Share());
}

// ---- A part in view

void ZCScrollBar::SetValue(float next)
{
    next = std::clamp(next, 0.0f, 1.0f);
    if (value == next) return;
    value = next;
    Show();
    changed(value);
}

void ZCScrollBar::SetSize(float next)
{
    size = std::clamp(next, 0.0f, 1.0f);
    Show();
}

// The inverse of Start: with size 0.2 a start of 0.4 gives 0.5. At size 1 there is no room to
// move.
void ZCScrollBar::MoveTo(float start) { SetValue(size < 1 ? start / (1 - size) : 0); }
void ZCScrollBar::Show() { Cover(handle, Start(), Start() + size); }
