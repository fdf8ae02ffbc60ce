#pragma once

#include "assets/frames/AnimatorMode.h"
#include "battle/looks/UnitLooks.h"
#include "battle/looks/WornEffects.h"

class Unit;

/// Plays one action on all layers of a unit at once.
class UnitAnimation
{
public:
    /// How the frames are drawn.
    struct Style
    {
        bool clearBlack = false, highlight = false, darken = false;
        float transparence = 1;
        float offset_x = 0, offset_y = 0;
    };

    explicit UnitAnimation(Unit& unit) : mUnit(unit), effects(unit) {}

    /// `playCount` passes of `speed` seconds, or with -1 without end. The action that plays already goes on, unless it
    /// is that of a skill. `modes` hears of its start, its frames and its end.
    void Play(int type, int proid, UnitAnimationEnum anim, int playCount, AnimatorModePtr modes, float speed,
              const Style& style);
    /// The same with the unit's own figure.
    void Play(UnitAnimationEnum anim, int playCount, float speed, AnimatorModePtr modes = nullptr);
    /// Once in each frame.
    void Step();

    /// The next Play is never taken for a repeat.
    void Reset();
    /// That, and the effects of what is worn end.
    void Clear();
    /// The next frame comes at once.
    void SetPlayDeltaTime() { playDeltaTime = atOnce; }
    void SettingPlayLastPage() { isLastPage = true; }
    /// Shows the first frame, and ends the pass.
    void SettingPlayStartPage() { isStartPage = true; }
    /// Hides all layers, or shows them again.
    void OnShielding(bool hide);
    /// The unit wears something else on that layer.
    void PlayEquipEffect(UnitLayer layer, int type);

    bool IsPlaySkillFinish() const { return isPlaySkillFinish; }
    /// Whether that action was the last to be asked for.
    bool IsPlaying(UnitAnimationEnum anim) const { return animState == anim; }
    /// The unit's direction among those of the atlas.
    int GetOrientation(const Animationble& atlas) const;

private:
    static constexpr float atOnce = 1000; // seconds: more than any frame lasts

    struct Track
    {
        AtlasPtr atlas;
        FramesPtr frames; // of the present direction
    };
    Track& TrackOf(UnitLayer layer) { return tracks[static_cast<size_t>(layer)]; }
    Track& Body() { return TrackOf(UnitLayer::Clothing); }

    void Wear(UnitLayer layer, AtlasPtr atlas);
    void FindFrames(UnitLayer layer, EffectOffsetModel model = EffectOffsetModel::Unit);
    void FindAllFrames();
    bool HasFrames();
    void FindFrameTime();
    float PlayerPassTime(float seconds) const;
    void RestartPass();
    bool IsHeldBack() const;
    void NextFrame();
    void ShowBody(int index);
    void ShowEquipment();
    void RaiseEvents(int count);
    void EndPass();

    Unit& mUnit;
    WornEffects effects;
    std::array<Track, unitLayerCount> tracks; // nothing plays while the body has no atlas
    AnimatorModePtr mModes;

    // ---- What was asked for
    int animType = -1, proId = -1;
    std::optional<UnitAnimationEnum> animState;
    float Speed = 0;
    int Loop = -1;
    int starts = 0; // tells whether a listener has begun something else

    // ---- How far it has come
    int orientation = 0; // of the frames
    int playIndex = 0;   // the next frame
    int currPlayCount = 0;
    float timeSpeed = 1;                                                     // seconds for a frame; 0: not known yet
    float playDeltaTime = atOnce;                                            // since the last frame
    float curUseTime = 0;                                                    // carried into the next frame
    double startAnimTime = 0, endAnimTime = 0;                               // real seconds
    std::optional<UnitAnimationEnum> animOldState = UnitAnimationEnum::idle; // of the last whole pass
    bool isLastPage = false, isStartPage = false;
    bool isPlaySkillFinish = true;
};
