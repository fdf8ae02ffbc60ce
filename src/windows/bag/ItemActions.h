#pragma once

#include "engine/scene/Handle.h"
#include "protocol/BagItem.h"

#include <functional>

/// What the player can do with an item of his. Each asks what it has to ask, and sends the request; the bag changes
/// when the server tells. `owner` is the window that offers it.
namespace ItemActions
{
void Use(Owner owner, const ZModel::BagItem& item);
void Discard(Owner owner, const ZModel::BagItem& item);
void DiscardPiece(Owner owner, const ZModel::BagItem& item);
void Repair(Owner owner, const ZModel::BagItem& item);
void Enhance(Owner owner, const ZModel::BagItem& item);
void Sell(Owner owner, const ZModel::BagItem& item);
void Salvage(Owner owner, const ZModel::BagItem& item);
void RepairRune(Owner owner, const ZModel::BagItem& item);
void ShowInChat(Owner owner, const ZModel::BagItem& item);

/// Whether chat and shop are open to the player: one who plays alone has them from level 10 on.
bool HasCompany();

inline constexpr const char* notEnhanced = "这类装备不能强化。";

struct Entry
{
    const char* text; // its key
    std::function<void(Owner, const ZModel::BagItem&)> action;
    bool isShown = true;
    std::string refusal; // why it can't be done with this item, by its key: it is grey and says so
};
void ShowMenu(Owner owner, const ZModel::BagItem& item, std::vector<Entry> entries);
/// Only to use or to discard it.
void ShowShortMenu(Owner owner, const ZModel::BagItem& item);
} // namespace ItemActions
