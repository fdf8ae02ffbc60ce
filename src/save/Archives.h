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
/// Whether the city was saved as that copy in the cloud, or goes on from it. Else another device has saved it since, and
/// what the two have earned can't be compared.
bool GoesOnFrom(const ArchiveDataList& copy, const ArchiveDataList& city);

/// Before a copy takes the place of those records: dues and debts stay as they are now. The older ones are settled.
void KeepDues(const std::filesystem::path& records, const std::filesystem::path& copy);

/// Replaces the slot's copy by the records as they are now. Throws when it fails; the old copy stays
/// then.
void Store(int32_t pos);
/// Replaces the records by the slot's copy. Nothing is saved from then on: PlayerSlot::Quit. Throws when it fails
/// or the copy can't be read; the records stay then.
void Restore(int32_t pos);
} // namespace Archives
