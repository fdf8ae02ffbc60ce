/*
 * Checks on the server alone, with no windows, who may do what: a chief whose rank is set by hand,
 * an agent who gets his right through a request, and a player without any. The guests send
 * requests and the tests compare replies and profiles, and Skip moves the clock on where a month,
 * a code or a ban has to run out.
 */
#include "protocol/C2F_GetGiftPackAward.h"
#include "protocol/C2F_GiveUserPay.h"
#include "protocol/C2F_GMBanAccount.h"
#include "protocol/C2F_ImpowerUserPay.h"
#include "protocol/C2F_MGMonthCard.h"
#include "protocol/C2F_MonthEarningsData.h"
#include "protocol/C2F_OpenVipLVPay.h"
#include "protocol/C2F_RemoveImpowerUserPay.h"
#include "protocol/C2G_AddGold.h"
#include "protocol/C2M_ActivationCode.h"
#include "records/Purpose.h"
#include "tests/server/ServerFixture.h"

#include <gmock/gmock.h>

namespace Server
{
class OperatorTest : public ServerFixture
{
protected:
    OperatorTest()
    {
        // The guests are members and so have joined by the time this runs.
        Do([&] { chief.Player().profile->eGM = 4; });
    }

    Guest& chief = Join("包拯");
    Guest& agent = Join("王安");
    Guest& player = Join("李四");
};

TEST_F(OperatorTest, EachRequestNeedsItsRight)
{
    chief.Ask(C2F_ImpowerUserPay{.uid = agent.Player().id, .qQ = "7"});
    const auto isRefused = [](Guest& guest, const char* name)
    {
        // The request is empty apart from its type, so it may fail for other reasons too. Just the
        // text about the missing right counts as a refusal.
        const SharedMessage reply = guest.Ask(SharedMessage(*FindMessageType(name)));
        return reply.Type().Find(92)->In<std::string>(reply.Data()) == "没有权限"; // the envelope's message
    };

    for (const char* name : {"C2F_GiveUserPay", "C2F_FindUserPayInfo", "C2F_GiveUnionPay", "C2F_FindUnionInfo",
                             "C2F_OpenHighestGradePay", "C2F_MonthEarningsData", "C2F_FindDayUserPayList"})
    {
        EXPECT_TRUE(isRefused(player, name)) << name;
        EXPECT_FALSE(isRefused(agent, name)) << name;
    }
    for (const char* name :
         {"C2G_GetPlayerOnLineNumble", "C2F_MGPlayerInfo",       "C2F_GMChangeUserData",   "C2F_MGShengJiEquip",
          "C2F_NoAdMonthCard",         "C2F_MGMonthCard",        "C2F_MGMonthHaoHuaCard",  "C2F_MGMaxLvCard",
          "C2G_ResetCsvDataManager",   "C2F_PlayerTopUp",        "C2F_GMFindOnLineUser",   "C2F_GMMailSendMsgToUser",
          "C2F_GMSendSysRunNoticeMsg", "C2F_GMAdCountUser",      "C2M_ActivationCode",     "C2F_GMBanAccount",
          "C2F_FirstCompensationPay",  "C2F_OpenVipLVPay",       "C2F_OneseUserPayQQList", "C2F_ImpowerUserPay",
          "C2F_RemoveImpowerUserPay",  "C2F_FindUserPayDayList", "C2F_FindRegisterList"})
    {
        EXPECT_TRUE(isRefused(player, name)) << name;
        EXPECT_TRUE(isRefused(agent, name)) << name;
        EXPECT_FALSE(isRefused(chief, name)) << name;
    }
}

TEST_F(OperatorTest, AnAgentCreditsAndSeesOnlyHisOwnEarnings)
{
    const C2F_GiveUserPay credit{.uid = player.Player().id, .money = 30};
    chief.Ask(C2F_ImpowerUserPay{.uid = agent.Player().id, .qQ = "7"});
    EXPECT_GT(agent.Player().profile->eGM, 0); // or the login window wouldn't show him the way to his console
    agent.Ask(credit);
    // Two credits of 30 make 60 for the player. The agent's earnings show his own 30, the chief's
    // show both.
    chief.Ask(credit);
    EXPECT_EQ(player.Player().profile->remainingSum, 60);
    EXPECT_EQ(agent.Ask(C2F_MonthEarningsData{}).currMonth, 30);
    EXPECT_EQ(chief.Ask(C2F_MonthEarningsData{}).currMonth, 60);
    EXPECT_NE(agent.Ask(C2F_OpenVipLVPay{.uid = credit.uid, .lv = 7}).error, 0);

    // No month is longer than 31 days, so the month of the credit is over and its 30 now stand
    // under lastMonth.
    Skip(31 * 24 * 3600);
    EXPECT_EQ(agent.Ask(C2F_MonthEarningsData{}).lastMonth, 30);
    // Taken back by the same qQ under which it was given, not by the agent's id.
    chief.Ask(C2F_RemoveImpowerUserPay{.qQ = "7"});
    EXPECT_NE(agent.Ask(credit).error, 0);
    EXPECT_EQ(agent.Player().profile->eGM, 0);
}

TEST_F(OperatorTest, ACodeCountsOnceWithinItsDaysAndCardsAreGranted)
{
    EXPECT_EQ(player.Ask(C2M_ActivationCode{.code = 2}).message, "没有权限");
    const std::string first = chief.Ask(C2M_ActivationCode{.code = 2, .day = 1}).key;
    // Kept unused until its one day is over: it fails after two days though nobody has cashed it,
    // while the first fails at once because it has been.
    const std::string second = chief.Ask(C2M_ActivationCode{.code = 2, .day = 1}).key;
    EXPECT_EQ(player.Ask(C2F_GetGiftPackAward{.key = first}).type, 2);
    EXPECT_EQ(agent.Ask(C2F_GetGiftPackAward{.key = first}).message, "礼包码无效");

    const C2F_MGMonthCard card{.uid = player.Player().id, .count = 1};
    EXPECT_EQ(player.Ask(card).message, "没有权限");
    chief.Ask(card);
    Skip(2 * 24 * 3600);
    EXPECT_TRUE(player.Player().profile->isMonth);
    EXPECT_EQ(agent.Ask(C2F_GetGiftPackAward{.key = second}).message, "礼包码无效");
}

TEST_F(OperatorTest, ABanHoldsAtOnceAndEndsByItself)
{
    chief.Ask(C2F_GMBanAccount{.uid = player.Player().id, .state = 1, .day = 2});
    EXPECT_EQ(player.Ask(C2G_AddGold{.gold = 1, .state = Purpose::Ordinary}).message, "账号已被封禁");
    // Exactly the length of the ban, so it must be over at the end of its second day and not after
    // it.
    Skip(2 * 24 * 3600);
    EXPECT_EQ(player.Ask(C2G_AddGold{.gold = 1, .state = Purpose::Ordinary}).error, 0);
}
} // namespace Server
