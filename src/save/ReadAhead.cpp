/*
 * Gets a player's files into memory early, so that the first use of a slow record needn't hold up
 * play. EnterGame tells a first visit by the FirstGame note and leaves that note behind. For a
 * player who has one, LoadFileData reserves places in Save_File::fetched, has a timer job read the
 * files, and then starts Unpack. PlayerSlot::ClearAll empties the same map, so bytes that arrive
 * after it find no place and are dropped.
 */
#include "engine/files/Files.h"
#include "framework/timers/Timer_Thread.h"
#include "records/saves/Coverage.h"
#include "records/saves/Markers.h"
#include "records/saves/Roads.h"
#include "records/saves/SavedFiles.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

// Entering the game. Another thread only fetches bytes; the records are made of them on the main thread, one in each
// frame.

namespace
{
using FileBytes = std::map<std::filesystem::path, std::string>;

std::filesystem::path PlayerFile(std::string_view name)
{
    return Platform::Get().writableFolder / PlayerSlot::GetSaveUid() / name;
}

/// Those that take long.
Routine Unpack(RoleManager& roles)
{
    // Dereferencing a record is what reads it, so the value itself is thrown away. The list lives
    // in the coroutine's frame and outlasts the pauses between frames.
    const std::function<void()> uses[] = {[&] { *roles.mDataHillWall; },
                                          [&] { *roles.mDataLacquerwareService; },
                                          [&] { *roles.mDataRestaurantService; },
                                          [&] { *roles.mDataPagodaService; },
                                          [&] { *roles.mDataFlaxService; },
                                          [&] { *roles.mDataPharmacyService; },
                                          [&] { roles.mHaveHouserInfo.mAllBuilding(); }};
    for (const auto& use : uses)
    {
        use();
        co_await NextFrame();
    }
}

/// A damaged or unreadable note is one, too: the starting map must not cover a city.
bool HasPlayed() { return !Files::IsMissing(PlayerFile("FirstGame")); }
} // namespace

bool RoleManager::EnterGame()
{
    // After Quit nothing is saved until this has run, and the note below has to be.
    PlayerSlot::Resume();
    if (HasPlayed()) return false;
    FirstGame note;
    note.index = 1;
    note.GetLocalPath(GetSaveUid());
    BataManager::SaveNow(note);
    return true;
}

void RoleManager::LoadFileData()
{
    const bool hasPlayed = HasPlayed();
    Debuge::LogError(fmt::format("线程读数据mFirstGame={:d}", hasPlayed));
    if (!hasPlayed) return;
    std::vector<std::filesystem::path> files;
    for (const SavedFile& file : SavedFiles())
        if (file.folder.empty()) files.push_back(PlayerFile(file.name));
    // An empty entry marks each file as wanted, and the callback fills only entries that still
    // exist. It stays empty when the file can't be read.
    for (const auto& file : files) Save_File::fetched[file].clear();

    Timer_Thread::SetTimer(
        [this, files](Timer_Thread&, Timer_Thread::ThreadResult& result)
        {
            FileBytes read;
            for (const auto& file : files)
                if (auto bytes = Files::Read(file)) read[file] = std::move(*bytes);
            result.value = std::move(read);
            result.callBack = [this](Timer_Thread&, std::any& value)
            {
                for (auto& [file, bytes] : std::any_cast<FileBytes&>(value))
                    if (const auto wanted = Save_File::fetched.find(file); wanted != Save_File::fetched.end())
                        wanted->second = std::move(bytes);
                Routines::Start(this, Unpack(*this), "LoadFileData");
            };
            return -1.0f;
        },
        this);
}
