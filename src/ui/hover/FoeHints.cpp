/*
 * Writes the two texts shown before a fight: who the enemies are and what a victory brings. Both
 * collect one string per entry and let Listed join them inside a translated sentence.
 */
#include "config/tables/UnitTables.h"
#include "ui/hover/HintText.h"

#include <fmt/format.h>

using HintText::ItemRow, HintText::Say;
using ZCommonFunction::Listed;

std::string HintText::Enemies(const std::vector<Params>& troops)
{
    // Works on copies, in order of first appearance: 7 with 10, 9 with 5 and 7 with 20 become 7
    // with 30 and 9 with 5.
    std::vector<Params> kinds;
    for (const Params& troop : troops)
        if (const auto kind = std::ranges::find(kinds, troop.param_0, &Params::param_0); kind != kinds.end())
            kind->param_1 += troop.param_1;
        else
            kinds.push_back(troop);
    std::vector<std::string> all;
    // The binding needs Params to have exactly two members.
    for (const auto [soldier, num] : kinds)
        all.push_back(fmt::format("{} ×{}", Say(DB_MONSTERDBAsset::Instance().GetProperty(soldier).S16_NAME), num));
    return Say("敌军：{0}", Listed(all));
}

std::string HintText::Spoils(const std::vector<res_awards_Data>& awards, const std::vector<int>& experience)
{
    std::vector<std::string> all;
    for (const int exp : experience) all.push_back(Say("英雄经验{0}", exp));
    // From 2 to 5 at 30 percent reads ×2-5 (30%); equal amounts drop the range, and 100 or more
    // drops the chance.
    for (const res_awards_Data& award : awards)
        all.push_back(Say(ItemRow(award.id).S16_NAME) + fmt::format(" ×{}", award.num1) +
                      (award.num2 > award.num1 ? fmt::format("-{}", award.num2) : "") +
                      (award.appear < 100 ? fmt::format(" ({}%)", award.appear) : ""));
    return Say("奖励：{0}", Listed(all));
}

std::string HintText::Spoils(const Amounts& awards, std::vector<std::string> more)
{
    for (const auto [item, num] : awards) more.push_back(fmt::format("{} ×{}", Say(ItemRow(item).S16_NAME), num));
    return Say("奖励：{0}", Listed(more));
}
