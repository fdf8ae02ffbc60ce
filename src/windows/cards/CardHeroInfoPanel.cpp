#include "common/CodeNames.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "protocol/C2F_AwardTreasures.h"
#include "protocol/C2F_DischargeTreasures.h"
#include "protocol/C2F_LockWuJiangTreasure.h"
#include "records/online/CityManage.h"
#include "windows/cards/CardFace.h"
#include "windows/cards/CardTacticsPage.h"
#include "windows/heroes/FactList.h"

#include <fmt/format.h>

/// One card in full, and its treasures. Argument: the card.
class CardHeroInfoPanel final : public HotfixComponent
{
    PageOf<CardFace> F_WuJiangImage{this, "F_WuJiangImage"};
    Control<ZCText> F_DectText{this, "F_DectText"};
    PageOf<FactList> F_AttGameObject{this, "F_AttGameObject"}, F_StateGameObject{this, "F_StateGameObject"};
    Control<ItemGrid> F_Equip{this, "F_Equip", &CardHeroInfoPanel::PressSlot};
    PageOf<CardTacticsPage> F_Artwar{this, "F_Artwar"};
    Control<ZCommonBt> F_Explore{this, "F_Explore", &CardHeroInfoPanel::Explore};

    bool OnInit(const Args& args) override
    {
        mCardItem = args.Get<std::shared_ptr<CardItem>>(0);
        return mCardItem != nullptr;
    }
    bool AddAction() override
    {
        On("F2C_DischargeTreasures", &CardHeroInfoPanel::Refresh);
        On("F2C_AwardTreasures", &CardHeroInfoPanel::Refresh);
        On("F2C_LockWuJiangTreasure", &CardHeroInfoPanel::TellUnlocked);
        EachFrame(&CardHeroInfoPanel::Tick);
        F_DectText->SetKey(CardRow().describe);
        F_Artwar->Show(*mCardItem);
        Refresh();
        return true;
    }
    void TellUnlocked()
    {
        DialogManager::ShowTips("解锁成功");
        Refresh();
    }
    void Tick()
    {
        if (now != ZCommonFunction::GetNetworkTime()) ShowState();
    }
    const Swipe_CardProperty& CardRow() const { return Swipe_CardAsset::Instance().GetProperty(mCardItem->proid); }

    /// A new connection brings new records, also of the cards that heroes carry.
    void FindCard()
    {
        const CityManage& city = CityManage::Instance();
        if (const auto held = city.GetCardItem(mCardItem->id)) mCardItem = held;
        for (const auto& hero : city.mHeroInfoList)
            if (const auto carried = hero->GetCardItem(mCardItem->id)) mCardItem = carried;
    }
    void Refresh()
    {
        if (IsOwn()) FindCard();
        F_WuJiangImage->Show(mCardItem.get());
        ShowAttributes();
        ShowState();
        ShowSlots();
    }
    void ShowAttributes()
    {
        const CardItem& card = *mCardItem;
        const Swipe_CardProperty& row = CardRow();
        const auto above = [](int32_t value, int32_t base)
        { return value > base ? fmt::format("{}({}+{})", value, base, value - base) : std::to_string(value); };
        F_AttGameObject->Show({{"统率", above(card.command, row.command)},
                               {"武力", above(card.force, row.force)},
                               {"智力", above(card.intelligence, row.intelligence)},
                               {"政治", above(card.politics, row.politics)},
                               {"性格", ZCText::translate(ZCommonFunction::GetDispositionName(row.disposition))},
                               {.name = "忠诚度", .value = std::to_string(card.loyal), .hint = HeroRules::onLoyalty}});
    }
    void ShowState()
    {
        const CardItem& card = *mCardItem;
        const bool isCaptured = card.state == HeroRules::Captured;
        const char* duty = isCaptured ? "被捕中" : card.state == HeroRules::Exploring ? "探索中" : "待命中";
        now = ZCommonFunction::GetNetworkTime();
        F_StateGameObject->Show({{"健康", ZCText::translate(card.woundEndTime < 1 ? "良" : "伤病")},
                                 {"康复时间", TimeUntil(card.woundEndTime)},
                                 {"1959", ZCText::translate(duty)},
                                 {isCaptured ? "释放时间" : "返回时间", TimeUntil(card.arrestEndTime)}});
    }
    std::string TimeUntil(int64_t end) const
    {
        if (end < 1) return "--:--:--:--";
        return end < now ? "" : ZCommonFunction::GetTimeString(end - now, 4);
    }
    void ShowSlots()
    {
        constexpr size_t slots = 5;
        F_Equip->SetCount(slots);
        for (size_t i = 0; i < slots; ++i)
        {
            if (i < mCardItem->equips.size())
                F_Equip->Cell(i).ShowPicture(CardFace::TreasurePicture(mCardItem->equips[i]));
            else if (!IsOwn())
                continue;
            else if (IsOpen(static_cast<int32_t>(i)))
                F_Equip->Cell(i).Offer();
            else
                F_Equip->Cell(i).ShowPicture("UI2/Folder/487_PetNoOpen");
        }
    }

    /// Another player's can only be looked at.
    bool IsOwn() const
    {
        const auto& other = CityManage::Instance().OtherHeroInfo;
        return !other || other->GetCardItem(mCardItem->id) != mCardItem;
    }
    bool IsOpen(int32_t slot) const { return slot < std::max(3, mCardItem->equipPosNum); }
    void PressSlot(int32_t slot)
    {
        if (!IsOwn()) return Words::Tip("这是别人的英雄。");
        if (!IsOpen(slot))
            return AskWhether(
                this, Words::Say("花费{0}点券解锁一个宝物槽位吗，解锁后可再装备一件宝物。", {HeroRules::placePrice}),
                C2F_LockWuJiangTreasure{.id = mCardItem->id}, {.ava = HeroRules::placePrice});
        const auto act = [=, this](int32_t entry, ZCommonBt&) { entry == 0 ? Award(slot) : TakeBack(slot); };
        BarItemBtn::Ask(this,
                        {.mAction = act, .TextList = {ZCText::translate("装备宝物"), ZCText::translate("卸下宝物")}});
    }
    void Award(int32_t slot)
    {
        const auto send = [id = mCardItem->id, slot](int32_t treasure)
        { ZCommonFunction::Send(C2F_AwardTreasures{.id = id, .proId = treasure, .index = slot}); };
        OpenOver("UIPanel/QPH/AwardTreasuerPanel", {TreasuerData{send}});
    }
    void TakeBack(int32_t slot) { ZCommonFunction::Send(C2F_DischargeTreasures{.id = mCardItem->id, .pos = slot}); }
    void Explore() { SceneManager::Instance().ShowWindos("UIPanel/QPH/ExploreTreasuerPanel", WT_Back); }

    std::shared_ptr<CardItem> mCardItem;
    int64_t now = 0; // the second that the countdowns show
};
PANEL(CardHeroInfoPanel)
