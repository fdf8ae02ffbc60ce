/*
 * Puts the shared blocks to work on a few fixed sorties. Choosing a hero fills the troop slots,
 * rewards and costs from his entry, and marching starts a countdown whose end raises the number on
 * the march button. The index in `chosen` ties the hero list to the slots, so it has to stay
 * within the table.
 */
#include "common/Questions.h"
#include "common/ServerTime.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/Countdown.h"
#include "ui/blocks/HeroRow.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/RedDot.h"
#include "ui/blocks/TabRow.h"
#include "ui/blocks/TroopSlots.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/lists/List.h"

namespace
{
struct Sortie
{
    ZModel::HeroData hero;
    Amounts rewards, costs;
};
// The last entry has neither soldiers nor costs, so choosing it shows the blocks in their empty
// state.
const Sortie sorties[] = {
    {{.proId = 1,
      .name = "赵云",
      .quality = 4,
      .lv = 32,
      .soldierList = {{20001, 400, 1}, {20003, 120, 2}, {20002, 250, 5}}},
     {{GoldItem, 250000}, {16249, 1}, {16237, 1}, {16405, 3}, {16103, 12}},
     {{GoldItem, 800}, {16301, 5}}},
    {{.proId = 4, .name = "花木兰", .quality = 3, .lv = 18, .soldierList = {{20002, 600, 3}, {20005, 8, 8}}},
     {{16541, 1}, {16125, 1}, {16319, 1}, {16605, 1}},
     {{GoldItem, 300}}},
    {{.proId = 7, .name = "郑和", .quality = 2, .lv = 5}, {{CrystalItem, 20}}, {}},
};
} // namespace

/// The blocks that many windows share, each used as a window would: `open GalleryPanel 4`. A new one is a class in
/// ui/blocks/ with its look in content/templates/CommonControl/, and a place here.
class GalleryBlocks final : public HotfixComponent
{
    List<HeroRow> F_Heroes{this, "F_Heroes", &GalleryBlocks::ShowHero, &GalleryBlocks::Choose};
    Control<TabRow> F_Tabs{this, "F_Tabs", &GalleryBlocks::Visit};
    Control<TroopSlots> F_Troops{this, "F_Troops", &GalleryBlocks::ChoosePlace};
    Control<ItemGrid> F_Rewards{this, "F_Rewards"};
    Control<ItemCell> F_Gift{this, "F_Gift", &GalleryBlocks::PutGift};
    Control<CostLine> F_Costs{this, "F_Costs"};
    Control<Countdown> F_Time{this, "F_Time", &GalleryBlocks::Return};
    Control<ZCommonBt> F_March{this, "F_March", &GalleryBlocks::March};

    bool AddAction() override
    {
        Choose(0);
        F_Gift->Offer(0, "带上一份礼物");
        F_Time->Clear();
        // The dot on the second tab stays until Visit clears it.
        RedDot::Show(F_Tabs->Tab(1), true);
        return true;
    }

    void ShowHero(int32_t index, HeroRow& row)
    {
        const ZModel::HeroData& hero = sorties[index].hero;
        row.Show(HeroRow::PortraitOf(hero.proId), ZCText::translate(hero.name), hero.quality, hero.lv);
        row.SetNote(ZCText::translate("1978")).SetChosen(index == chosen);
    }
    void Choose(int32_t index)
    {
        // Set before the refill, since ShowHero compares each row with it to mark the chosen one.
        chosen = index;
        F_Heroes->Refurbish(std::size(sorties));
        F_Troops->Show(sorties[index].hero);
        F_Rewards->Show(sorties[index].rewards);
        F_Costs->Show(sorties[index].costs);
    }
    void ChoosePlace(int32_t pos)
    {
        F_Troops->Show(sorties[chosen].hero);
        // The mark comes after the refill, so the refill cannot undo it.
        F_Troops->Cell(pos).SetChosen(true);
    }
    void Visit(int32_t tab) { RedDot::Show(F_Tabs->Tab(tab), false); }
    void PutGift()
    {
        // The menu's index is added to this id, so the dishes below must keep the order of their
        // ids: the third one, index 2, gives 16103.
        constexpr int32_t firstDish = 16101;
        BarItemBtn menu{.mAction = [this](int32_t index, ZCommonBt&) { F_Gift->Show(firstDish + index, 1); }};
        for (const char* dish : {"烧饼", "鱼汤", "红烧肉"}) menu.TextList.push_back(ZCText::translate(dish));
        BarItemBtn::Ask(this, menu, "ShowFunItemPanel");
    }

    void March()
    {
        // If the check fails, nothing starts. The countdown takes a moment on the network clock,
        // not a duration, hence the sum.
        if (F_Costs->Check()) F_Time->Until(ZCommonFunction::GetNetworkTime() + 10);
    }
    // Raised before it is shown, so the first return already reads 1.
    void Return() { RedDot::Count(F_March.Object(), ++returns); }

    int32_t chosen = 0, returns = 0;
};
PANEL(GalleryBlocks)
