/*
 * Packs objects into bytes and reads them back, led by TypeInfo alone. Each kind has a case in
 * Packer::Write and a counterpart in Unpacker::Read; as the pack holds no tags, both must handle
 * the same bytes in the same order, so a change to one needs the same change to the other. Plain
 * list elements and runs of plain members are copied as one block. Packer fills a buffer that
 * belongs to the thread, so only one may be at work per thread; Unpacker shortens a view from the
 * front and checks each size before it reads.
 */
#include "engine/packs/BytesSerialize.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <stdexcept>

static_assert(std::endian::native == std::endian::little, "packs are written as the numbers stand in memory");

namespace
{
using Kind = TypeInfo::Kind;

/// Stays for the next pack, which then need not grow it again.
std::string& RoomOfThread()
{
    static thread_local std::string room;
    return room;
}

// Keeps used <= end <= limit, with `end` never past the room. One comparison in Take therefore
// covers both the buffer and the limit, and the subtractions can't wrap.
class Packer
{
public:
    explicit Packer(size_t limit) : limit(limit), end(std::min(limit, room.size())) {}

    void Write(const void* value, const TypeInfo& type)
    {
        switch (type.kind)
        {
        default:
            return Append(value, type.size);
        case Kind::Text:
        {
            const auto& text = *static_cast<const std::string*>(value);
            WriteCount(text.size());
            return Append(text.data(), text.size());
        }
        case Kind::List:
        {
            const auto [first, count] = type.items(value);
            WriteCount(count);
            if (type.element->IsPlain()) return Append(first, count * type.element->size);
            for (size_t i = 0; i < count; ++i) Write(first + i * type.element->size, *type.element);
            return;
        }
        case Kind::Map:
            // Keys and values count separately: a map of 3 entries is written with 6.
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
            return WriteMembers(static_cast<const char*>(value), type);
        }
    }

    std::string Finish() const { return room.substr(0, used); }

private:
    void WriteMembers(const char* object, const TypeInfo& type)
    {
        if (!type.members) return;
        const std::vector<TypeInfo::Member>& members = type.members();
        for (size_t i = 0; i < members.size();)
        {
            const TypeInfo::Member& member = members[i];
            // A run of plain members is described at its first one. With plainMembers 3 and
            // plainBytes 12, one copy writes 12 bytes and `i` moves on by 3; a member with 0 is
            // written by itself and `i` moves by 1.
            if (member.plainMembers > 0)
                Append(object + member.offset, member.plainBytes);
            else
                Write(object + member.offset, *member.type);
            i += std::max<size_t>(member.plainMembers, 1);
        }
    }

    // The pointer holds only until the next Take, since growing may move the room.
    char* Take(size_t size)
    {
        if (size > end - used) Grow(size);
        used += size;
        return room.data() + used - size;
    }
    void Grow(size_t size)
    {
        if (size > limit - used) throw std::length_error("the pack is longer than " + std::to_string(limit) + " bytes");
        // With a room of 4096 bytes, 4000 used and 5000 wanted, the choice is among 4096, 8192 and
        // 9000, so it becomes 9000. The room may thus exceed the limit, which is why `end` is cut
        // back to it.
        room.resize(std::max<size_t>({4096, 2 * room.size(), used + size}));
        end = std::min(limit, room.size());
    }
    void Append(const void* value, size_t size)
    {
        if (size > 0) std::memcpy(Take(size), value, size);
    }
    void WriteCount(size_t count)
    {
        const auto written = static_cast<int32_t>(count);
        Append(&written, sizeof written);
    }

    // Must be declared before `end`: members are initialised in this order, and the constructor
    // reads room.size() for `end`.
    std::string& room = RoomOfThread();
    const size_t limit;
    size_t end; // of the room that may be used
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
        if (!type.members) return size;
        for (const TypeInfo::Member& member : type.members()) size += LeastSize(*member.type);
        return size;
    }
    // Text, lists and maps take at least their count, which is as long as an int or a float.
    default:
        return 4;
    }
}

class Unpacker
{
public:
    explicit Unpacker(std::string_view data) : data(data) {}

    size_t Left() const { return data.size(); }

    /// Fills the members that the data hold.
    void ReadRoot(void* value, const TypeInfo& type)
    {
        if (!type.members) return Read(value, type);
        for (const TypeInfo::Member& member : type.members())
        {
            // Only here, between two members of the root, may the data end; inside a nested value
            // that throws. The root is therefore read member by member and not in plain runs: 8
            // bytes for three int32_t fill two and leave the third as it was.
            if (data.empty()) return;
            Read(static_cast<char*>(value) + member.offset, *member.type);
        }
    }

private:
    void Read(void* value, const TypeInfo& type)
    {
        switch (type.kind)
        {
        default:
            CopyTo(value, type.size);
            return Settle(value, type);
        case Kind::Text:
        {
            const size_t size = TakeCount(1);
            static_cast<std::string*>(value)->assign(Take(size), size);
            return;
        }
        case Kind::List:
        {
            const size_t count = TakeCount(LeastSize(*type.element));
            char* first = type.renew(value, count);
            if (type.element->IsPlain()) return CopyTo(first, count * type.element->size); // never of bools
            for (size_t i = 0; i < count; ++i) Read(first + i * type.element->size, *type.element);
            return;
        }
        case Kind::Map:
        {
            // The count covers keys and values, so each item is taken at the mean of both: int32_t
            // keys with int64_t values give 6, and 3 entries need 6 * 6 = 36 bytes. Rounding down
            // only loosens the check.
            const size_t count = TakeCount((LeastSize(*type.key) + LeastSize(*type.element)) / 2);
            if (count % 2 != 0) throw std::out_of_range("a map has a key without a value");
            return type.fillMap(
                value, count / 2, [&](void* key) { Read(key, *type.key); },
                [&](void* entry) { Read(entry, *type.element); });
        }
        case Kind::Reference:
            return Read(type.renew(value, 1), *type.element);
        case Kind::Object:
            return ReadMembers(static_cast<char*>(value), type);
        }
    }

    void ReadMembers(char* object, const TypeInfo& type)
    {
        if (!type.members)
        {
            type.renew(object, 1);
            return;
        }
        const std::vector<TypeInfo::Member>& members = type.members();
        for (size_t i = 0; i < members.size();)
        {
            const TypeInfo::Member& member = members[i++];
            if (member.plainMembers == 0)
            {
                Read(object + member.offset, *member.type);
                continue;
            }
            // The block may bring bytes into bools that are neither 0 nor 1, so each member of the
            // run is settled afterwards. For plainMembers 3 the loop below settles the other two
            // and leaves `i` behind the run.
            CopyTo(object + member.offset, member.plainBytes);
            Settle(object + member.offset, *member.type);
            for (size_t more = member.plainMembers; more > 1; --more, ++i)
                Settle(object + members[i].offset, *members[i].type);
        }
    }

    /// Only 1 is true: another byte would be no bool at all.
    static void Settle(void* value, const TypeInfo& type)
    {
        auto& byte = *static_cast<unsigned char*>(value);
        if (type.kind == Kind::Bool) byte = byte == 1;
    }

    void CopyTo(void* value, size_t size)
    {
        if (size > 0) std::memcpy(value, Take(size), size);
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
        // Copied, because a count may stand at any address, aligned or not.
        std::memcpy(&count, Take(4), 4);
        // The sign is tested first, as a negative count would turn huge in the unsigned product.
        // Items that take no bytes are reckoned as 1, or their count would have no bound.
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
    // Enough zeros to read numbers as 0 and texts, lists and maps as empty. It must outlive the
    // unpacker, which only views it.
    const std::string zeros(bytes.empty() ? 65536 : 0, '\0');
    Unpacker unpacker(bytes.empty() ? zeros : bytes);
    unpacker.ReadRoot(object, type);
    // Thrown after the object has been filled, so a caller that catches it has all members known
    // here.
    if (!bytes.empty() && unpacker.Left() > 0)
        throw NewerData(std::to_string(unpacker.Left()) + " bytes follow the last member");
}
