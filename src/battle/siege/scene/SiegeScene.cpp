/*
 * Prepares a siege's scene, then opens its screen, and reports taps that place soldiers. Grid and
 * systems are set up in peace too; the strikes and the screen need a running siege.
 */
#include "battle/siege/scene/SiegeScene.h"

#include "battle/entry/FightScreen.h"
#include "battle/siege/BattleManager.h"
#include "battle/siege/paths/PathfindingGridSetup.h"
#include "battle/siege/SiegeRecord.h"
#include "battle/siege/systems/SiegeSystems.h"
#include "city/entities/EntityWorld.h"
#include "common/map/IsometricUtil.h"
#include "framework/PlayerManager.h"
#include "ui/Layouts.h"

void SiegeScene::SetUp()
{
    PathfindingGridSetup::Instance().InitMap();
    EntityWorld::Instance().first = SiegeSystems::InOrder();
    if (SiegeRecord::IsRunning()) UnitControlSystem::PreloadStrikes();
}

void SiegeScene::Enter()
{
    if (SiegeRecord::IsRunning()) FightScreen::Show(Fight::Siege);
}

// A tap on the interface is left out, so that pressing a button doesn't also place a soldier
// behind it.
void RefreshCombatScene::OnClickUp(Vector2 pixel)
{
    if (!UIUtil::IsTouchedUI() && BattleManager::Instance().strongholdEditor == StrongholdEditor::PlaceIn)
        PlayerManager::Send("PlaceInSoldierEditoEvent", {Vector3(IsometricUtil::ScreenToWorld(pixel))});
}
