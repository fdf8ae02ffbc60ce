/*
 * Declares the building tables and their look-ups. Lists that are asked for by group are prepared
 * in InitData and returned by reference, so asking again costs no new list. Look-ups of a single
 * row return a pointer into the table.
 */
#pragma once

#include "config/Table.h"
#include "records/tables/Buildings.h"

class buildingAsset final : public Table<buildingAsset, buildingProperty>
{
public:
    const Groups& GetDict() const { return mList; }
    const Rows& GetList(int type) const { return GroupOf(mList, type); }
    /// The build menu's tab, by town level.
    const Rows& GetTypeList(int item_type) const { return GroupOf(mTypeList, item_type); }
    // Rows with an entity_sort other than 0, in the order of the table, whether the menu shows
    // them or not.
    const Rows& GetEntityList() const { return scenePrefabs; }
    /// A row says itself of what kind it is: see buildingProperty::Is.
    const buildingProperty* GetTypePro(int child_type) const;
    // For a child_type that occurs under more than one type, where the look-up by child_type alone
    // can't tell the rows apart.
    const buildingProperty* GetTypePro(int type, int child_type) const;

private:
    void InitData() override;
    // The first holds every row by type, the second only the shown ones by item_type, sorted by
    // need_level and then ID.
    Groups mList, mTypeList;
    Rows scenePrefabs;
};

class BuildingDataAsset final : public Table<BuildingDataAsset, BuildingDataProperty>
{
public:
    /// The build menu's tab.
    const Rows& GetTypeList(int item_type) const { return GroupOf(mTypeList, item_type); }
    const BuildingDataProperty* GetTypePro(int build_type) const;
    const BuildingDataProperty* GetTypePro(int build_type, int s_type) const;

private:
    void InitData() override;
    // Listed rows by item_type, left in the order of the table.
    Groups mTypeList;
};

class BuildingLvAsset final : public Table<BuildingLvAsset, BuildingLvProperty>
{
public:
    const BuildingLvProperty* GetBuild(int build_id, int lv) const;
    // Got by counting rows, so a missing or doubled level row changes the result.
    int GetBuildMaxLv(int build_id) const;
};

class house_needAsset final : public Table<house_needAsset, house_needProperty>
{
public:
    /// What a house with so many people needs.
    const house_needProperty* GetNeedHouse(int type, int people) const;
    const Rows& GetHouseTypeDict(int type) const { return GroupOf(houseTypeDict, type); }

private:
    void InitData() override;
    Groups houseTypeDict;
};

class marvellousSpectacleAsset final : public Table<marvellousSpectacleAsset, marvellousSpectacleProperty>
{
    // Fills resData of each row from its need_res.
    void InitData() override;
};

class EraEvolutionDataAsset final : public Table<EraEvolutionDataAsset, EraEvolutionDataProperty>
{
public:
    const EraEvolutionDataProperty* GetPro(int nation, int index) const;
};

class serviceAsset final : public Table<serviceAsset, serviceProperty>
{
};

class Facility_DataAsset final : public Table<Facility_DataAsset, Facility_DataProperty>
{
};
