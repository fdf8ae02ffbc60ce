#pragma once

#include "city/buildings/BuildingRules.h"

/// Carries the road network over the water to the other ferries.
class FerryRules final : public RulesOf<DataHaveBuildingInfo::Ferry>
{
public:
    using RulesOf::RulesOf;

    /// Asks for a way over the water to each of the others.
    void AfterPlacing() override;
    /// Gets a road from the other one, if only that has one.
    void BeginBuildIsHaveWay(const Building& other);
};
