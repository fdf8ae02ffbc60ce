/*
 * Turns requests for an animation clip into a shared atlas, and reads the atlases of a coming
 * battle ahead. The public calls fill an AnimationInfo, have SetData or SetEffectData complete it,
 * and go on only if it is then marked Activate. LoadAnimSprite keeps the atlases in
 * AnimationDataDict by the info's key, so a later request for that key rewrites the settings of an
 * atlas others already hold. The preload takes the same way through LoadWarImage, then asks each
 * atlas for its directions.
 */
#include "assets/remote/SpriteMsg.h"
#include "config/tables/EffectTables.h"
#include "engine/Log.h"
#include "engine/time/Time.h"

AtlasPtr SpriteMsg::GetAnimationData(int type, int id, int effectId, int anim, int playCount, bool clearBlack,
                                     bool highlight, float speed, float transparence, float offset_x, float offset_y,
                                     float scale, bool darken)
{
    // A negative id sets `sex`: -3 gives true, 3 gives false.
    AnimationInfo info{.type = type, .id = id, .anim = anim, .speed = speed, .effectId = effectId, .sex = id < 0};
    info.data = {playCount, offset_x, offset_y, clearBlack, highlight, darken, transparence, {}, {scale, scale}, speed};
    info.SetData();
    return info.Activate ? LoadAnimSprite(info) : nullptr;
}

AtlasPtr SpriteMsg::GetEffectAnimationData(int type, int id, int anim, int playCount, bool clearBlack, bool highlight,
                                           bool darken, float speed, float transparence, float offset_x, float offset_y,
                                           float scale, const std::string& parentStr)
{
    return LoadEffect(
        {.type = type,
         .id = id,
         .anim = anim,
         .speed = speed,
         .itemIdStr = parentStr,
         .data = {playCount, offset_x, offset_y, clearBlack, highlight, darken, transparence, {}, {scale, scale}}});
}

AtlasPtr SpriteMsg::GetEffectAnimationData(int type, int id, int anim, AnimationUserData data,
                                           const std::string& parentStr)
{
    return LoadEffect({.type = type, .id = id, .anim = anim, .itemIdStr = parentStr, .data = std::move(data)});
}

AtlasPtr SpriteMsg::GetEffectAnimationData(int type, int id, int anim, float speed)
{
    return GetEffectAnimationData(type, id, anim, -1, false, false, false, speed, 1, 0, 0, -1, "");
}

AtlasPtr SpriteMsg::LoadWarImage(int type, int effectId, int anim)
{
    return GetAnimationData(type, 0, effectId, anim, -1, false, false, 1, 1, 0, 0, -1, false);
}

AtlasPtr SpriteMsg::LoadEffect(AnimationInfo info)
{
    info.SetEffectData();
    if (info.Activate) return LoadAnimSprite(info);
    Log::Error(fmt::format("{} info.Activate {}", info.id, info.anim));
    return nullptr;
}

AtlasPtr SpriteMsg::LoadAnimSprite(const AnimationInfo& info)
{
    // Looking up a new key leaves a null entry, so null here means that the atlas has yet to be
    // made.
    AtlasPtr atlas = AnimationDataDict[info.key];
    if (!atlas)
    {
        // Known before its extra effects are: one of them may lead back to it.
        atlas = AnimationDataDict[info.key] = std::make_shared<Animationble>(info);
        atlas->AddOtherEffect(info.otherEffectId, info.itemIdStr);
    }
    atlas->data = info.data;
    atlas->speed = info.speed;
    return atlas;
}

Routine SpriteMsg::LoadPreinstallData()
{
    Log::Error(fmt::format("预加载开始Count={}", PreUnitEffectIdList.size()));
    // Running out of time ends the inner routine alone, so the closing line is logged either way.
    co_await PreinstallLoadAminTex(true);
    Log::Error(fmt::format("预加载结束Count={}", PreUnitEffectIdList.size()));
}

Routine SpriteMsg::PreinstallLoadAminTex(bool isTime)
{
    using enum UnitAnimationEnum;
    static constexpr UnitAnimationEnum actions[] = {idle, walk, pattack, die};
    const std::vector<int> ids = PreUnitEffectIdList; // it may be replaced meanwhile
    Log::Error(fmt::format("预加载开始Count={}", ids.size()));
    const double end = Time::RealSeconds() + 10;
    for (const int id : ids)
    {
        // Marked before its clips load, so a repeated id is passed over. Ids not reached in time
        // stay unmarked for a later run.
        if (!effectPreinstallIdList.insert(id).second) continue;
        const int type =
            DB_EFFECT_CFGAsset::Instance().Of(DB_EFFECT_STYLEAsset::Instance().GetProperty(id)).N1_ACT_P_CLASS;
        for (const UnitAnimationEnum action : actions)
        {
            const AtlasPtr atlas = LoadWarImage(type, id, static_cast<int>(action));
            if (!atlas) continue;
            const int count = atlas->read_count_direction;
            // Of 16 directions the even ones are asked for, 0, 2 and so on to 14; of 8, each one.
            for (int direction = 0; direction < count; direction += count == 16 ? 2 : 1)
                atlas->GetAnimss(direction, EffectOffsetModel::Unit, false);

            // The page count comes first: while it is 0 the second loop would end at once, with
            // nothing loaded. Each wait gives up after about a second of summed frame times, so a
            // clip that doesn't come costs about two.
            for (float waited = 0; atlas->totalNumberPages < 1 && waited < 1; waited += Time::DeltaSeconds())
                co_await NextFrame();
            for (float waited = 0; atlas->LoadedFrames() < atlas->totalNumberPages && waited < 1;
                 waited += Time::DeltaSeconds())
                co_await NextFrame();
            // Tested between clips, so the waits of the last one can overrun the ten seconds.
            if (isTime && Time::RealSeconds() > end) co_return;
        }
    }
    Log::Error(fmt::format("预加载结束Count={}", PreUnitEffectIdList.size()));
}
