/*
 * Works out what a blow, a skill or a medicine does to the two sides of a duel, and tells those
 * who watch. StrikeInTurn makes one timed blow and returns how long it takes; UseDuelSkill and
 * TakeDuelMedicine come from the lords in between and don't change whose turn it is. Blows and
 * skills meet in Hurt, while a skill's wound is felt later, in StrikeInTurn. Health and energy
 * change in the Duellist; his copy of the hero supplies the maxima, attack and defence.
 */
#include "config/tables/ItemTables.h"
#include "engine/Random.h"
#include "protocol/C2M_HeroUseSkill.h"
#include "protocol/C2W_WarUseMedicament.h"
#include "protocol/ConsItem.h"
#include "protocol/F2C_InformPlayerAttData.h"
#include "protocol/F2C_InformPlayerBuffAttData.h"
#include "protocol/F2C_InformPlayerBuffData.h"
#include "protocol/F2C_InformPlayerDamageDect.h"
#include "protocol/F2C_InformPlayerSkillAttData.h"
#include "protocol/W2C_InformHeroUseHpMpEffect.h"
#include "server/rules/contests/Duel.h"
#include "server/rules/heroes/Heroes.h"

// What duellists do to each other: blows in turn, and skills and medicines whenever their lords wish.
namespace Server
{
namespace
{
template <class Exchange>
Exchange ExchangeOf(const Duellist& own, const Duellist& foe, int32_t damage)
{
    return {.entityId = own.entity,
            .ownHp = own.hp,
            .ownMp = own.mp,
            .ownMaxHp = own.hero.totalHp,
            .ownMaxMp = own.hero.totalMp,
            .otnHp = foe.hp,
            .otnMp = foe.mp,
            .otnMaxHp = foe.hero.totalHp,
            .otnMaxMp = foe.hero.totalMp,
            .ownStrength = own.hero.attack,
            .otnStrength = foe.hero.attack,
            .damage = damage,
            .otnEntityId = foe.entity};
}

F2C_InformPlayerBuffAttData VitalsOf(const Duellist& side)
{
    return {side.entity, side.hp, side.mp, side.hero.totalHp, side.hero.totalMp};
}

/// Equals fell each other in some ten blows. Gives the damage, and tells of it in a line that needs no language.
int32_t Hurt(Realm& realm, const Duel& duel, const Duellist& by, Duellist& foe, int32_t percent)
{
    // The added 1.0 prevents a division by zero. Twice the attack at equal defence gives an edge
    // near 2, and its root makes the damage some 1.4 times as high.
    const double edge =
        (by.hero.attack + 1.0) / (foe.hero.attack + 1.0) * (by.hero.defense + 1.0) / (foe.hero.defense + 1.0);
    // Equals with 1000 health have an edge of 1: about 100 a blow, give or take 15.
    const double usual = std::sqrt(edge) * (by.hero.totalHp / 10.0) * Random::Range(85, 116) / 100;
    // At least 1, and no more than the foe has left, so his health stops at 0. The inner max keeps
    // the upper bound from dropping below the lower, which std::clamp forbids.
    const auto damage = static_cast<int32_t>(std::clamp<double>(usual * percent / 100, 1, std::max(foe.hp, 1)));
    foe.hp -= damage;
    duel.Tell(realm,
              F2C_InformPlayerDamageDect{.txt = fmt::format("{} → {} -{}", by.hero.name, foe.hero.name, damage)});
    return damage;
}

/// Refuses unless that is his own hero, and the fight is on.
std::pair<Duel&, Duellist&> Duelling(Player& player, int64_t entity)
{
    const auto [duel, own] = DuelWatchedBy(player);
    Require(duel && own->entity == entity && Now() >= duel->start && !duel->IsDecided(), "现在不能使用。");
    return {*duel, *own};
}

/// Gives the end of the cooldown.
int64_t CoolDown(Duellist& own, int32_t what, int32_t milliseconds)
{
    constexpr int32_t early = 1000; // the client counts a medicine's in whole seconds
    int64_t& readyAt = own.readyAt[what];
    Require(NowMilliseconds() >= readyAt - early, "技能还没有冷却。");
    // Ready at 10000 but used at 9400, with a cooldown of 5000, it is ready again at 15000, not at
    // 14400.
    return readyAt = std::max(readyAt, NowMilliseconds()) + milliseconds; // who was early isn't faster for it
}

void UseDuelSkill(Player& player, const C2M_HeroUseSkill& request, M2C_HeroUseSkill& reply)
{
    const auto [duel, own] = Duelling(player, request.entityId);
    const auto skills = SkillsOf(own.hero.skillIds);
    const auto skill = std::ranges::find(skills, request.skillId, [](const auto& each) { return each.info.skillId; });
    Require(skill != skills.end());
    Require(own.mp >= skill->info.needMp, "精力不足");
    own.mp -= skill->info.needMp;
    reply = {request.skillId, CoolDown(own, request.skillId, skill->info.skillcd), own.mp, own.entity};
    if (IsHealing(*skill))
    {
        // A fifth of his full health, but no more than is missing: at 900 of 1000 he gains 100.
        own.hp += std::min(own.hero.totalHp / 5, own.hero.totalHp - own.hp);
        return duel.Tell(player.realm, VitalsOf(own));
    }
    Duellist& foe = duel.FoeOf(own);
    constexpr int32_t percentForEnergy = 4;
    // A skill for 30 energy hits with 120 percent of a usual blow; one that costs nothing still
    // does 1.
    const int32_t damage = Hurt(player.realm, duel, own, foe, percentForEnergy * skill->info.needMp);
    // Takes the place of an earlier wound, so wounds don't add up.
    foe.wound = {.proid = skill->book, .endTime = NowMilliseconds() + 6000};
    duel.Tell(player.realm, ExchangeOf<F2C_InformPlayerSkillAttData>(own, foe, damage));
    duel.Tell(player.realm, F2C_InformPlayerBuffData{.entityId = foe.entity, .buff = foe.wound});
}

void TakeDuelMedicine(Player& player, const Offered<C2W_WarUseMedicament>& asked)
{
    constexpr int32_t life = 2, mana = 4;
    if (!DuelWatchedBy(player).first) return;
    const auto [duel, own] = Duelling(player, asked.request.entityId);
    // The lord's own hero, not the copy in the duel: what is used up here is gone after the fight
    // too.
    auto& carried = HeroOf(player, own.hero.id).consItemList;
    ZModel::ConsItem& stack = Need(FindIn(carried, &ZModel::ConsItem::id, asked.request.id), "已经用完了。");
    const DB_ITEMDBProperty& row = RowOf<DB_ITEMDBAsset>(stack.itemId);
    const int32_t hp = GiftOf(row, life), mp = GiftOf(row, mana);
    Require(hp > 0 || mp > 0, "现在不能使用。");
    // Medicines of one kind share a cooldown: use_type 2 with use_s_type 3 gives -204.
    const int64_t readyAt = CoolDown(own, -1 - 100 * row.use_type - row.use_s_type, 1000 * row.cd);
    // Filled in before the empty stacks are erased, since that may leave stack dangling.
    asked.reply = {.heroId = own.hero.id, .id = stack.id, .num = --stack.num, .endTime = readyAt / 1000};
    asked.isAnswered = true;
    std::erase_if(carried, [](const ZModel::ConsItem& each) { return each.num <= 0; });
    own.hp += std::min(hp, own.hero.totalHp - own.hp);
    own.mp += std::min(mp, own.hero.totalMp - own.mp);
    duel.Tell(player.realm, VitalsOf(own));
    duel.Tell(player.realm, W2C_InformHeroUseHpMpEffect{.entityId = own.entity, .state = hp > 0 ? 1 : 2});
}

const Rules kDuelBlowRules = {UseDuelSkill, TakeDuelMedicine};
} // namespace

int32_t StrikeInTurn(Realm& realm, Duel& duel)
{
    constexpr int32_t thrust = 5, slash = 6, parry = 8, hit = 9; // the figures' poses
    Duellist& own = duel.sides[duel.blows % 2];
    Duellist& foe = duel.FoeOf(own);
    if (own.wound.endTime > NowMilliseconds())
    {
        // The wound takes a fiftieth at the wounded one's own turn, 20 of 1000, but leaves him at
        // least 1, so it can't decide the duel.
        own.hp = std::max(own.hp - own.hero.totalHp / 50, 1);
        duel.Tell(realm, VitalsOf(own));
    }

    // A parry is rolled only when the blow isn't critical: about 15 in 100 are critical, 17
    // parried (20 percent of 85) and 68 plain.
    const bool isCritical = Random::Range(0, 100) < 15, isParried = !isCritical && Random::Range(0, 100) < 20;
    const int32_t length = isCritical ? 2400 : 1400;
    const int32_t damage = Hurt(realm, duel, own, foe, isCritical ? 200 : isParried ? 30 : 100);
    auto blow = ExchangeOf<F2C_InformPlayerAttData>(own, foe, damage);
    blow.animIndex = Random::Range(0, 2) == 0 ? thrust : slash;
    blow.animPlaySpeed = 1000;
    blow.otnAnimIndex = isParried ? parry : hit;
    // Counts 0 and 1 are round 1, 2 and 3 are round 2. The increment also hands the turn to the
    // other side.
    blow.currHuiHo = duel.blows++ / 2 + 1;
    // Ends 100 milliseconds before the next blow, which GoOnWithDuel schedules by the returned
    // length.
    blow.attAnimEndTime = NowMilliseconds() + length - 100;
    blow.isCriti = isCritical;
    duel.Tell(realm, blow);
    return length;
}
} // namespace Server
