#pragma once

#include <string>
#include <string_view>

/// A line of the log as standard error shows it: its <color> tags paint a terminal, and are left out elsewhere.
std::string ForTerminal(std::string_view text, bool isTerminal);
