#pragma once

#include <functional>
#include <string>

/// The device's web browser.
namespace Browser
{
/// Shows a web address; anything else is refused.
void Open(const std::string& address);
/// Set by the program; without a display there is none.
extern std::function<void(const std::string& address)> show;
} // namespace Browser
