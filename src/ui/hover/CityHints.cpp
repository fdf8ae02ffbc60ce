/*
 * Fills the labels of the tooltips for buildings, union, technologies, soldiers, talents and
 * places on the map. Each method looks up the table rows for what the pointer is over, builds the
 * texts and passes them to Write under the names of their labels. Where something can be raised a
 * level, the row of the next level is looked up as well; if there is none, a shorter card without
 * requirements is shown. The player's era, nation and buildings are read from CityManage.
 */
#include "common/CodeNames.h"
#include "common/ServerTime.h"
#include "common/Sprites.h"
#include "common/UnitStats.h"
#include "config/DataManager.h"
#include "config/tables/BuildingTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/UnionTables.h"
#include "config/tables/UnitTables.h"
#include "protocol/UnionTechnologyData.h"
#include "records/online/CityManage.h"
#include "records/tables/World.h"
#include "ui/blocks/Copies.h"
#include "ui/hover/HintText.h"
#include "ui/hover/Requirements.h"
#include "ui/hover/UIBuildHintInfo.h"

#include <fmt/format.h>

using HintText::In, HintText::ItemRow, HintText::Level, HintText::Lines, HintText::Say;
using ZCommonFunction::GetEraName, ZCommonFunction::GetNationName, ZCommonFunction::GetSoldierTypeName,
    ZCommonFunction::GetTimeString;

namespace
{
std::string Green(const std::string& name) { return In("01F301", name); }
std::string Kind(std::string_view key) { return In("D1D5B3", Say("类型：{0}", Say(key))); }
// Step(3) gives Lv3→Lv4.
std::string Step(int32_t lv) { return fmt::format("Lv{}→Lv{}", lv, lv + 1); }
const BuildingDataProperty& BuildingRow(int32_t id) { return BuildingDataAsset::Instance().GetProperty(id); }

/// The tooltip of whatever is built, studied or trained; the names by their keys.
UIBuildHintInfo::Labels Card(const std::string& name, std::string_view kind, const std::string& level,
                             std::string needs, std::string about)
{
    // Only `name` and `kind` go through Say here; `level`, `needs` and `about` must come ready to
    // show.
    return {{"F_NameText", Green(Say(name))},
            {"F_TypeText", Kind(kind)},
            {"F_LvText", In("D1D5B3", level)},
            {"F_NeedText", std::move(needs)},
            {"F_DescText", std::move(about)}};
}

/// How many of that kind the player has. Those of level 0 are only planned.
int32_t BuildNumble(const BuildingDataProperty& kind)
{
    int32_t count = 0;
    // The whole condition is added as 0 or 1. It compares build_type, so buildings with different
    // ids but one type count together.
    for (const auto& own : CityManage::Instance().buildingEntitys)
        count += own->level > 0 && BuildingRow(own->buildId).build_type == kind.build_type;
    return count;
}

// Lists what the next level requires, then how many buildings of the type are allowed, then the
// building time. A kind with an empty build_num gets no line about its number.
Lines NeedsOf(const BuildingDataProperty& kind, const BuildingLvProperty& next)
{
    constexpr int32_t noLimit = 100000, firstForSale = 31;
    const int32_t era = CityManage::Instance().mUserData.eraId, count = BuildNumble(kind);
    // The last step whose era has been reached wins, so build_num has to be sorted by era: with 2
    // from era 1, 4 from era 3 and 6 from era 5, era 4 allows 4. Before the first step the limit
    // is 0.
    int32_t limit = 0;
    for (const auto& step : kind.build_num)
        if (era >= step.era) limit = step.num;
    // In the last era more can be bought.
    const bool isBeyond =
        !kind.build_num.empty() && limit < noLimit && count >= limit && era >= kind.build_num.back().era;

    // Beyond the limit, add_price joins the requirements for types from firstForSale on, and
    // add_num raises the limit shown below: 6 buildings with a limit of 6 and an add_num of 1 read
    // 6/7.
    Lines lines{Requirements::Of(next, isBeyond && kind.build_type >= firstForSale ? kind.add_price : 0).Lines()};
    if (!kind.build_num.empty())
        lines.Add(limit >= noLimit ? Say("建筑数量：无限")
                                   : Say("建筑数量：{0}/{1}", count, limit + (isBeyond ? kind.add_num : 0)));
    if (next.build_time > 0) lines.Add(Say("建造时间：{0}", GetTimeString(int64_t{next.build_time}, 4)));
    return lines;
}

/// What comes within reach with that level of a hall, beside its own next one.
std::string OpenedBy(const BuildingLvProperty& next)
{
    // A requirement counts only if it names this building at exactly this level, so what a lower
    // level has already opened isn't announced again.
    const auto isWanted = [&](const std::vector<Params>& halls)
    {
        return std::ranges::any_of(halls, [&](const Params& hall)
                                   { return hall.param_0 == next.build_id && hall.param_1 == next.lv; });
    };
    std::string opened;
    for (const Soldier_DrillProperty& drill : Soldier_DrillAsset::Instance().ProList)
        if (drill.nation == CityManage::Instance().mUserData.nationId && isWanted(drill.need_build))
            opened += Say("学成相应的科技后，可以训练{0}。", Say(drill.name));
    // A technology row holds the needs for the step from its own level to the next. If a row of
    // level 3 needs this hall, level 4 comes within reach; rows at the top level lead nowhere and
    // are left out. Only the highest level found is named.
    int32_t study = 0;
    for (const TechnologyProperty& row : TechnologyAsset::Instance().ProList)
        if (isWanted(row.need_build) && row.lv < TechnologyAsset::Instance().MaxLvTech(row.skill_id))
            study = std::max(study, row.lv + 1);
    if (study > 0) opened += Say("科技可以研究到{0}级。", study);
    // One match is enough, as the text names the level but not the buildings.
    if (std::ranges::any_of(BuildingLvAsset::Instance().ProList,
                            [&](const BuildingLvProperty& other) { return isWanted(other.need_build); }))
        opened += Say("别的建筑可以升到{0}级。", next.lv);
    return opened;
}

// For child_type 0 the text tells what the next level brings and opens; other buildings get their
// general description and their range, which don't depend on the level.
std::string EffectOf(const BuildingDataProperty& kind, const BuildingLvProperty& next)
{
    // Indexed by kind.sever, where 0 and anything outside 1 to 3 take the empty text. The first
    // range uses only grid_count, the other two use environment as well.
    constexpr const char* ranges[] = {"", "服务范围{0}格。", "环境美化范围{0}格。美化环境值增加{1}。",
                                      "环境污染范围{0}格。污染环境值减少{1}。"};
    if (kind.child_type == 0)
        return next.describe.empty()
                   ? ""
                   : Say("升至{0}级，{1}", next.lv, Say(next.describe, next.get_item)) + OpenedBy(next);
    return Say(kind.decs) +
           Say(ranges[kind.sever >= 1 && kind.sever <= 3 ? kind.sever : 0], kind.grid_count, kind.environment);
}

// Null means that no further level exists; the callers then show the card for the top level.
const uniontechnologyProperty* NextOf(const uniontechnologyProperty& tech)
{
    return tech.lv < tech.maxlv ? uniontechnologyAsset::Instance().GetLvPro(tech.type, tech.stype, tech.lv + 1)
                                : nullptr;
}

// Serves the rows of both union tables, since it needs no more than their name and describe.
UIBuildHintInfo::Labels AtTheTop(const auto& row)
{
    return Card(row.name, row.name, Say("满级"), "", Say(row.describe));
}
} // namespace

// ---- Buildings

void UIBuildHintInfo::HoveringBuildins(int32_t buildId, int32_t lv)
{
    const BuildingDataProperty& kind = BuildingRow(buildId);
    // The levels are looked up by build_type, not by buildId. For lv 0 this finds level 1, and the
    // card reads Lv0→Lv1.
    const BuildingLvProperty* next = BuildingLvAsset::Instance().GetBuild(kind.build_type, lv + 1);
    // Without a next row a building above level 0 is at its top, while one at level 0 has no first
    // level to reach and just shows level 0.
    Write(next ? Card(kind.name, kind.name, Step(lv), NeedsOf(kind, *next), EffectOf(kind, *next))
               : Card(kind.name, kind.name, lv > 0 ? Say("满级") : Level(0), "", Say(kind.decs)));
}

// Shows how a building stands now and not what its next level needs. A building that is locked, or
// that the player doesn't have, appears with level 0 and no workers.
void UIBuildHintInfo::HoveringBuildinsInfo(int32_t buildId, bool isUnlocked)
{
    const BuildingDataProperty& kind = BuildingRow(buildId);
    const CityManage& city = CityManage::Instance();
    int32_t level = 0, workers = 0, era = 1;
    // Only looked up: to point at a building doesn't make the player have one.
    if (const auto own = isUnlocked ? city.GetSceneBuilding(buildId) : nullptr)
    {
        level = own->level;
        // While the building is being raised its endTime lies ahead and the comparison adds 1, so
        // the people for the coming level count too: at level 2 the sum covers levels 1 to 3. At
        // the top there is no such row, and the loop ends early.
        for (int32_t lv = 1; lv <= level + (own->endTime > ZCommonFunction::GetNetworkTime()); ++lv)
        {
            const BuildingLvProperty* step = BuildingLvAsset::Instance().GetBuild(buildId, lv);
            if (!step) break;
            workers += step->need_people;
        }
    }
    // Finds the era in which the player's nation gets this building. If no row lists it, era stays
    // 1; if several do, the last one counts. The result shows only for a locked building.
    for (const EraEvolutionDataProperty& row : EraEvolutionDataAsset::Instance().ProList)
        if (row.nation == city.mUserData.nationId && std::ranges::count(row.buildins, buildId)) era = row.index;
    const Lines state{Say("劳动人口：{0}", workers),
                      isUnlocked ? Say("目前状态：正常") : Say("目前状态：{0} 后解锁", GetEraName(era))};
    Write(Card(kind.name, kind.name, Level(level), state, Say(kind.decs)));
}

// ---- The union

void UIBuildHintInfo::HoveringUnionBuildins(int32_t id)
{
    constexpr int32_t topLevel = 10;
    const auto& table = Union_BuildinsAsset::Instance();
    const Union_BuildinsProperty& row = table.GetProperty(id);
    // Each row stands for one level of one type, so the next level is another row, found by type
    // and lv + 1. At topLevel the table isn't asked.
    const Union_BuildinsProperty* next = row.lv < topLevel ? table.Getpro(row.type, row.lv + 1) : nullptr;
    if (!next) return Write(AtTheTop(row));
    // The number of buildings isn't looked up here: 1/1 is written for each of them.
    const Lines needs{Requirements::Of(*next).Lines(), Say("建筑数量：{0}/{1}", 1, 1)};
    Write(Card(row.name, row.name, Step(row.lv), needs, Say(row.describe)));
}

void UIBuildHintInfo::HoveringUnionTechnology(int32_t id)
{
    const uniontechnologyProperty& row = uniontechnologyAsset::Instance().GetProperty(id);
    const uniontechnologyProperty* next = NextOf(row);
    if (!next) return Write(AtTheTop(row));
    // Name and level come from the current row, requirements and description from the next, so the
    // card tells what the step will bring.
    Write(Card(row.name, row.name, Step(row.lv), Requirements::Of(*next).Lines(), Say(next->describe)));
}

void UIBuildHintInfo::HoveringUnionTechnologyStudy(const ZModel::UnionTechnologyData& tech)
{
    // A table may begin with level 1.
    const auto& table = uniontechnologyAsset::Instance();
    const uniontechnologyProperty* row = table.GetLvPro(tech.state, tech.stype, tech.ownLv);
    // At ownLv 0 there may be no current row, and then level 1 is looked up directly and also
    // lends its name below. If neither row exists, empty labels are written.
    const uniontechnologyProperty* next = row ? NextOf(*row) : table.GetLvPro(tech.state, tech.stype, tech.ownLv + 1);
    if (!next) return Write(row ? AtTheTop(*row) : Labels());
    const std::string& name = (row ? row : next)->name;
    Write(Card(name, name, Step(tech.ownLv), Requirements::ToLearn(*next, tech.lv).Lines(), Say(next->describe)));
}

// ---- Technologies, soldiers and talents

void UIBuildHintInfo::HoveringTechnology(int32_t id, int32_t lv)
{
    const auto& table = TechnologyAsset::Instance();
    const TechnologyProperty& row = table.GetProperty(id);
    const std::string_view kind = DataManager::GetTechnologyTypeName(row.build_id);
    if (row.lv >= table.MaxLvTech(row.skill_id))
        return Write(Card(row.name, kind, Say("满级"), "", Say(row.describe, row.get_item)));
    // Unlike in the union's tables, the needs and the time of a step stand in the row it starts
    // from. From the next row comes only the number in the description.
    Lines needs{Requirements::Of(row).Lines()};
    if (row.upgrade_time >= 1)
        needs.Add(In("CCCC33", Say("升级时间：{0}", GetTimeString(int64_t{row.upgrade_time}, 4))));
    const TechnologyProperty* next = table.GetTech(row.skill_id, row.lv + 1);
    // `next` may still be null if the table has a gap below its top level; the current row's
    // number then stands in.
    const Lines effects{Say(row.describe, (next ? *next : row).get_item), Say("声望增加{0}。", row.reputation)};
    Write(Card(row.name, kind, Step(lv), needs, effects));
}

void UIBuildHintInfo::HoveringDrillSoldier(int32_t drillId)
{
    const Soldier_DrillProperty& row = Soldier_DrillAsset::Instance().GetProperty(drillId);
    Lines needs{Requirements::Of(row).Lines()};
    if (row.upgrade_time > 0) needs.Add(In("CCCC33", Say("训练时间：{0}秒", row.upgrade_time)));
    // get_item of a drill is the id of the soldier it yields, and that soldier's row knows the
    // type.
    const int32_t kind = DB_MONSTERDBAsset::Instance().GetProperty(row.get_item).N1_TYPE;
    Write(Card(row.name, GetSoldierTypeName(kind), Level(1), needs, Say(row.describe)));
}

void UIBuildHintInfo::HoveringSoldier(int32_t proId, bool isOther, int64_t heroId, int32_t num)
{
    const DB_MONSTERDBProperty& row = DB_MONSTERDBAsset::Instance().GetProperty(proId);
    // Not every soldier has to have a drill; without one the description stays empty.
    const Soldier_DrillProperty* drill = Soldier_DrillAsset::Instance().GetPro(proId);
    // Written without Card, as there is no level to show. A num of 0 or less leaves the number off
    // the name.
    Write({{"F_NameText", Green(Say(row.S16_NAME) + (num > 0 ? fmt::format(" {}", num) : ""))},
           {"F_TypeText", Kind(GetSoldierTypeName(row.N1_TYPE))},
           {"F_NeedText", UnitStats::GetUnitAtt(proId, isOther, heroId)},
           {"F_DescText", drill ? Say(drill->describe) : ""}});
}

void UIBuildHintInfo::HoveringMonster(int32_t proId)
{
    constexpr int32_t wild = 10;
    // The type shown is the one for `wild`, whatever N1_TYPE the monster's own row holds.
    Write({{"F_NameText", Say(DB_MONSTERDBAsset::Instance().GetProperty(proId).S16_NAME)},
           {"F_TypeText", In("DBDFBC", Say("类型：{0}", Say(GetSoldierTypeName(wild))))},
           {"F_NeedText", UnitStats::GetUnitAtt(proId, true, 0)}});
}

void UIBuildHintInfo::OnHoveringTalentHint(const Talent_DataProperty& talent)
{
    // The talent that has to be learnt first, or null if there is none; its line is then an empty
    // text.
    const auto* before = Talent_DataAsset::Instance().Beside(talent);
    Write({{"F_NameText", Say(talent.name)},
           {"F_PosText", Say(talent.describe, talent.val)},
           {"F_TerritoryText",
            Lines{Say("需要军衔：{0}", Say(Military_Rank_DataAsset::Instance().GetProperty(talent.official).name)),
                  before ? Say("要先学会{0}。", Say(before->name)) : ""}}});
}

// ---- The map

void UIBuildHintInfo::HoveringMiracle(const City_TradeProperty& city, int32_t nation)
{
    // Nation 0 means that nobody holds the city, so its name isn't looked up but given as neutral.
    // The heading for the goods appears only if there are some.
    Write({{"F_NameText", Green(Say(city.name))},
           {"F_TypeText", Kind(DataManager::GetCityTypeName(city.type))},
           {"F_NeedText", Lines{Say("国家：{0}", nation == 0 ? Say("中立") : GetNationName(nation)),
                                Say("坐标：{0},{1}", city.x, city.y), city.goods.empty() ? "" : Say("奇迹产出：")}}});
    SceneObject& icons = *Object().Find("F_ItemGameObject");
    icons.SetActive(!city.goods.empty());
    // Has to come before the loop, which expects a child of `icons` for each of the goods.
    ShowCopies(icons, city.goods.size());
    for (size_t i = 0; i < city.goods.size(); ++i)
        ZCommonFunction::SwitchSprite(*icons.Child(i).Find("S_Image")->Get<ZCImage>(),
                                      "UI2/Item/" + ItemRow(city.goods[i]).N4_LOOKS);
}

void UIBuildHintInfo::HoveringMapArae(const City_MapsProperty& area, int32_t nation)
{
    // Nation 0 is neutral here too. The state in the last entry is a fixed text that doesn't
    // depend on the area.
    Write({{"F_NameText", Say(area.name)},
           {"F_NeedText", Lines{Say("国家：{0}", nation == 0 ? Say("中立") : GetNationName(nation)),
                                Say("面积：{0}万平方千米", area.acreage), Say("状态：和平")}}});
}
