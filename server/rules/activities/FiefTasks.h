#pragma once

#include <cstdint>

namespace Server
{
class Player;

/// The task counts as done, whatever he has reached: he has watched a video for it.
void CompleteFiefTask(Player& player, int32_t proId);
} // namespace Server
