#pragma once

#include "assets/frames/Animationble.h"

#include <optional>

class User;

/// A clip as an animator knows it: under a name, with its place and with who wants to hear of it. An animator may
/// outlive whoever listens, so wrap callbacks in WhileAlive.
struct AnimatorMode
{
    using Callback = std::function<void(AnimatorMode*)>;

    /// Raised once in each pass.
    struct AnimatorEvent
    {
        float frameIndex = 0; // above 0: when this share of the frames has been shown
        int frameCont = 0;    // else: when so many have
        bool isUse = false;   // it has been raised in this pass
        Callback CallBack = {};

        bool IsDue(int shown, int frames) const
        {
            if (frameIndex > 0) return !isUse && frameIndex <= static_cast<float>(shown) / static_cast<float>(frames);
            return !isUse && frameCont >= 1 && shown >= frameCont;
        }
    };

    std::string animatorName = {};
    AtlasPtr data = {}; // none: it shows nothing
    std::optional<Animationble::AnimationEffectData> animEffectData = {};

    // ---- See S255_EFFECT_Data
    int type = 0, id = 0, node = 0;
    float x = 0, y = 0; // world units
    std::vector<float> xs = {}, ys = {};
    int isRorate = 0;
    float angle = 0;

    Callback OnStart = {};  // its first frame has been shown
    Callback OnEnd = {};    // its last pass is over
    Callback OnFinish = {}; // the animator is put away
    std::function<void(User&)> OnCollide = {};
    std::vector<AnimatorEvent> events = {};

    /// At that share of each pass; at 0 it becomes OnStart.
    void AddEvent(float finishTime, Callback callBack)
    {
        if (finishTime == 0)
            OnStart = std::move(callBack);
        else
            events.push_back({.frameIndex = finishTime, .CallBack = std::move(callBack)});
    }
    /// After so many frames of each pass; with 0 it is called now, without a clip.
    void AddEvent(int finishcount, Callback callBack)
    {
        if (finishcount != 0)
            events.push_back({.frameCont = finishcount, .CallBack = std::move(callBack)});
        else if (callBack)
            callBack(nullptr);
    }
};
using AnimatorModePtr = std::shared_ptr<AnimatorMode>;
