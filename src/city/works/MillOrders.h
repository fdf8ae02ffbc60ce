#pragma once

#include "common/Questions.h"
#include "records/saves/Buildings.h"

/// What the player orders at a mill.
namespace MillOrders
{
using Mill = DataHaveBuildingInfo::Mill;
inline constexpr int32_t batchSize = 100; // meals

/// Queues a batch and takes its goods, or tells why not.
void ManufactureMeal(Mill& mill, int32_t meal, int32_t seconds);
/// Its goods are lost, so he is asked first.
void OfferCancel(Owner owner, const std::shared_ptr<Mill>& mill, int32_t index);
void OfferPlace(Owner owner, const std::shared_ptr<Mill>& mill);
/// For the batch that is being made. One that is due, or has left by the time he agrees, isn't paid for.
void OfferSpeedUp(Owner owner, const std::shared_ptr<Mill>& mill);
} // namespace MillOrders
