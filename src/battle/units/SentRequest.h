#pragma once

#include <cstdint>
#include <memory>

class Session;

/// A request whose answer a unit waits for: `step = SentRequest(ZCommonFunction::Send(…))`.
class SentRequest
{
public:
    SentRequest() = default;
    explicit SentRequest(int32_t number);

    /// The line that it went over is no longer the one in use, so no answer will come.
    bool IsLost() const;
    bool IsAnsweredBy(int32_t rpcId) const { return number != 0 && number == rpcId; }

private:
    int32_t number = 0;
    std::weak_ptr<Session> line;
};
