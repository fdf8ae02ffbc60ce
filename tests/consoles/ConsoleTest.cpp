/*
 * Drives the operators' consoles as a player would, pressing controls and typing into fields that
 * are named by path, while a server runs behind the same Driver. Each test then looks at what came
 * of it: tips and labels on the screen, the clipboard, the log, or the records and replies of the
 * server. A press is followed by a step or a wait before its result is read.
 */
#include "app/Driver.h"
#include "app/WindowControls.h"
#include "engine/Failures.h"
#include "engine/files/Settings.h"
#include "engine/text/TextMarkup.h"
#include "protocol/C2F_GetSlgMailItem.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/F2C_FindRegisterList.h"
#include "protocol/F2C_FindUnionInfo.h"
#include "protocol/F2C_FindUserPayDayList.h"
#include "protocol/F2C_FindUserPayInfo.h"
#include "protocol/F2C_MGPlayerInfo.h"
#include "protocol/F2C_MonthEarningsData.h"
#include "protocol/F2C_OneseUserPayQQList.h"
#include "server/rules/items/Inventory.h"
#include "tests/LogLines.h"

#include <gmock/gmock.h>

namespace
{
using testing::Contains, testing::HasSubstr, testing::Not;

/// The consoles, used by finger.
class ConsoleTest : public testing::Test
{
protected:
    ConsoleTest() { driver.EnterCity(); }
    // Whatever failure was noted during a test fails it here, even when no other check saw it.
    void TearDown() override { EXPECT_THAT(Failures::Take(), testing::IsEmpty()); }

    // Gives the player the rank that passes for an operator. It changes the server's own record,
    // and so does it inside realm.Do.
    void Promote()
    {
        driver.Server().realm.Do([&] { driver.Player().profile->eGM = 4; });
    }
    void Press(const std::string& control)
    {
        driver.Press("GMEditorPanel/" + control);
        driver.Step(0.5f);
    }
    void Type(const std::string& field, const std::string& text) { driver.Type("GMEditorPanel/" + field, text); }
    void Confirm()
    {
        driver.Press("SecondTimeConfirmPanel/F_ConButton");
        driver.Step(0.5f);
    }

    /// As the player reads it: without the tags that take effect.
    static std::string Shown(const std::string& label)
    {
        // Joins only the runs that ReadMarkup leaves as text. A tag that took effect is missing
        // from the result, while one that didn't stays readable in it.
        const std::string line = WindowControls::Read(label);
        std::string shown;
        for (const TextRun& run : ReadMarkup(line, {})) shown += line.substr(run.from, run.to - run.from);
        return shown;
    }
    static std::vector<std::string> Tips()
    {
        std::vector<std::string> tips;
        for (const auto& [name, text] : WindowControls::List(WindowControls::FindWindow("NormalTips")))
            tips.push_back(text);
        return tips;
    }

    Driver driver;
};
} // namespace

TEST_F(ConsoleTest, AnOperatorMailsItemsToAnotherPlayerAndBansHim)
{
    constexpr int32_t gift = 16301;
    Guest& other = driver.Other("王安");
    const std::string uid = std::to_string(other.Player().id);
    Promote();
    driver.Open("GMEditorPanel");

    Press("F_Content[3]");
    Type("F_Mail/S_UidInputField", uid);
    Type("F_Mail/S_ZiTiInputField", "补偿");
    Type("F_Mail/S_InItemInputField", std::to_string(gift));
    Press("F_Mail/S_AddButton");
    Press("F_Mail/S_AddButton"); // it is attached once
    // The mail with 0 pieces must not go out: after both rounds there is one mail, and it brings
    // 7.
    for (const char* count : {"0", "7"})
    {
        Type("F_GiveItemImage[0]/S_InputField", count);
        Press("F_Mail/S_FindOLIButton");
        Confirm();
    }
    const auto mails = other.Ask(C2F_SlgMailDatas{.index = 1}).datas;
    ASSERT_EQ(mails.size(), 1u);
    EXPECT_EQ(mails[0].zhiTi, " 补偿");
    // Counted with the mail already there, so the 7 must come from taking its items and not from
    // its arrival.
    int64_t before = 0;
    driver.Server().realm.Do([&] { before = Server::Owned(other.Player(), gift); });
    other.Ask(C2F_GetSlgMailItem{.id = mails[0].id});
    driver.Server().realm.Do([&] { EXPECT_EQ(Server::Owned(other.Player(), gift), before + 7); });

    Press("F_Content[7]");
    Type("F_Bans/S_ItemIdInputField", uid);
    Type("F_Bans/S_ItemIdInputField1", "2");
    // The ban works on a player who is logged in: his very next request is refused. The second
    // button lifts it again.
    Press("F_Bans/S_AddItemButton");
    EXPECT_EQ(other.Ask(C2F_SlgMailDatas{.index = 1}).message, "账号已被封禁");
    Press("F_Bans/S_AddItemButton1");
    EXPECT_EQ(other.Ask(C2F_SlgMailDatas{.index = 1}).error, 0);
}

TEST_F(ConsoleTest, TheDevelopmentEditorOpensItButGivesNoRight)
{
    driver.Open("CityInfoPanel");
    EXPECT_FALSE(WindowControls::IsShown("CityInfoPanel/F_MGButton"));
    driver.Press("CityInfoPanel/F_CloseButton");
    driver.Step(1);

    // Set between two openings of the panel: the button is hidden at the first and can be pressed
    // at the second.
    Settings::Set("build.editor=true");
    driver.Open("CityInfoPanel");
    driver.Press("CityInfoPanel/F_MGButton");
    driver.WaitFor("GMEditorPanel");
    driver.Step(5);
    Type("F_UserIdInputField", std::to_string(driver.Player().id));
    Press("F_MaxLvButton");
    Confirm();
    // The setting only opens the window. The server still asks for the right, which this player
    // was never given, so his level stays below 45.
    EXPECT_THAT(Tips(), Contains("没有权限"));
    EXPECT_THAT(Tips(), Not(Contains("成功")));
    EXPECT_LT(driver.Player().profile->lv, 45);
}

TEST_F(ConsoleTest, ACodeIsShownAndCopiedButNotLogged)
{
    Promote();
    driver.Open("GMEditorPanel");
    // Has to listen before the code is made, or a line that gives it away would be missed.
    LogLines log;
    Press("F_Content[6]");
    Type("F_Codes/S_ItemIdInputField1", "2");
    Press("F_Codes/S_AddItemButton");
    const std::string code = Input::clipboard.read();
    ASSERT_FALSE(code.empty());
    EXPECT_THAT(Tips(), Contains("礼包码已复制：" + code));

    Press("S_FuZuButton");
    EXPECT_EQ(Input::clipboard.read(), code + "\n");
    EXPECT_THAT(log.Take(), Not(HasSubstr(code)));
}

TEST_F(ConsoleTest, ANameForgesNoLine)
{
    // Would close a colour, shrink what follows to nothing, stand for an argument and start a new
    // line, if a label took it as it is.
    const std::string name = "</color><size=0>{1}\nB";
    const auto expectPlain = [&](MessageRef reply, const std::string& label)
    {
        // Each window is asked for its data first, and then this reply brings the name. Angle
        // brackets must come out as ‹ and ›, the line break as a space.
        driver.Server().Push(reply);
        driver.Step(0.5f);
        EXPECT_THAT(Shown(label), HasSubstr("‹/color›‹size=0›{1} B")) << label;
    };
    const auto ask = [&](const std::string& button)
    {
        driver.Press(button);
        driver.Step(0.5f);
    };
    driver.Open("GMEditorPanel");
    driver.Type("GMEditorPanel/F_UserIdInputField", "5");
    ask("GMEditorPanel/F_RoleButton");
    expectPlain(F2C_MGPlayerInfo{.pName = name}, "GMEditorPanel/F_Name");

    driver.Open("OneselfMGPanel", {SharedMessage(F2C_OneseUserPayQQList::Type)});
    for (const char* day : {"F_MTButton[0]", "F_MTButton1[0]"}) ask(std::string("OneselfMGPanel/") + day);
    expectPlain(F2C_FindUserPayDayList{.pays = {{.userName = name}}}, "OneselfMGPanel/F_WZJlContent1/S_Line[0]");
    expectPlain(F2C_FindRegisterList{.pays = {{.name = name}}}, "OneselfMGPanel/F_WZJlContent2/S_Line[0]");

    driver.Open("PlayerRechargesPanel", {SharedMessage(F2C_MonthEarningsData::Type)});
    driver.Type("PlayerRechargesPanel/F_InputField1", "5");
    ask("PlayerRechargesPanel/F_Button2");
    expectPlain(F2C_FindUserPayInfo{.userName = name}, "PlayerRechargesPanel/F_NameText");
    driver.Press("PlayerRechargesPanel/F_InfoBtn[1]");
    driver.Type("PlayerRechargesPanel/F_UInputField1", "5");
    ask("PlayerRechargesPanel/F_UButton2");
    expectPlain(F2C_FindUnionInfo{.unionName = name}, "PlayerRechargesPanel/F_UNameText");
}
