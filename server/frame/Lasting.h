#pragma once

#include "protocol/Message.h"

namespace Server
{
class Player;
class Realm;
struct Rule;

/// Answers a question of a kind that lasts, and keeps it, so that he is told again whenever the answer is another one.
SharedMessage AnswerLasting(Player& player, const Rule& rule, const SharedMessage& question);
/// Tells everybody the answers that the work has changed.
void TellLasting(Realm& realm);
} // namespace Server
