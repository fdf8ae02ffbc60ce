#include "app/SceneWork.h"

#include "common/PoollMrg.h"
#include "framework/SceneManager.h"
#include "save/RoleManager.h"

namespace
{
constexpr const char* mainWindow = "UIPanel/QPH/MainUIPanel";

template <const char* const& name>
void Open()
{
    SceneManager::Instance().ShowWindos(name);
}

template <int32_t quality>
void UseQuality()
{
    RoleManager::Instance().ChangeGameQualitys(quality);
}

template <GamePattern pattern>
void Begin()
{
    RoleManager::Instance().SetGamePattern(pattern);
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
    using enum GamePattern;
    const SceneWork::Steps inCity = {UseQuality<0>, CloseMainWindows, Open<mainWindow>, Begin<CityPattern>};
    PoollMrg::SetWork(
        {
            {.scene = "City", .setUp = inCity, .enter = {}},
            {.scene = "Barracks", .setUp = inCity, .enter = {}},
            {.scene = "UnionFarm", .setUp = {UseQuality<3>, CloseMainWindows, Begin<CityPattern>}, .enter = {}},
            {.scene = "GreatWall", .setUp = {UseQuality<0>, CloseMainWindows}, .enter = {}},
            {.scene = "World", .setUp = {UseQuality<0>, Open<mainWindow>, Begin<WorldPattern>}, .enter = {}},
            {.scene = "Suburb", .setUp = {Open<mainWindow>, Begin<CityOutPattern>}, .enter = {}},
        },
        {CloseMainWindows, [] { BataManager::Instance().BeginImmediatelySaveData(); }});
}
