#pragma once

#include "records/Amounts.h"
#include "records/online/Heroes.h"
#include "records/tables/Items.h"

#include <functional>

// A new item is a row in DB_ITEMDB.csv. What its use does is a rule for `ItemUsed` (server/rules/items/Inventory.h);
// what can be done with it in the bag stands in windows/bag/ItemActions.h. A window that asks for one names its
// ItemKind.

/// The territory's bag, as the windows sort it.
namespace Bag
{
using Items = std::vector<std::shared_ptr<BagItem>>;

const DB_ITEMDBProperty& RowOf(int32_t itemId);
/// All that its price depends on, as two pieces may look the same: "Boots+7 (Luck) (1/100)", "Stone ×9".
std::string Named(const BagItem& item);
/// In the bag's order.
Items Where(const std::function<bool(const DB_ITEMDBProperty&)>& fits);
/// In the bag or worn by a hero or beast of the player; none when it has gone.
std::shared_ptr<BagItem> FindPiece(int64_t id);

/// Whether the bag lists an item there: tab 0 goods, 1 equipment, 2 all else.
bool IsOnTab(const DB_ITEMDBProperty& row, int32_t tab, int32_t subTab);
/// Medicines, dishes and charms: no tab of the bag lists them, but each hero's window does.
bool IsForHeroesOnly(const DB_ITEMDBProperty& row);

/// What an item is good for: its temp_bag_type, by which the player is asked for one. Write `ItemKind::Gem`.
enum ItemKind : int32_t
{
    Gem = 1,
    FineGem,
    Aid,
    GreatAid,
    Protection,
    HayCart = 8,
    Swiftness,
    PointWash,
    MarrowWash,
    HeroName, // bishops' and merchants' too
    Homecoming,
    Recovery, // of a hero who has fought in a nest
    Relocation,
    Shelter,
    Deployment,
    Scouting,
    Forgetting, // a talent
    UnionBadge,
    UnionToken,
    CityName = 23,
    LordName, // beasts' too
    Experience,
    Scripture, // experience for bishops and merchants
    UpgradeTime,
    StudyTime,
    DrillTime,
    Polishing = 35,
    Assistant,
    BagRoom,
    Unbinding,
    PostOrder,
    Powder,
    Rune,
    StrengthStone,
    FixingStone,
    LowFixingStone,
    HighFixingStone,
    RuneRepair,
    Feeding,
    Playing,
    Star,
    SkillCell,
    BeastRune,
    BeastChallenge, // the hardest
    BeastReset,
    // For the treasure hunt
    Hourglass,
    Rations,
    PioneerTools,
    // For the door of glory
    MoreRuns,
    Promotion,
    Alms = 59
};

enum Gear : int32_t
{
    NoGear = -1,
    Weapons,
    Armour,
    Ornaments
};
/// Of heroes, soldiers and beasts alike.
Gear GearOf(const DB_ITEMDBProperty& row);

/// Whether one of the options for getting rid of equipment takes it: 2 to 4 are qualities, 5 to 12 ten levels each.
bool IsScrap(const DB_ITEMDBProperty& row, const std::vector<int64_t>& options);
/// The same for runes: 1 to 3 are the qualities 2 to 4.
bool IsScrapRune(const DB_ITEMDBProperty& row, const std::vector<int64_t>& options);

inline constexpr int32_t fullDurability = 100, fullBeastDurability = 500;
inline constexpr int32_t salePrice = 50; // gold for any piece
/// Gold; 0 for a piece that is whole.
int32_t RepairPrice(const BagItem& piece);
/// Percent, with that aid; 0 is none.
int32_t EnhanceChance(const EquipIntensifyDataProperty& step, int32_t aidId);

/// Opens the window of what the player has got. The title by its key.
void ShowReceived(const Amounts& items, const std::string& title = "获得物品");
} // namespace Bag

using Bag::ItemKind;
