/*
 * Finds the raw text of a table by its name and kind. An Asset table is read through Resources. A
 * Csv table gets a path put together from the writable folder, game, platform, scene and style;
 * that one path serves both as the key into CsvProvider and as the place of the loose file. The
 * text comes back with a mark that tells whether it came from the pack.
 */
#include "config/TableSource.h"

#include "config/CsvProvider.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "framework/Resources.h"
#include "framework/window/SceneManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace CsvPath
{
std::string TopDirPath() { return (Platform::Get().writableFolder / "ZAssetbundle/MapData").string(); }
std::string GameDirPath() { return TopDirPath() + "/" + SceneManager::GameName(); }
std::string GameTypeDirPath()
{
    return GameDirPath() + "/" + Settings::Text("folder.platform") + "/" + Settings::Text("folder.scene");
}
std::string GameStyleDirPath() { return GameTypeDirPath() + "/" + CsvUiStylePath; }

std::string FileName(std::string_view table)
{
    std::string name(table);
    // Takes out "Asset" wherever it stands, not just at the end: Task_DataAsset gives
    // Task_Data.csv.
    for (size_t at; (at = name.find("Asset")) != name.npos;) name.erase(at, 5);
    return name + ".csv";
}

std::string SearchCsvFilePath(std::string_view table)
{
    const std::string file = FileName(table);
    const std::string_view game[] = {"DB_GAME_STYLE.csv", "DB_GAME_TYPE.csv", "DB_GAMECFG.csv", "DB_GAMELINK.csv"};
    if (file == "DB_CFG.csv") return TopDirPath() + "/" + file;
    // The four names above lie directly in the game's folder, three levels above the style folder.
    return (std::ranges::count(game, file) ? GameDirPath() : GameStyleDirPath()) + "/" + file;
}
} // namespace CsvPath

namespace TableSource
{
std::optional<Text> Read(std::string_view table, TableKind kind)
{
    std::optional<std::string> file;
    if (kind == TableKind::Asset)
        file = Resources::Read(fmt::format("f_AssetData/{}.asset", table));
    else
    {
        const std::string path = CsvPath::SearchCsvFilePath(table);
        Log::Info(path);
        // The pack is asked first, so its text wins over a loose file at the same path.
        if (const std::string* packed = CsvProvider::Instance().GetCsvData(path))
            return Text{*packed, CsvParser::Source::Pack};
        file = Files::Read(path);
    }
    if (!file) return std::nullopt;
    return Text{std::move(*file), CsvParser::Source::File};
}
} // namespace TableSource
