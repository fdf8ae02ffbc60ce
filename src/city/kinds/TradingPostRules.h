#pragma once

#include "city/buildings/BuildingRules.h"

/// Trades with one neighbouring city, which can have only one.
class TradingPostRules final : public RulesOf<DataHaveBuildingInfo::TradingPost>
{
public:
    using RulesOf::RulesOf;

    /// Whoever has placed it names the neighbour, and what that one buys and sells is laid in.
    void Open(int32_t neighbour);
    void Clear() override;
};
