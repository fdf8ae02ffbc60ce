#pragma once

#include "engine/scene/Component.h"

#include <string>

/// The base of components whose objects can wait in a pool instead of being destroyed.
class ZUnitObject : public Component
{
public:
    std::string PoolName; ///< the template it was made from
    bool IsPool = false;  ///< goes back to its pool when it is deleted

    /// It has been taken out of the pool again.
    virtual void ResetData() {}
    /// It is about to go into the pool.
    virtual void Clear() {}
    /// The most objects of its template that wait in the pool.
    virtual int GetPoolCount() { return 20; }
};
