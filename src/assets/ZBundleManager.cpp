/*
 * Brings the bundles into the writable folder and reads resources out of them. At the start the
 * archive is unpacked, the config is read, bundles are opened, and GetAssetObject is handed to
 * Resources as the source of files. Records under "ZGlobal" say which build's archives are
 * unpacked: they get the build's number after success, and 0 when the work has to be done again.
 * Later a read goes from path to bundle to bytes, whose MD5 is compared with the config; a
 * difference leads to Repair. The second archive is fetched by a routine of its own, and
 * IsBackDown tells the readers that it isn't there yet.
 */
#include "assets/ZBundleManager.h"

#include "assets/ZDownloader.h"
#include "assets/ZZipTool.h"
#include "common/device/FilesAndDevice.h"
#include "common/device/PathHelper.h"
#include "common/ExpectedPictures.h"
#include "engine/Background.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Guarded.h"
#include "engine/Log.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/text/SmallLetters.h"
#include "framework/Resources.h"
#include "framework/ZEngine.h"
#include "framework/ZEngineManager.h"
#include "framework/ZResConfig.h"

#include <algorithm>

namespace fs = std::filesystem;

namespace
{
fs::path BundleFolder() { return ZEngineManager::ASSETBUNDLE(); }
fs::path PackagedArchive() { return ZEngineManager::STREAMINGPATH() + ZResConfig::FAssetbundleZIP; }
fs::path InstalledArchive() { return ZEngineManager::ConvertPath(ZResConfig::FAssetbundleZIP, FP_Cache); }

/// Whatever has become of it: half a copy would keep a full disk full.
void DiscardArchive() { Files::Discard(InstalledArchive()); }

/// Which build's archive is unpacked.
int32_t InstalledBuild()
{
    DownloadedZipData record;
    return record.ReadFile("ZGlobal") ? record.zip : 0;
}
void SetInstalledBuild(int32_t code)
{
    DownloadedZipData record;
    record.GetLocalPath("ZGlobal");
    record.zip = code;
    record.SaveFile();
}

/// Which build's second archive is unpacked.
int32_t InstalledMicro()
{
    FEngineApp record;
    return record.ReadFile("ZGlobal") ? record.appTimes : 0;
}
void SetInstalledMicro(int32_t code, std::string digest = {})
{
    FEngineApp record;
    record.GetLocalPath("ZGlobal");
    record.appTimes = code;
    record.microMD5 = std::move(digest);
    record.SaveFile();
}

Routine CopyArchive(LoadPercent& progress)
{
    progress.SetKD("Copy_Resources");
    progress.Reset();
    fs::create_directories(BundleFolder());
    Background copying([]
                       { fs::copy_file(PackagedArchive(), InstalledArchive(), fs::copy_options::overwrite_existing); });
    co_await copying;
    progress.GoOn(1, "", 1);
    co_await Seconds(1);
}

Routine UnpackArchive(LoadPercent& progress)
{
    progress.SetKD("Initialize_Resources");
    progress.Reset();
    Log::Info("开始拷贝StreamingAssets文件");
    co_await ZZipTool::ThreadUnZip(InstalledArchive(), ZEngineManager::WRPath(), progress);
    Log::Info("全部拷贝成功");
    progress.Over();
}

/// Takes one damaged file of the bundle folder anew from the packaged archive. False when that fails.
bool UnpackAgain(const std::string& name)
{
    Log::Error(name + " is damaged and is unpacked again");
    const std::string entry = fmt::format("{}/{}", ZResConfig::FDESASSETBUNDLE, name);
    // The packaged archive is the source because the copy in the cache is discarded after
    // unpacking.
    return Guarded(name, [&] { ZZipTool::UnZipEntry(PackagedArchive(), entry, ZEngineManager::WRPath()); });
}

std::optional<BundleConfig> ReadConfig()
try
{
    const auto file = ZSaveHandle::Open(BundleFolder() / ZResConfig::ASSETBUNDLECONFIFILE);
    if (BundleConfig config; file && file->FromObject(config)) return config;
    // A config that can't be opened or read into the object gives none without a report; only an
    // exception is reported.
    return std::nullopt;
}
catch (const std::exception& failure)
{
    Failures::Report(
        fmt::format("MyAssetbundleConfig<color=#660000>文件加载失败,只能运行不打包模式</color> {}", failure.what()));
    return std::nullopt;
}

/// Deletes what the server's list doesn't name, and gives what is missing or different.
std::vector<VersionConfig::FileVersionInfo> CompareWith(const VersionConfig& server)
{
    // VERSION stays even when the server doesn't name it: UnpackMicro takes the names and digests
    // of the second archive's bundles from it.
    for (const fs::path& file : FileHelper::GetDirectoryAllFiles(BundleFolder()))
        if (file.filename() != ZResConfig::VERSION && !server.FileInfoDict.contains(file.filename())) fs::remove(file);
    std::vector<VersionConfig::FileVersionInfo> wanted;
    for (const auto& [name, listed] : server.FileInfoDict)
    {
        const fs::path file = Files::Under(BundleFolder(), listed.File);
        if (!fs::exists(file))
            Log::Info("需要要下载的文件=" + file.string());
        else if (PathHelper::FileMD5(file) == listed.MD5)
            continue;
        wanted.push_back(listed);
    }
    return wanted;
}

Routine Fetch(VersionConfig::FileVersionInfo wanted)
{
    const fs::path file = Files::Under(BundleFolder(), wanted.File);
    ZDownloader download(PathHelper::GetUrl() + wanted.File, "GET");
    // The download gets a name of its own and takes the bundle's place only when its MD5 is right.
    // Until then an older bundle stays as it was. A failure is only logged, and the start goes on
    // with the next file.
    download.FilePath = file.string() + ".download";
    download.Md5Tag = wanted.MD5;
    co_await download.Send();
    if (download.State != DownState::Success)
        Log::Error(fmt::format("下载失败={} {}", wanted.File, download.Error));
    else if (PathHelper::FileMD5(download.FilePath) != wanted.MD5)
        Log::Error(fmt::format("下载失败={} is not what the server's list says", wanted.File));
    else
        fs::rename(download.FilePath, file);
}

/// Takes from the second archive what this build's list names, and gives the archive's digest. Throws when anything is
/// missing or not as the list says.
std::string UnpackMicro(const fs::path& archive)
{
    VersionConfig list;
    const auto file = ZSaveHandle::Open(BundleFolder() / ZResConfig::VERSION);
    if (!file || !file->FromObject(list)) throw std::runtime_error("the list of bundles can't be read");
    for (const auto& [name, listed] : list.FileInfoDict)
    {
        // The list names the bundles of both archives; those without this ending came with the
        // first one.
        if (!name.ends_with(BundleFile::later)) continue;
        ZZipTool::UnZipEntry(archive, fmt::format("{}/{}", ZResConfig::FDESASSETBUNDLE, name),
                             ZEngineManager::WRPath());
        // Bundles unpacked before a faulty one stay in the folder. As the exception keeps the
        // build from being recorded, the next try takes all of them again.
        if (PathHelper::FileMD5(BundleFolder() / name) != listed.MD5)
            throw std::runtime_error(name + " is not what the list of bundles says");
    }
    return PathHelper::FileMD5(archive);
}

Routine FetchMicro()
{
    ZDownloader download(Settings::Text("server.micro"), "GET");
    download.FilePath = ZEngineManager::ConvertPath(ZResConfig::MicroBundleName, FP_Cache);
    download.Md5Tag = std::to_string(ZEngine::BuildleCode);
    co_await download.Send();
    if (download.State != DownState::Success) throw std::runtime_error(download.Error);
    // Set up only after the download has succeeded, so this doesn't remove what a broken one has
    // left. It stands before the unpacking and is therefore destroyed after it.
    const AtEnd tidy([&] { fs::remove(download.FilePath); });
    Background unpacking([&] { return UnpackMicro(download.FilePath); });
    // The number is written last, when every bundle has been compared with the list.
    SetInstalledMicro(ZEngine::BuildleCode, co_await unpacking);
}

/// Until it has succeeded, other pictures stand in for those that are missing.
Routine BackStreamDown()
{
    ZEngine::IsBackDown = true;
    // Clears the mark also when the routine is ended before the download has succeeded.
    const AtEnd over([] { ZEngine::IsBackDown = false; });
    // The pauses are 30, 60, 120 seconds and so on, doubling without a limit.
    for (float pause = 30;; pause *= 2)
    {
        try
        {
            co_await FetchMicro();
            break;
        }
        catch (const std::exception& failure)
        {
            Log::Error(std::string("下载失败=") + failure.what());
        }
        // Waits outside the handler, because C++ allows no co_await in a catch block.
        co_await RealSeconds(pause);
    }
    Log::Info("下载完成");
    // The mark has to go before Show, not only at the routine's end: as long as it is set, Read
    // gives nothing from the second archive's bundles.
    ZEngine::IsBackDown = false;
    ExpectedPictures::Show();
}
} // namespace

Routine ZBundleManager::BenigCopyZip(LoadPercent& progress)
{
    Log::Info("解压=" + PackagedArchive().string());
    if (InstalledBuild() == ZEngine::BuildleCode) co_return;
    if (!fs::exists(PackagedArchive()))
    {
        if (!Settings::Text("server.archive").empty()) co_return co_await DownloadedZip(progress);
        Log::Error(PackagedArchive().string() + "下载错误(Bundle)");
        co_return;
    }
    // Set before the copying, so that a copy that breaks off is removed too.
    const AtEnd tidy(DiscardArchive);
    co_await CopyArchive(progress);
    co_await UnpackArchive(progress);
    // Comes last: if copying or unpacking throws, the old number stays and the next start does
    // both again.
    SetInstalledBuild(ZEngine::BuildleCode);
}

Routine ZBundleManager::DownloadedZip(LoadPercent& progress)
{
    Log::Info("进来下载");
    progress.SetKD("Loading_down_resource");
    progress.Reset();
    ZDownloader download(Settings::Text("server.archive"), "GET");
    download.FilePath = InstalledArchive();
    download.Md5Tag = std::to_string(ZEngine::BuildleCode); // what another build has left is no part of this one's
    // The download is driven by hand, one step a frame, so that its progress can be shown in
    // between.
    for (Routine sending = download.Send(); sending.Step(); co_await NextFrame())
        progress.GoOn(download.Progress(), "", 1);
    if (download.State != DownState::Success) throw std::runtime_error("下载失败=" + download.Error);
    // Only a finished download is discarded. After a failed one the exception above has already
    // left the routine, and the file isn't touched here.
    const AtEnd tidy(DiscardArchive);
    co_await UnpackArchive(progress);
    SetInstalledBuild(ZEngine::BuildleCode);
}

Routine ZBundleManager::StartDownload(LoadPercent& progress)
{
    progress.SetKD("Examine_Update");
    progress.Reset();
    // An empty list is none: by it every bundle would be deleted.
    if (remoteVersionConfig && !remoteVersionConfig->FileInfoDict.empty())
    {
        Background comparing([this] { return CompareWith(*remoteVersionConfig); });
        const auto wanted = co_await comparing;
        progress.SetKD("Network_Resources");
        progress.Reset();
        progress.SetTimece(static_cast<int32_t>(wanted.size()));
        for (size_t i = 0; i < wanted.size(); ++i)
        {
            progress.GoOn(fmt::format("{}/{}", i + 1, wanted.size()), 1);
            co_await Fetch(wanted[i]);
        }
    }
    if (InstalledBuild() == ZEngine::BuildleCode) // else they were left by another build
    {
        mBundleConfig = ReadConfig();
        // A damaged config gets one second chance. If that fails too there is no config: no
        // bundles are opened, and GetAssetObject finds nothing in them.
        if (!mBundleConfig && UnpackAgain(ZResConfig::ASSETBUNDLECONFIFILE)) mBundleConfig = ReadConfig();
    }
    // Starts only after the comparison, which deletes and replaces files in the folder that the
    // second archive is unpacked into.
    GetSecondArchive();
    IsLoadComplete = true;
}

void ZBundleManager::GetSecondArchive()
{
    if (!Settings::Text("server.micro").empty() && InstalledMicro() != ZEngine::BuildleCode)
        Routines::Start(this, BackStreamDown(), "BackStreamDown");
}

Routine ZBundleManager::BeginLoadAssetBundle(std::string path, LoadPercent& progress)
{
    progress.SetKD("LoadAssetBundles");
    progress.Reset();
    co_await Seconds(0.1f);
    if (mBundleConfig) LoadAll(SmallLetters(path), progress);
    // Reached only when LoadAll hasn't thrown; from here on Resources can ask the bundles for
    // files.
    Resources::SetBundles([](const std::string& file) { return Instance().GetAssetObject(file); });
    progress.Over();
    co_await NextFrame();
}

void ZBundleManager::LoadAll(const std::string& path, LoadPercent& progress)
{
    const size_t count = mBundleConfig->pathBundles.size();
    progress.SetTimece(static_cast<int32_t>(count));
    for (size_t done = 0; const auto& [name, folder] : mBundleConfig->pathBundles)
    {
        // A folder that fits `path` and has bundles of the second archive must be marked async.
        // Repair gives false for those, so a missing one would make LoadAll throw. Folders that
        // are passed over still count for the progress.
        if (folder.mIsAsync)
            Log::Info("使用异步加载:" + name);
        else if (name.find(path) != name.npos)
            for (const auto& [asset, file] : folder.fileBundles)
                if (!Open(file.bundleFile) && !Repair(file.bundleFile))
                    throw std::runtime_error(file.bundleFile + " can't be repaired");
        progress.GoOn(fmt::format("{}/{}", ++done, count), 1);
    }
}

BundleFile* ZBundleManager::Open(const std::string& name)
try
{
    // A bundle that is open already is used again, and one whose opening throws leaves no entry.
    // The pointer holds until ClearBundle removes the bundle.
    return &mAssetBundles.try_emplace(name, Files::Under(BundleFolder(), name)).first->second;
}
catch (const std::exception& failure)
{
    Failures::Report(fmt::format("没找到={} {}", name, failure.what()));
    return nullptr;
}

bool ZBundleManager::Repair(const std::string& name)
{
    // The open bundle has to go first, or Open would find it again instead of the new file.
    ClearBundle(name);
    const bool isFirst = repaired.insert(name).second;
    if (name.ends_with(BundleFile::later))
    {
        if (!isFirst) return false;
        // Without a recorded build GetSecondArchive starts the download anew. The answer is still
        // false, because the bundle won't be there for the present read.
        SetInstalledMicro(0);
        GetSecondArchive();
        return false;
    }
    if (isFirst && UnpackAgain(name) && Open(name)) return true;
    SetInstalledBuild(0); // the fault may lie elsewhere: the next start unpacks everything
    return false;
}

std::optional<std::string> ZBundleManager::Read(const BundleConfig::BundleFileData& file)
{
    // What lies there meanwhile is another build's.
    if (ZEngine::IsBackDown && file.bundleFile.ends_with(BundleFile::later)) return std::nullopt;
    BundleFile* bundle = Open(file.bundleFile);
    auto bytes = bundle ? bundle->Read(file.resFileName) : std::nullopt;
    if (bytes && ZCommonFunction::GetMD5(*bytes) == file.md5) return bytes;
    // This ends after one repeat: if the bytes are wrong again after a repair, the name is already
    // in `repaired`, Repair gives false, and the result is none.
    return Repair(file.bundleFile) ? Read(file) : std::nullopt;
}

const BundleConfig::BundleFileData* ZBundleManager::GetBundleFileData(const std::string& path) const
{
    if (!mBundleConfig) return nullptr;
    const size_t slash = path.rfind('/');
    // "ui/heads/a" is looked up as "a" in the folder "ui/heads". Without a slash the folder is "",
    // and npos + 1 wraps to 0, so the whole path is the name.
    const auto folder = mBundleConfig->pathBundles.find(slash == path.npos ? "" : path.substr(0, slash));
    if (folder == mBundleConfig->pathBundles.end()) return nullptr;
    const auto file = folder->second.fileBundles.find(path.substr(slash + 1));
    return file == folder->second.fileBundles.end() ? nullptr : &file->second;
}

std::optional<std::string> ZBundleManager::GetAssetObject(std::string_view pathName)
{
    const std::string path = SmallLetters(pathName);
    // Kept bytes of all sets come first; they were compared with their MD5 when they were read,
    // and no bundle is needed for them.
    for (const auto& [id, set] : mPreObjects)
        if (const auto kept = set.objects.find(path); kept != set.objects.end()) return kept->second;
    const auto* file = GetBundleFileData(path);
    return file ? Read(*file) : std::nullopt;
}

Routine ZBundleManager::ProLoadAutoBunldeSingle(std::string fileName, std::string configId)
{
    const std::string path = SmallLetters(fileName);
    const auto* file = GetBundleFileData(path);
    if (!file)
    {
        Log::Error("未找到预加载BundleFile文件:" + fileName);
        co_return;
    }
    AsynData& set = mPreObjects[configId];
    // Has to be asked before Read, which opens the bundle. One that was open already isn't noted,
    // so dropping the set leaves it open.
    if (!mAssetBundles.contains(file->bundleFile)) set.mTemporaryBundles.push_back(file->bundleFile);
    if (auto bytes = Read(*file))
        set.objects[path] = std::move(*bytes);
    else
        Log::Error("未找到预加载AssetBundleAndObject文件:" + fileName);
    co_await NextFrame();
}

void ZBundleManager::DeletePreLoad(const std::string& configId)
{
    // An unknown set gives an empty handle, and nothing happens. A noted bundle is closed even if
    // others have read from it since; their next read opens it again.
    if (const auto set = mPreObjects.extract(configId))
        for (const std::string& name : set.mapped().mTemporaryBundles) ClearBundle(name);
}
