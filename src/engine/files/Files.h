#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Whole files.
namespace Files
{
/// None when there is no such file or it can't be read. Content that WriteLater still holds counts as the file's.
std::optional<std::string> Read(const std::filesystem::path& file);

/// Whether it is certain that there is no such file. One that can't be looked at may be there.
bool IsMissing(const std::filesystem::path& file);

/// Moves a file out of the way of whatever is written next, and gives its new name.
std::filesystem::path MoveAside(const std::filesystem::path& file, const char* ending);
/// The same for a damaged one, of which the player will be told. For the main thread.
void SetAside(const std::filesystem::path& file, std::string_view reason);
/// Whether that has ever happened to it.
bool WasSetAside(const std::filesystem::path& file);
/// Where those lie that were set aside since the last call.
std::vector<std::filesystem::path> TakeSetAside();

/// Writes aside, flushes and renames, so that the file always holds the old bytes or the new ones.
/// Makes missing folders. Throws when it fails; nothing has changed then.
void Write(const std::filesystem::path& file, std::string_view bytes);

/// The same piece by piece. Until Finish the old file stands; without it nothing has changed.
class NewFile
{
public:
    explicit NewFile(std::filesystem::path file);
    /// Goes on with what `part` holds, and leaves it there when it isn't finished.
    NewFile(std::filesystem::path file, std::filesystem::path part);
    ~NewFile();
    NewFile(const NewFile&) = delete;

    void Append(std::string_view bytes);
    void Clear();
    uint64_t Size() const { return size; }
    void Finish();

private:
    void Open(int flags);

    const std::filesystem::path file, aside;
    const bool isKept;
    uint64_t size = 0;
    int target = -1; // its number in the system while it is open
};

/// The same as Write in the background, one file after the other. What fails is kept and tried again with the next
/// file.
void WriteLater(const std::filesystem::path& file, std::string bytes);

/// Waits until what WriteLater holds for this file or folder is written, or has failed once more. Needed before a
/// folder is copied or zipped, and before the program ends.
void Settle(const std::filesystem::path& folder);

/// Whether WriteLater still holds anything for this file or folder, or has failed to write it.
bool Holds(const std::filesystem::path& folder);

/// Makes WriteLater drop what it holds for this file or folder. Needed before a folder is removed or replaced.
void Forget(const std::filesystem::path& folder);

/// Deletes a file or folder that is left over, as far as it can. Never throws, so it may tidy up after a failure.
void Discard(const std::filesystem::path& leftOver);

/// Keeps other programs out of a folder for as long as this one runs, however it ends. False when another one has it.
bool Occupy(const std::filesystem::path& folder);

/// Puts the folder `next` in the place of another one, which is deleted with all that still waits for it. When it fails
/// the old one stands.
void ReplaceFolder(const std::filesystem::path& folder, const std::filesystem::path& next);

/// Why WriteLater failed since the last call; mostly empty.
std::string TakeFailure();

/// Where a name that came from outside (an archive, a server) lies under `root`. Throws when it would lie elsewhere.
std::filesystem::path Under(const std::filesystem::path& root, std::string_view name);
} // namespace Files
