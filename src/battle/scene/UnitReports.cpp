/*
 * Passes reports about units on to the scene's Unit objects. Nearly every method looks the id up
 * with GetUnit and does nothing when it finds no unit, so a report about somebody who isn't shown
 * is dropped. What is found gets the report itself, or hands it to its control, path finding, card
 * or, as a command struct, to Command. Several methods take position, level or health from the
 * User record, so the record must be up to date before they are called. The last three methods are
 * plain lookups that touch no unit.
 */
#include "battle/control/UnitControl.h"
#include "battle/effects/EffectManage.h"
#include "battle/effects/numbers/ZTFlyword.h"
#include "battle/effects/SkillEffects.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/scene/MapPointer.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/player/MainUint.h"
#include "battle/units/UnitPathFinding.h"
#include "common/DialogManager.h"
#include "framework/Debuge.h"

namespace
{
/// None for a unit that isn't there, or has lost its card by death.
UnitCard* CardOf(const Unit* unit) { return unit ? unit->GetUnitCard() : nullptr; }
// Null in gives null out, so callers can wrap it round GetUnit and test once for both a missing
// unit and a missing control.
UnitControl* ControlOf(const Unit* unit) { return unit ? unit->GetUnitControl() : nullptr; }

// Caps the upper end before narrowing, so a huge hit doesn't wrap to a negative number: 3000000000
// becomes 2147483647.
int32_t Shown(int64_t amount) { return static_cast<int32_t>(std::min<int64_t>(amount, INT32_MAX)); }

void PlayMiningEffect(Unit& unit)
{
    constexpr int32_t sparks = 3668;
    LentEffect effect =
        EffectManage::LoadEffect(EffectManage::frames, sparks, TypePlayModel::SCENE, 1, unit.mUser->dir);
    // Without an effect there are simply no sparks; MiningResult has shown its tip by then.
    if (!effect) return;
    effect.Get()->SetParent(unit.F_Effect.Get());
    effect.Get()->SetPosition({});
    effect.Animator()->UseFrameSpeed(0.12f);
    effect.ReleaseAtEnd();
}
} // namespace

void ZTInput::UnitDamage(int64_t entityId, int32_t dmgType, int64_t dmgValue, int64_t resultValue, int64_t attackId,
                         int64_t tag)
{
    // The attacker is looked up too and may have no unit, so BeDamage can be handed a null
    // attacker.
    if (Unit* unit = GetUnit(entityId))
        unit->BeDamage(dmgType, Shown(dmgValue), Shown(resultValue), GetUnit(attackId), tag);
}

void ZTInput::UnitDodge(int64_t entityId)
{
    // The player's character is passed as the other side of the dodge, except when it is he who
    // dodges: then that argument is null.
    if (Unit* unit = GetUnit(entityId))
        unit->FlyDamage(EFlyDamageType::TYPE_DODGE, 0, unit == character.Get() ? nullptr : character.Get());
}

void ZTInput::UnitFlyAddHp(int64_t entityId, int32_t value, Unit* attacker)
{
    if (Unit* unit = GetUnit(entityId)) unit->AddHp(value, attacker);
}

void ZTInput::UnitFlyAddMp(int64_t entityId, int32_t value, Unit* attacker)
{
    if (Unit* unit = GetUnit(entityId)) unit->AddMp(value, attacker);
}

void ZTInput::UnitAddHp(int64_t entityId)
{
    if (Unit* unit = GetUnit(entityId)) unit->AddHp();
}

void ZTInput::UnitAddMp(int64_t entityId)
{
    if (Unit* unit = GetUnit(entityId)) unit->AddMp();
}

void ZTInput::UnitOtherHp(int64_t entityId)
{
    if (Unit* unit = GetUnit(entityId)) unit->BeHp();
}

void ZTInput::UnitOtherMp(int64_t entityId)
{
    if (Unit* unit = GetUnit(entityId)) unit->BeMp();
}

void ZTInput::UnitUnderAttack(int64_t entityId)
{
    if (Unit* unit = GetUnit(entityId)) unit->OnHitAction();
}

void ZTInput::ChagenPlyaerAttValue(int64_t entityId, int32_t attId, int64_t value)
{
    Unit* unit = GetUnit(entityId);
    if (!unit) return;
    unit->mCurrAttr.Update(static_cast<EAttr>(attId), value);
    // Only a new maximum needs the health display refreshed, and the value is stored first so that
    // UpdateHp runs with it in place.
    if (attId == EAttr::Maxhp || attId == EAttr::Maxmp) unit->UpdateHp();
}

void ZTInput::AddUnitBuff(int64_t entityId, int32_t attType)
{
    if (Unit* unit = GetUnit(entityId)) unit->AddBuff(attType, true);
}

void ZTInput::RemoveUnitBuff(int64_t entityId)
{
    if (Unit* unit = GetUnit(entityId)) unit->RemoveBuff();
}

void ZTInput::InformUnitFrenzy(int64_t entityId)
{
    if (Unit* unit = GetUnit(entityId)) unit->InformUnitFrenzy();
}

void ZTInput::InformUnitMorphEntity(int64_t entityId, uint32_t maxHp)
{
    if (Unit* unit = GetUnit(entityId)) unit->InformUnitMorphEntity(maxHp);
}

// The goal is the record's own pos and dir, so the record must already hold the destination. The
// false means walking; UintRunToTargetPoint differs only in passing true.
void ZTInput::UintWalkToTargetPoint(const User& user)
{
    if (Unit* unit = GetUnit(user.entityId)) unit->GetUnitPathFinding()->ReadyMove(user.dir, false, user.pos);
}

void ZTInput::UintRunToTargetPoint(const User& user)
{
    if (Unit* unit = GetUnit(user.entityId)) unit->GetUnitPathFinding()->ReadyMove(user.dir, true, user.pos);
}

void ZTInput::PlayerMovePositionSucceed()
{
    // An answer that arrives while the player has no unit is ignored. PlayerMovePositionLose
    // reports the refusal through the same call with false.
    if (MainUint* me = mainUint()) me->MovementState(true);
}

void ZTInput::PlayerMovePositionLose()
{
    if (MainUint* me = mainUint()) me->MovementState(false);
}

void ZTInput::UnitMoveSucceed(int64_t entityId)
{
    if (UnitControl* control = ControlOf(GetUnit(entityId))) control->MoveSucceed();
}

void ZTInput::UnitMoveLose(int64_t entityId)
{
    if (UnitControl* control = ControlOf(GetUnit(entityId))) control->MoveLose();
}

void ZTInput::SceneRandomMove(int64_t entityId, float x, float y)
{
    if (Unit* unit = GetUnit(entityId)) unit->SceneRandomMove({x, y});
}

// Puts the unit at its record's place in one step, not by ReadyMove, and then tells its path
// finding that the move is over. The record needs the new place beforehand.
void ZTInput::ChagenPetUnitPos(int64_t entityId)
{
    Unit* pet = GetUnit(entityId);
    if (!pet) return;
    pet->SetPos(pet->mUser->pos);
    pet->GetUnitPathFinding()->MoveFinished();
    if (pet->isBronAnim) pet->SendStateMessage(FSM_BORN);
}

// Turns the unit as OnUnitTurn does, but sets iswaitsendskillfinish first. Call OnUnitTurn where
// that flag must stay as it is.
void ZTInput::ChangeUnitDir(int64_t entityId, int32_t dir)
{
    if (Unit* unit = GetUnit(entityId)) unit->iswaitsendskillfinish = true;
    OnUnitTurn(entityId, dir);
}

void ZTInput::OnUnitTurn(int64_t entityId, int32_t dir)
{
    if (Unit* unit = GetUnit(entityId)) unit->SetOrientation(dir);
}

void ZTInput::UnitMomentAttack(int32_t nMagicId, int64_t entityId, int64_t targetId, Vector2 targetPos, Vector2 movePos,
                               int32_t attackDir)
{
    // The command carries the target's id and not a pointer. The target isn't looked up here, so
    // whoever carries the command out must expect that it has no unit.
    if (Unit* unit = GetUnit(entityId))
        unit->Command(MATTCommand{.entityId = entityId,
                                  .nMagicId = nMagicId,
                                  .targetPos = targetPos,
                                  .movePos = movePos,
                                  .targetId = targetId,
                                  .attackDir = attackDir});
}

void ZTInput::PlayDeadAnim(int64_t entityId)
{
    if (Unit* unit = GetUnit(entityId)) unit->Command(DECommand{});
}

void ZTInput::UnitOnReborn(int64_t entityId)
{
    if (Unit* unit = GetUnit(entityId)) unit->Command(RBCommand{});
}

void ZTInput::UnitAttackChagenColor(int64_t entityId)
{
    Unit* unit = GetUnit(entityId);
    if (!unit) return;
    const auto blow = std::make_shared<AnimatorMode>();
    // The callback runs after this method has returned and holds a bare pointer. WhileAlive ties
    // it to the unit; without that, a unit deleted in mid-blow would still be told to idle.
    blow->OnEnd = WhileAlive(unit, [unit](AnimatorMode*) { unit->PlayIdle(); });
    unit->GetUnitAnimation()->Play(UnitAnimationEnum::pattack, 1, EffectManage::AnimatorEffectCD(0, unit), blow);
}

void ZTInput::ChangeNpcDirAction(int64_t entityId, int32_t dir, int32_t action)
{
    Unit* npc = GetUnit(entityId);
    // An NPC that the player has as his target is left alone, so it neither turns nor changes its
    // animation while he is dealing with it.
    if (!npc || (character && character->GetTarget() == npc)) return;
    npc->SetOrientation(dir);
    // An action of -1 means turn only: with dir 3 and action -1 the NPC faces 3 and goes on with
    // its present animation.
    if (action != -1) npc->GetUnitAnimation()->Play(static_cast<UnitAnimationEnum>(action), -1, npc->mUnitData.walk_cd);
}

void ZTInput::ChagenUnitColor(int64_t entityId)
{
    if (UnitCard* card = CardOf(GetUnit(entityId))) card->SetInfo();
}

void ZTInput::ChagenPlayerTitle(int64_t entityId)
{
    if (UnitCard* card = CardOf(GetUnit(entityId))) card->SetTilte();
}

void ZTInput::ChagenMonUnitAndMonBaby(int64_t entityId, EActorType type)
{
    if (Unit* unit = GetUnit(entityId)) unit->ChagenMonUnitAndMonBaby(type);
}

void ZTInput::ChagenPetUnitLv(int64_t entityId)
{
    Unit* pet = GetUnit(entityId);
    if (!pet) return;
    // Level and maximum health are copied from the record, which must be updated first. The card
    // and the health follow once both values are in place.
    pet->UpdateAttr(EAttr::Lv, pet->mUser->lv);
    pet->UpdateAttr(EAttr::Maxhp, pet->mUser->maxHp);
    ChagenUnitColor(entityId);
    pet->UpdateHp();
}

// Drops the player's target when that unit becomes hidden or static; the state itself is not
// stored here. If the target is 7, a report of E_MON_STATE_NOVISION for 7 clears it, while one for
// 8 changes nothing. A player who targets himself keeps his target.
void ZTInput::ChagentMonsterState(int64_t entityId, int32_t state)
{
    const Unit* target = character ? character->GetTarget() : nullptr;
    const bool isGone = state == E_MON_STATE_NOVISION || state == E_MON_STATE_STATIC;
    if (isGone && target && target->GUID == entityId && target != character.Get()) character->SetTarget(nullptr);
}

bool ZTInput::UnitCutMeat(int64_t entityId)
{
    // GetUser gives a blank record for an unknown id, not null. Its state is E_MON_STATE_STANDBY,
    // so the test below turns it down like any living monster.
    const UserPtr carcass = Users::Instance().GetUser(entityId);
    const bool isCarved = carcass->action == static_cast<int32_t>(UnitAnimationEnum::digafter);
    if (!character || carcass->monState != E_MON_STATE_DEAD || isCarved) return false;
    // Reached only when the carving is really ordered, so a refused call leaves the auto attack
    // and the pointer as they were.
    autoAttackSkillID = 0;
    pointer->isNoUseMove = true;
    character->Command(CUMCommand{.entityId = entityId, .LastTime = 3});
    return true;
}

void ZTInput::MiningResult(int64_t entityId, int32_t isSucceed)
{
    Unit* miner = GetUnit(entityId);
    if (!miner) return;
    DialogManager::ShowTips(isSucceed == 1 ? "1945" : "1946");
    // Success and failure both get the sparks, but only after attack_cd; the tip is shown at once.
    miner->After(miner->mUnitData.attack_cd, [miner] { PlayMiningEffect(*miner); });
}

// Directions run from 0 to 7. Anything else is logged and becomes 0 instead of wrapping round, so
// 8 and -1 both give 0, and so does 9.
int32_t ZTInput::CheckedDirection(int32_t dir)
{
    if (dir >= 0 && dir <= 7) return dir;
    Debuge::LogError(dir < 0 ? "方向小于0" : "方向大于7");
    return 0;
}

// Seen from the player, F is himself, A his side and B the other. Any other camp, such as the C
// given to NPCs on a tile map, is EAffect::None.
EAffect ZTInput::GetMainPlayerCampState(EBattleCamp camp)
{
    if (camp == EBattleCamp::A) return EAffect::Ally;
    if (camp == EBattleCamp::B) return EAffect::Enem;
    return camp == EBattleCamp::F ? EAffect::Self : EAffect::None;
}

EAffect ZTInput::GetCampState(EBattleCamp own, EBattleCamp other)
{
    using enum EBattleCamp;
    // A and F go together in either order, and B goes with B. There is no neutral answer here,
    // unlike in GetMainPlayerCampState: C paired with any camp is Enem.
    const bool isAlly = (own == A && other == F) || (own == F && other == A) || (own == B && other == B);
    return isAlly ? EAffect::Ally : EAffect::Enem;
}
