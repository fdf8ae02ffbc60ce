#pragma once

#include "records/tables/BaseAssetProperty.h"

/// A door of a tile map.
struct S256_TELEPORT_LINK_Item
{
    std::string code; // of its map, in small letters
    int x = 0, y = 0, range = 0, type = 0;
    std::string name;
};

/// The music or the weather of a tile map.
struct S256_PARAM_Item_Data
{
    std::string type; // MUSIC or WEATHER
    std::string musicName;
    int effectId = 0, count = 0;
};

/// A tile map.
struct DB_MAPDBProperty : BaseAssetProperty
{
    std::string S128_MAP_FILE, S64_MAP_CODE, S64_MAP_NAME, S64_MINI_MAP;
    std::string S256_PARAM;                                        // MUSIC=name#count|WEATHER=effect#count
    std::string S1024_TELEPORT_LINK;                               // code#x#y#range#type#name>where it leads|…
    std::vector<S256_TELEPORT_LINK_Item> S256_TELEPORT_LINK_Items; // those with a name
    std::vector<S256_PARAM_Item_Data> S256_PARAM_Item_DataList;

    MEMBERS_AND(BaseAssetProperty, S128_MAP_FILE, S64_MAP_CODE, S64_MAP_NAME, S64_MINI_MAP, S256_PARAM,
                S1024_TELEPORT_LINK)
};

/// A battlefield.
struct Map_DataProperty : BaseAssetProperty
{
    std::string name;
    int row = 0, column = 0;   // pieces of its picture across and down
    int width = 0, height = 0; // of one, in pixels
    std::string image;         // names the picture and the file of its grid
    std::string icon;          // its small picture, below Texture/Mmap/

    MEMBERS_AND(BaseAssetProperty, name, row, column, width, height, image, icon)
};
