#pragma once

#include "assets/remote/SpriteData.h"
#include "engine/scene/Routine.h"
#include "records/TileMap.h"

#include <array>
#include <deque>
#include <map>
#include <set>
#include <unordered_map>

/// The pictures of tile maps: `SpriteMsg::Instance().map`. Those around the view come first, the rest of the map
/// follows while the line is free. A picture is known by its key, "FOLDER_NAME".
class MapImages final : public Trackable
{
public:
    /// A layer of a cell. None while it isn't there: it is then fetched, so ask again.
    SpriteDataPtr LoadSceneImage(MapObjectEnum mapEnum, CellInfo& info);
    /// It will be needed soon.
    void AreaInAdvanceLoadSpriteQueue(MapObjectEnum mapEnum, const CellInfo& info);
    /// It is somewhere on the map.
    void AddInAdvanceLoadSpriteQueue(MapObjectEnum mapEnum, CellInfo& info);

    /// The frames of animated objects that have come, by the key of the first; and how many there are to be.
    std::map<std::string, Frames> MapAnimitionSpriteDict;
    std::map<std::string, int> MapAnimitionSpriteNumbleDict;

    /// Set it when the map changes: after the next LoadSceneImage, `updateMap` is called for five seconds.
    bool isFirstLoad = true;
    /// Makes the scene ask for its pictures again. Wrap it in WhileAlive.
    std::function<void()> updateMap;

    /// Makes a picture known. `anim` is a cell's FrontAnimationFrame.
    void SetMapTextureToCache(const std::string& folder, const std::string& name, MapObjectEnum mapEnum,
                              TexturePtr texture, int anim);
    /// The same for a part of a texture that many share.
    void SetMapTextureToCache(const std::string& folder, const std::string& name, MapObjectEnum mapEnum,
                              TexturePtr bigTexture, const Rectangle& part, int anim);

    // ---- A frame's work, as SpriteMsg deals it out. Those that answer say whether there was any.
    bool ServeArea();
    bool AssembleFrame();
    void Preload();
    void DownloadMapImageData();
    void ContinuousDownloadMapImage();
    void TakeLoadedTextures();

    /// Releases all pictures, and forgets what was asked for.
    void Clear();

private:
    struct Image
    {
        MapObjectEnum kind; // Tiles, SmTiles or Objects
        std::string folder, name;
        int anim = 0;
        bool isDoor = false;

        std::string Key() const { return folder + "_" + name; }
        std::string Path() const;
        bool HasFailed() const; ///< see RemoteFile
    };
    /// One for each kind, the ground's first.
    using Queues = std::array<std::deque<Image>, 3>;
    struct MapTileDynamicInfo
    {
        Image image;
        TexturePtr texture;
    };
    struct AnimationFrame
    {
        Image image;
        std::string listKey;
    };

    SpriteDataPtr Cached(const Image& image) const;
    void Serve(const Image& image, Queues& missing);
    void Start(Image image);
    Routine Load(Image image);
    Routine RefreshMapLoad(int seconds);
    void LocalExistImageJson(const Image& image);
    Routine DownloadMapImageJson(MapObjectEnum kind, std::string folder);
    void Place(SpriteData& frame, const Image& image) const;

    std::array<std::unordered_map<std::string, SpriteDataPtr>, 3> cached; // by kind
    Queues aroundView, wholeMap;                                          // to be looked for on the device
    Queues downloadNow, downloadLater;                                    // those of them that aren't there
    std::set<std::string> downloadImageTagDict, needDownloadImageTagDict; // have been in aroundView, in wholeMap
    std::deque<MapTileDynamicInfo> MapTileDynamicInfosQueue;
    float downloadjsonWaitDeltaTime = 0;
    RunningRoutine RefreshCoroutine;

    std::deque<AnimationFrame> TempLoadSceneAnimQueue;
    std::set<std::string> askedImages;

    // ---- The offsets of a folder's frames
    std::map<std::string, GameUnitAnimtionImage> SpriteJsonDict;
    std::set<std::string> downloadImageLoseDict;     // folders that were without when they were asked for
    std::map<std::string, double> tempJsonLoadTimer; // real seconds from which they may be asked for again
};
