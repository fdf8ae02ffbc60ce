#pragma once

#include "protocol/F2C_FeifTasks.h"

#include <vector>

struct Task_DataProperty;

/// The tasks that the server counts.
namespace FiefTasks
{
/// As the server last told it; none when it hasn't.
const ZModel::FeifTaskData* GetItem(int32_t proId);
/// Those of the table that are open to the player and not yet rewarded.
std::vector<const Task_DataProperty*> Offered();
} // namespace FiefTasks
