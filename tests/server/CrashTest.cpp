/*
 * Checks that what the server has confirmed survives its sudden end. One test stops a Journal in
 * the regular way and looks at what it leaves in the folder. The other lets two Buyers trade with
 * a separate server process, kills it at a random moment, opens the same folder with a LocalServer
 * and compares the Books from before and after. All rounds use the same address and folder, so
 * only one server may be running at a time.
 */
#include "engine/files/Files.h"
#include "net/LoginVersion.h"
#include "net/transports/TService.h"
#include "protocol/C2G_LoginGate.h"
#include "protocol/C2R_BuyMarketItem.h"
#include "protocol/C2R_CellMarketItem.h"
#include "protocol/C2R_Login.h"
#include "protocol/C2R_MarketInfo.h"
#include "server/Guest.h"
#include "server/rules/shops/Commodities.h"
#include "tests/net/Stepping.h"
#include "tests/Paths.h"
#include "tests/TempFolder.h"
#include "trade/MarketRules.h"

#include <csignal>
#include <gtest/gtest.h>
#include <random>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

namespace Server
{
namespace
{
/// Logs in over the network and buys one piece after the other, each as soon as he has heard of the last.
class Buyer
{
public:
    Buyer(TService& service, const IPEndPoint& address, const std::string& name, C2R_BuyMarketItem order)
        : line(service.ConnectChannel(address)), order(order)
    {
        line->readCallback = [this](Packet packet) { Read(FromPacket(packet)); };
        line->errorCallback = [this](int32_t) { line->Dispose(); };
        line->Start();
        Send(C2R_Login{.device = name, .version = loginVersion});
    }
    ~Buyer() { line->Dispose(); }
    // The callbacks hold this, so a copy would be served by callbacks that still point to the
    // first object. In the test try_emplace builds each Buyer right in the map.
    Buyer(const Buyer&) = delete;

    const std::shared_ptr<AChannel> line;
    // An order is counted in asked when it is sent and in heard when its answer arrives, so asked
    // is ahead by one while an answer is due.
    int32_t asked = 0, heard = 0;

private:
    void Send(MessageRef request)
    {
        for (const auto& packet : ToPackets(request)) line->Send(packet);
    }
    void Buy()
    {
        Send(order);
        ++asked;
    }
    void Read(const SharedMessage& message)
    {
        // Each answer leads to the next request: the key from the first login opens the gate, the
        // gate's answer starts the first purchase, and each purchase starts another.
        if (const auto realm = message.As<R2C_Login>()) Send(C2G_LoginGate{.key = realm->key});
        if (message.As<G2C_LoginGate>()) Buy();
        const auto bought = message.As<R2C_BuyMarketItem>();
        if (!bought) return;
        EXPECT_EQ(bought->error, 0) << bought->message;
        ++heard;
        Buy();
    }

    const C2R_BuyMarketItem order;
};

/// What the two traders have.
struct Books
{
    // Sums over both traders, with goods on offer included, so a trade between the two moves
    // things about but leaves both sums as they are.
    int64_t gold = 0, goods = 0;
    std::map<std::string, int32_t> offered;
};
} // namespace

/// Or the next start would undo what was edited meanwhile.
TEST(JournalTest, AStopLeavesNoneBehindAlsoRightAfterItWasShortened)
{
    const TempFolder folder;
    const std::string text(5 << 20, 'x');
    {
        // The block ends the Journal before the checks below, because it is the stop that has to
        // take the journal away.
        Journal journal(folder.path);
        journal.Add({{"long.json", text}});
        EXPECT_TRUE(journal.Flush());
    }
    EXPECT_EQ(Files::Read(folder.path / "long.json"), text);
    EXPECT_TRUE(Files::IsMissing(folder.path / "journal"));
}

/// Two players buy from each other without a pause while the server is killed again and again: whatever they have heard
/// of has happened, and nothing has happened by half.
TEST(ServerCrashTest, NoTradeIsLostOrDoubled)
{
    constexpr int rounds = 5, stock = 90'000;
    const std::string names[] = {"王安", "李白"};
    const TempFolder folder;
    IPEndPoint address = NetworkHelper::ToIPEndPoint("127.0.0.1:0");
    C2R_BuyMarketItem order{.num = 1, .prite = MarketRules::leastPrice};
    {
        LocalServer server(address, folder.path);
        server.realm.Open();
        // Port 0 lets the system pick a free one. The port it picked is kept for all later starts,
        // so that the buyers know where to go.
        address = server.Address();
        order.proid = MarketRules::Goods().front()->ID32();
        for (const std::string& name : names)
        {
            Guest lord(server, name);
            server.realm.Do(
                [&]
                {
                    Grant(lord.Player(), kGold, 100'000'000);
                    lord.Player().Get<Commodities>().Of(order.proid).number = stock;
                });
            lord.Ask(C2R_CellMarketItem{.proid = order.proid, .num = stock, .prite = order.prite});
        }
    }
    const auto read = [&]
    {
        // Lives only as long as this call, so the address and the folder are free again before the
        // game server starts.
        LocalServer server(address, folder.path);
        Books books;
        for (const std::string& name : names)
        {
            Guest lord(server, name);
            books.offered[name] = lord.Ask(C2R_MarketInfo{}).marketItemDbs.at(0).num;
            books.gold += lord.Player().profile->gold;
            books.goods += lord.Player().Get<Commodities>().Of(order.proid).number + books.offered[name];
        }
        return books;
    };

    std::random_device random;
    std::string program = BUILD_DIR "/game_server", set = "--set", at = "server.address=" + address.ToString(),
                files = "server.files=127.0.0.1:0", where = folder.path;
    for (int round = 0; round < rounds; ++round)
    {
        const Books before = read();
        char* words[] = {program.data(), set.data(), at.data(), set.data(), files.data(), where.data(), nullptr};
        pid_t running = 0;
        ASSERT_EQ(posix_spawn(&running, program.c_str(), nullptr, nullptr, words, environ), 0);

        TService service(2);
        std::map<std::string, Buyer> buyers;
        const auto frame = [&]
        {
            for (const std::string& name : names)
            {
                const auto gone = buyers.find(name);
                // A buyer whose line broke before he heard of a purchase is replaced and tries
                // again. One who has heard of some stays with his closed line, because his counts
                // are needed after the crash.
                if (gone != buyers.end() && gone->second.line->IsDisposed() && gone->second.heard == 0)
                    buyers.erase(gone); // the server isn't there yet
                buyers.try_emplace(name, service, address, name, order);
            }
            service.Update();
        };
        const bool haveTraded = StepUntil(
            [&] { return buyers.size() == 2 && buyers.at(names[0]).heard > 0 && buyers.at(names[1]).heard > 0; },
            frame);
        // The pause of up to 100,000 microseconds, a tenth of a second, makes the kill hit another
        // point of the work each time. The main thread goes on with frame meanwhile, so that
        // trading doesn't stop before the server does.
        std::thread killer(
            [&, pause = std::uniform_int_distribution(0, 100'000)(random)]
            {
                std::this_thread::sleep_for(std::chrono::microseconds(pause));
                kill(running, SIGKILL);
            });
        EXPECT_TRUE(StepUntil([&] { return waitpid(running, nullptr, WNOHANG) == running; }, frame));
        killer.join();
        // Checked only now, since leaving the test earlier would destroy a thread that hasn't been
        // joined and end the whole program.
        ASSERT_TRUE(haveTraded);

        const Books after = read();
        EXPECT_EQ(after.gold, before.gold);
        EXPECT_EQ(after.goods, before.goods);
        for (const bool first : {true, false})
        {
            // What one trader has sold is what the other has bought. If the buyer has asked 41
            // times and heard 40 answers, 40 or 41 pieces may be gone: the last order can have
            // been carried out without its answer getting through.
            const int32_t sold = before.offered.at(names[first]) - after.offered.at(names[first]);
            EXPECT_GE(sold, buyers.at(names[!first]).heard);
            EXPECT_LE(sold, buyers.at(names[!first]).asked);
        }
    }
}
} // namespace Server
