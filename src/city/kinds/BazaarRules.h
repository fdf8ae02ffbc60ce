#pragma once

#include "city/buildings/BuildingRules.h"

/// A place for stores. It serves nothing itself: its stores serve its square while it works.
class BazaarRules final : public RulesOf<DataHaveBuildingInfo::Bazaar>
{
public:
    using RulesOf::RulesOf;

    void AddStare(int32_t buildId, int64_t store);
    void RemoveStore(int32_t buildId, int64_t store);

    void SetBuildingData() override;
    /// Its stores go with it.
    void Clear() override;
};

/// A store on a bazaar.
class StoreRules final : public RulesOf<DataHaveBuildingInfo::Store>
{
public:
    using RulesOf::RulesOf;

    /// Joins the bazaar under it.
    bool BeforePlacing(const GridPoint& point) override;
    void InitBuildings() override;
    void ServerRange() override {}
    void Clear() override;
};
