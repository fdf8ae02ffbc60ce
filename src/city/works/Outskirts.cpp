/*
 * Puts the gate on the great wall, makes a finished record for a wall that has none, and moves the
 * player outside the city, where the panel opens unless a siege is on.
 */
#include "city/works/Outskirts.h"

#include "city/grid/GridPoint.h"
#include "city/grid/SceneEditorManager.h"
#include "city/kinds/Wonders.h"
#include "city/works/Upgrades.h"
#include "config/tables/WorldTables.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "records/saves/Army.h"
#include "records/saves/CityLife.h"
#include "save/BataManager.h"
#include "save/RoleManager.h"

#include <algorithm>

bool Outskirts::OpenGate(const GridPoint& wall)
{
    SceneEditorManager& grid = SceneEditorManager::Instance();
    for (const GridPointPtr& point : grid.FindOneCellData(wall.world))
        if (point->id > 0 && point->buidlId == Upgrades::greatWallGate) return false;
    // The flag is set before the grid is asked, so it stays set even when nothing is created and
    // the result is false.
    BataManager::isBuildSave = true;
    return grid.CreatBuildData(Upgrades::greatWallGate, wall.world) != nullptr;
}

void Outskirts::KeepWallOf(const GridPoint& gate)
{
    if (RoleManager::Instance().mWonders->gateWall) return;
    const auto wall = Wonders::Add(gate.id, Upgrades::greatWall);
    if (!wall) return;
    wall->isFinish = true;
    // With index at maxIndex, Upgrades::OfferStage sees no stage left and opens no window for this
    // record.
    wall->index = wall->maxIndex = 10;
    Wonders::Employ(*wall, std::min(120, RoleManager::Instance().mRoleInfo->people));
}

void Outskirts::GoOutside()
{
    constexpr int32_t ownCity = 101;
    const auto open = []
    {
        // A siege has its own screen.
        if (RoleManager::Instance().strongholdInfo->state == StrongholdState::None)
            SceneManager::Instance().ShowWindos("UIPanel/QPH/OutsideTheCityPanel");
    };
    // The clamp keeps the sum within ten steps: a scene of 0 counts as 1, and scene 3 gives
    // GP_GreatWall1 + 2.
    const int32_t scene = std::clamp(city_mapAsset::Instance().GetProperty(ownCity).outer_city_scene, 1, 10);
    PlayerManager::MoveToScene(static_cast<GameProgress>(GP_GreatWall1 + scene - 1), open);
    PlayerManager::Send("ToOutsideTheCityTask");
}
