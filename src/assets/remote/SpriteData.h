#pragma once

#include "engine/drawing/Sprite.h"

#include <vector>

/// A picture that was fetched, and where it is drawn.
struct SpriteData
{
    Vector2 pos = {};      // of its middle
    SpritePtr sprite = {}; // none while it is on its way
    Vector2 offset = {};   // pixels, as its document has them
    Vector2 scale = {};
    int name = 0;         // of a map's picture: its number
    bool blend = false;   // of a map's picture: it shines
    std::string key = {}; // of an atlas's frame: its name
};
using SpriteDataPtr = std::shared_ptr<SpriteData>;
using Frames = std::vector<SpriteDataPtr>;

/// The document beside a single picture.
struct SpriteOffsetInfo
{
    float x = 0, y = 0; // pixels

    MEMBERS(x, y)
};

/// A frame in a document. All are pixels, and y counts downwards.
struct IconInfo
{
    std::string name;
    float offsetx = 0, offsety = 0;
    int width = 0, height = 0;
    float x = 0, y = 0; // its corner in a sheet; of a map's picture: its offset
    int area = 0;

    MEMBERS(name, offsetx, offsety, width, height, x, y, area)
};

/// The document of an atlas's direction, or of a map's folder.
struct GameUnitAnimtionImage
{
    std::string time;
    std::vector<IconInfo> datas; // in the order in which they play

    MEMBERS(time, datas)
};

/// These read what came from outside, and throw when it is damaged or out of all measure.
GameUnitAnimtionImage ParseAnimationJson(std::string_view text);
TexturePtr ReadTexture(std::string_view file);

/// Frees the pixels of a picture from ReadTexture. Whoever still holds it shows nothing.
void ReleaseTexture(const SpritePtr& sprite);
