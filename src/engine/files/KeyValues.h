#pragma once

#include <string>

/// Small things that the device remembers by name, whoever plays. They lie in the clear: no secrets.
namespace KeyValues
{
/// Empty when it was never set.
std::string Get(const std::string& key);
void Set(const std::string& key, const std::string& value);
} // namespace KeyValues
