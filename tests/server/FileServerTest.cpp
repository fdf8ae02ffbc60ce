/*
 * Runs a FileServer on the loopback address inside the test process and checks what real clients
 * get from it: curl for whole requests, bare non-blocking sockets where the state of one
 * connection matters. The server advances while the test's own thread steps, through StepUntil or
 * the synchronization context, so a blocking fetch runs on a thread of its own. Port 0 lets the
 * system pick a free port, so clients read the real one back from server.Address().
 */
#include "server/files/FileServer.h"

#include "engine/files/Files.h"
#include "net/transports/Asio.h"
#include "tests/net/Stepping.h"
#include "tests/TempFolder.h"

#include <atomic>
#include <curl/curl.h>
#include <fmt/format.h>
#include <future>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <thread>

namespace
{
struct Fetched
{
    // Stays 0 when no response line has come, for instance after a failed connection.
    long status = 0;
    std::string body;
    CURLcode result;
};

// Blocks until the transfer has ended, so the thread that steps the server must not call it
// directly.
Fetched Fetch(const std::string& url, const char* range, bool onlyHead)
{
    Fetched fetched;
    CURL* curl = curl_easy_init();
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    // Without this curl resolves the dots itself, and "/../secret" would reach the server as
    // "/secret".
    curl_easy_setopt(curl, CURLOPT_PATH_AS_IS, 1L);
    // Ignores any proxy that the environment names, since the server is on this machine.
    curl_easy_setopt(curl, CURLOPT_NOPROXY, "*");
    // A null range sends no Range header at all.
    curl_easy_setopt(curl, CURLOPT_RANGE, range);
    curl_easy_setopt(curl, CURLOPT_NOBODY, onlyHead ? 1L : 0L);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &fetched.body);
    // The plus turns the lambda into a plain function pointer, which a variadic call can't do by
    // itself. Returning any other number than was handed over would make curl abort the transfer.
    curl_easy_setopt(
        curl, CURLOPT_WRITEFUNCTION,
        +[](char* bytes, size_t size, size_t count, std::string* to)
        {
            to->append(bytes, size * count);
            return size * count;
        });
    fetched.result = curl_easy_perform(curl);
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &fetched.status);
    curl_easy_cleanup(curl);
    return fetched;
}

using boost::asio::ip::tcp;

// Connects while the socket still blocks and only then switches it, so that later reads and writes
// return at once with would_block instead of waiting.
tcp::socket LineTo(const FileServer& server)
{
    tcp::socket line(Sockets());
    line.connect(ToAsio<tcp>(server.Address()));
    line.non_blocking(true);
    return line;
}
} // namespace

TEST(FileServerTest, HandsOutFilesAndParts)
{
    const TempFolder folder;
    // Lies beside the root, so a path that climbs out would find a real file and not fail by
    // chance.
    Files::Write(folder / "secret", "secret");
    Files::Write(folder / "root/城 map/a.txt", "0123456789");
    Files::Write(folder / "root/empty", "");
    const std::string large(5'000'000, 'x');
    Files::Write(folder / "root/large", large);
    FileServer server(NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder / "root");

    // Ranges count from 0 and include both ends: of "0123456789", "3-5" is "345" and "-2" is the
    // last two, "89". An end beyond the file is cut to it, a start at its length gives 416, and
    // the backward "5-3" is ignored and gives the whole file with 200.
    const struct
    {
        const char* path;
        const char* range;
        long status;
        std::string body;
        bool onlyHead = false;
    } cases[] = {
        {"/%E5%9F%8E%20map/a.txt", nullptr, 200, "0123456789"},
        {"/%E5%9F%8E%20map/a.txt?v=2", "3-5", 206, "345"},
        {"/%E5%9F%8E%20map/a.txt", "7-", 206, "789"},
        {"/%E5%9F%8E%20map/a.txt", "7-99", 206, "789"},
        {"/%E5%9F%8E%20map/a.txt", "-2", 206, "89"},
        {"/%E5%9F%8E%20map/a.txt", "10-", 416, ""},
        {"/%E5%9F%8E%20map/a.txt", "5-3", 200, "0123456789"},
        {"/%E5%9F%8E%20map/a.txt", nullptr, 200, "", true},
        {"/empty", nullptr, 200, ""},
        {"/large", nullptr, 200, large},
        {"/none", nullptr, 404, ""},
        {"/", nullptr, 404, ""},
        {"/../secret", nullptr, 404, ""},
        {"/%2e%2e/secret", nullptr, 404, ""},
    };
    for (const auto& c : cases)
    {
        const std::string url = "http://" + server.Address().ToString() + c.path;
        auto fetching = std::async(std::launch::async, Fetch, url, c.range, c.onlyHead);
        ASSERT_TRUE(
            StepUntil([&] { return fetching.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }, [] {}));
        const Fetched fetched = fetching.get();
        // A 404 is CURLE_OK too, since curl isn't told to fail on error statuses; this checks the
        // transfer alone.
        EXPECT_EQ(fetched.result, CURLE_OK) << c.path;
        EXPECT_EQ(fetched.status, c.status) << c.path << " " << (c.range ? c.range : "");
        EXPECT_TRUE(fetched.body == c.body) << c.path << " " << (c.range ? c.range : "");
    }
}

// If one update went on serving a line for as long as requests kept coming, it would not return,
// and the count of frames would stay below ten.
TEST(FileServerTest, LetsTheGameGoOnHoweverMuchOneLineAsks)
{
    const TempFolder folder;
    Files::Write(folder / "a", "a");
    const FileServer server(NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder.path);
    std::string requests;
    for (int i = 0; i < 1000; ++i) requests += "GET /a HTTP/1.1\r\n\r\n";

    constexpr int enough = 10;
    // The asking thread moves it from -1 to 0 once, and after that only the main loop adds to it.
    std::atomic<int> frames = -1; // none is counted before the first answer
    tcp::socket line = LineTo(server);
    const auto ask = [&]
    {
        const auto start = std::chrono::steady_clock::now();
        std::vector<char> answers(100'000);
        // Stops after ten counted frames or ten seconds, so the test ends even if the server never
        // lets go.
        for (size_t sent = 0; frames < enough && std::chrono::steady_clock::now() - start < std::chrono::seconds(10);)
        {
            boost::system::error_code ignored;
            // A write may end in the middle of a request, so the next goes on from there. The 1000
            // requests of 19 bytes are 19000; at that offset the remainder is 0 and they begin
            // again.
            sent += line.write_some(boost::asio::buffer(requests) + sent, ignored);
            sent %= requests.size();
            if (line.read_some(boost::asio::buffer(answers), ignored) > 0 && frames < 0) frames = 0;
        }
    };
    auto asking = std::async(std::launch::async, ask);
    while (asking.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
    {
        OneThreadSynchronizationContext::Instance().Update();
        if (frames >= 0) ++frames;
    }
    EXPECT_GE(frames, enough);
}

TEST(FileServerTest, HandsOutOtherFilesWhileOneIsMade)
{
    const TempFolder folder;
    Files::Write(folder / "a", "a");
    std::atomic<bool> isMaking = false, isOver = false;
    const auto make = [&]
    {
        isMaking = true;
        // Gives up after about ten seconds with no content, so a server that can't do both at once
        // fails the last comparison instead of hanging.
        for (int i = 0; i < 1000 && !isOver; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return isOver ? std::optional<std::string>("made") : std::nullopt;
    };
    // Offers make for whatever name is asked, yet "/a" must still come from the folder, as its
    // body has to be "a".
    const FileServer server(NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder.path,
                            [&](const std::string&) { return make; });
    const auto fetch = [&](const char* path)
    { return std::async(std::launch::async, Fetch, "http://" + server.Address().ToString() + path, nullptr, false); };
    const auto hasCome = [](auto& fetching)
    { return fetching.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };
    auto slow = fetch("/made");
    EXPECT_TRUE(StepUntil([&] { return isMaking.load(); }, [] {}));
    auto quick = fetch("/a");
    EXPECT_TRUE(StepUntil([&] { return hasCome(quick); }, [] {}));
    // Set only after the quick file has come, which shows that it didn't wait for the slow one.
    isOver = true;
    EXPECT_TRUE(StepUntil([&] { return hasCome(slow); }, [] {}));
    EXPECT_EQ(quick.get().body + slow.get().body, "amade");
}

TEST(FileServerTest, ClosesTheLineThatHasBeenSilentForLongestWhenThereAreTooMany)
{
    rlimit files{};
    ASSERT_EQ(getrlimit(RLIMIT_NOFILE, &files), 0);
    // The 501 lines alone need 1002 descriptors, as client and server share this process.
    files.rlim_cur = std::min<rlim_t>(files.rlim_max, 4096); // both ends of each line are here
    ASSERT_EQ(setrlimit(RLIMIT_NOFILE, &files), 0);
    const TempFolder folder;
    const FileServer server(NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder.path);
    std::deque<tcp::socket> lines;
    const auto add = [&]
    {
        lines.push_back(LineTo(server));
        OneThreadSynchronizationContext::Instance().UpdateAfter(100);
    };
    // True if at least one byte comes back, whatever the status; false if the line ends first, as
    // answer then keeps its 0. The length 18 leaves out the literal's closing null.
    const auto answers = [&](tcp::socket& line)
    {
        char answer = 0;
        boost::system::error_code error;
        line.write_some(boost::asio::buffer("GET / HTTP/1.1\r\n\r\n", 18), error);
        // Would_block means to keep stepping; any other error counts as the end of the line.
        const auto read = [&]
        {
            return line.read_some(boost::asio::buffer(&answer, 1), error) > 0 ||
                   error != boost::asio::error::would_block;
        };
        EXPECT_TRUE(StepUntil(read, [] {}));
        return answer != 0;
    };
    for (int i = 0; i < 500; ++i) add();
    // Being heard makes the oldest line the most recent, so the 501st pushes out lines[1] and not
    // lines[0].
    EXPECT_TRUE(answers(lines[0]));
    add();
    EXPECT_TRUE(answers(lines[0]));
    EXPECT_FALSE(answers(lines[1]));
    EXPECT_TRUE(answers(lines[2]));
    EXPECT_TRUE(answers(lines.back()));
}
