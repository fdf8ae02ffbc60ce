/*
 * Sells goods and soldiers for union coins, with a tab for each type. A tab asks the server for
 * its wares, and the reply fills the rows, whose index later picks the ware to buy. A purchase
 * goes through AskHowMany, which limits the number by stock and coins, and then through Buy, which
 * for soldiers also compares the room in the houses. The coins are drawn on opening and again with
 * each list.
 */
#include "config/tables/BuildingTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/UnitTables.h"
#include "protocol/C2U_BuyUnionShopItems.h"
#include "protocol/C2U_UnionShopItems.h"
#include "protocol/UnionShopItem.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/TabRow.h"
#include "windows/union/UnionWindows.h"

namespace UnionWindows
{
/// Goods and soldiers for union coins.
class UnionShopPanel final : public HotfixComponent
{
    struct Ware final : Row
    {
        Control<ZCText> S_NameText{this, "S_NameText"}, S_PriceText{this, "S_PriceText"};
        Control<ItemCell> S_Button{this, "S_Button"};
        Control<ZCommonBt> S_BuyButton{this, "S_BuyButton", &UnionShopPanel::AskHowMany};
    };
    List<Ware> F_ItemObj{this, "F_ItemObj", &UnionShopPanel::ShowWare};
    Control<TabRow> F_MainBtnType{this, "F_MainBtnType", &UnionShopPanel::LoadMainBtn};
    Control<ZCText> F_OwnText{this, "F_OwnText"};
    Control<ZCommonBt> F_ExtQButton{this, "F_ExtQButton", &UnionShopPanel::Help};

    static constexpr int32_t equipment = 1, soldiers = 2; // types of goods
    static constexpr int32_t millet = 10006, salt = 10008;

    bool AddResEvent() override
    {
        On("U2C_BuyUnionShopItems", &UnionShopPanel::OnBought);
        return true;
    }
    bool AddAction() override
    {
        ShowCoins();
        LoadMainBtn();
        return true;
    }

    // Tabs count from 0 and types from 1, so the second tab, index 1, is type 2, the soldiers.
    int32_t Type() const { return F_MainBtnType->Index() + 1; }
    void LoadMainBtn() { ZCommonFunction::Send(C2U_UnionShopItems{.type = Type()}, this, &UnionShopPanel::ShowWares); }
    void ShowCoins()
    {
        // Without a union the text is left as it is.
        if (CityManage::Instance().mUnion) F_OwnText->SetText(Number(Union().ownMoney));
    }
    void ShowWares(const U2C_UnionShopItems& reply)
    {
        // Stored before the list is refilled, since ShowWare reads the wares by index.
        wares = reply.items;
        F_ItemObj->Refurbish(static_cast<int32_t>(wares.size()));
        ShowCoins();
    }
    void ShowWare(int32_t index, Ware& cell)
    {
        const ZModel::UnionShopItem& ware = wares[index];
        Type() == soldiers ? cell.S_Button->ShowSoldiers(ware.itemId, 0, 0, true) : cell.S_Button->Show(ware.itemId);
        cell.S_Button->SetCount(Number(ware.num));
        cell.S_NameText->SetText(NameOf(ware.itemId));
        cell.S_PriceText->SetText(ware.itemId == millet ? "0.2" : Number(ware.price));
    }
    std::string NameOf(int32_t id) const
    {
        // On the soldiers' tab the id belongs to the monster table, on the others to the item
        // table. Only equipment gets a colour and a level after its name.
        if (Type() == soldiers) return Say(DB_MONSTERDBAsset::Instance().GetProperty(id).S16_NAME);
        const DB_ITEMDBProperty& row = DB_ITEMDBAsset::Instance().GetProperty(id);
        if (Type() != equipment) return Say(row.S16_NAME);
        return ZCommonFunction::HeroQualityColor(Say(row.S16_NAME), row.N2_SOURCE) + " Lv." + Number(row.N2_RESERVED);
    }

    void AskHowMany(int32_t index)
    {
        if (!CityManage::Instance().mUnion) return;
        // A copy, and the type is captured as well: by the time the dialog answers, another tab
        // may have replaced the wares.
        const ZModel::UnionShopItem ware = wares[index];
        const int64_t price = ware.itemId == salt ? 300 : ware.price;
        // Whole pieces only: 130 coins at a price of 40 pay for 3. A price of 0 or less counts as
        // none affordable, which also avoids dividing by zero.
        const int64_t affordable = price > 0 ? Union().ownMoney / price : 0;
        // Stock is tested first, so a sold-out ware is named as the reason even to a player
        // without coins.
        if (ware.num < 1) return Tip("商品数量不足");
        if (affordable < 1) return Tip("您的公会币不足");
        // Offers the smaller of stock and purse: 5 in stock with coins for 3 gives 3. They are
        // compared in 64 bits, so a large purse isn't cut short beforehand.
        UseItemBarData::Ask(this, {.numble = static_cast<int32_t>(std::min<int64_t>(ware.num, affordable)),
                                   .mAction = [ware, type = Type()](int32_t count) { Buy(ware.itemId, type, count); }});
    }
    static void Buy(int32_t itemId, int32_t type, int32_t count)
    {
        if (type == soldiers)
        {
            // Ten soldiers of 2 people each need room for 20. A need below 1, as with a count of
            // 0, ends the purchase without a request.
            const int64_t need = PeopleIn(itemId, count);
            if (need < 1) return;
            if (PeopleCount() < need) return Tip("1948");
        }
        ZCommonFunction::Send(C2U_BuyUnionShopItems{.itemId = itemId, .type = type, .num = count});
    }
    void OnBought() { Tip("1296"); }

    static int64_t PeopleIn(int32_t soldierId, int64_t count)
    {
        // The count is already 64 bits wide when it is multiplied, so large troops don't overflow.
        return count * DB_MONSTERDBAsset::Instance().GetProperty(soldierId).people;
    }
    /// For whom the houses have room beside the soldiers.
    static int64_t PeopleCount()
    {
        // Starts with the room of all houses, then takes off the soldiers in the city and those
        // with heroes: 200 less 120 and 30 leaves 50. It can fall below 0, which Buy takes as too
        // little room.
        int64_t idlepeople = 0;
        RoleManager::Instance().mHaveHouserInfo.mHouses->Each(
            [&](const auto& house) { idlepeople += buildingAsset::Instance().GetProperty(house.build_id).get_people; });
        const CityManage& city = CityManage::Instance();
        for (const auto& troop : city.mSoldierList) idlepeople -= PeopleIn(troop->soldierId, troop->numble);
        for (const auto& hero : city.mHeroInfoList)
            for (const auto& troop : hero->Soldiers) idlepeople -= PeopleIn(troop->soldierId, troop->numble);
        return idlepeople;
    }

    void Help() { Explain(this, Say("2088"), Say("2135")); }

    std::vector<ZModel::UnionShopItem> wares;
};
PANEL(UnionShopPanel)
} // namespace UnionWindows
