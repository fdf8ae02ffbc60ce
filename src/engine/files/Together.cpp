#include "engine/files/Together.h"

#include "engine/files/Files.h"

#include <sstream>

// First all files are written beside the old ones, then the list of their names. From then on they count: one after the
// other takes its place, if need be at the next start.

namespace Files
{
namespace
{
std::filesystem::path NextOf(const std::filesystem::path& file) { return file.string() + ".next"; }
std::filesystem::path ListOf(const std::filesystem::path& group) { return group / "unfinished"; }
} // namespace

void FinishTogether(const std::filesystem::path& folder)
{
    const std::optional<std::string> names = Read(ListOf(folder));
    if (!names) return;
    std::istringstream lines(*names);
    for (std::string name; std::getline(lines, name);)
        if (const std::filesystem::path file = Under(folder, name); std::filesystem::exists(NextOf(file)))
            std::filesystem::rename(NextOf(file), file);
    std::filesystem::remove(ListOf(folder));
}

void WriteGroup(const std::filesystem::path& group, const FileWriter::Contents& files)
{
    if (files.size() == 1) return WriteNow(files[0].first, *files[0].second);
    FinishTogether(group); // the last time may have failed on the way
    std::string names;
    try
    {
        for (const auto& [file, bytes] : files)
        {
            WriteNow(NextOf(file), *bytes);
            names += file.lexically_relative(group).string() + '\n';
        }
        WriteNow(ListOf(group), names);
    }
    catch (const std::exception&)
    {
        for (const auto& [file, bytes] : files) Discard(NextOf(file)); // a full disk needs the room
        throw;
    }
    FinishTogether(group);
}
} // namespace Files
