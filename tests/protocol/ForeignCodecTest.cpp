/*
 * Holds the codec against protoc, which has to be on the shell's path. Filled messages are written
 * both as bytes by Encode and as text by TextFormat, and protoc must turn each into the other
 * exactly. Decode must then read the bytes back into the same text.
 */
#include "protocol/Codec.h"
#include "tests/Paths.h"
#include "tests/protocol/Filled.h"
#include "tests/TempFolder.h"

#include <algorithm>
#include <fmt/format.h>
#include <fstream>
#include <gtest/gtest.h>
#include <set>
#include <sstream>

namespace
{
/// Writes messages in the text format of protoc.
struct TextFormat
{
    static std::string Of(MessageRef message)
    {
        TextFormat format;
        format.Message(message);
        return format.text;
    }

    std::string text, indent;

    void Message(MessageRef message)
    {
        for (const MessageField& field : message.type.fields)
            VisitField(field, message.data,
                       [&](const auto& value)
                       {
                           using Value = std::decay_t<decltype(value)>;
                           // Lists and records are written element by element, zeros and empty
                           // texts included. A single value is left out when it equals its
                           // default, as protoc does.
                           if constexpr (!std::is_arithmetic_v<Value> && !std::is_same_v<Value, std::string>)
                               for (size_t i = 0; i < value.size(); ++i) Add(field.name, value[i]);
                           else if (value != Value())
                               Add(field.name, value);
                       });
    }

    template <class Value>
    void Add(const char* name, const Value& value)
    {
        text += fmt::format("{}{}: {}\n", indent, name, value);
    }
    void Add(const char* name, const std::string& value)
    {
        std::string escaped;
        // Bytes above 127 are negative where char is signed and become three octal digits: 名 is E5
        // 90 8D and is written \345\220\215. Quotes and backslashes are not escaped, so the input
        // must have none; Fill makes none.
        for (const char c : value)
            escaped += c == '\n' ? "\\n" : c < 0 ? fmt::format("\\{:03o}", c & 0xff) : std::string(1, c);
        text += fmt::format("{}{}: \"{}\"\n", indent, name, escaped);
    }
    void Add(const char* name, const MessageRef& value)
    {
        text += fmt::format("{}{} {{\n", indent, name);
        indent += "  ";
        Message(value);
        // Takes off the two spaces added above, so that the closing brace lines up with the
        // record's name.
        indent.resize(indent.size() - 2);
        text += indent + "}\n";
    }
};

/// What protoc makes of a message's text (--encode) or bytes (--decode).
std::string Protoc(const char* way, const MessageType& type, const std::string& input)
{
    const TempFolder folder;
    // The stream is a temporary: it is closed at the end of this statement, before the shell reads
    // the file.
    std::ofstream(folder / "in") << input;
    const std::string package = type.opcode > 10'000 ? "ZHotfix" : "ZModel"; // those above are of the hot-fix layer
    const std::string command =
        fmt::format("cd '{}/src/protocol/generated' && protoc --{}={}.{} *.proto <'{}' >'{}'", BUILD_DIR, way, package,
                    type.name, (folder / "in").string(), (folder / "out").string());
    EXPECT_EQ(std::system(command.c_str()), 0) << command;
    std::ostringstream output;
    output << std::ifstream(folder / "out").rdbuf();
    return output.str();
}
} // namespace

TEST(ForeignCodecTest, ProtocReadsAndWritesTheSameBytes)
{
    // The richest messages, until each kind of message and each kind of field was there.
    const auto fieldKinds = [](const MessageType* type)
    {
        std::set<int> kinds;
        for (const MessageField& field : type->fields) kinds.insert(field.kind);
        return kinds;
    };
    std::vector<const MessageType*> types(AllMessageTypes().begin(), AllMessageTypes().end());
    // With the types of most field kinds first, few of them cover everything, and protoc is
    // started less often.
    std::ranges::stable_sort(types, std::greater(), [&](const MessageType* type) { return fieldKinds(type).size(); });
    std::set<int> seenFields, seenMessages;
    std::mt19937 random(7);
    for (const MessageType* type : types)
    {
        const size_t before = seenFields.size();
        seenFields.merge(fieldKinds(type));
        // The insertion always happens, as it stands first in the condition. A type is skipped
        // only if neither its message kind nor any of its field kinds is new.
        if (!seenMessages.insert(static_cast<int>(type->kind)).second && seenFields.size() == before) continue;

        for (const bool sparse : {false, true})
        {
            const SharedMessage message(*type);
            Fill(*type, message.Data(), random, sparse);
            std::vector<uint8_t> bytes;
            Encode(message, bytes);
            const std::string written(bytes.begin(), bytes.end()), text = TextFormat::Of(message);
            // Equal bytes also mean that the fields come in the order in which protoc writes them.
            EXPECT_EQ(Protoc("encode", *type, text), written) << text;
            EXPECT_EQ(Protoc("decode", *type, written), text);

            const SharedMessage read(*type); // holds something else before
            // Whatever Decode failed to clear or replace would show up in the text compared below.
            Fill(*type, read.Data(), random);
            Decode(bytes, *type, read.Data());
            EXPECT_EQ(TextFormat::Of(read), text);
        }
    }
}
