#pragma once

/// MEMBERS lists the members of a class once. Its file format, its copy, its JSON, its table columns and what a
/// template may set all follow from that line:
///
///     class FriendTop final : public Save_File
///     {
///     public:
///         std::vector<int64_t> friendlist;
///         std::vector<int64_t> unionlist;
///         MEMBERS(friendlist, unionlist)
///     };
///
/// A class whose base has members of its own names that base first; its own members still come before the base's:
///
///     MEMBERS_AND(DataBuildin, level, workers)
///
/// `EachMember(object, visit)` calls `visit(name, member)` for each of them in order. Members whose names C++ keeps for
/// itself are written `union_` and `typename_`, and named without the mark.

#include <string_view>
#include <type_traits>

namespace members_detail
{
struct None
{
    template <class Self, class Visit>
    static void EachMember(Self&, Visit&&)
    {
    }
};

consteval std::string_view Name(std::string_view written)
{
    return written == "union_" || written == "typename_" ? written.substr(0, written.size() - 1) : written;
}
} // namespace members_detail

#define MEMBERS(...) MEMBERS_AND(::members_detail::None __VA_OPT__(, ) __VA_ARGS__)

#define MEMBERS_AND(BASE, ...)                                                                                         \
    template <class Self, class Visit>                                                                                 \
    static void EachMember([[maybe_unused]] Self& self, Visit&& visit)                                                 \
    {                                                                                                                  \
        __VA_OPT__(MEMBERS_EXPAND(MEMBERS_NEXT(__VA_ARGS__)))                                                          \
        BASE::EachMember(self, visit);                                                                                 \
    }

// The preprocessor's loop: each MEMBERS_EXPAND level scans the rest again, 256 members at the most.
#define MEMBERS_NEXT(FIRST, ...)                                                                                       \
    visit(::members_detail::Name(#FIRST), self.FIRST);                                                                 \
    __VA_OPT__(MEMBERS_AGAIN MEMBERS_PARENS(__VA_ARGS__))
#define MEMBERS_AGAIN() MEMBERS_NEXT
#define MEMBERS_PARENS ()
#define MEMBERS_EXPAND(...) MEMBERS_EXPAND4(MEMBERS_EXPAND4(MEMBERS_EXPAND4(MEMBERS_EXPAND4(__VA_ARGS__))))
#define MEMBERS_EXPAND4(...) MEMBERS_EXPAND3(MEMBERS_EXPAND3(MEMBERS_EXPAND3(MEMBERS_EXPAND3(__VA_ARGS__))))
#define MEMBERS_EXPAND3(...) MEMBERS_EXPAND2(MEMBERS_EXPAND2(MEMBERS_EXPAND2(MEMBERS_EXPAND2(__VA_ARGS__))))
#define MEMBERS_EXPAND2(...) MEMBERS_EXPAND1(MEMBERS_EXPAND1(MEMBERS_EXPAND1(MEMBERS_EXPAND1(__VA_ARGS__))))
#define MEMBERS_EXPAND1(...) __VA_ARGS__

/// Whether T has a MEMBERS line.
template <class T>
concept HasMembers = requires(T& object) { T::EachMember(object, [](std::string_view, auto&) {}); };

template <HasMembers T, class Visit>
void EachMember(T& object, Visit&& visit)
{
    std::remove_const_t<T>::EachMember(object, visit);
}
