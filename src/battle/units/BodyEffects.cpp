/*
 * Plays effects as children of a unit's F_Effect, so that they move along with it. Ids and looks
 * come from settings rows, which EffectSetting takes apart, or from the caller. Effects that play
 * once arrange their own return, while PlayCutMeat passes the loan on to its caller.
 */
#include "battle/units/BodyEffects.h"

#include "battle/effects/CarryEffectData.h"
#include "battle/effects/EffectManage.h"
#include "battle/effects/sounds/MusicMsg.h"
#include "battle/units/Unit.h"
#include "config/tables/ClientTables.h"

namespace
{
/// An effect as the settings describe it.
struct EffectSetting
{
    // Missing parts fall back one by one, so a row with only three still gets place (0, 0), no
    // sound and 1 second. A row that does not exist ends up with an empty type, by which PlayOn
    // knows to play nothing.
    explicit EffectSetting(int32_t row)
    {
        const DB_UISTEUPProperty* found = DB_UISETUPAsset::Instance().Find(row);
        const auto part = [&](size_t i) { return found && i < found->Contents.size() ? found->Contents[i] : ""; };
        type = part(0);
        id = ReadText(part(1), 0);
        scale = ReadText(part(2), 1.0f);
        place = {ReadText(part(3), 0.0f), ReadText(part(4), 0.0f)};
        sound = ReadText(part(5), 0);
        seconds = ReadText(part(6), 1.0f);
    }

    /// `depth` and `order` are for one of frames.
    LentEffect PlayOn(const Unit& unit, int playCount, float depth, int order) const
    {
        if (type.empty() || !unit.F_Effect) return {};
        SceneObject* object = EffectManage::LoadEffect(type, id, TypePlayModel::SCENE, playCount, 0);
        if (!object) return {};
        object->SetParent(unit.F_Effect.Get());
        // Particles take the scale but neither depth nor order; frames take depth and order but
        // not the scale.
        if (auto* particles = object->Get<CarryEffectData>())
        {
            particles->SetLocalPos(place);
            object->SetScale({scale, scale});
        }
        else if (auto* frames = object->Get<FrameAnimatorModes>())
        {
            object->SetPosition({place, depth});
            frames->UseFrameSpeed(0.12f);
            frames->SetSortingOrder(order);
        }
        return object;
    }

    std::string type;
    int32_t id, sound;
    float scale, seconds;
    Vector2 place;
};
} // namespace

FrameAnimatorModes* BodyEffects::PlayOnce(const Unit& unit, int32_t effectId, Vector2 place)
{
    if (!unit.F_Effect) return nullptr;
    AnimatorModePtr clip;
    FrameAnimatorModes* animator = EffectManage::PlayEffect(effectId, clip, 1, TypePlayModel::SCENE);
    if (!animator) return nullptr;
    animator->Object().SetParent(unit.F_Effect.Get());
    animator->Object().SetPosition(place);
    // The object goes back by itself, so callers may adjust the returned animator at once but
    // should not keep it past the end.
    LentEffect(&animator->Object()).ReleaseAtEnd();
    return animator;
}

void BodyEffects::PlayArrival(const Unit& unit)
{
    // The setting's text is the effect's id, read as 0 when it holds no number.
    const int32_t effectId = ReadText(DB_UISETUPAsset::Instance().GetProperty(1137).S255_CONTENT, 0);
    if (FrameAnimatorModes* animator = PlayOnce(unit, effectId, {})) animator->UseFrameSpeed(0.03f);
}

void BodyEffects::PlayLevelUp(const Unit& unit, int32_t row)
{
    const EffectSetting setting(row);
    LentEffect effect = setting.PlayOn(unit, 1, 0, 1);
    // Frames know their own end. Particles have no animator to tell it, so a timer that runs once
    // gives them back after the row's seconds; it holds its own copy of the loan, as this one ends
    // with the method.
    if (effect.Animator())
        effect.ReleaseAtEnd();
    else if (effect)
        ZTTimer::Instance().Register(setting.seconds, [effect]() mutable { effect.Release(); }, 1);
    // Does not depend on the effect: the sound plays even when nothing could be shown.
    if (setting.sound > 0) MusicMsg::Instance().PlaySound(setting.sound);
}

// A play count of -1 has no end, so the caller must keep the result and release it.
LentEffect BodyEffects::PlayCutMeat(const Unit& unit) { return EffectSetting(2140).PlayOn(unit, -1, 3, 0); }

void BodyEffects::PlayAsBody(const Unit& unit)
{
    // Also without end, since it stands in for the figure itself and not for a passing event.
    SceneObject* object =
        EffectManage::LoadEffect(EffectManage::particles, unit.haveEffectClothingId, TypePlayModel::SCENE, -1, 0);
    if (!object) return;
    object->SetParent(unit.F_Effect.Get());
    object->SetPosition({});
}
