/*
 * Tests what one player can do to the others: how many questions, lines, lords, password guesses,
 * chats and letters he gets, and which devices open a lord. A Stranger connects over a real socket
 * and steps the server himself while he waits for his answer, so both ends run by turns. The
 * server's time moves by Skip, by Restart or by what a test does to the clock, whereas sockets are
 * served by Frames. So a test sends something, lets Frames carry it over, skips until a limit has
 * run out and looks again.
 */
#include "engine/files/Files.h"
#include "net/LoginVersion.h"
#include "net/transports/Asio.h"
#include "net/transports/PacketParser.h"
#include "protocol/C2F_account_login_id.h"
#include "protocol/C2F_ApplyFriend.h"
#include "protocol/C2F_BindingAccount.h"
#include "protocol/C2F_CreateRole.h"
#include "protocol/C2F_NewAccounList.h"
#include "protocol/C2F_NewCreateAccoun.h"
#include "protocol/C2F_PlayerUseDeal.h"
#include "protocol/C2F_RefusePlayerDeal.h"
#include "protocol/C2F_RestoreBindingAccount.h"
#include "protocol/C2F_SendChatMessage.h"
#include "protocol/C2F_SendMail.h"
#include "protocol/C2F_SettingPassword.h"
#include "protocol/C2F_SlgMailDatas.h"
#include "protocol/C2F_UseCreateAccoun.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_Heartbeat.h"
#include "protocol/C2R_Login.h"
#include "server/rules/social/Mail.h"
#include "tests/server/ServerFixture.h"

namespace Server
{
namespace
{
/// A line from another machine, or from this one.
class Stranger
{
public:
    explicit Stranger(LocalServer& server, const char* from = "127.0.0.2") : server(server), line(Sockets())
    {
        line.open(boost::asio::ip::tcp::v4());
        // The address is what tells one stranger's machine from another's, though each of them is
        // this one. Port 0 lets the system choose a free port.
        line.bind({boost::asio::ip::make_address(from), 0});
        line.connect(ToAsio<boost::asio::ip::tcp>(server.Address()));
        // Only after connect, which has to wait for the connection. From here on a read that finds
        // nothing gives would_block at once, and that ends the loop in Read.
        line.non_blocking(true);
    }

    void Send(MessageRef request, int times = 1)
    {
        ByteQueue bytes;
        while (--times >= 0) PacketParser::Write(bytes, 2, ToPackets(request).front());
        line.write_some(boost::asio::buffer(bytes.Bytes().data(), bytes.Length()));
    }
    // Sends the request and steps the server until a reply of its type has come or the line is
    // closed. Packets of other types that arrive meanwhile are dropped. Without a reply the error
    // is -1.
    template <IsMessage Request>
    typename Request::Reply Ask(const Request& request)
    {
        Send(request);
        std::shared_ptr<const typename Request::Reply> reply;
        const auto read = [&]
        {
            // First what has arrived, then whether the line is open: an answer sent just before
            // the server hung up still counts.
            Read();
            while (const auto packet = parser.Parse())
                if (const auto found = FromPacket(*packet).template As<typename Request::Reply>()) reply = found;
            return reply || !isOpen;
        };
        EXPECT_TRUE(StepUntil(read, [this] { server.Update(); }));
        return reply ? *reply : typename Request::Reply{.error = -1};
    }
    /// As a new player does; gives the last error.
    int32_t LogIn(const std::string& device, const std::string& at = "", const std::string& renewed = "")
    {
        // It takes two steps: the first answer holds a key, with which the gate is asked for the
        // lord. An empty at means that he names the device he is on, while LogIn("passes by",
        // "tablet") names another one.
        const R2C_Login realm = Ask(C2R_Login{
            .device = device, .localDevice = at.empty() ? device : at, .version = loginVersion, .renewed = renewed});
        if (realm.error != 0) return realm.error;
        const G2C_LoginGate gate = Ask(C2G_LoginGate{.key = realm.key});
        lord = gate.id;
        return gate.error;
    }
    int64_t lord = 0; // whom he plays
    // A closed line is noticed only by reading, so this reads first. What comes in stays in the
    // parser for the next Ask.
    bool IsOpen()
    {
        Read();
        return isOpen;
    }

private:
    void Read()
    {
        boost::system::error_code error;
        while (!error)
        {
            const auto room = parser.buffer.Room(70'000);
            parser.buffer.Added(line.read_some(boost::asio::buffer(room.data(), room.size()), error));
        }
        // would_block only says that nothing more is there yet. Any other error, the end of the
        // stream too, closes the line for good: isOpen doesn't become true again.
        isOpen = isOpen && (!error || error == boost::asio::error::would_block);
    }

    LocalServer& server;
    boost::asio::ip::tcp::socket line;
    PacketParser parser{2};
    bool isOpen = true;
};

/// Real time on the stepped clock's day.
struct RunningClock final : Clock
{
    double Seconds() const override
    {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
    int64_t UnixMilliseconds() const override
    {
        return ManualClock().UnixMilliseconds() + static_cast<int64_t>(Seconds() * 1000);
    }
    const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};
} // namespace

class StrangersTest : public ServerFixture
{
protected:
    // Serves the sockets count times and moves no clock itself. Skip moves the clock but updates
    // the server just once, so Frames follows it where a test looks at lines or counts answers.
    void Frames(int count = 50)
    {
        for (int i = 0; i < count; ++i)
        {
            OneThreadSynchronizationContext::Instance().UpdateAfter(1);
            server->Update();
        }
    }
};

// About 5000 of the 6500 questions are answered while the clock stands, and 1000 more for the
// second that passes; the other 500 have to wait. Then each answer is made to take 10 ms, and of
// 1000 questions fewer than 200 are answered, less than two seconds of the server's time.
TEST_F(StrangersTest, WaitWhenTheyAskWithoutEnd)
{
    int answers = 0;
    server->onSend = [&](Packet) { ++answers; };
    Stranger stranger(*server);
    stranger.Send(C2R_Heartbeat{}, 6500);
    Frames();
    EXPECT_NEAR(answers, 5000, 50);
    Skip(1);
    Frames();
    EXPECT_NEAR(answers, 6000, 50);
    Skip(60);
    server->onSend = [&](Packet)
    {
        ++answers;
        clock.Advance(0.01);
    };
    answers = 0;
    Stranger neighbour(*server), dear(*server);
    ASSERT_EQ(neighbour.LogIn("neighbour"), 0);
    dear.Send(C2R_Heartbeat{}, 1000);
    Frames();
    EXPECT_LT(answers, 200) << "these take the server long";
    EXPECT_EQ(Stranger(*server, "127.0.0.3").LogIn("device"), 0);
    EXPECT_EQ(neighbour.Ask(C2R_Heartbeat{}).error, 2) << "who shares their address plays on";
}

TEST_F(StrangersTest, TakeFewLinesAndDontKeepThemForNothing)
{
    std::deque<Stranger> strangers, own;
    EXPECT_EQ(strangers.emplace_back(*server).LogIn("device"), 0);
    for (int i = 0; i < 25; ++i)
        for (auto* lines : {&strangers, &own})
            lines->emplace_back(*server, lines == &own ? "127.0.0.1" : "127.0.0.2").Send(C2R_Heartbeat{});
    Frames();
    const auto open = [](auto& lines) { return std::ranges::count_if(lines, &Stranger::IsOpen); };
    EXPECT_EQ(open(strangers), 21) << "with the one who has logged in";
    EXPECT_EQ(open(own), 25);
    EXPECT_EQ(strangers.emplace_back(*server).LogIn("neighbour"), 0) << "they keep out nobody who shares their address";

    Skip(11);
    Frames();
    EXPECT_EQ(open(strangers), 2) << "who has logged in stays";
    EXPECT_EQ(open(own), 0);

    // Ten minutes apart makes six new lords an hour, fewer than the ten that BringTenLordsAnHour
    // allows, so that limit isn't met here.
    for (int lord = 0; lord < 20; ++lord)
    {
        EXPECT_EQ(strangers.emplace_back(*server).LogIn(std::to_string(lord)), 0);
        Skip(600);
    }
    EXPECT_EQ(strangers.emplace_back(*server).LogIn("friend"), 0) << "nor do many lords";
}

// The one awake is silent for 30 seconds at a time, the one asleep for 90 in a row. Only the
// longer silence may close a line.
TEST_F(StrangersTest, AreGoneWhenTheirMachinesFallAsleep)
{
    Stranger asleep(*server), awake(*server);
    EXPECT_EQ(asleep.LogIn("asleep"), 0);
    EXPECT_EQ(awake.LogIn("awake"), 0);
    asleep.Ask(C2R_Heartbeat{});
    for (int i = 0; i < 3; ++i)
    {
        awake.Ask(C2R_Heartbeat{});
        Skip(30);
    }
    Frames();
    EXPECT_TRUE(awake.IsOpen());
    EXPECT_FALSE(asleep.IsOpen());
}

// 400 lines are opened beside one from the same address: 150 before his first question and 250
// while he holds a key but hasn't passed the gate. He must get through both times, and 200 of the
// others are left.
TEST_F(StrangersTest, KeepOutNobodyBesideThemByOpeningLinesForNothing)
{
    std::deque<Stranger> crowd;
    const auto open = [&](int lines)
    {
        while (--lines >= 0)
        {
            crowd.emplace_back(*server);
            Frames(1);
        }
    };
    Stranger neighbour(*server);
    open(150); // before his first question has arrived
    const int64_t key = neighbour.Ask(C2R_Login{.device = "neighbour", .version = loginVersion}).key;
    open(250);
    EXPECT_EQ(neighbour.Ask(C2G_LoginGate{.key = key}).error, 0);
    EXPECT_EQ(std::ranges::count_if(crowd, &Stranger::IsOpen), 200);
}

TEST_F(StrangersTest, LeaveNobodyBehindWithoutALord)
{
    const auto players = [this] { return server->realm.Players().size(); };
    const auto folders = [this] { return std::distance(std::filesystem::directory_iterator(folder / "players"), {}); };
    Join();
    EXPECT_EQ(Join().Ask(C2F_NewCreateAccoun{}).error, 0) << "it is paid for, and stays without a name";
    const size_t before = players();
    std::optional<Stranger> stranger(*server);
    EXPECT_EQ(stranger->LogIn("device"), 0);
    EXPECT_EQ(players(), before + 1);
    // Hangs up. Frames lets the server see it before the clock moves on, so that the time he is
    // kept counts from here: he is still there after 30 seconds and gone after 60.
    stranger.reset();
    Frames();
    Skip(30);
    EXPECT_EQ(players(), before + 1) << "his line may come back";
    Skip(30);
    EXPECT_EQ(players(), before);

    Stranger stays(*server);
    EXPECT_EQ(stays.LogIn("device"), 0);
    // He is still logged in when the server stops, so his minute can't run out before that. The
    // next run has to clear him away too, and his folder with him.
    Restart();
    server->realm.Open();
    Skip(60);
    EXPECT_EQ(players(), before);
    Stop();
    EXPECT_EQ(folders(), static_cast<ptrdiff_t>(before));
}

TEST_F(StrangersTest, BringTenLordsAnHour)
{
    const auto bring = [this](int number)
    {
        Stranger stranger(*server);
        const int32_t error = stranger.LogIn(fmt::format("device {}", number));
        return error == 0 && stranger.Ask(C2F_CreateRole{.userName = fmt::format("客{}", number)}).error == 0;
    };
    for (int i = 0; i < 10; ++i) EXPECT_TRUE(bring(i)) << i;
    EXPECT_FALSE(bring(10));
    // Only new lords count, and device 3 has had its own since the loop. Another address has a
    // count of its own, and an hour later the first may bring one again.
    EXPECT_EQ(Stranger(*server).LogIn("device 3"), 0) << "he has one";
    EXPECT_EQ(Stranger(*server, "127.0.0.3").LogIn("device 10"), 0);
    Skip(3600);
    EXPECT_TRUE(bring(11));
}

/// A stranger's device has any name that he likes, and his router gives him one address after the other.
TEST_F(StrangersTest, GuessALordsPasswordTenTimesADayAndKeepHimFromNoneOfHisDevices)
{
    const int64_t id = Join().Player().id;
    const auto set = [&](const char* password)
    { return Join().Ask(C2F_SettingPassword{.password = password}).error == 0; };
    for (const char* easy : {"", "carp", "19710714"}) EXPECT_FALSE(set(easy)) << easy;
    ASSERT_TRUE(set("nine carp"));
    const auto fits = [&](const std::string& device, const char* password)
    {
        Stranger line(*server);
        EXPECT_EQ(line.LogIn("passes by", device), 0);
        return line.Ask(C2F_account_login_id{.uid = id, .password = password}).error == 0;
    };
    // Ten wrong guesses from ten devices use up the day. After them even the right password is
    // refused on a device where the lord hasn't played.
    const auto guess = [&]
    {
        for (int guesses = 0; guesses < 10; ++guesses) EXPECT_FALSE(fits(fmt::format("thief {}", guesses), "ten carp"));
        EXPECT_FALSE(fits("another thief", "nine carp"));
    };
    EXPECT_TRUE(fits("tablet", "nine carp"));
    guess();
    EXPECT_TRUE(fits("tablet", "nine carp")) << "he has played there before";
    Skip(86'400);
    EXPECT_TRUE(fits("phone", "nine carp"));
    guess();
    // The count belongs to the password: a new one starts from none, though no time has passed
    // since the last guesses.
    ASSERT_TRUE(set("one pike"));
    EXPECT_TRUE(fits("laptop", "one pike")) << "nobody has guessed at that one";
}

TEST_F(StrangersTest, PlayALordWhosePasswordTheyKnowUntilThereIsAnotherOne)
{
    const auto open = [this](const std::string& device) // 0: nobody
    {
        Stranger line(*server, "127.0.0.1");
        return line.LogIn(device) == 0 ? line.lord : 0;
    };
    Stranger home(*server, "127.0.0.1");
    ASSERT_EQ(home.LogIn("home"), 0);
    const int64_t first = home.lord;
    home.Ask(C2F_CreateRole{.userName = "王安"});
    ASSERT_EQ(home.Ask(C2F_SettingPassword{.password = "nine carp"}).error, 0);
    ASSERT_EQ(home.Ask(C2F_NewCreateAccoun{}).error, 0); // whom his device opens from now on
    ASSERT_EQ(home.LogIn("home"), 0);
    const int64_t second = home.lord;
    home.Ask(C2F_CreateRole{.userName = "李白"});
    ASSERT_EQ(home.Ask(C2F_SettingPassword{.password = "one pike"}).error, 0);
    // Gives the name under which this device can log in as that lord from now on, or an empty one
    // if the password is refused. The tablet and the phone get different names, so one can be shut
    // out while the other plays on.
    const auto key = [&](const char* device, int64_t lord, const char* password)
    {
        Stranger line(*server, "127.0.0.1");
        EXPECT_EQ(line.LogIn("passes by", device), 0);
        return line.Ask(C2F_account_login_id{.uid = lord, .password = password}).device;
    };
    const std::string his = key("tablet", first, "nine carp"), lent = key("phone", first, "nine carp");
    EXPECT_EQ(open(lent), first);
    EXPECT_EQ(open("home"), second) << "it isn't changed by what others play elsewhere";

    Stranger guest(*server), owner(*server), later(*server);
    ASSERT_EQ(guest.LogIn(lent), 0);
    // The key is for the first lord alone: who holds it can't switch to the second or found
    // another, and sees only one in the list.
    EXPECT_NE(guest.Ask(C2F_UseCreateAccoun{.uid = second}).error, 0) << "he was told the password of one";
    EXPECT_NE(guest.Ask(C2F_NewCreateAccoun{}).error, 0);
    EXPECT_EQ(guest.Ask(C2F_NewAccounList{}).accounItemList.size(), 1u);
    EXPECT_EQ(key("phone", second, "nine carp"), "");
    Do(
        [&]
        {
            for (Player* lord : server->realm.Players()) lord->profile->remainingSum = 1000;
        });
    // Binds the phone as well, so that the new password has to end both ways in, the key and the
    // binding.
    ASSERT_EQ(guest.Ask(C2F_BindingAccount{.device = "phone"}).error, 0);

    ASSERT_EQ(owner.LogIn(his), 0);
    ASSERT_EQ(owner.Ask(C2F_SettingPassword{.deviceId = "tablet", .password = "ten carp"}).message, "");
    ASSERT_EQ(later.LogIn("phone"), 0);
    // Counted after later has logged in as a newcomer, so that a rise could only come from the old
    // key.
    const size_t players = server->realm.Players().size();
    EXPECT_EQ(later.Ask(C2F_RestoreBindingAccount{.device = "phone"}).message, "本机没有绑定账号");
    EXPECT_EQ(open(lent), 0);
    EXPECT_EQ(server->realm.Players().size(), players) << "nor does he become somebody new";
    EXPECT_EQ(open(his), first) << "where he has set it he plays on";
    EXPECT_EQ(key("phone", first, "nine carp"), "");
    EXPECT_NE(key("phone", second, "one pike"), "");
}

TEST_F(StrangersTest, LearnNobodysIdentityFromTheWorldsFiles)
{
    const std::string home = "2b7e151628aed2a6", name = "王安";
    Stranger lord(*server, "127.0.0.1"), tablet(*server, "127.0.0.1");
    const C2R_Login login{.device = home, .localDevice = home, .version = loginVersion};
    ASSERT_EQ(lord.Ask(C2G_LoginGate{.key = lord.Ask(login).key}).error, 0);
    ASSERT_EQ(lord.Ask(C2F_CreateRole{.userName = name}).error, 0);
    ASSERT_EQ(lord.Ask(C2F_SettingPassword{.password = "nine carp", .rpcId = -1}).error, 0);
    const int64_t id = Need(server->realm.FindByName(name)).id;
    const std::string key = tablet.Ask(C2F_account_login_id{.uid = id, .password = "nine carp"}).device;
    ASSERT_EQ(tablet.LogIn(key), 0);
    Do([&] { Need(server->realm.Find(id)).profile->remainingSum = 1000; });
    ASSERT_EQ(tablet.Ask(C2F_BindingAccount{.device = home}).error, 0);
    Stop();
    // Looks for both names in each regular file that can be read. They must still open the lord
    // after the start below, so the files hold something to know them by, but not the names as
    // they were sent.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.path))
        if (const auto text = entry.is_regular_file() ? Files::Read(entry.path()) : std::nullopt)
            for (const std::string& secret : {home, key}) EXPECT_EQ(text->find(secret), text->npos) << entry.path();
    Start();
    for (const std::string& device : {home, key})
    {
        Stranger again(*server, "127.0.0.1");
        ASSERT_EQ(again.LogIn(device), 0);
        EXPECT_EQ(again.lord, id);
    }
}

TEST_F(StrangersTest, DontPlayByAnOldNameThatTheyCanGuess)
{
    const std::string old = "second", renewed = "2b7e151628aed2a6";
    Stranger lord(*server, "127.0.0.1"), thief(*server, "127.0.0.1");
    ASSERT_EQ(lord.LogIn(old), 0);
    ASSERT_EQ(lord.Ask(C2F_CreateRole{.userName = "王安"}).error, 0);
    Do([&] { Need(server->realm.Find(lord.lord)).profile->remainingSum = 1000; });
    ASSERT_EQ(lord.Ask(C2F_BindingAccount{.device = old}).error, 0);
    // The first round exchanges the old name for the new one. The second sends both again, as when
    // the first answer was lost, and must find the same lord.
    for (int time = 0; time < 2; ++time)
    {
        Stranger again(*server, "127.0.0.1");
        ASSERT_EQ(again.LogIn(old, "", renewed), 0);
        EXPECT_EQ(again.lord, lord.lord);
        EXPECT_EQ(again.Ask(C2F_SettingPassword{.password = "nine carp", .rpcId = -1}).error, 0) << "he is at home";
    }
    ASSERT_EQ(thief.LogIn(old), 0);
    EXPECT_NE(thief.lord, lord.lord);
    EXPECT_EQ(thief.Ask(C2F_RestoreBindingAccount{.device = old}).message, "本机没有绑定账号");
}

// The phone has two lords and opens the second. Once the tablet has bound and restored him he
// opens there by the tablet's own name, and the phone falls back on the first.
TEST_F(StrangersTest, BringALordBackToTheDeviceWhereHeIsBound)
{
    Stranger phone(*server, "127.0.0.1"), tablet(*server, "127.0.0.1");
    ASSERT_EQ(phone.LogIn("phone"), 0);
    const int64_t stays = phone.lord;
    phone.Ask(C2F_CreateRole{.userName = "李白"});
    ASSERT_EQ(phone.Ask(C2F_NewCreateAccoun{}).error + phone.LogIn("phone"), 0);
    const int64_t goes = phone.lord;
    phone.Ask(C2F_CreateRole{.userName = "王安"});
    ASSERT_EQ(phone.Ask(C2F_SettingPassword{.password = "nine carp"}).error, 0);
    const C2F_account_login_id known{.uid = goes, .password = "nine carp"};

    ASSERT_EQ(tablet.LogIn("tablet"), 0); // as a newcomer, whom nobody names
    ASSERT_EQ(tablet.LogIn(tablet.Ask(known).device), 0);
    Do([&] { Need(server->realm.Find(goes)).profile->remainingSum = 1000; });
    ASSERT_EQ(tablet.Ask(C2F_BindingAccount{.device = "tablet"}).error, 0);
    ASSERT_EQ(tablet.Ask(C2F_RestoreBindingAccount{.device = "tablet"}).error, 0);
    Stranger again(*server, "127.0.0.1");
    ASSERT_EQ(tablet.LogIn("tablet") + again.LogIn("phone"), 0);
    EXPECT_EQ(tablet.lord, goes);
    EXPECT_EQ(again.lord, stays) << "and no new one";
    EXPECT_EQ(again.Ask(known).error, 0) << "his password stays";
}

/// It takes long to hash one, which no other request has to wait for.
TEST_F(StrangersTest, WaitForEachOthersPasswordsAndNobodyElseDoes)
{
    Guest &own = Join(), &other = Join("李白");
    const RunningClock running; // hashing takes none of the stepped one's time
    Time::Use(&running);
    EXPECT_EQ(own.Ask(C2F_SettingPassword{.password = "nine carp"}).error, 0);
    // A Guest expects his answer at once and throws without one. It comes only with the StepUntil
    // below, while the request in between is answered straight away.
    EXPECT_THROW(other.Ask(C2F_SettingPassword{.password = "nine carp"}), std::invalid_argument) << "not yet";
    EXPECT_EQ(other.Ask(C2F_SlgMailDatas{.index = 1}).error, 0);
    EXPECT_TRUE(StepUntil([&] { return !other.Take<F2C_SettingPassword>().empty(); }, [this] { server->Update(); }));
    // The running clock ends with this test, so Time has to let go of it first.
    Time::Use(nullptr);
}

TEST_F(StrangersTest, DontKeepOthersFromTheirPasswordsBySettingTheirsAllTheTime)
{
    Guest& first = Join();
    Stranger crowd(*server), other(*server, "127.0.0.3");
    for (Stranger* line : {&crowd, &other})
    {
        ASSERT_EQ(line->LogIn(line == &crowd ? "crowd" : "other"), 0);
        ASSERT_EQ(line->Ask(C2F_CreateRole{.userName = line == &crowd ? "李白" : "杜甫"}).message, "");
    }
    const RunningClock running;
    Time::Use(&running);
    EXPECT_EQ(first.Ask(C2F_SettingPassword{.password = "nine carp"}).error, 0);
    // 600 at once over one line, whose answers nobody awaits. The single request from another
    // address mustn't stand behind them all.
    crowd.Send(C2F_SettingPassword{.password = "nine carp"}, 600);
    Frames();
    EXPECT_EQ(other.Ask(C2F_SettingPassword{.password = "nine carp"}).message, "");
    Time::Use(nullptr);
}

TEST_F(StrangersTest, InviteSomebodyToADealOnceInAWhile)
{
    Guest &merchant = Join(), &other = Join("李白");
    const auto invites = [&] { return merchant.Ask(C2F_PlayerUseDeal{.uid = other.Player().id}).error == 0; };
    EXPECT_TRUE(invites());
    // The first invitation is out of the way, so it is the time since then that refuses the
    // second: none has passed, and five seconds are enough.
    EXPECT_EQ(other.Ask(C2F_RefusePlayerDeal{.uid = merchant.Player().id}).error, 0);
    EXPECT_FALSE(invites()) << "each one covers a screen";
    Skip(5);
    EXPECT_TRUE(invites());
}

TEST_F(StrangersTest, TakeNobodysPlaceAmongTheFriendsOfTheComputersLords)
{
    for (int i = 0; i <= 100; ++i)
    {
        const std::string name = fmt::format("甲{}", i);
        ASSERT_EQ(Join(name).Ask(C2F_ApplyFriend{.uid = 9001}).message, "") << i;
        Leave(name);
    }
}

TEST_F(StrangersTest, SayAndWriteNoMoreThanIsRead)
{
    Guest &talker = Join(), &other = Join("李白");
    const auto say = [&] { return talker.Ask(C2F_SendChatMessage{.msg = "买马"}).error == 0; };
    EXPECT_TRUE(say());
    EXPECT_FALSE(say()) << "all others hear it";
    Skip(1);
    EXPECT_TRUE(say());

    const auto writes = [&](Guest& guest)
    { return guest.Ask(C2F_SendMail{.theme = "马", .content = "买马", .uid = other.Player().id}).error == 0; };
    // The limit of twenty is the writer's: his 21st letter is refused, yet somebody else can still
    // write to the same person.
    for (int i = 0; i < 20; ++i) ASSERT_TRUE(writes(talker)) << i;
    EXPECT_FALSE(writes(talker));
    EXPECT_TRUE(writes(Join("杜甫"))) << "he keeps out no other's letter";

    Player& absent = Join("李清照").Player();
    Leave("李清照");
    // Only the number put in for {0} differs, so the thirty count as the same text. He is away
    // meanwhile and finds them when he joins.
    for (int i = 0; i < 30; ++i) Do([&] { Inform(absent, "公会", Filled("升职{0}", {i})); });
    EXPECT_EQ(Join("李清照").Ask(C2F_SlgMailDatas{.index = 1}).total, 3) << "twenty that say the same are enough";
}
} // namespace Server
