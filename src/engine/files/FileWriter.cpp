/*
 * Keeps the newest bytes of each file in `waiting` until one thread has written them, with one
 * lock over everything but the write itself. Add fills the queue and starts the thread. Run takes
 * a file or a whole group, leaves it in `waiting` during the write, and then drops it, queues it
 * anew or moves it to `failed`, from where TryAgain brings it back. `changed` wakes Run as well as
 * those who wait in Settle and Forget.
 */
#include "engine/files/FileWriter.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace
{
std::string Key(const FileWriter::Path& path)
{
    std::string key = std::filesystem::absolute(path).lexically_normal().string();
    if (key.ends_with('/')) key.pop_back();
    return key;
}

// The character after the folder's name decides: /a/b/c and /a/b itself are below /a/b, but /a/bc
// isn't. The root, which Key turns into an empty string, has every absolute path below it.
bool IsBelow(const std::string& file, const std::string& folder)
{
    return file.starts_with(folder) && (file.size() == folder.size() || file[folder.size()] == '/');
}
} // namespace

FileWriter::~FileWriter()
{
    {
        const std::lock_guard guard(lock);
        // Failed files get one last turn. Once `ends` is set, Run works through `waiting`, even
        // during a Hold, and then returns.
        TryAgain();
        ends = true;
    }
    changed.notify_all();
    if (thread.joinable()) thread.join();
    if (!failed.empty()) std::fprintf(stderr, "%zu files could not be written: %s\n", failed.size(), failure.c_str());
}

void FileWriter::Add(const Path& file, std::string bytes)
{
    const std::lock_guard guard(lock);
    const std::string key = Key(file);
    // Before the entry is looked up, so that a file that failed with its group comes back with
    // that group, and only its bytes are replaced.
    TryAgain();
    Content& content = waiting[key];
    content.bytes = std::make_shared<const std::string>(std::move(bytes));
    if (!held.empty() && IsBelow(key, held)) content.group = held;
    if (!thread.joinable()) thread = std::thread(&FileWriter::Run, this);
    changed.notify_all();
}

void FileWriter::Hold(const Path& group)
{
    const std::lock_guard guard(lock);
    held = Key(group);
    ++holds;
}

void FileWriter::Release()
{
    const std::lock_guard guard(lock);
    // Holds may nest, but the latest group counts until the last Release: after Hold(a), Hold(b)
    // and one Release it is still b.
    if (--holds == 0) held.clear();
    changed.notify_all();
}

FileWriter::Bytes FileWriter::Waiting(const Path& file) const
{
    const std::lock_guard guard(lock);
    if (waiting.empty() && failed.empty()) return nullptr;
    const std::string key = Key(file);
    if (const auto found = waiting.find(key); found != waiting.end()) return found->second.bytes;
    const auto found = failed.find(key);
    return found == failed.end() ? nullptr : found->second.bytes;
}

bool FileWriter::Holds(const Path& folder) const
{
    const std::lock_guard guard(lock);
    if (waiting.empty() && failed.empty()) return false;
    const std::string key = Key(folder);
    if (waiting.contains(key) || failed.contains(key)) return true;
    const auto isBelow = [&](const auto& content) { return IsBelow(content.first, key); };
    return std::ranges::any_of(waiting, isBelow) || std::ranges::any_of(failed, isBelow);
}

void FileWriter::Settle(const Path& folder)
{
    std::unique_lock guard(lock);
    TryAgain();
    changed.notify_all();
    const std::string key = Key(folder);
    // A file leaves `waiting` when it is written or has failed. During a Hold nothing new is
    // begun, so whoever has to call Release must not wait here for files that are still queued.
    changed.wait(guard,
                 [&]
                 {
                     for (const auto& [file, bytes] : waiting)
                         if (IsBelow(file, key)) return false;
                     return true;
                 });
}

void FileWriter::Forget(const Path& folder)
{
    std::unique_lock guard(lock);
    const std::string key = Key(folder);
    const auto isBelow = [&](const auto& file) { return IsBelow(file.first, key); };
    // A write that is under way can't be called back and would put its file in place after this
    // returned, so its end is awaited.
    changed.wait(guard, [&] { return std::ranges::none_of(current, isBelow); });
    for (Waits* waits : {&waiting, &failed})
        for (const auto& [file, bytes] : *waits)
            if (IsBelow(file, key)) waits->erase(std::string(file));
}

std::string FileWriter::TakeFailure()
{
    const std::lock_guard guard(lock);
    return std::exchange(failure, {});
}

void FileWriter::TryAgain()
{
    for (const auto& [file, content] : failed) waiting.try_emplace(file, content);
    failed.clear();
}

FileWriter::Waits::iterator FileWriter::First()
{
    const auto inGroup = std::ranges::find_if(waiting, [](const auto& file) { return !file.second.group.empty(); });
    return inGroup == waiting.end() ? waiting.begin() : inGroup;
}

FileWriter::Contents FileWriter::GroupOf(const std::string& first, const Content& content)
{
    if (content.group.empty()) return {{first, content.bytes}};
    // Goes over a copy, because the loop erases from `failed`. A file that also waits keeps its
    // newer bytes, as try_emplace leaves an existing entry alone.
    for (const auto& [file, other] : Waits(failed))
        if (other.group == content.group)
        {
            waiting.try_emplace(file, other);
            failed.erase(file);
        }
    Contents group;
    for (const auto& [file, other] : waiting)
        if (other.group == content.group) group.emplace_back(file, other.bytes);
    return group;
}

void FileWriter::Run()
{
    std::unique_lock guard(lock);
    while (true)
    {
        changed.wait(guard, [&] { return ends || (!waiting.empty() && held.empty()); });
        if (waiting.empty()) return;

        const auto [first, content] = *First();
        current = GroupOf(first, content);
        guard.unlock();
        std::string problem;
        try
        {
            write(content.group, current);
        }
        catch (const std::exception& error)
        {
            problem = error.what();
            if (problem.empty()) problem = "unknown";
        }
        guard.lock();

        for (const auto& [file, bytes] : std::exchange(current, {}))
        {
            // The entry is still there, as Forget waits for files in `current` and nothing else
            // erases from `waiting`. Every Add makes a new pointer, so comparing pointers shows a
            // later addition even when its text is the same.
            const Content newest = waiting.at(file.string());
            waiting.erase(file.string());
            if (newest.bytes != bytes)                      // came meanwhile
                waiting.try_emplace(file.string(), newest); // at the end: what keeps changing would hold up the others
            else if (!problem.empty())
                failed.insert_or_assign(file.string(), newest);
        }
        if (!problem.empty()) failure = problem;
        changed.notify_all();
    }
}
