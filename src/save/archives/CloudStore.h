#pragma once

#include "engine/scene/Routine.h"

#include <filesystem>
#include <functional>
#include <stdexcept>
#include <string>

/// A file in the cloud, and the pair with which the game's server lets the player at it.
struct CloudObject
{
    std::string key = {}; // "7/2"
    std::string secretId = {}, secretKey = {};
};

/// The store of files in the cloud. Its routines throw a Failure.
class CloudStore
{
public:
    struct Failure : std::runtime_error
    {
        Failure(int status, const std::string& what) : std::runtime_error(what), status(status) {}
        int status; // as in HTTP, 404 when there is no such file; 0 when the store wasn't reached
    };
    using Tell = std::function<void(float share)>; // how far it is, from 0 to 1
    static constexpr float patience = 60;          // seconds without an answer until it counts as not reached

    virtual ~CloudStore() = default;
    /// Says when it was uploaded, in Unix seconds.
    virtual Routine Find(CloudObject object, int64_t& time) = 0;
    virtual Routine Upload(CloudObject object, std::filesystem::path file) = 0;
    virtual Routine Download(CloudObject object, std::filesystem::path file, Tell tell) = 0;
};

/// A folder in its place: the setting cloud.folder, from the writable folder on. It succeeds, refuses or is silent as
/// the setting platform.services says.
class FolderStore final : public CloudStore
{
public:
    /// When the server's world began, as the gate tells: each has a folder of its own, since the numbers of players
    /// begin anew there, and for each lord's mark. 0 in the oldest worlds. From another world, a device only gets the
    /// archives of its own player.
    static inline int32_t world = 0;

    Routine Find(CloudObject object, int64_t& time) override;
    Routine Upload(CloudObject object, std::filesystem::path file) override;
    Routine Download(CloudObject object, std::filesystem::path file, Tell tell) override;
};
