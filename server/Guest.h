#pragma once

#include "server/LocalServer.h"

/// A further player, for tests and the driver: a client without a game, whose packets need no socket and no time.
class Guest
{
public:
    /// Logs in from a device of this name. A new player takes it for his own, too. The server must outlive him.
    Guest(LocalServer& server, const std::string& name);
    ~Guest();
    Guest(const Guest&) = delete;

    SharedMessage Ask(MessageRef request);
    template <IsMessage Request>
    typename Request::Reply Ask(const Request& request)
    {
        return *Ask(MessageRef(request)).Get<typename Request::Reply>();
    }

    /// Takes the messages of this type out of `received`.
    template <IsMessage T>
    std::vector<T> Take()
    {
        std::vector<T> taken;
        for (const SharedMessage& message : std::exchange(received, {}))
            if (const auto wanted = message.As<T>())
                taken.push_back(*wanted);
            else
                received.push_back(message);
        return taken;
    }
    /// Takes them all, and gives their names in order, with blanks between.
    std::string TakeNames();

    /// He, as the server has him.
    Server::Player& Player() const;

    std::vector<SharedMessage> received; // pushes and replies, from the gate's reply on

private:
    LocalServer& server;
    const int64_t line;
};
