#pragma once

#include "engine/controls/ZCText.h"
#include "protocol/M2C_HeroUseSkill.h"
#include "protocol/W2C_WarUseMedicament.h"
#include "ui/blocks/PanelPage.h"
#include "ui/lists/List.h"
#include "windows/battle/FightSlot.h"
#include "windows/duel/DuelSide.h"

/// What the player can do in a duel: his hero's skills and consumables, with their cooldowns.
class DuelBars final : public PanelPage
{
public:
    /// Empty and hidden.
    void Begin(const DuelSide& ownSide, const DuelSide& otherSide);
    /// Once his hero is known.
    void Load();
    void TakeReply(const M2C_HeroUseSkill& reply);
    void TakeReply(const W2C_WarUseMedicament& reply);
    /// In each frame.
    void UpdateConsumable();

private:
    struct SkillData
    {
        int32_t itemId = 0, skillId = 0;
        Cooldown cd;
    };
    struct SkillSlot final : FightSlot
    {
        SkillSlot() : FightSlot("S_Cd", &DuelBars::UseSkill) {}
        Control<ZCText> S_CdText{this, "S_CdText"};
    };
    struct ConsumableSlot final : FightSlot
    {
        ConsumableSlot() : FightSlot("S_CdImage", &DuelBars::UseConsumable) {}
        Control<ZCText> S_CdText{this, "S_CdText"};
    };

    void ShowSkill(int32_t index, SkillSlot& slot);
    void ShowConsumable(int32_t index, ConsumableSlot& slot);
    void UseSkill(int32_t index);
    void UseConsumable(int32_t index);

    Children<SkillSlot> F_SkillObj{this, "F_SkillObj", &DuelBars::ShowSkill};
    Children<ConsumableSlot> F_ConsumableObj{this, "F_ConsumableObj", &DuelBars::ShowConsumable};

    const DuelSide *own = nullptr, *other = nullptr;
    // Both cool down in real time.
    std::vector<SkillData> SkillList;
    std::vector<ItemConsumable> ItemConsumableList;
    double nextRedraw = 0;
};
