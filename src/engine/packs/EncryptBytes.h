#pragma once

#include <string>

/// Scrambles bytes from `offset` on, or unscrambles them: doing it twice changes nothing. It hides, it doesn't protect.
inline void EncryptBytes(std::string& bytes, size_t offset)
{
    constexpr size_t period = 69;
    for (size_t i = offset; i < bytes.size(); ++i)
        bytes[i] = static_cast<char>(bytes[i] ^ static_cast<char>((i % period + 1) * 151));
}
