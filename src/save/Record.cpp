/*
 * Keeps the list of all slots and the player they were filled for. Slots enrol when constructed,
 * and each use of a record passes CheckPlayer, which saves and empties them all after a change of
 * login.
 */
#include "save/Record.h"

#include "engine/files/Files.h"
#include "engine/files/Together.h"
#include "engine/Platform.h"
#include "records/online/CityManage.h"
#include "records/saves/SavedFiles.h"

#include <vector>

namespace
{
std::vector<PlayerSlot*>& Slots()
{
    static auto& slots = *new std::vector<PlayerSlot*>; // never destroyed, because slots may end later
    return slots;
}
int64_t keptFor = 0; // the player whose things the slots hold
} // namespace

PlayerSlot::PlayerSlot() { Slots().push_back(this); }
PlayerSlot::~PlayerSlot() { std::erase(Slots(), this); }

int64_t PlayerSlot::Player() { return CityManage::Instance().mUserData.uid; }
std::string PlayerSlot::GetSaveUid() { return Player() == 0 ? "" : std::to_string(Player()); }

void PlayerSlot::CheckPlayer()
{
    if (keptFor == Player()) return;
    // Set before the clearing, so that a record used meanwhile finds the player unchanged and
    // doesn't start it again.
    keptFor = Player();
    ClearAll();
    // Before any of them is written: together they would be neither version's.
    if (Player() != 0) LookThrough(GetSaveUid());
}

void PlayerSlot::ClearAll()
{
    const Files::Together together(Platform::Get().writableFolder);
    BataManager::Instance().SaveRecords();
    for (PlayerSlot* slot : Slots()) slot->Clear();
    Save_File::fetched.clear();
}

void PlayerSlot::Leave()
{
    ClearAll();
    // The next use after a login now counts as a change, even for the same player.
    keptFor = 0;
}

void PlayerSlot::Quit()
{
    Save_File::isquit = true;
    ClearAll();
}

void PlayerSlot::Resume()
{
    if (!Save_File::isquit) return;
    // Done while isquit still holds, so what was in memory isn't saved over the new files.
    ClearAll();
    Save_File::isquit = false;
}

void PlayerSlot::SetForeignFileAside(const Save_File& record)
{
    Files::MoveAside(record.GetLocalPath(), ".foreign");
    BataManager::Tell("文件不匹配");
}
