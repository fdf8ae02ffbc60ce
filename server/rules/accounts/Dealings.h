#pragma once

#include "records/Amounts.h"
#include "server/Rules.h"

/// What the player's city gives for all that the server keeps: goods for soldiers, halls, gifts and trade, and the gold
/// that it earns. The goods lie on his device, which counts the same in its ArchiveDataList. So a city that was saved
/// before, or was played on another device, learns what it has to pay.
namespace Server
{
/// In which they are counted; 0 before the first of them.
int64_t AccountOfDealings(const Player& player);
/// Below 0: it gets them.
void CountGiven(Player& player, int32_t itemId, int64_t num);
/// For what is charged in goods.
void ChargeGoods(Player& player, const Amounts& price, int32_t times = 1);
/// Half of it comes back.
void RefundGoods(Player& player, const Amounts& price, int32_t times = 1);
} // namespace Server
