#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Handle.h"

#include <algorithm>
#include <functional>
#include <vector>

/// Calls an action, if there is one: a copy of it, because an action often replaces itself.
template <class Action, class... Given>
void CallIfSet(Action action, const Given&... value)
{
    if (action) action(value...);
}

/// The actions of a control. Each belongs to somebody and ends with him.
template <class... Given>
class Listeners
{
public:
    using Action = std::function<void(Given...)>;

    /// `control` is whose actions they are, for the log.
    explicit Listeners(const Component* control) : control(control) {}

    void Add(Owner owner, Action action) { actions.push_back({std::move(owner), std::move(action)}); }
    /// Instead of all others.
    void Set(Owner owner, Action action)
    {
        Clear();
        Add(std::move(owner), std::move(action));
    }
    void Remove(const Trackable* owner)
    {
        std::erase_if(actions, [owner](const Entry& entry) { return entry.owner.Is(owner); });
    }
    void Clear() { actions.clear(); }
    /// Whether anybody is still there to be called.
    bool HasAny() const
    {
        return std::any_of(actions.begin(), actions.end(), [](const Entry& entry) { return !entry.owner.IsGone(); });
    }

    /// A failure is logged, and the others are called all the same.
    void operator()(const Given&... value)
    {
        std::erase_if(actions, [](const Entry& entry) { return entry.owner.IsGone(); });
        const std::vector<Entry> now = actions; // they may change meanwhile
        for (const Entry& entry : now) try
            {
                if (!entry.owner.IsGone()) entry.action(value...);
            }
            catch (const std::exception& failure)
            {
                control->LogFailure(failure);
            }
    }

private:
    struct Entry
    {
        Owner owner;
        Action action;
    };
    std::vector<Entry> actions;
    const Component* control;
};
