/*
 * Decides what a tap on a building's upgrade leads to: speeding up work in progress, a tip with
 * the obstacle, or a request to the server. Ask checks these in that order; SpeedUp then chooses
 * between items and shells, and also serves training and research. The building itself isn't
 * changed here.
 */
#include "city/territory/BuildingUpgrade.h"

#include "city/TimedWork.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "config/tables/BuildingTables.h"
#include "protocol/C2F_SpeedUpImmediatelyFinish.h"
#include "protocol/C2F_UpLevelBuildins.h"
#include "save/Unanswered.h"
#include "ui/hover/Requirements.h"

using ZCommonFunction::TranslationString;

bool BuildingUpgrade::IsRunning(const ZModel::Building& building)
{
    return ZCommonFunction::GetNetworkTime() < building.endTime;
}

std::string BuildingUpgrade::WhyNot(const ZModel::Building& building)
{
    const BuildingDataAsset& kinds = BuildingDataAsset::Instance();
    // A missing row for level + 1 means that the top level is reached.
    const BuildingLvProperty* next =
        BuildingLvAsset::Instance().GetBuild(kinds.GetProperty(building.buildId).build_type, building.level + 1);
    return next ? Requirements::Of(*next).Refusal() : TranslationString("已经满级。");
}

void BuildingUpgrade::Ask(const ZModel::Building& building)
{
    if (IsRunning(building)) return SpeedUp(Upgrade, building.buildId, building.endTime);
    if (const std::string reason = WhyNot(building); !reason.empty())
        DialogManager::ShowTips(reason);
    else
        ZCommonFunction::Ask(C2F_UpLevelBuildins{.proId = building.buildId});
}

bool BuildingUpgrade::CanSpeedUp(Work type) { return type != Training || TimedWork::HasItemFor(type); }

void BuildingUpgrade::SpeedUp(Work type, int64_t id, int64_t endTime)
{
    // Without an item there is no choice to offer, so it goes straight to the shells. For
    // training, CanSpeedUp has to be asked beforehand, as this line doesn't hold it back.
    if (!TimedWork::HasItemFor(type)) return TimeUpSpeedNeedIva(type, id, endTime);
    if (type == Training) return TimedWork::SendBuildUpLv(type, id);
    const auto choose = [=](int32_t way, ZCommonBt&)
    { way == 0 ? TimedWork::SendBuildUpLv(type, id) : TimeUpSpeedNeedIva(type, id, endTime); };
    BarItemBtn::Ask({},
                    {.mAction = choose, .TextList = {TranslationString("使用道具"), TranslationString("使用贝壳")}});
}

void BuildingUpgrade::TimeUpSpeedNeedIva(Work type, int64_t id, int64_t endTime)
{
    constexpr int32_t secondsForAShell = 3000;
    // Whole shells, rounded down but at least one: 7200 seconds left cost 2, while 2999, or a time
    // already past, cost 1.
    const int32_t cost =
        std::max(1, static_cast<int32_t>(endTime - ZCommonFunction::GetNetworkTime()) / secondsForAShell);
    HintData::Ask({},
                  {.describe = TranslationString("使用贝壳加速，你确定要花费 {0}贝壳 消除时间吗?", {cost}),
                   .mConfirm = [=] { ZCommonFunction::Send(C2F_SpeedUpImmediatelyFinish{.type = type, .proId = id}); },
                   .ava = cost,
                   .isInShells = true});
}
