#pragma once

#include "engine/time/Time.h"
#include "net/ErrorCode.h"
#include "net/transports/Channel.h"
#include "server/frame/Rule.h"

#include <deque>
#include <filesystem>
#include <map>

class TService;

/// The realm, the gate and the game servers in one: it takes requests off the lines and has the rules answer them. It
/// runs on the main thread's sockets and time, so that a test can start it beside the client, step both, and make it
/// slow, unwilling or absent.
class LocalServer
{
public:
    /// Port 0 takes a free one. Players and world are kept in the folder when one is named.
    explicit LocalServer(const IPEndPoint& address, const std::filesystem::path& folder = {});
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
    /// What is sent waits this long from now on.
    void SetDelay(double seconds) { delay = seconds; }
    /// What arrives from now on is lost, as on a line that is breaking.
    void SetDeaf() { isDeaf = true; }
    /// Requests of this type get the error from now on; 0 answers them again.
    void Refuse(const MessageType& request, int32_t error, std::string message = {});
    /// It is there, quick and willing again.
    void Recover();
    /// Sends a message that nobody asked for to everybody at the gate.
    void Push(MessageRef message) { realm.TellAll(message); }

    /// Whom the gate lets in with a key.
    struct Pass
    {
        std::string device;      // the identity that logs in
        std::string localDevice; // where he sits
        bool isRepeated = false; // the game logs in again by itself
    };
    /// What the gate accepts once from him.
    int64_t NewKey(Pass pass);
    /// None for a key that nobody has.
    std::optional<Pass> TakeKey(int64_t key);
    /// Whether another device has a line to that account, or lost it a moment ago and will be back.
    bool IsElsewhere(const Server::Player& player, const std::string& localDevice) const;
    /// The connection is this player's from now on. Another one that he had is told so by its next heartbeat, and gets
    /// no other answer.
    void Admit(Server::Visit& visit, Server::Player& player);

    /// Told of every packet that goes out over a line: for those who send it again.
    std::function<void(Packet)> onSend;

    Server::Realm realm;

private:
    friend class Guest;
    struct Allowance
    {
        double requests, since; // real seconds

        bool Take(double aSecond);
    };
    struct Connection
    {
        Server::Visit visit;
        std::shared_ptr<AChannel> channel;   // none for a guest,
        std::function<void(Packet)> receive; // who is handed his packets at once
        double since = Time::RealSeconds();  // without a player
        std::optional<double> lastHeartbeat; // real seconds
        bool hasAsked = false;
        Allowance* payer = nullptr; // for what it asks now
    };
    struct Left
    {
        std::string localDevice;
        double since = 0; // real seconds
    };
    struct Key
    {
        int64_t key;
        Pass pass;
    };
    struct Objection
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
    void Close(int64_t connection);
    void CloseIdle();
    void MakeRoom(uint32_t address, bool hasAsked);
    bool MayAsk(int64_t connection);
    void Serve(int64_t connection, Packet packet);
    void Leave(Server::Player* player);
    void Receive(int64_t connection, Packet packet);
    void GoOnWithPostponed();
    SharedMessage Answer(Server::Visit& visit, const SharedMessage& request);
    void Send(const Connection& to, const Server::Packets& packets);

    IPEndPoint address;
    std::map<const MessageType*, const Server::Rule*> answers;
    std::map<const MessageType*, Objection> objections;
    std::deque<Key> keys;                                         // the latest last
    std::map<std::pair<uint32_t, int64_t>, Allowance> allowances; // by address; and by lord there
    double delay = 0;
    bool isDeaf = false;

    std::unique_ptr<TService> service; // none while stopped
    std::map<int64_t, Connection> connections;
    std::map<int64_t, Left> lastLeft; // by player, of those who are gone
    std::deque<Waiting> waiting;
    std::deque<std::pair<int64_t, std::vector<uint8_t>>> postponed; // requests, by connection
};
