#pragma once

#include "city/buildings/BuildingRules.h"

/// Trades with one neighbouring city, which can have only one.
class TradingPostRules final : public RulesOf<DataHaveBuildingInfo::TradingPost>
{
public:
    using RulesOf::RulesOf;

    /// Takes the neighbour that the player has chosen in the menu.
    bool BeforePlacing(const GridPoint& point) override;
    void BuildTaskEvent() override;
    /// Lays in what the neighbour buys and sells.
    void InitBuildings() override;
    void Clear() override;
};
