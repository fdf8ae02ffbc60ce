#pragma once

#include <optional>

struct CellInfo;

/// Footsteps, as rows of the table of sounds: for each ground walking left and right, then running left and right.
namespace SoundList
{
// clang-format off
enum : int
{
    None,
    WalkGroundL, WalkGroundR, RunGroundL, RunGroundR,
    WalkStoneL, WalkStoneR, RunStoneL, RunStoneR,
    WalkLawnL, WalkLawnR, RunLawnL, RunLawnR,
    WalkRoughL, WalkRoughR, RunRoughL, RunRoughR,
    WalkWoodL, WalkWoodR, RunWoodL, RunWoodR,
    WalkCaveL, WalkCaveR, RunCaveL, RunCaveR,
    WalkRoomL, WalkRoomR, RunRoomL, RunRoomR,
    WalkWaterL, WalkWaterR, RunWaterL, RunWaterR,
    HorseWalkL, HorseWalkR, HorseRun,
    WalkSnowL, WalkSnowR, RunSnowL, RunSnowR,
};
// clang-format on
} // namespace SoundList

/// What a step on a cell sounds like, by the pictures that the cell shows. None on ground that is silent.
std::optional<int> FootstepOn(const CellInfo& cell, bool isRunning, int orientation);
