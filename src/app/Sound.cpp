/*
 * Gives each started voice an OpenAL source and buffer of its own, kept under a rising number by
 * which Change and Stop find it. Ended sounds are freed when the next one starts, so a caller may
 * still hold a number that is gone; both methods then do nothing.
 */
#include "app/Sound.h"

#include "engine/Log.h"

#include <AL/al.h>

Sound::Sound()
{
    output = alcOpenDevice(nullptr);
    context = output ? alcCreateContext(output, nullptr) : nullptr;
    if (context)
    {
        // Sources and buffers are made in the current context, so this comes before the object
        // offers itself as the device.
        alcMakeContextCurrent(context);
        device = this;
    }
    else
        Log::Info("There is no sound device: the game is silent.");
}

Sound::~Sound()
{
    if (device == this) device = nullptr;
    // They belong to the context and must go while it is current. It is then released, destroyed,
    // and the device closed last.
    for (const auto& [number, each] : playing) Free(each);
    alcMakeContextCurrent(nullptr);
    if (context) alcDestroyContext(context);
    if (output) alcCloseDevice(output);
}

int32_t Sound::Start(const Voice& voice)
{
    std::erase_if(playing,
                  [](const auto& each)
                  {
                      ALint state = 0;
                      alGetSourcei(each.second.source, AL_SOURCE_STATE, &state);
                      if (state == AL_PLAYING) return false;
                      Free(each.second);
                      return true;
                  });

    Playing started;
    alGenSources(1, &started.source);
    alGenBuffers(1, &started.buffer);
    const AudioClip& clip = *voice.clip;
    // The size counts bytes, not samples. OpenAL copies the data, so the clip needn't outlive the
    // call.
    alBufferData(started.buffer, clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, clip.samples->data(),
                 static_cast<ALsizei>(clip.samples->size() * sizeof(int16_t)), clip.rate);
    alSourcei(started.source, AL_BUFFER, static_cast<ALint>(started.buffer));
    alSourcef(started.source, AL_SEC_OFFSET, voice.from);
    // Entered before Change, which looks it up by number.
    playing[++last] = started;
    Change(last, voice);
    alSourcePlay(started.source);
    return last;
}

void Sound::Change(int32_t number, const Voice& voice)
{
    const auto found = playing.find(number);
    if (found == playing.end()) return;
    const ALuint source = found->second.source;
    alSourcef(source, AL_GAIN, voice.volume);
    alSourcef(source, AL_PITCH, voice.pitch);
    alSourcei(source, AL_LOOPING, voice.loop);
}

void Sound::Stop(int32_t number)
{
    const auto found = playing.find(number);
    if (found == playing.end()) return;
    Free(found->second);
    playing.erase(found);
}

void Sound::Free(const Playing& ended)
{
    // A buffer can't be deleted while a source still holds it, so the source goes first.
    alDeleteSources(1, &ended.source); // stops it
    alDeleteBuffers(1, &ended.buffer);
}
