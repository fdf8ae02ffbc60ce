#pragma once

#include <cstdint>

/// What money is for, as the server is told with each payment and each income.
namespace Purpose
{
enum Gold : int32_t
{
    Ordinary = 1, // buildings, upgrades and soldiers; taxes, products and gifts
    Imports,      // from the neighbouring cities
    Exports = 10
};

enum Crystals : int32_t
{
    MillPlace = 1, // for one more order at a time
    WonderWait,    // to end it at once, as the other waits
    TaxWait,
    WorkWait,
    CropWait,
    Building,
    MillWait,
    GiftPack = 9,
    StudyWait,
    StudyPlace, // for one more study at a time
    Task = 18,  // counts as done
    Report = 200
};
} // namespace Purpose
