#include "assets/SampleSounds.h"

#include "engine/Files.h"
#include "engine/Log.h"

SampleSounds::SampleSounds(std::filesystem::path where)
    : folder(std::move(where)),
      rule(Files::Read(folder / "sounds.rules").value_or(""), Files::Read(folder / "sounds.list").value_or(""))
{
}

AudioClipPtr SampleSounds::Find(std::string_view path)
{
    const std::string name = rule.Find(path).name;
    if (name.empty()) return nullptr;
    const auto [known, isNew] = clips.try_emplace(name);
    if (isNew) try
        {
            const auto bytes = Files::Read(folder / (name + ".wav"));
            if (!bytes) throw std::runtime_error("there is no such file");
            AudioClip clip = AudioClip::read(*bytes);
            clip.name = path;
            known->second = std::make_shared<AudioClip>(std::move(clip));
        }
        catch (const std::exception& failure)
        {
            Log::Error(fmt::format("sound {}: {}", name, failure.what()));
        }
    return known->second;
}
