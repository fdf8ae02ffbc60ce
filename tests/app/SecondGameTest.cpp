/*
 * Runs two games against one server by scripts of driver commands: a line that starts with
 * "second" goes to the second game, any other to the first. Play sends the lines one by one, and
 * the "expect" lines within them do most of the checking. The scripts build on each other: the
 * friends' list first, then a union with both lords in it, then its declaration of war, and last a
 * room that both enter.
 */
#include "app/Driver.h"
#include "app/DriverCommands.h"
#include "common/Requests.h"
#include "engine/scene/FieldText.h"
#include "protocol/C2F_DeclareWarMiracle.h"

#include <gmock/gmock.h>

/// Two lords on one server, each in a game of his own. What one does has to show within five seconds in the window that
/// the other has open.
class SecondGameTest : public testing::Test
{
protected:
    // Skips empty lines, since the raw strings begin with a line break. A command that throws is
    // reported with its line and the script goes on, so one failure may bring on others further
    // down.
    void Play(std::string_view script)
    {
        for (const std::string_view line : SplitText(script, '\n'))
            if (!line.empty()) EXPECT_NO_THROW(DriverCommands::Run(driver, line)) << line;
    }

    Driver driver;
};

TEST_F(SecondGameTest, EachSeesWhatTheOtherDoes)
{
    driver.Begin();
    Play(R"(
enter
rich 20
second enter
rich 20 沈括2
second restart
second enter
second rich 20)");

    // The second lord asks by name, the first finds the request in his open window after five
    // seconds and accepts it, and five seconds later the second sees him in his list. No window is
    // reopened in between, so the news itself has to refresh it.
    Play(R"(
open FriendChatPanel
press FriendChatPanel/F_Tabs[2]
second open FriendChatPanel
second press FriendChatPanel/F_Tabs[2]
second step 1
second type FriendChatPanel/F_AddFrInputField 沈括
second press FriendChatPanel/F_SendAddFrButton
second press AddFriendCallPanel/F_OkBtn
second press FriendChatPanel/F_Tabs[0]
step 5
press FriendChatPanel/F_PlayerScrollView[0]/Button1
press FriendChatPanel/F_Tabs[0]
step 5
second expect FriendChatPanel/F_PlayerScrollView[0]/S_NameText 沈括
second close FriendChatPanel
close FriendChatPanel)");

    Play(R"(
open CreateUnionPanel
type CreateUnionPanel/F_NameInputField 桃园
press CreateUnionPanel/F_CreateBtn
wait UnionPanel
press UnionPanel/Button8
second open ApplyUnionPanel
second step 3
second type ApplyUnionPanel/F_CantInputField 桃园
second press ApplyUnionPanel/F_SearchButton
second step 1
second press ApplyUnionPanel/F_UnionListObj[0]/S_Button
second press ApplyUnionPanel/F_AppleButton
step 5
press RecruitUnionMemberPanel/F_UnionListObj[0]/S_Button1
close RecruitUnionMemberPanel
step 5
second open UnionPanel
second press UnionPanel/F_MainBtnType[1]
second step 1)");
    // Sent directly instead of through a window. The second lord belongs to the union by now, so
    // its name has to appear in his open list and the announcement among his events, where the
    // text still has its {0} unfilled.
    ZCommonFunction::Send(C2F_DeclareWarMiracle{.cityId = 1051});
    Play("step 5\nsecond expect UnionPanel/F_UnionListObj[0]/S_Text4 桃园");
    EXPECT_THAT(DriverCommands::Run(driver, "second events"), testing::HasSubstr("你们将进攻{0}"));

    // Both have to march to the same nest before they can share a room, and time is skipped for
    // the way. 2/3 can only show once the second has joined.
    Play(R"(
second close UnionPanel
close UnionPanel
open NestBossPanel 51
press NestBossPanel/F_MarchButton
press MarchPanel/F_SafariBtn
second open NestBossPanel 51
second press NestBossPanel/F_MarchButton
second press MarchPanel/F_SafariBtn
skip 12
open NestBossPanel 51
press NestBossPanel/F_CreateButton
press MestBossRoomPasswordPanel/F_OkBtn
press NestBossPanel/F_RoomListObj[0]/S_Button1
second open NestBossPanel 51
second step 1
second press NestBossPanel/F_RoomListObj[0]/S_Button2
step 5
expect LookNestBossRoomPanel/F_ZebiaoText 2/3
expect NestBossPanel/F_RoomListObj[0]/S_Text4 2/3)");
}

TEST_F(SecondGameTest, KeepsItsLineWhileTheFirstWaits)
{
    driver.Begin();
    // The first "second events" takes away those of the login. A G2C_LoginGate found after the 100
    // seconds would therefore mean that the second game had lost its line and logged in again.
    Play("enter\nsecond enter\nsecond events\nstep 100");
    EXPECT_THAT(DriverCommands::Run(driver, "second events"), testing::Not(testing::HasSubstr("G2C_LoginGate")));
}
