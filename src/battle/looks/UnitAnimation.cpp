/*
 * Plays a unit's frame animations, with the body setting the pace and equipment and effects
 * following its frame index. Play chooses an atlas for each layer and resets the counters. Step
 * looks the frames up again, finds the time for a frame once they are there, adds up time and
 * calls NextFrame, which shows a frame and raises its events. EndPass then repeats the clip or
 * drops the body's atlas and reports the end. Callbacks may call Play in the middle of this, so
 * the counter starts is compared after them.
 */
#include "battle/looks/UnitAnimation.h"

#include "assets/remote/SpriteMsg.h"
#include "battle/units/Unit.h"
#include "engine/Listeners.h"
#include "engine/time/Time.h"
#include "framework/scene/ZLoadSceneManager.h"

namespace
{
using Action = std::optional<UnitAnimationEnum>;

constexpr UnitLayer equipmentLayers[] = {UnitLayer::Weapon,     UnitLayer::Wing,        UnitLayer::Hair,
                                         UnitLayer::Cap,        UnitLayer::Shield,      UnitLayer::WeaponEffect,
                                         UnitLayer::WingEffect, UnitLayer::ShieldEffect};

bool IsMove(Action action) { return action == UnitAnimationEnum::walk || action == UnitAnimationEnum::run; }
bool IsSkill(Action action) { return action == UnitAnimationEnum::pattack || action == UnitAnimationEnum::mattack; }
int CountOf(const FramesPtr& frames) { return frames ? static_cast<int>(frames->size()) : 0; }

AtlasPtr AtlasOf(int type, UnitLooks::Worn worn, UnitAnimationEnum anim, int playCount, float speed,
                 const UnitAnimation::Style& style)
{
    return SpriteMsg::Instance().GetAnimationData(type, worn.id, worn.effectId, static_cast<int>(anim), playCount,
                                                  style.clearBlack, style.highlight, speed, style.transparence,
                                                  style.offset_x, style.offset_y, -1, style.darken);
}
} // namespace

// ---- What plays

void UnitAnimation::Play(UnitAnimationEnum anim, int playCount, float speed, AnimatorModePtr modes)
{
    Play(mUnit.unitType, mUnit.haveClothingId, anim, playCount, std::move(modes), speed, {});
}

void UnitAnimation::Play(int type, int proid, UnitAnimationEnum anim, int playCount, AnimatorModePtr modes, float speed,
                         const Style& style)
{
    // Asking again for what plays already would throw it back to its first frame. Blows and spells
    // are excepted, since a second one has to be seen as such.
    if (type == animType && proid == proId && anim == animState && speed == Speed && !IsSkill(anim)) return;
    animType = type;
    proId = proid;
    animState = anim;
    Speed = speed;
    // NextFrame and RaiseEvents remember this number and stop when a callback has changed it,
    // since index and tracks then belong to another clip.
    ++starts;

    // Clothes that are worn replace the figure's own id: with clothing 0 and proid 1001 the body
    // is 1001.
    const UnitLooks::Worn body{mUnit.haveClothingId > 0 ? mUnit.haveClothingId : proid, mUnit.haveEffectClothingId};
    Wear(UnitLayer::Clothing, AtlasOf(type, body, anim, playCount, speed, style));
    const AtlasPtr atlas = Body().atlas;
    // Without an atlas no frame would ever end the skill, so it counts as finished at once.
    isPlaySkillFinish = !atlas || !IsSkill(anim);
    if (!atlas) return mUnit.UpdateSprite(UnitLayer::Clothing, nullptr, {}, 1);

    const int model = atlas->effectpro ? std::max(atlas->effectpro->ingot, 1) : 1;
    FindFrames(UnitLayer::Clothing, static_cast<EffectOffsetModel>(model));
    effects.SetWeaponSkillEffect(*atlas, modes ? modes->animEffectData : std::nullopt);
    for (const UnitLayer layer : equipmentLayers)
    {
        const UnitLooks::Worn worn = mUnit.WornOn(layer);
        if (worn.id < 1 && worn.effectId < 1) continue;
        Wear(layer, AtlasOf(type, worn, anim, playCount, speed, style));
        FindFrames(layer);
    }
    if (atlas->data.showLayer != 0 && mUnit.F_AnimRootNode)
        mUnit.F_AnimRootNode->SetPosition({mUnit.F_AnimRootNode->Position().Flat(), atlas->data.showLayer});

    mModes = std::move(modes);
    if (mModes) mModes->data = atlas;
    // FindFrameTime measures from here how much was missed while the frames were loading.
    startAnimTime = Time::RealSeconds();
    Loop = playCount;
    currPlayCount = playIndex = 0;
    // Zero marks the pace as unknown. Step works it out when the body's frames have arrived,
    // because their number may be needed for it.
    timeSpeed = 0;
    playDeltaTime = atOnce;
}

void UnitAnimation::PlayEquipEffect(UnitLayer layer, int type)
{
    if (!animState) return;
    const UnitLooks::Worn worn = mUnit.WornOn(layer);
    // The body always has a picture of its own, while another layer without an effect is emptied.
    const bool isWorn = layer == UnitLayer::Clothing || worn.effectId != 0;
    Wear(layer, isWorn ? AtlasOf(type, worn, *animState, -1, 1, {}) : nullptr);
    if (!isWorn) mUnit.UpdateSprite(layer, nullptr, {}, -1);
}

void UnitAnimation::Wear(UnitLayer layer, AtlasPtr atlas)
{
    if (atlas) mUnit.ClearBlack(layer, atlas->data.clearBlack);
    effects.LoadOtherEffect(layer, atlas.get(), isLastPage);
    // The old frames go together with their atlas, or they could be shown with the new one's
    // scale. The atlas is moved away here, so the lines above have to read it first.
    TrackOf(layer) = {std::move(atlas), nullptr};
}

void UnitAnimation::Reset()
{
    proId = animType = -1;
    // An empty action equals none that Play can be asked for, so the next call isn't taken for a
    // repetition.
    animState.reset();
}

void UnitAnimation::Clear()
{
    Reset();
    effects.Clear();
}

void UnitAnimation::OnShielding(bool hide)
{
    for (size_t i = 0; i < unitLayerCount; ++i)
        if (const auto& sprite = mUnit.LayerOf(static_cast<UnitLayer>(i)).sprite) sprite->Object().SetActive(!hide);
}

// ---- Its frames. They are asked for at every step, since those of a direction may still be on their way.

int UnitAnimation::GetOrientation(const Animationble& atlas) const
{
    // An atlas with 16 directions has twice as many as the unit turns to: orientation 3 reads
    // direction 6.
    return atlas.read_count_direction == 16 ? mUnit.orientation * 2 : mUnit.orientation;
}

void UnitAnimation::FindFrames(UnitLayer layer, EffectOffsetModel model)
{
    Track& track = TrackOf(layer);
    if (!track.atlas) return;
    const bool isBody = layer == UnitLayer::Clothing;
    track.frames = track.atlas->GetAnims(isBody ? GetOrientation(*track.atlas) : mUnit.orientation, model, false);
    // While they are on their way the last picture stays, or a fighter would vanish at each action that is new to him.
    const bool mayCome = !track.atlas->isdead && track.atlas->tempEffectId == track.atlas->appr;
    if (CountOf(track.frames) == 0 && !mayCome) mUnit.UpdateSprite(layer, nullptr, {}, 1);
}

void UnitAnimation::FindAllFrames()
{
    // A negative orientation isn't a direction, so there is nothing to look up yet.
    if (mUnit.orientation < 0) return;
    FindFrames(UnitLayer::Clothing);
    effects.GetEffectAnims(mUnit.orientation);
    for (const UnitLayer layer : equipmentLayers)
        if (mUnit.WornOn(layer).effectId > 0) FindFrames(layer);
}

bool UnitAnimation::HasFrames()
{
    const int count = CountOf(Body().frames), listed = static_cast<int>(Body().atlas->animImageText.datas.size());
    if (count == 0) return false;
    // Up to four listed frames must all be there, while a longer clip may lack five: of 12 listed,
    // 7 are enough. With fewer the body is emptied and Step waits.
    if (count >= (listed <= 4 ? listed : listed - 5)) return true;
    mUnit.UpdateSprite(UnitLayer::Clothing, nullptr, {}, 1);
    return false;
}

// ---- Its pace

void UnitAnimation::Step()
{
    // These effects have a clock of their own, so they run on when the body has no atlas.
    effects.UpdateOtherAnimators(WornEffects::OwnClock, orientation, playIndex);
    if (!Body().atlas) return;
    FindAllFrames();
    if (!HasFrames())
    {
        // The direction is taken over while waiting, so that the arrival of the frames isn't
        // mistaken for a turn, which would restart the pass and lose the place that FindFrameTime
        // found.
        orientation = mUnit.orientation;
        return;
    }
    if (timeSpeed == 0) FindFrameTime();
    if (std::exchange(orientation, mUnit.orientation) != mUnit.orientation) RestartPass();
    if (mUnit.ActorType == EActorType::PLAYER)
    {
        if (IsHeldBack()) return;
        if (IsMove(animState) && mUnit.Camp != EBattleCamp::F && mUnit.IsMoveFinish) RestartPass();
    }
    playDeltaTime += Time::DeltaSeconds();
    if (playDeltaTime >= timeSpeed) NextFrame();
}

void UnitAnimation::RestartPass()
{
    playIndex = 0;
    playDeltaTime = atOnce;
}

void UnitAnimation::FindFrameTime()
{
    const Animationble& atlas = *Body().atlas;
    const int listed = static_cast<int>(atlas.animImageText.datas.size());
    // The listed number is preferred to the loaded one, so that the pace doesn't depend on how
    // many frames have come so far.
    const int count = listed > 0 ? listed : CountOf(Body().frames);
    // All who play the clip share its atlas, and that has the speed of the last.
    const float seconds = Speed > 0 ? Speed : atlas.speed;
    if (mUnit.ActorType != EActorType::PLAYER)
    {
        // A clip of 0.8 seconds with 8 frames shows each for 0.1 seconds. Units other than players
        // don't make up for missed time.
        timeSpeed = seconds / static_cast<float>(count);
        return;
    }
    timeSpeed = PlayerPassTime(seconds) / static_cast<float>(count);
    // The deduction in PlayerPassTime can bring a short skill to zero or below. Zero would divide
    // the elapsed time below and make Step look for the pace again each time.
    if (timeSpeed <= 0) timeSpeed = 0.16f;
    if (IsMove(animState)) timeSpeed += 0.015f;

    // It goes on where it would be, had its frames been there from the start.
    const auto elapsed = static_cast<float>(Time::RealSeconds() - startAnimTime);
    // After 0.35 seconds at 0.1 a frame, 3 frames were missed: it starts at index 3, and the
    // remaining 0.05 counts towards the next frame. When the whole clip would be over, it starts
    // at index 0.
    const float missed = std::trunc(elapsed / timeSpeed);
    playIndex = missed < static_cast<float>(count) ? static_cast<int>(missed) : 0;
    curUseTime = elapsed - timeSpeed * missed;
}

float UnitAnimation::PlayerPassTime(float seconds) const
{
    const bool isOwn = mUnit.Camp == EBattleCamp::F;
    if (IsMove(animState)) return isOwn ? seconds * mUnit.SettingAnimMoveSpeed() : seconds;
    if (!IsSkill(animState)) return seconds;
    float factor = 1;
    if (isOwn)
        factor =
            animState == UnitAnimationEnum::pattack ? mUnit.SettingAnimAttackSpeed() : mUnit.SettingAnimMagicSpeed();
    // A factor of 1 takes 0.02 seconds off the pass instead of scaling it: 0.8 becomes 0.78, while
    // a factor of 0.5 gives 0.4. Skills of other camps keep factor 1 and are shortened in the same
    // way.
    return factor == 1 ? seconds - 0.02f : seconds * factor;
}

/// A player doesn't stand still between two steps or blows.
bool UnitAnimation::IsHeldBack() const
{
    // While this is true Step adds no time, so the last picture stays until endAnimTime. Being
    // beaten back has to show at once.
    if (animState == animOldState || mUnit.FSM() == FSM_BEATBACK || Time::RealSeconds() >= endAnimTime) return false;
    if (animState == UnitAnimationEnum::idle) return IsMove(animOldState) || IsSkill(animOldState);
    // After a skill other actions wait too, but moving is let through.
    return IsSkill(animOldState) && !IsMove(animState);
}

// ---- A frame

void UnitAnimation::NextFrame()
{
    const int count = CountOf(Body().frames), start = starts;
    if (IsSkill(animState)) isPlaySkillFinish = false;
    // Jumping to the last frame still shows it and raises its events, and then the pass ends in
    // this same call.
    if (std::exchange(isLastPage, false)) playIndex = count - 1;
    // Time left over from the missed frames is used for one frame only, and from then on each
    // starts at zero.
    playDeltaTime = std::exchange(curUseTime, 0.0f);
    if (playIndex == 0 && currPlayCount == 0 && mModes) CallIfSet(mModes->OnStart, mModes.get());
    if (start != starts) return;

    if (playIndex < count)
    {
        // Only the body's picture is held at frame 0. The index goes on, so equipment, effects and
        // events run as usual.
        const bool standsStill =
            animState == UnitAnimationEnum::idle && ZLoadSceneManager::Instance().mCurGameProgress != GP_City;
        ShowBody(standsStill ? 0 : playIndex);
        ShowEquipment();
        effects.UpdateOtherAnimators(WornEffects::WithBody, orientation, playIndex);
        // Raised before the events are tested, so they get the number of frames shown: 1 after the
        // first.
        ++playIndex;
        RaiseEvents(count);
        if (start != starts) return;
        if (std::exchange(isStartPage, false))
        {
            // This makes the pass end below, with the first picture left on the body.
            playIndex = count;
            ShowBody(0);
        }
    }
    if (playIndex >= count) EndPass();
}

void UnitAnimation::ShowBody(int index)
{
    if (index >= CountOf(Body().frames)) return;
    const SpriteData& frame = *(*Body().frames)[static_cast<size_t>(index)];
    if (frame.sprite) mUnit.UpdateSprite(UnitLayer::Clothing, frame.sprite, frame.pos, Body().atlas->data.all_scale.x);
}

void UnitAnimation::ShowEquipment()
{
    for (const UnitLayer layer : equipmentLayers)
    {
        const FramesPtr& frames = TrackOf(layer).frames;
        // Equipment may have fewer frames than the body, and then its last picture stays for the
        // rest of the pass.
        if (playIndex >= CountOf(frames) || mUnit.WornOn(layer).effectId < 1) continue;
        const SpriteData& frame = *(*frames)[static_cast<size_t>(playIndex)];
        mUnit.UpdateSprite(layer, frame.sprite, frame.pos, frame.scale.x);
    }
}

void UnitAnimation::RaiseEvents(int count)
{
    // A callback may replace mModes by starting another clip. This copy keeps the list alive until
    // the loop has ended.
    const AnimatorModePtr modes = mModes;
    const int start = starts;
    for (size_t i = 0; modes && i < modes->events.size() && start == starts; ++i)
    {
        if (!modes->events[i].IsDue(playIndex, count)) continue;
        // Marked before the call, so the mark is there whatever the callback does. EndPass clears
        // it for the next pass.
        modes->events[i].isUse = true;
        CallIfSet(modes->events[i].CallBack, modes.get());
    }
}

void UnitAnimation::EndPass()
{
    // One frame and a tenth of a second more: at 0.1 a frame, IsHeldBack can keep the last step
    // for 0.2 seconds, which bridges the gap to the next.
    if (IsMove(animState)) endAnimTime = Time::RealSeconds() + timeSpeed + 0.1;
    isPlaySkillFinish = true;
    animOldState = animState;
    const AnimatorModePtr modes = mModes;
    if (modes)
        for (AnimatorMode::AnimatorEvent& event : modes->events) event.isUse = false;
    // With Loop 2 the first pass gives 1 and repeats, the second gives 2 and ends. A negative Loop
    // goes on until something else is played, and 0 plays once, like 1.
    if (++currPlayCount < Loop || Loop < 0)
    {
        playIndex = 0;
        return;
    }
    Body().atlas = nullptr; // first, since whoever hears of the end often plays the next
    mModes = nullptr;       // other clothes bring an atlas again, but no second end
    if (modes) CallIfSet(modes->OnEnd, modes.get());
}
