#include "save/Archives.h"

#include "common/device/PathHelper.h"
#include "engine/files/Files.h"
#include "engine/packs/ZSaveHandle.h"
#include "engine/Platform.h"
#include "engine/scene/Routine.h"
#include "records/online/CityManage.h"
#include "records/saves/SavedFiles.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <algorithm>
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
}

/// It is paid after the next login. Whenever the game is killed, the player has the gold with the city that earned it,
/// or neither.
void OweGold(const fs::path& copy, int64_t gained)
{
    if (gained <= 0) return;
    GoldDue due;
    due.ReadFile(NameIn(copy));
    due.incomes.push_back({0, -static_cast<int32_t>(std::min<int64_t>(gained, INT32_MAX)), Purpose::Ordinary});
    due.SaveFile();
}

/// The copy pays for the soldiers, levels and gifts that it doesn't know yet.
void TakeGoods(const fs::path& copy, ArchiveDataList& list, const OrderedMap<int32_t, int64_t>& given)
{
    DataBag bag;
    bag.uid = CityManage::Instance().mUserData.uid;
    bag.ReadFile(NameIn(copy));
    for (const auto& [id, num] : given)
    {
        auto item = std::ranges::find(bag.Bags, id, &DataBag::BagItem::id);
        if (item == bag.Bags.end()) item = bag.Bags.insert(item, {id, 0});
        const int64_t left = item->num - list.owed[id] - (num - list.given[id]);
        item->num = static_cast<int32_t>(std::max<int64_t>(0, left));
        list.owed[id] = std::max<int64_t>(0, -left);
    }
    bag.SaveFile();
    list.given = given;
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

int64_t Archives::GainedSince(const ArchiveDataList& copy, int32_t pos)
{
    const ArchiveDataList& city = *RoleManager::Instance().mArchiveDataList;
    return GoesOnFrom(copy, city, pos) ? city.earned - copy.earned : 0;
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
    if (const ArchiveDataList& city = *RoleManager::Instance().mArchiveDataList; GoesOnFrom(list, city, pos))
    {
        if (!wasDamaged) OweGold(copy, city.earned - list.earned);
        TakeGoods(copy, list, city.given);
        list.ArchiveDict = city.ArchiveDict; // what was saved since then goes on from it, too
        list.SaveFile();
    }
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
