#pragma once

#include <cstdint>
#include <filesystem>
#include <iosfwd>
#include <string>

/// A player who taps, drags and types at random, whose line is bad and whose device dies now and then. All he does are
/// the driver's commands, so it can be done again.
namespace Monkey
{
/// He follows one of the tour's scripts for a while, then makes so many moves of his own; instead of
/// none at all, the server floods him with nonsense. Each is written to `course`
/// before it is done. Gives what went wrong, a line for each.
std::string Play(uint32_t seed, int moves, const std::filesystem::path& tour, std::ostream& course);

/// The same with the commands of a course.
std::string Repeat(std::istream& course);
} // namespace Monkey
