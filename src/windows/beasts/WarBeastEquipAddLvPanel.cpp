/*
 * Lets the player pick a beast's piece from the bag, shows it beside its next grade with the
 * stones needed, and sends the request to raise it. The choice is kept as an id and looked up
 * again at each refresh, which presses, tabs and server events all lead to.
 */
#include "common/DialogManager.h"
#include "config/tables/ItemTables.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_WarBeastEquipUpLv.h"
#include "records/online/CityManage.h"
#include "windows/beasts/BeastBagPage.h"
#include "windows/heroes/NeedList.h"

/// Raises the grade of a beast's piece in the bag.
class WarBeastEquipAddLvPanel final : public HotfixComponent
{
    Control<ItemCell> F_LHFWImage1{this, "F_LHFWImage1"}, F_LHFWImage2{this, "F_LHFWImage2"};
    PageOf<NeedList> F_CImageRes{this, "F_CImageRes"};
    Control<ZCommonBt> F_CuiHoButton{this, "F_CuiHoButton", &WarBeastEquipAddLvPanel::Raise};
    Control<TabRow> F_BagTypeBtn{this, "F_BagTypeBtn", &WarBeastEquipAddLvPanel::Refresh};
    ScrollList<ItemCell> F_BagItem{this, "F_BagItem", &WarBeastEquipAddLvPanel::ShowCell,
                                   &WarBeastEquipAddLvPanel::Choose};

    bool AddAction() override
    {
        On("F2C_WarBeastEquipUpLv", &WarBeastEquipAddLvPanel::TellRaised);
        On(" G2C_DeleteFeifBag", &WarBeastEquipAddLvPanel::Refresh);
        Refresh();
        return true;
    }
    void TellRaised()
    {
        DialogManager::ShowTips("升阶成功");
        Refresh();
    }
    void Refresh()
    {
        // Goes first, as it may reset equitid, which ShowCell passes on for each cell.
        LoadCuiHo();
        cells.Set(*F_BagItem, BeastBagPage::Goods(F_BagTypeBtn->Index()), 25);
    }
    void LoadCuiHo()
    {
        const auto piece = CityManage::Instance().GetItemble(equitid);
        if (!piece) equitid = 0;
        // Stays empty without a piece, so a positive number also means that piece can be read
        // below.
        stones = piece ? HeroRules::GradeStones(Bag::RowOf(piece->itemId).N2_RESERVED) : Amount{};
        piece ? F_LHFWImage1->Show(*piece) : F_LHFWImage1->Clear();
        F_CImageRes->Show(Amounts().And(stones.itemId, stones.num));

        F_LHFWImage2->Clear();
        const auto* next = stones.num > 0 ? DB_ITEMDBAsset::Instance().GetWarBeastNextPro(piece->itemId) : nullptr;
        if (!next) return;
        // A copy, so the preview keeps the piece's other values while the bag's own item stays as
        // it is.
        BagItem raised = *piece;
        // The preview is no real item of the bag and must not carry the id of one.
        raised.id = 0;
        raised.itemId = next->ID32();
        F_LHFWImage2->Show(raised);
    }
    void ShowCell(int32_t index, ItemCell& cell) { cells.Fill(index, cell, equitid); }

    void Choose(int32_t index)
    {
        if (const BagItem* item = cells.At(index)) equitid = item->id;
        // Also runs for an empty cell, where the choice stays as it was.
        Refresh();
    }
    void Raise()
    {
        // LoadCuiHo sets the id to 0 when there is no piece, which tells "none chosen" from
        // "highest grade".
        if (stones.num <= 0) return void(DialogManager::ShowTips(equitid ? "已达最高级" : "未选择装备"));
        ZCommonFunction::Send(C2F_WarBeastEquipUpLv{.id = equitid});
    }

    int64_t equitid = 0;
    Amount stones; // for the next grade
    BagCells cells;
};
PANEL(WarBeastEquipAddLvPanel)
