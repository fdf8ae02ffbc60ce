/*
 * Carries the server's messages about merchants into the city's records, or on to a window or the
 * world map. The table at the end ties each message type to its handler. Handlers that change
 * records take the city as well as the message, while those that only affect the display take the
 * message alone.
 */
#include "framework/PlayerManager.h"
#include "framework/scene/ZLoadSceneManager.h"
#include "framework/window/SceneManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_CancelAutoTrading.h"
#include "protocol/F2C_DismissalMerchant.h"
#include "protocol/F2C_MerchantDepart.h"
#include "protocol/F2C_MerchantLoadingUnloading.h"
#include "protocol/F2C_MerchantLoadMoney.h"
#include "protocol/F2C_OtherMerchantInfo.h"
#include "protocol/F2C_RecruitMerchant.h"
#include "protocol/F2C_SettingAutoTrading.h"
#include "protocol/W2C_InformMerchantData.h"
#include "protocol/W2C_InformMerchantList.h"
#include "records/online/CityManage.h"
#include "world/WorldObjects.h"

namespace
{
bool OnMerchantHired(CityManage& city, const F2C_RecruitMerchant& msg)
{
    // Without a merchant in the reply nothing is stored and no event goes out.
    if (!msg.data) return false;
    city.SetMerchant(*msg.data);
    // Sent after the merchant is stored, so that whoever handles the event finds the new state.
    PlayerManager::Send(" UpdateRoleItemEvent");
    return true;
}

void OnMerchants(CityManage& city, const W2C_InformMerchantList& msg)
{
    // Sets the merchants that are listed and removes none, so a partial list does no harm to the
    // others.
    for (const ZModel::MerchantData& merchant : msg.datas) city.SetMerchant(merchant);
}

// Serves the messages that carry one whole merchant in an optional field named data. An empty
// field leaves the record as it was.
template <class Message>
void OnMerchant(CityManage& city, const Message& msg)
{
    if (msg.data) city.SetMerchant(*msg.data);
}

void OnMerchantDismissed(CityManage& city, const F2C_DismissalMerchant& msg) { city.RemoveMerchant(msg.mid); }

void OnRunCancelled(CityManage& city, const F2C_CancelAutoTrading& msg)
{
    // The merchant may be unknown here, in which case there is nothing to switch off.
    if (const auto merchant = city.GetMerchantNull(msg.mid)) merchant->isAuto = false;
}

void OnMerchantDeparted(const F2C_MerchantDepart&)
{
    // The message's own content is not used; it is only the occasion to ask for the world's items,
    // and only while the world is on screen.
    if (ZLoadSceneManager::Instance().mCurGameProgress == GP_World) WorldObjects::SendInformWorldItems();
}

void OnOtherMerchant(const F2C_OtherMerchantInfo& msg)
{
    // The window gets its own copy, because the message is only borrowed for the length of this
    // call.
    SceneManager::Instance().ShowWindos("UIPanel/QPH/OtherMerchantInfoPanel", WT_NoClose,
                                        {std::make_shared<F2C_OtherMerchantInfo>(msg)});
}

const MessageTable kMerchantMessages = {
    Row<F2C_RecruitMerchant>(OnMerchantHired),
    Row<W2C_InformMerchantList>(OnMerchants),
    Row<W2C_InformMerchantData>(OnMerchant<W2C_InformMerchantData>),
    Row<F2C_MerchantLoadingUnloading>(OnMerchant<F2C_MerchantLoadingUnloading>),
    Row<F2C_MerchantLoadMoney>(OnMerchant<F2C_MerchantLoadMoney>),
    Row<F2C_DismissalMerchant>(OnMerchantDismissed),
    Row<F2C_CancelAutoTrading>(OnRunCancelled),
    Row<F2C_MerchantDepart>(OnMerchantDeparted),
    Row<F2C_SettingAutoTrading>().Tip("设置成功"),
    Row<F2C_OtherMerchantInfo>(OnOtherMerchant),
};
} // namespace
