#pragma once

#include "records/saves/Save_File.h"

// Seasons, disasters, wonders and crops of the city. Times are seconds of server time.

/// The weather.
struct DataSeason final : Save_File
{
    int64_t hourEndTime = 0;
    int64_t weatherTime = 0;
    int64_t weatherEndTime = 0;
    bool isBegin = false;

    MEMBERS(hourEndTime, weatherTime, weatherEndTime, isBegin)
};

/// Fires, thieves and plagues, at most one of a kind per building.
struct DataCityBuildDebuff final : Save_File
{
    /// One of them.
    struct Debuff
    {
        int64_t id = 0;        // the building
        int64_t startTime = 0; // seconds until it begins; once it ended, the moment it last struck again
        int64_t endTime = 0;   // seconds from its beginning until the building collapses
        int32_t deType = 0;    // 1 fire, 2 thieves, 3 plague
        bool isBegin = false;
        bool isEnd = false;

        MEMBERS(id, startTime, endTime, deType, isBegin, isEnd)
    };
    std::vector<Debuff> BuildDebuffs;

    MEMBERS(BuildDebuffs)
};

/// The wonders.
struct DataWonders final : Save_File
{
    /// One of them, which rises in stages.
    struct Wonders
    {
        int64_t id = 0;
        int32_t buildId = 0; // row of the wonder table
        int32_t worker = 0;  // at the current stage
        bool isFinish = false;
        int32_t index = 0; // the current stage; 0: not begun
        int32_t maxIndex = 0;
        int64_t startTime = 0; // of the current stage
        int32_t totalTime = 0;
        bool isunion = false;

        MEMBERS(id, buildId, worker, isFinish, index, maxIndex, startTime, totalTime, isunion)
    };
    std::shared_ptr<Wonders> gateWall; // the great wall, which is among the others too; none until it is begun
    OrderedMap<int64_t, std::shared_ptr<Wonders>> mWondersDict; // by building

    MEMBERS(gateWall, mWondersDict)
};

/// The day whose services have begun.
struct DataBeginTodayService final : Save_File
{
    int64_t Today = 0; // 0: none yet

    MEMBERS(Today)
};

/// The growth of one crop. Names that end in s tell of the union's fields, the others of the city's.
struct DataCropGrowUp : Save_File
{
    int32_t index = 0; // stage: -1 sown, 0 to 4 growing, 5 ripe
    int32_t tatol = 0; // seconds from sowing to ripeness
    int64_t start_time = 0;
    int64_t end_time = 0; // 0: nothing grows
    bool isFinish = false;
    int64_t time1 = 0; // when stages 1 to 4 begin
    int64_t time2 = 0;
    int64_t time3 = 0;
    int64_t time4 = 0;
    int32_t weather = 0; // spells of weather while it grew: each raises the harvest
    int32_t indexs = 0;
    int32_t tatols = 0;
    int64_t start_times = 0;
    int64_t end_times = 0;
    bool isFinishs = false;
    int64_t time1s = 0;
    int64_t time2s = 0;
    int64_t time3s = 0;
    int64_t time4s = 0;
    int32_t weathers = 0;

    MEMBERS(index, tatol, start_time, end_time, isFinish, time1, time2, time3, time4, weather, indexs, tatols,
            start_times, end_times, isFinishs, time1s, time2s, time3s, time4s, weathers)
};
// clang-format off
struct DataWheat       final : DataCropGrowUp {};
struct DataRamie       final : DataCropGrowUp {};
struct DataCabbage     final : DataCropGrowUp {};
struct DataSoya        final : DataCropGrowUp {};
struct DataLacquerTree final : DataCropGrowUp {};
struct DataTea         final : DataCropGrowUp {};
struct DataSilkworm    final : DataCropGrowUp {};
struct DataMillet      final : DataCropGrowUp {};
struct DataRice        final : DataCropGrowUp {};
// clang-format on

/// The owner of the fields, which are saved with the map.
struct DataCrop final : Save_File
{
    int64_t uid = 0;

    MEMBERS(uid)
};

/// Plants by kind.
struct DataPlantInfo final : Save_File
{
    /// One of them.
    struct Plant
    {
        int32_t id = 0;
        int32_t buildId = 0;
        int32_t lv = 0;

        MEMBERS(id, buildId, lv)
    };
    /// A plant on a farm.
    struct Farm : Plant
    {
    };
    OrderedMap<int32_t, std::vector<Plant>> mPlants;

    MEMBERS(mPlants)
};
