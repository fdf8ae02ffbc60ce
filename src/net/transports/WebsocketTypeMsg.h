#pragma once

#include "engine/files/JsonRead.h"
#include "engine/TypeName.h"

#include <functional>
#include <map>
#include <stdexcept>
#include <string>

/// The handlers of a text protocol whose messages are a head, the name of a record, and the record as JSON:
///
///     registry.RegProtocol<Kestrum::chatInfo>([](const Kestrum::chatInfo& line) { … });
class WebsocketTypeMsg
{
public:
    /// One handler for each record: a second one is refused with an exception.
    template <class T>
    void RegProtocol(std::function<void(const T&)> callBack)
    {
        const auto handler = [callBack = std::move(callBack)](std::string_view txt) { callBack(FromJson<T>(txt)); };
        if (!mNetEvents.emplace(TypeName<T>(), handler).second)
            throw std::invalid_argument(std::string(TypeName<T>()) + " has a handler");
    }

    /// Throws when the text is damaged.
    void ReadPro(const std::string& head, std::string_view txt) const;

private:
    std::map<std::string, std::function<void(std::string_view txt)>> mNetEvents;
};
