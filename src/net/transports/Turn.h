#pragma once

#include "engine/time/Time.h"
#include "net/transports/OneThreadSynchronizationContext.h"

#include <boost/asio/awaitable.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <memory>

/// How long one line is read or written before the others have their turn, however much it asks for. In a test, whose
/// clock stands still meanwhile, it goes on to its end.
class Turn
{
public:
    bool IsOver() const { return Time::RealSeconds() - began > 0.001; }

    /// For a line that is served by a coroutine: goes on at once, or behind the others when its turn is over.
    boost::asio::awaitable<void> GiveWay()
    {
        if (!IsOver()) co_return;
        co_await boost::asio::async_initiate<const boost::asio::use_awaitable_t<>, void()>(
            [](auto goOn)
            {
                const auto kept = std::make_shared<decltype(goOn)>(std::move(goOn));
                OneThreadSynchronizationContext::Instance().GoOnLater([kept] { std::move (*kept)(); });
            },
            boost::asio::use_awaitable);
        *this = {};
    }

private:
    double began = Time::RealSeconds();
};
