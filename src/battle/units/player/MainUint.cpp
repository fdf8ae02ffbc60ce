/*
 * Runs the player's own character apart from its walking: the frame loop, skills and targets,
 * death and revival, and the drawing of its layers. Update drives it and does nothing while the
 * net gives no response; otherwise the base update, an AI if there is one, the look for dropped
 * items and the walk follow in that order. A skill or mining that has to wait is stored as a
 * callback, which the walking code runs when the step or the path ends. Death drops these
 * callbacks together with the path.
 */
#include "battle/units/player/MainUint.h"

#include "battle/buffs/UnitBuff.h"
#include "battle/effects/numbers/ZTFlyword.h"
#include "battle/effects/sounds/MusicMsg.h"
#include "battle/looks/card/UintBehaviour.h"
#include "battle/looks/EffectLayerShow.h"
#include "battle/maps/MapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/tiles/MapMarkers.h"
#include "battle/units/ai/UnitAI.h"
#include "battle/units/BodyEffects.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Surroundings.h"
#include "config/tables/ClientTables.h"
#include "config/tables/ItemTables.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "net/ZNetWork.h"

namespace
{
// By where he looks. 1: his body hides it.
constexpr std::array WeaponMask = {0, 0, 0, 0, 0, 1, 1, 1}, ShieldMask = {0, 1, 1, 1, 0, 0, 0, 0};
} // namespace

void MainUint::Init()
{
    PlayerUint::Init();
    InitFallWaitTime();
}

void MainUint::InitUnitData()
{
    if (Surroundings::IsTemple()) mActorAI = std::make_unique<UnitAI>(*this);
    PlayerUint::InitUnitData();
}

void MainUint::InitSkill()
{
    mActorSkill->AddSkill(ZTInput::AddStormSkill(BasicAttack::ofCharacter));
    const auto& keys = mUser->listSkillKeyInfo;
    for (const auto& learnt : mUser->listSkillInfo)
    {
        // A learnt skill without an entry among the keys is still added, with -1 for its key.
        const auto key = std::ranges::find(keys, learnt.skillId, &SkillKeyInfo::skillid);
        mActorSkill->AddSkill(ZTInput::NewSkillData(learnt.skillId, key == keys.end() ? -1 : key->key, learnt.level));
    }
}

void MainUint::InitFallWaitTime()
{
    MapDoorCheck::lastPos = mUser->pos.Flat();
    // The text is in milliseconds: 500 gives 0.5 seconds.
    fallMaxWaitTime = ReadText(DB_UISETUPAsset::Instance().GetProperty(1122).S255_CONTENT, 500.0f) / 1000;
    PlayerManager::Send("MainPlayerUpdateHpMpEvent");
}

void MainUint::Update()
{
    if (!ZNetWork::IsResponse()) return;
    Unit::Update();
    // Asked after the base update, so that a death or disposal during it stops the AI and the walk
    // in the same frame.
    if (IsDead() || isDispose) return;
    if (mActorAI) mActorAI->Update();
    CheckItemFall();
    Walk();
}

void MainUint::CheckItemFall()
{
    fallWaitTime += Time::DeltaSeconds();
    if (fallWaitTime <= useFallWaitTime) return;
    fallWaitTime = 0;
    // True makes the next wait fallMaxWaitTime, false a full second.
    useFallWaitTime = ZTInput::Instance().CheckItemFall() ? fallMaxWaitTime : 1;
}

void MainUint::OnUseSkill(const USCommand& command)
{
    if (IsMoveFinish)
    {
        StopOwnSound();
        return UseSkillAction(command);
    }
    // With this status OnPursue refuses new ways as long as a path is held. isWait then makes
    // EndStep leave the rest of the path, so the skill waits for one step at most.
    skillStatus = SkillStatus::ReadySkill;
    isWait = true;
    // The command is copied, because it runs after this call has returned. A second skill during
    // the same step replaces the first. If the step has no answer yet when it ends, the skill is
    // dropped.
    WaitUseSkillAction = [this, command]
    {
        StopOwnSound();
        if (!isBeginWaitMove) UseSkillAction(command);
    };
}

void MainUint::StopUseSKill()
{
    WaitUseSkillAction = nullptr;
    skillStatus = SkillStatus::None;
}

// The list is built and sorted anew with each call, and only findTargetIndex is kept. With three
// in reach the calls pick 0, 1, 2 and then 0 again; the index also returns to 0 when the list has
// become too short for it. Any type but PLAYER looks for monsters and timber piles.
void MainUint::RandomSelectEnemyTarget(EActorType type)
{
    const auto wayTo = [&](const Unit* unit) { return (unit->Pos() - Pos()).Length(); };
    const auto isWanted = [&](const Unit* unit)
    {
        const EActorType kind = unit->ActorType;
        if (type == EActorType::PLAYER) return kind == type && !unit->IsDown();
        return (kind == EActorType::MONSTER || kind == EActorType::TIMBERPILE) && !IsFindNoAttack(unit);
    };
    std::vector<Unit*> nearby = GetAllEnemy();
    std::erase_if(nearby, [&](const Unit* unit) { return !isWanted(unit) || wayTo(unit) > 3.8f; });
    if (nearby.empty()) return;
    std::ranges::stable_sort(nearby, {}, wayTo);
    if (findTargetIndex >= nearby.size()) findTargetIndex = 0;
    SetTarget(nearby[findTargetIndex++]);
}

void MainUint::Mining(bool wait, Vector2 rock)
{
    if (!isMining) return;
    // MoveFinished runs this. It comes in through Mining again, so isMining is asked once more and
    // a weapon changed on the way calls the mining off.
    if (wait)
        MiningCallBack = [this, rock] { Mining(false, rock); };
    else
        Command(MINCommand{.SelectVet = rock});
}

void MainUint::OnIdle()
{
    PlayerUint::OnIdle();
    if (skillStatus == SkillStatus::ReadySkill || skillStatus == SkillStatus::War) StopUseSKill();
    MapManage::isHandMove = false;
    MusicMsg::Instance().MainPlayerStatusSound(FSM());

    const bool isOnLongWay = moveType == UnitMoveType::FingPath && (findPathTarget - Pos()).Length() > 0.5f;
    if (!isOnLongWay) return ChangeMoveStatue(UnitMoveType::None);
    // The timer is set even when the way isn't taken up. Idling at 10.00 and 10.05 seconds leaves
    // it at 10.05, so the next try needs 10.15. Without this, a search that ends in idling at once
    // would start itself over and over.
    if (Time::RealSeconds() - std::exchange(fandPathTimer, Time::RealSeconds()) >= 0.1)
        Command(RTCommand{.DestPosition = findPathTarget, .mMoveType = UnitMoveType::FingPath});
}

void MainUint::OnWar(const PFWCommand& command)
{
    if (ZTInput::Instance().WaitMoveAction)
        CombatBreak();
    else
        Unit::OnWar(command);
}

void MainUint::OnDead(const DECommand& command)
{
    if (command.Reason != EDeadReason::Dot) MusicMsg::Instance().MainPlayerStatusSound(FSM());
    ForgetPath();
    ChangeMoveStatue(UnitMoveType::None);
    // Orders given before death must not run after it.
    mFindWayAction = WaitUseSkillAction = MiningCallBack = nullptr;
    Clear();
    ZTInput::Instance().PlayerDeadGrayed();
}

void MainUint::OnReborn(const RBCommand& command)
{
    Unit::OnReborn(command);
    ZTInput::Instance().PlayerDeadGrayed();
}

void MainUint::Clear() { mActorBuff->Clear(); }

void MainUint::AddHp()
{
    // The number shown is what the record has beyond the attribute: 120 against 100 gives 20. It
    // is taken before the base call, which may change the attribute.
    FlyDamage(EFlyDamageType::TYPE_REVERT_HP, mUser->hp - GetAttr(EAttr::Hp), nullptr);
    Unit::AddHp();
}

void MainUint::AddMp()
{
    FlyDamage(EFlyDamageType::TYPE_REVERT_MP, mUser->mp - GetAttr(EAttr::Mp), nullptr);
    Unit::AddMp();
}

void MainUint::PlayerUpgrade(int32_t level)
{
    // Here the record is raised too; the base version changes only the current attribute.
    mUser->lv = level;
    UpdateAttr(EAttr::Lv, level);
    BodyEffects::PlayLevelUp(*this, 1142);
}

void MainUint::UpdateSprite(UnitLayer layer, const SpritePtr& sprite, Vector2 pos, float scale)
{
    Unit::UpdateSprite(layer, sprite, pos, scale);
    const SpriteRenderer* drawn = LayerOf(layer).sprite.Get();
    if (!drawn || layer >= UnitLayer::WeaponEffect) return;
    auto& seenThrough = drawn->Object().GetOrAdd<EffectLayerShow>();
    seenThrough.SetMaterial();
    seenThrough.SetSprite(sprite);
    // The tables are read by direction, which must be 0 to 7, as at() throws otherwise. Direction
    // 6 masks the weapon and leaves the shield, direction 2 the other way round.
    const bool isBehindBody = (layer == UnitLayer::Weapon && WeaponMask.at(static_cast<size_t>(orientation))) ||
                              (layer == UnitLayer::Shield && ShieldMask.at(static_cast<size_t>(orientation)));
    if (isBehindBody) seenThrough.SetMask(AnimationSprite.Get());
}

void MainUint::SetLayer()
{
    const Pathfinder* finder = Pathfinder::FindInstance();
    // With no Pathfinder the layer is 0.
    if (mBehaviour) mBehaviour->SetLayer(finder && finder->IsTopHaveBlocked(Pos()) ? -1 : 0);
}

void MainUint::EquipWeapon(int32_t id, int32_t effectId)
{
    PlayerUint::EquipWeapon(id, effectId);
    const auto* item = DB_ITEMDBAsset::Instance().Find(id);
    // Taking the pick away ends mining as well, since an id without a row gives false.
    isMining = item && item->N1_STDMODE == 5 && item->N2_SOURCE == 5;
}

void MainUint::ResetModelClothes()
{
    // The record lists only what is worn, so each slot is emptied first. An empty Clothing slot
    // puts on the bare body, and an empty Cap slot brings back the hair.
    for (const Slot slot : {Weapon, Clothing, Cap, Wing, Shield, ShieldEffect, WeaponEffect, WingEffect})
        SetPlayerShape(slot, 0, 0);
    for (const auto& worn : mUser->listEquipInfo)
        SetPlayerShape(worn.pos, worn.itemId, static_cast<int32_t>(worn.shape));
}
