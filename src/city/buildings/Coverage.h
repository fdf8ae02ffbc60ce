#pragma once

#include "engine/Geometry.h"
#include "records/saves/Services.h"

#include <cstdint>

/// What a building may do for the cells around it. A need for anything else is always met.
enum class ServiceKind
{
#define NAME(KIND, ...) KIND,
    SERVICES(NAME)
#undef NAME
};

/// Which buildings serve which cells. Cells are game vectors; `add` false withdraws.
///
///     if (Coverage::OfCity().IsServed(house.id, house.build_id, ServiceKind::Well)) // it has water
class Coverage
{
public:
    /// The one that the city goes by: a file for each kind of service.
    static Coverage& OfCity();
    /// There, the records say anew whom the buildings of the shown land serve. False when all were right.
    static bool Reckon();
    /// There, a store that is gone serves nobody. Its bazaar may be gone before it.
    static void ForgetStore(int64_t id, int32_t buildId);
    /// A second one, with all kinds in the file DataRegionInfo. The game itself doesn't use it.
    static Coverage& InOneFile();

    /// A building serves the square that its row gives, if the row is of a service.
    virtual void SetData(int64_t id, int32_t buildId, bool add);
    /// A store serves the square of its bazaar.
    void SetBazaarData(int64_t bazaarId, int64_t id, int32_t buildId, bool add);
    void SetValue(int32_t buildId, int64_t id, Vector2 cell, bool add);
    virtual void SetValue(ServiceKind kind, int64_t id, Vector2 cell, bool add) = 0;

    /// Whether a need is met on a cell of the building. Below 1 there is none, up to 49 it is a level of beauty, above
    /// that the row of a building whose service is needed.
    virtual bool IsMeet(int64_t id, int32_t buildId, int32_t needId);
    /// Whether a service reaches a cell of the building.
    bool IsServed(int64_t id, int32_t buildId, ServiceKind service);
    /// The same for a service on one cell.
    bool IsMeet(int32_t needId, Vector2 cell);
    /// How many buildings serve it.
    virtual int32_t Get(ServiceKind kind, Vector2 cell) = 0;

protected:
    ~Coverage() = default;
};
