#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "net/Session.h"

#include <functional>
#include <map>

enum class NetworkProtocol
{
    KCP,
    TCP,
    WebSocket
};

/// The client's connections. Requests go out through the main one.
class NetworkComponent final : public ZManagerTemplate<NetworkComponent>
{
public:
    /// Takes another transport; the connections on the one before end. TCP writes each packet's size in 2 or 4 bytes.
    void Awake(NetworkProtocol protocol, int packetSizeLength);
    /// The same, and accepts connections on a local address; for WebSockets, below addresses with ";" between them.
    void Awake(NetworkProtocol protocol, const std::string& address, int packetSizeLength);

    /// Connects. None before `Awake`; throws on an address that is none.
    std::shared_ptr<Session> Create(const std::string& address);
    std::shared_ptr<Session> Get(int64_t id) const;
    size_t Count() const { return sessions.size(); }
    /// Ends a connection and marks the game as offline.
    void Remove(int64_t id);

    /// Once per frame, after OneThreadSynchronizationContext.
    void Update();

    /// None before the first connection. It stays after its end, until the next takes its place.
    std::shared_ptr<Session> mFirstSession;
    bool IsOnline = false;

    /// Shows what a server tells the player. The dialogs put themselves here.
    std::function<void(const std::string&)> ShowTips = [](const std::string&) {};
    void ShowTipOf(const SharedMessage& reply) const;

private:
    void Use(std::unique_ptr<AService> next);
    std::shared_ptr<Session> Begin(std::shared_ptr<AChannel> channel);
    void OnDispose() override { Use(nullptr); }

    std::unique_ptr<AService> service;
    std::map<int64_t, std::shared_ptr<Session>> sessions;
};
