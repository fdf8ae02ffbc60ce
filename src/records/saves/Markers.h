#pragma once

#include "engine/time/TimeUilt.h"
#include "records/saves/Save_File.h"

// Small records that remember what was shown, done or counted. Times are in seconds.

/// The login notices that were shown.
struct NoticeShowFile final : Save_File
{
    int32_t Index = 0;   // the highest of them
    int64_t endtime = 0; // from then on they are shown again

    MEMBERS(Index, endtime)
};

/// Today's adverts.
struct DataAdvertisingCount final : Save_File
{
    int32_t count = 0;
    int32_t speedCount = 0; // those watched to speed something up

    MEMBERS(count, speedCount)
};

/// Exists once the player has entered the game on this device.
struct FirstGame final : Save_File
{
    int32_t index = 0;

    MEMBERS(index)
};

/// Whether the tutorial plays again when a chapter starts.
struct UseNoviceFile final : Save_File
{
    int32_t noviceval = 0; // 10: it doesn't

    MEMBERS(noviceval)
};

/// The week's sign-ins.
struct SignIneFile final : Save_File
{
    bool isstart = false;
    std::string deviceId;                       // its mark: where the records began
    int32_t day = 1;                            // signed this week
    int32_t isget = 1;                          // 1: today's reward was taken
    int64_t time = TimeUilt::Today24DianTime(); // the end of that day
    int64_t wtime = TimeUilt::Sunday24Time();   // the end of that week

    /// Begins and saves a week without sign-ins.
    void Init()
    {
        day = isget = 0;
        time = TimeUilt::Today24DianTime();
        wtime = TimeUilt::Sunday24Time();
        SaveFile();
    }

    MEMBERS(isstart, deviceId, day, isget, time, wtime)
};

/// No part of the game uses it.
struct GameTestTime final : Save_File
{
    int64_t endTime = 0;

    MEMBERS(endTime)
};

/// No part of the game uses it.
struct TempMobilePhone final : Save_File
{
    int32_t tag = 0;

    MEMBERS(tag)
};

/// A marker: its file exists once something was done.
struct OnceDone : Save_File
{
    std::string txt;

    MEMBERS(txt)
};
// clang-format off
struct TempSvae1 final : OnceDone {}; ///< the house data were repaired
struct TempSvae2 final : OnceDone {}; ///< the bag data were repaired
struct TempSvae3 final : OnceDone {}; ///< the important notice was read
struct TempSvae4 final : OnceDone {}; ///< the stores' service was repaired
struct TempSvae5 final : OnceDone {}; ///< free, as those below
struct TempSvae6 final : OnceDone {};
struct TempSvae7 final : OnceDone {};
struct TempSvae8 final : OnceDone {};
// clang-format on

/// Tells a reinstalled game from a new player.
struct SaveDeviceId final : Save_File
{
    std::string deviceId;

    MEMBERS(deviceId)
};

/// The hints that were marked as read on this device.
struct GameHintData final : Save_File
{
    std::vector<int32_t> list;

    MEMBERS(list)
};

/// The hints that this player marked as read.
struct GamePlayerHintData final : Save_File
{
    std::vector<int32_t> gamelist;

    MEMBERS(gamelist)
};

/// When the hint at the chat group's gift is due again.
struct DatuyQQData final : Save_File
{
    int64_t time = 0;

    MEMBERS(time)
};

/// No part of the game uses it.
struct SystemSaveData final : Save_File
{
    int64_t time = 0;

    MEMBERS(time)
};
