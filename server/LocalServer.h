#pragma once

#include "net/transports/Channel.h"
#include "protocol/Message.h"
#include "server/Answers.h"

#include <deque>
#include <map>

class TService;

/// The realm, the gate and the game servers in one. It answers every request: with success and nothing else, unless the
/// tables of answers know better. It runs on the main thread's sockets and real time, so that a test can start it
/// beside the client, step both, and make it slow, unwilling or absent.
class LocalServer
{
public:
    /// Port 0 takes a free one. Players are kept in the file when one is named.
    explicit LocalServer(const IPEndPoint& address, std::filesystem::path playersFile = {});
    ~LocalServer();

    /// Once per frame.
    void Update();
    /// Where the realm and the gate are.
    IPEndPoint Address() const { return address; }

    void Stop();
    /// After a Stop: the same port and players.
    void Start();
    /// Breaks the lines of everybody.
    void Cut();
    /// Replies wait this long from now on.
    void SetDelay(double seconds) { delay = seconds; }
    /// Requests of this type get the error from now on; 0 answers them again.
    void Refuse(const MessageType& request, int32_t error, std::string message = {});
    /// Sends a message that nobody asked for to everybody at the gate.
    void Push(MessageRef message);

    /// What the gate accepts once for this player.
    int64_t NewKey(Player& player);
    Player* TakeKey(int64_t key);
    Players players;

private:
    struct Connection
    {
        std::shared_ptr<AChannel> channel;
        Visit visit;
    };
    struct Refusal
    {
        int32_t error;
        std::string message;
    };
    struct Waiting
    {
        double due; // real seconds
        std::weak_ptr<AChannel> to;
        std::vector<uint8_t> packet;
    };

    void Accept(std::shared_ptr<AChannel> channel);
    void Receive(Connection& from, Packet packet);
    SharedMessage Reply(Visit& visit, const SharedMessage& request);
    /// Keeps the player's new profile and tells him what he owns now.
    void Changed(Visit& visit, const G2C_LoginGate& before);
    void Send(const std::shared_ptr<AChannel>& to, MessageRef message, double wait);

    IPEndPoint address;
    std::map<const MessageType*, const Answer*> answers;
    std::map<const MessageType*, Refusal> refusals;
    std::map<int64_t, Player*> keys;
    double delay = 0;

    std::unique_ptr<TService> service; // none while stopped
    std::map<int64_t, Connection> connections;
    std::deque<Waiting> waiting;
};
