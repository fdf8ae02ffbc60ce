#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_FindDayUserPayList.h"
#include "protocol/F2C_FindRegisterList.h"
#include "protocol/F2C_FindUnionInfo.h"
#include "protocol/F2C_FindUserPayDayList.h"
#include "protocol/F2C_FindUserPayInfo.h"
#include "protocol/F2C_FirstCompensationPay.h"
#include "protocol/F2C_GiveUnionPay.h"
#include "protocol/F2C_GiveUserPay.h"
#include "protocol/F2C_GMAdCountUser.h"
#include "protocol/F2C_GMChangeUserData.h"
#include "protocol/F2C_GMMailSendMsgToUser.h"
#include "protocol/F2C_ImpowerUserPay.h"
#include "protocol/F2C_MGPlayerInfo.h"
#include "protocol/F2C_MonthEarningsData.h"
#include "protocol/F2C_OneseUserPayQQList.h"
#include "protocol/F2C_OpenVipLVPay.h"
#include "protocol/F2C_PlayerTopUp.h"
#include "protocol/F2C_RemoveImpowerUserPay.h"

namespace
{
// The consoles keep nothing: they read the replies from the events.
// clang-format off
const MessageTable kConsoleMessages = {
    //                            log text                    tip     event
    Row<F2C_GMAdCountUser>       ("MG查询30天广告数"),
    Row<F2C_MGPlayerInfo>        ("查询玩家信息"),
    Row<F2C_PlayerTopUp>         ("给玩家充值"),
    Row<F2C_GMMailSendMsgToUser> ("MG邮件发送含奖品").Tip("1890"),
    Row<F2C_GMChangeUserData>    ("更改玩家数据").Tip("成功"),
    Row<F2C_ImpowerUserPay>      ("授权代理人"),
    Row<F2C_FindUserPayInfo>     ("查询玩家充值信息"),
    Row<F2C_GiveUserPay>         ("授权代理人"),
    Row<F2C_FindDayUserPayList>  ("查询当天总充值的玩家列表"),
    Row<F2C_MonthEarningsData>   ("查询当月总充值"),
    Row<F2C_RemoveImpowerUserPay>("解除授权"),
    Row<F2C_FindUserPayDayList>  ("查询当天总充值的玩家列表"),
    Row<F2C_OneseUserPayQQList>  ("代理列表"),
    Row<F2C_FindUnionInfo>       ("公会点数交易"),
    Row<F2C_GiveUnionPay>        ("公会代理充值"),
    Row<F2C_FindRegisterList>    ("查询当天注册玩家列表"),
    Row<F2C_FirstCompensationPay>("补偿首充168"),
    Row<F2C_OpenVipLVPay>        ("开通VIP"),
};
// clang-format on
} // namespace
