/*
 * Passes payments and the store's questions to two exchangeable services and turns their answers
 * into logs, a callback or an event. The constructor puts local services in place, which answer
 * inside the call as StandIn tells them, or not at all. A reply may therefore come before the
 * method that asked has returned. Messages of the advert player take their own way through the
 * videoCalls table.
 */
#include "login/SDKManage.h"

#include "common/device/StandIn.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "framework/PlayerManager.h"
#include "framework/ZEngine.h"

#include <stdexcept>
#include <vector>

namespace
{
// AliPay compares the whole reply with this text, and anything else is logged as a failure.
constexpr const char* paid = "支付成功";

class LocalPaymentApps final : public PaymentApps
{
public:
    void AliPay(const std::string&, std::function<void(const std::string&)> reply) override
    {
        if (StandIn::Get() != StandIn::Silent) reply(StandIn::Get() == StandIn::Succeeds ? paid : "支付失败");
    }
    void WechatInit(const std::string&) override {}
    void WeChatPayReq(const WeChatOrder&, std::function<void(int32_t)> reply) override
    {
        // The numbers are those that OnWeChat reads: 0 for success, -1 for failure.
        if (StandIn::Get() != StandIn::Silent) reply(StandIn::Get() == StandIn::Succeeds ? 0 : -1);
    }
};

/// Only the build for the store has a user.
class LocalStore final : public DesktopStore
{
public:
    int64_t UserId() const override
    {
        const ZEngine* engine = ZEngine::FindInstance();
        // Without an engine, or on another platform, the answer is 0, which also leaves Language
        // empty.
        return engine && engine->gamePlatform == GamePlatform::Steam ? Settings::Number("store.userId") : 0;
    }
    std::string Language() const override { return UserId() != 0 ? Platform::Get().systemLanguage : ""; }
    void AwaitAnswer(int64_t transid, std::function<void(bool, int64_t)> reply) override
    {
        if (StandIn::Get() != StandIn::Silent) reply(StandIn::Get() == StandIn::Succeeds, transid);
    }
};

void OnWeChat(int32_t state)
{
    const char* meaning = state == 0 ? "成功" : state == -1 ? "失败" : state == -2 ? "取消" : "";
    Log::Info(std::string("同步通知结果:") + meaning);
}

struct VideoCall
{
    std::string_view what;
    const char *event, *log;
};
// A null event means that the message is only logged, as for the loaded video.
constexpr VideoCall videoCalls[] = {
    {"RewardVideoOnADLoad", nullptr, "激励广告加载完成，可以展示了"},
    {"RewardVideoOnError", "RewardVideoOnErrorEvent", "激励广告加载失败"},
    {"RewardVideoPlayFinish", "RewardVideoPlayFinishEvent", "激励广告播放完成"},
    {"LoadRewardVideoRes", "LoadRewardVideoResEvent", "展示激励广告资源素材加载成功"},
    {"GetRewardVideoReward", "GetRewardVideoRewardEvent", "激励视频触发激励（观看视频大于一定时长或者视频播放完毕）"},
    {"AdNoInit", "AdNoInitEvent", "广告未初始化"},
};
} // namespace

SDKManage::SDKManage() : apps(std::make_unique<LocalPaymentApps>()), store(std::make_unique<LocalStore>()) {}

void SDKManage::AwaitAuthorisation()
{
    const auto tell = [](bool isAuthorised, int64_t orderid)
    {
        PlayerManager::Send("WaitPayEvent", {int32_t{isAuthorised}, int64_t{Settings::Number("store.appId")}, orderid});
    };
    // transid is read now, so it has to be set before this call; the event carries the order that
    // the store names in its reply.
    store->AwaitAnswer(transid, tell);
}

void SDKManage::AliPay(const std::string& order)
{
    apps->AliPay(order, WhileAlive(this,
                                   [this](const std::string& result)
                                   {
                                       // The callback is looked up when the reply comes, not when
                                       // the payment starts.
                                       if (aliPayCallBack) aliPayCallBack(result);
                                       Log::Info(result == paid ? "支付宝支付成功" : "支付宝支付失败");
                                   }));
}

void SDKManage::RegisterAppWechat()
{
    if (!std::exchange(isRegisterToWechat, true)) apps->WechatInit(Settings::Text("wechat.appId"));
}

void SDKManage::ReceiveWechatPay(std::string_view message)
{
    std::vector<std::string> fields;
    // The bound includes the size itself so that an empty last field counts: "a,b," gives "a", "b"
    // and "". An empty message gives one empty field.
    for (size_t at = 0; at <= message.size();)
    {
        // Without a further comma find gives npos, which min turns into the message's end.
        const size_t end = std::min(message.find(',', at), message.size());
        fields.emplace_back(message.substr(at, end - at));
        at = end + 1;
    }
    // Checked before the fields are indexed below, where 6 is the highest.
    if (fields.size() < 7) throw std::invalid_argument("the order for the payment app is incomplete");
    const PaymentApps::WeChatOrder order{fields[0], fields[1], fields[2], fields[3], fields[4], fields[6]};
    // Whoever knows the rest can pay with it.
    Log::Info(fmt::format("已获取支付所需参数!  appid={}   mch_id={}  timestamp={}", order.appid, order.mchid,
                          order.timestamp));
    apps->WeChatPayReq(order, OnWeChat);
}

void SDKManage::OnRewardVideo(std::string_view what)
{
    for (const VideoCall& call : videoCalls)
    {
        if (call.what != what) continue;
        Log::Info(call.log);
        if (call.event) PlayerManager::Send(call.event);
    }
}
