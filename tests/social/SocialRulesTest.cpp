/*
 * Checks rules of the server without the client's windows: guests join, ask and take what the
 * server has sent them. Join gives the guest of a name, or the lord himself without one, and joins
 * him again if he has left. Do changes the server's records and Skip lets its time pass, so
 * reports and mails are read after the skips that bring them about.
 */
#include "common/ServerTexts.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_ApplyFriendState.h"
#include "protocol/C2F_ApplyUnion.h"
#include "protocol/C2F_ApplyUnionMemberState.h"
#include "protocol/C2F_GiveInCharity.h"
#include "protocol/C2F_MarchPreciseMove.h"
#include "protocol/C2F_SendChatMessage.h"
#include "protocol/C2F_SendFriendsResources.h"
#include "protocol/C2F_SlgMailData.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_UnionEventStrList.h"
#include "protocol/C2F_UnionList.h"
#include "protocol/F2C_FriendDataList.h"
#include "protocol/G2C_SendShowTips.h"
#include "protocol/S2C_SLGEventData.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/unions/Unions.h"
#include "tests/server/ServerFixture.h"
#include "world/MarchType.h"

#include <gmock/gmock.h>

namespace Server
{
using SocialRulesTest = ServerFixture;

TEST_F(SocialRulesTest, WhoeverIsNamedLikeATextsKeyKeepsHisName)
{
    // Made of digits like the key of a text, so that a name taken for a key would come out as
    // other words.
    const std::string name = "1834"; // a hero can't do that now
    Guest &lord = Join(), &other = Join(name);
    Do(
        [&]
        {
            for (Guest* each : {&lord, &other}) Enrich(each->Player(), 30);
            lord.Player().profile->cityName = name;
            // The result lies in 1 to 4 and differs from the other's nation: 4 gives 1, 2 gives 3.
            // The march below thus goes against a lord of another nation.
            lord.Player().profile->nationId = other.Player().profile->nationId % 4 + 1;
            lord.Player().profile->gold = 100'000;
            FoundUnion(lord.Player(), name, name);
        });
    const auto tipTo = [](Guest& who) { return who.Take<G2C_SendShowTips>().back().content; };
    const auto applies = [&](int32_t isAccepted)
    {
        other.Ask(C2F_ApplyUnion{.name = name});
        lord.Ask(C2F_ApplyUnionMemberState{.state = isAccepted, .uid = other.Player().id});
    };
    std::map<std::string, std::string> texts;
    other.Ask(C2F_GiveInCharity{.uid = lord.Player().id});
    texts["a lord in a tip"] = tipTo(lord);
    // The refusal comes first, because after applies(1) he is a member and has no reason to apply.
    applies(0);
    texts["a union in a tip"] = tipTo(other);
    applies(1);
    texts["a member in the union's log"] = lord.Ask(C2F_UnionEventStrList{}).dataList.at(0).str;
    texts["a union's motto"] = lord.Ask(C2F_UnionList{.name = name}).unions.at(0).recruitNotice;
    other.Ask(C2F_MarchPreciseMove{.heroId = other.Player().Get<Heroes>().heroes[0].id,
                                   .type = static_cast<int32_t>(MarchType::Plunder),
                                   .playerUid = lord.Player().id});
    Skip(60);
    Skip(2000);
    texts["a city in a report"] = lord.Take<S2C_SLGEventData>().back().data->title;
    for (const auto& [where, text] : texts)
        EXPECT_THAT(ZCommonFunction::ServerText(text), testing::HasSubstr(name)) << where;
}

TEST_F(SocialRulesTest, WhomHeGivesPresentsStandsFirstAmongHisFriends)
{
    // The capture is evaluated before Do is called, so the lord joins outside the work that Do
    // runs.
    Do([&lord = Join().Player()] { Enrich(lord, 20); });
    // 李白 becomes a friend before 杜甫, so it takes the present to bring 杜甫 to the head of the list.
    for (const char* name : {"李白", "杜甫"})
    {
        Join().Ask(C2F_ApplyFriend{.uid = Join(name).Player().id});
        Join(name).Ask(C2F_ApplyFriendState{.state = 1, .uid = Join().Player().id});
    }
    Join().Ask(C2F_SendFriendsResources{.uid = Join("杜甫").Player().id, .itemid = kGold});
    Leave();
    EXPECT_EQ(Join().Take<F2C_FriendDataList>().at(0).friendDatas.at(0).name, "杜甫");
}

TEST_F(SocialRulesTest, WordsForALordWhoIsAwayWaitInHisMail)
{
    // Kept in a variable, because asking for it within say would join 杜甫 again, and for the second
    // line he has to be away.
    const int64_t friend_ = Join("杜甫").Player().id;
    const auto say = [&] { return Join().Ask(C2F_SendChatMessage{.targetUid = friend_, .type = 1, .msg = "明天见"}); };
    ASSERT_EQ(say().error, 0);
    EXPECT_TRUE(Join("杜甫").Ask(C2F_SlgMailDatas{.index = 1}).datas.empty()) << "he has read it in the chat";
    Leave("杜甫");
    Skip(5);
    ASSERT_EQ(say().error, 0);
    const auto mails = Join("杜甫").Ask(C2F_SlgMailDatas{.index = 1}).datas;
    ASSERT_EQ(mails.size(), 1u);
    EXPECT_EQ(mails[0].faJiangRen, Join().Player().profile->userName);
    // The page of mails gives the sender and the id; the words are fetched with a request of their
    // own.
    EXPECT_EQ(Join("杜甫").Ask(C2F_SlgMailData{.id = mails[0].id}).data->content, "明天见");
}
} // namespace Server
