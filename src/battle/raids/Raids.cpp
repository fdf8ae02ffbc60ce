/*
 * Sends raiders from hostile cities against the player's city and follows them until they fall or
 * get home. UpdateInvader picks cities, notes the raid in the save and has LoadInvader set up a
 * wave, whose soldiers a routine of its own brings in one by one. Meanwhile UpdateWaves moves the
 * waves on at each pass and closes those that are over. The wave is shared between the list and
 * that routine, and its index tells which way it is going: a dead end of the path on the way in, 0
 * on the way home.
 */
#include "battle/raids/Raids.h"

#include "battle/raids/CitySoldiers.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "city/paths/ZPathPoint.h"
#include "city/people/PeopleManager.h"
#include "common/ServerTime.h"
#include "engine/Guarded.h"
#include "engine/Random.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "records/saves/Neighbours.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

COMPONENT(Raids)

namespace
{
using Wave = Raids::InvaderSoldierData;

struct Invaders
{
    int32_t count, modid;
    EJobType job;
};
// Ten in all, arriving in this order: five cavalrymen, four archers, one stone thrower.
constexpr Invaders kInvaders[] = {
    {5, 10153, EJobType::Cavalryman}, {4, 10154, EJobType::Archer}, {1, 10156, EJobType::StoneThrower}};

bool IsWorthRaiding() { return CityManage::Instance().mUserData.lv >= 31; }

/// At once, so that a raid outlasts a restart and one that is over doesn't come back.
void NoteRaid(int32_t cityid, bool isstart)
{
    CityInvData& record = *RoleManager::Instance().mCityInvData;
    // The time is written at the end of a raid as well as at its start, so the pause in
    // CitiesReadyToRaid counts from the end.
    record.GetCity(cityid) = {ZCommonFunction::GetNetworkTime(), cityid, isstart};
    BataManager::SaveNow(record);
}

std::vector<int32_t> CitiesReadyToRaid()
{
    constexpr int32_t hatred = 20, pause = 36'000;
    RoleManager& role = RoleManager::Instance();
    std::vector<int32_t> ready;
    for (const auto& [id, city] : role.mCitys->Citys)
    {
        // A relation of 20 still counts as hatred, 21 doesn't.
        if (city->relationValue > hatred) continue;
        const CityInvData::CityInv& last = role.mCityInvData->GetCity(city->cityId);
        // Strictly later: a raid noted at 1000 lets the city come again from 37001.
        if (!last.isstart && last.time + pause < ZCommonFunction::GetNetworkTime()) ready.push_back(city->cityId);
    }
    return ready;
}

std::vector<int32_t> DeadEnds(const ZPathPoint& path)
{
    std::vector<int32_t> ends;
    // A dead end has exactly one entry in mIds. The entrance at index 0 is left out, because a
    // wave's index of 0 means going home.
    for (int32_t index = 1; index < std::ssize(path.pathData); ++index)
        if (path.GetPathById(index).mIds.size() == 1) ends.push_back(index);
    return ends;
}

std::vector<ZPathPoint*> InvaderPaths()
{
    const PeopleManager* people = PeopleManager::FindInstance();
    if (!people || !people->invaderzpathpoint) return {};
    std::vector<ZPathPoint*> paths = people->invaderzpathpoint->GetAll<ZPathPoint>();
    // Paths without a dead end go, so that LoadInvader can draw a goal from any path left.
    std::erase_if(paths, [](const ZPathPoint* path) { return DeadEnds(*path).empty(); });
    return paths;
}

template <class T>
T AnyOf(const std::vector<T>& choices)
{
    // The choices must not be empty. Range excludes its upper bound, so the index stays inside.
    return choices[static_cast<size_t>(Random::Range(0, static_cast<int32_t>(choices.size())))];
}

bool HasReachedGoal(const Wave& wave, float within)
{
    const Vector2 goal = CitySoldiers::PointOf(*wave.zpp, wave.index);
    // One soldier near the goal is enough for the whole wave. The handles are used untested, so
    // Bury has to run first.
    return std::ranges::any_of(wave.unitlist,
                               [&](const Handle<Unit>& unit) { return (unit->Pos() - goal).Length() <= within; });
}

/// He doesn't go back to a point that he has passed.
void MarchOn(Unit& unit, const Wave& wave)
{
    std::vector<Vector2> route = CitySoldiers::RouteTo(unit, *wave.zpp, wave.index);
    // If he is nearer to the second point than the first point is, he has passed the first. With
    // points at 0 and 10, a man at 3 has 7 to go and skips the first; a man at -2 has 12 to go and
    // keeps it.
    if (route.size() > 1 && (route[1] - unit.Pos()).Length() < (route[1] - route[0]).Length())
        route.erase(route.begin());
    CitySoldiers::Follow(unit, route);
}

void Advance(Wave& wave)
{
    CitySoldiers::Bury(wave.unitlist);
    // On the way home, the first man within 2 of the entrance takes the whole wave off the field.
    // On the way in, the first within 5 of the goal turns it round.
    if (wave.index == 0 && HasReachedGoal(wave, 2))
        for (const Handle<Unit>& unit : std::exchange(wave.unitlist, {})) ZTInput::Instance().DeleteUnit(unit.Get());
    else if (wave.index != 0 && HasReachedGoal(wave, 5))
        wave.index = 0;

    for (const Handle<Unit>& unit : wave.unitlist)
    {
        if (unit->FSM() == FSM_SKILL) continue;
        // A chance of one in four for each soldier at each pass, whether or not he has an enemy.
        if (Random::Range(0, 4) == 0) CitySoldiers::KillResident(*unit, "RaidersKilledEvent");
        // Those still running keep their route, so after the turn they finish the old stretch
        // before they head home.
        if (!CitySoldiers::Engage(*unit) && unit->FSM() != FSM_RUN) MarchOn(*unit, wave);
    }
}
} // namespace

void Raids::LoadWarInvader()
{
    // Also stops the routines that were still bringing in soldiers, as they run under the same
    // owner.
    Routines::StopAll(this);
    Routines::Start(this, Watch(), "Raids");
    if (!IsWorthRaiding()) return;
    // A raid that was under way in the save starts afresh with a full wave.
    for (const CityInvData::CityInv& raid : std::vector(RoleManager::Instance().mCityInvData->CityInvList))
        if (raid.isstart) LoadInvader(raid.cityid);
}

Routine Raids::Watch()
{
    constexpr int32_t secondsAPass = 5, secondsAChance = 60;
    for (int32_t seconds = secondsAPass;; seconds += secondsAPass)
    {
        co_await Seconds(secondsAPass);
        Guarded("the invaders", [this] { UpdateWaves(); });
        // Waves move every 5 seconds, new raids get their chance at every twelfth pass.
        if (seconds % secondsAChance == 0) Guarded("the invaders", [this] { UpdateInvader(); });
    }
}

/// However many hate him, about one comes in a minute.
void Raids::UpdateInvader()
{
    if (!IsWorthRaiding()) return;
    const std::vector<int32_t> ready = CitiesReadyToRaid();
    for (const int32_t cityid : ready)
    {
        // Each of n cities has a chance of 1 in n. A single one is sure to come; of four, one
        // comes on average, but with a chance of about 32% none does, and several may.
        if (Random::Range(0, static_cast<int32_t>(ready.size())) != 0) continue;
        NoteRaid(cityid, true);
        LoadInvader(cityid);
    }
}

void Raids::LoadInvader(int32_t cityid)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/CityInvaderHintPanel", WT_NoClose, {cityid});
    const std::vector<ZPathPoint*> paths = InvaderPaths();
    if (paths.empty()) return;
    const auto wave = std::make_shared<Wave>();
    wave->cityid = cityid;
    wave->zpp = AnyOf(paths);
    wave->index = AnyOf(DeadEnds(*wave->zpp));
    InvaderSoldierDataList.push_back(wave);
    Routines::Start(this, LoadInvaderSoldier(wave), "LoadInvaderSoldier");
}

Routine Raids::LoadInvaderSoldier(std::shared_ptr<Wave> wave)
{
    // Those still to come are counted, so that UpdateWaves doesn't close a wave whose first men
    // have all fallen. Ten men at 0.6 seconds apart need 5.4 seconds from first to last, longer
    // than one pass.
    for (const Invaders& kind : kInvaders) wave->toCome += kind.count;
    for (const Invaders& kind : kInvaders)
        for (int32_t i = 0; i < kind.count; ++i)
        {
            Unit& unit = CitySoldiers::LoadWallSolider(kind.modid, EBattleCamp::B, kind.job, *wave->zpp);
            wave->unitlist.emplace_back(&unit);
            --wave->toCome;
            MarchOn(unit, *wave);
            co_await Seconds(0.6f);
        }
}

void Raids::UpdateWaves()
{
    // Goes over a copy, because finished waves are erased from the list inside the loop.
    for (const auto& wave : std::vector(InvaderSoldierDataList))
    {
        Advance(*wave);
        // A wave is over when nobody is left and nobody is still to come, whether it was beaten or
        // got home.
        if (!wave->unitlist.empty() || wave->toCome > 0) continue;
        NoteRaid(wave->cityid, false);
        std::erase(InvaderSoldierDataList, wave);
    }
}
