#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// What the window of received items shows.
struct GetItem
{
    struct Itemdata
    {
        int32_t itemid = 0;
        int32_t num = 0;
    };
    std::vector<Itemdata> itemlist;
    std::string hint;  // the title
    std::string shint; // the text
};
