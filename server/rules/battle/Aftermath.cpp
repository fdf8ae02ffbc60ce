/*
 * Settles a battle that is over. Disband goes through the armies, writes what is left of each into
 * the report, and gives heroes back the state they had before. For armies that BearsLosses picks,
 * it then hands each fighter to TakeLosses, which changes the lord's own records: soldiers there,
 * heroes and beasts by way of Suffer.
 */
#include "server/rules/battle/Aftermath.h"

#include "battle/entry/Opponents.h"
#include "items/Bag.h"
#include "protocol/W2C_InformHeroCalculateEquipDamage.h"
#include "server/rules/city/Chancellor.h"
#include "server/rules/city/Soldiers.h"
#include "server/rules/heroes/Figures.h"
#include "server/rules/items/Inventory.h"
#include "server/rules/world/Map.h"

namespace Server
{
namespace
{
// A fighter's `army` is the index in battle.armies, and a troop's `source` is its place in the
// hero's list, by which TakeLosses finds the stack again.
std::vector<ZModel::HeroSoldier> Survivors(const Combat& combat, size_t army)
{
    std::vector<ZModel::HeroSoldier> troops;
    for (const Fighter& fighter : combat.fighters)
        if (fighter.army == army && fighter.kind == Fighter::Troop)
            troops.push_back({fighter.proId, fighter.Heads(), static_cast<int32_t>(fighter.source)});
    return troops;
}

/// Of the army's soldiers; none where all of them rise again.
int32_t FallenOf(const Combat& combat, size_t army)
{
    int32_t fallen = 0;
    for (const Fighter& fighter : combat.fighters)
        if (LeavesWounds(combat.battle.type) && fighter.army == army) fallen += fighter.Fallen();
    return fallen;
}

/// Who has fallen is carried off alive, and what he wears is the worse for it.
void Suffer(Player& lord, auto* who, const Fighter& fighter)
{
    constexpr int32_t onBeast = 7;
    if (!who) return;
    // A fighter who ended at 0 or below goes home with 1.
    who->curHp = std::max(fighter.hp, 1);
    who->curMp = fighter.mp;
    for (ZModel::BagItem& piece : lord.Get<Inventory>().items)
    {
        // Only the fallen wear out their things. A piece at 0 stays there, and nothing is told
        // about it.
        if (fighter.hp > 0 || piece.bagType != kWorn || piece.heroId != who->id || piece.currDura < 1) continue;
        --piece.currDura;
        // The price is asked after the loss of the point, so it covers that too. With too little
        // gold the piece just stays worn.
        if (const int32_t price = Bag::RepairPrice(piece);
            IsDelegated(lord, Chore::Repair) && Owned(lord, kGold) >= price)
        {
            Charge(lord, kGold, price);
            piece.currDura = piece.maxDura;
        }
        // Told after the repair, so that the window gets the final figure. Pieces on beasts are
        // kept as kWorn like those on heroes, but are told with a bagType of their own.
        lord.Tell(W2C_InformHeroCalculateEquipDamage{.id = piece.id,
                                                     .dura = piece.currDura,
                                                     .heroId = who->id,
                                                     .bagType = fighter.kind == Fighter::Beast ? onBeast : kWorn});
    }
}

// What `source` means depends on the kind: a beast's id among the lord's beasts, or a troop's
// position in the hero's list.
void TakeLosses(Player& lord, ZModel::HeroData& hero, const Fighter& fighter)
{
    if (fighter.kind == Fighter::Hero) return Suffer(lord, &hero, fighter);
    if (fighter.kind == Fighter::Beast)
    {
        constexpr int32_t resentment = 10; // of one that has fallen
        auto* beast = FindIn(lord.Get<Beasts>().beasts, &ZModel::WarBeastData::id, fighter.source);
        // A fidelity of 6 ends at 0, not at -4.
        if (beast && fighter.hp <= 0) beast->fidelity = std::max(0, beast->fidelity - resentment);
        return Suffer(lord, beast, fighter);
    }
    auto* stack = FindIn(hero.soldierList, &ZModel::HeroSoldier::pos, fighter.source);
    if (!stack) return;
    // Capped, so that the stack can't go below zero.
    const int32_t lost = std::min(fighter.Fallen(), stack->numble);
    stack->numble -= lost;
    FallWithHero(lord, stack->soldierId, lost);
    if (!IsDelegated(lord, Chore::Refill)) return;
    // At most as many as were lost, so a stack never ends larger than it was. Of 500 with 120
    // lost, 380 remain; if SoldiersOf gives 80, it ends at 460.
    const int32_t fresh = std::min(lost, SoldiersOf(lord, stack->soldierId));
    SendToHero(lord, stack->soldierId, fresh);
    stack->numble += fresh;
}
} // namespace

bool BearsLosses(const Battle& battle, const Army& army)
{
    constexpr int32_t attackers = 1;
    return LeavesWounds(battle.type) && army.camp == attackers;
}

S2C_GetSLGEventDataMsg Disband(const Combat& combat)
{
    const Battle& battle = combat.battle;
    S2C_GetSLGEventDataMsg details{.proId = battle.monId};
    for (size_t index = 0; index < battle.armies.size(); ++index)
    {
        const Army& army = battle.armies[index];
        Player* lord = combat.realm.Find(army.lord);
        ZModel::HeroData* hero = FindHero(combat.realm, army);
        // Such an army is neither reported nor charged. One whose hero number is 0 never had a
        // hero and goes into monDatas instead.
        if (!hero && army.hero != 0) continue; // his lord has dismissed him meanwhile
        if (!hero)
        {
            details.monDatas.push_back(
                {.proId = battle.monId, .soldiers = Survivors(combat, index), .fallen = FallenOf(combat, index)});
            continue;
        }
        ZModel::SLGHeroData& entry = details.heroDatas.emplace_back(EntryOf(*lord, *hero));
        // Camps count from 1 in the battle and from 0 in the report, so the attackers are 0 here.
        entry.camp = army.camp - 1;
        entry.soldiers = Survivors(combat, index);
        // Done before the test of `recovers`, so that heroes whose armies bear no losses get their
        // state back as well.
        if (!army.isDouble) SetState(*hero, army.stateBefore);
        entry.recovers = !BearsLosses(battle, army);
        if (entry.recovers) continue;
        entry.fallen = FallenOf(combat, index);
        for (const Fighter& fighter : combat.fighters)
            if (fighter.army == index) TakeLosses(*lord, *hero, fighter);
    }
    return details;
}
} // namespace Server
