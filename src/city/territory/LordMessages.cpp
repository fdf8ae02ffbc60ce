#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_AddTalentPoint.h"
#include "protocol/F2C_GetTalentInfo.h"
#include "protocol/F2C_GetTalentMedal.h"
#include "protocol/F2C_GetTalentMedalInfo.h"
#include "protocol/F2C_GiveInCharity.h"
#include "protocol/F2C_PlayerCityData.h"
#include "protocol/F2C_PlayerTechnologyData.h"
#include "protocol/F2C_RefreshTavern.h"
#include "protocol/F2C_SettingAutoData.h"
#include "protocol/F2C_SettingAutoOk.h"
#include "protocol/F2C_SettingSLGTitle.h"
#include "protocol/F2C_StudyForgetTalent.h"
#include "protocol/F2C_TavernData.h"
#include "protocol/G2C_EraEvolutionPanel.h"
#include "protocol/G2C_GetTodayAddGold.h"
#include "protocol/G2C_UploadingPeople.h"
#include "protocol/W2C_InformTalentList.h"
#include "records/online/CityManage.h"

// The lord's era, people, talents and rewards, and his tavern.

namespace
{
void OnPeopleCounted(CityManage& city, const G2C_UploadingPeople& msg) { city.mUserData.maxPeople = msg.num; }

bool OnEra(CityManage& city, const G2C_EraEvolutionPanel& msg)
{
    return msg.era >= 1 && std::exchange(city.mUserData.eraId, msg.era) != msg.era;
}

void OnTalents(CityManage& city, const W2C_InformTalentList& msg)
{
    city.TalentList = msg.dataList;
    city.mUserData.feats = msg.exploits;
}

void OnTalentChanged(const F2C_StudyForgetTalent& msg) { PlayerManager::Send("F2C_StudyForgetTalent", {msg.state}); }
void OnTavern(CityManage& city, const F2C_TavernData& msg) { city.mTavernData = msg; }

// clang-format off
const MessageTable kLordMessages = {
    Row<F2C_SettingAutoOk>       ("确定设置丞相辅助", "1876", ""),
    Row<F2C_SettingAutoData>     ("丞相辅助数据", "", "F2C_SettingAutoData"),
    Row<G2C_UploadingPeople>     ("上传人口", "", "G2C_UploadingPeople", OnPeopleCounted).NoArgs(),
    Row<G2C_EraEvolutionPanel>   ("时代演进", "", "G2C_EraEvolutionPanel", OnEra).NoArgs(),
    Row<F2C_PlayerCityData>      ("玩家城市数据", "", "F2C_PlayerCityData"),
    Row<F2C_PlayerTechnologyData>("玩家领取科技", "", ""),
    Row<W2C_InformTalentList>    ("发送功勋天赋", "", "W2C_InformTalentList", OnTalents).NoArgs(),
    Row<F2C_StudyForgetTalent>   ("学习遗忘天赋", "", "", OnTalentChanged),
    Row<F2C_GetTalentInfo>       ("请示功勋信息", "", "F2C_GetTalentInfo"),
    Row<F2C_AddTalentPoint>      ("加天赋点", "", "F2C_AddTalentPoint").NoArgs(),
    Row<F2C_GetTalentMedalInfo>  ("获得勋章领取信息", "", "F2C_GetTalentMedalInfo"),
    Row<F2C_GetTalentMedal>      ("领取勋章", "", "F2C_GetTalentMedal").NoArgs(),
    Row<F2C_SettingSLGTitle>     ("设置领地称号", "", "W2C_InformSLGTitleList").NoArgs().WhateverError(),
    Row<F2C_GiveInCharity>       ("施舍", "", "F2C_GiveInCharity").NoArgs(),
    Row<G2C_GetTodayAddGold>     ("收入金币", "", "G2C_GetTodayAddGold"),
    Row<F2C_TavernData>          ("请求酒馆", "", "F2C_TavernData", OnTavern),
    Row<F2C_RefreshTavern>       ("刷新酒馆", "", "F2C_RefreshTavern").NoArgs(),
};
// clang-format on
} // namespace
