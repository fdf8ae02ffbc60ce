#pragma once

#include "city/works/Expedite.h"
#include "records/saves/Buildings.h"

/// A line of the town centre's list, as it is at this moment.
struct TownItem
{
    std::string picture{}, name{}, amount{}, total{};
    const char* state = "";  // while nothing is waited for
    const char* button = ""; // likewise; empty: none
    std::function<void()> act{};
    Expedite wait{};
    std::vector<IdNum> needs{};
    int64_t building = 0; // to go to
};

namespace TownItems
{
TownItem OfCrop(const buildingProperty& field);
TownItem OfHouse(const std::shared_ptr<DataHaveBuildingInfo::House>& house);
TownItem OfWorkshop(const std::shared_ptr<DataHaveBuildingInfo::Building>& building);
TownItem OfFacility(const DataHaveBuildingInfo::Building& building);

/// A row of fields for each crop that he grows in any city.
std::vector<const buildingProperty*> Fields();
/// Forgets the fields that have lost their farm or their row.
void Repair();
} // namespace TownItems
