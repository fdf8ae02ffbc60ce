/*
 * Sends requests to a scripted web server and checks what comes back by the two ways: as events
 * from SendHttp and through a callback from SendHttpRequest. The replies arrive on other steps
 * than the call, so the tests step the routines until no request is under way and then once more.
 * The log is collected from the start to prove that passwords are masked in it.
 */
#include "common/device/WebCalls.h"

#include "engine/files/Settings.h"
#include "engine/files/WebRequest.h"
#include "tests/LogLines.h"
#include "tests/net/Stepping.h"
#include "tests/save/PlayerFixture.h"
#include "tests/ScriptedWeb.h"

#include <nlohmann/json.hpp>

class WebCallsTest : public PlayerFixture
{
};

TEST_F(WebCallsTest, RepliesAndFailuresBecomeEvents)
{
    ScriptedWeb web(
        [](const ScriptedWeb::Request& request)
        {
            // An empty reply raises no event: the log below names just the other two paths.
            if (request.path == "/empty") return ScriptedWeb::Reply(200, "");
            if (request.path == "/broken") return ScriptedWeb::Reply(500, "page");
            return ScriptedWeb::Reply(200, request.body);
        });
    LogLines log;
    for (const char* path : {"/empty", "/broken", "/good"})
    {
        ZCommonFunction::SendHttp({{"uid", 7}, {"list", {{{"passWord", "rose"}}}}}, web.Url(path), path, 5);
        EXPECT_TRUE(StepUntil([] { return !WebRequest::AnyUnderWay(); }, Routines::Step));
    }
    Routines::Step();
    // The JSON library sorts its keys, so list comes before uid; the path and the 5 travel with
    // the reply.
    EXPECT_EQ(Happened(), "NetRespErrorEvent:/broken "
                          "NetRespEvent:{\"list\":[{\"passWord\":\"rose\"}],\"uid\":7}:/good:5 ");

    Settings::Set("server.web=" + web.Url("/"));
    std::string answers;
    for (const char* call : {"broken", "good"})
    {
        // After a failure the callback still runs, with false and a null reply.
        ZCommonFunction::SendHttpRequest(call, {{"passWord", "rose"}}, [&](bool isGood, const nlohmann::json& reply)
                                         { answers += (isGood ? "good:" : "bad:") + reply.dump() + " "; });
        EXPECT_TRUE(StepUntil([] { return !WebRequest::AnyUnderWay(); }, Routines::Step));
        Routines::Step();
    }
    EXPECT_EQ(answers, "bad:null good:{\"passWord\":\"rose\"} ");
    const std::string lines = log.Take();
    // The mask is for the log alone; the event and the callback above carry the real value.
    EXPECT_THAT(lines, testing::HasSubstr("\"passWord\":\"***\""));
    EXPECT_THAT(lines, testing::Not(testing::HasSubstr("rose")));
}
