// A protoc plugin. It writes a header with a plain struct for each message, a source with the field lists of each
// .proto file, and the table of all messages.

#include "options.pb.h"

#include <algorithm>
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/plugin.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>
#include <map>
#include <memory>
#include <set>

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::FileDescriptor;
using google::protobuf::compiler::GeneratorContext;

namespace
{
/// A file being written; $name$ in a text stands for a value.
class Output
{
public:
    Output(GeneratorContext* context, const std::string& name) : stream(context->Open(name)), printer(stream.get(), '$')
    {
    }
    void operator()(const char* text, const std::map<std::string, std::string>& values = {})
    {
        printer.Print(values, text);
    }

private:
    std::unique_ptr<google::protobuf::io::ZeroCopyOutputStream> stream;
    google::protobuf::io::Printer printer;
};

bool IsRecord(const Descriptor& message) { return message.options().GetExtension(ZModel::kind) == ZModel::Record; }

/// Records keep the namespace of the .proto files: the game has classes of its own with the same names.
std::string NameOf(const Descriptor& message) { return (IsRecord(message) ? "ZModel::" : "") + message.name(); }

std::string MemberOf(const FieldDescriptor& field)
{
    static const std::set<std::string> keywords = {
        "and",     "auto",   "bool",     "break",  "case",    "catch",    "char",   "class",    "const",  "continue",
        "default", "delete", "do",       "double", "else",    "enum",     "export", "extern",   "false",  "float",
        "for",     "friend", "goto",     "if",     "int",     "long",     "new",    "not",      "or",     "operator",
        "private", "public", "register", "return", "short",   "signed",   "static", "struct",   "switch", "template",
        "this",    "throw",  "true",     "try",    "typedef", "typename", "union",  "unsigned", "using",  "virtual",
        "void",    "while",  "xor",      "linux",  "unix",    "major",    "minor"};
    return field.name() + (keywords.contains(field.name()) ? "_" : "");
}

struct FieldForm
{
    const char* type;
    const char* kind;
    const char* initial;
};

/// How a field is declared. No other types travel.
const FieldForm& FormOf(const FieldDescriptor& field)
{
    using F = FieldDescriptor;
    static const std::map<std::pair<F::Type, bool>, FieldForm> forms = {
        {{F::TYPE_INT32, false}, {"int32_t", "Int32", " = 0"}},
        {{F::TYPE_INT64, false}, {"int64_t", "Int64", " = 0"}},
        {{F::TYPE_UINT32, false}, {"uint32_t", "UInt32", " = 0"}},
        {{F::TYPE_BOOL, false}, {"bool", "Bool", " = false"}},
        {{F::TYPE_FLOAT, false}, {"float", "Float", " = 0"}},
        {{F::TYPE_STRING, false}, {"std::string", "Text", "{}"}},
        {{F::TYPE_MESSAGE, false}, {"std::optional", "Record", "{}"}},
        {{F::TYPE_INT32, true}, {"std::vector<int32_t>", "Int32List", "{}"}},
        {{F::TYPE_INT64, true}, {"std::vector<int64_t>", "Int64List", "{}"}},
        {{F::TYPE_STRING, true}, {"std::vector<std::string>", "TextList", "{}"}},
        {{F::TYPE_MESSAGE, true}, {"std::vector", "RecordList", "{}"}},
    };
    const auto found = forms.find({field.type(), field.is_repeated()});
    if (found == forms.end()) throw std::runtime_error(field.full_name() + " has a type that no message uses so far");
    return found->second;
}

std::vector<const Descriptor*> MessagesOf(const FileDescriptor& file)
{
    std::vector<const Descriptor*> messages;
    for (int i = 0; i < file.message_type_count(); ++i) messages.push_back(file.message_type(i));
    return messages;
}

std::vector<const FieldDescriptor*> FieldsOf(const Descriptor& message)
{
    std::vector<const FieldDescriptor*> fields;
    for (int i = 0; i < message.field_count(); ++i) fields.push_back(message.field(i));
    return fields;
}

void WriteHeader(GeneratorContext* context, const Descriptor& message)
{
    std::set<std::string> includes = {"<cstdint>"};
    for (const FieldDescriptor* field : FieldsOf(message))
    {
        const std::string type = FormOf(*field).type;
        if (type.find("string") != std::string::npos) includes.insert("<string>");
        if (type.find("vector") != std::string::npos) includes.insert("<vector>");
        if (type.find("optional") != std::string::npos) includes.insert("<optional>");
        if (field->message_type()) includes.insert("\"protocol/" + field->message_type()->name() + ".h\"");
    }

    Output out(context, "protocol/" + message.name() + ".h");
    out("#pragma once\n\n");
    for (const std::string& include : includes) out("#include $include$\n", {{"include", include}});
    out("\nstruct MessageType;\n");
    const std::string reply = message.options().GetExtension(ZModel::reply);
    if (!reply.empty()) out("struct $reply$;\n", {{"reply", reply}});
    if (IsRecord(message)) out("\nnamespace ZModel\n{");

    out("\nstruct $name$\n{\n", {{"name", message.name()}});
    for (const FieldDescriptor* field : FieldsOf(message))
    {
        const FieldForm& form = FormOf(*field);
        const Descriptor* record = field->message_type();
        out("    $type$ $member$$initial$;\n", {{"type", form.type + (record ? "<" + NameOf(*record) + ">" : "")},
                                                {"member", MemberOf(*field)},
                                                {"initial", form.initial}});
    }
    out("\n    static const MessageType Type;\n");
    if (!reply.empty()) out("    using Reply = $reply$;\n", {{"reply", reply}});
    out("    bool operator==(const $name$&) const = default;\n};\n", {{"name", message.name()}});
    if (IsRecord(message)) out("} // namespace ZModel\n");
}

void WriteTables(GeneratorContext* context, const FileDescriptor& file)
{
    Output out(context, file.name().substr(0, file.name().rfind('.')) + ".cpp");
    out("#include \"protocol/Tables.h\"\n\n");
    std::set<std::string> includes;
    for (const Descriptor* message : MessagesOf(file))
    {
        includes.insert(message->name());
        const std::string reply = message->options().GetExtension(ZModel::reply);
        if (!reply.empty()) includes.insert(reply);
    }
    for (const std::string& include : includes) out("#include \"protocol/$include$.h\"\n", {{"include", include}});

    for (const Descriptor* message : MessagesOf(file))
    {
        const std::string name = NameOf(*message);
        std::vector<const FieldDescriptor*> fields = FieldsOf(*message);
        std::sort(fields.begin(), fields.end(), [](auto* a, auto* b) { return a->number() < b->number(); });
        out("\nstatic constexpr MessageField $name$Fields[] = {\n", {{"name", message->name()}});
        for (const FieldDescriptor* field : fields)
        {
            const FieldForm& form = FormOf(*field);
            out("    FIELD($type$, $member$, \"$field$\", $number$, $kind$, $masked$, $holder$),\n",
                {{"type", name},
                 {"member", MemberOf(*field)},
                 {"field", field->name()},
                 {"number", std::to_string(field->number())},
                 {"kind", form.kind},
                 {"masked", field->options().GetExtension(ZModel::masked) ? "true" : "false"},
                 {"holder",
                  field->message_type() ? "&kHolder<decltype(" + name + "::" + MemberOf(*field) + ")>" : "nullptr"}});
        }
        out("    LAST_FIELD};");
        const std::string reply = message->options().GetExtension(ZModel::reply);
        out("\nconstinit const MessageType $type$::Type = TypeOf<$type$>(\"$name$\", $opcode$, MessageKind::$kind$, "
            "$reply$, $name$Fields);\n",
            {{"type", name},
             {"name", message->name()},
             {"opcode", std::to_string(message->options().GetExtension(ZModel::opcode))},
             {"kind", ZModel::Kind_Name(message->options().GetExtension(ZModel::kind))},
             {"reply", reply.empty() ? "nullptr" : "&" + reply + "::Type"}});
    }
}

void WriteIndex(GeneratorContext* context, const std::vector<const FileDescriptor*>& files)
{
    std::map<uint32_t, const Descriptor*> messages;
    for (const FileDescriptor* file : files)
        for (const Descriptor* message : MessagesOf(*file))
        {
            const uint32_t opcode = message->options().GetExtension(ZModel::opcode);
            if (opcode == 0 || opcode > UINT16_MAX || !messages.emplace(opcode, message).second)
                throw std::runtime_error(message->name() + " has no opcode of its own");
        }

    Output out(context, "index.cpp");
    out("#include \"protocol/Message.h\"\n");
    for (const auto& [opcode, message] : messages)
        out("#include \"protocol/$name$.h\"\n", {{"name", message->name()}});
    out("\nstatic constexpr const MessageType* kTypes[] = {\n");
    for (const auto& [opcode, message] : messages) out("    &$name$::Type,\n", {{"name", NameOf(*message)}});
    out("};\n\nstd::span<const MessageType* const> AllMessageTypes() { return kTypes; }\n");
}

class Generator final : public google::protobuf::compiler::CodeGenerator
{
public:
    bool Generate(const FileDescriptor*, const std::string&, GeneratorContext*, std::string*) const override
    {
        return false; // GenerateAll does it
    }

    bool GenerateAll(const std::vector<const FileDescriptor*>& files, const std::string&, GeneratorContext* context,
                     std::string* error) const override
    {
        try
        {
            for (const FileDescriptor* file : files)
            {
                for (const Descriptor* message : MessagesOf(*file)) WriteHeader(context, *message);
                WriteTables(context, *file);
            }
            WriteIndex(context, files);
        }
        catch (const std::exception& failure)
        {
            *error = failure.what();
        }
        return error->empty();
    }

    uint64_t GetSupportedFeatures() const override { return FEATURE_PROTO3_OPTIONAL; }
};
} // namespace

int main(int count, char* arguments[])
{
    return google::protobuf::compiler::PluginMain(count, arguments, std::make_unique<Generator>().get());
}
