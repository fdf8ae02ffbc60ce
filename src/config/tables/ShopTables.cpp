/*
 * Picks the shop rows to show and groups the mall rows by type as the tables are set up.
 */
#include "config/tables/ShopTables.h"

#include "config/TableList.h"

CSV_TABLE(ShopDataAsset)
ASSET_TABLE(shopAsset)
CSV_TABLE(SLGShopDataAsset)
CSV_TABLE(mallAsset)
ASSET_TABLE(recharge_avaAsset)
CSV_TABLE(VipDataAsset)
ASSET_TABLE(player_vipAsset)
CSV_TABLE(SigninDataAsset)
ASSET_TABLE(signinAsset)
ASSET_TABLE(use_goldAsset)
ASSET_TABLE(giftAsset)
ASSET_TABLE(new_welfareAsset)
CSV_TABLE(couponactivityAsset)
CSV_TABLE(couponauctionAsset)

void ShopDataAsset::InitData()
{
    mList = All([](const auto& row) { return row.is_show == 1; });
}

void mallAsset::InitData()
{
    // Within a type, the rows keep the order of ProList, and the pointers refer into it.
    for (const mallProperty& row : ProList) Dict[row.type].push_back(&row);
}
