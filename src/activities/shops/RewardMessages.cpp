/*
 * Takes the server's answers about the idle reward into the city's user data: a table pairs each
 * message with a handler, which overwrites one field with one figure from the message.
 */
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_AddGuaJiTime.h"
#include "protocol/F2C_GetGuaJiAward.h"
#include "protocol/F2C_GetGuaJiTimeCount.h"
#include "protocol/F2C_UseGuaJiTimeAward.h"
#include "records/online/CityManage.h"

namespace
{
void OnIdleReward(CityManage& city, const F2C_GetGuaJiAward& msg) { city.mUserData.guajistarttime = msg.time; }

void OnInstantReward(CityManage& city, const F2C_UseGuaJiTimeAward& msg) { city.mUserData.guajistarttime = msg.time; }
void OnIdleHour(CityManage& city, const F2C_AddGuaJiTime& msg) { city.mUserData.addguajitime = msg.addTime; }

void OnIdleCap(CityManage& city, const F2C_GetGuaJiTimeCount& msg)
{
    city.mUserData.guajitotaltime = msg.guajitotaltime;
}

// Both reward replies set the same start time, but the first row alone raises G2C_ChangeRoleData.
const MessageTable kRewardMessages = {
    Row<F2C_GetGuaJiAward>(OnIdleReward).Raises("G2C_ChangeRoleData"),
    Row<F2C_UseGuaJiTimeAward>(OnInstantReward),
    Row<F2C_AddGuaJiTime>(OnIdleHour),
    Row<F2C_GetGuaJiTimeCount>(OnIdleCap),
};
} // namespace
