/*
 * Works out damage and takes it from the record to the body. A hit on a target lowers the record
 * first through SufferInRecord; BeDamage then shows the number, and TakeHit brings the live health
 * in line with the record and orders death when less than 1 is left. So the record must hold the
 * new health before BeDamage is called. CityDamage goes the other way, from the live health to the
 * record.
 */
#include "battle/effects/numbers/ZTFlyword.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Surroundings.h"
#include "battle/units/Unit.h"
#include "config/tables/SkillTables.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "protocol/M2C_MagicSkillByDamage.h"

namespace
{
/// Between a property and the next one, which is its upper bound.
int32_t Roll(const Unit& unit, EAttr least)
{
    constexpr float limit = 5e8f; // properties have 64 bits; sums of rolls must fit into 32
    const auto bound = [&](int32_t attr) { return static_cast<float>(unit.GetAttr(static_cast<EAttr>(attr))); };
    // The cast drops the fraction, so a roll of 7.9 gives 7.
    return static_cast<int32_t>(std::clamp(Random::Range(bound(least), bound(least + 1)), -limit, limit));
}
} // namespace

void Unit::FlyDamage(EFlyDamageType dmgType, int64_t damage, const Unit*)
{
    using enum EFlyDamageType;
    if (!Obj) return;
    const bool isWound = dmgType == TYPE_AVATAR_HURT || dmgType == TYPE_AVATAR_CRIT || dmgType == TYPE_MONMINUS_HP;
    // A wound of 0 appears as a dodge without a number; other kinds keep their 0.
    if (isWound && damage == 0) dmgType = TYPE_DODGE;
    ZTFlyword::Instance().Play(dmgType == TYPE_DODGE ? "" : std::to_string(damage), dmgType, Obj->WorldPosition());
}

void Unit::TakeHit(Unit* attacker)
{
    // Named with its class, so that no override runs in its place.
    Unit::AddHp();
    if (GetAttr(EAttr::Hp) >= 1) return;
    Log::Info(actorName + " is slain");
    Command(DECommand{});
    if (!attacker) return;
    // On a battlefield only an attacker of camp E gives up the fallen here; elsewhere only the one
    // whose GUID is the EntityId of Users.
    if (Surroundings::IsBattle() ? attacker->Camp != EBattleCamp::E : attacker->GUID != Users::Instance().EntityId)
        return;
    attacker->GiveUp(*this);
}

void Unit::BeDamage(int32_t dmgType, int64_t damage, int64_t, Unit* attacker, int64_t tag)
{
    // Such a monster ignores the hit altogether: no number, and no look at the record.
    if (ActorType == EActorType::MONSTER && !GetAIFeature(EAIFeatureType::CAN_KILL)) return;
    mUnitCard->FlyUITxt(dmgType, damage);
    TakeHit(attacker);
    // Asked again after TakeHit, since the fallen show neither the effect nor the flinch.
    if (GetAttr(EAttr::Hp) < 1) return;
    OnHitEffect();
    const bool flinches =
        ActorType == EActorType::MONSTER || ActorType == EActorType::PET || ActorType == EActorType::GUARD;
    if (tag != 0 && flinches) OnHitAction();
}

void Unit::BeDamage(Unit* attacker, EFlyDamageType dmgType, int32_t damage)
{
    FlyDamage(dmgType, damage, attacker);
    TakeHit(attacker);
}

void Unit::Damage(int32_t damage, int64_t targetId, int64_t tag, UnitAnimationEnum)
{
    ZTInput& scene = ZTInput::Instance();
    Unit* target = scene.GetUnit(targetId);
    if (!target) return;
    // All three are asked because the record is lowered before the body shows it: the live health
    // can still be 40 when the record is already dead.
    if (target->GetAttr(EAttr::Hp) < 1 || target->mUser->hp < 1 || target->mUser->IsStateDead())
        return Log::Info(target->actorName + " is dead already");
    if (!target->SufferInRecord(damage, ActorType == EActorType::PLAYER)) return;

    const int64_t rest = target->mUser->hp;
    // A tag below 1 isn't looked up at all. If TakeListedTag doesn't take the tag either, the same
    // numbers go on in the form of a server message.
    if (tag < 1 || scene.TakeListedTag(tag)) return scene.UnitDamage(targetId, 0, damage, rest, GUID, 0);
    scene.AddSkillFlyData(M2C_MagicSkillByDamage{.entityId = targetId,
                                                 .attackEntityId = GUID,
                                                 .dmgValue = static_cast<uint32_t>(damage),
                                                 .resultValue = static_cast<uint32_t>(rest),
                                                 .tag = tag});
}

bool Unit::SufferInRecord(int32_t damage, bool countsAsKill)
{
    if (!Users::Instance().GetUnitUser(GUID)) return false;
    mUser->SetHp(GetAttr(EAttr::Hp) - damage, 0);
    mUser->soldier = GetAttr(EAttr::Soldier);
    if (mUser->hp >= 1) return true;
    // Marks the record as dead at once, so that Damage refuses further hits even before the body
    // falls.
    mUser->SetFSMState(E_MON_STATE_DEAD2);
    // Runs on the one that has fallen, not on the attacker.
    if (countsAsKill) KillMonster();
    return true;
}

int32_t Unit::DamageAfterPoison(int32_t damage) const
{
    // The fraction is dropped: 7 becomes 8.4 and counts as 8.
    return HasBuffBit(ATT_PLAYTIMESTAMP_Greenpoison) ? damage : static_cast<int32_t>(static_cast<float>(damage) * 1.2f);
}

void Unit::Damage(int32_t damage)
{
    damage = DamageAfterPoison(damage);
    // Has to come before BeDamage, whose TakeHit takes the health from the record.
    mUser->SetHp(GetAttr(EAttr::Hp) - damage, GetAttr(EAttr::Maxhp));
    if (mUser->hp < 1)
    {
        mUser->SetFSMState(E_MON_STATE_DEAD2);
        if (ActorType != EActorType::PLAYER) KillMonster();
    }
    // Without an attacker TakeHit ends after the death command, and nobody gives up a target.
    BeDamage(nullptr, EFlyDamageType::TYPE_MONMINUS_HP, damage);
}

void Unit::CityDamage(int32_t damage)
{
    UpdateAttr(EAttr::Hp, GetAttr(EAttr::Hp) - damage);
    mUser->SetHp(GetAttr(EAttr::Hp), GetAttr(EAttr::Maxhp));
    if (mUser->hp < 1) mUser->SetFSMState(E_MON_STATE_DEAD2);
    DieWithoutHealth();
}

Vector2Int Unit::SkillDamages(int32_t skillid, const Unit* target) const
{
    const DB_MAGICDBProperty* row = DB_MAGICDBAsset::Instance().Find(skillid);
    if (!row) return {};
    // Stays empty if the skill names no attack property, and then there is no damage at all. A
    // roll of 0 is different: the skill's own power is still added to it.
    std::optional<int32_t> attack;
    int32_t defence = 0;
    for (const auto& method : row->S32_DEF_CALCU_METHOD)
    {
        const auto attr = static_cast<EAttr>(method.param_0);
        if (attr == EAttr::Dc || attr == EAttr::Sc) attack = Roll(*this, attr);
        // Half as much again in whole numbers: 11 gives 16. The limit in Roll keeps the product by
        // 3 within 32 bits.
        if (attr == EAttr::Mc) attack = Roll(*this, attr) * 3 / 2;
        // Without a target the defence stays 0. Of several entries the last one counts, as with
        // the attack.
        if (target && (attr == EAttr::Ac || attr == EAttr::Mac)) defence = Roll(*target, attr);
    }
    if (!attack) return {};
    const USkillTree* skill = mActorSkill->GetSkill(skillid);
    // A skill that the unit doesn't have counts as level 0.
    const int32_t lv = skill ? skill->mSkillData.lv : 0, base = *attack - defence;
    // Both ends share one roll. With an attack of 30, a defence of 10, level 3, S32_DEFPOWER 5 and
    // S32_POWER 2, the least is 20 + 5 + 6 = 31. A defence above the sum gives 0, not healing.
    return {std::max(0, base + row->S32_DEFPOWER + lv * row->S32_POWER),
            std::max(0, base + row->S32_DEFMAXPOWER + lv * row->S32_MAXPOWER + 1)};
}

int32_t Unit::GetDef(UnitAnimationEnum damagetype) const
{
    // Mac answers mattack and Ac answers pattack; other animations meet no defence.
    if (damagetype == UnitAnimationEnum::mattack) return Roll(*this, EAttr::Mac);
    return damagetype == UnitAnimationEnum::pattack ? Roll(*this, EAttr::Ac) : 0;
}
