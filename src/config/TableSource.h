#pragma once

#include "config/CsvParser.h"

#include <optional>
#include <string>
#include <string_view>

/// Where the text of a table comes from.
enum class TableKind
{
    Csv,  // the table pack, which is downloaded; else a loose file in its folder
    Asset // the assets that come with the program
};

namespace TableSource
{
struct Text
{
    std::string csv;
    CsvParser::Source source;
};
/// None when the table lies nowhere.
std::optional<Text> Read(std::string_view table, TableKind kind);
} // namespace TableSource

/// The folders below which the client keeps what it downloads.
namespace CsvPath
{
inline std::string CsvUiStylePath = "STYLE0";

std::string TopDirPath();       // …/ZAssetbundle/MapData
std::string GameDirPath();      // …/VOK
std::string GameTypeDirPath();  // …/MOBILE/GAME2D
std::string GameStyleDirPath(); // …/STYLE0

std::string FileName(std::string_view table);          // building.csv for buildingAsset
std::string SearchCsvFilePath(std::string_view table); // …/STYLE0/building.csv
} // namespace CsvPath
