/*
 * Two small tool windows beside the map editors. They hold no choice of their own: each reads and
 * writes the state of its editor's single instance, and redraws its marks from there. The first
 * picks an item and saves the map, the second picks a type of ground.
 */
#include "common/DialogManager.h"
#include "engine/controls/ZCToggle.h"
#include "engine/files/Settings.h"
#include "engine/Guarded.h"
#include "engine/Log.h"
#include "tools/editors/BattleMapEditor.h"
#include "tools/editors/Map3DEditor.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/ZCommonBt.h"

/// Beside BattleMapEditor: the items to place, and the button that saves.
class MapBattPlaneEditor final : public HotfixComponent
{
    List<ItemCell> itemObj{this, "F_Item", &MapBattPlaneEditor::ShowItem, &MapBattPlaneEditor::Choose};
    Control<ZCommonBt> obbtn{this, "F_Save", &MapBattPlaneEditor::Save};
    Control<ZCToggle> F_Clears{this, "F_Clears", &MapBattPlaneEditor::SetClearing};

    // Each number is both the item's id in the editor and the name of its picture under
    // Texture/Map.
    static constexpr uint8_t itemList[] = {2, 4, 50, 51, 52, 53, 54, 55, 56};

    bool AddAction() override
    {
        itemObj->Refurbish(std::ssize(itemList));
        return true;
    }

    void ShowItem(int32_t index, ItemCell& cell)
    {
        const std::string number = std::to_string(itemList[index]);
        cell.ShowPicture("Texture/Map/" + number).SetCount(number);
        cell.SetChosen(BattleMapEditor::Instance().itemId == itemList[index]);
    }

    void Choose(int32_t index)
    {
        // A reference, so the assignment below changes the editor's choice at once.
        uint8_t& chosen = BattleMapEditor::Instance().itemId;
        // Pressing the chosen item again drops it: with 50 chosen, 50 gives 0 and 51 gives 51. 0
        // stands for no item and isn't in the list.
        chosen = chosen == itemList[index] ? 0 : itemList[index];
        if (chosen != 0) Log::Error(std::to_string(chosen));
        // Redraws them all, since the mark may have to leave one cell and appear on another.
        itemObj->Refurbish(std::ssize(itemList));
    }

    void SetClearing(bool isOn) { BattleMapEditor::Instance().isMove = isOn; }

    void Save()
    {
        const bool isSaved = Guarded("saving the map", [] { BattleMapEditor::Instance().SaveData(); });
        DialogManager::ShowTips(isSaved ? "保存完成" : "保存失败");
    }
};
PANEL(MapBattPlaneEditor)

/// Beside Map3DEditor: the types of ground to paint.
class MapLangTypeToggle final : public HotfixComponent
{
    Children<ZCToggle> ToggleList{this, "F_Types", &MapLangTypeToggle::ShowType, &MapLangTypeToggle::Choose};

    // Opens only where the flag build.editor is set; otherwise it closes itself and returns false.
    bool OnInit(const Args&) override
    {
        if (!Settings::Flag("build.editor")) CloseMySelf();
        return Settings::Flag("build.editor");
    }
    bool AddAction() override
    {
        ToggleList->Refurbish(6);
        return true;
    }

    // The editor counts the types from 1, the toggles from 0: the toggle at 0 stands for type 1,
    // the last of the six for type 6.
    void ShowType(int32_t index, ZCToggle& toggle) { toggle.SetOn(Map3DEditor::Instance().langtypeindex == index + 1); }
    void Choose(int32_t index, bool isOn)
    {
        // A toggle going off is ignored, so the one that loses its mark can't overwrite the type
        // just chosen.
        if (isOn) Map3DEditor::Instance().SetLangTypeIndex(index + 1);
    }
};
PANEL(MapLangTypeToggle)
