/*
 * Serves GET and HEAD, with one coroutine for each connection, which reads a request, finds or
 * makes the file, writes the head and then the body in pieces. A file that the folder lacks is
 * offered to the maker; the work it returns runs on the workshop's single thread while the
 * connection waits. The coroutines share Connections with the server and keep it alive until the
 * last of them has ended. The list of open lines has no lock, so it must stay with the thread that
 * runs the sockets.
 */
#include "server/files/FileServer.h"

#include "engine/files/Files.h"
#include "engine/Log.h"
#include "engine/scene/Routine.h"
#include "net/transports/Asio.h"
#include "net/transports/Turn.h"

#include <atomic>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/thread_pool.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <charconv>
#include <fstream>
#include <optional>
#include <sstream>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

namespace
{
struct Range
{
    uint64_t first, count;
};

// The whole text must be one number: "", "5x" and what doesn't fit 64 bits give none.
std::optional<uint64_t> ToNumber(std::string_view digits)
{
    uint64_t number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (error != std::errc{} || end != digits.data() + digits.size()) return {};
    return number;
}

/// Reads "bytes=5-9", "bytes=5-" or "bytes=-5". Anything else asks for the whole file; a range that lies outside it has
/// the count 0.
Range RangeOf(std::string_view text, uint64_t size)
{
    const Range whole{0, size};
    if (!text.starts_with("bytes=")) return whole;
    text.remove_prefix(6);
    const size_t dash = text.find('-');
    if (dash == text.npos) return whole;
    const auto first = ToNumber(text.substr(0, dash)), last = ToNumber(text.substr(dash + 1));
    // The last bytes: of 100, "bytes=-5" gives 95 and the count 5. Asking for more than there is
    // gives the whole file, as the count is capped at the size.
    if (!first && last && dash == 0) return {size - std::min(*last, size), std::min(*last, size)};
    // "bytes=9-5" ends here, and so does a list such as "bytes=0-1,5-6", whose second half is no
    // number.
    if (!first || (!last && dash + 1 < text.size()) || (last && *last < *first)) return whole;
    // This also keeps an empty file from the size - 1 below, which would wrap around.
    if (*first >= size) return {0, 0};
    // The end is inclusive, hence the 1: "bytes=5-9" counts 5. Of 100 bytes, "bytes=5-" ends at 99
    // and counts 95.
    return {*first, std::min(last.value_or(size), size - 1) - *first + 1};
}

/// "%E5%9F%8E" is one character.
std::string Unescaped(std::string_view text)
{
    // A percent sign without two hexadecimal digits behind it, as in "50%" or "%zz", stays as it
    // is.
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i)
    {
        int code = 0;
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(&text[i + 1], &text[i + 3], code, 16).ptr == &text[i + 3])
        {
            plain += static_cast<char>(code);
            i += 2;
        }
        else
            plain += text[i];
    }
    return plain;
}

struct Stock
{
    std::filesystem::path root;
    FileServer::Maker maker;
    // With one thread the works never overlap, so they may share state among themselves without a
    // lock.
    asio::thread_pool workshop{1};
    std::atomic<int> wanted = 0; // from it
    std::atomic<bool> isClosed = false;
};

awaitable<std::unique_ptr<std::istream>> FileFor(std::string_view target, Stock& stock)
{
    try
    {
        // The query is cut off before unescaping, so that a "%3F" remains part of the name.
        target = target.substr(0, target.find('?'));
        while (target.starts_with('/')) target.remove_prefix(1);
        const std::filesystem::path file = Files::Under(stock.root, Unescaped(target));
        if (std::filesystem::is_regular_file(file)) co_return std::make_unique<std::ifstream>(file, std::ios::binary);
        // The maker is called here, on the sockets' thread; only the work it returns goes to the
        // other one. Once closed, nothing new is handed to the workshop.
        const FileServer::Work work = stock.maker && !stock.isClosed ? stock.maker(Unescaped(target)) : nullptr;
        if (!work) co_return nullptr;
        // It refers to locals of this coroutine, which stay alive because the coroutine is
        // suspended until the work is done.
        const auto make = [&]() -> awaitable<std::optional<std::string>>
        {
            // Counts down even when the work throws. This happens on the workshop's thread, which
            // is why the counter is atomic.
            const AtEnd atEnd([&stock] { --stock.wanted; });
            co_return stock.isClosed ? std::nullopt : work();
        };
        // Counted before it is queued, so that IsMaking also sees works that still wait for their
        // turn.
        ++stock.wanted;
        if (auto made = co_await asio::co_spawn(stock.workshop, make, use_awaitable))
            co_return std::make_unique<std::istringstream>(*std::move(made));
    }
    catch (const std::exception& outside)
    {
        // An exception from the work arrives here too, carried over by the co_await. The caller
        // gets null, which becomes a 404.
        Log::Warning(outside.what());
    }
    co_return nullptr;
}

/// What a line does between two pieces of its work.
using Pause = std::function<awaitable<void>()>;

awaitable<void> SendPart(beast::tcp_stream& stream, std::istream& file, Range range, const Pause& pause)
{
    file.seekg(static_cast<std::streamoff>(range.first));
    std::vector<char> piece(64 * 1024);
    while (range.count > 0)
    {
        file.read(piece.data(), static_cast<std::streamsize>(std::min<uint64_t>(piece.size(), range.count)));
        // The head has already promised the length, so the only way out is to break off the
        // connection.
        if (file.gcount() == 0) throw std::runtime_error("the file has become shorter");
        range.count -= file.gcount();
        // The deadline is for each piece, so a large file may take longer in all as long as it
        // moves on.
        stream.expires_after(std::chrono::seconds(30));
        co_await asio::async_write(stream, asio::buffer(piece.data(), file.gcount()), use_awaitable);
        co_await pause();
    }
}

awaitable<void> Answer(beast::tcp_stream& stream, const http::request<http::empty_body>& request, Stock& stock,
                       const Pause& pause)
{
    http::response<http::empty_body> head(http::status::ok, request.version());
    head.keep_alive(request.keep_alive());
    head.set(http::field::accept_ranges, "bytes");

    // Stays at zero without a file, which gives errors the content length 0.
    Range range{};
    const bool isKnown = request.method() == http::verb::get || request.method() == http::verb::head;
    const std::unique_ptr<std::istream> file = isKnown ? co_await FileFor(request.target(), stock) : nullptr;
    if (file)
    {
        // A failed tellg gives -1, which counts as an empty file.
        const uint64_t size = std::max<std::streamoff>(file->seekg(0, std::ios::end).tellg(), 0);
        const bool isPart = request.count(http::field::range) > 0;
        range = RangeOf(request[http::field::range], size);
        // An empty file asked for without a range also has the count 0, but is answered with 200.
        if (range.count == 0 && isPart)
        {
            head.result(http::status::range_not_satisfiable);
            head.set(http::field::content_range, fmt::format("bytes */{}", size));
        }
        else if (range.count < size)
        {
            head.result(http::status::partial_content);
            // For 5 bytes from 5 on, out of 100, this is "bytes 5-9/100". A range that covers
            // everything stays a plain 200.
            head.set(http::field::content_range,
                     fmt::format("bytes {}-{}/{}", range.first, range.first + range.count - 1, size));
        }
    }
    else
        head.result(isKnown ? http::status::not_found : http::status::method_not_allowed);

    // HEAD gets the length that GET would have, though no body follows.
    head.content_length(range.count);
    http::response_serializer<http::empty_body> serializer(head);
    co_await http::async_write_header(stream, serializer, use_awaitable);
    if (file && request.method() != http::verb::head) co_await SendPart(stream, *file, range, pause);
}
} // namespace

struct FileServer::Connections
{
    Stock stock;
    std::vector<beast::tcp_stream*> open; // first those on which nothing has gone on for longest

    void Stir(beast::tcp_stream& stream)
    {
        std::erase(open, &stream);
        open.push_back(&stream);
    }

    /// Lines without end would leave the game none for its players. It doesn't matter whose they are: one game opens a
    /// hundred when it has much to fetch, and opens one again that was closed while it had nothing to ask.
    void MakeRoom()
    {
        constexpr size_t mostLines = 500;
        if (open.size() < mostLines) return;
        // The coroutine of that line notices later, when its next operation fails. The entry must
        // go now for the list to shrink; erasing it again at the end of Serve does nothing.
        open.front()->close();
        open.erase(open.begin());
    }

    // Takes the shared pointer by value, as the coroutine may outlive the server.
    static awaitable<void> Serve(tcp::socket socket, std::shared_ptr<Connections> connections)
    {
        beast::tcp_stream stream(std::move(socket));
        // Before Stir, so that the new line is not among those to be closed.
        connections->MakeRoom();
        connections->Stir(stream);
        Turn turn;
        const Pause pause = [&]
        {
            connections->Stir(stream);
            return turn.GiveWay();
        };
        try
        {
            stream.socket().set_option(tcp::no_delay(true)); // or a small file waits 40 ms behind its head
            // Outlives the single request, since a read may already have taken in the start of the
            // next one.
            beast::flat_buffer buffer;
            for (bool goesOn = true; goesOn;)
            {
                http::request<http::empty_body> request;
                // This also limits how long a kept line may stay silent between two requests.
                stream.expires_after(std::chrono::seconds(30));
                co_await http::async_read(stream, buffer, request, use_awaitable);
                co_await Answer(stream, request, connections->stock, pause);
                co_await pause();
                goesOn = request.keep_alive();
            }
        }
        catch (const std::exception&)
        {
            // The other end has gone, as it may.
        }
        // The list holds bare pointers to streams that live in these coroutines, so each must be
        // taken out before its stream goes.
        std::erase(connections->open, &stream);
    }
};

FileServer::FileServer(const IPEndPoint& address, std::filesystem::path root, Maker maker)
    : connections(new Connections{{std::move(root), std::move(maker)}, {}}),
      listener(std::make_unique<TcpListener>(
          address, [connections = connections](tcp::socket socket)
          { asio::co_spawn(Sockets(), Connections::Serve(std::move(socket), connections), asio::detached); }))
{
}

FileServer::~FileServer()
{
    // The coroutines don't run within close, so the list keeps still during this loop. They end
    // later, by the error that their pending operation gets.
    for (beast::tcp_stream* stream : connections->open) stream->close();
    // What is being made reads settings, which go when the program ends.
    connections->stock.isClosed = true;
    // Waits for the work that is running; those still queued see isClosed and return nothing.
    connections->stock.workshop.join();
}

bool FileServer::IsMaking() const { return connections->stock.wanted > 0; }
IPEndPoint FileServer::Address() const { return listener->LocalAddress(); }
