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

namespace BuildingKind
{
enum Value : int32_t
{
    House = 1, Farm, Warehouse, Mill, Bazaar, AncestralHall, Well, RamieFarm, ClayPit, Kiln,
    LacquerWorkshop, LacquerGrove, LoggingCamp, TeaGarden, MulberryGarden, WeavingHouse, SaltWorks, HuntsmanTent,
    FishingPort, Quarry, CopperWorks, IronWorks, SteelWorks, PaperMill, Mint, PrintingHouse, BronzeWorkshop,
    JadeWorkshop, Pharmacy, AcupunctureClinic, DaoistShrine, DaoistTemple, BuddhistTemple, Pagoda, ConfucianTemple,
    Mansion, MusicSchool, AcrobatsSchool, OperaSchool, Theatre, WatchHouse, Watchtower, WeaponSmithy, TaxOffice,
    Yamen, Palace, WaterWheel, JadeField, Carpenter, Stonemason, Potter,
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
