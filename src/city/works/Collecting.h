#pragma once

#include "city/economy/Yields.h"
#include "city/grid/GridPoint.h"
#include "records/saves/Buildings.h"

/// What the buttons of a building's windows do with its work. They tell the player what stands in the way, and let what
/// he gains and spends fly up.
namespace Collecting
{
using Building = DataHaveBuildingInfo::Building;

/// The windows differ a little in what they check and report.
enum class From
{
    Panel,
    Strip,
    TownCentre
};

void Taxes(DataHaveBuildingInfo::House& house);
/// A product or soldiers, if they wait; the next cycle begins.
void ProductionItem(Building& building, From from);
void Start(Building& building, From from);
/// Throws the product away and begins anew.
void Abandon(Building& building);

/// Of the crop of that row of fields: when it is ripe, on the map that is shown. 0: it was never sown.
int64_t RipeAt(const buildingProperty& field);
/// Which fields that window counts.
Yields::CropRule CropRuleOf(From from);
/// All fields of a ripe crop. One that grows is left alone, one that was never sown is sown.
void HarvestCrop(const buildingProperty& field, bool fly = true, From from = From::TownCentre);
/// The same from one of them, if its farm works.
void HarvestField(const GridPoint& point);
} // namespace Collecting
