/*
 * Runs the cards of generals through their life: Deal puts up an offer, Buy makes a card from it,
 * and the card then lies in the CardBag or in a hero's cardList, the two places where FindCard
 * looks. TakeCard and PutCard move cards out of the bag and in, checking state and room.
 * ReckonCard works out a card's values afresh when its level or treasures change. Treasures belong
 * to the player's Explorations, and cards merely name them. Some handlers change state before a
 * check or charge that may refuse, so they depend on a refusal undoing the whole request.
 */
#include "config/tables/HeroTables.h"
#include "engine/files/Settings.h"
#include "engine/Random.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_AdAddUserCardBag.h"
#include "protocol/C2F_AwardTreasures.h"
#include "protocol/C2F_DisboardJiangCard.h"
#include "protocol/C2F_DischargeTreasures.h"
#include "protocol/C2F_EquipJiangCard.h"
#include "protocol/C2F_ExchangeTreasures.h"
#include "protocol/C2F_ExploreTreasuerInfo.h"
#include "protocol/C2F_HaveTreasures.h"
#include "protocol/C2F_LockHeroJiangCard.h"
#include "protocol/C2F_LockWuJiangExplore.h"
#include "protocol/C2F_LockWuJiangTreasure.h"
#include "protocol/C2F_SendBuyUserCard.h"
#include "protocol/C2F_SendCellUserCard.h"
#include "protocol/C2F_SendRefreshUserCard.h"
#include "protocol/C2F_SendUserCards.h"
#include "protocol/C2F_UplvUserCard.h"
#include "protocol/C2F_WuJiangExplore.h"
#include "protocol/C2F_ZongZiWuJiangExplore.h"
#include "protocol/F2C_SendCardItemData.h"
#include "protocol/F2C_SendInformExploreFinish.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/social/Mail.h"
#include <fmt/format.h>

// Cards of generals: drawn, merged, sold, carried by heroes, sent exploring and given treasures.

namespace Server
{
namespace
{
using Card = ZModel::CardItemData;

/// What is left today.
struct Turns
{
    int32_t plain = 10, afterAdvert = 5;

    // State 1 draws on the turns after an advert, other values on the plain ones. The count falls
    // before the check: 1 becomes 0 and passes, 0 becomes -1 and is refused.
    void Use(int32_t state) { Require(--(state == 1 ? afterAdvert : plain) >= 0, "今天的次数已用完。"); }
    MEMBERS(plain, afterAdvert)
};
struct CardBag
{
    std::vector<Card> cards;

    MEMBERS(cards)
};
struct CardOffer
{
    std::vector<ZModel::UserCardData> cards;
    Turns turns;
    int32_t luck = 0; // when it is full, the next offer has a card of quality 5

    MEMBERS(cards, turns, luck)
};
// places is how many cards may explore at once, and points is what they have brought and Exchange
// spends. treasures holds each one at most once, since Exchange refuses a second.
struct Explorations
{
    Turns turns;
    int32_t places = 1, points = 0;
    std::vector<std::string> log;
    std::vector<int32_t> treasures;

    MEMBERS(turns, places, points, log, treasures)
};
// Scheduled by Explore and handled by Return; BringBack cancels it by the same card id.
struct ExplorerReturns
{
    int64_t id = 0;

    MEMBERS(id)
};

Card& InCardBag(Player& player, int64_t id) { return Need(FindIn(player.Get<CardBag>().cards, &Card::id, id)); }

/// In the bag or with a hero; none when there is no such card.
template <class Test>
Card* FindCard(Player& player, Test fits)
{
    // The pointer leads into a vector, so it holds only until cards are added to or removed from
    // that list.
    for (Card& card : player.Get<CardBag>().cards)
        if (fits(card)) return &card;
    for (auto& hero : player.Get<Heroes>().heroes)
        for (Card& card : hero.cardList)
            if (fits(card)) return &card;
    return nullptr;
}
Card& CardOf(Player& player, int64_t id)
{
    return Need(FindCard(player, [=](const Card& card) { return card.id == id; }));
}
// One holder at most: Award takes a treasure from its holder before giving it on. A treasure whose
// card is sold has none and is free again.
Card* HolderOf(Player& player, int32_t treasure)
{
    return FindCard(player, [=](const Card& card) { return std::ranges::count(card.equips, treasure) > 0; });
}

Card TakeCard(Player& player, int64_t id)
{
    const Card card = InCardBag(player, id);
    Require(card.state == HeroRules::Standby, "该将卡不是待命状态");
    std::erase(player.Get<CardBag>().cards, card);
    return card;
}

/// What it would have found is lost.
void BringBack(Player& player, Card& card)
{
    // Otherwise the scheduled Return would still find the card in the bag and credit it.
    Cancel(player, ExplorerReturns{card.id});
    card.state = HeroRules::Standby;
    card.arrestEndTime = 0;
}

void PutCard(Player& player, const Card& card)
{
    auto& cards = player.Get<CardBag>().cards;
    Require(std::ssize(cards) < player.profile->maxCardBagNum, "将卡背包已满。");
    cards.push_back(card);
}

constexpr int32_t usualLoyalty = 80;

// Starts from the table row and not from the old values, so calling it again adds nothing twice.
// It has to follow any change of quality, lv or equips.
void ReckonCard(Card& card)
{
    const auto& row = RowOf<Swipe_CardAsset>(card.proid);
    // Quality 3 at lv 2 gives 10 * (2 + 2) = 40 on all four attributes.
    const int32_t gain = 10 * (card.quality - 1 + card.lv); // a hero has a tenth of it
    std::map<int32_t, int32_t> gifts;
    for (const int32_t treasure : card.equips)
        for (const attval_Data& gift : RowOf<Treasure_DataAsset>(treasure).attval) gifts[gift.id] += gift.num;
    card.command = row.command + gain + gifts[EAttr::Cmd];
    card.force = row.force + gain + gifts[EAttr::Force];
    card.intelligence = row.intelligence + gain + gifts[EAttr::Intc];
    card.politics = row.politics + gain + gifts[EAttr::Politics];
    card.loyal = usualLoyalty + gifts[EAttr::Fidelity];
}

void TellCards(Player& player, const LoggedIn&)
{
    for (const Card& card : player.Get<CardBag>().cards) player.Tell(F2C_SendCardItemData{.cardItem = card});
}

// A card is told when no equal one stood in the bag before, be it new or changed. One that has
// left is not told here.
void TellChanges(Player& player, const Changed<CardBag>& changed)
{
    for (const Card& card : player.Get<CardBag>().cards)
        if (!std::ranges::count(changed.before.cards, card)) player.Tell(F2C_SendCardItemData{.cardItem = card});
}

void RenewTurns(Player& player, const NewDay&)
{
    player.Get<CardOffer>().turns = player.Get<Explorations>().turns = {};
}

// ---- Drawing

void Deal(CardOffer& offer)
{
    constexpr int32_t fullLuck = 10'000;
    constexpr size_t dealt = 5;
    const auto& rows = Swipe_CardAsset::Instance().ProList;
    offer.cards.clear();
    // Fewer rows than five lower the goal, since no kind is dealt twice and the loop would
    // otherwise never end.
    while (offer.cards.size() < std::min(dealt, rows.size()))
    {
        const int32_t proid = rows[static_cast<size_t>(Random::Range(0, static_cast<int32_t>(rows.size())))].ID32();
        if (FindIn(offer.cards, &ZModel::UserCardData::proid, proid)) continue;
        const int32_t roll = Random::Range(0, 100);
        // Rolls below 60 give quality 1, from 60 on 2, from 88 on 3 and from 98 on 4. Quality 5
        // comes from full luck alone.
        const int32_t quality = offer.luck >= fullLuck ? 5 : 1 + (roll >= 60) + (roll >= 88) + (roll >= 98);
        // Takes the full luck away after the first card, so that the rest of the offer is rolled
        // as usual: 10000 becomes 0, while 9750 stays.
        offer.luck %= fullLuck;
        offer.cards.push_back({proid, 500 * quality * quality, quality});
    }
}

void ShowOffer(Player& player, const C2F_SendUserCards&, F2C_SendUserCards& reply)
{
    CardOffer& offer = player.Get<CardOffer>();
    if (offer.cards.empty()) Deal(offer);
    reply = {.cards = offer.cards, .count = offer.turns.plain, .adCount = offer.turns.afterAdvert, .exp = offer.luck};
}

void RenewOffer(Player& player, const C2F_SendRefreshUserCard& request, F2C_SendRefreshUserCard&)
{
    CardOffer& offer = player.Get<CardOffer>();
    offer.turns.Use(request.state);
    // Added before dealing: from 0 the fortieth renewal reaches 10000, and its own offer has the
    // card of quality 5.
    offer.luck += 250;
    Deal(offer);
}

/// The card stays on offer, so that three of a kind can be had.
void Buy(Player& player, const C2F_SendBuyUserCard& request, F2C_SendBuyUserCard&)
{
    const auto& offered = Need(FindIn(player.Get<CardOffer>().cards, &ZModel::UserCardData::proid, request.proId));
    Charge(player, kGold, offered.gold);
    Card card{.id = player.realm.NewId(), .proid = offered.proid, .quality = offered.quality, .equipPosNum = 3};
    ReckonCard(card);
    PutCard(player, card);
}

void Sell(Player& player, const C2F_SendCellUserCard& request, F2C_SendCellUserCard& reply)
{
    // Runs over the copy in the reply. An id given twice is refused, as the first pass has taken
    // the card out of the bag.
    for (const int64_t id : reply.idList = request.idList)
        Grant(player, kGold, HeroRules::SalePrice(TakeCard(player, id)));
}

/// Three plain cards of its kind go into it; it may be one of them itself. Those that explore are called back last.
void Merge(Player& player, const C2F_UplvUserCard& request, F2C_UplvUserCard& reply)
{
    // Copied, since the loop below erases cards and so moves others in the bag.
    const Card card = InCardBag(player, request.id);
    Require(card.lv < 5, "已达最高级");
    Require(card.state == HeroRules::Standby, "该将卡不是待命状态");
    std::vector<Card> others;
    for (const Card& other : player.Get<CardBag>().cards)
        if (other.id != card.id && HeroRules::GoesInto(other, card)) others.push_back(other);
    std::ranges::stable_sort(others, {}, [](const Card& other) { return other.state != HeroRules::Standby; });

    // GoesInto(card, card) counts as 1 when the card itself is one of those needed, so one other
    // fewer is taken.
    const int32_t needed = HeroRules::cardsToMerge - HeroRules::GoesInto(card, card);
    Require(std::ssize(others) >= needed, "相同的将卡不足。");
    others.resize(needed);
    Charge(player, kGold, HeroRules::MergePrice(card));
    for (const Card& other : others)
    {
        // TakeCard accepts cards on standby alone, so an explorer has to be called back first.
        BringBack(player, InCardBag(player, other.id));
        TakeCard(player, other.id);
        reply.idList.push_back(other.id);
    }
    ReckonCard(InCardBag(player, card.id) = HeroRules::Merged(card));
}

void EnlargeBag(Player& player, const C2F_AdAddUserCardBag&, F2C_AdAddUserCardBag& reply)
{
    reply.num = ++player.profile->maxCardBagNum;
    if (!Settings::Flag("platform.offers")) Charge(player, kCrystal, HeroRules::bagPlacePrice); // else for a video
}

// ---- With a hero

void GiveToHero(Player& player, const C2F_EquipJiangCard& request, F2C_EquipJiangCard& reply)
{
    ZModel::HeroData& hero = HeroOf(player, request.heroId);
    Require(std::ssize(hero.cardList) < hero.lockcardcount);
    hero.cardList.push_back(TakeCard(player, reply.cardId = request.cardId));
}

void TakeFromHero(Player& player, const C2F_DisboardJiangCard& request, F2C_DisboardJiangCard& reply)
{
    auto& carried = HeroOf(player, request.heroId).cardList;
    const Card card = Need(FindIn(carried, &Card::id, request.cardId));
    // Put into the bag before it leaves the hero, so a full bag refuses while he still has it.
    PutCard(player, card);
    std::erase(carried, card);
    reply = {.heroId = request.heroId, .cardId = card.id};
}

void UnlockSlot(Player& player, const C2F_LockHeroJiangCard& request, F2C_C2F_LockHeroJiangCard& reply)
{
    // Raised before the check: a fourth slot can be bought, a fifth is refused.
    Require((reply.count = ++HeroOf(player, reply.heroId = request.heroId).lockcardcount) <= 4);
    Charge(player, kCoupon, HeroRules::placePrice);
}

// ---- Exploring and treasures

void ShowExplorations(Player& player, const C2F_ExploreTreasuerInfo&, F2C_ExploreTreasuerInfo& reply)
{
    const Explorations& all = player.Get<Explorations>();
    reply = {.exploreCardNum = all.places,
             .count = all.turns.plain,
             .adCount = all.turns.afterAdvert,
             .cardExData = all.log,
             .exploreValue = all.points};
}

void Explore(Player& player, const C2F_WuJiangExplore& request, F2C_WuJiangExplore&)
{
    constexpr int32_t seconds = 900; // an evening for the day's ten, so a second explorer is felt
    Card& card = InCardBag(player, request.id);
    // The time is tested and not the state: a card whose return is past still has the state
    // Exploring and may be sent out again.
    Require(card.arrestEndTime <= Now(), "该将卡不是待命状态");
    card.state = HeroRules::Exploring;
    card.arrestEndTime = Now() + seconds;
    // The state is set by now, so the count includes this card: with one place and another card
    // out it is 2 and refused.
    Require(std::ranges::count(player.Get<CardBag>().cards, card.state, &Card::state) <=
                player.Get<Explorations>().places,
            "探索人员已达上限");
    player.Get<Explorations>().turns.Use(request.state);
    Schedule(player, card.arrestEndTime, ExplorerReturns{card.id});
}

void Return(Player& player, const ExplorerReturns& due)
{
    constexpr size_t lines = 20;
    if (!FindIn(player.Get<CardBag>().cards, &Card::id, due.id)) return;
    const Card& card = InCardBag(player, due.id);
    Explorations& all = player.Get<Explorations>();
    const int32_t usual = 50 * (card.quality + card.lv) + Random::Range(0, card.intelligence);
    // Loyalty above 80 counts as per cent: 280 at loyalty 95 becomes 280 * 115 / 100 = 322. Lower
    // loyalty takes nothing off.
    const int32_t found = usual * (100 + std::max(card.loyal - usualLoyalty, 0)) / 100;
    const std::string& name = RowOf<Swipe_CardAsset>(card.proid).name;
    all.points += found;
    all.log.insert(all.log.begin(), fmt::format("{} +{}", name, found));
    all.log.resize(std::min(all.log.size(), lines));
    player.Tell(F2C_SendInformExploreFinish{});
    Inform(player, "将卡", Filled("{0}探索归来，探索值+{1}。", {Translated(name), found}));
}

void EndExploration(Player& player, const C2F_ZongZiWuJiangExplore& request, F2C_ZongZiWuJiangExplore&)
{
    Card& card = InCardBag(player, request.id);
    // Return leaves the state as Exploring, so this also frees the place of a card that has come
    // back already.
    Require(card.state == HeroRules::Exploring);
    BringBack(player, card);
}

void UnlockPlace(Player& player, const C2F_LockWuJiangExplore&, F2C_LockWuJiangExplore&)
{
    Require(++player.Get<Explorations>().places <= 5);
    Charge(player, kCoupon, HeroRules::placePrice);
}

void ListTreasures(Player& player, const C2F_HaveTreasures&, F2C_HaveTreasures& reply)
{
    for (const int32_t treasure : player.Get<Explorations>().treasures)
    {
        const Card* holder = HolderOf(player, treasure);
        reply.datas.push_back({holder ? holder->id : 0, treasure});
    }
    reply.exploreValue = player.Get<Explorations>().points;
}

void Exchange(Player& player, const C2F_ExchangeTreasures& request, F2C_ExchangeTreasures&)
{
    Explorations& all = player.Get<Explorations>();
    Require(!std::ranges::count(all.treasures, request.proId));
    Require((all.points -= RowOf<Treasure_DataAsset>(request.proId).needval) >= 0, "探索值不足。");
    all.treasures.push_back(request.proId);
}

void Award(Player& player, const C2F_AwardTreasures& request, F2C_AwardTreasures&)
{
    Card& card = CardOf(player, request.id);
    Require(std::ranges::count(player.Get<Explorations>().treasures, request.proId) > 0);
    // The holder may be this very card, whose list is then shorter before the index is used:
    // putting 5 at index 1 of [5, 8] leaves [8] and appends 5.
    if (Card* holder = HolderOf(player, request.proId)) // the window also offers those of the heroes' cards
    {
        std::erase(holder->equips, request.proId);
        ReckonCard(*holder);
    }
    Require(request.index >= 0 && request.index < card.equipPosNum);
    // Within the list the treasure there is replaced and so free again; past its end the new one
    // goes to the next empty position, whatever the index.
    if (request.index < std::ssize(card.equips))
        card.equips[static_cast<size_t>(request.index)] = request.proId;
    else
        card.equips.push_back(request.proId);
    ReckonCard(card);
}

void Withdraw(Player& player, const C2F_DischargeTreasures& request, F2C_DischargeTreasures&)
{
    Card& card = CardOf(player, request.id);
    Require(request.pos >= 0 && request.pos < std::ssize(card.equips), "这个位置没有宝物。");
    card.equips.erase(card.equips.begin() + request.pos);
    ReckonCard(card);
}

void UnlockTreasureSlot(Player& player, const C2F_LockWuJiangTreasure& request, F2C_LockWuJiangTreasure&)
{
    // A bought card starts with 3 slots, so two more can be unlocked.
    Require(++CardOf(player, request.id).equipPosNum <= 5);
    Charge(player, kCoupon, HeroRules::placePrice);
}

const Rules kRules = {TellCards,
                      TellChanges,
                      RenewTurns,
                      Lasting(ShowOffer),
                      RenewOffer,
                      Buy,
                      Sell,
                      Merge,
                      EnlargeBag,
                      GiveToHero,
                      TakeFromHero,
                      UnlockSlot,
                      Lasting(ShowExplorations),
                      Explore,
                      Return,
                      EndExploration,
                      UnlockPlace,
                      Lasting(ListTreasures),
                      Exchange,
                      Award,
                      Withdraw,
                      UnlockTreasureSlot};
} // namespace
} // namespace Server
