#pragma once

#include "net/NetworkComponent.h"

namespace ZCommonFunction
{
/// Asks the game server for something. The answer comes as a message of its own. Without a connection the request is
/// dropped.
///
///     ZCommonFunction::Send(C2F_RenameName{.mid = heroId, .name = name});
template <IsMessage Request>
void Send(Request request)
{
    if (const auto session = NetworkComponent::Instance().mFirstSession) session->Call(std::move(request));
}
} // namespace ZCommonFunction
