/*
 * Lists the building tables and answers look-ups in them. InitData sorts rows into groups of
 * pointers into ProList, which the getters in the header hand out; the other look-ups search the
 * rows at each call by one or two fields. The marvellousSpectacleAsset table instead adds a
 * worked-out value to its rows.
 */
#include "config/tables/BuildingTables.h"

#include "config/TableList.h"
#include "config/tables/StageCosts.h"

#include <algorithm>
#include <tuple>

CSV_TABLE(buildingAsset)
CSV_TABLE(BuildingDataAsset)
CSV_TABLE(BuildingLvAsset)
ASSET_TABLE(house_needAsset)
ASSET_TABLE(serviceAsset)
ASSET_TABLE(marvellousSpectacleAsset)
CSV_TABLE(Facility_DataAsset)
CSV_TABLE(EraEvolutionDataAsset)

void buildingAsset::InitData()
{
    for (const buildingProperty& row : ProList)
    {
        mList[row.type].push_back(&row);
        // Taken before the test, so a tab whose rows are all hidden still exists, as an empty
        // list.
        Rows& tab = mTypeList[row.item_type];
        if (row.is_show == 1) tab.push_back(&row);
        if (row.entity_sort != 0) scenePrefabs.push_back(&row);
    }
    // Sorted only once all rows are in. The ID decides between equal levels: level 3 with ID 5
    // comes before level 3 with ID 9, and both before level 4.
    for (auto& [type, tab] : mTypeList)
        std::ranges::sort(tab, {},
                          [](const buildingProperty* row) { return std::tuple(row->need_level, row->ID32()); });
}

const buildingProperty* buildingAsset::GetTypePro(int child_type) const
{
    return First([&](const auto& row) { return row.child_type == child_type; });
}

const buildingProperty* buildingAsset::GetTypePro(int type, int child_type) const
{
    return First([&](const auto& row) { return row.type == type && row.child_type == child_type; });
}

void BuildingDataAsset::InitData()
{
    // Here 0 marks a row that is listed, whereas buildingAsset lists those with 1.
    for (const BuildingDataProperty& row : ProList)
        if (row.is_show == 0) mTypeList[row.item_type].push_back(&row);
}

const BuildingDataProperty* BuildingDataAsset::GetTypePro(int build_type) const
{
    return First([&](const auto& row) { return row.build_type == build_type; });
}

const BuildingDataProperty* BuildingDataAsset::GetTypePro(int build_type, int s_type) const
{
    return First([&](const auto& row) { return row.build_type == build_type && row.s_type == s_type; });
}

const BuildingLvProperty* BuildingLvAsset::GetBuild(int build_id, int lv) const
{
    return First([&](const auto& row) { return row.build_id == build_id && row.lv == lv; });
}

int BuildingLvAsset::GetBuildMaxLv(int build_id) const
{
    // Counts the rows of the building, which is its highest level as long as there is one row for
    // each level from 1: levels 1 to 5 give 5. An unknown building gives 0.
    return std::ranges::count(ProList, build_id, &BuildingLvProperty::build_id);
}

void house_needAsset::InitData()
{
    for (const house_needProperty& row : ProList) houseTypeDict[row.type].push_back(&row);
}

const house_needProperty* house_needAsset::GetNeedHouse(int type, int people) const
{
    // Both ends belong to the range: a row from 10 to 20 fits 10 people as well as 20.
    return First([&](const auto& row)
                 { return row.type == type && row.people_count <= people && people <= row.max_people; });
}

void marvellousSpectacleAsset::InitData()
{
    // Changes the rows in place, so that readers find the costs ready in resData and needn't take
    // need_res apart.
    for (marvellousSpectacleProperty& row : ProList) row.resData = StageCosts(row.need_res);
}

const EraEvolutionDataProperty* EraEvolutionDataAsset::GetPro(int nation, int index) const
{
    return First([&](const auto& row) { return row.nation == nation && row.index == index; });
}
