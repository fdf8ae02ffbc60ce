/*
 * Deals out each frame's work on pictures and sounds, and drops what was loaded in OnClear and
 * ClearDict. Update puts loaded map textures in place, then gives one queue of sheets or the map's
 * surroundings its turn; animation frames, sounds and preloading come when these are idle.
 * Downloads are started after that, whether or not sheets are waiting.
 */
#include "assets/remote/SpriteMsg.h"

#include "assets/remote/RemoteFile.h"
#include "config/DataManager.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "net/ZPingNet.h"

namespace
{
/// Below so many frames a second, sheets and sounds wait.
constexpr float fpsValue = 15;
bool IsFastEnough() { return ZPingNet::fps >= fpsValue; }

void Run(std::deque<std::function<void()>>& queue, size_t most)
{
    for (; most > 0 && !queue.empty(); --most)
    {
        const auto work = std::move(queue.front());
        queue.pop_front();
        work();
    }
}
} // namespace

void SpriteMsg::Update()
{
    map.TakeLoadedTextures();

    // Only the first kind that has something waiting gets its turn.
    const bool isBusy = CutSheets(players, 3) || CutSheetsSlowly(npcs, false) || map.ServeArea() ||
                        CutSheetsSlowly(monsters, true) || CutSheets(effects, 200);
    if (!isBusy)
    {
        // AssembleFrame also answers false when its picture has failed, so a lost frame doesn't
        // hold up the sounds.
        if (!map.AssembleFrame()) LoadSound();
        map.Preload();
    }

    // Each kind of download waits for the one before it.
    bool isFree = true;
    for (AtlasQueues* queues : {&players, &npcs, &monsters, &effects})
    {
        if (isFree) Run(queues->downloads, 100);
        // Judged after Run, so a kind whose queue has just been emptied lets the next one start in
        // the same frame.
        isFree = queues->downloads.empty();
    }
    if (isFree) map.DownloadMapImageData();
    map.ContinuousDownloadMapImage();
}

SpriteMsg::AtlasQueues& SpriteMsg::QueuesOf(std::string_view folder)
{
    return folder == "Hum" ? players : folder == "Npc" ? npcs : folder == "Mon" ? monsters : effects;
}

bool SpriteMsg::CutSheets(AtlasQueues& queues, size_t mostWhenSilent)
{
    if (queues.sheets.empty()) return false;
    if (IsFastEnough()) Run(queues.sheets, DataManager::silent ? mostWhenSilent : 1);
    // True even when nothing was cut for want of speed: the kinds after it still wait.
    return true;
}

bool SpriteMsg::CutSheetsSlowly(AtlasQueues& queues, bool alwaysCounts)
{
    if (queues.sheets.empty()) return false;
    // npcs and monsters share this clock. With alwaysCounts it also runs in slow frames, so a
    // sheet can be cut as soon as the speed is back.
    if (alwaysCounts || IsFastEnough()) loadMonSpriteTime += Time::DeltaSeconds();
    if (IsFastEnough() && loadMonSpriteTime > 0.2f)
    {
        loadMonSpriteTime = 0;
        Run(queues.sheets, 1);
    }
    return true;
}

void SpriteMsg::LoadSound()
{
    if (LoadSoundDataQueue.empty() || !IsFastEnough()) return;
    auto [name, receive] = std::move(LoadSoundDataQueue.front());
    LoadSoundDataQueue.pop_front();
    Routines::Start(this, LoadSoundFile(name, std::move(receive)), "the sound " + name);
}

void SpriteMsg::OnClear()
{
    Log::Error("切换场景消耗清理SpriteMsg缓存");
    RemoteFile::ForgetFailures();
    SoundLoadRecordDict.clear();
    DestoryAnimationSpriteData();
}

void SpriteMsg::OnDispose()
{
    Routines::StopAll(this);
    // The map starts its routines with itself as the owner, so they have to be stopped apart.
    Routines::StopAll(&map);
}

void SpriteMsg::ClearDict()
{
    Log::Error("清理SpriteMsg  字典缓存");
    SoundLoadRecordDict.clear();
    SoundDict.clear();
    DestoryAnimationSpriteData();
    for (const auto& [key, image] : std::exchange(ItemImageDict, {}))
    {
        Log::Error("删掉缓存贴图=" + image->sprite->name);
        ReleaseTexture(image->sprite);
    }
    for (const auto& [key, sprite] : std::exchange(UiDataImageDict, {})) ReleaseTexture(sprite);
    map.Clear();
}

void SpriteMsg::DestoryAnimationSpriteData()
{
    // Atlases are released only in GP_City; elsewhere they stay, and effectPreinstallIdList with
    // them.
    if (ZLoadSceneManager::Instance().mCurGameProgress != GP_City || AnimationDataDict.empty()) return;
    effectPreinstallIdList.clear();
    for (const auto& [key, atlas] : std::exchange(AnimationDataDict, {})) atlas->Release();
}
