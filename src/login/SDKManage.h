#pragma once

#include "framework/managers/ZManagerTemplate.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// The payment apps of the device. They take over the screen and answer later, or never.
class PaymentApps
{
public:
    struct WeChatOrder
    {
        std::string appid, mchid, prepayid, noncestr, timestamp, sign;
    };

    virtual ~PaymentApps() = default;
    virtual void AliPay(const std::string& order, std::function<void(const std::string& result)> reply) = 0;
    virtual void WechatInit(const std::string& appId) = 0;
    virtual void WeChatPayReq(const WeChatOrder& order, std::function<void(int32_t state)> reply) = 0;
};

/// The desktop store. It shows an order that the game's server has made, and the player answers later, or never.
class DesktopStore
{
public:
    virtual ~DesktopStore() = default;
    virtual int64_t UserId() const = 0; ///< 0: there is none, and nothing can be bought
    virtual std::string Language() const = 0;
    virtual void AwaitAnswer(int64_t transid, std::function<void(bool isAuthorised, int64_t orderid)> reply) = 0;
};

/// Forwards payments to those apps, and tells the game what the device's own advert player says.
class SDKManage final : public ZManagerTemplate<SDKManage>
{
public:
    SDKManage();

    void AliPay(const std::string& order);
    void RegisterAppWechat();
    /// What the server says of an order: app, merchant, prepay id, nonce, time, a word nobody reads, signature, with
    /// commas between them. Throws when there are fewer.
    void ReceiveWechatPay(std::string_view message);
    /// The advert player calls by the name of what has happened.
    void OnRewardVideo(std::string_view what);

    static int64_t GetSteamId() { return Instance().store->UserId(); }
    static std::string GetCurrentGameLanguage() { return Instance().store->Language(); }
    /// The player's answer to the order under way comes as "WaitPayEvent" (1 or 0, the game's id, the order's).
    void AwaitAuthorisation();
    int64_t transid = 0; // of the purchase under way in the desktop store

    std::function<void(const std::string& result)> aliPayCallBack;
    std::unique_ptr<PaymentApps> apps; // the local stand-ins until others are put here
    std::unique_ptr<DesktopStore> store;

private:
    bool isRegisterToWechat = false;
};
