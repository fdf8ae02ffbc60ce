/*
 * Keeps one map in memory and brings it back from and out to files. Landscape blocks are loaded by
 * Block the first time a position in them is asked for, and stay in `datas`. The player's layers
 * go through Read and Write, which share `saved` and `unreadable`: what Read notes there decides
 * whether Write may touch a file and whether it needs to. A layer has to be read before it is
 * written, or an empty one would replace the player's file.
 */
#include "city/grid/GridDataHandler.h"

#include "city/grid/MapFiles.h"
#include "common/map/MapCommonMethod.h"
#include "engine/files/Files.h"
#include "engine/Guarded.h"
#include "engine/packs/ZSaveHandle.h"
#include "framework/Debuge.h"
#include "framework/Resources.h"
#include "framework/ZEngineManager.h"
#include "records/online/CityManage.h"
#include "save/Record.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{
constexpr int32_t blockSize = 2000, partSize = 20; // world units
constexpr size_t longestBlock = 0xA00000;          // bytes

/// Of the square of that size that holds the point's cell. The middle of one lies in the origin.
Vector2 SquareCentre(Vector2 world, int32_t size)
{
    const auto middle = [half = size / 2](float at)
    {
        // The cast cuts towards zero and the odd half is pushed outwards, so both signs behave
        // alike. With size 2000, 1500 gives 1 half, then 2, so 2000; 2500 gives 2 and stays 2000;
        // -1500 gives -2000; 999 gives 0.
        const auto halves = static_cast<int32_t>(at / static_cast<float>(half));
        return static_cast<float>(half * (halves + halves % 2));
    };
    const Vector2 cell = MapCommonMethod::WorldToOwnPos(world);
    return {middle(cell.x), middle(cell.y)};
}

std::optional<Land> LandOf(std::string_view scene, int64_t barracksId)
{
    if (scene == "Player" || scene.starts_with("GreatWall")) return std::nullopt;
    return Land{barracksId, scene == "UnionFarm"};
}

// Above 128 neighbouring floats lie further apart than this tolerance, so there it amounts to
// equality.
bool IsAt(const GridPointPtr& point, Vector2 world) { return point && (point->world - world).Length() < 1e-5f; }
} // namespace

// The members are set in the order of the class, not of this list: `land` reads the name before
// `scene` takes it over, and `buildfilepath` needs the finished `scene`. Keep that order when
// moving members. The player's folder is fixed here, too.
GridDataHandler::GridDataHandler(std::string name, int64_t barracksId)
    : land(LandOf(name, barracksId)), scene(std::move(name)), buildfilepath(MatDataPathBuildFile() / scene),
      barracks(barracksId == 0 ? "" : std::to_string(barracksId))
{
}

std::filesystem::path GridDataHandler::MatDataPath()
{
    return ZEngineManager::ConvertPath("ZEngine/MapData", FP_Cache);
}

std::filesystem::path GridDataHandler::MatDataPathBuildFile()
{
    return ZEngineManager::ConvertPath(PlayerSlot::GetSaveUid() + "/MapData", FP_Cache);
}

std::optional<std::string> GridDataHandler::ReadPackaged(const std::string& name)
{
    // A file in the cache folder goes before the packaged one of the same name.
    if (auto bytes = Files::Read(MatDataPath() / name)) return bytes;
    return Resources::Read("MapData/" + name);
}

std::filesystem::path GridDataHandler::PlayerFile(const std::string& name) const
{
    // For barracks 12 "BuildsFile" becomes BuildsFile12.map, for the main city BuildsFile.map.
    return buildfilepath / (name + barracks + ".map");
}

// ---- The landscape

Vector2 GridDataHandler::MaxSquareGridCentrePoint(Vector2 world) { return SquareCentre(world, blockSize); }
Vector2 GridDataHandler::MinSquareGridCentrePoint(Vector2 world) { return SquareCentre(world, partSize); }

std::string GridDataHandler::ToText(Vector2 world)
{
    const Vector2 centre = MaxSquareGridCentrePoint(world);
    return fmt::format("{}-{}", static_cast<int32_t>(centre.x), static_cast<int32_t>(centre.y));
}

QuadTreeData& GridDataHandler::Block(Vector2 world)
{
    // The entry is made before the file is looked for, so a block without a file stays as an empty
    // one and isn't looked for again.
    const auto [block, isNew] = datas.try_emplace(MaxSquareGridCentrePoint(world));
    QuadTreeData& data = block->second;
    if (!isNew) return data;
    const std::string name = (scene == "Player" ? "City" : scene) + "/" + ToText(world); // all cities have one land
    auto bytes = ReadPackaged(name);
    if (!bytes && scene.starts_with("GreatWall")) bytes = ReadPackaged("GreatWall/" + ToText(world)); // the usual field
    if (bytes) Guarded(name, [&] { ZSaveHandle(*bytes).FromObject(data); });
    return data;
}

std::vector<GridPointPtr>* GridDataHandler::GetList(Vector2 world)
{
    auto& parts = Block(world).mTreeDict;
    // A search rather than operator[], so that looking at bare ground adds no empty parts.
    const auto part = parts.find(MinSquareGridCentrePoint(world));
    return part == parts.end() ? nullptr : &part->second;
}

GridPointPtr GridDataHandler::Get(Vector2 world)
{
    if (const auto* points = GetList(world))
        for (const GridPointPtr& point : *points)
            if (IsAt(point, world)) return point;
    return nullptr;
}

void GridDataHandler::Insert(const GridPointPtr& point)
{
    // Nothing is compared with what is there already: several objects may share a position, and
    // Get then returns the first.
    Block(point->world).mTreeDict[MinSquareGridCentrePoint(point->world)].push_back(point);
}

bool GridDataHandler::Remeove(const GridPoint& point)
{
    auto* points = GetList(point.world);
    if (!points) return false;
    // The position alone doesn't tell objects apart, so the row has to match as well. Only the
    // first match goes, and a part that becomes empty stays in the block.
    const auto found = std::ranges::find_if(*points, [&](const GridPointPtr& other)
                                            { return IsAt(other, point.world) && other->buidlId == point.buidlId; });
    if (found == points->end()) return false;
    points->erase(found);
    return true;
}

// Starts from the cells of the square and strikes out each one that an object covers. A cell is
// thus counted for one object only, and a 2 by 2 object wholly inside the square is in the answer
// four times. The landscape is looked through first and wins a cell that a building of the same
// layer also covers.
std::vector<GridPointPtr> GridDataHandler::Around(Vector2 world, TileUseState layer, int32_t side)
{
    std::vector<Vector2Int> free = MapCommonMethod::NeedCells(side, side, MapCommonMethod::WroldToCell(world));
    std::vector<GridPointPtr> found;
    const auto look = [&](const GridPointPtr& point)
    {
        constexpr float far = 25; // world units: nothing reaches from there into the largest square
        // Negated, so that a position that is no number is passed over as well.
        if (!point || !((point->world - world).Length() < far)) return;
        const auto kind = GridKind::Of(*point);
        if (!kind || kind->Layer() != layer) return;
        for (const Vector2Int cell :
             MapCommonMethod::NeedCells(kind->size_x, kind->size_y, MapCommonMethod::WroldToCell(point->world)))
            if (std::erase(free, cell) > 0) found.push_back(point);
    };
    for (const auto& [part, points] : Block(world).mTreeDict) std::ranges::for_each(points, look);
    for (const auto& [id, point] : GetBuildDatas().mBuildDatas) look(point);
    return found;
}

void GridDataHandler::Save() const
{
    for (const auto& [centre, block] : datas)
    {
        const std::filesystem::path file = MatDataPath() / scene / ToText(centre);
        ZSaveHandle handle;
        handle.PushObject(block, longestBlock);
        handle.Save(file);
        Debuge::Log("保存成功：" + file.string());
    }
}

// ---- The player's files

template <class Layer>
void GridDataHandler::Read(const std::string& name, Layer& layer)
{
    const std::filesystem::path file = PlayerFile(name);
    auto bytes = Files::Read(file);
    // A missing file is normal and leaves the layer as it is. One that exists but can't be read is
    // remembered, so that Write won't replace it with the empty layer.
    if (!bytes && !Files::IsMissing(file))
    {
        unreadable.push_back(name);
        Log::Error(file.string() + " can't be read");
        BataManager::Tell("存档{0}暂时无法读取，文件没有改动。请重新启动游戏", {file.filename().string()});
    }
    if (!bytes) return;
    Debuge::LogError(fmt::format("{} {}={}", bytes->size(), name, file.string()));
    if (MapFiles::Read(*bytes, layer))
    {
        // Kept for Write to compare with: a layer that still gives these bytes isn't written
        // again.
        saved[name] = std::move(*bytes);
        return;
    }
    // Has to come before Write, which goes to the same path.
    Files::SetAside(file, "the map is damaged");
    Write(name, MapFiles::Write(layer), "保存完成"); // at once: without a file it would count as a new player's
}

void GridDataHandler::Write(const std::string& name, std::string bytes, std::string_view done)
{
    if (scene == "UnionFarm") return; // the server keeps it
    if (Save_File::IsQuit() || std::ranges::count(unreadable, name) > 0) return;
    // The first write of a name always goes through, even with no bytes at all; later ones only
    // when the bytes differ.
    const auto [known, isFirst] = saved.try_emplace(name);
    if (!isFirst && known->second == bytes) return;
    // Copied before the bytes are moved away below. From here on they count as saved, though the
    // writing is still to come.
    known->second = bytes;
    const std::filesystem::path file = PlayerFile(name);
    Debuge::LogError(fmt::format("{}{}{}", bytes.size(), done, file.string()));
    Files::WriteLater(file, std::move(bytes));
}

BuildDataFile& GridDataHandler::GetBuildDatas()
{
    // `builds` is filled before Read runs, so a file that is missing or unreadable leaves an empty
    // set and isn't tried again.
    if (!builds) Read("BuildsFile", builds.emplace());
    return *builds;
}

GridPointPtr GridDataHandler::BGet(int64_t id) const
{
    // Being const, this doesn't read the file: before the first GetBuildDatas each id gives null.
    if (!builds)
    {
        Debuge::LogError("报空");
        return nullptr;
    }
    const auto found = builds->mBuildDatas.find(id);
    return found == builds->mBuildDatas.end() ? nullptr : found->second;
}

void GridDataHandler::BRemeove(int64_t id)
{
    Debuge::LogError((GetBuildDatas().mBuildDatas.erase(id) ? "找到id=" : "没找到id=") + std::to_string(id));
}

// GetBuildDatas reads the file first if that hasn't happened, so the old buildings are never
// replaced by an unread, empty set.
void GridDataHandler::SaveData() { Write("BuildsFile", MapFiles::Write(GetBuildDatas()), "保存完成"); }

void GridDataHandler::ReadLayers()
{
    // A second reading would add each field to `crops` again and bring back old states over the
    // player's changes.
    if (std::exchange(areLayersRead, true)) return;
    Read("EnvironmentalFile", environment);
    Read("WayFile", ways);
    Read("CropFile", crops);
}

void GridDataHandler::SaveFile()
{
    // Unread layers are empty and must not reach the files.
    if (!areLayersRead) return;
    // The three marks stay set after the first change; from then on the comparison in Write keeps
    // equal bytes from being written again.
    if (isenvsave) Write("EnvironmentalFile", MapFiles::Write(mEnvironmentalData), " Environmental保存完成");
    if (iswaysave) Write("WayFile", MapFiles::Write(mWayData), " WayFile保存完成");
    if (iscropsave) Write("CropFile", MapFiles::Write(mDataCrop), " CropFile保存完成");
}
