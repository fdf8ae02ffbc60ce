#pragma once

#include "records/tables/BaseAssetProperty.h"

/// A language that can be chosen.
struct languageProperty : BaseAssetProperty
{
    std::string name;
    int order = 0; // LanguageType
    int show = 0;  // 1: offered

    MEMBERS_AND(BaseAssetProperty, name, order, show)
};

/// A hint of the loading screen.
struct gamehintProperty : BaseAssetProperty
{
    std::string describe;
    std::string show;

    MEMBERS_AND(BaseAssetProperty, describe, show)
};

/// A hint about a server.
struct server_hintProperty : BaseAssetProperty
{
    std::string hint;

    MEMBERS_AND(BaseAssetProperty, hint)
};

/// A notice.
struct NoticeDataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;     // tab
    std::string sort; // compared as text, the greatest first
    std::string notice;
    int isshow = 0; // 1: makes no tab and isn't announced at login
    int index = 0;  // from 1 on: new
    std::string strtime;
    std::vector<int> week; // days on which the tab is there, 0 is Sunday; empty: always

    MEMBERS_AND(BaseAssetProperty, name, type, sort, notice, isshow, index, strtime, week)
};

/// A face for the chat.
struct ChatsDataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0; // group
    std::string icon;
    std::string anim; // for one that moves
    float size = 0;
    int show = 0;
    float offsetx = 0;
    float offsety = 0;
    int sort = 0; // the greatest first

    MEMBERS_AND(BaseAssetProperty, name, type, icon, anim, size, show, offsetx, offsety, sort)
};

/// A game server.
struct ServerDataProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;
    std::string typename_;
    std::string testipname; // realm address on the test platform
    std::string ipname;     // realm address on the live platform
    int recommend = 0;
    int newserver = 0;
    int recommends = 0;      // 1: in the list of recommended ones
    int defaults = 0;        // 1: for players without an agency
    int hot = 0;             // lamp: 0 grey, 1 orange, 2 green
    std::vector<int> qqlist; // agencies whose players begin here

    MEMBERS_AND(BaseAssetProperty, name, type, typename_, testipname, ipname, recommend, newserver, recommends,
                defaults, hot, qqlist)
};

/// An entry of the settings window.
struct settingProperty : BaseAssetProperty
{
    int main_type = 0; // tab
    int sub_type = 0;  // which setting
    int default_enable = 0;
    int is_model = 0; // 1: not on phones, 2: only on phones
    int is_group = 0;
    std::string type_name;
    std::string type_desc;
    int unlock = 0;  // 1: bought first
    int shop_id = 0; // the offer that unlocks it, + 149

    MEMBERS_AND(BaseAssetProperty, main_type, sub_type, default_enable, is_model, is_group, type_name, type_desc,
                unlock, shop_id)
};

/// A group of values, written a#b#c.
struct Steup_content_Data
{
    std::string param1;
    std::string param2;
    std::string param3;
    std::string param4;
    std::string param5;
    std::string param6;
    std::string all; // the whole group

    MEMBERS(param1, param2, param3, param4, param5, param6, all)
};

/// A value that tunes figures and displays, by id.
struct DB_UISTEUPProperty : BaseAssetProperty
{
    std::string S255_NAME;
    std::string S255_CONTENT; // one value, a#b#c, or groups of those divided by "|"
    std::string S255_DESC;
    std::vector<std::string> Contents;            // the pieces of a#b#c
    std::vector<Steup_content_Data> contentDatas; // the groups

    MEMBERS_AND(BaseAssetProperty, S255_NAME, S255_CONTENT, S255_DESC)
};

/// A chat group outside the game.
struct QQDataProperty : BaseAssetProperty
{
    std::string name;
    std::vector<std::string> qqlist;

    MEMBERS_AND(BaseAssetProperty, name, qqlist)
};
