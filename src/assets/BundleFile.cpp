/*
 * Packs named contents into one file and reads them back singly. The index holds sizes but no
 * offsets: the constructor adds the sizes up, so contents must follow in the order of the index.
 * The file stays open, and each read moves the position of that one stream.
 */
#include "assets/BundleFile.h"

#include "engine/packs/BytesSerialize.h"

#include <stdexcept>

namespace
{
struct Listed
{
    std::string name;
    int64_t size = 0;

    MEMBERS(name, size)
};
using Index = std::vector<Listed>;
} // namespace

std::string BundleFile::Pack(const std::vector<Content>& files)
{
    Index index;
    for (const Content& file : files) index.push_back({file.name, static_cast<int64_t>(file.bytes.size())});
    const std::string head = BytesSerialize::Serialize(index);
    const auto size = static_cast<uint32_t>(head.size());
    std::string bundle(reinterpret_cast<const char*>(&size), sizeof size);
    bundle += head;
    for (const Content& each : files) bundle += each.bytes;
    return bundle;
}

BundleFile::BundleFile(const std::filesystem::path& path) : file(path, std::ios::binary)
{
    const auto size = static_cast<int64_t>(std::filesystem::file_size(path));
    uint32_t headSize = 0;
    file.read(reinterpret_cast<char*>(&headSize), sizeof headSize);
    int64_t at = static_cast<int64_t>(sizeof headSize) + headSize;
    // Checked before the head is allocated, so a wrong size can't ask for more than the file
    // holds. With an index of 100 bytes the contents begin at 104.
    if (!file || at > size) throw std::runtime_error(path.string() + " is cut short");

    std::string head(headSize, '\0');
    file.read(head.data(), headSize);
    for (Listed& each : BytesSerialize::Deserialize<Index>(head))
    {
        // Comparing with what is left, instead of adding first, can't overflow, because the
        // position never passes the file's size.
        if (each.size < 0 || each.size > size - at) throw std::runtime_error(path.string() + " is damaged");
        places[std::move(each.name)] = {at, each.size};
        at += each.size;
    }
    // Bytes left over mean that the index doesn't describe this file.
    if (at != size) throw std::runtime_error(path.string() + " is damaged");
}

std::optional<std::string> BundleFile::Read(std::string_view name)
{
    const auto place = places.find(name);
    if (place == places.end()) return std::nullopt;
    std::string bytes(static_cast<size_t>(place->second.size), '\0');
    // A read that failed leaves its error flags set, and with them the next seek and read would do
    // nothing.
    file.clear();
    file.seekg(place->second.at);
    file.read(bytes.data(), place->second.size);
    if (!file) return std::nullopt;
    return bytes;
}
