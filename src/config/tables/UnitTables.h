#pragma once

#include "config/Table.h"
#include "records/tables/Units.h"

class horeAsset final : public Table<horeAsset, horeProperty>
{
public:
    /// The soldier of a kind; an unknown kind fights as kind 26.
    const horeProperty& GetProType(int kind) const;

private:
    void InitData() override;
    std::unordered_map<int, const horeProperty*> soldierTypeDict;
};

class DB_MONSTERDBAsset final : public Table<DB_MONSTERDBAsset, DB_MONSTERDBProperty>
{
public:
    /// Of the first with that name; 0 for none.
    int GetId(std::string_view name) const;

private:
    void InitData() override;
};

class DB_MONRACEDBAsset final : public Table<DB_MONRACEDBAsset, DB_MONRACEDBProperty>
{
};

class DB_NPCDBAsset final : public Table<DB_NPCDBAsset, DB_NPCDBProperty>
{
};

class Soldier_DrillAsset final : public Table<Soldier_DrillAsset, Soldier_DrillProperty>
{
public:
    const Soldier_DrillProperty* GetPro(int soldierId) const;
    const Soldier_DrillProperty* GetPro(int nation, int kind) const;
    Rows GetNationEraSoldier(int nation, int era) const;
};

class TechnologyAsset final : public Table<TechnologyAsset, TechnologyProperty>
{
public:
    /// That level of a technology, or its highest when it has none such.
    const TechnologyProperty* GetTech(int skillId, int lv) const;
    int MaxLvTech(int skillId) const;
};

class study_skillAsset final : public Table<study_skillAsset, study_skillProperty>
{
public:
    const Groups& GetItemList() const { return studySkillDict; } // by group

private:
    void InitData() override;
    Groups studySkillDict;
};

class Battle_BeastAsset final : public Table<Battle_BeastAsset, Battle_BeastProperty>
{
};

class WarBeastBossAsset final : public Table<WarBeastBossAsset, WarBeastBossProperty>
{
public:
    /// The first row of each boss of a challenge.
    Rows GetList(int type) const;
    const WarBeastBossProperty* GetPro(int type, int typelv) const;
    const WarBeastBossProperty* GetPros(int type, int stype, int lv) const;
};

class warbeastawardAsset final : public Table<warbeastawardAsset, warbeastawardProperty>
{
public:
    Rows GetList(int type) const;
};

class MonsterAsset final : public Table<MonsterAsset, MonsterProperty>
{
};

class GloryDoortBossAsset final : public Table<GloryDoortBossAsset, GloryDoortBossProperty>
{
};
