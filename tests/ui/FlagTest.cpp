/*
 * Checks which numbered pictures make up the frames of each direction of a flag, with the sprite
 * lookup replaced by one that finds every path except those ending in _9.
 */
#include "ui/controls/FlagSpriteManage.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(FlagTest, EachDirectionHasItsFrames)
{
    const auto picture = std::make_shared<Texture>();
    Sprite::find = [&](std::string_view path)
    { return path.ends_with("_9") ? nullptr : std::make_shared<Sprite>(std::string(path), picture); };
    const auto names = [](const std::vector<SpritePtr>& frames)
    {
        std::vector<std::string> found;
        for (const SpritePtr& frame : frames) found.push_back(frame->name.substr(9));
        return found;
    };
    EXPECT_THAT(names(FlagSpriteManage::GetQimiang(2)[1]),
                ElementsAre("cloth_2_4", "cloth_2_5", "cloth_2_6", "cloth_2_7"));
    const FlagSpriteData emblem = FlagSpriteManage::GetQiri(7);
    // Four numbers belong to this direction, 8 to 11; a picture that isn't found is left out, not
    // kept as a null.
    EXPECT_THAT(names(emblem[2]), ElementsAre("house_7_8", "house_7_10", "house_7_11")) << "one is missing";
    EXPECT_THAT(names(emblem[3]), ElementsAre());
    // Direction 3 takes up no numbers, so this one goes on at 12.
    EXPECT_THAT(names(emblem[4]), ElementsAre("house_7_12", "house_7_13", "house_7_14", "house_7_15"));
}
