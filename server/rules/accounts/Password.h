#pragma once

#include <string>
#include <string_view>

/// What the server keeps instead of a password.
namespace Password
{
std::string Seal(std::string_view password);
bool Fits(std::string_view password, std::string_view sealed);
} // namespace Password
