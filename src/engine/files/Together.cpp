#include "engine/files/Together.h"

#include "engine/files/Files.h"

#include <sstream>

// First all files are written beside the old ones, then a mark that names them. From then on they count: one after the
// other takes its place, if need be at the next start.

namespace Files
{
namespace
{
constexpr const char* next = ".next";
std::filesystem::path NextOf(const std::filesystem::path& file) { return file.string() + next; }
std::filesystem::path MarkOf(const std::filesystem::path& group) { return group / "unfinished"; }

/// Older versions' marks are empty: all that is there counts. Other devices' folders are theirs.
std::string NamesIn(const std::filesystem::path& group)
{
    std::string names;
    auto entry = std::filesystem::recursive_directory_iterator(group);
    for (; entry != std::filesystem::recursive_directory_iterator(); ++entry)
        if (entry->path() == group / "devices")
            entry.disable_recursion_pending();
        else if (std::filesystem::path file = entry->path(); file.extension() == next)
            names += file.replace_extension().lexically_relative(group).string() + "\n";
    return names;
}
} // namespace

void FinishTogether(const std::filesystem::path& folder)
{
    if (!std::filesystem::exists(MarkOf(folder))) return;
    const std::string mark = Read(MarkOf(folder)).value();
    std::istringstream names(mark.empty() ? NamesIn(folder) : mark);
    for (std::string name; std::getline(names, name);)
        if (const auto file = folder / name; std::filesystem::exists(NextOf(file)))
            std::filesystem::rename(NextOf(file), file);
    std::filesystem::remove(MarkOf(folder));
}

void WriteGroup(const std::filesystem::path& group, const FileWriter::Contents& files)
{
    if (!group.empty()) FinishTogether(group); // the last time failed on the way
    if (files.size() == 1) return WriteNow(files[0].first, *files[0].second);
    std::string names;
    for (const auto& [file, bytes] : files) names += file.lexically_relative(group).string() + "\n";
    try
    {
        for (const auto& [file, bytes] : files) WriteNow(NextOf(file), *bytes);
        WriteNow(MarkOf(group), names);
    }
    catch (const std::exception&)
    {
        for (const auto& [file, bytes] : files) Discard(NextOf(file)); // a full disk needs the room
        throw;
    }
    FinishTogether(group);
}
} // namespace Files
