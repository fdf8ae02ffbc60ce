#pragma once

#include "engine/scene/TypeInfo.h"

#include <string>
#include <string_view>

/// The text pack, which carries table rows and text sections of save files: {a=1,s={hi},l={2,3},b=True,o={x=4}}.
/// Texts, collections and objects stand in braces, and inside a collection nothing has a name. Nothing is escaped.
///
/// Reading never refuses a value: what is missing or no number reads as 0, an empty text or list, and true for a bool.
/// The items of a group without any name are taken in order, so {5,6} fills an object's first two members.
namespace StringSerialize
{
std::string Write(const void* object, const TypeInfo& type);
void Read(std::string_view text, void* object, const TypeInfo& type);
std::string WithoutSpaces(std::string text);

/// Reads one value from what stands between its braces.
void ReadValue(std::string_view inside, void* value, const TypeInfo& type);

template <class T>
std::string Serialize(const T& object)
{
    return Write(&object, TypeOf<T>());
}

/// Spaces in the text are kept. Throws only when braces close that were never opened.
template <class T>
T Deserialize(std::string_view text)
{
    T object{};
    Read(text, &object, TypeOf<T>());
    return object;
}

/// Fills the object from the text without its spaces.
template <class T>
void Deserialize(std::string text, T& object)
{
    Read(WithoutSpaces(std::move(text)), &object, TypeOf<T>());
}
} // namespace StringSerialize
