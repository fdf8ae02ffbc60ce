#pragma once

#include <string>

/// Small things that the device remembers by name, whoever plays. They lie in the clear: no secrets.
/// A damaged file is set aside, and what is still whole in it goes on.
namespace KeyValues
{
/// Empty when it was never set.
std::string Get(const std::string& key);
void Set(const std::string& key, const std::string& value);
} // namespace KeyValues
