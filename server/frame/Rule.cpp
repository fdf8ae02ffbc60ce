#include "server/frame/Rule.h"

#include <algorithm>

namespace Server
{
namespace
{
std::vector<Rule>& Listed()
{
    static std::vector<Rule> rules;
    return rules;
}
} // namespace

Rules::Rules(std::initializer_list<Rule> rules)
{
    for (const Rule& rule : rules)
        Listed().insert(std::ranges::upper_bound(Listed(), rule.order, {}, &Rule::order), rule);
}

std::span<const Rule> AllRules() { return Listed(); }

void Raise(Keeper& to, const std::type_info& type, const void* event)
{
    for (const Rule& rule : AllRules())
        if (rule.event && *rule.event == type && rule.IsFor(to)) rule.handle(to, event);
}
} // namespace Server
