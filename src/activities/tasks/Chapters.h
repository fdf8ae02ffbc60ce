#pragma once

#include "records/Amounts.h"

struct up_levelProperty;

/// The lord's levels: each is a chapter with its tasks, its reward and, for some, a story.
namespace Chapters
{
constexpr int32_t lastWithTasks = 44;

/// The player has reached the top level, which is logged.
bool IsLast();
/// For whoever changes his level, or finds it changed: begins its tasks. One that he hasn't had before is paid and
/// celebrated, once; on a new device the one that he comes with counts as paid.
void FollowLevel();
/// To the next level, without asking a server.
void RiseAlone();

Amounts RewardsOf(const up_levelProperty& level);

/// What happens when its card has been read: the guide, a disaster, tasks that may be done already.
void Begin(int32_t chapter);
} // namespace Chapters
