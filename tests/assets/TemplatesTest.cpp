/*
 * Makes an object from each layout in the built content folder, puts a copy into the active scene
 * and expects that nothing was logged as an error meanwhile. The finders and the picture reader
 * are set before the loop, so that the layouts can resolve what they name.
 */
#include "assets/ResourceRule.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/Texture.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/scene/Scene.h"
#include "framework/Resources.h"
#include "tests/Paths.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

namespace
{
std::string Read(const std::filesystem::path& file)
{
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}
} // namespace

TEST(TemplatesTest, AllCanBeMade)
{
    const std::filesystem::path content = std::filesystem::path(BUILD_DIR) / "content";
    const ResourceRule pictures(Read(content / "pictures/pictures.rules"), Read(content / "pictures/pictures.list"));
    Sprite::find = [&](std::string_view path) -> SpritePtr
    {
        // What belongs to controls is named as it is; only the game's own paths go by the rules.
        const bool isOurs = path.starts_with("ui/") || path.starts_with("frame/");
        // A path under ui/ or frame/ gets a sprite only if the rules hand back the very same name.
        // All other paths get one in any case.
        return isOurs && pictures.Find(path).name != path ? nullptr : std::make_shared<Sprite>();
    };
    pictureFormat.read = [](std::string_view) { return Texture(1, 1); };
    AnimationStates::find = Resources::States;
    Platform::Get().packagedFolder = content;
    std::string errors;
    Log::Listen([&](Log::Level level, std::string_view line)
                { errors += level == Log::Level::Error ? std::string(line) + "\n" : ""; });

    const std::filesystem::path templates = content / "templates";
    for (const auto& file : std::filesystem::recursive_directory_iterator(templates))
    {
        if (file.path().extension() != ".layout") continue;
        // The template's name is the relative path without its ending: UI/Bag.layout becomes
        // UI/Bag.
        const std::string path = std::filesystem::relative(file.path(), templates).replace_extension();
        if (const SceneObject* made = Resources::Template(path)) made->Clone(&Scene::Active()).Destroy();
    }
    // The listener refers to the local string, so it has to go before that does.
    Log::Listen(nullptr);
    EXPECT_EQ(errors, "");
}
