#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// What a cell of a tile map can show.
enum class MapObjectEnum : int32_t
{
    Tiles = 0,   // the ground
    SmTiles = 1, // a small tile upon it
    Objects = 2,
    Temp = 3, // an animated object, or a door's marker
    DoorObj = 4,
    SafeEffect = 5,
    Buildins = 6,
    Mask = 7,
    GrateWall = 8,
    Territory = 9,
};

/// A cell of a tile map. It has three layers: back (the ground), middle (a small tile) and front (an object).
struct CellInfo
{
    // ---- From the map's file
    int32_t x = 0, y = 0;
    int32_t BackIndex = 0, MiddleIndex = 0, FrontIndex = 0;    // tile sets
    int32_t Back_Index = 0, Middle_Index = 0, Front_Index = 0; // pictures in them
    int32_t BackImage = 0;                                     // the low 15 bits: the picture + 1
    int16_t MiddleImage = 0, FrontImage = 0;
    bool Is_Back_Image = false, Is_Middle_Image = false, Is_Front_Image = false;
    uint8_t DoorIndex = 0;           // 0: no door
    uint8_t DoorOffset = 0;          // from the object's picture to that of the open door
    uint8_t FrontAnimationFrame = 0; // the low 7 bits count its frames; the eighth makes them shine
    uint8_t FrontAnimationTick = 0, MiddleAnimationFrame = 0, MiddleAnimationTick = 0, TileAnimationFrames = 0;
    int16_t TileAnimationImage = 0, TileAnimationOffset = 0;
    uint8_t Light = 0, Unknown = 0;
    bool IsMove = false, IsFly = false, FishingCell = false;

    // ---- Its pictures' files: "00012" in "OBJECTS3"
    std::string BackName, MiddleName, FrontName, DoorFrontName;
    std::string BackFolderName, MiddleFolderName, FrontFolderName;

    // ---- While the map is played
    bool isDoor = false, isOpenDoor = false, isRecycleDoor = false;
    int32_t isDoorShowEffect = -1;
    bool isSafeArea = false, isSafeAreaPoint = false; // on the border of a safe area, and inside
    int32_t safeAreaEffectType = 0;
    bool bjLoad = false, miLoad = false, bcLoad = false, saLoad = false, drLoad = false; // is queued to be drawn
};

/// A tile map as it was read.
class MapReader
{
public:
    int32_t Width = 0, Height = 0;
    std::vector<std::vector<CellInfo>> MapCells; // by column and row; row 0 is the northern edge
    bool isLoadAll = false;                      // all its pictures have been looked for
};
