/*
 * Carries the server's messages about items into CityManage and tells the player and the windows.
 * The table at the end ties each message type to a handler, an event or a tip, or to several of
 * these. The handlers write to the shared lists of the bag, of heroes and beasts and of items at
 * work, and Bag and Workshops read from the same CityManage. Several of them return whether the
 * message held anything for them.
 */
#include "audio/ZTAudio.h"
#include "common/DialogManager.h"
#include "framework/PlayerManager.h"
#include "items/Bag.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_BeginCuiHuo.h"
#include "protocol/F2C_CreateForgingCooking.h"
#include "protocol/F2C_EquipIntensify.h"
#include "protocol/F2C_ExchangeCookbook.h"
#include "protocol/F2C_FeifConsumableEquip.h"
#include "protocol/F2C_FeifDemountConsumable.h"
#include "protocol/F2C_FeifPutInEquip.h"
#include "protocol/F2C_FeifPutInSoldierEquip.h"
#include "protocol/F2C_InformFiefPropsTimeEnd.h"
#include "protocol/F2C_SettingAutoBuild.h"
#include "protocol/F2C_SLGRepairEquip.h"
#include "protocol/F2C_SLGSellEquip.h"
#include "protocol/G2C_DeleteFeifBag.h"
#include "protocol/G2C_FiefChangeBag.h"
#include "protocol/G2C_SLGBagItems.h"
#include "protocol/M2C_InformFiefBagItemData.h"
#include "protocol/S2C_InformPropsData.h"
#include "protocol/S2C_InformPropsDatas.h"
#include "protocol/S2C_SLGUseBagItem.h"
#include "protocol/W2C_InformForgingCooking.h"
#include "protocol/W2C_InformGetItemList.h"
#include "records/online/CityManage.h"

// The bag, what is worn and carried, items at work, and the workshops.

namespace
{
// OnDeleted acts on both of these places, OnBagChange only on the bag; messages about any other
// place change nothing there.
constexpr int32_t inTheBag = 1, onTheBody = 3; // bagType

bool OnBagItem(CityManage& city, const M2C_InformFiefBagItemData& msg)
{
    if (msg.bagItems) city.feifBagItemList.Set(*msg.bagItems);
    return msg.bagItems.has_value();
}

void OnBagItems(CityManage& city, const G2C_SLGBagItems& msg)
{
    // Goes item by item without clearing first, so this loop does not take out items that the
    // message leaves unnamed.
    for (const BagItem& item : msg.items) city.feifBagItemList.Set(item);
}

bool OnDeleted(CityManage& city, const G2C_DeleteFeifBag& msg)
{
    if (msg.bagType == inTheBag) city.RemoveItem(msg.id);
    if (msg.bagType != onTheBody) return msg.bagType == inTheBag;
    // The id may be that of a hero or of a beast, so both are looked up; an owner found in neither
    // list is passed over.
    if (const auto hero = city.GetHeroble(msg.heroId)) hero->RemoveEquip(msg.id);
    if (const auto beast = city.GetWarBeastNull(msg.heroId)) beast->RemoveEquip(msg.id);
    return true;
}

bool OnBagChange(CityManage& city, const G2C_FiefChangeBag& msg)
{
    if (msg.bagType != inTheBag) return false;
    const auto item = city.GetItem(msg.id); // kept: one without an id is in no list
    // Only these fields come with the message; all others of the item stay as they were.
    item->num = static_cast<int32_t>(msg.num);
    item->currDura = static_cast<int32_t>(msg.dura);
    item->heroId = msg.heroId;
    item->bagType = inTheBag;
    item->lv = msg.lv;
    return true;
}

bool OnCarried(CityManage& city, const F2C_FeifConsumableEquip& msg)
{
    if (msg.item) city.GetHero(msg.item->heroId)->ConsumableList.Set(*msg.item);
    return msg.item.has_value();
}

void OnHandedBack(CityManage& city, const F2C_FeifDemountConsumable& msg)
{
    const auto hero = city.GetHero(msg.heroId);
    // The number is what the hero still carries, not what he gave back: 0 takes the entry away, 5
    // leaves him with 5.
    if (msg.num == 0) return hero->RemoveConsumable(msg.itemId);
    if (const auto carried = hero->GetItemConsumable(msg.itemId)) carried->num = msg.num;
}

void OnPropsList(CityManage& city, const S2C_InformPropsDatas& msg)
{
    for (const ZModel::PropsDatas& props : msg.datas) city.propsDataList.Set(props);
}

bool OnProps(CityManage& city, const S2C_InformPropsData& msg)
{
    if (!msg.data) return false;
    const auto props = city.GetPropsData(msg.data->id);
    // The assignment below overwrites the whole record, so the hero's id has to be set aside
    // before it and put back after it. Without this the id from the message would replace the
    // known one.
    const int64_t heroId = props->heroId;
    *props = *msg.data;
    props->heroId = heroId;
    return true;
}

void OnPropsEnd(CityManage& city, const F2C_InformFiefPropsTimeEnd& msg) { city.RemoveProps(msg.id); }
void OnReceived(const W2C_InformGetItemList& msg) { Bag::ShowReceived(msg.itemList); }
// Replaces both crafts at once, forging and cooking; Workshops::CraftOf reads them from here.
void OnCrafts(CityManage& city, const W2C_InformForgingCooking& msg) { city.mInformForgingCooking = msg; }

void PlaySuccess()
{
    // The audio may not exist yet or any more; then the success passes without a sound.
    if (auto* audio = ZTAudio::FindInstance()) audio->PlayEffectAudio("UI/StrengthenSuccess");
}

void OnEnhanced(const F2C_EquipIntensify& msg)
{
    constexpr int32_t failed = 1;
    // The level is taken over before the result is looked at, so a failed try also leaves the
    // piece at the level the server names. A piece that is found nowhere is skipped, but the tip
    // or the sound still comes.
    if (const auto piece = Bag::FindPiece(msg.id)) piece->lv = msg.lv;
    if (msg.state == failed)
        DialogManager::ShowTips("1887");
    else
        PlaySuccess();
}

void OnMade(const F2C_CreateForgingCooking& msg)
{
    constexpr const char* tips[] = {"锻造成功", "合成成功", "烹饪成功", "合成成功"};
    // Types count from 1 and the array from 0: type 3 shows tips[2]. A type outside 1 to 4 shows
    // no tip, yet the sound is played and the table still has its event.
    if (msg.type >= 1 && msg.type <= std::ssize(tips)) DialogManager::ShowTips(tips[msg.type - 1]);
    PlaySuccess();
}

// Rows without a handler change no records and only show a tip or raise an event. Giving and
// handing back carried items raise the same event, so one listener serves both. Event names are
// plain strings, which the compiler does not compare with those of the listeners; a leading space
// is part of the name.
const MessageTable kItemMessages = {
    Row<M2C_InformFiefBagItemData>(OnBagItem).Raises(" M2C_InformFiefBagItemData"),
    Row<G2C_SLGBagItems>(OnBagItems),
    Row<G2C_DeleteFeifBag>(OnDeleted).Raises(" G2C_DeleteFeifBag"),
    Row<G2C_FiefChangeBag>(OnBagChange).Raises(" G2C_FiefChangeBag"),
    Row<W2C_InformGetItemList>(OnReceived),
    Row<S2C_SLGUseBagItem>().Tip("1168"),
    // Worn and carried
    Row<F2C_FeifPutInEquip>().Raises(" F2C_FeifPutInEquip"),
    Row<F2C_FeifPutInSoldierEquip>().Tip("这是给他手下士兵的装备，放在“部队”一页。"),
    Row<F2C_FeifConsumableEquip>(OnCarried).Raises(" F2C_FeifConsumableEquip"),
    Row<F2C_FeifDemountConsumable>(OnHandedBack).Raises(" F2C_FeifConsumableEquip"),
    // Equipment
    Row<F2C_SLGRepairEquip>().Tip("1893"),
    Row<F2C_SLGSellEquip>().Tip("出售成功"),
    Row<F2C_EquipIntensify>(OnEnhanced).Raises("F2C_GetMoveRefugee"),
    Row<F2C_SettingAutoBuild>().Tip("1876"),
    // At work on the territory
    Row<S2C_InformPropsDatas>(OnPropsList),
    Row<S2C_InformPropsData>(OnProps),
    Row<F2C_InformFiefPropsTimeEnd>(OnPropsEnd),
    // The workshops
    Row<W2C_InformForgingCooking>(OnCrafts),
    Row<F2C_CreateForgingCooking>(OnMade).Raises("W2C_InformForgingCooking"),
    Row<F2C_ExchangeCookbook>().Tip("1895"),
    Row<F2C_BeginCuiHuo>().Tip("淬火成功"),
};
} // namespace
