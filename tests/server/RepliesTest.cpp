/*
 * Looks up the reply of each request that has a rule in MessageTable, for without a row there the
 * client can't take it.
 */
#include "net/dispatch/MessageRow.h"
#include "server/Rules.h"

#include <gtest/gtest.h>
#include <set>

// Rules without a request are passed over, and so are the replies named in rowless. ADD_FAILURE
// doesn't end the test, so one run names each reply that lacks its row.
TEST(RepliesTest, EachHasItsRow)
{
    // Whoever asked takes these himself, or there is nothing to do.
    // clang-format off
    const std::set<std::string_view> rowless = {
        "F2C_AutoBeginArtifice", "F2C_BeginFuWengHeCheng", "F2C_ChangeHeroSoldiertPos",
        "F2C_GMBanAccount", "F2C_GMFindOnLineUser", "F2C_GMSendSysRunNoticeMsg", "F2C_MGMaxLvCard",
        "F2C_MGMonthCard", "F2C_MGMonthHaoHuaCard", "F2C_MGShengJiEquip", "F2C_MovePlayerOutCity", "F2C_NoAdMonthCard",
        "F2C_OpenHighestGradePay", "F2C_ReadData", "F2C_SaveData", "F2C_SendCityWarEndData", "F2C_activity_mall",
        "G2C_SteamRecharge", "G2C_SteamRechargeQueryTxn"};
    // clang-format on
    for (const Server::Rule& rule : Server::AllRules())
        if (rule.request && !MessageTable::Has(*rule.request->reply) && !rowless.contains(rule.request->reply->name))
            ADD_FAILURE() << rule.request->reply->name << " has no row in a MessageTable: the client drops it";
}
