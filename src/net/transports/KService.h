#pragma once

#include "net/transports/Channel.h"
#include "net/transports/UdpSocket.h"

/// Reliable messages over UDP. The game itself doesn't use it: it speaks TCP.
class KService final : public AService
{
public:
    /// Connects out.
    KService() = default;
    /// Also accepts on a local address; port 0 takes a free one.
    KService(const IPEndPoint& local, AcceptCallback accept);
    ~KService() override { Dispose(); }

    IPEndPoint LocalAddress() const { return socket.LocalAddress(); }

    using AService::ConnectChannel;
    std::shared_ptr<AChannel> ConnectChannel(const IPEndPoint& remote) override;
    void Update() override;

private:
    friend class KChannel;
    void Receive(const UdpSocket::Received& datagram);

    UdpSocket socket;
};
