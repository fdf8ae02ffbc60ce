#pragma once

#include "framework/ZUnitObject.h"

#include <map>
#include <string>
#include <vector>

/// Idle objects by the path of their template, the oldest first.
class PoolControl
{
public:
    /// With a parent of its own for the idle objects, named by how many pools there have been.
    static std::unique_ptr<PoolControl> CreatePoolControl();
    PoolControl() { ++mPoolNum; }

    /// An idle object of that template, or a new one; none when there is no such template.
    ZUnitObject* Create(const std::string& name, SceneObject* parent);
    /// Takes it back, or destroys it when it isn't poolable or enough of its kind wait already.
    void Delete(ZUnitObject* object);
    /// Destroys the idle objects.
    void Release();

private:
    SceneObject& IdlePlace() const;

    static inline int32_t mPoolNum = 0;
    Handle<SceneObject> place;
    std::map<std::string, std::vector<Handle<ZUnitObject>>> UnitObjPools;
};
