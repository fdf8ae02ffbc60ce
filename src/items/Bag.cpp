/*
 * Sorts, names, finds and prices the player's items. The rules about a kind of item need only its
 * table row, while Where and FindPiece go through the live lists in CityManage and hand out shared
 * pointers. Clearing out uses two filters, one for equipment and one for runes, which share
 * MayBeScrap and never take the same row.
 */
#include "items/Bag.h"

#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/ItemTables.h"
#include "framework/window/SceneManager.h"
#include "records/GetItem.h"
#include "records/online/CityManage.h"

namespace
{
bool Between(int32_t value, int32_t first, int32_t last) { return value >= first && value <= last; }
bool OneOf(int32_t value, std::initializer_list<int32_t> values) { return std::ranges::count(values, value) > 0; }
// The guard for both scrap filters: whatever options are chosen, quality 1 and qualities above 4
// stay out.
bool MayBeScrap(const DB_ITEMDBProperty& row)
{
    return row.is_discard != 1 && row.N2_SOURCE != 1 && row.N2_SOURCE <= 4;
}
} // namespace

const DB_ITEMDBProperty& Bag::RowOf(int32_t itemId) { return DB_ITEMDBAsset::Instance().GetProperty(itemId); }

std::string Bag::Named(const BagItem& item)
{
    const auto name = [](int32_t id) { return ZCommonFunction::TranslationString(RowOf(id).S16_NAME); };
    std::string named = name(item.itemId);
    if (item.lv > 0) named += fmt::format("+{}", item.lv);
    // The added item is named only while its time runs, so the name changes by itself once the
    // server's clock passes the end.
    if (item.fuWengItemId != 0 && item.fuWengEndTime > ZCommonFunction::GetNetworkTime())
        named += fmt::format(" ({})", name(item.fuWengItemId));
    if (item.currDura < item.maxDura) named += fmt::format(" ({}/{})", item.currDura, item.maxDura);
    if (item.num > 1) named += fmt::format(" ×{}", item.num);
    return named;
}

Bag::Items Bag::Where(const std::function<bool(const DB_ITEMDBProperty&)>& fits)
{
    const DB_ITEMDBAsset& table = DB_ITEMDBAsset::Instance();
    Items found;
    for (const auto& item : CityManage::Instance().feifBagItemList)
        if (fits(table.GetProperty(item->itemId))) found.push_back(item);
    return found;
}

std::shared_ptr<BagItem> Bag::FindPiece(int64_t id)
{
    const CityManage& city = CityManage::Instance();
    // The bag comes first, then heroes, then beasts, and the first match ends the search.
    if (auto piece = city.GetItemble(id)) return piece;
    for (const auto& hero : city.mHeroInfoList)
        if (auto piece = hero->GetEquipble(id)) return piece;
    for (const auto& beast : city.mWarBeastList)
        if (auto piece = beast->GetEquipble(id)) return piece;
    return nullptr;
}

bool Bag::IsOnTab(const DB_ITEMDBProperty& row, int32_t tab, int32_t subTab)
{
    const int32_t kind = row.N2_WEIGHT, slot = row.N1_STDMODE;
    const bool isForPets = OneOf(row.use_type, {52, 53}); // feed and toys
    // Rows are tabs and columns are sub-tabs. Goods go by kind, equipment mostly by slot: slot
    // 1012 is on tab 1, sub-tab 1. Feed and toys are taken out of the first column, as they have
    // the second to themselves.
    const bool fits[][3] = {
        {OneOf(kind, {ItemClass::BeastSkill, ItemClass::SkillBook, ItemClass::Recipe, ItemClass::ForgingManual}) ||
             (kind == ItemClass::BeastGoods && !isForPets),
         isForPets, OneOf(kind, {ItemClass::RuneMaterial, ItemClass::Rune})},
        {Between(slot, 1001, 1010) || Between(slot, 1015, 1016), Between(slot, 1011, 1014),
         kind == ItemClass::BeastEquip},
        {kind == ItemClass::Other, false, false}};
    // Both ranges have to be tested before the array is indexed; a tab or sub-tab outside 0 to 2
    // lists nothing.
    return Between(tab, 0, 2) && Between(subTab, 0, 2) && fits[tab][subTab];
}

bool Bag::IsForHeroesOnly(const DB_ITEMDBProperty& row)
{
    return OneOf(row.N2_WEIGHT, {ItemClass::Plain, ItemClass::Food});
}

Bag::Gear Bag::GearOf(const DB_ITEMDBProperty& row)
{
    const int32_t slot = row.N1_STDMODE;
    if (OneOf(slot, {1001, 1011, 1015, 1016, 1031})) return Weapons;
    // Slot 1012 is armour although its neighbours are not: 1011 is a weapon, 1013 and 1014 are
    // ornaments.
    if (Between(slot, 1002, 1007) || slot == 1012 || Between(slot, 1032, 1034)) return Armour;
    return Between(slot, 1008, 1010) || OneOf(slot, {1013, 1014, 1035, 1036}) ? Ornaments : NoGear;
}

bool Bag::IsScrap(const DB_ITEMDBProperty& row, const std::vector<int64_t>& options)
{
    const auto takes = [&row](int64_t option)
    {
        if (option >= 2 && option <= 4) return row.N2_SOURCE == option;
        // Levels 1 to 10 belong to option 5, 11 to 20 to option 6; level 23 gives 22 / 10 = 2 and
        // so option 7. Option 12 ends at level 80.
        return option >= 5 && option <= 12 && (row.item_lv - 1) / 10 == option - 5;
    };
    // One matching option is enough. The level must be above 0, because -1 / 10 is cut to 0 and
    // level 0 would pass as option 5.
    return Between(row.N1_STDMODE, 1001, 1014) && MayBeScrap(row) && row.item_lv > 0 &&
           std::ranges::any_of(options, takes);
}

bool Bag::IsScrapRune(const DB_ITEMDBProperty& row, const std::vector<int64_t>& options)
{
    // Rune options are one lower than the quality: option 2 takes quality 3.
    return row.N2_WEIGHT == ItemClass::Rune && !Between(row.N1_STDMODE, 1001, 1014) && MayBeScrap(row) &&
           std::ranges::count(options, row.N2_SOURCE - 1) > 0;
}

int32_t Bag::RepairPrice(const BagItem& piece)
{
    if (RowOf(piece.itemId).N2_WEIGHT == ItemClass::BeastEquip)
        return 20 * std::max(0, fullBeastDurability - piece.currDura);
    // Paid by the missing point: a piece at 60 of 100 costs 4000, a beast's at 450 of 500 costs
    // 1000. Durability above the full value costs nothing rather than giving a negative price.
    return 100 * std::max(0, fullDurability - piece.currDura);
}

int32_t Bag::EnhanceChance(const EquipIntensifyDataProperty& step, int32_t aidId)
{
    if (aidId <= 0) return step.probability;
    const int32_t kind = RowOf(aidId).temp_bag_type;
    // A great aid on a 90 percent step would make 110 and is held at 100. An item of another kind
    // adds nothing.
    return std::min(100, step.probability + (kind == ItemKind::GreatAid ? 20 : kind == ItemKind::Aid ? 10 : 0));
}

void Bag::ShowReceived(const Amounts& items, const std::string& title)
{
    struct GetItem received{{}, title, "您获得了以下物品"};
    for (const auto [itemId, num] : items) received.itemlist.push_back({itemId, num});
    SceneManager::Instance().ShowWindos("UIPanel/QPH/TempGetItemPanel", WT_NoClose,
                                        {std::make_shared<const struct GetItem>(std::move(received))});
}
