/*
 * Changes gather in memory under their files' names, and a flush puts them all on the disk as one
 * JSON line before it passes them on to the files themselves. After a crash the lines can be
 * carried out again in their order, which does no harm where a file was already written, as a line
 * holds whole texts. Open has to come before the first Flush, since a new journal writes from
 * offset 0, over the lines that were left. Once the files have caught up, the journal is emptied,
 * or cut down to what still waits.
 */
#include "server/frame/Journal.h"

#include "engine/Failures.h"
#include "engine/files/Files.h"
#include "engine/Guarded.h"

#include <fcntl.h>
#include <nlohmann/json.hpp>
#include <sstream>
#include <system_error>
#include <unistd.h>
#include <utility>

namespace Server
{
namespace
{
using Json = nlohmann::json;

constexpr int64_t longEnough = 4 << 20; // bytes

std::string LineOf(const Journal::Changes& changes)
{
    Json line = Json::object();
    // Null stands for a deletion, so an empty text remains a text.
    for (const auto& [name, text] : changes) line[name] = text ? Json(*text) : Json();
    // Line breaks within a text are escaped, so the only real one ends the line. Without the
    // replacing, dump would throw on bad UTF-8.
    return line.dump(-1, ' ', false, Json::error_handler_t::replace) + '\n';
}

/// None when the line was still being written as the server ended.
std::optional<Journal::Changes> ChangesOf(const std::string& line)
{
    const Json read = Json::parse(line, nullptr, /*allow_exceptions=*/false);
    if (!read.is_object()) return std::nullopt;
    Journal::Changes changes;
    for (const auto& [name, text] : read.items())
        changes[name] = text.is_null() ? std::nullopt : std::optional(text.get<std::string>());
    return changes;
}

[[noreturn]] void Fail(const std::filesystem::path& file)
{
    throw std::system_error(errno, std::generic_category(), file.string());
}
} // namespace

Journal::Journal(std::filesystem::path where) : folder(std::move(where)), file(folder / "journal"), longest(longEnough)
{
}

Journal::~Journal()
{
    const bool isKept = Flush();
    if (target < 0) return;
    Files::Settle(folder);
    // With changes unflushed or files unwritten, the journal stays for Open at the next start.
    if (isKept && !Files::Holds(folder)) Files::Discard(file);
    close(target);
}

void Journal::Open()
{
    if (folder.empty() || Files::IsMissing(file)) return;
    const std::optional<std::string> lines = Files::Read(file);
    if (!lines) throw std::runtime_error(file.string() + " can't be read");
    std::istringstream stream(*lines);
    for (std::string line; std::getline(stream, line);)
    {
        const auto changes = ChangesOf(line);
        if (!changes) break;
        Apply(*changes);
        for (const auto& [name, text] : *changes)
            if (text) named.insert(name);
    }
    Files::Settle(folder);
    // One lord's files may be out of reach, which keeps nobody else waiting: what they lack stays here.
    Files::Holds(folder) ? Shorten() : Files::Discard(file);
}

void Journal::Add(Changes changes)
{
    if (folder.empty()) return;
    for (auto& [name, text] : changes)
    {
        // What was to be written below a deleted folder must go: Apply comes to the folder first
        // and would write it again afterwards.
        if (!text) std::erase_if(added, [&](const auto& other) { return other.first.starts_with(name + '/'); });
        added.insert_or_assign(name, std::move(text));
    }
}

bool Journal::Flush()
{
    if (added.empty())
    {
        if (size > 0 && !Files::Holds(folder) && ftruncate(target, 0) == 0)
        {
            size = 0;
            named.clear();
        }
        return true;
    }
    try
    {
        Append(LineOf(added));
        failure.clear();
    }
    catch (const std::exception& problem)
    {
        // Reported once per cause: a retry that fails with the same text stays silent until a
        // success has cleared it.
        if (std::exchange(failure, problem.what()) != problem.what())
            Failures::Report(fmt::format("nobody is answered, as the server can't write: {}", failure));
        return false;
    }
    Apply(added);
    for (const auto& [name, text] : std::exchange(added, {}))
        if (text) named.insert(name);
    if (size > longest) Guarded("server", [this] { Shorten(); });
    return true;
}

/// What is deleted comes before what is written below it.
void Journal::Apply(const Changes& changes) const
{
    for (const auto& [name, text] : changes)
    {
        const std::filesystem::path path = Files::Under(folder, name);
        if (text)
            Files::WriteLater(path, *text);
        else
        {
            Files::Forget(path);
            Files::Discard(path);
        }
    }
}

void Journal::Append(std::string_view line)
{
    if (target < 0)
    {
        std::filesystem::create_directories(folder);
        target = open(file.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0644);
    }
    if (target < 0) Fail(file);
    for (size_t at = 0; at < line.size();)
    {
        // `size` grows only after the sync, so a retry starts at the same offset and writes over
        // the half-written line.
        const ssize_t count = pwrite(target, line.data() + at, line.size() - at, size + static_cast<int64_t>(at));
        if (count < 0 && errno != EINTR) Fail(file);
        if (count > 0) at += static_cast<size_t>(count);
    }
    if (fdatasync(target) != 0) Fail(file);
    size += static_cast<int64_t>(line.size());
}

/// Most of the files are written by now: only the changes to the others are still needed.
void Journal::Shorten()
{
    Changes waiting;
    for (const std::string& name : named)
        if (Files::Holds(folder / name)) waiting[name] = Files::Read(folder / name).value();
    const std::string line = LineOf(waiting);
    Files::Write(file, line);
    close(std::exchange(target, open(file.c_str(), O_WRONLY | O_CLOEXEC))); // the old number is the old file's
    size = static_cast<int64_t>(line.size());
    // With 3 MiB still waiting, the next shortening comes beyond 6 MiB, with 1 MiB beyond 4.
    // Without the doubling, a long rest could be rewritten at every flush.
    longest = std::max(longEnough, 2 * size);
    std::erase_if(named, [&](const std::string& name) { return !waiting.contains(name); });
}
} // namespace Server
