/*
 * Shows the goods by category and kind, with the hot offers in a list of their own. The levels
 * build on each other: LoadIndex names the categories, LoadChildBtnType the kinds of the chosen
 * one, and SetInfo lists the goods of the chosen kind. TypeIndexList and cTypeIndexList turn a
 * tab's index back into the table's number, so they must stay in step with the names given to the
 * tabs. A cell's buttons only open an order window with the row's id; the balance follows from
 * events.
 */
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCText.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"
#include "ui/controls/ZCommonBt.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"

/// The territory's shop, which takes coupons.
class SLGShopPanel final : public HotfixComponent
{
    using Rows = std::vector<const SLGShopDataProperty*>;

    /// What the cells of the goods and of the hot offers share.
    struct Goods : Row
    {
        Control<ItemCell> S_HeadImage{this, "S_HeadImage"};
        Control<ZCommonBt> S_BuyButton{this, "S_BuyButton"}, S_GiveButton{this, "S_GiveButton"};
        Control<ZCText> S_NameText{this, "S_NameText"};

        void Show(const SLGShopDataProperty& row)
        {
            // The handlers run long after Show has returned, so they hold copies of the id and the
            // panel's name and no reference to the row.
            const auto opens = [id = row.ID32()](const char* panel)
            { return [=](ZCommonBt*) { Hud::Open(panel, WT_NoClose, {id}); }; };
            S_HeadImage->Show(row.item_id);
            // The two columns work in opposite ways: buy must be 0 to offer the button, give must
            // be 1.
            S_BuyButton.SetActive(row.buy == 0);
            S_GiveButton.SetActive(row.give == 1);
            S_BuyButton->nBtEvent.Set(this, opens("SLGShopBuyPanel"));
            S_GiveButton->nBtEvent.Set(this, opens("SLGShopGivePanel"));
        }
    };
    struct HotGoods final : Goods
    {
        Control<ZCText> S_PriceText{this, "S_PriceText"};
    };
    struct ListedGoods final : Goods
    {
        Control<ZCText> S_YangJiaText{this, "S_YangJiaText"}, S_XianJiaText{this, "S_XianJiaText"};
        Control<SceneObject> S_DaZeImage{this, "S_DaZeImage"};
        Control<ZCText> S_DazeText{this, "S_DazeText"};
    };
    Control<ZCText> F_IngotText{this, "F_IngotText"};
    Control<TabRow> F_MainBtn{this, "F_MainBtn", &SLGShopPanel::LoadChildBtnType};
    Control<TabRow> F_ChildBtn{this, "F_ChildBtn", &SLGShopPanel::SetInfo};
    List<HotGoods> F_ReMaiListObj{this, "F_ReMaiListObj", &SLGShopPanel::ShowHot};
    List<ListedGoods> F_ShopItem{this, "F_ShopItem", &SLGShopPanel::ShowListed};

    // A type that is missing here gets no tab, but its rows can still appear among the hot offers,
    // which are not chosen by type.
    static inline const std::map<int32_t, const char*> TypeDict = {{1, "城市发展"}, {2, "战争相关"}, {3, "社交道具"},
                                                                   {6, "消耗类"},   {7, "身份相关"}, {8, "战兽类"}};
    // The position is the s_type, so 2 is "加速类"; a name put in between would shift all that
    // follow. The first also serves for unknown kinds.
    static constexpr const char* CTypeDict[] = {"其他",     "外形类",   "加速类",   "公会发展", "礼物类",   "消耗品",
                                                "英雄宝物", "英雄技能", "白色品质", "过度套装", "80级套装", "绿色品质",
                                                "蓝色品质", "英雄装备", "士兵装备", "其他装备", "货物",     "英雄时装",
                                                "符文",     "战兽相关", "喂食道具", "玩耍道具", "战兽技能"};

    bool AddResEvent() override
    {
        // These events renew only the balance; the goods come from the table and stay as drawn.
        for (const char* event : {"F2C_ShopGiveItem", "G2C_ChangeRoleData", "G2C_LoginGate"})
            On(event, &SLGShopPanel::SetData);
        return true;
    }
    bool AddAction() override
    {
        SetHot();
        SetData();
        // Has to come before LoadChildBtnType, which finds no goods while TypeIndexList is empty.
        LoadIndex();
        LoadChildBtnType();
        return true;
    }

    // Leaves out rows whose show is 1, then applies the caller's test. The result points into the
    // table and keeps its order.
    static Rows OnSale(const std::function<bool(const SLGShopDataProperty&)>& fits)
    {
        Rows rows;
        for (const SLGShopDataProperty& row : SLGShopDataAsset::Instance().ProList)
            if (row.show != 1 && fits(row)) rows.push_back(&row);
        return rows;
    }
    void SetData() { F_IngotText->SetText(std::to_string(Hud::Lord().ava)); }

    void SetHot()
    {
        hot = OnSale([](const SLGShopDataProperty& row) { return row.hot == 1; });
        F_ReMaiListObj->Refurbish(static_cast<int32_t>(hot.size()));
    }

    void ShowHot(int32_t index, HotGoods& cell)
    {
        using Offers::Say;
        const SLGShopDataProperty& row = *hot[static_cast<size_t>(index)];
        cell.Show(row);
        cell.S_NameText->SetText(Say("名称：") + Say(row.name));
        cell.S_PriceText->SetText(Say("价格：{0}点券", {row.price}));
    }

    // ---- Categories, their kinds, and the goods of a kind

    void LoadIndex()
    {
        std::vector<std::string> names;
        for (const SLGShopDataProperty& row : SLGShopDataAsset::Instance().ProList)
        {
            // Rows of the types 3, 1, 3 and 5 give the tabs 3 and 1: in the order of first
            // appearance, without repeats or unnamed types.
            if (!TypeDict.contains(row.type) || std::ranges::count(TypeIndexList, row.type) > 0) continue;
            TypeIndexList.push_back(row.type);
            names.emplace_back(TypeDict.at(row.type));
        }
        F_MainBtn->SetNames(std::move(names));
    }

    bool IsInCategory(const SLGShopDataProperty& row) const
    {
        // The test for an empty list protects the access by index, as there is then no category to
        // compare with.
        return !TypeIndexList.empty() && row.type == TypeIndexList[static_cast<size_t>(F_MainBtn->Index())];
    }

    void LoadChildBtnType()
    {
        // Runs again for every change of category, so the kinds of the last one have to go first.
        cTypeIndexList.clear();
        std::vector<std::string> names;
        for (const SLGShopDataProperty* row : OnSale([this](const auto& each) { return IsInCategory(each); }))
        {
            if (std::ranges::count(cTypeIndexList, row->s_type) > 0) continue;
            cTypeIndexList.push_back(row->s_type);
            // A kind of 40 is shown as "其他" but keeps its number in cTypeIndexList, so its tab
            // still lists only goods of kind 40.
            names.emplace_back(CTypeDict[row->s_type > 0 && row->s_type < std::ssize(CTypeDict) ? row->s_type : 0]);
        }
        F_ChildBtn->SetNames(std::move(names));
        // The index may come from a category with more kinds; going back to the first keeps it
        // valid for SetInfo.
        F_ChildBtn->Select(0);
        SetInfo();
    }

    void SetInfo()
    {
        const auto kind = static_cast<size_t>(F_ChildBtn->Index());
        // In a category with nothing on sale no row passes IsInCategory, so the empty list of
        // kinds is never asked for an element.
        listed = OnSale([&](const auto& row) { return IsInCategory(row) && row.s_type == cTypeIndexList.at(kind); });
        // listed is replaced before this, because ShowListed reads it by the cell's index.
        F_ShopItem->Refurbish(static_cast<int32_t>(listed.size()));
    }

    void ShowListed(int32_t index, ListedGoods& cell)
    {
        using Offers::Say;
        const SLGShopDataProperty& row = *listed[static_cast<size_t>(index)];
        cell.Show(row);
        cell.S_NameText->SetKey(row.name);
        // Without a reduction the old price is set to an empty text, which also clears a cell used
        // before.
        cell.S_YangJiaText->SetText(row.total == row.price ? "" : Say("原价：") + std::to_string(row.total));
        cell.S_XianJiaText->SetText(Say("现价：") + Say("{0}点券", {row.price}));
        cell.S_DaZeImage.SetActive(row.discount != 0);
        // A discount of 8 passes 8 and 100 - 10 * 8 = 20; the Chinese text uses the first and
        // shows "8折".
        cell.S_DazeText->SetText( // of ten parts, or how much less in percent
            Say("{0}折", {fmt::format("{}", row.discount), fmt::format("{}", 100 - 10 * row.discount)}));
    }

    // By tab index. The first is filled once on opening, the second anew for each category.
    std::vector<int32_t> TypeIndexList, cTypeIndexList;
    Rows hot, listed;
};
PANEL(SLGShopPanel)
