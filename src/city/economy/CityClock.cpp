/*
 * Polls the records and carries out what has come due. CityClock runs the passes that go on in
 * each scene, ThreadManager those tied to one scene, both through the same endless routine. A step
 * compares a stored start and duration with the network time, changes the record, and lets the
 * rest of the game know by an event. The events registered in OnInit lead back from such steps, so
 * that a new stage found by CropGrowth returns to its GrowState.
 */
#include "city/economy/CityClock.h"

#include "city/buildings/Disasters.h"
#include "city/economy/CropGrowth.h"
#include "city/economy/Seasons.h"
#include "city/kinds/Artists.h"
#include "city/kinds/StorageRules.h"
#include "city/kinds/Wonders.h"
#include "common/ServerTime.h"
#include "engine/Guarded.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "framework/PlayerManager.h"
#include "records/saves/Neighbours.h"
#include "save/Marches.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
// Doesn't end by itself; whoever starts it has to stop it. `pass` is taken by value so that the
// coroutine keeps its own copy, since a caller's temporary is gone by the second round. The pause
// comes after the pass, so a slow pass delays the next one and they don't overlap.
Routine EveryTenthSecond(std::function<void()> pass)
{
    while (true)
    {
        Guarded("报错=", pass);
        co_await Seconds(0.1f);
    }
}

void UpdateHouseTaxes(OwnedBuildings& owned, int64_t now)
{
    owned.mHouses->Each(
        [&](DataHaveBuildingInfo::House& house)
        {
            // The flag keeps a house from being announced again at the next pass. With a start at
            // 1000 and 600 seconds needed, it is due at 1600.
            if (house.isTaxes || house.people_count < 1 || now - house.startTime < house.taxesNeedTime) return;
            house.isTaxes = true;
            PlayerManager::Send("HouseCantTaxes", {house.id});
            owned.AddSaves(house);
        });
}

/// One march at the most.
void UpdateMarchQueue(int64_t now)
{
    MarchRecord& marches = RoleManager::Instance().mDataMarch;
    // Returning with the call ends the walk over the list, so BackCity and EndTime may change it;
    // another march that is due waits for the next pass. The way back has its own duration, chosen
    // by `isArrive`.
    for (const MarchRecord::March& march : marches->mMarchs)
        if (now - march->startTime >= (march->isArrive ? march->backCityTime : march->totalTime))
            return march->isArrive ? marches.BackCity(march) : marches.EndTime(march);
}

void YieldDataUpdate(OwnedBuildings& owned, int64_t now)
{
    // A finished cycle is closed once, as `isHarvest` then holds it until it is collected. The
    // second branch sets waiting buildings going again, but not those of the union.
    for (const auto& [id, building] : owned.mAllBuilding())
        if (building->isWork == 1 && !building->isHarvest && now - building->startTime >= building->totalTime)
        {
            BuildingRules(*building).EndTime();
            owned.AddSaves(*building);
        }
        else if (!building->isunion && BuildingRules(*building).IsWaiting())
            BuildingRules::Of(*building)->GoOn();
}

/// The first that has taken its time is told of, and taken off its list.
template <class File, class Request>
void AnswerFirstDue(Record<File>& record, std::vector<Request> File::* list, const char* event, int64_t now)
{
    std::vector<Request>& requests = (*record).*list;
    // `endTime` is a duration here, not a moment: a request from 1000 with 300 is due at 1300.
    const auto due =
        std::ranges::find_if(requests, [now](const Request& one) { return now - one.startTime >= one.endTime; });
    if (due == requests.end()) return;
    // The listeners get a copy of their own, because the erase below destroys the request in the
    // list.
    PlayerManager::Send(event, {std::make_shared<const Request>(*due)});
    requests.erase(due);
    record.AddSaves();
}

ThreadManager& NewThreadManager()
{
    return SceneObject::Create("ThreadManager", &Scene::Active()).Add<ThreadManager>();
}
} // namespace

void CityClock::OnInit()
{
    Routines::Start(this, EveryTenthSecond(CityThread), "the city's clock");
    events.RegEvent("DrillSoldierEvent",
                    [](const Args&) { RoleManager::Instance().SetGameData(ResourceType::Soldier); });
    events.RegEvent("BeginWeatherVariations", [](const Args&) { CropGrowth::SetWeatherCount(); });
    events.RegAction<CropType>("WheatGrowState", CropGrowth::GrowState);
}

void CityClock::OnDispose()
{
    Routines::StopAll(this);
    events.Clear();
}

void CityClock::CityThread()
{
    // Read once, so that the steps of a pass judge by the same second.
    const int64_t now = ZCommonFunction::GetNetworkTime();
    OwnedBuildings& o = RoleManager::Instance().mHaveHouserInfo;
    UpdateHouseTaxes(o, now);
    CropGrowth::UpdateResourceYield(now);
    UpdateMarchQueue(now);
    o.mMills->Each([now](DataHaveBuildingInfo::Mill& mill) { MillRules(mill).UpdateFoodYield(now); });
    YieldDataUpdate(o, now);
    Artists::Perform(now);
    Seasons::UpdateSeason(now);
}

void ThreadManager::ThreadUpdate()
{
    ThreadManager& manager = NewThreadManager();
    // The closure refers to the component, so the routine is started on that same component and
    // must not outlive it.
    manager.StartRoutine(EveryTenthSecond([&manager] { manager.CityThread(); }));
    PlayerManager::Send("AndCityAlignTask", {129});
}

void ThreadManager::ThreadWonderUpdate()
{
    NewThreadManager().StartRoutine(EveryTenthSecond(Wonders::UpdateWonderData));
}

void ThreadManager::CityThread()
{
    const int64_t now = ZCommonFunction::GetNetworkTime();
    // True for the first pass in a new second, though some ten passes fall into it. `lateTime` has
    // to be moved after this test, and `max` keeps it from going back when the clock does: after
    // 101, a reading of 99 counts nothing, and 102 is the next that does.
    Disasters::UpdateCityDebuff(now, now > lateTime);
    lateTime = std::max(lateTime, now);

    RoleManager& roles = RoleManager::Instance();
    AnswerFirstDue(roles.mDataGiveCityGift, &DataGiveCityGift::giveGifts, "CityGiveGiftEvent", now);
    AnswerFirstDue(roles.mDataTrade, &DataTrade::Trades, "CityTradeEvent", now);
    AnswerFirstDue(roles.mDataAlliance, &DataAlliance::Alliances, "CityAlliancEvent", now);
    AnswerFirstDue(roles.mDataAid, &DataAid::Aids, "CityDataAidEvent", now);
    Wonders::UpdateWonderData();
}
