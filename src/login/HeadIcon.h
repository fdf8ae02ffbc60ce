#pragma once

#include <cstdint>

/// The lord's portrait changes at once, before the server has agreed.
namespace HeadIcon
{
void Choose(int32_t icon);
/// The server has refused that request. If it was for a portrait, the old one is back; says whether it was.
bool TakeBack(int32_t rpcId);
} // namespace HeadIcon
