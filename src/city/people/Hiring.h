#pragma once

#include <cstdint>

/// What the worker button of a building does. Its gatherer sets out, and for a fee the building yields goods at a
/// steady pace until the game ends.
namespace Hiring
{
/// Whether it has been paid for.
bool IsWorker(int64_t id);
void AddWorker(int64_t id, int32_t itemid, float maxtime, int32_t num);

/// What one costs, in gold.
int32_t Fee();
/// Hires, calls an unpaid gatherer home, or tells why not. He is paid once he has found a way to his work.
void Press(int64_t id);
} // namespace Hiring
