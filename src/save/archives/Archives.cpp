#include "save/archives/Archives.h"

#include "common/device/PathHelper.h"
#include "engine/files/Files.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "engine/scene/Routine.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "records/saves/SavedFiles.h"
#include "save/archives/CityMark.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <stdexcept>

namespace fs = std::filesystem;

namespace
{
/// Without a player it would be the folder of all of them.
std::string Player()
{
    std::string player = RoleManager::GetSaveUid();
    if (player.empty()) throw std::logic_error("nobody has logged in");
    return player;
}
/// A record in any folder of records, as ReadFile wants to be told.
std::string NameIn(const fs::path& folder) { return fs::relative(folder, Platform::Get().writableFolder).string(); }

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

template <class Saved>
void Keep(const fs::path& records, const fs::path& copy)
{
    const std::string name(TypeName<Saved>());
    if (fs::exists(records / name))
        return void(fs::copy_file(records / name, copy / name, fs::copy_options::overwrite_existing));
    Saved none; // without its file the copy would pass for damaged
    none.GetLocalPath(NameIn(copy));
    none.SaveFile();
}
/// What stands in the copy has been settled since.
void KeepDues(const fs::path& records, const fs::path& copy)
{
    BataManager::Instance().SaveRecords();
    Files::Settle(records);
    Keep<GoldDue>(records, copy);
    Keep<UnansweredRequests>(records, copy);
    CityMark::Keep(records, copy);
}

void TakePlace(const fs::path& records, const fs::path& copy)
{
    Files::Settle(copy);
    Files::ReplaceFolder(records, copy);
    PlayerSlot::Quit();
}
} // namespace

fs::path Archives::SaveFolder() { return Platform::Get().writableFolder / Player(); }
fs::path Archives::Folder(int32_t pos) { return Platform::Get().writableFolder / (Player() + std::to_string(pos)); }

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

bool Archives::GoesOnFrom(const ArchiveDataList& copy, const ArchiveDataList& city, int32_t pos)
{
    const auto saved = copy.ArchiveDict.find(pos), known = city.ArchiveDict.find(pos);
    return saved != copy.ArchiveDict.end() && known != city.ArchiveDict.end() && saved->second.time > 0 &&
           known->second.time >= saved->second.time;
}

void Archives::Store(int32_t pos)
{
    RoleManager& roles = RoleManager::Instance();
    *roles.mDataBag; // tells whose copy it is
    roles.mArchiveDataList.Save(pos);
    BataManager::Instance().SaveDataImmediate();
    FileHelper::ReplaceDir(SaveFolder(), Folder(pos));
}

void Archives::Replace(const fs::path& records, const fs::path& copy)
{
    KeepDues(records, copy);
    TakePlace(records, copy);
}

void Archives::Return(const fs::path& copy, int32_t pos, bool wasDamaged)
{
    const fs::path records = SaveFolder();
    KeepDues(records, copy);
    ArchiveDataList list;
    list.ReadFile(NameIn(copy));
    ArchiveDataList& city = *RoleManager::Instance().mArchiveDataList;
    if (GoesOnFrom(list, city, pos)) list.ArchiveDict = city.ArchiveDict; // what was saved since goes on from it, too
    if (wasDamaged && list.account == city.account) list.given[GoldItem] = city.given[GoldItem];
    list.SaveFile();
    TakePlace(records, copy);
}

void Archives::Restore(int32_t pos, bool wasDamaged)
{
    CheckPlayerFolder(Folder(pos));
    const fs::path copy = SaveFolder().string() + ".new";
    fs::remove_all(copy);
    const AtEnd atEnd([&copy] { Files::Discard(copy); });
    FileHelper::CopyDir(Folder(pos), copy);
    Return(copy, pos, wasDamaged);
}
