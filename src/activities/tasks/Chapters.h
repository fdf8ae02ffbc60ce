#pragma once

#include "records/Amounts.h"

struct up_levelProperty;

/// The lord's levels: each is a chapter with its tasks, its reward and, for some, a story.
namespace Chapters
{
constexpr int32_t lastWithTasks = 44;

/// The player has reached the top level, which is logged.
bool IsLast();
/// Whether the record of tasks is that of his level, as the table has it now.
bool HasCurrentTasks();
/// Begins the tasks of his level. A level that he hasn't had before is celebrated and paid.
void CheckTask();

Amounts RewardsOf(const up_levelProperty& level);
void Grant(const Amounts& rewards);

/// What happens when its card has been read: the guide, a disaster, tasks that may be done already.
void Begin(int32_t chapter);
} // namespace Chapters
