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

bool IsBelow(const std::string& file, const std::string& folder)
{
    return file.starts_with(folder) && (file.size() == folder.size() || file[folder.size()] == '/');
}
} // namespace

FileWriter::~FileWriter()
{
    {
        const std::lock_guard guard(lock);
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
    failed.erase(key);
    TryAgain();
    waiting.insert_or_assign(key, std::make_shared<const std::string>(std::move(bytes)));
    if (!thread.joinable()) thread = std::thread(&FileWriter::Run, this);
    changed.notify_all();
}

FileWriter::Bytes FileWriter::Waiting(const Path& file) const
{
    const std::lock_guard guard(lock);
    if (waiting.empty() && failed.empty()) return nullptr;
    const std::string key = Key(file);
    if (const auto found = waiting.find(key); found != waiting.end()) return found->second;
    const auto found = failed.find(key);
    return found == failed.end() ? nullptr : found->second;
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
    changed.wait(guard, [&] { return !IsBelow(current, key); });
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
    for (const auto& [file, bytes] : failed) waiting.try_emplace(file, bytes);
    failed.clear();
}

void FileWriter::Run()
{
    std::unique_lock guard(lock);
    while (true)
    {
        changed.wait(guard, [&] { return ends || !waiting.empty(); });
        if (waiting.empty()) return;

        const auto [file, bytes] = *waiting.begin();
        current = file;
        guard.unlock();
        std::string problem;
        try
        {
            write(file, *bytes);
        }
        catch (const std::exception& error)
        {
            problem = error.what();
            if (problem.empty()) problem = "unknown";
        }
        guard.lock();

        current.clear();
        const Bytes newest = waiting.at(file);
        waiting.erase(file);
        if (newest != bytes)                   // came meanwhile
            waiting.try_emplace(file, newest); // at the end: a file that keeps changing would hold up the others
        else if (!problem.empty())
            failed.insert_or_assign(file, bytes);
        if (!problem.empty()) failure = problem;
        changed.notify_all();
    }
}
