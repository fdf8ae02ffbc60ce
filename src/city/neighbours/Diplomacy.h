#pragma once

#include "city/neighbours/Envoys.h"
#include "city/neighbours/Neighbour.h"

/// What the player may do with a neighbour, and what it costs him. Nothing happens before the server has taken the
/// gold.
namespace Diplomacy
{
/// Rows of the table of prices.
enum Price : int32_t
{
    AlliancePrice = 10003,
    FreedomPrice = 10004,
    TradePrice = 10006,
    TributePrice = 10007,
    AidPrice = 10008,
    BribePrice = 10011,
    GiftPrice = 10012
};

Price PriceOf(Envoys::Errand errand);
int32_t GoldFor(Price price);

/// None when he may; else the key of the tip that says why not, which is empty when there is nothing to say.
using Objection = const char*;
/// Shows it, if there is one.
bool Stops(Objection objection);

Objection AgainstPaying(Price price);
Objection AgainstGifts();
Objection AgainstTrade(const Neighbour& city);
Objection AgainstAlliance(const Neighbour& city);
Objection AgainstAid(const Neighbour& city);
Objection AgainstAttack(const Neighbour& city);
Objection AgainstWaiving();

void SendEnvoy(Envoys::Errand errand, int32_t cityId, int32_t itemId = 0);
void PayTribute(int32_t cityId);
/// For an invader to go home. "InvaderBribed" tells that he does.
void Bribe(int32_t cityId);
/// Whether the gold is on its way.
bool IsBribing(int32_t cityId);
void Surrender(int32_t cityId);

// ---- Ending a tie
void EndTrade(int32_t cityId);
void EndAlliance(int32_t cityId);
void BuyFreedom(int32_t cityId);
} // namespace Diplomacy
