/*
 * Lists treasures to exchange or to pick, and shows what a single one gives. The two lists share a
 * base that asks the server which treasures are owned and keeps the reply in `told`. On the reply
 * and on each later tab change it clears `rows` and has the subclass refill them through
 * ListTreasures. Row callbacks then reach the treasure through At, by the same index. The info
 * panel stands apart: it reads its row from the table and sends nothing.
 */
#include "common/CodeNames.h"
#include "common/DialogManager.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "protocol/C2F_ExchangeTreasures.h"
#include "protocol/C2F_HaveTreasures.h"
#include "protocol/Message.h"
#include "records/online/CityManage.h"
#include "ui/blocks/TabRow.h"
#include "windows/cards/CardFace.h"
#include "windows/heroes/FactList.h"

#include <fmt/format.h>

/// A list of treasures by their type, which waits for the server to say which ones the player owns.
class TreasureListPanel : public HotfixComponent
{
protected:
    /// Fills `rows` with those of that type or, for 0, any, and shows them.
    virtual void ListTreasures(int32_t type) = 0;
    const Treasure_DataProperty& At(int32_t index) const { return *rows.at(static_cast<size_t>(index)); }

    // Empty until the reply arrives. ListTreasures may read it unchecked, because Rebuild does not
    // call it before then.
    std::optional<F2C_HaveTreasures> told;
    // Points into the treasure table, which has to outlive the panel; nothing here is owned.
    std::vector<const Treasure_DataProperty*> rows;

private:
    Control<TabRow> F_HeroTypeBtnObj{this, "F_HeroTypeBtnObj", &TreasureListPanel::Rebuild};

    bool AddAction() override
    {
        ZCommonFunction::Send(C2F_HaveTreasures{}, this, &TreasureListPanel::Take);
        return true;
    }
    void Take(const F2C_HaveTreasures& reply)
    {
        told = reply;
        Rebuild();
    }
    void Rebuild()
    {
        // Cleared even without a reply, so the subclasses can simply append.
        rows.clear();
        if (told) ListTreasures(F_HeroTypeBtnObj->Index());
    }
};

/// Exchanges exploration points for treasures.
class TreasuerConversionPanel final : public TreasureListPanel
{
    struct Offer final : Row
    {
        Control<ItemCell> S_HeadImage{this, "S_HeadImage"};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_NeedText{this, "S_NeedText"}, S_HaveText{this, "S_HaveText"};
        Control<ZCommonBt> S_Button{this, "S_Button", &TreasuerConversionPanel::Describe};
        Control<ZCommonBt> S_DuiLangButton{this, "S_DuiLangButton", &TreasuerConversionPanel::Exchange};
    };
    List<Offer> F_Item{this, "F_Item", &TreasuerConversionPanel::ShowOffer};
    Control<ZCText> F_JinFengText{this, "F_JinFengText"};

    bool AddResEvent() override
    {
        On("F2C_ExchangeTreasures", &TreasuerConversionPanel::TellExchanged);
        return true;
    }
    void TellExchanged() { DialogManager::ShowTips("兑换成功"); }
    void ListTreasures(int32_t type) override
    {
        for (const Treasure_DataProperty& row : Treasure_DataAsset::Instance().ProList)
            if (type == 0 || row.type == type) rows.push_back(&row);
        // Cheapest first; being stable, the sort leaves equal needs in table order. Needs of 300,
        // 100 and 300 become 100, then the two 300s as they stood.
        std::ranges::stable_sort(rows, {}, &Treasure_DataProperty::needval);
        F_JinFengText->SetText(ZCText::translate("拥有探索值:") + std::to_string(told->exploreValue));
        F_Item->Refurbish(static_cast<int32_t>(rows.size()));
    }
    void ShowOffer(int32_t index, Offer& line)
    {
        const Treasure_DataProperty& row = At(index);
        // The end iterator means not owned, so `owned` may be read just where `isOwned` holds.
        const auto owned = std::ranges::find(told->datas, row.ID32(), &ZModel::TreasuresItemData::proid);
        const bool isOwned = owned != told->datas.end();
        line.S_HeadImage->ShowPicture(CardFace::TreasurePicture(row.ID32()));
        line.S_NameText->SetKey(row.name);
        line.S_NeedText->SetText(isOwned ? ZCText::translate("持有者:") + NameOfCard(owned->id)
                                         : ZCText::translate("需要探索值:") + std::to_string(row.needval));
        line.S_HaveText->SetText(isOwned ? ZCText::translate("已兑换") : "");
        // An owned treasure has no exchange button, so it cannot be asked for again from its row.
        line.S_DuiLangButton.SetActive(!isOwned);
    }
    static std::string NameOfCard(int64_t id)
    {
        const auto card = CityManage::Instance().GetCardItem(id);
        // A holder who is not in the bag gives an empty name, and the row then shows the label
        // alone.
        return card ? ZCText::translate(Swipe_CardAsset::Instance().GetProperty(card->proid).name) : "";
    }
    void Describe(int32_t index) { OpenOver("UIPanel/QPH/TreasuerInfoPanel", {At(index).ID32()}); }
    void Exchange(int32_t index) { ZCommonFunction::Send(C2F_ExchangeTreasures{.proId = At(index).ID32()}); }
};
PANEL(TreasuerConversionPanel)

/// Picks a treasure that no card in the bag holds. Argument: a TreasuerData.
class AwardTreasuerPanel final : public TreasureListPanel
{
    struct Free final : Row
    {
        Control<ItemCell> S_HeadImage{this, "S_HeadImage"};
        Control<ZCText> S_NameText{this, "S_NameText"};
        Control<ZCommonBt> S_Button{this, "S_Button", &AwardTreasuerPanel::Pick};
    };
    List<Free> F_Item{this, "F_Item", &AwardTreasuerPanel::ShowTreasure};

    bool OnInit(const Args& args) override
    {
        mData = args.Get<TreasuerData>(0);
        return true;
    }
    void ListTreasures(int32_t type) override
    {
        // The names bind by position: the first field is the id of the card that holds the
        // treasure, the second the treasure's own. Each entry that passes the test adds a row, so
        // two of a kind are listed twice.
        for (const auto& [holder, proid] : told->datas)
        {
            // The address is kept in `rows`, so this must stay a reference into the table; a copy
            // would be gone after this pass.
            const Treasure_DataProperty& row = Treasure_DataAsset::Instance().GetProperty(proid);
            if (type == 0 ? !CityManage::Instance().GetCardItem(holder) : row.type == type && holder == 0)
                rows.push_back(&row);
        }
        F_Item->Refurbish(static_cast<int32_t>(rows.size()));
    }
    void ShowTreasure(int32_t index, Free& line)
    {
        line.S_HeadImage->ShowPicture(CardFace::TreasurePicture(At(index).ID32()));
        line.S_NameText->SetKey(At(index).name);
    }
    void Pick(int32_t index)
    {
        mData.mAction(At(index).ID32());
        CloseMySelf();
    }

    TreasuerData mData;
};
PANEL(AwardTreasuerPanel)

/// What a treasure gives. Argument: its row.
class TreasuerInfoPanel final : public HotfixComponent
{
    Control<ItemCell> F_HeadImage{this, "F_HeadImage"};
    PageOf<FactList> F_StateGameObject{this, "F_StateGameObject"};
    Control<ZCText> F_DectText{this, "F_DectText"};

    bool OnInit(const Args& args) override
    {
        row = &Treasure_DataAsset::Instance().GetProperty(args.Get<int32_t>(0));
        return true;
    }
    bool AddAction() override
    {
        // Captures nothing, as it must to turn into the function pointer that FirstGift takes. The
        // range relies on the numeric order of EAttr, with both ends included.
        const auto isTalent = [](int32_t id)
        { return (id >= EAttr::Cmd && id <= EAttr::Politics) || id == EAttr::Retreat || id == EAttr::Prestige; };
        F_HeadImage->ShowPicture(CardFace::TreasurePicture(row->ID32()));
        F_DectText->SetKey(row->describe);
        // A kind that the treasure lacks still gets its entry, with an empty value.
        F_StateGameObject->Show({{"名字", ZCText::translate(row->name)},
                                 {"种类", ZCText::translate(ZCommonFunction::GetTreasuerTypeName(row->type))},
                                 {"能力", FirstGift(isTalent)},
                                 {"战法", FirstGift(IsTactic)},
                                 {.name = "忠诚度",
                                  .value = FirstGift([](int32_t id) { return id == EAttr::Fidelity; }),
                                  .hint = HeroRules::onLoyalty}});
        return true;
    }
    static bool IsTactic(int32_t id) { return id >= EAttr::Bfz && id <= EAttr::Cys; }
    /// Empty when the treasure has none of those kinds.
    std::string FirstGift(bool (*isWanted)(int32_t id)) const
    {
        // Looks at the gifts in their listed order and stops at the first that fits, so a second
        // gift of the same kind is not shown.
        const auto gift = std::ranges::find_if(row->attval, isWanted, &attval_Data::id);
        if (gift == row->attval.end()) return "";
        const std::string name = ZCText::translate(DB_ATTSCOREAsset::Instance().GetProperty(gift->id).S32_ATTNAME);
        // Tactics and Retreat are named without an amount; another gift with a `num` of 5 reads as
        // its name followed by +5.
        return IsTactic(gift->id) || gift->id == EAttr::Retreat ? name : fmt::format("{}+{}", name, gift->num);
    }

    const Treasure_DataProperty* row = nullptr;
};
PANEL(TreasuerInfoPanel)
