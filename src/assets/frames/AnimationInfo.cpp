/*
 * Turns a request for a clip into what is needed to load and play it: style, keys, directions,
 * speed and scale. SetData picks the appearance by type and SetEffectData takes the id itself;
 * both then run FindStyle before UseStyle, which reads the style stored there. Activate is set
 * only in UseStyle, so an early return leaves it as it was. A speed or scale from the caller goes
 * before the tables'.
 */
#include "assets/frames/AnimationInfo.h"

#include "config/tables/ClientTables.h"
#include "config/tables/EffectTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "engine/scene/FieldText.h"
#include "framework/Debuge.h"

#include <fmt/format.h>

namespace
{
constexpr int worn = 1, monster = 2, effect = 3; // types
constexpr int singleAction = 4;                  // a class
constexpr int manBody = 1003, womanBody = 1004;  // rows of DB_UISETUP
constexpr float unset = -1;
constexpr float secondsPerDirection = 0.16f;

/// What an item that is worn brings beside its appearance.
struct Worn
{
    float otherScale = 1;
    std::vector<int> shapeEffect; // style, layer, whether it keeps its own time
};

Worn FindWorn(AnimationInfo& info)
{
    if (info.id < 1)
    {
        info.appr = ReadText(DB_UISETUPAsset::Instance().GetProperty(info.sex ? womanBody : manBody).S255_CONTENT, 0);
        return {};
    }
    const DB_ITEMDBProperty* item = DB_ITEMDBAsset::Instance().Find(info.id);
    // An unknown item leaves appr unchanged, and the search goes on with that or with effectId.
    if (!item) return {};
    info.itemIdStr = fmt::format("{}_", info.id);
    info.appr = item->N4_SHAPE;
    Worn found{.shapeEffect = item->S128_SHAPE_EFFECT};
    // Index 3 scales the clip and index 7 the effects that go with it, hence the eight entries.
    // With 1 at index 3 both are passed over.
    if (const auto& zoom = item->S255_ZOOM; zoom.size() >= 8 && zoom[3] != 1)
    {
        if (info.data.all_scale.x == unset) info.data.all_scale = {zoom[3], zoom[3]};
        found.otherScale = zoom[7];
    }
    return found;
}

/// Gives the style's layout.
const DB_ACTIONProperty& FindStyle(AnimationInfo& info, bool logsStandIn)
{
    if (info.effectId > 0) info.appr = info.effectId;
    info.style = &DB_EFFECT_STYLEAsset::Instance().GetProperty(info.appr);
    info.tempEffectId = ReadText(info.style->Only_id, -1);
    // The table can answer with another style. That is only logged here, but Animationble::Find
    // loads nothing while the two ids differ.
    if (info.tempEffectId != info.appr)
        Debuge::LogError(
            fmt::format("{}找不到特效ID={}", logsStandIn ? std::to_string(info.tempEffectId) : "", info.appr));
    const DB_ACTIONProperty& layout = DB_EFFECT_CFGAsset::Instance().Of(*info.style);
    // Item 1205 with path Mon, appearance 3000 and action 1 gives "1205_Mon-3000-1".
    info.key = fmt::format("{}{}-{}-{}", info.itemIdStr, layout.S30_ACT_PATH, info.appr, info.anim);
    return layout;
}

bool HasAction(const DB_ACTIONProperty& layout, int action)
{
    return std::ranges::count(layout.S255_CONTENT, action, &ACTIONP_S255_CONTENT_Data::param_0) > 0;
}

/// `oneDirectionSpeed` is for a clip with one direction whose speed nobody has named.
void UseStyle(AnimationInfo& info, const DB_ACTIONProperty& layout, float oneDirectionSpeed)
{
    const DB_EFFECT_CFGProperty& style = *info.style;
    info.Activate = true;
    info.tolalKey = fmt::format("{}-{}", layout.N1_ACT_P_CLASS, info.appr);
    info.sKey = fmt::format("{}-{}", info.tolalKey, info.anim);
    info.folder = layout.S30_ACT_PATH;
    info.otherEffectId = style.S255_CONTENT;

    // The layout's count holds unless S255_ANIMDIR has a pair for this action; the last such pair
    // wins.
    info.count_direction = layout.N1_NUM;
    for (const ACTIONP_S255_CONTENT_Data& other : layout.S255_ANIMDIR)
        if (other.param_0 == info.anim) info.count_direction = other.param_1;

    // The request comes first, then the table, then a value from the directions: eight of them
    // give 8 * 0.16 = 1.28 seconds.
    if (info.speed <= 0) info.speed = style.F1_SPEED;
    if (info.speed == 0)
        info.speed = info.count_direction == 1 ? oneDirectionSpeed
                                               : static_cast<float>(info.count_direction) * secondsPerDirection;

    AnimationUserData& data = info.data;
    if (style.F1_X != 0 || style.F1_Y != 0) data.all_offset = {style.F1_X, style.F1_Y};
    // Still -1 only if neither the caller nor an item's zoom has set it. A style with fewer than
    // two scales leads to 1 below.
    if (data.all_scale.x == unset && style.F1_SCALE.size() >= 2)
        data.all_scale = {style.F1_SCALE[0], style.F1_SCALE[1]};
    if (data.all_scale.x == unset) data.all_scale = {1, 1};
    if (data.showLayer == 0) data.showLayer = style.F1_SHOWLAYER;
    data.speed = info.speed;
    data.layer = style.N1_LAYER;
    data.blend = style.S255_BLEND;
    // Or-ed, so the table can switch this on but never off.
    data.clearBlack |= style.IsClearBlack();
}
} // namespace

void AnimationInfo::SetData()
{
    Worn item;
    if (type == worn)
        item = FindWorn(*this);
    else if (type == monster && id > 0)
        appr = DB_MONSTERDBAsset::Instance().GetProperty(id).APPRData.effectId;
    else if (type == effect)
        appr = id;
    else if (type != monster)
        return;

    const DB_ACTIONProperty& layout = FindStyle(*this, type != effect);
    if (type == worn && !HasAction(layout, anim)) return;
    UseStyle(*this, layout, secondsPerDirection);

    // These are this object's own copies, so the table's row stays as it is.
    for (S255_CONTENT_EFFECT_DATA& other : otherEffectId) other.scale = item.otherScale;
    if (auto& shape = item.shapeEffect; !shape.empty())
    {
        // Missing numbers become 0: {5001} gives effect 5001 on layer 3 with animType true. The
        // animIndex of -1 lets it play with any action, see Animationble::AddOtherEffect.
        shape.resize(3);
        otherEffectId.push_back({.moduleId = 17,
                                 .animIndex = -1,
                                 .effectId = shape[0],
                                 .playCount = -1,
                                 .animType = shape[2] == 0,
                                 .scale = item.otherScale,
                                 .layer = shape[1] == 0 ? 3 : shape[1]});
    }
}

void AnimationInfo::SetEffectData()
{
    appr = id;
    const DB_ACTIONProperty& layout = FindStyle(*this, false);
    // FindStyle has already built key from the requested action, while UseStyle builds sKey later:
    // asked for 5, key ends in -5 and sKey in -0.
    if (layout.N1_ACT_P_CLASS == singleAction)
        anim = 0;
    else if (!HasAction(layout, anim))
        return Debuge::LogError(fmt::format("特效ID={} 动作找不到={}", appr, anim));
    UseStyle(*this, layout, 0.6f);
}
