#pragma once

#include "city/buildings/BuildingRules.h"

/// A building that owns plots: a farm, a logging camp, a stone pit. Its produce is counted in hundredths of a load.
class FarmRules final : public RulesOf<DataHaveBuildingInfo::Crop>
{
public:
    using RulesOf::RulesOf;

    void AddCrop(int64_t plot);
    void RemoveCrop(int64_t plot);
    /// Whether it has a plot of that child type. If not, it forgets those that have left the map.
    bool IsCrop(int32_t type);
    /// A row of fields for each crop that grows around it.
    std::vector<const buildingProperty*> Crops() const;
    /// In percent; wet channels raise it.
    int32_t GetCropFertile() const;

    void AddValue(int32_t itemId, int32_t num) { own.Items[itemId] += num; }
    int32_t MinusValue(int32_t itemId, int32_t loads) override;
    /// The loads that a porter can take.
    int32_t GetOutValue(int32_t itemId) const;

    /// Its plots go with it. Those of a union's farm are the members' own: they go to another one, or wait for it.
    void Clear() override;
};
