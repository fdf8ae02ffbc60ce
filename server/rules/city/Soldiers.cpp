/*
 * Keeps the soldiers in a player's city and the batches in training. `Drill` takes the price,
 * binds people and schedules a `DrillEnds`; when it falls due, `EndDrill` makes soldiers of the
 * batch through `Enlist`, unless `CancelDrill` has dropped it before. The profile counts the
 * people of batches and those of soldiers apart, and a batch that ends moves its people from the
 * first count to the second. Stacks change only in `ChangeSoldiers`, while the moves to and from
 * heroes also keep the account of freed places.
 */
#include "server/rules/city/Soldiers.h"

#include "config/tables/UnitTables.h"
#include "protocol/C2F_CancelDrillSoldier.h"
#include "protocol/C2F_DismissalSoldier.h"
#include "protocol/C2F_DrillSoldier.h"
#include "protocol/F2C_InformPlayerSoldierDrillFinish.h"
#include "protocol/F2C_InformPlayerSoldiers.h"
#include "protocol/F2C_UpdatePlayerSoldier.h"
#include "server/rules/accounts/Dealings.h"
#include "server/rules/city/Territory.h"

namespace Server
{
namespace
{
struct CitySoldiers
{
    // One for each kind. A stack stays when its number falls to 0.
    std::vector<ZModel::Soldier> stacks;
    std::vector<ZModel::SoldierData> drills; // their `soldierId` is a row of the table of drills

    MEMBERS(stacks, drills)
};
/// In the city, by those who are with heroes now.
struct FreedPlaces
{
    // Counted in people and not in soldiers, as a soldier of one kind may take more places than
    // one of another.
    int64_t people = 0;

    MEMBERS(people)
};
// Names the batch by its id and holds no copy, since the batch's end can still move and the batch
// can be cancelled.
struct DrillEnds
{
    int64_t id = 0;

    MEMBERS(id)
};

// Expects a row of the table of monsters. A batch holds a row of the table of drills, so take that
// row's `get_item` first. The product is made in 64 bits.
int64_t PeopleOf(int32_t soldierId, int32_t num) { return int64_t{RowOf<DB_MONSTERDBAsset>(soldierId).people} * num; }

ZModel::SoldierData* DrillOf(Player& player, int64_t id)
{
    return FindIn(player.Get<CitySoldiers>().drills, &ZModel::SoldierData::id, id);
}

/// Its people are idle again.
ZModel::SoldierData Drop(Player& player, int64_t id)
{
    // A copy, because the batch is erased on the next line and callers still need its figures.
    const ZModel::SoldierData drill = Need(DrillOf(player, id), "已经完成了。");
    std::erase(player.Get<CitySoldiers>().drills, drill);
    // Takes off just what `Drill` added, reckoned again from the same row and number.
    player.profile->drillsoldierPeople -=
        static_cast<int32_t>(PeopleOf(RowOf<Soldier_DrillAsset>(drill.soldierId).get_item, drill.numble));
    return drill;
}

/// Who was in a lost file keeps nobody busy.
void TellSoldiers(Player& player, const LoggedIn&)
{
    if (player.Get<CitySoldiers>().stacks.empty()) player.profile->soldierPeople = 0;
    if (player.Get<CitySoldiers>().drills.empty()) player.profile->drillsoldierPeople = 0;
    player.Tell(F2C_InformPlayerSoldiers{.soldiers = player.Get<CitySoldiers>().stacks});
    for (const auto& drill : player.Get<CitySoldiers>().drills) player.Tell(F2C_DrillSoldier{.soldier = drill});
}

// Fills up and never takes away: at 100, who has 30 gets 70 and who has 150 gets 0. Only kinds of
// his nation and up to his era count, where era 0 passes for 1. It calls `ChangeSoldiers` and not
// `Enlist`, so that these soldiers take no places.
void GiveUpTo(Player& player, int32_t num)
{
    for (const Soldier_DrillProperty& row : Soldier_DrillAsset::Instance().ProList)
        if (row.nation == player.profile->nationId && row.era_type <= std::max(1, player.profile->eraId))
            ChangeSoldiers(player, row.get_item, std::max(0, num - SoldiersOf(player, row.get_item)));
}
void GiveFirstSoldiers(Player& player, const Created&) { GiveUpTo(player, 100); }
void GiveSoldiers(Player& player, const Enriched& rich) { GiveUpTo(player, 100 * rich.level); }

/// The batches of a building are drilled one after the other.
void Drill(Player& player, const C2F_DrillSoldier& request, F2C_DrillSoldier& reply)
{
    constexpr int32_t mostBatches = 3;
    const auto& row = RowOf<Soldier_DrillAsset>(request.proId);
    Require(request.num > 0 && row.nation == player.profile->nationId);
    RequireBuildings(player, row.need_build);
    RequireTechnologies(player, row.need_technology);
    RequireIdlePeople(player, PeopleOf(row.get_item, request.num));
    Charge(player, kGold, int64_t{row.gold} * request.num);
    ChargeGoods(player, row.need_res, request.num);

    auto& drills = player.Get<CitySoldiers>().drills;
    int64_t begin = Now();
    // Counts the building's other batches. With two of them 2 < 3 passes and this becomes the
    // third; a third one refuses it.
    for (int32_t batches = 0; const auto& other : drills)
        if (RowOf<Soldier_DrillAsset>(other.soldierId).build_id == row.build_id)
        {
            Require(++batches < mostBatches, "训练队列已满。");
            // It starts when the last of them ends. If that is at 1000, ten soldiers of 30 each
            // are ready at 1300, however early they were ordered.
            begin = std::max(begin, other.endTime);
        }
    player.profile->drillsoldierPeople += static_cast<int32_t>(PeopleOf(row.get_item, request.num));
    drills.push_back({.soldierId = request.proId,
                      .numble = request.num,
                      .id = player.realm.NewId(),
                      .createTime = Now(),
                      .endTime = begin + int64_t{row.upgrade_time} * request.num});
    Schedule(player, drills.back().endTime, DrillEnds{drills.back().id});
    reply.soldier = drills.back();
}

// A batch that is gone is passed over here, whereas `Drop` would refuse. Otherwise its people
// leave the count of drills and enter that of soldiers, so their sum stays the same.
void EndDrill(Player& player, const DrillEnds& due)
{
    if (!DrillOf(player, due.id)) return;
    const ZModel::SoldierData drill = Drop(player, due.id);
    const int32_t soldierId = RowOf<Soldier_DrillAsset>(drill.soldierId).get_item;
    Enlist(player, soldierId, drill.numble);
    player.Tell(F2C_InformPlayerSoldierDrillFinish{.id = due.id});
}

void CancelDrill(Player& player, const C2F_CancelDrillSoldier& request, F2C_CancelDrillSoldier& reply)
{
    const ZModel::SoldierData drill = Drop(player, request.entityId);
    const auto& row = RowOf<Soldier_DrillAsset>(drill.soldierId);
    Cancel(player, DrillEnds{drill.id});
    // Half the gold, rounded down: 7 soldiers at 25 cost 175 and give back 87.
    Grant(player, kGold, int64_t{row.gold} * drill.numble / 2);
    RefundGoods(player, row.need_res, drill.numble);
    reply.entityId = drill.id;
    reply.num = drill.numble;
    reply.proId = drill.soldierId;
}

void HastenDrill(Player& player, const Hasten& hasten)
{
    // Other kinds of work are hastened by the same event, so what isn't a batch here is ignored
    // and not refused.
    auto* drill = hasten.work == Hasten::Drill ? DrillOf(player, hasten.id) : nullptr;
    if (!drill) return;
    hasten.Shorten(drill->endTime);
    Schedule(player, drill->endTime, DrillEnds{drill->id});
    player.Tell(F2C_DrillSoldier{.soldier = *drill});
}

void Dismiss(Player& player, const C2F_DismissalSoldier& request, F2C_DismissalSoldier&)
{
    // The number is negated below, so a negative one would add soldiers.
    Require(request.num > 0);
    ChangeSoldiers(player, request.proId, -request.num);
}

const Rules kRules = {TellSoldiers, GiveFirstSoldiers, GiveSoldiers, Drill,
                      EndDrill,     CancelDrill,       HastenDrill,  Dismiss};
} // namespace

int32_t SoldiersOf(Player& player, int32_t soldierId)
{
    const auto* stack = FindIn(player.Get<CitySoldiers>().stacks, &ZModel::Soldier::soldierId, soldierId);
    return stack ? stack->numble : 0;
}

void ChangeSoldiers(Player& player, int32_t soldierId, int32_t by)
{
    // In 64 bits, so that the sum can't overflow before its range is checked. The check comes
    // ahead of the new stack, so a refused change adds none.
    const int64_t next = int64_t{SoldiersOf(player, soldierId)} + by;
    Require(next >= 0 && next <= INT32_MAX, "士兵不足。");
    auto& stacks = player.Get<CitySoldiers>().stacks;
    auto* stack = FindIn(stacks, &ZModel::Soldier::soldierId, soldierId);
    if (!stack) stack = &stacks.emplace_back(ZModel::Soldier{.soldierId = soldierId});
    // An increase leaves the count of people to the caller. A decrease lowers it, but not below 0,
    // because given soldiers never entered it: with 50 counted, 80 who leave make it 0 and not
    // -30.
    stack->numble = static_cast<int32_t>(next);
    // Those who leave the city make room for other people.
    if (by < 0)
        player.profile->soldierPeople =
            static_cast<int32_t>(std::max<int64_t>(0, player.profile->soldierPeople + PeopleOf(soldierId, by)));
    player.Tell(F2C_UpdatePlayerSoldier{.soldierId = soldierId, .numble = stack->numble});
}

void Enlist(Player& player, int32_t soldierId, int32_t num)
{
    player.profile->soldierPeople += static_cast<int32_t>(PeopleOf(soldierId, num));
    ChangeSoldiers(player, soldierId, num);
}

void SendToHero(Player& player, int32_t soldierId, int32_t num)
{
    // Measures how far the count really fell. If 80 people leave and only 50 were counted, 50
    // places are freed; `PeopleOf` would free 30 too many.
    const int32_t before = player.profile->soldierPeople;
    ChangeSoldiers(player, soldierId, -num);
    player.Get<FreedPlaces>().people += before - player.profile->soldierPeople;
}

void BringFromHero(Player& player, int32_t soldierId, int32_t num)
{
    ChangeSoldiers(player, soldierId, num);
    int64_t& freed = player.Get<FreedPlaces>().people;
    // With 50 places freed and 80 people coming back, 50 are counted again and the other 30 come
    // for nothing.
    const int64_t taken = std::min(freed, PeopleOf(soldierId, num));
    freed -= taken;
    player.profile->soldierPeople += static_cast<int32_t>(taken);
}

void FallWithHero(Player& player, int32_t soldierId, int32_t num)
{
    int64_t& freed = player.Get<FreedPlaces>().people;
    // The stacks lost them when they left for the hero, so only their freed places are struck off.
    // If these stayed, others who come back would be counted in their stead.
    freed = std::max<int64_t>(0, freed - PeopleOf(soldierId, num));
}
} // namespace Server
