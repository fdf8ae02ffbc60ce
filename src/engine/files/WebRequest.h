#pragma once

#include "engine/scene/Routine.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A request over HTTP, for a routine to wait for:
///
///     WebRequest request(address);
///     co_await request;
///     if (request.error.empty()) Show(request.reply);
///
/// Its limits are those of a small answer. Whoever fetches more says so.
///
/// It is under way while a routine waits for it or looks at IsDone in each frame, and is broken off when it goes.
class WebRequest
{
public:
    explicit WebRequest(std::string url);
    ~WebRequest();
    WebRequest(const WebRequest&) = delete;

    // ---- What is asked, to be filled in before it is sent

    struct FormField
    {
        std::string name, value;
        std::string fileName = {}, type = {}; // of a file, which the value then is
    };
    std::string url;
    std::string method;               // GET unless something is sent, then POST
    std::string body, contentType;    // what is sent
    std::vector<FormField> form;      // or this
    std::vector<std::string> headers; // further ones: "Range: bytes=100-"
    float timeout = 20;               // seconds for all of it; 0: as long as bytes keep coming
    size_t largest = 1 << 20;         // bytes of `reply`
    /// Takes the answer's bytes as they come, also those of an error page; `reply` then stays empty. `status` and
    /// Header are known by then. What it throws breaks the request off and becomes its error.
    std::function<void(std::string_view bytes)> receive;

    void Send();

    // ---- What came of it

    bool IsDone();
    /// Why there is no good answer: no connection, or a status other than 200 to 299. Empty after a good one.
    std::string error;
    long status = 0; // 0 before the answer has begun
    std::string reply;
    /// Of the answer; empty without it.
    std::string Header(const char* name) const;
    /// From 0 to 1; 0 while the length isn't known.
    float Progress() const;

    /// Whether there is any, so that whoever moves the clock by hand gives them time.
    static bool AnyUnderWay();

    struct Wait
    {
        WebRequest& request;
        bool await_ready() const
        {
            request.Send();
            return false;
        }
        void await_suspend(std::coroutine_handle<Routine::promise_type> waiting) const
        {
            waiting.promise().ready = [&request = request] { return request.IsDone(); };
        }
        void await_resume() const {}
    };
    Wait operator co_await() & { return {*this}; }

private:
    friend struct WebTransfers;
    struct Transfer;
    std::unique_ptr<Transfer> transfer; // once it has been sent
};
