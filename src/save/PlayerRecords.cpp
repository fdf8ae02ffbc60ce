/*
 * Applies the game's changes to the player's saved records, from head counts and tasks to private
 * chats. Dereferencing a record reads its file at the first use, and the rules passed in its
 * constructor fill a new one or tidy one that was read. Methods then change the data and mark or
 * save it, or leave that to their caller. The archives also keep an account with the server: Give
 * counts what went out, Settle compares this with the server's totals, and PayOwed collects
 * remaining debts from later income.
 */
#include "save/PlayerRecords.h"

#include "common/Requests.h"
#include "common/ResourceType.h"
#include "common/ServerTime.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/WorldTables.h"
#include "protocol/C2G_UploadingPeople.h"
#include "protocol/F2C_ReadData.h"
#include "protocol/G2C_ChatData.h"
#include "records/Amounts.h"
#include "records/online/CityManage.h"
#include "records/saves/Markers.h"
#include "save/archives/CityMark.h"
#include "save/HotManage.h"
#include "save/RoleManager.h"

#include <algorithm>

namespace
{
// Runs as the begin rule, when the record is already in place, so the other records started here
// may look at it. Fill saves by itself only records with an owner rule, and this one has none,
// hence the SaveNow at the end.
void InitRoleInfo(DataRoleInfo& role)
{
    role.expedite = 1;
    role.gold = 100'000;
    if (role.IsStandIn()) return; // he isn't new, and his other records stay
    RoleManager::Instance().mCitys.InitCityData();
    RoleManager::Instance().signIneFile->Init();
    BataManager::SaveNow(role);
}
} // namespace

// ---- People

RoleRecord::RoleRecord() : Record({.begin = InitRoleInfo}) {}

void RoleRecord::SetMaxPeople(int32_t val)
{
    DataRoleInfo& role = **this;
    if (role.max_people < val) ZCommonFunction::Send(C2G_UploadingPeople{.num = val});
    role.max_people = val;
    role.people = std::min(role.people, val);
}

// The division rounds down: of 100 people 33 are taken off first, and with 10 soldiers and 20
// workers 37 remain. If soldiers and workers exceed the rest, the result is 0.
int32_t PeopleRecord::GetIdlerValue()
{
    const DataPeopleInfo& city = **this;
    return std::max(0, city.people - city.people / 3 - city.soldier - city.worker);
}
void PeopleRecord::SetWorkerValue(int32_t value)
{
    (*this)->worker = std::max(0, value);
    EventUpdateMethods(ResourceType::Worker);
}
void PeopleRecord::SetPeopleValue(int32_t value)
{
    (*this)->people = std::max(0, value);
    EventUpdateMethods(ResourceType::People);
}
void PeopleRecord::SetSoldierValue(int32_t value)
{
    (*this)->soldier = std::max(0, value);
    EventUpdateMethods(ResourceType::Soldier);
}

// ---- Tasks

void TaskRecord::Begin(DataTask& tasks, int32_t lv)
{
    tasks.currentLeve = lv;
    // The old tasks are moved out, so the list holds just this level's rows while earlier progress
    // can still be looked up.
    const auto before = std::exchange(tasks.finishTask, {});
    for (const taskProperty* row : taskAsset::Instance().GetLvTaskList(lv))
    {
        DataTask::TaskInfo& task = tasks.finishTask[row->event_method];
        task = {.id = row->ID32(), .maxCount = row->max_count, .all_level = row->all_level, .cityId = row->city_id};
        const auto known = before.find(row->event_method);
        if (known == before.end() || known->second.id != task.id) continue;
        // An update has changed the level's other tasks, or how much this one asks for.
        task.currentCount = known->second.currentCount;
        // With 7 done, a demand lowered from 10 to 5 finishes the task at once, and a finished
        // task stays finished if the demand rises. A maxCount of 0 finishes nothing by itself.
        task.isFinish = known->second.isFinish || (task.maxCount > 0 && task.currentCount >= task.maxCount);
    }
}

void TaskRecord::InitData(int32_t lv)
{
    Begin(**this, lv);
    BataManager::SaveNow(**this);
}

int32_t TaskRecord::FinishTaskNumble()
{
    return static_cast<int32_t>(
        std::ranges::count_if((*this)->finishTask, [](const auto& task) { return task.second.isFinish; }));
}

bool TaskRecord::IsFinish()
{
    // An empty list would otherwise count as finished, since 0 equals 0.
    return !(*this)->finishTask.empty() && FinishTaskNumble() == static_cast<int32_t>((*this)->finishTask.size());
}

// ---- The tutorial

void NoviceRecord::Init(int32_t step)
{
    (*this)->mNovice = {.id = step};
    AddSaves();
}

bool NoviceRecord::Next()
{
    const noviceAsset& steps = noviceAsset::Instance();
    const noviceProperty* step = steps.Find((*this)->mNovice.id);
    if (!step || step->next_id <= 0 || !steps.Find(step->next_id)) return false;
    Init(step->next_id);
    return true;
}

// ---- Archives

bool ArchiveRecord::IsNew(int32_t pos) { return (*this)->ArchiveDict.contains(pos); }

void ArchiveRecord::New(int32_t pos)
{
    (*this)->ArchiveDict[pos] = {.pos = pos};
    SaveSoon();
}

void ArchiveRecord::Save(int32_t pos)
{
    // IsNew is true for a slot that exists, so a place has to be opened with New before a city can
    // be noted there.
    if (!IsNew(pos)) return;
    const UserData& player = CityManage::Instance().mUserData;
    (*this)->ArchiveDict[pos] = {
        .pos = pos, .lv = player.lv, .time = ZCommonFunction::GetNetworkTime(), .gold = player.gold};
    SaveSoon();
}

void ArchiveRecord::Give(int32_t id, int64_t num)
{
    if (num == 0) return;
    (*this)->given[id] += num;
    AddSaves();
}

// Compares the server's total of each item with the city's own. If the server has had 50 and an
// older city knows of 30, 20 were missed: the city's total becomes 50 and Owe collects 20. If the
// city knows of more than the server, the difference is negative and goods come back.
void ArchiveRecord::Settle(const F2C_ReadData& dealings)
{
    if (dealings.account == 0 || Save_File::IsQuit()) return;
    ArchiveDataList& city = **this;
    // Another server's city has paid for nothing here. Without a mark it is played there, too, and settles there.
    const bool isFromAnother = city.account > 0 && city.account != dealings.account;
    if (isFromAnother && !CityMark::IsAnothers(Player(), 0)) return;
    const int64_t before = std::exchange(city.account, dealings.account);
    if (before != dealings.account) city.given.clear();
    if (isFromAnother) city.owed.clear();
    bool isOlder = false;
    for (size_t i = 0; i < std::min({dealings.items.size(), dealings.given.size(), dealings.lately.size()}); ++i)
    {
        const int32_t id = dealings.items[i];
        if (!itemAsset::Instance().Find(id)) continue;
        const int64_t due = id == GoldItem ? HotManage::Instance().Due() : 0; // counted here already
        const int64_t missed = dealings.given[i] + due - city.given[id];
        // The total is brought up to date even where the next line skips the debt: a city new to
        // this account takes the server's totals as its starting point and owes nothing for them.
        city.given[id] += missed;
        if (before == ArchiveDataList::none || isFromAnother || missed == 0) continue;
        Owe(id, missed, dealings.lately[i]);
        isOlder |= missed > 0;
    }
    SaveSoon();
    if (isOlder) BataManager::Tell("这座城市比你最后玩的旧：之后交出的货物已扣除，之后得到的金币不会再付一次");
}

// For goods, the bag pays at once as far as it can: of 20 owed with 12 in the bag, 8 stay owed, or
// 5 if lately is 5. A figure below 0 is paid out in full, so -20 adds 20 to the bag and leaves 0.
void ArchiveRecord::Owe(int32_t id, int64_t num, int64_t lately)
{
    int64_t& owed = (*this)->owed[id];
    owed += num;
    if (id != GoldItem) // which stays in the purse
    {
        BagRecord& bag = RoleManager::Instance().mDataBag;
        const auto paid = static_cast<int32_t>(std::min<int64_t>(owed, bag.GetItemNumble(id)));
        owed -= paid;
        if (paid > 0) bag.MinusItem(id, paid);
        if (paid < 0) bag.SetItemNumble(id, -paid);
    }
    // Who has lost a device may only have an old city. It isn't to work for a month to pay for the time since.
    owed = std::min(owed, lately);
}

// Of 50 coming in against a debt of 30, 20 are passed on; of 10, nothing is, and 20 stay owed. A
// negative num is clamped to a payment of 0 and comes back unchanged.
int32_t ArchiveRecord::PayOwed(int32_t id, int32_t num)
{
    const auto owed = (*this)->owed.find(id);
    if (owed == (*this)->owed.end() || owed->second <= 0) return num;
    const int64_t paid = std::clamp<int64_t>(num, 0, owed->second);
    owed->second -= paid;
    AddSaves();
    return static_cast<int32_t>(num - paid);
}

// ---- The neighbouring cities

void CitysRecord::Begin(DataCitys& cities)
{
    const auto garrison = [](const std::vector<int>& soldiers) { return soldiers.size() > 1 ? soldiers[1] : 0; };
    cities.Citys.clear();
    for (const city_mapProperty& row : city_mapAsset::Instance().ProList)
    {
        const auto city = std::make_shared<DataCitys::City>();
        city->cityId = row.ID32();
        city->relation = row.begin_relation;
        city->relationValue = row.relation_value;
        city->isTrade = row.trade;
        city->infantry = garrison(row.infantry);
        city->archer = garrison(row.archer);
        city->cavalry = garrison(row.cavalry);
        city->ballista = garrison(row.ballista);
        city->wallsoldier = garrison(row.wallsoldier);
        cities.Citys[city->cityId] = city;
    }
}

void CitysRecord::InitCityData()
{
    Begin(**this);
    BataManager::SaveNow(**this);
}

// ---- Private chats

void ChatRecord::Trim(ChatPlayerData& chats)
{
    constexpr size_t maxPartners = 500;
    bool isTrimmed = false;
    const auto trim = [&](auto& list, size_t size)
    {
        if (list.size() <= size) return;
        list.resize(size);
        isTrimmed = true;
    };
    // New partners and lines are inserted at the front, so cutting the tail drops those added
    // first.
    trim(chats.chatUserList, maxPartners);
    for (const auto& partner : chats.chatUserList) trim(partner->chatDataList, linesOfPartner);
    if (isTrimmed) BataManager::SaveNow(chats);
}

ChatRecord::User ChatRecord::GetUser(int64_t uid)
{
    const auto& users = (*this)->chatUserList;
    const auto found = std::ranges::find(users, uid, [](const User& user) { return user->uid; });
    return found == users.end() ? nullptr : *found;
}

void ChatRecord::AddPlayerChat(const ChatPlayerData::ChatUser& with)
{
    User user = GetUser(with.uid);
    if (user && user->isprivate == 1) return;
    if (!user)
    {
        user = std::make_shared<ChatPlayerData::ChatUser>(with);
        user->time = ZCommonFunction::GetNetworkTime();
        (*this)->chatUserList.insert((*this)->chatUserList.begin(), user);
    }
    user->isprivate = 1;
    AddSaves();
}

int32_t ChatRecord::CountUnread()
{
    const std::vector<int64_t>& muted = HotManage::Instance().mFriendTop->friendlist;
    return static_cast<int32_t>(std::ranges::count_if(
        (*this)->chatUserList, [&](const User& each)
        { return each->isprivate == 1 && each->count > 0 && std::ranges::count(muted, each->uid) == 0; }));
}

void ChatRecord::SetChat(const G2C_ChatData& line)
{
    constexpr int32_t privately = 1;
    User user = GetUser(line.uid);
    if (!user)
    {
        user = std::make_shared<ChatPlayerData::ChatUser>();
        user->uid = line.uid;
        (*this)->chatUserList.insert((*this)->chatUserList.begin(), user);
    }
    // Player() is 0 before the login, and so is the target of a line to nobody in particular; the
    // first test keeps the two from matching.
    const bool isOwn = line.targetUid != 0 && line.targetUid == Player();
    if (line.type == privately) user->isprivate = 1; // he may have spoken to all before
    // This is a flag and not a number of lines: CountUnread adds up partners, so three new lines
    // from one of them count once.
    if (!isOwn && line.type == privately) user->count = 1;
    user->desc = line.msg;
    user->time = line.time;
    user->headicon = line.head;
    user->name = line.name;
    user->Union = line.union_;
    user->Lv = line.lv;
    user->NationIcon = line.nationIcon;
    user->country = line.country;
    user->chatDataList.insert(
        user->chatDataList.begin(),
        {.desc = line.msg, .time = line.time, .type = line.type, .own = isOwn, .country = line.country});
    if (std::ssize(user->chatDataList) > linesOfPartner) user->chatDataList.resize(linesOfPartner);
    if (line.type == privately) AddSaves();
}
