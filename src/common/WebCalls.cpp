/*
 * Posts JSON to a web server and hands the outcome on as a PlayerManager message. The routine
 * waits for the reply without blocking its caller; `resp` travels along to tell listeners which
 * request was answered. A failure sends NetRespErrorEvent, a reply with content NetRespEvent, and
 * an empty reply is just logged. Request and reply bodies pass through a mask before they are
 * logged.
 */
#include "common/WebCalls.h"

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

bool IsSecret(std::string name)
{
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    constexpr const char* secrets[] = {"password", "pwd", "secret", "token", "sign", "prepay"};
    // Matches parts of names, so "userToken" is masked, and so is "design" because of its "sign".
    return std::ranges::any_of(secrets, [&](const char* word) { return name.find(word) != name.npos; });
}

void Mask(json& value)
{
    // Goes down through arrays as well as objects. A secret member is replaced whole, whatever it
    // holds.
    for (auto& [name, member] : value.items())
        if (value.is_object() && IsSecret(name))
            member = "***";
        else if (member.is_structured())
            Mask(member);
}

/// For the log.
std::string Masked(const std::string& text)
{
    json value = json::parse(text, nullptr, false);
    if (value.is_discarded()) return fmt::format("{} bytes", text.size()); // what it holds can't be told
    if (value.is_structured()) Mask(value);
    return value.dump(-1, ' ', false, json::error_handler_t::replace);
}
} // namespace

std::string ZCommonFunction::httpUrl() { return Settings::Text("server.web"); }

void ZCommonFunction::SendHttp(const json& request, std::string url, std::string resp, Arg action)
{
    Routines::Start(ZEngineManager::Engine(),
                    HttpPostRequest(std::move(url), request.dump(), std::move(resp), std::move(action)), "SendHttp");
}

// Takes its texts by value because it outlives the call: after the wait, references to the
// caller's temporaries would dangle.
Routine ZCommonFunction::HttpPostRequest(std::string url, std::string json, std::string resp, Arg action)
{
    Debuge::Log("发送协议：" + Masked(json));
    WebRequest request(url);
    request.contentType = "application/json";
    request.body = json;
    request.timeout = 60;
    co_await request;
    if (!request.error.empty())
    {
        Log::Error("报错" + url + "  " + request.error);
        PlayerManager::Send("NetRespErrorEvent", {resp});
    }
    else if (request.reply.empty())
        Debuge::Log("没有内容=");
    else
    {
        Log::Info("收到协议:<color=#002DFF>" + resp + "</color>：" + Masked(request.reply));
        PlayerManager::Send("NetRespEvent", {request.reply, resp, action});
    }
}

// Writes through the reference after the wait, so the caller's string has to live until the
// routine ends. A failure empties it.
Routine ZCommonFunction::GetNetDateTime(std::string& date)
{
    WebRequest request(Settings::Text("server.time"));
    request.timeout = 3;
    co_await request;
    date = request.error.empty() ? request.Header("Date") : "";
}
