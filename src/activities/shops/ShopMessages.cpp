/*
 * Applies the replies about the shop and the cards to the player's game, through two message
 * tables. A purchase brings only tips and an event; the goods reach the city when the reply to
 * their use comes. Card replies just set flags in the user data.
 */
#include "activities/shops/Welfare.h"
#include "config/tables/ShopTables.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_SteamGetReport.h"
#include "protocol/F2C_month_card_buy.h"
#include "protocol/F2C_OpenMonthCard.h"
#include "protocol/F2C_Season_card_buy.h"
#include "protocol/F2C_ShopBuyItem.h"
#include "protocol/F2C_ShopGiveItem.h"
#include "protocol/F2C_UseShopCommodity.h"
#include "protocol/F2C_Yaer_card_buy.h"
#include "protocol/M2C_ShopCommodityList.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "trade/ShopCommodities.h"

namespace
{
// The three cards share the flag isMonth, so it doesn't tell which of them was bought.
template <class Reply>
void OnCard(CityManage& city, const Reply&)
{
    city.mUserData.isMonth = true;
}

void OnCommodities(CityManage& city, const M2C_ShopCommodityList& msg) { city.mShopCommodityList = msg; }
/// What he uses comes into the city. Mere purchases lie in the shop until then.
void OnCommodityUsed(RoleManager& roles, const F2C_UseShopCommodity& used)
{
    constexpr int32_t goods = 1;
    const ShopDataProperty* row = ShopDataAsset::Instance().Find(used.itemId);
    // The row is tested for null before its type is read. Other types of goods, and the
    // provisions, bring nothing here.
    if (used.state == 0 || !row || row->type != goods || row->item_id == ShopCommodities::provisions) return;
    // Units used times the size of the row: 3 of a row with numble 500 give 1500.
    const int32_t amount = used.num * row->numble;
    if (row->item_id == GoldItem) // asked for at once: the game may be quit in this frame
        return void(HotManage::Instance().AddGold(0, amount, Purpose::Ordinary));
    // Gold has left by now, so it reaches neither this call nor the archive list.
    roles.SetRoleResData(row->item_id, amount);
    roles.mArchiveDataList.Give(row->item_id, -amount);
}

void OnOfferBought(CityManage& city, const F2C_OpenMonthCard& msg)
{
    // State 1 is offers[0] and state 10 is offers[9]; 0 or 11 would read outside the array, so
    // they set nothing.
    if (msg.state >= 1 && msg.state <= std::ssize(Welfare::offers))
        city.mUserData.*Welfare::offers[msg.state - 1] = true;
}

const MessageTable kShopMessages = {
    Row<F2C_ShopBuyItem>().Tip("1296").Raises("F2C_ShopGiveItem"),
    Row<F2C_ShopGiveItem>().Tip("1882"),
    Row<M2C_ShopCommodityList>(OnCommodities),
    Row<F2C_UseShopCommodity>(OnCommodityUsed),
    Row<C2F_SteamGetReport>(), // its log line is empty
};

const MessageTable kCardMessages = {
    Row<F2C_Yaer_card_buy>(OnCard<F2C_Yaer_card_buy>),
    Row<F2C_Season_card_buy>(OnCard<F2C_Season_card_buy>),
    Row<F2C_month_card_buy>(OnCard<F2C_month_card_buy>),
    Row<F2C_OpenMonthCard>(OnOfferBought),
};
} // namespace
