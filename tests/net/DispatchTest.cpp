/*
 * Sends messages through the dispatch singleton and compares, as one string, what they set off.
 * Row handlers, tips, events, local callbacks and callbacks awaiting an answer append a word to
 * the string held by UnionState, so its text shows both what ran and in which order. Arrive
 * delivers one message, runs the timers once, then takes the string and leaves it empty for the
 * next. The dispatch and that string belong to singletons and outlast a single test, while the
 * collected log text belongs to the fixture.
 */
#include "engine/Log.h"
#include "framework/events/MsgMesh.h"
#include "framework/events/ZEventManager.h"
#include "framework/timers/ZTimerController.h"
#include "net/dispatch/MessageRow.h"
#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/NetworkComponent.h"
#include "protocol/Codec.h"
#include "protocol/F2C_AddFriendData.h"
#include "protocol/F2C_DiangNumDeal.h"
#include "protocol/F2C_InformDissolveUnion.h"
#include "protocol/F2C_UnionAddEio.h"
#include "protocol/F2C_UnionMember.h"
#include "protocol/F2C_UnionUpLv.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace
{
struct UnionState final : ZManagerTemplate<UnionState>
{
    std::string happened;
};

// Makes EndLife callable from the tests, which end an owner's life while the object itself still
// exists.
struct Panel : Trackable
{
    using Trackable::EndLife;
};

const MessageRow kRows[] = {
    Row<F2C_UnionUpLv>().Tip("1876"),
    Row<F2C_UnionMember>(
        [](const F2C_UnionMember&)
        {
            // The result false keeps the event named after the message from being raised, so a
            // trace shows "members " and no event behind it.
            UnionState::Instance().happened += "members ";
            return false;
        })
        .WhateverError(),
    Row<F2C_DiangNumDeal>(
        [](UnionState& state, const F2C_DiangNumDeal& msg)
        {
            state.happened += "points ";
            // The result decides about the event: num 5 gives "points " and the event, num 0 gives
            // "points " alone.
            return msg.num > 0;
        }),
    Row<F2C_UnionAddEio>().Raises("Donated"),
};

class DispatchTest : public testing::Test
{
protected:
    DispatchTest()
    {
        ZEventManager::Instance().Init();
        RegisterMessages(kRows);
        NetworkComponent::Instance().ShowTips = [this](const std::string& tip) { happened += "tip" + tip + " "; };
        for (const char* event : {"F2C_UnionUpLv", "F2C_UnionMember", "F2C_DiangNumDeal", "F2C_UnionAddEio", "Donated",
                                  "F2C_InformDissolveUnion"})
            events.RegEvent(event, [this, event](const Args& args)
                            { happened += fmt::format("{}:{} ", event, args.Get<SharedMessage>(0).Type().name); });
        // Comes after RegisterMessages, so complaints about rows that an earlier test has
        // registered already don't get into the text that this test searches.
        Log::Listen([this](Log::Level, std::string_view line) { logged += std::string(line) + "\n"; });
    }
    // The listener captures this fixture, so it must be gone before the fixture is.
    ~DispatchTest() override { Log::Listen({}); }

    template <IsMessage T>
    std::string Arrive(T message)
    {
        dispatch.GoAction(std::make_shared<T>(std::move(message)));
        // Work that is left to a timer would be missing from the trace if it were taken before
        // this.
        ZTimerController::Machine().Update();
        return std::exchange(happened, {});
    }

    OpcodeTypeComponent& dispatch = OpcodeTypeComponent::Instance();
    // A reference into the singleton: the rows' handlers know no fixture, yet must write to the
    // same string as the fixture's lambdas.
    std::string& happened = UnionState::Instance().happened;
    std::string logged;
    MsgMesh events;
};
} // namespace

TEST_F(DispatchTest, RowsSayWhatAMessageDoes)
{
    EXPECT_EQ(Arrive(F2C_UnionUpLv{}), "tip1876 F2C_UnionUpLv:F2C_UnionUpLv ");
    EXPECT_THAT(logged, HasSubstr("请求升级帮会"));
    // An error stops the row before its tip and its event. The next row is marked WhateverError,
    // so its handler runs even with error 7.
    EXPECT_EQ(Arrive(F2C_UnionUpLv{.error = -1}), "");
    EXPECT_EQ(Arrive(F2C_UnionMember{.error = 7}), "members ");
    EXPECT_EQ(Arrive(F2C_DiangNumDeal{.num = 5}), "points F2C_DiangNumDeal:F2C_DiangNumDeal ");
    EXPECT_EQ(Arrive(F2C_DiangNumDeal{}), "points ");
    // The extra event of the row comes after the message's own one and carries the same message.
    EXPECT_EQ(Arrive(F2C_UnionAddEio{}), "F2C_UnionAddEio:F2C_UnionAddEio Donated:F2C_UnionAddEio ");
    EXPECT_EQ(Arrive(F2C_InformDissolveUnion{}), "F2C_InformDissolveUnion:F2C_InformDissolveUnion ") << "has no row";
    EXPECT_THAT(logged, HasSubstr("解散公会"));
    Arrive(F2C_AddFriendData{});
    EXPECT_THAT(logged, HasSubstr("没有找到协议头=176  协议类型为=F2C_AddFriendData")) << "has no log line either";

    // Registering a row twice is only logged: the tip below still comes once, not twice.
    RegisterMessages(std::span(kRows).first(1));
    EXPECT_THAT(logged, HasSubstr("F2C_UnionUpLv已经注册过了方法"));
    EXPECT_EQ(Arrive(F2C_UnionUpLv{}), "tip1876 F2C_UnionUpLv:F2C_UnionUpLv ");
}

TEST_F(DispatchTest, WhatPlayersWroteArrivesWithoutTags)
{
    std::vector<uint8_t> bytes;
    Encode(F2C_UnionMember{.members = {{.name = "<b>王"}, {.name = "a>b"}}, .message = "<b>no</b>"}, bytes);
    const auto arrived = dispatch.Read(F2C_UnionMember::Type.opcode, bytes).Get<F2C_UnionMember>();
    // The brackets of a tag in a player's name are swapped for similar characters, so the text
    // stays readable but is no tag any more.
    EXPECT_EQ(arrived->members[0].name, "‹b›王");
    EXPECT_EQ(arrived->members[1].name, "a>b") << "as in a message without any tag";
    EXPECT_EQ(arrived->message, "<b>no</b>") << "the server's own";
}

TEST_F(DispatchTest, LocalCallbacksComeFirstUntilTheirOwnerGoes)
{
    Panel panel;
    // The callback registers another one for the same message and panel while it is running. The
    // new one must not see the current message, hence "once members " first, and it has taken the
    // old one's place by the next, hence "again members ".
    dispatch.ProtocolsLocalOpcodeAndAction<F2C_UnionMember>(panel,
                                                            [&](const F2C_UnionMember&)
                                                            {
                                                                happened += "once ";
                                                                dispatch.ProtocolsLocalOpcodeAndAction<F2C_UnionMember>(
                                                                    panel,
                                                                    [this](const F2C_UnionMember&)
                                                                    {
                                                                        happened += "again ";
                                                                        // A failing local callback is logged under the
                                                                        // message's name, and the row's handler still runs
                                                                        // after it.
                                                                        throw std::runtime_error("broken panel");
                                                                    });
                                                            });
    EXPECT_EQ(Arrive(F2C_UnionMember{}), "once members ");
    EXPECT_EQ(Arrive(F2C_UnionMember{}), "again members ");
    EXPECT_THAT(logged, HasSubstr("F2C_UnionMember: broken panel"));
    panel.EndLife();
    EXPECT_EQ(Arrive(F2C_UnionMember{}), "members ");
}

TEST_F(DispatchTest, AnAnswerGoesToWhoAskedAndIsStillThere)
{
    Panel first, second, closed;
    // Each callback throws once it has left its word, so the traces below also show that a failure
    // keeps neither the other waiting callbacks nor the row's handler from running.
    const auto await = [&](int32_t number, const Owner& owner, const std::string& name)
    {
        dispatch.AwaitAnswer<F2C_UnionMember>(number, owner,
                                              [this, name](const F2C_UnionMember& m)
                                              {
                                                  happened += name + std::to_string(m.error) + " ";
                                                  throw std::runtime_error("broken panel");
                                              });
    };
    await(1, first, "first");
    await(2, first, "asked again and lost");
    // The same number and the same owner as the line before, so this callback replaces that one.
    // Another owner with the same number is added beside it.
    await(2, first, "again");
    await(2, second, "second");
    await(2, closed, "closed");
    // An empty owner ties the callback to no lifetime, so it waits until its answer comes or is
    // forgotten.
    await(2, {}, "nobody");
    await(3, {}, "refused");
    await(4, {}, "lost with the line");
    await(-4, {}, "sent again");
    closed.EndLife();
    EXPECT_EQ(Arrive(F2C_UnionMember{.rpcId = 2}), "again0 second0 nobody0 members ");
    EXPECT_EQ(Arrive(F2C_UnionMember{.rpcId = 2}), "members ") << "it has come";
    EXPECT_EQ(Arrive(F2C_UnionMember{}), "members ") << "nobody has asked for it";
    // A refusal is an answer too: the waiting callback gets the message with its error.
    EXPECT_EQ(Arrive(F2C_UnionMember{.rpcId = 3, .error = 7}), "refused7 members ");
    // The number fits the callback of "first" but the type doesn't, so the callback is left out,
    // the mismatch is logged and the message is handled by its row as usual.
    EXPECT_EQ(Arrive(F2C_UnionUpLv{.rpcId = 1}), "tip1876 F2C_UnionUpLv:F2C_UnionUpLv ") << "no answer to that";
    EXPECT_THAT(logged, HasSubstr("the message is no F2C_UnionMember"));
    // Drops the callback waiting under 4 but keeps the one under -4: negative numbers outlast this
    // call.
    dispatch.ForgetAnswers();
    EXPECT_EQ(Arrive(F2C_UnionMember{.rpcId = 4}), "members ");
    EXPECT_EQ(Arrive(F2C_UnionMember{.rpcId = -4}), "sent again0 members ");
}

TEST_F(DispatchTest, DecodesIntoMessagesThatNobodyKeeps)
{
    const uint16_t opcode = F2C_UnionUpLv::Type.opcode;
    // Nothing holds this message after the statement, so its memory may be handed out again. Only
    // the address is kept, for comparing.
    const void* first = dispatch.GetInstance(opcode).Data();
    const SharedMessage kept = dispatch.GetInstance(opcode);
    EXPECT_EQ(kept.Data(), first);
    // The message in kept is still held, so decoding into it would change it under its holder;
    // another one must be handed out. That one is free again at once, and the call below gets it
    // back.
    const void* second = dispatch.GetInstance(opcode).Data();
    EXPECT_NE(second, first);
    EXPECT_EQ(dispatch.GetInstance(opcode).Data(), second);
    EXPECT_FALSE(dispatch.GetInstance(9999));
}
