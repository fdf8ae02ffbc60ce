#include "common/CodeNames.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "framework/window/SceneManager.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_AwardTreasures.h"
#include "protocol/C2F_DischargeTreasures.h"
#include "protocol/C2F_ExchangeTreasures.h"
#include "protocol/C2F_HaveTreasures.h"
#include "protocol/C2F_LockWuJiangTreasure.h"
#include "protocol/F2C_HaveTreasures.h"
#include "protocol/Message.h"
#include "records/online/CityManage.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/ItemGrid.h"
#include "ui/blocks/PanelPage.h"
#include "ui/blocks/TabRow.h"
#include "windows/cards/CardFace.h"
#include "windows/heroes/Asking.h"
#include "windows/heroes/FactList.h"
#include <fmt/format.h>

namespace
{
struct TreasuerData
{
    std::function<void(int32_t treasureId)> mAction;
};
} // namespace

/// One card in full, and its treasures. Argument: the card.
class CardHeroInfoPanel final : public HotfixComponent
{
    PageOf<CardFace> F_WuJiangImage{this, "F_WuJiangImage"};
    PageOf<FactList> F_AttGameObject{this, "F_AttGameObject"};
    Control<ZCText> F_DectText{this, "F_DectText"};
    Control<ItemGrid> F_Equip{this, "F_Equip", &CardHeroInfoPanel::PressSlot};
    Control<ZCommonBt> F_Explore{this, "F_Explore", &CardHeroInfoPanel::Explore};

    bool OnInit(const Args& args) override { return (mCardItem = args.Get<std::shared_ptr<CardItem>>(0)) != nullptr; }
    bool AddAction() override
    {
        for (const char* event : {"F2C_DischargeTreasures", "F2C_AwardTreasures"})
            On(event, &CardHeroInfoPanel::Refresh);
        On("F2C_LockWuJiangTreasure", &CardHeroInfoPanel::TellUnlocked);
        return Refresh(), true;
    }
    void TellUnlocked() { DialogManager::ShowTips("解锁成功"), Refresh(); }
    void Refresh()
    {
        const CardItem& card = *mCardItem;
        const auto& row = Swipe_CardAsset::Instance().GetProperty(card.proid);
        const auto above = [](int32_t value, int32_t base)
        { return value > base ? fmt::format("{}({}+{})", value, base, value - base) : std::to_string(value); };
        F_WuJiangImage->Show(&card);
        F_DectText->SetKey(row.describe);
        F_AttGameObject->Show({{"统率", above(card.command, row.command)},
                               {"武力", above(card.force, row.force)},
                               {"智力", above(card.intelligence, row.intelligence)},
                               {"政治", above(card.politics, row.politics)},
                               {"性格", ZCText::translate(ZCommonFunction::GetDispositionName(row.disposition))},
                               {"忠诚度", std::to_string(card.loyal)},
                               {"健康", ZCText::translate(card.woundEndTime < 1 ? "良" : "伤病")},
                               {"1959", ZCText::translate(card.state == HeroRules::Captured    ? "被捕中"
                                                          : card.state == HeroRules::Exploring ? "探索中"
                                                                                               : "待命中")}});
        F_Equip->SetCount(5);
        for (size_t i = 0; i < 5; ++i)
            if (i < card.equips.size())
                F_Equip->Cell(i).ShowPicture(CardFace::TreasurePicture(card.equips[i]));
            else
                IsOpen(static_cast<int32_t>(i)) ? F_Equip->Cell(i).Offer()
                                                : F_Equip->Cell(i).ShowPicture("UI2/Folder/487_PetNoOpen");
    }
    bool IsOpen(int32_t slot) const { return slot < std::max(3, mCardItem->equipPosNum); }
    void PressSlot(int32_t slot)
    {
        const int64_t id = mCardItem->id;
        if (!IsOpen(slot))
            return Confirm(this, "花费{0}点券解锁一个宝物槽位吗，解锁后可再装备一件宝物。",
                           C2F_LockWuJiangTreasure{.id = id}, {1000}, 1000);
        const TreasuerData award{
            [=](int32_t treasure)
            { ZCommonFunction::Send(C2F_AwardTreasures{.id = id, .proId = treasure, .index = slot}); }};
        BarItemBtn::Ask(this, {.mAction =
                                   [=](int32_t index, ZCommonBt&)
                               {
                                   index == 0
                                       ? OpenOver("UIPanel/QPH/AwardTreasuerPanel", {award})
                                       : void(ZCommonFunction::Send(C2F_DischargeTreasures{.id = id, .pos = slot}));
                               },
                               .TextList = {ZCText::translate("装备宝物"), ZCText::translate("卸下宝物")}});
    }
    void Explore() { SceneManager::Instance().ShowWindos("UIPanel/QPH/ExploreTreasuerPanel", WT_Back); }

    std::shared_ptr<CardItem> mCardItem;
};
PANEL(CardHeroInfoPanel)

/// Treasures by their type, beside what the server says the player owns.
class TreasureListPanel : public HotfixComponent
{
protected:
    struct Treasure final : Row
    {
        Control<ItemCell> S_HeadImage{this, "S_HeadImage", &TreasureListPanel::Describe};
        Control<ZCText> S_NameText{this, "S_NameText"}, S_NeedText{this, "S_NeedText"};
        Control<ZCommonBt> S_Button{this, "S_Button", &TreasureListPanel::Press};
    };
    virtual bool Lists(const Treasure_DataProperty&) const { return true; }
    virtual void ShowDetails(const Treasure_DataProperty&, Treasure&) {}
    virtual void Choose(int32_t treasureId) = 0;

    void Ask() { ZCommonFunction::Send(C2F_HaveTreasures{}); }
    /// None when he doesn't own it.
    const ZModel::TreasuresItemData* Owned(const Treasure_DataProperty& row) const
    {
        const auto found = std::ranges::find(told->datas, row.ID32(), &ZModel::TreasuresItemData::proid);
        return found == told->datas.end() ? nullptr : &*found;
    }

private:
    List<Treasure> F_Item{this, "F_Item", &TreasureListPanel::ShowRow};
    Control<TabRow> F_HeroTypeBtnObj{this, "F_HeroTypeBtnObj", &TreasureListPanel::Rebuild};
    Control<ZCText> F_JinFengText{this, "F_JinFengText"};

    bool AddAction() override { return On("F2C_HaveTreasures", &TreasureListPanel::Take), Ask(), true; }
    void Take(const Args& args) { told = *args.Get<SharedMessage>(0).Get<F2C_HaveTreasures>(), Rebuild(); }
    void Rebuild()
    {
        if (!told) return;
        rows.clear();
        for (const Treasure_DataProperty& row : Treasure_DataAsset::Instance().ProList)
            if (const int32_t type = F_HeroTypeBtnObj->Index(); (type == 0 || row.type == type) && Lists(row))
                rows.push_back(&row);
        std::ranges::stable_sort(rows, {}, &Treasure_DataProperty::needval);
        F_JinFengText->SetText(ZCText::translate("拥有探索值:") + std::to_string(told->exploreValue));
        F_Item->Refurbish(static_cast<int32_t>(rows.size()));
    }
    void ShowRow(int32_t index, Treasure& line)
    {
        const Treasure_DataProperty& row = *rows[static_cast<size_t>(index)];
        line.S_HeadImage->ShowPicture(CardFace::TreasurePicture(row.ID32()));
        line.S_NameText->SetKey(row.name);
        ShowDetails(row, line);
    }
    void Describe(int32_t index)
    {
        OpenOver("UIPanel/QPH/TreasuerInfoPanel", {rows.at(static_cast<size_t>(index))->ID32()});
    }
    void Press(int32_t index) { Choose(rows.at(static_cast<size_t>(index))->ID32()); }

    std::optional<F2C_HaveTreasures> told;
    std::vector<const Treasure_DataProperty*> rows;
};

/// Exchanges exploration points for treasures.
class TreasuerConversionPanel final : public TreasureListPanel
{
    bool AddResEvent() override { return On("F2C_ExchangeTreasures", &TreasuerConversionPanel::TellExchanged), true; }
    void TellExchanged() { DialogManager::ShowTips("兑换成功"), Ask(); }
    void ShowDetails(const Treasure_DataProperty& row, Treasure& line) override
    {
        const auto* owned = Owned(row);
        const auto holder = owned ? CityManage::Instance().GetCardItem(owned->id) : nullptr;
        line.S_Button.SetActive(!owned);
        line.S_NeedText->SetText(
            holder ? ZCText::translate("持有者:") +
                         ZCText::translate(Swipe_CardAsset::Instance().GetProperty(holder->proid).name)
            : owned ? ZCText::translate("已兑换")
                    : ZCText::translate("需要探索值:") + std::to_string(row.needval));
    }
    void Choose(int32_t treasureId) override { ZCommonFunction::Send(C2F_ExchangeTreasures{.proId = treasureId}); }
};
PANEL(TreasuerConversionPanel)

/// Picks a treasure that no card holds. Argument: a TreasuerData.
class AwardTreasuerPanel final : public TreasureListPanel
{
    bool OnInit(const Args& args) override { return mData = args.Get<TreasuerData>(0), true; }
    bool Lists(const Treasure_DataProperty& row) const override { return Owned(row) && Owned(row)->id == 0; }
    void Choose(int32_t treasureId) override { mData.mAction(treasureId), CloseMySelf(); }

    TreasuerData mData;
};
PANEL(AwardTreasuerPanel)

/// What a treasure gives. Argument: its row.
class TreasuerInfoPanel final : public HotfixComponent
{
    Control<ItemCell> F_HeadImage{this, "F_HeadImage"};
    PageOf<FactList> F_StateGameObject{this, "F_StateGameObject"};

    bool OnInit(const Args& args) override { return proid = args.Get<int32_t>(0), true; }
    bool AddAction() override
    {
        const auto& row = Treasure_DataAsset::Instance().GetProperty(proid);
        std::vector<FactList::Fact> facts{{"名字", ZCText::translate(row.name)},
                                          {"种类", ZCText::translate(ZCommonFunction::GetTreasuerTypeName(row.type))}};
        for (const attval_Data& gift : row.attval) // 36 to 67 are tactics, which have no amount
            facts.push_back({DB_ATTSCOREAsset::Instance().GetProperty(gift.id).S32_ATTNAME,
                             gift.id >= 36 && gift.id <= 67 ? "" : fmt::format("+{}", gift.num)});
        F_HeadImage->ShowPicture(CardFace::TreasurePicture(proid));
        F_StateGameObject->Show(std::move(facts));
        return true;
    }

    int32_t proid = 0;
};
PANEL(TreasuerInfoPanel)
