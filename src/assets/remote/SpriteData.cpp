#include "assets/remote/SpriteData.h"

#include "engine/files/JsonRead.h"

#include <stdexcept>

namespace
{
constexpr uint32_t longestSide = 8192; // pixels

uint32_t BigEndian(std::string_view bytes)
{
    uint32_t number = 0;
    for (const char byte : bytes) number = number << 8 | static_cast<uint8_t>(byte);
    return number;
}
} // namespace

GameUnitAnimtionImage ParseAnimationJson(std::string_view text)
{
    auto document = FromJson<GameUnitAnimtionImage>(text);
    for (const IconInfo& frame : document.datas)
        for (const float pixels : {frame.offsetx, frame.offsety, frame.x, frame.y})
            if (!(std::fabs(pixels) < 1e6f)) throw std::invalid_argument("a frame lies too far off");
    return document;
}

TexturePtr ReadTexture(std::string_view file)
{
    // A small file can claim a size that takes all memory, so only the format whose size is looked at here is read.
    using namespace std::string_view_literals;
    if (!file.starts_with("\x89PNG\r\n\x1a\n\0\0\0\rIHDR"sv) || file.size() < 24)
        throw std::invalid_argument("the picture is no PNG");
    if (BigEndian(file.substr(16, 4)) > longestSide || BigEndian(file.substr(20, 4)) > longestSide)
        throw std::invalid_argument("the picture is too large");
    return std::make_shared<Texture>(pictureFormat.read(file));
}

void ReleaseTexture(const SpritePtr& sprite)
{
    if (!sprite) return;
    auto& texture = const_cast<Texture&>(*sprite->texture); // it wasn't made constant
    const uint32_t version = texture.version;
    texture = Texture(1, 1);
    texture.version = version + 1;
}
