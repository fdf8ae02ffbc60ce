/*
 * Serves as a cloud store out of plain folders: an object's key becomes a path, and uploads and
 * downloads are file copies made in the background. Each routine of the store first awaits Answer,
 * which lets it go on, refuses or runs out of time. An upload has one place, chosen by the
 * server's world and the lord's mark, while Find and Download share a search through several
 * places, older stores and packaged files included.
 */
#include "save/archives/CloudStore.h"

#include "common/device/FilesAndDevice.h"
#include "common/device/PathHelper.h"
#include "common/device/StandIn.h"
#include "engine/Background.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/files/Zip.h"
#include "engine/Log.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "records/saves/Markers.h"
#include "save/archives/CityMark.h"

#include <cstdlib>

namespace fs = std::filesystem;

namespace
{
fs::path AllWorlds() { return Platform::Get().writableFolder / Settings::Text("cloud.folder"); }
/// Older versions kept a store for each device.
fs::path OlderStore() { return Platform::Get().writableFolder / "Cloud"; }

/// Older versions, and servers that give none, have no mark.
fs::path PlaceOf(const CloudObject& object, int64_t mark)
{
    // In world 1700 with mark 5 the folder is world-1700.of5, with mark 0 it is world-1700. In
    // world 0 the mark is left out and keys start right in the store's folder.
    fs::path folder = AllWorlds();
    if (FolderStore::world != 0) folder /= fmt::format("world-{}", FolderStore::world);
    if (FolderStore::world != 0 && mark != 0) folder += fmt::format(".of{}", mark);
    return Files::Under(folder, object.key);
}
/// Its key begins with the lord's number, which another server may give somebody, too.
fs::path PlaceOf(const CloudObject& object) { return PlaceOf(object, CityMark::Of(std::atoll(object.key.c_str()))); }

/// Whether the records in an archive began on this device. What is no archive tells nothing.
bool IsOwn(const fs::path& archive)
try
{
    // For an unreadable file value() throws, which ends as false below. Either of the two device
    // ids is enough.
    for (const auto& [name, content] : Zip::Read(Files::Read(archive).value(), Settings::Text("archive.password")))
        if (SignIneFile file; name.ends_with("/SignIneFile") && ZSaveHandle(content).FromObject(file))
            return file.deviceId == ZCommonFunction::DeviceMark() || file.deviceId == ZCommonFunction::GetDeviceId();
    return false;
}
catch (const std::exception&)
{
    return false;
}

/// The latest that this device has saved in another world, which may be gone; or none.
fs::path OwnFromAnotherWorld(const CloudObject& object)
{
    std::vector<fs::path> stores{OlderStore(), AllWorlds()};
    // Iterating over a missing folder would throw.
    if (fs::exists(AllWorlds()))
        for (const auto& entry : fs::directory_iterator(AllWorlds()))
            if (entry.path().filename().string().starts_with("world-")) stores.push_back(entry);
    fs::path latest;
    // Ownership is checked before age, so a newer archive from another device can't win.
    for (const fs::path& store : stores)
        if (const fs::path file = Files::Under(store, object.key); fs::is_regular_file(file) && IsOwn(file))
            if (latest.empty() || fs::last_write_time(latest) < fs::last_write_time(file)) latest = file;
    return latest;
}

/// What nobody has uploaded in this world may have come with the game.
fs::path SourceOf(const CloudObject& object)
{
    // The order decides: an upload under the lord's mark hides one without a mark.
    for (const fs::path& uploaded : {PlaceOf(object), PlaceOf(object, 0)})
        if (fs::exists(uploaded)) return uploaded;
    const fs::path older = Files::Under(OlderStore(), object.key);
    if (FolderStore::world == 0 && fs::exists(older)) return older;
    const fs::path own = OwnFromAnotherWorld(object);
    // The packaged path is returned even if nothing lies there; Find turns that into a 404.
    return own.empty() ? Files::Under(Platform::Get().packagedFolder / "Cloud", object.key) : own;
}

Routine Answer()
{
    if (StandIn::Get() == StandIn::Succeeds) co_return;
    if (StandIn::Get() == StandIn::Refuses) throw CloudStore::Failure(403, "the cloud store refuses");
    // Any other setting means silence: the whole patience passes in real time, then status 0 tells
    // that the store wasn't reached.
    co_await RealSeconds(CloudStore::patience);
    throw CloudStore::Failure(0, "the cloud store doesn't answer");
}

Routine Copy(fs::path from, fs::path to)
{
    Background copying(
        [&]
        {
            Files::Settle(from);
            const auto bytes = Files::Read(from);
            if (!bytes) throw CloudStore::Failure(0, "can't read " + from.string());
            Files::Write(to, *bytes);
        });
    co_await copying;
}
} // namespace

Routine FolderStore::Find(CloudObject object, int64_t& time)
{
    co_await Answer();
    const fs::path file = SourceOf(object);
    if (!fs::exists(file)) throw Failure(404, "there is no " + object.key);
    // The file clock has an epoch of its own, so the time is converted to Unix time first.
    // Fractions are dropped: 1000.9 becomes 1000.
    time = std::chrono::floor<std::chrono::seconds>(std::chrono::file_clock::to_sys(fs::last_write_time(file)))
               .time_since_epoch()
               .count();
    Background reading([&] { return PathHelper::FileMD5(file); });
    Log::Error("文件存在，ETag: " + co_await reading);
}

Routine FolderStore::Upload(CloudObject object, fs::path file)
{
    co_await Answer();
    // Writes to the marked place whatever SourceOf would find, so older copies stay and the new
    // one is found first from now on.
    co_await Copy(file, PlaceOf(object));
}

Routine FolderStore::Download(CloudObject object, fs::path file, Tell tell)
{
    co_await Answer();
    co_await Copy(SourceOf(object), file);
    // Progress is told once, at the end, so `tell` must not be empty.
    tell(1);
}
