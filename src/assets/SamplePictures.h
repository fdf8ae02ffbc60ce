#pragma once

#include "assets/ResourceRule.h"
#include "engine/drawing/Sprite.h"

#include <map>

/// The pictures that came with the game, by resource path. Each is read when it is first asked for.
class SamplePictures
{
public:
    SamplePictures();

    SpritePtr Find(std::string_view path);

private:
    ResourceRule rule;
    std::map<std::string, TexturePtr> textures; // by file name
    std::map<std::string, SpritePtr, std::less<>> sprites;
};
