#pragma once

#include "records/saves/CityLife.h"
#include "save/Record.h"

/// How far the player's crops have grown. All fields of a kind grow together, so each kind has one record.
class Crops final : public ZManagerTemplate<Crops>
{
public:
    /// By the `child_type` of a field's row; none for a number that is no crop.
    DataCropGrowUp* OfKind(int32_t kind);
    /// The stage of what grows on that field, in the city or on the union's farm, whichever is shown. 0 for a building
    /// that grows nothing.
    int32_t GetCropIndex(int32_t proid);
    /// Sows a kind that takes so many seconds to ripen, in the city or on the union's farm, whichever is shown.
    static void InitData(DataCropGrowUp& growth, int32_t tatol);
    /// Sows it anew.
    static void GetTime(DataCropGrowUp& growth);

private:
    template <class T>
    struct Growth : Record<T>
    {
        Growth() : Record<T>({.begin = [](T& record) { BataManager::SaveNow(record); }}) {}
    };
    Growth<DataWheat> dataWheat;
    Growth<DataRamie> dataRamie;
    Growth<DataCabbage> dataCabbage;
    Growth<DataLacquerTree> dataLacquerTree;
    Growth<DataTea> dataTea;
    Growth<DataSilkworm> dataSilkworm;
    Growth<DataSoya> dataSoya;
    Growth<DataMillet> dataMillet;
    Growth<DataRice> dataRice;
};
