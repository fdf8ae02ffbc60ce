#pragma once

#include "engine/scene/AudioSource.h"
#include "framework/ZUnitObject.h"

#include <functional>

enum class MusicType : int32_t
{
    Music,
    Sound
};

/// How ZEngineManager plays a sound.
struct SoundOptions
{
    MusicType type = MusicType::Sound;
    std::string group = {}; // plays one sound at a time; none: the sound's own name
    bool loop = false;
    bool coverage = true;            // takes the place of what its group plays
    float length = 0, startTime = 0; // seconds; length 0: to the end
    float volume = 1;
};

/// Plays one sound and goes back to the idle players when it is over.
class ZCMusciObject final : public ZUnitObject
{
public:
    MusicType mMusicType = MusicType::Sound;
    std::function<void(ZCMusciObject*)> nCallBack; ///< called once, when the player is cleared

    /// A sound ends after `length` seconds of game time; 0: when the clip does, or never when it loops. `volume` counts
    /// beside the player's own.
    void PlaySound(AudioClipPtr clip, float length, float volume, float start, bool loop);
    void StopSound();
    void Clear() override;

    float GetCurValue() const { return mCurValue; }
    void SetCurValue(float value) { mCurValue = value; }

private:
    Routine EndAfter(float seconds);

    float mCurValue = 1;
    RunningRoutine ending;
};
