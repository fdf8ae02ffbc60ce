/*
 * Sums up what technologies add to a figure. Studies::Of goes through the table of studies, asks
 * `levelOf` for the level of each that fits the gain and kind, and adds the amount from that
 * level's row in the config. As the levels come from the caller, the same sum serves others than
 * the player.
 */
#include "common/Studies.h"

#include "config/tables/UnitTables.h"
#include "records/online/CityManage.h"

#include <set>

namespace
{
struct Study
{
    int32_t skillId;
    Studies::Gain gain;
    std::set<int32_t> kinds{}; // none: the gain has no kinds
};

/// A new technology needs a line here, and no more if its gain is there already.
const std::vector<Study>& AllStudies()
{
    using enum Studies::Gain;
    constexpr int32_t wheat = 10001, soya = 10005, millet = 10006, rice = 10017;
    constexpr int32_t stone = 10007, wood = 10022, clay = 10019;
    enum Drill : int32_t
    {
        Foot = 1,
        Bows,
        Horse,
        Chariots,
        Engines
    };
    // The kinds are compared with the caller's `kind`: item numbers for Goods, the drill's type
    // for Attack.
    static const std::vector<Study> all = {
        {1, Goods, {wheat, soya, millet, rice}},
        {2, Goods, {stone}},
        {3, Goods, {wood}},
        {4, Goods, {clay}},
        {5, Attack, {Foot}},
        {6, Attack, {Bows}},
        {7, Attack, {Horse}},
        {8, Attack, {Chariots}},
        {9, Attack, {Engines}},
        {26, Reputation},
        {27, TempleYield},
        {28, TempleThrift},
        {29, TempleRange},
        {30, Troops},
        {31, Experience},
    };
    return all;
}
} // namespace

int32_t Studies::OwnLevel(int32_t skillId)
{
    const auto known = CityManage::Instance().GetTechnologyNull(skillId);
    // A technology that the player doesn't have counts as level 0, which adds nothing.
    return known ? known->level : 0;
}

float Studies::Of(Gain gain, int32_t kind, const LevelOf& levelOf)
{
    float sum = 0;
    for (const Study& study : AllStudies())
    {
        // A study without kinds fits whatever `kind` is passed.
        if (study.gain != gain || (!study.kinds.empty() && !study.kinds.contains(kind))) continue;
        const int32_t level = levelOf(study.skillId);
        // A level without a row in the config adds nothing either.
        const TechnologyProperty* row = level > 0 ? TechnologyAsset::Instance().GetTech(study.skillId, level) : nullptr;
        if (row) sum += row->get_item;
    }
    return sum;
}

int32_t Studies::AddedToAttack(int32_t attack, int32_t soldierId, const LevelOf& levelOf)
{
    const Soldier_DrillProperty* drill = Soldier_DrillAsset::Instance().GetPro(soldierId);
    // Only the addition, without the attack itself: 10 percent of 101 are 10.1, so 11.
    return drill ? Added(attack, Gain::Attack, drill->type, levelOf) : 0;
}
