#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_CancelAutoTrading.h"
#include "protocol/F2C_DismissalMerchant.h"
#include "protocol/F2C_MerchantAddAttPoint.h"
#include "protocol/F2C_MerchantDepart.h"
#include "protocol/F2C_MerchantLoadingUnloading.h"
#include "protocol/F2C_MerchantLoadMoney.h"
#include "protocol/F2C_MerchantMomentBack.h"
#include "protocol/F2C_MerchantWashAttPoint.h"
#include "protocol/F2C_OtherMerchantInfo.h"
#include "protocol/F2C_RecruitMerchant.h"
#include "protocol/F2C_SettingAutoTrading.h"
#include "protocol/F2C_TradingMerchantBuyItem.h"
#include "protocol/F2C_TradingMerchantSellItem.h"
#include "protocol/F2C_TradingSellItem.h"
#include "protocol/W2C_InformMerchantData.h"
#include "protocol/W2C_InformMerchantList.h"
#include "records/online/CityManage.h"
#include "world/WorldObjects.h"

namespace
{
bool OnMerchantHired(CityManage& city, const F2C_RecruitMerchant& msg)
{
    if (!msg.data) return false;
    city.SetMerchant(*msg.data);
    PlayerManager::Send(" UpdateRoleItemEvent");
    return true;
}

void OnMerchants(CityManage& city, const W2C_InformMerchantList& msg)
{
    for (const ZModel::MerchantData& merchant : msg.datas) city.SetMerchant(merchant);
}

template <class Message>
void OnMerchant(CityManage& city, const Message& msg)
{
    if (msg.data) city.SetMerchant(*msg.data);
}

void OnMerchantDismissed(CityManage& city, const F2C_DismissalMerchant& msg) { city.RemoveMerchant(msg.mid); }

void OnRunCancelled(CityManage& city, const F2C_CancelAutoTrading& msg)
{
    if (const auto merchant = city.GetMerchantNull(msg.mid)) merchant->isAuto = false;
}

void OnMerchantDeparted(const F2C_MerchantDepart&)
{
    if (ZLoadSceneManager::Instance().mCurGameProgress == GP_World) WorldObjects::SendInformWorldItems();
}

void OnOtherMerchant(const F2C_OtherMerchantInfo& msg)
{
    SceneManager::Instance().ShowWindos("UIPanel/QPH/OtherMerchantInfoPanel", WT_NoClose,
                                        {std::make_shared<F2C_OtherMerchantInfo>(msg)});
}

// clang-format off
const MessageTable kMerchantMessages = {
    Row<F2C_RecruitMerchant>         ("请求招募商人", OnMerchantHired),
    Row<W2C_InformMerchantList>      ("通知商人列表", OnMerchants),
    Row<W2C_InformMerchantData>      ("通知商人", OnMerchant<W2C_InformMerchantData>),
    Row<F2C_MerchantLoadingUnloading>("商人装货 卸货", OnMerchant<F2C_MerchantLoadingUnloading>),
    Row<F2C_MerchantLoadMoney>       ("商人装钱", OnMerchant<F2C_MerchantLoadMoney>),
    Row<F2C_DismissalMerchant>       ("解雇商人", OnMerchantDismissed),
    Row<F2C_CancelAutoTrading>       ("取消跑商设置", OnRunCancelled),
    Row<F2C_MerchantDepart>          ("召回商人", OnMerchantDeparted),
    Row<F2C_MerchantWashAttPoint>    ("商人洗点"),
    Row<F2C_MerchantAddAttPoint>     ("商人加点"),
    Row<F2C_MerchantMomentBack>      ("商人瞬间回城"),
    Row<F2C_SettingAutoTrading>      ("跑商设置").Tip("设置成功"),
    Row<F2C_OtherMerchantInfo>       ("跑商", OnOtherMerchant),
    Row<F2C_TradingSellItem>         ("贸易站出售的商品"),
    Row<F2C_TradingMerchantBuyItem>  ("商人在贸易站购买"),
    Row<F2C_TradingMerchantSellItem> ("贸易站出售的商品"),
};
// clang-format on
} // namespace
