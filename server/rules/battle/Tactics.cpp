/*
 * Picks the one thing that a ready fighter does next whenever Lead is called. It weighs a flag
 * against the nearest foe, then tries in turn to heal, to cast at the foe, to strike and to walk.
 * Walking is a breadth-first search over the free cells, of which only the first step is taken, so
 * the way is found anew as others move.
 */
#include "battle/units/skills/SkillData.h"
#include "server/rules/battle/Combat.h"

#include <deque>

// How the referee leads a fighter: at the nearest foe, or to a flag while no foe is near.

namespace Server
{
namespace
{
constexpr int32_t guardedCells = 5, captureTime = 8000;

Fighter::Skill* SkillAgainst(Fighter& fighter, const Fighter& foe, int64_t now)
{
    for (Fighter::Skill& skill : fighter.skills)
        if (skill.readyAt <= now && skill.info.needMp <= fighter.mp && !IsHealing(skill) &&
            StepsBetween(fighter.cell, foe.cell) <= skill.info.maxDis)
            return &skill;
    return nullptr;
}

/// Once somebody around the fighter would get all that it gives.
Fighter::Skill* SkillForFriends(const Combat& combat, Fighter& fighter)
{
    const auto isInNeed = [&](const Fighter& one)
    {
        // The fighter himself is among them, so he may heal for his own sake alone.
        return one.camp == fighter.camp && one.IsUp() && one.kind != Fighter::Troop &&
               StepsBetween(fighter.cell, one.cell) <= SkillForMany::spread &&
               one.maxHp - one.hp >= one.maxHp / SkillForMany::healedPart;
    };
    const auto skill = std::ranges::find_if(
        fighter.skills, [&](const Fighter::Skill& each)
        { return IsHealing(each) && each.readyAt <= combat.clock && each.info.needMp <= fighter.mp; });
    return skill != fighter.skills.end() && std::ranges::any_of(combat.fighters, isInNeed) ? &*skill : nullptr;
}

/// The nearest that his camp doesn't hold.
std::optional<size_t> FlagFor(const Combat& combat, const Fighter& fighter)
{
    std::optional<size_t> best;
    const auto steps = [&](size_t flag) { return StepsBetween(fighter.cell, combat.battle.flags[flag]); };
    // Of flags equally near the first in the list wins, as only a nearer one replaces it.
    for (size_t flag = 0; flag < combat.battle.flags.size(); ++flag)
        if (combat.flagHolders[flag] != fighter.camp && (!best || steps(flag) < steps(*best))) best = flag;
    return best;
}
} // namespace

void Combat::Lead(Fighter& fighter)
{
    if (!IsReady(fighter) || clock < battle.start * 1000 + fighter.hesitation) return;
    const bool hasArrived = clock >= fighter.steppedAt + fighter.stepTime;
    Fighter* foe = NearestFoe(fighter);
    const int32_t distance = foe ? StepsBetween(fighter.cell, foe->cell) : INT32_MAX;
    // Without a foe the distance is INT32_MAX, so a flag is sought. A foe 5 cells away keeps him
    // from the flags, one 6 away doesn't.
    const std::optional<size_t> flag = distance > guardedCells ? FlagFor(*this, fighter) : std::nullopt;
    if (flag && StepsBetween(fighter.cell, battle.flags[*flag]) <= 1)
    {
        // The wait runs from the later of the two times: with steppedAt 2000 and struckAt 5000,
        // the flag can be taken from 13000 on.
        if (clock >= std::max(fighter.steppedAt, fighter.struckAt) + captureTime) TakeFlag(fighter, *flag);
    }
    else if (flag && hasArrived)
        Approach(fighter, battle.flags[*flag], 1);
    else if (flag || !foe)
        return;
    else if (Fighter::Skill* remedy = SkillForFriends(*this, fighter))
        Cast(fighter, *remedy, fighter.cell, nullptr);
    else if (Fighter::Skill* skill = SkillAgainst(fighter, *foe, clock))
        Cast(fighter, *skill, foe->cell, foe);
    else if (WayTo(fighter, *foe) == 0)
        Strike(fighter, *foe);
    else if (hasArrived)
        Approach(fighter, foe->cell, fighter.reach + foe->girth);
}

/// One step on a shortest way to within so many cells of the goal. Who finds none waits for the time of a step.
void Combat::Approach(Fighter& fighter, MapCell goal, int32_t within)
{
    struct Reached
    {
        MapCell cell;
        int32_t firstStep;
    };
    std::vector<bool> isSeen(isTaken.size());
    for (std::deque<Reached> open{{fighter.cell, -1}}; !open.empty(); open.pop_front())
    {
        const Reached from = open.front();
        const int32_t straight = DirectionTo(from.cell, goal);
        // Straight on comes first, then ever wider turns to both sides. With straight at 7 the
        // order is 7, 0, 6, 1, 5, 2, 4, 3.
        for (const int32_t turn : {0, 1, 7, 2, 6, 3, 5, 4})
        {
            const int32_t direction = (straight + turn) % 8;
            const Reached next{StepFrom(from.cell, direction), from.firstStep < 0 ? direction : from.firstStep};
            if (!IsFree(next.cell) || isSeen[IndexOf(next.cell)]) continue;
            // Only cells around are tested, not the one he starts from, so the caller has to see
            // first that he isn't near enough yet.
            if (StepsBetween(next.cell, goal) <= within) return Step(fighter, next.firstStep);
            isSeen[IndexOf(next.cell)] = true;
            open.push_back(next);
        }
    }
    // Lead then takes him for still walking until stepTime has passed, which keeps this search
    // from running at every call.
    fighter.steppedAt = clock;
}
} // namespace Server
