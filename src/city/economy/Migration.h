#pragma once

#include "records/saves/Buildings.h"

/// People come to the houses that have room, a few at a time, and leave a lord whom they don't support.
namespace Migration
{
/// Seconds until the next ones come; none while no house has room.
std::optional<float> NextWait();
/// Up to three move into each of the first three houses with room.
void InitPeopleMoveToCity();
/// A house that is struck by a disaster takes nobody, but is rid of it.
void AddPeople(DataHaveBuildingInfo::House& house, int32_t count);

/// To be asked every ten seconds. Says whether the support was too low this time; somebody may have left then.
bool UpdatePeopleLoss();
/// Somebody walks from there to the edge of the map.
void ShowLeaving(int64_t building);
} // namespace Migration
