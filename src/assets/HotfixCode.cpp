/*
 * Decides at the start, as a coroutine, which windows run. It asks the server for its version,
 * compares that with the kept and the packaged one, and ends by starting the packaged windows, by
 * sending a package as "DownloadCode", or by sending "DownloadFailed" and then starting the
 * packaged ones. A fresh package is sent first and written to the device afterwards.
 */
#include "assets/HotfixCode.h"

#include "common/device/PathHelper.h"
#include "config/TableSource.h"
#include "engine/Background.h"
#include "engine/files/Files.h"
#include "engine/files/WebRequest.h"
#include "engine/Guarded.h"
#include "engine/Log.h"
#include "framework/Debuge.h"
#include "framework/hotfix/ModulePackage.h"
#include "framework/PlayerManager.h"
#include "framework/Resources.h"
#include "framework/ZEngine.h"
#include "framework/ZResConfig.h"

namespace
{
constexpr auto neverKept = "0"; // a version

bool IsGood(const std::string& package)
{
    // A package is good when a ModulePackage can be made of it; a throw while trying counts as no.
    return Guarded(ZResConfig::Code, [&package] { ModulePackage checked(package); });
}

/// What the player has to know when the windows that came with the program run instead.
const char* NewsOf(const WebRequest& download)
{
    if (!download.error.empty()) return "更新下载失败，游戏以原有版本运行。";
    // A server that was built on another machine signs with a key of its own, and may have the same windows.
    if (ModulePackage::Fits(download.reply)) return "";
    return "服务器上的游戏是另一个版本，这样有些任务无法完成。请把两边更新到同一版本。";
}
} // namespace

Routine HotfixCode::LoadManager()
{
    const std::filesystem::path folder = CsvPath::GameTypeDirPath();
    const std::filesystem::path versionFile = folder / "hotfix.txt", codeFile = folder / ZResConfig::Code;
    const std::string known = Files::Read(versionFile).value_or("");
    Log::Error(known + " txt ptxtpatht=" + versionFile.string());
    WebRequest asking(PathHelper::GetServerFile("hotfix.txt"));
    Log::Error("下载服务器的hotfix.txt=" + asking.url);
    co_await asking;
    const bool isAnswered = asking.error.empty();
    if (isAnswered)
        Debuge::LogError("服务器txt=" + asking.reply + " 本地txt=" + known);
    else
        Debuge::LogError("Not found 'hotfixHttp'" + asking.url);
    const std::string version = isAnswered ? asking.reply : known;
    // The first start has what came with the program, which is often the server's already.
    const std::string packaged = known.empty() ? Resources::Read("Builds/Code/hotfix.txt").value_or("") : "";
    // The packaged version is read only when none is kept, so it can't hold back an update later
    // on. With nothing kept and "57" both on the server and in the program, no download is needed.
    // The version is empty when the server doesn't answer and nothing is kept.
    if (version.empty() || version == packaged)
    {
        ZEngine::InitManager();
        co_return;
    }

    const char* why = version == neverKept ? "需要下载 ZHotfix.dll.bytes url=" : "ZHotfix.dll.bytes url=";
    // The kept package is used only if the server has just named the same version. If its file is
    // missing or no longer good, control falls through to the download.
    if (isAnswered && version == known && version != neverKept)
    {
        if (auto kept = Files::Read(codeFile); kept && IsGood(*kept))
        {
            PlayerManager::Send("DownloadCode", {std::make_shared<const std::string>(std::move(*kept))});
            co_return;
        }
        why = "需要下载url=";
    }

    WebRequest download(PathHelper::GetServerFile(ZResConfig::Code));
    download.timeout = 60;
    download.largest = 256 << 20;
    Log::Error(why + download.url);
    co_await download;
    if (!download.error.empty() || !IsGood(download.reply))
    {
        Log::Error("下载失败 " + download.error);
        // The text is empty for a package that fits this program but still isn't good, as then
        // there is no difference of versions to explain.
        PlayerManager::Send("DownloadFailed", {2, std::string(NewsOf(download))});
        ZEngine::InitManager();
        co_return;
    }
    Log::Error("ZHotfix下载成功");
    // Shared, so that the receivers of the event and the writing below use the same bytes without
    // a copy.
    const auto package = std::make_shared<const std::string>(std::move(download.reply));
    PlayerManager::Send("DownloadCode", {package});
    // Nothing is written for this version, so the next start finds no matching package and fetches
    // it again.
    if (version == neverKept) co_return;
    // The version last: it vouches for the code.
    const auto keep = [&]
    {
        Files::Write(codeFile, *package);
        Log::Error("写入了dll=" + codeFile.string());
        // If the work breaks off before this, the older version stays on file, differs from the
        // server's, and leads to another download.
        Files::Write(versionFile, version);
        Log::Error("写入了txt=" + version);
    };
    // The work refers to locals of this coroutine, so it has to be awaited before they go.
    Background keeping([&keep] { Guarded("hotfix.txt", keep); });
    co_await keeping;
}
