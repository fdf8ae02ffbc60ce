#pragma once

#include "engine/Args.h"
#include "engine/controls/ZCButton.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "engine/scene/AudioSource.h"
#include "framework/window/ButtonTracker.h"
#include "framework/ZUnitObject.h"
#include "ui/controls/ZPressBt.h"

#include <functional>
#include <string>
#include <string_view>

enum FButtonType : int32_t
{
    BT_NORMAL,
    BT_CLIP // cools down after a click
};

/// Why a button calls its handler.
enum ClipType : int32_t
{
    CT_NORMAL,
    CT_DONCLICK, // clicked while it cools down
    CT_CDOVER    // it has cooled down
};

/// The button of all panels: one click, one call of the handler, with a sound and a pause that all buttons share.
class ZCommonBt final : public ZUnitObject, public TrackedButton
{
public:
    // ---- Set by the template
    FButtonType nBtType = BT_NORMAL;
    Handle<ZCButton> nBt; // none: the one on its own object
    Handle<ZCText> nText;
    Handle<ZCImage> nClipImage; // its fill shows how much of the cool-down is left
    float mCDTime = 2;          // seconds to cool down
    float timeCd = 0.25f;       // seconds without messages of any button after a click of this one
    bool isCloseAudio = false;
    MEMBERS(nBtType, nBt, nText, nClipImage, mCDTime, timeCd, isCloseAudio)

    // ---- Set by the panel
    Listeners<ZCommonBt*> nBtEvent{this};
    Arg nCallData;                        // whatever the handler needs to know
    AudioClipPtr audioClip;               // instead of the usual click
    Listeners<bool> onHovering{this};     // whether the pointer is over it
    Listeners<float, bool> onPress{this}; // the seconds so far, and whether it is still pressed

    // ---- While the handler runs
    ClipType mClipType = CT_NORMAL;
    float mNextCD = 0; // seconds; the handler may shorten them, or drop the cool-down with 0

    bool isCanClick = true;  // not cooling down
    bool isMastRest = false; // ends the cool-down in the next frame

    /// Reports after `time` seconds of holding it, with `cycle` again and again, and when it is let go.
    void SetPress(float time, bool cycle, Owner owner, std::function<void(double seconds, bool isHeld)> callback);
    void SetDrag(Owner owner, std::function<void(bool isDragged, bool hasMoved)> callback);
    void SetIsActive(bool isActive);
    void SetTextColor(const Colour& colour);
    void setSpriteName(std::string_view path);
    void setName(std::string text);
    /// Clicks it and then presses Enter on it.
    void AutoClick();
    void SendBtMessage(ClipType type);

    bool IsTracked() const override { return onHovering.HasAny() || onPress.HasAny(); }
    bool HasPress() const override { return onPress.HasAny(); }
    void OnHovering(bool isOver) override;
    /// What the tooltip says has changed: if the pointer rests on it, it is told anew.
    void HoverAgain();
    void OnPress(float seconds, bool isPressed) override;
    void OnCreate() override;
    void OnDisable() override;

    /// How a click sounds; none: the usual click. The sound player puts itself here.
    static inline std::function<void(const AudioClipPtr& clip, std::string_view usual, float volume)> playSound;

private:
    void ClickBTEvent() { SendBtMessage(CT_NORMAL); }
    void ClickClipEvnent();
    Routine CoolDown(float seconds);
    void ShowCoolDown(float share);
    ZPressBt& PressTracker();

    inline static double ClickCDTime = 0; // real time until which no button sends a message

    Colour mTextColor;
    Handle<ZPressBt> mPressBt;
    bool isHover = false;
};
