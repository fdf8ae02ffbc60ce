#pragma once

#include "records/tables/BaseAssetProperty.h"

/// How a hero looks.
struct TavernProperty : BaseAssetProperty
{
    int nation = 0;
    int type = 0; // 1: hero, 2: bishop, 3: merchant
    int sex = 0;  // 0: man
    std::string image;
    int appr = 0; // worn when the server names nothing
    int world_appr = 0;
    int in_appr = 0;

    MEMBERS_AND(BaseAssetProperty, nation, type, sex, image, appr, world_appr, in_appr)
};

/// A hero's level, by id.
struct HeroLvDataProperty : BaseAssetProperty
{
    int exp = 0; // needed at this level

    MEMBERS_AND(BaseAssetProperty, exp)
};

/// A hero card.
struct Swipe_CardProperty : BaseAssetProperty
{
    std::string name;
    std::string oname;
    int type = 0;
    int stype = 0;
    std::string head;
    int disposition = 0;
    int xianxing = 0;
    int command = 0, force = 0, intelligence = 0, politics = 0;
    // tactics, 1: has it
    int bfz = 0, bfd = 0, bfx = 0;
    int qtp = 0, qtj = 0, btj = 0;
    int gqs = 0, gps = 0, gfs = 0;
    int lqs = 0, lls = 0, lll = 0;
    int smc = 0, slc = 0, sdj = 0;
    int gjl = 0, gcc = 0, gcfs = 0, gxb = 0;
    int zlz = 0, zsb = 0, zbx = 0, zjl = 0;
    int mhl = 0, mxj = 0, mgx = 0, mhs = 0;
    int crm = 0, ckw = 0, czl = 0, cys = 0;
    std::string describe;

    MEMBERS_AND(BaseAssetProperty, name, oname, type, stype, head, disposition, xianxing, command, force, intelligence,
                politics, bfz, bfd, bfx, qtp, qtj, btj, gqs, gps, gfs, lqs, lls, lll, smc, slc, sdj, gjl, gcc, gcfs,
                gxb, zlz, zsb, zbx, zjl, mhl, mxj, mgx, mhs, crm, ckw, czl, cys, describe)
};

/// An attribute that a treasure raises.
struct attval_Data
{
    int param_0 = 0;
    int id = 0;
    int num = 0;

    MEMBERS(param_0, id, num)
};

/// A treasure.
struct Treasure_DataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;
    std::string head;
    int needval = 0; // exploration points it costs
    std::vector<attval_Data> attval;
    std::string describe;

    MEMBERS_AND(BaseAssetProperty, name, type, head, needval, attval, describe)
};

/// An army on the search for treasure.
struct ExploreTreasureArmyProperty : BaseAssetProperty
{
    int type = 0; // 1 to 6
    std::string icon;

    MEMBERS_AND(BaseAssetProperty, type, icon)
};

/// What a hero adds to one kind of arms of a nation, and what raising it costs.
struct adamwarProperty : BaseAssetProperty
{
    std::string name;
    int att = 0;
    int def = 0;
    std::string describe;
    int lv = 0;
    int type = 0; // arms
    int nation = 0;
    std::string icon;
    int hp = 0;
    int attspd = 0;
    float attdist = 0;
    int movespd = 0;
    int attres = 0; // item 16170, and the next ones up to 16175
    int defres = 0;
    int hpres = 0;
    int attspdres = 0;
    int attdistres = 0;
    int movespdres = 0;

    MEMBERS_AND(BaseAssetProperty, name, att, def, describe, lv, type, nation, icon, hp, attspd, attdist, movespd,
                attres, defres, hpres, attspdres, attdistres, movespdres)
};

/// A skill of a unit in a siege.
struct skillProperty : BaseAssetProperty
{
    int hero_id = 0; // the unit, a row of horeAsset
    std::string name;
    int icon = 0;
    std::string describe;
    int attact = 0;
    int att_wall = 0;
    int skill_animation = 0;
    int skill_cd = 0;  // cool-down
    float dis_min = 0; // from where it can be cast, in cells
    float dis_max = 0;
    int att_count = 0; // targets
    int effect = 0;
    float effect_speed = 0;
    float effect_delay_time = 0;
    float att_range = 0; // radius

    MEMBERS_AND(BaseAssetProperty, hero_id, name, icon, describe, attact, att_wall, skill_animation, skill_cd, dis_min,
                dis_max, att_count, effect, effect_speed, effect_delay_time, att_range)
};

/// A lasting effect.
struct Buff_DataProperty : BaseAssetProperty
{
    std::string name;
    int buffid = 0;
    std::string icon;
    std::string color;
    std::string describe;

    MEMBERS_AND(BaseAssetProperty, name, buffid, icon, color, describe)
};

/// A talent.
struct Talent_DataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;   // tab + 1
    int s_type = 0; // 1: heads its tab
    std::string icon;
    std::string name_type;
    int official = 0; // military rank it needs
    int val = 0;
    std::string describe;

    MEMBERS_AND(BaseAssetProperty, name, type, s_type, icon, name_type, official, val, describe)
};

/// A title.
struct TitleDataProperty : BaseAssetProperty
{
    int type = 0;
    std::string name;
    std::string icon;
    int worth = 0;

    MEMBERS_AND(BaseAssetProperty, type, name, icon, worth)
};

/// A military rank, in rising order.
struct Military_Rank_DataProperty : BaseAssetProperty
{
    std::string name;
    int point = 0; // talent points it grants
    int exp = 0;   // merit it takes

    MEMBERS_AND(BaseAssetProperty, name, point, exp)
};
