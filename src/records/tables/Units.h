#pragma once

#include "records/tables/Effects.h"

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
    int N2_LVL = 0;
    int N2_RACE = 0; // its DB_MONRACEDBProperty
    int N1_SPEED = 0;
    int N2_WALKSTEP = 0;     // 0: a monster doesn't walk
    int N2_ATTACK_SPD = 0;   // milliseconds between two blows
    int N1_ATTANIMSPEED = 0; // and for a swing
    float N1_UNIT_RANGE = 0; // cells that its body adds to an attacker's reach
    int N1_SID = 0;          // the skill of a soldier
    int N2_RACEIMG = 0;      // the skill of a monster in the temple
    // For the server
    int gj_use = 0, N4_GJEXP = 0, N2_GJLVL = 0, attack_dis = 0, Is_Boss = 0, N1_COOLEYE = 0, N4_EXP = 0, N1_HIT = 0;
    int N2_WALKWAIT = 0, N2_COLOR = 0, N2_REHEALTH_CD = 0, N1_VIEW_RANGE = 0, N1_DROP_TYPE = 0, N1_THROUGH = 0;
    int N1_IS_BOSS = 0, N1_GUARD_RANGE = 0, N1_MUSIC = 0;
    std::string S16_DESC, S32_ZIDINGYI;
    std::vector<S255_CONTENT_EFFECT_DATA> S255_CONTENT;

    MEMBERS_AND(BaseAssetProperty, S16_NAME, icon, consume, people, gj_use, N4_GJEXP, N2_GJLVL, attack_dis, N2_RACE,
                N2_RACEIMG, S64_APPR, N2_LVL, Is_Boss, N1_COOLEYE, N4_EXP, S64_ATTRIBUTE, N1_SPEED, N1_HIT, N2_WALK_SPD,
                N2_WALKSTEP, N2_WALKWAIT, N1_ATTANIMSPEED, N2_ATTACK_SPD, S16_DESC, N2_COLOR, N2_REHEALTH_CD, N1_TYPE,
                N1_VIEW_RANGE, N1_ATT_RANGE, N1_UNIT_RANGE, N1_SID, N1_DROP_TYPE, N1_THROUGH, N1_IS_BOSS,
                N1_GUARD_RANGE, S255_CONTENT, N1_MUSIC, S32_ZIDINGYI)
};

/// An action of a race; `param_0` is its number.
struct S64_ACTIONTYPE_LIST_Data
{
    int param_0 = 0, param_1 = 0, param_2 = 0, param_3 = 0, param_4 = 0, param_5 = 0, param_6 = 0, param_7 = 0;
    int param_8 = 0;

    MEMBERS(param_0, param_1, param_2, param_3, param_4, param_5, param_6, param_7, param_8)
};

/// How the monsters of a race behave. All but their actions is for the server.
struct DB_MONRACEDBProperty : BaseAssetProperty
{
    std::vector<S64_ACTIONTYPE_LIST_Data> S64_ACTIONTYPE_LIST;
    int N1_WAITAPPEAR = 0, N2_WAITAPPEAR_TIME = 0, N1_ISHIDE = 0, N1_HIDE_HP = 0, N1_CAN_MOVE = 0;
    int N1_SLEEPWALK_RATE = 0, N1_ACK_MODE = 0, N1_CAN_BEKILL = 0, N1_ISUNION = 0;
    std::string S64_REVIVE_HP_PCT, S64_MISS_ATTACK, S255_HOLE, S255_TELEPORT, S64_DIGAFTER, S64_STONE_PARAM;
    std::string S64_MISS_SCENE, S255_CRAZY, S32_MEMO;

    MEMBERS_AND(BaseAssetProperty, S64_ACTIONTYPE_LIST, S64_REVIVE_HP_PCT, N1_WAITAPPEAR, N2_WAITAPPEAR_TIME, N1_ISHIDE,
                N1_HIDE_HP, N1_CAN_MOVE, N1_SLEEPWALK_RATE, S64_MISS_ATTACK, S255_HOLE, S255_TELEPORT, S64_DIGAFTER,
                N1_ACK_MODE, N1_CAN_BEKILL, S64_STONE_PARAM, S64_MISS_SCENE, N1_ISUNION, S255_CRAZY, S32_MEMO)
};

/// Somebody who lives on a tile map. The server tells of him; only the height of his name is read here.
struct DB_NPCDBProperty : BaseAssetProperty
{
    std::string S32_NAME, S64_APPR, S64_SCRIPT, S64_MAPCODE, S255_CONTENT;
    int N1_NAME_Y = 0;
    int N2_MAPID = 0, N2_POSX = 0, N2_POSY = 0, N1_DIR = 0, N1_FLAG = 0, N1_IS_CALSTE = 0, N1_CANMOVE = 0;
    int N2_MOVE_TIME = 0, N1_CHG_COLOR = 0, N2_CHG_COLOR_TIME = 0, N2_OPEN_DAY = 0;

    MEMBERS_AND(BaseAssetProperty, S64_SCRIPT, S64_MAPCODE, N2_MAPID, N2_POSX, N2_POSY, S32_NAME, N1_FLAG, S64_APPR,
                N1_NAME_Y, N1_IS_CALSTE, N1_CANMOVE, N2_MOVE_TIME, N1_CHG_COLOR, N2_CHG_COLOR_TIME, S255_CONTENT,
                N2_OPEN_DAY, N1_DIR)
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
