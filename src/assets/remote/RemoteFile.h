#pragma once

#include "engine/scene/Routine.h"

#include <filesystem>
#include <functional>
#include <string>

/// A file of the resource server, of which the device keeps a copy:
///
///     RemoteFile file("imgsave/Items/000007.png");
///     co_await file.Fetch(read);
///     if (!file.isLoaded) Log::Error(file.address);
///
/// A copy is written aside and renamed, and only once it has been read well. One that can't be read is fetched again.
class RemoteFile
{
public:
    /// Takes the file's bytes; throws when it can't use them.
    using Reader = std::function<void(const std::string& bytes)>;

    explicit RemoteFile(const std::string& path) : RemoteFile(path, path) {}
    /// For one whose copy has another path than it has on the server.
    RemoteFile(std::string stored, const std::string& served);

    /// Where the copy of that path lies. Throws for one that leaves the folder of downloads.
    static std::filesystem::path Copy(const std::string& stored);
    static bool IsStored(const std::string& stored);

    /// It couldn't be had in this scene within the last minute. Who can do without it asks again after that.
    bool HasFailed() const;
    static void ForgetFailures();

    /// From the copy, or else from the server.
    Routine Fetch(Reader read);
    /// From the server.
    Routine Download(Reader read);

    std::string stored; // below the folder of downloads; empty: no copy is made
    std::string address;
    bool isMeasured = false; // tells ZPingNet how fast downloads are

    // ---- What came of it
    bool isLoaded = false;
    bool wasStored = false;     // there was a copy, be it a damaged one
    bool wasDownloaded = false; // the server was asked
    std::string LocalAddress() const;
};
