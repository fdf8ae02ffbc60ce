/*
 * Shows a producing building and steers its work cycle. Fill sorts the building into ready,
 * running, waiting or idle, and from that chooses the buttons and the state text; AddGround adds a
 * fact about the surroundings and returns the output that the work block shows. The button
 * handlers hand the change to Collecting or BuildingRules and then call SetValue, so that the view
 * follows the new state. Stop may ask the player first.
 */
#include "city/buildings/BuildingRules.h"
#include "city/economy/Yields.h"
#include "city/grid/SceneEditorManager.h"
#include "city/works/Collecting.h"
#include "city/works/Expedite.h"
#include "city/works/Outskirts.h"
#include "city/works/Upgrades.h"
#include "common/Questions.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "records/saves/CityLife.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"
#include "windows/buildings/Views.h"

using ZCommonFunction::TranslationString;

void IndustryView::Fill()
{
    // Ready outranks running, so a finished building is never counted as running even if isWork is
    // still 1. All three are false without a building.
    const bool isReady = building && building->isHarvest, isRunning = building && !isReady && building->isWork == 1,
               isWaiting = building && BuildingRules::Of(*building)->IsWaiting();
    const bool isGate = row->ID32() == Upgrades::greatWallGate;
    F_IndustrialHarvestBtn.SetActive(isReady);
    F_AbandonBtn.SetActive(isReady);
    // A waiting building can be stopped as well as started: the button below is hidden only when
    // it is ready or running.
    F_StopBtn.SetActive(isRunning || isWaiting);
    F_ProductionBtn.SetActive(building && !isReady && !isRunning);
    F_DefenseBtn.SetActive(isGate);
    F_NeedYiedRes.SetActive(building && !row->yield_need_res.empty());
    // The buttons above are already set for a missing building; all that follows reads from it.
    if (!building) return;

    const auto& wall = RoleManager::Instance().mWonders->gateWall;
    // The gate, once it has a wall record, shows the wall's workers on both sides, so 30 appear as
    // 30 of 30 and the row's need_worker is not used.
    if (isGate && wall)
        AddWorkers(wall->worker, wall->worker);
    else
        AddWorkers(building->workers, row->need_worker);
    ShowNeed();
    F_NeedItem->Show(BuildingRules::Of(*building)->Inputs());
    // The first entry of yield_res is used as an item id below. A row with fewer than two entries
    // gets no facts about production and no work block.
    if (row->yield_res.size() < 2) return;

    AddFact("31", TranslationString(itemAsset::Instance().GetProperty(row->yield_res[0]).name));
    AddFact("32", ZCommonFunction::GetTimeString(int64_t{BuildingRules::Of(*building)->WorkTime()}, 4));
    wait = Expedite::OfWork(*building);
    // The first match wins. Time left comes before the rest, so the text for ready or running
    // appears only when no seconds remain; the last case names an idle building.
    const std::string state = wait.SecondsLeft() > 0 ? TranslationString("43")
                              : isReady || isRunning ? TranslationString("40")
                              : isWaiting            ? TranslationString("备齐后自动开工")
                                                     : TranslationString(row->name) + TranslationString("45");
    // AddGround also adds its fact to the view, so it must be called just once per filling.
    ShowWork(PictureOf(row->yield_res[0]), std::to_string(AddGround()), state, "41");
}

int32_t IndustryView::AddGround()
{
    using enum BuildingKind::Value;
    // Tiles beyond statenum bring nothing to the display: with a statenum of 6, 9 tiles give 6/6
    // and 4 give 4/6.
    const auto count = [&](TileUseState ground) // no more than counts
    {
        return std::min(row->statenum,
                        SceneEditorManager::Instance().GetRiversCount(ground, point->world, row->grid_count));
    };
    // Pits count water, the next four kinds count the tile state named in their row, and the
    // others count the crops kept under their id, if there is such a record. Their total is the
    // square without the building itself: a grid_count of 5 around a 3 by 3 building gives 25 - 9
    // = 16.
    if (row->Is(ClayPit))
        AddFact("水域", fmt::format("{}/{}", count(TileUseState::Rivers), row->statenum));
    else if (row->Is(SaltWorks, HuntsmanTent, CopperWorks, IronWorks))
        AddFact("附近资源", fmt::format("{}/{}", count(static_cast<TileUseState>(row->state)), row->statenum));
    else if (const auto farm = RoleManager::Instance().mHaveHouserInfo.mCrops->Get(building->id))
        AddFact(row->Is(LoggingCamp) ? "林块"
                : row->Is(Quarry)    ? "石块"
                                     : "泥土",
                fmt::format("{}/{}", farm->HaveCrops.size(),
                            row->grid_count * row->grid_count - row->size_x * row->size_y));

    return Yields::OutputOf(*building, *row, 0);
}

void IndustryView::Start()
{
    Collecting::Start(*building, Collecting::From::Panel);
    SetValue();
}

void IndustryView::Stop()
{
    // The lambda holds its own pointer to the building, so the one that was asked about is
    // stopped, even if the view's member has changed by the time of the answer.
    const auto stop = [this, building = building]
    {
        BuildingRules::Of(*building)->Stop();
        SetValue();
    };
    // Without inputs, or before work has begun, no material would be lost, so there is nothing to
    // ask.
    if (row->yield_need_res.empty() || building->isWork == 0) return stop();
    HintData::Ask(this, {.describe = TranslationString("要停工吗？已经投入的材料不会退还。"), .mConfirm = stop});
}

void IndustryView::Collect()
{
    Collecting::ProductionItem(*building, Collecting::From::Panel);
    SetValue();
}

void IndustryView::Abandon()
{
    // Like collecting, this is offered only while the output is ready.
    Collecting::Abandon(*building);
    SetValue();
}

void IndustryView::GoOutside() { Outskirts::GoOutside(); }
