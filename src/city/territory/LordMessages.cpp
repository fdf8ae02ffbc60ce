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

void OnTavern(CityManage& city, const F2C_TavernData& msg) { city.mTavernData = msg; }

// clang-format off
const MessageTable kLordMessages = {
    Row<F2C_SettingAutoOk>       ("确定设置丞相辅助").Tip("1876"),
    Row<F2C_SettingAutoData>     ("丞相辅助数据"),
    Row<G2C_UploadingPeople>     ("上传人口", OnPeopleCounted),
    Row<G2C_EraEvolutionPanel>   ("时代演进", OnEra),
    Row<F2C_PlayerCityData>      ("玩家城市数据"),
    Row<F2C_PlayerTechnologyData>("玩家领取科技"),
    Row<W2C_InformTalentList>    ("发送功勋天赋", OnTalents),
    Row<F2C_StudyForgetTalent>   ("学习遗忘天赋"),
    Row<F2C_GetTalentInfo>       ("请示功勋信息"),
    Row<F2C_AddTalentPoint>      ("加天赋点"),
    Row<F2C_GetTalentMedalInfo>  ("获得勋章领取信息"),
    Row<F2C_GetTalentMedal>      ("领取勋章"),
    Row<F2C_SettingSLGTitle>     ("设置领地称号").Raises("W2C_InformSLGTitleList").WhateverError(),
    Row<F2C_GiveInCharity>       ("施舍"),
    Row<G2C_GetTodayAddGold>     ("收入金币"),
    Row<F2C_TavernData>          ("请求酒馆", OnTavern),
    Row<F2C_RefreshTavern>       ("刷新酒馆"),
};
// clang-format on
} // namespace
