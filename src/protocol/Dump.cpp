/*
 * Renders a message as text for the log by walking its field table. The overloads of Add call each
 * other: a message adds its fields, a list adds its elements, and a record inside leads back to
 * the one for messages, so masked fields are left out at every depth.
 */
#include "protocol/Dump.h"

#include <cctype>
#include <fmt/format.h>

namespace
{
struct Dumper
{
    std::string text;

    // Takes numbers, bools and lists; texts and messages prefer the exact overloads below.
    template <class Value>
    void Add(const Value& value)
    {
        // Each number brings its own comma, so a list of 1 and 2 reads [1, 2, ].
        if constexpr (std::is_arithmetic_v<Value>)
            fmt::format_to(std::back_inserter(text), "{}, ", value);
        else
        {
            text += '[';
            for (size_t i = 0; i < value.size(); ++i) Add(value[i]);
            text += ']';
        }
    }

    void Add(const std::string& value) { text.append("\"").append(value).append("\", "); }

    void Add(const MessageRef& message)
    {
        text.append("<").append(message.type.name).append(">{");
        for (const MessageField& field : message.type.fields)
        {
            if (field.masked) continue;
            // Only the first letter changes: `id` is shown as Id.
            text += static_cast<char>(std::toupper(field.name[0]));
            text.append(field.name + 1).append(":");
            VisitField(field, message.data,
                       [&](const auto& value)
                       {
                           // A single record stands without brackets, or as null when there is
                           // none. The inner test is made at compile time because value[0] would
                           // not compile for a number.
                           if (field.kind != MessageField::Record) return Add(value);
                           if constexpr (std::is_same_v<std::decay_t<decltype(value)>, RecordsOf>)
                               value.size() == 0 ? void(text += "null,") : Add(value[0]);
                       });
        }
        text += '}';
    }
};
} // namespace

std::string DumpAsString(MessageRef message)
{
    Dumper dumper;
    dumper.Add(message);
    // A member of a local object is not moved by itself on return, so without this the text would
    // be copied.
    return std::move(dumper.text);
}
