#include "common/DialogManager.h"
#include "common/Requests.h"
#include "engine/scene/FieldText.h"
#include "framework/PlayerManager.h"
#include "framework/window/SceneManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2F_WarAdamDataList.h"
#include "protocol/F2C_AdAddUserCardBag.h"
#include "protocol/F2C_AwardTreasures.h"
#include "protocol/F2C_BRoleAddExpball.h"
#include "protocol/F2C_BuyHeroChangeAppearance.h"
#include "protocol/F2C_C2F_LockHeroJiangCard.h"
#include "protocol/F2C_ChengHunWarAdamAtt.h"
#include "protocol/F2C_DillWarBeast.h"
#include "protocol/F2C_DisboardJiangCard.h"
#include "protocol/F2C_DiscardWarAdam.h"
#include "protocol/F2C_DischargeTreasures.h"
#include "protocol/F2C_DismissalHero.h"
#include "protocol/F2C_EquipJiangCard.h"
#include "protocol/F2C_ExchangeTreasures.h"
#include "protocol/F2C_ExchangeWarAdamAttNengLiang.h"
#include "protocol/F2C_ExploreTreasuerInfo.h"
#include "protocol/F2C_HaveTreasures.h"
#include "protocol/F2C_HeroAddAttCount.h"
#include "protocol/F2C_HeroAddWarBeast.h"
#include "protocol/F2C_HeroChangeAppearance.h"
#include "protocol/F2C_HeroEatMedicine.h"
#include "protocol/F2C_HeroForgetSkill.h"
#include "protocol/F2C_HeroStudySkill.h"
#include "protocol/F2C_HeroWashAttCount.h"
#include "protocol/F2C_InformHeroAttData.h"
#include "protocol/F2C_InformWarBeastData.h"
#include "protocol/F2C_LockWuJiangExplore.h"
#include "protocol/F2C_LockWuJiangTreasure.h"
#include "protocol/F2C_PlayerWarBeastDatas.h"
#include "protocol/F2C_PlayerWarBeastUpdateData.h"
#include "protocol/F2C_PolishingWarAdamAtt.h"
#include "protocol/F2C_RecruitHero.h"
#include "protocol/F2C_RecruitPlayerHero.h"
#include "protocol/F2C_ResetHeroAttCount.h"
#include "protocol/F2C_SendBuyUserCard.h"
#include "protocol/F2C_SendCardItemData.h"
#include "protocol/F2C_SendCardItemDatas.h"
#include "protocol/F2C_SendCellUserCard.h"
#include "protocol/F2C_SendInformExploreFinish.h"
#include "protocol/F2C_SendRefreshUserCard.h"
#include "protocol/F2C_SendUserCards.h"
#include "protocol/F2C_ShelterReelHero.h"
#include "protocol/F2C_UplvUserCard.h"
#include "protocol/F2C_UpLvWarAdamAtt.h"
#include "protocol/F2C_UseWarAdam.h"
#include "protocol/F2C_WarAdamConversion.h"
#include "protocol/F2C_WarBeastEquipUpLv.h"
#include "protocol/F2C_WarBeastFangSeng.h"
#include "protocol/F2C_WarBeastFeed.h"
#include "protocol/F2C_WarBeastPlay.h"
#include "protocol/F2C_WarBeastSkillCell.h"
#include "protocol/F2C_WarBeastUpStar.h"
#include "protocol/F2C_WuJiangExplore.h"
#include "protocol/F2C_ZongZiWuJiangExplore.h"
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
    if (!msg.hero) return false;
    city.SetHero(*msg.hero);
    PlayerManager::Send(" F2C_RecruitHero");
    return true;
}

void OnDismissed(CityManage& city, const F2C_DismissalHero& msg) { city.RemoveHero(msg.heroId); }

void OnSkillLearnt(CityManage& city, const F2C_HeroStudySkill& msg)
{
    if (msg.state != 0) return;
    city.GetHero(msg.heroId)->skillIds = msg.skillIds;
    DialogManager::ShowTips("1871");
}

void OnSkillForgotten(CityManage& city, const F2C_HeroForgetSkill& msg)
{
    if (msg.state != 0) return;
    city.GetHero(msg.heroId)->skillIds = msg.skillIds;
    PlayerManager::Send(" F2C_HeroStudySkill");
    DialogManager::ShowTips("1872");
}

/// His health for type 1, his energy for 2; none for others.
int32_t* VitalOf(HeroInfo& hero, int32_t type) { return type == 1 ? &hero.curHp : type == 2 ? &hero.curMp : nullptr; }

void OnRestored(CityManage& city, const S2C_SLGAddHeroHpMp& msg)
{
    int32_t* vital = msg.state == 1 ? nullptr : VitalOf(*city.GetHero(msg.heroId), msg.type); // a beast is no hero
    if (!vital) return;
    *vital = msg.num;
    DialogManager::ShowTips(msg.type == 1 ? "1874" : "1875");
}

void UpdateHeroAtt(CityManage& city, const F2C_InformHeroAttData& msg)
{
    if (int32_t* vital = VitalOf(*city.GetHero(msg.heroId), msg.type)) *vital = ReadText(msg.att, *vital);
}

void OnOthersHero(const F2C_RecruitPlayerHero& msg)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/HeroInfoPanel", WT_NoClose, {msg});
}

void OnMedicines(CityManage& city, const W2C_InformSLGMedicineList& msg)
{
    for (const auto& medicine : msg.datas) city.SLGMedicineDataList.Set(medicine);
}

bool OnMedicine(CityManage& city, const W2C_AddSLGMedicine& msg)
{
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
    const auto beast = city.GetWarBeastNull(msg.id);
    if (!beast) return false;
    beast->satiation = msg.satiation;
    beast->fidelity = msg.fidelity;
    return true;
}

void OnSouls(CityManage& city, const C2F_WarAdamDataList& msg)
{
    for (const auto& soul : msg.datas) city.SetWarAdamData(soul);
}

template <class Reply>
void OnSoul(CityManage& city, const Reply& msg)
{
    if (!msg.data) return;
    city.SetWarAdamData(*msg.data);
    PlayerManager::Send("F2C_WarAdamConversion");
}

void OnSoulDiscarded(CityManage& city, const F2C_DiscardWarAdam& msg) { city.RemoveWarAdam(msg.id); }

void OnCards(CityManage& city, const F2C_SendCardItemDatas& msg) { city.CardItemList.Retell(msg.cardItems); }

bool OnCard(CityManage& city, const F2C_SendCardItemData& msg)
{
    if (msg.cardItem) city.SetCardItem(*msg.cardItem);
    return msg.cardItem.has_value();
}

template <class Reply>
void OnCardsGone(CityManage& city, const Reply& msg)
{
    for (const int64_t id : msg.idList) city.RemoveCardItem(id);
}

void OnCardRoom(CityManage& city, const F2C_AdAddUserCardBag& msg) { city.mUserData.maxCardBagNum = msg.num; }
void OnCardGiven(CityManage& city, const F2C_EquipJiangCard& msg) { city.RemoveCardItem(msg.cardId); }

bool OnCardSlot(CityManage& city, const F2C_C2F_LockHeroJiangCard& msg)
{
    const auto hero = city.GetHeroble(msg.heroId);
    if (hero) hero->lockcardcount = msg.count;
    return hero != nullptr;
}

bool OnCardTaken(CityManage& city, const F2C_DisboardJiangCard& msg)
{
    const auto hero = city.GetHeroble(msg.heroId);
    if (hero) hero->DelCardItem(msg.cardId);
    return hero != nullptr;
}

// clang-format off
const MessageTable kHeroMessages = {
    Row<F2C_RecruitHero>                ("请求招募英雄", OnRecruited).Raises(" UpdateRoleItemEvent"),
    Row<F2C_DismissalHero>              ("解雇英雄", OnDismissed).Raises(" F2C_DismissalHero"),
    Row<F2C_BRoleAddExpball>            ("英雄或商人，主教加经验"),
    Row<F2C_HeroAddAttCount>            ("通知玩家单个英雄数据").Tip("1867").Raises(" F2C_HeroAddAttCount"),
    Row<F2C_HeroWashAttCount>           ("英雄洗点").Tip("1868").Raises(" F2C_HeroAddAttCount"),
    Row<F2C_ResetHeroAttCount>          ("英雄洗髓").Tip("1869"),
    Row<F2C_HeroStudySkill>             ("英雄学习技能书", OnSkillLearnt).Raises(" F2C_HeroStudySkill"),
    Row<F2C_HeroForgetSkill>            ("英雄遗忘技能书", OnSkillForgotten),
    Row<F2C_HeroEatMedicine>            ("英雄吃药").Tip("1873").Raises(" F2C_HeroEatMedicine"),
    Row<S2C_SLGAddHeroHpMp>             ("请求领地里给英雄加血蓝", OnRestored).Raises(" S2C_SLGAddHeroHpMp"),
    Row<F2C_InformHeroAttData>          ("通知玩家单个英雄属性", UpdateHeroAtt).Raises(" UpdateRoleItemEvent"),
    Row<F2C_HeroChangeAppearance>       ("英雄形象"),
    Row<F2C_BuyHeroChangeAppearance>    ("英雄形象").Raises("C2F_BuyHeroChangeAppearance"),
    Row<F2C_RecruitPlayerHero>          ("请求查看玩家英雄信息", OnOthersHero),
    Row<F2C_ShelterReelHero>            ("使用庇护卷轴英雄").Tip("1168"),
    Row<W2C_InformSLGMedicineList>      ("通知SLG吃药数据", OnMedicines),
    Row<W2C_AddSLGMedicine>             ("通知SLG加入吃药数据", OnMedicine),
    Row<W2C_RemoveSLGMedicine>          ("通知SLG删除吃药数据", OnMedicineEnd),
    // War beasts
    Row<F2C_PlayerWarBeastDatas>        ("战兽列表", OnBeasts),
    Row<F2C_InformWarBeastData>         ("战兽列表", OnBeast),
    Row<F2C_WarBeastFeed>               ("战兽喂食"),
    Row<F2C_WarBeastPlay>               ("战兽玩耍"),
    Row<F2C_WarBeastUpStar>             ("战兽升星"),
    Row<F2C_WarBeastSkillCell>          ("战兽技能格石"),
    Row<F2C_WarBeastFangSeng>           ("战兽放生", OnReleased),
    Row<F2C_HeroAddWarBeast>            ("携带战兽"),
    Row<F2C_DillWarBeast>               ("战兽训练"),
    Row<F2C_WarBeastEquipUpLv>          ("战兽装备升阶"),
    Row<F2C_PlayerWarBeastUpdateData>   ("战兽饱食度和忠诚度", OnBeastMood),
    // War souls
    Row<F2C_WarAdamConversion>          ("战魂兑换", OnSoul<F2C_WarAdamConversion>).Tip("1895"),
    Row<C2F_WarAdamDataList>            ("战魂列表", OnSouls),
    Row<F2C_UseWarAdam>                 ("装备战魂", OnSoul<F2C_UseWarAdam>),
    Row<F2C_DiscardWarAdam>             ("丢弃战魂", OnSoulDiscarded),
    Row<F2C_PolishingWarAdamAtt>        ("补齐战魂其他属性", OnSoul<F2C_PolishingWarAdamAtt>).Tip("充能成功"),
    Row<F2C_UpLvWarAdamAtt>             ("升级战魂", OnSoul<F2C_UpLvWarAdamAtt>).Tip("195"),
    Row<F2C_ChengHunWarAdamAtt>         ("战魂充魂", OnSoul<F2C_ChengHunWarAdamAtt>).Tip("1897"),
    Row<F2C_ExchangeWarAdamAttNengLiang>("兑换战魂能量"),
    // Cards
    Row<F2C_SendUserCards>              ("将卡"),
    Row<F2C_SendRefreshUserCard>        ("刷新将卡"),
    Row<F2C_SendBuyUserCard>            ("购买将卡"),
    Row<F2C_SendCardItemDatas>          ("发送背包所有将卡", OnCards),
    Row<F2C_SendCardItemData>           ("发送背包将卡", OnCard),
    Row<F2C_SendCellUserCard>           ("出售将卡", OnCardsGone<F2C_SendCellUserCard>),
    Row<F2C_UplvUserCard>               ("合成将卡", OnCardsGone<F2C_UplvUserCard>),
    Row<F2C_AdAddUserCardBag>           ("扩容将卡背包", OnCardRoom),
    Row<F2C_C2F_LockHeroJiangCard>      ("解锁将卡", OnCardSlot),
    Row<F2C_DisboardJiangCard>          ("卸下将卡", OnCardTaken).Raises("F2C_C2F_LockHeroJiangCard"),
    Row<F2C_EquipJiangCard>             ("装备将卡", OnCardGiven).Raises("F2C_C2F_LockHeroJiangCard"),
    // Exploring and treasures
    Row<F2C_ExploreTreasuerInfo>        ("打开宝物探索界面"),
    Row<F2C_WuJiangExplore>             ("派遣武将去探索"),
    Row<F2C_ZongZiWuJiangExplore>       ("终止派遣武将去探索"),
    Row<F2C_SendInformExploreFinish>    ("发送通知完成探索"),
    Row<F2C_LockWuJiangExplore>         ("解锁探索位"),
    Row<F2C_LockWuJiangTreasure>        ("解锁探索位"),
    Row<F2C_HaveTreasures>              ("请示拥有宝物"),
    Row<F2C_ExchangeTreasures>          ("兑换宝物"),
    Row<F2C_AwardTreasures>             ("赏赐宝物"),
    Row<F2C_DischargeTreasures>         ("卸下宝物"),
};
// clang-format on
} // namespace
