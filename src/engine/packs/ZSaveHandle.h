#pragma once

#include "engine/packs/BytesSerialize.h"
#include "engine/TypeName.h"

#include <filesystem>
#include <optional>

/// The content of a save file: packed objects, each under a name, by default that of its class.
///
///     1 byte     1: the packs are binary, 0: they are texts
///     1 byte     1: the packs are scrambled, as older files can be; 2: a seal ends the file
///     then for each object
///     4 bytes    length of its name     name, UTF-8
///     4 bytes    length of its pack     pack
/// and the seal, which to older versions is one more object
///     4 bytes    3     "crc"
///     4 bytes    4     CRC-32 of all that stands before it
class ZSaveHandle
{
public:
    /// An empty file.
    ZSaveHandle() = default;
    /// The same for text packs.
    static ZSaveHandle OfTexts();
    /// Throws when the bytes are no whole save file, or its seal doesn't fit.
    explicit ZSaveHandle(std::string_view file);
    /// None when there is no such file.
    static std::optional<ZSaveHandle> Open(const std::filesystem::path& path);

    /// Without a seal.
    std::string Bytes() const;
    /// Writes the file in the background, with a seal.
    void Save(const std::filesystem::path& path) const;

    /// Fills the object from its pack; false when there is none.
    template <class T>
    bool FromObject(T& object, std::string_view key = TypeName<T>()) const
    {
        return Unpack(key, &object, TypeOf<T>());
    }
    /// Puts the object in, in place of an earlier one of its name. Throws when its pack is longer than `limit` bytes.
    template <class T>
    void PushObject(const T& object, size_t limit = BytesSerialize::kNoLimit, std::string_view key = TypeName<T>())
    {
        Pack(key, &object, TypeOf<T>(), limit);
    }
    /// Throws when the pack is damaged, and NewerData when it has more members than the object, and the file a seal:
    /// without one, that can be damage, too.
    bool Unpack(std::string_view key, void* object, const TypeInfo& type) const;
    void Pack(std::string_view key, const void* object, const TypeInfo& type, size_t limit = BytesSerialize::kNoLimit);
    /// Frees a pack that will be put in anew; it keeps its place among the others.
    void Blank(std::string_view key);

private:
    bool isBinary = true, isSealed = false;
    OrderedMap<std::string, std::string> packs;
};
