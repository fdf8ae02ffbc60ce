#pragma once

#include "records/saves/BuildingFiles.h"
#include "save/Record.h"

#include <functional>
#include <typeindex>
#include <vector>

/// The player's buildings: a record for each kind, and indexes over them all.
///
///     mHaveHouserInfo.mHouses->Each([](DataHaveBuildingInfo::House& house) { house.people_count = 0; });
class OwnedBuildings final : public PlayerSlot
{
    using Building = DataHaveBuildingInfo::Building;
    OrderedMap<std::type_index, std::function<BuildingFile&()>> files; // the records below list themselves here

    /// The buildings of one kind, by their object on the map.
    template <class File>
    class Buildings
    {
    public:
        Buildings(OwnedBuildings& all, RecordRules<File> rules = {}) : file(rules)
        {
            all.files.try_emplace(typeid(typename File::Building), [this]() -> BuildingFile& { return *file; });
        }
        auto& operator*() { return file->mDatas; }
        auto* operator->() { return &file->mDatas; }

    private:
        Record<File> file;
    };

public:
    // clang-format off
    Buildings<HouseFile>             mHouses{*this, {.owner = &HouseFile::uid}};
    Buildings<CropFile>              mCrops{*this};
    Buildings<WarehouseFile>         mWarehouses{*this};
    Buildings<MillFile>              mMills{*this};
    Buildings<BazaarFile>            mBazaars{*this};
    Buildings<AncestorFile>          mAncestors{*this};
    Buildings<WellFile>              mWells{*this};
    Buildings<ClayFile>              mClays{*this};
    Buildings<KilnFile>              mKilns{*this};
    Buildings<LacquerwareFile>       mLacquerwares{*this};
    Buildings<LoggingCampFile>       mLoggingCamps{*this};
    Buildings<SpinningFile>          mSpinnings{*this};
    Buildings<SaltMineFile>          mSaltMines{*this};
    Buildings<HuntsmanTentFile>      mHuntsmanTents{*this};
    Buildings<FishingPortFile>       mFishingPorts{*this};
    Buildings<QuarryFile>            mQuarrys{*this};
    Buildings<CopperFurnaceFile>     mCopperFurnaces{*this};
    Buildings<IronFurnaceFile>       mIronFurnaces{*this};
    Buildings<SteelFurnaceFile>      mSteelFurnaces{*this};
    Buildings<PaperMakerFile>        mPaperMakers{*this};
    Buildings<MintageFile>           mMintages{*this};
    Buildings<PrintWorksFile>        mPrintWorkss{*this};
    Buildings<BrassWarePlantFile>    mBrassWarePlants{*this};
    Buildings<JadeWarePlantFile>     mJadeWarePlants{*this};
    Buildings<FerryFile>             mFerrys{*this};
    Buildings<HerbClinicFile>        mHerbClinics{*this};
    Buildings<AcupunctureClinicFile> mAcupunctureClinics{*this};
    Buildings<DaoistShrineFile>      mDaoistShrines{*this};
    Buildings<DaoistTempleFile>      mDaoistTemples{*this};
    Buildings<BuddhistTempleFile>    mBuddhistTemples{*this};
    Buildings<BuddhistPagodaFile>    mBuddhistPagodas{*this};
    Buildings<ConfucianTempleFile>   mConfucianTemples{*this};
    Buildings<MusicSchoolFile>       mMusicSchools{*this};
    Buildings<AcrobaticsSchoolFile>  mAcrobaticsSchools{*this};
    Buildings<OperaSchoolFile>       mOperaSchools{*this};
    Buildings<TheaterStageFile>      mTheaterStages{*this};
    Buildings<TowerFile>             mTowers{*this};
    Buildings<TourTowerFile>         mTourTowers{*this};
    Buildings<ShopWeaponsFile>       mShopWeaponss{*this};
    Buildings<LevyDutyFile>          mLevyDutys{*this};
    Buildings<YamenFile>             mYamens{*this};
    Buildings<PalaceFile>            mPalaces{*this};
    Buildings<WaterwheelFile>        mWaterwheels{*this};
    Buildings<TradingPostFile>       mTradingPosts{*this};
    Buildings<LaborCampsFile>        mLaborCampss{*this};
    Buildings<InfantryCampFile>      mInfantryCamps{*this};
    Buildings<ArcherCampFile>        mArcherCamps{*this};
    Buildings<CavalrymanCampFile>    mCavalrymanCamps{*this};
    Buildings<ChariotCampFile>       mChariotCamps{*this};
    Buildings<CatapultCampFile>      mCatapultCamps{*this};
    Buildings<WallSoldierCampFile>   mWallSoldierCamps{*this};
    Buildings<StoreFile>             mStores{*this};
    Buildings<CarpenterFile>         mCarpenters{*this};
    Buildings<StonemasonFile>        mStonemasons{*this};
    Buildings<PorcelainArtisanFile>  mPorcelainArtisans{*this};
    // clang-format on

    // ---- All of them

    const BuildingMap& mAllBuilding();
    /// None when there is no such building.
    std::shared_ptr<Building> GetBuilding(int64_t id);
    /// By the two types of their row in the building table.
    const std::vector<std::shared_ptr<Building>>& GetBuildingList(int32_t type, int32_t child_type);

    /// Makes the indexes anew. A building whose object on the map has become another one follows it.
    void InitBuildData();
    /// Puts a building into the indexes.
    void AddBuildData(const std::shared_ptr<Building>& building);

    /// Marks the record of its kind changed.
    void AddSaves(const Building& building);
    /// The same, and has the city look at it again.
    void WorkersChanged(Building& building);

    /// Whether it may work: people, road and protection are there.
    static bool IsAllMeet(const Building& building);
    /// The player's privilege to build without protection, unless he has switched it off.
    static bool IsFreeBuild();

    int32_t GetWarehouseCount();        ///< those that work
    int32_t GetWarehouseWorkingCount(); ///< how many goods they hold

    // ---- The city's part, set by it

    /// The row of the building table that the map has for an object; 0 for none.
    std::function<int32_t(int64_t id)> buildOnMap = [](int64_t) { return 0; };
    /// Looks whether the building may still work.
    std::function<void(Building&)> BeginInformOtherBuild = [](Building&) {};

private:
    void Clear() override;

    bool isIndexed = false;
    BuildingMap byId;
    OrderedMap<int32_t, OrderedMap<int32_t, std::vector<std::shared_ptr<Building>>>> byType;
};
