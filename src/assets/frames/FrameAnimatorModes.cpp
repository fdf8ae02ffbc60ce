/*
 * Plays named clips frame by frame, on a sprite in the scene or an image in a window. A start
 * looks the clip up, resets the playing state from its atlas and then applies the caller's wishes.
 * Each update fetches the frames for the direction, waits until the next is due, shows it and
 * tells the listeners. These may stop, replace or restart the clip, or destroy the object, so the
 * state is checked again after they were called. Settings for the current clip must follow the
 * start, which resets them.
 */
#include "assets/frames/FrameAnimatorModes.h"

#include "assets/frames/AnimatorUtility.h"
#include "assets/remote/SpriteMsg.h"
#include "common/map/Orientation.h"
#include "engine/controls/ZCImage.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/Failures.h"
#include "engine/Listeners.h"
#include "engine/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"

COMPONENT(FrameAnimatorModes)

namespace
{
constexpr float atOnce = 1000; // seconds that have passed: more than any frame lasts
constexpr float pixelsPerUnit = 100;
constexpr int interfaceLayer = 5;

// A direction below 0 becomes a huge number in the cast, so it gives 0 like one beyond the end.
float OfDirection(const std::vector<float>& offsets, int direction)
{
    return static_cast<size_t>(direction) < offsets.size() ? offsets[static_cast<size_t>(direction)] : 0;
}
} // namespace

void FrameAnimatorModes::OnCreate()
{
    // A child that the layout already has is used as it is.
    SceneObject* child = Object().Find("EffectSprite");
    if (!child) child = &SceneObject::Create("EffectSprite", &Object());
    if (mPlayModel == TypePlayModel::SCENE)
    {
        mSprite = &child->GetOrAdd<SpriteRenderer>();
        // Only one of mSprite and mImage is ever set, which is why later code tests each before
        // use.
        return;
    }
    child->layer = interfaceLayer;
    if (!child->Rect()) child->SetRect({});
    mImage = &child->GetOrAdd<ZCImage>();
    mImage->takesPointer = false;
    mImage->SetEnabled(false);
}

SpriteRenderer* FrameAnimatorModes::GetSpriteRenderer() const { return mSprite.Get(); }
ZCImage* FrameAnimatorModes::GetImage() const { return mImage.Get(); }

void FrameAnimatorModes::AddAnimator(AnimatorModePtr mode)
{
    // Adding a clip takes back the offset model, so SettingEffectOffsetModel has to come after it.
    effectOffsetEnum = EffectOffsetModel::Unit;
    effectId = mode->data ? mode->data->appr : mode->id;
    AllAnimator[mode->animatorName] = mode;
}

AnimatorModePtr FrameAnimatorModes::InitSetting(int appr, const std::string& animatorName, float seconds, int anim)
{
    AtlasPtr atlas = SpriteMsg::Instance().GetEffectAnimationData(4, appr, anim, seconds);
    const auto mode = std::make_shared<AnimatorMode>(AnimatorMode{animatorName, std::move(atlas)});
    // PlaySetting reads it to find the appearance again.
    mode->id = appr;
    AddAnimator(mode);
    return mode;
}

void FrameAnimatorModes::PlaySetting(int amin)
{
    // The new clip replaces the old one in the map only. playAnimator still holds the old one,
    // which plays on until the next start.
    if (const AnimatorModePtr clip = playAnimator)
        InitSetting(clip->id, clip->animatorName, clip->data ? clip->data->speed : 0, amin);
}

AnimatorModePtr FrameAnimatorModes::GetAnimatorMode(const std::string& animatorName) const
{
    const auto found = AllAnimator.find(animatorName);
    return found == AllAnimator.end() ? nullptr : found->second;
}

int FrameAnimatorModes::OrientationCount(const std::string& animatorName) const
{
    const AnimatorModePtr clip = GetAnimatorMode(animatorName);
    return clip && clip->data ? clip->data->read_count_direction : 0;
}

void FrameAnimatorModes::OnReset()
{
    for (const auto& [name, clip] : AllAnimator)
    {
        clip->events.clear();
        clip->OnStart = clip->OnEnd = clip->OnFinish = nullptr;
        clip->OnCollide = nullptr;
    }
}

AnimatorModePtr FrameAnimatorModes::SetAnimator(int frameIndex, const std::string& animatorName, int direction,
                                                int passes, int prosCons)
{
    // Must come first: InitData sets frame, direction, passes and order to defaults, which the
    // lines below overwrite.
    SetBool(animatorName, true);
    if (!playAnimator) return nullptr;
    AnimatorName = animatorName;
    playIndex = frameIndex;
    // lastPlayCount keeps the number for Play, since a start by SetBool overwrites playCount.
    playCount = lastPlayCount = passes;
    orientation = direction;
    prosConsPlay = prosCons;
    return playAnimator;
}

void FrameAnimatorModes::SetBool(const std::string& animatorName, bool isPlay)
{
    if (isPlay)
    {
        // An unknown name gives null, which stops whatever was playing; InitData then returns
        // early and the picture stays.
        playAnimator = GetAnimatorMode(animatorName);
        InitData();
    }
    else if (IsPlay(animatorName))
        Stop();
}

void FrameAnimatorModes::InitData()
{
    if (!playAnimator) return;
    ClearSprite();
    if (!playAnimator->data) return;
    const AnimationUserData& settings = playAnimator->data->data;
    if (mSprite)
    {
        if (settings.clearBlack)
            mSprite->material = Material::Additive;
        else if (mSprite->material == Material::Additive) // one that its user has chosen stays
            mSprite->material = Material::Default;
        // The depth is kept in the child's own z, which UpdateSprite reads back whenever it moves
        // the child.
        mSprite->Object().SetPosition({mSprite->Object().Position().Flat(), settings.showLayer});
    }
    if (mImage) mImage->SetMaterial(settings.clearBlack ? Material::Additive : Material::Default);
    // A scale that isn't positive in both directions counts as not given.
    if (settings.all_scale.x > 0 && settings.all_scale.y > 0) Object().SetScale(settings.all_scale);

    playIndex = orientation = currPlayCount = 0;
    playCount = settings.playCount;
    prosConsPlay = 1;
    speed = playAnimator->data->speed;
    // Makes the first frame due at the next update, and marks the clip as just started for GoesOn.
    playDeltaTime = atOnce;
    hidePlayTime = hidePlayDeltaTime = 0;
}

void FrameAnimatorModes::Disable()
{
    // Stopped first: whoever hears of it often releases the animator, which leads here again.
    if (const AnimatorModePtr clip = std::exchange(playAnimator, nullptr)) CallIfSet(clip->OnFinish, clip.get());
    // The listener may have destroyed the object.
    if (!IsAlive()) return;
    // Also stops a clip that the listener has just started.
    Stop();
    ClearSprite();
    Object().SetScale({1, 1});
    playAnimEnum = PlayAnimModel::None;
    campEffectEmun = EAffect::None;
    frameSpeed = 0;
}

void FrameAnimatorModes::Release() { AnimatorUtility::ReleasePool(&Object()); }

void FrameAnimatorModes::SetOrientation(const std::string& animatorName, int next)
{
    if (IsPlay(animatorName)) orientation = next;
}

void FrameAnimatorModes::SetSpeed(float secondsPerPass)
{
    if (!playAnimator || speed == secondsPerPass) return;
    // A time per frame set by UseFrameSpeed would win over the new speed, so it is dropped.
    frameSpeed = 0;
    speed = secondsPerPass;
}

void FrameAnimatorModes::SetSortingOrder(int order)
{
    if (mSprite) mSprite->sortingOrder = order;
}

void FrameAnimatorModes::SettingZLayer(float z)
{
    axleZ = z;
    Object().SetPosition({Object().Position().Flat(), z});
}

void FrameAnimatorModes::OnUpdate()
{
    if (!playAnimator) return;
    const Animationble* atlas = playAnimator->data.get();
    if (!atlas) return Disable(); // so that whoever waits for its end hears of it

    if (frame_speed == 0 && frameSpeed == 0) frame_speed = std::max(0.0f, atlas->data.frame_speed);
    // With no speed from anywhere, the atlas is asked at each update, and no frame is shown until
    // it has one.
    if (speed == 0 && frameSpeed == 0 && frame_speed == 0)
    {
        speed = std::max(0.0f, atlas->data.speed > 0 ? atlas->data.speed : atlas->speed);
        return;
    }
    if (!FindFrames()) return;

    if (playCount == 0)
    {
        // A still frame is tried at each update until its picture has loaded, then left alone.
        if (!ShowsSprite()) ShowNext();
    }
    else if (IsTimeForFrame())
        Step();
}

bool FrameAnimatorModes::FindFrames()
{
    // Asked anew at each update, so a turn or frames that load late take effect without a restart.
    // Below 0 the frames found before are kept.
    if (orientation >= 0)
    {
        spriteData = playAnimator->data->GetAnims(orientation, effectOffsetEnum, isHand);
        if (playAnimator->data->isdead && playCount > 0) // else the frames may still come
        {
            Log::Error("下载失败，删掉");
            Disable();
            return false;
        }
    }
    return spriteData && !spriteData->empty();
}

bool FrameAnimatorModes::IsTimeForFrame()
{
    // Step counts one beyond playCount when it raises OnEnd. With 1 pass the count goes to 1 after
    // the last frame and to 2 at the end, and from then on nothing is due.
    if (playCount > 0 && currPlayCount > playCount) return false;
    if (hidePlayTime > 0 && (hidePlayDeltaTime -= Time::DeltaSeconds()) > 0) return false;
    playDeltaTime += Time::DeltaSeconds();
    // The caller's time per frame goes first, then the atlas's, then the pass divided by its
    // frames: 0.8 seconds for 8 frames is 0.1 each.
    return playDeltaTime > (frameSpeed > 0    ? frameSpeed
                            : frame_speed > 0 ? frame_speed
                                              : speed / static_cast<float>(spriteData->size()));
}

void FrameAnimatorModes::Step()
{
    const AnimatorModePtr clip = playAnimator; // a listener may replace it
    const int count = static_cast<int>(spriteData->size());
    // Jumps to the last frame; the step then goes on as usual and completes the pass.
    if (std::exchange(isLastPage, false))
    {
        playIndex = count - 1;
        Show(spriteData->size() - 1);
    }
    // Reached one step after the last frame was shown, so that frame has its full time before
    // OnEnd.
    if (playCount > 0 && currPlayCount >= playCount)
    {
        ++currPlayCount;
        return CallIfSet(clip->OnEnd, clip.get());
    }

    // Has to be reset before any listener runs: a restart sets it to atOnce, and GoesOn recognizes
    // the restart by that.
    playDeltaTime = 0;
    ShowNext();
    // Only a first pass that begins at frame 0 raises OnStart; a clip started at frame 3 never
    // does.
    if (playIndex == 0 && currPlayCount == 0) CallIfSet(clip->OnStart, clip.get());
    if (!GoesOn(*clip)) return;
    ++playIndex;
    if (std::exchange(isStartPage, false))
    {
        playIndex = count;
        Show(0);
    }
    // playIndex has been raised by now, so events are compared with the number of frames shown,
    // from 1 to count.
    RaiseEvents(*clip, count);
    if (!GoesOn(*clip) || playIndex < count) return;

    hidePlayDeltaTime = hidePlayTime;
    if (hidePlayTime > 0) ClearSprite();
    ++currPlayCount;
    // Lets each event be raised again in the next pass.
    for (AnimatorMode::AnimatorEvent& event : clip->events) event.isUse = false;
    playIndex = 0;
}

bool FrameAnimatorModes::GoesOn(const AnimatorMode& clip) const
{
    // The clip's address alone wouldn't reveal a restart of the same clip; the time does.
    return IsAlive() && playAnimator.get() == &clip && playDeltaTime != atOnce;
}

// A listener that throws is reported and ends this round of events, but not the playing.
void FrameAnimatorModes::RaiseEvents(AnimatorMode& clip, int count)
try
{
    for (size_t i = 0; i < clip.events.size() && GoesOn(clip); ++i) // by number: a listener may add or drop some
    {
        if (!clip.events[i].IsDue(playIndex, count)) continue;
        CallIfSet(clip.events[i].CallBack, &clip);
        // The listener may have shortened the list, so the number is checked again.
        if (i < clip.events.size()) clip.events[i].isUse = true;
    }
}
catch (const std::exception& failure)
{
    Failures::Report(failure.what());
}

void FrameAnimatorModes::ShowNext()
{
    const int last = static_cast<int>(spriteData->size()) - 1; // another direction may have fewer
    // Backwards, 8 frames run from 7 down to 0. Should a turn leave only 5 frames while playIndex
    // is 7, the clamp gives 4 forwards and 0 backwards.
    usePlayIndex = std::clamp(prosConsPlay >= 1 ? playIndex : last - playIndex, 0, last);
    Show(static_cast<size_t>(usePlayIndex));
}

void FrameAnimatorModes::Show(size_t index)
{
    const SpriteDataPtr& frame = (*spriteData)[index];
    const AnimationUserData& settings = playAnimator->data->data;
    // While a frame has no picture yet, the one before it stays on view.
    if (frame && frame->sprite) UpdateSprite(frame->sprite, frame->pos + Vector2{settings.offsetX, settings.offsetY});
}

void FrameAnimatorModes::UpdateSprite(const SpritePtr& sprite, Vector2 place)
{
    const AnimatorMode& clip = *playAnimator;
    if (mImage)
    {
        mImage->SetEnabled(true);
        mImage->SetSprite(sprite);
        mImage->SetNativeSize();
        // Offsets are in units of the scene, and a window counts in pixels: 0.5 becomes 50.
        mImage->Object().SetPosition((place + Vector2{clip.x, clip.y}) * pixelsPerUnit);
    }
    if (!mSprite) return;
    if (clip.isRorate == 1 && clip.type == 0 && orientation >= 0)
        Object().SetRotation(MapManage::GetOrientationAngle(orientation) + 90 + clip.angle);
    // Offsets by direction replace the common one; they aren't added to it.
    place += clip.xs.empty() ? Vector2{clip.x, clip.y}
                             : Vector2{OfDirection(clip.xs, orientation), OfDirection(clip.ys, orientation)};
    SceneObject& child = mSprite->Object();
    // Set in world coordinates, so that the rotation above turns the picture but not its offset.
    child.SetWorldPosition(Object().WorldPosition() + Vector3(place, child.Position().z));
    mSprite->sprite = sprite;
}

bool FrameAnimatorModes::ShowsSprite() const { return (mSprite && mSprite->sprite) || (mImage && mImage->GetSprite()); }

void FrameAnimatorModes::ClearSprite()
{
    if (mSprite) mSprite->sprite = nullptr;
    if (!mImage) return;
    mImage->SetSprite(nullptr);
    mImage->SetEnabled(false); // or it would be a white patch
}
