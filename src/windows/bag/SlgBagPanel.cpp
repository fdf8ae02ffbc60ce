/*
 * Shows the territory's bag as a list narrowed by a main tab and a sub tab, and opens a menu for
 * the item tapped. Changes of tab and events about the bag all end in SetInfo, which reads both
 * tabs afresh and fills `cells`. Drawing and tapping then look items up in `cells` by position.
 * The main tab also decides which actions ShowMenu offers.
 */
#include "common/Requests.h"
#include "records/online/CityManage.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/Asking.h"
#include "windows/bag/BagCells.h"
#include "windows/bag/ItemActions.h"

/// The territory's bag.
class SlgBagPanel final : public HotfixComponent
{
    // The values are positions in F_MainBtnType and in `subTabs`, so the order of all three must
    // agree.
    enum Tab
    {
        Goods,
        Pieces,
        Others
    };

    Control<TabRow> F_MainBtnType{this, "F_MainBtnType", &SlgBagPanel::LoadTypeBtn};
    Control<TabRow> F_ItemTypeBtn{this, "F_ItemTypeBtn", &SlgBagPanel::ChooseSubTab};
    ScrollList<ItemCell> F_ScrollView{this, "F_ScrollView", &SlgBagPanel::ShowItem, &SlgBagPanel::ShowMenu};
    Control<ZCText> F_BagText{this, "F_BagText"};
    Control<ZCommonBt> F_AddButton{this, "F_AddButton", &SlgBagPanel::AddRoom};

    bool AddResEvent() override
    {
        for (const char* event : {"UpdateUserResEvent", " W2C_InformHeroCalculateEquipDamage", " G2C_DeleteFeifBag",
                                  " M2C_InformFiefBagItemData", " G2C_FiefChangeBag"})
            On(event, &SlgBagPanel::Refresh);
        return true;
    }
    bool AddAction() override
    {
        LoadTypeBtn(Goods);
        return true;
    }

    void LoadTypeBtn(int32_t tab)
    {
        // One list of names for each main tab, in the order of Tab. The last is empty because
        // Others has no sub tabs.
        static const std::vector<std::string> subTabs[] = {
            {"道具", "战兽", "符文"}, {"英雄装备", "士兵装备", "战兽装备"}, {}};
        F_ItemTypeBtn->SetNames(subTabs[tab]);
        // Back to the first sub tab before the list is built, because SetInfo reads the index from
        // the row.
        F_ItemTypeBtn->Select(0);
        SetInfo(true);
    }
    void ChooseSubTab() { SetInfo(true); }
    void Refresh() { SetInfo(false); }

    // `restart` is true after a change of tab and false when the bag itself has changed.
    void SetInfo(bool restart)
    {
        const CityManage& city = CityManage::Instance();
        F_BagText->SetText(fmt::format("{}/{}", city.feifBagItemList.size(), city.mUserData.maxBag));
        const auto fits = [tab = F_MainBtnType->Index(), subTab = F_ItemTypeBtn->Index()](const DB_ITEMDBProperty& row)
        { return Bag::IsOnTab(row, tab, subTab); };
        cells.Set(*F_ScrollView, Bag::Where(fits), 55, restart);
    }
    void ShowItem(int32_t index, ItemCell& cell) { cells.Fill(index, cell); }

    void ShowMenu(int32_t index)
    {
        using namespace ItemActions;
        // A position without an item gives null, and a tap there does nothing.
        if (!cells.At(index)) return;
        const BagItem& item = *cells.At(index);
        const DB_ITEMDBProperty& row = Bag::RowOf(item.itemId);
        const int32_t slot = row.N1_STDMODE;
        const bool isInsignia = row.N2_WEIGHT == ItemClass::HeroEquip && (slot == 1015 || slot == 1016);
        if (F_MainBtnType->Index() == Others) return ShowShortMenu(this, item);
        if (F_MainBtnType->Index() == Goods)
            return ItemActions::ShowMenu(this, item,
                                         {{"使用", Use, row.s_type != 1},
                                          {"丢弃", Discard},
                                          {"分解", Salvage, row.N2_WEIGHT == ItemClass::Rune},
                                          {"发送聊天框", ShowInChat, HasCompany()}});
        // The namespace must be written out, because this class's own ShowMenu hides the other.
        // These entries are for Pieces. For example, hero equipment in slot 1015 has enhancing
        // refused and no salvage entry, since 1015 is above 1013, while soldier equipment in slot
        // 1005 can be salvaged but not enhanced.
        ItemActions::ShowMenu(
            this, item,
            {{"修理", Repair},
             {"强化", Enhance, true, row.N2_WEIGHT != ItemClass::SoldierEquip && !isInsignia ? "" : notEnhanced},
             {"出售", Sell},
             {"分解", Salvage, slot >= 1001 && slot <= 1013},
             {"丢弃", DiscardPiece},
             {"修复符文", RepairRune},
             {"发送聊天框", ShowInChat, HasCompany()}});
    }

    void AddRoom() { AskToUse(this, ItemKind::BagRoom); }

    BagCells cells;
};
PANEL(SlgBagPanel)
