/*
 * Carries the server's word on the union's farm to the map and to the territory record in
 * CityManage. Buildings go through ShowBuilding and plots through ShowPlot, and both do nothing if
 * their part of the scene isn't there. The record, in contrast, is kept up whatever scene is
 * shown. Replies to building and tearing down pass through IsGranted first, which settles the
 * player's pending change on the map.
 */
#include "city/farm/UnionBuildings.h"
#include "city/farm/UnionPlots.h"
#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_BuyUnionLand.h"
#include "protocol/F2C_ChangeUnionBuild.h"
#include "protocol/F2C_CreateUnionBuild.h"
#include "protocol/F2C_DeleteUnionBuildins.h"
#include "protocol/F2C_GetUnionBuildList.h"
#include "protocol/F2C_GetUnionTerritoryData.h"
#include "protocol/F2C_MoveUnionBuild.h"
#include "protocol/GridPoints.h"
#include "protocol/LangDatas.h"
#include "records/online/CityManage.h"

// The union's farm. What is told of its map is dropped while another scene is shown.

namespace
{
// The point is optional in the replies, and without one nothing is drawn. Only OnPutUp marks a
// building as new.
void ShowBuilding(const std::optional<ZModel::GridPoints>& point, Novelty novelty = Novelty::Known)
{
    if (UnionBuildings* farm = UnionBuildings::FindInstance(); farm && point) farm->CreateBuild(*point, novelty);
}

void ShowPlot(const ZModel::LangDatas& plot)
{
    if (UnionPlots* plots = UnionPlots::FindInstance()) plots->Take(plot);
}

// The record is replaced whole, and DropLost is called even if no farm is on show.
void OnTerritory(CityManage& city, const F2C_GetUnionTerritoryData& msg)
{
    city.mGetUnionTerritoryData = msg;
    UnionBuildings::DropLost(msg);
}

/// False for a refusal, after which the map is again as it was.
template <class Reply>
bool IsGranted(const Reply& msg)
{
    if (UnionBuildings* farm = UnionBuildings::FindInstance()) farm->Settle(msg.rpcId, msg.error != 0);
    return msg.error == 0;
}

// The pending change is settled before the building is drawn, and a refusal draws nothing.
bool OnPutUp(const F2C_CreateUnionBuild& msg)
{
    if (!IsGranted(msg)) return false;
    ShowBuilding(msg.point, Novelty::New);
    return true;
}
void OnMoved(const F2C_MoveUnionBuild& msg) { ShowBuilding(msg.point); }
void OnChanged(const F2C_ChangeUnionBuild& msg) { ShowBuilding(msg.point); }

void OnTornDown(const F2C_DeleteUnionBuildins& msg)
{
    // Without a farm there is nothing to settle or delete, so the reply isn't even looked at.
    if (UnionBuildings* farm = UnionBuildings::FindInstance(); farm && IsGranted(msg))
        farm->DeleteUnionBuildins(msg.id);
}

void OnSurveyed(const F2C_GetUnionBuildList& msg)
{
    UnionPlots* plots = UnionPlots::FindInstance();
    UnionBuildings* farm = UnionBuildings::FindInstance();
    // The survey is taken in the initialiser, before the farm is tested, so it is used up even if
    // there is no farm. Only an answer that TakeAsked recognises drops buildings; the points and
    // plots below are shown in any case.
    if (const auto survey = plots ? plots->TakeAsked(msg) : std::nullopt; farm && survey)
        farm->DropTornDown(survey->plot, survey->standing);
    for (const auto& point : msg.points) ShowBuilding(point);
    for (const auto& plot : msg.langDataList) ShowPlot(plot);
}

void OnPlotBought(CityManage& city, const F2C_BuyUnionLand& msg)
{
    // A reply without a plot changes nothing, not even the count.
    if (!msg.lang) return;
    ShowPlot(*msg.lang);
    city.mGetUnionTerritoryData.langDatasList.push_back(*msg.lang);
    city.mGetUnionTerritoryData.unionLangCount = msg.unionLangCount;
}

// The two rows with WhateverError have handlers that read the error themselves, as a refusal must
// reach Settle too.
const MessageTable kFarmMessages = {
    Row<F2C_GetUnionTerritoryData>(OnTerritory),
    Row<F2C_CreateUnionBuild>(OnPutUp).WhateverError(),
    Row<F2C_MoveUnionBuild>(OnMoved),
    Row<F2C_ChangeUnionBuild>(OnChanged),
    Row<F2C_DeleteUnionBuildins>(OnTornDown).WhateverError(),
    Row<F2C_GetUnionBuildList>(OnSurveyed),
    Row<F2C_BuyUnionLand>(OnPlotBought),
};
} // namespace
