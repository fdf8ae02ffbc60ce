#pragma once

#include "records/saves/BuildingFiles.h"
#include "save/Record.h"

#include <functional>
#include <typeinfo>
#include <vector>

/// The player's buildings: a record for each kind, and indexes over them all. They come by Add and go by Remove only,
/// so that these agree. What a building does stands in city/buildings/BuildingRules.h.
///
///     mHaveHouserInfo.mHouses->Each([](DataHaveBuildingInfo::House& house) { house.people_count = 0; });
class OwnedBuildings final : public PlayerSlot
{
    using Building = DataHaveBuildingInfo::Building;

    /// One kind of them.
    class Kind
    {
    public:
        virtual BuildingFile& File() = 0;
        virtual const std::type_info& Type() const = 0;

    protected:
        Kind() { made.push_back(this); }
        ~Kind() = default;

    private:
        friend OwnedBuildings;
        static std::vector<Kind*> made; // by the constructor that is at work
    };

    /// The same by their object on the map.
    template <class T>
    class Buildings final : public Kind
    {
    public:
        explicit Buildings(int64_t T::* owner = nullptr) : record({.owner = owner}) {}
        const auto& operator*() { return record->mDatas; }
        const auto* operator->() { return &record->mDatas; }

    private:
        BuildingFile& File() override { return *record; }
        const std::type_info& Type() const override { return typeid(typename T::Building); }

        Record<T> record;
    };

public:
    OwnedBuildings();

    Buildings<HouseFile> mHouses{&HouseFile::uid};
#define LIST_OF(KIND) Buildings<KIND##File> m##KIND##s;
    BUILDING_RECORDS(LIST_OF, LIST_OF, LIST_OF)
#undef LIST_OF

    // ---- All of them

    const BuildingMap& mAllBuilding();
    /// None when there is no such building.
    std::shared_ptr<Building> GetBuilding(int64_t id);
    /// By the two types of their row in the building table.
    const std::vector<std::shared_ptr<Building>>& GetBuildingList(int32_t type, int32_t child_type);

    /// Without what stands on the union's land, which others put up.
    int32_t GetBuildingCount(int32_t type, int32_t childType)
    {
        const auto& all = GetBuildingList(type, childType);
        return static_cast<int32_t>(std::ranges::count(all, false, [](const auto& one) { return one->isunion; }));
    }
    /// The first of each; none while there is none.
    std::shared_ptr<DataHaveBuildingInfo::Palace> mPalace() { return mPalaces->First(); }
    std::shared_ptr<DataHaveBuildingInfo::Yamen> mYamen() { return mYamens->First(); }

    /// Takes the place of a building with the same id. One that is of no kind is not saved.
    void Add(const std::shared_ptr<Building>& building);
    void Remove(int64_t id);
    /// The building becomes that of another row, unless the table has none.
    void AddChangeBuild(int32_t buildId, Building& building);

    /// Makes the indexes anew. A building whose object on the map has become another one follows it.
    void InitBuildData();

    /// Marks the record of its kind changed.
    void AddSaves(const Building& building);
    /// The same, and has the city look at it again.
    void WorkersChanged(Building& building);

    /// Whether it may work: people, road and protection are there.
    static bool IsAllMeet(const Building& building);
    /// Whether it has what its collector asks for, road and protection; workers don't count.
    static bool IsServed(const Building& building);
    /// Against fire, crime and disease.
    static bool IsProtected(const Building& building);
    /// The player's privilege to build without protection, unless he has switched it off.
    static bool IsFreeBuild();

    static constexpr int32_t roomOfWarehouse = 12'000;
    int32_t GetWarehouseCount();        ///< those that work
    int32_t GetWarehouseWorkingCount(); ///< how many goods they hold

    // ---- The city's part, set by it

    /// The row of the building table that the shown map has for it; 0 for none.
    std::function<int32_t(const Building&)> buildOnMap = [](const Building&) { return 0; };
    /// Looks whether the building may still work.
    std::function<void(Building&)> BeginInformOtherBuild = [](Building&) {};

private:
    void Clear() override;
    Kind* KindOf(const Building& building) const;
    /// Puts a building into the indexes.
    void AddBuildData(const std::shared_ptr<Building>& building);
    void Unlist(const Building& building);

    std::vector<Kind*> kinds; // the records above; declared after them, so that they are all there
    bool isIndexed = false;
    BuildingMap byId;
    OrderedMap<int32_t, OrderedMap<int32_t, std::vector<std::shared_ptr<Building>>>> byType;
};
