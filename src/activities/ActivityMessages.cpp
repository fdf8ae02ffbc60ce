#include "activities/tasks/Chapters.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_DengJi.h"
#include "protocol/F2C_EverydayActivity.h"
#include "protocol/F2C_FeifTasks.h"
#include "protocol/F2C_max_Level.h"
#include "protocol/F2C_SignEveryDayData.h"
#include "protocol/F2C_TimeAwardInfo.h"
#include "records/online/CityManage.h"

namespace
{
void OnFiefTasks(CityManage& city, const F2C_FeifTasks& msg) { city.mFeifTasks = msg; }
void OnDailyOffer(CityManage& city, const F2C_EverydayActivity& msg) { city.mEverydayActivity = msg; }
void OnSignIns(CityManage& city, const F2C_SignEveryDayData& msg) { city.mSignEveryDayData = msg; }

void OnLevel(CityManage& city, const F2C_DengJi& msg) { city.mUserData.lv = msg.lv; }
void OnDirectLevelUp(CityManage& city, const F2C_max_Level&)
{
    city.mUserData.libertybuild = 1;
    city.mUserData.lv = Chapters::lastWithTasks + 1;
}

// clang-format off
const MessageTable kActivityMessages = {
    //                         log text            tip event                   code
    Row<F2C_FeifTasks>        ("请求领地任务", OnFiefTasks),
    Row<F2C_EverydayActivity> ("每日1元活动", OnDailyOffer),
    Row<F2C_SignEveryDayData> ("每日签到", OnSignIns),
    Row<F2C_TimeAwardInfo>    ("时间奖励"),
    Row<F2C_DengJi>           ("升级", OnLevel),
    Row<F2C_max_Level>        ("直升", OnDirectLevelUp),
};
// clang-format on
} // namespace
