#pragma once

#include "records/saves/Save_File.h"

// The neighbouring cities and what the player asked of them. Times are seconds of server time.

/// The neighbouring cities.
struct DataCitys final : Save_File
{
    /// One of them: its mood, its market, its tribute and its garrison.
    struct City
    {
        int32_t cityId = 0;
        int32_t relation = 0;      // 0 independent, 1 ally, 2 vassal
        int32_t relationValue = 0; // 0 to 100
        int32_t isTrade = 0;
        int32_t isConquer = 0; // 1: the player pays it tribute
        int64_t isBuild = 0;   // the player's trading post for it; 0: none
        int32_t infantry = 0;
        int32_t archer = 0;
        int32_t cavalry = 0;
        int32_t ballista = 0;
        int32_t wallsoldier = 0;
        bool isTributary = false;               // today's tribute was paid
        int32_t tributaryRes = 0;               // today's goods of it; 0: none
        OrderedMap<int32_t, int32_t> sellItems; // goods to amount
        OrderedMap<int32_t, int32_t> buyItems;

        MEMBERS(cityId, relation, relationValue, isTrade, isConquer, isBuild, infantry, archer, cavalry, ballista,
                wallsoldier, isTributary, tributaryRes, sellItems, buyItems)
    };
    int64_t uid = 0; // the owner
    int32_t key = 0;
    OrderedMap<int64_t, std::shared_ptr<City>> Citys;

    MEMBERS(uid, key, Citys)
};

/// A request to a city, which answers `endTime` seconds after `startTime`.
struct CityRequest
{
    int32_t cityId = 0;
    int64_t startTime = 0;
    int32_t endTime = 0;

    MEMBERS(cityId, startTime, endTime)
};

/// Requests to trade.
struct DataTrade final : Save_File
{
    using Trade = CityRequest;

    int64_t uid = 0; // the owner
    std::vector<Trade> Trades;

    MEMBERS(uid, Trades)
};

/// Requests for an alliance.
struct DataAlliance final : Save_File
{
    using Alliance = CityRequest;

    std::vector<Alliance> Alliances;

    MEMBERS(Alliances)
};

/// Requests for soldiers.
struct DataAid final : Save_File
{
    using Aid = CityRequest;

    std::vector<Aid> Aids;

    MEMBERS(Aids)
};

/// Gifts on their way.
struct DataGiveCityGift final : Save_File
{
    /// One of them.
    struct Gift
    {
        int32_t cityId = 0;
        int32_t timeId = 0; // the goods
        int32_t numble = 0;
        int64_t startTime = 0;
        int32_t endTime = 0; // seconds until the city answers

        MEMBERS(cityId, timeId, numble, startTime, endTime)
    };
    std::vector<Gift> giveGifts;

    MEMBERS(giveGifts)
};

/// What cities have answered to envoys, the latest last.
struct EnvoyAnswers final : Save_File
{
    /// One of them.
    struct Answer
    {
        int64_t id = 0; // below 0, as the reports of the server are above
        int64_t time = 0;
        int32_t cityId = 0;
        std::string text; // a key; {0} is the city

        MEMBERS(id, time, cityId, text)
    };
    std::vector<Answer> answers;

    MEMBERS(answers)
};

/// When which city invaded last.
struct CityInvData final : Save_File
{
    /// One of them.
    struct CityInv
    {
        int64_t time = 0;
        int32_t cityid = 0;
        bool isstart = false; // under way

        MEMBERS(time, cityid, isstart)
    };
    std::vector<CityInv> CityInvList;

    /// A new one when there is none.
    CityInv& GetCity(int32_t cityid)
    {
        for (CityInv& city : CityInvList)
            if (city.cityid == cityid) return city;
        return CityInvList.emplace_back(CityInv{.cityid = cityid});
    }

    MEMBERS(CityInvList)
};

/// When which building's taxes were collected.
struct TaxesLog final : Save_File
{
    OrderedMap<int64_t, int64_t> TaxesTimeDict;

    MEMBERS(TaxesTimeDict)
};
