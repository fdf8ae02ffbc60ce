#pragma once

#include "records/saves/Army.h"
#include "save/Record.h"

/// Marches between the player's city and its neighbours.
class MarchRecord final : public Record<DataMarch>
{
public:
    using March = std::shared_ptr<DataMarch::March>;
    enum Type : int32_t
    {
        Aid = 1,   // the player's
        Attack = 2 // the neighbour's, on the player's city
    };

    void Add(int32_t cityId, int32_t type, OrderedMap<int32_t, int32_t> carrySoldier = {});
    March GetMarch(int64_t cityId); ///< the first one; none when there is none
    bool IsHave(int64_t cityId) { return GetMarch(cityId) != nullptr; }
    int32_t AidCount();

    /// It has reached its goal: an attack begins, any other march stays there.
    void EndTime(March march);
    void BackCity(March march);
    bool Remove(March march); ///< says whether it was there
};
