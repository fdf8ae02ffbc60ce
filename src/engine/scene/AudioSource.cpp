/*
 * Plays a clip and follows it by the clock rather than by asking the device, so that sounds end on
 * time even when the game is silent. Position is worked out from voice.from, the real time since
 * then and the pitch; IsPlaying compares it with the clip's length.
 */
#include "engine/scene/AudioSource.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

COMPONENT(AudioSource)

float AudioClip::Length() const { return static_cast<float>(samples->size()) / static_cast<float>(rate * channels); }

void AudioSource::SetClip(AudioClipPtr clip)
{
    // Must come before the clip is replaced: IsPlaying reads the clip without a check while
    // playing is set.
    Stop();
    voice.clip = std::move(clip);
}

void AudioSource::SetVolume(float volume)
{
    voice.volume = volume;
    Changed();
}

void AudioSource::SetPitch(float pitch)
{
    // Settles the time so far at the old pitch. After 2 seconds at pitch 1, a change to 2 starts
    // from 2, and one second later the position is 4.
    voice.from = Position();
    since = Time::RealSeconds();
    voice.pitch = pitch;
    Changed();
}

void AudioSource::SetLoop(bool loop)
{
    playing = IsPlaying(); // one that has ended stays so
    voice.loop = loop;
    Changed();
}

void AudioSource::Play(float from)
{
    Stop();
    if (!voice.clip || !Object().IsActive()) return;
    voice.from = from;
    since = Time::RealSeconds();
    playing = true;
    if (SoundOutput::device) number = SoundOutput::device->Start(voice);
}

void AudioSource::Stop()
{
    if (number && SoundOutput::device) SoundOutput::device->Stop(number);
    number = 0;
    playing = false;
    ending.Stop();
}

void AudioSource::SetOnEnd(std::function<void()> call)
{
    ending.Stop();
    if (IsPlaying()) ending = StartRoutine(TellEnd(std::move(call)));
}

Routine AudioSource::TellEnd(std::function<void()> call)
{
    co_await Until([this] { return !IsPlaying(); });
    call();
}

float AudioSource::Position() const
{
    return voice.from + static_cast<float>(Time::RealSeconds() - since) * voice.pitch;
}

bool AudioSource::IsPlaying() const { return playing && (voice.loop || Position() < voice.clip->Length()); }

void AudioSource::Changed()
{
    if (number && SoundOutput::device) SoundOutput::device->Change(number, voice);
}
