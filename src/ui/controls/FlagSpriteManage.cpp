/*
 * Gathers a flag's frames by looking up sprites under names made of kind, design and number. The
 * numbers run on from one direction to the next, four to each that has frames.
 */
#include "ui/controls/FlagSpriteManage.h"

#include <fmt/format.h>

namespace
{
constexpr int moments = 4;

std::vector<SpritePtr> Frames(const char* kind, int32_t design, int first)
{
    std::vector<SpritePtr> frames;
    // A sprite that isn't found is left out, so the list can be shorter than four or empty.
    for (int frame = first; frame < first + moments; ++frame)
        if (auto sprite = Sprite::find(fmt::format("UI2/Flag/{}_{}_{}", kind, design, frame)))
            frames.push_back(std::move(sprite));
    return frames;
}
} // namespace

FlagSpriteData FlagSpriteManage::GetQimiang(int32_t cloth)
{
    FlagSpriteData flag;
    for (int direction = 0; direction < 8; ++direction) flag[direction] = Frames("cloth", cloth, moments * direction);
    return flag;
}

FlagSpriteData FlagSpriteManage::GetQiri(int32_t emblem)
{
    constexpr int hidden = 3; // the cloth covers it there, so it has no frames
    FlagSpriteData flag;
    // The numbering closes the gap: direction 2 reads 8 to 11, 3 stays empty and 4 reads 12 to 15.
    for (int direction = 0; direction < 8; ++direction)
        if (direction != hidden)
            flag[direction] = Frames("house", emblem, moments * (direction > hidden ? direction - 1 : direction));
    return flag;
}
