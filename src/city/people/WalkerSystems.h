#pragma once

#include "city/entities/Systems.h"

/// Walkers walk, work for a time, and decide what comes next in the frame after either has ended.
namespace Ecs
{
void WorkerSystem(const Step& step);
void WorkingTimerSystem(const Step& step);
void WorkerMoveEndSystem(const Step& step);

// ---- The same for gatherers
void SummonWorkerSystem(const Step& step);
void SummonWorkingTimerSystem(const Step& step);
void SummonWorkerMoveEndSystem(const Step& step);

/// Keeps each boat under its walker.
void BoatmanSystem(const Step& step);
} // namespace Ecs
