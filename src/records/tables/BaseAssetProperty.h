#pragma once

#include "engine/packs/Members.h"
#include <cstdint>
#include <string>
#include <vector>

/// A row of a configuration table. Its members are filled from the columns of the same names.
struct BaseAssetProperty
{
    std::string Only_id; // the key, as written in the table

    /// The key as a number. Throws when it is none.
    int ID32() const;

    MEMBERS(Only_id)
};

/// So many of one thing: goods of a price or a reward, mostly.
struct IdNum
{
    int id = 0;
    int num = 0;

    MEMBERS(id, num)
};

/// Two numbers whose meaning the list that holds them tells.
struct Params
{
    int param_0 = 0;
    int param_1 = 0;

    MEMBERS(param_0, param_1)
};

/// The price of one stage of a wonder or one layer of a skill.
struct need_resData
{
    std::vector<IdNum> datas;

    MEMBERS(datas)
};
