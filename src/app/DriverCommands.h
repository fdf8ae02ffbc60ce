#pragma once

#include <iosfwd>
#include <string>
#include <string_view>

class Driver;

/// The driver by commands: one a line, each with its answer on one line.
/// A new command is a function and its row in DriverCommands.cpp.
namespace DriverCommands
{
/// The answer. Throws when it can't be done.
std::string Run(Driver& driver, std::string_view line);

/// Runs them all; a failure is answered with "error: …". False when there was one.
bool RunAll(Driver& driver, std::istream& commands, std::ostream& answers);
} // namespace DriverCommands
