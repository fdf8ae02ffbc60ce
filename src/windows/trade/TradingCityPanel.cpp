/*
 * Trades goods between one town and the merchants waiting in it. OnInit fixes the town's row;
 * AddAction wires the desk, gathers the merchants and asks for the town's goods, which arrive
 * later in TakeGoods. Buying and selling mirror each other: a press picks an item and sets up its
 * number input, then a button sends the request. The desk holds the chosen merchant, and a change
 * of him clears both picks. LoadBagItem redraws the town's side, LoadItem the merchant's.
 */
#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "protocol/C2F_TradingMerchantBuyItem.h"
#include "protocol/C2F_TradingMerchantSellItem.h"
#include "protocol/C2F_TradingSellItem.h"
#include "ui/controls/GreyItem.h"
#include "ui/controls/InputData.h"
#include "windows/trade/MerchantDesk.h"
#include "world/WorldManage.h"

using namespace MapWindows;

/// A town of the world map, where the merchants who wait there buy and sell. Takes its row.
class TradingCityPanel final : public HotfixComponent
{
    Control<ZCText> F_NameLvText{this, "F_NameLvText"}, F_DescText{this, "F_DescText"};
    Control<ZCRawImage> F_MonImage{this, "F_MonImage"};
    PageOf<MerchantDesk> F_Desk{this, "F_Desk"};
    Control<ZCText> F_MyGoldText{this, "F_MyGoldText"};
    Control<ZCommonBt> F_ChuFaButton{this, "F_ChuFaButton", &TradingCityPanel::Depart};

    Control<ItemGrid> F_BagItemObj{this, "F_BagItemObj", &TradingCityPanel::ChooseToBuy};
    Control<ZCText> F_TeJiaText{this, "F_TeJiaText"};
    Control<ZCInputField> F_GouMaiNumInputField{this, "F_GouMaiNumInputField"};
    Control<ZCommonBt> F_GouMaiButton{this, "F_GouMaiButton", &TradingCityPanel::Buy};

    Control<ZCText> F_SouGouGoldText{this, "F_SouGouGoldText"};
    Control<ZCInputField> F_NumInputField{this, "F_NumInputField"};
    Control<ZCommonBt> F_ZangQiangButton{this, "F_ZangQiangButton", &TradingCityPanel::Sell};

    bool OnInit(const Args& args) override
    {
        proId = args.Get<int32_t>(0);
        // Points into the table instead of copying the row. ShowTown, IsVillage and LoadItem read
        // it untested, so it must be set before them.
        citypro = &City_TradeAsset::Instance().GetProperty(proId);
        return true;
    }
    bool AddResEvent() override
    {
        On("F2C_TradingMerchantBuyItem", &TradingCityPanel::HasBought);
        On("F2C_TradingMerchantSellItem", &TradingCityPanel::HasSold);
        On("F2C_MerchantLoadingUnloading", &TradingCityPanel::LoadBagItem);
        return true;
    }
    bool AddAction() override
    {
        ShowTown();
        // Both handlers are in place before Gather, so that a merchant chosen while it runs is not
        // missed.
        F_Desk->chosen.Set(this, [this] { ChangeMerchant(); });
        F_Desk->pressed.Set(this, [this](const ZModel::SLGItemData& goods) { OwnUpdateChanged(goods); });
        F_Desk->Gather(proId);
        // ChooseToBuy and OwnUpdateChanged write through these two, so they must exist before the
        // player can press any goods.
        cityInput.emplace(&*F_GouMaiNumInputField);
        ownInput.emplace(&*F_NumInputField);
        const char* nobody = Merchant() ? "" : F_Desk->nobodyHere;
        Allow(*F_GouMaiNumInputField, *F_GouMaiButton, nobody);
        // The village's refusal goes before that for a missing merchant, since having one would
        // not help there.
        Allow(*F_NumInputField, *F_ZangQiangButton, IsVillage() ? "村庄不收购货物。" : nobody);
        LoadBagItem();
        ZCommonFunction::Send(C2F_TradingSellItem{.proId = proId}, this, &TradingCityPanel::TakeGoods);
        LoadItem();
        return true;
    }

    // Null while nobody is chosen, so test it before use. It refers to the desk's own field and
    // follows the desk's choice.
    const MerchantPtr& Merchant() const { return F_Desk->mMerchantInfo; }
    bool IsVillage() const { return citypro->type == TradeRoutes::Village; }
    static void Allow(ZCInputField& count, ZCommonBt& button, const char* refusal)
    {
        ZCommonFunction::Refuse(count.Object(), refusal);
        ZCommonFunction::Refuse(button.Object(), refusal);
    }

    void ShowTown()
    {
        const char* kind = citypro->type == TradeRoutes::Capital ? "首都:" : IsVillage() ? "村庄:" : "名城:";
        F_NameLvText->SetText(Say(kind) + Say(citypro->name));
        F_DescText->SetKey(IsVillage() ? "村庄是贸易路线上的中转站，商人经过村庄可以获得补给休憩，然后振奋精神开始下一"
                                         "阶段的旅程。另外，商人离开村庄时将会缴纳500金币补给费。村庄不可出售货物。"
                                       : "商人能够在这里收购到一些本地的特产，运输到异地名城卖出可以获得不错的利润");
        ShowSnapshot(*F_MonImage, WorldManage::CellToWorld(citypro->x, citypro->y));
    }
    /// What was chosen for another one may be too much for him.
    void ChangeMerchant()
    {
        cityProId = myProId = 0;
        LoadBagItem();
        LoadItem();
    }
    void Depart() { Merchant() ? F_Desk->PlanRoute() : Tip(F_Desk->nobodyHere); }

    // ---- Buying

    void TakeGoods(const F2C_TradingSellItem& reply)
    {
        itemList = reply.itemDatas;
        // Sold-out goods get no cell: stocks of 5, 0 and 3 leave two. This comes before the
        // drawing because cell numbers index this list.
        std::erase_if(itemList, [](const ZModel::TradingItem& goods) { return goods.number <= 0; });
        LoadBagItem();
    }
    void LoadBagItem()
    {
        // A pick that is no longer on sale is dropped first; otherwise its price would stay with
        // no cell marked.
        if (std::ranges::count(itemList, cityProId, &ZModel::TradingItem::itemId) == 0) cityProId = 0;
        ShowTradeGoods(*F_BagItemObj, itemList);
        for (size_t i = 0; i < itemList.size(); ++i) F_BagItemObj->Cell(i).SetChosen(itemList[i].itemId == cityProId);
        F_TeJiaText->SetText(cityProId != 0 ? Number(DB_ITEMDBAsset::Instance().GetProperty(cityProId).price) : "");
    }
    void ChooseToBuy(int32_t index)
    {
        const ZModel::TradingItem goods = itemList.at(index);
        if (!Merchant()) return Tip(F_Desk->nobodyHere);
        // A second press on the same goods must not set the input up anew and lose the number
        // entered.
        if (goods.itemId == cityProId) return;
        cityProId = goods.itemId;
        // The limit is the smaller of the town's stock and what this merchant can take: 40 in
        // stock and 12 for him give 12.
        cityInput->SetData(0, std::min(goods.number, TradeRoutes::MostToBuy(*Merchant(), cityProId)), 1);
        LoadBagItem();
    }
    void Buy()
    {
        // Stops without an item or a number. The merchant is not tested below: that relies on
        // ChooseToBuy picking only when he is there, and on ChangeMerchant clearing the pick.
        if (cityInput->scelcetNum < 1 || cityProId < 1) return Tip("1921");
        ZCommonFunction::Send(C2F_TradingMerchantBuyItem{
            .mid = Merchant()->id, .proId = proId, .itemId = cityProId, .num = cityInput->scelcetNum});
    }
    void HasBought()
    {
        Tip("购买成功");
        LoadItem();
    }

    // ---- Selling

    void LoadItem()
    {
        // After the last piece is sold he no longer has the item, so the pick returns to 0 before
        // the desk and the offer are drawn from it.
        if (Merchant() && !GetItem(*Merchant(), myProId)) myProId = 0;
        F_Desk->LoadItem(myProId);
        F_MyGoldText->SetText(Merchant() ? ZCommonFunction::ToCommaNumber(Merchant()->gold) : "");
        F_SouGouGoldText->SetText(myProId != 0 ? Number(TradeRoutes::OfferFor(*citypro, myProId)) : "");
    }
    void OwnUpdateChanged(const ZModel::SLGItemData& goods)
    {
        if (goods.itemId == myProId) return;
        myProId = goods.itemId;
        ownInput->SetData(0, goods.number, 1);
        LoadItem();
    }
    void Sell()
    {
        if (ownInput->scelcetNum < 1 || myProId < 1) return Tip("1921");
        ZCommonFunction::Send(C2F_TradingMerchantSellItem{
            .mid = Merchant()->id, .proId = proId, .itemId = myProId, .num = ownInput->scelcetNum});
    }
    void HasSold()
    {
        Tip("出售成功");
        LoadItem();
    }

    int32_t proId = 0;
    const City_TradeProperty* citypro = nullptr;
    std::vector<ZModel::TradingItem> itemList; // what the town has
    int32_t cityProId = 0, myProId = 0;        // the items chosen to buy and to sell
    // Optional because they are tied to the input controls and are made only in AddAction.
    std::optional<InputData> cityInput, ownInput;
};
PANEL(TradingCityPanel)
