#pragma once

#include "assets/frames/AnimationInfo.h"
#include "assets/remote/SpriteData.h"
#include "engine/scene/Routine.h"

#include <map>

/// From where the offsets of an atlas's frames are measured.
enum class EffectOffsetModel : int32_t
{
    None = 0,
    Unit = 1,   // their upper left corner, from that of a map's cell
    Effect = 2, // their upper left corner
    LongZhi = 3,
    Centre = 4, // they have none
    CentreOffset = 5,
};

class Animationble;
using AtlasPtr = std::shared_ptr<Animationble>;
using FramesPtr = std::shared_ptr<const Frames>;

/// The atlas of a clip: its frames for each direction. A direction is loaded when it is first asked for.
/// SpriteMsg hands atlases out.
class Animationble : public std::enable_shared_from_this<Animationble>
{
public:
    /// An effect that plays along with the clip.
    struct AnimationEffectData
    {
        std::weak_ptr<Animationble> root;
        AtlasPtr animation; // none when it hasn't the clip's action
        S255_CONTENT_EFFECT_DATA otherEffectData;
        const DB_EFFECT_CFGProperty* effectPro = nullptr;
    };

    explicit Animationble(const AnimationInfo& clip);
    /// Of frames that are at hand, as direction 0.
    explicit Animationble(Frames frames);

    /// Empty until the direction's document has come, so ask in each frame; the sprites then come one by one.
    /// With `isHand` nothing is loaded, and there are none for a direction that is missing.
    FramesPtr GetAnims(int orientation, EffectOffsetModel model, bool isHand);
    /// The same without downloading a direction.
    FramesPtr GetAnimss(int orientation, EffectOffsetModel model, bool isHand);
    /// How many have their sprites, in all directions.
    int LoadedFrames() const;
    /// Takes a direction from a stored sheet, "FOLDER/KEY_DIRECTION.png". It is cut when SpriteMsg has time.
    void LoadLocalTextureAtlas(int orien);

    void AddOtherEffect(const std::vector<S255_CONTENT_EFFECT_DATA>& others, const std::string& parentStr);
    /// Frees the frames' pixels. Whoever asks for a direction after that has it loaded anew.
    void Release();

    /// Where the middle of a frame of that size is drawn, in world units.
    Vector2 GetAnimSpriteOffset(const IconInfo& frame, Vector2 size) const;
    /// Makes black transparent, and dark colours nearly so.
    static void RemoveBackgroundColor(Texture& texture);

    std::string key, tolatKey, folder; // see AnimationInfo
    std::string unitAnimKey;           // "3000_1"
    int appr = 0, animType = 0, effectId = 0, tempEffectId = 0;
    const DB_EFFECT_CFGProperty* effectpro = nullptr;
    int read_count_direction = 0; // with 1, every direction is that one
    float speed = 0;              // seconds for a pass
    AnimationUserData data;
    std::vector<AnimationEffectData> eventList;

    GameUnitAnimtionImage animImageText; // the document that came last
    int totalNumberPages = 0;            // the frames of all documents
    bool isAtLocal = true;               // the last direction needed no download
    bool isdead = false;                 // the document that was asked for last has failed to come
    EffectOffsetModel mOffsetModel = EffectOffsetModel::Effect;

private:
    FramesPtr Find(int orientation, EffectOffsetModel model, bool isHand, bool downloads);
    /// Begins to load a direction from where it is nearest; false when there is no such place.
    bool LocalIsExistTexture(int orien, bool downloads);
    void LoadLocalCityEffectSprite(int orien);
    static Routine LoadDirection(std::weak_ptr<Animationble> atlas, int orien);
    static Routine LoadFrame(std::weak_ptr<Animationble> atlas, std::string path, IconInfo info, SpriteDataPtr frame,
                             bool isExpected);
    void BeginLoadSprite(const Frames& frames, const GameUnitAnimtionImage& document, const TexturePtr& sheet,
                         const std::string& path) const;

    /// Lists a direction's frames, still without sprites. None when it has them already.
    FramesPtr SetImageData(const GameUnitAnimtionImage& document, int orien);
    void Show(SpriteData& frame, const IconInfo& info, SpritePtr sprite) const;
    Vector2 FrameScale() const { return data.all_scale.x == 0 ? Vector2{1, 1} : data.all_scale; }
    bool IsPackaged() const { return effectpro && effectpro->show == 1; }
    std::string Path(int orien) const;
    bool HasFailed(int orien) const; ///< the direction's document; it is asked for again after a while

    std::map<int, FramesPtr> AnimDict;
    std::map<int, double> tempDownloadLogDict; // real seconds from which a direction may be asked for again
};
