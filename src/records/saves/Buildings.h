#pragma once

#include "records/saves/Save_File.h"

/// So many goods of one kind.
struct BuildingGoods
{
    int32_t id = 0;
    int32_t num = 0; // 0 or less: an empty slot

    MEMBERS(id, num)
};

// clang-format off
/// The records of buildings, but for the house's. A file (WellFile) and the player's list (mWells) are made from each
/// name here, and so is a PLAIN record, which remembers what every building does. An OWN one has more to remember, in a
/// class below. BUILDING_KINDS says which building has which.
#define BUILDING_RECORDS(PLAIN, CAMP, OWN)                                                                             \
    OWN(Crop) OWN(Warehouse) OWN(Mill) OWN(Bazaar) PLAIN(Ancestor /* ancestral temple */) PLAIN(Well) OWN(Clay)        \
    PLAIN(Kiln) PLAIN(Lacquerware) PLAIN(LoggingCamp) PLAIN(Spinning) PLAIN(SaltMine) PLAIN(HuntsmanTent)              \
    OWN(FishingPort) OWN(Quarry) PLAIN(CopperFurnace) PLAIN(IronFurnace) PLAIN(SteelFurnace) PLAIN(PaperMaker)         \
    PLAIN(Mintage) PLAIN(PrintWorks) PLAIN(BrassWarePlant) PLAIN(JadeWarePlant) PLAIN(Ferry) PLAIN(HerbClinic)         \
    PLAIN(AcupunctureClinic) PLAIN(DaoistShrine) PLAIN(DaoistTemple) PLAIN(BuddhistTemple) PLAIN(BuddhistPagoda)       \
    PLAIN(ConfucianTemple) PLAIN(MusicSchool) PLAIN(AcrobaticsSchool) PLAIN(OperaSchool) OWN(TheaterStage)             \
    PLAIN(Tower /* against fire */) PLAIN(TourTower /* against thieves */) PLAIN(ShopWeapons)                          \
    PLAIN(LevyDuty /* tax office */) PLAIN(Yamen /* magistrate's office */) PLAIN(Palace) PLAIN(Waterwheel)            \
    OWN(TradingPost) PLAIN(LaborCamps) CAMP(InfantryCamp) CAMP(ArcherCamp) CAMP(CavalrymanCamp) CAMP(ChariotCamp)      \
    CAMP(CatapultCamp) CAMP(WallSoldierCamp) OWN(Store) PLAIN(Carpenter) PLAIN(Stonemason) PLAIN(PorcelainArtisan)     \
    PLAIN(Other)
// clang-format on

/// The city's buildings: a record for each kind. Times are seconds of server time, lengths of time are seconds.
struct DataHaveBuildingInfo
{
    using Item = BuildingGoods;

    /// What every building has. The indexes, the scene and the panels share it.
    struct Building
    {
        virtual ~Building() = default;

        bool isunion = false;   // on the union's land
        int64_t barracksId = 0; // the map that it stands on
        int64_t id = 0;         // its object on the map
        int32_t build_id = 0;   // row of the building table
        int32_t workers = 0;
        bool isWorker = true; // has all its workers
        bool isHaveWay = false;
        bool isNeedTower = true; // a tower covers it, or it needs none; the next two likewise
        bool isNeedWatchtower = true;
        bool isNeedPharmacy = true;
        bool isHaveFire = false;
        bool isHaveThief = false;
        bool isHavePlague = false;
        bool isAllMeet = false; // the last result of its conditions
        int32_t isWork = 0;     // 1: produces
        bool isHarvest = false; // the product waits to be collected
        int64_t startTime = 0;  // of production
        int32_t totalTime = 0;

        MEMBERS(isunion, barracksId, id, build_id, workers, isWorker, isHaveWay, isNeedTower, isNeedWatchtower,
                isNeedPharmacy, isHaveFire, isHaveThief, isHavePlague, isAllMeet, isWork, isHarvest, startTime,
                totalTime)
    };

    /// A dwelling.
    struct House final : Building
    {
        int32_t people_count = 0;
        int32_t moveToPeople = 0;    // who may still move in
        int32_t lackHouseEeedId = 0; // the need that keeps it from growing; 0: none
        int32_t taxeLacksEeedId = 0; // the need that keeps it from paying taxes; 0: none
        int32_t taxesNeedTime = 0;
        bool isTaxes = false; // taxes wait to be collected

        MEMBERS_AND(Building, people_count, moveToPeople, lackHouseEeedId, taxeLacksEeedId, taxesNeedTime, isTaxes)
    };

    /// A farm.
    struct Crop final : Building
    {
        std::vector<int64_t> HaveCrops;     // its fields
        OrderedMap<int32_t, int32_t> Items; // produce, of which 100 make one load

        MEMBERS_AND(Building, HaveCrops, Items)
    };

    /// Keeps goods.
    struct Warehouse final : Building
    {
        /// What it does with one kind of goods.
        struct Setting
        {
            int32_t type = 1;

            MEMBERS(type)
        };
        std::vector<Item> Items = std::vector<Item>(8);
        std::vector<Item> Caches; // on their way here
        OrderedMap<int32_t, Setting> mSettings;

        MEMBERS_AND(Building, Items, Caches, mSettings)
    };

    /// Makes food, one batch after the other.
    struct Mill final : Building
    {
        /// A batch.
        struct ItemInfo
        {
            int32_t id = 0;
            int32_t num = 0;
            int32_t cur_num = 0;
            int32_t one_time = 0;
            int64_t startTime = 0; // when it is ready
            std::vector<Item> resItems;

            MEMBERS(id, num, cur_num, one_time, startTime, resItems)
        };
        /// How much of one kind of goods it asks for.
        struct CropSetting
        {
            int32_t count = 8;
            int32_t type = 1; // 2 and 3: nothing

            MEMBERS(count, type)
        };
        int32_t millListcount = 2; // batches that fit
        std::vector<ItemInfo> ItemInfos;
        std::vector<Item> Items = std::vector<Item>(8);
        OrderedMap<int32_t, int32_t> Foods{{10009, 0}, {10010, 0}, {10011, 0}, {10012, 0}, {10013, 0}};
        OrderedMap<int32_t, CropSetting> mCropSet{{10001, {}}, {10002, {}}, {10003, {}}, {10004, {}}, {10005, {}},
                                                  {10006, {}}, {10014, {}}, {10008, {}}, {10017, {}}};
        std::vector<Item> Caches; // on their way here

        MEMBERS_AND(Building, millListcount, ItemInfos, Items, Foods, mCropSet, Caches)
    };

    /// A place for stores.
    struct Bazaar final : Building
    {
        OrderedMap<int32_t, std::vector<int64_t>> Stores; // by their row of the building table
        int32_t recreation = 0;                           // 1: artists perform
        std::vector<Item> Caches;                         // on their way here
        OrderedMap<int32_t, int32_t> mBazaarSet{{10009, 1}, {10010, 1}, {10011, 1}, {10012, 1}, {10013, 1}, {10015, 1},
                                                {10016, 1}, {10018, 1}, {10020, 1}, {10023, 1}}; // 2: not wanted
        OrderedMap<int32_t, int32_t> Items;

        MEMBERS_AND(Building, Stores, recreation, Caches, mBazaarSet, Items)
    };

    /// A store on a bazaar.
    struct Store final : Building
    {
        int64_t bazaarId = 0; // 0: none

        MEMBERS_AND(Building, bazaarId)
    };

    /// Trades with a neighbouring city.
    struct TradingPost final : Building
    {
        int32_t cityId = 0;
        Vector2 waterPos; // where its ships land
        std::vector<Item> Items = std::vector<Item>(15);

        MEMBERS_AND(Building, cityId, waterPos, Items)
    };

    /// A clay pit.
    struct Clay final : Building
    {
        int32_t currentNum = 0;
        int32_t MaxCount = 0;

        MEMBERS_AND(Building, currentNum, MaxCount)
    };

    /// A quarry, which works in steps.
    struct Quarry final : Building
    {
        int32_t needTime = 0; // of a step
        int32_t index = 0;
        int32_t count = 0;

        MEMBERS_AND(Building, needTime, index, count)
    };

    /// A port for fishing boats.
    struct FishingPort final : Building
    {
        Vector2 fishGame; // the cell of its fishing ground
        Vector2 startPos; // where its boats start

        MEMBERS_AND(Building, fishGame, startPos)
    };

    /// A stage with three kinds of performances.
    struct TheaterStage final : Building
    {
        int64_t startTimeMusic = 0;
        int32_t oneTimeMusic = 0;
        int32_t isMusic = 0; // 1: under way
        int64_t startTimeAcrobatics = 0;
        int32_t oneTimeAcrobatics = 0;
        int32_t isAcrobatics = 0;
        int64_t startTimeOpera = 0;
        int32_t oneTimeOpera = 0;
        int32_t isOpera = 0;

        MEMBERS_AND(Building, startTimeMusic, oneTimeMusic, isMusic, startTimeAcrobatics, oneTimeAcrobatics,
                    isAcrobatics, startTimeOpera, oneTimeOpera, isOpera)
    };

    /// A camp with its soldiers.
    struct Camp : Building
    {
        int32_t currSoldierNum = 0;

        MEMBERS_AND(Building, currSoldierNum)
    };

    // clang-format off
#define PLAIN(KIND) struct KIND final : Building {};
#define CAMP(KIND) struct KIND final : Camp {};
#define OWN(KIND)
    BUILDING_RECORDS(PLAIN, CAMP, OWN)
    // clang-format on
#undef PLAIN
#undef CAMP
#undef OWN
};
