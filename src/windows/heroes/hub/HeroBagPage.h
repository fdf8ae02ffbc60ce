/*
 * Lists what from the bag suits the shown hero and offers the fitting action when an entry is
 * pressed. The tab and the quality filter feed LoadBag, which collects the entries into cells, and
 * both ShowCell and Press look entries up there by index. War beasts aren't bag items, so they are
 * wrapped as entries that carry just an id, and BeastOf turns them back into beasts. Show must
 * supply the hero first, since tooltips and offers read him.
 */
#pragma once

#include "common/DialogManager.h"
#include "engine/controls/ZCDropdown.h"
#include "records/online/CityManage.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/bag/BagCells.h"
#include "windows/heroes/Outfitting.h"

/// What of the bag a hero can wear, use or learn, and the beasts that could go with him.
class HeroBagPage final : public PanelPage
{
public:
    void Show(const std::shared_ptr<HeroInfo>& shown)
    {
        hero = shown;
        // The qualities are filled in once, and before LoadBag, which filters by the dropdown's
        // value. Later calls keep the player's filter.
        if (F_Dropdown->Options().empty()) FillQualities();
        LoadBag();
    }

private:
    // Indexes of the last two tabs. Those below supplies are equipment tabs and index the table of
    // kinds in LoadBag, so the order of tabs and table must agree.
    static constexpr int32_t supplies = 3, beasts = 4;

    Control<TabRow> F_BagTypeBtn{this, "F_BagTypeBtn", &HeroBagPage::LoadBag};
    ScrollList<ItemCell> F_BagItem{this, "F_BagItem", &HeroBagPage::ShowCell, &HeroBagPage::Press};
    Control<ZCDropdown> F_Dropdown{this, "F_Dropdown", &HeroBagPage::LoadBag};

    void FillQualities()
    {
        std::vector<std::string> QualityStrs;
        for (const char* key : {"全部", "白色", "绿色", "蓝色", "紫色", "橙色"})
            QualityStrs.push_back(ZCText::translate(key));
        F_Dropdown->SetOptions(std::move(QualityStrs));
    }
    void LoadBag()
    {
        const int32_t tab = F_BagTypeBtn->Index();
        // Option 0 lets every quality through; any other option must equal the quality, so option
        // 3 keeps quality 3. The order of the names in FillQualities therefore matters.
        const auto isWanted = [wanted = F_Dropdown->Value()](int32_t quality)
        { return wanted == 0 || quality == wanted; };
        Bag::Items items = Bag::Where(
            [&](const DB_ITEMDBProperty& row)
            {
                if (!isWanted(row.N2_SOURCE)) return false;
                if (tab == supplies) return Bag::IsForHeroesOnly(row) || row.N2_WEIGHT == ItemClass::SkillBook;
                static const std::vector<int32_t> kinds[] = {{1001, 1011, 1015, 1016},
                                                             {1002, 1003, 1004, 1005, 1006, 1007, 1012},
                                                             {1008, 1009, 1010, 1013, 1014}};
                // The bound is checked before the table is indexed. On the beasts tab it fails for
                // every row, so that list holds beasts alone.
                return tab < supplies && std::ranges::count(kinds[tab], row.N1_STDMODE) > 0;
            });
        if (tab == beasts)
            for (const auto& beast : CityManage::Instance().mWarBeastList)
                if (isWanted(beast->quality)) items.push_back(std::make_shared<BagItem>(BagItem{.id = beast->id}));
        cells.Set(*F_BagItem, std::move(items), 35);
    }
    std::shared_ptr<WarBeast> BeastOf(const BagItem& entry) const
    {
        // An entry with an item id is a real bag item. One without was made by LoadBag for a
        // beast, and its id is looked up again, so a beast that has since gone gives null.
        return entry.itemId ? nullptr : CityManage::Instance().GetWarBeastNull(entry.id);
    }
    void ShowCell(int32_t index, ItemCell& cell)
    {
        cells.Fill(index, cell);
        const BagItem* item = cells.At(index);
        if (!item) return;
        if (const auto beast = BeastOf(*item))
        {
            Outfitting::ShowBeast(cell, *beast);
            // Grey marks a beast that already goes with a hero, whether this one or another.
            cell.SetGrey(beast->heroId != 0);
        }
        else if (const auto& row = Bag::RowOf(item->itemId); row.N2_WEIGHT == ItemClass::HeroEquip)
            cell.SetTooltip([piece = *item, worn = hero->GetPosEquip(row.N1_STDMODE)](bool isOver)
                            { HoveringHintManager::Instance().OnHoveringCompared(isOver, piece, worn.get()); });
    }
    void Press(int32_t index)
    {
        const BagItem* item = cells.At(index);
        // An empty cell does nothing, except that a player without any beasts is told how to get
        // one. A filter that merely hides them doesn't bring up the hint.
        if (!item && F_BagTypeBtn->Index() == beasts && CityManage::Instance().mWarBeastList.empty())
            DialogManager::ShowTips("使用背包里的兽卵，就会孵化出战兽。");
        if (!item) return;
        // Beasts are handled first because their entries have no item id for the offers below to
        // work with.
        if (const auto beast = BeastOf(*item)) return Outfitting::OfferBeast(this, *beast, hero->id, false);
        F_BagTypeBtn->Index() == supplies ? Outfitting::OfferSupply(this, *item, hero->id)
                                          : Outfitting::OfferPiece(this, *item, hero->id, 0);
    }

    std::shared_ptr<HeroInfo> hero;
    BagCells cells;
};
