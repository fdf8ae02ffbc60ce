/*
 * Turns a finger's drag into a vector that Direction reports. OnDrag measures the pull from the
 * middle of the background in radii, and SetInput stores it and moves the handle to match, so
 * picture and value change together. A release, or a disable while it is held, ends in LetGo,
 * which zeroes the vector before it calls OnUiPointerUp.
 */
#include "battle/control/VariableJoystick.h"

#include "common/Sprites.h"
#include "engine/controls/Canvas.h"
#include "ui/controls/IgnoreUiRaycast.h"

COMPONENT(VariableJoystick)

Vector2 VariableJoystick::Direction() const
{
    // Within 22.5 degrees of the other axis, this one counts for nothing.
    const float least = 0.38268343f * input.Length();
    // The limit is the sine of 22.5 degrees times the length: at full pull 0.3 becomes 0 and -0.5
    // becomes -1. A centred stick gives 0, as 0 <= 0.
    const auto snapped = [least](float value) { return std::abs(value) <= least ? 0 : std::copysign(1.0f, value); };
    return {SnapX ? snapped(input.x) : input.x, SnapY ? snapped(input.y) : input.y};
}

void VariableJoystick::OnStart()
{
    GetBackground().GetOrAdd<IgnoreUiRaycast>();
    // Has to come before SetMode, which moves a fixed background to the place stored here.
    SetBackgroundPos();
    SetMode(joystickType);
}

void VariableJoystick::SetMode(JoystickType type)
{
    joystickType = type;
    if (type != JoystickType::Fixed) return SetBackgroundTan(0);
    GetBackground().SetPosition(fixedPosition);
    GetBackground().SetActive(true);
}

SceneObject& VariableJoystick::GetBackground() const { return *Handle(Object().Find("Background")); }
void VariableJoystick::SetBackgroundPos() { fixedPosition = GetBackground().Position().Flat(); }

void VariableJoystick::SetBackgroundTan(float alpha)
{
    if (ZCImage* image = GetBackground().Get<ZCImage>()) ZCommonFunction::SpriteTransparency(*image, alpha);
}

void VariableJoystick::OnPointerDown(PointerEvent& event)
{
    // A spring back that is still running would pull the background away from the finger.
    if (backDo) std::exchange(backDo, std::nullopt)->Stop();
    if (joystickType != JoystickType::Fixed) SetBackgroundTan(1);
    isHeld = true;
    GetBackground().SetPosition(Canvas::ToLocal(Object(), event.position));
    SetInput({});
    CallIfSet(OnUiPointerDown);
}

void VariableJoystick::OnDrag(PointerEvent& event)
{
    SceneObject& background = GetBackground();
    const float radius = background.Area().width / 2;
    const Vector2 middle = background.Position().Flat();
    // With a radius of 100 and the finger 150 to the right, the pull is (1.5, 0). A dynamic
    // background with threshold 1 then follows by 50, and the input is cut to (1, 0).
    const Vector2 pull = (Canvas::ToLocal(Object(), event.position) - middle) / radius;
    if (joystickType == JoystickType::Dynamic && pull.Length() > moveThreshold)
        background.SetPosition(middle + pull.Normalized() * ((pull.Length() - moveThreshold) * radius));
    SetInput(pull.Length() > 1 ? pull.Normalized() : pull);
}

void VariableJoystick::OnPointerUp(PointerEvent&)
{
    if (joystickType != JoystickType::Fixed)
    {
        SetBackgroundTan(0.5f);
        backDo = ZTween::ZOMove(GetBackground(), fixedPosition).SetDuration(0.25f).SetEaseMode(PM_EaseOutBack);
    }
    LetGo();
}

void VariableJoystick::OnDisable()
{
    if (isHeld) LetGo(); // no release will come, and the hero would walk on
}

void VariableJoystick::LetGo()
{
    isHeld = false;
    SetInput({});
    CallIfSet(OnUiPointerUp);
}

void VariableJoystick::SetInput(Vector2 next)
{
    input = next;
    // At a background width of 200, HandleRange 1 and input (0.5, 0), the handle stands 50 right
    // of the middle.
    if (SceneObject* handle = Object().Find("Handle"))
        handle->SetPosition(input * (HandleRange * GetBackground().Area().width / 2));
}
