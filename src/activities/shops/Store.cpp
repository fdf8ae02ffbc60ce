/*
 * Carries a recharge through two exchanges with the server. SteamPay asks for an order, OnOrder
 * keeps its transid in SDKManage, and the player's answer comes to MicroTxnAuthorizationResponse,
 * which sends that transid back to be confirmed. There is a single transid, so these steps belong
 * to one order at a time. SteamPay1 stands apart from this path, but resets the same transid.
 */
#include "activities/shops/Store.h"

#include "audio/ZTAudio.h"
#include "city/scene/Tiles.h"
#include "common/DialogManager.h"
#include "common/Questions.h"
#include "common/Requests.h"
#include "common/ServerTime.h"
#include "common/Texts.h"
#include "engine/files/Settings.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "framework/Debuge.h"
#include "framework/PlayerManager.h"
#include "login/SDKManage.h"
#include "protocol/C2G_SteamRecharge.h"
#include "protocol/C2G_SteamRechargeQueryTxn.h"

namespace
{
void OnOrder(const G2C_SteamRecharge& order)
{
    using ZCommonFunction::TranslationString;
    PlayerManager::Log("Steam充值", order.Type.opcode);
    if (order.error != 0) return;
    SDKManage& sdk = SDKManage::Instance();
    sdk.transid = order.transid;
    // Without a transid there is nothing to authorise, so the player gets a dialog instead, and
    // confirming it does nothing.
    if (order.transid != 0) return sdk.AwaitAuthorisation();
    HintData::Ask(&sdk, {.hint = TranslationString("1224"), .describe = TranslationString("2048"), .mConfirm = [] {}});
}

void OnConfirmation(const G2C_SteamRechargeQueryTxn& confirmation)
{
    PlayerManager::Log("Steam充值回调", confirmation.Type.opcode);
    if (confirmation.error != 0) return;
    DialogManager::ShowTips("1753");
    if (ZTAudio* audio = ZTAudio::FindInstance()) audio->PlayEffectAudio("4/getcard");
}
} // namespace

void Store::SteamPay(int64_t uid, int32_t money)
{
    const int64_t steamId = SDKManage::GetSteamId();
    if (steamId == 0) return;
    ZCommonFunction::Send(C2G_SteamRecharge{.uid = uid, .money = money, .steamId = steamId}, {}, OnOrder);
}

void Store::MicroTxnAuthorizationResponse(int32_t code, int64_t appid, int64_t orderid)
{
    if (code == 0) Debuge::Log("返回授權失敗");
    // Only 1 goes on to the server. A refusal, 0, has been logged above; other codes end here
    // unlogged.
    if (code != 1) return;
    ZCommonFunction::Send(
        C2G_SteamRechargeQueryTxn{.orderid = orderid, .transid = SDKManage::Instance().transid, .appId = appid}, {},
        OnConfirmation);
}

std::string Store::SteamPayData::Address() const
{
    return fmt::format("{}/ISteamMicroTxn/InitTxn/v3/?key={}&steamid={}", Settings::Text("store.host"), key, steamid);
}

std::optional<Store::SteamPayData> Store::SteamPay1()
{
    const int64_t steamid = SDKManage::GetSteamId();
    Log::Error(fmt::format("SteamID={}", steamid));
    if (steamid == 0) return std::nullopt;
    // Drops the transid of an earlier order, but only once a user is known: without one it stays.
    SDKManage::Instance().transid = 0;
    // The random part of the order's number makes it unlikely that two orders of the same moment
    // share one. The currency isn't given, so it stays at the struct's USD.
    return SteamPayData{.appid = Settings::Number("store.appId"),
                        .steamid = steamid,
                        .itemcount = 1,
                        .language = SDKManage::GetCurrentGameLanguage(),
                        .orderid = ZCommonFunction::GetNetworkTime() + Random::Range(1, 100'000),
                        .qty = 1,
                        .amount = 100};
}
