#pragma once

#include "records/tables/BaseAssetProperty.h"

/// An attribute of an item: for which troops, which kind, how much.
struct S255_ATTLISTBLE_DATA
{
    int job = 0;
    int type = 0;
    int num = 0;

    MEMBERS(job, type, num)
};

/// What an item is: its N2_WEIGHT.
struct ItemClass
{
    enum : int
    {
        HeroEquip = 1001,
        BeastEquip = 1004,
        BeastSkill = 1005,
        Plain = 1006,
        SkillBook = 1007,
        BeastGoods = 1008,
        Other = 1009,
        SoldierEquip = 1011,
        Food = 1012,
        Recipe = 1013,
        ForgingManual = 1014,
        RuneMaterial = 1021,
        Rune = 1022
    };
};

/// An item: what the bag holds, heroes wear, rewards give and shops sell.
struct DB_ITEMDBProperty : BaseAssetProperty
{
    std::string S16_NAME;
    int N1_STDMODE = 0; // place on the body, or kind of item
    int N4_SHAPE = 0;   // how it looks when worn
    int N2_WEIGHT = 0;  // ItemClass
    int use_type = 0;
    int use_s_type = 0;
    int s_type = 0;      // 1: it isn't used from the bag
    std::string used_at; // but there
    int temp_bag_type = 0;
    int N2_ANICOUNT = 0;  // not 0: bound to whoever wears it
    int N2_SOURCE = 0;    // quality
    int N2_RESERVED = 0;  // level
    std::string N4_LOOKS; // icon
    std::string S16_OTHER;
    int cd = 0;
    int cast_distance = 0;
    int skill_id = 0;
    int is_box = 0;
    int is_repair = 0;
    int is_discard = 0; // 1: can't be sold, taken apart or thrown away
    int is_sell = 0;    // 1: the auction house refuses it
    int is_trade = 0;   // 1 or 2: trading posts take it
    int weight = 0;     // of one piece, as cargo
    int price = 0;
    int buy_max_num = 0;
    int item_lv = 0; // 0: never taken apart by itself
    std::string att_desc;
    int N4_DURAMAX = 0; // full durability
    std::vector<S255_ATTLISTBLE_DATA> S255_ATTLIST;
    std::vector<S255_ATTLISTBLE_DATA> attr_data; // of a piece of equipment
    int N2_NEED = 0;                             // what S32_NEEDLEVEL must reach; 0: nothing
    int S32_NEEDLEVEL = 0;                       // attribute of the hero
    int N4_PRICE = 0;                            // in courage or battleground points
    int N2_COLOR = 0;
    int N2_OVERLAP = 0;
    int N2_SUIT = 0; // suit; below 1 none
    std::vector<int> S64_DROPITEM;
    int N4_PROB = 0;
    std::string S64_ARTICLE;
    int S16_JOB = 0; // kind of war beast that wears it
    std::string S32_EFFECTPARAM;
    std::string S16_DESC;
    std::string S16_PICKSET; // "1#0#1": Pickup, then PickupSetup
    std::vector<float> N2_GUANGZHU;
    std::string S16_AUCTIONBY;
    std::vector<float> S32_SEFFECT;
    std::string S32_BEFFECT;
    int N1_RIZHI = 0; // tab of the battleground's prizes + 1
    int N1_ZBLMTKZ = 0;
    std::string S64_ITEMPAEAM1;
    std::string S64_ITEMPAEAM2;
    std::string S64_COMPARISON;
    int N2_SUITID = 0;
    std::string S16_INSURANCE;
    std::vector<float> S255_ZOOM;  // scale of its animation
    std::vector<bool> PickupSetup; // computed
    int Pickup = 0;                // computed
    std::vector<int> S128_SHAPE_EFFECT;
    std::vector<float> S128_AN_EFFECT;
    std::vector<float> S255_OFFSET; // of the title over a unit

    bool IsEquipment() const
    {
        return N2_WEIGHT == ItemClass::HeroEquip || N2_WEIGHT == ItemClass::BeastEquip ||
               N2_WEIGHT == ItemClass::SoldierEquip;
    }

    MEMBERS_AND(BaseAssetProperty, S16_NAME, N1_STDMODE, N4_SHAPE, N2_WEIGHT, use_type, use_s_type, s_type,
                temp_bag_type, N2_ANICOUNT, N2_SOURCE, N2_RESERVED, N4_LOOKS, S16_OTHER, cd, cast_distance, skill_id,
                is_box, is_repair, is_discard, is_sell, is_trade, weight, price, buy_max_num, item_lv, att_desc,
                N4_DURAMAX, S255_ATTLIST, attr_data, N2_NEED, S32_NEEDLEVEL, N4_PRICE, N2_COLOR, N2_OVERLAP, N2_SUIT,
                S64_DROPITEM, N4_PROB, S64_ARTICLE, S16_JOB, S32_EFFECTPARAM, S16_DESC, S16_PICKSET, N2_GUANGZHU,
                S16_AUCTIONBY, S32_SEFFECT, S32_BEFFECT, N1_RIZHI, N1_ZBLMTKZ, S64_ITEMPAEAM1, S64_ITEMPAEAM2,
                S64_COMPARISON, N2_SUITID, S16_INSURANCE, S255_ZOOM, S128_SHAPE_EFFECT, S128_AN_EFFECT, S255_OFFSET,
                used_at)
};

/// A kind of attribute, by id.
struct DB_ATTSCOREProperty : BaseAssetProperty
{
    std::string S32_ATTVALUE;
    std::string S32_ATTNAME;
    std::string S32_ATTTYPE;
    int N1_VALUE_TYPE = 0; // how its value is written
    int N4_ATTCOLOR = 0;

    MEMBERS_AND(BaseAssetProperty, S32_ATTVALUE, S32_ATTNAME, S32_ATTTYPE, N1_VALUE_TYPE, N4_ATTCOLOR)
};

/// A step of strengthening equipment.
struct EquipIntensifyDataProperty : BaseAssetProperty
{
    int need_num = 0;
    int probability = 0; // percent
    float att = 0;       // 0.1: ten percent more

    MEMBERS_AND(BaseAssetProperty, need_num, probability, att)
};

/// An attribute that a suit raises: 2 health, 4 energy, 6 attack, 12 defence.
struct suit_atts_Data
{
    int type = 0;
    int num = 0;

    MEMBERS(type, num)
};

/// What wearing several pieces of a suit gives.
struct SlgSuit_DataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0; // N2_SUIT of its pieces
    int suit_num = 0;
    std::string use_type;
    std::vector<suit_atts_Data> suit_atts;
    std::string describe;

    MEMBERS_AND(BaseAssetProperty, name, type, suit_num, use_type, suit_atts, describe)
};

/// A divine suit, given for recharging.
struct deitysuitdataProperty : BaseAssetProperty
{
    int type = 0;
    std::string name;
    std::string namestr;
    std::vector<Params> heroequips;    // item, amount
    std::vector<Params> soldierequips; // item, amount
    int money = 0;                     // recharged in all
    std::string btnname;

    MEMBERS_AND(BaseAssetProperty, type, name, namestr, heroequips, soldierequips, money, btnname)
};

/// A recipe of the forge or the kitchen.
struct Forging_DataProperty : BaseAssetProperty
{
    int item_id = 0; // what it makes
    std::string name;
    int type = 0;
    std::vector<Params> forg_need_res; // item, amount
    int lv = 0;                        // of the workshop
    int exp = 0;
    int islock = 0; // not 0: not offered

    MEMBERS_AND(BaseAssetProperty, item_id, name, type, forg_need_res, lv, exp, islock)
};

/// A level of a workshop.
struct ForgingExp_DataProperty : BaseAssetProperty
{
    int type = 0;    // 1: forge, 3: kitchen
    int max_exp = 0; // fills the level
    int exp = 0;

    MEMBERS_AND(BaseAssetProperty, type, max_exp, exp)
};

/// A page of the cook book.
struct Recipe_DataProperty : BaseAssetProperty
{
    int type = 0; // 1: listed
    int item_id = 0;
    std::string name;
    int need_res = 0;

    MEMBERS_AND(BaseAssetProperty, type, item_id, name, need_res)
};

/// A good of the city's economy.
struct itemProperty : BaseAssetProperty
{
    std::string name; // language key
    std::string icon;
    int type = 0;
    int sub_type = 0;
    int warehouse = 0;
    int sell = 0;        // price at the trading post
    int crystal = 0;     // above 0: can be bought with crystals
    int carry_model = 0; // how walkers carry it
    int fate = 0;        // above 0: can be offered in a temple
    int give_item = 0;   // above 0: can be given to a neighbour

    MEMBERS_AND(BaseAssetProperty, name, icon, type, sub_type, warehouse, sell, crystal, carry_model, fate, give_item)
};
