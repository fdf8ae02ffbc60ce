/*
 * Keeps guards at the gates and animals on their paths while the player is in the city. Begin
 * starts one endless routine, which looks after the garrisons at each pass and after the animals
 * at every fourth. A garrison pass first brings the hidden gates into line with what is built,
 * then recruits, and then has each guard fight or walk. The lists hold handles, which may turn
 * empty when a unit is deleted, so they are tested or cleared out before use.
 */
#include "battle/raids/Patrols.h"

#include "battle/raids/CitySoldiers.h"
#include "battle/scene/ZTInput.h"
#include "battle/units/Unit.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "city/paths/ZPathPoint.h"
#include "city/people/PeopleManager.h"
#include "city/scene/Models.h"
#include "city/tiling/pieces/GateTile.h"
#include "city/works/Garrisons.h"
#include "engine/Guarded.h"
#include "records/saves/CityLife.h"
#include "save/RoleManager.h"

COMPONENT(Patrols)

void Patrols::Begin()
{
    AddAnimalData();
    // Entering the city again would otherwise leave two Watch routines running side by side.
    Routines::StopAll(this);
    Routines::Start(this, Watch(), "Patrols");
}

void Patrols::AddAnimalData()
{
    AnimalMoveDataList.clear();
    // The units start out empty; UpdateAnimals fills them on its first pass.
    if (const PeopleManager* people = PeopleManager::FindInstance(); people && people->zpathpoint)
        for (ZPathPoint* path : people->zpathpoint->GetAll<ZPathPoint>()) AnimalMoveDataList.push_back({path, {}});
}

Routine Patrols::Watch()
{
    constexpr int32_t secondsAPass = 5, secondsForAnimals = 20;
    for (int32_t seconds = secondsAPass;; seconds += secondsAPass)
    {
        co_await Seconds(secondsAPass);
        Guarded("the garrisons", [this] { UpdateGateWallSoldier(); });
        // The count runs 5, 10, 15, 20, so the animals get their turn at 20, 40 and so on.
        if (seconds % secondsForAnimals == 0) Guarded("the wild animals", [this] { UpdateAnimals(); });
    }
}

void Patrols::LayWalks()
{
    const auto& built = BuildGridManager::Instance().mQuadTree->GetBuildDatas().mBuildDatas;
    std::erase_if(gates,
                  [&](const auto& gate)
                  {
                      if (built.contains(gate.first)) return false;
                      // A gate that is no longer built takes its guards with it. The exchange
                      // empties the garrison's list before the units are deleted, so no handles to
                      // them stay behind.
                      for (const Handle<Unit>& guard : std::exchange(garrisons[gate.first], {}))
                          if (guard) ZTInput::Instance().DeleteUnit(guard.Get());
                      gate.second->Object().Destroy();
                      return true;
                  });
    for (const auto& [id, point] : built)
    {
        const buildingProperty* row = BuildingRow(*point);
        if (!row || !row->Is(WallKind::Gate, WallKind::TurnedGate) || row->brothers_type != 0) continue;
        Handle<GateTile>& gate = gates[id];
        // The likeness is made once per gate; later passes only move it and lay its walk again.
        if (!gate)
        {
            SceneObject& likeness = Models::Make(*row, &Object()).Object();
            likeness.SetActive(false);
            gate = likeness.Get<GateTile>();
        }
        gate->Object().SetPosition(point->world);
        gate->LoadSoldierMovePath(id);
    }
}

void Patrols::UpdateGateWallSoldier()
{
    if (!BuildGridManager::Instance().mQuadTree) return; // an older city takes this one's place
    LayWalks();
    const PeopleManager& people = PeopleManager::Instance();
    // An empty path is skipped because a recruit is placed at its point 0.
    for (const auto& [id, path] : people.gatewalldict)
        if (path && !path->pathData.empty()) UpdateGarrison(id, *path, EJobType::WallSoldier);

    const auto& wall = RoleManager::Instance().mWonders->gateWall;
    const ZPathPoint* walk = people.gatewallzpp ? people.gatewallzpp->Get<ZPathPoint>() : nullptr;
    if (walk && wall && wall->isFinish) UpdateGarrison(wall->id, *walk, EJobType::GateWallSoldier);
}

/// One soldier comes in a pass. Who falls is not replaced.
void Patrols::UpdateGarrison(int64_t id, const ZPathPoint& path, EJobType job)
{
    constexpr int32_t guard = 10151;
    std::vector<Handle<Unit>>& unitlist = garrisons[id];
    // The allowed number drops by those who fell, which is why they aren't replaced. With 3
    // allowed and 3 on the list, one death leaves 2 of 2, and the test below recruits nobody. The
    // burial also clears empty handles, so the loop below can use the units without testing them.
    Garrisons::Instance().Change(id, -CitySoldiers::Bury(unitlist));
    if (std::ssize(unitlist) < Garrisons::Instance().GetGateWallSData(id).slodiernum)
        unitlist.emplace_back(&CitySoldiers::LoadWallSolider(guard, EBattleCamp::A, job, path));

    for (const Handle<Unit>& unit : unitlist)
    {
        // A guard in the middle of a skill keeps his target and his place until it is over.
        if (unit->FSM() == FSM_SKILL) continue;
        const bool isInGateway =
            job == EJobType::GateWallSoldier && (unit->Pos() - CitySoldiers::PointOf(path, 0)).Length() <= 1;
        // Within 1 of the entrance a guard of the great gate drops his target, and the test below
        // skips Engage, so he walks on and doesn't stop to fight in the gateway.
        if (isInGateway) unit->SetTarget(nullptr);
        if (isInGateway || !CitySoldiers::Engage(*unit)) CitySoldiers::WalkAStretch(*unit, path);
    }
}

void Patrols::UpdateAnimals()
{
    constexpr int32_t beast = 10152;
    for (AnimalMoveData& animal : AnimalMoveDataList)
    {
        if (!animal.zpp) continue;
        // An animal is made when its handle is empty. One that is dead but still there is passed
        // over below, and gets a successor once its unit is gone.
        if (!animal.unit)
            animal.unit = &CitySoldiers::LoadWallSolider(beast, EBattleCamp::B, EJobType::WildAnimal, *animal.zpp);
        if (animal.unit->IsDead()) continue;
        // With an enemy within 10 the animal kills nobody, but it keeps walking.
        const bool isHunted = animal.unit->GetCityNearestEnemy(CitySoldiers::sight) != nullptr;
        if (!isHunted) CitySoldiers::KillResident(*animal.unit, "BeastKilledEvent");
        CitySoldiers::WalkAStretch(*animal.unit, *animal.zpp);
    }
}
