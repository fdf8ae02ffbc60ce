#pragma once

#include "protocol/Tavern.h"

#include <vector>

/// The heroes whom a tavern offers.
struct TavernData
{
    using Role = ZModel::Tavern;

    int64_t endTime = 0; // when the next ones come, in the server's seconds
    std::vector<Role> heroList;

    void Create(std::vector<Role> offer) { heroList = std::move(offer); }
    void RemoveRole(int32_t id);
    /// Adds ten made-up ones for an hour, to try a window without a server.
    void TestCreate();
};
