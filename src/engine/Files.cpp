/*
 * Reads and writes whole files through the system's calls. One shared FileWriter holds the writes
 * put off by WriteLater; Read asks it before the disk, and Write makes it forget the file first.
 */
#include "engine/Files.h"

#include "engine/FileWriter.h"

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <fmt/format.h>
#include <stdexcept>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>

namespace Files
{
namespace
{
class Descriptor
{
public:
    Descriptor(const std::filesystem::path& file, int flags) : number(open(file.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~Descriptor()
    {
        if (number >= 0) close(number);
    }
    Descriptor(const Descriptor&) = delete;

    const int number;
};

// Reads errno, so it must follow the failed call directly.
[[noreturn]] void Fail(const std::filesystem::path& file)
{
    throw std::system_error(errno, std::generic_category(), file.string());
}

void WriteAll(const std::filesystem::path& file, std::string_view bytes)
{
    const Descriptor target(file, O_WRONLY | O_CREAT | O_TRUNC);
    if (target.number < 0) Fail(file);
    // The system may take only a part of the bytes, or none when a signal interrupts it; the rest
    // is tried again.
    while (!bytes.empty())
    {
        const ssize_t written = write(target.number, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) Fail(file);
        if (written > 0) bytes.remove_prefix(written);
    }
    // The bytes must be on the disk before the rename, or a crash could leave the final name on an
    // incomplete file.
    if (fsync(target.number) != 0) Fail(file);
}

void WriteNow(const std::filesystem::path& file, std::string_view bytes)
{
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    // In the same folder, since a rename can't cross file systems.
    std::filesystem::path aside = file;
    aside += ".new";
    try
    {
        WriteAll(aside, bytes);
        std::filesystem::rename(aside, file);
    }
    catch (...)
    {
        std::error_code ignored;
        std::filesystem::remove(aside, ignored);
        throw;
    }
}

FileWriter& Writer()
{
    static FileWriter writer(&WriteNow);
    return writer;
}
} // namespace

std::optional<std::string> Read(const std::filesystem::path& file)
{
    if (const FileWriter::Bytes waiting = Writer().Waiting(file)) return *waiting;

    const Descriptor source(file, O_RDONLY);
    struct stat status;
    // A folder can be opened for reading too, so the kind is checked.
    if (source.number < 0 || fstat(source.number, &status) != 0 || !S_ISREG(status.st_mode)) return std::nullopt;

    std::string bytes(status.st_size, '\0');
    for (size_t at = 0; at < bytes.size();)
    {
        const ssize_t count = read(source.number, bytes.data() + at, bytes.size() - at);
        // The file became shorter meanwhile. Cutting the text here also ends the loop: with 60 of
        // 100 bytes read, 60 are returned.
        if (count == 0) bytes.resize(at);
        if (count < 0 && errno != EINTR) return std::nullopt;
        if (count > 0) at += count;
    }
    return bytes;
}

void Write(const std::filesystem::path& file, std::string_view bytes)
{
    // Otherwise older bytes still waiting could later replace these.
    Writer().Forget(file);
    WriteNow(file, bytes);
}

void WriteLater(const std::filesystem::path& file, std::string bytes) { Writer().Add(file, std::move(bytes)); }
void Settle(const std::filesystem::path& folder) { Writer().Settle(folder); }
void Forget(const std::filesystem::path& folder) { Writer().Forget(folder); }
std::string TakeFailure() { return Writer().TakeFailure(); }

std::filesystem::path Under(const std::filesystem::path& root, std::string_view name)
{
    const std::filesystem::path inside(name);
    const bool climbs = std::any_of(inside.begin(), inside.end(), [](const auto& part) { return part == ".."; });
    // Judged by the text alone: even "a/../b" is refused. The length 2 is needed because a plain
    // literal would end at its zero character.
    if (inside.empty() || inside.has_root_path() || climbs ||
        name.find_first_of(std::string_view("\\\0", 2)) != name.npos)
        throw std::invalid_argument(fmt::format("the name \"{}\" leaves its folder", name));
    return root / inside;
}
} // namespace Files
