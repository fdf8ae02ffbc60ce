/*
 * Keeps a player's war souls: making, wearing, raising, refilling and discarding them. `Become`
 * pays for a level and copies its row into the soul; making and raising both go through it. A soul
 * names its wearer by `heroId`, with 0 for nobody, and `Leave` clears that before another is put
 * on, so that a hero has one at most. Requests change the list and answer, while `TellChanges`
 * sends the list and the troops' gifts once the souls differ.
 */
#include "config/tables/HeroTables.h"
#include "heroes/HeroRules.h"
#include "protocol/C2F_ChengHunWarAdamAtt.h"
#include "protocol/C2F_DiscardWarAdam.h"
#include "protocol/C2F_ExchangeWarAdamAttNengLiang.h"
#include "protocol/C2F_PolishingWarAdamAtt.h"
#include "protocol/C2F_UpLvWarAdamAtt.h"
#include "protocol/C2F_UseWarAdam.h"
#include "protocol/C2F_WarAdamConversion.h"
#include "protocol/C2F_WarAdamDataList.h"
#include "server/rules/battle/Referee.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/heroes/Heroes.h"
#include "server/rules/items/Inventory.h"

// War souls: made of six materials, raised with more of them, worn by one hero each. One strengthens his troops of its
// arms, and loses some of its energy in each battle that has losses.

namespace Server
{
namespace
{
using ZModel::WarAdamData;

constexpr int32_t kFullEnergy = 100;

WarAdamData& SoulOf(Player& player, int64_t id)
{
    return Need(FindIn(player.Get<Souls>().souls, &WarAdamData::id, id));
}

void Become(Player& player, WarAdamData& soul, const adamwarProperty& row)
{
    for (const Amount& cost : HeroRules::SoulCosts(row)) Charge(player, cost.itemId, cost.num);
    // The values stand in the order of the members. Hero, energy and id are read from the old soul
    // and stay.
    soul = {soul.heroId, row.lv,      row.att,  row.def,     row.hp,     row.attspd,
            row.attdist, row.movespd, row.type, soul.energy, row.nation, soul.id};
}

void TellSouls(Player& player, const LoggedIn&)
{
    if (const auto& souls = player.Get<Souls>().souls; !souls.empty()) player.Tell(C2F_WarAdamDataList{.datas = souls});
}

void TellChanges(Player& player, const Changed<Souls>& changed)
{
    if (changed.before.souls == player.Get<Souls>().souls) return;
    TellSouls(player, {});
    TellTroopGifts(player);
}

void UseUpEnergy(Realm& realm, const BattleEnded& end)
{
    // One point for each such battle, never below 0. At 0 the soul stays on, but `TroopGifts`
    // passes it over.
    for (const Army& army : end.battle.armies)
        if (Player* lord = BearsLosses(end.battle, army) ? realm.Find(army.lord) : nullptr)
            if (auto* soul = FindIn(lord->Get<Souls>().souls, &WarAdamData::heroId, army.hero))
                soul->energy = std::max(0, soul->energy - 1);
}

void Convert(Player& player, const C2F_WarAdamConversion& request, F2C_WarAdamConversion& reply)
{
    const auto& row = RowOf<adamwarAsset>(request.warId);
    // A soul of a higher level comes from `RaiseLevel`, one step at a time.
    Require(row.lv == 1 && row.nation == player.profile->nationId);
    // Starts at 50, enough for 50 battles with losses.
    WarAdamData soul{.energy = kFullEnergy / 2, .id = player.realm.NewId()};
    Become(player, soul, row);
    reply.data = player.Get<Souls>().souls.emplace_back(soul);
}

void Leave(Player& player, const Departed& gone)
{
    if (auto* worn = FindIn(player.Get<Souls>().souls, &WarAdamData::heroId, gone.id)) worn->heroId = 0;
}

/// `state` 1 puts it on.
void Wear(Player& player, const C2F_UseWarAdam& request, F2C_UseWarAdam& reply)
{
    WarAdamData& soul = SoulOf(player, request.id);
    // First the soul that the hero wears comes off, then this one goes on. If it was on another
    // hero it moves, as it holds one hero's id.
    Leave(player, {HeroOf(player, request.heroId).id});
    if (request.state == 1) soul.heroId = request.heroId;
    reply.data = soul;
}

void RaiseLevel(Player& player, const C2F_UpLvWarAdamAtt& request, F2C_UpLvWarAdamAtt& reply)
{
    WarAdamData& soul = SoulOf(player, request.id);
    // The next row is found by nation, arms and level; without one he has the highest.
    Become(player, soul, Need(adamwarAsset::Instance().GetItem(soul.nation, soul.arms, soul.lv + 1), "已达最高级"));
    reply.data = soul;
}

WarAdamData Refilled(Player& player, int64_t id)
{
    WarAdamData& soul = SoulOf(player, id);
    // Sets the energy and tests the former value. A refusal means that it was full already, so
    // nothing has changed.
    Require(std::exchange(soul.energy, kFullEnergy) < kFullEnergy, "没有需要充能的战魂。");
    return soul;
}

void Polish(Player& player, const C2F_PolishingWarAdamAtt& request, F2C_PolishingWarAdamAtt& reply)
{
    reply.data = Refilled(player, request.id);
    ChargeAnyOfKind(player, ItemKind::Polishing);
}

void ChargeWithCrystals(Player& player, const C2F_ChengHunWarAdamAtt& request, F2C_ChengHunWarAdamAtt& reply)
{
    reply.data = Refilled(player, request.id);
    for (const Amount& cost : HeroRules::ChargeCosts()) Charge(player, cost.itemId, cost.num);
}

/// All of them gain.
void Energise(Player& player, const C2F_ExchangeWarAdamAttNengLiang&, F2C_ExchangeWarAdamAttNengLiang&)
{
    auto& souls = player.Get<Souls>().souls;
    Require(std::ranges::any_of(souls, [](const auto& soul) { return soul.energy < kFullEnergy; }),
            "没有需要充能的战魂。");
    // Paid once, however many souls gain.
    for (const Amount& cost : HeroRules::EnergyCosts()) Charge(player, cost.itemId, cost.num);
    // A soul at 95 ends at 100, not 105.
    for (WarAdamData& soul : souls) soul.energy = std::min(kFullEnergy, soul.energy + 10);
}

void Discard(Player& player, const C2F_DiscardWarAdam& request, F2C_DiscardWarAdam& reply)
{
    // An unknown id erases nothing and is refused. A worn soul may go too; its gifts drop out by
    // `TellChanges`.
    Require(std::erase_if(player.Get<Souls>().souls, [&](const auto& soul) { return soul.id == request.id; }) > 0);
    reply.id = request.id;
}

const Rules kRules = {TellSouls,  TellChanges, UseUpEnergy,        Convert,  Leave,  Wear,
                      RaiseLevel, Polish,      ChargeWithCrystals, Energise, Discard};
} // namespace
} // namespace Server
