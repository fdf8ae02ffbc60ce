/*
 * Turns fetched bytes into frame documents and textures, and frees textures again.
 */
#include "assets/remote/SpriteData.h"

#include "engine/files/JsonRead.h"

#include <stdexcept>

GameUnitAnimtionImage ParseAnimationJson(std::string_view text)
{
    auto document = FromJson<GameUnitAnimtionImage>(text);
    // The negated test also turns away NaN, for which `<` is false.
    for (const IconInfo& frame : document.datas)
        for (const float pixels : {frame.offsetx, frame.offsety, frame.x, frame.y})
            if (!(std::fabs(pixels) < 1e6f)) throw std::invalid_argument("a frame lies too far off");
    return document;
}

TexturePtr ReadTexture(std::string_view file) { return std::make_shared<Texture>(pictureFormat.read(file)); }

void ReleaseTexture(const SpritePtr& sprite)
{
    if (!sprite) return;
    auto& texture = const_cast<Texture&>(*sprite->texture); // it wasn't made constant
    // The assignment replaces the version too, so it is kept and counted on: 3 becomes 4.
    const uint32_t version = texture.version;
    texture = Texture(1, 1);
    texture.version = version + 1;
}
