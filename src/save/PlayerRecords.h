#pragma once

#include "records/saves/Neighbours.h"
#include "records/saves/Player.h"
#include "save/Record.h"

struct F2C_ReadData;
struct G2C_ChatData;

// Records of the player with what the game does to them.

/// The city's people.
class RoleRecord final : public Record<DataRoleInfo>
{
public:
    RoleRecord();
    /// How many people the houses hold. The server is told when it grows.
    void SetMaxPeople(int32_t val);
};

/// The smaller count of the people. No figure goes below 0, and its displays are told.
class PeopleRecord final : public Record<DataPeopleInfo>
{
public:
    int32_t GetIdlerValue();
    void SetWorkerValue(int32_t value);
    void SetPeopleValue(int32_t value);
    void SetSoldierValue(int32_t value);
};

/// The goods that the player owns, whether a warehouse holds them or not.
class BagRecord final : public Record<DataBag>
{
public:
    BagRecord() : Record({.owner = &DataBag::uid}) {}

    int32_t GetItemNumble(int32_t id); ///< of gold too
    int32_t GetAllItemNumble();
    void SetItemNumble(int32_t id, int32_t num); ///< adds
    void MinusItem(int32_t id, int32_t num);

private:
    DataBag::BagItem* Find(int32_t id);
};

/// The tasks of the player's level.
class TaskRecord final : public Record<DataTask>
{
public:
    TaskRecord() : Record({.owner = &DataTask::uid, .begin = [](DataTask& tasks) { Begin(tasks, 1); }}) {}
    /// Begins the tasks of a level.
    void InitData(int32_t lv);
    int32_t FinishTaskNumble();
    bool IsFinish(); ///< all of them

private:
    static void Begin(DataTask& tasks, int32_t lv);
};

/// The step that the tutorial has reached.
class NoviceRecord final : public Record<DataNovice>
{
public:
    NoviceRecord() : Record({.begin = [](DataNovice& novice) { novice.mNovice.id = 1; }}) {}
    void Init(int32_t step);
    /// Goes on to the following step; false when there is none.
    bool Next();
};

/// The player's slots for archives of the city.
class ArchiveRecord final : public Record<ArchiveDataList>
{
public:
    ArchiveRecord() : Record({.begin = [](ArchiveDataList& list) { list.account = ArchiveDataList::none; }}) {}
    bool IsNew(int32_t pos); ///< whether there is one at that place
    void New(int32_t pos);
    /// Notes what the city is like now.
    void Save(int32_t pos);
    /// Goods or gold have gone to the server, and stay there when an older city is loaded. Below 0: they come back.
    void Give(int32_t id, int64_t num);
    /// Pays for what the server has had of the player's other cities.
    void Settle(const F2C_ReadData& dealings);
    /// Takes what is owed of an item out of what comes in, and gives what is left.
    int32_t PayOwed(int32_t id, int32_t num);

private:
    void Owe(int32_t id, int64_t num, int64_t lately);
};

/// The neighbouring cities.
class CitysRecord final : public Record<DataCitys>
{
public:
    CitysRecord() : Record({.owner = &DataCitys::uid, .begin = Begin}) {}
    /// Makes them all as they are at the beginning.
    void InitCityData();

private:
    static void Begin(DataCitys& cities);
};

/// Private chats.
class ChatRecord final : public Record<ChatPlayerData>
{
public:
    static constexpr int32_t linesOfPartner = 100;

    ChatRecord() : Record({.resume = Trim}) {}

    using User = std::shared_ptr<ChatPlayerData::ChatUser>;
    User GetUser(int64_t uid); ///< none when nothing was ever said
    /// Opens a private chat with somebody, unless there is one.
    void AddPlayerChat(const ChatPlayerData::ChatUser& with);
    /// Keeps a line that has come in.
    void SetChat(const G2C_ChatData& line);
    /// How many private talks have lines that he hasn't read.
    int32_t CountUnread();

private:
    static void Trim(ChatPlayerData& chats);
};
