/*
 * Works out the stage of each kind of crop from stored times, not by counting ticks, so a long
 * absence is made up in one step. Sow and SetExpediteTime write the times, UpdateResourceYield
 * turns them into a stage and sends the events, and GrowState answers with the fields on the map.
 * A record holds two sets of values, for the city and the union's farm, and the functions that use
 * ScheduleOf touch just the set of the shown scene.
 */
#include "city/economy/CropGrowth.h"

#include "city/buildings/Site.h"
#include "city/Crops.h"
#include "city/grid/BuildGridManager.h"
#include "city/grid/GridDataHandler.h"
#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "engine/Random.h"
#include "framework/PlayerManager.h"
#include "save/RoleManager.h"

namespace
{
constexpr int32_t kindsOfCrop = 9;

/// The half of a record that is for the scene that is shown.
struct Schedule
{
    // References into the record, so writing here changes what is saved, and the record must
    // outlive the schedule.
    int32_t &stage, &weather;
    bool& isRipe;
    int64_t& end;
    std::array<int64_t*, CropGrowth::ripe> starts; // of the stages
};

Schedule ScheduleOf(DataCropGrowUp& g)
{
    if (Site::IsUnionFarm())
        return {g.indexs,
                g.weathers,
                g.isFinishs,
                g.end_times,
                {&g.start_times, &g.time1s, &g.time2s, &g.time3s, &g.time4s}};
    return {g.index, g.weather, g.isFinish, g.end_time, {&g.start_time, &g.time1, &g.time2, &g.time3, &g.time4}};
}
} // namespace

void CropGrowth::UpdateResourceYield(int64_t now)
{
    for (int32_t kind = 1; kind <= kindsOfCrop; ++kind)
    {
        DataCropGrowUp& growth = *Crops::Instance().OfKind(kind);
        const Schedule schedule = ScheduleOf(growth);
        if (schedule.end < 1) continue;
        // Looks for the latest stage whose start has been reached, from the back. With starts at
        // 100, 200, 300, 400 and 500 and the end at 600, now = 350 passes over 4 and 3 and stops
        // at 2. Before the first start it gets to -1, which changes nothing.
        int32_t stage = ripe;
        if (now < schedule.end)
            for (--stage; stage >= 0 && now < *schedule.starts[stage];) --stage;
        if (stage < 0 || stage == schedule.stage) continue;

        // Has to be stored before the events go out, since GrowState reads the stage from the
        // record.
        schedule.stage = stage;
        schedule.isRipe |= stage == ripe;
        BataManager::AddSaves(growth);
        PlayerManager::Send("WheatGrowState", {CropOfField(kind)});
        PlayerManager::Send("CropResYield", {CropOfField(kind)});
        if (stage == ripe) PlayerManager::Send("CropsCantHarvestEvent", {CropOfField(kind)});
    }
}

void CropGrowth::GrowState(CropType crop)
{
    std::map<int64_t, int32_t> fertile; // by farm: its ground is looked at once
    const auto fails = [&](const CropData::CropInfo& field)
    {
        const auto [farm, isNew] = fertile.try_emplace(field.parent_id);
        if (isNew) farm->second = field.GetFertile();
        return Random::Range(1, 101) > farm->second;
    };
    for (const auto& map : BuildGridManager::Instance().FieldMaps())
        for (auto& [kind, fields] : map->ChangeCrops().mCrops)
        {
            if (CropOfField(kind) != crop || crop == CropType::None) continue;
            const int32_t stage = ScheduleOf(*Crops::Instance().OfKind(kind)).stage;
            // Stage 0 clears the failures of the last sowing. At stage 1 each field that is still
            // sound rolls once for itself: on ground of 70 a roll of 71 fails and 70 does not.
            // Later stages leave the fields as they are.
            for (auto& field : fields)
                if (stage == 0)
                    field.state = 0;
                else if (stage <= 1 && field.state == 0 && fails(field))
                    field.state = 1;
        }
}

void CropGrowth::SetWeatherCount()
{
    for (int32_t kind = 1; kind <= kindsOfCrop; ++kind)
    {
        DataCropGrowUp& growth = *Crops::Instance().OfKind(kind);
        if (const Schedule schedule = ScheduleOf(growth); schedule.stage < ripe) ++schedule.weather;
        BataManager::AddSaves(growth);
    }
}

void CropGrowth::Sow(const buildingProperty& field)
{
    DataCropGrowUp* growth = Crops::Instance().OfKind(field.child_type);
    if (!growth) return;
    const float percent = RoleManager::Instance().GetTechnologyValue(field.skills_time_id);
    // The percentage is a gain in speed, not a cut in time: 3600 at 25 percent becomes 3600 / 1.25
    // = 2880, not 2700.
    Crops::InitData(*growth, static_cast<int32_t>(static_cast<float>(field.yield_time) / (1 + percent / 100)));
    BataManager::AddSaves(*growth);
}

void CropGrowth::SetExpediteTime(DataCropGrowUp& growth)
{
    const Schedule schedule = ScheduleOf(growth);
    // The stage itself is left alone, so that the next UpdateResourceYield sees a change and sends
    // the events of ripening.
    for (int64_t* start : schedule.starts) *start = ZCommonFunction::GetNetworkTime();
    schedule.end = 1; // 0 would mean that nothing grows
    BataManager::AddSaves(growth);
}
