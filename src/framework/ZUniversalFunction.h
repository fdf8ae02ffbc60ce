#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Camera;

/// Small tools that many parts of the framework use.
class ZUniversalFunction
{
public:
    /// Sets or clears the bits of `code` in `main`; a code of 0 stands for all bits.
    static int32_t SetMaskCode(int32_t main, int32_t code, bool isMask);
    static bool IsContainSameType(int32_t main, int32_t use) { return (main & use) != 0; }

    // ---- The place of a scene's point among the windows and back: where both cameras show it on the same pixel.
    static Vector2 WorldToUIPoint(const Vector3& worldPos);
    static Vector2 CamWorldToUIPoint(const Camera& camera, const Vector3& worldPos);
    static Vector2 UIToWorld(const Vector3& worldPos);

    /// Takes the tags out of a text: "a[x]b[y]" gives "ab", "x", "y".
    static std::vector<std::string> GetChunk(std::string key, std::string_view open, std::string_view close);
};
