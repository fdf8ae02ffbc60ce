#pragma once

#include "records/Purpose.h"
#include "records/saves/Save_File.h"

// What a player has and does. Times are seconds of server time.

/// The people of the city.
struct DataRoleInfo final : Save_File
{
    std::string deviceId;
    int32_t gold = 0;
    int32_t food = 0;
    int32_t people = 0; // without work
    int32_t worker = 0;
    int32_t lackWorker = 0; // still missing in the buildings
    int32_t soldier = 0;
    int32_t max_people = 0; // that the houses hold
    int32_t externalPopulation = 0;
    int32_t expedite = 0;

    MEMBERS(deviceId, gold, food, people, worker, lackWorker, soldier, max_people, externalPopulation, expedite)
};

/// A smaller count of the city's people.
struct DataPeopleInfo final : Save_File
{
    int32_t people = 0;
    int32_t soldier = 0;
    int32_t worker = 0;

    MEMBERS(people, soldier, worker)
};

/// Technologies: the levels reached and the research under way.
struct DataResearchSkills final : Save_File
{
    /// A technology and its level.
    struct SkillsItem
    {
        int32_t skillId = 0;
        int32_t layer = 0; // 0: none yet

        MEMBERS(skillId, layer)
    };
    /// The research of a technology's next level.
    struct TimerList
    {
        int32_t skillId = 0;
        int64_t startTime = 0;
        int64_t endTime = 0;

        MEMBERS(skillId, startTime, endTime)
    };
    int64_t userId = 0;                         // the owner
    OrderedMap<int32_t, SkillsItem> mSkillDict; // by technology, as the next
    OrderedMap<int32_t, TimerList> mTimerDict;

    MEMBERS(userId, mSkillDict, mTimerDict)
};

/// The tasks of the player's level.
struct DataTask final : Save_File
{
    /// One of them.
    struct TaskInfo
    {
        int32_t id = 0;
        int32_t currentCount = 0;
        int32_t maxCount = 0;
        bool isFinish = false;
        int32_t all_level = 0;
        int32_t cityId = 0;

        MEMBERS(id, currentCount, maxCount, isFinish, all_level, cityId)
    };
    int64_t uid = 0; // the owner
    int32_t currentLeve = 0;
    OrderedMap<std::string, TaskInfo> finishTask; // by the event that they listen for

    MEMBERS(uid, currentLeve, finishTask)
};

/// The chapter of the story.
struct DataChapter final : Save_File
{
    bool upLv = false; // its card waits to be put away
    int32_t chapter = 0;

    MEMBERS(upLv, chapter)
};

/// How far the tutorial is.
struct DataNovice final : Save_File
{
    /// Its current step.
    struct Novice
    {
        int32_t id = 0;
        int32_t curr_count = 0;
        bool isFinish = false;

        MEMBERS(id, curr_count, isFinish)
    };
    Novice mNovice;

    MEMBERS(mNovice)
};

/// The player's slots for archives of the city, and its dealings with the server, which counts the same. When the city
/// comes back after others of his have been played, here or on another device, it pays for what those have given: its
/// gold is earned again before more is paid.
struct ArchiveDataList final : Save_File
{
    /// What a slot held when it was written.
    struct Archive
    {
        int32_t pos = 0;
        int32_t lv = 0;
        int64_t time = 0;
        int32_t gold = 0;

        MEMBERS(pos, lv, time, gold)
    };
    OrderedMap<int32_t, Archive> ArchiveDict; // by slot
    int64_t earned = 0;                       // by older versions, whose files have it here
    OrderedMap<int32_t, int64_t> given;       // goods, and gold that it has earned, less what has come back
    OrderedMap<int32_t, int64_t> owed;        // of these, what this city hasn't had yet
    int64_t account = 0;                      // at the server, in which `given` counts

    static constexpr int64_t none = -1; // as an account: whatever was given before, this city was there
    MEMBERS(ArchiveDict, earned, given, owed, account)
};

/// The goods that the player holds.
struct DataBag final : Save_File
{
    /// So many of one.
    struct BagItem
    {
        int32_t id = 0;
        int32_t num = 0;

        MEMBERS(id, num)
    };
    int64_t uid = 0; // the owner
    std::vector<BagItem> Bags;

    MEMBERS(uid, Bags)
};

/// Something bought in the shop.
struct shopCommodity
{
    int32_t shopCommodityId = 0;
    int32_t flag = 0;
    int32_t number = 0;
    int64_t timeend = 0;

    MEMBERS(shopCommodityId, flag, number, timeend)
};

/// What the player bought in the shop.
struct shopCommodityList final : Save_File
{
    int64_t uid = 0; // the owner
    std::vector<shopCommodity> shopList;

    MEMBERS(uid, shopList)
};

/// Private chats, the latest first.
struct ChatPlayerData final : Save_File
{
    /// A message.
    struct ChatMsgData
    {
        std::string desc;
        int64_t time = 0;
        int32_t type = 0; // channel
        int32_t own = 0;  // 1: sent to the player
        int32_t country = 0;

        MEMBERS(desc, time, type, own, country)
    };
    /// Somebody the player chats with, and what was said.
    struct ChatUser
    {
        int64_t uid = 0;
        std::string name{};
        int32_t headicon = 0;
        std::string desc{}; // of the last message
        int32_t count = 0;  // 1: unread
        int64_t time = 0;   // of the last message
        int32_t NationIcon = 0;
        std::string Union{};
        int32_t Lv = 0;
        int32_t country = 0;
        int32_t isprivate = 0;
        std::vector<ChatMsgData> chatDataList{}; // the latest first

        MEMBERS(uid, name, headicon, desc, count, time, NationIcon, Union, Lv, country, isprivate, chatDataList)
    };
    std::vector<std::shared_ptr<ChatUser>> chatUserList;

    MEMBERS(chatUserList)
};

/// Friends and unions that are marked in the chat lists.
struct FriendTop final : Save_File
{
    std::vector<int64_t> friendlist; // player ids
    std::vector<int64_t> unionlist;  // union ids

    MEMBERS(friendlist, unionlist)
};

/// Gold that the city has earned and the server hasn't taken yet, and what is owed for things that stand already.
struct GoldDue final : Save_File
{
    struct Income
    {
        int64_t barrid = 0; // the city that it is for
        int32_t num = 0;    // below 0: a debt
        Purpose::Gold state{};

        MEMBERS(barrid, num, state)
    };
    std::vector<Income> incomes;
    int32_t crystals = 0; // owed for buildings

    MEMBERS(incomes, crystals)
};

/// What the server was asked and hasn't answered yet: see Unanswered.
struct UnansweredRequests final : Save_File
{
    struct Request
    {
        int32_t number = 0;
        std::string type, body;    // of the message, and its bytes
        std::string deed, details; // what follows, and its members

        MEMBERS(number, type, body, deed, details)
    };
    OrderedMap<int32_t, std::vector<Request>> byServer; // each in the order in which they were asked

    MEMBERS(byServer)
};
