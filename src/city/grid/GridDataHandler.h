#pragma once

#include "city/grid/GridPoint.h"
#include "city/grid/Land.h"
#include "city/tiling/MapLayers.h"
#include "records/online/CityManage.h"

#include <filesystem>

/// All that was built on a map.
struct BuildDataFile
{
    OrderedMap<int64_t, GridPointPtr> mBuildDatas; // by id
};

/// Everything that is laid out on one map, and its files. The landscape is the same for all players and comes with the
/// game, in blocks. Buildings, environment, roads and fields are the player's: read once, and from then on only
/// written.
class GridDataHandler
{
public:
    /// Of that scene, for the player of this moment and a barracks city; 0 for none.
    explicit GridDataHandler(std::string scene, int64_t barracksId = CityManage::oldBarracksId);
    GridDataHandler(const GridDataHandler&) = delete; ///< its layers would be this one's

    /// None for somebody else's, and for the field of a siege.
    const std::optional<Land> land;

    /// A file below MapData/ that came with the game; none when there is none.
    static std::optional<std::string> ReadPackaged(const std::string& name);
    static std::filesystem::path MatDataPath();          ///< where those lie that were unpacked or edited
    static std::filesystem::path MatDataPathBuildFile(); ///< the player's maps
    /// As in PlayerFile("BuildsFile").
    std::filesystem::path PlayerFile(const std::string& name) const;

    // ---- The landscape
    static Vector2 MaxSquareGridCentrePoint(Vector2 world); ///< the middle of its block
    static Vector2 MinSquareGridCentrePoint(Vector2 world); ///< of its part of the block
    static std::string ToText(Vector2 world);               ///< the block's file
    /// Reads the block around the origin. The others are read when they are asked for.
    void GetMapAllData() { Block({}); }
    /// What has exactly that position.
    GridPointPtr Get(Vector2 world);
    /// The part of a block that holds the position; none when nothing ever stood there.
    std::vector<GridPointPtr>* GetList(Vector2 world);
    void Insert(const GridPointPtr& point);
    /// Takes away the one of that row and position.
    bool Remeove(const GridPoint& point);
    /// What of a layer lies on a square of cells, wild or built: once for each cell that it covers.
    std::vector<GridPointPtr> Around(Vector2 world, TileUseState layer, int32_t side);
    /// Writes the blocks.
    void Save() const;

    OrderedMap<Vector2, QuadTreeData> datas; // the blocks that were read, by their middle

    // ---- What was built
    BuildDataFile& GetBuildDatas();
    GridPointPtr BGet(int64_t id) const;
    void BInsert(const GridPointPtr& point) { GetBuildDatas().mBuildDatas[point->id] = point; }
    void BRemeove(int64_t id);
    void SaveData();

    std::optional<BuildDataFile> builds; // none until it is read

    // ---- The other layers: empty until they are read. Everybody may look at them; whoever changes one takes it from
    // its `Change…`, which has it saved.
    void ReadLayers();
    /// Writes those that differ from their files.
    void SaveFile();

    const EnvironmentalData& mEnvironmentalData = environment;
    const WayData& mWayData = ways;
    const CropData& mDataCrop = crops;
    EnvironmentalData& ChangeEnvironment() { return Change(environment, isenvsave); }
    WayData& ChangeWays() { return Change(ways, iswaysave); }
    CropData& ChangeCrops() { return Change(crops, iscropsave); }

private:
    template <class Layer>
    static Layer& Change(Layer& layer, bool& isToSave)
    {
        isToSave = true;
        return layer;
    }
    QuadTreeData& Block(Vector2 world);
    /// What can be read of a damaged file goes on in a new one.
    template <class Layer>
    void Read(const std::string& name, Layer& layer);
    void Write(const std::string& name, std::string bytes, std::string_view done);

    EnvironmentalData environment;
    WayData ways;
    CropData crops;
    bool isenvsave = false, iswaysave = false, iscropsave = false;

    const std::string scene;
    const std::filesystem::path buildfilepath;
    const std::string barracks; // ends the names of a barracks city's files
    bool areLayersRead = false;
    std::vector<std::string> unreadable;      // files that are there but couldn't be read: they aren't overwritten
    std::map<std::string, std::string> saved; // what the player's files hold, by name
};
