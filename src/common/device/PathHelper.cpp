/*
 * Works out where files come from and lie, copies whole folders, and writes the list that
 * describes a version. FileMD5 serves both GenerateVersionInfo, which writes the hashes, and
 * GetBundleMD5, which computes one for a downloaded file or takes it from such a list, so the two
 * can be compared. ReplaceDir builds on CopyDir, but fills a folder beside the target first and
 * swaps it in last.
 */
#include "common/device/PathHelper.h"

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/scene/Routine.h"
#include "framework/ZEngine.h"
#include "framework/ZEngineManager.h"
#include "framework/ZResConfig.h"

#include <algorithm>
#include <fmt/format.h>

namespace fs = std::filesystem;

std::string PathHelper::GetUrl()
{
    const ZEngine* engine = ZEngine::FindInstance();
    const bool isSteam = engine && engine->gamePlatform == GamePlatform::Steam;
    // Without an engine instance the "/app/" branch is taken. With resources at R and version V,
    // Steam gets R/pc/V/ZAssetbundle/.
    return Settings::Text("server.resources") + (isSteam ? "/pc/" : "/app/") + ZEngine::ShowVersion + "/ZAssetbundle/";
}

std::string PathHelper::GetServerFile(std::string_view name)
{
    const std::string own = Settings::Text("server.code");
    // An empty server.code falls back to the server of the resources.
    return fmt::format("{}/{}/{}", own.empty() ? Settings::Text("server.resources") : own,
                       Settings::Text("folder.server"), name);
}

std::string PathHelper::AppHotfixResPath() { return ZEngineManager::WRPath(); }
std::string PathHelper::AppResPath() { return ZEngineManager::STREAMINGPATH(); }
std::string PathHelper::FileMD5(const fs::path& file) { return ZEngineManager::GetMD5HashFromFile(file); }

std::string PathHelper::GetBundleMD5(const VersionConfig& packaged, const std::string& bundle)
{
    const fs::path downloaded = Files::Under(AppHotfixResPath(), bundle);
    // A downloaded file wins over the packaged list, and its hash is computed anew from the disk
    // on each call.
    if (fs::exists(downloaded)) return FileMD5(downloaded);
    const auto listed = packaged.FileInfoDict.find(bundle);
    return listed == packaged.FileInfoDict.end() ? "" : listed->second.MD5;
}

std::vector<fs::path> FileHelper::GetDirectoryAllFiles(const fs::path& folder)
{
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (const auto& entry : fs::directory_iterator(folder))
            if (entry.is_regular_file()) files.push_back(entry.path());
    // Directory iteration has no fixed order, so the sort is what makes the result repeatable.
    std::ranges::sort(files);
    return files;
}

void FileHelper::CopyDir(const fs::path& from, const fs::path& to)
{
    Files::Settle(from);
    fs::create_directories(to);
    fs::copy(from, to, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
}

void FileHelper::ReplaceDir(const fs::path& from, const fs::path& to)
{
    const fs::path next = to.string() + ".new";
    // CopyDir overwrites but deletes nothing, so leftovers of a broken run would otherwise end up
    // in the new folder.
    fs::remove_all(next);
    const AtEnd atEnd([&next] { Files::Discard(next); });
    CopyDir(from, next);
    Files::ReplaceFolder(to, next);
}

void BuildHelper::GenerateVersionInfo(const fs::path& folder, std::string_view version)
{
    Files::Settle(folder);
    const fs::path list = folder / ZResConfig::VERSION;
    std::vector<fs::path> files;
    // The list itself is left out because it is rewritten below, which would make its own entry
    // wrong.
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && entry.path().extension() != ".manifest" && entry.path() != list)
            files.push_back(entry.path());
    std::ranges::sort(files);

    VersionConfig config;
    config.Version = version;
    for (const fs::path& file : files)
    {
        // Names are relative with forward slashes on every platform, such as sub/a.bundle, since
        // they serve as keys.
        const std::string name = fs::relative(file, folder).generic_string();
        config.FileInfoDict[name] = {name, PathHelper::FileMD5(file), static_cast<int64_t>(fs::file_size(file))};
    }
    ZSaveHandle content = ZSaveHandle::OfTexts();
    content.PushObject(config);
    content.Save(list);
}
