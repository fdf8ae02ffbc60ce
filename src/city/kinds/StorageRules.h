#pragma once

#include "city/buildings/BuildingRules.h"
#include "city/kinds/Deliveries.h"

/// Cooks the player's goods into foods, batch after batch. The goods of its batches lie in its Cargo.
class MillRules final : public RulesOf<DataHaveBuildingInfo::Mill>
{
public:
    using RulesOf::RulesOf;
    static constexpr int32_t armyFood = 10046;

    /// What a batch of that food would take from the player's stock; empty when he hasn't enough.
    static std::vector<BuildingGoods> MeetTieldType(int32_t food);
    /// The grain, meat or vegetable that he has most of.
    static int32_t MostPlentiful();
    /// Cancels a batch. Its goods are lost.
    void RemoveAtItemInfos(int32_t index);
    /// Delivers the first batch, if it is done.
    void UpdateFoodYield(int64_t now);

    int32_t GetFoodsNumble(int32_t food) const { return own.Foods.contains(food) ? own.Foods.at(food) : 0; }
    void AddFood(int32_t food, int32_t num);
    void MinusFood(int32_t food, int32_t num) { AddFood(food, -num); }

    void Clear() override;

    /// Whether it asks for a delivery.
    bool IsMeet(int32_t itemId) const;
    int32_t GetBundleNumble() const { return Deliveries::Count(own.Items); }
    /// With what is on its way.
    int32_t GetTheoryResNumble(int32_t itemId) const;
    int32_t PutInObjects(int32_t itemId, int32_t num) override;
    int32_t MinusValue(int32_t itemId, int32_t num) override;
};

/// Holds the player's goods; they come and go by its Cargo.
class WarehouseRules final : public RulesOf<DataHaveBuildingInfo::Warehouse>
{
public:
    using RulesOf::RulesOf;

    /// With `isOther` whether it has some to give, else whether it asks for a delivery.
    bool IsMeet(int32_t itemId, bool isOther);
    /// 1: it takes deliveries of the item, 2: it doesn't.
    int32_t GetSettingState(int32_t itemId);
    /// Switches a setting that it has.
    void SetSettingState(int32_t itemId);
    /// Its slots once all that is on its way has come.
    std::vector<BuildingGoods> TheoryPosItems() const;
    int32_t UseHowManyPos() const { return Deliveries::Count(own.Items); }
    /// Each kind once.
    std::vector<BuildingGoods> GetItems() const;

    int32_t PutInObjects(int32_t itemId, int32_t num) override;
    /// A delivery that wasn't announced, and may overfill a slot.
    int32_t OnPutInObjects(int32_t itemId, int32_t num) { return Store(itemId, num, false); }
    int32_t MinusValue(int32_t itemId, int32_t num) override;

private:
    int32_t Store(int32_t itemId, int32_t num, bool isCapped);
};
