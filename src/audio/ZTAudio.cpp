/*
 * Plays sounds on sources that Init creates below one output object, so Init must run before the
 * pools and the single sources are used. A request usually passes its option check, loads its clip
 * and then gets a source: a fixed one for music or the interface, or one from a pool for effects
 * and city sounds. The order of a pool changes as it is used. Holders are switched apart from
 * their sources, so some calls must show the holder before they play.
 */
#include "audio/ZTAudio.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "save/ZConfigManager.h"

#include <algorithm>

COMPONENT(ZTAudio)

namespace
{
constexpr float musicVolume = 0.5f, soundVolume = 0.5f, sceneVolume = 0.1f, quietVolume = 0.6f;

// A volume of 1 or more stands for the usual one: with a usual 0.5, 0.3 stays 0.3 and 1 becomes
// 0.5.
float OrUsual(float volume, float usual) { return volume < 1 ? volume : usual; }

const ConfigInfo& Options() { return ZConfigManager::Instance().mConfigInfo; }

std::string_view NameOf(const AudioClipPtr& clip)
{
    // Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole name is kept. The
    // view points into the clip's name and must not outlive it.
    return clip ? std::string_view(clip->name).substr(clip->name.rfind('/') + 1) : std::string_view();
}

bool Plays(const AudioSource& source, const AudioClipPtr& clip)
{
    // Clips are matched by the last part of their names, so "a/hit" and "b/hit" count as the same
    // sound.
    return source.IsPlaying() && NameOf(source.Clip()) == NameOf(clip);
}

AudioSource* Play(AudioSource& source, const AudioClipPtr& clip, float volume, bool isLooped, float speed = 1)
{
    // Every setting is written each time, because a reused source still has the loop, pitch and
    // volume of its last sound.
    source.SetClip(clip);
    source.SetVolume(volume);
    source.SetPitch(speed);
    source.SetLoop(isLooped);
    source.Play();
    return &source;
}

void Silence(AudioSource& source)
{
    source.SetLoop(false);
    source.Stop();
}
} // namespace

AudioClipPtr ZTAudio::Sound::Load() const
{
    if (!isPath) return clip;
    return path.empty() ? nullptr : AudioClip::find("Audio/" + path);
}

void ZTAudio::Init()
{
    // This comes first, since AddHolder hangs each holder below it, which lets SetMute hide them
    // all at once.
    output = &SceneObject::Create("Output", &Object());
    music = &AddHolder("MusicSource").Add<AudioSource>();
    single = &AddHolder("SoundSource").Add<AudioSource>();
    effectSource = &AddHolder("EffectSource");
    sceneSource = &AddHolder("SceneSource");
    effects = AddSources(*effectSource, 5);
    fewEffects = AddSources(*effectSource, 2);
    sceneSounds = AddSources(*sceneSource, 10);
    effectSource->SetActive(false); // until a scene is entered or the first effect is played
}

SceneObject& ZTAudio::AddHolder(const char* name) { return SceneObject::Create(name, output); }

ZTAudio::Pool ZTAudio::AddSources(SceneObject& holder, size_t count)
{
    Pool pool(count);
    for (AudioSource*& source : pool) source = &holder.Add<AudioSource>();
    return pool;
}

// ---- Music and the interface

void ZTAudio::PlayMusic(const Sound& sound, float volume)
{
    if (!Options().mBGMusic) return;
    const AudioClipPtr clip = sound.Load();
    // A piece that is already playing goes on without a new start and keeps its volume.
    if (!clip || Plays(*music, clip)) return;
    // StopMusic hides this object instead of stopping the source, so it has to be shown again
    // before Play.
    music->Object().SetActive(true);
    Play(*music, clip, OrUsual(volume, musicVolume), true);
}

void ZTAudio::StopMusic() { music->Object().SetActive(false); }

void ZTAudio::PlaySound(const Sound& sound, float volume)
{
    if (Options().mSound) Play(*single, sound.Load(), volume, false);
}

// ---- Pools

AudioSource* ZTAudio::FindPlaying(const Pool& pool, const AudioClipPtr& clip)
{
    const auto found = std::find_if(pool.begin(), pool.end(), [&](auto* source) { return Plays(*source, clip); });
    return found == pool.end() ? nullptr : *found;
}

/// The next player, which drops the new sound when it is busy.
AudioSource* ZTAudio::Rotate(Pool& pool, const AudioClipPtr& clip, float volume, bool isLooped)
{
    AudioSource* source = pool.front();
    // The front player goes to the back even if it is busy: A, B, C becomes B, C, A. The caller
    // gets A in both cases, so a result alone doesn't tell whether the new sound has started.
    std::rotate(pool.begin(), pool.begin() + 1, pool.end());
    return source->IsPlaying() ? source : Play(*source, clip, volume, isLooped);
}

/// The first free player; without one, the one that has been in use longest.
AudioSource* ZTAudio::PlayOnFree(const AudioClipPtr& clip, bool isLooped, float volume, float speed)
{
    const auto free = std::find_if(effects.begin(), effects.end(), [](auto* source) { return !source->IsPlaying(); });
    // A free player keeps its place; only one that is cut off goes to the back, so that the next
    // calls cut off the others first.
    AudioSource* source = free == effects.end() ? effects.front() : *free;
    if (free == effects.end()) std::rotate(effects.begin(), effects.begin() + 1, effects.end());
    effectSource->SetActive(true);
    return Play(*source, clip, volume, isLooped, speed);
}

AudioSource* ZTAudio::PlayEffectAudio(const Sound& sound)
{
    const AudioClipPtr clip = Options().mSound ? sound.Load() : nullptr;
    if (!clip) return nullptr;
    effectSource->SetActive(true);
    return Rotate(effects, clip, 1);
}

AudioSource* ZTAudio::PlayFewEffectAudio(const Sound& sound)
{
    const AudioClipPtr clip = Options().mSound ? sound.Load() : nullptr;
    return clip ? Rotate(fewEffects, clip, quietVolume) : nullptr;
}

AudioSource* ZTAudio::PlaySceneEffectAudio(const Sound& sound, bool isLooped)
{
    const AudioClipPtr clip = Options().mSound ? sound.Load() : nullptr;
    if (!clip) return nullptr;
    AudioSource* playing = FindPlaying(effects, clip);
    if (!playing) return Rotate(effects, clip, quietVolume, isLooped);
    // This only switches looping on: a request without loop leaves a looped sound looping.
    if (isLooped) playing->SetLoop(true);
    return playing;
}

AudioSource* ZTAudio::PlaySceneMusic(const Sound& sound, bool isLooped)
{
    const AudioClipPtr clip = Options().mSceneMusic ? sound.Load() : nullptr;
    if (!clip) return nullptr;
    if (AudioSource* playing = FindPlaying(sceneSounds, clip))
    {
        if (isLooped) playing->SetLoop(true);
        return playing;
    }
    // Must be read before Rotate, which moves this player to the back and returns it even if it
    // has dropped the sound. The caller then gets null instead.
    const bool isBusy = sceneSounds.front()->IsPlaying();
    AudioSource* source = Rotate(sceneSounds, clip, sceneVolume, isLooped);
    return isBusy ? nullptr : source;
}

AudioSource* ZTAudio::PlayEffectAudio(const Sound& sound, bool isLooped, float volume, float speed)
{
    // While time stands still, sounds given by path are refused, but a clip that is there already
    // still plays.
    if (!Options().mSound || (sound.IsPath() && Time::Scale() == 0)) return nullptr;
    const AudioClipPtr clip = sound.Load();
    return clip ? PlayOnFree(clip, isLooped, OrUsual(volume, soundVolume), speed) : nullptr;
}

AudioSource* ZTAudio::PlayEffectAudios(const Sound& sound, bool isLooped, AudioEvent* event)
{
    const AudioClipPtr clip = Options().mSound ? sound.Load() : nullptr;
    if (!clip) return nullptr;
    AudioSource* source = PlayOnFree(clip, isLooped, soundVolume);
    if (!event) return source;
    event->audioSource = source;
    if (event->OnEnd) source->SetOnEnd(WhileAlive(event->owner, event->OnEnd));
    return source;
}

AudioSource* ZTAudio::PlayAttackAudio(const Sound& sound, bool isLooped)
{
    const AudioClipPtr clip = Options().mSound ? sound.Load() : nullptr;
    if (!clip) return nullptr;
    AudioSource* playing = FindPlaying(effects, clip);
    return playing ? playing : PlayOnFree(clip, isLooped, soundVolume);
}

void ZTAudio::CancelEffectAudio(std::string_view name)
{
    for (AudioSource* source : effects)
        if (NameOf(source->Clip()) == name) Silence(*source);
}

// ---- Elsewhere

AudioSource* ZTAudio::PlayOwnEffectAudio(const Sound& sound, SceneObject* object, bool isLooped)
{
    if (!Options().mSound || Time::Scale() == 0 || !object) return nullptr;
    const AudioClipPtr clip = sound.Load();
    if (!clip) return nullptr;
    // A source is added only once there is a clip. It stays on the object, so a later sound
    // replaces the earlier one.
    auto& source = object->GetOrAdd<AudioSource>();
    return Plays(source, clip) ? &source : Play(source, clip, soundVolume, isLooped);
}

void ZTAudio::StopOwnEffectAudio(SceneObject* object)
{
    if (auto* source = object ? object->Get<AudioSource>() : nullptr) source->Stop();
}

void ZTAudio::PlayClipAtPoint(const std::string& path, const Vector3& position)
{
    const AudioClipPtr clip = path.empty() ? nullptr : AudioClip::find(path);
    if (!clip) return;
    SceneObject& place = SceneObject::Create(clip->name);
    place.SetWorldPosition(position);
    // The temporary object destroys itself when its sound ends, so the sound must not loop.
    Play(place.Add<AudioSource>(), clip, 1, false)->SetOnEnd([&place] { place.Destroy(); });
}

void ZTAudio::StopAudio()
{
    for (const Pool* pool : {&effects, &sceneSounds})
        for (AudioSource* source : *pool) Silence(*source);
    single->Stop();
    music->Stop();
}

void ZTAudio::SetMute(bool isMute)
{
    // Nothing to do if the output is already as wanted: active with isMute false, or hidden with
    // isMute true.
    if (output->IsActiveSelf() != isMute) return;
    output->SetActive(!isMute);
    if (!isMute && Options().mBGMusic) music->Play(); // the piece that is due by now
}

// Hiding works at any time, but the holder is shown only while sounds are on in the options.
void ZTAudio::IsActivateEffectSound(bool isActive) { effectSource->SetActive(isActive && Options().mSound); }
void ZTAudio::ActivateSceneMusic(bool isActive) { sceneSource->SetActive(isActive); }
