#pragma once

#include <cstdint>

/// The scenes.
enum GameProgress : int32_t
{
    GP_NONE = 0, // the empty one between two others
    GP_City = 1,
    GP_World = 2,
    GP_Player = 3, // another player's city
    GP_SCENE = 4,
    GP_GreatWall1 = 5,
    GP_GreatWall2,
    GP_GreatWall3,
    GP_GreatWall4,
    GP_GreatWall5,
    GP_GreatWall6,
    GP_GreatWall7,
    GP_GreatWall8,
    GP_GreatWall9,
    GP_GreatWall10,
    GP_Temple = 15,
    GP_Battle = 16,
    GP_Suburb = 17,
    GP_Barracks = 18,
    GP_UnionFarm = 19,
    GP_FieldEditor,
    GP_GroundEditor,
};
