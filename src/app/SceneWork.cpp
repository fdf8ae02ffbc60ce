/*
 * Lays down what happens when each scene is prepared, entered and left. SetSceneWork registers the
 * drivers for the city and combat with MainLoop, then gives PoollMrg a table of scenes, each with
 * its setUp and enter steps, and one list for leaving. The small functions above it wrap calls on
 * the managers, so that they take no arguments and fit into these lists. The order within a list
 * matters, since later steps build on what earlier ones have chosen or loaded.
 */
#include "app/SceneWork.h"

#include "activities/guide/NoviceManager.h"
#include "activities/tasks/TaskManager.h"
#include "assets/PoollMrg.h"
#include "assets/remote/SpriteMsg.h"
#include "audio/ZTAudio.h"
#include "battle/control/BattleManage.h"
#include "battle/entry/FightScreen.h"
#include "battle/maps/BattleMapManage.h"
#include "battle/raids/Patrols.h"
#include "battle/raids/Raids.h"
#include "battle/siege/GlobalData.h"
#include "battle/siege/scene/SiegeScene.h"
#include "battle/siege/Settlement.h"
#include "city/buildings/Environment.h"
#include "city/construction/Demolition.h"
#include "city/economy/CityClock.h"
#include "city/economy/Seasons.h"
#include "city/entities/EntityWorld.h"
#include "city/farm/UnionBuildings.h"
#include "city/farm/UnionPlots.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/SceneEditorManager.h"
#include "city/kinds/SceneResources.h"
#include "city/paths/PathFinder.h"
#include "city/scene/TileObjMgr.h"
#include "city/tiling/Networks.h"
#include "city/view/RefreshCityScene.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "records/online/CityManage.h"
#include "records/saves/Army.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "save/Unanswered.h"
#include "world/WorldManage.h"

namespace
{
constexpr const char* mainWindow = "UIPanel/QPH/MainUIPanel";
constexpr const char* farmWindow = "UIPanel/QPH/UnionTerritoryPanel";
constexpr const char* battlePalette = "UIPanel/QPH/MapBattPlaneEditor";
constexpr const char* scenePalette = "UIPanel/QPH/MapLangTypeToggle";

// A string literal can't be a template argument, but a reference to a constant with static storage
// can. That is why the window names above are constants: each one yields a function of its own
// without arguments.
template <const char* const& name>
void Open()
{
    SceneManager::Instance().ShowWindos(name);
}

template <const char* const& name>
void Close()
{
    SceneManager::Instance().CloseWindos(name);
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

/// Only its own scene shows a barracks city. Elsewhere it is kept in mind, until he goes to his main one.
void ChooseBarracks()
{
    // With barracks 7 current, the barracks scene sets oldBarracksId to 7. Another scene sets it
    // to 0 but leaves currBarracksId at 7, and the main city clears both.
    const GameProgress scene = ZLoadSceneManager::Instance().mCurGameProgress;
    if (scene == GP_City) CityManage::currBarracksId = 0;
    CityManage::oldBarracksId = scene == GP_Barracks ? CityManage::currBarracksId : 0;
}

/// Abroad he is the lord of his main city.
void ThinkOfCity()
{
    // Battle, World and Suburb use this instead of the pair ChooseBarracks and LoadMap, as they
    // don't load a city map of their own.
    ChooseBarracks();
    BuildGridManager::Instance().ShowCity();
}

// Stands before the step that opens a window in the lists that have both, so a main window left
// from the last scene doesn't stay beneath the new one.
void CloseMainWindow() { SceneManager::Instance().CloseWindos(mainWindow); }

void LoadMap()
{
    // The entity world is created last, when the grid, the scene's data and the path finder's map
    // have been set up.
    BuildGridManager::Instance().InitData();
    SceneEditorManager::Instance().InitData();
    PathFinder::Instance().InitMap();
    SceneObject::Create("EntityWorld").Add<EntityWorld>();
}

void LayOutPlots() { UnionPlots::Instance().LoadUnionCell(); }

void LayOutBattlefield()
{
    BattleManage::Instance().InitScene(false);
    BattleMapManage::Instance().InitData();
}

void IndexBuildings() { RoleManager::Instance().mHaveHouserInfo.InitBuildData(); }
void HarvestIcons() { TileObjMgr::Instance().SceneMountObjsParent(); }

// Only City runs this. Barracks shares much of the city's preparation but doesn't start the clock
// or the weather.
void StartClock()
{
    CityClock::Instance().Init();
    Seasons::WeatherBeginTime();
}

void WakeEdges()
{
    Patrols::Instance().Begin();
    Raids::Instance().LoadWarInvader();
}

template <Fight fight>
void Show()
{
    FightScreen::Show(fight);
}

void CloseMainWindows()
{
    // Part of leaving a scene. MainUIPanel and UnionTerritoryPanel repeat the paths in mainWindow
    // and farmWindow, so a renamed window has to be changed in both places. The editors' palettes
    // aren't here, because the leaving list closes them by separate steps.
    for (const char* name : {"MainUIPanel", "SmallMapPanel", "BuildInfoPanel", "PlayerCityPanel", "UnionTerritoryPanel",
                             "OutsideTheCityPanel", "CombatEndPanel"})
        SceneManager::Instance().CloseWindos(std::string("UIPanel/QPH/") + name);
}

void WarmAtlases()
{
    // Only starts the loading, with SpriteMsg as the routine's owner. The battle is entered
    // without waiting for it to finish.
    Routines::Start(SpriteMsg::Instance(), SpriteMsg::Instance().LoadPreinstallData(), "WarmAtlases");
}

void ShowWorld() { CityManage::isInitSceneFinish = true; }

void HearAnswers() { Unanswered::Instance().OnCity(); }

void EffectsOn() { ZTAudio::Instance().IsActivateEffectSound(true); }

template <bool isHeard>
void Surroundings()
{
    ZTAudio::Instance().ActivateSceneMusic(isHeard);
    // The second switch is only ever turned on here. Surroundings<false> leaves it as it was.
    if (isHeard) ZTAudio::Instance().IsActivateSceneMusic(true);
}

void Music()
{
    constexpr int32_t calm = 2, battle = 3;
    // The stronghold's record is used without a check, so it must be loaded before City, Barracks,
    // GreatWall or Temple is entered.
    const bool isSiege = RoleManager::Instance().strongholdInfo->state == StrongholdState::Combat;
    ZTAudio::Instance().PlayTheMusic(isSiege ? battle : calm);
}

void PeacefulMusic() { ZTAudio::Instance().PlayTheMusic(1); }
void BattleMusic() { ZTAudio::Instance().PlayMusic("1/BG07-Journey_of_the_Gu_Qin"); }
void Theme() { PlayerManager::Send("ActivateMusicEvent"); }

void Silence()
{
    // Looks for the audio instead of calling Instance, because this also runs while the game ends
    // and there may be none left.
    ZTAudio* audio = ZTAudio::FindInstance();
    if (!audio) return; // the game ends
    audio->StopMusic();
    audio->SetMute(false);
    audio->ActivateSceneMusic(false);
    // Effects stay off until a scene turns them on again, so each enter list that isn't empty
    // includes EffectsOn.
    audio->IsActivateEffectSound(false);
}
} // namespace

void SetSceneWork()
{
    using enum GamePattern;
    // Stores a factory, so a driver is made when MainLoop calls it and not here. The return type
    // is spelled out because the lambda would otherwise return a pointer to the derived class.
    MainLoop::drivers[RefreshSceneStatus::City] = []() -> std::unique_ptr<RefreshScene>
    { return std::make_unique<RefreshCityScene>(); };
    MainLoop::drivers[RefreshSceneStatus::Combat] = []() -> std::unique_ptr<RefreshScene>
    { return std::make_unique<RefreshCombatScene>(); };
    // Where both occur, ChooseBarracks precedes LoadMap, and steps that work on the loaded map,
    // such as IndexBuildings and LayOutPlots, follow it. Battle, World and Suburb turn settles
    // off. World alone has an isReady condition, which holds once its map file has been read. The
    // last list is for leaving: it takes down the fight screen and the windows, silences the audio
    // and finally begins a save.
    PoollMrg::SetWork(
        {
            {.scene = "City",
             .setUp = {ChooseBarracks, LoadMap, SceneResources::TakeStock, Bridges::AddUnknown, IndexBuildings,
                       Environment::AddUnknownWonders, Demolition::JoinRice, UnionBuildings::AskWhatStands,
                       Settlement::BattleSettlement, GlobalData::Begin, UseQuality<0>, HarvestIcons, CloseMainWindow,
                       Open<mainWindow>, Begin<CityPattern>, StartClock},
             .enter = {ThreadManager::ThreadUpdate, EffectsOn, Surroundings<true>, TaskManager::EnterNextChapter,
                       GlobalData::GetCiytInvade, Music, WakeEdges, HearAnswers}},
            {.scene = "Barracks",
             .setUp = {ChooseBarracks, LoadMap, IndexBuildings, Environment::AddUnknownWonders, Demolition::JoinRice,
                       UseQuality<0>, HarvestIcons, CloseMainWindow, Open<mainWindow>, Begin<CityPattern>},
             .enter = {EffectsOn, Surroundings<true>, Music}},
            {.scene = "UnionFarm",
             .setUp = {ChooseBarracks, LoadMap, LayOutPlots, UseQuality<3>, CloseMainWindow, Open<farmWindow>,
                       Begin<CityPattern>},
             .enter = {ThreadManager::ThreadWonderUpdate, EffectsOn}},
            {.scene = "GreatWall",
             .setUp = {ChooseBarracks, LoadMap, UseQuality<0>, CloseMainWindow, SiegeScene::SetUp},
             .enter = {EffectsOn, Music, SiegeScene::Enter}},
            {.scene = "Player",
             .setUp = {ChooseBarracks, LoadMap, CloseMainWindow},
             .enter = {EffectsOn, PeacefulMusic, Surroundings<true>}},
            {.scene = "Battle",
             .setUp = {ThinkOfCity, LayOutBattlefield, Show<Fight::Battle>},
             .enter = {EffectsOn, Surroundings<false>, BattleMusic, WarmAtlases},
             .settles = false},
            {.scene = "FieldEditor",
             .setUp = {CloseMainWindow, Close<NoviceManager::window>, Open<battlePalette>},
             .enter = {}},
            {.scene = "GroundEditor",
             .setUp = {CloseMainWindow, Close<NoviceManager::window>, Open<scenePalette>},
             .enter = {}},
            {.scene = "Temple", .setUp = {}, .enter = {EffectsOn, Music}},
            {.scene = "World",
             .setUp = {ThinkOfCity, UseQuality<0>, Open<mainWindow>, Begin<WorldPattern>},
             .enter = {ShowWorld, EffectsOn, Surroundings<false>, Theme},
             .settles = false,
             .isReady = [] { return WorldManage::Instance().isreadmapfile; }},
            {.scene = "Suburb",
             .setUp = {ThinkOfCity, Open<mainWindow>, Begin<CityOutPattern>},
             .enter = {EffectsOn, Surroundings<false>, Theme},
             .settles = false},
        },
        {Show<Fight::None>, CloseMainWindows, Silence, Close<battlePalette>, Close<scenePalette>,
         [] { BataManager::Instance().BeginImmediatelySaveData(); }});
}
