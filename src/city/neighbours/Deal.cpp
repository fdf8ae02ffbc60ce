/*
 * Trades goods for gold with a neighbour while the server's answer is still out. Import lowers the
 * city's stock first and asks for the gold; GoodsPaid then delivers, or puts the stock back.
 * Export moves the goods first and asks for the payment; GoodsSold has nothing left to do on
 * success and undoes the moves on a refusal. Both carry their own copy of the Deal and look up
 * city and post again when the answer comes, since either may be gone by then.
 */
#include "city/neighbours/Deal.h"

#include "city/neighbours/Neighbour.h"
#include "city/people/Porters.h"
#include "common/DialogManager.h"
#include "config/tables/ItemTables.h"
#include "framework/PlayerManager.h"
#include "save/Cargo.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace
{
auto PostOf(const Deal& deal) { return RoleManager::Instance().mHaveHouserInfo.mTradingPosts->Get(deal.postId); }

void TellOfChange() { PlayerManager::Send("GoodsTraded"); }

/// The city offers so many less from now on, or more.
void SetAside(const Deal& deal, int32_t num)
{
    const auto city = Neighbour::Find(deal.cityId);
    if (!city) return;
    int32_t& stock = city->data.sellItems[deal.itemId];
    stock = std::min(stock - num, Neighbour::dailyGoods); // a new day may have begun
    city->AddSaves();
}

/// The city has set them aside.
struct GoodsPaid
{
    Deal deal;

    MEMBERS(deal)
    static bool MayRepeat() { return true; }
    void Refused() const
    {
        SetAside(deal, -deal.num);
        TellOfChange();
    }
    void operator()() const
    {
        // SellItem takes the goods off the stock itself and reports the sale, so what was set
        // aside is given back first. Of 80, setting 30 aside leaves 50; this makes it 80 again,
        // and SellItem 50.
        SetAside(deal, -deal.num);
        RoleManager::Instance().SetRoleResData(deal.itemId, deal.num);
        if (const auto post = PostOf(deal)) Cargo(*post).MinusCargo(deal.itemId, deal.num);
        if (const auto city = Neighbour::Find(deal.cityId)) city->SellItem(deal.itemId, deal.num);
        DialogManager::ShowTips("233");
        Porters::FindPathToWarehouse(deal.postId, deal.itemId, deal.num);
        TellOfChange();
    }
};

/// They have left already.
struct GoodsSold
{
    Deal deal;
    int32_t stored = 0; // of them have found room in the post

    MEMBERS(deal, stored)
    void operator()() const {}
    void Refused() const
    {
        // All of num returns to the bag, but only the stored part leaves the post: of 50 sold with
        // room for 42, 50 come back here and 42 go there.
        RoleManager::Instance().SetResToBag(deal.itemId, deal.num);
        if (const auto post = PostOf(deal)) Cargo(*post).MinusCargo(deal.itemId, stored);
        TellOfChange();
        const auto city = Neighbour::Find(deal.cityId);
        if (!city || !city->data.buyItems.contains(deal.itemId)) return;
        // The count may have been reset to 0 since the sale, hence the floor.
        city->data.buyItems[deal.itemId] = std::max(0, city->GetBuyItemNumble(deal.itemId) - deal.num);
        city->AddSaves();
    }
};
} // namespace

int32_t Deal::Gold() const { return itemAsset::Instance().GetProperty(itemId).sell * num; }

void Deal::Import() const
{
    const auto city = Neighbour::Find(cityId);
    if (!city || city->GetSellItemNumble(itemId) < num) return;
    // Done before asking, so that a second order already sees the lowered stock. If ConsumeGold
    // returns false, the stock is put back here.
    SetAside(*this, num);
    if (!HotManage::Instance().ConsumeGold(0, Gold(), Purpose::Imports, GoodsPaid{*this}, {itemId, num}))
        SetAside(*this, -num);
    TellOfChange();
}

void Deal::Export() const
{
    RoleManager& roles = RoleManager::Instance();
    const auto post = PostOf(*this);
    const auto city = Neighbour::Find(cityId);
    if (!post || !city || Holdings::Free(itemId) < num) return;
    // Checked before anything moves, so there is nothing to undo.
    if (!HotManage::IsOpen()) return void(DialogManager::ShowTips("没有连接到服务器，货物没有卖出。"));

    roles.MinusResToBag(itemId, num);
    // PutInCargo returns what found no room: 8 left over of 50 make stored 42.
    const int32_t stored = num - Cargo(*post).PutInCargo(itemId, num);
    city->BuyItem(itemId, num);
    HotManage::Instance().AddGold(0, Gold(), Purpose::Exports, GoodsSold{*this, stored}, {itemId, num});
    PlayerManager::Send("PutInTradingPost");
    DialogManager::ShowTips("238");
    Porters::FindPathWarehouseToBuild(postId, itemId, num);
    TellOfChange();
}
