#pragma once

#include "engine/files/JsonRead.h"

#include <string>

/// Records as JSON, by the names of their MEMBERS. Messages have their own: protocol/Json.h.
namespace JsonHelper
{
/// A map becomes an object whose names are its keys.
std::string Write(const void* object, const TypeInfo& type);

template <class T>
std::string ToJson(const T& object)
{
    return Write(&object, TypeOf<T>());
}
using ::FromJson;
} // namespace JsonHelper
