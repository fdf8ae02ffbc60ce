#pragma once

#include "city/grid/GridPoint.h"
#include "city/kinds/Wonders.h"
#include "records/saves/Buildings.h"
#include "records/tables/Buildings.h"

/// What grows where it stands: a house to its next row, a wonder by its next stage.
namespace Upgrades
{
inline constexpr int32_t greatWall = 31029, greatWallGate = 22006;

/// Whether the player can pay; what is on its way to the server is taken off.
bool IsMeetBuild(const std::vector<IdNum>& costs);
/// What he has for studies and wonders, whose gold comes from his own purse, whichever city is shown.
int32_t OwnMeans(int32_t itemId);

// ---- Houses

/// None for the finest, and on a union's land for one whose people would want what isn't built there.
const buildingProperty* NextOf(const DataHaveBuildingInfo::House& house);
/// False when it is the finest, or he can't pay. The gold is asked of the server, and the house doesn't wait for it.
bool RaiseHouse(DataHaveBuildingInfo::House& house, bool showsCosts);

// ---- Wonders

/// None before its first stage.
std::shared_ptr<Wonders::Wonder> WonderOf(int64_t id);
/// Of a stage, counted from 0; nothing for one that there isn't.
std::vector<IdNum> CostsOf(int32_t buildId, int32_t stage);
int32_t WorkersOf(int32_t buildId, int32_t stage);
/// What the player has for the next stage: its present workers count too.
int32_t MeansFor(const GridPoint& wonder, int32_t itemId);
/// Opens the window of the next stage, if that may be begun.
void OfferStage(const GridPointPtr& point);
/// False when he can't pay, as when the line is cut.
bool RaiseWonder(const GridPoint& point);
} // namespace Upgrades
