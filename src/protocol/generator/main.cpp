// A protoc plugin. It adds to each message what follows from its kind and name, and writes a header with a plain struct
// for it, a source with the field lists of each .proto file, that file as a whole, and the table of all messages.

#include "options.pb.h"

#include <algorithm>
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/plugin.h>
#include <google/protobuf/compiler/plugin.pb.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>
#include <iostream>
#include <map>
#include <memory>
#include <set>

using google::protobuf::Descriptor;
using google::protobuf::DescriptorProto;
using google::protobuf::FieldDescriptor;
using google::protobuf::FileDescriptor;
using google::protobuf::compiler::GeneratorContext;

namespace
{
/// The kind of each reply, by its name.
using Replies = std::map<std::string, ZModel::Kind>;

/// Adds what options.proto says of a request, and notes its reply.
void CompleteRequest(DescriptorProto& message, Replies& replies)
{
    google::protobuf::MessageOptions& options = *message.mutable_options();
    std::string reply = message.name();
    // C2F_Login without a kind becomes an IRequest; a kind set in the .proto file stays.
    if (reply.starts_with("C2") && !options.HasExtension(ZModel::kind))
        options.SetExtension(ZModel::kind, ZModel::IRequest);
    const ZModel::Kind kind = options.GetExtension(ZModel::kind);
    if (!ZModel::Kind_Name(kind).ends_with("Request")) return;
    std::swap(reply[0], reply[2]); // F2C_Name for C2F_Name
    if (!options.HasExtension(ZModel::reply)) options.SetExtension(ZModel::reply, reply);
    // Relies on the enum: the kind of a response must come directly after that of its request.
    replies[options.GetExtension(ZModel::reply)] = static_cast<ZModel::Kind>(kind + 1);
}

/// The same for any message, once the replies are known.
void Complete(DescriptorProto& message, const Replies& replies)
{
    google::protobuf::MessageOptions& options = *message.mutable_options();
    // Applies to names whose first '2' is the second character, such as F2C_Login. Requests named
    // C2... already have their kind from CompleteRequest, so what is left is either a noted reply
    // or a plain IMessage.
    if (message.name().find('2') == 1 && !options.HasExtension(ZModel::kind))
    {
        const auto reply = replies.find(message.name());
        options.SetExtension(ZModel::kind, reply != replies.end() ? reply->second : ZModel::IMessage);
    }
    // A message that declares rpcId itself gets no envelope fields at all.
    if (std::ranges::any_of(message.field(), [](const auto& field) { return field.name() == "rpcId"; })) return;
    const std::string kind = ZModel::Kind_Name(options.GetExtension(ZModel::kind));
    // Stays empty for the other kinds, so that the merge below adds nothing to them.
    DescriptorProto envelope;
    if (kind.ends_with("Response")) ZModel::ReplyEnvelope::descriptor()->CopyTo(&envelope);
    if (kind.ends_with("Request") || kind == "IActorMessage") ZModel::Envelope::descriptor()->CopyTo(&envelope);
    // Appends the envelope's fields behind the message's own, while this is still a plain
    // description. The descriptors built from it later show them like any other field, so the two
    // must not share a field number.
    message.mutable_field()->MergeFrom(envelope.field());
}

/// A file being written; $name$ in a text stands for a value.
class Output
{
public:
    // Open hands over a stream that the caller owns; the unique_ptr takes it before the printer
    // starts to use it.
    Output(GeneratorContext* context, const std::string& name) : stream(context->Open(name)), printer(stream.get(), '$')
    {
    }
    // Only `text` is searched for $name$; the values go in as they are, even if they contain a $.
    void operator()(const char* text, const std::map<std::string, std::string>& values = {})
    {
        printer.Print(values, text);
    }

private:
    // Must be declared before the printer: members are destroyed in reverse order, and the printer
    // still hands unused buffer space back to the stream when it ends.
    std::unique_ptr<google::protobuf::io::ZeroCopyOutputStream> stream;
    google::protobuf::io::Printer printer;
};

bool IsRecord(const Descriptor& message) { return message.options().GetExtension(ZModel::kind) == ZModel::Record; }

/// Records keep the namespace of the .proto files: the game has classes of its own with the same names.
std::string NameOf(const Descriptor& message) { return (IsRecord(message) ? "ZModel::" : "") + message.name(); }

// Appends an underscore to names that C++ reserves or that system headers may define as macros,
// such as major: `class` becomes `class_`. Only the struct's member changes; WriteTables still
// lists the field under its own name.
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

// Yields the member types that KindOf in Tables.h can tell apart, and throws for a field that it
// cannot express. GenerateAll turns the exception into protoc's error message.
std::string TypeOf(const FieldDescriptor& field)
{
    static const std::map<FieldDescriptor::Type, std::string> types = {
        {FieldDescriptor::TYPE_INT32, "int32_t"},   {FieldDescriptor::TYPE_INT64, "int64_t"},
        {FieldDescriptor::TYPE_UINT32, "uint32_t"}, {FieldDescriptor::TYPE_BOOL, "bool"},
        {FieldDescriptor::TYPE_FLOAT, "float"},     {FieldDescriptor::TYPE_STRING, "std::string"}};
    const Descriptor* record = field.message_type();
    // Two bytes of seven bits hold tags up to 16383: field 2047 gives at most 2047 * 8 + 5 =
    // 16381, while 2048 would start at 16384.
    if (field.number() > 2047) throw std::runtime_error(field.full_name() + ": tags have two bytes at the most");
    // Maps need a test of their own, because protobuf presents them as repeated messages and they
    // would pass as lists of records.
    if (field.is_map() || (!record && !types.contains(field.type())))
        throw std::runtime_error(field.full_name() + ": no such type so far");
    const std::string type = record ? NameOf(*record) : types.at(field.type());
    // Repeated comes first, so a list of records is a vector and not an optional. A single record
    // is optional to tell a missing one from an empty one; a plain member has no such state.
    if (field.is_repeated()) return "std::vector<" + type + ">";
    return record ? "std::optional<" + type + ">" : type;
}

// Only the top level of the file, in the order of declaration; nested messages are not visited.
std::vector<const Descriptor*> MessagesOf(const FileDescriptor& file)
{
    std::vector<const Descriptor*> messages;
    for (int i = 0; i < file.message_type_count(); ++i) messages.push_back(file.message_type(i));
    return messages;
}

// In the order of declaration, which the struct's members follow, with envelope fields last.
// WriteTables sorts its own copy by number.
std::vector<const FieldDescriptor*> FieldsOf(const Descriptor& message)
{
    std::vector<const FieldDescriptor*> fields;
    for (int i = 0; i < message.field_count(); ++i) fields.push_back(message.field(i));
    return fields;
}

void WriteHeader(GeneratorContext* context, const Descriptor& message)
{
    // A set, so that each header is included once however many fields need it.
    std::set<std::string> includes = {"<cstdint>"};
    for (const FieldDescriptor* field : FieldsOf(message))
    {
        const std::string type = TypeOf(*field);
        // Searches the whole C++ type, so std::vector<std::string> brings in both headers. A
        // record with such a word in its name merely adds an include.
        if (type.find("string") != std::string::npos) includes.insert("<string>");
        if (type.find("vector") != std::string::npos) includes.insert("<vector>");
        if (type.find("optional") != std::string::npos) includes.insert("<optional>");
        // The full definition is needed, since vectors and optionals hold their records by value.
        if (field->message_type()) includes.insert("\"protocol/" + field->message_type()->name() + ".h\"");
    }
    const std::string reply = message.options().GetExtension(ZModel::reply);
    if (!reply.empty()) includes.insert("\"protocol/" + reply + ".h\"");

    Output out(context, "protocol/" + message.name() + ".h");
    out("#pragma once\n\n");
    for (const std::string& include : includes) out("#include $include$\n", {{"include", include}});
    // A forward declaration is enough for the static member Type, which the source from
    // WriteTables defines. The headers therefore do not depend on Message.h.
    out("\nstruct MessageType;\n");
    if (IsRecord(message)) out("\nnamespace ZModel\n{");

    out("\nstruct $name$\n{\n", {{"name", message.name()}});
    // The braces give numbers without a value 0, which is also what a field left out on the wire
    // means.
    for (const FieldDescriptor* field : FieldsOf(message))
        out("    $type$ $member${};\n", {{"type", TypeOf(*field)}, {"member", MemberOf(*field)}});
    out("\n    static const MessageType Type;\n");
    if (!reply.empty()) out("    using Reply = $reply$;\n", {{"reply", reply}});
    // The defaulted comparison goes through all members, so records inside need one as well; they
    // get it from this same line.
    out("    bool operator==(const $name$&) const = default;\n};\n", {{"name", message.name()}});
    if (IsRecord(message)) out("} // namespace ZModel\n");
}

void WriteTables(GeneratorContext* context, const FileDescriptor& file)
{
    // Changes only the ending: dir/Login.proto gives dir/Login.cpp.
    Output out(context, file.name().substr(0, file.name().rfind('.')) + ".cpp");
    out("#include \"protocol/Tables.h\"\n\n");
    for (const Descriptor* message : MessagesOf(file))
        out("#include \"protocol/$name$.h\"\n", {{"name", message->name()}});

    for (const Descriptor* message : MessagesOf(file))
    {
        const std::string name = NameOf(*message);
        std::vector<const FieldDescriptor*> fields = FieldsOf(*message);
        // The reader that AddNumberCodec builds expects tags in the order of this list, so it has
        // to follow the field numbers and not the declaration.
        std::sort(fields.begin(), fields.end(), [](auto* a, auto* b) { return a->number() < b->number(); });
        out("\nstatic constexpr MessageField $name$Fields[] = {\n", {{"name", message->name()}});
        for (const FieldDescriptor* field : fields)
            out("    FIELD($type$, $member$, \"$name$\", $number$, $masked$),\n",
                {{"type", name},
                 {"member", MemberOf(*field)},
                 {"name", field->name()},
                 {"number", std::to_string(field->number())},
                 {"masked", field->options().GetExtension(ZModel::masked) ? "true" : "false"}});
        // Becomes the address of the reply's Type, which may be defined in another source. An
        // address is a constant, so constinit holds whatever order the sources are initialised in.
        // The reply is named without ZModel::, so it cannot be a record.
        const std::string reply = message->options().GetExtension(ZModel::reply);
        out("    LAST_FIELD};\n"
            "constinit const MessageType $type$::Type =\n"
            "    TypeOf<$type$, MessageKind::$kind$, $name$Fields>(\"$name$\", $opcode$, $reply$);\n",
            {{"type", name},
             {"name", message->name()},
             {"opcode", std::to_string(message->options().GetExtension(ZModel::opcode))},
             {"kind", ZModel::Kind_Name(message->options().GetExtension(ZModel::kind))},
             {"reply", reply.empty() ? "nullptr" : "&" + reply + "::Type"}});
    }
}

void WriteIndex(GeneratorContext* context, const std::vector<const FileDescriptor*>& files)
{
    // Sorted by opcode, which sets the order of everything written below. Records need an opcode
    // too, since each message must end up in here.
    std::map<uint32_t, const Descriptor*> messages;
    std::set<std::string> names;
    std::string without;
    for (const FileDescriptor* file : files)
        for (const Descriptor* message : MessagesOf(*file))
        {
            names.insert(message->name());
            const uint32_t opcode = message->options().GetExtension(ZModel::opcode);
            // Opcodes run from 1 to 65535. Problems are collected over all files and reported
            // together instead of stopping at the first.
            if (opcode == 0 || opcode > UINT16_MAX)
                without += " " + message->name();
            else if (const auto [other, isFree] = messages.emplace(opcode, message); !isFree)
                without += " " + message->name() + " (shared with " + other->second->name() + ")";
        }
    if (!without.empty())
    {
        // Counts up from the lowest opcode in use to the first gap: 10, 11 and 13 give 12.
        uint32_t free = messages.begin()->first;
        while (messages.contains(free)) ++free;
        throw std::runtime_error("no opcode of its own:" + without + "; the next free one is " + std::to_string(free));
    }

    // Needs the names from all files, as a reply may be declared in another file than its request.
    // Without this check the generated header would include one that does not exist.
    for (const auto& [opcode, message] : messages)
        if (const std::string reply = message->options().GetExtension(ZModel::reply);
            !reply.empty() && !names.contains(reply))
            throw std::runtime_error(message->name() + " has no " + reply + "; without a reply it is an IMessage");

    Output out(context, "index.cpp");
    out("#include \"protocol/Dump.h\"\n");
    for (const auto& [opcode, message] : messages) out("#include \"protocol/$name$.h\"\n", {{"name", message->name()}});
    out("\nstatic constexpr const MessageType* kTypes[] = {\n");
    for (const auto& [opcode, message] : messages) out("    &$name$::Type,\n", {{"name", NameOf(*message)}});
    out("};\n\nstd::span<const MessageType* const> AllMessageTypes() { return kTypes; }\n");

    // The opcodes are distinct by now, as two equal cases in the switch would not compile.
    out("\nstd::string_view LogLineOf(const MessageType& type)\n{\n    switch (type.opcode)\n    {\n");
    // Messages without a log text get no case and fall through to the empty view. The text lands
    // in a raw string, so quotes and backslashes need no escapes, but it must not contain a
    // closing parenthesis followed by a quote.
    for (const auto& [opcode, message] : messages)
        if (const std::string log = message->options().GetExtension(ZModel::log); !log.empty())
            out("    case $opcode$: return R\"($log$)\";\n", {{"opcode", std::to_string(opcode)}, {"log", log}});
    out("    }\n    return {};\n}\n");
}

class Generator final : public google::protobuf::compiler::CodeGenerator
{
public:
    bool Generate(const FileDescriptor*, const std::string&, GeneratorContext*, std::string*) const override
    {
        return false; // GenerateAll does it
    }

    // Gets all requested files at once, which the index needs for finding shared opcodes and
    // missing replies.
    bool GenerateAll(const std::vector<const FileDescriptor*>& files, const std::string&, GeneratorContext* context,
                     std::string* error) const override
    {
        try
        {
            for (const FileDescriptor* file : files)
            {
                for (const Descriptor* message : MessagesOf(*file)) WriteHeader(context, *message);
                WriteTables(context, *file);
                // Prints the file with the kinds, replies and envelope fields that were added. It
                // goes in as a value because its text may contain a $.
                Output(context, file->name())("$text$", {{"text", file->DebugString()}});
            }
            WriteIndex(context, files);
        }
        catch (const std::exception& failure)
        {
            *error = failure.what();
        }
        // Success is read from the message alone, so *error has to be empty on entry.
        return error->empty();
    }

    // Without this protoc refuses files with `optional` fields in proto3. TypeOf gives such a
    // number a plain member, so 0 and absent are the same.
    uint64_t GetSupportedFeatures() const override { return FEATURE_PROTO3_OPTIONAL; }
};
} // namespace

// Reads protoc's request from stdin, completes the messages in it and only then lets GenerateCode
// build descriptors and call the Generator, which therefore sees the completed form.
int main()
{
    google::protobuf::compiler::CodeGeneratorRequest request;
    google::protobuf::compiler::CodeGeneratorResponse response;
    request.ParseFromIstream(&std::cin);
    std::vector<DescriptorProto*> messages;
    // Includes imported files, so replies are found there too. The messages of options.proto, the
    // envelopes among them, stay as they are. The pointers hold because no message is added to the
    // files afterwards.
    for (auto& file : *request.mutable_proto_file())
        if (file.name() != "options.proto")
            for (DescriptorProto& message : *file.mutable_message_type()) messages.push_back(&message);
    Replies replies;
    // Two passes, because a reply may come before its request or in another file; its kind is
    // known only once all requests are noted.
    for (DescriptorProto* message : messages) CompleteRequest(*message, replies);
    for (DescriptorProto* message : messages) Complete(*message, replies);
    std::string error;
    // Failures of the Generator travel to protoc inside the response, with exit code 0. The text
    // on stderr is for requests that GenerateCode itself could not handle.
    if (GenerateCode(request, Generator(), &response, &error) && response.SerializeToOstream(&std::cout)) return 0;
    std::cerr << error;
    return 1;
}
