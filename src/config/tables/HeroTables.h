#pragma once

#include "config/Table.h"
#include "records/tables/Heroes.h"

class TavernAsset final : public Table<TavernAsset, TavernProperty>
{
};

class HeroLvDataAsset final : public Table<HeroLvDataAsset, HeroLvDataProperty>
{
};

class Swipe_CardAsset final : public Table<Swipe_CardAsset, Swipe_CardProperty>
{
};

class Treasure_DataAsset final : public Table<Treasure_DataAsset, Treasure_DataProperty>
{
};

class ExploreTreasureArmyAsset final : public Table<ExploreTreasureArmyAsset, ExploreTreasureArmyProperty>
{
public:
    Rows GetTypeList(int type) const;
};

class adamwarAsset final : public Table<adamwarAsset, adamwarProperty>
{
public:
    /// The first row of each kind of arms that a nation has.
    Rows GetTypeList(int nation) const;
    const adamwarProperty* GetItem(int nation, int type, int lv) const;
};

class skillAsset final : public Table<skillAsset, skillProperty>
{
public:
    const Rows& GetList(int heroId) const { return GroupOf(mList, heroId); }

private:
    void InitData() override;
    Groups mList;
};

class Buff_DataAsset final : public Table<Buff_DataAsset, Buff_DataProperty>
{
};

class Talent_DataAsset final : public Table<Talent_DataAsset, Talent_DataProperty>
{
public:
    /// The one before it on its page, which must be known first, or with 1 the one after it; none at the ends.
    const Talent_DataProperty* Beside(const Talent_DataProperty& talent, int step = -1) const;
};

class TitleDataAsset final : public Table<TitleDataAsset, TitleDataProperty>
{
};

class Military_Rank_DataAsset final : public Table<Military_Rank_DataAsset, Military_Rank_DataProperty>
{
public:
    /// The rank, from 1 on, that so much merit has earned; 0 for none yet.
    int GetLv(int merit) const;
    /// The talent points that come with it.
    int GetCount(int merit) const;
};
