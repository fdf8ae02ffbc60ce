/*
 * Finds, copies and deletes files, makes digests, and answers questions about the device. Device
 * facts are read from Platform at each call, so a renewed id counts at once. Before a file or
 * folder is replaced or deleted here, Files is told to forget its path; keep that order when
 * adding such a step.
 */
#include "common/device/FilesAndDevice.h"

#include "common/device/PathHelper.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/text/SmallLetters.h"
#include "framework/ZEngineManager.h"

#include <algorithm>
#include <cmath>

namespace fs = std::filesystem;

namespace ZCommonFunction
{
std::string GetMD5(std::string_view text)
{
    return ZEngineManager::GetMD5HashFromFile(std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

std::string GetMD5HashFromFile(const fs::path& file) { return ZEngineManager::GetMD5HashFromFile(file); }

std::vector<fs::path> GetFiles(const fs::path& folder, std::string_view ending)
{
    if (!fs::is_directory(folder)) return {};
    std::vector<fs::path> files, folders;
    for (const auto& entry : fs::directory_iterator(folder))
        if (entry.is_directory())
            folders.push_back(entry.path());
        else if (entry.path().native().ends_with(ending))
            files.push_back(entry.path());
    // The order in which a folder is read isn't specified; sorting makes the result the same each
    // time.
    std::ranges::sort(files);
    std::ranges::sort(folders);
    // Subfolders go through the same steps, so "b.txt" in the folder comes before "a/a.txt". An
    // empty ending lets every file through.
    for (const fs::path& inner : folders) std::ranges::move(GetFiles(inner, ending), std::back_inserter(files));
    return files;
}

std::vector<fs::path> GetPathFiles(std::string_view path, std::string_view ending)
{
    return GetFiles(ZEngineManager::ConvertPath(std::string(path), FP_Relative), SmallLetters(ending));
}

void CopyDir(const fs::path& from, const fs::path& to) { FileHelper::CopyDir(from, to); }

void CopyFile(const fs::path& file, const fs::path& toFolder)
{
    const fs::path target = toFolder / file.filename();
    try
    {
        // Both calls to Files belong ahead of the copy, which works on the disk directly.
        Files::Settle(file);
        Files::Forget(target);
        fs::create_directories(toFolder);
        // Without this option a target that exists would make the copy fail.
        fs::copy_file(file, target, fs::copy_options::overwrite_existing);
        Log::Info("文件复制成功: " + target.string());
    }
    catch (const std::exception& failure)
    {
        Failures::Report(std::string("文件复制失败: ") + failure.what());
    }
}

void DeletFile(const fs::path& folder)
{
    Files::Forget(folder);
    // Acts on folders alone; the path of a single file is forgotten but the file stays.
    if (fs::is_directory(folder)) fs::remove_all(folder);
}

std::string MatDataPath()
{
    // Both paths end with a slash, so a file's name can be appended directly.
    const Platform& platform = Platform::Get();
    return platform.isMobile ? ZEngineManager::WRPath() + "ZAssetbundle/MapConfig/"
                             : ZEngineManager::STREAMINGPATH() + "MapConfig/";
}

std::string GetDeviceId() { return Platform::Get().deviceId; }
std::string DeviceIdForServers()
{
    const std::string& renewed = Platform::Get().renewedDeviceId;
    return renewed.empty() ? GetDeviceId() : renewed;
}
// The words in front make the digest differ from that of the bare id. Changing them would change
// every device's mark, and archives marked before would no longer match.
std::string DeviceMark() { return GetMD5("archives of " + GetDeviceId()); }

int32_t GetNetworkReachabilityType() { return Platform::Get().network; }
bool IsNetWorkReachability() { return GetNetworkReachabilityType() > 0; }

float GetScreenDiagonalInches()
{
    const Platform& platform = Platform::Get();
    // The diagonal in pixels over pixels per inch: 1200 by 1600 at 200 dpi is 2000 / 200, so 10
    // inches.
    return std::hypot(static_cast<float>(platform.screen.x), static_cast<float>(platform.screen.y)) / platform.dpi;
}
} // namespace ZCommonFunction
