#pragma once

struct NoticeDataProperty;
struct NoticeShowFile;

/// Which notices the player has yet to see.
namespace Notices
{
/// One for this day of the week.
bool IsToday(const NoticeDataProperty& notice);
/// Such a one that wasn't shown lately.
bool IsDue(const NoticeDataProperty& notice, const NoticeShowFile& shown);
/// Notes those that are new. False when there are none.
bool Announce();
} // namespace Notices
