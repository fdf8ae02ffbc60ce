/*
 * Holds the player's selection as handles and passes his orders on to each unit's UnitControl. Add
 * is the one way in and RemoveSelect the way out, and both keep the mark on the unit in line with
 * the list. Orders go to the units that still exist, and listeners hear of a new selection by an
 * event.
 */
#include "battle/control/CombatAIState.h"

#include "battle/control/UnitControl.h"
#include "battle/effects/EffectManage.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/maps/Pathfinder.h"
#include "battle/maps/ScreenPoints.h"
#include "battle/units/Unit.h"
#include "common/Sprites.h"
#include "framework/PlayerManager.h"

// The loops below run over this copy, which lets them call RemoveSelect without upsetting their
// own iteration.
std::vector<Unit*> CombatAIState::Selected() const
{
    std::vector<Unit*> units;
    for (const Handle<Unit>& unit : SecletUnits)
        if (unit) units.push_back(unit.Get());
    return units;
}

void CombatAIState::Add(Unit* unit)
{
    // Whoever passes has a UnitControl, which is why the orders below use it without a test.
    if (!unit || unit->Camp != EBattleCamp::E || !unit->GetUnitControl()) return;
    if (std::ranges::count(SecletUnits, unit, &Handle<Unit>::Get) > 0) return;
    unit->GetUnitControl()->SelectUnitEffect();
    SecletUnits.emplace_back(unit);
}

void CombatAIState::AddSelect(const std::vector<Unit*>& units)
{
    if (BattleMapManage::IsUseJoy()) return;
    // The old units go one by one so that each loses its mark. The event follows once the new list
    // is complete.
    for (const Unit* unit : Selected()) RemoveSelect(unit->GUID);
    for (Unit* unit : units) Add(unit);
    PlayerManager::Send("SecletUnitsEvent");
}

void CombatAIState::AddJoySelect(Unit* unit)
{
    if (!BattleMapManage::IsUseJoy()) return;
    Add(unit);
    PlayerManager::Send("SecletUnitsEvent");
}

void CombatAIState::RemoveSelect(int64_t guid)
{
    for (const Unit* unit : Selected())
        if (unit->GUID == guid) unit->GetUnitControl()->CancelSelectUnitEffect();
    // Handles whose unit is gone are swept out along with the one asked for.
    std::erase_if(SecletUnits, [guid](const Handle<Unit>& unit) { return !unit || unit->GUID == guid; });
}

void CombatAIState::SelectEnemy(Unit& enemy)
{
    // With nobody selected there is no one to attack, and only the event tells which enemy was
    // picked.
    if (!IsHaveSeclet()) PlayerManager::Send("SecletEnemyUnitEvent", {enemy.GUID});
    for (const Unit* unit : Selected()) unit->GetUnitControl()->Attack(&enemy);
}

void CombatAIState::Move(Vector2 cell, bool isButton)
{
    for (const Unit* unit : Selected())
        if (unit->IsDead())
            RemoveSelect(unit->GUID);
        else
            unit->GetUnitControl()->SetForceMovePoint(cell);
    // Asked after the loop, when the dead have been dropped: if they were all there was, no place
    // is marked.
    if (!isButton && IsHaveSeclet()) LoadMovePosClickEffect();
}

void CombatAIState::AllAwaitOrders()
{
    AIMode = EAIMode::Hand;
    for (const Unit* unit : Selected())
    {
        // Drops the target and the planned way. A step that is already being walked in `paths`
        // still runs to its end.
        unit->GetUnitControl()->CancelAttEnemy();
        unit->GetUnitControl()->CancelMove();
    }
}

void CombatAIState::SettingHandState(EAIMode mode)
{
    AIMode = mode;
    // Only Auto calls off the moves under way; other modes leave them.
    if (mode != EAIMode::Auto) return;
    for (const Unit* unit : Selected()) unit->GetUnitControl()->CancelMove();
}

void CombatAIState::LoadMovePosClickEffect()
{
    constexpr int32_t ripple = 51058;
    const Vector2 place = MapManage::GetMovePosition(WorldUnderPointer());
    const Pathfinder* finder = Pathfinder::FindInstance();
    // On an obstacle nothing new is shown, and the earlier mark isn't touched.
    if (!finder || finder->IsObstacle(MapManage::ToTilePosition(place))) return;
    // The earlier mark goes first, so there is one at a time.
    selectUnitObje.Release();
    selectUnitObje = EffectManage::LoadEffect(EffectManage::frames, ripple, TypePlayModel::SCENE, 1, 0);
    FrameAnimatorModes* marker = selectUnitObje.Animator();
    if (!marker) return;
    marker->Object().SetWorldPosition({place.x, place.y + 0.05f, -10});
    marker->UseFrameSpeed(0.06f);
    marker->SetSortingOrder(1);
    ZCommonFunction::SetSpriteLayerSize(marker->Object(), -10, 0);
    selectUnitObje.ReleaseAtEnd();
}
