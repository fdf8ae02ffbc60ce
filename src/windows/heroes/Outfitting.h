#pragma once

#include "records/online/Heroes.h"
#include "ui/blocks/ItemCell.h"
#include "ui/blocks/ItemGrid.h"

/// The menus of what heroes and beasts wear, carry and know. `state` is 1 for a beast.
namespace Outfitting
{
void OfferWorn(Owner owner, const BagItem& piece, int32_t state);
void OfferPiece(Owner owner, const BagItem& piece, int64_t wearer, int32_t state);
void OfferSupply(Owner owner, const BagItem& item, int64_t heroId);
void OfferCarried(Owner owner, const BagItem& item);
void OfferSkill(Owner owner, int32_t itemId, int64_t heroId, int32_t state);
void OfferBeast(Owner owner, const WarBeast& beast, int64_t heroId, bool isHis);

/// A cell for each of those positions. The player's own empty ones say how they are filled.
void ShowWorn(ItemGrid& grid, const Equipment& wearer, std::span<const int32_t> places, bool isOwn = true);
void ShowBeast(ItemCell& cell, const WarBeast& beast);
} // namespace Outfitting
