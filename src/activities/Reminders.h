#pragma once

#include "engine/scene/Routine.h"

/// What comes up by itself a while after a window has started it.
namespace Reminders
{
/// A hint that the player doesn't know yet.
Routine ShowGameHint();
/// Once a day, a beginner who has used no gift code is invited into the chat group.
Routine ShowQQGiftHint(Owner asker);
/// Asks when the next reward for time spent is due; "F2C_TimeAwardInfo" tells of the answer.
void LoadTimeAward();
} // namespace Reminders
