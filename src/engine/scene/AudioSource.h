#pragma once

#include "engine/scene/Component.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A sound as samples.
struct AudioClip
{
    std::string name;
    int32_t rate = 44100;                                // per second
    int32_t channels = 1;                                // 1 or 2; the samples take turns
    std::shared_ptr<const std::vector<int16_t>> samples; // sounds of several names may share them

    float Length() const; ///< in seconds

    /// Reads the content of a sound file (WAV). The program puts its library here; it throws on failure.
    static inline AudioClip (*read)(std::string_view file) = nullptr;
    /// Finds a sound by its resource path; none when there is none. The program says how.
    static inline std::function<std::shared_ptr<const AudioClip>(std::string_view path)> find = [](std::string_view)
    { return nullptr; };
};
using AudioClipPtr = std::shared_ptr<const AudioClip>;

/// Makes sounds heard. The program puts the device here; without one the game is silent.
class SoundOutput
{
public:
    struct Voice
    {
        AudioClipPtr clip;
        float from = 0, volume = 1, pitch = 1; // from: seconds into the clip
        bool loop = false;
    };
    virtual ~SoundOutput() = default;
    /// Returns the voice's number, above 0.
    virtual int32_t Start(const Voice& voice) = 0;
    virtual void Change(int32_t number, const Voice& voice) = 0; ///< all but the clip and where it began
    virtual void Stop(int32_t number) = 0;

    static inline SoundOutput* device = nullptr;
};

/// Plays one sound at a time. A sound lasts as long as its clip, heard or not; it ends when the object is hidden.
class AudioSource final : public Component
{
public:
    const AudioClipPtr& Clip() const { return voice.clip; }
    void SetClip(AudioClipPtr clip); ///< stops what is playing
    float Volume() const { return voice.volume; }
    void SetVolume(float volume);
    float Pitch() const { return voice.pitch; } ///< 2: twice as fast and an octave higher
    void SetPitch(float pitch);
    bool Loops() const { return voice.loop; }
    void SetLoop(bool loop);

    /// From the beginning, or from so many seconds into the clip.
    void Play(float from = 0);
    void Stop();
    bool IsPlaying() const;
    /// Calls once when what plays now comes to its end; not when it is stopped or another sound takes its place.
    void SetOnEnd(std::function<void()> call);

    void OnDisable() override { Stop(); }

private:
    float Position() const;
    void Changed();
    Routine TellEnd(std::function<void()> call);

    SoundOutput::Voice voice;
    int32_t number = 0; // of the voice at the device
    bool playing = false;
    double since = 0; // real seconds when it was at voice.from
    RunningRoutine ending;
};
