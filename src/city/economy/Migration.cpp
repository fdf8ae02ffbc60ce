/*
 * Moves people into houses with room and lets them go when support is low, and starts the walks
 * that show it. The wait and the arrivals rest on the same pick of up to three houses, so there is
 * no wait when none can be picked. The counts of the house and of the city change at once; the
 * walking figures only set out after that.
 */
#include "city/economy/Migration.h"

#include "city/buildings/Site.h"
#include "city/economy/Census.h"
#include "city/grid/BuildGridManager.h"
#include "city/kinds/HouseRules.h"
#include "city/people/Routes.h"
#include "common/ServerTime.h"
#include "engine/Random.h"
#include "engine/scene/Scene.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "records/online/CityManage.h"
#include "save/OwnedBuildings.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"
#include "trade/ShopCommodities.h"

namespace
{
/// The first three. Those of the city that the player looks at go before those of his others, or a second city would
/// stay empty while the first one has any room. Those without a road, where nobody can move in, come last, or they
/// would keep the others empty.
std::vector<DataHaveBuildingInfo::House*> HousesWithRoom()
{
    const std::optional<Land> shown = BuildGridManager::ShownLand();
    const auto rank = [&](const DataHaveBuildingInfo::House& house)
    {
        // With no city on show, each house with a road ranks 0.
        return !house.isHaveWay ? 2 : shown && Land::Of(house) != *shown ? 1 : 0;
    };
    std::vector<DataHaveBuildingInfo::House*> houses;
    // One pass for each rank keeps the houses of a rank in their stored order.
    for (const int turn : {0, 1, 2})
        RoleManager::Instance().mHaveHouserInfo.mHouses->Each(
            [&](DataHaveBuildingInfo::House& house)
            {
                if (rank(house) == turn && house.moveToPeople > 0 && houses.size() < 3) houses.push_back(&house);
            });
    return houses;
}

// Takes the id and not the house, which may be gone when the delay is over.
Routine ShowMigrant(float delay, int64_t house)
{
    co_await Seconds(delay);
    using enum AnimatoinEnum;
    constexpr AnimatoinEnum peopleList[] = {WORKER12001, WORKER12009, WORKER12010};
    Routes::PeopleFindPathMoveToBuild(Routes::merchantPoints(1), house, peopleList[Random::Range(0, 3)],
                                      Routes::MoveType::Once);
}
} // namespace

std::optional<float> Migration::NextWait()
{
    if (HousesWithRoom().empty()) return std::nullopt;
    const UserData& user = CityManage::Instance().mUserData;
    const bool isQuicker = ShopCommodities::IsUnlock(138);
    // Having 138 unlocked cuts the wait from 3 seconds to 1 with `isMonth`, and from 40 to 20
    // without.
    const float wait = user.isMonth ? (isQuicker ? 1 : 3) : (isQuicker ? 20 : 40);
    if (Site::IsUnionFarm() ? wait < 40 : user.isMonth != isQuicker)
        Debuge::Log(fmt::format("加速了移民时间={}", wait));
    return user.lv < 6 && !Site::IsUnionFarm() ? 3 : wait;
}

void Migration::InitPeopleMoveToCity()
{
    for (float delay = 0; const auto& house : HousesWithRoom())
    {
        AddPeople(*house, 3);
        // The delay grows before it is passed on, so the walks begin after 2, 4 and 6 seconds.
        if (!Site::IsUnionFarm()) Routines::Start(Scene::Active(), ShowMigrant(delay += 2, house->id), "a migrant");
    }
}

void Migration::AddPeople(DataHaveBuildingInfo::House& house, int32_t count)
{
    HouseRules rules(house);
    if (house.isHaveFire || house.isHaveThief || house.isHavePlague)
    {
        rules.IsHaveFire(false);
        rules.IsHavePlague(false);
        rules.IsHaveThief(false);
        return;
    }
    if (!house.isHaveWay || house.moveToPeople < 1) return;
    // Must come before the count is raised, or an empty house would no longer be known as such.
    if (house.people_count == 0) house.startTime = ZCommonFunction::GetNetworkTime();
    // With room for 2 and a count of 3, two move in. What one field gains the other loses, so
    // their sum stays the same.
    const int32_t num = std::min(house.moveToPeople, count);
    house.people_count += num;
    house.moveToPeople -= num;
    RoleManager::Instance().MovePeople(num, RoleManager::Place::Away, RoleManager::Place::Idle);
    if (house.moveToPeople == 0) rules.HouseNeed();
    PlayerManager::Send("MovePeopleTask", {num});
    PlayerManager::Send("HousePeopleFlyEvent", {house.id, num});
    rules.AddSaves();
}

bool Migration::UpdatePeopleLoss()
{
    // The draw is 0 to 99: support of 70 holds against 71 draws of 100, and 99 or more against all
    // of them.
    if (CityManage::Instance().mUserData.humanHeart >= Random::Range(0, 100)) return false;
    RoleManager& roles = RoleManager::Instance();
    std::vector<int64_t> homes;
    roles.mHaveHouserInfo.mHouses->Each(
        [&](const DataHaveBuildingInfo::House& house)
        {
            if (!house.isunion && house.people_count > 0) homes.push_back(house.id);
        });
    if (roles.mRoleInfo->people < 1 || homes.empty()) return true;
    // Each inhabited house is as likely as the next, however many live in it.
    const int64_t home = homes[Random::Range(0, static_cast<int32_t>(homes.size()))];
    Census::MuinePeople(home, 1);
    ShowLeaving(home);
    return true;
}

void Migration::ShowLeaving(int64_t building)
{
    Routes::PeopleFindPathBuildMoveToPoint(building, Routes::merchantPoints(1), AnimatoinEnum::WORKER12010,
                                           Routes::MoveType::Once);
}
