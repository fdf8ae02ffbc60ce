#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <type_traits>

/// The names of an enumeration's values from -1 to 62, as the compiler knows them: for templates, logs and JSON.
namespace enum_detail
{
template <class E, E value>
constexpr std::string_view NameOf()
{
    std::string_view text = __PRETTY_FUNCTION__;
#ifdef __clang__
    text = text.substr(text.rfind("value = ") + 8);
    text = text.substr(0, text.find(']'));
#else
    text = text.substr(text.find("value = ") + 8);
    text = text.substr(0, text.find(';'));
#endif
    if (const size_t colon = text.rfind(':'); colon != text.npos) text.remove_prefix(colon + 1);
    const bool isName = !text.empty() && text[0] != '(' && text[0] != '-' && (text[0] < '0' || text[0] > '9');
    return isName ? text : std::string_view();
}

constexpr int first = -1, count = 64;

template <class E, int... i>
constexpr auto Names(std::integer_sequence<int, i...>)
{
    return std::array<std::string_view, count>{NameOf<E, static_cast<E>(first + i)>()...};
}

template <class E>
constexpr auto names = Names<E>(std::make_integer_sequence<int, count>());
} // namespace enum_detail

/// Empty for a value without a name. E needs a fixed underlying type (`enum class`, or `enum E : int`).
template <class E>
constexpr std::string_view EnumName(E value)
{
    const auto i = static_cast<long long>(value) - enum_detail::first;
    return i >= 0 && i < enum_detail::count ? enum_detail::names<E>[i] : std::string_view();
}

template <class E>
constexpr std::optional<E> EnumFromName(std::string_view name)
{
    for (int i = 0; i < enum_detail::count; ++i)
        if (!name.empty() && enum_detail::names<E>[i] == name) return static_cast<E>(i + enum_detail::first);
    return std::nullopt;
}
