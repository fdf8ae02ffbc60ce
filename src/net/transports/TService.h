#pragma once

#include "net/transports/Channel.h"

#include <set>

class TcpListener;

/// TCP connections. What a frame sends leaves together in `Update`.
class TService final : public AService
{
public:
    /// Connects out. Before each packet stands its size in 2 or 4 bytes.
    explicit TService(int packetSizeLength);
    /// Also accepts on a local address; port 0 takes a free one.
    TService(int packetSizeLength, const IPEndPoint& local, AcceptCallback accept);
    ~TService() override;

    /// Where it accepts.
    IPEndPoint LocalAddress() const;

    using AService::ConnectChannel;
    std::shared_ptr<AChannel> ConnectChannel(const IPEndPoint& remote) override;
    void MarkNeedStartSend(int64_t id) { needStartSend.insert(id); }
    void Update() override;

    const int PacketSizeLength;

private:
    void OnDispose() override;

    std::set<int64_t> needStartSend;
    std::unique_ptr<TcpListener> listener;
};
