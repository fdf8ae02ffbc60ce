#include "activities/shops/Welfare.h"
#include "config/tables/ShopTables.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_SteamGetReport.h"
#include "protocol/F2C_activity_mall_status_resp.h"
#include "protocol/F2C_FirstTopUpInfo.h"
#include "protocol/F2C_GetAdTimerAward.h"
#include "protocol/F2C_GetFirstTopUpInfo.h"
#include "protocol/F2C_GetGiftPackAward.h"
#include "protocol/F2C_GetNoAdMonthCardItem.h"
#include "protocol/F2C_GetVipItem.h"
#include "protocol/F2C_HaoHua_card_get.h"
#include "protocol/F2C_HaoHua_card_info_resp.h"
#include "protocol/F2C_month_card_buy.h"
#include "protocol/F2C_month_card_get.h"
#include "protocol/F2C_month_card_info_resp.h"
#include "protocol/F2C_NoAdMonthCardCount.h"
#include "protocol/F2C_OpenMonthCard.h"
#include "protocol/F2C_OpenNoAdMonthCardItem.h"
#include "protocol/F2C_Season_card_buy.h"
#include "protocol/F2C_Season_card_get.h"
#include "protocol/F2C_Season_card_info_resp.h"
#include "protocol/F2C_SeeNoAdMonthCardItem.h"
#include "protocol/F2C_SetRoleResData.h"
#include "protocol/F2C_ShopBuyItem.h"
#include "protocol/F2C_ShopGiveItem.h"
#include "protocol/F2C_Shopping_mall.h"
#include "protocol/F2C_UseShopCommodity.h"
#include "protocol/F2C_VipItemData.h"
#include "protocol/F2C_Yaer_card_buy.h"
#include "protocol/F2C_Yaer_card_get.h"
#include "protocol/F2C_Yaer_card_info_resp.h"
#include "protocol/M2C_ShopCommodityList.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "save/HotManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "trade/ShopCommodities.h"

namespace
{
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
    if (used.state == 0 || !row || row->type != goods || row->item_id == ShopCommodities::provisions) return;
    const int32_t amount = used.num * row->numble;
    if (row->item_id == GoldItem) // asked for at once: the game may be quit in this frame
        HotManage::Instance().AddGold(0, amount, Purpose::Ordinary);
    else
        roles.SetRoleResData(row->item_id, amount), roles.mArchiveDataList.Give(row->item_id, -amount);
}

void OnOfferBought(CityManage& city, const F2C_OpenMonthCard& msg)
{
    if (msg.state >= 1 && msg.state <= std::ssize(Welfare::offers))
        city.mUserData.*Welfare::offers[msg.state - 1] = true;
}

// clang-format off
const MessageTable kShopMessages = {
    Row<F2C_Shopping_mall>            ("商城"),
    Row<F2C_ShopBuyItem>              ("请求购买商品").Tip("1296").Raises("F2C_ShopGiveItem"),
    Row<F2C_ShopGiveItem>             ("请求赠送商品").Tip("1882"),
    Row<M2C_ShopCommodityList>        ("商店里的已有的物品", OnCommodities),
    Row<F2C_UseShopCommodity>         ("商店里使用商品", OnCommodityUsed),
    Row<F2C_SetRoleResData>           ("写入商店资源"),
    Row<F2C_activity_mall_status_resp>("购买活动资源"),
    Row<F2C_VipItemData>              ("领取VIP奖励"),
    Row<F2C_GetVipItem>               ("领取VIP奖励"),
    Row<F2C_FirstTopUpInfo>           ("首充"),
    Row<F2C_GetFirstTopUpInfo>        ("领取首充"),
    Row<F2C_GetAdTimerAward>          ("观看广告获得奖励"),
    Row<F2C_GetGiftPackAward>         ("获得礼包码奖励"),
    Row<C2F_SteamGetReport>           (""),
};
// clang-format on

// clang-format off
const MessageTable kCardMessages = {
    Row<F2C_Yaer_card_info_resp>  ("年卡"),
    Row<F2C_Season_card_info_resp>("季卡"),
    Row<F2C_month_card_info_resp> ("月卡"),
    Row<F2C_HaoHua_card_info_resp>("豪华月卡"),
    Row<F2C_Yaer_card_buy>        ("购买年卡", OnCard<F2C_Yaer_card_buy>),
    Row<F2C_Season_card_buy>      ("购买季卡", OnCard<F2C_Season_card_buy>),
    Row<F2C_month_card_buy>       ("购买月卡", OnCard<F2C_month_card_buy>),
    Row<F2C_Yaer_card_get>        ("领取年卡"),
    Row<F2C_Season_card_get>      ("领取季卡"),
    Row<F2C_month_card_get>       ("领取月卡"),
    Row<F2C_HaoHua_card_get>      ("领取豪华月卡"),
    Row<F2C_OpenMonthCard>        ("开通月卡", OnOfferBought),
    Row<F2C_NoAdMonthCardCount>   ("免看视频次数"),
    Row<F2C_GetNoAdMonthCardItem> ("免看视频次数"),
    Row<F2C_OpenNoAdMonthCardItem>("免看视频次数"),
    Row<F2C_SeeNoAdMonthCardItem> ("免看视频次数"),
};
// clang-format on
} // namespace
