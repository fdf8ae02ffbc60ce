/*
 * Derives a unit's current properties from its base ones and its buffs, and keeps its health and
 * mana up to date. InitAttr fills the base set and UpdateCurrAttr works out the current set and
 * the action times from it. BeHp, BeMp and the parameterless AddHp and AddMp copy values from the
 * record in mUser, while AddHP and AddMP add an amount to the current value. Changes of either
 * kind go through UpdateAttr, which also refreshes the card.
 */
#include "assets/frames/FrameAnimatorModes.h"
#include "audio/ZTAudio.h"
#include "battle/buffs/UnitBuff.h"
#include "battle/effects/numbers/ZTFlyword.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/scene/User.h"
#include "battle/units/BodyEffects.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Unit.h"
#include "framework/PlayerManager.h"

#include <set>

namespace
{
/// What the buffs of a unit do to its properties. Of two for the same one, the later counts.
struct Modifiers
{
    explicit Modifiers(const UnitBuff& buffs)
    {
        // Type 0 is a flat amount and type 1 a share in ten-thousandths; entries of other types
        // are skipped.
        for (const auto& [kind, buff] : buffs.GetAllBuff())
            for (const attrs_Data& entry : buff->Data.attrs)
                if (entry.valueType == 0 || entry.valueType == 1)
                    (entry.valueType == 0 ? flat : tenThousandths).Update(static_cast<EAttr>(entry.attr), entry.value);
    }

    int64_t Apply(EAttr attr, int64_t base) const
    {
        const int64_t share = tenThousandths.GetAttr(attr), added = flat.GetAttr(attr);
        if (share == 0 && added == 0) return base; // a float would lose the last digits of a large one
        // A base of 1000 with a share of 2500 and 50 added gives 1.25 * 1000 + 50 = 1300.
        const float factor = static_cast<float>(share) / 10000 + 1;
        // Converting a float beyond the range of int64_t is undefined, so the result is held just
        // inside it.
        return static_cast<int64_t>(
            std::clamp(factor * static_cast<float>(base) + static_cast<float>(added), -9e18f, 9e18f));
    }

    UnitAttr flat, tenThousandths;
};

EFlyDamageType KindOfChange(int32_t change, EFlyDamageType gain, EFlyDamageType loss)
{
    if (change == 0) return EFlyDamageType::TYPE_DODGE;
    return change > 0 ? gain : loss;
}

/// Whether it could be done.
bool Restore(Unit& unit, EAttr attr, EAttr maximum, int64_t amount)
{
    // With 90 of 100 an amount of 30 gives 100. It counts as done even when the value was full
    // already.
    if (amount < 1 || unit.IsDead()) return false;
    unit.UpdateAttr(attr, std::min(unit.GetAttr(attr) + amount, unit.GetAttr(maximum)));
    return true;
}

void PlayInFront(const Unit& unit, int32_t effectId, Vector2 place)
{
    if (FrameAnimatorModes* animator = BodyEffects::PlayOnce(unit, effectId, place)) animator->SetSortingOrder(100);
}
} // namespace

void Unit::InitAttr(bool init)
{
    mBaseAttr.CopyFrom(Id, *this);
    UpdateCurrAttr(init);
}

void Unit::UpdateCurrAttr(bool init)
{
    const Modifiers modifiers(*mActorBuff);
    std::set<EAttr> attrs;
    // The current set is included so that a property which only an ended buff had given is worked
    // out again too.
    for (const UnitAttr* set : {&std::as_const(mBaseAttr), &std::as_const(mCurrAttr), &modifiers.flat})
        for (const auto& [attr, value] : set->AttDict) attrs.insert(attr);
    // Health and mana are running values: a change of buffs must not refill them, so only init
    // sets them from the base.
    for (const EAttr attr : attrs)
        if (init || (attr != EAttr::Hp && attr != EAttr::Mp))
            mCurrAttr.Update(attr, modifiers.Apply(attr, mBaseAttr.GetAttr(attr)));

    const auto ms = [&](EAttr attr) { return static_cast<int32_t>(GetAttr(attr)); };
    mUnitData.SetAttackCD(ms(EAttr::AttackInterval));
    mUnitData.SetMagicCD(ms(EAttr::MagicInterval));
    mUnitData.SetIdleCD(1000);
    mUnitData.SetRunCD(ms(EAttr::Run));
    mUnitData.SetWalkCD(ms(EAttr::Walk));
    UpdateHp();
}

void Unit::UpdateAttr(EAttr attr, int64_t value)
{
    mCurrAttr.Update(attr, value);
    UpdateHp();
}

void Unit::UpdateHp()
{
    if (mUnitCard) mUnitCard->UpdateHp();
}

void Unit::DieWithoutHealth()
{
    if (GetAttr(EAttr::Hp) < 1) Command(DECommand{});
}

void Unit::BeHp()
{
    if (IsDead()) return;
    Unit::AddHp();
    DieWithoutHealth();
}

void Unit::BeMp()
{
    if (!IsDead()) Unit::AddMp();
}

void Unit::AddHp() { UpdateAttr(EAttr::Hp, mUser->hp); }
void Unit::AddMp() { UpdateAttr(EAttr::Mp, mUser->mp); }

// The amount is only shown. The new health comes from the record, so adding the amount here as
// well would count it twice.
void Unit::AddHp(int32_t addHp, Unit* attacker)
{
    Unit::AddHp();
    const auto kind = KindOfChange(addHp, EFlyDamageType::TYPE_REVERT_HP, EFlyDamageType::TYPE_AVATAR_HURT);
    // Widened first, because the lowest int32_t has no positive counterpart in 32 bits.
    FlyDamage(kind, std::abs(int64_t{addHp}), attacker);
    DieWithoutHealth();
}

void Unit::AddMp(int32_t addMp, Unit* attacker)
{
    Unit::AddMp();
    const auto kind = KindOfChange(addMp, EFlyDamageType::TYPE_REVERT_MP, EFlyDamageType::TYPE_MINUS_MP);
    FlyDamage(kind, std::abs(int64_t{addMp}), attacker);
}

void Unit::AddHP(int64_t hp, bool)
{
    // Restore stands first, so units of other types are restored too; only the message is for the
    // player.
    if (Restore(*this, EAttr::Hp, EAttr::Maxhp, hp) && ActorType == EActorType::PLAYER)
        PlayerManager::Send("UpdateMainPlayerHealthEvent");
}

void Unit::AddMP(int64_t mp, bool showFlyword)
{
    if (Restore(*this, EAttr::Mp, EAttr::Maxmp, mp) && ActorType == EActorType::PLAYER && showFlyword)
        PlayerManager::Send("UpdateMainPlayerHealthEvent");
}

int32_t Unit::GetSkillMp(int32_t skillId) const
{
    const USkillTree* skill = mActorSkill->GetSkill(skillId);
    // A skill that the unit doesn't have costs nothing.
    return skill ? skill->GetMp() : 0;
}

void Unit::UseHpMpEffect(int32_t type)
{
    if (auto* audio = ZTAudio::FindInstance()) audio->PlayEffectAudio("Music/battle03");
    PlayInFront(*this, type == 2 ? 51138 : 51137, {0.15f, 0.48f});
}

void Unit::UseMoraleEffect(int32_t type) { PlayInFront(*this, type == 2 ? 51106 : 51105, {}); }
