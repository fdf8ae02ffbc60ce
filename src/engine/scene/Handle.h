#pragma once

#include "engine/TypeName.h"

#include <memory>
#include <utility>

/// Something that others may hold a Handle to: scene objects, components, managers.
class Trackable
{
public:
    Trackable() = default;
    Trackable(const Trackable&) {}
    Trackable& operator=(const Trackable&) { return *this; }

    bool IsAlive() const { return life != nullptr; }

protected:
    ~Trackable() = default;
    /// From here on every handle reads as none; the memory may go later.
    void EndLife() { life.reset(); }

private:
    template <class T>
    friend class Handle;
    friend class Owner;
    std::shared_ptr<char> life = std::make_shared<char>();
};

/// Whoever a stored callback belongs to: the callback is not called once its owner is gone.
/// An empty owner never goes.
class Owner
{
public:
    Owner() = default;
    Owner(const Trackable* owner) : who(owner), life(owner ? owner->life : nullptr), set(owner != nullptr) {}
    Owner(const Trackable& owner) : Owner(&owner) {}

    bool IsGone() const { return set && life.expired(); }
    /// Only to tell owners apart: he may be gone.
    const void* Address() const { return who; }
    bool Is(const Trackable* other) const { return who == other && !IsGone(); }

private:
    const Trackable* who = nullptr;
    std::weak_ptr<char> life;
    bool set = false;
};

[[noreturn]] void RefuseEmptyHandle(std::string_view type);

/// Points to a Trackable that somebody else owns, and reads as none once that is gone. `->` and `*` of none throw.
template <class T>
class Handle
{
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T* object) : object(object)
    {
        if (object) life = object->life;
    }

    T* Get() const { return life.expired() ? nullptr : object; }
    T* operator->() const
    {
        if (life.expired()) RefuseEmptyHandle(TypeName<T>());
        return object;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Handle& a, const Handle& b) { return a.Get() == b.Get(); }

private:
    T* object = nullptr;
    std::weak_ptr<char> life;
};

/// Wraps a callback so that it does nothing, and answers with an empty value, once its owner is gone.
template <class Call>
auto WhileAlive(Owner owner, Call call)
{
    return [owner = std::move(owner), call = std::move(call)](auto&&... args) mutable
    {
        using Answer = decltype(call(std::forward<decltype(args)>(args)...));
        return owner.IsGone() ? Answer() : call(std::forward<decltype(args)>(args)...);
    };
}
