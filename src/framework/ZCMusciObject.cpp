/*
 * Plays a clip through the object's audio source and starts a routine that stops it when its time
 * is up. Stopping goes through ZEngineManager, while Clear silences the source and tells the
 * listener.
 */
#include "framework/ZCMusciObject.h"

#include "engine/Listeners.h"
#include "engine/scene/SceneObject.h"
#include "framework/ZEngineManager.h"

COMPONENT(ZCMusciObject)

void ZCMusciObject::PlaySound(AudioClipPtr clip, float length, float volume, float start, bool loop)
{
    // A clip of 10 s started at 4 s gets 6 s. A loop keeps 0 and so gets no ending.
    if (length == 0 && !loop) length = clip->Length() - start;
    auto& source = Object().GetOrAdd<AudioSource>();
    source.SetClip(std::move(clip));
    source.SetVolume(mCurValue * volume);
    source.SetLoop(loop);
    source.Play(start);
    // Otherwise the ending of the previous sound would cut this one short.
    ending.Stop();
    if (length > 0) ending = StartRoutine(EndAfter(length));
}

Routine ZCMusciObject::EndAfter(float seconds)
{
    co_await Seconds(seconds);
    StopSound();
}

void ZCMusciObject::StopSound() { ZEngineManager::StopSound(this); }

void ZCMusciObject::Clear()
{
    ending.Stop();
    if (auto* source = Object().Get<AudioSource>()) source->Stop();
    // Taken out before the call, so a callback that clears the player again isn't called twice.
    CallIfSet(std::exchange(nCallBack, nullptr), this);
}
