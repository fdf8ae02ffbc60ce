/*
 * Runs a button's clicks, cool-down, hovering and look. A click comes from the ZCButton and goes,
 * by nBtType, straight or through ClickClipEvnent to SendBtMessage, and from there to the handlers
 * in nBtEvent, who can read the reason in mClipType. Holding and dragging are left to a ZPressBt
 * that is added when first needed.
 */
#include "ui/controls/ZCommonBt.h"

#include "engine/controls/Unheard.h"
#include "engine/Failures.h"
#include "engine/input/PointerInput.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"
#include "ui/hover/HoveringHintManager.h"

COMPONENT(ZCommonBt)

namespace
{
const Colour inactiveText{0.5f, 0.5f, 0.5f, 1};

const Unheard unheardButtons(
    [](const SceneObject& control)
    {
        // What SetPress registers is kept in the ZPressBt and not in onPress, hence the last
        // check.
        const auto* button = control.Get<ZCommonBt>();
        return button && !button->nBtEvent.HasAny() && !button->HasPress() && !control.Get<ZPressBt>();
    });
} // namespace

void ZCommonBt::OnCreate()
{
    if (!nBt) nBt = Object().Get<ZCButton>();
    if (nText) mTextColor = nText->GetColour();
    if (!nBt) return;
    if (auto* graphic = nBt->Object().Get<Graphic>()) graphic->takesPointer = true;
    nBt->clicked.Add(this, [this] { nBtType == BT_CLIP ? ClickClipEvnent() : ClickBTEvent(); });
}

// ---- Clicks

void ZCommonBt::SendBtMessage(ClipType type)
{
    // Comes before the pause is checked, so a click that sends nothing still sounds. A failing
    // sound is reported and doesn't stop the message.
    if (!isCloseAudio && playSound) try
        {
            playSound(audioClip, "4/ButtonClick", audioClip ? 1 : 0.5f);
        }
        catch (const std::exception& failure)
        {
            Failures::Report(failure.what());
        }
    const double now = Time::RealSeconds();
    if (now < ClickCDTime) return;
    // After a message at 10 s with a timeCd of 0.25, all buttons are mute until 10.25.
    ClickCDTime = now + timeCd;
    mClipType = type;
    nBtEvent(this);
}

void ZCommonBt::ClickClipEvnent()
{
    // Set before the handler runs, since that may change it for this one cool-down.
    mNextCD = mCDTime;
    if (!nBtEvent.HasAny()) return;
    SendBtMessage(isCanClick ? CT_NORMAL : CT_DONCLICK);
    // A 0 must not reach CoolDown, which divides by it.
    if (isCanClick && mNextCD != 0) StartRoutine(CoolDown(mNextCD));
}

// With 2 seconds and frames of 0.1, the share falls by 0.05 a frame, so the loop ends after 20 of
// them.
Routine ZCommonBt::CoolDown(float seconds)
{
    isCanClick = false;
    isMastRest = false;
    ShowCoolDown(1);
    co_await NextFrame();
    float left = 1;
    do
    {
        left -= Time::DeltaSeconds() / seconds;
        ShowCoolDown(left);
        co_await NextFrame();
    } while (left > 0.01f && !isMastRest);
    // Freed before the message, so the handler finds the button ready.
    isCanClick = true;
    isMastRest = false;
    ShowCoolDown(0);
    SendBtMessage(CT_CDOVER);
}

void ZCommonBt::ShowCoolDown(float share)
{
    if (nClipImage) nClipImage->SetFillAmount(share);
}

void ZCommonBt::AutoClick()
{
    PointerEvent event;
    PointerInput::Deliver(&Object(), &ClickHandler::OnPointerClick, event);
    PointerInput::Deliver(&Object(), &SubmitHandler::OnSubmit);
}

// ---- Holding and dragging

void ZCommonBt::OnHovering(bool isOver)
{
    // With listeners, a repeated enter is dropped but a leave is passed on each time. Without any,
    // isHover stays as it was.
    if (!onHovering.HasAny() || (isOver && isHover)) return;
    isHover = isOver;
    onHovering(isOver);
}

/// Its window may close under a pointer that rests, and nothing would hide the tooltip: who has shown it may be gone.
void ZCommonBt::OnDisable()
{
    if (!isHover) return;
    OnHovering(false);
    HoveringHintManager::Instance().HidePrefab();
}

void ZCommonBt::HoverAgain()
{
    // Calls the listeners directly, as OnHovering would drop a second enter.
    if (isHover) onHovering(true);
}

void ZCommonBt::OnPress(float seconds, bool isPressed) { onPress(seconds, isPressed); }

ZPressBt& ZCommonBt::PressTracker()
{
    mPressBt = &Object().GetOrAdd<ZPressBt>();
    return *mPressBt;
}

void ZCommonBt::SetPress(float time, bool cycle, Owner owner, std::function<void(double, bool)> callback)
{
    PressTracker().SetCycle(cycle, time);
    mPressBt->CallAction.Set(std::move(owner), std::move(callback));
}

void ZCommonBt::SetDrag(Owner owner, std::function<void(bool, bool)> callback)
{
    PressTracker().DragCallAction.Set(std::move(owner), std::move(callback));
}

// ---- Looks

void ZCommonBt::SetIsActive(bool isActive)
{
    if (nBt) nBt->SetInteractable(isActive);
    // The colour read in OnCreate comes back, not one set since by SetTextColor.
    SetTextColor(isActive ? mTextColor : inactiveText);
    if (mPressBt) mPressBt->SetIsPress(isActive);
}

void ZCommonBt::SetTextColor(const Colour& colour)
{
    if (nText) nText->SetColour(colour);
}

void ZCommonBt::setSpriteName(std::string_view path)
{
    if (auto* image = nBt ? nBt->Object().Get<ZCImage>() : nullptr) image->SetSprite(Sprite::find(path));
}

void ZCommonBt::setName(std::string text)
{
    if (nText) nText->SetText(std::move(text));
}
