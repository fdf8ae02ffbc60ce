#include "server/files/FileServer.h"

#include "engine/files/Files.h"
#include "tests/net/Stepping.h"
#include "tests/TempFolder.h"

#include <curl/curl.h>
#include <fmt/format.h>
#include <future>
#include <gtest/gtest.h>

namespace
{
struct Fetched
{
    long status = 0;
    std::string body;
    CURLcode result;
};

Fetched Fetch(const std::string& url, const char* range, bool onlyHead)
{
    Fetched fetched;
    CURL* curl = curl_easy_init();
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl, CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(curl, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(curl, CURLOPT_RANGE, range);
    curl_easy_setopt(curl, CURLOPT_NOBODY, onlyHead ? 1L : 0L);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &fetched.body);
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
} // namespace

TEST(FileServerTest, HandsOutFilesAndParts)
{
    const TempFolder folder;
    Files::Write(folder / "secret", "secret");
    Files::Write(folder / "root/城 map/a.txt", "0123456789");
    Files::Write(folder / "root/empty", "");
    const std::string large(5'000'000, 'x');
    Files::Write(folder / "root/large", large);
    FileServer server(NetworkHelper::ToIPEndPoint("127.0.0.1:0"), folder / "root");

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
        EXPECT_EQ(fetched.result, CURLE_OK) << c.path;
        EXPECT_EQ(fetched.status, c.status) << c.path << " " << (c.range ? c.range : "");
        EXPECT_TRUE(fetched.body == c.body) << c.path << " " << (c.range ? c.range : "");
    }
}
