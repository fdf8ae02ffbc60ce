#pragma once

#include <string>
#include <vector>

/// What was caught at a boundary. The game goes on, but in ordinary play there is none: the tour sees to that.
namespace Failures
{
/// Logs it as an error. Usable from any thread.
void Report(std::string text);
/// The first few since the last call.
std::vector<std::string> Take();
} // namespace Failures
