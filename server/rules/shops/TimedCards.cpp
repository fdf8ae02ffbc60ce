// Cards that run for months and bring a gift each day, and the daily pack.

#include "activities/shops/CardGifts.h"
#include "config/tables/ActivityTables.h"
#include "protocol/C2F_BuyEverydayActivity.h"
#include "protocol/C2F_EverydayActivity.h"
#include "protocol/C2F_GetNoAdMonthCardItem.h"
#include "protocol/C2F_HaoHua_card_get.h"
#include "protocol/C2F_HaoHua_card_info_resp.h"
#include "protocol/C2F_MGMonthCard.h"
#include "protocol/C2F_MGMonthHaoHuaCard.h"
#include "protocol/C2F_month_card_get.h"
#include "protocol/C2F_month_card_info_resp.h"
#include "protocol/C2F_NoAdMonthCard.h"
#include "protocol/C2F_NoAdMonthCardCount.h"
#include "protocol/C2F_OpenMonthCard.h"
#include "protocol/C2F_OpenNoAdMonthCardItem.h"
#include "protocol/C2F_Season_card_get.h"
#include "protocol/C2F_Season_card_info_resp.h"
#include "protocol/C2F_SeeNoAdMonthCardItem.h"
#include "protocol/C2F_Yaer_card_get.h"
#include "protocol/C2F_Yaer_card_info_resp.h"
#include "protocol/G2C_LoginGate.h"
#include "server/Rules.h"
#include "server/rules/operators/Operators.h"
#include "server/rules/shops/Points.h"
#include "server/rules/shops/Videos.h"
#include "server/rules/social/Mail.h"

namespace Server
{
namespace
{
// The values are the keys of TimedCards::cards and the places in the list of names in
// TellOfSpentCards. A new kind needs its name there, in the same position.
enum CardKind : int32_t
{
    MonthCard,
    SeasonCard,
    NoAdCard,
    YearCard,
    LuxuryCard,
    DailyPack // its subscription
};

// Buying or granting a card moves its end through Extend, a claim sets isClaimed through
// ClaimToday, and RenewCards opens the claims again at the turn of the day.
struct TimedCards
{
    struct Card
    {
        // Both stay 0 for a card he never had, which therefore doesn't run.
        int64_t start = 0, end = 0;
        bool isClaimed = false; // today
        MEMBERS(start, end, isClaimed)

        bool Runs() const { return Now() < end; }
        // Rounds up, so a day that has begun counts whole: two days and an hour give 3, and the
        // last second still gives 1.
        int32_t DaysLeft() const { return Runs() ? static_cast<int32_t>((end - Now() + kDay - 1) / kDay) : 0; }
        int32_t AllMonthsLeft() const { return CardGifts::MonthsIn(DaysLeft()); }
        // Buying far ahead lengthens the card, but doesn't raise the daily gift beyond twelve
        // times.
        int32_t MonthsLeft() const { return std::min(AllMonthsLeft(), 12); } // that count for its gift
    };
    std::map<int32_t, Card> cards;
    MEMBERS(cards)
};

// Makes an empty card when there is none. References stay valid while other kinds are added, as a
// std::map doesn't move its elements; ApplyCards relies on that.
TimedCards::Card& CardOf(Player& player, CardKind kind) { return player.Get<TimedCards>().cards[kind]; }

/// What the cards give beside their gifts.
void ApplyCards(Player& player)
{
    const TimedCards::Card& noAds = CardOf(player, NoAdCard);
    // These flags are copies of the cards' state. They have to be set again whenever a card is
    // extended or may have ended, which Extend and RenewCards do.
    player.profile->isMonth = CardOf(player, MonthCard).Runs();
    // The profile's `noAd` follows the season card, not NoAdCard, which sets the number of passes
    // below.
    player.profile->noAd = CardOf(player, SeasonCard).Runs();
    player.profile->isHaoHaMonth = CardOf(player, LuxuryCard).Runs();
    // Videos he may skip in a day: none without the card, 30 in its last month, and with more
    // months one extra for each: 3 months give 33, and twelve or more 42.
    player.profile->maxnoadcount = !noAds.Runs() ? 0 : noAds.MonthsLeft() > 1 ? 30 + noAds.MonthsLeft() : 30;
}

// A running card grows at its end and keeps its start: 10 days left and 30 more make 40. One that
// has run out begins now, so the gap isn't charged to him.
void Extend(Player& player, CardKind kind, int32_t days)
{
    TimedCards::Card& card = CardOf(player, kind);
    if (!card.Runs()) card.start = card.end = Now();
    card.end += days * kDay;
    ApplyCards(player);
}
void AddMonth(Player& player, CardKind kind) { Extend(player, kind, 30); }

void SellCard(Player& player, CardKind kind, int32_t rowId)
{
    const ActivityDataProperty& row = RowOf<ActivityDataAsset>(rowId);
    // Cards take points alone. Shells don't stand in for them as they do for the privileges in
    // SellOffer.
    ChargePoints(player, row.money);
    AddMonth(player, kind);
    // The pack in the row of NoAdCard is its daily gift, which ClaimNoAdGift hands out, so it
    // doesn't come with the purchase.
    if (kind != NoAdCard) GrantPack(player, row.task_awarde);
}

/// Gives the months that are left, by which the gift is multiplied.
int32_t ClaimToday(Player& player, CardKind kind)
{
    TimedCards::Card& card = CardOf(player, kind);
    Require(card.Runs(), "1384");
    // Sets the mark while reading the old one, so a second claim on the same day is refused.
    Require(!std::exchange(card.isClaimed, true), kClaimedAlready);
    return card.MonthsLeft();
}

// One body for five kinds of card. The kind can't be told from the request, so the list of rules
// pairs the two.
template <CardKind kind, class Request>
void ShowCard(Player& player, const Request&, typename Request::Reply& reply)
{
    const TimedCards::Card& card = CardOf(player, kind);
    reply = {.state = card.Runs(), .start = card.start, .end = card.end, .isGet = card.isClaimed};
    // Just some replies have a `count`. For the others this is left out when compiling.
    if constexpr (requires { reply.count; }) reply.count = card.DaysLeft();
}

void ClaimMonth(Player& player, const C2F_month_card_get&, F2C_month_card_get& reply)
{
    // With 3 months left, 2400 coupons. The reply shows the same amount that is granted.
    Grant(player, kCoupon, reply.ava = 800 * ClaimToday(player, MonthCard));
}

void ClaimSeason(Player& player, const C2F_Season_card_get&, F2C_Season_card_get& reply)
{
    // Claimed once for both gifts, since a second call would refuse.
    const int32_t months = ClaimToday(player, SeasonCard);
    Grant(player, kCrystal, reply.crystal = 2000 * months);
    Grant(player, kGold, reply.gold = 20'000 * months);
}

void ClaimYear(Player& player, const C2F_Yaer_card_get&, F2C_Yaer_card_get&)
{
    // The months are ignored: the gift of this card is the same on each of its days.
    ClaimToday(player, YearCard);
    Grant(player, CardGifts::year);
}

void ClaimLuxury(Player& player, const C2F_HaoHua_card_get&, F2C_HaoHua_card_get&)
{
    ClaimToday(player, LuxuryCard);
    // Multiplies by all months left, without the limit of twelve that ClaimToday's result has.
    Grant(player, CardGifts::luxury, CardOf(player, LuxuryCard).AllMonthsLeft());
}

// ---- The card that skips videos

constexpr int32_t noAdCardRow = 15, dailyPackRow = 14;

void SellNoAdCard(Player& player, const C2F_OpenNoAdMonthCardItem&, F2C_OpenNoAdMonthCardItem&)
{
    SellCard(player, NoAdCard, noAdCardRow);
}

void ClaimNoAdGift(Player& player, const C2F_GetNoAdMonthCardItem&, F2C_GetNoAdMonthCardItem&)
{
    // More months don't enlarge this gift. They bring more passes instead, in ApplyCards.
    ClaimToday(player, NoAdCard);
    GrantPack(player, RowOf<ActivityDataAsset>(noAdCardRow).task_awarde);
}

void SkipVideo(Player& player, const C2F_SeeNoAdMonthCardItem&, F2C_SeeNoAdMonthCardItem&)
{
    // Counts first and compares then, so with 30 passes the 30th is good and the 31st refused.
    // Without the card the limit is 0.
    Require(++player.profile->usenoadcount <= player.profile->maxnoadcount, kNoPasses);
    ++player.Get<Videos>().skipped;
}

// ---- The daily pack

void GiveDailyPack(Player& player)
{
    // For this kind the mark means that he has today's pack, whether it was bought singly or came
    // with the subscription.
    CardOf(player, DailyPack).isClaimed = true;
    GrantPack(player, RowOf<ActivityDataAsset>(dailyPackRow).task_awarde);
}

void ShowDailyPack(Player& player, const C2F_EverydayActivity&, F2C_EverydayActivity& reply)
{
    // The first tells about today's pack, the second about the subscription, so a single purchase
    // shows no later end.
    reply = {.isBuy = CardOf(player, DailyPack).isClaimed, .endTime = CardOf(player, DailyPack).end};
}

void SellDailyPack(Player& player, const C2F_BuyEverydayActivity& request, F2C_BuyEverydayActivity&)
{
    // Read before anything is sold, as GiveDailyPack changes it.
    const bool subscribes = request.state == 1, hasTodays = CardOf(player, DailyPack).isClaimed;
    // A subscription may still be bought on a day whose pack he has. A single pack may not.
    Require(subscribes || !hasTodays, "已经购买过了");
    ChargePoints(player, subscribes ? 35 : 1);
    if (subscribes) AddMonth(player, DailyPack);
    // A new subscriber gets today's pack at once, unless he has it. The following ones come from
    // RenewCards.
    if (!hasTodays) GiveDailyPack(player);
}

void MailDailyPack(Player& player)
{
    const ActivityDataProperty& pack = RowOf<ActivityDataAsset>(dailyPackRow);
    // Marked as had, so that he can't also buy the pack singly on a day when it came by mail.
    CardOf(player, DailyPack).isClaimed = true;
    MailPack(player, pack.name, pack.task_awarde);
}

// ---- Midnight

/// A card with more than a month to run needs no claim.
template <class Request, class Reply>
void ClaimUnasked(Player& player, CardKind kind, void (*claim)(Player&, const Request&, Reply&))
{
    // Calls the same function as a request would, so gift and mark are the same, and drops the
    // reply. In the last month he has to claim for himself.
    if (Reply unsent; CardOf(player, kind).MonthsLeft() > 1) claim(player, {}, unsent);
}

void TellOfSpentCards(Player& player)
{
    static constexpr const char* names[] = {"月卡", "季卡", "免视频月卡", "年卡", "豪华月卡", "每日特惠"};
    // Picks cards that have ended since yesterday began. Older ones were told of before, and a
    // card he never had ends at 0 and is passed over.
    for (const auto& [kind, card] : player.Get<TimedCards>().cards)
        if (!card.Runs() && card.end > StartOfDay(DayOf(Now()) - 1))
            Inform(player, names[kind], Filled("{0}已到期。", {names[kind]}));
}

void RenewCards(Player& player, const NewDay&)
{
    TellOfSpentCards(player);
    // Has to come before the claims below, which would be refused with yesterday's marks still
    // set.
    for (auto& [kind, card] : player.Get<TimedCards>().cards) card.isClaimed = false;
    player.profile->usenoadcount = 0;
    // Takes back the flags and passes of cards that have ended.
    ApplyCards(player);
    ClaimUnasked(player, MonthCard, ClaimMonth);
    ClaimUnasked(player, SeasonCard, ClaimSeason);
    ClaimUnasked(player, NoAdCard, ClaimNoAdGift);
    ClaimUnasked(player, YearCard, ClaimYear);
    ClaimUnasked(player, LuxuryCard, ClaimLuxury);
    // Comes after the marks are cleared, since it sets the one for the new day.
    if (CardOf(player, DailyPack).Runs()) MailDailyPack(player);
}

// ---- What is bought by its `state`: these cards, and privileges for ever

void SellOffer(Player& player, const C2F_OpenMonthCard& request, F2C_OpenMonthCard& reply)
{
    // From the request's `state` to the row with price and pack, and to the flag in the profile
    // that the purchase sets. The flags are members of G2C_LoginGate, from which Profile inherits
    // them.
    static const std::map<int32_t, std::pair<int32_t, bool G2C_LoginGate::*>> privileges = {
        {3, {5, &Profile::iszybj}}, {4, {6, &Profile::isjzzd}},    {5, {7, &Profile::isdtkd}},
        {6, {8, &Profile::isyzzd}}, {7, {9, &Profile::isaddgold}}, {8, {10, &Profile::ismyzd}},
        {9, {12, &Profile::isnh}},  {10, {13, &Profile::isnr}}};
    reply.state = request.state;
    if (request.state == 1) return SellCard(player, MonthCard, 3);
    if (request.state == 2) return SellCard(player, SeasonCard, 4);

    // Refuses an unknown state here, as `at` would throw for it.
    Require(privileges.contains(request.state));
    const auto [rowId, flag] = privileges.at(request.state);
    // These have no end, so a flag that is set refuses a second purchase.
    Require(!std::exchange((*player.profile).*flag, true), "已经购买过了");
    ChargePointsOrShells(player, RowOf<ActivityDataAsset>(rowId).money);
    GrantPack(player, RowOf<ActivityDataAsset>(rowId).task_awarde);
}

template <CardKind kind, class Request>
void GrantMonths(Player& asking, const Request& request, typename Request::Reply&)
{
    // The limit of 1200 months of 30 days comes to 36'000 days for one request.
    Require(request.count >= 1 && request.count <= 1200);
    // Goes to the player named by the uid. Nothing is charged, and the pack that SellCard adds
    // isn't given.
    for (int32_t month = 0; month < request.count; ++month) AddMonth(Subject(asking, request.uid), kind);
}

// A message's name doesn't always tell the card: C2F_NoAdMonthCard grants the season card, while
// C2F_NoAdMonthCardCount shows NoAdCard.
const Rules kCardRules = {ForOperators<GrantMonths<MonthCard, C2F_MGMonthCard>>,
                          ForOperators<GrantMonths<SeasonCard, C2F_NoAdMonthCard>>,
                          ForOperators<GrantMonths<LuxuryCard, C2F_MGMonthHaoHuaCard>>,
                          ShowCard<MonthCard, C2F_month_card_info_resp>,
                          ShowCard<SeasonCard, C2F_Season_card_info_resp>,
                          ShowCard<NoAdCard, C2F_NoAdMonthCardCount>,
                          ShowCard<YearCard, C2F_Yaer_card_info_resp>,
                          ShowCard<LuxuryCard, C2F_HaoHua_card_info_resp>,
                          ClaimMonth,
                          ClaimSeason,
                          ClaimYear,
                          ClaimLuxury,
                          SellNoAdCard,
                          ClaimNoAdGift,
                          SkipVideo,
                          Lasting(ShowDailyPack),
                          SellDailyPack,
                          RenewCards,
                          SellOffer};
} // namespace

// Lengthens a year card that still runs, like the other cards.
void GrantYearCard(Player& player) { Extend(player, YearCard, 365); }
// Gives 1 without a luxury card, so that he still gets his earnings once. The limit of twelve
// months doesn't apply here.
int32_t ContestFactor(Player& player) { return std::max(1, CardOf(player, LuxuryCard).AllMonthsLeft()); }
} // namespace Server
