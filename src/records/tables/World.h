#pragma once

#include "records/tables/BaseAssetProperty.h"

/// A piece of ground or scenery; from id 101000 on, a piece that was built.
struct landscapeProperty : BaseAssetProperty
{
    std::string name;
    int type = 0;          // with child_type: the use of its cells
    int child_type = 0;    // 1: the plain piece of its type
    int brothers_type = 0; // from 301 on: an animal
    int entity_sort = 0;   // above 0: picture number, and it becomes a scene object
    float layer = 0;
    std::string model;
    std::string ico;
    std::string map_icon; // empty: not on the small map
    int size_x = 0;
    int size_y = 0;
    std::vector<int> is_meet_puton; // types that keep it off their cells; 0 is bare ground
    int is_load = 0;                // not 0: a scene object even without entity_sort

    MEMBERS_AND(BaseAssetProperty, name, type, child_type, brothers_type, entity_sort, layer, model, ico, map_icon,
                size_x, size_y, is_meet_puton, is_load)
};

/// A neighbouring city that the computer runs.
struct city_mapProperty : BaseAssetProperty
{
    std::string name;
    std::string desc;
    int type = 0;
    int image = 0;
    std::vector<int> need_goods; // what it buys
    std::vector<int> cell_goods; // what it sells, and pays as tribute
    int city_lv = 0;
    int model = 0; // figure of its caravans
    int animal_model = 0;
    int traffic = 0;     // not 0: reached by a trade route, which needs a trading post
    int enter_point = 0; // where its caravans enter the map; below 1: nowhere
    int begin_relation = 0;
    int relation_value = 0;
    int trade = 0;
    std::vector<int> infantry; // garrison: kind, full strength
    std::vector<int> archer;
    std::vector<int> cavalry;
    std::vector<int> ballista;
    std::vector<int> wallsoldier; // kind, full strength
    int wall_health = 0;
    int flag_health = 0;
    int outer_city_scene = 0; // scene of an attack on it
    std::vector<int> neighbor;
    int go_time = 0;             // minutes of a march
    std::vector<float> city_pos; // on the expedition map

    MEMBERS_AND(BaseAssetProperty, name, desc, type, image, need_goods, cell_goods, city_lv, model, animal_model,
                traffic, enter_point, begin_relation, relation_value, trade, infantry, archer, cavalry, ballista,
                wallsoldier, wall_health, flag_health, outer_city_scene, neighbor, go_time, city_pos)
};

/// A region of the world map, found by its colour.
struct City_MapsProperty : BaseAssetProperty
{
    std::string name;
    int nation = 0; // owner; 0: none
    int city_id = 0;
    float acreage = 0; // in 10,000 square kilometres
    std::vector<int> neighbor;
    float r = 0; // 0 to 1
    float g = 0;
    float b = 0;

    MEMBERS_AND(BaseAssetProperty, name, nation, city_id, acreage, neighbor, r, g, b)
};

/// Goods that a town sells, and how many in a day.
struct goods_value_Data
{
    int itemId = 0;
    int number = 0;

    MEMBERS(itemId, number)
};

/// A trading city of the world map.
struct City_TradeProperty : BaseAssetProperty
{
    std::string name;
    int nation = 0;
    int type = 0; // 4: post house of the nation
    std::vector<int> neighbor;
    int x = 0; // cell
    int y = 0;
    std::string icon;
    std::string image;
    std::vector<int> goods;
    std::vector<goods_value_Data> goods_value; // what it has of each
    int size_x = 0;                            // cells around x and y
    int size_y = 0;
    std::vector<Params> mon_ids; // monster, amount

    MEMBERS_AND(BaseAssetProperty, name, nation, type, neighbor, x, y, icon, image, goods, goods_value, size_x, size_y,
                mon_ids)
};

/// A path.
struct pathProperty : BaseAssetProperty
{
    std::string path;

    MEMBERS_AND(BaseAssetProperty, path)
};

/// A resource.
struct resourceProperty : BaseAssetProperty
{
    std::string name;
    std::string icon;
    std::string detail;
    std::string invoke;

    MEMBERS_AND(BaseAssetProperty, name, icon, detail, invoke)
};
