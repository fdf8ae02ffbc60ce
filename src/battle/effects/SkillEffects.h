#pragma once

#include "battle/effects/flight/EffectBase.h"

struct SkillData;
struct USCommand;

/// One effect of a skill, as it is asked for.
struct SkillEffect
{
    int skillId = 0;
    const SkillData& skillData;
    const S255_EFFECT_Data& effect_data;
    Unit* Owner = nullptr;
    Unit* Target = nullptr;
    std::string animatorName = "skill1";
    EffectAttribute attr = {};
    Vector2 birthPos = {};          // where it begins, unless the way in which the skill is aimed says otherwise
    Vector2 tempMousePosition = {}; // the point that was aimed at
    int orientation = 0;            // one that flies chooses its own with -1
    int playCount = 1;
    SceneObject* parent = nullptr;
    float speed = 0; // seconds for a pass; 0: its style's
    int frameIndex = 0;
    EffectClass classEnum = EffectClass::None;
};

/// How skills are seen and heard. What comes of them is the server's to say: here it is only decided when that shows.
namespace EffectManage
{
/// Shows one use of a skill, from the caster's motion to the blow. There may be no caster.
void PlaySkill(USCommand& command, const SkillData& skillData, Unit* Owner);
/// The same for a skill without a recipe: its effects begin at the frames of the motion that its row names.
void PlayEffect(const USCommand& command, const SkillData& mSkillData, Vector2 CenterPos, Vector2 tempMousePosition,
                int orientation, Unit* Owner);

/// An effect that stays at the caster, the target or the aimed point; none when it can't be made.
std::optional<EffectModer> SetSelfOrTargetEffect(const SkillEffect& wanted);
/// One that flies; none without a caster.
std::optional<EffectModer> SetCourseEffect(const SkillEffect& wanted);
/// Shows what the server has sent under that tag.
void ShowDamage(int64_t tag, const SkillData* mSkillData, Unit* Owner, Unit* Target);

/// Asks for the frames of its effects now, or its first use would be over before they have come.
void PreloadSkill(int skillId, int lv);

/// A copy at the level whose effects are shown for `lv`.
SkillData GetSkillData(const SkillData& skillData, int lv);
int GetSkillPlayLv(int skillId, int lv);
/// Seconds for the motion of a skill with that action; the second without the limits for heroes and soldiers.
float AnimatorEffectCD(int type, const Unit* Owner);
float AnimatorEffectCDs(int type, const Unit* Owner);
/// `action` if it is above 0.
UnitAnimationEnum GetSkillMotion(int type, int action, const Unit* Owner);
UnitAnimationEnum GetSkillMotion(int skillid);
float GetFlySpeed();
Vector2 GetTargetPoint(const Unit* target);
std::string MusicName(int id, int index, const Unit* Owner);
bool IsLocalPlayMusic(int id, int index);
} // namespace EffectManage
