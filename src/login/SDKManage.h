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

/// Forwards payments to those apps, and tells the game what the device's own advert player says.
class SDKManage final : public ZManagerTemplate<SDKManage>
{
public:
    void AliPay(const std::string& order);
    void RegisterAppWechat();
    /// What the server says of an order: app, merchant, prepay id, nonce, time, a word nobody reads, signature, with
    /// commas between them. Throws when there are fewer.
    void ReceiveWechatPay(std::string_view message);
    /// The advert player calls by the name of what has happened.
    void OnRewardVideo(std::string_view what);

    /// The desktop store's user; 0: there is none, and nothing can be bought there.
    static int64_t GetSteamId() { return 0; }
    static std::string GetCurrentGameLanguage() { return {}; } ///< that of the store
    int64_t transid = 0;                                       // of the purchase under way there

    std::function<void(const std::string& result)> aliPayCallBack;
    std::unique_ptr<PaymentApps> apps; // the local stand-in until others are put here

private:
    void OnInit() override;
    bool isRegisterToWechat = false;
};
