/*
 * Answers what the showing of a skill needs to know: which level's pictures, how long and which
 * motion, how fast a flight, which sound. No state is kept here; answers come from the skill
 * table, the unit and the scene's single instances. The two timing functions build on each other:
 * AnimatorEffectCDs finds the plain length, and AnimatorEffectCD caps it for units that aren't
 * players. Most take a null unit and then fall back on a fixed value.
 */
#include "assets/remote/SpriteMsg.h"
#include "battle/effects/SkillEffects.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/skills/UnitSkill.h"
#include "battle/units/Unit.h"
#include "config/tables/SkillTables.h"
#include "framework/scene/ZLoadSceneManager.h"

namespace
{
constexpr int withWeapon = 0, asSpell = 1; // a skill's action
constexpr float usualMotionTime = 0.67f;

bool IsPlayer(const Unit* unit) { return unit && unit->ActorType == EActorType::PLAYER; }
} // namespace

namespace EffectManage
{
void PreloadSkill(int skillId, int lv)
{
    // A level without a row asks for nothing, and an effect without an atlas is passed over.
    const MAGIC_EFFECT_DATA* level = DB_MAGICDBAsset::Instance().GetSkillImage(skillId, lv);
    if (!level) return;
    for (const S255_EFFECT_Data& effect : level->S255_EFFECT)
        if (const AtlasPtr atlas = SpriteMsg::Instance().GetEffectAnimationData(4, effect.id, 0, 0))
            atlas->GetAnims(0, EffectOffsetModel::Unit, false);
}

SkillData GetSkillData(const SkillData& skillData, int lv)
{
    SkillData shown = skillData;
    // Only the copy's level changes; the row that was passed in stays as it is.
    shown.lv = GetSkillPlayLv(skillData.skill_id, lv);
    return shown;
}

int GetSkillPlayLv(int skillId, int lv)
{
    const MAGIC_EFFECT_DATA* level = DB_MAGICDBAsset::Instance().GetSkillImage(skillId, lv);
    // Without a row for that level, 1 is shown.
    return level ? level->lv : 1;
}

float AnimatorEffectCDs(int type, const Unit* Owner)
{
    if (!Owner) return usualMotionTime;
    // On a slow line a blow is seen late, and yet must be over when the next one may be asked for.
    if (const USkillTree* asked = Owner->Camp == EBattleCamp::E ? Owner->GetActorSkill()->GetCurrSkill() : nullptr)
        return std::clamp(asked->GetSkillCD(), 0.1f, Owner->mUnitData.attack_cd);
    // Units other than players use attack_cd even for a spell.
    if (!IsPlayer(Owner) || type == withWeapon) return Owner->mUnitData.attack_cd;
    return type == asSpell ? Owner->mUnitData.magic_cd : usualMotionTime;
}

float AnimatorEffectCD(int type, const Unit* Owner)
{
    const float seconds = AnimatorEffectCDs(type, Owner);
    if (!Owner || IsPlayer(Owner)) return seconds;
    // An attack_cd of 1.5 becomes 0.85 for a hero and 1.2 for the others; shorter times stay as
    // they are.
    return std::min(seconds, Owner->ActorType == EActorType::HERO ? 0.85f : 1.2f);
}

UnitAnimationEnum GetSkillMotion(int type, int action, const Unit* Owner)
{
    if (action > 0) return static_cast<UnitAnimationEnum>(action);
    // A spell's motion is for players alone; other units strike, whatever the type.
    return IsPlayer(Owner) && type == asSpell ? UnitAnimationEnum::mattack : UnitAnimationEnum::pattack;
}

UnitAnimationEnum GetSkillMotion(int skillid)
{
    // No unit is known here, so a spell gives mattack whoever casts it.
    const bool isSpell = DB_MAGICDBAsset::Instance().GetProperty(skillid).N1_ACTION == asSpell;
    return isSpell ? UnitAnimationEnum::mattack : UnitAnimationEnum::pattack;
}

float GetFlySpeed() { return ZLoadSceneManager::Instance().mCurGameProgress == GP_Battle ? 3 : 7; }

// Without a target it is the zero point, which a caller can't tell from a unit standing there.
Vector2 GetTargetPoint(const Unit* target) { return target ? target->Pos() : Vector2{}; }

std::string MusicName(int id, int index, const Unit* Owner)
{
    return ZTInput::MusicName(id, index, Owner ? Owner->Sex : 0);
}

bool IsLocalPlayMusic(int id, int index) { return ZTInput::IsLocalPlayMusic(id, index); }

void ShowDamage(int64_t tag, const SkillData* mSkillData, Unit* Owner, Unit* Target)
{
    if (ZTInput* units = ZTInput::FindInstance()) units->ShowDamage(tag, mSkillData, Owner, Target);
}
} // namespace EffectManage
