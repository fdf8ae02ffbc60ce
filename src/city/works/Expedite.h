#pragma once

#include "city/TimedWork.h"
#include "common/Questions.h"
#include "records/Purpose.h"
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
    /// Shows and rings that crystals were taken for a queue.
    static void ShowPaid(int32_t crystals);

    TimedWork::SpeedType kind = TimedWork::Industrial;
    int32_t count = 1;
    Purpose::Crystals purpose = Purpose::WorkWait;
    int64_t id = 0; // of the building, or of the crop's row of fields
    std::function<int64_t()> endTime = [] { return 0; };
};
