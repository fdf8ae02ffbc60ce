#include "engine/Log.h"
#include "framework/ZCMusciObject.h"
#include "framework/ZEngineManager.h"
#include "framework/ZResConfig.h"

#include <algorithm>
#include <map>

/// The part of the engine manager that plays sounds.
namespace
{
std::map<std::string, Handle<ZCMusciObject>> playing; // by group
std::vector<Handle<ZCMusciObject>> idle;              // the longest idle one first
float factors[] = {1, 1};                             // by MusicType

ZCMusciObject* TakePlayer()
{
    while (!idle.empty())
    {
        const Handle<ZCMusciObject> player = idle.front();
        idle.erase(idle.begin());
        if (player) return player.Get();
    }
    SceneObject* made = ZEngineManager::Create(ZResConfig::CC_MUSICAUDION, ZEngineManager::Engine());
    return made ? &made->GetOrAdd<ZCMusciObject>() : nullptr;
}

void SetFactor(MusicType type, float factor)
{
    factors[static_cast<size_t>(type)] = factor;
    for (const auto& [group, player] : playing)
        if (player && player->mMusicType == type)
            player->Object().Get<AudioSource>()->SetVolume(player->GetCurValue() * factor);
}
} // namespace

ZCMusciObject* ZEngineManager::PlaySound(const std::string& name, const SoundOptions& options)
{
    const std::string group = options.group.empty() ? name : options.group;
    if (ZCMusciObject* running = GetSound(group))
    {
        if (!options.coverage && running->Object().Get<AudioSource>()->IsPlaying()) return nullptr;
        StopSound(group);
    }
    const AudioClipPtr clip = AudioClip::find("Audio/" + name);
    if (!clip)
    {
        Log::Info("<color=#660000>" + name + ":声音没有找到</color>");
        return nullptr;
    }
    ZCMusciObject* player = TakePlayer();
    if (!player) return nullptr;
    player->Object().SetActive(true);
    player->Object().SetName(group);
    player->SetCurValue(options.volume);
    player->mMusicType = options.type;
    playing[group] = player;
    player->PlaySound(clip, options.length, factors[static_cast<size_t>(options.type)], options.startTime,
                      options.loop);
    return player;
}

ZCMusciObject* ZEngineManager::PlayMusic(const std::string& name, const std::string& group, float volume)
{
    return PlaySound(name, {.type = MusicType::Music, .group = group, .loop = true, .volume = volume});
}

ZCMusciObject* ZEngineManager::GetSound(const std::string& group)
{
    const auto found = playing.find(group);
    return found == playing.end() ? nullptr : found->second.Get();
}

void ZEngineManager::StopSound(const std::string& group)
{
    if (group.empty())
    {
        for (const auto& [name, player] : std::map(playing)) StopSound(name);
        return;
    }
    const auto found = playing.extract(group);
    ZCMusciObject* player = found ? found.mapped().Get() : nullptr;
    if (!player) return;
    player->Clear();
    player->Object().SetActive(false);
    idle.emplace_back(player);
}

void ZEngineManager::StopSound(const ZCMusciObject* player) { StopSound(player->Object().Name()); }
void ZEngineManager::SetSoundVolume(float size) { SetFactor(MusicType::Sound, size); }
void ZEngineManager::SetMusicVolume(float size) { SetFactor(MusicType::Music, size); }
