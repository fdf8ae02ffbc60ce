#include "assets/SampleSounds.h"

#include "engine/Log.h"
#include "framework/Resources.h"

SampleSounds::SampleSounds()
    : rule(Resources::Read("sounds/sounds.rules").value_or(""), Resources::Read("sounds/sounds.list").value_or(""))
{
}

AudioClipPtr SampleSounds::Find(std::string_view path)
{
    const std::string name = rule.Find(path).name;
    if (name.empty()) return nullptr;
    AudioClipPtr& known = clips[name];
    if (!known) try
        {
            const auto bytes = Resources::Read("sounds/" + name + ".wav");
            if (!bytes) throw std::runtime_error("there is no such file"); // yet: the bundles may still come
            AudioClip clip = AudioClip::read(*bytes);
            clip.name = path;
            known = std::make_shared<AudioClip>(std::move(clip));
        }
        catch (const std::exception& failure)
        {
            Log::Error(fmt::format("sound {}: {}", name, failure.what()));
        }
    return known;
}
