#pragma once

#include "city/TimedWork.h"
#include "common/Questions.h"
#include "records/saves/Buildings.h"
#include "records/tables/Buildings.h"

/// A wait in the city that crystals can end.
struct Expedite
{
    static Expedite OfTaxes(const DataHaveBuildingInfo::House& house);
    static Expedite OfWork(const DataHaveBuildingInfo::Building& building);
    static Expedite OfCrop(const buildingProperty& field);
    static Expedite OfWonder(int64_t id);

    int64_t SecondsLeft() const;
    int32_t Crystals() const;
    /// Asks the player. Nothing is paid if the wait has ended by the time he agrees.
    void Offer(Owner owner, const char* doneTip = nullptr) const;

    /// The price in a queue, the mill's or the academy's.
    static int32_t CrystalsUntil(int64_t endTime);
    /// Takes the crystals for a queue; `then` runs when the server has agreed, whichever windows are open by then.
    static void Pay(int32_t crystals, int32_t purpose, std::function<void()> then);

    TimedWork::SpeedType kind = TimedWork::Industrial;
    int32_t count = 1, purpose = 0;
    std::function<int64_t()> endTime = [] { return 0; };
    std::function<void()> finish{};
};
