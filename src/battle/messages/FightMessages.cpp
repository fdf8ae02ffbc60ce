/*
 * Takes in what the server tells of blows, spells, healing and morale. Most handlers look up the
 * unit's record in Users, stop if there is none, write the new values, and then let the ZTInput
 * scene show the change if a scene exists, so the records stay right without one. Morale, medicine
 * and refused attacks touch the scene's units alone. The table at the end ties message types to
 * their handlers.
 */
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "framework/timers/Timer_Logic.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/M2C_AllCut.h"
#include "protocol/M2C_Cut.h"
#include "protocol/M2C_MagicSkillByDamage.h"
#include "protocol/M2C_PingKangDamage.h"
#include "protocol/M2C_UnitRecoverHp.h"
#include "protocol/M2C_UnitRecoverMp.h"
#include "protocol/M2C_UseMagicSkill.h"
#include "protocol/W2C_AttackUnit.h"
#include "protocol/W2C_InformHeroMoraleEffect.h"
#include "protocol/W2C_InformHeroUseHpMpEffect.h"

namespace
{
/// Writes into the unit's record. Gives the scene that is to show it; none without either.
ZTInput* Wound(const Users& users, int64_t entityId, int64_t hp, int64_t soldier)
{
    const UserPtr user = users.GetUnitUser(entityId);
    if (!user) return nullptr;
    user->SetHp(hp, 0);
    user->soldier = soldier;
    // Null here can also mean that the record was changed but no scene exists, so callers may take
    // it only as "nothing to show".
    return ZTInput::FindInstance();
}

/// The record changes at once; the blow shows when the attacker's swing is over.
void OnBlowDamage(Users& users, const M2C_PingKangDamage& msg)
{
    ZTInput* scene = Wound(users, msg.targetId, msg.resultValue, msg.soldier);
    if (!scene) return;
    // The message is captured by value because the timer may run this after the handler has
    // returned, when the reference would be dead.
    const auto land = [scene, msg]
    { scene->UnitDamage(msg.targetId, 0, msg.dmgValue, msg.resultValue, msg.attackerId, 0); };
    const Unit* attacker = scene->GetUnit(msg.attackerId);
    // Without the attacker in the scene there is no swing to wait for, so the damage shows now.
    if (!attacker) return land();
    Timer_Logic::SetTimer(Timer_Logic::Once(land), attacker->mUnitData.attack_cd, scene);
}

void OnSkillDamage(Users& users, const M2C_MagicSkillByDamage& msg)
{
    ZTInput* scene = Wound(users, msg.entityId, msg.resultValue, msg.soldier);
    if (!scene) return;
    scene->UnitDamage(msg.entityId, msg.dmgType, msg.dmgValue, msg.resultValue, msg.attackEntityId, 0);
    if (msg.tag > 0) scene->TakeListedTag(msg.tag);
}

void OnCast(Users& users, const M2C_UseMagicSkill& msg)
{
    const UserPtr caster = users.GetUnitUser(msg.entityId);
    if (!caster) return;
    // The message is const, so a copy carries the checked direction to the scene, and the record
    // gets the same one.
    M2C_UseMagicSkill cast = msg;
    caster->dir = cast.dir = ZTInput::CheckedDirection(msg.dir);
    caster->SetMp(msg.mp, 0);
    if (ZTInput* scene = ZTInput::FindInstance()) scene->CheckPlayerSkillAttack(cast);
}

void OnOwnBlow(Users& users, const M2C_Cut& msg) { users.mUser()->dir = ZTInput::CheckedDirection(msg.orientation); }

void OnBlow(Users& users, const M2C_AllCut& msg)
{
    const UserPtr user = users.GetUnitUser(msg.entityId);
    if (!user) return;
    user->dir = ZTInput::CheckedDirection(msg.orientation);
    if (ZTInput* scene = ZTInput::FindInstance()) scene->PingAttack(msg.entityId, user->dir, msg.tag);
}

/// A refusal may name nobody: it is then for the unit that has asked.
void OnAttackRefused(const W2C_AttackUnit& msg)
{
    const ZTInput* scene = ZTInput::FindInstance();
    if (!scene) return;
    // The loop doesn't stop at a match. A refusal with entityId 0 and rpcId 57 finds its unit
    // through the blowRequest that 57 answers.
    for (const auto& [entityId, unit] : scene->UIDUnitDict)
        if (entityId == msg.entityId || unit->blowRequest.IsAnsweredBy(msg.rpcId)) unit->iswaitsendskillfinish = true;
}

void OnAttackAnswer(Users& users, const W2C_AttackUnit& msg)
{
    // Refusals go first, since one that names nobody would be lost at the record lookup below.
    // They get here because the row is marked WhateverError.
    if (msg.error != 0) return OnAttackRefused(msg);
    const UserPtr user = users.GetUnitUser(msg.entityId);
    if (!user) return;
    user->dir = ZTInput::CheckedDirection(msg.orientation);
    if (ZTInput* scene = ZTInput::FindInstance()) scene->ChangeUnitDir(msg.entityId, user->dir);
}

// Gives false only when the unit has no record. Once the health is written it gives true, scene or
// not.
bool OnHealth(Users& users, const M2C_UnitRecoverHp& msg)
{
    const UserPtr user = users.GetUnitUser(msg.entityId);
    if (!user) return false;
    user->SetHp(msg.hp, 0);
    // A listed tag hands the whole message to AddSkillFlyData; otherwise the gain is shown
    // directly. The display takes varHp, the change, while the record took hp, the new total.
    if (ZTInput* scene = ZTInput::FindInstance())
        scene->IsListedTag(msg.tag) ? scene->AddSkillFlyData(msg)
                                    : scene->UnitFlyAddHp(msg.entityId, msg.varHp, nullptr);
    return true;
}

void OnMana(Users& users, const M2C_UnitRecoverMp& msg)
{
    const UserPtr user = users.GetUnitUser(msg.entityId);
    if (!user) return;
    user->SetMp(msg.mp, 0);
    // Chosen by tag as in OnHealth, with varMp as the amount shown.
    if (ZTInput* scene = ZTInput::FindInstance())
        scene->IsListedTag(msg.tag) ? scene->AddSkillFlyData(msg)
                                    : scene->UnitFlyAddMp(msg.entityId, msg.varMp, nullptr);
}

void OnMorale(const W2C_InformHeroMoraleEffect& msg)
{
    Unit* unit = ZTInput::FindUnit(msg.entityId);
    // Morale lives in the unit's mCurrAttr here, not in its record, so without a unit the message
    // has no effect.
    if (!unit) return;
    unit->mCurrAttr.Update(EAttr::Morale, msg.morale);
    unit->UseMoraleEffect(msg.state);
}

void OnMedicine(const W2C_InformHeroUseHpMpEffect& msg)
{
    if (Unit* unit = ZTInput::FindUnit(msg.entityId)) unit->UseHpMpEffect(msg.state);
}

const MessageTable kFightMessages = {
    Row<M2C_PingKangDamage>(OnBlowDamage),
    Row<M2C_UseMagicSkill>(OnCast),
    Row<M2C_MagicSkillByDamage>(OnSkillDamage),
    Row<M2C_Cut>(OnOwnBlow).WhateverError(),
    Row<M2C_AllCut>(OnBlow),
    Row<W2C_AttackUnit>(OnAttackAnswer).WhateverError(),
    Row<M2C_UnitRecoverHp>(OnHealth).LoggedAs(13013),
    Row<M2C_UnitRecoverMp>(OnMana),
    Row<W2C_InformHeroMoraleEffect>(OnMorale),
    Row<W2C_InformHeroUseHpMpEffect>(OnMedicine),
};
} // namespace
