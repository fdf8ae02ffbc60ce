#pragma once

#include "engine/scene/AudioSource.h"
#include "framework/managers/ZBaseController.h"

#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// What the caller of one effect wants to know of it.
struct AudioEvent
{
    Handle<AudioSource> audioSource{}; // what plays it; set by the player
    Owner owner{};                     // of OnEnd
    std::function<void()> OnEnd{};     // it has come to its end by itself
};

/// All that the player hears goes through here: one piece of music, one sound of the interface, a few players for
/// effects and a few for the sounds of the city. What is switched off in the options, or missing, isn't played.
///
///     if (auto* audio = ZTAudio::FindInstance()) audio->PlayEffectAudio("4/itemupgrade");
class ZTAudio final : public ZBaseController<ZTAudio>
{
public:
    /// A sound that is there already, or one by its path below "Audio/".
    class Sound
    {
    public:
        Sound(AudioClipPtr clip) : clip(std::move(clip)) {}
        template <std::convertible_to<std::string_view> Path>
        Sound(const Path& path) : path(path), isPath(true)
        {
        }
        AudioClipPtr Load() const;
        bool IsPath() const { return isPath; }

    private:
        AudioClipPtr clip;
        std::string path;
        bool isPath = false;
    };

    // ---- Music goes on until it is stopped. A volume of 1 means the usual one.
    void PlayMusic(const Sound& sound, float volume = 1);
    void StopMusic();

    // ---- The endless lists, which play in the city only (PlayLists.cpp)
    /// 1: peaceful pieces, 2: calm ones, 3: battle.
    void PlayTheMusic(int32_t type);
    void PlaySceneNaturalMusic();
    /// If houses are in view.
    void PlayTheHouseSound();
    /// Houses have come into view, or left it.
    void PlayHouseSound(bool isHave);
    /// The player has switched these in the options.
    void IsActivateMusic(bool isOn);
    void IsActivateSceneMusic(bool isOn);

    /// Takes the place of the last one.
    void PlaySound(const Sound& sound, float volume);

    // ---- Effects. They return what plays them. When all players are busy, the first three drop the new sound and the
    // others cut off the oldest.
    AudioSource* PlayEffectAudio(const Sound& sound);
    AudioSource* PlayFewEffectAudio(const Sound& sound);                  ///< for those that come in crowds
    AudioSource* PlaySceneEffectAudio(const Sound& sound, bool isLooped); ///< not twice at the same time
    AudioSource* PlayEffectAudio(const Sound& sound, bool isLooped, float volume, float speed);
    AudioSource* PlayEffectAudios(const Sound& sound, bool isLooped, AudioEvent* event = nullptr);
    AudioSource* PlayAttackAudio(const Sound& sound, bool isLooped); ///< not twice at the same time
    void CancelEffectAudio(std::string_view name);                   ///< the sound's name without folders

    /// A sound of the city around; none when the next player is busy. Not twice at the same time.
    AudioSource* PlaySceneMusic(const Sound& sound, bool isLooped);

    // ---- With a player of the object's own
    AudioSource* PlayOwnEffectAudio(const Sound& sound, SceneObject* object, bool isLooped);
    void StopOwnEffectAudio(SceneObject* object);
    /// Somewhere in the world. The path is a whole one.
    void PlayClipAtPoint(const std::string& path, const Vector3& position);

    // ---- All of a kind
    void StopAudio();
    void SetMute(bool isMute);
    void IsActivateEffectSound(bool isActive);
    void ActivateSceneMusic(bool isActive);

    void Init() override;

private:
    using Pool = std::vector<AudioSource*>; // the next to use comes first

    SceneObject& AddHolder(const char* name);
    static Pool AddSources(SceneObject& holder, size_t count);
    static AudioSource* FindPlaying(const Pool& pool, const AudioClipPtr& clip);
    static AudioSource* Rotate(Pool& pool, const AudioClipPtr& clip, float volume, bool isLooped = false);
    AudioSource* PlayOnFree(const AudioClipPtr& clip, bool isLooped, float volume, float speed = 1);

    Routine MusicList(std::vector<const char*> names);
    Routine NatureList();
    Routine HouseList();
    void After(float seconds, std::function<void()> call);

    RunningRoutine musicList, natureList, houseList;
    bool isHaveHouse = false;
    Pool sceneList; // what the list of nature has started

    AudioSource *music = nullptr, *single = nullptr;
    SceneObject* output = nullptr;                               // holds all of them; hidden while it is mute
    SceneObject *effectSource = nullptr, *sceneSource = nullptr; // hidden ones are silent
    Pool effects, fewEffects, sceneSounds;
};
