/*
 * Brings a map's pictures from the device or the server into `cached`. What the scene asks for
 * enters aroundView, the rest of the map wholeMap; Serve starts loading those that are stored and
 * passes the others to downloadNow or downloadLater. Load leads to SetMapTextureToCache, which
 * lists the frames of an animated object for AssembleFrame, and that one waits for the folder's
 * offsets. Sets of keys keep a picture from being queued or loaded twice, so a failure or Clear
 * has to take its marks out again.
 */
#include "assets/remote/MapImages.h"

#include "assets/remote/RemoteFile.h"
#include "config/DataManager.h"
#include "engine/Listeners.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "net/ZPingNet.h"

using enum MapObjectEnum;

namespace
{
const std::string servedRoot = "imgsave/Map/";

std::string FiveDigits(int number) { return fmt::format("{:05}", number); }
size_t Index(MapObjectEnum kind) { return static_cast<size_t>(kind); }
GameProgress CurrentScene() { return ZLoadSceneManager::Instance().mCurGameProgress; }

/// The device has them only when they came with the game: a folder's list grows, so no copy is kept.
RemoteFile OffsetsOf(MapObjectEnum kind, const std::string& folder)
{
    const std::string path = fmt::format("{}/{}/deviation.json", EnumName(kind), folder);
    // Without a stored path RemoteFile writes no copy. The address is the same either way, so a
    // failure is found again under it.
    return {RemoteFile::IsStored(path) ? path : "", servedRoot + path};
}

/// The first that holds something; none when all are empty.
template <class Queues>
auto* FirstWaiting(Queues& queues)
{
    const auto found = std::ranges::find_if(queues, [](const auto& queue) { return !queue.empty(); });
    return found == queues.end() ? nullptr : &*found;
}

void Take(auto& queue, int most, const auto& work)
{
    for (; most > 0 && !queue.empty(); --most)
    {
        const auto first = std::move(queue.front());
        queue.pop_front();
        work(first);
    }
}

// A template because MapImages::Image is private and can't be named here. A door's picture lies
// among the Objects under its own name; a layer that isn't listed gives none.
template <class Image>
std::optional<Image> ImageOf(MapObjectEnum layer, const CellInfo& cell)
{
    if (layer == Tiles) return Image{Tiles, cell.BackFolderName, cell.BackName};
    if (layer == SmTiles) return Image{SmTiles, cell.MiddleFolderName, cell.MiddleName};
    if (layer == Objects) return Image{Objects, cell.FrontFolderName, cell.FrontName, cell.FrontAnimationFrame};
    if (layer == DoorObj)
        return Image{Objects, cell.FrontFolderName, cell.DoorFrontName, cell.FrontAnimationFrame, true};
    return std::nullopt;
}
} // namespace

std::string MapImages::Image::Path() const { return fmt::format("{}/{}/{}.png", EnumName(kind), folder, name); }
bool MapImages::Image::HasFailed() const { return RemoteFile(Path(), servedRoot + Path()).HasFailed(); }

SpriteDataPtr MapImages::Cached(const Image& image) const
{
    const auto& ofKind = cached[Index(image.kind)];
    const auto found = ofKind.find(image.Key());
    return found == ofKind.end() ? nullptr : found->second;
}

SpriteDataPtr MapImages::LoadSceneImage(MapObjectEnum mapEnum, CellInfo& info)
{
    // The old routine is stopped first, so that a new map doesn't leave two of them calling
    // updateMap.
    if (std::exchange(isFirstLoad, false))
    {
        RefreshCoroutine.Stop();
        RefreshCoroutine = Routines::Start(this, RefreshMapLoad(5), "RefreshMapLoad");
    }
    // Front_Index 120 with DoorOffset 2 gives "00122". The name stays in the cell, so after a
    // change of DoorOffset it must be emptied to be made anew.
    if (mapEnum == DoorObj && info.DoorFrontName.empty())
    {
        info.DoorFrontName = FiveDigits(info.Front_Index + info.DoorOffset);
        info.FrontFolderName = fmt::format("OBJECTS{}", info.FrontIndex);
    }
    const auto image = ImageOf<Image>(mapEnum, info);
    if (!image) return nullptr;
    SpriteDataPtr found = Cached(*image);
    if (!found) AreaInAdvanceLoadSpriteQueue(mapEnum, info);
    return found;
}

// It calls and then waits 0.1 seconds, about fifty times for 5 seconds, so that the scene can pick
// up pictures that arrive meanwhile.
Routine MapImages::RefreshMapLoad(int seconds)
{
    for (float passed = 0; passed < static_cast<float>(seconds); passed += 0.1f)
    {
        CallIfSet(updateMap);
        co_await Seconds(0.1f);
    }
}

void MapImages::AreaInAdvanceLoadSpriteQueue(MapObjectEnum mapEnum, const CellInfo& info)
{
    const auto image = ImageOf<Image>(mapEnum, info);
    // The insert comes last: a picture that failed lately isn't marked, and can be queued once
    // HasFailed lets it.
    if (image && !Cached(*image) && !image->HasFailed() && downloadImageTagDict.insert(image->Key()).second)
        aroundView[Index(image->kind)].push_back(*image);
}

void MapImages::AddInAdvanceLoadSpriteQueue(MapObjectEnum mapEnum, CellInfo& info)
{
    if (mapEnum == Objects && info.FrontName.empty())
    {
        info.FrontName = FiveDigits(info.Front_Index);
        info.FrontFolderName = fmt::format("OBJECTS{}", info.FrontIndex);
    }
    const auto image = ImageOf<Image>(mapEnum, info);
    // One that has been in aroundView is skipped. The reverse isn't checked, so a picture may wait
    // in both lines; Serve and Start then pass over the second.
    if (!image || image->isDoor || Cached(*image) || downloadImageTagDict.contains(image->Key())) return;
    if (needDownloadImageTagDict.insert(image->Key()).second) wholeMap[Index(image->kind)].push_back(*image);
}

bool MapImages::ServeArea()
{
    auto* queue = FirstWaiting(aroundView);
    if (queue) Take(*queue, 100, [this](const Image& image) { Serve(image, downloadNow); });
    return queue;
}

void MapImages::Preload()
{
    auto* queue = FirstWaiting(wholeMap);
    if (!queue) return;
    Take(*queue, CurrentScene() == GP_City ? 10 : 50, [this](const Image& image) { Serve(image, downloadLater); });
    // FirstWaiting goes by kind, so emptying the last queue means that the whole map has been
    // looked for. Pictures may still wait in downloadLater when isLoadAll is set.
    if (queue != &wholeMap.back() || !queue->empty()) return;
    Log::Error("地图图片加载完成");
    if (const auto& map = DataManager::Instance().mMap) map->isLoadAll = true;
}

void MapImages::Serve(const Image& image, Queues& missing)
{
    if (Cached(image)) return;
    LocalExistImageJson(image);
    if (RemoteFile::IsStored(image.Path())) return Start(image);
    Image& waiting = missing[Index(image.kind)].emplace_back(image);
    // With anim 0, SetMapTextureToCache lists no further frames for it.
    if (waiting.isDoor) waiting.anim = 0;
}

void MapImages::DownloadMapImageData()
{
    if (auto* queue = FirstWaiting(downloadNow)) Take(*queue, 100, [this](const Image& image) { Start(image); });
}

void MapImages::ContinuousDownloadMapImage()
{
    auto* queue = FirstWaiting(downloadLater);
    // The rest of the map waits for downloadNow, and for a scene and a line that allow it. Only
    // time in which all this holds is counted, so at most ten start about every half second.
    if (!queue || FirstWaiting(downloadNow)) return;
    if ((CurrentScene() != GP_City && CurrentScene() != GP_SCENE) || ZPingNet::download() > DataManager::NetDelay)
        return;
    downloadjsonWaitDeltaTime += Time::DeltaSeconds();
    if (downloadjsonWaitDeltaTime <= 0.5f) return;
    downloadjsonWaitDeltaTime = 0;
    Take(*queue, 10, [this](const Image& image) { Start(image); });
    if (queue == &downloadLater.back() && queue->empty()) Log::Error("地图图片下载完成");
}

void MapImages::Start(Image image)
{
    // The insert is tried last, so a key is marked only when its loading starts. It stays marked
    // until that fails or Clear comes.
    if (image.name.empty() || Cached(image) || !askedImages.insert(image.Key()).second) return;
    Routines::Start(this, Load(std::move(image)), "a map's picture");
}

// The picture is taken by value, as the coroutine can outlive the call that starts it. Once
// isLoaded is set, `read` has gone through and `texture` is filled.
Routine MapImages::Load(Image image)
{
    TexturePtr texture;
    const auto read = [&texture](const std::string& bytes) { texture = ReadTexture(bytes); };
    RemoteFile file(image.Path(), servedRoot + image.Path());
    file.isMeasured = true;
    co_await file.Fetch(read);
    if (!file.isLoaded)
    {
        Log::Error(file.wasStored ? " 图片加载失败 " + file.LocalAddress() : file.address + "图片下载失败");
        // Without its marks it can be asked for again, though AreaInAdvanceLoadSpriteQueue holds
        // it back while HasFailed.
        for (auto* marks : {&downloadImageTagDict, &needDownloadImageTagDict, &askedImages}) marks->erase(image.Key());
    }
    else if (DataManager::isUseDynamic)
        MapTileDynamicInfosQueue.push_back({std::move(image), texture});
    else
        SetMapTextureToCache(image.folder, image.name, image.kind, texture, image.anim);
}

void MapImages::TakeLoadedTextures()
{
    if (MapTileDynamicInfosQueue.empty()) return;
    for (const auto& [image, texture] : std::exchange(MapTileDynamicInfosQueue, {}))
        SetMapTextureToCache(image.folder, image.name, image.kind, texture, image.anim);
}

void MapImages::SetMapTextureToCache(const std::string& folder, const std::string& name, MapObjectEnum mapEnum,
                                     TexturePtr texture, int anim)
{
    const Rectangle whole{0, 0, static_cast<float>(texture->width), static_cast<float>(texture->height)};
    SetMapTextureToCache(folder, name, mapEnum, std::move(texture), whole, anim);
}

void MapImages::SetMapTextureToCache(const std::string& folder, const std::string& name, MapObjectEnum mapEnum,
                                     TexturePtr bigTexture, const Rectangle& part, int anim)
{
    if (Index(mapEnum) >= cached.size()) return;
    const std::string key = folder + "_" + name;
    const auto sprite = std::make_shared<Sprite>(key, std::move(bigTexture));
    sprite->part = part;
    const auto data = std::make_shared<SpriteData>(SpriteData{.sprite = sprite, .name = ReadText(name, 0)});
    cached[Index(mapEnum)][key] = data;

    // The low seven bits count the frames and 0x80 is the blend: 0x83 gives 3 frames, and blend on
    // this picture. If it is named "00042", the frames are "00042", "00043" and "00044".
    const int count = anim > 0 ? anim & 0x7f : 0;
    if (count == 0) return;
    data->blend = anim & 0x80;
    // The list is made while still empty; its presence keeps the same frames from being queued
    // again.
    if (!MapAnimitionSpriteDict.try_emplace(key).second) return;
    MapAnimitionSpriteNumbleDict[key] = count;
    for (int i = 0; i < count; ++i)
        TempLoadSceneAnimQueue.push_back({{mapEnum, folder, FiveDigits(data->name + i)}, key});
}

bool MapImages::AssembleFrame()
{
    if (TempLoadSceneAnimQueue.empty()) return false;
    AnimationFrame next = std::move(TempLoadSceneAnimQueue.front());
    TempLoadSceneAnimQueue.pop_front();
    const Image& image = next.image;

    const SpriteDataPtr frame = Cached(image);
    const bool hasFailed = !frame && image.HasFailed();
    if (!frame && !hasFailed) Start(image);
    LocalExistImageJson(image);
    // A frame needs its picture and a verdict on the folder's offsets: read, or noted as lost.
    // Until then it goes to the back, so that others get their turn.
    if (!frame || !(SpriteJsonDict.contains(image.folder) || downloadImageLoseDict.contains(image.folder)))
    {
        TempLoadSceneAnimQueue.push_back(std::move(next));
        return !hasFailed;
    }

    Frames& frames = MapAnimitionSpriteDict[next.listKey];
    if (std::ranges::count(frames, frame)) return true;
    Place(*frame, image);
    // Frames can arrive in any order; upper_bound keeps the list sorted by number.
    frames.insert(std::ranges::upper_bound(frames, frame->name, {}, &SpriteData::name), frame);
    return true;
}

// 100 pixels make one unit, and y is turned upwards. A picture of 48 by 32 with the offset 10, -40
// lands at 0.34, 0.24; with 10, 0 it lands at 0.10, 0.16. With 0, 0 pos stays as it was.
void MapImages::Place(SpriteData& frame, const Image& image) const
{
    const Vector2 half = frame.sprite->part.Size() / 2;
    const IconInfo* entry = nullptr;
    if (const auto document = SpriteJsonDict.find(image.folder); document != SpriteJsonDict.end())
    {
        const auto& entries = document->second.datas;
        if (const auto found = std::ranges::find(entries, image.name, &IconInfo::name); found != entries.end())
            entry = &*found;
    }
    if (!entry)
    {
        frame.pos = half / 100;
        return;
    }
    frame.offset = {entry->x, entry->y};
    if (entry->y != 0)
        frame.pos = Vector2{half.x + entry->x, -(half.y + entry->y)} / 100;
    else if (entry->x != 0)
        frame.pos = Vector2{entry->x, half.y} / 100;
}

void MapImages::LocalExistImageJson(const Image& image)
{
    if (SpriteJsonDict.contains(image.folder) || OffsetsOf(image.kind, image.folder).HasFailed()) return;
    // A new folder starts at 0 and so is asked for at once; asked at second 100, it isn't asked
    // for again before 110.
    double& next = tempJsonLoadTimer[image.folder];
    if (next > Time::RealSeconds()) return;
    next = Time::RealSeconds() + 10;
    Routines::Start(this, DownloadMapImageJson(image.kind, image.folder), "a map's offsets");
}

Routine MapImages::DownloadMapImageJson(MapObjectEnum kind, std::string folder)
{
    const auto read = [&](const std::string& text) { SpriteJsonDict[folder] = ParseAnimationJson(text); };
    RemoteFile file = OffsetsOf(kind, folder);
    // Without a stored path there is no copy to look for, so it goes straight to the server.
    Routine loading = file.stored.empty() ? file.Download(read) : file.Fetch(read);
    co_await loading;
    if (file.isLoaded) co_return;
    // AssembleFrame then stops waiting, and Place falls back on half the picture's size.
    downloadImageLoseDict.insert(folder);
    Log::Error("文件下载失败 地址：" + file.address);
}

void MapImages::Clear()
{
    for (auto& ofKind : cached)
        for (const auto& [key, image] : std::exchange(ofKind, {})) ReleaseTexture(image->sprite);
    MapAnimitionSpriteDict.clear();
    MapAnimitionSpriteNumbleDict.clear();
    TempLoadSceneAnimQueue.clear();
    SpriteJsonDict.clear();
    tempJsonLoadTimer.clear();
    // Marks left behind would keep the scene from asking again for pictures that were just
    // released.
    for (auto* marks : {&downloadImageLoseDict, &downloadImageTagDict, &needDownloadImageTagDict, &askedImages})
        marks->clear();
}
