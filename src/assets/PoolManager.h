#pragma once

#include "framework/managers/ZBaseController.h"
#include "framework/timers/Timer_Mix.h"

#include <deque>
#include <map>
#include <memory>
#include <string>

/// Keeps the scene's objects that come and go often: units, effects, markers. One that is given back waits, hidden,
/// until its path is asked for again. An object's name is the path of its template.
class PoolManager : public ZBaseController<PoolManager>
{
public:
    /// A waiting object or a new one, under `parent` or the pool itself; none when there is no such template.
    /// With `isAdvance` one that has waited stays hidden.
    virtual SceneObject* GetPool(const std::string& pathName, SceneObject* parent = nullptr, bool isAdvance = false);
    /// Makes an object ahead of need; with `isRelease` it waits in the pool.
    void PoolAdvanceLoad(const std::string& pathName, bool isRelease);
    /// Whether there is a pool of that name, be it an empty one.
    bool PoolIsHave(const std::string& name) const { return PoolDitc.contains(name); }

    /// What a scene prepares before it is entered; none here.
    virtual std::shared_ptr<Timer_Mix> PreLoadBackObject(const std::string&) { return nullptr; }

    /// Gives an object back. It is destroyed when enough of its kind wait already.
    virtual void ReleasePool(SceneObject* asset);
    /// Gives back everything that is shown under the pool itself.
    void ReleasePool();

    /// Forgets what waits, without destroying it.
    void End() override;

private:
    void Keep(SceneObject& object);

    std::map<std::string, std::deque<Handle<SceneObject>>> PoolDitc;
    std::map<std::string, Handle<SceneObject>> PrefabDict; // what is copied for names without a template
};
