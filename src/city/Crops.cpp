#include "city/Crops.h"

#include "config/tables/BuildingTables.h"
#include "framework/scene/ZLoadSceneManager.h"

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
    if (!growth) return 0;
    return ZLoadSceneManager::Instance().mCurGameProgress == GP_UnionFarm ? growth->indexs : growth->index;
}
