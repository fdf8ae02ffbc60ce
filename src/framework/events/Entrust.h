#pragma once

#include "engine/Guarded.h"
#include "engine/scene/Handle.h"

#include <functional>
#include <vector>

/// A value that tells its listeners whenever it is set, also to what it was. What a listener sets meanwhile is ignored.
template <class T>
class Entrust
{
public:
    explicit Entrust(T value) : value(std::move(value)) {}

    const T& Value() const { return value; }
    operator const T&() const { return value; }

    void SetValue(T next)
    {
        if (isSetting) return;
        isSetting = true;
        value = std::move(next);
        for (const Listener& listener : std::vector(listeners))
            if (!listener.owner.IsGone()) Guarded("value listener", listener.call);
        isSetting = false;
    }

    /// The listener ends with its owner.
    void ValueChanged(Owner owner, std::function<void()> call)
    {
        listeners.push_back({std::move(owner), std::move(call)});
    }

private:
    struct Listener
    {
        Owner owner;
        std::function<void()> call;
    };
    T value;
    std::vector<Listener> listeners;
    bool isSetting = false;
};
