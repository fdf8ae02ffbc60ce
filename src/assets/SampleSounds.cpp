/*
 * Finds sounds by resource path in two stages: Read keeps one clip for each file, and Find makes
 * from it a clip that bears the path as its name.
 */
#include "assets/SampleSounds.h"

#include "engine/Log.h"
#include "framework/Resources.h"

SampleSounds::SampleSounds()
    : rule(Resources::Read("sounds/sounds.rules").value_or(""), Resources::Read("sounds/sounds.list").value_or(""))
{
}

AudioClipPtr SampleSounds::Find(std::string_view path)
{
    // The entry is made before the search. If that fails it stays empty, and the next call
    // searches again.
    AudioClipPtr& clip = clips[std::string(path)];
    if (!clip)
        if (const AudioClipPtr file = Read(rule.Find(path).name))
            clip = std::make_shared<AudioClip>(AudioClip{std::string(path), file->rate, file->channels, file->samples});
    return clip;
}

AudioClipPtr SampleSounds::Read(const std::string& name)
{
    if (name.empty()) return nullptr;
    AudioClipPtr& known = files[name];
    if (!known) try
        {
            const auto bytes = Resources::Read("sounds/" + name + ".wav");
            if (!bytes) throw std::runtime_error("there is no such file"); // yet: the bundles may still come
            known = std::make_shared<AudioClip>(AudioClip::read(*bytes));
        }
        catch (const std::exception& failure)
        {
            Log::Error(fmt::format("sound {}: {}", name, failure.what()));
        }
    // Still empty after a failure, which is logged anew at each try.
    return known;
}
