/*
 * Runs the neighbours' marches in the background of every scene. A timer in OnUpdate lets a
 * hostile city send an army, which is entered in the march record; when the event of its arrival
 * comes, ArmyArrives either notes it in cityInvade or adds it to the running defence. Requests for
 * aid, bribes and battle sounds come in as events too, all registered in Init. GetCiytInvade reads
 * the noted city later, when the question can be put to the player.
 */
#include "battle/siege/GlobalData.h"

#include "battle/siege/BattleSounds.h"
#include "battle/siege/scene/GateWallUpdate.h"
#include "battle/siege/SiegeRecord.h"
#include "city/neighbours/Envoys.h"
#include "city/neighbours/Neighbour.h"
#include "common/DialogManager.h"
#include "config/tables/WorldTables.h"
#include "engine/Random.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "framework/window/ZTipsManger.h"
#include "save/Marches.h"
#include "save/PlayerRecords.h"
#include "save/RoleManager.h"

namespace
{
// The name is taken by value because the routine may wait here long after the caller's string is
// gone.
Routine TellOfArmy(std::string city, int32_t minutes)
{
    co_await Until(ZTipsManger::CanRead);
    DialogManager::ShowTips("255", {city, minutes});
}

// Rolls between half and all of each garrison, then cuts the result to 250. A count of 100 sends
// 50 or more; from 500 on the half alone reaches the limit, so exactly 250 go.
SiegeRecord::Carried AidOf(const DataCitys::City& city, const city_mapProperty& row)
{
    constexpr int32_t most = 250; // of a kind
    SiegeRecord::Carried carried;
    const auto spare = [&](const std::vector<int>& garrison, int32_t count)
    {
        // The first number of a garrison row is the kind of figure and becomes the key; a row with
        // fewer than two numbers sends nobody.
        if (count > 0 && garrison.size() > 1) carried[garrison[0]] = std::min(Random::Range(count / 2, count), most);
    };
    spare(row.infantry, city.infantry);
    spare(row.archer, city.archer);
    spare(row.cavalry, city.cavalry);
    return carried;
}

// The checks run from a march already under way, through an empty garrison, to poor relations, and
// the first that fails gives the answer. Only aid that really sets out costs 10 points of
// relation.
void AnswerCallForAid(int32_t cityId)
{
    const auto city = Neighbour::Find(cityId);
    if (!city) return;
    Envoys::ComeBack();
    MarchRecord& marches = RoleManager::Instance().mDataMarch;
    if (marches.IsHave(cityId)) return Envoys::Tell("254", *city);
    const SiegeRecord::Carried carried = AidOf(city->data, city->row);
    if (carried.empty()) return Envoys::Tell("253", *city);
    if (!city->IsMeetAid()) return Envoys::Tell("{0}拒绝出兵，先多送些它需要的货物吧。", *city);
    marches.Add(cityId, MarchRecord::Aid, carried);
    Envoys::Tell("252", *city);
    city->MinusRelationValue(10);
}

bool IsHostile(const DataCitys::City& city)
{
    // A relation of 5 still counts as hostile, 6 doesn't. A city with a march of either sort under
    // way is passed over, so it never has an attack and aid on the road together.
    return city.cityId != SiegeRecord::ownCity && city.relationValue <= 5 && city.relation == Neighbour::Independent &&
           city.isConquer == 0 && !RoleManager::Instance().mDataMarch.IsHave(city.cityId);
}
} // namespace

void GlobalData::Begin()
{
    if (!FindInstance()) SceneObject::Create("GlobalData", &Scene::Persistent()).Add<GlobalData>();
}

void GlobalData::Init()
{
    // Each handler reads its first argument, so an event that comes without arguments is dropped
    // here.
    const auto on = [this](const char* event, AnyCallEvent handler)
    { mMsgMesh.RegEvent(event, [handler](const Args& args) { args.Count() > 0 ? handler(args) : void(); }); };
    on("CityDataAidEvent",
       [](const Args& args) { AnswerCallForAid(args.Get<std::shared_ptr<const DataAid::Aid>>(0)->cityId); });
    on("MarchEndBeginAttackEvent",
       [this](const Args& args) { ArmyArrives(args.Get<MarchRecord::March>(0)->tagetCityId); });
    // A bribe clears the note only if it was paid to the city that is waiting; another city's
    // leaves it alone.
    on("InvaderBribed",
       [this](const Args& args) { args.Get<int32_t>(0) == cityInvade->cityId ? SetInvader(0) : void(); });
    on("BattleSoundEvent", [](const Args& args)
       { BattleSounds::Strike(args.Get<AnimatoinEnum>(0), AnimatoinStatueEnum{args.Get<int32_t>(1)}); });
    on("DieBattleSoundEvent", [](const Args& args) { BattleSounds::Death(args.Get<AnimatoinEnum>(0)); });
}

void GlobalData::OnUpdate()
{
    if ((invadetime += Time::DeltaSeconds()) <= tttt) return;
    invadetime = 0;
    CheckCityInvade();
}

void GlobalData::CheckCityInvade()
{
    for (const Neighbour& city : Neighbour::All())
    {
        // Each hostile city has one chance in twenty per check, and the first that hits ends the
        // check, so at most one army sets out at a time.
        if (!IsHostile(city.data) || Random::Range(0, 20) != 0) continue;
        // From 10 seconds the pause grows to 10,000, about two and three quarter hours, for as
        // long as this object lives.
        tttt = 10'000;
        RoleManager::Instance().mDataMarch.Add(city.data.cityId, MarchRecord::Attack);
        city.data.isTrade = 0;
        city.AddSaves();
        Routines::Start(this, TellOfArmy(city.Name(), city.row.go_time), "an army on its way");
        return;
    }
}

void GlobalData::ArmyArrives(int64_t cityId)
{
    if (!Neighbour::Find(cityId)) return;
    // Only a siege in which the player defends can be joined. In all other cases the army is noted
    // and waits, and the event goes out only when no siege is running.
    if (!SiegeRecord::IsRunning() || SiegeRecord::PlayerAttacks())
    {
        SetInvader(static_cast<int32_t>(cityId));
        if (!SiegeRecord::IsRunning())
            PlayerManager::Send("MarchEndBeginAttackPlaneEvent", {static_cast<int32_t>(cityId)});
        return;
    }
    const StrongholdInfo::Side& enemies = SiegeRecord::Info().EnemyCityDict;
    // This must be a copy made before LoadEmenySoldier, which overwrites the totals in place;
    // JoinEnemy needs the old numbers beside the new. A city that isn't in the siege yet gets an
    // empty set.
    const auto before =
        enemies.contains(cityId) ? enemies.at(cityId)->SoldierTotalValue : CombatCitySoldier::Soldiers();
    SiegeRecord::LoadEmenySoldier(cityId);
    if (GateWallUpdate* siege = GateWallUpdate::FindInstance()) siege->JoinEnemy(cityId, before);
}

// There is room for one waiting army: a later arrival replaces the earlier one.
void GlobalData::SetInvader(int32_t cityId)
{
    cityInvade->cityId = cityId;
    BataManager::SaveNow(*cityInvade);
}

void GlobalData::GetCiytInvade()
{
    if (const int32_t cityId = Instance().cityInvade->cityId; cityId > 0)
        SceneManager::Instance().ShowWindos("UIPanel/QPH/CiytInvadeConfirmPanel", WT_NoClose, {cityId});
}
