#pragma once

#include <cstdint>
#include <string>

namespace ZModel
{
struct Building;
}

/// The next level of a building of the territory.
namespace BuildingUpgrade
{
/// What the player reads when he can't begin it: the first of what lacks. Empty when he can.
std::string WhyNot(const ZModel::Building& building);
/// What its button does: offers to speed up the work that goes on, else asks the server, or says why not.
void Ask(const ZModel::Building& building);
bool IsRunning(const ZModel::Building& building);

enum Work : int32_t
{
    Upgrade = 2,
    Training,
    Research
};
/// Offers to shorten a work with the items that the player has for it, or to end it at once for shells.
void SpeedUp(Work type, int64_t id, int64_t endTime);
/// Shells end no training: that takes items.
bool CanSpeedUp(Work type);
void TimeUpSpeedNeedIva(Work type, int64_t id, int64_t endTime); ///< for shells
} // namespace BuildingUpgrade
