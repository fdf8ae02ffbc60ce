#include "records/online/Heroes.h"

namespace
{
BagItems Worn(const std::vector<ZModel::EquipItem>& items)
{
    BagItems worn;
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

/// The first that has the value in that member, or none.
template <class List, class Member, class Value>
auto* FindBy(List& list, Member member, const Value& value)
{
    const auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

/// The old ones with the new ones' values, and those that are new.
template <class T, class Id>
std::vector<T> Merged(std::vector<T> old, const std::vector<T>& next, Id T::*id)
{
    for (const T& each : next)
        if (T* same = FindBy(old, id, each.*id))
            *same = each;
        else
            old.push_back(each);
    return old;
}
} // namespace

void HeroInfo::Take(const HeroData& data)
{
    auto soldiers = Merged(std::move(soldierList), data.soldierList, &SoldierInfo::pos);
    auto cards = Merged(std::move(cardList), data.cardList, &CardItem::id);
    static_cast<HeroData&>(*this) = data;
    soldierList = std::move(soldiers);
    cardList = std::move(cards);

    EquipList = Worn(data.equipItemList);
    constexpr int32_t consumables = 5;
    for (const ZModel::ConsItem& item : data.consItemList)
        ConsumableList.Set(
            {.itemId = item.itemId, .num = item.num, .id = item.id, .bagType = consumables, .heroId = item.heroId});
    equipItemList.clear();
    consItemList.clear();
}

SoldierInfo* HeroInfo::GetSoldier(int32_t place) { return FindBy(soldierList, &SoldierInfo::pos, place); }

bool HeroInfo::IsHaveSoldier() const
{
    int64_t count = 0;
    for (const SoldierInfo& soldiers : soldierList) count += soldiers.numble;
    return count > 0;
}

void HeroInfo::RemoveConsumable(int32_t itemId)
{
    if (const auto item = GetItemConsumable(itemId)) ConsumableList.Remove(item->id);
}

CardItem* HeroInfo::GetCardItem(int64_t cardId) { return FindBy(cardList, &CardItem::id, cardId); }

void HeroInfo::DelCardItem(int64_t cardId)
{
    std::erase_if(cardList, [&](const CardItem& card) { return card.id == cardId; });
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

const ZModel::SLGItemData* GetItem(const ZModel::MerchantData& merchant, int32_t itemId)
{
    return FindBy(merchant.itemList, &ZModel::SLGItemData::itemId, itemId);
}
