#pragma once

#include "assets/frames/Animationble.h"
#include "assets/remote/MapImages.h"
#include "engine/scene/AudioSource.h"
#include "framework/managers/ZManagerTemplate.h"

#include <optional>

/// Fetches what isn't in the bundles: atlases, pictures, tables, documents and sounds. Each comes from the device when
/// it has a copy, else from the resource server. A routine belongs to whoever starts it, and ends with him.
class SpriteMsg final : public ZManagerTemplate<SpriteMsg>
{
public:
    template <class T>
    using Receiver = std::function<void(const T&)>;

    // ---- Atlases (SpriteMsgAtlases.cpp). All who ask for a clip share it, and its settings are those of the last.
    // None when the appearance has no such action.
    /// `type`: see AnimationInfo.
    AtlasPtr GetAnimationData(int type, int id, int effectId, int anim, int playCount, bool clearBlack, bool highlight,
                              float speed, float transparence, float offset_x, float offset_y, float scale,
                              bool darken);
    AtlasPtr GetEffectAnimationData(int type, int id, int anim, int playCount, bool clearBlack, bool highlight,
                                    bool darken, float speed, float transparence, float offset_x, float offset_y,
                                    float scale, const std::string& parentStr);
    AtlasPtr GetEffectAnimationData(int type, int id, int anim, AnimationUserData data, const std::string& parentStr);
    /// As it is in its style, and played without end. A `speed` of 0 is the style's.
    AtlasPtr GetEffectAnimationData(int type, int id, int anim, float speed);
    AtlasPtr LoadWarImage(int type, int effectId, int anim);

    /// The appearances of a battle, whose stored atlases LoadPreinstallData reads ahead.
    void AddPreUnitEffectList(std::vector<int> ids) { PreUnitEffectIdList = std::move(ids); }
    Routine LoadPreinstallData();
    /// With `isTime` it gives up after ten seconds.
    Routine PreinstallLoadAminTex(bool isTime);

    // ---- Pictures (SpriteMsgPictures.cpp)
    // Of items, titles and what is worn; a stand-in for one that is missing. `pos` is in pixels.
    void LoadItemImageSprite(int name, Owner owner, Receiver<SpriteDataPtr> receive);
    void LoadItemImageSprite(const std::string& name, Owner owner, Receiver<SpriteDataPtr> receive);
    void LoadItemImageSprite(const std::string& path, const std::string& name, Owner owner,
                             Receiver<SpriteDataPtr> receive);
    void LoadTilteImageSprite(int name, Owner owner, Receiver<SpriteDataPtr> receive);
    void LoadTilteImageSprite(const std::string& name, Owner owner, Receiver<SpriteDataPtr> receive);
    void LoadEquipModelImageSprite(int name, Owner owner, Receiver<SpriteDataPtr> receive);
    void LoadEquipModelImageSprite(const std::string& name, Owner owner, Receiver<SpriteDataPtr> receive);
    void LoadIEquipImageSprite(const std::string& path, const std::string& name, Owner owner,
                               Receiver<SpriteDataPtr> receive);
    /// A number with six digits, another name as it is.
    static std::string GetItemIconName(const std::string& icon);
    /// Reads where the pictures of what is worn are drawn; once.
    void LoadEquipOffsetTexture();

    // By path. Nothing is received of one that is missing.
    static Routine LoadServerSprite(std::string path, std::string name, Receiver<SpritePtr> receive);
    Routine LoadUiDataSprite(std::string path, std::string key, Receiver<SpritePtr> receive);
    static Routine LoadServerTexture(std::string path, Receiver<TexturePtr> receive);
    /// With the offset in the document beside it; none when it is missing. `pos` is in world units.
    static Routine LoadSingleTexture(std::string path, std::string name, Receiver<SpriteDataPtr> receive);

    // Those from `start` to `end`, each number with as many digits as `retainZore` ("0000") has. Nothing is received
    // of a series with a gap.
    static Routine LoadSingleTexture(std::string path, int start, int end, Receiver<Frames> receive,
                                     std::string namePrefix, std::string retainZore);
    /// The same, kept by their numbers.
    Routine LoadPrguseTexture(std::string path, int start, int end, Receiver<Frames> receive, std::string namePrefix,
                              std::string retainZore);
    static Routine LoadSingleSprites(std::string path, int start, int end, Receiver<std::vector<SpritePtr>> receive,
                                     std::string namePrefix, std::string retainZore, std::string extension);

    std::map<std::string, SpritePtr> UiDataImageDict;
    MapImages map;

    // ---- Other files (SpriteMsgFiles.cpp)
    static Routine LoadServerMapFile(std::string path, Receiver<std::string> receive);
    // Tables are always downloaded, and put where they are read from.
    static Routine LoadResServerBaseCSV(std::string name, Receiver<bool> receive);
    static Routine LoadResServerCSVUseBasePath(std::string url, Receiver<std::optional<std::string>> receive);
    static Routine LoadResServerCSVUsePath(std::string url, Receiver<bool> receive);
    /// Empty when it fails.
    static Routine LoadResServerJson(std::string url, Receiver<std::string> receive);

    /// A sound that is there is received and given at once. Else only the first who asks receives it, when it has come.
    AudioClipPtr GetAudioClip(const std::string& name, Owner owner, Receiver<AudioClipPtr> receive);
    Routine LoadSoundFile(std::string name, Receiver<AudioClipPtr> receive);
    void LoadSoundPath(const std::string& url, Owner owner, Receiver<AudioClipPtr> receive);
    Routine LoadSoundUrl(std::string url, Receiver<AudioClipPtr> receive);

    // ---- All of them (SpriteMsg.cpp)
    /// Does a frame's share of what waits.
    void Update();
    /// Releases all that is kept in memory.
    void ClearDict();

private:
    friend class Animationble;

    struct LoadSoundData
    {
        std::string name;
        Receiver<AudioClipPtr> mAction;
    };
    /// What waits of the atlases of a kind.
    struct AtlasQueues
    {
        std::deque<std::function<void()>> sheets, downloads;
    };

    void OnClear() override;
    void OnDispose() override;
    AtlasQueues& QueuesOf(std::string_view folder);
    bool CutSheets(AtlasQueues& queues, size_t mostWhenSilent);
    bool CutSheetsSlowly(AtlasQueues& queues, bool alwaysCounts);
    void LoadSound();
    void DestoryAnimationSpriteData();

    AtlasPtr LoadAnimSprite(const AnimationInfo& info);
    AtlasPtr LoadEffect(AnimationInfo info);
    void LoadItem(const std::string& path, const std::string& name, bool isWorn, Owner owner,
                  Receiver<SpriteDataPtr> receive);
    Routine LoadItemTexture(std::string path, std::string name, bool isWorn, Receiver<SpriteDataPtr> receive);

    std::unordered_map<std::string, AtlasPtr> AnimationDataDict;
    AtlasQueues players, npcs, monsters, effects;
    float loadMonSpriteTime = 0;
    std::vector<int> PreUnitEffectIdList;
    std::set<int> effectPreinstallIdList;

    std::map<std::string, SpriteDataPtr> ItemImageDict;
    std::optional<std::map<std::string, SpriteOffsetInfo>> EquipOffsetDataDict;

    std::map<std::string, AudioClipPtr> SoundDict;
    std::set<std::string> SoundLoadRecordDict; // have been asked for
    std::deque<LoadSoundData> LoadSoundDataQueue;
};
