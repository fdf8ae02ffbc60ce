#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_AuctionInfo.h"
#include "protocol/F2C_AuctionItem.h"
#include "protocol/F2C_AuctionItemList.h"
#include "protocol/F2C_BuyAuctionItem.h"
#include "protocol/F2C_MyAuction.h"
#include "protocol/F2C_MyAuctionItemList.h"
#include "protocol/F2C_SearchAuctionItem.h"
#include "protocol/F2C_StopCellAuctionItem.h"
#include "protocol/R2C_AddMarketItemCount.h"
#include "protocol/R2C_AddMillItem.h"
#include "protocol/R2C_BuyMarketItem.h"
#include "protocol/R2C_CellMarketItem.h"
#include "protocol/R2C_MarketInfo.h"

namespace
{
// clang-format off
const MessageTable kMarketMessages = {
    Row<F2C_AuctionItemList>    ("拍卖物品列表"),
    Row<F2C_SearchAuctionItem>  ("搜索拍卖物品"),
    Row<F2C_MyAuctionItemList>  ("自己拍卖物品列表"),
    Row<F2C_AuctionItem>        ("拍卖物品").Tip("1892"),
    Row<F2C_BuyAuctionItem>     ("拍卖行购买物品").Tip("1296"),
    Row<F2C_StopCellAuctionItem>("拍卖行下架商品").Tip("1889"),
    Row<F2C_AuctionInfo>        ("竞拍数据"),
    Row<F2C_MyAuction>          ("竞拍数据"),

    Row<R2C_MarketInfo>         ("集市数据"),
    Row<R2C_CellMarketItem>     ("出售集市"),
    Row<R2C_BuyMarketItem>      ("购买集市"),
    Row<R2C_AddMarketItemCount> ("增加摊位集市"),
    Row<R2C_AddMillItem>        ("磨坊生产"),
};
// clang-format on
} // namespace
