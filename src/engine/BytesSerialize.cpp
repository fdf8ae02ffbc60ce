/*
 * Turns objects into bytes and back by walking their TypeInfo, with one recursive function for
 * each direction. A pack holds bare values without names, kinds or padding, so both sides must use
 * the same type with its members in the same order. Texts, lists and maps start with an int32
 * count, and the reader checks it against the remaining bytes before it makes room. Packer and
 * Unpacker each serve a single pack and keep their position in it between calls.
 */
#include "engine/BytesSerialize.h"

#include <bit>
#include <cstring>
#include <stdexcept>

static_assert(std::endian::native == std::endian::little, "packs are written as the numbers stand in memory");

namespace
{
using Kind = TypeInfo::Kind;

class Packer
{
public:
    explicit Packer(size_t limit) : limit(limit) {}

    void Write(const void* value, const TypeInfo& type)
    {
        switch (type.kind)
        {
        case Kind::Bool:
        case Kind::Byte:
            return Append<1>(value);
        case Kind::Int:
        case Kind::Float:
            return Append<4>(value);
        case Kind::Long:
            return Append<8>(value);
        case Kind::Text:
        {
            const auto& text = *static_cast<const std::string*>(value);
            WriteCount(text.size());
            if (!text.empty()) std::memcpy(Room(text.size()), text.data(), text.size());
            return;
        }
        case Kind::List:
        {
            const auto [first, count] = type.items(value);
            WriteCount(count);
            for (size_t i = 0; i < count; ++i) Write(first + i * type.element->size, *type.element);
            return;
        }
        case Kind::Map:
            // The count covers keys and values apart: a map of 3 entries writes 6. The reader
            // halves it again.
            WriteCount(2 * type.items(value).count);
            return type.eachEntry(value,
                                  [&](const void* key, const void* entry)
                                  {
                                      Write(key, *type.key);
                                      Write(entry, *type.element);
                                  });
        case Kind::Reference:
            return Write(type.items(value).first, *type.element);
        case Kind::Object:
            for (const TypeInfo::Member& member : type.members())
                Write(static_cast<const char*>(value) + member.offset, *member.type);
        }
    }

    std::string Finish()
    {
        // Cuts off the room that was made but not used. The buffer is moved out, so this call is
        // the last.
        bytes.resize(used);
        return std::move(bytes);
    }

private:
    // The pointer holds only until the next call, which may move the buffer.
    char* Room(size_t size)
    {
        if (size > bytes.size() - used) Grow(size);
        used += size;
        return bytes.data() + used - size;
    }
    void Grow(size_t size)
    {
        if (size > limit - used) throw std::length_error("the pack is longer than " + std::to_string(limit) + " bytes");
        // Doubling lets many small values cause few copies: 256 full bytes and 4 more make 512.
        // The limit caps it, and the test above leaves enough for the request.
        bytes.resize(std::min(limit, std::max<size_t>({256, 2 * bytes.size(), used + size})));
    }
    template <size_t size>
    void Append(const void* value)
    {
        std::memcpy(Room(size), value, size);
    }
    void WriteCount(size_t count)
    {
        const auto written = static_cast<int32_t>(count);
        Append<4>(&written);
    }

    const size_t limit;
    std::string bytes; // as long as there is room
    size_t used = 0;
};

/// The fewest bytes that a value of the type takes in a pack.
size_t LeastSize(const TypeInfo& type)
{
    switch (type.kind)
    {
    case Kind::Bool:
    case Kind::Byte:
        return 1;
    case Kind::Long:
        return 8;
    case Kind::Reference:
        return LeastSize(*type.element);
    case Kind::Object:
    {
        size_t size = 0;
        for (const TypeInfo::Member& member : type.members()) size += LeastSize(*member.type);
        return size;
    }
    // An int or a float, or the count alone of an empty text, list or map.
    default:
        return 4;
    }
}

class Unpacker
{
public:
    explicit Unpacker(std::string_view data) : data(data) {}

    /// Fills the members that the data hold.
    void ReadRoot(void* value, const TypeInfo& type)
    {
        if (type.kind != Kind::Object) return Read(value, type);
        for (const TypeInfo::Member& member : type.members())
        {
            // The data may end between two members of the root; the remaining ones keep what they
            // held. An end within a member throws.
            if (data.empty()) return;
            char* place = static_cast<char*>(value) + member.offset;
            // Read expects a new object, but a member of the root may hold earlier values.
            if (member.type->kind == Kind::Object) member.type->renew(place, 1);
            Read(place, *member.type);
        }
    }

private:
    /// Fills a value; an object here is new.
    void Read(void* value, const TypeInfo& type)
    {
        switch (type.kind)
        {
        case Kind::Bool:
            *static_cast<bool*>(value) = *Take(1) == 1;
            return;
        case Kind::Byte:
            std::memcpy(value, Take(1), 1);
            return;
        case Kind::Int:
        case Kind::Float:
            std::memcpy(value, Take(4), 4);
            return;
        case Kind::Long:
            std::memcpy(value, Take(8), 8);
            return;
        case Kind::Text:
        {
            const size_t size = TakeCount(1);
            static_cast<std::string*>(value)->assign(Take(size), size);
            return;
        }
        case Kind::List:
        {
            // A wrong count throws before room is made for it: with 100 bytes left, 13 longs would
            // need 104.
            const size_t count = TakeCount(LeastSize(*type.element));
            char* first = type.renew(value, count);
            for (size_t i = 0; i < count; ++i) Read(first + i * type.element->size, *type.element);
            return;
        }
        // The count covers keys and values, so a counted item takes half a pair. For int keys and
        // long values that is (4 + 8) / 2 = 6 bytes: a count of 6 needs 36 bytes and gives 3
        // entries.
        case Kind::Map:
            return type.fillMap(
                value, TakeCount((LeastSize(*type.key) + LeastSize(*type.element)) / 2) / 2,
                [&](void* key) { Read(key, *type.key); }, [&](void* entry) { Read(entry, *type.element); });
        case Kind::Reference:
            return Read(type.renew(value, 1), *type.element);
        case Kind::Object:
            for (const TypeInfo::Member& member : type.members())
                Read(static_cast<char*>(value) + member.offset, *member.type);
        }
    }

    const char* Take(size_t size)
    {
        if (size > data.size()) throw std::out_of_range("the data end within a value");
        const char* taken = data.data();
        data.remove_prefix(size);
        return taken;
    }
    size_t TakeCount(size_t leastSize)
    {
        int32_t count;
        std::memcpy(&count, Take(4), 4);
        // A negative count is caught first, as it would turn into a huge one in the product. Items
        // that take no bytes count as 1, so the data still bound their number.
        if (count < 0 || count * std::max<size_t>(leastSize, 1) > data.size())
            throw std::out_of_range("the data cannot hold " + std::to_string(count) + " items");
        return count;
    }

    std::string_view data;
};
} // namespace

std::string BytesSerialize::Pack(const void* object, const TypeInfo& type, size_t limit)
{
    Packer packer(limit);
    packer.Write(object, type);
    return packer.Finish();
}

void BytesSerialize::Unpack(std::string_view bytes, void* object, const TypeInfo& type)
{
    // Empty input is read as zeros: numbers become 0, texts and lists empty. The root's members
    // are overwritten then, not left as they were.
    const std::string zeros(bytes.empty() ? 65536 : 0, '\0');
    Unpacker(bytes.empty() ? zeros : bytes).ReadRoot(object, type);
}
