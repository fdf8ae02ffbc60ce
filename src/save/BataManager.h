#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "records/saves/Save_File.h"

#include <functional>
#include <set>
#include <string>
#include <vector>

/// Saves the records that have changed. They are packed here, on the main thread, and written in the background. The
/// player is told when a file can't be read or written or was found damaged. Nothing is saved after PlayerSlot::Quit.
class BataManager final : public ZManagerTemplate<BataManager>
{
public:
    /// Marks a record changed, for the next save. One that is destroyed before it is not saved.
    static void AddSaves(Save_File& save);
    /// Saves one record now. One that can't be packed is tried again with every save.
    static void SaveNow(Save_File& save);

    /// Saves in a moment, so that what changes together is packed once.
    void BeginSaveData();
    /// Saves now, as does the next one.
    void SaveDataImmediate();
    void BeginImmediatelySaveData() { SaveDataImmediate(); }
    /// Saves now and waits until all is on the disk: for the program's end.
    void SaveAndWait();
    /// Saves the records, but not the map.
    void SaveRecords();

    /// Shows a tip about the player's files once he is in a scene.
    static void Tell(std::string_view key, const Args& values = {});

    static inline bool isBuildSave = false; // objects were placed, moved or removed
    std::function<void()> SaveBuilds;       // writes them; set by the city grid
    std::function<void()> SaveMapData;      // writes the map's other changes, if there are any

private:
    void OnInit() override;
    void SaveMap();
    void Save(Save_File& record);

    std::vector<Handle<Save_File>> TimingSaves; // changed since the last save, each once
    std::set<std::string> unpackable;           // the player has been told of these
};

namespace ZCommonFunction
{
/// Marks a record changed, for the next save.
inline void AddSaves(Save_File& save) { BataManager::AddSaves(save); }
} // namespace ZCommonFunction
