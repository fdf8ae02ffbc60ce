#pragma once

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
    struct Slot final : Row
    {
        Control<ZCText> S_CdText{this, "S_CdText"};
        Control<ZCImage> S_CdImage{this, "S_CdImage"};
        Control<ZCommonBt> S_Button{this, "S_Button", &ConsumableBar::Use};
    };
    struct ItemConsumable
    {
        int64_t Id = 0;
        int32_t itemId = 0, num = 0;
        int64_t endtime = 0; // of its cooldown, in the server's seconds
        int32_t curCd = 0;   // how long that is
    };

    std::vector<ItemConsumable>& Shown() { return ItemConsumableDict[heroId]; }
    void Redraw();
    void ShowSlot(int32_t index, Slot& slot);
    void Use(int32_t index);

    Children<Slot> F_ConsumableObj{this, "F_ConsumableObj", &ConsumableBar::ShowSlot};
    Control<SceneObject> bar{this, "F_ConsumableObj"};

    std::map<int64_t, std::vector<ItemConsumable>> ItemConsumableDict; // by hero, as he came into the battle
    int64_t heroId = 0, entityId = 0;
};
} // namespace BattleScreen
