/*
 * Declares the effect and action tables; the names cross, as DB_EFFECT_STYLEAsset holds
 * DB_EFFECT_CFGProperty rows while DB_EFFECT_CFGAsset holds the DB_ACTIONProperty rows that they
 * point to.
 */
#pragma once

#include "config/Table.h"
#include "records/tables/Effects.h"

class DB_EFFECT_STYLEAsset final : public Table<DB_EFFECT_STYLEAsset, DB_EFFECT_CFGProperty>
{
    void InitData() override;
};

class DB_EFFECT_CFGAsset final : public Table<DB_EFFECT_CFGAsset, DB_ACTIONProperty>
{
public:
    const DB_ACTIONProperty& Of(const DB_EFFECT_CFGProperty& style) const
    {
        return GetProperty(style.N1_STRUCTURE_NUM);
    }
};

class DB_ACTION_CFGAsset final : public Table<DB_ACTION_CFGAsset, DB_ACTION_CFGProperty>
{
};
