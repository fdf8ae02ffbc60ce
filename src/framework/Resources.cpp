/*
 * Reads resource files and keeps what is built from them: template texts, finished templates and
 * animation states. Every read goes through Read, which asks the bundles before the packaged
 * folder. A template may take over others, whose texts it fetches through TemplateText while it is
 * being built. Failed reads are not remembered, so a later call tries again, while anything kept
 * stays even if the bundles change.
 */
#include "framework/Resources.h"

#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/Platform.h"
#include "engine/scene/Template.h"

#include <map>

namespace
{
std::map<std::string, std::string, std::less<>> texts;
std::map<std::string, std::unique_ptr<Template>> templates;
std::map<std::string, std::shared_ptr<const AnimationStates>, std::less<>> animations;

/// Kept, since many templates take over the same few. None when there is no such file.
const std::string* FindText(std::string_view path)
{
    if (const auto known = texts.find(path); known != texts.end()) return &known->second;
    auto text = Resources::Read(fmt::format("templates/{}.layout", path));
    // The pointer stays good as more texts are added, because a map doesn't move its elements.
    return text ? &(texts[std::string(path)] = *std::move(text)) : nullptr;
}

std::string TemplateText(std::string_view path)
{
    if (const std::string* text = FindText(path)) return *text;
    // Thrown rather than returned, so that a template that needs a missing one fails as a whole;
    // Template below catches it.
    throw std::invalid_argument("no template " + std::string(path));
}
} // namespace

std::optional<std::string> Resources::Read(const std::string& file)
{
    if (bundles)
        if (auto found = bundles(file)) return found;
    return Files::Read(Files::Under(Platform::Get().packagedFolder, file));
}

const SceneObject* Resources::Template(const std::string& path)
{
    const auto found = templates.find(path);
    if (found != templates.end()) return &found->second->Prototype();
    const std::string* text = FindText(path);
    if (!text) return nullptr;
    try
    {
        auto made = std::make_unique<::Template>(path, *text, TemplateText);
        // Stored only once it is complete, so a failure leaves no half-made entry behind.
        return &(templates[path] = std::move(made))->Prototype();
    }
    catch (const std::exception& failure)
    {
        Failures::Report(failure.what());
        return nullptr;
    }
}

std::shared_ptr<const AnimationStates> Resources::States(std::string_view path)
{
    const auto found = animations.find(path);
    if (found != animations.end()) return found->second;
    const auto text = Read(fmt::format("templates/{}.states", path));
    // The right side is evaluated first: if the states can't be read, the exception leaves no
    // empty entry in the map.
    return text ? animations[std::string(path)] = std::make_shared<AnimationStates>(path, *text) : nullptr;
}
