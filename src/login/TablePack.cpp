/*
 * Loads the packed tables into CsvProvider and keeps the copy on the device current. Update reads
 * the kept pack, compares its MD5 with the one on the server, and downloads the whole pack when
 * they differ, when that check fails or when nothing is kept. A download is opened before it is
 * saved, so an unusable one doesn't replace the kept pack, which is opened instead. The map
 * landscapes are copied to the writable folder last, unless they are there already.
 */
#include "login/TablePack.h"

#include "common/device/FilesAndDevice.h"
#include "common/device/PathHelper.h"
#include "config/CsvPacker.h"
#include "config/CsvProvider.h"
#include "config/TableSource.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/files/WebRequest.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "framework/ZEngine.h"

namespace
{
// A failure is reported and turned into false, so that Update can fall back to the kept pack.
bool Open(const std::string& file)
{
    try
    {
        CsvProvider::Instance().Load(CsvPacker::FromFile(file));
        return true;
    }
    catch (const std::exception& failure)
    {
        Failures::Report(fmt::format("the table pack can't be read: {}", failure.what()));
        return false;
    }
}

/// The landscapes of the maps, which the game changes, begin as a copy.
void CopyMaps(const std::filesystem::path& from)
{
    const std::filesystem::path maps = Platform::Get().writableFolder / "ZEngine/MapData";
    // An existing folder is left alone, since it may hold the game's changes; a missing source is
    // no error.
    if (std::filesystem::exists(maps) || !std::filesystem::exists(from)) return;
    Log::Info("MapDataPath=" + maps.string());
    FileHelper::ReplaceDir(from, maps);
}
} // namespace

Routine TablePack::Update()
{
    const std::string path = CsvPath::GameTypeDirPath() + "/CsvPacked.file";
    Log::Info("ptxtpath=" + path);
    const std::optional<std::string> kept = Files::Read(path);
    // In this mode the server isn't asked: the maps come from the packaged folder, and a kept pack
    // is still opened.
    if (const ZEngine* engine = ZEngine::FindInstance(); engine && engine->IsNoPack)
    {
        CopyMaps(Platform::Get().packagedFolder / "MapData");
        if (kept) Open(*kept);
        co_return;
    }

    bool isOpen = false, isCurrent = false;
    if (kept)
    {
        WebRequest digest(PathHelper::GetServerFile("CsvPacked_Md5.txt"));
        Log::Info("下载服务器的表versionptxtMs5Http=" + digest.url);
        co_await digest;
        const std::string own = ZCommonFunction::GetMD5(*kept);
        if (digest.error.empty())
            Log::Info(fmt::format("PackedCsv_md5={} ptxtmd5={}", digest.reply, own));
        else
            Log::Error("Not found 'PackedCsv_md5'" + digest.url);
        // The comparison is exact: a reply that differs even by letter case or a line break leads
        // to the full download.
        isCurrent = digest.error.empty() && digest.reply == own;
    }
    if (!isCurrent)
    {
        WebRequest pack(PathHelper::GetServerFile("CsvPacked.file"));
        pack.timeout = 300;
        pack.largest = 64 << 20;
        Log::Info("versionHttp=" + pack.url);
        co_await pack;
        if (!pack.error.empty())
            Log::Error(fmt::format("文件下载失败 地址：{} Not found 'PackedCsv.dat'", pack.url));
        else if ((isOpen = Open(pack.reply)))
        {
            Log::Info("保存到路径=" + path + "  表名=CsvPacked.file");
            Files::WriteLater(path, std::move(pack.reply));
        }
    }
    // Reached both when the kept pack is current and when the download failed or didn't open.
    if (!isOpen && kept)
    {
        Log::Info("下载不下来用本地的" + path);
        Open(*kept);
    }
    co_await NextFrame();
    CopyMaps(CsvPath::TopDirPath());
}

bool TablePack::HasTables()
{
    return !CsvProvider::Instance().IsEmpty() || !FileHelper::GetDirectoryAllFiles(CsvPath::GameStyleDirPath()).empty();
}
