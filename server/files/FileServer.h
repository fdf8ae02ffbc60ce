#pragma once

#include "net/transports/IPEndPoint.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>

class TcpListener;

/// Hands out the files of a folder over HTTP, whole or in part. It runs on the main thread's sockets.
class FileServer
{
public:
    /// Makes the bytes of a file, none when there is no such file. It may take long: that is done on a thread of its
    /// own, for one file after the other.
    using Work = std::function<std::optional<std::string>()>;
    /// The work that a file takes which the folder lacks, by its path. No work when there is none.
    using Maker = std::function<Work(const std::string& path)>;

    /// Port 0 takes a free one.
    FileServer(const IPEndPoint& address, std::filesystem::path root, Maker maker = {});
    /// Breaks off what is under way.
    ~FileServer();

    IPEndPoint Address() const;
    /// Whether somebody waits for a file that is still being made.
    bool IsMaking() const;

private:
    struct Connections;
    std::shared_ptr<Connections> connections;
    std::unique_ptr<TcpListener> listener;
};
