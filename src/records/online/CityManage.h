#pragma once

#include "records/online/UserData.h"

/// What the server has told about the player since the login. Plain state: requests, events and rules lie above.
struct CityManage
{
    UserData mUserData;

    static CityManage& Instance();
    /// Forgets everything: the player has logged out.
    void RemoveAll() { *this = {}; }
};
