/*
 * Fills a message struct from its bytes, led by the field table in its MessageType. The bytes are
 * first copied into a padded buffer, and then each record is read in two passes: a quick one that
 * expects the fields in table order, or the type's own `read`, and a slower one that looks up by
 * tag whatever is left. Nested records take the same path within the same buffer. Damage is
 * reported by exceptions, which Decode passes on after it has put a new, empty message in place of
 * the half-read one.
 */
#include "protocol/Codec.h"
#include "protocol/Wire.h"

#include <cstring>
#include <string>

namespace
{
using Field = MessageField;
using namespace Wire;

// The low three bits of a tag. They tell how far a value reaches, so that Skip can step over a
// field without knowing it.
enum WireType
{
    kNumber = 0,
    kFixed64 = 1,
    kSized = 2,
    kFixed32 = 5
};

using Bytes = const uint8_t*;

/// Reads bytes behind which a few more may be looked at.
class Reader
{
public:
    /// Fields come in their order from whoever writes them as we do. What the message held before is used again.
    static void Message(const MessageType& type, void* message, Bytes at, Bytes end)
    {
        at = type.read ? type.read(message, at, end) : Fields(type, message, at, end);
        // A number that ran over `end` leaves `at` behind it, which is unequal too: Rest then
        // skips its loop and throws.
        if (at != end) Rest(type, message, at, end);
    }

private:
    // Goes through the table and the bytes side by side and gives every field a value, read or
    // default. For a type with fields 1, 2, 3 and bytes that hold 2 and then 1, field 1 is set to
    // 0, field 2 is read, field 3 gets its default, and the late field 1 is left to Rest.
    static Bytes Fields(const MessageType& type, void* message, Bytes at, Bytes end)
    {
        const Field* field = type.fields.data();
        EachField(
            [&]() __attribute__((always_inline))
            {
                const bool comes = Comes(field->tag, at, end);
                switch (field->kind)
                {
                case Field::Int32:
                    field->In<int32_t>(message) = comes ? static_cast<int32_t>(TakeNumber(at, field->tag)) : 0;
                    break;
                case Field::Int64:
                    field->In<int64_t>(message) = comes ? static_cast<int64_t>(TakeNumber(at, field->tag)) : 0;
                    break;
                case Field::Bool:
                    field->In<bool>(message) = comes && TakeNumber(at, field->tag) != 0;
                    break;
                // Nothing else here ends the walk, so each table needs its End entry behind the
                // last field.
                case Field::End:
                    return false;
                default:
                    if (comes)
                        at = Other(*field, message, at, end, true);
                    else
                        Reset(*field, message);
                }
                ++field;
                return true;
            });
        return at;
    }

    static Bytes Take(Bytes& at, Bytes end, uint64_t size)
    {
        // TakeNumber isn't told where the bytes end, so `at` may already be behind `end`. That has
        // to be tested first: the negative distance would turn into a huge unsigned number and let
        // any size pass.
        if (at > end || size > static_cast<uint64_t>(end - at)) throw MalformedMessage("cut within a field");
        at += size;
        return at - size;
    }

    /// The bytes of a value that begins with its size.
    static std::pair<Bytes, size_t> Sized(Bytes& at, Bytes end)
    {
        // Once the body is taken, `at` stands right behind it, and callers use it as the body's
        // end.
        const uint64_t size = TakeNumber(at);
        return {Take(at, end, size), size};
    }

    static void Reset(const Field& field, void* message)
    {
        VisitField(field, message,
                   [](auto& value)
                   {
                       // Clearing a text or a vector keeps its memory for the next message that is
                       // read into the same struct.
                       if constexpr (requires { value.clear(); })
                           value.clear();
                       else
                           value = {};
                   });
    }

    static Bytes Text(const Field& field, std::string& text, Bytes at, Bytes end)
    {
        // `at` comes in standing on the tag, as everywhere below Other, and goes out behind the
        // text.
        at += TagSize(field.tag);
        const auto [body, size] = Sized(at, end);
        text.assign(reinterpret_cast<const char*>(body), size);
        return at;
    }

    /// Reads what stands under the field's tag. A list starts anew when it is `fresh`; its elements are used again.
    [[gnu::noinline]] static Bytes Other(const Field& field, void* message, Bytes at, Bytes end, bool fresh)
    {
        // Fields passes `fresh` as true, so that old content is replaced. Rest passes false, so
        // that a list which comes in several pieces grows by each of them.
        VisitField(field, message,
                   [&](auto& value)
                   {
                       using Member = std::decay_t<decltype(value)>;
                       if constexpr (std::is_same_v<Member, float>)
                       {
                           // The four bytes are copied because their address need not be aligned
                           // for a float.
                           at += TagSize(field.tag);
                           std::memcpy(&value, Take(at, end, sizeof(value)), sizeof(value));
                       }
                       else if constexpr (std::is_same_v<Member, bool>)
                           value = TakeNumber(at, field.tag) != 0;
                       else if constexpr (std::is_arithmetic_v<Member>)
                           value = static_cast<Member>(TakeNumber(at, field.tag));
                       else if constexpr (std::is_same_v<Member, std::string>)
                           at = Text(field, value, at, end);
                       else if constexpr (std::is_same_v<Member, std::vector<int32_t>> ||
                                          std::is_same_v<Member, std::vector<int64_t>>)
                       {
                           // The packed form has one tag and one size, then the bare numbers up to
                           // `at`. If the last number reaches beyond the body, `number` steps over
                           // `at` and the test for inequality throws.
                           if (fresh) value.clear();
                           at += TagSize(field.tag);
                           Bytes number = Sized(at, end).first;
                           while (number < at)
                               value.push_back(static_cast<typename Member::value_type>(TakeNumber(number)));
                           if (number != at) throw MalformedMessage("cut within a list");
                       }
                       else
                       {
                           // `count` is the slot for the next element. If a fresh list held 5
                           // records and 3 arrive, slots 0 to 2 are read over and the resize at
                           // the end drops the other two.
                           size_t count = fresh ? 0 : value.size();
                           for (; Comes(field.tag, at, end); ++count)
                           {
                               // A repeated single record goes into slot 0 again, and the loop's
                               // increment then leaves the count at 1.
                               if (field.kind == Field::Record) count = 0; // the last one counts
                               if (count == value.size()) value.resize(count + 1);
                               if constexpr (std::is_same_v<Member, RecordsOf>)
                               {
                                   at += TagSize(field.tag);
                                   const auto [body, size] = Sized(at, end);
                                   // `at` is already behind the body and so serves as the record's
                                   // end. What follows belongs to the same padded buffer, so
                                   // looking a few bytes ahead is fine here too.
                                   Message(value.Type(), value.Data(count), body, at);
                               }
                               else
                                   at = Text(field, value[count], at, end);
                           }
                           if (count != value.size()) value.resize(count);
                       }
                   });
        return at;
    }

    /// What came out of order, is unknown or is a list of numbers that is not packed.
    [[gnu::noinline]] static void Rest(const MessageType& type, void* message, Bytes at, Bytes end)
    {
        while (at < end)
        {
            // Only `value` moves over the tag; `at` stays on it, because Comes and Other start
            // from there.
            Bytes value = at;
            const uint64_t tag = TakeNumber(value);
            // A tag below 8 would mean field number 0. The upper limit keeps the shifted number
            // within an int.
            if (tag < 8 || tag > UINT32_MAX) throw MalformedMessage("no such field");
            const Field* field = type.Find(static_cast<int>(tag >> 3));
            // Packed lists are handled by Other. A single number for a list has another tag, such
            // as 8 for field 1 (8 >> 3 is 1, 8 & 7 is 0), and is appended by the next branches. A
            // known field in any other form is skipped like an unknown one.
            if (field && Comes(field->tag, at, end))
                at = Other(*field, message, at, end, false);
            else if (field && field->kind == Field::Int32List && (tag & 7) == kNumber)
                field->In<std::vector<int32_t>>(message).push_back(static_cast<int32_t>(TakeNumber(at = value)));
            else if (field && field->kind == Field::Int64List && (tag & 7) == kNumber)
                field->In<std::vector<int64_t>>(message).push_back(static_cast<int64_t>(TakeNumber(at = value)));
            else
                at = Skip(tag, value, end);
        }
        // The loop also ends when the last number ran past `end`, and this is where that shows.
        if (at != end) throw MalformedMessage("cut within a number");
    }

    static Bytes Skip(uint64_t tag, Bytes at, Bytes end)
    {
        switch (tag & 7)
        {
        case kNumber:
            // Not checked against `end` here; Rest does so after its loop.
            TakeNumber(at);
            break;
        case kFixed64:
            // The result isn't needed: the call moves `at` and throws if the value is cut off.
            Take(at, end, 8);
            break;
        case kSized:
            Sized(at, end);
            break;
        case kFixed32:
            Take(at, end, 4);
            break;
        default:
            throw MalformedMessage("no such kind of field");
        }
        return at;
    }
};
} // namespace

void Decode(std::span<const uint8_t> bytes, const MessageType& type, void* message)
{
    static thread_local std::vector<uint8_t> memory;
    // The caller's bytes may end right at the edge of their memory, but Reader looks further. So
    // they are copied, with `kBehind` zero bytes after them, into a buffer that each thread keeps
    // for its next call.
    memory.assign(bytes.begin(), bytes.end());
    memory.resize(bytes.size() + kBehind);
    try
    {
        Reader::Message(type, message, memory.data(), memory.data() + bytes.size());
    }
    catch (...)
    {
        // Some fields may be filled and others not. Building the message anew in the same memory
        // keeps the caller's pointer good.
        type.destroy(message);
        type.create(message);
        throw;
    }
}
