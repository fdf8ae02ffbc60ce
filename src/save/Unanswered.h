#pragma once

#include "engine/scene/Routine.h"
#include "framework/managers/ZManagerTemplate.h"
#include "protocol/Codec.h"
#include "records/saves/Player.h"
#include "save/Deed.h"
#include "save/Record.h"

/// What the server is asked until its answer has come, however often the line breaks and the game is started again.
/// Such requests are on the disk before they leave, and sent again after each login. The server knows them by their
/// number, which is below 0 and used once, and does none of them twice.
///
/// What follows an answer is done by the reply's row or a Deed, never by a window, which may be gone by then. Look
/// first at what a login tells as a whole: that would be added twice.
class Unanswered final : public ZManagerTemplate<Unanswered>
{
public:
    Unanswered();

    /// Once the server has agreed, `then` is done, once. Gives the number that the answer will have, or 0 without a
    /// line: nothing is kept then, unless it `waits` for the next one.
    int32_t Ask(SharedMessage request, const Deed& then = {}, bool waits = false);
    /// The number of the last of its kind when that equals it and is on its way, else 0. Who has clicked is told so.
    int32_t FindRepeated(const SharedMessage& request);
    /// The gate has let the player in.
    void OnLogin();
    /// He is in his city, and all is there with which the device does its half.
    void OnCity();

    /// Whether just this will be done when an answer comes, and may not be asked for again before. The purse sees to
    /// that by itself: this is for who wouldn't offer it.
    bool Awaits(const Deed& deed);
    /// Whether anything is on its way.
    bool Awaits() { return !Waiting().empty(); }
    /// Calls `visit` with each request of that kind.
    template <IsMessage Request, class Visit>
    void Each(Visit visit)
    {
        for (const UnansweredRequests::Request& waiting : Waiting())
            if (waiting.type == Request::Type.name) visit(Read<Request>(waiting));
    }
    template <IsMessage Request>
    static Request Read(const UnansweredRequests::Request& asked)
    {
        Request request;
        Decode({reinterpret_cast<const uint8_t*>(asked.body.data()), asked.body.size()}, request);
        return request;
    }

private:
    std::vector<UnansweredRequests::Request>& Waiting() { return record->byServer[server]; }
    bool Settle(const SharedMessage& reply);
    void SendAgain();
    Routine SaveAndSend();
    /// Unless it isn't on the disk yet.
    void Send(const UnansweredRequests::Request& request);

    Record<UnansweredRequests> record;
    int32_t server = 0;
    bool isInCity = false, isDue = false; // has he been there since the start; has he logged in since they were sent
    std::vector<int32_t> asked;           // the numbers of those that aren't on the disk yet
    RunningRoutine sending;
};

namespace ZCommonFunction
{
/// The same as Send for whatever moves money, goods, soldiers or levels: the server does it once, and the game hears of
/// it. False without a line: nothing happens.
///
///     ZCommonFunction::Ask(C2F_UseShopCommodity{.itemId = id, .num = 2});
template <IsMessage Request>
bool Ask(Request request)
{
    const SharedMessage asked = std::make_shared<Request>(std::move(request));
    return Unanswered::Instance().FindRepeated(asked) || Unanswered::Instance().Ask(asked);
}
/// For a window, as with Send: `done` hears that just this was done.
template <IsMessage Request, class Window, class Panel>
void Ask(Request request, Window* window, void (Panel::*done)(const typename Request::Reply&))
{
    const SharedMessage asked = std::make_shared<Request>(std::move(request));
    const int32_t repeated = Unanswered::Instance().FindRepeated(asked);
    window->HearAnswer(repeated ? repeated : Unanswered::Instance().Ask(asked), done);
}
/// The same for what has happened on the device already. Without a line it waits for the next login.
template <IsMessage Request>
void Report(Request request)
{
    Unanswered::Instance().Ask(std::make_shared<Request>(std::move(request)), {}, true);
}
} // namespace ZCommonFunction
