#pragma once

#include "engine/Geometry.h"
#include "engine/input/PointerEvent.h"
#include "framework/window/ButtonTracker.h"
#include "framework/ZUnitObject.h"

#include <string>
#include <vector>

class Graphic;
class SpriteRenderer;
class Pressable;

/// What a grey state covers. The flags combine.
enum GreyType : int32_t
{
    GT_None = 0,
    GT_Sprite = 16,      // sprites of the scene, not a window's graphics
    GT_ForbidButton = 32 // controls refuse clicks meanwhile; Refuse lets them say why
};
constexpr GreyType operator|(GreyType a, GreyType b)
{
    return static_cast<GreyType>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}

/// Shows its object and all below it as locked, without hues or darkened, and gives everything its own look back.
/// What is added below it later keeps its look.
class GreyItem final : public ZUnitObject
{
public:
    void PlayGray(GreyType type);
    void PlayDrak(const Colour& colour, GreyType type);
    void Clear() override;

private:
    enum class State
    {
        None,
        Dark,
        Grey
    };
    template <class T, class Own>
    struct Covered
    {
        Handle<T> thing;
        Own own{}; // its colour, or whether it took clicks
    };
    void Collect(GreyType type);
    void Play(State next, GreyType type, const Colour& colour);

    std::vector<Covered<Graphic, Colour>> graphics;
    std::vector<Covered<SpriteRenderer, Colour>> sprites;
    std::vector<Covered<Pressable, bool>> buttons;
    State state = State::None;
    GreyType type = GT_None;
    bool isCollected = false;
};

/// Why a control is switched off. A press says it, and the pointer shows it where the control has no own tooltip.
class LockReason final : public Component, public PressHandler, public ClickHandler, public TrackedButton
{
public:
    const std::string& Reason() const { return reason; } ///< none while it is on
    void SetReason(const std::string& next);

    void OnPointerDown(PointerEvent&) override { wasOff = !reason.empty(); }
    void OnPointerUp(PointerEvent&) override {}
    void OnPointerClick(PointerEvent&) override;
    bool IsTracked() const override { return !reason.empty(); }
    bool HasPress() const override { return false; }
    void OnHovering(bool isOver) override;
    void OnPress(float, bool) override {}

private:
    void ShowTooltip();

    std::string reason;
    bool isPointed = false, wasOff = false; // before the press, which may be what switches it off
};

namespace ZCommonFunction
{
/// Without hues, or back to normal.
void ChangeGreyR(SceneObject& object, bool isChange, GreyType type);
/// Darkened with a colour, or with grey.
void ChangeDColor(SceneObject& object, bool isChange, const Colour& colour, GreyType type);
void ChangeDrak(SceneObject& object, bool isChange, GreyType type);

/// Switches a control, or a row of them, off for as long as there is a reason why it can't be used: a text, or its key.
/// It names what lacks and where that comes from. This is the only way to switch one off: tests find any other.
///
///     ZCommonFunction::Refuse(F_GetButton.Object(), step ? "" : "满级");
void Refuse(SceneObject& control, const std::string& reason, decltype(&ChangeGreyR) changeLook = ChangeGreyR);
} // namespace ZCommonFunction
