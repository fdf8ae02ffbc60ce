#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "records/saves/Player.h"
#include "save/archives/CloudStore.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

/// The archives of players' records in the cloud, and the city layouts that they share. Nothing here stops the game:
/// what comes of it is told by events.
class CosManager final : public ZManagerTemplate<CosManager>
{
public:
    /// Packs the folder of the player's records and uploads it. "SaveCloudEvent" comes when the store has it; a failure
    /// is told to the player.
    void UploadArchive(std::string uid, CloudObject object);
    /// Uploads a file as it is. A failure is only logged.
    void CosUpload(CloudObject object, std::filesystem::path file);
    /// Shares the layout of the player's city, if he is in it and high enough.
    void PlayerBuild();

    /// Changes nothing but `list`: what the archive says of itself, if it does, and when it was saved. Throws as the
    /// store does.
    Routine ReadList(std::string uid, CloudObject object, ArchiveDataList& list);
    /// Brings back an archive. "CosReadDataState" tells 1 when it is there and on its way, 0 when there is none or it
    /// can't be had; "CosReadDataBar" how much has come, in percent. Then "ReadCloudEvent" comes: without a value the
    /// player's records are those of the archive (PlayerSlot::Quit), with 1 they are what they were before, and saving
    /// goes on. Whoever no longer waits for that stops it; nothing has changed then. When all is there and whole,
    /// `take` puts it in the place of the records, or throws. Without it they stay if they go on from that archive.
    using Take = std::function<Routine(std::filesystem::path copy)>;
    RunningRoutine DownloadFile(std::string uid, CloudObject object, Take take = {});
    /// Downloads the layout of a shared city, in place of all that is in the file's folder: "DownloadedSceneFileEvent",
    /// or a tip that there is none or that it can't be read.
    void DownloadBuildFile(CloudObject object, std::filesystem::path file);

    // ---- The same over the game's web service

    void StartUploadCloudFile(int32_t slot);
    void StartDownloadedCloud(int32_t slot);
    void StartDownloadedPlayerFile(int64_t userId); ///< the address of a shared city, for the log
    /// Goes to the city of the player who is visited.
    static void LoadBuildsObject();

    std::unique_ptr<CloudStore> store = std::make_unique<FolderStore>();

private:
    RunningRoutine Run(Routine work, const char* name);
    Routine PackAndUpload(std::string uid, CloudObject object);
    Routine DownloadAndRestore(std::string uid, CloudObject object, Take take);
    Routine BeginUnzipFile(std::string uid, std::filesystem::path archive, Take take);
    Routine DownloadLayout(CloudObject object, std::filesystem::path file);
    static Routine UploadCloudFile(int32_t slot);
    static Routine DownloadedCloud(int32_t slot);
    static Routine DownloadedPlayerFile(int64_t userId);

    RunningRoutine visit; // the city that was asked for last, on its way
};
