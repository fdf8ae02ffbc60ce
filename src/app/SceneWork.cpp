#include "app/SceneWork.h"

#include "audio/ZTAudio.h"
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

void EffectsOn() { ZTAudio::Instance().IsActivateEffectSound(true); }

template <bool isHeard>
void Surroundings()
{
    ZTAudio::Instance().ActivateSceneMusic(isHeard);
}

template <int32_t type>
void Music()
{
    ZTAudio::Instance().PlayTheMusic(type);
}

void Silence()
{
    ZTAudio* audio = ZTAudio::FindInstance();
    if (!audio) return; // the game ends
    audio->SetMute(false);
    audio->StopMusic();
    audio->ActivateSceneMusic(false);
    audio->IsActivateEffectSound(false);
}
} // namespace

void SetSceneWork()
{
    PoollMrg::SetWork(
        {
            {.scene = "City",
             .setUp = {CloseMainWindows, Open<mainWindow>},
             .enter = {EffectsOn, Surroundings<true>, Music<2>}},
            {.scene = "Barracks", .setUp = {CloseMainWindows, Open<mainWindow>}, .enter = {EffectsOn, Music<2>}},
            {.scene = "World", .setUp = {Open<mainWindow>}, .enter = {EffectsOn, Surroundings<false>}},
            {.scene = "Suburb", .setUp = {Open<mainWindow>}, .enter = {EffectsOn, Surroundings<false>}},
        },
        {Silence, CloseMainWindows, [] { BataManager::Instance().BeginImmediatelySaveData(); }});
}
