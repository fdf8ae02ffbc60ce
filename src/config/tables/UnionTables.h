/*
 * Declares the union, kingdom flag and merchant level tables. Callers of the three lookups must be
 * ready for null, as a combination of values may have no row.
 */
#pragma once

#include "config/Table.h"
#include "records/tables/Unions.h"

class Union_DataAsset final : public Table<Union_DataAsset, Union_DataProperty>
{
};

class Union_BuildinsAsset final : public Table<Union_BuildinsAsset, Union_BuildinsProperty>
{
public:
    const Union_BuildinsProperty* Getpro(int type, int lv) const;
};

class uniontechnologyAsset final : public Table<uniontechnologyAsset, uniontechnologyProperty>
{
public:
    /* The level counts within one type and stype, so all three are needed to name a row. */
    const uniontechnologyProperty* GetLvPro(int type, int stype, int lv) const;
};

class Kingdom_FlagAsset final : public Table<Kingdom_FlagAsset, Kingdom_FlagProperty>
{
public:
    const Kingdom_FlagProperty* GetColorPro(int stype, int colortype) const;
};

class MerchantLvDataAsset final : public Table<MerchantLvDataAsset, MerchantLvDataProperty>
{
};
