#pragma once

#include "engine/packs/BytesSerialize.h"
#include "engine/TypeName.h"

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <set>

/// What the device does when the server has agreed. It is a value, as the game may be quit before: a class with MEMBERS
/// that can be called. Its name is saved, so no two have the same. When it has a `Refused()`, that hears of a no.
///
/// While one is on its way, the purse takes no other payment for the same thing, unless `MayRepeat()` says that there
/// may be several. Two are for the same when their members are equal, but for `crystals`: a price falls while one
/// waits. What ends a wait has an `IsOver()`, and does nothing once that says so: a payment that leaves then takes no
/// crystals.
///
///     struct HireGuard
///     {
///         int64_t gate = 0;
///
///         MEMBERS(gate)
///         void operator()() const { Garrisons::Instance().Change(gate, 1); }
///     };
///     HotManage::Instance().ConsumeGold(0, 500, Purpose::Ordinary, HireGuard{gate});
class Deed
{
public:
    Deed() = default; ///< nothing
    template <class T>
        requires HasMembers<T> && std::invocable<const T&>
    Deed(const T& deed) : name(Kind<T>::name), details(BytesSerialize::Serialize(deed))
    {
    }
    /// As it was saved.
    Deed(std::string name, std::string details) : name(std::move(name)), details(std::move(details)) {}

    void Do(bool isAgreed) const;
    /// What there may be only one of: the same text for the same thing, none when there may be several.
    std::string Subject() const;
    /// Whether there is nothing left to pay for.
    bool IsOver() const;

    /// All that the game knows.
    static std::set<std::string> Names();
    const std::string& Name() const { return name; }
    const std::string& Details() const { return details; }

private:
    struct AnyKind
    {
        virtual ~AnyKind() = default;
        virtual void Do(bool isAgreed) const = 0;
        virtual std::string Subject() const = 0;
        virtual bool IsOver() const = 0;
    };
    using Reader = std::unique_ptr<AnyKind> (*)(const std::string& details);
    using Kinds = std::map<std::string, Reader, std::less<>>;
    static Kinds& AllKinds();
    static std::string_view Know(std::string_view name, Reader read);
    void With(const std::function<void(const AnyKind&)>& use) const;

    /// Wherever one is made, its kind is known from the program's start on.
    template <class T>
    struct Kind final : AnyKind
    {
        explicit Kind(const std::string& details) : deed(BytesSerialize::Deserialize<T>(details)) {}
        void Do(bool isAgreed) const override
        {
            if (isAgreed && !IsOver()) deed();
            if constexpr (requires { deed.Refused(); })
                if (!isAgreed) deed.Refused();
        }
        std::string Subject() const override
        {
            if constexpr (requires { deed.MayRepeat(); })
                if (deed.MayRepeat()) return {};
            T thing = deed;
            if constexpr (requires { thing.crystals; }) thing.crystals = 0;
            return std::string(name) + BytesSerialize::Serialize(thing);
        }
        bool IsOver() const override
        {
            if constexpr (requires { deed.IsOver(); })
                return deed.IsOver();
            else
                return false;
        }
        static std::unique_ptr<AnyKind> Read(const std::string& details) { return std::make_unique<Kind>(details); }

        const T deed;
        static inline const std::string_view name = Know(TypeName<T>(), &Read);
    };

    std::string name, details;
};
