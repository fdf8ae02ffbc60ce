/*
 * Answers questions about heroes, arms, talents and ranks by scanning the rows of a table. Skills
 * are the exception: they are grouped by hero in InitData, so that GetList needs no scan.
 */
#include "config/tables/HeroTables.h"

#include "config/TableList.h"

ASSET_TABLE(TavernAsset)
CSV_TABLE(HeroLvDataAsset)
CSV_TABLE(Swipe_CardAsset)
CSV_TABLE(Treasure_DataAsset)
CSV_TABLE(ExploreTreasureArmyAsset)
CSV_TABLE(adamwarAsset)
ASSET_TABLE(skillAsset)
CSV_TABLE(Buff_DataAsset)
CSV_TABLE(Talent_DataAsset)
CSV_TABLE(TitleDataAsset)
CSV_TABLE(Military_Rank_DataAsset)

ExploreTreasureArmyAsset::Rows ExploreTreasureArmyAsset::GetTypeList(int type) const
{
    return All([&](const auto& row) { return row.type == type; });
}

adamwarAsset::Rows adamwarAsset::GetTypeList(int nation) const
{
    return FirstOfEach(&adamwarProperty::type, [&](const auto& row) { return row.nation == nation; });
}

const adamwarProperty* adamwarAsset::GetItem(int nation, int type, int lv) const
{
    return First([&](const auto& row) { return row.nation == nation && row.type == type && row.lv == lv; });
}

// The groups keep pointers into ProList, so its rows must stay where they are afterwards.
void skillAsset::InitData()
{
    for (const skillProperty& row : ProList) mList[row.hero_id].push_back(&row);
}

const Talent_DataProperty* Talent_DataAsset::Beside(const Talent_DataProperty& talent, int step) const
{
    // From official 3, step -1 looks for 2 and step 1 for 4 within the same type; a gap in the
    // numbers also gives none.
    return First([&](const auto& row) { return row.type == talent.type && row.official == talent.official + step; });
}

int Military_Rank_DataAsset::GetLv(int merit) const
{
    // The rank is the number of thresholds reached: with 0, 100 and 300, a merit of 150 gives 2.
    // The order of the rows doesn't matter.
    return All([&](const auto& row) { return row.exp <= merit; }).size();
}

int Military_Rank_DataAsset::GetCount(int merit) const
{
    int points = 0;
    for (const Military_Rank_DataProperty& row : ProList)
        if (row.exp <= merit) points += row.point;
    return points;
}
