/*
 * Two panels over the player's stock. MainBagPanel copies the bag into goods, draws one cell per
 * kind and compares what is held with the warehouse room; it does so again at each mill event.
 * FeteItemPanel gathers into offerings the items the player holds enough of, and a press on a row
 * first checks the waiting time, then takes the payment, and only then lets Seasons act. In both,
 * a row's index is an index into the panel's own vector, so the vector must be filled before its
 * list is.
 */
#include "city/buildings/Price.h"
#include "city/economy/Seasons.h"
#include "common/Colours.h"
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
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "ui/blocks/ItemCell.h"
#include "ui/controls/ZCommonBt.h"
#include "ui/feedback/EffectManager.h"
#include "ui/lists/List.h"
#include "windows/buildings/BuildingView.h"

using ZCommonFunction::TranslationString;

namespace
{
/// A row for some of the city's goods.
struct GoodsRow final : Row
{
    Control<ItemCell> S_Image{this, "S_Image"};
    Control<ZCText> S_Name{this, "S_Name"};
};
} // namespace

/// The goods that the city has, and how much room there is for them.
class MainBagPanel final : public HotfixComponent
{
    ScrollList<GoodsRow> F_ScrollView{this, "F_ScrollView", &MainBagPanel::ShowGoods};
    Control<ZCText> F_SpaceText{this, "F_SpaceText"};
    Control<ZCText> F_NoText{this, "F_NoText"};
    Control<SceneObject> F_HintMaxText{this, "F_HintMaxText"};

    bool AddResEvent() override
    {
        // Food from a mill goes into the same stock, so the whole panel is drawn anew when it
        // arrives.
        On("MillYeildFood", &MainBagPanel::SetValue);
        return true;
    }
    bool AddAction() override
    {
        SetValue();
        return true;
    }
    void SetValue()
    {
        RoleManager& role = RoleManager::Instance();
        // This is a copy, so dropping entries below leaves the player's bag as it is.
        goods = role.mDataBag->Bags;
        // Entries with nothing left would otherwise take up cells and keep F_NoText hidden for an
        // empty bag.
        std::erase_if(goods, [](const DataBag::BagItem& some) { return some.num <= 0; });
        // The text turns red and the hint appears only above the limit: 100/100 stays plain,
        // 101/100 is red.
        const int32_t used = role.mDataBag.GetAllItemNumble(), room = role.mHaveHouserInfo.GetWarehouseWorkingCount();
        const std::string space = fmt::format("{}/{}", used, room);
        F_SpaceText->SetText(TranslationString("196") + ":" +
                             (used > room ? ZCommonFunction::ToColor(space, "red") : space));
        F_HintMaxText.SetActive(used > room);
        F_NoText.SetActive(goods.empty());
        // The key is set even while the text is hidden. It differs for a city with no warehouse at
        // all and one that just has no goods.
        F_NoText->SetKey(role.mHaveHouserInfo.mWarehouses->empty() ? "197" : "198");
        // The count comes last because ShowGoods reads goods by index.
        F_ScrollView->SetGroup(7).SetCount(static_cast<int32_t>(goods.size()));
    }
    void ShowGoods(int32_t index, GoodsRow& row)
    {
        row.S_Image->ShowPicture(BuildingView::PictureOf(goods[index].id)).SetCount(std::to_string(goods[index].num));
        row.S_Name->SetKey(itemAsset::Instance().GetProperty(goods[index].id).name);
    }

    // Rebuilt by each SetValue. The rows refer to it by position, so it must not change without a
    // new count for the list.
    std::vector<DataBag::BagItem> goods;
};
PANEL(MainBagPanel)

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
        // Gold is listed from 1000 up, any other item from its own fate. With a fate of 50, an
        // item is left out at 49 held and listed at 50.
        for (const itemProperty* item : itemAsset::Instance().GetFateList())
            if (Holdings::Of(item->ID32()) >= (item->ID32() == GoldItem ? 1000 : item->fate)) offerings.push_back(item);
        F_NoText.SetActive(offerings.empty());
        F_item->Refurbish(static_cast<int32_t>(offerings.size()));
        return true;
    }
    void ShowOffering(int32_t index, Offering& row)
    {
        row.S_Icon->ShowPicture(BuildingView::PictureOf(offerings[index]->ID32()))
            .SetCount(std::to_string(offerings[index]->fate));
        row.S_GoodsBtn->setName(TranslationString(offerings[index]->name));
    }
    void Sacrifice(int32_t index)
    {
        // With weatherEndTime at 1000 and the clock at 940, 60 is left and the press is refused
        // with that number in the tip. At zero or below the sacrifice goes on.
        const int64_t wait = RoleManager::Instance().mDataSeason->weatherEndTime - ZCommonFunction::GetNetworkTime();
        if (wait > 0) return void(DialogManager::ShowTips("现在无法祭祀，还需要等待{0}秒", {wait}));
        // Payment comes before the effect: a false from either helper ends the press with the
        // weather untouched and the panel still open. The helpers show their own tips about what
        // is short.
        if (!(offerings[index]->ID32() == GoldItem ? PayGold() : PayGoods(*offerings[index]))) return;
        Seasons::Sacrifice();
        DialogManager::ShowTips("1214");
        CloseMySelf();
    }
    static bool PayGold()
    {
        constexpr int32_t priceRow = 10010;
        // The price comes from the table by its row; without that row nothing is sent and the
        // sacrifice stops silently.
        const auto* price = use_goldAsset::Instance().Find(priceRow);
        if (!price) return false;
        if (Price::GoldLeft() < price->gold) return DialogManager::ShowTips("142"), false;
        // The event carries the price row, not an amount.
        PlayerManager::Send("GoldChangeEvent", {priceRow, false});
        return true;
    }
    static bool PayGoods(const itemProperty& item)
    {
        // The stock is checked again here because it may have shrunk since AddAction built the
        // list.
        if (Holdings::Of(item.ID32()) < item.fate)
            return DialogManager::ShowTips("276", {TranslationString(item.name)}), false;
        RoleManager::Instance().MinusRoleResData(item.ID32(), item.fate);
        EffectManager::Instance().AddUIFlyQueue(item.ID32(), item.fate, true);
        return true;
    }

    // The items belong to the item table; the panel holds only pointers to them.
    std::vector<const itemProperty*> offerings;
};
PANEL(FeteItemPanel)
