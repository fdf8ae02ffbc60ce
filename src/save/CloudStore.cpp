/*
 * Serves cloud requests from folders on this device. Find, Upload and Download first await Answer,
 * which either lets them go on or throws a Failure; then they look up the path and hash or copy
 * the file in a Background.
 */
#include "save/CloudStore.h"

#include "common/device/PathHelper.h"
#include "common/device/StandIn.h"
#include "engine/Background.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "engine/Platform.h"

namespace fs = std::filesystem;

namespace
{
fs::path PlaceOf(const CloudObject& object)
{
    // Each world other than 0 has its own subfolder, such as world-3, so the same key can exist in
    // several worlds.
    fs::path folder = Platform::Get().writableFolder / Settings::Text("cloud.folder");
    if (FolderStore::world != 0) folder /= fmt::format("world-{}", FolderStore::world);
    return Files::Under(folder, object.key);
}

/// What nobody has uploaded may have come with the game. Older versions kept a store for each device.
fs::path SourceOf(const CloudObject& object)
{
    // The first match wins. The packaged path is returned without a check, which is why Find still
    // tests whether the file exists.
    const fs::path uploaded = PlaceOf(object);
    if (fs::exists(uploaded)) return uploaded;
    const fs::path older = Files::Under(Platform::Get().writableFolder / "Cloud", object.key);
    if (FolderStore::world == 0 && fs::exists(older)) return older;
    return Files::Under(Platform::Get().packagedFolder / "Cloud", object.key);
}

Routine Answer()
{
    if (StandIn::Get() == StandIn::Succeeds) co_return;
    if (StandIn::Get() == StandIn::Refuses) throw CloudStore::Failure(403, "the cloud store refuses");
    co_await RealSeconds(CloudStore::patience);
    throw CloudStore::Failure(0, "the cloud store doesn't answer");
}

Routine Copy(fs::path from, fs::path to)
{
    // Capturing by reference works because both paths are parameters held in the coroutine's
    // frame, and the coroutine awaits the copying before it ends.
    Background copying(
        [&]
        {
            // The source may still be waiting to be written; without this, the older content could
            // be copied.
            Files::Settle(from);
            const auto bytes = Files::Read(from);
            if (!bytes) throw CloudStore::Failure(0, "can't read " + from.string());
            Files::Write(to, *bytes);
        });
    co_await copying;
}
} // namespace

Routine FolderStore::Find(CloudObject object)
{
    co_await Answer();
    const fs::path file = SourceOf(object);
    if (!fs::exists(file)) throw Failure(404, "there is no " + object.key);
    Background reading([&] { return PathHelper::FileMD5(file); });
    Log::Error("文件存在，ETag: " + co_await reading);
}

Routine FolderStore::Upload(CloudObject object, fs::path file)
{
    co_await Answer();
    co_await Copy(file, PlaceOf(object));
}

Routine FolderStore::Download(CloudObject object, fs::path file, Tell tell)
{
    co_await Answer();
    co_await Copy(SourceOf(object), file);
    tell(1);
}
