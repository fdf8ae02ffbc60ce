/*
 * Applies the server's messages about heroes, war beasts, war souls and cards to the CityManage
 * records. The table at the end ties each message type to a handler, a tip, an event or a mix of
 * these; a row without a handler changes no record here. The handlers that return a bool give
 * false when the message lacks its record or when the hero or beast it names isn't found. Where a
 * handler sends an event itself, it does so after the record is changed, so listeners can read the
 * new state.
 */
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "engine/scene/FieldText.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_WarAdamDataList.h"
#include "protocol/F2C_AdAddUserCardBag.h"
#include "protocol/F2C_BuyHeroChangeAppearance.h"
#include "protocol/F2C_C2F_LockHeroJiangCard.h"
#include "protocol/F2C_ChengHunWarAdamAtt.h"
#include "protocol/F2C_DisboardJiangCard.h"
#include "protocol/F2C_DiscardWarAdam.h"
#include "protocol/F2C_DismissalHero.h"
#include "protocol/F2C_EquipJiangCard.h"
#include "protocol/F2C_HeroAddAttCount.h"
#include "protocol/F2C_HeroEatMedicine.h"
#include "protocol/F2C_HeroForgetSkill.h"
#include "protocol/F2C_HeroStudySkill.h"
#include "protocol/F2C_HeroWashAttCount.h"
#include "protocol/F2C_InformHeroAttData.h"
#include "protocol/F2C_InformWarBeastData.h"
#include "protocol/F2C_PlayerWarBeastDatas.h"
#include "protocol/F2C_PlayerWarBeastUpdateData.h"
#include "protocol/F2C_PolishingWarAdamAtt.h"
#include "protocol/F2C_RecruitHero.h"
#include "protocol/F2C_RecruitPlayerHero.h"
#include "protocol/F2C_ResetHeroAttCount.h"
#include "protocol/F2C_SendCardItemData.h"
#include "protocol/F2C_SendCardItemDatas.h"
#include "protocol/F2C_SendCellUserCard.h"
#include "protocol/F2C_ShelterReelHero.h"
#include "protocol/F2C_UplvUserCard.h"
#include "protocol/F2C_UpLvWarAdamAtt.h"
#include "protocol/F2C_UseWarAdam.h"
#include "protocol/F2C_WarAdamConversion.h"
#include "protocol/F2C_WarBeastFangSeng.h"
#include "protocol/S2C_SLGAddHeroHpMp.h"
#include "protocol/W2C_AddSLGMedicine.h"
#include "protocol/W2C_InformSLGMedicineList.h"
#include "protocol/W2C_RemoveSLGMedicine.h"
#include "records/online/CityManage.h"

// What becomes of heroes, war beasts, war souls and cards.

namespace
{
bool OnRecruited(CityManage& city, const F2C_RecruitHero& msg)
{
    // The hero is optional in the message. Without one, nothing is stored and no event is sent
    // from here.
    if (!msg.hero) return false;
    city.SetHero(*msg.hero);
    PlayerManager::Send(" F2C_RecruitHero");
    return true;
}

void OnDismissed(CityManage& city, const F2C_DismissalHero& msg) { city.RemoveHero(msg.heroId); }

void OnSkillLearnt(CityManage& city, const F2C_HeroStudySkill& msg)
{
    // Any state but 0 leaves the skills as they were and shows no tip.
    if (msg.state != 0) return;
    // The message carries the hero's full list, which replaces the old one; nothing is merged.
    city.GetHero(msg.heroId)->skillIds = msg.skillIds;
    DialogManager::ShowTips("1871");
}

void OnSkillForgotten(CityManage& city, const F2C_HeroForgetSkill& msg)
{
    if (msg.state != 0) return;
    city.GetHero(msg.heroId)->skillIds = msg.skillIds;
    // The same event string as in the row for F2C_HeroStudySkill, so one listener serves both
    // learning and forgetting. It is sent here, not by the table, and so only after state 0.
    PlayerManager::Send(" F2C_HeroStudySkill");
    DialogManager::ShowTips("1872");
}

/// His health for type 1, his energy for 2; none for others.
int32_t* VitalOf(HeroInfo& hero, int32_t type) { return type == 1 ? &hero.curHp : type == 2 ? &hero.curMp : nullptr; }

void OnRestored(CityManage& city, const S2C_SLGAddHeroHpMp& msg)
{
    // State 1 is tested first, so that a beast's id is never looked up among the heroes. Types
    // other than 1 and 2 give no pointer either and end at the next line.
    int32_t* vital = msg.state == 1 ? nullptr : VitalOf(*city.GetHero(msg.heroId), msg.type); // a beast is no hero
    if (!vital) return;
    *vital = msg.num;
    // Only types 1 and 2 get this far, so whatever isn't health is energy. The number stored above
    // is the new value, not a gain: 350 sets the health to 350, whatever it was.
    DialogManager::ShowTips(msg.type == 1 ? "1874" : "1875");
}

void UpdateHeroAtt(CityManage& city, const F2C_InformHeroAttData& msg)
{
    // The value arrives as text. A type other than 1 or 2 changes nothing, and unlike OnRestored
    // this shows no tip.
    if (int32_t* vital = VitalOf(*city.GetHero(msg.heroId), msg.type)) *vital = ReadText(msg.att, *vital);
}

void OnOthersHero(const F2C_RecruitPlayerHero& msg)
{
    // The message itself is the window's argument, and no record of the city changes. WT_NoClose
    // keeps the windows that are already open.
    SceneManager::Instance().ShowWindos("UIPanel/QPH/HeroInfoPanel", WT_NoClose, {msg});
}

void OnMedicines(CityManage& city, const W2C_InformSLGMedicineList& msg)
{
    // Entries are set one by one and none is taken out here; that is left to OnMedicineEnd.
    for (const auto& medicine : msg.datas) city.SLGMedicineDataList.Set(medicine);
}

bool OnMedicine(CityManage& city, const W2C_AddSLGMedicine& msg)
{
    // An absent record leaves the list alone, and the handler returns false.
    if (msg.data) city.SLGMedicineDataList.Set(*msg.data);
    return msg.data.has_value();
}

void OnMedicineEnd(CityManage& city, const W2C_RemoveSLGMedicine& msg) { city.RemoveMedicine(msg.id); }

void OnBeasts(CityManage& city, const F2C_PlayerWarBeastDatas& msg) { city.mWarBeastList.Retell(msg.warBeasts); }

bool OnBeast(CityManage& city, const F2C_InformWarBeastData& msg)
{
    if (msg.warBeast) city.SetWarBeast(*msg.warBeast);
    return msg.warBeast.has_value();
}

void OnReleased(CityManage& city, const F2C_WarBeastFangSeng& msg) { city.RemoveWarBeast(msg.heroId); }

bool OnBeastMood(CityManage& city, const F2C_PlayerWarBeastUpdateData& msg)
{
    // A beast that isn't found is not created, since the message brings only these two values and
    // not a whole record.
    const auto beast = city.GetWarBeastNull(msg.id);
    if (!beast) return false;
    beast->satiation = msg.satiation;
    beast->fidelity = msg.fidelity;
    return true;
}

void OnSouls(CityManage& city, const C2F_WarAdamDataList& msg)
{
    // Souls that the message doesn't name are not removed, and no event is sent from here, unlike
    // in OnSoul.
    for (const auto& soul : msg.datas) city.SetWarAdamData(soul);
}

// Serves every reply that has an optional `data` with one soul; the table uses it for five message
// types.
template <class Reply>
void OnSoul(CityManage& city, const Reply& msg)
{
    if (!msg.data) return;
    city.SetWarAdamData(*msg.data);
    // The same event for all five, whichever message came, so a listener for changed souls needs
    // only this one.
    PlayerManager::Send("F2C_WarAdamConversion");
}

void OnSoulDiscarded(CityManage& city, const F2C_DiscardWarAdam& msg) { city.RemoveWarAdam(msg.id); }

void OnCards(CityManage& city, const F2C_SendCardItemDatas& msg) { city.CardItemList.Retell(msg.cardItems); }

bool OnCard(CityManage& city, const F2C_SendCardItemData& msg)
{
    if (msg.cardItem) city.SetCardItem(*msg.cardItem);
    return msg.cardItem.has_value();
}

// Asks of the reply only an `idList`. An empty list removes nothing.
template <class Reply>
void OnCardsGone(CityManage& city, const Reply& msg)
{
    for (const int64_t id : msg.idList) city.RemoveCardItem(id);
}

// The number is the new limit itself, not the room added to the old one.
void OnCardRoom(CityManage& city, const F2C_AdAddUserCardBag& msg) { city.mUserData.maxCardBagNum = msg.num; }
// Takes the card from the city's list only; the hero who gets it isn't changed here.
void OnCardGiven(CityManage& city, const F2C_EquipJiangCard& msg) { city.RemoveCardItem(msg.cardId); }

bool OnCardSlot(CityManage& city, const F2C_C2F_LockHeroJiangCard& msg)
{
    // When the hero isn't found, nothing changes and the result is false.
    const auto hero = city.GetHeroble(msg.heroId);
    if (hero) hero->lockcardcount = msg.count;
    return hero != nullptr;
}

bool OnCardTaken(CityManage& city, const F2C_DisboardJiangCard& msg)
{
    const auto hero = city.GetHeroble(msg.heroId);
    // Takes the card from the hero only; this handler doesn't put it back into the city's list.
    if (hero) hero->DelCardItem(msg.cardId);
    return hero != nullptr;
}

// A new message needs its protocol header above and a row here. Handlers made from a template must
// name the message type again, as in OnSoul<F2C_UseWarAdam>. A tip or event that depends on the
// message's state belongs in the handler, as in OnSkillForgotten. The last two rows raise the
// event named after the lock message, while the row for that message raises none itself.
const MessageTable kHeroMessages = {
    Row<F2C_RecruitHero>(OnRecruited).Raises(" UpdateRoleItemEvent"),
    Row<F2C_DismissalHero>(OnDismissed).Raises(" F2C_DismissalHero"),
    Row<F2C_HeroAddAttCount>().Tip("1867").Raises(" F2C_HeroAddAttCount"),
    Row<F2C_HeroWashAttCount>().Tip("1868").Raises(" F2C_HeroAddAttCount"),
    Row<F2C_ResetHeroAttCount>().Tip("1869"),
    Row<F2C_HeroStudySkill>(OnSkillLearnt).Raises(" F2C_HeroStudySkill"),
    Row<F2C_HeroForgetSkill>(OnSkillForgotten),
    Row<F2C_HeroEatMedicine>().Tip("1873").Raises(" F2C_HeroEatMedicine"),
    Row<S2C_SLGAddHeroHpMp>(OnRestored).Raises(" S2C_SLGAddHeroHpMp"),
    Row<F2C_InformHeroAttData>(UpdateHeroAtt).Raises(" UpdateRoleItemEvent"),
    Row<F2C_BuyHeroChangeAppearance>().Raises("C2F_BuyHeroChangeAppearance"),
    Row<F2C_RecruitPlayerHero>(OnOthersHero),
    Row<F2C_ShelterReelHero>().Tip("1168"),
    Row<W2C_InformSLGMedicineList>(OnMedicines),
    Row<W2C_AddSLGMedicine>(OnMedicine),
    Row<W2C_RemoveSLGMedicine>(OnMedicineEnd),
    // War beasts
    Row<F2C_PlayerWarBeastDatas>(OnBeasts),
    Row<F2C_InformWarBeastData>(OnBeast),
    Row<F2C_WarBeastFangSeng>(OnReleased),
    Row<F2C_PlayerWarBeastUpdateData>(OnBeastMood),
    // War souls
    Row<F2C_WarAdamConversion>(OnSoul<F2C_WarAdamConversion>).Tip("1895"),
    Row<C2F_WarAdamDataList>(OnSouls),
    Row<F2C_UseWarAdam>(OnSoul<F2C_UseWarAdam>),
    Row<F2C_DiscardWarAdam>(OnSoulDiscarded),
    Row<F2C_PolishingWarAdamAtt>(OnSoul<F2C_PolishingWarAdamAtt>).Tip("充能成功"),
    Row<F2C_UpLvWarAdamAtt>(OnSoul<F2C_UpLvWarAdamAtt>).Tip("195"),
    Row<F2C_ChengHunWarAdamAtt>(OnSoul<F2C_ChengHunWarAdamAtt>).Tip("1897"),
    // Cards
    Row<F2C_SendCardItemDatas>(OnCards),
    Row<F2C_SendCardItemData>(OnCard),
    Row<F2C_SendCellUserCard>(OnCardsGone<F2C_SendCellUserCard>),
    Row<F2C_UplvUserCard>(OnCardsGone<F2C_UplvUserCard>),
    Row<F2C_AdAddUserCardBag>(OnCardRoom),
    Row<F2C_C2F_LockHeroJiangCard>(OnCardSlot),
    Row<F2C_DisboardJiangCard>(OnCardTaken).Raises("F2C_C2F_LockHeroJiangCard"),
    Row<F2C_EquipJiangCard>(OnCardGiven).Raises("F2C_C2F_LockHeroJiangCard"),
};
} // namespace
