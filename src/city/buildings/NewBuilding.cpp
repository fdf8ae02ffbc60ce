#include "city/buildings/NewBuilding.h"

#include "city/buildings/BuildingRules.h"
#include "city/buildings/Site.h"
#include "records/online/CityManage.h"
#include "records/tables/Buildings.h"
#include "save/OwnedBuildings.h"
#include "save/RoleManager.h"

namespace
{
using Kinds = DataHaveBuildingInfo;

template <class T>
std::shared_ptr<Kinds::Building> New()
{
    return std::make_shared<T>();
}

/// The kind of the rows with two types.
struct RowKind
{
    int32_t type, child_type;
    std::shared_ptr<Kinds::Building> (*make)();
    bool produces = false;
};

/// None for a row that gets no building.
const RowKind* KindOf(const buildingProperty& row)
{
    using enum BuildingType::Value;
    using enum BuildingKind::Value;
    using enum CampKind::Value;
    constexpr int32_t any = -1;
    // clang-format off
    static constexpr RowKind kinds[] = {
        {Building, House,             New<Kinds::House>},
        {Building, Farm,              New<Kinds::Crop>},
        {Building, Warehouse,         New<Kinds::Warehouse>},
        {Building, Mill,              New<Kinds::Mill>},
        {Building, Bazaar,            New<Kinds::Bazaar>},
        {Building, AncestralHall,     New<Kinds::Ancestor>},
        {Building, Well,              New<Kinds::Well>},
        {Building, RamieFarm,         New<Kinds::Crop>},
        {Building, ClayPit,           New<Kinds::Clay>, true},
        {Building, Kiln,              New<Kinds::Kiln>, true},
        {Building, LacquerWorkshop,   New<Kinds::Lacquerware>, true},
        {Building, LacquerGrove,      New<Kinds::Crop>},
        {Building, LoggingCamp,       New<Kinds::Crop>, true},
        {Building, TeaGarden,         New<Kinds::Crop>},
        {Building, MulberryGarden,    New<Kinds::Crop>},
        {Building, WeavingHouse,      New<Kinds::Spinning>, true},
        {Building, SaltWorks,         New<Kinds::SaltMine>, true},
        {Building, HuntsmanTent,      New<Kinds::HuntsmanTent>, true},
        {Building, FishingPort,       New<Kinds::FishingPort>, true},
        {Building, Quarry,            New<Kinds::Crop>, true},
        {Building, CopperWorks,       New<Kinds::CopperFurnace>, true},
        {Building, IronWorks,         New<Kinds::IronFurnace>, true},
        {Building, SteelWorks,        New<Kinds::SteelFurnace>, true},
        {Building, PaperMill,         New<Kinds::PaperMaker>, true},
        {Building, Mint,              New<Kinds::Mintage>, true},
        {Building, PrintingHouse,     New<Kinds::PrintWorks>, true},
        {Building, BronzeWorkshop,    New<Kinds::BrassWarePlant>, true},
        {Building, JadeWorkshop,      New<Kinds::JadeWarePlant>, true},
        {Building, Pharmacy,          New<Kinds::HerbClinic>},
        {Building, AcupunctureClinic, New<Kinds::AcupunctureClinic>},
        {Building, DaoistShrine,      New<Kinds::DaoistShrine>},
        {Building, DaoistTemple,      New<Kinds::DaoistTemple>},
        {Building, BuddhistTemple,    New<Kinds::BuddhistTemple>},
        {Building, Pagoda,            New<Kinds::BuddhistPagoda>},
        {Building, ConfucianTemple,   New<Kinds::ConfucianTemple>, true},
        {Building, Mansion,           New<Kinds::House>},
        {Building, MusicSchool,       New<Kinds::MusicSchool>},
        {Building, AcrobatsSchool,    New<Kinds::AcrobaticsSchool>},
        {Building, OperaSchool,       New<Kinds::OperaSchool>},
        {Building, Theatre,           New<Kinds::TheaterStage>},
        {Building, WatchHouse,        New<Kinds::TourTower>},
        {Building, Watchtower,        New<Kinds::Tower>},
        {Building, WeaponSmithy,      New<Kinds::ShopWeapons>, true},
        {Building, TaxOffice,         New<Kinds::LevyDuty>},
        {Building, Yamen,             New<Kinds::Yamen>},
        {Building, Palace,            New<Kinds::Palace>},
        {Building, WaterWheel,        New<Kinds::Waterwheel>},
        {Building, JadeField,         New<Kinds::Crop>, true},
        {Building, Carpenter,         New<Kinds::Carpenter>},
        {Building, Stonemason,        New<Kinds::Stonemason>},
        {Building, Potter,            New<Kinds::PorcelainArtisan>},
        {Building, any,               New<Kinds::Building>},
        {Store, any,                  New<Kinds::Store>},
        {Ferry, any,                  New<Kinds::Ferry>},
        {TradingPost, any,            New<Kinds::TradingPost>},
        {Camp, Infantry,              New<Kinds::InfantryCamp>, true},
        {Camp, Archers,               New<Kinds::ArcherCamp>, true},
        {Camp, Cavalry,               New<Kinds::CavalrymanCamp>, true},
        {Camp, Chariots,              New<Kinds::ChariotCamp>, true},
        {Camp, Catapults,             New<Kinds::CatapultCamp>, true},
        {Camp, WallGuards,            New<Kinds::WallSoldierCamp>, true},
    };
    // clang-format on
    const auto kind = std::ranges::find_if(
        kinds, [&](const RowKind& one)
        { return one.type == row.type && (one.child_type == any || one.child_type == row.child_type); });
    return kind == std::end(kinds) ? nullptr : kind;
}
} // namespace

void AddNewBuilding(const GridPoint& point, const buildingProperty& row, Novelty novelty)
{
    const RowKind* kind = KindOf(row);
    if (!kind) return;

    OwnedBuildings& owned = RoleManager::Instance().mHaveHouserInfo;
    // The server lists the buildings of the union's farm anew at every visit.
    std::shared_ptr<Kinds::Building> building = Site::IsUnionFarm() ? owned.GetBuilding(point.id) : nullptr;
    if (!building)
    {
        building = kind->make();
        building->id = point.id;
        building->build_id = point.buidlId;
        building->barracksId = CityManage::oldBarracksId;
        building->isunion = Site::IsUnionFarm();
    }
    const bool isKnown = building == owned.GetBuilding(point.id);
    const std::unique_ptr<BuildingRules> rules = BuildingRules::Of(*building);
    if (!isKnown)
    {
        if (!rules->BeforePlacing(point)) return;
        owned.Add(building);
    }
    if (kind->make == New<Kinds::Building>) return;
    rules->InitParent(novelty);
    if (kind->produces && !isKnown) rules->InitWorkData();
    rules->AfterPlacing();
    rules->AddSaves();
}
