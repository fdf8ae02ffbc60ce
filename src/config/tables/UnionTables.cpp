/*
 * Finds union buildings, technologies and flags by several columns at once. The lookups scan their
 * table and return the first row that matches in full, or null.
 */
#include "config/tables/UnionTables.h"

#include "config/TableList.h"

CSV_TABLE(Union_DataAsset)
CSV_TABLE(Union_BuildinsAsset)
CSV_TABLE(uniontechnologyAsset)
CSV_TABLE(Kingdom_FlagAsset)
CSV_TABLE(MerchantLvDataAsset)

const Union_BuildinsProperty* Union_BuildinsAsset::Getpro(int type, int lv) const
{
    return First([&](const auto& row) { return row.type == type && row.lv == lv; });
}

const uniontechnologyProperty* uniontechnologyAsset::GetLvPro(int type, int stype, int lv) const
{
    // There is no fallback to another level, so asking past the highest gives null.
    return First([&](const auto& row) { return row.type == type && row.stype == stype && row.lv == lv; });
}

const Kingdom_FlagProperty* Kingdom_FlagAsset::GetColorPro(int stype, int colortype) const
{
    // Both the style and the colour must match.
    return First([&](const auto& row) { return row.stype == stype && row.colortype == colortype; });
}
