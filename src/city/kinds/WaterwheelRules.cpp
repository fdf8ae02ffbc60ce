/*
 * Passes a waterwheel's coming and going on to the channels around it: one walk over the
 * neighbouring cells, with a different change for each case.
 */
#include "city/buildings/BuildingRules.h"
#include "city/grid/SceneEditorManager.h"
#include "city/tiling/Networks.h"
#include "framework/PlayerManager.h"
#include "records/saves/Roads.h"
#include "save/RoleManager.h"

/// Wets the channels beside it.
class WaterwheelRules final : public RulesOf<DataHaveBuildingInfo::Waterwheel>
{
public:
    using RulesOf::RulesOf;

    void BuildTaskEvent() override { PlayerManager::Send("BuildwaterwheelTask"); }
    void AfterPlacing() override { UpdateRaceline(Channels::SetData); }
    void Clear() override
    {
        // Point() must still find the wheel after the base has cleared, or no channel is changed.
        BuildingRules::Clear();
        UpdateRaceline(Channels::UpdateClearReceline);
    }

private:
    void UpdateRaceline(void (*change)(int64_t channel))
    {
        if (const GridPointPtr point = Point())
            for (const GridPointPtr& channel : SceneEditorManager::Instance().FindWantPeripheryObjcetData(
                     own.build_id, point->world, TileUseState::Raceline))
                change(channel->id);
        RoleManager::Instance().mRacelines.AddSaves();
    }
};
BUILDING_RULES(Waterwheel, WaterwheelRules)
