#pragma once

#include "net/transports/IPEndPoint.h"

#include <filesystem>
#include <memory>

class TcpListener;

/// Hands out the files of a folder over HTTP, whole or in part. It runs on the main thread's sockets.
class FileServer
{
public:
    /// Port 0 takes a free one.
    FileServer(const IPEndPoint& address, std::filesystem::path root);
    /// Breaks off what is under way.
    ~FileServer();

    IPEndPoint Address() const;

private:
    struct Connections;
    std::shared_ptr<Connections> connections;
    std::unique_ptr<TcpListener> listener;
};
