#pragma once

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
} // namespace ZCommonFunction
