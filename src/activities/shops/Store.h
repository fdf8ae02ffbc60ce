#pragma once

#include <cstdint>
#include <optional>
#include <string>

/// A recharge in the desktop store: the server makes the order, the player authorises it in the store's own window,
/// and the server confirms it. It goes on whatever window closes meanwhile.
namespace Store
{
/// For that player. Nothing happens where the store has no user.
void SteamPay(int64_t uid, int32_t money);
/// The player's answer: 1 authorises the order, 0 doesn't.
void MicroTxnAuthorizationResponse(int32_t code, int64_t appid, int64_t orderid);

/// An order for the store's web interface.
struct SteamPayData
{
    std::string key;
    int64_t appid = 0, steamid = 0;
    int32_t itemcount = 0;
    std::string language, currency = "USD";
    int64_t orderid = 0;
    int32_t qty = 0;
    int64_t amount = 0;

    std::string Address() const;
};
/// Prepares an order that would go to the store directly; none without a user. Nothing is called.
std::optional<SteamPayData> SteamPay1();
} // namespace Store
