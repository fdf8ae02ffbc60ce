/*
 * Shows buffs on the unit's body. The shield gets its animator from outside through mAction and
 * SetObjects and switches between clips; frost and net load one effect below the unit's effect
 * node and hold it until the buff is reset or cleared.
 */
#include "battle/buffs/BuffScripts.h"

#include "battle/buffs/UnitBuff.h"
#include "battle/effects/CarryEffectData.h"
#include "battle/effects/EffectManage.h"
#include "battle/units/Unit.h"
#include "config/tables/ClientTables.h"

void MagicShieldBuff::Start()
{
    if (!mBuff.Data.mAction) return;
    mBuff.Data.mAction(mBuff);
    Overlay();
}

void MagicShieldBuff::SetObjects(const Args& objects)
{
    // Gives back the former animator before the new one takes its place.
    AnimModes.Release();
    AnimModes = &objects.Get<Handle<FrameAnimatorModes>>(0)->Object();
}

void MagicShieldBuff::Overlay()
{
    if (!Plays("start")) PlayOnce("start");
}

void MagicShieldBuff::Hit()
{
    // A blow interrupts "course", but neither the opening nor a hit that is still playing.
    if (!Plays("start") && !Plays("hit")) PlayOnce("hit");
}

bool MagicShieldBuff::Plays(const std::string& clip) const { return AnimModes && AnimModes.Animator()->IsPlay(clip); }

void MagicShieldBuff::PlayOnce(const std::string& clip)
{
    if (!AnimModes) return;
    // Holds its own copy of the effect and tests it, since the shield may be gone by the time the
    // clip ends.
    const auto rest = [shield = AnimModes](AnimatorMode*)
    {
        if (shield) shield.Animator()->SetAnimator(0, "course", 0, -1, 1);
    };
    if (const AnimatorModePtr mode = AnimModes.Animator()->SetAnimator(0, clip, 0, 1, 1))
        mode->OnEnd = rest;
    else
        rest(nullptr);
}

void LastingEffectBuff::Overlay()
{
    // Loads only when nothing is held, so further overlays keep the running effect; after a Reset
    // the next one loads it anew.
    if (!AnimModes && mBuff.mOwner.F_Effect) AnimModes = Load(*mBuff.mOwner.F_Effect);
}

SceneObject* FrozenBuff::Load(SceneObject& node) const
{
    constexpr int frostRow = 2148; // type#style#scale#x#y
    // Ice appears only while frost is the look that the body shows; AddBuff settles that before it
    // makes the buff.
    if (mBuff.mOwner.mActorBuff->currEffectBuffType != ATT_PLAYTIMESTAMP_Frozenice) return nullptr;
    const DB_UISTEUPProperty* row = DB_UISETUPAsset::Instance().Find(frostRow);
    if (!row || row->Contents.size() < 5) return nullptr;
    const std::vector<std::string>& parts = row->Contents;
    SceneObject* frost = EffectManage::LoadEffect(parts[0], ReadText(parts[1], 0), TypePlayModel::SCENE, -1, 0);
    if (!frost) return nullptr;

    const float scale = ReadText(parts[2], 1.0f);
    // With the parts a, 7, 1.5, 0, 20, style 7 of type a is shown at 1.5 times its size and at (0,
    // 20).
    const Vector2 place{ReadText(parts[3], 0.0f), ReadText(parts[4], 0.0f)};
    frost->SetParent(&node);
    frost->SetPosition(place);
    if (auto* particles = frost->Get<CarryEffectData>()) particles->SetLocalPos(place);
    if (auto* frames = frost->Get<FrameAnimatorModes>()) frames->SettingEffectOffsetModel(EffectOffsetModel::Unit);
    if (scale != 1) frost->SetScale({scale, scale});
    return frost;
}

SceneObject* SilkFishingNetBuff::Load(SceneObject& node) const
{
    constexpr int netStyle = 3521;
    SceneObject* net = EffectManage::LoadEffect(EffectManage::frames, netStyle, TypePlayModel::SCENE, -1, 0);
    if (!net) return nullptr;
    net->SetParent(&node);
    net->SetPosition({});
    return net;
}
