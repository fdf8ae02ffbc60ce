#include "framework/PlayerManager.h"
#include "net/dispatch/MessageRow.h"
#include "protocol/F2C_RecruitMerchant.h"
#include "protocol/W2C_InformMerchantList.h"
#include "records/online/CityManage.h"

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

// clang-format off
const MessageTable kMerchantMessages = {
    Row<F2C_RecruitMerchant>   ("请求招募商人", "", "F2C_RecruitMerchant", OnMerchantHired).NoArgs(),
    Row<W2C_InformMerchantList>("通知商人列表", "", "", OnMerchants),
};
// clang-format on
} // namespace
