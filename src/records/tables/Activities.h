#pragma once

#include "records/tables/BaseAssetProperty.h"

/// A reward for recharging.
struct ActivityDataProperty : BaseAssetProperty
{
    std::string name;
    int money = 0;                   // recharged in all
    std::vector<Params> task_awarde; // item, amount

    MEMBERS_AND(BaseAssetProperty, name, money, task_awarde)
};

/// A reward for recharging that is offered for a time.
struct LimitActivityDataProperty : BaseAssetProperty
{
    std::string name;
    std::string describe;
    int type = 0;
    int money = 0;
    int64_t starttime = 0; // seconds of server time
    int64_t endtime = 0;
    std::vector<Params> task_awarde; // item, amount
    std::vector<int> serverlist;     // empty: every server

    MEMBERS_AND(BaseAssetProperty, name, describe, type, money, starttime, endtime, task_awarde, serverlist)
};

/// The amounts on the activity page.
struct activityProperty : BaseAssetProperty
{
    int crystal = 0;
    int gold = 0;
    int coupon = 0;

    MEMBERS_AND(BaseAssetProperty, crystal, gold, coupon)
};

/// An activity of a nation.
struct Activity_DataProperty : BaseAssetProperty
{
    std::string name;
    int nation = 0;
    int type = 0;
    int num = 0;
    std::string start_time;
    std::string end_time;
    std::string describe;
    std::vector<int> task_award;

    MEMBERS_AND(BaseAssetProperty, name, nation, type, num, start_time, end_time, describe, task_award)
};

/// A task of the task list.
struct Task_DataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0; // 1: offered on the main screen
    std::string target;
    int target_num = 0;
    std::string handbook; // how to do it
    std::string describe;
    int course = 0;
    int sort = 0;
    int show = 0;                   // 1: never listed
    int lv = 0;                     // lord level it needs
    int alone = 0;                  // 1: not without a server
    std::vector<Params> task_award; // item, amount

    MEMBERS_AND(BaseAssetProperty, name, type, target, target_num, handbook, describe, course, sort, show, lv, alone,
                task_award)
};

/// A task on the lord's way to the next level.
struct taskProperty : BaseAssetProperty
{
    int level = 0; // lord level
    std::string need_des;
    std::string describe;
    int max_count = 0;
    int all_level = 0;        // level to reach
    int city_id = 0;          // city it is about
    std::string event_method; // the check that counts it, and its key in the player's record
    int init_one = 0;         // 1: checked once at the start
    int ads_pass = 0;         // adverts that do instead; below 1 none
    std::string go_to;        // where the button leads; empty: no button

    MEMBERS_AND(BaseAssetProperty, level, need_des, describe, max_count, all_level, city_id, event_method, init_one,
                ads_pass, go_to)
};

/// A level of the lord, with its chapter.
struct up_levelProperty : BaseAssetProperty
{
    int level = 0;
    std::string chapter;
    std::string chapter_title;
    std::string chapter_des;
    std::vector<IdNum> award;  // row of itemAsset, amount
    int general_house_add = 0; // houses it unlocks
    int high_house_add = 0;

    MEMBERS_AND(BaseAssetProperty, level, chapter, chapter_title, chapter_des, award, general_house_add, high_house_add)
};

/// A stage of the extreme challenge.
struct extremitychallengeProperty : BaseAssetProperty
{
    int type = 0; // challenge
    std::string name;
    int soldierid = 0;
    float integral = 0; // score
    int soldiernum = 0;
    int num = 0;

    MEMBERS_AND(BaseAssetProperty, type, name, soldierid, integral, soldiernum, num)
};

/// A prize of the extreme challenge.
struct extremitychallengeawardProperty : BaseAssetProperty
{
    int itemid = 0;
    std::string name;
    int type = 0;
    int courage = 0;
    int medal = 0;
    int needintegral = 0; // score it takes

    MEMBERS_AND(BaseAssetProperty, itemid, name, type, courage, medal, needintegral)
};

/// A prize of the arena.
struct arenaawardProperty : BaseAssetProperty
{
    int itemid = 0;
    std::string name;
    int needintegral = 0; // score it takes

    MEMBERS_AND(BaseAssetProperty, itemid, name, needintegral)
};

/// A step of the tutorial.
struct noviceProperty : BaseAssetProperty
{
    int type = 0;       // 1 nothing to see, 2 a large text, 3 an arrow at a control
    std::string dialog; // the text
    int next_id = 0;    // the following step; 0: none
    std::vector<int> uibutton_pos;
    std::vector<int> uibutton_size;
    int pos_type = 0;    // anchors of the control
    float next_time = 0; // seconds until the next step comes by itself; -1: the player may click anywhere
    int arrow_rot = 0;   // degrees
    std::vector<float> btn_hint_pos;
    float delay = 0;       // seconds until it shows
    int jump = 0;          // what the game does at its beginning; 0: nothing
    std::string param;     // the window that `jump` waits for
    std::string condition; // which controls a click may reach

    MEMBERS_AND(BaseAssetProperty, type, dialog, next_id, uibutton_pos, uibutton_size, pos_type, next_time, arrow_rot,
                btn_hint_pos, delay, jump, param, condition)
};
