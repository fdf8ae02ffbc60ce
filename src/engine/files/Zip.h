#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct zip;

/// Zip archives. With a password, entries are enciphered in the traditional way of the format. Whatever is damaged, and
/// a wrong password, throws.
namespace Zip
{
struct Entry
{
    std::string name; // UTF-8, with "/" between folders
    std::string content;
};

std::vector<Entry> Read(std::string_view archive, const std::string& password = {});

/// `isStored` leaves the entries as they are: quicker where they are compressed already.
std::string Write(const std::vector<Entry>& entries, const std::string& password = {}, bool isStored = false);

/// An archive that is too large to be held whole.
class Reader
{
public:
    Reader(const std::filesystem::path& file, const std::string& password);
    /// The bytes must outlive the reader.
    Reader(std::string_view bytes, const std::string& password);

    size_t Count() const;
    std::string Name(size_t i) const;
    uint64_t PackedSize(size_t i) const;
    /// Hands over an entry's content piece by piece.
    void Read(size_t i, const std::function<void(std::string_view piece)>& take) const;

private:
    std::unique_ptr<zip, void (*)(zip*)> archive;
};
} // namespace Zip
