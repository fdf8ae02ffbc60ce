/*
 * Lists the bag items a beast can use, one tab of kinds at a time, and offers to put on or learn
 * the pressed one. Show stores the beast's id and reloads the bag, and a change of tab reloads it
 * too. Goods does the filtering and is static, so another window can share the same tabs.
 */
#pragma once

#include "common/Requests.h"
#include "protocol/C2F_HeroStudySkill.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "windows/bag/BagCells.h"
#include "windows/bag/ItemActions.h"
#include "windows/heroes/Outfitting.h"

/// What of the bag a beast can wear or learn.
class BeastBagPage final : public PanelPage
{
public:
    void Show(int64_t shown)
    {
        beastId = shown;
        LoadBag();
    }

    /// Those of a tab: weapons, armour, ornaments, skill books.
    static Bag::Items Goods(int32_t tab)
    {
        static constexpr int32_t firstKinds[] = {1031, 1032, 1035, 1037};
        // Books go by class, not kind, and must be tested first: for tab 3, firstKinds[tab + 1]
        // would lie past the array.
        if (tab == books)
            return Bag::Where([](const DB_ITEMDBProperty& row) { return row.N2_WEIGHT == ItemClass::BeastSkill; });
        // Tab 1 takes kinds 1032 to 1034, tab 2 takes 1035 and 1036.
        return Bag::Where([tab](const DB_ITEMDBProperty& row)
                          { return row.N1_STDMODE >= firstKinds[tab] && row.N1_STDMODE < firstKinds[tab + 1]; });
    }

private:
    static constexpr int32_t books = 3;

    Control<TabRow> F_BagTypeBtn{this, "F_BagTypeBtn", &BeastBagPage::LoadBag};
    ScrollList<ItemCell> F_BagItem{this, "F_BagItem", &BeastBagPage::ShowCell, &BeastBagPage::Press};

    void LoadBag() { cells.Set(*F_BagItem, Goods(F_BagTypeBtn->Index()), 35); }
    void ShowCell(int32_t index, ItemCell& cell) { cells.Fill(index, cell); }
    void Press(int32_t index)
    {
        const BagItem* item = cells.At(index);
        if (!item) return;
        if (F_BagTypeBtn->Index() != books) return Outfitting::OfferPiece(this, *item, beastId, 1);
        // The menu keeps a copy of this request, so it still names the beast of the press if
        // beastId changes meanwhile.
        const C2F_HeroStudySkill study{.id = item->id, .heroId = beastId, .state = 1};
        ItemActions::ShowMenu(this, *item, {{"学习", [=](Owner, const BagItem&) { ZCommonFunction::Send(study); }}});
    }

    int64_t beastId = 0;
    BagCells cells;
};
