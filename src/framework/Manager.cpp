/*
 * Owns the managers and clears or disposes them together. One list holds ownership, the other
 * those that still take part, one for each name. Disposing takes a manager off the second list but
 * doesn't delete it, so pointers to it stay valid.
 */
#include "framework/Manager.h"

#include <algorithm>

void ManagerDispose::Init()
{
    if (mIsInit) return;
    // Set before OnInit, so that a call to Init from within it returns at once.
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

template <class Managers>
bool HasName(const Managers& managers, std::string_view name)
{
    return std::any_of(managers.begin(), managers.end(), [&](const auto& each) { return each->GetName() == name; });
}
} // namespace

void Manager::AddInstance(std::unique_ptr<ManagerDispose> manager)
{
    auto& [all, registered] = TheRegistry();
    // Must come before the move below, which leaves the parameter empty. A second manager of the
    // same name is owned but not listed.
    if (!HasName(registered, manager->GetName())) registered.push_back(manager.get());
    all.push_back(std::move(manager));
}

void Manager::Clear()
{
    // Goes through a copy, since a manager first used during the loop may add itself to the list.
    for (ManagerDispose* manager : std::vector(TheRegistry().registered)) manager->Clear();
}

void Manager::Dispose(const std::vector<const ManagerDispose*>& filterManager)
{
    auto& registered = TheRegistry().registered;
    const auto isKept = [&](const ManagerDispose* each) { return HasName(filterManager, each->GetName()); };
    for (ManagerDispose* manager : std::vector(registered))
        if (!isKept(manager)) manager->Dispose(true);
    std::erase_if(registered, [&](const ManagerDispose* each) { return !isKept(each); });
}
