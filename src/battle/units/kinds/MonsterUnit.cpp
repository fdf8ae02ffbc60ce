/*
 * Builds monsters, pets, guards and timber piles from a row of the monster table and keeps their
 * timers. The constructor reads the row first, as the later steps for speed, looks, skills and
 * sounds all use it. A morph swaps the row and runs the same steps again. Each frame adds to
 * separate counters for the pet's name colour, the greeting, the idle sound and a late death.
 */
#include "battle/units/kinds/MonsterUnit.h"

#include "battle/effects/EffectManage.h"
#include "battle/looks/card/UnitCard.h"
#include "battle/maps/MapManage.h"
#include "battle/scene/Users.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/ai/UnitAI.h"
#include "battle/units/BodyEffects.h"
#include "battle/units/kinds/SlgUnit.h"
#include "battle/units/player/MainUint.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Surroundings.h"
#include "common/Texts.h"
#include "common/Values.h"
#include "config/tables/ClientTables.h"
#include "config/tables/EffectTables.h"
#include "config/tables/UnitTables.h"
#include "engine/time/Time.h"

namespace
{
constexpr auto idleAction = static_cast<int32_t>(UnitAnimationEnum::idle);
constexpr auto birthAction = static_cast<int32_t>(UnitAnimationEnum::born);

// The race is compared as text, with the whole content or with one of its parts. A missing row
// lists no race.
bool IsRaceListed(int32_t setting, int32_t race)
{
    const DB_UISTEUPProperty* row = DB_UISETUPAsset::Instance().Find(setting);
    const std::string number = std::to_string(race);
    return row && (row->S255_CONTENT == number || std::ranges::count(row->Contents, number) > 0);
}
} // namespace

MonsterUnit::MonsterUnit(int64_t guid, int32_t type, int32_t id, EBattleCamp camp, EActorType actorType)
    : Unit(guid, type, id, camp)
{
    ActorType = actorType;
    InitModelData();
}

// Runs again after a morph, so all it sets must come from the current Id. The birth animation is
// looked up only when the record brings no time for it.
void MonsterUnit::InitModelData()
{
    constexpr int32_t guardRaces = 2137, timberRaces = 2145;
    monsterPro = &DB_MONSTERDBAsset::Instance().GetProperty(Id);
    haveEffectClothingId = curHaveEffectClothingId = monsterPro->APPRData.effectId;
    attackMaxDis = static_cast<int32_t>(monsterPro->N1_ATT_RANGE);
    actorName = ZCommonFunction::TranslationString(ZCommonFunction::StringRemoveEndNumble(monsterPro->S16_NAME));
    pace = monsterPro->N2_WALKSTEP;
    isPass = mUser->isPass;
    if (mUser->appearActionTime == 0) FindBirth();

    const int32_t race = monsterPro->N2_RACE;
    const bool isTimber = IsRaceListed(timberRaces, race);
    // Timber comes before guard, and races 100 to 199 are guards even if no list names them. An
    // unlisted race 150 becomes GUARD, while an unlisted race 50 keeps the kind it was made with.
    if (!isTimber && !IsRaceListed(guardRaces, race) && (race < 100 || race > 199)) return;
    ActorType = isTimber ? EActorType::TIMBERPILE : EActorType::GUARD;
    isGJCantFight = false;
}

void MonsterUnit::FindBirth()
{
    if (const int32_t frames = EffectManage::GetAnimFramsNumble(haveEffectClothingId, birthAction); frames > 0)
    {
        isBronAnim = true;
        bronCount = frames;
    }
    // The race table can ask for a birth animation too, but it gives no frame count, so bronCount
    // stays as it was.
    if (const DB_MONRACEDBProperty* race = DB_MONRACEDBAsset::Instance().Find(monsterPro->N2_RACE))
        isBronAnim |=
            std::ranges::count(race->S64_ACTIONTYPE_LIST, birthAction, &S64_ACTIONTYPE_LIST_Data::param_0) > 0;
}

void MonsterUnit::InitUnitData()
{
    // Only in the temple does a monster think for itself; elsewhere mActorAI stays empty, which
    // Update checks for.
    if (Surroundings::IsTemple()) mActorAI = std::make_unique<UnitAI>(*this);
    InitSpeedData();
}

void MonsterUnit::InitSpeedData()
{
    mUnitData.SetIdleCD(2000);
    moveTotalCd = monsterPro->N2_WALK_SPD;
    mUser->SetAttValue(EAttr::Walk, 600); // however seldom the server moves it

    const int32_t usual = monsterPro->N2_ATTACK_SPD, frenzied = Frenzied(usual, mUser->crazySpeedPct);
    for (const EAttr interval : {EAttr::AttackInterval, EAttr::MagicInterval})
        mUser->SetAttValue(interval, frenzied <= usual ? frenzied : usual - 20);

    // The record's own time wins. Otherwise each frame of the birth animation counts 160, so 10
    // frames hold the monster for 1600.
    if (mUser->appearActionTime >= 1)
        mUnitData.SetBornCD(mUser->appearActionTime);
    else if (isBronAnim)
        mUnitData.SetBornCD(bronCount * 160);
}

void MonsterUnit::InitFeature()
{
    Unit::InitFeature();
    const N4_APPR_DATA& look = monsterPro->APPRData;
    if (F_AnimRootNode) F_AnimRootNode->SetScale({look.scale, look.scale});
    if (look.type == EffectManage::particles) BodyEffects::PlayAsBody(*this);
}

// The argument is ignored and the base is told true each time. In the temple the skill is loaded
// first.
void MonsterUnit::InitAttr(bool)
{
    if (Surroundings::IsTemple()) LoadSKill();
    Unit::InitAttr(true);
}

// Makes the single attack of a temple monster. A range in the monster table overrides that of the
// skill, and the result also becomes attackMaxDis, which AttackDistance returns. The cooldown
// turns from milliseconds into seconds: 1500 becomes 1.5.
void MonsterUnit::LoadSKill()
{
    SkillData skill = ZTInput::GetOtherSkillData(monsterPro->N2_RACEIMG, 1);
    if (monsterPro->N1_ATT_RANGE > 0) skill.cast_distance = monsterPro->N1_ATT_RANGE;
    attackMaxDis = static_cast<int32_t>(skill.cast_distance);
    attackTotalCd = monsterPro->N2_ATTACK_SPD;
    skill.skill_id = monsterPro->N2_RACEIMG;
    skill.lv = 1;
    skill.cd = static_cast<float>(attackTotalCd) / 1000;
    mActorSkill->AddSkill(std::move(skill));
}

void MonsterUnit::FinallyInit()
{
    Unit::FinallyInit();
    InitIdleSound();
}

const S255_EFFECT_SOUND_DATA* MonsterUnit::IdleSound() const
{
    const DB_EFFECT_CFGProperty* style = DB_EFFECT_STYLEAsset::Instance().Find(monsterPro->APPRData.effectId);
    if (!style) return nullptr;
    const auto sounds = style->SoundDict.find(idleAction);
    return sounds == style->SoundDict.end() || sounds->second.empty() ? nullptr : &sounds->second.front();
}

void MonsterUnit::InitIdleSound()
{
    constexpr float never = 1'000'000;
    // A time below 1 puts the sound off for a million seconds, more than eleven days. Without a
    // sound the former interval stays.
    if (const auto* sound = IdleSound()) idleSoundTime = sound->time < 1 ? never : static_cast<float>(sound->time);
}

void MonsterUnit::InformUnitFrenzy() { InitSpeedData(); }

void MonsterUnit::InformUnitMorphEntity(uint32_t maxHp)
{
    // The Id must change first, because InitModelData finds the row by it and the two calls after
    // that read the row.
    Id = haveClothingId = mUser->monsterId;
    InitModelData();
    InitSpeedData();
    InitFeature();
    mBaseAttr.Update(EAttr::Maxhp, maxHp); // or the next buff would bring the old one back
    UpdateAttr(EAttr::Maxhp, maxHp);
    mUnitCard->SetInfo();
}

void MonsterUnit::OnIdle()
{
    Unit::OnIdle();
    StopOwnSound();
}

void MonsterUnit::OnDead(const DECommand& ev)
{
    // Starts DieLate's count anew.
    dietime = 0;
    PlayMonsterSound(static_cast<int32_t>(UnitAnimationEnum::die), Id);
    Unit::OnDead(ev);
    if (!Surroundings::IsTemple()) return;
    After(5,
          [this]
          {
              Users::Instance().DeleteUser(GUID);
              ZTInput::Instance().DeleteUnit(this);
          });
}

void MonsterUnit::Update()
{
    Unit::Update();
    if (mActorAI) mActorAI->Update();
    // The steps below are skipped for a unit that is already disposed of after the base and the AI
    // have run.
    if (isDispose) return;
    CyclePetNameColour();
    GreetCharacter();
    SoundWhileIdle();
    DieLate();
}

void MonsterUnit::CyclePetNameColour()
{
    const DataManager& settings = DataManager::Instance();
    if (ActorType != EActorType::PET || (settings.isSlaveNameColorAutoChange != 1 && mUser->isColorful != 1)) return;
    petNameColorTime += Time::DeltaSeconds();
    // The counter starts at 6000, so with a shorter interval in the settings the first colour is
    // set on the first pass.
    if (petNameColorTime <= static_cast<float>(settings.slaveNameColorChangeSecs)) return;
    petNameColorTime = 0;
    const DB_UISTEUPProperty* colours = DB_UISETUPAsset::Instance().Find(2157);
    if (!colours) return;
    // A pet has as many colours as its level, up to the length of the list. At level 3 with 8
    // colours it goes through 0, 1, 2 and back to 0.
    if (petNameColorCount >= std::min<int64_t>(GetAttr(EAttr::Lv), std::ssize(colours->Contents)))
        petNameColorCount = 0;
    mUnitCard->SetPetNameColor(petNameColorCount++);
}

void MonsterUnit::GreetCharacter()
{
    mainplayerSoundTime += Time::DeltaSeconds();
    if (mainplayerSoundTime < 0.5f) return;
    mainplayerSoundTime = 0;
    const Unit* character = ZTInput::Instance().mainUint();
    if (!character) return;
    // Looks twice a second and greets only on the step from far to near. The flag changes even if
    // the monster is busy, so a character who came near then is not greeted until he has left and
    // returned.
    const bool wasNear = std::exchange(isIdleSound, MapManage::Distance(character->Pos(), Pos()) < 10);
    if (isIdleSound && !wasNear && FSM() == FSM_IDLE) PlayMonsterSound(idleAction, Id);
}

void MonsterUnit::SoundWhileIdle()
{
    soundDeltaTime += Time::DeltaSeconds();
    if (soundDeltaTime < idleSoundTime) return;
    soundDeltaTime = 0;
    // Read again each round, so that a morphed monster takes up the interval of its new looks.
    InitIdleSound();
    const auto* sound = IdleSound();
    if (sound && ZCommonFunction::IsUseProbability(static_cast<float>(sound->probability)))
        PlayMonsterSound(idleAction, Id);
}

void MonsterUnit::DieLate()
{
    if (!mUser->IsStateDead()) return;
    dietime += Time::DeltaSeconds();
    if (dietime > 3) Command(DECommand{});
}
