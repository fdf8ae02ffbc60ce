#pragma once

#include "city/buildings/BuildingRules.h"

/// Trains soldiers, and counts those that it has trained.
class CampRules final : public RulesOf<DataHaveBuildingInfo::Camp>
{
public:
    using RulesOf::RulesOf;

    void RecruitSoldier(int32_t num);
    /// Gives how many it has lost.
    int32_t MinusSoldier(int32_t num);
};

/// A stage, on which three kinds of performances can run side by side.
class TheaterRules final : public RulesOf<DataHaveBuildingInfo::TheaterStage>
{
public:
    using RulesOf::RulesOf;

    void InitMusic() { Perform(own.startTimeMusic, own.oneTimeMusic, own.isMusic); }
    void InitAcrobatics() { Perform(own.startTimeAcrobatics, own.oneTimeAcrobatics, own.isAcrobatics); }
    void InitOpera() { Perform(own.startTimeOpera, own.oneTimeOpera, own.isOpera); }
    /// 1 music, 2 acrobatics, 3 opera.
    void End(int32_t type);

private:
    void Perform(int64_t& start, int32_t& length, int32_t& isOn);
};
