#pragma once

#include "engine/scene/TypeInfo.h"

#include <string_view>

/// Fills an object's MEMBERS from JSON by their names. What the text lacks keeps its value, what the object lacks is
/// skipped. Throws when the text is damaged or a value is of another kind.
void ReadJson(std::string_view text, void* object, const TypeInfo& type);

template <class T>
T FromJson(std::string_view text)
{
    T object{};
    ReadJson(text, &object, TypeOf<T>());
    return object;
}
