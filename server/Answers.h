#pragma once

#include "net/ErrorCode.h"
#include "protocol/Message.h"
#include "server/Players.h"

#include <functional>
#include <span>

class LocalServer;

/// One connection, as an answer sees it.
struct Visit
{
    LocalServer& server;
    Player* player = nullptr;             // who has logged in at the gate
    std::vector<SharedMessage> notices{}; // go out before the reply
};

/// How one kind of request is answered. The reply comes as an empty success and may be filled:
///
///     void CreateRole(Player& player, const C2F_CreateRole& request, F2C_CreateRole& reply);
///
/// A function that wants the player is only called for one who has logged in.
struct Answer
{
    const MessageType* request;
    std::function<void(Visit&, const void* request, void* reply)> fill;

    template <class Who, IsMessage Request>
    Answer(void (*answer)(Who&, const Request&, typename Request::Reply&)) : request(&Request::Type)
    {
        fill = [answer](Visit& visit, const void* received, void* empty)
        {
            const auto& request = *static_cast<const Request*>(received);
            auto& reply = *static_cast<typename Request::Reply*>(empty);
            if constexpr (std::is_same_v<Who, Visit>)
                answer(visit, request, reply);
            else if (visit.player)
                answer(*visit.player, request, reply);
            else
                reply.error = ErrorCode::ERR_ConnectGateKeyError;
        };
    }
};

/// By topic. A new list is added to the table in LocalServer.cpp.
std::span<const Answer> AccountAnswers();
std::span<const Answer> PurseAnswers();
