#pragma once

#include "assets/ResourceRule.h"
#include "engine/scene/AudioSource.h"

#include <map>

/// The sounds that came with the game, by resource path. Each is read when it is first asked for.
class SampleSounds
{
public:
    SampleSounds();

    AudioClipPtr Find(std::string_view path);

private:
    AudioClipPtr Read(const std::string& name);

    ResourceRule rule;
    std::map<std::string, AudioClipPtr> files, clips; // by file name and by path
};
