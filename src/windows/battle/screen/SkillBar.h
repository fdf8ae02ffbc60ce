#pragma once

#include "windows/battle/FightSlot.h"
#include "windows/battle/screen/Blocks.h"

namespace BattleScreen
{
/// The skills of the selected hero or beast, and the button that makes him strike.
class SkillBar final : public PanelPage
{
public:
    /// None hides the bar.
    void LoadSkillObj(const Unit* unit);
    /// In each frame: the cooldowns.
    void UpdateSkill();
    /// In each frame: the blows that follow a press of the attack button.
    static void UpdateUseSkill();
    /// No skill is aimed any more.
    void DestoryEffectObj();

private:
    struct Slot final : FightSlot
    {
        Slot() : FightSlot("S_Cd", &SkillBar::Use) {}
    };
    struct SkillData
    {
        int32_t itemId, skillId;
    };

    void ShowSlot(int32_t index, Slot& slot);
    void Use(int32_t index);
    void Aim(int32_t index, int32_t& aimedSkill);
    void Attack();

    Children<Slot> F_SkillObj{this, "F_SkillObj", &SkillBar::ShowSlot};
    Control<SceneObject> bar{this, "F_SkillObj"};
    Control<ZCommonBt> F_SkillButton{this, "F_SkillButton", &SkillBar::Attack};

    std::vector<SkillData> scelectSkillList;
    Handle<SceneObject> effectObj; // marks the skill that is aimed
};
} // namespace BattleScreen
