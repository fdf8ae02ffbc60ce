/*
 * Stores the reports that the server sends and decides how the player learns of them. A report
 * either has its details requested at once, or is parked until he is in a city, or becomes a tip.
 * The details come back as a message of their own, and that one opens the window.
 */
#include "common/DialogManager.h"
#include "common/Requests.h"
#include "common/ServerTexts.h"
#include "common/Texts.h"
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "framework/ZEngine.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/C2S_BattlegroundEventDataMsg.h"
#include "protocol/C2S_GetSLGEventDataMsg.h"
#include "protocol/S2C_DelectSLGEvent.h"
#include "protocol/S2C_SLGEventData.h"
#include "protocol/S2C_SLGEventDatas.h"
#include "records/online/CityManage.h"
#include "records/online/States.h"

// The reports of what the player's heroes have done abroad. Some open by themselves, once he is in a city of his; of
// the others a tip tells how it ended.

namespace
{
// There is one parked report, though several of these routines may be waiting. The first to go on
// takes it, and the others find the place empty and end.
Routine ShowSLGEventData()
{
    auto& parked = CityManage::Instance().mTempEventData;
    co_await Until([&parked] { return !parked || ZLoadSceneManager::Instance().IsInCity(); });
    if (!parked) co_return;
    // Emptied before the pause, so a report that comes during that second can be parked without
    // being lost.
    const ZModel::SLGEventData report = *std::exchange(parked, std::nullopt);
    co_await Seconds(1);
    if (EventState{report.eState} == EventState::Battlegroundwaring)
        ZCommonFunction::Send(C2S_BattlegroundEventDataMsg{.id = report.id});
    else
        ZCommonFunction::Send(C2S_GetSLGEventDataMsg{.id = report.id});
}

void OnReports(CityManage& city, const S2C_SLGEventDatas& msg)
{
    for (const auto& report : msg.datas) city.eventDataList.Set(report);
}

void OnReport(CityManage& city, const S2C_SLGEventData& msg)
{
    using enum EventState;
    using ZCommonFunction::TranslationString;
    if (!msg.data) return;
    city.eventDataList.Set(*msg.data);
    const EventState kind{msg.data->eState};
    const bool waits = kind == Battlegroundwaring || kind == GloryDoorWaring;
    // Battleground and glory door reports are parked even in a city; the others that open are
    // parked just outside one. An Intercept met on the world map waits, and a Plunder without
    // isShow becomes a tip.
    const bool opens = kind == Arena || kind == Miracle || kind == MiracleTower || kind == Intercept || msg.isShow;
    if (opens && !waits && ZLoadSceneManager::Instance().IsInCity())
        ZCommonFunction::Send(C2S_GetSLGEventDataMsg{.id = msg.data->id});
    else if (opens || waits)
    {
        // A newer report takes the place of a parked one; the older stays in eventDataList.
        city.mTempEventData = *msg.data;
        Routines::Start(ZEngine::Instance(), ShowSLGEventData(), "ShowSLGEventData");
    }
    else
        DialogManager::TellLater("{0}：{1}",
                                 {ZCommonFunction::ServerText(msg.data->title), TranslationString(msg.data->report)});
    if (msg.isServant) PlayerManager::Send("ShowServantEvent", {msg.data->report});
}

void OnDetails(CityManage& city, const S2C_GetSLGEventDataMsg& msg)
{
    using enum EventState;
    // The kind comes from the report stored earlier under this id, not from the details.
    const EventState kind{city.GetEventData(msg.id)->eState};
    // The comparisons rely on the order of EventState, with the kinds that have a window lying
    // after None and up to ApeBoss.
    if (kind <= None || kind > ApeBoss || kind == WarPlunder || kind == Battlegroundwaring) return;
    const char* window = kind == ResGather     ? "UIPanel/QPH/GatherGetItemPanel"
                         : kind == Reconnoitre ? "UIPanel/QPH/CityReconnoitrePanel"
                                               : "UIPanel/QPH/CombatResultInfoPanel";
    SceneManager::Instance().ShowWindos(window, WT_NoClose,
                                        {SharedMessage(std::make_shared<S2C_GetSLGEventDataMsg>(msg))});
}

void OnDeleted(CityManage& city, const S2C_DelectSLGEvent& msg)
{
    if (msg.error != 0) return;
    // Other states leave the records alone, yet the tip is shown for them too.
    if (msg.state == 0)
        for (const int64_t id : msg.ids) city.RemoveEventData(id);
    DialogManager::ShowTips("1891");
}

const MessageTable kReportMessages = {
    Row<S2C_SLGEventDatas>(OnReports),
    Row<S2C_SLGEventData>(OnReport),
    Row<S2C_GetSLGEventDataMsg>(OnDetails),
    Row<S2C_DelectSLGEvent>(OnDeleted).WhateverError(),
};
} // namespace
