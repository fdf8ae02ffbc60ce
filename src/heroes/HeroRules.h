#pragma once

#include "records/Amounts.h"
#include "records/online/Heroes.h"
#include "records/tables/Heroes.h"
#include "records/tables/Items.h"

// Heroes have their windows in windows/heroes/ (a page for each topic in hub/), war beasts in windows/beasts/, cards
// and treasures in windows/cards/. They share Outfitting.h, FactList.h and CardFace.h. The server's rules for all of
// them stand in server/rules/heroes/: what changes their figures goes into `Reckon` (Figures.cpp).

/// What the windows and the local server both know of heroes, beasts, souls and cards.
namespace HeroRules
{
inline int32_t UnspentPoints(const ZModel::HeroData& hero) { return GetNoUseAttCount(hero); }
inline int32_t UnspentPoints(const ZModel::WarBeastData& beast)
{
    return beast.growUp * (beast.lv - 1) -
           (beast.addStrength + beast.addCommand + beast.addCorporeity + beast.addIntelligence);
}

/// The key of what he lacks to wear or to learn it; none when he can.
const char* WhyTooWeak(const auto& who, const DB_ITEMDBProperty& item)
{
    constexpr const char* tips[] = {"1805", "1806", "1807", "1808"};
    const int32_t which = item.S32_NEEDLEVEL - 1;
    if (which >= 0 && which < 4 && GetNeedAtt(who, Strength + which) < item.N2_NEED) return tips[which];
    return who.lv < item.N2_RESERVED ? "等级不足。" : nullptr;
}
inline bool CanCarry(const DB_ITEMDBProperty& row)
{
    return row.N2_WEIGHT == ItemClass::Plain && row.use_type >= 3 && row.use_type <= 5;
}

/// The key of the text for a list without a hero who could be sent.
const char* WhyNobodyIsFree();
/// The room that they take under a hero.
int64_t PeopleOf(const SoldierInfo& stack);
int64_t PeopleOf(const HeroInfo& hero);
/// The gold that so many soldiers carry home from a raid.
int64_t LoadOf(int32_t soldierId, int32_t count);
/// How many of the stack can be moved in one step; to a hero who is given, as far as he has room.
int32_t MostToMove(const SoldierInfo& stack, const HeroInfo* joining);

/// A figure that can be bought for a hero.
struct EffectIdData
{
    int32_t effectid, ava;
};
std::vector<EffectIdData> Looks(int32_t sex);
/// The one that a hero of that row of the tavern comes with.
int32_t FirstLook(int32_t proId);

/// What raises a beast's piece from that grade; nothing at the top.
Amount GradeStones(int32_t grade);
Amounts SoulCosts(const adamwarProperty& row);
/// To fill one soul with energy.
inline Amounts ChargeCosts() { return {{16170, 30}, {16171, 30}, {16172, 30}}; }
/// To give some to all of them.
inline Amounts EnergyCosts() { return {{16170, 10}, {16171, 10}, {16172, 10}, {16173, 0}, {16174, 0}, {16175, 0}}; }

enum CardState : int32_t
{
    Standby,
    Captured,
    Exploring
};
inline constexpr int32_t cardsToMerge = 3;
inline constexpr int32_t placePrice = 1000;  ///< coupons, for a further place for a card, a treasure or an explorer
inline constexpr int32_t bagPlacePrice = 10; ///< crystals, for a further place in the bag of cards
/// The key that says what a card's loyalty is for.
inline constexpr const char* onLoyalty = "忠诚度超过80的将卡，每多一点，探索所得就多1%。";
inline int32_t SalePrice(const CardItem& card) { return card.quality * 200 + card.lv * 1000; }
inline int32_t MergePrice(const CardItem& card) { return card.quality * card.quality * 1250; }
inline bool GoesInto(const CardItem& plain, const CardItem& card)
{
    return plain.proid == card.proid && plain.quality == card.quality && plain.lv == 0 && plain.equips.empty();
}
CardItem Merged(CardItem card);
} // namespace HeroRules
