/*
 * Keeps count of the attacks a lord has suffered today and of who may still be struck back for
 * one.
 */
#include "server/rules/world/Mercy.h"

namespace Server
{
namespace
{
/// That he has suffered.
struct Attacks
{
    int32_t today = 0;
    std::vector<int64_t> unanswered; // by whom

    MEMBERS(today, unanswered)
};
void BeginDay(Player& lord, const NewDay&) { lord.Get<Attacks>().today = 0; }

const Rules kRules = {BeginDay};
} // namespace

void Attack(Player& by, Player& lord)
{
    constexpr int32_t leastLevel = 10, mostADay = 3;
    // Striking back uses up the entry and skips both the checks and the count.
    if (lord.IsComputer() || std::erase(by.Get<Attacks>().unanswered, lord.id) > 0) return;
    auto& [today, unanswered] = lord.Get<Attacks>();
    Require(lord.profile->lv >= leastLevel, "10级以下的城主受到保护。");
    Require(2 * lord.profile->lv >= by.profile->lv, "他的等级不到你的一半，受到保护。");
    Require(++today <= mostADay, "他今天已被攻击三次，明天再来。");
    // One entry for an attacker, however often he came, earns one blow in return.
    if (std::ranges::count(unanswered, by.id) == 0) unanswered.push_back(by.id);
}
} // namespace Server
