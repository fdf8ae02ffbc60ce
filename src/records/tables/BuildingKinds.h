#pragma once

#include <cstdint>

// What `type` and `child_type` say in the table of buildings. The landscape has the same types.
//
// Ask a row for its kind, and the type is asked with it: `row.Is(BuildingKind::House, BuildingKind::Mansion)`. `TypeOf`
// says whose kinds they are. Kinds that no code asks for need no name.

// clang-format off
namespace BuildingType
{
enum Value : int32_t
{
    Tree = 1, Road, Rock, Grass, Wall, Building, Land, Loess, River, Hill, IronVein, CopperVein, SaltFlat, Bridge,
    Field, Store /* of a bazaar */, Ferry = 18, Waterway, Channel, TradingPost, Camp, Garden, Ruin, Wonder,
    Animal = 30, GreatWall, Corridor, WallWay, WallHouse,
    Wild,    // what grows, lies or lives in the city; some of it is gathered
    UnionHall,
    Deposit, // wood, stone or mud, laid out around the building that works it
};
/// A row's id is its type × 1000 + its place within the type. (Only what stands built in the landscape has others.)
constexpr int32_t Of(int32_t rowId) { return rowId / 1000; }
}

namespace WallKind // the others are the shapes of its pieces
{
enum Value : int32_t { Gate = 21, TurnedGate, Ramp, Tower };
constexpr auto TypeOf(Value) { return BuildingType::Wall; }
}

/// The city's buildings: child_type in building.csv, name in code, record (BUILDING_RECORDS), and who is seen walking
/// from it, if anybody is: a row of hore.csv. One without a line here is an Other, from which nobody walks.
#define BUILDING_KINDS(KIND)                                                                                           \
    KIND(1,  House,             House)                                                                                 \
    KIND(2,  Farm,              Crop)                                                                                  \
    KIND(3,  Warehouse,         Warehouse)                                                                             \
    KIND(4,  Mill,              Mill)                                                                                  \
    KIND(5,  Bazaar,            Bazaar,            12006)                                                              \
    KIND(6,  AncestralHall,     Ancestor,          12007)                                                              \
    KIND(7,  Well,              Well,              12008)                                                              \
    KIND(8,  RamieFarm,         Crop)                                                                                  \
    KIND(9,  ClayPit,           Clay)                                                                                  \
    KIND(10, Kiln,              Kiln)                                                                                  \
    KIND(11, LacquerWorkshop,   Lacquerware)                                                                           \
    KIND(12, LacquerGrove,      Crop)                                                                                  \
    KIND(13, LoggingCamp,       Crop)                                                                                  \
    KIND(14, TeaGarden,         Crop)                                                                                  \
    KIND(15, MulberryGarden,    Crop)                                                                                  \
    KIND(16, WeavingHouse,      Spinning)                                                                              \
    KIND(17, SaltWorks,         SaltMine)                                                                              \
    KIND(18, HuntsmanTent,      HuntsmanTent,      12019)                                                              \
    KIND(19, FishingPort,       FishingPort)                                                                           \
    KIND(20, Quarry,            Crop)                                                                                  \
    KIND(21, CopperWorks,       CopperFurnace)                                                                         \
    KIND(22, IronWorks,         IronFurnace)                                                                           \
    KIND(23, SteelWorks,        SteelFurnace)                                                                          \
    KIND(24, PaperMill,         PaperMaker)                                                                            \
    KIND(25, Mint,              Mintage)                                                                               \
    KIND(26, PrintingHouse,     PrintWorks)                                                                            \
    KIND(27, BronzeWorkshop,    BrassWarePlant)                                                                        \
    KIND(28, JadeWorkshop,      JadeWarePlant)                                                                         \
    KIND(29, Pharmacy,          HerbClinic,        12025)                                                              \
    KIND(30, AcupunctureClinic, AcupunctureClinic, 12026)                                                              \
    KIND(31, DaoistShrine,      DaoistShrine,      12027)                                                              \
    KIND(32, DaoistTemple,      DaoistTemple,      12027)                                                              \
    KIND(33, BuddhistTemple,    BuddhistTemple,    12028)                                                              \
    KIND(34, Pagoda,            BuddhistPagoda,    12028)                                                              \
    KIND(35, ConfucianTemple,   ConfucianTemple,   12029)                                                              \
    KIND(36, Mansion,           House)                                                                                 \
    KIND(37, MusicSchool,       MusicSchool,       12030)                                                              \
    KIND(38, AcrobatsSchool,    AcrobaticsSchool,  12031)                                                              \
    KIND(39, OperaSchool,       OperaSchool,       12032)                                                              \
    KIND(40, Theatre,           TheaterStage)                                                                          \
    KIND(41, WatchHouse,        TourTower,         12037)                                                              \
    KIND(42, Watchtower,        Tower,             12038)                                                              \
    KIND(43, WeaponSmithy,      ShopWeapons)                                                                           \
    KIND(44, TaxOffice,         LevyDuty,          12039)                                                              \
    KIND(45, Yamen,             Yamen)                                                                                 \
    KIND(46, Palace,            Palace)                                                                                \
    KIND(47, WaterWheel,        Waterwheel)                                                                            \
    KIND(48, JadeField,         Crop)                                                                                  \
    KIND(49, Carpenter,         Carpenter)                                                                             \
    KIND(50, Stonemason,        Stonemason)                                                                            \
    KIND(51, Potter,            PorcelainArtisan)

namespace BuildingKind
{
enum Value : int32_t
{
#define NAME(CHILD_TYPE, KIND, ...) KIND = CHILD_TYPE,
    BUILDING_KINDS(NAME)
#undef NAME
};
constexpr auto TypeOf(Value) { return BuildingType::Building; }
}

namespace RiverKind // the others are the shapes of its banks
{
enum Value : int32_t { OpenWater = 1 };
constexpr auto TypeOf(Value) { return BuildingType::River; }
}

namespace HillKind // the others are the shapes of its edges
{
enum Value : int32_t { Middle = 1 };
constexpr auto TypeOf(Value) { return BuildingType::Hill; }
}

namespace BridgeKind
{
enum Value : int32_t { OverChannel = 1, OverRiver };
constexpr auto TypeOf(Value) { return BuildingType::Bridge; }
}

namespace FieldKind // the crops, as Crops::OfKind takes them
{
enum Value : int32_t { Wheat = 1, Ramie, Cabbage, Lacquer, Tea, Mulberry, Soya, Millet, Rice };
constexpr auto TypeOf(Value) { return BuildingType::Field; }
}

namespace TradingPostKind
{
enum Value : int32_t { OnLand = 1, AtWater };
constexpr auto TypeOf(Value) { return BuildingType::TradingPost; }
}

namespace CampKind
{
enum Value : int32_t { Infantry = 1, Archers, Cavalry, Chariots, Catapults, WallGuards };
constexpr auto TypeOf(Value) { return BuildingType::Camp; }
}

namespace GardenKind
{
enum Value : int32_t { Wall = 21 };
constexpr auto TypeOf(Value) { return BuildingType::Garden; }
}

namespace WildKind
{
enum Value : int32_t { Thicket = 1, Boulders, Ruins, Plants, IronOre, CopperOre, Game };
constexpr auto TypeOf(Value) { return BuildingType::Wild; }
}

namespace UnionHallKind
{
enum Value : int32_t { Council = 1, Altar, Store, Academy, TrainingGround, Market, Mine };
constexpr auto TypeOf(Value) { return BuildingType::UnionHall; }
}

namespace DepositKind
{
enum Value : int32_t { Wood = 1, Stone, JadeMud };
constexpr auto TypeOf(Value) { return BuildingType::Deposit; }
}
// clang-format on
