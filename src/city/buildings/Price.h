#pragma once

#include "records/tables/Buildings.h"

/// What building costs. The menu's card, the test before placing and the payment all ask here.
namespace Price
{
constexpr int32_t gold = 10035, crystal = 10043, unionOre = 10047, unionCoin = 10048; ///< all else is in the bag
constexpr int32_t people = 10042;                                                     ///< idle ones
constexpr int32_t road = 10013, river = 10009; ///< rows of the gold table: one piece

/// Of the next such building on the map that is shown. Where there are very many already, crystals take the place of
/// its gold.
std::vector<IdNum> Of(const buildingProperty& row);
/// Whether they do.
bool HasSurcharge(const buildingProperty& row);
/// As "Gold 300, Wood 20".
std::string Told(const std::vector<IdNum>& goods);

/// What the player can still spend of something; payments that are on their way are taken off.
int64_t Left(int32_t id);
inline int64_t GoldLeft() { return Left(gold); }

/// One thing that a building takes, and what the player has of it.
struct Need
{
    int32_t id = 0, num = 0;
    int64_t held = 0;
    bool IsMet() const { return held >= num; }
};
/// All that it takes: its price and, at the end, its workers, if it can't wait for these.
std::vector<Need> NeedsOf(const buildingProperty& row);

/// Whether he can pay and staff a building, and if not, the tip that names the first lack.
struct Verdict
{
    bool ok = true;
    std::string message{};
};
Verdict IsMeetBuild(const buildingProperty& row);

/// Takes a price, without testing it again. Ask for it before the building stands.
void Pay(const buildingProperty& row, const std::vector<IdNum>& price);
/// The same for one piece of a run that is about to be laid. On the union's farm no goods are taken for it.
void SetCost(const buildingProperty& row);
/// Shows the player gold that he has paid. What it was for stands already, so it is owed when the server says no.
struct Paid
{
    int32_t amount = 0;
    int64_t barrid = 0; // whose gold: the player's or a barracks city's

    MEMBERS(amount, barrid)
    static bool MayRepeat() { return true; }
    void Refused() const;
    void operator()() const;
};
/// For a piece of road that has been laid. The panel that keeps the connection pays it.
void PayRoad(int32_t buildId);
} // namespace Price
