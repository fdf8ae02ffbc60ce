/*
 * Stores what the server tells of fief tasks, the daily offer, sign-ins and the level in
 * CityManage. The table ties a message type to its handler, so a new message needs both a function
 * and a row.
 */
#include "activities/tasks/Chapters.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_DengJi.h"
#include "protocol/F2C_EverydayActivity.h"
#include "protocol/F2C_FeifTasks.h"
#include "protocol/F2C_max_Level.h"
#include "protocol/F2C_SignEveryDayData.h"
#include "records/online/CityManage.h"

namespace
{
void OnFiefTasks(CityManage& city, const F2C_FeifTasks& msg) { city.mFeifTasks = msg; }
void OnDailyOffer(CityManage& city, const F2C_EverydayActivity& msg) { city.mEverydayActivity = msg; }
void OnSignIns(CityManage& city, const F2C_SignEveryDayData& msg) { city.mSignEveryDayData = msg; }

void OnLevel(CityManage& city, const F2C_DengJi& msg) { city.mUserData.lv = msg.lv; }
// The message serves as a bare signal and its content isn't read. The level becomes the one after
// the last chapter with tasks: if that is 4, lv becomes 5.
void OnDirectLevelUp(CityManage& city, const F2C_max_Level&)
{
    city.mUserData.libertybuild = 1;
    city.mUserData.lv = Chapters::lastWithTasks + 1;
}

// clang-format off
const MessageTable kActivityMessages = {
    Row<F2C_FeifTasks>(OnFiefTasks),
    Row<F2C_EverydayActivity>(OnDailyOffer),
    Row<F2C_SignEveryDayData>(OnSignIns),
    Row<F2C_DengJi>(OnLevel),
    Row<F2C_max_Level>(OnDirectLevelUp),
};
// clang-format on
} // namespace
