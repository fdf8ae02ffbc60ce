#pragma once

#include <cstdint>
#include <string>
#include <string_view>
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
    static constexpr int32_t largest = 1000; // cells each way; a file that claims more is damaged

    /// Without cells, until a file is read.
    MapReader() = default;
    MapReader(int32_t width, int32_t height) { MakeGrid(width, height); }
    /// Without a file or bytes, the largest map with nothing on it.
    static MapReader OfFile(const std::string& fileName);
    static MapReader OfBytes(std::string_view bytes);

    int32_t Width = 0, Height = 0;
    std::vector<std::vector<CellInfo>> MapCells; // by column and row; row 0 is the northern edge
    bool isLoadAll = false;                      // all its pictures have been looked for

    /// Throws outside the map.
    CellInfo& GetCellInfo(int32_t x, int32_t y) { return MapCells.at(x).at(y); }
    CellInfo* Find(int32_t x, int32_t y)
    {
        return x >= 0 && x < Width && y >= 0 && y < Height ? &MapCells[x][y] : nullptr;
    }
    /// No cell is queued to be drawn any more.
    void ResetMapReader();

    // ---- Reading. What was read before a failure stays, and nobody is told but the log.
    /// The game's own layout. A grid that is there already keeps its size.
    void NewLoadMapType(std::string_view bytes);
    // Older layouts (maps/OlderLayouts.cpp). 0 and 3 fill the grid that is there, which must be large enough.
    void LoadMapType0(std::string_view bytes);
    void LoadMapType1(std::string_view bytes, int32_t backKey);
    void LoadMapType2(std::string_view bytes);
    void LoadMapType3(std::string_view bytes);
    void LoadMapType4(std::string_view bytes);
    void LoadMapType5(std::string_view bytes);
    void LoadMapType6(std::string_view bytes);
    void LoadMapType7(std::string_view bytes);
    void LoadMapType100(std::string_view bytes);

private:
    /// Both throw for a size that can't be.
    void MakeGrid(int32_t width, int32_t height);
    void UseGrid(int32_t width, int32_t height);
};
