/*
 * Keeps the numbers of residents, workers and soldiers in step with the buildings on record, the
 * map and the server. LoadHouse does the whole round: it drops records without an object, staffs,
 * fills houses, lets the needs catch up, and derives the role's totals from the result. Houseerer
 * runs only the dropping and catching up, and CheckHouse tells whether the totals still agree.
 * They all work on the shared records in mHaveHouserInfo, so the order of the steps matters.
 */
#include "city/economy/Census.h"

#include "city/buildings/Coverage.h"
#include "city/buildings/Site.h"
#include "city/economy/SoldierRolls.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/kinds/HouseRules.h"
#include "common/Requests.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "protocol/C2G_UploadingPeople.h"
#include "records/online/CityManage.h"
#include "records/saves/CityLife.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace Census
{
namespace
{
using House = DataHaveBuildingInfo::House;
using Rules = std::vector<std::unique_ptr<BuildingRules>>;
constexpr int32_t alwaysStaffed = 1; // a row's people_type

OwnedBuildings& All() { return RoleManager::Instance().mHaveHouserInfo; }

/// Whether it belongs on the map that is shown.
bool IsOwn(const DataHaveBuildingInfo::Building& building)
{
    return BuildGridManager::ShownLand() == Land::Of(building) && !building.isunion;
}

int32_t Residents()
{
    // The sum covers all houses on record, not just those of the shown map.
    int32_t sum = 0;
    All().mHouses->Each([&](const House& house) { sum += house.people_count; });
    return sum;
}

bool IsKnownToServer(int32_t residents)
{
    // With 100 residents the server's number has to be 128.
    constexpr int32_t withoutHouses = 28; // whom it counts besides
    return CityManage::Instance().mUserData.maxPeople == residents + withoutHouses;
}

/// Of all that have a row and aren't the union's.
Rules PlayersBuildings()
{
    // The row is tested here since StaffWhatIsAlwaysStaffed reads it without asking.
    Rules found;
    for (const auto& [id, building] : All().mAllBuilding())
        if (!building->isunion && buildingAsset::Instance().Find(building->build_id))
            found.push_back(BuildingRules::Of(id));
    return found;
}

void DropOrphans()
{
    // An empty map would make every building look like an orphan and wipe the records, so it ends
    // here.
    const auto& map = BuildGridManager::Instance().mQuadTree;
    if (!Site::IsShown() || Site::IsUnionFarm() || !map->builds || map->builds->mBuildDatas.empty()) return;
    // The loop runs over a copy, as Drop takes entries out of the original.
    for (const auto& [id, building] : BuildingMap(All().mAllBuilding()))
    {
        if (!IsOwn(*building) || map->BGet(id)) continue;
        BuildingRules::Drop(id);
        Debuge::Log("有脏数据" + std::to_string(building->build_id));
    }
}

/// Gives how many jobs the shown city has.
int32_t StaffWhatIsAlwaysStaffed(const Rules& buildings)
{
    // An always staffed building that needs 5 but has 3 is raised to 5; another with 4 keeps them,
    // and together they make 9 jobs.
    int32_t jobs = 0;
    for (const auto& one : buildings)
    {
        if (!IsOwn(one->building)) continue;
        if (one->Row().people_type == alwaysStaffed)
        {
            one->building.workers = one->Row().need_worker;
            one->UpdateOwnBuild();
            one->AddSaves();
        }
        jobs += one->building.workers;
    }
    return jobs;
}

// Houses are filled whole until the deficit is gone, so it may overshoot. With a deficit of 5, a
// house for 8 with 6 in it takes 2 and leaves 3; the next with 4 takes 4 and leaves -1, and the
// rest stay as they are.
void FillHouses(int32_t deficit)
{
    All().mHouses->Each(
        [&](House& house)
        {
            const buildingProperty* row = buildingAsset::Instance().Find(house.build_id);
            if (deficit < 1 || !row) return;
            deficit -= row->get_people - std::exchange(house.people_count, row->get_people);
            house.moveToPeople = 0;
            All().AddSaves(house);
        });
}

void FollowMap(House& house)
{
    const GridPointPtr point = BuildGridManager::Instance().GetShown(house.id);
    if (!point || !IsOwn(house)) return;
    // The map decides which row a house has, and the record follows. That must come before
    // HouseNeed, which would otherwise judge by the old row.
    if (point->buidlId != house.build_id)
    {
        Debuge::Log("ID错了");
        All().AddChangeBuild(point->buidlId, house);
    }
    HouseRules(house).HouseNeed();
}

/// Those who work in the cities, and on their wonders.
int32_t Workers()
{
    int32_t workers = 0;
    for (const auto& [id, building] : All().mAllBuilding()) workers += building->isunion ? 0 : building->workers;
    for (const auto& [id, wonder] : RoleManager::Instance().mWonders->mWondersDict)
        workers += wonder->isunion ? 0 : wonder->worker;
    return workers;
}
} // namespace

bool MuinePeople(int64_t id, int32_t num)
{
    const auto building = All().GetBuilding(id);
    if (!building) return false;
    House* home = nullptr;
    // Without workers the id is taken for that of a house. Otherwise the last house in the loop
    // that has residents and isn't the union's gives them up.
    if (building->workers < 1)
        home = All().mHouses->Get(id).get();
    else
        All().mHouses->Each([&](House& house) { home = !house.isunion && house.people_count > 0 ? &house : home; });
    // One house must supply them all: with 5 at home and 6 wanted, nothing is changed.
    if (!home || home->people_count < num) return false;

    home->people_count -= num;
    All().AddSaves(*home);
    HouseRules(*home).HouseNeed();
    RoleManager::Instance().MovePeople(num, RoleManager::Place::Idle, RoleManager::Place::Away);
    return true;
}

bool CheckHouse()
{
    // The idle can't fall below 0: of 100 people with 60 workers and 50 soldiers, 0 are expected.
    const DataRoleInfo& role = *RoleManager::Instance().mRoleInfo;
    return Residents() == role.max_people && Workers() == role.worker && SoldierRolls::Count() == role.soldier &&
           role.people == std::max(0, role.max_people - role.worker - role.soldier) && IsKnownToServer(role.max_people);
}

void LoadHouse(bool isLogged)
{
    // Orphans go before any rules are made, or the list below would hold rules for dropped
    // buildings.
    DropOrphans();
    const Rules buildings = PlayersBuildings();
    // The jobs are counted after the staffing, since they set how many residents FillHouses has to
    // find.
    const int32_t jobs = StaffWhatIsAlwaysStaffed(buildings);
    if (isLogged) Debuge::LogError("人品=" + std::to_string(Residents()));
    FillHouses(jobs - Residents());
    for (const auto& one : buildings)
        if (IsOwn(one->building) && All().mHouses->contains(one->building.id)) one->UpdateOwnBuild();
    CatchUp();
    // By now the coverage is reckoned, so the needs of the houses rest on the current state.
    All().mHouses->Each(FollowMap);

    const int32_t residents = Residents();
    if (isLogged) Debuge::LogError("人品s=" + std::to_string(residents));
    // The old max_people is still needed for this comparison and is overwritten only below. With
    // 120 before, 100 now and 148 at the server, the new number is sent, as 100 + 28 isn't 148.
    RoleRecord& role = RoleManager::Instance().mRoleInfo;
    // It hears at once of those who come, but only here of those who have left.
    if (residents <= role->max_people && !IsKnownToServer(residents))
        ZCommonFunction::Send(C2G_UploadingPeople{.num = residents});
    role.SetMaxPeople(residents);
    role->worker = Workers();
    role->soldier = SoldierRolls::Count();
    // This comes last, when all three totals are set.
    RoleManager::Instance().SettlePeople();
}

void CatchUp()
{
    // If the coverage has changed, all shown buildings are updated; otherwise only those that have
    // something unmet, by their mark or by a fresh look. The map is copied so that an update can't
    // upset the loop.
    const bool isServedAnew = Coverage::Reckon();
    for (const auto& [id, building] : BuildingMap(All().mAllBuilding()))
        if ((isServedAnew || !building->isAllMeet || !OwnedBuildings::IsAllMeet(*building)) && Site::IsShown(*building))
            BuildingRules::Of(*building)->UpdateOwnBuild();
    if (isServedAnew) All().mHouses->Each([](House& house) { HouseRules(house).HouseNeed(); });
}

void Houseerer()
{
    // Dropping comes first, so that no orphan is updated.
    DropOrphans();
    CatchUp();
}

void PeopleCount()
{
    // Only writes to the log; no house is changed.
    All().mHouses->Each(
        [](House& house)
        {
            const buildingProperty& row = HouseRules(house).Row();
            Debuge::LogError(fmt::format("{} {} name={}", house.build_id, row.get_people,
                                         ZCommonFunction::TranslationString(row.name)));
        });
}
} // namespace Census
