/*
 * Picks the notices to announce by comparing the table with the saved NoticeShowFile, at most one
 * for each type, and saves the index when it has risen.
 */
#include "login/Notices.h"

#include "config/tables/ClientTables.h"
#include "engine/time/LocalTime.h"
#include "engine/time/TimeUilt.h"
#include "records/saves/Markers.h"

#include <algorithm>
#include <set>

bool Notices::IsToday(const NoticeDataProperty& notice)
{
    // tm_wday counts from 0 for Sunday to 6 for Saturday, so the table's week must too.
    return std::ranges::count(notice.week, LocalTime().tm_wday) > 0;
}

bool Notices::IsDue(const NoticeDataProperty& notice, const NoticeShowFile& shown)
{
    return IsToday(notice) && shown.endtime < TimeUilt::Today0DianTime();
}

bool Notices::Announce()
{
    NoticeShowFile shown;
    shown.ReadFile();
    std::set<int> types;
    int32_t latest = 0;
    for (const NoticeDataProperty& notice : NoticeDataAsset::Instance().ProList)
    {
        if (notice.isshow == 1 || types.contains(notice.type)) continue;
        // With a saved index of 12, notice 13 passes on any day, but notice 12 only when it is
        // due.
        if (!IsDue(notice, shown) && notice.index <= shown.Index) continue;
        latest = notice.index;
        types.insert(notice.type);
    }
    if (latest > shown.Index)
    {
        shown.Index = latest;
        shown.SaveFile();
    }
    return !types.empty();
}
