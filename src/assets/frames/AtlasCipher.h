#pragma once

#include <string>
#include <string_view>

/// The documents and pictures of most atlases are enciphered, each as a whole, with the setting `atlas.key`.
namespace AtlasCipher
{
/// Whether those of a layout's folder are.
bool IsUsedFor(std::string_view folder);

/// Both throw when they fail.
std::string DecryptData(std::string_view bytes);
std::string EncryptData(std::string_view bytes);
} // namespace AtlasCipher
