#pragma once

#include "engine/Component.h"
#include "engine/Handle.h"

#include <functional>
#include <vector>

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
    void Clear() { actions.clear(); }

    /// A failure is logged, and the others are called all the same.
    void operator()(const Given&... value)
    {
        std::erase_if(actions, [](const Entry& entry) { return entry.owner.IsGone(); });
        const std::vector<Entry> now = actions; // an action often replaces itself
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
