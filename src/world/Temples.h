#pragma once

#include "protocol/TempleData.h"

/// The player's temples.
namespace Temples
{
/// Takes what the server says of one. The home city's also tells how large the territory is.
void SetTemple(const ZModel::TempleData& data);
} // namespace Temples
