/*
 * Prepares and searches the tables of soldiers, monsters, technologies and bosses. InitData
 * indexes soldiers by kind, splits monster appearances, and turns the costs of study skills into
 * stages with StageCosts. The remaining lookups scan the rows; those for a single row return the
 * first match. The indexes point into ProList, so its rows must not move once they are built.
 */
#include "config/tables/UnitTables.h"

#include "config/TableList.h"
#include "config/tables/StageCosts.h"
#include "engine/scene/FieldText.h"

#include <algorithm>

ASSET_TABLE(horeAsset)
CSV_TABLE(DB_MONSTERDBAsset)
CSV_TABLE(DB_MONRACEDBAsset)
CSV_TABLE(DB_NPCDBAsset)
CSV_TABLE(Soldier_DrillAsset)
CSV_TABLE(TechnologyAsset)
ASSET_TABLE(study_skillAsset)
CSV_TABLE(Battle_BeastAsset)
CSV_TABLE(WarBeastBossAsset)
CSV_TABLE(warbeastawardAsset)
CSV_TABLE(MonsterAsset)
CSV_TABLE(GloryDoortBossAsset)

void horeAsset::InitData()
{
    constexpr int kSoldier = 3;
    for (const horeProperty& row : ProList)
        if (row.type == kSoldier) soldierTypeDict[row.child_type] = &row;
}

const horeProperty& horeAsset::GetProType(int kind) const
{
    constexpr int kCommonSoldier = 26;
    auto found = soldierTypeDict.find(kind);
    if (found == soldierTypeDict.end()) found = soldierTypeDict.find(kCommonSoldier);
    // The number 26 serves twice: first as a child_type in the index, then as a row id when the
    // index has no such kind.
    return found == soldierTypeDict.end() ? GetProperty(kCommonSoldier) : *found->second;
}

void DB_MONSTERDBAsset::InitData()
{
    for (DB_MONSTERDBProperty& row : ProList)
        if (const auto parts = SplitText(row.S64_APPR, '#'); parts.size() > 1)
            row.APPRData = {std::string(parts[0]), ReadText(parts[1], 0),
                            parts.size() > 2 ? ReadText(parts[2], 1.0f) : 1};
}

int DB_MONSTERDBAsset::GetId(std::string_view name) const
{
    const DB_MONSTERDBProperty* found = First([&](const auto& row) { return row.S16_NAME == name; });
    return found ? found->ID32() : 0;
}

const Soldier_DrillProperty* Soldier_DrillAsset::GetPro(int soldierId) const
{
    // Matches the soldier that the drill yields, not the id of the drill row.
    return First([&](const auto& row) { return row.get_item == soldierId; });
}

const Soldier_DrillProperty* Soldier_DrillAsset::GetPro(int nation, int kind) const
{
    // Several rows may share a nation and kind; the first stands for them.
    return First([&](const auto& row) { return row.nation == nation && row.s_type == kind; });
}

Soldier_DrillAsset::Rows Soldier_DrillAsset::GetNationEraSoldier(int nation, int era) const
{
    return All([&](const auto& row) { return row.nation == nation && row.era_type == era; });
}

const TechnologyProperty* TechnologyAsset::GetTech(int skillId, int lv) const
{
    const auto level = [&](int wanted)
    { return First([&](const auto& row) { return row.skill_id == skillId && row.lv == wanted; }); };
    if (const TechnologyProperty* exact = level(lv)) return exact;
    // With levels 1 to 5, a request for 9 ends up at 5, and so does one for 0. Callers that need
    // the exact level must compare lv in the result.
    const int highest = MaxLvTech(skillId);
    return highest > 0 ? level(highest) : nullptr;
}

int TechnologyAsset::MaxLvTech(int skillId) const
{
    // Starting at 0 makes 0 the answer for an unknown skill, which GetTech takes to mean that
    // there is no row to fall back to.
    int highest = 0;
    for (const TechnologyProperty& row : ProList)
        if (row.skill_id == skillId) highest = std::max(highest, row.lv);
    return highest;
}

void study_skillAsset::InitData()
{
    for (study_skillProperty& row : ProList)
    {
        // The costs are parsed once here, so users of the groups find resData ready.
        row.resData = StageCosts(row.consume_res);
        studySkillDict[row.type].push_back(&row);
    }
}

WarBeastBossAsset::Rows WarBeastBossAsset::GetList(int type) const
{
    // A boss has a row for each of its levels, so taking the first of each stype lists it once.
    return FirstOfEach(&WarBeastBossProperty::stype, [&](const auto& row) { return row.type == type; });
}

const WarBeastBossProperty* WarBeastBossAsset::GetPro(int type, int typelv) const
{
    // Here typelv is matched across the whole type, whereas GetPros goes by stype and lv.
    return First([&](const auto& row) { return row.type == type && row.typelv == typelv; });
}

const WarBeastBossProperty* WarBeastBossAsset::GetPros(int type, int stype, int lv) const
{
    return First([&](const auto& row) { return row.type == type && row.stype == stype && row.lv == lv; });
}

warbeastawardAsset::Rows warbeastawardAsset::GetList(int type) const
{
    return All([&](const auto& row) { return row.type == type; });
}
