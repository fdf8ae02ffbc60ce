#include "app/SceneWork.h"

#include "common/PoollMrg.h"
#include "framework/SceneManager.h"
#include "save/BataManager.h"

namespace
{
constexpr const char* mainWindow = "UIPanel/QPH/MainUIPanel";

template <const char* const& name>
void Open()
{
    SceneManager::Instance().ShowWindos(name);
}

void CloseMainWindows()
{
    for (const char* name : {"MainCobatPanel", "MainUIPanel", "SmallMapPanel", "PlaceInSoldierPanel", "BuildInfoPanel",
                             "PlayerCityPanel", "UnionTerritoryPanel"})
        SceneManager::Instance().CloseWindos(std::string("UIPanel/QPH/") + name);
}
} // namespace

void SetSceneWork()
{
    PoollMrg::SetWork(
        {
            {.scene = "City", .setUp = {CloseMainWindows, Open<mainWindow>}, .enter = {}},
            {.scene = "Barracks", .setUp = {CloseMainWindows, Open<mainWindow>}, .enter = {}},
            {.scene = "World", .setUp = {Open<mainWindow>}, .enter = {}},
            {.scene = "Suburb", .setUp = {Open<mainWindow>}, .enter = {}},
        },
        {CloseMainWindows, [] { BataManager::Instance().BeginImmediatelySaveData(); }});
}
