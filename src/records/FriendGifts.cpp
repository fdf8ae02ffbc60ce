/*
 * Keeps one list for the whole program, created on the first call and shared by reference, so
 * changes by one caller are seen by the next.
 */
#include "records/FriendGifts.h"

std::vector<C2F_FriendsResources>& Gifts::Untold()
{
    static std::vector<C2F_FriendsResources> gifts;
    return gifts;
}
