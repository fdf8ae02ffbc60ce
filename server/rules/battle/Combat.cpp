/*
 * Fights a battle in ticks of a tenth of a second and tells the watchers what happens. RunUntil
 * brings the clock up to the asked time; a tick first lands what is in the air, then lets the
 * fighters rise or act, then counts points and judges. Plain blows wound at once, while shots and
 * spells wait in Later until they land. Both take hp through Wound and end in Fall when none is
 * left. The map of taken cells must agree with where the living stand, so whoever moves, falls,
 * rises or withdraws has to change it.
 */
#include "server/rules/battle/Combat.h"

#include "battle/units/Nearest.h"
#include "battle/units/skills/SkillData.h"
#include "config/tables/SkillTables.h"
#include "engine/Random.h"
#include "protocol/M2C_AllCut.h"
#include "protocol/M2C_MagicSkillByDamage.h"
#include "protocol/M2C_MonsterUnitStatue.h"
#include "protocol/M2C_OtherMove.h"
#include "protocol/M2C_PingKangDamage.h"
#include "protocol/M2C_UnitDead.h"
#include "protocol/M2C_UnitRecoverHp.h"
#include "protocol/M2C_UnitRecoverMp.h"
#include "protocol/M2C_UseMagicSkill.h"
#include "protocol/W2C_InformChangeBattaleData.h"
#include "protocol/W2C_InformHeroMoraleEffect.h"

// Steps, blows, spells and deaths, whoever has ordered them.

namespace Server
{
namespace
{
constexpr int64_t tickTime = 100, flightOfACell = 100;
// The index is the direction, and y grows to the south: 2 is {1, 0}, the east. DirectionTo works
// out the same numbers by angle, so the order here can't change alone.
constexpr MapCell kSteps[] = {{0, -1}, {1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}};

/// A hero is a match for many soldiers, and few of a troop get at him. Equal troops fight for half a minute, so that
/// their lords have time for orders.
double ForceOf(const Fighter& by, const Fighter& foe)
{
    // A hero of level 10 hits a troop with 0.4 * 13 = 5.2 times his attack, another hero with 0.6
    // times. A hundred soldiers hit a troop with 40 times the attack of one, but a hero with 0.4 *
    // 10 / 8 = 0.5 times.
    constexpr double pace = 0.4;
    const bool isOnTroop = foe.kind == Fighter::Troop;
    if (by.kind != Fighter::Troop) return by.attack * (isOnTroop ? pace * (3 + by.level) : 0.6);
    return by.attack * pace * (isOnTroop ? by.Heads() : std::sqrt(by.Heads()) / 8);
}

M2C_MagicSkillByDamage Loss(const Fighter& foe, int32_t lost, int64_t byId = 0, int64_t tag = 0)
{
    return {.entityId = foe.id,
            .attackEntityId = byId,
            .dmgValue = static_cast<uint32_t>(lost),
            .resultValue = static_cast<uint32_t>(foe.hp),
            .tag = tag,
            .soldier = foe.Heads()};
}

M2C_UseMagicSkill Spell(const Fighter& by, int32_t skill, MapCell aim, const Fighter* target, int64_t tag)
{
    return {.entityId = by.id,
            .targetId = target ? target->id : 0,
            .magicId = skill,
            .centerPosX = aim.x,
            .centerPosY = aim.y,
            .dir = by.direction,
            .skillLv = 1,
            .tag = tag,
            .mp = by.mp,
            .isPlay = true,
            .monPosX = by.cell.x,
            .monPosY = by.cell.y};
}

M2C_OtherMove Stride(const Fighter& fighter)
{
    return {.x = fighter.cell.x, .y = fighter.cell.y, .orientation = fighter.direction, .entityId = fighter.id};
}

/// No message takes a unit off the field, so who has fled is seen to fall.
void TellFlight(Player& lord, Fighter fighter)
{
    const int32_t lost = std::exchange(fighter.hp, 0);
    lord.Tell(Loss(fighter, lost));
    TellDeath(lord, fighter);
}
} // namespace

int32_t StepsBetween(MapCell a, MapCell b) { return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y)); }
MapCell StepFrom(MapCell cell, int32_t direction)
{
    return {cell.x + kSteps[direction].x, cell.y + kSteps[direction].y};
}

int32_t WayTo(const Fighter& fighter, const Fighter& foe)
{
    return std::max(StepsBetween(fighter.cell, foe.cell) - fighter.reach - foe.girth, 0);
}

bool MayStrike(const Fighter& fighter, const Fighter& foe)
{
    return foe.camp != fighter.camp && foe.IsUp() &&
           StepsBetween(fighter.cell, foe.cell) <= fighter.reach + Combat::leeway;
}

int32_t DirectionTo(MapCell from, MapCell to)
{
    // The angle runs clockwise from north, in eighths of a circle from -4 to 4; adding 8 before
    // the remainder brings it to 0 to 7. Due west gives -2, hence 6.
    const double eighths = std::atan2(to.x - from.x, from.y - to.y) / (std::numbers::pi / 4);
    return (static_cast<int32_t>(std::lround(eighths)) + 8) % 8;
}

bool IsHealing(const Fighter::Skill& skill)
{
    const auto* row = DB_MAGICDBAsset::Instance().Find(skill.info.skillId);
    return row && row->N1_ADDITION == 1;
}

void TellDeath(Player& lord, const Fighter& fighter)
{
    constexpr int32_t dead = 8;
    if (fighter.kind == Fighter::Hero)
        lord.Tell(M2C_UnitDead{.entityId = fighter.id});
    else
        lord.Tell(M2C_MonsterUnitStatue{.entityId = fighter.id, .curState = dead});
}

// ---- The field

bool Combat::IsFree(MapCell cell) const { return grid.IsOpen(cell.x, cell.y) && !isTaken[IndexOf(cell)]; }

MapCell Combat::FreeCellNear(MapCell cell) const
{
    for (int32_t ring = 0; ring < std::max(grid.Width, grid.Height); ++ring)
        for (int32_t x = cell.x - ring; x <= cell.x + ring; ++x)
            for (int32_t y = cell.y - ring; y <= cell.y + ring; ++y)
                if (IsFree({x, y})) return {x, y};
    throw std::runtime_error("the battlefield is full");
}

void Combat::Place(Fighter& fighter, MapCell cell)
{
    fighter.cell = cell;
    isTaken[IndexOf(cell)] = true;
}

Fighter* Combat::NearestFoe(const Fighter& fighter)
{
    const auto nearest =
        Nearest(fighters, [&](const Fighter& other)
                { return other.camp != fighter.camp && other.IsUp() ? StepsBetween(fighter.cell, other.cell) : -1; });
    return nearest == fighters.end() ? nullptr : &*nearest;
}

int32_t Combat::BlowTime(const Fighter& fighter) const
{
    // With a lord it is 800 ms, without one 1400; a haste of 25 makes 640 of the 800. What counts
    // is whose the army is, not whether he is there to command.
    const int32_t pause = LordOf(fighter) != 0 ? 200 : 800; // who serves no lord is slower
    return fighter.Hastened(Fighter::swing + pause);
}

bool Combat::IsReady(const Fighter& fighter) const { return clock >= fighter.struckAt + BlowTime(fighter); }

int64_t Combat::CommanderOf(const Fighter& fighter) const
{
    const Army& army = battle.armies[fighter.army];
    const bool isPresent = !isOverslept && watchers.contains(army.lord) && realm.Find(army.lord)->IsOnline();
    return isPresent && !army.isDouble ? army.lord : 0;
}

int32_t Combat::HeadsOf(int32_t camp) const
{
    int32_t heads = 0;
    for (const Fighter& fighter : fighters)
        if (fighter.camp == camp && fighter.IsUp()) heads += fighter.Heads();
    return heads;
}

// ---- What fighters do

void Combat::Step(Fighter& fighter, int32_t direction, int64_t askedBy)
{
    // Must come before Place, which overwrites the cell: the old one would stay taken for good.
    // Whether the new cell is free is for the caller to check.
    isTaken[IndexOf(fighter.cell)] = false;
    Place(fighter, StepFrom(fighter.cell, direction));
    fighter.direction = direction;
    fighter.steppedAt = clock;
    Tell(Stride(fighter), askedBy);
}

int32_t Combat::Wound(Fighter& by, Fighter& foe, int32_t percent)
{
    // A roll of 100 with a fortune of 100 makes luck 1. Morale 100 makes spirit 1, 70 makes it
    // 0.85, and 0 still leaves half.
    const double luck = Random::Range(90, 111) * by.fortune / 10'000.0, spirit = 0.5 + by.morale / 200.0;
    const double ground = 1 - std::min(ValueIn(foe.wards, by.type), 80) / 100.0;
    // A troop of 100 with attack 50 has a force of 2000 against another troop; a defence of 25
    // leaves 2000 * 100 / 125 = 1600, before luck, spirit and wards.
    const double force = ForceOf(by, foe) * luck * spirit * ground * percent / (100 + foe.defence);
    // A blow costs at least 1 hp and no more than is left, so the tally counts real losses. The
    // foe must still have hp, or the bounds of the clamp would be the wrong way round.
    const auto lost = static_cast<int32_t>(std::clamp<double>(force, 1, foe.hp));
    foe.hp -= lost;
    tallies[by.army].damage += lost;
    return lost;
}

void Combat::Later(int64_t milliseconds, std::function<void()> land)
{
    // The work keeps references to fighters, so the vector must not grow or shrink while something
    // is in the air. Things due at the same time land in the order in which they were added.
    inTheAir.emplace(clock + milliseconds, std::move(land));
}

void Combat::Hit(Fighter& by, Fighter& foe, int32_t percent, int64_t tag)
{
    if (!foe.IsUp()) return;
    Tell(Loss(foe, Wound(by, foe, percent), by.id, tag));
    if (foe.hp == 0) Fall(foe, by);
}

void Combat::Strike(Fighter& fighter, Fighter& foe)
{
    constexpr int32_t drawing = 400;
    fighter.direction = DirectionTo(fighter.cell, foe.cell);
    fighter.struckAt = clock;
    if (fighter.shot != 0)
    {
        Tell(Spell(fighter, fighter.shot, foe.cell, &foe, ++lastTag));
        // At five cells it lands after 400 + 500 = 900 ms. The tag is copied, since lastTag may
        // have moved on by then.
        return Later(drawing + flightOfACell * StepsBetween(fighter.cell, foe.cell),
                     [this, &fighter, &foe, tag = lastTag] { Hit(fighter, foe, 100, tag); });
    }
    const int32_t lost = Wound(fighter, foe, 100);
    Tell(M2C_AllCut{.entityId = fighter.id, .orientation = fighter.direction, .tag = ++lastTag});
    Tell(M2C_PingKangDamage{.attackerId = fighter.id,
                            .targetId = foe.id,
                            .dmgValue = static_cast<uint32_t>(lost),
                            .resultValue = static_cast<uint32_t>(foe.hp),
                            .soldier = static_cast<uint32_t>(foe.Heads())});
    if (foe.hp == 0) Fall(foe, fighter);
}

void Combat::StrikeAsOrdered(Fighter& fighter)
{
    if (!IsReady(fighter) || (fighter.ordered == 0 && fighter.kind != Fighter::Troop)) return;
    // The order is spent whether or not it can be carried out. If its foe is down or too far off,
    // the nearest one within reach is struck instead.
    Fighter* foe = Find(std::exchange(fighter.ordered, 0));
    if (foe && MayStrike(fighter, *foe)) return Strike(fighter, *foe);
    // A troop that stands where it was sent strikes back at a hero who reaches it only because it is so broad.
    const auto stepsTo = [&](const Fighter& other)
    {
        const int32_t steps = StepsBetween(fighter.cell, other.cell);
        const bool isFoe = other.camp != fighter.camp && other.IsUp();
        return isFoe && steps <= fighter.reach + std::max(fighter.girth, other.girth) ? steps : -1;
    };
    if (const auto nearest = Nearest(fighters, stepsTo); nearest != fighters.end()) Strike(fighter, *nearest);
}

void Combat::Cast(Fighter& fighter, Fighter::Skill& skill, MapCell aim, Fighter* target)
{
    constexpr int32_t conjuring = 700;
    const auto& row = RowOf<DB_MAGICDBAsset>(skill.info.skillId);
    const int32_t mode = row.N1_LAUNCH_MODE;
    if (mode == LaunchMode::Unaimed) aim = fighter.cell;
    if (aim != fighter.cell) fighter.direction = DirectionTo(fighter.cell, aim);
    // Three spells ordered at 10,000 with a blow time of 800 count as struck at 10,000, 10,800 and
    // 11,600, so the next blow waits until 12,400.
    fighter.struckAt = std::max(clock, fighter.struckAt + BlowTime(fighter)); // a lord may order several at once
    // Nothing here asks whether the mp suffice or the skill is ready, so the caller must. The cost
    // is paid before Spell is called, as the message shows what is left.
    fighter.mp -= skill.info.needMp;
    skill.readyAt = std::max(skill.readyAt, clock) + skill.info.skillcd; // who was let in early isn't faster for it
    M2C_UseMagicSkill spell = Spell(fighter, skill.info.skillId, aim, target, ++lastTag);
    spell.itemId = skill.book;
    Tell(spell);
    // Power is fixed now: 150 with a force of 120 gives 180 percent. An area spell takes whoever
    // stands there when it lands, while one for a picked unit reaches it wherever it has gone.
    // Both land even if the caster has fallen.
    Later(conjuring + flightOfACell * StepsBetween(fighter.cell, aim),
          [this, &fighter, heals = IsHealing(skill), isForOne = mode == LaunchMode::AtPickedUnit, aim, target,
           percent = row.N1_POWER * fighter.force / 100, tag = lastTag]
          {
              if (!isForOne)
                  Land(fighter, heals, aim, percent, tag);
              else if (target)
                  Hit(fighter, *target, percent, tag);
          });
}

/// On all around its aim, whoever was named.
void Combat::Land(Fighter& by, bool heals, MapCell aim, int32_t percent, int64_t tag)
{
    for (Fighter& other : fighters)
    {
        if (StepsBetween(other.cell, aim) > SkillForMany::spread || !other.IsUp() || heals != (other.camp == by.camp))
            continue;
        if (heals)
            Heal(other, other.kind == Fighter::Troop ? 0 : other.maxHp / SkillForMany::healedPart, 0);
        else
            Hit(by, other, percent, tag);
    }
}

void Combat::Heal(Fighter& fighter, int32_t hp, int32_t mp)
{
    // Meant for those who are up: hp given to the fallen would make them stand on a cell not
    // marked as taken. A gift is cut to what is missing, and one of nothing isn't told.
    hp = std::min(hp, fighter.maxHp - fighter.hp);
    mp = std::min(mp, fighter.maxMp - fighter.mp);
    fighter.hp += hp;
    fighter.mp += mp;
    if (hp > 0) Tell(M2C_UnitRecoverHp{.entityId = fighter.id, .varHp = hp, .hp = static_cast<uint32_t>(fighter.hp)});
    if (mp > 0) Tell(M2C_UnitRecoverMp{.entityId = fighter.id, .varMp = mp, .mp = static_cast<uint32_t>(fighter.mp)});
}

/// An army that loses its hero loses heart.
void Combat::Fall(Fighter& fighter, const Fighter& by)
{
    constexpr int32_t shock = 30, sinks = 2;
    isTaken[IndexOf(fighter.cell)] = false;
    ++tallies[by.army].kills;
    ++tallies[fighter.army].deaths;
    for (const auto& [lord, watcher] : watchers) TellDeath(*realm.Find(lord), fighter);
    if (fighter.kind != Fighter::Hero) return;
    if (battle.reviveSeconds > 0) fighter.risesAt = clock + int64_t{1000} * battle.reviveSeconds;
    for (Fighter& other : fighters)
    {
        // The hero himself is passed over, his hp being 0. A morale of 100 drops to 70, which
        // takes 15 percent off the army's blows.
        if (other.army != fighter.army || !other.IsUp()) continue;
        other.morale = std::max(other.morale - shock, 0);
        Tell(W2C_InformHeroMoraleEffect{.entityId = other.id, .state = sinks, .morale = other.morale});
    }
}

void Combat::Rise(Fighter& fighter)
{
    // Cleared, or Tick would raise him again and again. Hp and cell must be set before Announce,
    // which shows both.
    fighter.risesAt = 0;
    fighter.hp = fighter.maxHp;
    fighter.mp = fighter.maxMp;
    Place(fighter, FreeCellNear(fighter.home));
    for (const auto& [lord, watcher] : watchers) Announce(fighter, *realm.Find(lord));
}

void Combat::Withdraw(size_t army)
{
    std::vector<const Fighter*> gone;
    for (Fighter& fighter : fighters)
    {
        if (fighter.army != army) continue;
        if (fighter.IsUp())
        {
            isTaken[IndexOf(fighter.cell)] = false;
            gone.push_back(&fighter);
        }
        // The fallen flee too and lose their return, or Judge would still count on them.
        fighter.hasFled = true;
        fighter.risesAt = 0;
    }
    // Judged before anyone is told: if this ends the battle, even in a draw, the flight isn't
    // shown.
    Judge();
    if (winner) return;
    for (const Fighter* fighter : gone)
        for (const auto& [lord, watcher] : watchers) TellFlight(*realm.Find(lord), *fighter);
}

// ---- Time

void Combat::RunUntil(int64_t milliseconds)
{
    constexpr int64_t longestPause = 5000;
    // Until the start the clock just follows the time and nothing ticks. With a start at 100,000,
    // a first call at 100,250 makes two ticks and leaves 50 ms for the next call.
    clock = std::max(clock, std::min(milliseconds, battle.start * 1000));
    // After a gap of more than five seconds, Lead has all the armies for the ticks to be made up.
    // It is reset afterwards because CommanderOf is also asked between runs, as by Occupy.
    isOverslept = milliseconds - clock > longestPause;
    while (!winner && clock + tickTime <= milliseconds) Tick();
    isOverslept = false;

    const std::pair heads{HeadsOf(1), HeadsOf(2)};
    if (std::exchange(toldHeads, heads) == heads || !battle.flags.empty()) return;
    for (const auto& [lord, watcher] : watchers)
        realm.Find(lord)->Tell(
            W2C_InformChangeBattaleData{.ownNum = HeadsOf(watcher.camp), .otnNum = HeadsOf(3 - watcher.camp)});
}

void Combat::Tick()
{
    clock += tickTime;
    while (!inTheAir.empty() && inTheAir.begin()->first <= clock) inTheAir.extract(inTheAir.begin()).mapped()();
    const bool isTurned = Random::Range(0, 2) == 0; // who always stepped first would always be struck first
    for (size_t turn = 0; turn < fighters.size(); ++turn)
    {
        Fighter& fighter = fighters[isTurned ? fighters.size() - 1 - turn : turn];
        if (fighter.risesAt != 0 && fighter.risesAt <= clock) Rise(fighter);
        if (fighter.IsUp()) CommanderOf(fighter) == 0 ? Lead(fighter) : StrikeAsOrdered(fighter);
    }
    if (clock % 1000 < tickTime) CountPoints();
    Judge();
}

void Combat::Judge()
{
    constexpr int32_t pointsToWin = 1200;
    const auto fightsOn = [this](int32_t camp)
    {
        return std::ranges::any_of(fighters, [camp](const Fighter& each)
                                   { return each.camp == camp && (each.IsUp() || each.risesAt != 0); });
    };
    // Who waits to rise still counts as fighting. A winner of 0 is a draw, while an empty one
    // means that the battle goes on. When time runs out the points decide, so without flags that
    // is a draw.
    if (!fightsOn(1) || !fightsOn(2))
        winner = fightsOn(1) ? 1 : fightsOn(2) ? 2 : 0;
    else if (clock >= (battle.start + battle.seconds) * 1000 || std::ranges::max(points) >= pointsToWin)
        winner = points[1] == points[2] ? 0 : points[1] > points[2] ? 1 : 2;
}

// ---- Telling

void Combat::Tell(MessageRef message, int64_t exceptLord)
{
    for (const auto& [lord, watcher] : watchers)
        if (lord != exceptLord) realm.Find(lord)->Tell(message);
}

/// What was on its way when the line broke is lost too, so he is told of all who have moved or are hurt.
void Combat::CatchUp(Player& lord)
{
    Watcher& watcher = watchers.at(lord.id);
    for (const Fighter& fighter : fighters)
    {
        if (fighter.hasFled)
        {
            TellFlight(lord, fighter);
            continue;
        }
        // Negative when the fighter has more hp than when the line was cut. One who has gained but
        // is still hurt is told as a loss of 0, which carries his present hp.
        const int32_t lost = watcher.hpWhenCut[fighter.id] - fighter.hp;
        if (lost < 0 && fighter.kind == Fighter::Hero) Announce(fighter, lord); // he has risen
        if (fighter.IsUp() && fighter.steppedAt != 0) lord.Tell(Stride(fighter));
        if (fighter.hp < fighter.maxHp) lord.Tell(Loss(fighter, std::max(lost, 0)));
        if (fighter.hp == 0) TellDeath(lord, fighter);
    }
    toldHeads = {};
    TellFlags();
}
} // namespace Server
