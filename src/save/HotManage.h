#pragma once

#include "framework/managers/ZManagerTemplate.h"
#include "records/saves/Player.h"
#include "save/Record.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

class Session;

/// The player's purse, which the server keeps. A payment is done when the server has agreed; then its action runs,
/// once. By then the window that asked may have closed.
///
///     HotManage::Instance().ConsumeGold(0, 500, 1, [id] { FinishBuilding(id); });
class HotManage final : public ZManagerTemplate<HotManage>
{
public:
    using Action = std::function<void()>;

    /// Whether the server is there to take and give. What is paid or earned while it isn't would be lost, so whoever
    /// builds or collects asks first, and says `closed` to the player.
    static bool IsOpen();
    static constexpr const char* closed = "无网络";

    /// From the player or, with an id, from that barracks city. `state` tells the server what for. When there isn't
    /// enough, the player is told and nothing else happens.
    void ConsumeGold(int64_t barrid, int32_t neednum, int32_t state, Action action = {});
    void ConsumeCrystal(int32_t neednum, int32_t state, Action action = {});
    /// `refused` runs instead of the action when the server says no. Without it, gold that the server doesn't take is
    /// offered again after each login. False without a connection.
    bool AddGold(int64_t barrid, int32_t num, int32_t state, Action action = {}, Action refused = {});
    void OfferDues();
    /// Whether any payment is on its way.
    bool IsPaying();

    /// What is there once the payments on their way have arrived.
    int64_t GoldLeft(int64_t barrid) { return Left(barrid); }
    int64_t CrystalLeft();

    /// The server that the player chose last, or the one to begin with: its id in the table of servers, 0 for none.
    static int32_t GetCurrServerId();

    Record<FriendTop> mFriendTop; ///< the friends and unions that the player ranks first

    /// The server's answer to a payment.
    void Answered(int32_t rpcId, int32_t error);

private:
    /// On its way to the server. It is given up when the connection ends: nobody knows then whether it arrived.
    struct Payment
    {
        int32_t rpcId;
        int64_t purse;
        int32_t amount;
        Action action, refused;
        std::weak_ptr<Session> session;
    };

    void ForgetLost();
    int64_t Left(int64_t purse);
    bool CanPay(int64_t purse, int32_t amount) { return Left(purse) >= amount; }
    template <class Request>
    bool Send(const Request& request, int64_t purse, int32_t amount, Action action, Action refused = {});

    std::vector<Payment> payments;
    Record<GoldDue> mGoldDue;
};
