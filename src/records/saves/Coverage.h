#pragma once

#include "records/saves/Save_File.h"
#include "records/saves/Services.h"

// Which buildings serve which cell of the city.

/// The buildings of every kind that serve a cell.
struct DataRegionInfo final : Save_File
{
    /// One cell. The lists hold buildings.
    struct Info
    {
        Vector2 gamePos;
        std::vector<int64_t> well;
        std::vector<int64_t> watchtower;
        std::vector<int64_t> catchFastRoom;
        std::vector<int64_t> pharmacy;
        std::vector<int64_t> restaurant;
        std::vector<int64_t> fane;
        std::vector<int64_t> flax;
        std::vector<int64_t> acupuncture;
        std::vector<int64_t> porcelain;
        std::vector<int64_t> music;
        std::vector<int64_t> lacquerware;
        std::vector<int64_t> daoistShrine;
        std::vector<int64_t> taxBureau;
        std::vector<int64_t> buddhistTemple;
        std::vector<int64_t> acrobaticsSchool;
        std::vector<int64_t> pagoda;
        std::vector<int64_t> silk;
        std::vector<int64_t> tea;
        std::vector<int64_t> brass;
        std::vector<int64_t> confucian;
        std::vector<int64_t> traditional;
        std::vector<int64_t> theatricalstage;

        MEMBERS(gamePos, well, watchtower, catchFastRoom, pharmacy, restaurant, fane, flax, acupuncture, porcelain,
                music, lacquerware, daoistShrine, taxBureau, buddhistTemple, acrobaticsSchool, pagoda, silk, tea, brass,
                confucian, traditional, theatricalstage)
    };
    OrderedMap<Vector2, Info> InfoDict; // by cell

    MEMBERS(InfoDict)
};

/// The buildings of one kind that serve each cell: a record for every kind.
struct ServiceCells : Save_File
{
    int64_t userId = 0;
    OrderedMap<Vector2, std::vector<int64_t>> serviceDict; // cell to buildings

    MEMBERS(userId, serviceDict)
};
// clang-format off
#define CELLS(KIND, ...) struct Data##KIND##Service final : ServiceCells {};
// clang-format on
SERVICES(CELLS)
#undef CELLS

/// The owner of the beauty and greenery values, which are saved with the map.
struct DataEnvironmentalIndex final : Save_File
{
    int64_t uid = 0;

    MEMBERS(uid)
};

/// Holds nothing.
struct DataRegionEnvironment final : Save_File
{
    MEMBERS()
};
