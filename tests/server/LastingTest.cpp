/*
 * Checks answers that stay current: once a player has asked a question whose rule is lasting, the
 * server sends the reply again when its content changes. Most tests cause a change through a
 * request, through Do or by letting time pass with Skip, and then look at what has reached the
 * player unasked. The last one sends such answers to the whole game and watches that they open no
 * window and show no tip.
 */
#include "app/Driver.h"
#include "framework/window/WindowStack.h"
#include "net/LoginVersion.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_ApplyUnion.h"
#include "protocol/C2F_CreateUnion.h"
#include "protocol/C2F_FriendAppleDataList.h"
#include "protocol/C2F_GetSignEveryDay.h"
#include "protocol/C2F_SignEveryDayData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_Login.h"
#include "protocol/Json.h"
#include "server/rules/social/Mail.h"
#include "tests/LogLines.h"
#include "tests/server/ServerFixture.h"

#include <nlohmann/json.hpp>

#include <gmock/gmock.h>

namespace Server
{
namespace
{
/// As a window would ask, each that there is.
std::vector<std::pair<const Rule*, SharedMessage>> LastingQuestions()
{
    // Content for the questions that need some, by message name; other lasting ones go out with
    // default fields. It is JSON because the types are known only at run time here.
    static const std::map<std::string_view, const char*> fields = {
        {"C2F_MiracleInfo", R"({"cityId":1051})"},
        {"C2F_MassAttackMiracleHeros", R"({"cityId":1051})"},
        {"C2F_MassDefenseMiracleHeros", R"({"cityId":1051})"},
        {"C2F_PostHouse", R"({"proId":1007})"},
        {"C2F_SlgMailDatas", R"({"index":1})"},
        {"C2F_TradingSellItem", R"({"proId":1})"},
        {"C2U_UnionShopItems", R"({"type":1})"}};
    std::vector<std::pair<const Rule*, SharedMessage>> questions;
    // The end of the map stands both for a rule that isn't lasting and for one without content
    // here, so the second branch asks again. The result points into AllRules, which must outlive
    // it.
    for (const Rule& rule : AllRules())
        if (const auto own = rule.isLasting ? fields.find(rule.request->name) : fields.end(); own != fields.end())
            questions.emplace_back(&rule, FromJson(*rule.request, nlohmann::json::parse(own->second)));
        else if (rule.isLasting)
            questions.emplace_back(&rule, SharedMessage(*rule.request));
    return questions;
}
} // namespace

class LastingTest : public ServerFixture
{
protected:
    static constexpr double aDay = 24 * 3600;

    /// By itself, as when the line was cut.
    void LogInAgain(Guest& guest, const std::string& device)
    {
        // The negative rpcId marks a login that the game makes by itself. The key from this answer
        // is what the gate then accepts.
        const int64_t key = guest.Ask(C2R_Login{.device = device, .version = loginVersion, .rpcId = -1}).key;
        guest.Ask(C2G_LoginGate{.key = key});
    }
};

TEST_F(LastingTest, WhoHasAskedIsToldWhateverChangesTheAnswer)
{
    Guest& me = Join();
    // Asking is what signs him up: from here on, changes to these three answers are sent to him.
    me.Ask(C2F_SignEveryDayData{});
    me.Ask(C2F_SlgMailDatas{.index = 1});
    me.Ask(C2F_FriendAppleDataList{});

    me.TakeNames();
    me.Ask(C2F_GetSignEveryDay{});
    // The dollar sign demands that the renewed calendar comes last, so the reply to his own
    // request is never overtaken by it.
    EXPECT_THAT(me.TakeNames(), testing::ContainsRegex("F2C_GetSignEveryDay .*F2C_SignEveryDayData$"))
        << "behind the reply";

    Guest& other = Join("李白");
    other.Ask(C2F_ApplyFriend{.uid = me.Player().id});
    const auto applications = me.Take<F2C_FriendAppleDataList>();
    ASSERT_EQ(applications.size(), 1) << "another has changed it";
    EXPECT_EQ(applications[0].friendDatas.size(), 1);

    Do([&] { SendMail(me.Player(), {.title = "信"}); });
    EXPECT_EQ(me.Take<F2C_SlgMailDatas>().size(), 1) << "the server by itself";
    EXPECT_EQ(me.Take<F2C_FriendAppleDataList>().size(), 0) << "these are as they were";

    me.TakeNames();
    Skip(aDay);
    const auto calendar = me.Take<F2C_SignEveryDayData>();
    ASSERT_EQ(calendar.size(), 1) << "a day has begun";
    EXPECT_FALSE(calendar[0].isGet);
}

// Limits how often a changing answer is sent without losing the final state.
TEST_F(LastingTest, WhatOthersChangeWithoutEndDoesntFillHisLine)
{
    Guest& me = Join();
    me.Ask(C2F_SlgMailDatas{.index = 1});
    me.received.clear();
    for (int letter = 0; letter < 50; ++letter) Do([&] { SendMail(me.Player(), {.title = "信"}); });
    // No time passes between the letters, so only ten of the fifty changes are sent at once; the
    // rest wait.
    EXPECT_EQ(me.Take<F2C_SlgMailDatas>().size(), 10u);
    Skip(1);
    const auto latest = me.Take<F2C_SlgMailDatas>();
    ASSERT_EQ(latest.size(), 1u);
    // The one late answer must equal what asking now would give, so it holds all fifty letters and
    // not just the eleventh.
    EXPECT_EQ(ToPackets(latest[0]), ToPackets(me.Ask(C2F_SlgMailDatas{.index = 1})));
}

TEST_F(LastingTest, AfterACutLineHeIsToldAnewAlsoByAServerThatWasStartedMeanwhile)
{
    Join().Ask(C2F_SignEveryDayData{});
    // What he had asked must survive the end of the server, or the new one would not know what to
    // tell him.
    Restart(aDay);
    Guest& line = Join("李白");
    // Another player's connection logs in under the first one's device, and so receives what that
    // player had asked for.
    LogInAgain(line, "王安");
    EXPECT_EQ(line.Take<F2C_SignEveryDayData>().size(), 1);
    EXPECT_EQ(Join().Take<F2C_SignEveryDayData>().size(), 0) << "a game that begins asks by itself";
}

TEST_F(LastingTest, WhatEachWasToldLastIsWhatHeWouldHearNow)
{
    Guest &me = Join(), &other = Join("李白");
    Do([&] { Enrich(me.Player(), 45); });
    me.Ask(C2F_CreateUnion{.name = "桃园"});
    // The last packets seen for each reply type: first the answer to his question, then whatever
    // is sent unasked.
    std::map<const MessageType*, Packets> told;
    for (const auto& [rule, question] : LastingQuestions()) told[rule->request->reply] = ToPackets(me.Ask(question));

    // From here until the comparison he asks nothing, so what arrives was sent by the server on
    // its own.
    me.received.clear();
    other.Ask(C2F_ApplyFriend{.uid = me.Player().id});
    other.Ask(C2F_ApplyUnion{.name = "桃园"});
    Do([&] { Enrich(me.Player(), 60); });
    Do([&] { SendMail(me.Player(), {.title = "信"}); });
    Skip(aDay);
    Do([&] { Charge(me.Player(), kExploit, 1); });
    for (const SharedMessage& message : me.received)
        if (told.contains(&message.Type())) told[&message.Type()] = ToPackets(message);
    // An answer that has changed without being sent again differs here, and the request's name
    // tells which rule missed it.
    for (const auto& [rule, question] : LastingQuestions())
        EXPECT_EQ(told[rule->request->reply], ToPackets(me.Ask(question))) << rule->request->name;
}

TEST(LastingAnswersTest, ComeWithoutATipOrAWindow)
{
    Driver driver;
    driver.Begin();
    driver.EnterCity();
    driver.MakeRich();
    driver.Step(2);
    LogLines log;
    const auto windows = WindowStack::All();
    const auto tell = [&](const Rule& rule, const SharedMessage& question)
    {
        // The rule fills an empty reply directly, so the game receives an answer that it hasn't
        // asked for, as after a change.
        const SharedMessage answer(*rule.request->reply);
        rule.answer(&driver.Player(), question.Data(), answer.Data());
        driver.Player().Tell(answer);
    };
    for (const auto& [rule, question] : LastingQuestions())
    {
        try
        {
            driver.Server().realm.Do([&] { tell(*rule, question); });
        }
        catch (const Refusal&) // he is in no union
        {
        }
        // Gives the game time to receive and handle the answer before the log and the windows are
        // compared with their state at the start.
        driver.Step(0.3f);
        EXPECT_EQ(log.Take().find("提示："), std::string::npos) << rule->request->name;
        EXPECT_EQ(WindowStack::All(), windows) << rule->request->name;
    }
}
} // namespace Server
