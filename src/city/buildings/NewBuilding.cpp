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
constexpr int32_t any = -1;
// clang-format off
constexpr RowKind rowKinds[] = {
    { 6,   1, New<Kinds::House>},
    { 6,   2, New<Kinds::Crop>},
    { 6,   3, New<Kinds::Warehouse>},
    { 6,   4, New<Kinds::Mill>},
    { 6,   5, New<Kinds::Bazaar>},
    { 6,   6, New<Kinds::Ancestor>},
    { 6,   7, New<Kinds::Well>},
    { 6,   8, New<Kinds::Crop>},
    { 6,   9, New<Kinds::Clay>, true},
    { 6,  10, New<Kinds::Kiln>, true},
    { 6,  11, New<Kinds::Lacquerware>, true},
    { 6,  12, New<Kinds::Crop>},
    { 6,  13, New<Kinds::Crop>, true},
    { 6,  14, New<Kinds::Crop>},
    { 6,  15, New<Kinds::Crop>},
    { 6,  16, New<Kinds::Spinning>, true},
    { 6,  17, New<Kinds::SaltMine>, true},
    { 6,  18, New<Kinds::HuntsmanTent>, true},
    { 6,  19, New<Kinds::FishingPort>, true},
    { 6,  20, New<Kinds::Crop>, true},
    { 6,  21, New<Kinds::CopperFurnace>, true},
    { 6,  22, New<Kinds::IronFurnace>, true},
    { 6,  23, New<Kinds::SteelFurnace>, true},
    { 6,  24, New<Kinds::PaperMaker>, true},
    { 6,  25, New<Kinds::Mintage>, true},
    { 6,  26, New<Kinds::PrintWorks>, true},
    { 6,  27, New<Kinds::BrassWarePlant>, true},
    { 6,  28, New<Kinds::JadeWarePlant>, true},
    { 6,  29, New<Kinds::HerbClinic>},
    { 6,  30, New<Kinds::AcupunctureClinic>},
    { 6,  31, New<Kinds::DaoistShrine>},
    { 6,  32, New<Kinds::DaoistTemple>},
    { 6,  33, New<Kinds::BuddhistTemple>},
    { 6,  34, New<Kinds::BuddhistPagoda>},
    { 6,  35, New<Kinds::ConfucianTemple>, true},
    { 6,  36, New<Kinds::House>},
    { 6,  37, New<Kinds::MusicSchool>},
    { 6,  38, New<Kinds::AcrobaticsSchool>},
    { 6,  39, New<Kinds::OperaSchool>},
    { 6,  40, New<Kinds::TheaterStage>},
    { 6,  41, New<Kinds::TourTower>},
    { 6,  42, New<Kinds::Tower>},
    { 6,  43, New<Kinds::ShopWeapons>, true},
    { 6,  44, New<Kinds::LevyDuty>},
    { 6,  45, New<Kinds::Yamen>},
    { 6,  46, New<Kinds::Palace>},
    { 6,  47, New<Kinds::Waterwheel>},
    { 6,  48, New<Kinds::Crop>, true},
    { 6,  49, New<Kinds::Carpenter>},
    { 6,  50, New<Kinds::Stonemason>},
    { 6,  51, New<Kinds::PorcelainArtisan>},
    { 6, any, New<Kinds::Building>},
    {16, any, New<Kinds::Store>},
    {18, any, New<Kinds::Ferry>},
    {21, any, New<Kinds::TradingPost>},
    {22,   1, New<Kinds::InfantryCamp>, true},
    {22,   2, New<Kinds::ArcherCamp>, true},
    {22,   3, New<Kinds::CavalrymanCamp>, true},
    {22,   4, New<Kinds::ChariotCamp>, true},
    {22,   5, New<Kinds::CatapultCamp>, true},
    {22,   6, New<Kinds::WallSoldierCamp>, true},
};
// clang-format on
} // namespace

void AddNewBuilding(const GridPoint& point, const buildingProperty& row, Novelty novelty)
{
    const auto kind = std::ranges::find_if(
        rowKinds, [&](const RowKind& one)
        { return one.type == row.type && (one.child_type == any || one.child_type == row.child_type); });
    if (kind == std::end(rowKinds)) return;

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
