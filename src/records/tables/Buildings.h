#pragma once

#include "records/tables/BaseAssetProperty.h"
#include "records/tables/BuildingKinds.h"

/// A building of the city: where it may stand, what it costs, needs and yields.
struct buildingProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    std::string help_desc;
    std::string worker_des;
    int type = 0;                 // a BuildingType
    int child_type = 0;           // its kind within the type: see Is
    int barracks = 0;             // above 0: the barracks offers it
    int barracks_num = 0;         // how many the barracks allows
    int uniontype = 0;            // 1: stands on union territory
    int isunion = 0;              // 1: placed as a union building
    int union_ = 0;               // above 0: the union farm offers it
    int union_num = 0;            // how many the union farm allows
    std::vector<IdNum> union_res; // its price on union territory
    int people_type = 0;          // 1: counts towards the housing
    int speed_type = 0;           // speed-up group of the town centre
    int is_newimg = 0;            // 1: a replacement picture stands for its tile
    int brothers_type = 0;        // its level within the family
    int the_same = 0;             // family: rows of one child_type and family count as one building
    int entity_sort = 0;          // not 0: becomes a scene object
    int state = 0;                // ground that must lie near
    int statenum = 0;             // how many cells of that ground
    std::string sound;
    int is_loop = 0;
    int model = 0;
    int ico = 0;
    int type_icon = 0;
    int item_type = 0; // tab of the build menu
    int panel_type = 0;
    int use_type = 0;
    int size_x = 0; // cells
    int size_y = 0;
    int up_level = 0; // the building this one becomes; below 1 none
    std::vector<IdNum> up_lv_res;
    int up_gold = 0;
    int need_worker = 0; // workers it takes to run
    int max_worker = 0;
    int worker_time = 0; // percent of the work that one worker does
    std::vector<IdNum> worker_gold;
    int worker_count = 0;
    std::string map_icon;              // empty: not on the small map
    int is_way = 0;                    // 1: carries walkers like a road
    int need_level = 0;                // town level
    std::vector<IdNum> need_level_num; // from town level id on, num may stand
    int need_tower = 0;                // 1: needs a tower near, and so on below
    int need_watchtower = 0;
    int need_pharmacy = 0;
    int grid_count = 0;    // cells around it in which the ground of `state` is looked for
    int beautify_lv = 0;   // raises the environment of its region
    int need_beautify = 0; // above 0: stands in beautified regions only
    int beautify_value = 0;
    int beautify_cell = 0;       // reach in cells; below 1 none
    int workerenum = 0;          // figure of its workers on their way
    int wall_hp = 0;             // of one piece of wall
    int need_gold = 0;           // finishes the construction at once
    std::vector<IdNum> need_res; // a price here also holds back the first production
    int is_crystal = 0;          // above 0: marked as premium
    int max_numble = 0;
    int get_people = 0;                // housed here
    std::vector<IdNum> yield_need_res; // used up by each cycle
    std::vector<int> yield_res;        // goods; 10035 first makes it a source of gold
    int yield_time = 0;                // seconds of a cycle
    std::vector<int> is_meet_puton;    // types that keep it off their cells; 0 is bare ground
    int is_move = 0;
    int is_destroy = 0;
    int destroy_srot = 0; // of overlapping buildings the higher one takes the click
    int destroy_gold = 0;
    int is_show = 0; // 1: in the build menu
    int is_rotate = 0;
    int is_continuous = 0; // 1: painted by dragging
    std::string click_script;
    std::vector<int> have_worker;  // scene figure, then the kinds of workers it calls
    int sacrifice = 0;             // 1: offerings are made here
    int click_create = 0;          // above 0: one click builds it
    int speed_create = 0;          // above 0: may be built at once
    int skills_add_id = 0;         // technology that raises the yield by percent
    int skills_time_id = 0;        // technology that shortens the cycle by percent
    int skills_res_id = 0;         // technology that lowers the inputs by percent
    std::string script;            // panel it opens
    std::string scene_info_script; // panel of a click in the city; empty: none

    MEMBERS_AND(BaseAssetProperty, name, describe, help_desc, worker_des, type, child_type, barracks, barracks_num,
                uniontype, isunion, union_, union_num, union_res, people_type, speed_type, is_newimg, brothers_type,
                the_same, entity_sort, state, statenum, sound, is_loop, model, ico, type_icon, item_type, panel_type,
                use_type, size_x, size_y, up_level, up_lv_res, up_gold, need_worker, max_worker, worker_time,
                worker_gold, worker_count, map_icon, is_way, need_level, need_level_num, need_tower, need_watchtower,
                need_pharmacy, grid_count, beautify_lv, need_beautify, beautify_value, beautify_cell, workerenum,
                wall_hp, need_gold, need_res, is_crystal, max_numble, get_people, yield_need_res, yield_res, yield_time,
                is_meet_puton, is_move, is_destroy, destroy_srot, destroy_gold, is_show, is_rotate, is_continuous,
                click_script, have_worker, sacrifice, click_create, speed_create, skills_add_id, skills_time_id,
                skills_res_id, script, scene_info_script)

    /// Whether it is of one of these kinds: `row.Is(BuildingKind::House, BuildingKind::Mansion)`.
    template <class... Kinds>
    bool Is(Kinds... kinds) const
    {
        return ((type == TypeOf(kinds) && child_type == kinds) || ...);
    }
};

/// From era on, num buildings may stand.
struct building_build_num_Data
{
    int era = 0;
    int num = 0;

    MEMBERS(era, num)
};

/// A building of the second catalogue, which the building panels use.
struct BuildingDataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;
    int build_type = 0; // build_id of its levels
    int s_type = 0;
    int industry_type = 0;
    int sever = 0; // service it gives
    int is_editor = 0;
    int item_type = 0;  // tab of the build menu
    int child_type = 0; // folder of the icon; 0: no icon
    int ico = 0;
    int is_show = 0;    // 0 lists it, anything else hides it
    int grid_count = 0; // reach in cells
    int environment = 0;
    int is_rotate = 0;
    int need_level = 0;
    int mc_builds = 0;
    std::string sprite;
    std::vector<std::string> folder;
    std::vector<std::string> image;
    std::string icon;
    int size_x = 0;
    int size_y = 0;
    float scale = 0;
    float ui_scale = 0;
    float layer_z = 0;
    float offset_x = 0;
    float offset_y = 0;
    std::string effect;
    float effect_offsetx = 0;
    float effect_offsety = 0;
    float effect_offsetz = 0;
    int add_script = 0;
    int is_delete = 0;
    int is_move = 0;
    std::vector<building_build_num_Data> build_num; // from era on, num may stand
    int add_num = 0;                                // more that can be bought
    int add_price = 0;                              // in ingots, each
    std::vector<int> move_people;
    std::string model;
    std::string decs;
    std::string script; // panel it opens

    MEMBERS_AND(BaseAssetProperty, name, type, build_type, s_type, industry_type, sever, is_editor, item_type,
                child_type, ico, is_show, grid_count, environment, is_rotate, need_level, mc_builds, sprite, folder,
                image, icon, size_x, size_y, scale, ui_scale, layer_z, offset_x, offset_y, effect, effect_offsetx,
                effect_offsety, effect_offsetz, add_script, is_delete, is_move, build_num, add_num, add_price,
                move_people, model, decs, script)
};

/// One level of a building of the second catalogue.
struct BuildingLvProperty : BaseAssetProperty
{
    std::string name;
    int build_id = 0; // build_type of the building
    int lv = 0;       // the level this row leads to
    int era = 0;      // needed; above 4 adds no reputation
    int icon = 0;
    int gold = 0;
    int build_time = 0;
    int need_people = 0; // idle people; below 1 none
    int yield_num = 0;
    int yield_time = 0;
    std::vector<Params> yield_need_res;
    std::vector<Params> need_res;   // goods, amount
    std::vector<Params> need_build; // building, level
    int reputation = 0;
    int get_item = 0;
    int get_people = 0;
    std::string describe;

    MEMBERS_AND(BaseAssetProperty, name, build_id, lv, era, icon, gold, build_time, need_people, yield_num, yield_time,
                yield_need_res, need_res, need_build, reputation, get_item, get_people, describe)
};

/// What a house needs and pays while its people are between people_count and max_people.
struct house_needProperty : BaseAssetProperty
{
    int type = 0; // child_type of the house
    int people_count = 0;
    int need_build = 0; // what its region must offer
    int max_people = 0;
    std::vector<IdNum> need_res; // used up when the tax is paid
    int taxes = 0;
    int need_time = 0;     // seconds from tax to tax
    std::string lack_des;  // shown while something is missing
    std::string lack_dess; // the same, as a notice

    MEMBERS_AND(BaseAssetProperty, type, people_count, need_build, max_people, need_res, taxes, need_time, lack_des,
                lack_dess)
};

/// A service that a tower sends round the houses.
struct serviceProperty : BaseAssetProperty
{
    int type = 0;
    std::string name;
    std::string ico;
    int model = 0;
    std::string no_serve_desc;
    std::string serve_desc;
    int get_exp = 0; // experience of one round
    int get_gold = 0;

    MEMBERS_AND(BaseAssetProperty, type, name, ico, model, no_serve_desc, serve_desc, get_exp, get_gold)
};

/// A wonder, built in stages.
struct marvellousSpectacleProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    int max_stage = 0;
    std::string need_res;              // one price text for each stage, divided by ">"
    std::vector<int> need_time;        // seconds of each stage
    std::vector<need_resData> resData; // need_res as records, a stage each

    MEMBERS_AND(BaseAssetProperty, name, describe, max_stage, need_res, need_time)
};

/// A facility outside the walls.
struct Facility_DataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;
    std::string model;
    int naijiu = 0; // full durability
    int x = 0;
    int y = 0;
    int z = 0;
    int food = 0; // provisions for the army
    int mingxing = 0;
    int shouyi = 0;
    int shouhuo = 0;
    int rengkou = 0;

    MEMBERS_AND(BaseAssetProperty, name, type, model, naijiu, x, y, z, food, mingxing, shouyi, shouhuo, rengkou)
};

/// What a nation must reach for its next era, and what that unlocks.
struct EraEvolutionDataProperty : BaseAssetProperty
{
    int index = 0; // era
    int nation = 0;
    int reputation = 0; // 0: no condition
    int player_lv = 0;
    int hero_lv = 0;
    int territory = 0;
    std::string img;
    std::vector<int> buildins;
    std::vector<int> soldier;

    MEMBERS_AND(BaseAssetProperty, index, nation, reputation, player_lv, hero_lv, territory, img, buildins, soldier)
};
