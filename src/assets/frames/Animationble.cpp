/*
 * Keeps a clip's frames by direction and starts to load a direction when it is first asked for.
 * Find doesn't wait: it returns the stored frames, or a shared empty list while a load is under
 * way. SetImageData enters the frames without sprites and Show fills them in place, so whoever
 * holds the list sees them appear. The offset model that Find stores decides where Show puts them.
 */
#include "assets/frames/Animationble.h"

#include "assets/remote/SpriteMsg.h"
#include "config/tables/EffectTables.h"
#include "engine/time/Time.h"
#include "framework/Debuge.h"

#include <fmt/format.h>

Animationble::Animationble(const AnimationInfo& clip)
    : key(clip.sKey), tolatKey(clip.tolalKey), folder(clip.folder),
      unitAnimKey(fmt::format("{}_{}", clip.appr, clip.anim)), appr(clip.appr), animType(clip.anim),
      effectId(clip.effectId), tempEffectId(clip.tempEffectId), effectpro(clip.style),
      read_count_direction(clip.count_direction), speed(clip.speed), data(clip.data)
{
}

// With one direction Find maps every orientation to 0, and appr and tempEffectId both stay 0, so
// its first check passes.
Animationble::Animationble(Frames frames) : read_count_direction(1)
{
    AnimDict[0] = std::make_shared<Frames>(std::move(frames));
}

FramesPtr Animationble::GetAnims(int orientation, EffectOffsetModel model, bool isHand)
{
    return Find(orientation, model, isHand, true);
}

FramesPtr Animationble::GetAnimss(int orientation, EffectOffsetModel model, bool isHand)
{
    return Find(orientation, model, isHand, false);
}

FramesPtr Animationble::Find(int orientation, EffectOffsetModel model, bool isHand, bool downloads)
{
    static const FramesPtr tempList = std::make_shared<Frames>();
    if (tempEffectId != appr) return tempList;
    if (read_count_direction == 1) orientation = 0;

    // Stored for Show, which places sprites that arrive later by the model asked for last.
    const bool isOtherModel = std::exchange(mOffsetModel, model) != model;
    if (const auto loaded = AnimDict.find(orientation); loaded != AnimDict.end())
    {
        if (isOtherModel && model == EffectOffsetModel::Centre)
            for (const SpriteDataPtr& frame : *loaded->second) frame->pos = {};
        return loaded->second;
    }

    // A new entry is 0, so the first request passes. When a load begins at second 100, further
    // requests get the empty list until 110; otherwise each frame would begin another.
    double& next = tempDownloadLogDict[orientation];
    if (!isHand && Time::RealSeconds() < next) return tempList;
    // This path returns null, not the empty list, so callers with isHand have to check for it.
    if (isHand)
    {
        Debuge::LogError(fmt::format("加载动画图片={}-{}", key, orientation));
        return nullptr;
    }
    if (HasFailed(orientation)) return tempList;
    isdead = false;
    // A look that found nothing on the device doesn't hold back the download.
    if (LocalIsExistTexture(orientation, downloads)) next = Time::RealSeconds() + 10;
    return tempList;
}

int Animationble::LoadedFrames() const
{
    int count = 0;
    for (const auto& [direction, frames] : AnimDict)
        for (const SpriteDataPtr& frame : *frames) count += frame->sprite != nullptr;
    return count;
}

FramesPtr Animationble::SetImageData(const GameUnitAnimtionImage& document, int orien)
{
    // A second document for a direction is ignored, so totalNumberPages counts its frames once.
    if (AnimDict.contains(orien)) return nullptr;
    animImageText = document;
    totalNumberPages += static_cast<int>(document.datas.size());
    Frames frames;
    for (const IconInfo& info : document.datas)
        frames.push_back(std::make_shared<SpriteData>(SpriteData{.scale = FrameScale(), .key = info.name}));
    return AnimDict[orien] = std::make_shared<Frames>(std::move(frames));
}

void Animationble::Show(SpriteData& frame, const IconInfo& info, SpritePtr sprite) const
{
    frame.scale = FrameScale();
    // The size has to be read before the sprite is moved away below.
    frame.pos = GetAnimSpriteOffset(info, sprite->Size());
    frame.sprite = std::move(sprite);
}

Vector2 Animationble::GetAnimSpriteOffset(const IconInfo& frame, Vector2 size) const
{
    using enum EffectOffsetModel;
    constexpr Vector2 cellCorner{-0.254f, 0.16f};
    // A hundred pixels make one world unit, and a frame's y is turned over. Model Effect, size 64
    // by 80, offsets 10 and 20, all_offset 0: (32 + 10, -40 - 20) / 100 = (0.42, -0.6).
    const auto at = [&](float x, float y)
    { return (data.all_offset + Vector2{x + frame.offsetx, y - frame.offsety}) / 100; };

    if (mOffsetModel == Centre) return {};
    if (appr > 50000 && appr < 52000) return at(0, 0); // their offsets are those of their middles
    if (mOffsetModel == Unit) return at(size.x / 2, -size.y / 2) + cellCorner;
    if (mOffsetModel == Effect) return at(size.x / 2, -size.y / 2);
    if (mOffsetModel == LongZhi) return at(0, size.y / 2);
    return mOffsetModel == CentreOffset && appr <= 50000 ? at(0, 0) + cellCorner : at(0, 0);
}

void Animationble::AddOtherEffect(const std::vector<S255_CONTENT_EFFECT_DATA>& others, const std::string& parentStr)
{
    eventList.clear();
    for (const S255_CONTENT_EFFECT_DATA& other : others)
    {
        // A negative animIndex fits every action.
        if (other.effectId == 0 || (other.animIndex >= 0 && other.animIndex != animType)) continue;
        const DB_EFFECT_CFGProperty* style = DB_EFFECT_STYLEAsset::Instance().Find(other.effectId);
        if (!style) continue;
        // A scale of 0 goes on as -1, the value with which AnimationUserData asks for the tables'
        // scale.
        AtlasPtr atlas = SpriteMsg::Instance().GetEffectAnimationData(
            DB_EFFECT_CFGAsset::Instance().Of(*style).N1_ACT_P_CLASS, other.effectId, animType, data.playCount,
            data.clearBlack, data.highlight, data.darken, 0, data.transparence, data.offsetX, data.offsetY,
            other.scale == 0 ? -1 : other.scale, parentStr);
        // The pointer to this atlas is weak because the atlas itself owns eventList; a strong one
        // would keep it alive for good.
        eventList.push_back({weak_from_this(), std::move(atlas), other, style});
    }
}

void Animationble::Release()
{
    if (!IsPackaged()) // those belong to the game's resources
        for (const auto& [direction, frames] : AnimDict)
            for (const SpriteDataPtr& frame : *frames) ReleaseTexture(frame->sprite);
    AnimDict.clear();
    // Without the waiting times the next request can load at once.
    tempDownloadLogDict.clear();
    totalNumberPages = 0;
    eventList.clear();
}

void Animationble::RemoveBackgroundColor(Texture& texture)
{
    for (uint32_t& pixel : texture.Pixels())
    {
        // Alpha becomes the brightest channel cubed over 255 squared: 255 stays 255, 128 gives 32,
        // 0 gives 0. The former alpha is dropped. A second run changes no pixel, since the colours
        // are kept.
        const uint32_t most = std::max({pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255});
        pixel = (pixel & 0xffffff) | most * most * most / (255 * 255) << 24;
    }
    ++texture.version;
}
