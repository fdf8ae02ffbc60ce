/*
 * Tests the driver that plays the game without a player, both through its methods and through the
 * text commands of DriverCommands. The tests cover windows, the end and restart of the game,
 * pictures, the traffic with the server, short cuts and the skipping of hours. Most of them make a
 * Driver, act, step time on and look at the answers or at the game's own records. The tests of
 * WindowControls need no server and use the lighter WindowFixture with a window of their own.
 */
#include "app/Driver.h"

#include "app/DriverCommands.h"
#include "app/WindowControls.h"
#include "common/ServerTime.h"
#include "engine/controls/ZCText.h"
#include "engine/files/Files.h"
#include "framework/PlayerManager.h"
#include "net/NetworkComponent.h"
#include "protocol/C2G_LoginGate.h"
#include "records/online/CityManage.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "server/frame/Agenda.h"
#include "tests/TempFolder.h"
#include "tests/WindowFixture.h"

#include <gmock/gmock.h>
#include <sstream>

namespace
{
// Runs the commands in order and returns what they print, one line for each command. Comment lines
// are left without an answer.
std::string Answers(Driver& driver, const std::string& commands)
{
    std::istringstream lines(commands);
    std::ostringstream answers;
    DriverCommands::RunAll(driver, lines, answers);
    return answers.str();
}
} // namespace

TEST(DriverTest, PlaysByCommands)
{
    Driver driver;
    // The press on F_Test closes DllTest, which is why the read after it finds no window. A
    // command that fails answers with an error, and the run goes on with the next one.
    EXPECT_EQ(Answers(driver, "windows\n"
                              "open DllTest x\n"
                              "# a comment\n"
                              "windows\n"
                              "read DllTest/F_Test\n"
                              "press DllTest/F_Missing\n"
                              "press DllTest/F_Test\n"
                              "read DllTest/F_Test\n"
                              "open TestStatic\n"
                              "press TestStatic/WayOut\n"
                              "windows\n"
                              "open Nothing\n"
                              "jump\n"),
              "[]\n"
              "ok\n"
              "[\"UIPanel/QPH/DllTest\"]\n"
              "关闭\n"
              "error: UIPanel/QPH/DllTest has no F_Missing\n"
              "ok\n"
              "error: no window DllTest is open\n"
              "ok\n"
              "ok\n"
              "[]\n"
              "error: UIPanel/QPH/Nothing doesn't open; the log says why\n"
              "error: there is no command jump; help lists them\n");
}

TEST(DriverTest, EndsAndStartsTheGame)
{
    Driver driver;
    // The game ends twice, once by "kill" and once by the yes to the question that Escape raises.
    // Commands that need the game then fail until a "restart"; the last line shows this for the
    // second end.
    EXPECT_EQ(Answers(driver, "open DllTest 1\n"
                              "restart\n"
                              "windows\n"
                              "open DllTest 1\n"
                              "kill\n"
                              "step 1\n"
                              "restart\n"
                              "key Escape\n"
                              "press SecondTimeConfirmPanel/F_ConButton\n"
                              "open DllTest 1\n"),
              "ok\nok\n[]\nok\nok\nerror: the game has ended\nok\nok\nok\nerror: the game has ended\n");
}

TEST(DriverTest, TakesPictures)
{
    Driver driver;
    driver.Resize({900, 500});
    // Taken before the window opens, so that the comparison below proves that the window was
    // drawn.
    const Texture before = driver.Picture();
    driver.Open("DllTest", {"x"});
    const Texture after = driver.Picture();
    EXPECT_EQ(after.width, 900);
    EXPECT_EQ(after.height, 500);
    EXPECT_NE(before.Pixels(), after.Pixels());

    // The format must lose nothing: written and read back, the picture has the same pixels.
    const Texture read = pictureFormat.read(pictureFormat.write(after));
    EXPECT_EQ(read.width, 900);
    EXPECT_EQ(read.Pixels(), after.Pixels());
}

TEST(DriverTest, TellsWhatPassesBetweenGameAndServer)
{
    Driver driver;
    NetworkComponent& network = NetworkComponent::Instance();
    // This test doesn't enter the game but connects by itself, with a key that the server has just
    // made. The steps in between give both ends time to exchange their messages.
    network.Awake(NetworkProtocol::TCP, 2);
    const auto session = network.Create(driver.Server().Address().ToString());
    driver.Step(0.5f);
    session->Call(C2G_LoginGate{.key = driver.Server().NewKey({"d"})});
    driver.Step(0.5f);
    EXPECT_THAT(driver.TakeRequests(), testing::ElementsAre(testing::StartsWith("{\"C2G_LoginGate\":{")));
    // Taking the requests also empties the list, so a second call finds none.
    EXPECT_TRUE(driver.TakeRequests().empty());
    // Drops what has happened so far, so that the events found below come from the commands that
    // follow.
    driver.TakeEvents();

    // A pushed message is checked against the fields of its type: "era" is one, "year" isn't and
    // is refused by name.
    EXPECT_EQ(Answers(driver, "push G2C_EraEvolutionPanel {\"era\": 3}\n"
                              "push G2C_EraEvolutionPanel {\"year\": 3}\n"
                              "server down\n"
                              "step 0.5\n"),
              "ok\nerror: G2C_EraEvolutionPanel has no field year\nok\nok\n");
    // The client only notices the lost server while time passes, hence the step before this.
    EXPECT_THAT(driver.TakeEvents(), testing::Contains(testing::StartsWith("{\"NetworkError\":[")));
}

TEST(DriverTest, TakesShortCuts)
{
    Driver driver;
    driver.EnterCity();
    const int64_t start = ZCommonFunction::GetNetworkTime();
    // The amounts 7 and 9 are odd on purpose of telling them apart: they show up again at the end
    // of 5007 and 100'009 below. Item 10043 is counted as crystal, not in the bag.
    EXPECT_EQ(Answers(driver, "rich 30\ngive 10022 7\ngive 10043 9\nskip 50\nstep 5\n"
                              "other 李白 C2G_UploadingPeople {\"num\": 2}\n"),
              "ok\nok\nok\nok\nok\n{\"num\":30}\n");
    const UserData& user = CityManage::Instance().mUserData;
    RoleManager& role = RoleManager::Instance();
    EXPECT_EQ(user.lv, 30);
    EXPECT_EQ(user.eraId, 4);
    EXPECT_EQ(user.crystal, 100'009);
    EXPECT_EQ(user.maxPeople, role.mRoleInfo->max_people + 28);
    EXPECT_GE(role.mRoleInfo->people, 1000);
    EXPECT_EQ(role.mDataBag.GetItemNumble(10022), 5007);
    // 50 hours are 180,000 seconds. The game may be a little further on, since steps follow the
    // skip, but it has to agree with the server within 2 seconds.
    EXPECT_GE(ZCommonFunction::GetNetworkTime() - start, 50 * 3600);
    EXPECT_NEAR(ZCommonFunction::GetNetworkTime(), Server::Now(), 2);
    // The jump in time must not make the connection count as lost.
    EXPECT_TRUE(driver.Player().IsOnline());
}

TEST(DriverTest, SkipsHoursInAWorldThatIsAheadOfTheCalendar)
{
    const TempFolder folder;
    // The chronicle counts in milliseconds and Server::Now() in seconds, so this world stands at
    // 1,800,000,000 seconds or later.
    Files::Write(folder / "server/world/Chronicle.json", R"({"latest": 1800000000000})");
    Driver driver{folder.path};
    driver.RestartServer(); // on this folder
    driver.EnterCity();
    const int64_t before = Server::Now();
    driver.SkipHours(50);
    EXPECT_GT(before, 1'800'000'000);
    // The hours are added to the world's own time; a skip reckoned from the machine's clock would
    // give another difference.
    EXPECT_NEAR(Server::Now() - before, 50 * 3600, 5);
}

class WindowControlsTest : public WindowFixture
{
};

TEST_F(WindowControlsTest, FindsRows)
{
    // F_Item is a hidden template that is cloned for each row, while F_List scrolls over rows that
    // are already there. Both kinds have to be found by an index.
    Write("UIPanel/QPH/Bag", "Bag anchor=fill ZBasePlane\n"
                             "  F_Item active=false\n    S_Name ZCText text=template\n"
                             "  F_List size=100,50 ZCScrollView content=Rows\n"
                             "    Rows size=100,100\n"
                             "      First\n        S_Name ZCText text=one\n"
                             "      Gap active=false\n"
                             "      Second\n        S_Name ZCText text=two\n"
                             "  F_Hidden active=false\n");
    SceneObject& bag = SceneManager::Instance().ShowWindos("UIPanel/QPH/Bag")->Object();
    for (const char* text : {"a", "b"})
    {
        SceneObject& item = bag.Find("F_Item")->Clone();
        item.SetActive(true);
        item.Find("S_Name")->Get<ZCText>()->SetText(text);
    }

    // Turns a failure into its message, so that found texts and refusals can be compared in the
    // same way.
    const auto read = [](std::string_view path) -> std::string
    {
        try
        {
            return WindowControls::Read(path);
        }
        catch (const std::invalid_argument& failure)
        {
            return failure.what();
        }
    };
    // Hidden rows don't count: Gap lies between the two, yet [1] is Second.
    EXPECT_EQ(read("Bag/F_List[1]/S_Name"), "two");
    EXPECT_EQ(read("UIPanel/QPH/Bag/F_Item[1]/S_Name"), "b");
    // The hidden template is no row either, so the two clones are [0] and [1], and [2] is refused.
    EXPECT_EQ(read("Bag/F_Item[2]/S_Name"), "F_Item has 2 rows, counted from 0");
    EXPECT_EQ(read("Bag/F_Hidden"), "Bag/F_Hidden is hidden");

    std::string names;
    for (const auto& [name, value] : WindowControls::List(WindowControls::FindWindow("Bag")))
        names += name + "=" + value + " ";
    // Gap, F_Hidden and the template are left out. The clones were added last and so come after
    // F_List.
    EXPECT_EQ(names, "F_List= F_List[0]/S_Name=one F_List[1]/S_Name=two F_Item[0]= F_Item[0]/S_Name=a F_Item[1]= "
                     "F_Item[1]/S_Name=b ");
}

TEST(DriverTest, EventsFollowTheGamesStepAlsoAfterARestart)
{
    Driver driver;
    // The restart sets the game up anew, and its steps have to come out in the same order as the
    // first time.
    driver.Restart();
    double lateBy = -1;
    MsgMesh mesh;
    // Compares the present time with the one that PlayerManager noted in its own step. They are
    // equal only if that step came before the event in the same frame.
    mesh.RegEvent("Tell",
                  [&](const Args&) { lateBy = Time::RealSeconds() - PlayerManager::Instance().realtimeSinceStartup; });
    PlayerManager::Send("Tell");
    driver.Step(0.1f);
    EXPECT_EQ(lateBy, 0) << "-1: never heard; above 0: the game's step comes after the timers";
}
