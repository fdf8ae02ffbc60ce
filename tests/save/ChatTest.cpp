/*
 * Checks how chat lines are filed by uid, counted as unread and marked for saving. Tests feed
 * lines through SetChat or open a chat with AddPlayerChat, then look at the list and ask IsMarked,
 * which runs a real save and so uses up the mark.
 */
#include "tests/save/PlayerFixture.h"

#include "protocol/G2C_ChatData.h"
#include "save/PlayerRecords.h"

class ChatTest : public PlayerFixture
{
protected:
    /// Whether the next save writes the chats.
    bool IsMarked()
    {
        // A file left by an earlier save would look like a new one, so it goes first.
        std::filesystem::remove(folder / "7/ChatPlayerData");
        BataManager::Instance().SaveRecords();
        Files::Settle(folder.path);
        return std::filesystem::exists(folder / "7/ChatPlayerData");
    }
    ChatRecord& chats = roles.chatPlayerData;
};

TEST_F(ChatTest, LinesComeFirstAndPrivateOnesAreSaved)
{
    chats.SetChat({.uid = 8, .type = 2, .msg = "to all"});
    EXPECT_EQ(chats.GetUser(8)->isprivate, 0);
    EXPECT_FALSE(IsMarked());
    chats.SetChat({.uid = 9, .type = 1, .msg = "hello", .targetUid = 7});
    EXPECT_TRUE(IsMarked());
    // The targetUid decides whose line it is: 7 above gives own 1 and nothing unread, 6 here gives
    // own 0 and one unread.
    chats.SetChat({.uid = 8, .type = 1, .msg = "again", .targetUid = 6});

    ASSERT_EQ(chats->chatUserList.size(), 2u);
    EXPECT_EQ(chats->chatUserList[0]->uid, 9) << "a known one keeps its place";
    EXPECT_EQ(chats.GetUser(9)->chatDataList[0].own, 1);
    EXPECT_EQ(chats.GetUser(9)->count, 0) << "he has read his own line";
    EXPECT_EQ(std::pair(chats.GetUser(8)->count, chats.GetUser(8)->isprivate), std::pair(1, 1));
    EXPECT_EQ(chats.GetUser(8)->chatDataList[0].desc, "again");
    EXPECT_EQ(chats.GetUser(8)->chatDataList[0].own, 0);
    EXPECT_EQ(chats.GetUser(8)->chatDataList[1].desc, "to all");

    EXPECT_EQ(chats.CountUnread(), 1);
    chats.GetUser(8)->count = 0;
    for (int i = 0; i < 150; ++i) chats.SetChat({.uid = 8, .type = 2, .msg = std::to_string(i)});
    // Uid 8 has been sent 152 lines, the 2 above and these 150, of which 100 are kept with the
    // newest in front.
    EXPECT_EQ(chats.GetUser(8)->chatDataList.size(), 100u);
    EXPECT_EQ(chats.GetUser(8)->chatDataList[0].desc, "149");
    EXPECT_EQ(chats.CountUnread(), 0) << "what he says to all is no letter";
}

TEST_F(ChatTest, APrivateChatIsOpenedOnce)
{
    chats.AddPlayerChat({.uid = 8, .name = "a"});
    EXPECT_TRUE(IsMarked());
    chats.AddPlayerChat({.uid = 8, .name = "b"});
    EXPECT_FALSE(IsMarked());
    EXPECT_EQ(chats.GetUser(8)->name, "a");
    chats.SetChat({.uid = 9, .type = 2});
    // Uid 9 already has a chat from a type 2 line, and opening it sets isprivate.
    chats.AddPlayerChat({.uid = 9});
    EXPECT_EQ(chats.GetUser(9)->isprivate, 1);
}
