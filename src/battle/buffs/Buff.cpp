/*
 * Runs one timed state of a unit. The constructor starts its clock and picks the branch that shows
 * it; Update then marks its end and applies its attribute effects at intervals. Being marked dead
 * doesn't clean up anything: Release does that, and it works on the owner's state bits and on its
 * UnitBuff. Lifetime counts in real seconds, but the interval between effects in scaled ones, so a
 * pause in scaled time holds up only the effects.
 */
#include "battle/buffs/Buff.h"

#include "battle/buffs/BuffScripts.h"
#include "battle/buffs/UnitBuff.h"
#include "battle/effects/flight/ZEffect.h"
#include "battle/scene/User.h"
#include "battle/units/Unit.h"
#include "engine/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"

namespace
{
BuffScriptEnum ScriptOf(E_PlayAttTimestamp kind)
{
    if (kind == ATT_PLAYTIMESTAMP_Frozenice) return BuffScriptEnum::FrozenBuff;
    if (kind == ATT_PLAYTIMESTAMP_BUBBLEDEFENCE) return BuffScriptEnum::MagicShield;
    return kind == ATT_PLAYTIMESTAMP_SPIDERWEB ? BuffScriptEnum::SilkFishingNetBuff : BuffScriptEnum::None;
}
} // namespace

// The destroyType stays REMOVE_NONE, so the 30 seconds only feed GetLeftTime and never end the
// buff. With a resultInterval of 0 it has no effects of its own either.
buff_data::buff_data(E_PlayAttTimestamp attType)
    : id(attType), lifeTime(30), script_type(ScriptOf(attType)), buffType(EBuffType::Buff), result(attType),
      buffOverType(EBuffOverlayType::Overlay)
{
}

buff_data::buff_data(Unit* caster, E_PlayAttTimestamp kind, float lifeTime, EBuffDestroyType destroyType,
                     float resultInterval, int maxOverlayNum, std::vector<attrs_Data> attrs)
    : id(kind), lifeTime(lifeTime), script_type(ScriptOf(kind)), destroyType(destroyType),
      resultInterval(resultInterval), maxOverlayNum(maxOverlayNum), buffType(EBuffType::Debuff), result(kind),
      buffOverType(EBuffOverlayType::Overlay), caster(caster), attrs(std::move(attrs))
{
}

Buff::Buff(Unit& owner, buff_data data)
    : Id(data.id), mResult(data.result), mOwner(owner), mCaster(data.caster), Data(std::move(data))
{
    Refresh();
    LoadClass();
}

void Buff::LoadClass()
{
    if (Data.script_type == BuffScriptEnum::MagicShield)
        currBuffBranch = std::make_unique<MagicShieldBuff>(*this);
    else if (Data.script_type == BuffScriptEnum::FrozenBuff)
        currBuffBranch = std::make_unique<FrozenBuff>(*this);
    else if (Data.script_type == BuffScriptEnum::SilkFishingNetBuff)
        currBuffBranch = std::make_unique<SilkFishingNetBuff>(*this);
    else
        currBuffBranch = std::make_unique<BuffBranch>(*this);
    // Runs only after currBuffBranch is set, because the shield's Start calls mAction, which may
    // come back through SetObjects.
    currBuffBranch->Start();
}

void Buff::Refresh()
{
    if (!mOwner.IsDead()) mStartTimer = Time::RealSeconds();
}

void Buff::Overlay()
{
    // With a maxOverlayNum of 3 the count goes 0, 1, 2, 3 and stays at 3. The branch is told and
    // the time renewed even when it no longer grows.
    UpdateCurOverlay(CurOverlayNum < Data.maxOverlayNum ? CurOverlayNum + 1 : CurOverlayNum);
    Refresh();
}

void Buff::Reset()
{
    currBuffBranch->Reset();
    Refresh();
}

void Buff::UpdateCurOverlay(int num)
{
    CurOverlayNum = num;
    currBuffBranch->Overlay();
}

float Buff::GetLeftTime() const
{
    // A lifetime below 0 is handed back as it is, so it never equals the 0 that ends a buff in
    // Update.
    if (Data.lifeTime < 0) return Data.lifeTime;
    return std::max(0.0f, Data.lifeTime - static_cast<float>(Time::RealSeconds() - mStartTimer));
}

void Buff::Update()
{
    if (IsDead) return;
    if (mOwner.IsDead())
    {
        IsDead = Data.destroyType == EBuffDestroyType::REMOVE_DEAD;
        return;
    }
    IsDead = Data.destroyType == EBuffDestroyType::REMOVE_TIMEEND && GetLeftTime() == 0;
    currBuffBranch->Step();
    // The timer has to exceed the interval, and what is over is dropped. With an interval of 1 and
    // steps of 0.5, three calls bring it to 1.5 and the fourth applies the effects and starts
    // again from 0.
    if (Data.resultInterval <= 0 || mIntervalTimer <= Data.resultInterval)
    {
        mIntervalTimer += Time::DeltaSeconds();
        return;
    }
    mIntervalTimer = 0;
    // Goes over a copy, so the loop holds even if an effect leads to a change of Data. The owner
    // is checked before each one, as the last may have killed him.
    for (const attrs_Data& effect : std::vector(Data.attrs))
        if (!mOwner.IsDead()) TakeEffect(effect);
}

void Buff::TakeEffect(const attrs_Data& effect)
{
    constexpr int flat = 0, randomDamage = 3;
    if (mResult == ATT_PLAYTIMESTAMP_Greenpoison && effect.valueType == randomDamage)
        return mOwner.Damage(Random::Range(effect.minValue, effect.maxValue));

    const bool restores = mResult == ATT_PLAYTIMESTAMP_RestoringMp || mResult == ATT_PLAYTIMESTAMP_RestoringHp;
    if (!restores || effect.valueType != flat) return;
    // Whole-number division: 52 gives 10, and a value below 5 gives nothing.
    const int amount = effect.value / 5;
    User& user = *mOwner.mUser;
    if (effect.attr == EAttr::Mp)
    {
        user.SetMp(user.mp + amount, mOwner.GetAttr(EAttr::Maxmp));
        mOwner.AddMp(amount, nullptr);
    }
    else if (effect.attr == EAttr::Hp)
    {
        user.SetHp(user.hp + amount, mOwner.GetAttr(EAttr::Maxhp));
        mOwner.AddHp(amount, nullptr);
    }
}

void Buff::Release()
{
    IsDead = true;
    // The mask keeps the shift within 64 bits, so id 70 uses bit 6. The bit goes before
    // UpdateBodyEffectBuffType below, which looks for the kinds that the unit still has.
    mOwner.mUser->tstampState &= ~(int64_t{1} << (Data.id & 63));
    SetEffectData(nullptr);
    currBuffBranch->Clear();
    mOwner.mActorBuff->ClearBodyEffect(Data.result);
    mOwner.mActorBuff->UpdateBodyEffectBuffType();
}

void Buff::AddEffect(EffectData data)
{
    // The first effect stays; another one is ignored until SetEffectData has cleared it.
    if (!mParticle) mParticle = ZEffect::Instance().AddEffect(std::move(data));
}

void Buff::SetEffectData(std::shared_ptr<EffectBase> effect)
{
    if (const auto before = std::exchange(mParticle, std::move(effect))) before->SwitchState(EEffectState::Dead);
}

void Buff::SetParticleEnabled(bool enabled)
{
    if (mParticle && mParticle->Obj()) mParticle->Obj()->SetActive(enabled);
}
