/*
 * Sends requests to a scripted server and checks the status, reply and error they end with. Fetch
 * is a routine that waits for one request, and Await steps the routines until it is over. The last
 * test stops such a routine halfway instead, to see its request end with it.
 */
#include "engine/files/WebRequest.h"

#include "tests/net/Stepping.h"
#include "tests/ScriptedWeb.h"

#include <gmock/gmock.h>

using namespace std::string_literals;
using testing::HasSubstr;

namespace
{
// The routine holds references, so the request and the flag must stay alive until it has ended.
// Await sees to that by waiting for the flag.
Routine Fetch(WebRequest& request, bool& isOver)
{
    co_await request;
    isOver = true;
}

void Await(WebRequest& request)
{
    bool isOver = false;
    Routines::Start({}, Fetch(request, isOver));
    EXPECT_TRUE(StepUntil([&] { return isOver; }, Routines::Step)) << request.url;
}
} // namespace

TEST(WebRequestTest, TellsGoodAnswersFromBadOnes)
{
    // It is declared before the server, whose answers refer to it.
    const std::string large(3'000'000, 'x');
    ScriptedWeb web(
        [&](const ScriptedWeb::Request& request) -> std::string
        {
            const auto& path = request.path;
            if (path == "/good") return ScriptedWeb::Reply(200, "text");
            if (path == "/large") return ScriptedWeb::Reply(200, large);
            if (path == "/moved") return ScriptedWeb::Reply(302, "elsewhere", "Location: /good\r\n");
            if (path == "/file") return ScriptedWeb::Reply(302, "", "Location: file:///etc/passwd\r\n");
            // The cut falls two letters into the body, so the client gets te and then waits in
            // vain for the rest.
            if (path == "/cut") return ScriptedWeb::Reply(200, "text").substr(0, 61);
            if (path == "/silent") return "";
            return ScriptedWeb::Reply(404, "page");
        });
    // A status of 0 means that no answer came. A page with status 404 is still handed over, but
    // with an error. A redirect to another web page is followed, while one to a local file is not
    // and ends with the 302 itself.
    const struct
    {
        std::string url;
        long status;
        std::string reply;
        bool isGood;
    } cases[] = {
        {web.Url("/good"), 200, "text", true},  {web.Url("/large"), 200, large, true},
        {web.Url("/moved"), 200, "text", true}, {web.Url("/none"), 404, "page", false},
        {web.Url("/file"), 302, "", false},     {web.Url("/cut"), 200, "te", false},
        {web.Url("/silent"), 0, "", false},     {"http://127.0.0.1:1/", 0, "", false},
        {"file:///etc/passwd", 0, "", false},   {"", 0, "", false},
    };
    for (const auto& c : cases)
    {
        WebRequest request(c.url);
        // Cases that must fail get a short time, as some of them end only when it runs out. The
        // good ones get plenty, and a limit that lets the large answer through.
        request.timeout = c.isGood ? 20 : 0.3f;
        if (c.isGood) request.largest = large.size();
        Await(request);
        EXPECT_EQ(request.status, c.status) << c.url;
        // The comparison is made outside the macro, so a failure does not print three million
        // letters.
        EXPECT_TRUE(request.reply == c.reply) << c.url;
        EXPECT_EQ(request.error.empty(), c.isGood) << c.url << ": " << request.error;
    }
}

TEST(WebRequestTest, TakesNoMoreThanASmallAnswer)
{
    // This answer does not announce its length, so the limit of 1 MiB has to be kept while the
    // bytes arrive.
    const std::string unannounced = "HTTP/1.1 200 Said\r\n\r\n" + std::string(3'000'000, 'x');
    ScriptedWeb web([&](const ScriptedWeb::Request&) { return unannounced; });
    WebRequest request(web.Url("/digest"));
    Await(request);
    EXPECT_THAT(request.error, HasSubstr("too long"));
    EXPECT_LE(request.reply.size(), 1u << 20);
}

TEST(WebRequestTest, SendsJsonAndForms)
{
    // The server sends back the method, the content type and the body, so the reply shows what was
    // sent.
    ScriptedWeb web(
        [](const ScriptedWeb::Request& request)
        { return ScriptedWeb::Reply(200, request.method + request.headers.at("content-type") + request.body); });
    WebRequest json(web.Url("/"));
    json.contentType = "application/json";
    json.body = "{}";
    Await(json);
    EXPECT_EQ(json.reply, "POSTapplication/json{}");

    WebRequest form(web.Url("/"));
    form.form = {{.name = "pos", .value = "2"},
                 {.name = "file", .value = "b\0c"s, .fileName = "7.zip", .type = ".zip"}};
    Await(form);
    EXPECT_THAT(form.reply, HasSubstr("name=\"pos\"\r\n\r\n2\r\n"));
    EXPECT_THAT(form.reply, HasSubstr("filename=\"7.zip\"\r\nContent-Type: .zip\r\n\r\nb\0c\r\n"s));
}

TEST(WebRequestTest, IsBrokenOffWithItsRoutine)
{
    ScriptedWeb web([](const ScriptedWeb::Request&) { return ""; });
    // The address is taken by value because the routine goes on after this call has returned.
    const auto fetch = [](std::string url) -> Routine
    {
        WebRequest request(url);
        co_await request;
    };
    RunningRoutine running = Routines::Start({}, fetch(web.Url("/")));
    Routines::Step();
    EXPECT_TRUE(WebRequest::AnyUnderWay());
    // The request lives in the routine's own frame, so stopping the routine destroys it and takes
    // it off the network.
    running.Stop();
    EXPECT_FALSE(WebRequest::AnyUnderWay());
}
