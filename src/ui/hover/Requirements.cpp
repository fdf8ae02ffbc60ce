/*
 * Lists what a building level, a study or a drill asks for, and turns the list into tooltip lines
 * or a refusal. The Of functions begin with the conditions that unlock the work and then add its
 * price; the order of the entries is the order on screen and decides which refusal is read first.
 * What the player holds is read while the list is built, so a list is a snapshot and must be built
 * anew after a change.
 */
#include "ui/hover/Requirements.h"

#include "common/CodeNames.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/UnionTables.h"
#include "config/tables/UnitTables.h"
#include "records/online/CityManage.h"
#include "records/online/UnionHalls.h"
#include "save/Holdings.h"
#include "save/HotManage.h"
#include "ui/hover/HintText.h"

#include <algorithm>

using HintText::Say;

namespace
{
constexpr const char* piecesToGive = "开工后还要捐矿石：{0}块"; // by the union's members, before a level is there

/// "3/5" when there is too little.
std::string Count(int64_t held, int64_t wanted)
{
    // A surplus is not shown: 3 held of 5 gives "3/5", and 7 held of 5 gives "5".
    return held < wanted ? fmt::format("{}/{}", held, wanted) : std::to_string(wanted);
}
} // namespace

std::string Requirements::Refusal() const
{
    // Entries that lack but have no refusal are passed over, so an empty result does not prove
    // that everything is met.
    const auto lack =
        std::ranges::find_if(*this, [](const Requirement& one) { return !one.isMet && !one.refusal.empty(); });
    return lack == end() ? "" : lack->refusal;
}

std::string Requirements::Lines() const
{
    HintText::Lines lines;
    for (const Requirement& one : *this) lines.Add(one.isMet ? one.text : HintText::In("ff8a70", one.text));
    return lines;
}

Requirements Requirements::ToUnlock(const std::vector<Params>& buildings, const std::vector<Params>& technologies)
{
    Requirements wanted;
    // Here level is what the player has and lv what is asked. With 2 and 4 the line ends in
    // "Lv2/4" and the refusal tells him to reach 4 first.
    const auto add = [&](const char* key, const std::string& name, int32_t level, int32_t lv)
    {
        wanted.push_back(
            {Say(key, Say(name), Count(level, lv)), level >= lv, Say("{0}等级不够。先升到{1}级。", Say(name), lv)});
    };
    for (const auto [id, lv] : buildings) // one that he hasn't got at all is no obstacle
    {
        const auto own = CityManage::Instance().GetSceneBuilding(id);
        // Without the building, lv stands in for his own level, which makes the entry met and
        // prints lv alone.
        add("需要建筑：{0} Lv{1}", BuildingDataAsset::Instance().GetProperty(id).name, own ? own->level : lv, lv);
    }
    for (const auto [id, lv] : technologies)
        if (const TechnologyProperty* row = TechnologyAsset::Instance().GetTech(id, lv))
            add("需要科技：{0} Lv{1}", row->name, CityManage::Instance().GetTechnology(id)->level, lv);
    return wanted;
}

void Requirements::AddPrice(int32_t gold, const char* refusal, const Amounts& goods)
{
    // Only these three goods have a refusal of their own. For others it stays empty, so Refusal
    // skips them even when they are short, though Lines still marks them.
    static const std::map<int32_t, const char*> refused = {
        {10007, "石料不足。"}, {10019, "粘土不足。"}, {10022, "木材不足。"}};
    // A price of 0 adds no line. The refusal is put together even if the gold suffices, including
    // the search for its origin.
    if (const int64_t held = HotManage::Instance().GoldLeft(0); gold > 0)
        push_back({Say("需要金币：{0}", Count(held, gold)), held >= gold, HintText::Shortage(Say(refusal), GoldItem)});
    for (const auto [id, num] : goods)
    {
        const int64_t held = Holdings::Free(id);
        push_back({Say("需要资源：{0} {1}", Say(itemAsset::Instance().GetProperty(id).name), Count(held, num)),
                   held >= num, refused.contains(id) ? HintText::Shortage(Say(refused.at(id)), id) : ""});
    }
}

Requirements Requirements::Of(const BuildingLvProperty& next, int32_t ingots)
{
    const UserData& lord = CityManage::Instance().mUserData;
    Requirements wanted = ToUnlock(next.need_build, {});
    // Put in front, so that a missing era is the first line and the first refusal, ahead of the
    // buildings.
    wanted.insert(wanted.begin(),
                  Requirement{Say("需要时代：{0}", ZCommonFunction::GetEraName(next.era)), lord.eraId >= next.era,
                              Say("当前时代不够") + " " + HintText::WayTo(next.era)});
    // Without a second value isMet stays true, so the ingots are shown but never marked or refused
    // here.
    if (ingots > 0) wanted.push_back({Say("需要元宝：{0}", ingots)});
    // Ingots replace the gold alone; the goods are still asked for.
    wanted.AddPrice(ingots > 0 ? 0 : next.gold, "金币不足", next.need_res);
    if (next.need_people > 0)
        wanted.push_back({Say("需要人口：{0}", Count(lord.idlePeople(), next.need_people)),
                          lord.idlePeople() >= next.need_people,
                          HintText::Shortage(Say("空闲人口不足。"), WorkerItem)});
    return wanted;
}

Requirements Requirements::Of(const TechnologyProperty& study)
{
    Requirements wanted = ToUnlock(study.need_build, study.need_technology);
    wanted.AddPrice(study.gold, "金币不足。", study.need_res);
    return wanted;
}

Requirements Requirements::Of(const Soldier_DrillProperty& drill)
{
    Requirements wanted = ToUnlock(drill.need_build, drill.need_technology);
    wanted.AddPrice(drill.gold, "金币不足", drill.need_res);
    return wanted;
}

// ---- The union's

void Requirements::Add(const char* text, int64_t held, int64_t wanted)
{
    // No refusal is set, so a shortage shows in the tooltip but never comes out of Refusal.
    push_back({Say(text, Count(held, wanted)), held >= wanted});
}

void Requirements::AddUnionHalls(const std::vector<Params>& halls)
{
    for (const auto [type, lv] : halls)
        if (const auto* row = Union_BuildinsAsset::Instance().Getpro(type, lv))
        {
            const ZModel::UnionBuildData* own = UnionHall(type);
            // A hall that the union hasn't got counts as met, like a missing building in ToUnlock.
            const int32_t level = own ? own->buildLv : lv;
            push_back({Say("需要建筑：{0} Lv{1}", Say(row->name), Count(level, lv)), level >= lv});
        }
}

Requirements Requirements::Of(const Union_BuildinsProperty& next)
{
    constexpr int32_t council = 1; // the others follow it
    const auto& own = CityManage::Instance().mUnion;
    Requirements wanted;
    // Without a union the wanted value is compared with itself, so nothing is marked as lacking;
    // the ore below is handled the same way.
    if (next.type == council) wanted.Add("需要公会等级： Lv{0}", own ? own->lv : next.needvalue, next.needvalue);
    wanted.AddUnionHalls(next.need_build);
    wanted.Add("需要资源：矿石 {0}", own ? own->gold : next.gold, next.gold);
    // For information only: it counts as met, as the pieces are given after the work has begun.
    wanted.push_back({Say(piecesToGive, next.exp)});
    return wanted;
}

Requirements Requirements::Of(const uniontechnologyProperty& next)
{
    const auto& own = CityManage::Instance().mUnion;
    Requirements wanted;
    wanted.AddUnionHalls(next.need_build);
    wanted.Add("需要资源：矿石 {0}", own ? own->gold : next.ore, next.ore);
    wanted.push_back({Say(piecesToGive, next.exp)});
    return wanted;
}

Requirements Requirements::ToLearn(const uniontechnologyProperty& next, int32_t known)
{
    const auto& own = CityManage::Instance().mUnion;
    Requirements wanted;
    // If the member knows level 2 and next is level 3, this reads "2/3" and is not met.
    wanted.push_back({Say("需要科技：{0} Lv{1}", Say(next.name), Count(known, next.lv)), known >= next.lv});
    wanted.Add("需要公会币：{0}", own ? own->ownMoney : next.gold, next.gold);
    return wanted;
}
