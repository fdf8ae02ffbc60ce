#pragma once

#include "config/Table.h"
#include "records/tables/Skills.h"

class DB_MAGICDBAsset final : public Table<DB_MAGICDBAsset, DB_MAGICDBProperty>
{
public:
    /// What the skill shows at that level: the nearest at or below it that the skill has. None without one.
    const MAGIC_EFFECT_DATA* GetSkillImage(int skillId, int lv) const;

private:
    void InitData() override;
};

class DB_FX_EFFECT_STYLEAsset final : public Table<DB_FX_EFFECT_STYLEAsset, DB_FX_EFFECTProperty>
{
};

class DB_FLY_DAMAGEAsset final : public Table<DB_FLY_DAMAGEAsset, DB_FLY_DAMAGEProperty>
{
    void InitData() override;
};

class DB_COLOR_STYLEAsset final : public Table<DB_COLOR_STYLEAsset, DB_COLOR_STYLEProperty>
{
};

class DB_MUSICDBAsset final : public Table<DB_MUSICDBAsset, DB_MUSICDBProperty>
{
public:
    const DB_MUSICDBProperty* GetNamePro(std::string_view name) const;
};
