#pragma once

#include "records/tables/Items.h"

/// A union's level, by id.
struct Union_DataProperty : BaseAssetProperty
{
    int gold = 0; // price of the next level
    int exp = 0;  // fills the level

    MEMBERS_AND(BaseAssetProperty, gold, exp)
};

/// One level of a union building.
struct Union_BuildinsProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    std::string image;
    int lv = 0;
    int type = 0;
    std::vector<Params> need_build; // type, level
    int exp = 0;
    int gold = 0;
    int needvalue = 0; // union level it needs

    MEMBERS_AND(BaseAssetProperty, name, describe, image, lv, type, need_build, exp, gold, needvalue)
};

/// One level of a union technology.
struct uniontechnologyProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    std::string icon;
    int lv = 0;
    int type = 0;  // group
    int stype = 0; // technology within the group
    int num = 0;
    int exp = 0;
    int gold = 0; // union coins of a study
    int ore = 0;
    std::vector<S255_ATTLISTBLE_DATA> S255_ATTLIST;
    int maxlv = 0;
    std::vector<Params> need_build; // type of union building, level

    MEMBERS_AND(BaseAssetProperty, name, describe, icon, lv, type, stype, num, exp, gold, ore, S255_ATTLIST, maxlv,
                need_build)
};

/// A part of a flag, in one colour.
struct Kingdom_FlagProperty : BaseAssetProperty
{
    std::string name;
    int itemtype = 0;  // slot
    int stype = 0;     // design
    int colortype = 0; // colour of the design
    int type = 0;
    std::string look;
    std::string icon;
    int cost = 0;
    std::string describe;

    MEMBERS_AND(BaseAssetProperty, name, itemtype, stype, colortype, type, look, icon, cost, describe)
};

/// A merchant's level, by id.
struct MerchantLvDataProperty : BaseAssetProperty
{
    int exp = 0; // fills the level
    int gold = 0;

    MEMBERS_AND(BaseAssetProperty, exp, gold)
};
