/*
 * Posts JSON to web servers in routines that run on the engine, so that callers don't wait.
 * SendHttp reports through player events, SendHttpRequest through a callback; both build their
 * request with CreateHttpMsg. What they log of requests and replies goes through Masked first,
 * which hides members by their names. GetNetDateTime stands apart and reads only a header of the
 * answer.
 */
#include "common/device/WebCalls.h"

#include "common/DialogManager.h"
#include "engine/files/Settings.h"
#include "engine/files/WebRequest.h"
#include "engine/Log.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "framework/ZEngineManager.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace
{
using nlohmann::json;

// Looks for the words anywhere in the lower-cased name, so "accessToken" and "PrepayId" match, but
// "design" does too, because of "sign".
bool IsSecret(std::string name)
{
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    constexpr const char* secrets[] = {"password", "pwd", "secret", "token", "sign", "prepay"};
    return std::ranges::any_of(secrets, [&](const char* word) { return name.find(word) != name.npos; });
}

void Mask(json& value)
{
    // For an array items() gives the indices as names, hence the test for an object. A secret
    // member is replaced whole, even when it is an object; other objects and arrays are searched
    // to their full depth.
    for (auto& [name, member] : value.items())
        if (value.is_object() && IsSecret(name))
            member = "***";
        else if (member.is_structured())
            Mask(member);
}

/// For the log.
std::string Masked(const std::string& text)
{
    // The false turns exceptions off: bad JSON gives a discarded value instead.
    json value = json::parse(text, nullptr, false);
    if (value.is_discarded()) return fmt::format("{} bytes", text.size()); // what it holds can't be told
    if (value.is_structured()) Mask(value);
    return value.dump(-1, ' ', false, json::error_handler_t::replace);
}
} // namespace

std::string ZCommonFunction::httpUrl() { return Settings::Text("server.web"); }

std::unique_ptr<WebRequest> ZCommonFunction::CreateHttpMsg(std::string url, std::string json)
{
    auto request = std::make_unique<WebRequest>(std::move(url));
    request->contentType = "application/json";
    request->body = std::move(json);
    return request;
}

void ZCommonFunction::SendHttp(const json& request, std::string url, std::string resp, Arg action)
{
    Routines::Start(ZEngineManager::Engine(),
                    HttpPostRequest(std::move(url), request.dump(), std::move(resp), std::move(action)), "SendHttp");
}

// The parameters are taken by value so that they live in the coroutine's frame; references could
// dangle once SendHttp has returned.
Routine ZCommonFunction::HttpPostRequest(std::string url, std::string json, std::string resp, Arg action)
{
    Debuge::Log("发送协议：" + Masked(json));
    // An optional wait in seconds before sending; zero or less skips it.
    if (const int delay = Settings::Number("server.webDelay"); delay > 0)
        co_await RealSeconds(static_cast<float>(delay));
    const auto request = CreateHttpMsg(url, json);
    request->timeout = 60;
    co_await *request;
    // Only the error text decides here; the status isn't looked at, unlike in HttpRequest.
    if (!request->error.empty())
    {
        Log::Error("报错" + url + "  " + request->error);
        PlayerManager::Send("NetRespErrorEvent", {resp});
    }
    else if (request->reply.empty())
        Debuge::Log("没有内容=");
    else
    {
        Log::Info("收到协议:<color=#002DFF>" + resp + "</color>：" + Masked(request->reply));
        PlayerManager::Send("NetRespEvent", {request->reply, resp, action});
    }
}

static Routine HttpRequest(std::string call, std::string json,
                           std::function<void(bool, const nlohmann::json&)> callBack)
{
    const auto message = ZCommonFunction::CreateHttpMsg(ZCommonFunction::httpUrl() + call, json);
    WebRequest& request = *message;
    co_await request;
    // Written after the wait, so in the log the request stands beside its reply and not at the
    // time of sending.
    Debuge::Log(fmt::format("<color=#006600>发送协议:</color>{}:{}", call, Masked(json)));
    // Just 200 counts as success; 201 or 204 is reported as a failure.
    const bool isGood = request.error.empty() && request.status == 200;
    if (!isGood)
    {
        Log::Error(fmt::format("{}网络请求报错:{}-{}", request.url, request.error, request.status));
        DialogManager::ShowTips("Network Connection Failure");
    }
    Debuge::Log(fmt::format("<color=#006666>收到了协议</color>：{}<color=#006666>  数据</color>：{}", call,
                            Masked(request.reply)));
    const auto reply = nlohmann::json::parse(request.reply, nullptr, false);
    // Runs after a failure too, with whatever JSON the body held, so the callback must look at its
    // first argument. An empty std::function would throw here.
    callBack(isGood, reply.is_discarded() ? nlohmann::json() : reply);
}

void ZCommonFunction::SendHttpRequest(std::string call, json request, std::function<void(bool, const json&)> callBack)
{
    Routines::Start(ZEngineManager::Engine(), HttpRequest(std::move(call), request.dump(), std::move(callBack)),
                    "SendHttpRequest");
}

void ZCommonFunction::Send(std::string_view head, const json& content)
{
    Log::Info(fmt::format("发送协议头：<color=green>{}</color>  内容：{}", head, Masked(content.dump())));
}

Routine ZCommonFunction::GetNetDateTime(std::string& date)
{
    // The result goes through a reference, so the caller's string must outlive the routine.
    WebRequest request(Settings::Text("server.time"));
    request.timeout = 3;
    request.receive = [](std::string_view) {}; // whatever page it is
    co_await request;
    date = request.error.empty() ? request.Header("Date") : "";
}
