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
    const auto [clip, isAsked] = clips.try_emplace(std::string(path));
    if (isAsked)
        if (const AudioClipPtr file = Read(rule.Find(path).name))
            clip->second =
                std::make_shared<AudioClip>(AudioClip{std::string(path), file->rate, file->channels, file->samples});
    return clip->second;
}

AudioClipPtr SampleSounds::Read(const std::string& name)
{
    if (name.empty()) return nullptr;
    const auto [known, isNew] = files.try_emplace(name);
    if (isNew) try
        {
            const auto bytes = Files::Read(folder / (name + ".wav"));
            if (!bytes) throw std::runtime_error("there is no such file");
            known->second = std::make_shared<AudioClip>(AudioClip::read(*bytes));
        }
        catch (const std::exception& failure)
        {
            Log::Error(fmt::format("sound {}: {}", name, failure.what()));
        }
    return known->second;
}
