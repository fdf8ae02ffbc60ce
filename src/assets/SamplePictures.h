#pragma once

#include "assets/ResourceRule.h"
#include "engine/Sprite.h"

#include <filesystem>
#include <map>

/// The pictures that came with the game, by resource path. Each is read when it is first asked for.
class SamplePictures
{
public:
    /// The folder holds the pictures, their list and the rules.
    explicit SamplePictures(std::filesystem::path folder);

    SpritePtr Find(std::string_view path);

private:
    std::filesystem::path folder;
    ResourceRule rule;
    std::map<std::string, TexturePtr> textures; // by file name
    std::map<std::string, SpritePtr, std::less<>> sprites;
};
