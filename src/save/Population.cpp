/*
 * Keeps the city's idle people, workers and soldiers in step with max_people and with the workers
 * noted on each building and wonder. Changes come in through two setters that choose by id, or
 * through MovePeople, which alters totals and lets SettlePeople work out the idle ones anew. When
 * too few are idle, TakeWorkersBack fetches workers; when some are idle and lackWorker shows open
 * places, HandOutWorkers employs them. Both use PutToWork for the totals and change the building's
 * or wonder's own count beside it.
 */
#include "common/ResourceType.h"
#include "config/tables/BuildingTables.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "records/saves/CityLife.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

#include <algorithm>

namespace
{
bool IsOnUnionFarm() { return ZLoadSceneManager::Instance().mCurGameProgress == GP_UnionFarm; }

/// The workers that the present stage of a wonder takes.
int32_t NeededWorkers(const DataWonders::Wonders& wonder)
{
    constexpr int32_t worker = 10042;
    const marvellousSpectacleProperty* row = marvellousSpectacleAsset::Instance().Find(wonder.buildId);
    int32_t need = 0;
    // The index counts stages from 1, so stage 3 reads resData[2]. An unknown wonder, or an index
    // of 0 or past the last stage, needs nobody.
    if (row && wonder.index > 0 && static_cast<size_t>(wonder.index) <= row->resData.size())
        for (const IdNum& price : row->resData[static_cast<size_t>(wonder.index) - 1].datas)
            if (price.id == worker) need = price.num;
    return need;
}

/// Without them, whole quarters would burn or fall ill. So of all buildings, theirs are left last and filled first.
bool IsGuard(const buildingProperty* row)
{
    using namespace BuildingKind;
    return row && row->Is(Watchtower, WatchHouse, Pharmacy);
}

/// The server counts these, so only their display follows.
void RefreshServersFigure(int32_t id)
{
    constexpr std::pair<int32_t, ResourceType> displays[] = {{RoleManager::GoldChange, ResourceType::Silver},
                                                             {RoleManager::ExpChange, ResourceType::Exp},
                                                             {RoleManager::LevelChange, ResourceType::Level},
                                                             {RoleManager::CrystalChange, ResourceType::Crystal}};
    for (const auto& [figure, display] : displays)
        if (figure == id) EventUpdateMethods(display);
}
} // namespace

void RoleManager::SetRoleData(int32_t id, int32_t num, bool isother)
{
    // Until isSetRes is set, the change only goes out as an event and no figure moves here.
    if (!isSetRes) return PlayerManager::Send("RoleDataSetEvent", {id, num, isother});
    DataRoleInfo& role = *mRoleInfo;
    mRoleInfo.AddSaves();
    switch (id)
    {
    case PeopleChange:
        if (isother)
            ChangePeople(num);
        else
            mRoleInfo.SetMaxPeople(std::max(0, role.max_people + num));
        EventUpdateMethods(ResourceType::People);
        return PlayerManager::Send("CityHaveAssignPeople");
    case WorkerChange:
        if (IsOnUnionFarm()) return;
        if (!isother)
            PutToWork(num);
        else if (num < 0)
        {
            role.worker += num;
            EmptyHomes(-num, false);
        }
        break;
    case SoldierChange:
        // Recruiting 5 with isother also takes 5 from the idle through ChangePeople, which may
        // call workers back; without it, the idle count just stops at 0. Discharging 10 with 95
        // idle and a maximum of 100 gives 100 idle, who may then fill open places.
        role.soldier += num;
        if (isother)
            SetRoleData(PeopleChange, -num, true);
        else if (num > 0)
            role.people = std::max(0, role.people - num);
        else
        {
            role.people = std::min(role.people - num, role.max_people);
            UpdatePeople();
        }
        break;
    case SoldierLoss:
        if (isother) break;
        role.soldier = std::max(0, role.soldier + num);
        if (num > 0) break;
        // Soldiers who are lost leave their homes too. The homes note them in moveToPeople, and
        // the maximum falls by the same loss.
        EmptyHomes(-num, true);
        mRoleInfo.SetMaxPeople(std::max(0, role.max_people + num));
        break;
    default:
        return RefreshServersFigure(id);
    }
    EventUpdateMethods(ResourceType::People);
}

void RoleManager::MovePeople(int32_t num, Place from, Place to)
{
    if (num < 1 || from == to) return;
    DataRoleInfo& role = *mRoleInfo;
    const auto change = [&](Place place, int32_t by)
    {
        // Those away aren't part of the maximum: 5 coming from Away to Work raise max_people and
        // worker by 5 each, so the difference that SettlePeople takes as idle stays the same.
        if (place == Place::Away) mRoleInfo.SetMaxPeople(std::max(0, role.max_people - by));
        if (place == Place::Work) role.worker = std::max(0, role.worker + by);
        if (place == Place::Army) role.soldier = std::max(0, role.soldier + by);
    };
    change(from, -num);
    change(to, num);
    SettlePeople();
}

void RoleManager::SettlePeople()
{
    DataRoleInfo& role = *mRoleInfo;
    const auto idle = [&] { return role.max_people - role.worker - role.soldier; };
    // This may be negative for a moment: a maximum of 100 with 70 workers and 40 soldiers gives
    // -10, and taking 10 workers back brings it to 0. The open places are counted before anyone is
    // employed, because HandOutWorkers stops when lackWorker is 0.
    role.people = idle();
    role.lackWorker = Vacancies();
    if (role.people < 0)
        TakeWorkersBack(-role.people, false);
    else
        HandOutWorkers(false);
    role.people = std::max(0, idle()); // homes may have gone while the soldiers stayed
    mRoleInfo.AddSaves();
    EventUpdateMethods(ResourceType::People);
    PlayerManager::Send("CityHaveAssignPeople");
}

int32_t RoleManager::Vacancies()
{
    int32_t vacancies = 0;
    // Each building is cut off at 0 by itself, so one with two workers too many doesn't hide two
    // open places elsewhere.
    for (const auto& [id, building] : mHaveHouserInfo.mAllBuilding())
        if (const buildingProperty* row = buildingAsset::Instance().Find(building->build_id); row && !building->isunion)
            vacancies += std::max(0, row->need_worker - building->workers);
    for (const auto& [id, wonder] : mWonders->mWondersDict)
        if (!wonder->isunion) vacancies += std::max(0, NeededWorkers(*wonder) - wonder->worker);
    return vacancies;
}

// Unlike SetRoleData, this doesn't wait for isSetRes. A shortage may draw workers from buildings
// of people_type 1 too, and people gained go only to buildings that are served and to wonders.
void RoleManager::SetAskedRoleData(int32_t id, int32_t num, bool isother)
{
    DataRoleInfo& role = *mRoleInfo;
    mRoleInfo.AddSaves();
    switch (id)
    {
    case ExpediteChange:
        role.expedite = std::max(0, role.expedite + num);
        return EventUpdateMethods(ResourceType::Crystal);
    case PeopleChange:
        if (!isother)
        {
            mRoleInfo.SetMaxPeople(std::max(0, role.max_people + num));
            break;
        }
        role.people += num;
        if (role.people < 0)
            TakeWorkersBack(-role.people, true);
        else if (role.lackWorker > 0)
            HandOutWorkers(true);
        PlayerManager::Send("CityHaveAssignPeople");
        break;
    case WorkerChange:
        if (!isother)
            PutToWork(num);
        else if (num < 0)
        {
            role.worker += num;
            EmptyHomes(-num, false);
        }
        break;
    default:
        return RefreshServersFigure(id);
    }
    EventUpdateMethods(ResourceType::People);
}

// Moves totals only; the caller changes the count of the building concerned. A negative num
// dismisses: -4 makes 4 more idle, 4 fewer at work and 4 more places open.
void RoleManager::PutToWork(int32_t num)
{
    DataRoleInfo& role = *mRoleInfo;
    role.people -= num;
    role.worker += num;
    role.lackWorker = std::max(0, role.lackWorker - num);
    mRoleInfo.AddSaves();
}

void RoleManager::ChangePeople(int32_t num)
{
    DataRoleInfo& role = *mRoleInfo;
    role.people += num;
    if (role.people > 0) return UpdatePeople();
    // With 3 idle and a change of -5, 2 workers are called back. On the union's farm none are, and
    // the shortage is dropped.
    if (!IsOnUnionFarm()) TakeWorkersBack(-role.people, false);
    role.people = 0;
}

// Who works on the union's farm isn't one of the city's people.

void RoleManager::TakeWorkersBack(int32_t missing, bool isFromAll)
{
    // The clamp needs its bounds in order, so missing must not be negative. The result tells
    // whether anyone left, so only buildings that changed are reported.
    const auto dismiss = [&](int32_t& workers)
    {
        const int32_t dismissed = std::clamp(workers, 0, missing);
        if (dismissed == 0) return false;
        PutToWork(-dismissed);
        workers -= dismissed;
        missing -= dismissed;
        return true;
    };
    for (const bool areGuards : {false, true})
        for (const auto& [id, building] : mHaveHouserInfo.mAllBuilding())
        {
            if (missing == 0) break;
            const buildingProperty* row = buildingAsset::Instance().Find(building->build_id);
            if (building->isunion || IsGuard(row) != areGuards) continue;
            if ((isFromAll || !row || row->people_type != 1) && dismiss(building->workers))
                mHaveHouserInfo.WorkersChanged(*building);
        }
    // Wonders come last, after even the guards.
    for (const auto& [id, wonder] : mWonders->mWondersDict)
        if (missing > 0 && !wonder->isunion && dismiss(wonder->worker)) mWonders.AddSaves();
}

void RoleManager::UpdatePeople()
{
    if (mRoleInfo->lackWorker > 0 && !IsOnUnionFarm()) HandOutWorkers(false);
}

void RoleManager::HandOutWorkers(bool isForServedOnly)
{
    DataRoleInfo& role = *mRoleInfo;
    const auto employ = [&](int32_t& workers, int32_t need)
    {
        // With 8 needed, 5 at work and 2 idle, 2 are employed. An overstaffed building gives a
        // negative number and is left alone.
        const int32_t employed = std::min(need - workers, role.people);
        if (employed <= 0) return false;
        PutToWork(employed);
        EventUpdateMethods(ResourceType::People);
        workers += employed;
        return true;
    };
    for (const bool areGuards : {true, false})
        for (const auto& [id, building] : mHaveHouserInfo.mAllBuilding())
        {
            const buildingProperty* row = buildingAsset::Instance().Find(building->build_id);
            if (building->isunion || IsGuard(row) != areGuards) continue;
            if (isForServedOnly && !OwnedBuildings::IsServed(*building)) continue;
            if (row && employ(building->workers, row->need_worker)) mHaveHouserInfo.WorkersChanged(*building);
            if (role.people <= 0 || role.lackWorker <= 0) break;
        }
    for (const auto& [id, wonder] : mWonders->mWondersDict)
    {
        if (!wonder->isunion && employ(wonder->worker, NeededWorkers(*wonder))) mWonders.AddSaves();
        if (role.people <= 0 || role.lackWorker <= 0) break;
    }
}

// Each home gives what it has until num is reached: for 10 out of homes with 4, 0 and 8, the first
// loses 4 and the last 6. The result is smaller than num when the homes hold fewer. num must not
// be negative.
int32_t RoleManager::EmptyHomes(int32_t num, bool isRefilled)
{
    int32_t gone = 0;
    for (const auto& [id, building] : *mHaveHouserInfo.mHouses)
    {
        auto& house = static_cast<DataHaveBuildingInfo::House&>(*building);
        const int32_t leaving = std::clamp(house.people_count, 0, num - gone);
        if (leaving == 0) continue;
        house.people_count -= leaving;
        if (isRefilled) house.moveToPeople += leaving;
        mHaveHouserInfo.AddSaves(house);
        gone += leaving;
        if (gone == num) break;
    }
    return gone;
}
