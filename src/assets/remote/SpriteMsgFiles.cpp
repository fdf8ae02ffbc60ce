/*
 * Fetches map files, tables, JSON texts and sounds, and hands them to receivers. Map files and
 * named sounds go through Fetch; tables, JSON and sounds by address go through Download. The bytes
 * reach a local variable by way of a reader lambda, and the routine looks at that variable or at
 * the file's flags after the wait. Sounds end in SoundDict, where GetAudioClip finds them; names
 * it has queued stand in SoundLoadRecordDict until LoadSoundFile has tried them.
 */
#include "assets/remote/RemoteFile.h"
#include "assets/remote/SpriteMsg.h"
#include "engine/files/Files.h"
#include "engine/Listeners.h"
#include "engine/Log.h"
#include "framework/window/SceneManager.h"

namespace
{
const std::string failedDownload = "文件下载失败 地址：";

/// The last part of an address, without its query.
std::filesystem::path FileName(const std::string& url)
{
    // The query has to go first, or it would count as part of the name: maps/a.csv?v=2 gives
    // a.csv.
    return std::filesystem::path(url.substr(0, url.find_first_of("?#"))).filename();
}

/// One that may lie on any server, and of which no copy is kept.
RemoteFile FileAt(const std::string& url)
{
    RemoteFile file("");
    file.address = url;
    return file;
}

/// The table is in its place before anybody hears of it. `bytes` stays none when it fails.
Routine DownloadTable(std::string url, std::string stored, std::optional<std::string>& bytes)
{
    // `bytes` is set after the write, so a write that throws leaves it none and the callers report
    // a failure. It belongs to the caller, who must await this routine while it is in scope.
    const auto write = [&](const std::string& table)
    {
        Files::Write(RemoteFile::Copy(stored), table);
        bytes = table;
    };
    RemoteFile file = FileAt(url);
    co_await file.Download(write);
}

std::string GameTable(const std::string& url)
{
    return fmt::format("MapData/{}/{}", SceneManager::GameName(), FileName(url).native());
}

RemoteFile SoundFile(const std::string& name)
{
    return {"Music/sound/" + name + ".wav", "music/sound/" + name + ".wav"};
}

RemoteFile::Reader SoundReader(std::string name, AudioClipPtr& clip)
{
    // The name is copied but `clip` is a reference, so the caller's variable must outlive the
    // download. It is set once the sound has been read, which lets the callers take null for
    // failure.
    return [name, &clip](const std::string& bytes)
    {
        AudioClip read = AudioClip::read(bytes);
        read.name = name;
        clip = std::make_shared<AudioClip>(std::move(read));
    };
}
} // namespace

Routine SpriteMsg::LoadServerMapFile(std::string path, Receiver<std::string> receive)
{
    // A path that is empty or ends in a slash has no file name, and the routine ends without
    // calling the receiver.
    if (FileName(path).stem().empty()) co_return;
    std::string bytes;
    const auto read = [&bytes](const std::string& content) { bytes = content; };
    RemoteFile file(path);
    co_await file.Fetch(read);
    // Decided by the flag and not by `bytes`, since a file may be empty and still have loaded. On
    // failure the receiver isn't called.
    if (!file.isLoaded)
    {
        if (file.wasDownloaded) Log::Error(file.address + "文件下载失败");
        co_return;
    }
    if (file.wasStored) Log::Error(path + "文件加载完成");
    CallIfSet(receive, bytes);
}

Routine SpriteMsg::LoadResServerBaseCSV(std::string name, Receiver<bool> receive)
{
    if (name.empty()) co_return;
    // The RemoteFile serves here to turn the relative path into the server's address; the download
    // itself is done by DownloadTable.
    const std::string url = RemoteFile("imgsave/CSV/" + name + ".csv").address;
    std::optional<std::string> bytes;
    co_await DownloadTable(url, "MapData/" + name + ".csv", bytes);
    if (bytes) Log::Error("从服务器下载CSV表=" + name);
    CallIfSet(receive, bytes.has_value());
    if (!bytes) Log::Error(name + failedDownload + url);
}

Routine SpriteMsg::LoadResServerCSVUseBasePath(std::string url, Receiver<std::optional<std::string>> receive)
{
    if (FileName(url).stem().empty()) co_return;
    std::optional<std::string> bytes;
    co_await DownloadTable(url, GameTable(url), bytes);
    if (bytes) Log::Error("从服务器下载CSV表=" + RemoteFile::Copy(GameTable(url)).native());
    // The receiver gets the table's text, or none on failure; LoadResServerCSVUsePath does the
    // same work but passes on just whether it succeeded.
    CallIfSet(receive, bytes);
    if (!bytes) Log::Error(failedDownload + url);
}

Routine SpriteMsg::LoadResServerCSVUsePath(std::string url, Receiver<bool> receive)
{
    if (FileName(url).stem().empty()) co_return;
    std::optional<std::string> bytes;
    co_await DownloadTable(url, GameTable(url), bytes);
    CallIfSet(receive, bytes.has_value());
    if (!bytes) Log::Error(failedDownload + url);
}

Routine SpriteMsg::LoadResServerJson(std::string url, Receiver<std::string> receive)
{
    if (FileName(url).stem().empty()) co_return;
    std::string text;
    const auto read = [&text](const std::string& bytes) { text = bytes; };
    RemoteFile file = FileAt(url);
    co_await file.Download(read);
    // Called on failure too, with an empty text. An empty document looks the same to the receiver,
    // so the log goes by `isLoaded`.
    CallIfSet(receive, text);
    if (!file.isLoaded) Log::Error(failedDownload + url);
}

AudioClipPtr SpriteMsg::GetAudioClip(const std::string& name, Owner owner, Receiver<AudioClipPtr> receive)
{
    if (const auto known = SoundDict.find(name); known != SoundDict.end())
    {
        // A pointer of our own, so the clip can still be returned if the receiver empties the
        // dictionary.
        const AudioClipPtr clip = known->second;
        CallIfSet(receive, clip);
        return clip;
    }
    if (receive) receive = WhileAlive(owner, std::move(receive));
    // The failure test comes first, so a failed name isn't recorded as waiting. The insert
    // succeeds for the first request alone, which keeps a sound from being queued twice.
    if (!SoundFile(name).HasFailed() && SoundLoadRecordDict.insert(name).second)
        LoadSoundDataQueue.push_back({name, std::move(receive)});
    return nullptr;
}

Routine SpriteMsg::LoadSoundFile(std::string name, Receiver<AudioClipPtr> receive)
{
    if (name.empty()) co_return;
    AudioClipPtr clip;
    RemoteFile file = SoundFile(name);
    co_await file.Fetch(SoundReader(name, clip));
    // Erased before the outcome is known: were the name left in after a failure, GetAudioClip
    // would take it as still on its way.
    SoundLoadRecordDict.erase(name);
    if (!clip)
        co_return Log::Error(name + (file.wasStored ? "音频文件加载失败" : "音频" + failedDownload + file.address));
    SoundDict[name] = clip;
    CallIfSet(receive, clip);
}

void SpriteMsg::LoadSoundPath(const std::string& url, Owner owner, Receiver<AudioClipPtr> receive)
{
    if (receive) receive = WhileAlive(owner, std::move(receive));
    if (!url.empty()) Routines::Start(this, LoadSoundUrl(url, std::move(receive)), "the sound " + url);
}

Routine SpriteMsg::LoadSoundUrl(std::string url, Receiver<AudioClipPtr> receive)
{
    AudioClipPtr clip;
    RemoteFile file = FileAt(url);
    co_await file.Download(SoundReader(url, clip));
    if (!clip) co_return Log::Error(url + "音频" + failedDownload + url);
    // Kept by the bare name, so sounds/horn.wav?v=2 is later found by GetAudioClip as horn. It
    // replaces a clip already kept under that name.
    SoundDict[FileName(url).stem()] = clip;
    CallIfSet(receive, clip);
}
