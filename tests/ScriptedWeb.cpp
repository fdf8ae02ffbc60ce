/*
 * Runs a small HTTP server on a loopback port for a test. One thread accepts a connection, reads
 * the request, asks the test's function for the bytes and sends them unchanged, one connection
 * after the other. The constructor binds and listens before it starts that thread, so the port is
 * known once it returns. Connections with an empty answer stay open until the server ends.
 */
#include "tests/ScriptedWeb.h"

#include <algorithm>
#include <arpa/inet.h>
#include <fmt/format.h>
#include <sstream>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>
#include <vector>

namespace
{
/// Empty when the other end only said that the server may go.
ScriptedWeb::Request Read(int socket)
{
    std::string bytes;
    const auto more = [&]
    {
        char part[4096];
        const ssize_t count = recv(socket, part, sizeof part, 0);
        if (count > 0) bytes.append(part, static_cast<size_t>(count));
        return count > 0;
    };
    // The head may come in pieces or together with part of the body, so the search for the blank
    // line is repeated over all that has arrived.
    size_t end;
    while ((end = bytes.find("\r\n\r\n")) == bytes.npos)
        if (!more()) return {};

    ScriptedWeb::Request request;
    // end + 2 keeps the line break of the last header, so that each header line still ends in '\r'
    // below.
    std::istringstream head(bytes.substr(0, end + 2));
    std::string line;
    // `line` only takes up the protocol version here; the getline after it drops the rest of the
    // request line.
    head >> request.method >> request.path >> line;
    std::getline(head, line);
    while (std::getline(head, line))
    {
        const size_t colon = line.find(':');
        std::string name = line.substr(0, colon);
        std::ranges::transform(name, name.begin(), tolower);
        // Leaves out the colon, the one space after it and the '\r'. In "Host: a\r" the colon is
        // at 4 and the size is 8, so 8 - 4 - 3 = 1 character is taken from 6.
        request.headers[name] = line.substr(colon + 2, line.size() - colon - 3);
    }
    const auto length = request.headers.find("content-length");
    // 4 is the length of the blank line's "\r\n\r\n". Without a content-length the body counts as
    // empty.
    const size_t size = end + 4 + (length == request.headers.end() ? 0 : std::stoul(length->second));
    while (bytes.size() < size && more())
    {
    }
    request.body = bytes.substr(end + 4);
    return request;
}
} // namespace

ScriptedWeb::ScriptedWeb(Answer answer) : answer(std::move(answer)), listener(socket(AF_INET, SOCK_STREAM, 0))
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port in `address` is 0, so the system picks a free one, and getsockname tells which.
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 10) != 0 ||
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size) != 0)
        throw std::runtime_error("no port for a web server");
    port = ntohs(address.sin_port);
    thread = std::thread(&ScriptedWeb::Serve, this);
}

ScriptedWeb::~ScriptedWeb()
{
    isOver = true;
    shutdown(listener, SHUT_RDWR); // wakes the thread
    // The socket is closed only after the join, so that the thread never accepts on a number that
    // has gone to another file.
    thread.join();
    close(listener);
}

void ScriptedWeb::Serve()
{
    std::vector<int> unanswered;
    while (!isOver)
    {
        const int line = accept(listener, nullptr, nullptr);
        if (line < 0) continue;
        const Request request = Read(line);
        const std::string bytes = request.method.empty() ? "" : answer(request);
        if (bytes.empty())
        {
            // Closing it would tell the client that nothing will come; left open, it keeps the
            // client waiting.
            unanswered.push_back(line);
            continue;
        }
        for (size_t at = 0; at < bytes.size();)
        {
            // send may take only part of the bytes, hence the loop. Without MSG_NOSIGNAL a client
            // that has hung up would end the whole test process with SIGPIPE.
            const ssize_t count = send(line, bytes.data() + at, bytes.size() - at, MSG_NOSIGNAL);
            if (count <= 0) break;
            at += static_cast<size_t>(count);
        }
        close(line);
    }
    for (const int line : unanswered) close(line);
}

std::string ScriptedWeb::Url(const std::string& path) const { return fmt::format("http://127.0.0.1:{}{}", port, path); }

std::string ScriptedWeb::Reply(int status, const std::string& body, const std::string& headers)
{
    return fmt::format("HTTP/1.1 {} Said\r\nConnection: close\r\nContent-Length: {}\r\n{}\r\n{}", status, body.size(),
                       headers, body);
}
