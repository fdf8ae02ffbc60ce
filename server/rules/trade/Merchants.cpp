#include "server/rules/trade/Merchants.h"

#include "protocol/C2F_RecruitMerchant.h"
#include "protocol/F2C_RecruitMerchant.h"
#include "protocol/W2C_InformMerchantList.h"
#include "server/rules/city/Tavern.h"

namespace Server
{
namespace
{
void TellMerchants(Player& player, const LoggedIn&)
{
    player.Tell(W2C_InformMerchantList{.datas = player.Get<Merchants>().hired});
}

void RecruitMerchant(Player& player, const C2F_RecruitMerchant& request, F2C_RecruitMerchant& reply)
{
    constexpr size_t mostMerchants = 30;
    constexpr int32_t loadForStrength = 100;
    auto& hired = player.Get<Merchants>().hired;
    Require(hired.size() < mostMerchants, "商人已达上限。");
    const ZModel::Tavern who = TakeCandidate(player, request.id, Calling::Merchant);
    hired.push_back({.id = player.realm.NewId(),
                     .proId = who.proId,
                     .name = who.name,
                     .baseStrength = who.strength,
                     .baseCommand = who.command,
                     .baseCorporeity = who.corporeity,
                     .baseIntelligence = who.intelligence,
                     .quality = who.quality,
                     .bearLoad = loadForStrength * who.strength,
                     .lv = 1});
    reply.data = hired.back();
    reply.id = request.id;
}

const Rules kRules = {TellMerchants, RecruitMerchant};
} // namespace
} // namespace Server
