#include "server/rules/world/Mercy.h"

#include "server/rules/heroes/Heroes.h"

namespace Server
{
namespace
{
struct Wrong
{
    int32_t harm = 0, percent = 0; // less than 0: an answer
    int64_t lord = 0, time = 0;
    MEMBERS(harm, percent, lord, time)
};
struct Suffered
{
    std::map<int32_t, int32_t> percent; // by Harm
    bool wasHere = true;                // today
    std::vector<Wrong> wrongs;          // that he has suffered, and his answers

    MEMBERS(percent, wasHere, wrongs)
};
void NoteVisit(Player& lord, const LoggedIn&) { lord.Get<Suffered>().wasHere = true; }

/// Days on which he is away count together, or little would be left to come back to.
void EndDay(Player& lord, const NewDay&)
{
    if (std::exchange(lord.Get<Suffered>().wasHere, lord.IsOnline())) Raise(lord, Recovered{});
}
void Forget(Player& lord, const Recovered&) { lord.Get<Suffered>().percent.clear(); }

/// Or he'd save up his revenge until the other is rich and out.
bool IsOld(const Wrong& wrong) { return Now() - wrong.time > kDay; }

struct Arrival
{
    int64_t time = 0; // 0: long ago
    MEMBERS(time)
};
void NoteArrival(Player& lord, const Created&) { lord.Get<Arrival>().time = Now(); }
void SkipYouth(Player& lord, const Enriched&) { lord.Get<Arrival>().time = 0; }

/// His level, or that of his best hero: who begins his city anew keeps them, and would be let loose on beginners, or
/// couldn't be struck back.
int32_t MightOf(const Player& lord)
{
    int32_t level = lord.profile->lv;
    for (const ZModel::HeroData& hero : lord.Get<Heroes>().heroes) level = std::max(level, hero.lv);
    return level;
}

const Rules kRules = {NoteVisit, EndDay, Forget, NoteArrival, SkipYouth};
} // namespace

bool MayStrikeBack(const Player& by, const Player& lord, Harm harm, int64_t underWay)
{
    int64_t percent = 50; // half a wrong counts as one
    for (const Wrong& wrong : by.Get<Suffered>().wrongs)
        if (wrong.lord == lord.id && Harm{wrong.harm} == harm && !IsOld(wrong)) percent += wrong.percent;
    return percent / 100 > underWay;
}

bool HasSuffered(const Player& lord, const Player& from)
{
    return std::ranges::any_of(lord.Get<Suffered>().wrongs,
                               [&](const Wrong& wrong) { return wrong.lord == from.id && !IsOld(wrong); });
}

bool IsSpared(const Player& by, const Player& lord, Harm harm, int64_t underWay)
{
    constexpr int64_t most = 3;
    const int32_t percent = ValueIn(lord.Get<Suffered>().percent, static_cast<int32_t>(harm));
    return !lord.IsComputer() && !MayStrikeBack(by, lord, harm, underWay) && (percent + 50) / 100 + underWay >= most;
}

void RequireFair(const Player& by, const Player& lord, Harm harm, int64_t underWay)
{
    constexpr int32_t leastLevel = 10;
    if (lord.IsComputer() || MayStrikeBack(by, lord, harm, underWay)) return;
    Require(!HasJustCome(by), kTooNewForWar); // lords are made up to fall for merit
    Require(!HasJustCome(lord), "他的城建立还不到两天，受到保护。");
    Require(lord.profile->lv >= leastLevel, "10级以下的城主受到保护。");
    // Or who stays a beginner could rob everybody for good, and nobody could strike back.
    Require(by.profile->lv >= leastLevel, "10级以下的城主受到保护，也不能侵扰别的玩家。");
    Require(2 * MightOf(lord) >= MightOf(by), "他和他的英雄等级都不到你或你的英雄的一半，受到保护。");
    Require(2 * MightOf(by) >= MightOf(lord), "他的等级是你的两倍以上，不能向你还手，所以你也不能侵扰他。");
    Require(!IsSpared(by, lord, harm, underWay), kSpared);
}

bool HasJustCome(const Player& lord) { return Now() - lord.Get<Arrival>().time < kYouth; }

void Suffer(Player& by, Player& lord, Harm harm, int32_t percent)
{
    const bool isAnswer = MayStrikeBack(by, lord, harm);
    auto& wrongs = (isAnswer ? by : lord).Get<Suffered>().wrongs;
    std::erase_if(wrongs, IsOld);
    wrongs.push_back({static_cast<int32_t>(harm), isAnswer ? -percent : percent, (isAnswer ? lord : by).id, Now()});
    lord.Get<Suffered>().percent[static_cast<int32_t>(harm)] += percent;
}
} // namespace Server
