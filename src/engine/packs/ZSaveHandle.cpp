/*
 * Turns save files into named packs and back. The constructor walks the bytes with Take and
 * TakeText, which shorten the view they are given, until nothing is left; the first byte also
 * decides whether Pack and Unpack work with bytes or text. Objects stay packed in `packs` until
 * Unpack asks for one. Bytes lists them behind two leading bytes, and Save adds a checksum, which
 * the constructor compares when the file is read again.
 */
#include "engine/packs/ZSaveHandle.h"

#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/packs/EncryptBytes.h"
#include "engine/packs/StringSerialize.h"

#include <cstring>
#include <stdexcept>
#include <zlib.h>

namespace
{
std::string_view Take(std::string_view& file, size_t size)
{
    if (size > file.size()) throw std::out_of_range("the save file is cut off or damaged");
    const std::string_view taken = file.substr(0, size);
    file.remove_prefix(size);
    return taken;
}

std::string TakeText(std::string_view& file)
{
    uint32_t size; // a negative one is too large
    std::memcpy(&size, Take(file, sizeof size).data(), sizeof size);
    return std::string(Take(file, size));
}

void AppendText(std::string& file, std::string_view text)
{
    const auto size = static_cast<uint32_t>(text.size());
    file.append(reinterpret_cast<const char*>(&size), sizeof size).append(text);
}

constexpr char plain = 0, scrambled = 1, sealed = 2;
constexpr std::string_view sealName = "crc";

std::string SealOf(std::string_view file)
{
    const auto checksum = static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(file.data()), file.size()));
    return {reinterpret_cast<const char*>(&checksum), sizeof checksum};
}
} // namespace

ZSaveHandle::ZSaveHandle(std::string_view file)
{
    const std::string_view whole = file;
    isBinary = Take(file, 1)[0] == 1;
    const char form = Take(file, 1)[0];
    while (!file.empty())
    {
        // Ends right before this entry's name, so a seal is checked against exactly the bytes that
        // Save summed up.
        const std::string_view before = whole.substr(0, whole.size() - file.size());
        const std::string key = TakeText(file);
        std::string pack = TakeText(file);
        // Names stand unscrambled. Bytes and Save write no scrambled packs, so such a file loses
        // this form when it is saved again.
        if (form == scrambled) EncryptBytes(pack, 0);
        if (key == sealName)
            isSealed = form == sealed && pack == SealOf(before);
        else
            packs.insert_or_assign(key, std::move(pack));
    }
    // A file that ends between two entries reads without an error, so only the promised but absent
    // seal shows the cut.
    if (form == sealed && !isSealed) throw std::runtime_error("the save file doesn't fit its seal");
}

ZSaveHandle ZSaveHandle::OfTexts()
{
    ZSaveHandle file;
    file.isBinary = false;
    return file;
}

std::optional<ZSaveHandle> ZSaveHandle::Open(const std::filesystem::path& path)
{
    const std::optional<std::string> bytes = Files::Read(path);
    if (!bytes) return std::nullopt;
    return ZSaveHandle(*bytes);
}

std::string ZSaveHandle::Bytes() const
{
    // Two leading bytes, and two lengths of 4 bytes for each entry: one pack of 10 bytes under a
    // name of 4 makes 2 + 8 + 4 + 10 = 24.
    size_t size = 2;
    for (const auto& [key, pack] : packs) size += 8 + key.size() + pack.size();
    std::string file;
    file.reserve(size);
    file += isBinary ? '\1' : '\0';
    file += plain;
    for (const auto& [key, pack] : packs)
    {
        AppendText(file, key);
        AppendText(file, pack);
    }
    return file;
}

void ZSaveHandle::Save(const std::filesystem::path& path) const
{
    Log::Info("<color=red>---------------------保存文本-----------------------</color>");
    std::string file = Bytes();
    file[1] = sealed;
    // The form byte is set before this and the seal's name added after it, since the reader's sum
    // covers the one and not the other.
    const std::string seal = SealOf(file);
    AppendText(file, sealName);
    AppendText(file, seal);
    Files::WriteLater(path, std::move(file));
}

bool ZSaveHandle::Unpack(std::string_view key, void* object, const TypeInfo& type) const
{
    const auto pack = packs.find(std::string(key));
    if (pack == packs.end()) return false;
    if (!isBinary)
        StringSerialize::Read(StringSerialize::WithoutSpaces(pack->second), object, type);
    else
        try
        {
            BytesSerialize::Unpack(pack->second, object, type);
        }
        catch (const BytesSerialize::NewerData& failure)
        {
            if (isSealed) throw;
            throw std::runtime_error(failure.what());
        }
    return true;
}

void ZSaveHandle::Pack(std::string_view key, const void* object, const TypeInfo& type, size_t limit)
{
    packs.insert_or_assign(std::string(key),
                           isBinary ? BytesSerialize::Pack(object, type, limit) : StringSerialize::Write(object, type));
}

void ZSaveHandle::Blank(std::string_view key)
{
    // `clear` may keep the memory; the swap hands it to a temporary, which frees it at once.
    if (const auto pack = packs.find(std::string(key)); pack != packs.end()) std::string().swap(pack->second);
}
