/*
 * Builds the five building files of a city for tests that need much to save. The constructor
 * shares `size` out among the kinds, and ids run on from one file to the next, so no two buildings
 * have the same one.
 */
#pragma once

#include "records/saves/BuildingFiles.h"

/// The building files of a city with 20,000 buildings.
struct LargeCity
{
    HouseFile houses;
    CropFile farms;
    WarehouseFile warehouses;
    MillFile mills;
    WellFile wells;

    explicit LargeCity(int size = 20'000)
    {
        // The shares add up to the whole: 20,000 gives 12,000, 4,000, 1,000, 1,000 and 2,000.
        Fill(houses, size * 6 / 10);
        Fill(farms, size * 2 / 10);
        Fill(warehouses, size / 20);
        Fill(mills, size / 20);
        Fill(wells, size / 10);
        farms.mDatas.Each(
            [](DataHaveBuildingInfo::Crop& farm)
            {
                for (int i = 0; i < 8; ++i) farm.HaveCrops.push_back(farm.id * 8 + i);
                farm.Items[10001] = 250;
            });
    }

    /// Changes something in every building.
    void Work(int step)
    {
        // The time depends on id and step alone: the same step gives the same state again, another
        // step changes every building.
        for (BuildingFile* file : Files())
            for (auto& [id, building] : file->Buildings()) building->startTime = id + step;
    }

    std::vector<BuildingFile*> Files() { return {&houses, &farms, &warehouses, &mills, &wells}; }

private:
    template <class Kind>
    void Fill(BuildingFileOf<Kind>& file, int count)
    {
        for (int i = 0; i < count; ++i)
        {
            const auto building = std::make_shared<Kind>();
            building->id = ++lastId;
            building->build_id = 6001 + i % 40;
            building->workers = i % 7;
            building->isHaveWay = i % 3 > 0;
            file.mDatas[building->id] = building;
        }
    }
    int64_t lastId = 200'000;
};
