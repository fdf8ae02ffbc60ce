#pragma once

#include "engine/OrderedMap.h"

#include <condition_variable>
#include <filesystem>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

/// Writes whole files one after the other on a thread of its own. Files uses it for WriteLater.
///
/// Only the last content given for a file counts. What can't be written is kept, and tried again at the next addition
/// and at the next wait.
class FileWriter
{
public:
    using Path = std::filesystem::path;
    using Bytes = std::shared_ptr<const std::string>;
    using Contents = std::vector<std::pair<Path, Bytes>>;
    /// All of them or, when it throws, none. Without a `group` it is one file.
    using Write = std::function<void(const Path& group, const Contents& files)>;

    explicit FileWriter(Write write) : write(std::move(write)) {}
    /// Writes what waits.
    ~FileWriter();

    void Add(const Path& file, std::string bytes);

    /// What is added below that folder from here to Release is its group, with what still waits of earlier ones. A
    /// group is written together.
    void Hold(const Path& group);
    void Release();

    /// The content that waits for the file, if any.
    Bytes Waiting(const Path& file) const;

    /// Whether anything at or below `folder` isn't written yet.
    bool Holds(const Path& folder) const;

    /// Waits until every file at or below `folder` was written or failed once more.
    void Settle(const Path& folder);

    /// From now on nothing that waited for files at or below `folder` is written.
    void Forget(const Path& folder);

    /// What went wrong since the last call; mostly empty.
    std::string TakeFailure();

private:
    struct Content
    {
        Bytes bytes;
        std::string group;
    };
    using Waits = OrderedMap<std::string, Content>; // by absolute path

    void Run();
    void TryAgain();
    /// What belongs together goes before single files, or a payment would wait for all pictures that are being
    /// downloaded.
    Waits::iterator First();
    /// The file with its group: also what failed of that.
    Contents GroupOf(const std::string& file, const Content& content);

    const Write write;
    mutable std::mutex lock;
    std::condition_variable changed;
    Waits waiting, failed;
    Contents current; // being written; still among the waiting
    std::string held; // the group that grows; nothing is begun meanwhile
    int holds = 0;
    std::string failure;
    bool ends = false;
    std::thread thread; // begins with the first addition
};

namespace Files
{
/// The one behind WriteLater.
FileWriter& Writer();
/// The same as Write, for the writer itself.
void WriteNow(const std::filesystem::path& file, std::string_view bytes);
} // namespace Files
