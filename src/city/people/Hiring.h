#pragma once

#include <cstdint>
#include <functional>

/// What the worker button of a building does. For a fee the building yields goods at a steady pace until the game ends,
/// and its gatherer sets out.
namespace Hiring
{
/// Whether it has been paid for.
bool IsWorker(int64_t id);
void AddWorker(int64_t id, int32_t itemid, float maxtime, int32_t num);

/// Hires, calls an unpaid gatherer home, or tells why not. `changed` is called at once, with whether one is at work
/// now.
void Press(int64_t id, const std::function<void(bool isAtWork)>& changed);
} // namespace Hiring
