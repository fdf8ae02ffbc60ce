#include "save/Archives.h"

#include "common/device/PathHelper.h"
#include "engine/files/Files.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "records/online/CityManage.h"
#include "records/saves/SavedFiles.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <stdexcept>

namespace fs = std::filesystem;

namespace
{
constexpr int32_t cloud = 2; // a slot

/// Without a player it would be the folder of all of them.
std::string Player()
{
    std::string player = RoleManager::GetSaveUid();
    if (player.empty()) throw std::logic_error("nobody has logged in");
    return player;
}
std::string Name(int32_t pos) { return Player() + std::to_string(pos); }

/// It only looks. ReadFile would set a damaged file aside, and the copy would pass for whole without it.
template <class Saved>
Saved Peek(const fs::path& folder)
try
{
    Saved record;
    if (const auto file = ZSaveHandle::Open(folder / TypeName<Saved>())) file->FromObject(record);
    return record;
}
catch (const std::exception&)
{
    return {};
}

/// Whose records lie in a folder; 0 when nothing there tells.
int64_t OwnerOf(const fs::path& folder)
{
    for (const int64_t owner : {Peek<DataBag>(folder).uid, Peek<DataTask>(folder).uid, Peek<DataCitys>(folder).uid})
        if (owner != 0) return owner;
    return 0;
}
} // namespace

fs::path Archives::SaveFolder() { return Platform::Get().writableFolder / Player(); }
fs::path Archives::Folder(int32_t pos) { return Platform::Get().writableFolder / Name(pos); }

bool Archives::Exist()
{
    constexpr int32_t here = 1;
    return CityManage::Instance().mUserData.IsCloudsArchive || (fs::exists(Folder(here)) && !IsForeign(here));
}

bool Archives::IsForeign(int32_t pos)
{
    const int64_t owner = OwnerOf(Folder(pos));
    return owner != 0 && std::to_string(owner) != Player();
}

ArchiveDataList Archives::ListIn(const fs::path& copy) { return Peek<ArchiveDataList>(copy); }

bool Archives::GoesOnFrom(const ArchiveDataList& copy, const ArchiveDataList& city)
{
    const auto saved = copy.ArchiveDict.find(cloud), known = city.ArchiveDict.find(cloud);
    return saved != copy.ArchiveDict.end() && known != city.ArchiveDict.end() && saved->second.time > 0 &&
           known->second.time >= saved->second.time;
}

void Archives::KeepDues(const fs::path& records, const fs::path& copy)
{
    BataManager::Instance().SaveRecords();
    Files::Settle(records);
    const std::string dues(TypeName<GoldDue>());
    if (fs::exists(records / dues)) fs::copy_file(records / dues, copy / dues, fs::copy_options::overwrite_existing);
}

void Archives::Store(int32_t pos)
{
    RoleManager& roles = RoleManager::Instance();
    *roles.mDataBag; // tells whose copy it is
    roles.mArchiveDataList.Save(pos);
    BataManager::Instance().SaveDataImmediate();
    FileHelper::ReplaceDir(SaveFolder(), Folder(pos));
}

void Archives::Restore(int32_t pos)
{
    CheckPlayerFolder(Folder(pos));
    KeepDues(SaveFolder(), Folder(pos));
    if (ArchiveDataList list; list.ReadFile(Name(pos))) // it also learns what has gone to the cloud since: see GoesOnFrom
    {
        list.ArchiveDict[cloud] = RoleManager::Instance().mArchiveDataList->ArchiveDict[cloud];
        list.SaveFile();
        Files::Settle(Folder(pos));
    }
    FileHelper::ReplaceDir(Folder(pos), SaveFolder());
    PlayerSlot::Quit();
}
