#pragma once

#include "engine/packs/BytesSerialize.h"
#include "engine/TypeName.h"

#include <concepts>

/// What the device does when the server has agreed. It is a value, as the game may be quit before: a class with MEMBERS
/// that can be called. Its name is saved, so no two have the same. When it has a `Refused()`, that hears of a no.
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

    const std::string& Name() const { return name; }
    const std::string& Details() const { return details; }

private:
    using Run = void (*)(const std::string& details, bool isAgreed);
    static std::string_view Know(std::string_view name, Run run);

    /// Wherever one is made, its kind is known from the program's start on.
    template <class T>
    struct Kind
    {
        static void Run(const std::string& details, bool isAgreed)
        {
            const T deed = BytesSerialize::Deserialize<T>(details);
            if (isAgreed) return deed();
            if constexpr (requires { deed.Refused(); }) deed.Refused();
        }
        static inline const std::string_view name = Know(TypeName<T>(), &Run);
    };

    std::string name, details;
};
