#pragma once

#include "engine/scene/Handle.h"
#include "framework/events/MsgMesh.h"

#include <memory>
#include <string_view>
#include <vector>

/// What every manager can do, whatever it manages.
class ManagerDispose : public Trackable
{
public:
    virtual ~ManagerDispose() = default;
    virtual std::string_view GetName() const = 0;

    /// Sets the manager up, once until it is disposed.
    void Init();
    /// Drops what belongs to the scene that is being left.
    void Clear() { OnClear(); }
    /// Releases what it holds. After a reset the next `Instance()` is a new manager.
    virtual void Dispose(bool isReset);

protected:
    virtual void OnInit() {}
    virtual void OnClear() {}
    virtual void OnDispose() {}

    MsgMesh mMsgMesh{this}; // its event listeners and timers

private:
    bool mIsInit = false;
};

/// All managers in the order in which they were made. None is ever freed: whoever kept a reference to a disposed one
/// still holds an object.
class Manager
{
public:
    /// Takes the place of an earlier one of the same name.
    static void AddInstance(std::unique_ptr<ManagerDispose> manager);
    /// The scene changes: every manager drops what belongs to it.
    static void Clear();
    /// Resets all managers but the ones to keep.
    static void Dispose(const std::vector<const ManagerDispose*>& filterManager = {});
};
