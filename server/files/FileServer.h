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
    /// The bytes of a file that the folder lacks, by its path; none when there is no such file.
    using Maker = std::function<std::optional<std::string>(const std::string& path)>;

    /// Port 0 takes a free one.
    FileServer(const IPEndPoint& address, std::filesystem::path root, Maker maker = {});
    /// Breaks off what is under way.
    ~FileServer();

    IPEndPoint Address() const;

private:
    struct Connections;
    std::shared_ptr<Connections> connections;
    std::unique_ptr<TcpListener> listener;
};
