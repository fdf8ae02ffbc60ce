#pragma once

#include "records/saves/Player.h"

#include <cstdint>
#include <filesystem>

/// Copies of the player's records on this device, each in a folder named after the player and the slot.
namespace Archives
{
std::filesystem::path SaveFolder();
std::filesystem::path Folder(int32_t pos);

/// Whether the player has saved his city here, or may have done so in the cloud.
bool Exist();
/// The name of a slot's folder may also be another player's id: then the records there are his.
bool IsForeign(int32_t pos);
/// What a copy says of itself, an empty list when there is none. The player's own list may have come from another
/// device, or with an older copy.
ArchiveDataList ListIn(const std::filesystem::path& copy);
/// Whether the city was saved as that copy in the slot, or goes on from it. Else another device has saved it since.
bool GoesOnFrom(const ArchiveDataList& copy, const ArchiveDataList& city, int32_t pos);

/// Replaces the slot's copy by the records as they are now. Throws when it fails; the old copy stays
/// then.
void Store(int32_t pos);
/// Puts whole records, whose folder is gone then, in the place of a player's. What he is owed, owes and has asked for
/// stays as it is now, for what stands there is settled. Nothing is saved from then on: PlayerSlot::Quit. Throws when
/// it fails; the records stay then.
void Replace(const std::filesystem::path& records, const std::filesystem::path& copy);
/// The same in the player's city. Nothing may be on its way to the server, with which the older one settles after the
/// next login. Who has lost his records by damage is paid again what they had earned.
void Return(const std::filesystem::path& copy, int32_t pos, bool wasDamaged);
/// The same with the slot's copy, which stays.
void Restore(int32_t pos, bool wasDamaged);
} // namespace Archives
