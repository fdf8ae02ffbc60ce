/*
 * Sends a request for the time reward and opens two hints after a delay. The routines wait first
 * and then show their window, so what they rely on may have changed in between.
 */
#include "activities/Reminders.h"

#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "engine/Browser.h"
#include "engine/files/KeyValues.h"
#include "engine/files/Settings.h"
#include "framework/window/SceneManager.h"
#include "protocol/C2F_TimeAwardInfo.h"
#include "records/online/CityManage.h"
#include "records/saves/Markers.h"
#include "save/BataManager.h"

Routine Reminders::ShowGameHint()
{
    co_await Seconds(100);
    SceneManager::Instance().ShowWindos("UIPanel/QPH/GameHintPanel", WT_NoClose, {0});
}

// The code is looked up before and after the wait, since the player may use one in those 30
// seconds. The record is saved before the wait, so a second start meanwhile leaves at once; the
// day is also used up when the level then lies outside 6 to 9.
Routine Reminders::ShowQQGiftHint(Owner asker)
{
    const auto hasUsedCode = [] { return KeyValues::Get("C2F_GetGiftPackAward") == "1"; };
    DatuyQQData shown;
    shown.ReadFile();
    if (hasUsedCode() || shown.time >= ZCommonFunction::GetNetworkTime()) co_return;
    shown.time = TimeUilt::Today24DianTime();
    BataManager::SaveNow(shown);
    co_await Seconds(30);
    if (const int32_t lv = CityManage::Instance().mUserData.lv; lv < 6 || lv > 9 || hasUsedCode()) co_return;
    HintData::Ask(asker,
                  {.describe = ZCommonFunction::TranslationString(
                       "新手加入交流群{0}可领取两个礼包码（300水晶和10000金币，在活动界面兑换）。点击确定即可加群。",
                       {Settings::Text("links.groupNumber")}),
                   .mConfirm = [] { Browser::Open(Settings::Text("links.group")); }});
}

void Reminders::LoadTimeAward() { ZCommonFunction::Send(C2F_TimeAwardInfo{}); }
