#pragma once

#include "records/tables/BaseAssetProperty.h"

/// Whatever walks or fights: soldiers, workers, animals.
struct horeProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    int gold = 0;
    int object_type = 0; // set of pictures
    int rank = 0;
    int type = 0;       // 3: soldier
    int child_type = 0; // kind of figure
    int kind = 0;
    int characteristic = 0;
    int move_count = 0;      // steps of a walk
    std::string entity_path; // its object below Entity/OBJECT_TYPE/; empty: the plain one
    std::string model;
    int image = 0;
    int icon = 0;
    int sort = 0;
    int is_battle = 0;
    int leve = 0;
    int strength = 0;
    int commander = 0;
    int corporeity = 0;
    int wit = 0;
    std::vector<int> special_skill;
    std::string initiative_skill;
    float speed = 0;
    int crit = 0;
    int crit_damage = 0;
    int suck_blood = 0;
    int dodge = 0; // percent, like the next ones
    int baf = 0;
    int hit = 0;
    int reflex = 0;
    float cast_mindistance = 0; // reach, in cells
    float cast_distance = 0;
    float act_distance = 0;
    int attack = 0;
    int defence = 0;
    int health = 0;
    int absorb = 0;
    float upkeep = 0;
    int attack_speed = 0;
    std::vector<int> hp_bar_pos;

    MEMBERS_AND(BaseAssetProperty, name, describe, gold, object_type, rank, type, child_type, kind, characteristic,
                move_count, entity_path, model, image, icon, sort, is_battle, leve, strength, commander, corporeity,
                wit, special_skill, initiative_skill, speed, crit, crit_damage, suck_blood, dodge, baf, hit, reflex,
                cast_mindistance, cast_distance, act_distance, attack, defence, health, absorb, upkeep, attack_speed,
                hp_bar_pos)
};

/// A property of a soldier or monster.
struct S64_ATTRIBUTE_Data
{
    int job = 0;
    int id = 0; // EAttr
    int num = 0;

    MEMBERS(job, id, num)
};

/// How a monster looks.
struct N4_APPR_DATA
{
    std::string type = "17"; // 17: frames, 19: particles
    int effectId = 1113;     // its style
    float scale = 1;
};

/// A soldier or monster as the server knows him. Troops in its messages name these rows.
struct DB_MONSTERDBProperty : BaseAssetProperty
{
    std::string S16_NAME;
    int people = 0; // that one soldier takes
    std::vector<S64_ATTRIBUTE_Data> S64_ATTRIBUTE;
    int N2_WALK_SPD = 0;    // milliseconds for a step
    int N1_TYPE = 0;        // kind of troops, 1 to 6
    float N1_ATT_RANGE = 0; // cells
    std::string icon;
    std::string S64_APPR;  // type#style#scale
    N4_APPR_DATA APPRData; // the same, read
    int consume = 0;       // provisions that one soldier eats

    MEMBERS_AND(BaseAssetProperty, S16_NAME, people, S64_ATTRIBUTE, N2_WALK_SPD, N1_TYPE, N1_ATT_RANGE, icon, S64_APPR,
                consume)
};

/// The training of a soldier.
struct Soldier_DrillProperty : BaseAssetProperty
{
    std::string name;
    int nation = 0;
    int type = 0;
    int s_type = 0; // kind within the nation
    int era_type = 0;
    int build_id = 0;
    std::string icon;
    int gold = 0;
    int upgrade_time = 0; // seconds
    std::vector<IdNum> need_res;
    std::vector<Params> need_build;      // building, level
    std::vector<Params> need_technology; // technology, level
    int get_item = 0;                    // the soldier
    std::string describe;

    MEMBERS_AND(BaseAssetProperty, name, nation, type, s_type, era_type, build_id, icon, gold, upgrade_time, need_res,
                need_build, need_technology, get_item, describe)
};

/// One level of a technology.
struct TechnologyProperty : BaseAssetProperty
{
    std::string name;
    int skill_id = 0; // the technology
    int build_id = 0;
    int nation = 0;
    int lv = 0;
    std::string icon;
    int gold = 0;
    int reputation = 0;
    int upgrade_time = 0; // seconds
    std::vector<IdNum> need_res;
    std::vector<Params> need_build;      // building, level
    std::vector<Params> need_technology; // technology, level
    float get_item = 0;                  // what the level gives
    std::string describe;
    std::string hint;

    MEMBERS_AND(BaseAssetProperty, name, skill_id, build_id, nation, lv, icon, gold, reputation, upgrade_time, need_res,
                need_build, need_technology, get_item, describe, hint)
};

/// A skill and the layer it must have.
struct skil_need_meet_Data
{
    int id = 0;
    int layer = 0;

    MEMBERS(id, layer)
};

/// A skill that the academy studies layer by layer.
struct study_skillProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    int layer = 0;
    std::vector<int> study_time; // seconds of each layer
    std::string consume_res;     // one price text for each layer, divided by ">"
    int type = 0;
    int sub_type = 0;
    std::vector<int> lock_lv;                   // town level for each layer
    std::vector<skil_need_meet_Data> need_meet; // skills that come first
    std::string icon;
    std::vector<int> property; // the value at each layer
    std::vector<int> pro_val;  // the same, when property is empty
    int is_send = 0;
    int enum_property = 0;             // attribute it raises
    std::vector<need_resData> resData; // consume_res as records, a layer each

    MEMBERS_AND(BaseAssetProperty, name, describe, layer, study_time, consume_res, type, sub_type, lock_lv, need_meet,
                icon, property, pro_val, is_send, enum_property)
};

/// A war beast.
struct Battle_BeastProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    int icon = 0;
    std::string image;
    int type = 0;
    int needlv = 0; // of the hero who leads it
    int model = 0;
    int quality = 0;
    int job = 0;

    MEMBERS_AND(BaseAssetProperty, name, describe, icon, image, type, needlv, model, quality, job)
};

/// A stage of a war-beast challenge.
struct WarBeastBossProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;  // challenge
    int stype = 0; // boss within the challenge
    int lv = 0;
    int typelv = 0; // stage within the challenge
    std::string icon;
    int fragment1 = 0;
    int fragment2 = 0;
    int fragment3 = 0;
    int fragment4 = 0;
    std::vector<Params> awardes;  // item, amount
    std::vector<Params> monsters; // monster, amount

    MEMBERS_AND(BaseAssetProperty, name, type, stype, lv, typelv, icon, fragment1, fragment2, fragment3, fragment4,
                awardes, monsters)
};

/// A prize of the war-beast challenges.
struct warbeastawardProperty : BaseAssetProperty
{
    int itemid = 0;
    std::string name;
    int type = 0;
    int res1 = 0; // price in each kind of fragment; 0: none of it
    int res2 = 0;
    int res3 = 0;
    int res4 = 0;

    MEMBERS_AND(BaseAssetProperty, itemid, name, type, res1, res2, res3, res4)
};

/// A reward that may appear: an item and its least and greatest amount.
struct res_awards_Data
{
    int id = 0;
    int num1 = 0;
    int num2 = 0;
    int appear = 0;

    MEMBERS(id, num1, num2, appear)
};

/// A monster of the world map and its army.
struct MonsterProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    int type = 0; // 1: wild
    int level = 0;
    std::string image;
    int medol = 0;               // figure of a boss
    std::vector<Params> mon_ids; // soldier, amount, by position
    std::vector<int> exp_award;
    std::vector<res_awards_Data> res_awards;
    std::vector<res_awards_Data> awards;
    int morale = 0;
    std::vector<int> scene;
    std::vector<int> pos;
    int isuse = 0; // 1: listed among the wild ones

    MEMBERS_AND(BaseAssetProperty, name, describe, type, level, image, medol, mon_ids, exp_award, res_awards, awards,
                morale, scene, pos, isuse)
};

/// A boss behind the gate of glory.
struct GloryDoortBossProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;
    int mapid = 0;
    std::vector<Params> awarde;   // item, amount, the first time
    std::vector<Params> awardes;  // item, amount
    std::vector<Params> monsters; // monster, amount

    MEMBERS_AND(BaseAssetProperty, name, type, mapid, awarde, awardes, monsters)
};
