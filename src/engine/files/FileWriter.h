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

/// Writes whole files one after the other on a thread of its own. Files uses it for WriteLater.
///
/// Only the last content given for a file counts. What can't be written is kept, and tried again at the next addition
/// and at the next wait.
class FileWriter
{
public:
    using Path = std::filesystem::path;
    using Write = std::function<void(const Path& file, std::string_view bytes)>;
    using Bytes = std::shared_ptr<const std::string>;

    explicit FileWriter(Write write) : write(std::move(write)) {}
    /// Writes what waits.
    ~FileWriter();

    void Add(const Path& file, std::string bytes);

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
    using Waits = OrderedMap<std::string, Bytes>; // by absolute path

    void Run();
    void TryAgain();

    const Write write;
    mutable std::mutex lock;
    std::condition_variable changed;
    Waits waiting, failed;
    std::string current; // being written; still among the waiting
    std::string failure;
    bool ends = false;
    std::thread thread; // begins with the first addition
};
