#pragma once

#include "city/economy/Yields.h"
#include "engine/Geometry.h"
#include "engine/scene/Routine.h"

/// Collecting by a tap on a building's sign, whose place `at` is. With the privilege, a tap collects from all buildings
/// of its kind, a few in each frame. What is under way ends with this.
class Harvests final : public Trackable
{
public:
    using Building = DataHaveBuildingInfo::Building;

    void InitTaxes(Yields::House& house, Vector3 at);
    /// Of all fields with that crop. One that isn't ripe is sown anew.
    void InitCrops(int64_t farm, int32_t buildId, Vector3 at);
    void InitProduct(Building& building, Vector3 at);
    void InitSoldiers(Building& camp, Vector3 at);
    /// Taxes, soldiers and products at once; it takes the privilege.
    void AllHarvest();
    /// How many idle people that would make soldiers.
    static int32_t Recruits();

    /// The same as InitCrops without a farm and without feedback; `finish` hears the amount. False when the stores are
    /// full.
    static bool HarvestCrop(int32_t buildId, const std::function<void(int32_t)>& finish = {},
                            Yields::CropRule rule = {.onlyListedFields = false, .runningTotals = false});

private:
    /// Starts it unless the last one in that place still runs.
    void Begin(RunningRoutine& place, Routine routine);
    /// Without a place there is no feedback.
    Routine WaitTaxes(std::optional<Vector3> at);
    Routine WiatProduct(const buildingProperty& row, Vector3 at);
    Routine AllInitProduct();
    Routine AllSoldierHarvest();
    void CollectCamps(const buildingProperty& row, Vector3 at);

    RunningRoutine taxes, products, soldiers;
};
