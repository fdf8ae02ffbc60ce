/*
 * Lists the rows of the shop table and sends a click on one of them down the path of its kind.
 * BagList rebuilds a vector of pointers into the table, and both ShowGoods and Choose find their
 * row in it by index, so the vector and the scroll view have to be renewed together. What the
 * player owns is looked up in CityManage whenever it is needed, so the two events need only run
 * BagList again. The purchase itself is finished in the count page, in UnlockPanel or by a
 * confirmed question.
 */
#include "activities/shops/Welfare.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCImage.h"
#include "engine/controls/ZCText.h"
#include "engine/files/Settings.h"
#include "protocol/C2G_ChangeUserData.h"
#include "records/online/CityManage.h"
#include "ui/blocks/PanelPage.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HintText.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/main/Hud.h"
#include "windows/shops/Offers.h"
#include "windows/shops/ShopCountPage.h"

/// The city's shop, which takes crystals.
class ShopPanel final : public HotfixComponent
{
    struct Goods final : Row
    {
        Control<ZCImage> S_Image{this, "S_Image"};
        Control<ZCText> S_Name{this, "S_Name"}, S_Num{this, "S_Num"}, S_NumText{this, "S_NumText"};
        Control<ZCText> S_HaveText{this, "S_HaveText"};
        Control<SceneObject> S_ObjImage{this, "S_ObjImage"};
        Control<ZCommonBt> S_Button{this, "S_Button", &ShopPanel::Choose};
    };
    ScrollList<Goods> F_ScrollView{this, "F_ScrollView", &ShopPanel::ShowGoods};
    PageOf<ShopCountPage> F_BtnObjImage{this, "F_BtnObjImage"};

    // These are the values of a row's type, and their order matters: Choose checks the range from
    // Commodity to GiftPack, and its price check takes NewStart and all above it as one group.
    enum Kind
    {
        Commodity = 1,
        Feature,
        NewStart,
        GiftPack
    };
    // Ids of single rows: the first is kept out of the list even when everything else is listed,
    // and the other two lead to questions of their own.
    static constexpr int32_t unlistedRow = 138, newStartRow = 152, warehouseRow = 159;

    bool AddResEvent() override
    {
        On("M2C_ShopCommodityList", &ShopPanel::BagList);
        On("UnlockFunctionEvent", &ShopPanel::BagList);
        return true;
    }
    bool AddAction() override
    {
        BagList();
        return true;
    }

    // ---- The list

    static ZModel::ShopCommodity OwnedOf(const ShopDataProperty& row)
    {
        const auto& all = CityManage::Instance().mShopCommodityList.dataList;
        const auto found = std::ranges::find(all, row.ID32(), &ZModel::ShopCommodity::shopCommodityId);
        // A copy, so clearing the flag below leaves the shared record alone. A row without an
        // entry gives an empty commodity, which callers can read without a check.
        ZModel::ShopCommodity owned = found == all.end() ? ZModel::ShopCommodity{} : *found;
        // A flag with an end time runs out on the second itself: with timeend 1000 it still holds
        // at 999 and is cleared at 1000. A timeend of 0 sets no end.
        if (owned.flag == 1 && owned.timeend > 0 && owned.timeend <= ZCommonFunction::GetNetworkTime()) owned.flag = 0;
        return owned;
    }
    static bool IsTooDear(const ShopDataProperty& row) { return Hud::Lord().crystal < row.crystal; }

    void BagList()
    {
        rows.clear();
        const bool listsAll = Settings::Flag("build.editor");
        // A row that is not for show still appears while the player has some of it, or he could
        // not reach it to use it.
        for (const ShopDataProperty& row : ShopDataAsset::Instance().ProList)
            if (row.ID32() != unlistedRow && (listsAll || row.is_show != 0 || OwnedOf(row).number > 0))
                rows.push_back(&row);
        F_ScrollView->SetGroup(6).Renew(static_cast<int32_t>(rows.size()));
    }

    void ShowGoods(int32_t index, Goods& cell)
    {
        const ShopDataProperty& row = *rows[static_cast<size_t>(index)];
        const ZModel::ShopCommodity owned = OwnedOf(row);
        // Commodities and gift packs are owned by number, the other kinds by flag; the text for
        // owned goods and the object shown in its place follow from this.
        const bool isCounted = row.type == Commodity || row.type == GiftPack;
        const bool isOwned = isCounted ? owned.number > 0 : owned.flag == 1;
        ZCommonFunction::SwitchSprite(*cell.S_Image, ShopCountPage::PictureOf(row));
        cell.S_Name->SetKey(row.name);
        cell.S_Num->SetText(ShopCountPage::AmountOf(row));
        cell.S_NumText->SetText(ShopCountPage::PriceText(row.crystal));
        cell.S_HaveText->SetText(Offers::Say(isCounted ? "1301" : "1302", {owned.number}));
        cell.S_HaveText.SetActive(isOwned);
        cell.S_ObjImage.SetActive(!isOwned);
        // Holding the button for 0.2 seconds or longer marks the press as a long one, which Choose
        // then ignores.
        cell.S_Button->onPress.Set(this, [this](float seconds, bool) { takesClick = seconds < 0.2f; });
        // The handler outlives this call, so it gets its own copy of the lines.
        const HintText::Lines hint{Offers::Say(row.name), Offers::Say(row.describe)};
        cell.S_Button->onHovering.Set(this, [hint](bool isOver)
                                      { HoveringHintManager::Instance().OnHoveringHintText(isOver, hint); });
    }

    // ---- A click

    void Choose(int32_t index)
    {
        // Reads the mark and sets it back to true in one step, so a long press costs one click and
        // the next one counts again.
        if (!std::exchange(takesClick, true)) return;
        const ShopDataProperty& row = *rows.at(static_cast<size_t>(index));
        const ZModel::ShopCommodity owned = OwnedOf(row);
        if (row.type < Commodity || row.type > GiftPack) return;
        // Stands before the checks on the flag and the price, so the warehouse gets its question
        // whatever they would say.
        if (row.type == Feature && row.ID32() == warehouseRow) return OfferWarehouse(row);
        if (row.type == Feature && owned.flag != 0) return;
        // Using what one has costs nothing: with 3 of a commodity and no crystals the count page
        // still opens. A new start or a gift pack needs the price in any case.
        if (IsTooDear(row) && (row.type >= NewStart || owned.number < 1)) return Offers::Tip("1161");

        if (row.type == Commodity && row.sub_type == 2 && owned.number > 0)
            HintData::Ask(this, {.hint = Offers::Say("1224"),
                                 .describe = Offers::Say(row.describe) + Offers::Say("1500"),
                                 .mConfirm = [] { Offers::Tip("1168"); }});
        else if (row.type == Commodity)
            F_BtnObjImage->TunedUpTempPlane(row, owned.number);
        else if (row.type == Feature)
            Hud::Open("UnlockPanel", WT_NoClose, {row.ID32()});
        else if (row.type == GiftPack)
            F_BtnObjImage->TunedUpGiftTempPlane(row);
        else if (row.ID32() == newStartRow)
            OfferNewStart(row);
    }

    // Nothing is sent until the player confirms; the price goes along with the question.
    void OfferWarehouse(const ShopDataProperty& row)
    {
        HintData::Ask(this, {.hint = Offers::Say("1227", {Offers::Say(row.name)}),
                             .describe = Offers::Say(row.describe) + "\n" + Offers::Say("1229", {row.crystal}),
                             .mConfirm = [] { ZCommonFunction::Send(C2G_ChangeUserData{.state = 5}); },
                             .crystal = row.crystal});
    }

    // The question warns that the current game is lost and that the program quits afterwards, so
    // StartAnew must stay behind the confirmation.
    void OfferNewStart(const ShopDataProperty& row)
    {
        HintData::Ask(
            this, {.hint = Offers::Say("1224"),
                   .describe = Offers::Say(
                       "重新开始游戏，购买后立即重新开始，当前游戏数据会丢失，建议先保存（注意：重新游戏后前当游戏金币"
                       "小于10万回到初始值，水晶，点券会保留）。确定重新开始游戏成功后将自动退出游戏，请重进。"),
                   .mConfirm = Welfare::StartAnew,
                   .crystal = row.crystal});
    }

    // Points into the shop table, in the table's order; the table owns the rows.
    std::vector<const ShopDataProperty*> rows;
    bool takesClick = true; // a long press only reads
};
PANEL(ShopPanel)
