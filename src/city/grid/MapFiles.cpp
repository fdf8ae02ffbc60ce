/*
 * Turns the four layers of a player's map into bytes and back. Each layer has a Format that lists
 * its field types; Append and Each both work from that list, so writing and reading can't drift
 * apart in widths or order. Each hands the records one by one to a function that stores the good
 * ones and refuses the others, and the refusals add up to the answer of Read. CheckFolder runs the
 * same tests over a whole folder without keeping anything.
 */
#include "city/grid/MapFiles.h"

#include "engine/files/Files.h"

#include <bit>
#include <cstring>

namespace
{
// Fields are copied straight from memory, so the machine's byte order is the file's.
static_assert(std::endian::native == std::endian::little);

/// The fields of one file's records.
template <class... Fields>
struct Format
{
    // The sum of the fields without padding: 14 bytes for a building, 10 for environment, 11 for a
    // road, 12 for a field. Changing a type in a Format makes existing files unreadable.
    static constexpr size_t size = (sizeof(Fields) + ...);

    template <class... Values>
    static void Append(std::string& bytes, Values... values)
    {
        // Each value is cast to its field's type first, so it has to fit: an id in 32 bits, a row
        // in 16.
        const auto append = [&](auto field) { bytes.append(reinterpret_cast<const char*>(&field), sizeof field); };
        (append(static_cast<Fields>(values)), ...);
    }

    /// `take` says whether the game could have written that record; so does the result for the whole file.
    template <class Take>
    static bool Each(std::string_view bytes, Take take)
    {
        // A remainder marks the file as damaged but doesn't stop the reading: 30 bytes of
        // buildings give two records, and 2 bytes are left over.
        bool isWhole = bytes.size() % size == 0;
        // Takes the next field off the front. The calls stand in a braced list below, which fixes
        // their order from left to right; in a plain function call the fields could be read in any
        // order. The result is joined with &=, so one bad record doesn't end the loop.
        const auto next = [&](auto field)
        {
            std::memcpy(&field, bytes.data(), sizeof field);
            bytes.remove_prefix(sizeof field);
            return field;
        };
        while (bytes.size() >= size) isWhole &= std::apply(take, std::tuple<Fields...>{next(Fields())...});
        return isWhole;
    }
};

using BuildFormat = Format<uint32_t, uint16_t, float, float>;
using EnvironmentFormat = Format<uint16_t, uint16_t, int16_t, int16_t, int16_t>;
using WayFormat = Format<uint16_t, uint16_t, uint32_t, uint8_t, uint16_t>;
using CropFormat = Format<uint32_t, uint16_t, uint32_t, uint8_t, uint8_t>;
} // namespace

namespace MapFiles
{
// Only id, row and position are kept. Read sets `rotate` to 0, so a change to another member of a
// point doesn't outlast the session.
std::string Write(const BuildDataFile& builds)
{
    std::string bytes;
    for (const auto& [id, point] : builds.mBuildDatas)
        BuildFormat::Append(bytes, point->id, point->buidlId, point->world.x, point->world.y);
    return bytes;
}

bool Read(std::string_view bytes, BuildDataFile& builds)
{
    // No cell can be worked out for what lies beyond, or is no number.
    constexpr float farOff = 1e6f;
    return BuildFormat::Each(bytes,
                             [&](int64_t id, int32_t row, float x, float y)
                             {
                                 // Negated as a whole, because a comparison with NaN is false.
                                 if (row == 0 || !(std::abs(x) < farOff && std::abs(y) < farOff)) return false;
                                 const auto point = std::make_shared<GridPoint>(GridPoint{id, row, {x, y}, 0, {}});
                                 // Of two records with one id the first stays, and the second
                                 // marks the file as damaged.
                                 return builds.mBuildDatas.try_emplace(id, point).second;
                             });
}

std::string Write(const EnvironmentalData& environment)
{
    std::string bytes;
    for (const auto& [game, cell] : environment.mEnvironmentalDict)
        EnvironmentFormat::Append(bytes, static_cast<int32_t>(game.x), static_cast<int32_t>(game.y), cell.waterValue,
                                  cell.afforestValue, cell.beautifyLv);
    return bytes;
}

bool Read(std::string_view bytes, EnvironmentalData& environment)
{
    using Cell = EnvironmentalData::Environmental;
    // The totals are added up below, so they have to start from nothing.
    environment = {};
    return EnvironmentFormat::Each(
        bytes,
        [&](float x, float y, int32_t water, int32_t greenery, int32_t beauty)
        {
            // A cell that comes twice is refused before it can count twice in the totals.
            if (!environment.mEnvironmentalDict.try_emplace({x, y}, Cell{water, greenery, beauty}).second) return false;
            environment.waterTotalValue += water;
            // Greenery is split by its sign: cells with 5 and -3 give 5 to the greenery total and
            // 3 to the contamination.
            environment.afforestTotalValue += std::max(greenery, 0);
            environment.totalContaminate += std::max(-greenery, 0);
            return true;
        });
}

std::string Write(const WayData& ways)
{
    std::string bytes;
    for (const auto& [game, way] : ways.WayDict)
        WayFormat::Append(bytes, static_cast<int32_t>(game.x), static_cast<int32_t>(game.y), way.id, way.isOff,
                          way.buildId);
    return bytes;
}

bool Read(std::string_view bytes, WayData& ways)
{
    return WayFormat::Each(bytes,
                           [&](float x, float y, int64_t id, uint8_t isOff, int32_t row)
                           {
                               // Any byte other than 1 counts as not cut off.
                               const WayData::Way way{.game = {x, y}, .id = id, .buildId = row, .isOff = isOff == 1};
                               // Row 0 is tested first, so such a record doesn't occupy its cell;
                               // after that the first record of a cell stays.
                               return row != 0 && ways.WayDict.try_emplace(way.game, way).second;
                           });
}

std::string Write(const CropData& crops)
{
    std::string bytes;
    for (const auto& [kind, fields] : crops.mCrops)
        for (const auto& field : fields)
            CropFormat::Append(bytes, field.id, field.build_id, field.parent_id, field.state, field.type);
    return bytes;
}

bool Read(std::string_view bytes, CropData& crops)
{
    // The row says what grows there: older files have woods and veins among the fields.
    return CropFormat::Each(bytes,
                            [&](int64_t id, int32_t row, int64_t farm, int32_t state, int32_t)
                            {
                                // The stored kind is read, to get past its byte, but not used. A
                                // field that was filed under another kind moves to the right list
                                // here, and the next Write stores the new kind.
                                const int32_t crop = CropData::CropOf(row);
                                if (row != 0) crops.mCrops[crop].push_back({id, row, farm, state, crop});
                                return row != 0;
                            });
}

template <class Layer>
static bool IsWhole(std::string_view bytes)
{
    // Read into a layer that is thrown away; only the answer counts.
    Layer layer;
    return Read(bytes, layer);
}
/// Without the table that tells the crops, as another thread may ask.
template <>
bool IsWhole<CropData>(std::string_view bytes)
{
    // Has to refuse the same records as Read does for crops, and has to stand before CheckFolder,
    // which uses it.
    return CropFormat::Each(bytes, [](int64_t, int32_t row, int64_t, int32_t, int32_t) { return row != 0; });
}

void CheckFolder(const std::filesystem::path& folder)
{
    constexpr std::pair<std::string_view, bool (*)(std::string_view)> kinds[] = {
        {"BuildsFile", IsWhole<BuildDataFile>},
        {"EnvironmentalFile", IsWhole<EnvironmentalData>},
        {"WayFile", IsWhole<WayData>},
        {"CropFile", IsWhole<CropData>}};
    // A player without maps has nothing that could be damaged.
    if (Files::IsMissing(folder)) return;
    for (const std::filesystem::path& file : std::filesystem::recursive_directory_iterator(folder))
        for (const auto& [name, isWhole] : kinds)
        {
            // Only the beginning of the name is compared, so the files of barracks cities, such as
            // WayFile12.map, are tested too.
            if (file.extension() != ".map" || !file.stem().string().starts_with(name)) continue;
            const auto bytes = Files::Read(file);
            if (!bytes || !isWhole(*bytes)) throw std::runtime_error(file.string() + " is damaged");
        }
}
} // namespace MapFiles
