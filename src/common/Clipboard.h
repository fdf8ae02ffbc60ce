#pragma once

#include <string>
#include <string_view>

/// What only some phones offer. On other machines nothing is copied and nothing is kept.
namespace Clipboard
{
inline void SetIosClipboard(std::string_view) {}
inline void SaveToKeychain(std::string_view) {}
inline std::string GetFromKeychain() { return {}; }
} // namespace Clipboard
