/*
 * Finds the record of a crop kind and fills in its times when it is sown. A record holds two sets
 * of fields, and the scene shown decides which is used: those ending in s for the union's farm,
 * the others for the city. InitData stores the ripening time before it calls GetTime, which
 * derives the stages from it.
 */
#include "city/Crops.h"

#include "common/ServerTime.h"
#include "config/tables/BuildingTables.h"
#include "framework/scene/ZLoadSceneManager.h"

#include <tuple>

DataCropGrowUp* Crops::OfKind(int32_t kind)
{
    // clang-format off
    switch (kind)
    {
    case 1: return &*dataWheat;
    case 2: return &*dataRamie;
    case 3: return &*dataCabbage;
    case 4: return &*dataLacquerTree;
    case 5: return &*dataTea;
    case 6: return &*dataSilkworm;
    case 7: return &*dataSoya;
    case 8: return &*dataMillet;
    case 9: return &*dataRice;
    default: return nullptr;
    }
    // clang-format on
}

int32_t Crops::GetCropIndex(int32_t proid)
{
    const buildingProperty* field = buildingAsset::Instance().Find(proid);
    const DataCropGrowUp* growth = field ? OfKind(field->child_type) : nullptr;
    // 0 means that nothing grows there; a crop just sown has -1.
    if (!growth) return 0;
    return ZLoadSceneManager::Instance().mCurGameProgress == GP_UnionFarm ? growth->indexs : growth->index;
}

void Crops::InitData(DataCropGrowUp& growth, int32_t tatol)
{
    (ZLoadSceneManager::Instance().mCurGameProgress == GP_UnionFarm ? growth.tatols : growth.tatol) = tatol;
    GetTime(growth);
}

void Crops::GetTime(DataCropGrowUp& g)
{
    const int64_t now = ZCommonFunction::GetNetworkTime();
    const auto sown = [now](int32_t tatol)
    {
        // Whole seconds: 100 gives a stage of 16, so the times are 16, 32, 48 and 64 after now,
        // and the end is at 100.
        const int64_t stage = tatol / 6;
        return std::tuple(false, -1, 0, now, now + stage, now + 2 * stage, now + 3 * stage, now + 4 * stage,
                          now + tatol);
    };
    if (ZLoadSceneManager::Instance().mCurGameProgress == GP_UnionFarm)
        std::tie(g.isFinishs, g.indexs, g.weathers, g.start_times, g.time1s, g.time2s, g.time3s, g.time4s,
                 g.end_times) = sown(g.tatols);
    else
        std::tie(g.isFinish, g.index, g.weather, g.start_time, g.time1, g.time2, g.time3, g.time4, g.end_time) =
            sown(g.tatol);
}
