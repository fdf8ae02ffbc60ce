/*
 * Start hands plain blows to Strike and leads other skills through steps that fill skillPoint and
 * entityId, the pair the cast request carries at the end. The unit's target comes first,
 * AimBySkill then changes the aim by skill id and launch mode, and without a desktop
 * CorrectFingerAim has the last word. Later steps overwrite earlier ones, so their order decides
 * the aim. In the temple a blow of camp F isn't sent at all: its damage, sound and motion are made
 * here.
 */
#include "battle/units/skills/MainSkillImplement.h"

#include "battle/effects/SkillEffects.h"
#include "battle/effects/sounds/MusicMsg.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/maps/ScreenPoints.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/SkillRequests.h"
#include "battle/units/skills/USkillTree.h"
#include "battle/units/Surroundings.h"
#include "config/tables/SkillTables.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"
#include "protocol/C2M_Cut.h"

#include <set>

namespace
{
using SkillIds = std::set<int32_t>;
// This list and the next choose the pointer step in AimBySkill: SetSelfOrTargetEffect here,
// SetCourseEffect there. No id stands in both, so at most one of them runs.
const SkillIds standingSkills = {2,  3,  4,  5,  6,  7,  8,  9,  10, 11, 12, 13, 17, 18, 19, 21, 22, 23, 24,   25,
                                 26, 27, 29, 30, 31, 32, 33, 34, 35, 38, 39, 40, 41, 42, 43, 44, 46, 47, 48,   50,
                                 51, 52, 53, 54, 55, 59, 60, 61, 62, 64, 65, 66, 78, 79, 80, 81, 82, 83, 1001, 1002};
const SkillIds flyingSkills = {14, 15, 16, 37, 49};
// Whatever was aimed at, these…
const SkillIds aroundCaster = {9, 32, 40, 46, 61}, underCaster = {25, 28};
// Place and target are looked up apart. In AimBySkill skill 9 gets the caster's centre and id 0,
// while 32 gets the same centre with the caster's own GUID.
const SkillIds forNobody = {9, 10, 25, 28, 40, 46}, forCaster = {19, 32, 61};

bool IsWeaponSkill(int32_t id) { return (id >= 67 && id <= 77) || id == 5000 || id == 5009; }
constexpr int32_t targetEffect = 2;
} // namespace

Unit& MainSkillImplement::Caster() const { return *mTree.Owner; }

void MainSkillImplement::Start(const USCommand& ev)
{
    if (BasicAttack::Is(mTree.Id)) return Strike(ev);
    const DB_MAGICDBProperty* row = DB_MAGICDBAsset::Instance().Find(mTree.Id);
    if (!row) return;

    // The same script object serves each use of the skill, so the last aim must be wiped. Without
    // a target the caster's centre and 0 remain as the starting aim.
    entityId = 0;
    skillPoint = Caster().CenterPos();
    if (const Unit* target = Caster().GetTarget())
    {
        AimAt(*target, target->CenterPos());
        // The row and the unit's own data must both ask for a line. A target off the line ends the
        // use before AimBySkill, so no sound is played and no request is sent.
        const bool needsLine = row->N1_ACK_TARGET == 2 && mTree.mSkillData.is_meet_use;
        if (needsLine && !MapManage::IsOnCellLine(Caster().Pos(), target->Pos()))
            return Log::Error(fmt::format("skill {}: the target isn't on a straight line", mTree.Id));
    }
    AimBySkill(*row);
    // Outside the city the use ends here: its sound has been played and its aim set, but no
    // request goes out.
    if (!Surroundings::IsCity()) return;
    if (!Surroundings::IsDesktop()) CorrectFingerAim(*row);
    SkillRequests::Cast(Caster(), mTree.Id, skillPoint, entityId);
    PlayerManager::Send("UseSkillSucceedEvent");
}

// Only BasicAttack::reported gets past both early returns, so it alone sends the event. For camp F
// the blow has been dealt before the second return, and that holds for ofCharacter as well.
void MainSkillImplement::Strike(const USCommand& ev)
{
    const EBattleCamp camp = Caster().Camp;
    if (mTree.Id == BasicAttack::ofHero) return SkillRequests::Attack(Caster(), ev);
    if (camp == EBattleCamp::F) SendQiangGuong(SkillRequests::Direction(Caster(), ev));
    if (mTree.Id == BasicAttack::ofCharacter) return;
    if (camp == EBattleCamp::E) SkillRequests::Attack(Caster(), ev);
    PlayerManager::Send("UseSkillSucceedEvent");
}

void MainSkillImplement::SendQiangGuong(int32_t mOrientation)
{
    if (!Surroundings::IsTemple())
    {
        SkillRequests::SendBlow(C2M_Cut{.orientation = mOrientation});
        return;
    }
    Unit& caster = Caster();
    const int32_t action = mTree.mSkillData.action;
    if (caster.GetTarget()) caster.SetOrientation(caster.LookAtEnemy());
    PingKangDamage();
    MusicMsg::Instance().PlaySkillSound(EffectManage::MusicName(BasicAttack::reported, 0, nullptr), false);
    caster.mUnitAnimation->Play(EffectManage::GetSkillMotion(action, 0, &caster), 1,
                                EffectManage::AnimatorEffectCD(action, &caster));
}

void MainSkillImplement::PingKangDamage()
{
    Unit& caster = Caster();
    Unit* target = caster.GetTarget();
    if (!target) return;
    int32_t damage = caster.GetSkillDamage(BasicAttack::reported, target);
    // A damage of 0 becomes 1 if the caster's Maxdc is above 0 and the draw isn't 0; on a draw of
    // 0 it stays 0. This is done before DamageAfterPoison, which therefore works on the raised
    // value.
    if (damage < 1 && caster.GetAttr(EAttr::Maxdc) > 0 && Random::Range(0, 3) != 0) damage = 1;
    damage = target->DamageAfterPoison(damage);
    if (damage > 0) PlayerManager::Send("AddExpMainUserEvent", {1, 1});
    if (!target->SufferInRecord(damage, true)) return;

    // The blow lands also when he who dealt it has gone meanwhile.
    const auto land = [targetId = target->GUID, attackerId = caster.GUID, damage, rest = target->mUser->hp]
    { ZTInput::Instance().UnitDamage(targetId, 0, damage, rest, attackerId, 0); };
    // The timer fires attack_cd later, so land holds GUIDs and numbers instead of pointers. Its
    // rest was read after SufferInRecord and before the wait: UnitDamage gets the hp of this blow,
    // whatever has happened since.
    target->mMsgMesh.RegTimer(Timer_Logic::Once(land), caster.mUnitData.attack_cd);
}

void MainSkillImplement::AimAt(const Unit& unit, Vector2 place)
{
    entityId = unit.GUID;
    skillPoint = place;
}

void MainSkillImplement::PlaySound(int32_t index) const
{
    MusicMsg::Instance().PlaySkillSound(ZTInput::MusicName(mTree.Id, index, Caster().Sex), false);
}

void MainSkillImplement::AimBySkill(const DB_MAGICDBProperty& row)
{
    const int32_t id = mTree.Id;
    const auto level = row.EFFECTDict.find(mTree.mSkillData.lv);
    const bool hasLevel = level != row.EFFECTDict.end(), hasEffects = hasLevel && !level->second.S255_EFFECT.empty();
    const bool isKnown = standingSkills.contains(id) || flyingSkills.contains(id);
    // A listed skill needs effects for its level to sound, 32 and 61 need only an entry for the
    // level, and a weapon skill sounds even without one.
    if ((isKnown && hasEffects) || ((id == 32 || id == 61) && hasLevel) || IsWeaponSkill(id)) PlaySound(0);
    if (const Unit* target = Caster().GetTarget(); IsWeaponSkill(id) && target && target->Camp == EBattleCamp::B)
        if (Random::Range(0, 4) == 0) PlaySound(1);

    // The front element is there because hasEffects has ruled out an empty list. The lookups by
    // caster and target follow the pointer steps so that they win: skill 25 may be aimed at the
    // pointer here, yet ends at the caster's Pos() with id 0.
    if (hasEffects && standingSkills.contains(id)) SetSelfOrTargetEffect(level->second.S255_EFFECT.front(), row);
    if (hasEffects && flyingSkills.contains(id)) SetCourseEffect();
    if (aroundCaster.contains(id)) skillPoint = Caster().CenterPos();
    if (underCaster.contains(id)) skillPoint = Caster().Pos();
    if (forNobody.contains(id)) entityId = 0;
    if (forCaster.contains(id)) entityId = Caster().GUID;
}

// A target has been aimed at already, so only what leads away from him stands in these two.
void MainSkillImplement::SetSelfOrTargetEffect(const S255_EFFECT_Data& effect, const DB_MAGICDBProperty& row)
{
    Unit& caster = Caster();
    const int32_t mode = mTree.mSkillData.launch_mode;
    // On a desktop this matters for AtPoint alone, and only while the caster has no target. With
    // one, the aim that Start took from him stays.
    const bool fallsOnTarget = effect.type == targetEffect && (row.N1_ADDITION == 0 || row.N1_ADDITION == 1);
    if (!Surroundings::IsDesktop())
    {
        if (mode == LaunchMode::AtPoint) skillPoint = ZTInput::Instance().mousePosition;
    }
    else if (mode == LaunchMode::AtUnitOrPointer)
        skillPoint = caster.tempMousePosition;
    else if (mode == LaunchMode::AtPoint && fallsOnTarget && !caster.GetTarget())
        skillPoint = caster.GetMouseTarget() ? caster.GetMouseTarget()->CenterPos() : caster.tempMousePosition;
    else if (mode == LaunchMode::AtUnitNearPointer)
        AimUnderMouse();
}

void MainSkillImplement::SetCourseEffect()
{
    const int32_t mode = mTree.mSkillData.launch_mode;
    if (!Surroundings::IsDesktop())
    {
        if (mode == LaunchMode::AtPoint) skillPoint = ZTInput::Instance().mousePosition;
    }
    else if (mode == LaunchMode::Unaimed || mode == LaunchMode::AtUnitOrPointer)
        skillPoint = Caster().tempMousePosition;
    else if (mode == LaunchMode::AtUnitNearPointer && !AimUnderMouse())
    {
        // AimUnderMouse has by now replaced the aim with the pointer's place and 0, so the unit's
        // target has to be put back, this time at his Pos() and not at his centre.
        if (const Unit* target = Caster().GetTarget()) AimAt(*target, target->Pos());
    }
}

bool MainSkillImplement::AimUnderMouse()
{
    // The pointer's place and 0 are written first, so a false result still leaves a usable aim at
    // a bare spot. SetSelfOrTargetEffect counts on that and ignores the result.
    skillPoint = WorldUnderPointer();
    entityId = 0;
    const Unit* unit = Caster().GetMouseTarget() ? Caster().GetMouseTarget() : Caster().GettempMouseTargetTarget();
    if (unit) AimAt(*unit, unit->Pos());
    return unit != nullptr;
}

void MainSkillImplement::CorrectFingerAim(const DB_MAGICDBProperty& row)
{
    Unit& caster = Caster();
    if (row.N1_LAUNCH_MODE == LaunchMode::AtPoint) skillPoint = ZTInput::Instance().mousePosition;
    if (mTree.mSkillData.addition != 1 && mTree.mSkillData.addition != 2) return;

    if (row.N1_ACK_TARGET != 0 && row.N1_LAUNCH_MODE != LaunchMode::AtPoint)
    {
        // If the aim is at a monster, isForAnother is true and the unit is no PLAYER: the point
        // moves to the caster and the id becomes 0. Another player keeps the aim untouched. An id
        // equal to the user's own EntityId survives only for the skills in forCaster.
        const bool isForAnother = entityId > 0 && entityId != Users::Instance().EntityId;
        const Unit* aimed = ZTInput::FindUnit(entityId);
        if (isForAnother && aimed && aimed->ActorType == EActorType::PLAYER) return;
        if (isForAnother) skillPoint = caster.Pos();
        if (isForAnother || !forCaster.contains(mTree.Id)) entityId = 0;
    }
    else if (const Unit* target = caster.GetTarget(); target && row.N1_ACK_TARGET == 0 && row.N1_CENTER_POS == 0)
    {
        // A target farther off than N1_MAX_DIS sends the skill to the caster's own place: with a
        // limit of 7, a distance of 8 moves the point and 7 keeps it. The id isn't changed here.
        if (MapManage::Distance(target->Pos(), caster.Pos()) > row.N1_MAX_DIS) skillPoint = caster.Pos();
    }
}
