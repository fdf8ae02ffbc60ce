#pragma once

#include "city/buildings/BuildingRules.h"
#include "city/tiling/MapLayers.h"

/// Carries the road network over the water to the other ferries.
class FerryRules final : public RulesOf<DataHaveBuildingInfo::Ferry>
{
public:
    using RulesOf::RulesOf;

    /// Asks for a way over the water to each of the others.
    void AfterPlacing() override;
    /// Gets a road from the other one, if only that has one.
    void BeginBuildIsHaveWay(const Building& other);

    void InitBuildings() override { MarkCells(true); }
    /// The others hear of it when it gains or loses its road.
    void BeginInformOtherBuild() override;
    void Clear() override;

private:
    void MarkCells(bool isFerry);
    void EachRoadAround(const std::function<void(WayData::Way&, Vector2 place)>& visit);
    void EachOther(const std::function<void(FerryRules)>& visit);
    /// Links the roads around it.
    void SendTheSurroundingWay();
};
