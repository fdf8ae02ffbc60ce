#pragma once

#include <cstdint>
#include <string>

/// A line that is prepared for the player to send. FriendChatPanel takes a shared_ptr<const TempChat>.
struct TempChat
{
    std::string content{};
    int32_t chattype = 0;   // the channel
    int32_t type = 0;       // 4: a link
    int64_t itemlongid = 0; // the item in the bag that it shows
};
