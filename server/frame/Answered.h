#pragma once

#include "server/frame/Packets.h"
#include "server/frame/Player.h"

#include <functional>

namespace Server
{
/// A device repeats some requests until it has heard the answer, because it has a half of its own to do. Their numbers
/// are below 0, and each is used once. The first time `answer` gives the reply, later the player's record of the last
/// ones that this device has had. To be called in the work that answers: what is taken back there was never answered.
Packets AnswerOnce(Player& player, const std::string& device, int32_t number, const std::function<Packets()>& answer);
} // namespace Server
