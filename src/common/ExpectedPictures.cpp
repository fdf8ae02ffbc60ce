/*
 * Remembers which sprite each waiting image showed, so that Show gives the awaited picture only to
 * images that still show that sprite.
 */
#include "common/ExpectedPictures.h"

#include "common/Sprites.h"

#include <map>
#include <utility>

namespace
{
struct ExpectedPicture
{
    Handle<ZCImage> image;
    std::string name;
    const Sprite* standIn;
};
std::map<const ZCImage*, ExpectedPicture> expected; // an image waits for the last one that it was given
} // namespace

void ExpectedPictures::Add(ZCImage& image, const std::string& name)
{
    expected[&image] = {Handle<ZCImage>(&image), name, image.GetSprite().get()};
}

void ExpectedPictures::StandIn(ZCImage& image, const SpritePtr& sprite)
{
    image.SetSprite(sprite);
    if (const auto picture = expected.find(&image); picture != expected.end()) picture->second.standIn = sprite.get();
}

void ExpectedPictures::Show()
{
    // The map is emptied before the loop, so an image added while it runs waits for the next Show
    // and can't disturb the iteration.
    for (const auto& [key, picture] : std::exchange(expected, {}))
        if (picture.image && picture.image->GetSprite().get() == picture.standIn)
            ZCommonFunction::SwitchSprite(*picture.image, picture.name);
}
