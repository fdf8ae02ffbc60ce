/*
 * Lists the goods of which the player holds enough for a sacrifice and carries out the one he
 * picks. AddAction gathers the offerings once, when the window opens, and the rows refer to them
 * by index. Sacrifice checks the waiting time and then sends gold and goods down separate paths.
 * Both end in Pray, which is reached only after payment and closes the window.
 */
#include "city/buildings/Price.h"
#include "city/economy/Seasons.h"
#include "common/DialogManager.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "config/tables/ShopTables.h"
#include "engine/controls/ZCText.h"
#include "framework/PlayerManager.h"
#include "framework/window/HotfixComponent.h"
#include "records/Amounts.h"
#include "records/saves/CityLife.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "save/RoleManager.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/feedback/EffectManager.h"
#include "ui/lists/List.h"
#include "windows/buildings/BuildingView.h"

using ZCommonFunction::TranslationString;

/// What the player can sacrifice for rain or snow.
class FeteItemPanel final : public HotfixComponent
{
    struct Offering final : Row
    {
        Control<ItemCell> S_Icon{this, "S_Icon"};
        Control<ZCommonBt> S_GoodsBtn{this, "S_GoodsBtn", &FeteItemPanel::Sacrifice};
    };
    List<Offering> F_item{this, "F_item", &FeteItemPanel::ShowOffering};
    Control<ZCText> F_NoText{this, "F_NoText"};

    bool AddAction() override
    {
        // Gold is listed from 1000 upwards, any other item from its own fate. With a fate of 5,
        // holding 4 leaves the item out.
        for (const itemProperty* item : itemAsset::Instance().GetFateList())
            if (Holdings::Free(item->ID32()) >= (item->ID32() == GoldItem ? 1000 : item->fate))
                offerings.push_back(item);
        F_NoText.SetActive(offerings.empty());
        F_item->Refurbish(static_cast<int32_t>(offerings.size()));
        return true;
    }
    void ShowOffering(int32_t index, Offering& row)
    {
        // The number on the cell is what the sacrifice costs, not what the player holds.
        row.S_Icon->ShowPicture(BuildingView::PictureOf(offerings[index]->ID32()))
            .SetCount(std::to_string(offerings[index]->fate));
        row.S_GoodsBtn->setName(TranslationString(offerings[index]->name));
    }
    void Sacrifice(int32_t index)
    {
        // An end time of 1030 against a present time of 1000 leaves 30 seconds to wait. At 0 or
        // below the sacrifice goes ahead.
        const int64_t wait = RoleManager::Instance().mDataSeason->weatherEndTime - ZCommonFunction::GetNetworkTime();
        if (wait > 0) return void(DialogManager::ShowTips("现在无法祭祀，还需要等待{0}秒", {wait}));
        const itemProperty& item = *offerings[index];
        item.ID32() == GoldItem ? OfferGold() : OfferGoods(item);
    }
    void OfferGold()
    {
        constexpr int32_t priceRow = 10010;
        // The price in gold comes from this table row and not from the item's fate. Without the
        // row nothing happens.
        const auto* price = use_goldAsset::Instance().Find(priceRow);
        if (!price) return;
        if (!HotManage::IsOpen()) return void(DialogManager::ShowTips(HotManage::closed));
        const int64_t city = CityManage::oldBarracksId;
        // If ConsumeGold returns false, there is no prayer and the window stays open.
        if (HotManage::Instance().ConsumeGold(city, price->gold, Purpose::Ordinary, Price::Paid{price->gold, city}))
            Pray();
    }
    void OfferGoods(const itemProperty& item)
    {
        // Checked again, since the list dates from the opening of the window and the stock may
        // have shrunk since.
        if (Holdings::Free(item.ID32()) < item.fate)
            return void(DialogManager::ShowTips("276", {TranslationString(item.name)}));
        RoleManager::Instance().MinusRoleResData(item.ID32(), item.fate);
        EffectManager::Instance().AddUIFlyQueue(item.ID32(), item.fate, true);
        Pray();
    }
    void Pray()
    {
        Seasons::Sacrifice();
        DialogManager::ShowTips("1214");
        // As the window closes, the list need not be gathered again after the payment.
        CloseMySelf();
    }

    // Row indices point into this, so its order must not change while the list is shown.
    std::vector<const itemProperty*> offerings;
};
PANEL(FeteItemPanel)
