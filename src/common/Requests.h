#pragma once

#include "net/dispatch/OpcodeTypeComponent.h"
#include "net/NetworkComponent.h"

namespace ZCommonFunction
{
/// Asks the game server for something. The answer comes as a message of its own. Without a connection the request is
/// dropped. Gives the number that the answer will have, or 0.
///
///     ZCommonFunction::Send(C2F_RenameName{.mid = heroId, .name = name});
template <IsMessage Request>
int32_t Send(Request request)
{
    const auto session = NetworkComponent::Instance().mFirstSession;
    return session ? session->Call(std::move(request)) : 0;
}

/// The same, and `then` hears the answer to just this request, also a refusal, before anybody else. Its owner must
/// still be there. What the player has pressed for, and what is to happen whatever he closes meanwhile, has none: `{}`.
///
///     ZCommonFunction::Send(C2F_SaveData{.pos = pos}, {}, [](const F2C_SaveData& reply) { … });
template <IsMessage Request>
int32_t Send(Request request, Owner owner, std::function<void(const typename Request::Reply&)> then)
{
    const int32_t number = Send(std::move(request));
    if (number != 0) OpcodeTypeComponent::Instance().AwaitAnswer(number, std::move(owner), std::move(then));
    return number;
}
/// A window's question: `show` hears the good answers to it, and to none that was asked for something else.
///
///     ZCommonFunction::Send(C2F_TempleDBInfo{.templeId = id}, this, &TempleInfoPanel::ShowTemple);
template <IsMessage Request, class Window, class Panel>
int32_t Send(Request request, Window* window, void (Panel::*show)(const typename Request::Reply&))
{
    const int32_t number = Send(std::move(request));
    window->HearAnswer(number, show);
    return number;
}
} // namespace ZCommonFunction
