/*
 * Lets the player choose how many of a good to order, shows the total and sends the order.
 * SLGShopOrder keeps the row's id and the count; every change of the count goes through SetCount,
 * which redraws the field and the buttons and calls SetInfo for the texts of the derived window.
 * Confirm checks the order and leaves the request to the derived Send, so that buying for oneself
 * and giving to another differ only in their fields, texts and messages.
 */
#include "common/Requests.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCInputField.h"
#include "engine/controls/ZCText.h"
#include "items/Bag.h"
#include "protocol/BagItem.h"
#include "protocol/C2F_ShopBuyItem.h"
#include "protocol/C2F_ShopGiveItem.h"
#include "ui/blocks/Ends.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/hover/HintText.h"
#include "ui/hover/HoveringHintManager.h"
#include "windows/main/Hud.h"
#include "windows/NumberIn.h"
#include "windows/shops/Offers.h"

/// So many of a good of the territory's shop. Takes its row's id.
class SLGShopOrder : public HotfixComponent
{
protected:
    Control<ItemCell> F_HeadImage{this, "F_HeadImage"};
    Control<ZCInputField> F_NumInputField{this, "F_NumInputField", &SLGShopOrder::OnTyped};
    Control<ZCommonBt> F_PlusButton{this, "F_PlusButton", &SLGShopOrder::Add};
    Control<ZCommonBt> F_MinusButton{this, "F_MinusButton", &SLGShopOrder::Take};
    Control<ZCommonBt> F_OkBtn{this, "F_OkBtn", &SLGShopOrder::Confirm};

    bool OnInit(const Args& args) override
    {
        ProId = args.Get<int32_t>(0);
        return true;
    }
    bool AddAction() override
    {
        F_HeadImage->Show(Goods().item_id);
        // Also does the first drawing, through SetInfo. An order confirmed untouched is refused
        // for its count of 0.
        SetCount(0);
        return true;
    }

    const SLGShopDataProperty& Goods() const { return SLGShopDataAsset::Instance().GetProperty(ProId); }
    // In 64 bits, since 100000 pieces at 50000 make 5000000000, more than an int32_t holds.
    int64_t Total() const { return int64_t{num} * Goods().price; }

    // Called by SetCount after every change of num, so it may read num and Total but must not call
    // SetCount.
    virtual void SetInfo() = 0;
    /// The tip for what the player has left out; none when nothing is.
    virtual const char* Omission() const { return nullptr; }
    // Returns the result of sending, which Confirm hands on to CloseOnceAgreed.
    virtual int32_t Send() const = 0;

    int32_t ProId = 0, num = 0;

private:
    void SetCount(int64_t count)
    {
        // The wide argument lets Add go one past INT32_MAX and be brought back here, as the -1
        // from Take at 0 becomes 0.
        num = static_cast<int32_t>(std::clamp<int64_t>(count, 0, INT32_MAX));
        F_NumInputField->SetText(std::to_string(num));
        ShowEnds(*F_MinusButton, *F_PlusButton, num == 0, num == INT32_MAX);
        SetInfo();
    }
    void OnTyped(const std::string& text)
    {
        // Writing the field in SetCount may call this again; the comparison ends that, as the
        // number is then the same. With a count of 5, a typed -3 becomes 0. Text that is no number
        // leaves the count alone.
        if (const auto typed = NumberIn(text); typed && std::max(*typed, 0) != num) SetCount(*typed);
    }
    void Add() { SetCount(int64_t{num} + 1); }
    void Take() { SetCount(num - 1); }

    void Confirm()
    {
        // The first check that fails gives the only tip: the count, then what was left out, then
        // the coupons.
        if (num < 1) return Offers::Tip("1919");
        if (const char* omission = Omission()) return Offers::Tip(omission);
        if (Hud::Lord().ava < Total()) return Offers::Tip("1295");
        CloseOnceAgreed(Send());
    }
};

/// For the player himself.
class SLGShopBuyPanel final : public SLGShopOrder
{
    Control<ZCText> F_TaskTargetText{this, "F_TaskTargetText"}, F_DecstText{this, "F_DecstText"};
    Control<ZCText> F_Price{this, "F_Price"}, F_TotalPrice{this, "F_TotalPrice"};

    bool AddResEvent() override
    {
        On("F2C_ShopGiveItem", &SLGShopBuyPanel::TellPlace);
        return true;
    }
    void TellPlace()
    {
        // Runs when the server answers, since such a piece does not turn up where the player may
        // look first.
        if (Bag::IsForHeroesOnly(Bag::RowOf(Goods().item_id))) Offers::Tip("买到的放在英雄的“背包”一页。");
    }
    void SetInfo() override
    {
        const DB_ITEMDBProperty& item = DB_ITEMDBAsset::Instance().GetProperty(Goods().item_id);
        F_TaskTargetText->SetKey(Goods().name);
        F_DecstText->SetText(HintText::DescriptionOf(item));
        F_Price->SetText(Offers::Say("{0}点券", {Goods().price}));
        F_TotalPrice->SetText(Offers::Say("{0}点券", {Total()}));
        // Comes last because it replaces the name set above with one that also tells the type and
        // the level.
        if (constexpr int32_t equipment = 4; Goods().type == equipment) ShowAsEquipment(item);
    }

    void ShowAsEquipment(const DB_ITEMDBProperty& item)
    {
        using Offers::Say;
        constexpr const char* madeFor[] = {"", "力量型", "统率型", "体力型", "智力型"};
        // Here S32_NEEDLEVEL serves as an index: 3 gives "体力型", and anything outside 1 to 4 the
        // empty word.
        const char* word = madeFor[item.S32_NEEDLEVEL > 0 && item.S32_NEEDLEVEL < 5 ? item.S32_NEEDLEVEL : 0];
        F_TaskTargetText->SetText(Say(Goods().name) + Say(" {0} {1}级", {Say(word), item.N2_RESERVED}));
        // A sample made from the table, not a piece that somebody owns. The tooltip runs after
        // this method has returned, so it captures a copy.
        const ZModel::BagItem piece{.itemId = item.ID32(), .currDura = 100, .num = 1};
        F_HeadImage->SetTooltip([piece](bool isOver)
                                { HoveringHintManager::Instance().OnHoveringHeroEquip(isOver, piece); });
    }

    int32_t Send() const override { return ZCommonFunction::Send(C2F_ShopBuyItem{.proId = ProId, .num = num}); }
};
PANEL(SLGShopBuyPanel)

/// As a present for another player.
class SLGShopGivePanel final : public SLGShopOrder
{
    Control<ZCInputField> F_NameInputField{this, "F_NameInputField"}, F_MessageField{this, "F_MessageField"};
    Control<ZCText> F_PriceText{this, "F_PriceText"};

    void SetInfo() override { F_PriceText->SetText(Offers::Say("{0}点券", {Total()})); }
    // Only the name is required; a present may go out with an empty message.
    const char* Omission() const override { return F_NameInputField->Text().empty() ? "1947" : nullptr; }

    int32_t Send() const override
    {
        return ZCommonFunction::Send(C2F_ShopGiveItem{
            .proId = ProId, .num = num, .name = F_NameInputField->Text(), .content = F_MessageField->Text()});
    }
};
PANEL(SLGShopGivePanel)
