/*
 * Moves goods and money between the territory and the merchant chosen at the desk, then lets his
 * route be planned. Refresh is the centre: it filters the territory's bag and redraws both sides,
 * at the start, on a change of merchant and after the server's answers. Presses on goods of either
 * side end in OfferToMove and differ only in direction. Sending a request redraws nothing; the
 * answer does.
 */
#include "audio/ZTAudio.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnionTables.h"
#include "engine/controls/ZCInputField.h"
#include "protocol/C2F_MerchantLoadingUnloading.h"
#include "protocol/C2F_MerchantLoadMoney.h"
#include "windows/NumberIn.h"
#include "windows/territory/HallPanel.h"
#include "windows/trade/MerchantDesk.h"

using namespace MapWindows;

/// The territory's trading post, where merchants are given goods and money and sent off.
class TradingPostsPanel final : public HallPanel
{
    // The value is sent as the request's state, 0 or 1, so the order matters.
    enum Direction : int32_t
    {
        Loading,
        Unloading
    };

    PageOf<MerchantDesk> F_Desk{this, "F_Desk"};
    Control<SceneObject> F_NoText{this, "F_NoText"};
    Control<ItemGrid> F_BagItemObj{this, "F_BagItemObj", &TradingPostsPanel::OfferToLoad};
    Control<ZCInputField> F_NumInputField{this, "F_NumInputField"};
    Control<ZCommonBt> F_ZangQiangButton{this, "F_ZangQiangButton", &TradingPostsPanel::LoadMoney};
    Control<ZCommonBt> F_ChuFaButton{this, "F_ChuFaButton", &TradingPostsPanel::Depart};

    bool OnInit(const Args& args) override
    {
        HallPanel::OnInit(args);
        if (proId == 0) CloseMySelf();
        return proId != 0;
    }
    bool AddResEvent() override
    {
        On("F2C_MerchantLoadMoney", &TradingPostsPanel::HasLoadedMoney);
        On("F2C_MerchantLoadingUnloading", &TradingPostsPanel::Refresh);
        return HallPanel::AddResEvent();
    }
    bool AddAction() override
    {
        ZTAudio::Instance().PlayEffectAudio("Music/BGS02");
        F_Desk->chosen.Set(this, [this] { Refresh(); });
        F_Desk->pressed.Set(this, [this](const ZModel::SLGItemData& goods) { OfferToMove(goods, Unloading); });
        F_Desk->Gather(0);
        Refresh();
        return HallPanel::AddAction();
    }

    const MerchantPtr& Merchant() const { return F_Desk->mMerchantInfo; }

    void Refresh()
    {
        // OfferToLoad uses the cell number as an index into the bag, so bag and grid are rebuilt
        // together, with the same items in the same order.
        bag.clear();
        for (const auto& item : CityManage::Instance().feifBagItemList)
            if (const int kind = DB_ITEMDBAsset::Instance().GetProperty(item->itemId).is_trade; kind == 1 || kind == 2)
                bag.push_back({.itemId = item->itemId, .number = item->num});
        F_NoText.SetActive(bag.empty());
        ShowTradeGoods(*F_BagItemObj, bag);
        F_Desk->LoadItem();
        // This replaces whatever was typed, so an amount not yet sent is lost on each Refresh.
        F_NumInputField->SetText(Number(Merchant() ? Merchant()->gold : 0));
    }

    void OfferToLoad(int32_t index) { OfferToMove(bag.at(index), Loading); }
    void OfferToMove(const ZModel::SLGItemData& goods, Direction direction)
    {
        if (!Merchant()) return Tip(F_Desk->nobodyHere);
        // Goods, direction and merchant id are captured as copies: by the time the player answers,
        // Refresh may have emptied the bag or another merchant may be chosen.
        const auto move = [=, mid = Merchant()->id](int32_t num)
        {
            ZCommonFunction::Send(
                C2F_MerchantLoadingUnloading{.state = direction, .mid = mid, .num = num, .itemId = goods.itemId});
        };
        // A single piece moves without a question; with 7, the player is asked for the number
        // first.
        const auto count = [=, this]
        { goods.number < 2 ? move(1) : UseItemBarData::Ask(this, {.numble = goods.number, .mAction = move}); };
        ShowMenu(this, {{direction == Loading ? "装货" : "卸货", count}});
    }

    void LoadMoney()
    {
        if (!Merchant()) return Tip(F_Desk->nobodyHere);
        // The amount is held against the limit by itself, without adding what he carries. With a
        // limit of 5000, 5000 is sent and 5001 refused; text without a number counts as 0.
        const int32_t gold = NumberIn(F_NumInputField->Text()).value_or(0);
        if (gold < 0) return Tip("1815");
        const int32_t most = MerchantLvDataAsset::Instance().GetProperty(Merchant()->lv).gold;
        if (gold > most) return Tip(Say("已经达到带钱上限，（最多可携带{0}）", {most}));
        ZCommonFunction::Send(C2F_MerchantLoadMoney{.gold = gold, .mid = Merchant()->id});
    }
    void HasLoadedMoney()
    {
        Tip("装钱成功");
        Refresh();
    }

    void Depart()
    {
        if (!Merchant()) return Tip(F_Desk->nobodyHere);
        Merchant()->gold < 1 ? Tip("商人没有装钱") : F_Desk->PlanRoute();
    }

    std::vector<ZModel::SLGItemData> bag; // what merchants take of it
};
PANEL(TradingPostsPanel)
