/*
 * Follows the lord's level, which lives in CityManage's user data and must be changed there before
 * FollowLevel is called. FollowLevel compares it with the record of tasks and the last chapter
 * known on this device, renews the tasks, pays a new level and opens its window. Begin comes
 * later, when the card has been read, and starts a guide, a disaster or a check of tasks.
 */
#include "activities/tasks/Chapters.h"

#include "activities/guide/NoviceManager.h"
#include "activities/tasks/TaskManager.h"
#include "city/buildings/BuildingRules.h"
#include "city/neighbours/Neighbour.h"
#include "common/ResourceType.h"
#include "config/tables/ActivityTables.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "records/online/CityManage.h"
#include "records/saves/Markers.h"
#include "save/HotManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace
{
// Chapters 1 and 2 both compare with this marker: once noviceval is 10, neither begins its guide.
constexpr int32_t firstGuideDone = 10;

int32_t LordLevel() { return CityManage::Instance().mUserData.lv; }

UseNoviceFile GuideUse()
{
    UseNoviceFile use;
    use.ReadFile(RoleManager::GetSaveUid());
    return use;
}

void GuideToFarming()
{
    const ZEngine& build = ZEngine::Instance();
    if (build.gameOperation != GameOperation::Network && build.gamePlatform != GamePlatform::HaoYouKuaiBao) return;
    UseNoviceFile use = GuideUse();
    // Writes the marker and tests its former value in one step. It is saved before the crops are
    // looked at, so a player who has some already isn't led there later either.
    if (std::exchange(use.noviceval, firstGuideDone) == firstGuideDone) return;
    BataManager::SaveNow(use);
    if (RoleManager::Instance().mHaveHouserInfo.mCrops->size() > 0) return; // he has found out by himself
    for (const char* window : {"", "UIPanel/QPH/BuildInfoPanel", "UIPanel/QPH/BuildingItemPanel",
                               "UIPanel/QPH/ConstructionStatePanel", "UIPanel/QPH/EditorStatePanel"})
        SceneManager::Instance().CloseWindos(window);
    RoleManager::Instance().SetGamePattern(GamePattern::CityPattern);
    PlayerManager::Send("ShowHeroListEvent");
    NoviceManager::Instance().Begin(50);
}

/// Whether the record of tasks is that of his level, as the table has it now.
bool HasCurrentTasks()
{
    const auto& rows = taskAsset::Instance().GetLvTaskList(LordLevel());
    const DataTask& record = *RoleManager::Instance().mDataTask;
    const auto& held = record.finishTask;
    size_t methods = 0;
    for (auto row = rows.begin(); row != rows.end(); ++row)
    {
        const std::string& method = (*row)->event_method;
        // Of several rows with one method, the record holds the last.
        if (std::ranges::count(row + 1, rows.end(), method, &taskProperty::event_method) > 0) continue;
        // A row with another id or maxCount than the record holds makes the record stale, just as
        // a missing one does.
        const auto task = held.find(method);
        if (task == held.end() || task->second.id != (*row)->ID32() || task->second.maxCount != (*row)->max_count)
            return false;
        ++methods;
    }
    // Equal counts rule out leftovers: for rows with the methods A, A and B the loop counts 2, so
    // a record that holds a third method is stale.
    return record.currentLeve == LordLevel() && methods == held.size();
}

/// What a neighbour has bought today counts for a task that begins: it may want no more before tomorrow.
void CountTodaysSales()
{
    // The values go in the order that the condition of TradingPostSellTask reads them: city, item,
    // amount.
    for (const taskProperty* task : taskAsset::Instance().GetLvTaskList(LordLevel()))
        if (const auto city = Neighbour::Find(task->city_id); city && task->event_method == "TradingPostSellTask")
            PlayerManager::Send(task->event_method,
                                {task->city_id, task->all_level, city->GetBuyItemNumble(task->all_level)});
}

void Grant(const up_levelProperty& level)
{
    // Gold goes through HotManage, along with the level's ID; other items go straight to the role.
    for (const auto& [item, num] : Chapters::RewardsOf(level))
        if (item == GoldItem)
            HotManage::Instance().AddReward(level.ID32(), num);
        else
            RoleManager::Instance().SetRoleResData(item, num);
}

/// A disaster strikes a few unprotected buildings, and the guide tells what helps. Where all are protected, nothing
/// does.
void Teach(int buildingProperty::* needs, bool BuildingRules::Building::* isProtected,
           void (BuildingRules::*strike)(bool), int32_t most, int32_t guide)
{
    bool isStruck = false;
    for (const auto& [id, building] : RoleManager::Instance().mHaveHouserInfo.mAllBuilding())
    {
        const buildingProperty* row = buildingAsset::Instance().Find(building->build_id);
        if (!row || row->*needs != 1) continue;
        const auto rules = BuildingRules::Of(*building);
        rules->BeginInformOtherBuild();
        // The quota falls only for unprotected buildings, as || stops at a protected one. With
        // most at 4 and six unprotected, the first four are struck.
        if ((*building).*isProtected || most-- <= 0) continue;
        ((*rules).*strike)(true);
        isStruck = true;
    }
    if (isStruck) NoviceManager::Instance().Begin(guide);
}
} // namespace

bool Chapters::IsLast()
{
    // The top level equals the number of rows: with 50 rows, 49 isn't the last and 50 is.
    if (LordLevel() < std::ssize(up_levelAsset::Instance().ProList)) return false;
    Debuge::Log("满级了-------");
    return true;
}

void Chapters::FollowLevel()
{
    RoleManager& roles = RoleManager::Instance();
    const int32_t level = LordLevel();
    int32_t& known = roles.mDataChapter->chapter; // 0 until this device has shown him a chapter
    // With known at 0 the level isn't new, so it can bring tasks but no reward. A rise from 5 to 9
    // at once pays the row of 9 alone.
    const bool isNew = known > 0 && level > known;
    const bool hasTasks = HasCurrentTasks();
    if (level < 1 || (!isNew && hasTasks)) return;

    // The record must be renewed before UpdateTask runs and today's sales are reported, or both
    // would meet the old tasks.
    if (!hasTasks) roles.mDataTask.InitData(level);
    TaskManager::Instance().UpdateTask();
    if (!hasTasks) CountTodaysSales();
    EventUpdateMethods(ResourceType::Level);
    EventUpdateMethods(ResourceType::Exp);
    PlayerManager::Send("TaskCheckEventKey");
    if (isNew)
    {
        // This is a reference into the saved record, so the next call finds nothing new and the
        // reward isn't paid twice.
        known = level;
        roles.mDataChapter->upLv = true;
        roles.mDataChapter.AddSaves();
        if (const up_levelProperty* row = up_levelAsset::Instance().Find(level)) Grant(*row);
        SceneManager::Instance().ShowWindos("UIPanel/QPH/UpgradePanel", {level});
    }
    BataManager::Instance().SaveDataImmediate();
}

void Chapters::RiseAlone()
{
    RoleManager& roles = RoleManager::Instance();
    // Raises the level where FollowLevel will look and copies the new figure into the role's
    // record: 6 becomes 7 in both.
    roles.mRoleInfo->expedite = ++CityManage::Instance().mUserData.lv;
    roles.mRoleInfo.AddSaves();
    FollowLevel();
}

Amounts Chapters::RewardsOf(const up_levelProperty& level)
{
    constexpr int32_t stone = 10007, clay = 10019, wood = 10022, goods = 2000, gold = 100'000;
    Amounts rewards(level.award);
    if (level.level != 2 && level.level != 3) return rewards;
    // A beginner gets plenty, whatever the table says.
    for (auto& [item, num] : rewards)
        if (item == GoldItem)
            num = gold;
        else if (item == clay || item == wood || (item == stone && level.level == 2))
            num = goods;
    // The loop raises only what the award lists: at level 2, 300 wood becomes 2000, but unlisted
    // wood isn't added. It leaves the stone of level 3 alone, because that is given here.
    return level.level == 3 ? rewards.And(stone, goods) : rewards;
}

void Chapters::Begin(int32_t chapter)
{
    auto& record = RoleManager::Instance().mDataChapter;
    // FollowLevel set this mark when the level came. The first reading of the card clears it, and
    // a later one has nothing to save.
    if (std::exchange(record->upLv, false)) record.SaveSoon();
    using Record = BuildingRules::Building;
    switch (chapter)
    {
    case 1:
        if (GuideUse().noviceval != firstGuideDone) NoviceManager::Instance().PlayNovice();
        return;
    case 2:
        return GuideToFarming();
    case 4:
        return Teach(&buildingProperty::need_tower, &Record::isNeedTower, &BuildingRules::IsHaveFire, 5, 101);
    case 5:
        return Teach(&buildingProperty::need_watchtower, &Record::isNeedWatchtower, &BuildingRules::IsHaveThief, 4,
                     102);
    case 8:
        return Teach(&buildingProperty::need_pharmacy, &Record::isNeedPharmacy, &BuildingRules::IsHavePlague, 4, 103);
    case 20:
        // The events from here to chapter 35 carry no values. Their conditions look at the city
        // itself, so what was done before the chapter began can count at once.
        return PlayerManager::Send("AllHouseUpLevelTask");
    case 23:
        return PlayerManager::Send("TradePartnerTask");
    case 28:
        return PlayerManager::Send("AndCityAlignTask");
    case 29:
        return PlayerManager::Send("TradePartnerCountTask");
    case 35:
        PlayerManager::Send("NeedCountHouseToLvTask");
        PlayerManager::Send("BuildWonderFinishTask");
        return PlayerManager::Send("NeedCountHouseToHighLvTask");
    case 40:
        // With a value, WonderStands also passes where it equals the task's all_level; without
        // one, as in chapter 35, only a finished gateWall counts.
        return PlayerManager::Send("BuildWonderFinishTask", {25005});
    }
}
