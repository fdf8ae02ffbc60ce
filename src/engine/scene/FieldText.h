#pragma once

#include "engine/EnumName.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// Reads a member's value from a template's text: `3`, `0.5`, `true`, `LT_Normal`, `10,20`, `#ffcc00`.
/// Throws on text that is none.
void FromText(std::string_view text, int32_t& value);
void FromText(std::string_view text, int64_t& value);
void FromText(std::string_view text, float& value);
void FromText(std::string_view text, bool& value);
void FromText(std::string_view text, std::string& value);
void FromText(std::string_view text, Vector2& value);
void FromText(std::string_view text, Vector3& value);
void FromText(std::string_view text, Vector2Int& value);
void FromText(std::string_view text, Rectangle& value);
/// #rrggbb, #rrggbbaa or a name such as red
void FromText(std::string_view text, Colour& value);

/// The value, or `other` when the text is none.
template <class T>
T ReadText(std::string_view text, T other)
{
    try
    {
        FromText(text, other);
    }
    catch (const std::invalid_argument&)
    {
    }
    return other;
}

std::vector<std::string_view> SplitText(std::string_view text, char separator);

template <class E>
    requires std::is_enum_v<E>
void FromText(std::string_view text, E& value)
{
    const auto named = EnumFromName<E>(text);
    int32_t number = 0;
    if (!named) FromText(text, number);
    value = named.value_or(static_cast<E>(number));
}

template <class T>
void FromText(std::string_view text, std::vector<T>& value)
{
    value.clear();
    if (text.empty()) return;
    for (const std::string_view item : SplitText(text, ',')) FromText(item, value.emplace_back());
}
