/*
 * Turns a message into bytes, led by the field table in its MessageType, and appends them to the
 * caller's vector. Message writes plain numbers straight from its loop and hands other kinds to
 * Other, which comes back to Message for nested records. The writer's memory may move whenever
 * Room is called, so each method takes the write position and returns the new one. A pointer from
 * before such a call must not be used after it; what has to last is kept as an offset.
 */
#include "protocol/Codec.h"
#include "protocol/Wire.h"

#include <bit>
#include <cstring>
#include <string>

namespace
{
using Field = MessageField;
using namespace Wire;

/// Writes a message into memory that is kept for the next one. A nested record's size stands before it but is known
/// only behind it: one byte is left free, and the record moves when its size needs more.
class Writer
{
public:
    std::span<const uint8_t> Write(MessageRef message)
    {
        uint8_t* const end = Message(message.type, message.data, memory.data());
        // Asked for again, since the memory may have moved during the call above.
        return {memory.data(), end};
    }

private:
    /// Returns `at`, moved along with the memory if that had to grow.
    uint8_t* Room(uint8_t* at, size_t size)
    {
        const size_t used = at - memory.data();
        if (memory.size() - used >= size) [[likely]]
            return at;
        // Doubling keeps moves rare, and adding `size` makes one step enough: with 65536 bytes, 6
        // of them free and 22 wanted, it grows to 131094.
        memory.resize(2 * memory.size() + size);
        return memory.data() + used;
    }

    uint8_t* Text(uint8_t* at, const Field& field, const std::string& text)
    {
        // Room for a tag of up to two bytes, the size and the text itself.
        at = PutNumber(PutTag(Room(at, text.size() + 2 + kLongestNumber), field.tag), text.size());
        std::memcpy(at, text.data(), text.size());
        return at + text.size();
    }

    /// Writes the tag, what `content` writes, and between them how long that is.
    template <class Content>
    uint8_t* Sized(uint8_t* at, const Field& field, Content content)
    {
        // Two bytes at most for the tag and one for the size.
        at = PutTag(Room(at, 3), field.tag);
        // An offset, because `content` may make the memory move.
        const size_t start = at - memory.data();
        at = content(at + 1);
        const size_t size = at - memory.data() - start - 1;
        if (size >= 0x80)
        {
            // Each byte of the size holds 7 bits, and one byte is already there. A size of 300 has
            // 9 bits, so (9 - 1) / 7 gives 1 more; 16384 has 15 bits and needs 2.
            const size_t more = (std::bit_width(size) - 1) / 7;
            at = Room(at, more) + more;
            // Taken only after Room, which may have moved everything.
            uint8_t* const from = memory.data() + start + 1;
            std::memmove(from + more, from, size);
        }
        PutNumber(memory.data() + start, size);
        return at;
    }

    uint8_t* Message(const MessageType& type, const void* message, uint8_t* at)
    {
        // Enough for every field of this record if all were numbers. This lets the number cases,
        // and the type's own `write`, go without a check for each value.
        const size_t numbers = type.fields.size() * (2 + kLongestNumber);
        at = Room(at, numbers);
        if (type.write) return type.write(message, at);
        const Field* field = type.fields.data();
        EachField(
            [&]() __attribute__((always_inline))
            {
                switch (field->kind)
                {
                case Field::Int32:
                    at = PutNumber(at, field->tag, field->In<int32_t>(message));
                    break;
                case Field::Int64:
                    at = PutNumber(at, field->tag, field->In<int64_t>(message));
                    break;
                case Field::Bool:
                    at = PutNumber(at, field->tag, field->In<bool>(message));
                    break;
                case Field::End:
                    return false;
                default:
                    // Other may have used up the reserve, so it is renewed in full for the fields
                    // that follow.
                    at = Room(Other(at, *field, message), numbers);
                }
                ++field;
                return true;
            });
        return at;
    }

    [[gnu::noinline]] uint8_t* Other(uint8_t* at, const Field& field, const void* message)
    {
        // An empty text or list writes nothing, as the reader gives a missing field its default.
        // Elements of a list are written even when they are empty, or the others would change
        // places.
        VisitField(field, message,
                   [&](const auto& value)
                   {
                       using Value = std::decay_t<decltype(value)>;
                       if constexpr (std::is_same_v<Value, float>)
                       {
                           // Tag and value fit into the reserve made by Message, so Room isn't
                           // called.
                           if (value == 0) return;
                           at = PutTag(at, field.tag);
                           std::memcpy(at, &value, sizeof(value));
                           at += sizeof(value);
                       }
                       else if constexpr (std::is_arithmetic_v<Value>)
                           at = PutNumber(at, field.tag, value);
                       else if constexpr (std::is_same_v<Value, std::string>)
                           at = value.empty() ? at : Text(at, field, value);
                       else if constexpr (std::is_same_v<Value, std::vector<std::string>>)
                           for (const std::string& text : value) at = Text(at, field, text);
                       else if constexpr (std::is_same_v<Value, RecordsOf>)
                           for (size_t i = 0; i < value.size(); ++i)
                               at = Sized(at, field,
                                          [&](uint8_t* at) { return Message(value.Type(), value.Data(i), at); });
                       else if (!value.empty())
                           at = Sized(at, field,
                                      [&](uint8_t* at)
                                      {
                                          // Sized has made room only for the tag and one byte of
                                          // size, so the numbers need their own.
                                          at = Room(at, value.size() * kLongestNumber);
                                          // Widening keeps the sign: an int32 of -1 is written as
                                          // 64 set bits, and the reader's cast back to int32 gives
                                          // -1 again.
                                          for (const int64_t number : value)
                                              at = PutNumber(at, static_cast<uint64_t>(number));
                                          return at;
                                      });
                   });
        return at;
    }

    // Its whole size counts as room, not just its capacity. It never shrinks, so a thread keeps
    // what its largest message needed.
    std::vector<uint8_t> memory = std::vector<uint8_t>(1 << 16);
};
} // namespace

void Encode(MessageRef message, std::vector<uint8_t>& bytes)
{
    static thread_local Writer writer;
    // The span points into the writer's memory and holds only until the next Write, hence the
    // copy. If writing throws, the caller's vector is still untouched.
    const auto written = writer.Write(message);
    bytes.insert(bytes.end(), written.begin(), written.end());
}
