#pragma once

#include "records/EAttr.h"

#include <map>

class Unit;

/// A set of a unit's properties. Health and mana are never above their maximum: the one written last holds.
class UnitAttr
{
public:
    /// 0 for one that was never written.
    int64_t GetAttr(EAttr attr) const;
    void Update(EAttr attr, int64_t value);

    /// Takes what the unit's record says.
    void CopyFrom(Unit& unit);
    /// The same, with level and speed from a row of DB_MONSTERDB.
    void CopyFrom(int32_t monId, Unit& unit);

    std::map<EAttr, int64_t> AttDict;

private:
    void CopyCells(const Unit& unit);
};
