/*
 * Declares the tables of items, equipment, suits, forging and recipes. The lookups hand out
 * pointers to rows that the tables own, so callers must neither free nor change them.
 */
#pragma once

#include "config/Table.h"
#include "records/tables/Items.h"

class DB_ITEMDBAsset final : public Table<DB_ITEMDBAsset, DB_ITEMDBProperty>
{
public:
    /// The next level of a piece of war-beast equipment; none at the top.
    const DB_ITEMDBProperty* GetWarBeastNextPro(int id) const;

private:
    void InitData() override;
};

class DB_ATTSCOREAsset final : public Table<DB_ATTSCOREAsset, DB_ATTSCOREProperty>
{
};

class EquipIntensifyDataAsset final : public Table<EquipIntensifyDataAsset, EquipIntensifyDataProperty>
{
};

class SlgSuit_DataAsset final : public Table<SlgSuit_DataAsset, SlgSuit_DataProperty>
{
public:
    /// What a suit gives, by the number of pieces.
    Rows GetNeedSuitList(int type) const;
};

class deitysuitdataAsset final : public Table<deitysuitdataAsset, deitysuitdataProperty>
{
};

class Forging_DataAsset final : public Table<Forging_DataAsset, Forging_DataProperty>
{
public:
    // Searches by item_id, not by the row's own id, and returns the first match or null.
    const Forging_DataProperty* GetPro(int itemId) const;
};

class ForgingExp_DataAsset final : public Table<ForgingExp_DataAsset, ForgingExp_DataProperty>
{
};

class Recipe_DataAsset final : public Table<Recipe_DataAsset, Recipe_DataProperty>
{
};

class itemAsset final : public Table<itemAsset, itemProperty>
{
public:
    // Holds the rows whose crystal is above 0.
    const Rows& GetList() const { return CrystalList; }
    const Rows& GetFateList() const { return FateList; }
    const Rows& GetGiveItemList() const { return GiveItemList; }

private:
    void InitData() override;
    // Filled once by InitData with pointers into ProList. A row with several of the values above 0
    // is in several lists, and one with none of them is in no list.
    Rows CrystalList, FateList, GiveItemList;
};
