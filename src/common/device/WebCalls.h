#pragma once

#include "engine/Args.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

class WebRequest;

/// Calls to the game's web service, which is a server of its own: JSON there and back.
namespace ZCommonFunction
{
/// The service's address, with a slash at its end; empty when the build has none.
std::string httpUrl();

/// Posts this JSON once it is sent.
std::unique_ptr<WebRequest> CreateHttpMsg(std::string url, std::string json);

/// Posts the request. The reply comes as the event "NetRespEvent" (reply, resp, action), a failure as
/// "NetRespErrorEvent" (resp); an empty reply raises nothing. `resp` and `action` are for whoever hears them.
void SendHttp(const nlohmann::json& request, std::string url, std::string resp, Arg action = {});
Routine HttpPostRequest(std::string url, std::string json, std::string resp, Arg action);

/// Posts the request to that call of the service. The callback hears whether it succeeded, and what came: null when
/// that was no JSON. A failure is also told to the player.
void SendHttpRequest(std::string call, nlohmann::json request,
                     std::function<void(bool isGood, const nlohmann::json& reply)> callBack);

/// Only writes the request into the log.
void Send(std::string_view head, const nlohmann::json& content);

/// Asks the web server of the setting server.time for its date, as HTTP writes it. It is empty after any failure.
Routine GetNetDateTime(std::string& date);
} // namespace ZCommonFunction
