#pragma once

#include "assets/frames/AnimatorMode.h"
#include "framework/ZUnitObject.h"

class SpriteRenderer;
class ZCImage;

enum class TypePlayModel : int32_t
{
    SCENE = 0,
    UI = 1,
};

/// What an animator serves.
enum class PlayAnimModel : int32_t
{
    None = 0,
    Map = 1,
    Panel = 2,
    Skill = 3,
};

/// Whose an effect is.
enum class EAffect : int32_t
{
    None = 0,
    Self = 1,
    Enem = 2,
    Ally = 3,
    Each = 4,
    Boss = 5,
    Host = 6,
};

/// Plays clips on its child "EffectSprite", in the scene or in a window. A figure stands where the object is.
///
///     F_Hero :Model/Effect/UIFrameAnimatorModes pos=0,-80        in a layout; elsewhere AnimatorUtility makes one
///
///     F_Hero->InitSetting(appr, "walk", 0, 1);
///     F_Hero->SetAnimator(0, "walk", 3, -1, 1);
class FrameAnimatorModes final : public ZUnitObject
{
public:
    TypePlayModel mPlayModel = TypePlayModel::SCENE;
    MEMBERS(mPlayModel)

    // ---- Its clips
    /// Takes the place of one of that name.
    void AddAnimator(AnimatorModePtr mode);
    /// Adds an action of an appearance. `speed` is the seconds for a pass; 0: its style's.
    AnimatorModePtr InitSetting(int effectId, const std::string& animatorName, float speed, int anim);
    /// Another action under the name of the clip that plays, for its next start.
    void PlaySetting(int amin);
    AnimatorModePtr GetAnimatorMode(const std::string& animatorName) const;
    int OrientationCount(const std::string& animatorName) const;
    /// Forgets who listens to them.
    void OnReset();

    // ---- Playing. A name that it doesn't know stops it.
    /// `playCount` passes: below 0 without end, 0 a still frame. Backwards with a `prosCons` below 1.
    AnimatorModePtr SetAnimator(int frameIndex, const std::string& animatorName, int orientation, int playCount,
                                int prosCons);
    /// Starts a clip as its atlas says, or stops it.
    void SetBool(const std::string& animatorName, bool isPlay);
    /// Goes on after Stop, and counts the passes anew.
    void Play() { SetAnimator(playIndex, AnimatorName, orientation, lastPlayCount, prosConsPlay); }
    /// The picture stays.
    void Stop() { playAnimator = nullptr; }
    /// The picture goes, and OnFinish is raised.
    void Disable();
    void Clear() override { Disable(); }
    /// Back to its pool.
    void Release();
    AnimatorModePtr GetAnimatorMode() const { return playAnimator; }
    bool IsPlay(const std::string& name) const { return playAnimator && playAnimator->animatorName == name; }

    // ---- For the clip that plays: a start takes them back
    void SetOrientation(const std::string& animatorName, int next);
    void SetSpeed(float secondsPerPass);
    /// Unseen for so long between two passes.
    void SettingHidePlayTime(float seconds) { hidePlayTime = seconds; }
    void SettingPlayLastPage() { isLastPage = true; }
    /// Shows the first frame, and ends the pass.
    void SettingPlayStartPage() { isStartPage = true; }

    // ---- For all its clips
    /// Counts before every other speed.
    void UseFrameSpeed(float secondsPerFrame) { frameSpeed = secondsPerFrame; }
    /// Only frames that have been loaded already are shown.
    void SettingHand() { isHand = true; }
    void SettingEffectOffsetModel(EffectOffsetModel model) { effectOffsetEnum = model; }
    void SettingPlayModel(PlayAnimModel model) { playAnimEnum = model; }
    void SettingCampModel(EAffect camp) { campEffectEmun = camp; }
    void SettingFullScreenUi() { isFullScreen = mPlayModel == TypePlayModel::UI; }
    void SetSortingOrder(int order);
    void SettingZLayer(float z);

    SpriteRenderer* GetSpriteRenderer() const; ///< none in a window
    ZCImage* GetImage() const;                 ///< none in the scene

    int id = 0;       // counts the animators that AnimatorUtility has made
    int returns = 0;  // how often it has gone back to its pool
    int effectId = 0; // the appearance of the clip that was added last
    PlayAnimModel playAnimEnum = PlayAnimModel::None;
    EAffect campEffectEmun = EAffect::None;
    bool isFullScreen = false;
    float axleZ = 0;
    int orientation = 0;  // below 0: the frames stay those that they are
    int usePlayIndex = 0; // the frame that was shown last

    void OnCreate() override;
    void OnEnable() override { InitData(); }
    void OnUpdate() override;

private:
    void InitData();
    bool FindFrames();
    bool IsTimeForFrame();
    void Step();
    void RaiseEvents(AnimatorMode& clip, int count);
    /// Whether no listener has stopped, replaced or restarted the clip.
    bool GoesOn(const AnimatorMode& clip) const;
    /// Of the frames in the order in which they play.
    void ShowNext();
    void Show(size_t index);
    void UpdateSprite(const SpritePtr& sprite, Vector2 place);
    bool ShowsSprite() const;
    void ClearSprite();

    Handle<SpriteRenderer> mSprite;
    Handle<ZCImage> mImage;
    std::map<std::string, AnimatorModePtr> AllAnimator;
    AnimatorModePtr playAnimator;
    std::string AnimatorName; // that was started last
    FramesPtr spriteData;
    EffectOffsetModel effectOffsetEnum = EffectOffsetModel::Unit;

    int playIndex = 0; // frames shown in this pass
    int playCount = 0, lastPlayCount = 0, currPlayCount = 0;
    int prosConsPlay = 1;
    float speed = 0;                       // seconds for a pass
    float frameSpeed = 0, frame_speed = 0; // for a frame: the caller's, and the first that an atlas had
    float playDeltaTime = 0;
    float hidePlayTime = 0, hidePlayDeltaTime = 0;
    bool isHand = false, isLastPage = false, isStartPage = false;
};
