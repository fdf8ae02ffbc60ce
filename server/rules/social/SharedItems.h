#pragma once

#include "server/Rules.h"

namespace Server
{
/// Others may look at these, from a line of the chat or in a deal.
struct SharedItems
{
    std::vector<int64_t> ids;
    MEMBERS(ids)

    void Add(int64_t id)
    {
        if (std::ranges::count(ids, id) == 0) ids.push_back(id);
    }
};
} // namespace Server
