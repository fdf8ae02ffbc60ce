/*
 * Collects the rules that static Rules objects list, and finds those an event concerns. Raise
 * hands the event to each of them through EachRule.
 */
#include "server/frame/Rule.h"

#include <algorithm>
#include <map>
#include <typeindex>

namespace Server
{
namespace
{
std::vector<Rule>& Listed()
{
    // Made on first use, as other files' Rules objects may be constructed before this file's own
    // statics.
    static std::vector<Rule> rules;
    return rules;
}
} // namespace

Rules::Rules(std::initializer_list<Rule> rules)
{
    // Rules of equal order stay as they were listed; a -1 goes before every 0.
    for (const Rule& rule : rules)
        Listed().insert(std::ranges::upper_bound(Listed(), rule.order, {}, &Rule::order), rule);
}

std::span<const Rule> AllRules() { return Listed(); }

void EachRule(Keeper& to, const std::type_info& event, const std::function<void(const Rule&)>& visit)
{
    static const auto byEvent = [] // some events are raised to thousands of players
    {
        // It points into the vector, so no rule may be listed after the first event. Equal keys
        // keep their insertion order, and with it the rules' order.
        std::multimap<std::type_index, const Rule*> all;
        for (const Rule& rule : AllRules())
            if (rule.event) all.emplace(*rule.event, &rule);
        return all;
    }();
    const auto [first, last] = byEvent.equal_range(event);
    for (const auto& [kind, rule] : std::ranges::subrange(first, last))
        if (rule->IsFor(to)) visit(*rule);
}

void Raise(Keeper& to, const std::type_info& type, const void* event)
{
    EachRule(to, type, [&](const Rule& rule) { rule.handle(to, event); });
}
} // namespace Server
