/*
 * Gives three replies about auction items a tip each, with no handler of their own here.
 */
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_AuctionItem.h"
#include "protocol/F2C_BuyAuctionItem.h"
#include "protocol/F2C_StopCellAuctionItem.h"

namespace
{
const MessageTable kMarketMessages = {
    Row<F2C_AuctionItem>().Tip("1892"),
    Row<F2C_BuyAuctionItem>().Tip("1296"),
    Row<F2C_StopCellAuctionItem>().Tip("1889"),
};
} // namespace
