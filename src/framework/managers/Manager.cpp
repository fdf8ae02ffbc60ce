/*
 * Keeps managers in two lists: one owns each object ever added, the other points to the present
 * holder of each name. Clear and Dispose walk the second, so a replaced or disposed manager is no
 * longer called but still exists.
 */
#include "framework/managers/Manager.h"

#include <algorithm>

void ManagerDispose::Init()
{
    if (mIsInit) return;
    // Set before OnInit, so an Init call from within it returns at once.
    mIsInit = true;
    OnInit();
}

void ManagerDispose::Dispose(bool)
{
    mMsgMesh.Clear();
    OnDispose();
    mIsInit = false;
}

namespace
{
struct Registry
{
    std::vector<std::unique_ptr<ManagerDispose>> all;
    std::vector<ManagerDispose*> registered;
};

// Never destroyed: at the end of the program other objects may still reach for a manager.
Registry& TheRegistry()
{
    static Registry& registry = *new Registry;
    return registry;
}
} // namespace

void Manager::AddInstance(std::unique_ptr<ManagerDispose> manager)
{
    auto& [all, registered] = TheRegistry();
    const auto same = std::find_if(registered.begin(), registered.end(),
                                   [&](const auto* each) { return each->GetName() == manager->GetName(); });
    // A successor takes over the slot, which keeps the order of Clear and Dispose.
    if (same == registered.end())
        registered.push_back(manager.get());
    else
        *same = manager.get();
    all.push_back(std::move(manager));
}

void Manager::Clear()
{
    // Walks a copy, because an OnClear that makes a manager would grow the list during the loop.
    for (ManagerDispose* manager : std::vector(TheRegistry().registered)) manager->Clear();
}

void Manager::Dispose(const std::vector<const ManagerDispose*>& filterManager)
{
    std::vector<ManagerDispose*> kept, disposed;
    for (ManagerDispose* manager : TheRegistry().registered)
    {
        const bool isKept = std::find(filterManager.begin(), filterManager.end(), manager) != filterManager.end();
        (isKept ? kept : disposed).push_back(manager);
    }
    TheRegistry().registered = std::move(kept); // those made meanwhile join them
    for (ManagerDispose* manager : disposed) manager->Dispose(true);
}
