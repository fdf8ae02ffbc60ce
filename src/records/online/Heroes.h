#pragma once

#include "protocol/BagItem.h"
#include "protocol/BishopData.h"
#include "protocol/HeroData.h"
#include "protocol/MerchantData.h"
#include "protocol/WarBeastData.h"
#include "records/EAttr.h"
#include "records/online/RecordList.h"

#include <optional>

// The properties that heroes are about. Maxdc is their attack, Maxac their defence.
using Attributes::Maxhp, Attributes::Maxdc, Attributes::Maxac;
using Attributes::Strength, Attributes::Command, Attributes::Corporeity, Attributes::Intelligence;

/// An item, wherever it is: worn, carried or in the territory's bag.
using BagItem = ZModel::BagItem;
using BagItems = RecordList<BagItem, &BagItem::id, ZeroId::Dropped>;
/// Soldiers of one kind, in the city or in a place of a hero's troops.
using SoldierInfo = ZModel::HeroSoldier;
/// A card of a general.
using CardItem = ZModel::CardItemData;

/// What a hero or a war beast wears. It stands here instead of the message's list.
struct Equipment
{
    BagItems EquipList;

    BagItems::Ptr GetEquip(int64_t id) { return EquipList.Get(id); }
    BagItems::Ptr GetEquipble(int64_t id) const { return EquipList.Find(id); }
    BagItems::Ptr GetPosEquip(int32_t pos) const { return EquipList.FindBy(&BagItem::pos, pos); }
    void RemoveEquip(int64_t id) { EquipList.Remove(id); }
};

struct HeroInfo : ZModel::HeroData, Equipment
{
    HeroInfo() { lockcardcount = 1; }

    /// Takes what the server says. Troops, consumables and cards that it doesn't mention stay.
    void Take(const HeroData& data);

    RecordList<SoldierInfo, &SoldierInfo::pos> Soldiers;
    auto GetSoldier(int32_t place) const { return Soldiers.Find(place); } ///< none when the place was never used
    void AddSoldier(const SoldierInfo& soldier) { Soldiers.Add(soldier); }
    bool IsHaveSoldier() const;

    BagItems ConsumableList;
    BagItems::Ptr GetConsumable(int64_t id) { return ConsumableList.Get(id); }
    // These two go by the item's row in the table.
    BagItems::Ptr GetItemConsumable(int32_t itemId) const { return ConsumableList.FindBy(&BagItem::itemId, itemId); }
    void RemoveConsumable(int32_t itemId);

    RecordList<CardItem, &CardItem::id> CardList;
    auto GetCardItem(int64_t cardId) const { return CardList.Find(cardId); } ///< none when he hasn't got it
    void DelCardItem(int64_t cardId) { CardList.Remove(cardId); }

private:
    // The message's lists stay empty: those above stand in their place.
    using HeroData::cardList, HeroData::consItemList, HeroData::equipItemList, HeroData::soldierList;
};

struct WarBeast : ZModel::WarBeastData, Equipment
{
    void Take(const WarBeastData& data);
};

/// Gives the general of a card an item, by its row, unless he has one.
void SetEquip(CardItem& card, int32_t proid);

/// What a hero or beast has of strength and the like without the gifts of others.
template <class Who>
int32_t GetNeedAtt(const Who& who, int32_t type)
{
    switch (type)
    {
    case Strength:
        return who.baseStrength + who.addStrength;
    case Command:
        return who.baseCommand + who.addCommand;
    case Corporeity:
        return who.baseCorporeity + who.addCorporeity;
    case Intelligence:
        return who.baseIntelligence + who.addIntelligence;
    default:
        return 0;
    }
}

/// The points that a hero, beast, bishop or merchant may still be given.
template <class Who>
int32_t GetNoUseAttCount(const Who& who)
{
    const int32_t perLevel = who.quality >= 2 && who.quality <= 4 ? 2 * who.quality + 2 : 4;
    return perLevel * who.lv - (who.addStrength + who.addCommand + who.addCorporeity + who.addIntelligence);
}

// ---- What merchants and bishops can do

inline int32_t GetIntelligence(const auto& who) { return who.baseIntelligence + who.addIntelligence; }
/// Goods at a time.
inline int32_t GetBuyMaxNumber(const ZModel::MerchantData& merchant) { return GetIntelligence(merchant) / 20; }
/// What he carries of those goods, or none.
std::optional<ZModel::SLGItemData> GetItem(const ZModel::MerchantData& merchant, int32_t itemId);
inline int32_t GetPray(const ZModel::BishopData& bishop) { return (bishop.baseStrength + bishop.addStrength) / 10; }
inline int32_t GetMissionary(const ZModel::BishopData& bishop) { return (bishop.baseCommand + bishop.addCommand) / 30; }
