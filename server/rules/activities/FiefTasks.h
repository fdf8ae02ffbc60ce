#pragma once

#include <cstdint>

namespace Server
{
class Player;

/// The task counts as done, whatever he has reached, for the pass that he has spent in place of a video.
void CompleteFiefTask(Player& player, int32_t proId);
} // namespace Server
