#pragma once

#include "windows/battle/FightSlot.h"
#include "windows/battle/screen/Blocks.h"

struct W2C_WarUseMedicament;

namespace BattleScreen
{
/// What the selected hero carries: medicines, and the means to flee.
class ConsumableBar final : public PanelPage
{
public:
    /// Anybody but a hero of the player's hides the bar.
    void LoadConsumableObj(const Unit* unit);
    /// The cooldowns.
    void UpdateConsumable();
    void TakeReply(const W2C_WarUseMedicament& reply);

private:
    struct Slot final : FightSlot
    {
        Slot() : FightSlot("S_CdImage", &ConsumableBar::Use) {}
    };

    std::vector<ItemConsumable>& Shown() { return ItemConsumableDict[heroId]; }
    void Redraw();
    void ShowSlot(int32_t index, Slot& slot);
    void Use(int32_t index);

    Children<Slot> F_ConsumableObj{this, "F_ConsumableObj", &ConsumableBar::ShowSlot};
    Control<SceneObject> bar{this, "F_ConsumableObj"};

    // By hero, as he came into the battle. They cool down by the server's clock.
    std::map<int64_t, std::vector<ItemConsumable>> ItemConsumableDict;
    int64_t heroId = 0, entityId = 0;
};
} // namespace BattleScreen
