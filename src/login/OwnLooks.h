#pragma once

#include <cstdint>
#include <string>

/// The lord's portrait and name change at once, before the server has agreed.
namespace OwnLooks
{
void ChooseHead(int32_t icon);
/// Gives the request's number, or 0 without a connection.
int32_t ChooseName(const std::string& name);
/// The server has refused that request. If it was one of these, the old looks are back; says whether it was.
bool TakeBack(int32_t rpcId);
} // namespace OwnLooks
