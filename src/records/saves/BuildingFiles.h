#pragma once

#include "engine/scene/TypeInfo.h"
#include "records/saves/Buildings.h"

#include <stdexcept>

/// Buildings by their object on the map.
using BuildingMap = OrderedMap<int64_t, std::shared_ptr<DataHaveBuildingInfo::Building>>;

/// The same, all of one kind. One map class serves all 55 kinds, so that code for every building is written once.
template <class Kind>
struct BuildingsOf : BuildingMap
{
    std::shared_ptr<Kind> Get(int64_t id) const
    {
        const auto found = find(id);
        return found == end() ? nullptr : std::static_pointer_cast<Kind>(found->second);
    }
    std::shared_ptr<Kind> First() const { return empty() ? nullptr : std::static_pointer_cast<Kind>(begin()->second); }
    template <class Visit>
    void Each(Visit visit) const
    {
        for (const auto& [id, building] : *this) visit(static_cast<Kind&>(*building));
    }
};

/// The buildings of one kind are saved in a file of their own.
struct BuildingFile : Save_File
{
    virtual BuildingMap& Buildings() = 0;
};

template <class Kind>
struct BuildingFileOf : BuildingFile
{
    using Building = Kind;
    BuildingsOf<Kind> mDatas;

    BuildingMap& Buildings() override { return mDatas; }

    MEMBERS(mDatas)
};

/// The dwellings, and whose they are.
struct HouseFile final : BuildingFileOf<DataHaveBuildingInfo::House>
{
    int64_t uid = 0;

    MEMBERS_AND(BuildingFileOf, uid)
};

// clang-format off
struct CropFile              final : BuildingFileOf<DataHaveBuildingInfo::Crop> {};
struct WarehouseFile         final : BuildingFileOf<DataHaveBuildingInfo::Warehouse> {};
struct MillFile              final : BuildingFileOf<DataHaveBuildingInfo::Mill> {};
struct BazaarFile            final : BuildingFileOf<DataHaveBuildingInfo::Bazaar> {};
struct AncestorFile          final : BuildingFileOf<DataHaveBuildingInfo::Ancestor> {};
struct WellFile              final : BuildingFileOf<DataHaveBuildingInfo::Well> {};
struct ClayFile              final : BuildingFileOf<DataHaveBuildingInfo::Clay> {};
struct KilnFile              final : BuildingFileOf<DataHaveBuildingInfo::Kiln> {};
struct LacquerwareFile       final : BuildingFileOf<DataHaveBuildingInfo::Lacquerware> {};
struct LoggingCampFile       final : BuildingFileOf<DataHaveBuildingInfo::LoggingCamp> {};
struct SpinningFile          final : BuildingFileOf<DataHaveBuildingInfo::Spinning> {};
struct SaltMineFile          final : BuildingFileOf<DataHaveBuildingInfo::SaltMine> {};
struct HuntsmanTentFile      final : BuildingFileOf<DataHaveBuildingInfo::HuntsmanTent> {};
struct FishingPortFile       final : BuildingFileOf<DataHaveBuildingInfo::FishingPort> {};
struct QuarryFile            final : BuildingFileOf<DataHaveBuildingInfo::Quarry> {};
struct CopperFurnaceFile     final : BuildingFileOf<DataHaveBuildingInfo::CopperFurnace> {};
struct IronFurnaceFile       final : BuildingFileOf<DataHaveBuildingInfo::IronFurnace> {};
struct SteelFurnaceFile      final : BuildingFileOf<DataHaveBuildingInfo::SteelFurnace> {};
struct PaperMakerFile        final : BuildingFileOf<DataHaveBuildingInfo::PaperMaker> {};
struct MintageFile           final : BuildingFileOf<DataHaveBuildingInfo::Mintage> {};
struct PrintWorksFile        final : BuildingFileOf<DataHaveBuildingInfo::PrintWorks> {};
struct BrassWarePlantFile    final : BuildingFileOf<DataHaveBuildingInfo::BrassWarePlant> {};
struct JadeWarePlantFile     final : BuildingFileOf<DataHaveBuildingInfo::JadeWarePlant> {};
struct FerryFile             final : BuildingFileOf<DataHaveBuildingInfo::Ferry> {};
struct HerbClinicFile        final : BuildingFileOf<DataHaveBuildingInfo::HerbClinic> {};
struct AcupunctureClinicFile final : BuildingFileOf<DataHaveBuildingInfo::AcupunctureClinic> {};
struct DaoistShrineFile      final : BuildingFileOf<DataHaveBuildingInfo::DaoistShrine> {};
struct DaoistTempleFile      final : BuildingFileOf<DataHaveBuildingInfo::DaoistTemple> {};
struct BuddhistTempleFile    final : BuildingFileOf<DataHaveBuildingInfo::BuddhistTemple> {};
struct BuddhistPagodaFile    final : BuildingFileOf<DataHaveBuildingInfo::BuddhistPagoda> {};
struct ConfucianTempleFile   final : BuildingFileOf<DataHaveBuildingInfo::ConfucianTemple> {};
struct MusicSchoolFile       final : BuildingFileOf<DataHaveBuildingInfo::MusicSchool> {};
struct AcrobaticsSchoolFile  final : BuildingFileOf<DataHaveBuildingInfo::AcrobaticsSchool> {};
struct OperaSchoolFile       final : BuildingFileOf<DataHaveBuildingInfo::OperaSchool> {};
struct TheaterStageFile      final : BuildingFileOf<DataHaveBuildingInfo::TheaterStage> {};
struct TowerFile             final : BuildingFileOf<DataHaveBuildingInfo::Tower> {};
struct TourTowerFile         final : BuildingFileOf<DataHaveBuildingInfo::TourTower> {};
struct ShopWeaponsFile       final : BuildingFileOf<DataHaveBuildingInfo::ShopWeapons> {};
struct LevyDutyFile          final : BuildingFileOf<DataHaveBuildingInfo::LevyDuty> {};
struct YamenFile             final : BuildingFileOf<DataHaveBuildingInfo::Yamen> {};
struct PalaceFile            final : BuildingFileOf<DataHaveBuildingInfo::Palace> {};
struct WaterwheelFile        final : BuildingFileOf<DataHaveBuildingInfo::Waterwheel> {};
struct TradingPostFile       final : BuildingFileOf<DataHaveBuildingInfo::TradingPost> {};
struct LaborCampsFile        final : BuildingFileOf<DataHaveBuildingInfo::LaborCamps> {};
struct InfantryCampFile      final : BuildingFileOf<DataHaveBuildingInfo::InfantryCamp> {};
struct ArcherCampFile        final : BuildingFileOf<DataHaveBuildingInfo::ArcherCamp> {};
struct CavalrymanCampFile    final : BuildingFileOf<DataHaveBuildingInfo::CavalrymanCamp> {};
struct ChariotCampFile       final : BuildingFileOf<DataHaveBuildingInfo::ChariotCamp> {};
struct CatapultCampFile      final : BuildingFileOf<DataHaveBuildingInfo::CatapultCamp> {};
struct WallSoldierCampFile   final : BuildingFileOf<DataHaveBuildingInfo::WallSoldierCamp> {};
struct StoreFile             final : BuildingFileOf<DataHaveBuildingInfo::Store> {};
struct CarpenterFile         final : BuildingFileOf<DataHaveBuildingInfo::Carpenter> {};
struct StonemasonFile        final : BuildingFileOf<DataHaveBuildingInfo::Stonemason> {};
struct PorcelainArtisanFile  final : BuildingFileOf<DataHaveBuildingInfo::PorcelainArtisan> {};
// clang-format on

/// Packs a building as its kind, not only as a Building.
template <class Kind>
struct type_detail::Describe<BuildingsOf<Kind>>
{
    using Reference = std::shared_ptr<DataHaveBuildingInfo::Building>;

    static TypeInfo::Items Object(const void* value)
    {
        static const Kind fresh{};
        const Reference& reference = *static_cast<const Reference*>(value);
        if (!reference) return {reinterpret_cast<const char*>(&fresh), 0};
        const DataHaveBuildingInfo::Building& building = *reference;
        if (typeid(building) != typeid(Kind)) throw std::logic_error("a building lies in the file of another kind");
        return {reinterpret_cast<const char*>(static_cast<const Kind*>(&building)), 1};
    }
    static char* Renew(void* value, size_t)
    {
        auto building = std::make_shared<Kind>();
        char* object = reinterpret_cast<char*>(building.get());
        *static_cast<Reference*>(value) = std::move(building);
        return object;
    }
    static constexpr TypeInfo reference{.kind = TypeInfo::Kind::Reference,
                                        .size = sizeof(Reference),
                                        .element = &TypeOf<Kind>(),
                                        .items = &Object,
                                        .renew = &Renew};
    static constexpr TypeInfo Make()
    {
        TypeInfo map = TypeOf<BuildingMap>();
        map.element = &reference;
        return map;
    }
};
