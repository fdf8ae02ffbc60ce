#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// Small tools that many parts of the framework use.
class ZUniversalFunction
{
public:
    /// Sets or clears the bits of `code` in `main`; a code of 0 stands for all bits.
    static int32_t SetMaskCode(int32_t main, int32_t code, bool isMask);
    static bool IsContainSameType(int32_t main, int32_t use) { return (main & use) != 0; }

    /// Takes the tags out of a text: "a[x]b[y]" gives "ab", "x", "y".
    static std::vector<std::string> GetChunk(std::string key, std::string_view open, std::string_view close);
};
