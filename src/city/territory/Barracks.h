#pragma once

#include "records/saves/Army.h"

/// The lord's soldiers in training.
namespace Barracks
{
/// As they stand now, the batches of each row of the table of drills as one.
const DataDrillSlodierInfo& InTraining();
} // namespace Barracks
