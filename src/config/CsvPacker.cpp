/*
 * Writes and reads packs that hold many tables as one string of bytes. Pack gathers files, turns
 * them into UTF-8 and hands them to Write; Unpack runs Read and then writes the files out. Write
 * stores contents as they are, so a caller who skips Pack must convert them with AsUtf8 himself.
 * ToFile and FromFile add and remove the extra byte of the kept file; Read and Unpack don't, so
 * FromFile has to come first.
 */
#include "config/CsvPacker.h"

#include "engine/files/Files.h"
#include "engine/files/Zip.h"

#include <iconv.h>
#include <stdexcept>

namespace CsvPacker
{
namespace
{
// The length must be given: the text begins with a zero byte, so without it the view would be
// empty and MatchHeader would accept everything.
constexpr std::string_view kHeader("\x00\xC0\xFF\xEFpcsv\0\0\0\0", 12);
constexpr size_t kAddedByte = 256;

// Moves through the pack from front to back. What it hands out are views into the pack's own
// bytes, valid only as long as those are.
class Reader
{
public:
    explicit Reader(std::string_view bytes) : bytes(bytes) {}

    std::string_view Take(size_t count)
    {
        // Checked by hand because substr would quietly return fewer bytes.
        if (count > bytes.size()) throw std::runtime_error("the table pack is cut off");
        const std::string_view taken = bytes.substr(0, count);
        bytes.remove_prefix(count);
        return taken;
    }
    uint32_t TakeNumber()
    {
        uint32_t number = 0;
        for (int shift = 0; const char byte : Take(4))
        {
            // Without the step through unsigned char, bytes from 0x80 up could be sign-extended
            // and spoil the higher bits. The bytes 2C 01 00 00 give 44 + 256 = 300.
            number |= uint32_t{static_cast<unsigned char>(byte)} << shift;
            shift += 8;
        }
        return number;
    }
    std::string_view Rest() const { return bytes; }

private:
    std::string_view bytes;
};

void AddNumber(std::string& bytes, uint32_t number)
{
    for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(number >> shift);
}

/// None when the text is no text of that encoding.
std::optional<std::string> Convert(std::string text, const char* encoding)
{
    // Twice the size is enough: 100 bytes of two-byte characters become 150, and UTF-8 keeps its
    // length.
    std::string converted(text.size() * 2, '\0'); // two bytes of GB2312 are three of UTF-8
    char *from = text.data(), *to = converted.data();
    size_t left = text.size(), room = converted.size();
    const iconv_t converter = iconv_open("UTF-8", encoding);
    // Fails on an invalid or cut-off character. It also moves `to` forward, from which the real
    // length is taken below.
    const bool isDone = iconv(converter, &from, &left, &to, &room) != static_cast<size_t>(-1);
    iconv_close(converter);
    converted.resize(to - converted.data());
    return isDone ? std::optional(converted) : std::nullopt;
}

} // namespace

std::string AsUtf8(const std::string& text)
{
    // UTF-8 has to be tried first, since many UTF-8 texts also pass as GB18030 and would come out
    // garbled. Plain ASCII is the same in both.
    for (const char* encoding : {"UTF-8", "GB18030"}) // GB2312 is a part of the latter
        if (const auto converted = Convert(text, encoding)) return *converted;
    throw std::runtime_error("a text is neither UTF-8 nor GB2312");
}

bool MatchHeader(std::string_view data) { return data.starts_with(kHeader); }

std::vector<CsvData> Read(std::string_view pack, const std::string& password)
{
    if (!MatchHeader(pack)) throw std::runtime_error("'srcStream' doesn't contain header");
    Reader reader(pack.substr(kHeader.size()));
    const uint32_t count = reader.TakeNumber();
    const bool isZipped = reader.Take(1)[0] != 0;

    std::vector<CsvData> files;
    if (isZipped)
    {
        for (Zip::Entry& entry : Zip::Read(reader.Rest(), password))
            files.push_back({std::move(entry.name), std::move(entry.content)});
        // The archive brings its own entries, so here the count serves only as a check; a plain
        // body needs it to know when to stop.
        if (files.size() != count)
            throw std::runtime_error("the table pack holds another number of files than it says");
        return files;
    }
    for (uint32_t i = 0; i < count; ++i)
    {
        // The inner call runs first and reads the length, the outer one then takes that many
        // bytes. Name and content are separate statements to keep their order.
        const std::string_view name = reader.Take(reader.TakeNumber());
        const std::string_view content = reader.Take(reader.TakeNumber());
        files.push_back({std::string(name), std::string(content)});
    }
    return files;
}

std::string Write(const std::vector<CsvData>& files, bool isCompressed, const std::string& password)
{
    std::string pack(kHeader);
    AddNumber(pack, files.size());
    pack += isCompressed ? '\1' : '\0';
    if (isCompressed)
    {
        std::vector<Zip::Entry> entries;
        for (const CsvData& file : files) entries.push_back({file.Path, file.Content});
        return pack + Zip::Write(entries, password);
    }
    for (const CsvData& file : files)
        for (const std::string* part : {&file.Path, &file.Content})
        {
            AddNumber(pack, part->size());
            pack += *part;
        }
    return pack;
}

std::string Pack(const std::filesystem::path& folder, const std::vector<std::string>& paths, bool isCompressed,
                 const std::string& password)
{
    std::vector<CsvData> files;
    for (const std::string& path : paths)
        if (const auto content = Files::Read(folder / path)) files.push_back({path, AsUtf8(*content)});
    return Write(files, isCompressed, password);
}

size_t Unpack(const std::filesystem::path& pack, const std::filesystem::path& folder, const std::string& password)
{
    // A pack that can't be read counts as empty, and Read then throws for want of a header.
    const std::vector<CsvData> files = Read(Files::Read(pack).value_or(""), password);
    // Every path is worked out before the first write, so one at which Files::Under throws leaves
    // the folder untouched.
    for (const CsvData& file : files) Files::Under(folder, file.Path); // all or none
    for (const CsvData& file : files) Files::Write(Files::Under(folder, file.Path), file.Content);
    return files.size();
}

std::string ToFile(std::string pack)
{
    // A pack of exactly 256 bytes gets the byte at its end, so a kept file has at least 257, which
    // FromFile demands. The header lies before that place, so MatchHeader accepts both forms and
    // can't tell them apart.
    if (pack.size() < kAddedByte) throw std::runtime_error("the table pack is too small to be kept");
    return pack.insert(kAddedByte, 1, '\0');
}

std::string FromFile(std::string file)
{
    if (file.size() <= kAddedByte) throw std::runtime_error("the file is too small for a table pack");
    return file.erase(kAddedByte, 1);
}
} // namespace CsvPacker
