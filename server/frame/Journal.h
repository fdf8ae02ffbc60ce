#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

namespace Server
{
/// Stands between the transactions and the records' files, which are written one after the other in the background. A
/// transaction is in a line here first, so that after a crash it has happened wholly or not at all.
class Journal
{
public:
    /// The new texts of files below the folder. Files and folders without one are deleted.
    using Changes = std::map<std::string, std::optional<std::string>>;

    /// Without a folder it keeps nothing.
    explicit Journal(std::filesystem::path folder);
    /// Waits until the files are written.
    ~Journal();
    Journal(const Journal&) = delete;

    /// Brings the files up to date after a crash: before any is read. Throws when that can't be done.
    void Open();
    /// What one transaction has changed.
    void Add(Changes changes);
    /// Takes everything that was added to the disk, in one go. False while the disk refuses it: then nobody may hear of
    /// it yet, and the next call tries again.
    bool Flush();

private:
    void Apply(const Changes& changes) const;
    void Append(std::string_view line);
    void Shorten();

    const std::filesystem::path folder, file;
    Changes added;
    std::set<std::string> named; // by the lines in the file
    std::string failure;         // while the disk refuses
    int target = -1;             // the file's number in the system
    int64_t size = 0, longest;   // bytes
};
} // namespace Server
