/*
 * Turns the sign-in record over by server time and hands out the day's gift. Claim goes through
 * Current first, so a claim after midnight is judged by the fresh day.
 */
#include "activities/shops/WeeklySignIn.h"

#include "common/ServerTime.h"
#include "config/tables/ShopTables.h"
#include "engine/time/TimeUilt.h"
#include "records/saves/Markers.h"
#include "save/RoleManager.h"

const SignIneFile& WeeklySignIn::Current()
{
    SignIneFile& week = *RoleManager::Instance().signIneFile;
    const int64_t now = ZCommonFunction::GetNetworkTime();
    // A day turns only after its gift was taken: one left lying waits under the same index until
    // the week turns.
    const bool isNewWeek = week.wtime < now, isNewDay = week.isget == 1 && week.time < now;
    if (!isNewWeek && !isNewDay) return week;

    if (isNewWeek) week.wtime = TimeUilt::Sunday24Time(now);
    // The claim of index 6, the last, leaves day 7, which starts over at 0.
    if (isNewWeek || week.day > 6) week.day = 0;
    week.isget = 0;
    week.time = TimeUilt::Today24DianTime(now);
    BataManager::SaveNow(week);
    return week;
}

bool WeeklySignIn::Claim(int32_t index)
{
    const auto& gifts = signinAsset::Instance().ProList;
    if (Current().isget != 0 || index != Current().day || index >= std::ssize(gifts)) return false;
    const signinProperty& gift = gifts[static_cast<size_t>(index)];
    const ShopDataProperty* goods = ShopDataAsset::Instance().Find(gift.item_id);
    // Checked before the record changes, so a gift without goods doesn't use up the day.
    if (!goods) return false;

    RoleManager& roles = RoleManager::Instance();
    // Claiming index 2 leaves day 3 with isget 1, so index 3 is refused until Current clears isget
    // after midnight.
    ++roles.signIneFile->day;
    roles.signIneFile->isget = 1;
    roles.signIneFile->time = TimeUilt::Today24DianTime(ZCommonFunction::GetNetworkTime());
    roles.SetRoleResData(goods->item_id, gift.num * gift.count);
    roles.signIneFile.AddSaves();
    BataManager::Instance().SaveDataImmediate();
    return true;
}
