#pragma once

#include "engine/scene/Routine.h"

#include <cstdint>
#include <filesystem>
#include <string>

enum class DownState : int32_t
{
    None = 0, // new
    Wait = 1, // under way
    Success = 2,
    Fail = 3,
};

/// Downloads a file. What has come lies beside the target until it is whole; after a failure the next Send goes on
/// where this one stopped.
class ZDownloader
{
public:
    explicit ZDownloader(std::string url, std::string method = "POST") : URL(std::move(url)), Method(std::move(method))
    {
    }
    ZDownloader(const ZDownloader&) = delete;

    /// Ends when the file is there or the download has failed; `State` tells which.
    Routine Send();

    std::filesystem::path FilePath;
    std::string URL, Method, ContentType;
    std::string Md5Tag; // keeps the parts of one version apart from those of another
    float Timeout = 0;  // seconds; 0: as long as bytes keep coming

    DownState State = DownState::None;
    std::string Error;
    int64_t TotalLength = 0; // bytes, 0 until it is known
    int64_t DowningLength = 0;
    float Progress() const;

private:
    Routine Fetch();
};
