/*
 * Turns the server's messages about heroes and war beasts into records found by number. Each Take
 * copies the message over the base, then clears the copied lists once record lists hold their
 * entries: equipment is replaced whole, a hero's other lists are merged. The remaining functions
 * query or edit such records, cards and a merchant's goods.
 */
#include "records/online/Heroes.h"

namespace
{
BagItems Worn(const std::vector<ZModel::EquipItem>& items)
{
    BagItems worn;
    // Set leaves out an id of 0; of two equal ids the later wins.
    for (const ZModel::EquipItem& item : items)
        worn.Set({.itemId = item.itemId,
                  .pos = item.pos,
                  .currDura = static_cast<int32_t>(item.currDura),
                  .id = item.id,
                  .bagType = item.bayType,
                  .heroId = item.heroId,
                  .lv = item.lv,
                  .fuWengItemId = item.fuWengItemId,
                  .fuWengEndTime = item.fuWengEndTime});
    return worn;
}
} // namespace

void HeroInfo::Take(const HeroData& data)
{
    static_cast<HeroData&>(*this) = data;
    // Must follow the copy, which fills soldierList; exchange empties it while each entry
    // overwrites the one with its pos.
    for (const SoldierInfo& soldiers : std::exchange(soldierList, {})) Soldiers.Set(soldiers);
    for (const CardItem& card : std::exchange(cardList, {})) CardList.Set(card);

    EquipList = Worn(data.equipItemList);
    constexpr int32_t consumables = 5;
    for (const ZModel::ConsItem& item : data.consItemList)
        ConsumableList.Set(
            {.itemId = item.itemId, .num = item.num, .id = item.id, .bagType = consumables, .heroId = item.heroId});
    equipItemList.clear();
    consItemList.clear();
}

bool HeroInfo::IsHaveSoldier() const
{
    int64_t count = 0;
    for (const auto& soldiers : Soldiers) count += soldiers->numble;
    return count > 0;
}

void HeroInfo::RemoveConsumable(int32_t itemId)
{
    // Drops the whole record, whatever its num, and only the first with that itemId.
    if (const auto item = GetItemConsumable(itemId)) ConsumableList.Remove(item->id);
}

void WarBeast::Take(const WarBeastData& data)
{
    static_cast<WarBeastData&>(*this) = data;
    EquipList = Worn(data.equipItemList);
    equipItemList.clear();
}

void SetEquip(CardItem& card, int32_t proid)
{
    if (!std::ranges::count(card.equips, proid)) card.equips.push_back(proid);
}

std::optional<ZModel::SLGItemData> GetItem(const ZModel::MerchantData& merchant, int32_t itemId)
{
    for (const ZModel::SLGItemData& goods : merchant.itemList)
        if (goods.itemId == itemId) return goods;
    return std::nullopt;
}
