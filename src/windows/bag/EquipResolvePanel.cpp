/*
 * Takes items apart in two ways that share one request. By hand, the player picks a cell from a
 * tabbed grid and SalvageChosen sends it, asking for an amount if it is a stack. By the options,
 * Auto gathers matching items into itemdbList, and WorkOff, run each frame, sends them one at a
 * time until the list is empty or Stop clears it. Replies show the gain, and bag events refill the
 * grid.
 */
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "engine/Log.h"
#include "engine/time/Time.h"
#include "protocol/C2F_ResolveEquitData.h"
#include "records/online/CityManage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/bag/BagCells.h"
#include "windows/bag/Flash.h"
#include "windows/bag/OptionToggles.h"

/// Takes equipment and runes apart: the chosen one, or one each second of those that the ticked options take.
class EquipResolvePanel final : public HotfixComponent
{
    static constexpr int32_t runeTab = 3; // the others are a Bag::Gear

    Control<TabRow> F_BagTypeBtn{this, "F_BagTypeBtn", &EquipResolvePanel::LoadBagBtn};
    ScrollList<ItemCell> F_BagItem{this, "F_BagItem", &EquipResolvePanel::ShowItem, &EquipResolvePanel::Choose};
    List<ZCToggle> F_Auto{this, "F_Auto", &EquipResolvePanel::ShowOption, &EquipResolvePanel::TickOption};
    List<ZCToggle> F_Autos{this, "F_Autos", &EquipResolvePanel::ShowRuneOption, &EquipResolvePanel::TickRuneOption};
    Control<ZCommonBt> F_CuiHoButton{this, "F_CuiHoButton", &EquipResolvePanel::SalvageChosen};
    Control<ZCommonBt> F_CuiHoButton1{this, "F_CuiHoButton1", &EquipResolvePanel::Auto};
    Control<ZCommonBt> F_CuiHoButton2{this, "F_CuiHoButton2", &EquipResolvePanel::Stop};
    Control<ItemCell> F_ItemImage{this, "F_ItemImage"};
    Control<ZCText> F_NameText{this, "F_NameText"};
    Control<ZCImage> F_LhfGetImage1{this, "F_LhfGetImage1"};

    bool AddResEvent() override
    {
        On(&EquipResolvePanel::ShowGain);
        for (const char* event : {" G2C_DeleteFeifBag", " M2C_InformFiefBagItemData", " G2C_FiefChangeBag"})
            On(event, &EquipResolvePanel::Refresh);
        return true;
    }
    bool AddAction() override
    {
        F_Auto->Refurbish(OptionToggles::ofEquipment);
        F_Autos->Refurbish(OptionToggles::ofRunes);
        LoadBagBtn();
        // Runs for as long as the panel does; WorkOff returns at once while nothing waits.
        EachFrame(&EquipResolvePanel::WorkOff);
        return true;
    }

    // ---- By hand

    void LoadBagBtn()
    {
        // Another tab shows other items, so the choice is dropped and the list starts from the
        // top. Refresh keeps both, so that a bag event doesn't disturb the player.
        chosenId = 0;
        LoadBag(true);
    }
    void Refresh() { LoadBag(false); }
    void LoadBag(bool restart)
    {
        const auto fits = [tab = F_BagTypeBtn->Index()](const DB_ITEMDBProperty& row)
        {
            // Runes are told by their class and listed up to source 4. The other tabs compare the
            // item's gear with the tab index, so those indices must match the values of Bag::Gear,
            // and beast equipment is left out.
            if (tab == runeTab) return row.N2_WEIGHT == ItemClass::Rune && row.N2_SOURCE <= 4;
            return Bag::GearOf(row) == tab && row.N2_WEIGHT != ItemClass::BeastEquip;
        };
        // The grid gets at least 25 cells, however few items fit.
        cells.Set(*F_BagItem, Bag::Where(fits), 25, restart);
    }
    void ShowItem(int32_t index, ItemCell& cell) { cells.Fill(index, cell, chosenId); }
    void Choose(int32_t index)
    {
        // A click on an empty cell keeps the earlier choice. The id is stored rather than the
        // index, since a refresh can move the item to another cell.
        if (const BagItem* item = cells.At(index)) chosenId = item->id;
        F_BagItem->ReplaceAll();
    }

    void SalvageChosen()
    {
        // Looked up by id at the moment of pressing, because the chosen item may have left the bag
        // since. With nothing chosen the id is 0.
        const auto item = CityManage::Instance().GetItemble(chosenId);
        if (!item) return void(DialogManager::ShowTips("1921"));
        // Copies the id, so the request doesn't depend on the item or the selection while the
        // amount is being asked for.
        const auto send = [id = item->id](int32_t num)
        { ZCommonFunction::Send(C2F_ResolveEquitData{.id = id, .num = num}); };
        // A single item goes straight out with num 0. A stack of 5 opens the slider from 1 to 5,
        // starting at 1.
        if (item->num < 2) return send(0);
        BarTool::Ask(
            this,
            {.hint = ZCText::translate("分解装备"), .maxnum = item->num, .minnum = 1, .curnum = 1, .mAction = send});
    }
    void ShowGain(const F2C_ResolveEquitData& gain)
    {
        F_ItemImage->Show(gain.itemId, gain.num);
        F_NameText->SetKey(Bag::RowOf(gain.itemId).S16_NAME);
        Flash(*F_LhfGetImage1, 0);
    }

    // ---- By the options

    void ShowOption(int32_t index, ZCToggle& toggle) { itemList.Fill(index, toggle, index + 1); }
    // Rune options are filled with numbers from 2 upwards, those for equipment from 1: row 0
    // stands for 2 here and for 1 there.
    void ShowRuneOption(int32_t index, ZCToggle& toggle) { itemLists.Fill(index, toggle, index + 2); }
    void TickOption(int32_t index, bool isOn) { itemList.Tick(index, isOn); }
    void TickRuneOption(int32_t index, bool isOn) { itemLists.Tick(index, isOn); }

    void Auto()
    {
        // Replaces whatever still waits with what matches now. An item needs to satisfy just one
        // of the two sets of options. Options ticked later don't change the list until Auto runs
        // again.
        itemdbList =
            Bag::Where([this](const DB_ITEMDBProperty& row)
                       { return Bag::IsScrap(row, itemList.ticked) || Bag::IsScrapRune(row, itemLists.ticked); });
        if (itemdbList.empty()) DialogManager::ShowTips("背包中没有符合条件的物品");
    }
    void Stop()
    {
        // Tested before clearing, as afterwards the list would be empty in any case. Requests
        // already sent are not called back.
        if (itemdbList.empty()) DialogManager::ShowTips("没有正在分解的物品。");
        itemdbList.clear();
    }
    void WorkOff()
    {
        // Time is added up just while something waits, because the first test cuts the second
        // short. With frames of 0.4 seconds the sum goes 0.4, 0.8, 1.2, and the third frame sends.
        if (itemdbList.empty() || (time += Time::DeltaSeconds()) <= 1) return;
        // Starts again from 0 and drops the excess, so the gap between two requests is always
        // longer than a second.
        time = 0;
        // The whole stack goes at once, with the amount the item holds now; no question is asked
        // as in SalvageChosen.
        ZCommonFunction::Send(C2F_ResolveEquitData{.id = itemdbList.front()->id, .num = itemdbList.front()->num});
        // Removed as soon as it is sent, without waiting for the reply, so an item the server
        // refuses is not tried again.
        itemdbList.erase(itemdbList.begin());
        Log::Info(std::to_string(itemdbList.size()));
    }

    BagCells cells;
    // An item's id, with 0 for none; it is handed to the cells to mark the chosen one.
    int64_t chosenId = 0;
    OptionToggles itemList, itemLists; // of equipment; of runes
    Bag::Items itemdbList;             // that wait
    float time = 0;                    // seconds since the last of them
};
PANEL(EquipResolvePanel)
