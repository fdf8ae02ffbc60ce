#pragma once

#include <iterator>

/// How full a server is.
struct ServerLoad
{
    const char *lamp, *word, *colour;

    /// None for a number without a meaning.
    static const ServerLoad* Of(int hot)
    {
        static constexpr ServerLoad loads[] = {{"UI2/Folder17/fanyeanniu", "火爆", "#FF1C1C"},
                                               {"UI2/Folder17/orange", "拥挤", "#FFE81C"},
                                               {"UI2/Folder17/green", "畅游", "#45FF1C"}};
        return hot >= 0 && hot < static_cast<int>(std::size(loads)) ? &loads[hot] : nullptr;
    }
};
