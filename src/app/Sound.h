#pragma once

#include "engine/scene/AudioSource.h"

#include <AL/alc.h>
#include <map>

/// Plays sounds on the machine's sound device for as long as it lives. Without a device it says so and stays silent.
class Sound final : public SoundOutput
{
public:
    Sound();
    ~Sound() override;
    Sound(const Sound&) = delete;
    Sound& operator=(const Sound&) = delete;

    int32_t Start(const Voice& voice) override;
    void Change(int32_t number, const Voice& voice) override;
    void Stop(int32_t number) override;

private:
    struct Playing
    {
        uint32_t source = 0, buffer = 0; // OpenAL's names
    };
    static void Free(const Playing& ended);

    ALCdevice* output = nullptr;
    ALCcontext* context = nullptr;
    std::map<int32_t, Playing> playing;
    int32_t last = 0;
};
