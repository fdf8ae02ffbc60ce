#pragma once

#include "engine/scene/Handle.h"
#include "net/transports/Channel.h"

#include <vector>

class TcpListener;

/// WebSocket connections: one binary message is one packet. The game itself doesn't use them: it speaks TCP.
class WService final : public AService, Trackable
{
public:
    /// Connects out.
    WService();
    /// Also accepts below each of these, as "http://127.0.0.1:10003/game/"; port 0 takes a free one.
    WService(const std::vector<std::string>& prefixes, AcceptCallback accept);
    ~WService() override;

    /// Where it accepts for the first prefix.
    IPEndPoint LocalAddress() const;

    /// Takes "ws://127.0.0.1:10003/game/".
    std::shared_ptr<AChannel> ConnectChannel(const std::string& address) override;
    /// Not supported: a WebSocket needs a path.
    std::shared_ptr<AChannel> ConnectChannel(const IPEndPoint& remote) override;

private:
    void OnDispose() override;

    std::vector<std::unique_ptr<TcpListener>> listeners;
};
