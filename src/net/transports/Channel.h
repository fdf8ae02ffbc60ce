#pragma once

#include "net/Components.h"
#include "net/transports/IPEndPoint.h"

#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>

class AService;

/// What travels on a channel: the opcode (2 bytes, little-endian) and the body.
using Packet = std::span<const uint8_t>;

/// The byte end of one connection, whatever it runs on.
class AChannel : public Components, public std::enable_shared_from_this<AChannel>
{
public:
    enum class Type
    {
        Connect,
        Accept
    };

    AChannel(AService& service, Type type, IPEndPoint remote, int64_t id = IdGenerater::GenerateId());
    virtual ~AChannel() = default;

    const int64_t Id;
    const Type ChannelType;
    const IPEndPoint RemoteAddress;
    int32_t Error = 0;          // the last failure's
    bool isFromOutside = false; // an accepted one from another machine

    // Set before Start, and not replaced later: a channel may be disposed inside them.
    std::function<void()> connectCallback; // TCP only
    std::function<void(int32_t code)> errorCallback;
    std::function<void(Packet)> readCallback; // the packet is good until it returns
    std::function<bool()> mayRead;            // TCP only: while it says no, packets wait; without it none does

    /// Connects, or begins to read what was accepted.
    virtual void Start() = 0;
    /// Whether it stands; a transport without connections always says so.
    virtual bool IsConnected() const { return true; }
    /// Copies the packet; what is sent before the connection stands follows right after. Throws when it can't be sent.
    virtual void Send(Packet packet) = 0;
    void Dispose();

    /// Ends the connection's use: keeps the code and tells whoever listens.
    void OnError(int32_t code);

protected:
    /// A failure in one packet's handling is logged, and the next packet is read.
    void OnRead(Packet packet);
    virtual void OnDispose() = 0;

private:
    AService& service; // may be gone once the channel is disposed
};

/// One kind of transport with all its connections.
class AService : public Components
{
public:
    using AcceptCallback = std::function<void(std::shared_ptr<AChannel>)>;

    virtual ~AService() = default;

    /// Makes a channel that connects when it is started.
    virtual std::shared_ptr<AChannel> ConnectChannel(const IPEndPoint& remote) = 0;
    virtual std::shared_ptr<AChannel> ConnectChannel(const std::string& address);
    std::shared_ptr<AChannel> GetChannel(int64_t id) const;
    /// Disposes the channel.
    void Remove(int64_t id);
    /// Once per frame.
    virtual void Update() {}
    /// Every service does this at the latest in its destructor.
    void Dispose();

protected:
    void Keep(std::shared_ptr<AChannel> channel);
    void OnAccept(std::shared_ptr<AChannel> channel);
    virtual void OnDispose() {}

    AcceptCallback acceptCallback;
    std::map<int64_t, std::shared_ptr<AChannel>> channels;

private:
    friend AChannel;
    void Forget(const AChannel& channel);
};
