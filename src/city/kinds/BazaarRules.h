#pragma once

#include "city/buildings/BuildingRules.h"

/// A place for stores. It serves nothing itself: its stores serve its square while it works.
class BazaarRules final : public RulesOf<DataHaveBuildingInfo::Bazaar>
{
public:
    using RulesOf::RulesOf;

    void AddStare(int32_t buildId, int64_t store);
    void RemoveStore(int32_t buildId, int64_t store);

    // ---- Its stock
    int32_t GetResNumble(int32_t itemId) const { return own.Items.contains(itemId) ? own.Items.at(itemId) : 0; }
    /// How much its stores hold of an item; 0 when none of them sells it.
    int32_t GoodsMaxLimit(int32_t itemId) const;
    /// What would still find room once all that is on its way has come.
    int32_t LackNumble(int32_t itemId) const;
    /// Whether it asks for a delivery.
    bool IsLack(int32_t itemId) const;
    /// Gives the amount that was put in.
    int32_t PutInObjects(int32_t itemId, int32_t num) override;
    /// Gives the stock that is left.
    int32_t MinusValue(int32_t itemId, int32_t num) override;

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
    /// It serves nobody itself: its bazaar's square counts, not its own.
    void ChangeCellData(bool) override {}
    void ServerRange() override {}
    void Clear() override;
};
