/*
 * Turns messages into protobuf's wire format and back, guided by the field table of each
 * MessageType. Encoding takes two passes: Measure adds up the bytes and notes the sizes of nested
 * records and packed lists, then Writer fills memory of exactly that length and takes the sizes in
 * the same order. Both passes must therefore leave out the same fields, or the sizes shift and the
 * writing runs out of its memory. Decoding runs a Reader over the bytes, which overwrites an
 * existing object, reuses its memory and resets the fields that didn't come.
 */
#include "protocol/Codec.h"

#include <bit>
#include <cstring>
#include <string>

namespace
{
using Field = MessageField;

/// The sizes of nested records and packed lists, in the order in which they are written.
using Sizes = std::vector<uint32_t>;

// Seven bits go into a byte. `| 1` gives zero its one byte; 127 has 7 bits and takes (7 + 6) / 7 =
// 1 byte, 300 has 9 bits and takes 2.
size_t VarintSize(uint64_t value) { return (std::bit_width(value | 1) + 6) / 7; }
/// A negative int32 travels sign-extended, in ten bytes.
uint64_t Wide(int64_t value) { return static_cast<uint64_t>(value); }

// The tag holds the field's number above three bits of wire type, so numbers up to 15 take one
// byte: 15 << 3 | 2 is 122. Two bytes reach up to number 2047; a higher one would be measured too
// short.
size_t TagSize(const Field& field) { return field.tag < 0x80 ? 1 : 2; }

template <class T>
size_t PackedSize(const std::vector<T>& values)
{
    size_t size = 0;
    for (const T value : values) size += VarintSize(Wide(value));
    return size;
}

size_t Measure(const MessageType& type, const void* message, Sizes& sizes);

template <class T>
size_t MeasureList(const Field& field, const std::vector<T>& values, Sizes& sizes)
{
    // An empty list notes no size, and Writer::List takes none for it.
    if (values.empty()) return 0;
    const size_t size = PackedSize(values);
    sizes.push_back(static_cast<uint32_t>(size));
    return TagSize(field) + VarintSize(size) + size;
}

size_t MeasureRecords(const Field& field, const void* message, Sizes& sizes)
{
    const RecordHolder& holder = *field.holder;
    // `items` wants a mutable pointer; here the records are only read.
    auto [record, count] = holder.items(const_cast<char*>(&field.In<char>(message)));
    size_t total = count * TagSize(field);
    for (; count > 0; --count, record = static_cast<char*>(record) + holder.type.size)
    {
        // The place is reserved before the nested sizes are added, because Writer needs the outer
        // size first: a record with one inside gives outer, inner. It is kept as an index, since
        // the list may move as it grows.
        const size_t slot = sizes.size();
        sizes.push_back(0);
        const size_t size = Measure(holder.type, record, sizes);
        sizes[slot] = static_cast<uint32_t>(size);
        // An empty record still costs its tag and a size of 0, so the count of records survives.
        total += VarintSize(size) + size;
    }
    return total;
}

size_t Measure(const MessageType& type, const void* message, Sizes& sizes)
{
    size_t total = 0;
    const auto number = [&](const Field& field, uint64_t value)
    {
        // Zero isn't sent; the reader gets it back by resetting fields that didn't come.
        if (value != 0) total += TagSize(field) + VarintSize(value);
    };
    for (const Field& field : type.fields) switch (field.kind)
        {
        case Field::Int32:
            number(field, Wide(field.In<int32_t>(message)));
            break;
        case Field::Int64:
            number(field, Wide(field.In<int64_t>(message)));
            break;
        case Field::UInt32:
            number(field, field.In<uint32_t>(message));
            break;
        case Field::Bool:
            number(field, field.In<bool>(message));
            break;
        case Field::Float:
            if (field.In<float>(message) != 0) total += TagSize(field) + sizeof(float);
            break;
        case Field::Text:
            if (const size_t size = field.In<std::string>(message).size())
                total += TagSize(field) + VarintSize(size) + size;
            break;
        case Field::Int32List:
            total += MeasureList(field, field.In<std::vector<int32_t>>(message), sizes);
            break;
        case Field::Int64List:
            total += MeasureList(field, field.In<std::vector<int64_t>>(message), sizes);
            break;
        case Field::TextList:
            // Empty texts count here, unlike in a single text field, or the ones behind them would
            // move up.
            for (const std::string& text : field.In<std::vector<std::string>>(message))
                total += TagSize(field) + VarintSize(text.size()) + text.size();
            break;
        case Field::Record:
        case Field::RecordList:
            total += MeasureRecords(field, message, sizes);
            break;
        }
    return total;
}

/// Writes into memory that was measured before.
class Writer
{
public:
    // `sizes` must come from Measure for the same, unchanged message, and `at` must have room for
    // the total it returned. Nothing is checked while writing.
    Writer(uint8_t* at, const uint32_t* sizes) : at(at), nextSize(sizes) {}

    void Message(const MessageType& type, const void* message)
    {
        for (const Field& field : type.fields) switch (field.kind)
            {
            case Field::Int32:
                Number(field, Wide(field.In<int32_t>(message)));
                break;
            case Field::Int64:
                Number(field, Wide(field.In<int64_t>(message)));
                break;
            case Field::UInt32:
                Number(field, field.In<uint32_t>(message));
                break;
            case Field::Bool:
                Number(field, field.In<bool>(message));
                break;
            case Field::Float:
                if (const float value = field.In<float>(message); value != 0)
                {
                    Varint(field.tag);
                    // Copies the bytes as the machine holds them, which on a little-endian one is
                    // the order on the wire.
                    Bytes(&value, sizeof(value));
                }
                break;
            case Field::Text:
                if (const auto& text = field.In<std::string>(message); !text.empty()) Text(field, text);
                break;
            case Field::Int32List:
                List(field, field.In<std::vector<int32_t>>(message));
                break;
            case Field::Int64List:
                List(field, field.In<std::vector<int64_t>>(message));
                break;
            case Field::TextList:
                for (const std::string& text : field.In<std::vector<std::string>>(message)) Text(field, text);
                break;
            case Field::Record:
            case Field::RecordList:
                Records(field, message);
                break;
            }
    }

private:
    void Varint(uint64_t value)
    {
        // The lowest seven bits go first, with the high bit set while more follow: 300 becomes AC
        // 02.
        for (; value >= 0x80; value >>= 7) *at++ = static_cast<uint8_t>(value | 0x80);
        *at++ = static_cast<uint8_t>(value);
    }
    void Bytes(const void* from, size_t size)
    {
        std::memcpy(at, from, size);
        at += size;
    }
    void Number(const Field& field, uint64_t value)
    {
        if (value == 0) return;
        Varint(field.tag);
        Varint(value);
    }
    void Text(const Field& field, const std::string& text)
    {
        Varint(field.tag);
        Varint(text.size());
        Bytes(text.data(), text.size());
    }
    template <class T>
    void List(const Field& field, const std::vector<T>& values)
    {
        if (values.empty()) return;
        Varint(field.tag);
        // Measure noted this size at the same point of its walk, so the numbers needn't be added
        // up twice.
        Varint(*nextSize++);
        for (const T value : values) Varint(Wide(value));
    }
    void Records(const Field& field, const void* message)
    {
        const RecordHolder& holder = *field.holder;
        auto [record, count] = holder.items(const_cast<char*>(&field.In<char>(message)));
        for (; count > 0; --count, record = static_cast<char*>(record) + holder.type.size)
        {
            Varint(field.tag);
            // The record's own size is taken before Message takes those of what it contains, in
            // the order in which MeasureRecords reserved them.
            Varint(*nextSize++);
            Message(holder.type, record);
        }
    }

    uint8_t* at;
    const uint32_t* nextSize;
};

// Each thread has one list, and a further call empties it. What an earlier call returned must no
// longer be in use by then.
Sizes& EmptySizes()
{
    static thread_local Sizes sizes; // kept, so that writing allocates nothing
    sizes.clear();
    return sizes;
}

// Gives a field the value that encoding leaves out. Clearing a vector keeps its memory for the
// next message.
void Reset(const Field& field, void* message)
{
    switch (field.kind)
    {
    case Field::Int32:
        field.In<int32_t>(message) = 0;
        break;
    case Field::Int64:
        field.In<int64_t>(message) = 0;
        break;
    case Field::UInt32:
        field.In<uint32_t>(message) = 0;
        break;
    case Field::Bool:
        field.In<bool>(message) = false;
        break;
    case Field::Float:
        field.In<float>(message) = 0;
        break;
    case Field::Text:
        field.In<std::string>(message).clear();
        break;
    case Field::Int32List:
        field.In<std::vector<int32_t>>(message).clear();
        break;
    case Field::Int64List:
        field.In<std::vector<int64_t>>(message).clear();
        break;
    case Field::TextList:
        field.In<std::vector<std::string>>(message).clear();
        break;
    case Field::Record:
    case Field::RecordList:
        field.holder->resize(&field.In<char>(message), 0);
        break;
    }
}

// The lowest three bits of a tag. They tell how long a field is even when its number is unknown,
// which is what Skip relies on.
enum WireType
{
    Varint = 0,
    Fixed64 = 1,
    Sized = 2,
    Fixed32 = 5
};

// Reads from `at` up to `end` and checks what is left before each step forward. A packed list or
// nested record gets a Reader of its own, whose end is the end of that part.
class Reader
{
public:
    Reader(const uint8_t* at, const uint8_t* end) : at(at), end(end) {}

    /// Fields usually come in their order. Those before `next` hold what was read; `next` and the ones behind it still
    /// hold what the object had before, whose memory is used again.
    void Message(const MessageType& type, void* message)
    {
        // The table must be sorted by field number: both the way forward and the search backward
        // depend on it.
        const Field* const first = type.fields.data();
        const Field* const last = first + type.fields.size();
        const Field* next = first;
        while (at != end)
        {
            const uint64_t tag = Number();
            // Below 8 the field number would be 0, which the format doesn't allow.
            if (tag < 8 || tag > UINT32_MAX) throw MalformedMessage("bad tag");
            // `| 7` leaves the wire type out of the comparison. With `next` at tag 8 and 18
            // arriving, 15 < 18, so field 1 didn't come and is reset; a `next` with tag 18 gives
            // 23 and stops the loop.
            for (; next != last && (next->tag | 7u) < tag; ++next) Reset(*next, message);
            if (next != last && next->tag >> 3 == tag >> 3)
            {
                // After a wrong wire type `next` stays where it is, so the field can still be read
                // later or is reset.
                if (Value(*next, tag, message, true)) ++next;
            }
            else
            {
                // The field came before, came late or is unknown. The walk back ends at the first
                // field whose number isn't smaller; if that is `next` itself or has another
                // number, the tag is unknown. Otherwise the field holds nothing old any more, so
                // lists are added to instead of being started afresh.
                const Field* field = next;
                while (field != first && (field - 1)->tag >> 3 >= tag >> 3) --field;
                if (field == next || field->tag >> 3 != tag >> 3)
                    Skip(tag);
                else
                    Value(*field, tag, message, false);
            }
        }
        for (; next != last; ++next) Reset(*next, message);
    }

private:
    uint64_t Number()
    {
        // Small numbers and most tags of low fields end here, without the loop.
        if (at != end && *at < 0x80) return *at++;
        uint64_t value = 0;
        for (int shift = 0; shift < 70; shift += 7)
        {
            if (at == end) throw MalformedMessage("cut within a number");
            const uint8_t byte = *at++;
            // AC 02 gives 0x2C and then 2 << 7, together 300. In the tenth round the shift is 63,
            // so only the lowest bit of that byte counts.
            value |= static_cast<uint64_t>(byte & 0x7f) << shift;
            if (byte < 0x80) return value;
        }
        throw MalformedMessage("a number of more than ten bytes");
    }

    /// The bytes that a size announces.
    const uint8_t* Take(uint64_t size)
    {
        // Compared with what is left instead of added to `at`, since a huge size would take the
        // pointer beyond its memory.
        if (size > static_cast<uint64_t>(end - at)) throw MalformedMessage("cut within a field");
        at += size;
        return at - size;
    }

    void Skip(uint64_t tag)
    {
        switch (tag & 7)
        {
        case Varint:
            Number();
            break;
        case Fixed64:
            Take(8);
            break;
        case Sized:
            Take(Number());
            break;
        case Fixed32:
            Take(4);
            break;
        default:
            // The kinds 3, 4, 6 and 7 end the decoding, because their length isn't known here.
            throw MalformedMessage("unknown kind of field");
        }
    }

    template <class T>
    void List(uint64_t tag, std::vector<T>& values, bool fresh)
    {
        if (fresh) values.clear();
        // A list may also come as single numbers, each with its tag. The first clears the old
        // values; the others reach this line through the search backward, with `fresh` false, and
        // are added.
        if ((tag & 7) == Varint) return values.push_back(static_cast<T>(Number()));
        const uint64_t size = Number();
        const uint8_t* const stop = Take(size) + size;
        // Its end is the list's end, so a number cut off there throws instead of reading on into
        // the next field.
        Reader packed(stop - size, stop);
        while (packed.at != stop) values.push_back(static_cast<T>(packed.Number()));
    }

    /// Whether the same tag follows; then it is taken.
    bool Again(uint64_t tag)
    {
        const uint8_t* const before = at;
        if (at != end && Number() == tag) return true;
        // The tag belongs to another field, and Message has to read it again.
        at = before;
        return false;
    }

    void Texts(uint64_t tag, std::vector<std::string>& texts, bool fresh)
    {
        // `count` is the next place to write. A fresh list starts at 0 and overwrites the old
        // strings, whose memory is used again: with three held and two arriving, the third is cut
        // off at the end.
        size_t count = fresh ? 0 : texts.size();
        do
        {
            if (count == texts.size()) texts.emplace_back();
            const uint64_t size = Number();
            texts[count++].assign(reinterpret_cast<const char*>(Take(size)), size);
        } while (Again(tag));
        texts.resize(count);
    }

    void Nested(const MessageType& type, void* record)
    {
        const uint64_t size = Number();
        const uint8_t* const stop = Take(size) + size;
        // Message reads up to the end it is given, hence the Reader for just this record. It also
        // resets what doesn't come, so a record used again keeps nothing old.
        Reader(stop - size, stop).Message(type, record);
    }

    void Records(uint64_t tag, const RecordHolder& holder, void* member, bool fresh)
    {
        auto [records, held] = holder.items(member);
        size_t count = fresh ? 0 : held;
        do
        {
            // Growing may move the records, so their address is taken anew each time.
            if (count == held) records = holder.resize(member, ++held);
            Nested(holder.type, static_cast<char*>(records) + count++ * holder.type.size);
        } while (Again(tag));
        if (count != held) holder.resize(member, count);
    }

    /// Reads the field if the tag has its wire type, else skips what is there.
    bool Value(const Field& field, uint64_t tag, void* message, bool fresh)
    {
        const bool plainNumberOfList =
            (field.kind == Field::Int32List || field.kind == Field::Int64List) && (tag & 7) == Varint;
        if (tag != field.tag && !plainNumberOfList)
        {
            // Passing over the value keeps `at` on the next tag.
            Skip(tag);
            return false;
        }
        switch (field.kind)
        {
        case Field::Int32:
            // A negative number came in ten bytes; its lower 32 bits are the int32.
            field.In<int32_t>(message) = static_cast<int32_t>(Number());
            break;
        case Field::Int64:
            field.In<int64_t>(message) = static_cast<int64_t>(Number());
            break;
        case Field::UInt32:
            field.In<uint32_t>(message) = static_cast<uint32_t>(Number());
            break;
        case Field::Bool:
            field.In<bool>(message) = Number() != 0;
            break;
        case Field::Float:
            std::memcpy(&field.In<float>(message), Take(4), 4);
            break;
        case Field::Text:
        {
            const uint64_t size = Number();
            field.In<std::string>(message).assign(reinterpret_cast<const char*>(Take(size)), size);
            break;
        }
        case Field::Int32List:
            List(tag, field.In<std::vector<int32_t>>(message), fresh);
            break;
        case Field::Int64List:
            List(tag, field.In<std::vector<int64_t>>(message), fresh);
            break;
        case Field::TextList:
            Texts(tag, field.In<std::vector<std::string>>(message), fresh);
            break;
        case Field::Record:
            // When a single record comes twice, the second replaces the first, as Nested resets
            // the fields that it lacks.
            Nested(field.holder->type, field.holder->resize(&field.In<char>(message), 1));
            break;
        case Field::RecordList:
            Records(tag, *field.holder, &field.In<char>(message), fresh);
            break;
        }
        return true;
    }

    const uint8_t* at;
    const uint8_t* end;
};
} // namespace

size_t EncodedSize(MessageRef message) { return Measure(message.type, message.data, EmptySizes()); }

void Encode(MessageRef message, std::vector<uint8_t>& bytes)
{
    Sizes& sizes = EmptySizes();
    // What `bytes` already holds stays in front, such as the header that UDPClient::Send puts
    // there.
    const size_t before = bytes.size();
    bytes.resize(before + Measure(message.type, message.data, sizes));
    // The address is taken after `resize`, which may have moved the bytes.
    Writer(bytes.data() + before, sizes.data()).Message(message.type, message.data);
}

void Decode(std::span<const uint8_t> bytes, const MessageType& type, void* message)
{
    try
    {
        Reader(bytes.data(), bytes.data() + bytes.size()).Message(type, message);
    }
    catch (...)
    {
        // Fields behind the damage would still hold the previous message, so all are reset before
        // the exception goes on.
        for (const Field& field : type.fields) Reset(field, message);
        throw;
    }
}
