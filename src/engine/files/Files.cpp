/*
 * Reads, writes and moves whole files. New bytes go into a second file, which is flushed and then
 * renamed over the old one. Background writes run through the one FileWriter behind Writer(), and
 * Read and IsMissing ask it before the disk, so queued content already counts. Write, MoveAside
 * and ReplaceFolder make it forget what it holds before they touch the disk, or older bytes would
 * land on top later.
 */
#include "engine/files/Files.h"

#include "engine/Failures.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Together.h"

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <fmt/format.h>
#include <stdexcept>
#include <sys/file.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>
#include <utility>

namespace Files
{
namespace
{
class Descriptor
{
public:
    explicit Descriptor(const std::filesystem::path& file) : number(open(file.c_str(), O_RDONLY | O_CLOEXEC)) {}
    ~Descriptor()
    {
        if (number >= 0) close(number);
    }
    Descriptor(const Descriptor&) = delete;

    const int number;
};

// Takes the reason from errno, so no other system call may come between the failed one and this.
[[noreturn]] void Fail(const std::filesystem::path& file)
{
    throw std::system_error(errno, std::generic_category(), file.string());
}

constexpr const char* damaged = ".damaged";
std::vector<std::filesystem::path> setAside;
} // namespace

FileWriter& Writer()
{
    static FileWriter writer(&WriteGroup);
    return writer;
}

void WriteNow(const std::filesystem::path& path, std::string_view bytes)
{
    NewFile file(path);
    file.Append(bytes);
    file.Finish();
}

std::optional<std::string> Read(const std::filesystem::path& file)
{
    if (const FileWriter::Bytes waiting = Writer().Waiting(file)) return *waiting;

    const Descriptor source(file);
    struct stat status;
    // Opening a folder for reading works too, so the kind is tested as well.
    if (source.number < 0 || fstat(source.number, &status) != 0 || !S_ISREG(status.st_mode)) return std::nullopt;

    std::string bytes(status.st_size, '\0');
    for (size_t at = 0; at < bytes.size();)
    {
        const ssize_t count = read(source.number, bytes.data() + at, bytes.size() - at);
        // The file became shorter after fstat: if 60 of 100 expected bytes came, the text is cut
        // to 60, which also ends the loop.
        if (count == 0) bytes.resize(at);
        if (count < 0 && errno != EINTR) return std::nullopt;
        if (count > 0) at += count;
    }
    return bytes;
}

bool IsMissing(const std::filesystem::path& file)
{
    std::error_code ignored;
    // A link is looked at itself, so one that leads nowhere still counts as there. An error such
    // as a forbidden folder gives another type than not_found.
    return !Writer().Waiting(file) &&
           std::filesystem::symlink_status(file, ignored).type() == std::filesystem::file_type::not_found;
}

std::filesystem::path MoveAside(const std::filesystem::path& file, const char* ending)
{
    std::filesystem::path aside = file;
    std::error_code ignored; // where nothing can be renamed, nothing will overwrite it either
    // The first candidate is the file itself, so one that isn't on the disk comes back under its
    // own name. With the ending .damaged, a.json becomes a.json.damaged1, or a.json.damaged2 when
    // that is taken.
    for (int number = 1; std::filesystem::exists(aside, ignored); ++number)
        aside = file.string() + ending + std::to_string(number);
    Forget(file);
    std::filesystem::rename(file, aside, ignored);
    return aside;
}

void SetAside(const std::filesystem::path& file, std::string_view reason)
{
    Failures::Report(fmt::format("{}: {}", file.string(), reason));
    setAside.push_back(MoveAside(file, damaged));
}

bool WasSetAside(const std::filesystem::path& file) { return !IsMissing(file.string() + damaged + "1"); }

std::vector<std::filesystem::path> TakeSetAside() { return std::exchange(setAside, {}); }

// `file` is declared before `aside` and so is ready for use here, while `path` has been moved
// from.
NewFile::NewFile(std::filesystem::path path) : file(std::move(path)), aside(file.string() + ".new"), isKept(false)
{
    Open(O_TRUNC);
}

NewFile::NewFile(std::filesystem::path path, std::filesystem::path part)
    : file(std::move(path)), aside(std::move(part)), isKept(true)
{
    Open(O_APPEND);
    size = std::filesystem::file_size(aside);
}

void NewFile::Open(int flags)
{
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    target = open(aside.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | flags, 0644);
    if (target < 0) Fail(aside);
}

NewFile::~NewFile()
{
    if (target < 0) return;
    close(target);
    if (!isKept) Discard(aside);
}

void NewFile::Append(std::string_view bytes)
{
    while (!bytes.empty())
    {
        const ssize_t written = write(target, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) Fail(aside);
        if (written <= 0) continue;
        bytes.remove_prefix(static_cast<size_t>(written));
        size += static_cast<uint64_t>(written);
    }
}

void NewFile::Clear()
{
    // Truncating leaves the position where it was; without lseek the next bytes of a file opened
    // with O_TRUNC would follow a gap of zeros.
    if (ftruncate(target, 0) != 0 || lseek(target, 0, SEEK_SET) != 0) Fail(aside);
    size = 0;
}

void NewFile::Finish()
{
    // Flushed first, or a crash could leave the final name on a file without its bytes. If a step
    // throws, `target` is still set, and the destructor closes it and discards `aside` unless it
    // is kept.
    if (fsync(target) != 0) Fail(aside);
    std::filesystem::rename(aside, file);
    close(std::exchange(target, -1));
}

void Write(const std::filesystem::path& file, std::string_view bytes)
{
    Writer().Forget(file);
    WriteNow(file, bytes);
}

void WriteLater(const std::filesystem::path& file, std::string bytes) { Writer().Add(file, std::move(bytes)); }
void Settle(const std::filesystem::path& folder) { Writer().Settle(folder); }
bool Holds(const std::filesystem::path& folder) { return Writer().Holds(folder); }
void Forget(const std::filesystem::path& folder) { Writer().Forget(folder); }

void Discard(const std::filesystem::path& leftOver)
{
    std::error_code ignored;
    std::filesystem::remove_all(leftOver, ignored);
}

bool Occupy(const std::filesystem::path& folder)
{
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    // The lock lasts as long as the descriptor, which the system closes however the program ends.
    // A second call for the same folder opens the file anew and gets false, even within one
    // program.
    const int file = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644); // stays open
    // Where nothing can be written nobody is in the way, and some file systems know no locks.
    return file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

void ReplaceFolder(const std::filesystem::path& folder, const std::filesystem::path& next)
{
    namespace fs = std::filesystem;
    Writer().Settle(folder); // it may have to stay
    // What failed again in Settle would otherwise be written into the new folder at the next try.
    Writer().Forget(folder);
    if (!fs::exists(folder)) return fs::rename(next, folder);
    std::error_code problem;
    if (renameat2(AT_FDCWD, next.c_str(), AT_FDCWD, folder.c_str(), RENAME_EXCHANGE) == 0)
    {
        // The names are exchanged, so `next` is the old folder now. An error while deleting it is
        // ignored, as the new one is already in place.
        fs::remove_all(next, problem);
        return;
    }
    // Not every file system exchanges two names at one stroke.
    const fs::path old = folder.string() + ".old";
    // A folder can't be renamed onto one that has files in it, so a leftover goes first.
    fs::remove_all(old);
    fs::rename(folder, old);
    fs::rename(next, folder, problem);
    if (problem) fs::rename(old, folder);
    if (problem) throw fs::filesystem_error("can't replace", folder, problem);
    fs::remove_all(old, problem);
}

std::string TakeFailure() { return Writer().TakeFailure(); }

std::filesystem::path Under(const std::filesystem::path& root, std::string_view name)
{
    const std::filesystem::path inside(name);
    const bool climbs = std::any_of(inside.begin(), inside.end(), [](const auto& part) { return part == ".."; });
    // An absolute name would replace `root` altogether in root / inside. Any part that is `..` is
    // refused, so a/../b throws although it ends inside, while a..b passes. The view is given its
    // length of 2, as it would otherwise end before the zero character.
    if (inside.empty() || inside.has_root_path() || climbs ||
        name.find_first_of(std::string_view("\\\0", 2)) != name.npos)
        throw std::invalid_argument(fmt::format("the name \"{}\" leaves its folder", name));
    return root / inside;
}
} // namespace Files
