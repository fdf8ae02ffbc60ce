/*
 * Lists goods from the player's bag and sends the chosen kind to a neighbour by envoy. The bag is
 * filtered into goods once, when the window fills, and both drawing and choosing look an item up
 * there by its row index. A choice passes several checks and a question to the player; only a yes
 * sends the envoy and redraws the rows.
 */
#include "city/neighbours/Diplomacy.h"
#include "common/Sprites.h"
#include "config/tables/ItemTables.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "windows/shops/Offers.h"

/// Which goods a neighbour gets as a gift. Takes its id and a title.
class GiveGiftPanel final : public HotfixComponent
{
    struct Goods final : Row
    {
        Control<ZCImage> S_Icon{this, "S_Icon"};
        Control<ZCommonBt> S_GoodsBtn{this, "S_GoodsBtn", &GiveGiftPanel::Choose};
    };

    Control<ZCText> F_TypeText{this, "F_TypeText"};
    List<Goods> F_item{this, "F_item", &GiveGiftPanel::ShowGoods};

    // Both ends count: 10009 and 10013 are kept out of the list, while 10008 and 10014 may be in
    // it.
    static bool IsMeal(int32_t itemId) { return itemId >= 10009 && itemId <= 10013; }
    static std::string NameOf(int32_t itemId) { return Offers::Say(itemAsset::Instance().GetProperty(itemId).name); }

    bool OnInit(const Args& args) override
    {
        cityId = args.Get<int32_t>(0, 0);
        title = args.Get<std::string>(1, "");
        if (!Neighbour::Find(cityId)) return GiveUp();
        return true;
    }
    bool AddAction() override
    {
        // A stack of 0 passes the test too. Ids without a row in the item table are left out,
        // since the name and picture of each row are looked up by id.
        for (const DataBag::BagItem& item : RoleManager::Instance().mDataBag->Bags)
            if (!IsMeal(item.id) && item.num >= 0 && itemAsset::Instance().Find(item.id)) goods.push_back(item.id);
        F_TypeText->SetText(title);
        F_item->Refurbish(static_cast<int32_t>(goods.size()));
        return true;
    }
    void ShowGoods(int32_t index, Goods& row)
    {
        ZCommonFunction::SwitchSprite(*row.S_Icon, Offers::PictureOfGoods(goods[index]));
        // Being needed only adds a mark to the name; it changes neither the order of the rows nor
        // what can be chosen.
        const bool isNeeded = std::ranges::count(Neighbour::Find(cityId).value().row.need_goods, goods[index]) > 0;
        const std::string name = NameOf(goods[index]);
        // The label ends with the number held over the size of one gift, read from the bag each
        // time the row is drawn.
        row.S_GoodsBtn->setName(fmt::format("{}  {}/{}", isNeeded ? Offers::Say("{0}（急需）", {name}) : name,
                                            RoleManager::Instance().mDataBag.GetItemNumble(goods[index]),
                                            Envoys::giftSize));
    }

    void Choose(int32_t index)
    {
        using namespace Diplomacy;
        const int32_t itemId = goods[index];
        // The checks end at the first that fails: enough goods, then room for another envoy, then
        // the price. The player so meets one obstacle at a time.
        if (!Envoys::HasGift(itemId)) return;
        if (!Envoys::HasRoom(Envoys::Errand::Gift, cityId)) return Offers::Tip("275");
        if (Stops(AgainstPaying(GiftPrice))) return;
        const std::string city = Neighbour::Find(cityId).value().Name();
        HintData::Ask(this,
                      {.hint = Offers::Say("273"),
                       .describe = Offers::Say("274", {city, NameOf(itemId), GoldFor(GiftPrice), Envoys::giftSize}),
                       .mConfirm = [this, itemId]
                       {
                           // The answer comes after Choose has returned, so the item id is held by
                           // value. The list of goods stays as it was; the redraw only brings the
                           // counts up to date.
                           SendEnvoy(Envoys::Errand::Gift, cityId, itemId);
                           F_item->Refurbish(static_cast<int32_t>(goods.size()));
                       }});
    }

    int32_t cityId = 0;
    std::string title;
    std::vector<int32_t> goods;
};
PANEL(GiveGiftPanel)
