#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <thread>

/// An HTTP server that answers as a test says, byte for byte, so that it can also lie and break off.
class ScriptedWeb
{
public:
    struct Request
    {
        std::string method, path, body;
        std::map<std::string, std::string> headers; // names in lower case
    };
    /// Runs on the server's thread. An empty answer never comes.
    using Answer = std::function<std::string(const Request&)>;

    explicit ScriptedWeb(Answer answer);
    ~ScriptedWeb();

    std::string Url(const std::string& path) const;
    /// A whole answer. `headers` are lines that end in "\r\n".
    static std::string Reply(int status, const std::string& body, const std::string& headers = {});

private:
    void Serve();

    const Answer answer;
    const int listener;
    uint16_t port = 0;
    std::atomic<bool> isOver = false;
    std::thread thread;
};
