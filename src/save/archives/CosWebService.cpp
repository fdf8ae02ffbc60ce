// The calls of CosManager to the game's web service, which keeps archives too.

#include "common/device/WebCalls.h"
#include "common/DialogManager.h"
#include "engine/files/Files.h"
#include "engine/files/JsonRead.h"
#include "engine/files/WebRequest.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "save/archives/CosManager.h"
#include "save/Record.h"

namespace
{
// Holds for each request here separately, so fetching an archive, which takes two, may last twice
// as long.
constexpr float longest = 60; // seconds

// The reply to both questions for an address. The path is used only when the code is 1.
struct FilePath
{
    std::string path; // an address
    int32_t code = 0; // 1: there is one

    MEMBERS(path, code)
};

// Player 7 and slot 2 give 72, the same name that Archives gives the slot's folder.
std::string ArchiveName(int32_t slot) { return PlayerSlot::GetSaveUid() + std::to_string(slot); }
// Uploads read this file and downloads write it, so a download replaces the zip that the next
// upload of the slot would send.
std::filesystem::path ArchiveFile(int32_t slot)
{
    return Platform::Get().writableFolder / (ArchiveName(slot) + ".zip");
}

/// Whether there is a reply, which is logged.
bool IsAnswered(const WebRequest& request)
{
    Log::Info(request.error.empty() ? "服务器返回值=" + request.reply : request.error);
    // An answered request may still have an empty reply, which the callers that parse it check for
    // themselves.
    return request.error.empty();
}
} // namespace

void CosManager::StartUploadCloudFile(int32_t slot) { Run(UploadCloudFile(slot), "UploadCloudFile"); }
void CosManager::StartDownloadedCloud(int32_t slot) { Run(DownloadedCloud(slot), "DownloadedCloud"); }
void CosManager::StartDownloadedPlayerFile(int64_t userId)
{
    Run(DownloadedPlayerFile(userId), "DownloadedPlayerFile");
}

Routine CosManager::UploadCloudFile(int32_t slot)
{
    // The zip must already be there, as nothing is packed here. Without it the routine ends with a
    // log entry and no tip.
    auto archive = Files::Read(ArchiveFile(slot));
    if (!archive)
    {
        Log::Info("没找到zip" + std::to_string(slot));
        co_return;
    }
    // Logged before the content is moved into the form below, after which the size would no longer
    // be reliable.
    Log::Info("文件长度=" + std::to_string(archive->size()));
    WebRequest request(ZCommonFunction::httpUrl() + "uploadUnityFileArchive");
    request.timeout = longest;
    request.form = {{"pos", std::to_string(slot)}, {"uploadFile", std::move(*archive), ArchiveName(slot), ".zip"}};
    co_await request;
    if (IsAnswered(request)) DialogManager::ShowTips("1397");
}

Routine CosManager::DownloadedCloud(int32_t slot)
{
    WebRequest request(ZCommonFunction::httpUrl() + "getUnityFileArchiveUrl");
    request.timeout = longest;
    request.form = {{"pos", std::to_string(slot)}};
    co_await request;
    if (!IsAnswered(request)) co_return;
    // Nothing to parse: the player gets a tip, while a code other than 1 further down ends without
    // one.
    if (request.reply.empty())
    {
        DialogManager::ShowTips("1746");
        co_return;
    }
    const auto found = FromJson<FilePath>(request.reply);
    if (found.code != 1) co_return;

    WebRequest download(found.path);
    download.timeout = longest;
    // 256 << 20 is 268,435,456 bytes, or 256 MiB.
    download.largest = 256 << 20;
    co_await download;
    // Written only once the whole reply has come without an error, so a failed download leaves an
    // earlier zip as it was. Unpacking isn't done here.
    if (download.error.empty())
        Files::Write(ArchiveFile(slot), download.reply);
    else
        Log::Error("下载失败=" + download.error);
}

Routine CosManager::DownloadedPlayerFile(int64_t userId)
{
    WebRequest request(ZCommonFunction::httpUrl() + "getUnityFilePlayerUrl");
    request.timeout = longest;
    request.form = {{"userId", std::to_string(userId)}};
    co_await request;
    // No answer and an empty one both end without a tip; only a parsed reply with another code
    // brings one.
    if (!IsAnswered(request) || request.reply.empty()) co_return;
    const auto found = FromJson<FilePath>(request.reply);
    if (found.code == 1)
        Log::Info(found.path);
    else
        DialogManager::ShowTips("1392");
}
