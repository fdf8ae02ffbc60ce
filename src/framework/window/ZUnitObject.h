#pragma once

#include "engine/Component.h"

#include <string>

/// Something that can wait in an object pool for its next use.
class ZUnitObject : public Component
{
public:
    std::string PoolName; // path of the template it was made from; a window's name too
    bool IsPool = false;  // goes back to its pool when deleted

    virtual void ResetData() {} ///< it was just taken out of the pool
    virtual void Clear() {}     ///< it is about to be put back
    /// The most idle objects of its template that the pool keeps.
    virtual int32_t GetPoolCount() const { return 20; }
};
