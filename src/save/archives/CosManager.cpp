/*
 * Carries players' records and city layouts between their folders and the cloud store, in routines
 * that run beside the game. A restore asks the store for the object, downloads it, unpacks it into
 * a folder aside and checks it there; only then are the records touched. Most failures are caught
 * in the routine where they arise and become events or tips, whereas ReadList passes those of the
 * store on to its caller. Temporary files lie next to the records and are discarded however a
 * routine ends.
 */
#include "save/archives/CosManager.h"

#include "assets/ZZipTool.h"
#include "common/DialogManager.h"
#include "engine/Background.h"
#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/Guarded.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "framework/ZResConfig.h"
#include "records/online/CityManage.h"
#include "records/saves/SavedFiles.h"
#include "save/archives/Archives.h"
#include "save/Record.h"

#include <algorithm>

namespace fs = std::filesystem;

namespace
{
constexpr int32_t slot = 2; // of the archive in the cloud

/// The folder of a player's records. Any other name could be that of all players, or of none.
fs::path FolderOf(const std::string& uid)
{
    // all_of is true for an empty text, so that case needs its own test.
    if (uid.empty() || !std::ranges::all_of(uid, [](char letter) { return letter >= '0' && letter <= '9'; }))
        throw std::invalid_argument("there is no player \"" + uid + "\"");
    return Platform::Get().writableFolder / uid;
}

bool IsMissing(const std::exception& failure)
{
    // Exceptions of other types give null here and so never count as a missing file.
    const auto* answer = dynamic_cast<const CloudStore::Failure*>(&failure);
    return answer && answer->status == 404;
}

void LogFailure(const std::exception& failure)
{
    Log::Error(std::string("CosException: ") + failure.what());
    if (IsMissing(failure)) Log::Error("文件不存在");
}

/// Gives the folder of the player's records, once they are unpacked and fit to be used.
fs::path Unpack(const fs::path& archive, const fs::path& aside, const std::string& uid)
{
    // Leftovers of an earlier attempt would otherwise mix with the new files.
    fs::remove_all(aside);
    ZZipTool::UnZip(archive, aside);
    // The archive contains the player's folder itself, so the records of player 7 come out in
    // aside/7.
    CheckPlayerFolder(aside / uid);
    return aside / uid;
}
} // namespace

RunningRoutine CosManager::Run(Routine work, const char* name) { return Routines::Start(this, std::move(work), name); }

// ---- Uploads

void CosManager::UploadArchive(std::string uid, CloudObject object)
{
    Run(PackAndUpload(std::move(uid), std::move(object)), "UploadArchive");
}

Routine CosManager::PackAndUpload(std::string uid, CloudObject object)
{
    try
    {
        // For player 7 this is 7.zip beside the folder 7, not inside it, where the archive would
        // become part of what is being packed.
        const fs::path records = FolderOf(uid), archive = records.string() + ".zip";
        const AtEnd atEnd([&archive] { Files::Discard(archive); });
        Background packing([&] { ZZipTool::ZipDirectory(records, archive); });
        co_await packing;
        co_await store->Upload(object, archive);
        Log::Info("完成上传");
        DialogManager::ShowTips("1170");
        PlayerManager::Send("SaveCloudEvent");
    }
    catch (const std::exception& failure)
    {
        LogFailure(failure);
        DialogManager::ShowTips("存档上传失败");
    }
}

void CosManager::CosUpload(CloudObject object, fs::path file)
{
    Run(store->Upload(std::move(object), std::move(file)), "CosUpload");
}

void CosManager::PlayerBuild()
{
    const ZEngine& engine = ZEngine::Instance();
    const UserData& user = CityManage::Instance().mUserData;
    // The level itself is enough: with savelv 5, a lord of level 5 shares his city and one of
    // level 4 doesn't.
    if (engine.isnouseupsvae || ZLoadSceneManager::Instance().mCurGameProgress != GP_City || user.lv < engine.savelv)
        return;
    const fs::path file =
        Platform::Get().writableFolder / ZResConfig::ZEngine / "MapData/City" / ZResConfig::BuildsFile;
    if (Files::IsMissing(file)) return Log::Info("没找到builds_file");
    CosUpload({.key = fmt::format("sys/{}/{}", user.uid, ZResConfig::BuildsFile)}, file);
}

// ---- Downloads

Routine CosManager::ReadList(std::string uid, CloudObject object, ArchiveDataList& list)
{
    const fs::path aside = FolderOf(uid).string() + ".note", archive = aside / "game.zip";
    const AtEnd atEnd([&] { Files::Discard(aside); });
    // The upload time goes straight into the caller's list, which must therefore outlive the
    // routine. It remains there even if the download then fails.
    co_await store->Find(object, list.ArchiveDict[slot].time);
    co_await store->Download(object, archive, [](float) {});
    Guarded("the archive's list", [&] { ZZipTool::UnZipEntry(archive, uid + "/ArchiveDataList", aside); });
    // ListIn gives an empty list when nothing can be read. The caller's list is replaced only if
    // the archive dates this slot; otherwise the upload time found above stands.
    if (auto found = Archives::ListIn(aside / uid); found.ArchiveDict[slot].time > 0) list = std::move(found);
}

RunningRoutine CosManager::DownloadFile(std::string uid, CloudObject object, Take take)
{
    return Run(DownloadAndRestore(std::move(uid), std::move(object), std::move(take)), "DownloadFile");
}

Routine CosManager::DownloadAndRestore(std::string uid, CloudObject object, Take take)
{
    const fs::path archive = Platform::Get().writableFolder / "game.zip";
    try
    {
        // Called only for its exception: a bad uid ends here with state 0, before anything is
        // downloaded.
        FolderOf(uid);
        int64_t time = 0;
        co_await store->Find(object, time);
        // Sent before the download, so a failure on the way makes a 0 follow this 1.
        PlayerManager::Send("CosReadDataState", {1});
        // The cast cuts off: a share of 0.999 is told as 99, and 100 comes only with the full
        // share.
        co_await store->Download(object, archive, [](float share)
                                 { PlayerManager::Send("CosReadDataBar", {static_cast<int32_t>(share * 100)}); });
    }
    catch (const std::exception& failure)
    {
        LogFailure(failure);
        PlayerManager::Send("CosReadDataState", {0});
        co_return;
    }
    // Outside the try, because unpacking reports its own failures with ReadCloudEvent and must not
    // send state 0 as well.
    co_await BeginUnzipFile(uid, archive, take);
}

Routine CosManager::BeginUnzipFile(std::string uid, fs::path archive, Take take)
{
    Log::Info("解压" + archive.string());
    const fs::path records = FolderOf(uid), aside = records.string() + ".restored";
    // Set up before the try, so both go after success and failure alike. What was unpacked must
    // have been moved or copied by then.
    const AtEnd atEnd(
        [&]
        {
            Files::Discard(aside);
            Files::Discard(archive);
        });
    try
    {
        if (Files::IsMissing(archive)) throw std::runtime_error("开始解压zipFile不在=" + archive.string());
        Log::Info("开始解压zipFile=" + archive.string());
        Background unpacking([&] { return Unpack(archive, aside, uid); });
        const fs::path unpacked = co_await unpacking;
        BataManager::Instance().SaveRecords(); // they may be another player's, who logs out
        Files::Settle(records);
        // Without `take`, the times of the slot decide. If the archive was saved at 500 and the
        // records know 500 or later, they already contain it, and replacing them would lose what
        // came after. If they know 400, or nothing of this slot, the archive takes their place.
        if (take)
            co_await take(unpacked);
        else if (Archives::GoesOnFrom(Archives::ListIn(unpacked), Archives::ListIn(records), slot))
            PlayerSlot::Quit();
        else
            Archives::Replace(records, unpacked);
        Log::Info("完成解压");
        PlayerManager::Send("ReadCloudEvent");
    }
    catch (const std::exception& failure)
    {
        Failures::Report(std::string("错=") + failure.what());
        PlayerManager::Send("ReadCloudEvent", {1});
    }
}

void CosManager::DownloadBuildFile(CloudObject object, fs::path file)
{
    // Both downloads may use the same folder, so the earlier one has to stop before the new one
    // starts clearing and filling it.
    visit.Stop();
    visit = Run(DownloadLayout(std::move(object), std::move(file)), "DownloadBuildFile");
}

Routine CosManager::DownloadLayout(CloudObject object, fs::path file)
{
    const char* trouble = "找不到领取数据";
    // This whole folder is discarded, on failure too, so the file needs a folder with nothing else
    // in it worth keeping.
    const fs::path folder = file.parent_path();
    try
    {
        int64_t time = 0;
        co_await store->Find(object, time);
        Files::Forget(folder);
        Files::Discard(folder); // the city that was visited before
        co_await store->Download(object, file, [](float) {});
        // From here on the file has arrived, so a failure now means that it can't be read. A 404
        // from Find has its own text below.
        trouble = "这位城主存在云端的城市无法读取";
        if (checkMapFolder) checkMapFolder(folder);
        Log::Info("下载完成");
        PlayerManager::Send("DownloadedSceneFileEvent");
    }
    catch (const std::exception& failure)
    {
        LogFailure(failure);
        Files::Discard(folder); // or the player's own archive would count as damaged
        DialogManager::ShowTips(IsMissing(failure) ? "这位城主还没有把城市存到云端" : trouble);
    }
}

void CosManager::LoadBuildsObject()
{
    const auto open = [] { SceneManager::Instance().ShowWindos("UIPanel/QPH/PlayerCityPanel"); };
    // The panel is handed over as an action of entering the scene instead of being opened at once.
    ZLoadSceneManager::Instance().LoadScene(GP_Player, {.actions = {{LoadType::Lt_Enter, open}}});
}
