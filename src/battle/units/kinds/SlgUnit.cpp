/*
 * Holds the heroes, soldiers and other troops of the war maps, and the soldiers who fight in the
 * city. SlgUnit has the shared rules for distance, death and AI, and TroopUnit adds what comes
 * from the monster table. Outside the city only camp E gets its control and skills here. Many
 * methods branch on whether the scene is the city, because distances, AI and death differ there.
 */
#include "battle/units/kinds/SlgUnit.h"

#include "audio/ZTAudio.h"
#include "battle/control/UnitControl.h"
#include "battle/entry/Opponents.h"
#include "battle/looks/UnitAnimation.h"
#include "battle/scene/User.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/ai/UnitAI.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Surroundings.h"
#include "common/Texts.h"
#include "config/tables/UnitTables.h"

namespace
{
/// A soldier's looks on the enemy's side: those of his arm in red.
int32_t InRed(int32_t looks)
{
    constexpr int32_t chariot = 20004, redChariot = 20027, spearman = 20011, redSpearman = 20028;
    constexpr int32_t lastTrained = 20022, redFoot = 20007; // foot, bows, horse and engines take turns
    if (looks == chariot) return redChariot;
    if (looks == spearman) return redSpearman;
    // The four red looks repeat by the distance from the spearman: 20012 gives 20007 + 1 = 20008,
    // and 20022 gives 20007 + 11 % 4 = 20010. Looks outside this range go through InEnemyColours.
    return looks > spearman && looks <= lastTrained ? redFoot + (looks - spearman) % 4 : InEnemyColours(looks);
}
} // namespace

SlgUnit::SlgUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType)
    : Unit(guid, type, id, camp)
{
    ActorType = actorType;
    attackMaxDis = 3;
}

void SlgUnit::InitUnitData()
{
    // Units of other camps get neither control nor AI, hence the null check in Update.
    if (Camp != EBattleCamp::E) return;
    mUnitControl = std::make_unique<UnitControl>(*this);
    mActorAI = std::make_unique<UnitAI>(*this);
}

void SlgUnit::InitAttr(bool init)
{
    mBaseAttr.CopyFrom(*this);
    UpdateCurrAttr(init);
}

void SlgUnit::Update()
{
    Unit::Update();
    if (mActorAI) mActorAI->Update();
}

float SlgUnit::WarDistance() const { return Surroundings::IsCity() ? warDistance : 10000; }

float SlgUnit::AttackDistance(const Unit* unit) const
{
    if (Surroundings::IsCity()) return attackDistance;
    // Outside the city the attacker's reach and the target's own size add up: a reach of 4 against
    // a size of 2 strikes from 6. Without a target it is 1.
    return unit ? RangeDistance() + unit->RangeUnitDistance() : 1;
}

void SlgUnit::OnDeadAnim()
{
    if (Surroundings::IsCity())
    {
        StopPathFinding();
        SetOrientation(0);
        mUnitAnimation->Play(UnitAnimationEnum::die, 1, 1);
        // In the city the body lies for five seconds, and this path skips the base animation and
        // the battle sounds.
        After(5, [this] { Destory(); });
        return;
    }
    Unit::OnDeadAnim();
    if (ZTAudio* audio = ZTAudio::FindInstance())
        for (const char* sound : {"Music/Sword", "Music/SoliderDie"}) audio->PlayEffectAudio(sound);
}

HeroUnit::HeroUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType)
    : SlgUnit(guid, type, id, camp, actorType)
{
    Id = mUser->heroId;
    haveClothingId = 0;
    haveEffectClothingId = curHaveEffectClothingId = mUser->effectId;
    actorName = mUser->name;
}

void HeroUnit::InitSkill()
{
    if (Camp != EBattleCamp::E) return;
    // The basic attack goes in first, so the entry for it in the record's list is skipped below.
    mActorSkill->AddSkill(ZTInput::AddStormSkill(BasicAttack::ofHero));
    for (const auto& learnt : mUser->listSkillInfo)
    {
        if (learnt.skillId == BasicAttack::reported) continue;
        SkillData skill = ZTInput::GetHeroSkillData(learnt.skillId, learnt.level);
        skill.skill_id = learnt.skillId;
        skill.lv = learnt.level;
        skill.cast_distance = static_cast<float>(learnt.maxDis);
        // The record counts in milliseconds: 8000 becomes 8 seconds.
        skill.cd = static_cast<float>(learnt.skillcd) / 1000;
        skill.delay = static_cast<float>(learnt.delay);
        skill.cost_num = learnt.needMp;
        mActorSkill->AddHeroSkill(std::move(skill));
    }
}

void HeroUnit::OnIdle()
{
    Unit::OnIdle();
    StopOwnSound();
}

TroopUnit::TroopUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType)
    : SlgUnit(guid, type, id, camp, actorType), monsterPro(DB_MONSTERDBAsset::Instance().GetProperty(id))
{
    actorName = ZCommonFunction::TranslationString(monsterPro.S16_NAME);
    const int32_t looks = monsterPro.APPRData.effectId;
    haveEffectClothingId = curHaveEffectClothingId = camp == EBattleCamp::B ? InRed(looks) : looks;
    mETroopsType = static_cast<ETroopsType>(monsterPro.N1_TYPE);
    defattspeed = monsterPro.N1_ATTANIMSPEED;
    attackMaxDis = static_cast<int32_t>(monsterPro.N1_ATT_RANGE);
}

// A range of 0 in the table counts as 1, so that such a troop can still reach its neighbour.
float TroopUnit::RangeDistance() const { return monsterPro.N1_ATT_RANGE != 0 ? monsterPro.N1_ATT_RANGE : 1; }

// The troop's range replaces that of the skill, whatever the skill table says.
void TroopUnit::Learn(SkillData skill)
{
    skill.cast_distance = monsterPro.N1_ATT_RANGE;
    mActorSkill->AddSkill(std::move(skill));
}

SoldierUnit::SoldierUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType)
    : TroopUnit(guid, type, id, camp, actorType)
{
    // Set in the constructor because the later steps for AI, looks and skills all depend on it.
    isLocal = Surroundings::IsCity();
}

float SoldierUnit::RangeUnitDistance() const { return monsterPro.N1_UNIT_RANGE != 0 ? monsterPro.N1_UNIT_RANGE : 1; }

void SoldierUnit::InitUnitData()
{
    // A city soldier gets an AI whatever his camp, but no UnitControl.
    if (isLocal)
        mActorAI = std::make_unique<UnitAI>(*this);
    else
        SlgUnit::InitUnitData();
}

void SoldierUnit::InitFeature()
{
    constexpr float beside = 0.5f; // as tall as the people of the city
    SlgUnit::InitFeature();
    if (isLocal && F_AnimRootNode) F_AnimRootNode->SetScale({beside, beside});
}

void SoldierUnit::InitSkill()
{
    // A troop without a skill number in the table learns nothing, not even what its record lists.
    // Past this check, a city soldier takes the table's skill and one of camp E takes those of his
    // record.
    if (monsterPro.N1_SID < 1) return;
    if (isLocal) return Learn(ZTInput::GetOtherSkillData(monsterPro.N1_SID, 0));
    if (Camp != EBattleCamp::E) return;
    for (const auto& learnt : mUser->listSkillInfo) Learn(ZTInput::GetOtherSkillData(learnt.skillId, 0));
}

float MonUnit::RangeUnitDistance() const { return monsterPro.N1_UNIT_RANGE; }

void MonUnit::InitAttr(bool init)
{
    // Takes the shorter of the table's interval and the frenzied swing, but never less than 200:
    // 1500 and 900 give 900, while 1500 and 150 give 200. Both intervals are written before the
    // base call copies the attributes.
    const int32_t swing =
        std::min(monsterPro.N2_ATTACK_SPD, Frenzied(monsterPro.N1_ATTANIMSPEED, mUser->crazySpeedPct));
    for (const EAttr interval : {EAttr::AttackInterval, EAttr::MagicInterval})
        mUser->SetAttValue(interval, std::max(swing, 200));
    SlgUnit::InitAttr(init);
}

// Leaves out the AI that SlgUnit would add, so Update has nothing to step for these units.
void MonUnit::InitUnitData()
{
    if (Camp == EBattleCamp::E) mUnitControl = std::make_unique<UnitControl>(*this);
}

void MonUnit::InitSkill()
{
    if (Camp == EBattleCamp::E && monsterPro.N1_SID > 0) Learn(ZTInput::AddStormSkill(monsterPro.N1_SID));
}
