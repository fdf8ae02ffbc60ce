#pragma once

#include "framework/managers/ZManagerTemplate.h"

#include <cstdint>
#include <deque>

/// Lets icons of what the player gains and spends fly up over the windows, one after the other. What
/// waits of the same thing flies as one sum: a road is paid piece by piece.
class EffectManager final : public ZManagerTemplate<EffectManager>
{
public:
    /// `isColor`: spent, shown red.
    void AddUIFlyQueue(int32_t id, int32_t num, bool isColor);

private:
    struct Item
    {
        int32_t id, num;
        bool color;
    };
    float ReleaseNext();

    std::deque<Item> FlyQueue;
    bool isReleasing = false;
};
