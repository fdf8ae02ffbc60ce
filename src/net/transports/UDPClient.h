#pragma once

#include "framework/managers/ZSingleton.h"
#include "net/transports/UdpSocket.h"
#include "protocol/Message.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

/// Messages over UDP, for what is soon out of date. Each is sent again until the server confirms it, but only for
/// 200 ms. The server's arrive in order, one per frame; a missing one holds up the others for 100 ms.
class UDPClient
{
public:
    explicit UDPClient(const IPEndPoint& server);
    ~UDPClient() { Dispose(); }

    /// Asks to be connected with this number.
    int32_t playerUid = 1;

    /// The number of one more message to the server.
    uint32_t GetLocalConn() { return ++lastSent; }
    /// Before the server has answered, the message is dropped. Throws once the client has stopped.
    void Send(MessageRef message);
    template <IsMessage Request>
    void Call(Request request)
    {
        request.rpcId = 0; // the reply is handled like every other message
        Send(request);
    }

    /// Hands on a whole packet, its opcode first, that came another way. A damaged one is only logged.
    static void Run(std::span<const uint8_t> packet);
    /// Told of the failure that stops the client, after "NetworkUDPError" is raised.
    std::vector<std::function<void(int32_t code)>> ErrorCallback;

    /// Once per frame.
    void Update();
    /// Says goodbye.
    void Dispose();

    bool IsConnected() const { return isConnected; }
    bool IsDisposed() const { return isDisposed; }
    int32_t Error() const { return error; }

private:
    struct Sent
    {
        double first, last; // seconds
        std::vector<uint8_t> datagram;
    };
    struct Received
    {
        double time;
        std::vector<uint8_t> datagram;
    };

    void Connect();
    void Receive(std::span<const uint8_t> datagram);
    void SendAgain();
    void DeliverNext();
    void Deliver(std::span<const uint8_t> datagram);
    /// None when it can't be read, which is logged.
    static SharedMessage Read(uint16_t opcode, std::span<const uint8_t> body);
    static void Dispatch(const SharedMessage& message, size_t size, bool takesHeartbeats);
    void Watch();
    void Fail(int32_t code);
    /// For datagrams that the connection depends on: a failure ends it.
    void Transmit(uint8_t type, int32_t number);

    const IPEndPoint server;
    UdpSocket socket;
    bool isConnected = false, isDisposed = false;
    int32_t error = 0;
    const double createTime;

    uint32_t lastSent = 0; // number of the last message to the server
    std::map<uint32_t, Sent> unconfirmed;
    uint32_t nextReceived = 1; // number of the next message from the server
    std::map<uint32_t, Received> early;

    bool isAwaitingNews = false; // nothing has come since the last message went out
    double lastNews = 0;
};

/// The one client over UDP and the player's number for it.
class UDPManage final : public ZSingleton<UDPManage>
{
public:
    /// Takes "127.0.0.1:10104"; an earlier client ends.
    void Init(const std::string& address);
    void SetUID(int32_t uid);
    /// Without a client nothing is sent.
    void Send(MessageRef message);
    void Update();
    void Dispose();

    std::unique_ptr<UDPClient> udp;

private:
    int32_t playerUid = 1;
};
