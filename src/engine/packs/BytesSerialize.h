#pragma once

#include "engine/scene/TypeInfo.h"

#include <stdexcept>
#include <string>
#include <string_view>

/// The binary pack of save files: a record's members one after the other in the order of its MEMBERS, little-endian,
/// without names, tags or lengths of objects. A reader must know exactly the members that the writer knew.
///
///     bool                1 byte; only 1 reads as true
///     uint8_t             1 byte
///     int32_t, enum       4 bytes
///     int64_t             8 bytes
///     float               4 bytes
///     std::string         byte count (4 bytes), UTF-8
///     std::vector         element count (4 bytes), elements
///     OrderedMap          twice the entry count (4 bytes), then key, value, key, value
///     object, shared_ptr  its members; none is written as a new object
///     any other type      nothing
namespace BytesSerialize
{
/// Packs grow as they need; a caller that must bound one gives another limit.
constexpr size_t kNoLimit = INT32_MAX;

/// The data go on behind the last member: a newer version of the game has written them.
struct NewerData : std::runtime_error
{
    using runtime_error::runtime_error;
};

std::string Pack(const void* object, const TypeInfo& type, size_t limit);
void Unpack(std::string_view bytes, void* object, const TypeInfo& type);

/// Throws when the pack would be longer than `limit` bytes.
template <class T>
std::string Serialize(const T& object, size_t limit = kNoLimit)
{
    return Pack(&object, TypeOf<T>(), limit);
}

/// Fills the object. Throws on data that end within a value or go on behind the last one, and on counts that the data
/// cannot hold. Data that lack whole members at the end were written before those members existed: they keep their
/// values. Without any data every value reads as zero.
template <class T>
void Deserialize(std::string_view bytes, T& object)
{
    Unpack(bytes, &object, TypeOf<T>());
}

template <class T>
T Deserialize(std::string_view bytes)
{
    T object{};
    Deserialize(bytes, object);
    return object;
}
} // namespace BytesSerialize
