#pragma once

#include "city/entities/AnimatoinEnum.h"

#include <map>

/// One action of a kind of figure.
struct AnimationbleState
{
    struct AnimatoinDirType
    {
        int32_t startFrame = 0, endFrame = 0; // both belong to it
    };

    float timeFrameMax = 0.2f; // a frame shows for half as many seconds
    bool isLoop = false;
    std::map<AnimatoinDirEnum, AnimatoinDirType> AnimatoinDirTypeDict{};

    const AnimatoinDirType* GetState(AnimatoinDirEnum facing) const;
};

/// Which frames of a kind's sheet show what.
struct AnimatoinType
{
    AnimatoinEnum animatoinEnum{};
    float layer = 0; // it is drawn as if it stood higher by that
    int32_t TotalCount = 0;
    std::map<AnimatoinStatueEnum, AnimationbleState> AnimatoinStatueDict;

    const AnimationbleState* GetState(AnimatoinStatueEnum action) const;
};

/// The table of all kinds. Each is read at its first use, from "AnimationData/NAME.txt" or else from the cast:
///
///     layer:0.5        the head: any of layer, die, idle, walk, skill1 to 3, work1 to 3
///     walk:0.1
///     end
///     walk_1           a line for each frame of the sheet: its action and its facing
namespace AnimationManager
{
/// None for a kind without a text, or with one that can't be read.
const AnimatoinType* GetAnimatoinType(AnimatoinEnum kind);
/// Takes this text for the kind.
void Load(AnimatoinEnum kind, std::string_view text);
void Clear();
} // namespace AnimationManager
