#include "config/TableSource.h"

#include "config/CsvProvider.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/Settings.h"

#include <algorithm>
#include <fmt/format.h>

namespace CsvPath
{
std::string TopDirPath() { return (Platform::Get().writableFolder / "ZAssetbundle/MapData").string(); }
std::string GameDirPath() { return TopDirPath() + "/" + Settings::Text("folder.game"); }
std::string GameTypeDirPath()
{
    return GameDirPath() + "/" + Settings::Text("folder.platform") + "/" + Settings::Text("folder.scene");
}
std::string GameStyleDirPath() { return GameTypeDirPath() + "/" + CsvUiStylePath; }

std::string SearchCsvFilePath(std::string_view table)
{
    std::string name(table);
    for (size_t at; (at = name.find("Asset")) != name.npos;) name.erase(at, 5);

    const std::string_view game[] = {"DB_GAME_STYLE", "DB_GAME_TYPE", "DB_GAMECFG", "DB_GAMELINK"};
    const std::string folder = name == "DB_CFG"                                  ? TopDirPath()
                               : std::ranges::find(game, name) != std::end(game) ? GameDirPath()
                                                                                 : GameStyleDirPath();
    return folder + "/" + name + ".csv";
}
} // namespace CsvPath

namespace TableSource
{
std::function<std::optional<std::string>(const std::string&)> loadAsset = [](const std::string& path)
{ return Files::Read(Platform::Get().packagedFolder / path); };

std::optional<Text> Read(std::string_view table, TableKind kind)
{
    std::optional<std::string> file;
    if (kind == TableKind::Asset)
        file = loadAsset(fmt::format("f_AssetData/{}.asset", table));
    else
    {
        const std::string path = CsvPath::SearchCsvFilePath(table);
        Log::Info(path);
        if (const std::string* packed = CsvProvider::Instance().GetCsvData(path))
            return Text{*packed, CsvParser::Source::Pack};
        file = Files::Read(path);
    }
    if (!file) return std::nullopt;
    return Text{std::move(*file), CsvParser::Source::File};
}
} // namespace TableSource
