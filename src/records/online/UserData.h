#pragma once

#include <cstdint>
#include <string>

/// The player's rank as an operator of the game, given by the server.
enum class EGM : uint8_t
{
    Nome,
    Low,
    Medium,
    High,
    Ultra // opens the operator tools
};

/// The player's profile, as the server last told it. Until the login the values below hold.
struct UserData
{
    std::string userName;
    int64_t uid = 555; // names the folder of the player's records, too
    int32_t lv = 1;
    int32_t sex = 0;
    int32_t cityId = 101; // the player's own in the table of cities
    int32_t headicon = 1;
    EGM mEGM = EGM::Nome;
    bool NoAd = false;
    int32_t ava = 0; // the third currency
    int32_t gold = 100000;
    int32_t crystal = 0;
    int32_t libertybuild = 0; // 1: builds for free
    int32_t eraId = 1;        // 1 to 5
    int32_t reputation = 0;
    int32_t civilization = 0;

    int32_t exploit = 0;
    int32_t humanHeart = 0; // public support
    int32_t maxPeople = 0;
    int32_t workePeople = 0;
    int32_t soldierPeople = 0;
    int32_t drillsoldierPeople = 0; // in training
    int32_t nation = 0;             // the flag that the player chose
    std::string unionName;          // empty: in none
    int32_t nationId = 1;           // 1 to 4

    int32_t maxBag = 0;
    bool isMonth = false; // has the month card
    bool IsCloudsArchive = false;
    bool IsHaoHaMonth = false;  // has the luxury month card
    int32_t isRiver = 0;        // not 0: may dig rivers
    int32_t isUnlock = 0;       // bit n: option n is unlocked
    int32_t warehouseIndex = 0; // expansions of the warehouse

    int32_t addguajitime = 0;   // seconds, as those below: rewards for idle time
    int64_t guajistarttime = 0; // server time
    int32_t guajitotaltime = 0;

    int32_t x = 0; // the city's cell on the world map
    int32_t y = 0;
    std::string cityName;
    int32_t territory = 0;
    int32_t maxCardBagNum = 0;
    int32_t remainingSum = 0; // of what was paid
    int32_t vip = 0;
    int32_t conch = 0;
    int32_t feats = 0;
    int32_t pay = 0;

    bool Iszybj = false; // privileges
    bool Isjzzd = false;
    bool Isdtkd = false;
    bool Isyzzd = false;
    bool Isaddgold = false;
    bool Ismyzd = false;
    bool Isnh = false;
    bool Isnr = false;
    int32_t usenoadcount = 0; // adverts skipped today
    int32_t maxnoadcount = 0; // that may be skipped a day

    /// People of the territory without work; below 0 when there are more duties than people.
    int32_t idlePeople() const { return maxPeople - workePeople - soldierPeople - drillsoldierPeople; }
};
