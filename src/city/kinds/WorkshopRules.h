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

    // Types: 1 music, 2 acrobatics, 3 opera.
    void Begin(int32_t type);
    void End(int32_t type);
    /// Begins one every half hour while the stage works and has artists for it, and ends it in time.
    void Update(int32_t type, bool hasArtists, int64_t now);

private:
    struct Show
    {
        int64_t& start;
        int32_t &length, &isOn;
    };
    Show ShowOf(int32_t type);
    void Changed() const;
};
