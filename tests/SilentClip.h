#pragma once

#include "engine/scene/AudioSource.h"

/// A sound that lasts so many seconds.
inline AudioClipPtr SilentClip(std::string name, size_t seconds)
{
    return std::make_shared<AudioClip>(
        AudioClip{std::move(name), 100, 1, std::make_shared<const std::vector<int16_t>>(seconds * 100)});
}
